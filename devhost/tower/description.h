// The data sheet of a refinery tower: fill it in and run it. examples/depropaniser.cpp is the one to copy.
//
// A tower needs components, feeds, products, the number of its stages, a pressure, and two of the quantities that
// fix its main column; all of them stand in TowerInput, at the end. Everything else may be left out.
//
// All values are SI: kmol/s, kg/s, m3/s (standard liquid volume), K, Pa, W; duties are positive when they heat,
// negative when they cool. Streams are named by ids of up to 8 characters. Stages count from 1 at the top,
// condenser and reboiler included; each stripper counts its own.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "block/words/column.h"
#include "block/words/sizing.h"
#include "devhost/thermo/model.h"
#include "devhost/tower/report_sheet.h"

namespace devhost {

/// A flow or flow ratio, on the one basis on which it is known: {.mole = 0.5}.
struct Flow {
    std::optional<double> mole = {}, mass = {}, volume = {};
};

enum class FeedPlace : Int {
    VapourAbove = 1,  // the feed's vapour enters the stage above, its liquid the given one
    OnStage = 2,
    Furnace = 3,  // through the furnace onto the given stage
};
enum class StreamPhase : Int { Liquid = 0, Vapour = 1, HydrocarbonLiquid = 2, FreeWater = 3 };

struct Feed {
    std::string id;
    double total = 0;                    // kmol/s
    std::vector<double> fractions = {};  // mole fractions by component; steam leaves them out: it is all water
    double temperature = 0;              // K
    double pressure = 0;                 // Pa
    int stage = 0;  // 0: steam that a stripper names; with VapourAbove also the one below the bottom
    FeedPlace place = FeedPlace::OnStage;
};

/// A product of the main column. Strippers name their own.
struct Product {
    std::string id;
    int stage = 0;
    StreamPhase phase = StreamPhase::Liquid;
    Flow flow = {};  // of a side product only: the column's specifications fix the ends
};

/// An outlet that shows a stream inside the tower and takes nothing from it.
struct ShownStream {
    enum What {
        Stage,  // what runs or rises on from a stage of the main column, or of the stripper
        StripperFeed,
        StripperVapour,
        StripperBottoms,  // what returns of them to the main column; without such a return, all of them
        PumparoundDraw,
        PumparoundReturn,
    };
    std::string id;
    What what = Stage;
    int stage = 0, stripper = 0, pumparound = 0;  // numbers, from 1
    StreamPhase phase = StreamPhase::Liquid;      // of a stage
};

/// A heat stream that brings its duty to a stage, or to the stripper or pumparound that names it.
struct HeatFeed {
    std::string id;
    double duty = 0;
    int stage = 0;
};
/// A heat stream that takes away the duty of a stage, or of the stripper or pumparound that names it.
struct HeatProduct {
    std::string id;
    int stage = 0;
};

struct StageValue {
    int stage = 0;
    double value = 0;
};

/// Pressure drops by ranges of stages, down from the pressure of the top stage. A stage's drop lies between it and
/// the stage above; a stage in no range has none.
struct PressureDrops {
    struct Range {
        int from = 0, to = 0;
        double drop = 0;
    };
    std::vector<Range> ranges = {};
    bool perStage = false;  // otherwise a drop is that of its whole range
};

/// The feeds with FeedPlace::Furnace run through it. One of duty, temperature and overflash fixes it.
struct FurnaceInput {
    /// tower::Furnace::None, Heater (it heats the feed stage), OwnStage (feeds and overflash meet in a stage of
    /// its own) or OwnStageWithBypass.
    Int type = tower::Furnace::None;
    std::optional<double> duty = {}, temperature = {};
    Flow overflash = {};                  // liquid that runs down onto the feed stage
    Flow overflashShare = {};             // the same as a share of what the furnace is fed
    std::optional<double> pressure = {};  // needed with a stage of its own
};

/// Liquid of a stripper's bottom that returns to the main column, heated or cooled in one of three ways.
struct BottomsReturn {
    int stage = 0;
    Flow flow = {};
    std::optional<double> duty = {}, temperature = {}, temperatureChange = {};
};

/// Liquid of a further main-column stage that runs into a stripper's top.
struct StripperFeed {
    int stage = 0;
    Flow flow = {};
};

/// A side stripper. Either its draw or its bottoms product is given, and it has steam, a reboiler or a heat
/// stream.
struct Stripper {
    std::string id = {};
    std::string product;  // id of its bottoms product
    int stages = 0;
    int drawStage = 0;    // main-column stage whose liquid feeds it
    int returnStage = 0;  // main-column stage that takes its vapour
    Flow draw = {}, bottoms = {};
    std::string steam = {};                 // id of a feed without a stage
    std::optional<double> steamRatio = {};  // kg per barrel of bottoms; the steam's own flow is then a start
    std::optional<double> reboilerDuty = {};
    std::string heatFeed = {}, heatProduct = {};
    std::optional<BottomsReturn> bottomsReturn = {};
    std::optional<double> topPressure = {}, pressureDrop = {}, stagePressureDrop = {};
    PressureDrops drops = {};  // in place of the two before
    std::vector<StripperFeed> furtherFeeds = {};
};

/// Liquid that is drawn, cooled and returned. Two of flow, duty, temperature and change of temperature fix it.
struct Pumparound {
    std::string id;
    int drawStage = 0;
    int returnStage = 0;
    Flow flow = {};
    bool wholeLiquid = false;  // takes all liquid of its draw stage
    std::optional<double> duty = {}, temperature = {}, temperatureChange = {};  // the temperature of its return
    std::string heatFeed = {}, heatProduct = {};
};

/// Liquid that must run on below a stage; it frees a pumparound's flow or a stage's duty.
struct Runback {
    int stage = 0;
    Flow flow = {};
    int pumparound = 0;  // number, from 1
    int dutyStage = 0;
};

/// What a design specification may change. Usual types:
///   MOLE-D MOLE-B MOLE-RR    distillate, bottoms (of a stripper, if one is named), reflux ratio
///   PA-DUTY MOLE-PA-FLOW     of a pumparound
///   FEED-FLOW                mass flow of a feed
/// With MASS or STDVOL for MOLE they count in kg/s or m3/s; block/varies.h lists them all. It must be something
/// that the tower's own input gives.
struct Vary {
    std::string type;
    int stage = 0, stripper = 0, pumparound = 0;  // numbers, from 1
    std::string feed = {};
    std::optional<double> lower = {}, upper = {}, step = {};
};

/// A quantity that the tower must meet by changing another one. Usual types:
///   TEMP DUTY                of a stage
///   MOLE-FLOW                of streams, or of components in them
///   MOLE-FRAC MOLE-RECOV     of components in a stream; as a share of what is fed
///   SGSTD                    specific gravity of a product
///   TBPT D86T                the temperature at which `percent` of a product has boiled
///   TBP-GAP D86-GAP          5 % point of a product less the 95 % point of the base stream
///   PROP                     the one value of a property set, for a stage or a product
///   PROP-DIFF PROP-RATIO     the same less, or over, that for the base stage or base stream
/// block/design_specs.h lists them all.
struct DesignSpec {
    std::string type;
    double value = 0;
    int stage = 0, stripper = 0, baseStage = 0, baseStripper = 0;
    std::vector<std::string> streams = {}, baseStreams = {};
    std::vector<std::string> components = {}, baseComponents = {};
    std::optional<StreamPhase> phase = {}, basePhase = {};
    std::optional<double> scale = {}, weight = {}, percent = {};
    std::optional<PropertySet> property = {}, baseProperty = {};
    Vary vary = {};
};

/// The same efficiency on a range of stages. With `to` 0 it is that of the stage `from`: between such stages it
/// runs straight, beyond the first and the last of them it stays. Don't mix the two ways.
struct EfficiencyRange {
    int from = 0, to = 0;
    double value = 1;
    int stripper = 0;            // number, from 1; 0: the main column
    std::string component = {};  // none: all of them
};
/// The phase that a thermal efficiency keeps from reaching the stage's temperature.
enum class ThermalPhase : Int { Vapour = 1, Liquid = 2 };

/// How large the equation-oriented model may be; the host reckons what isn't given from the tower's size.
struct ModelRoom {
    std::optional<Int> variables = {}, equations = {}, nonzeros = {};
};

/// Trays of a part of the column. With their diameter they are rated, without it the host sizes them.
struct TraySection {
    int stripper = 0;  // number, from 1; 0: the main column
    int from = 0, to = 0;
    Int type = tower::TrayType::Sieve;  // or BubbleCaps, Ballast, Flexi, FloatValve
    int passes = 1;
    std::optional<double> diameter = {}, spacing = {};  // m
    double deckThickness = 0.0026416;                   // m, of rated trays: a gauge that is made
    bool updatesPressure = false;              // the stage pressures follow the rated trays' pressure drop
    std::optional<Int> flooding = {};          // the method of rated trays, see tower::Flooding
    std::optional<double> floodApproach = {};  // of trays that are sized
    double foaming = 1, peakFactor = 1;        // on the capacity, and on the loads

    // Of rated trays, in m. Lists go by panel from A on, those of downcomers by side, centre, off-centre.
    std::vector<double> weirHeights = {}, clearances = {}, topWidths = {}, bottomWidths = {};
    std::vector<Int> capsOrValves = {};
    std::optional<Int> valveMaterial =
        {};  // 1 carbon steel, 2 stainless steel; Ballast trays need it, and the next
    std::optional<double> valveThickness = {}, valveLift = {};  // FloatValve trays need the lift
};
/// The same for packing; the type is a code of the host's packing library.
struct PackedSection {
    int stripper = 0;
    int from = 0, to = 0;
    Int type = 0;
    std::optional<double> height = {}, diameter = {};          // m
    std::optional<double> hetp = {};                           // m, instead of the height
    std::optional<Int> vendor = {}, material = {}, size = {};  // codes, too
    std::optional<double> floodApproach = {};                  // of a bed that is sized
    bool updatesPressure = false;
};

struct TowerInput {
    /// water(), lightEnd("C3") (devhost/thermo/model.h lists the names), petroleumFraction(id, boiling point in K,
    /// specific gravity).
    std::vector<Component> components;
    std::vector<Feed> feeds;
    std::vector<HeatFeed> heatFeeds = {};
    std::vector<Product> products;
    std::vector<HeatProduct> heatProducts = {};
    std::vector<ShownStream> shownStreams = {};

    int stages = 0;
    int stageLimit = 0;  // the host reserves room for so many; 0: just the stages there are
    /// tower::Condenser::Total, Subcooled, PartialVapour (all distillate is vapour), PartialBoth, None or TopFeed.
    /// With the last two, stage 1 is a tray and its vapour the distillate. None expects its liquid from a
    /// pumparound that returns there, TopFeed from a feed. Both are calculated alike; only None reports no
    /// condenser duty when a heater or heat stream acts on that tray.
    Int condenser = tower::Condenser::Total;
    bool reboiler = false;
    std::vector<StageValue> pressures;  // stage and Pa; straight in between
    std::optional<double> pressureDrop = {}, stagePressureDrop = {};
    PressureDrops drops = {};  // in place of those two and of all pressures below the top

    // Two of these fix the main column. A missing condenser or reboiler counts as one: its duty is 0.
    // The tower refuses distillate with bottoms, reflux with reflux ratio, and either of those two with a duty. So
    // a tower that lacks condenser or reboiler takes distillate, bottoms or the other end's duty, but no reflux.
    Flow distillate = {}, bottoms = {}, reflux = {}, refluxRatio = {};
    std::optional<double> condenserDuty = {}, reboilerDuty = {};
    Flow vapourFraction = {};  // of the distillate, for a condenser that draws both
    std::optional<double> condenserTemperature = {}, degreesSubcooled = {};

    FurnaceInput furnace = {};
    std::vector<Stripper> strippers = {};
    std::vector<Pumparound> pumparounds = {};
    std::vector<Runback> runbacks = {};
    std::vector<StageValue> heaters = {};  // stage and W
    std::vector<DesignSpec> specifications = {};
    std::vector<TraySection> trays = {};
    std::vector<PackedSection> packings = {};

    std::vector<StageValue> temperatureEstimates = {}, liquidEstimates = {}, vapourEstimates = {};
    std::vector<EfficiencyRange> efficiencies = {};
    bool murphree = false;  // false: they are vaporization efficiencies, which multiply the K-values
    std::vector<EfficiencyRange> thermalEfficiencies = {};
    ThermalPhase thermalPhase = ThermalPhase::Vapour;
    int homotopySteps = 1;  // a new tower reaches its thermal efficiencies from 1 in so many solves

    bool freeWater = false;                                 // water that the top can't dissolve is decanted there
    std::vector<std::pair<int, int>> freeWaterStages = {};  // stage ranges that may hold free water as well
    std::vector<PropertySection> propertySections = {};
    double tolerance = 1e-8;
    std::optional<Int> iterations = {};

    std::string label = {};  // what messages and report call the main column; up to 12 characters
    ReportSheet report = {};
    ModelRoom modelRoom = {};
};

}  // namespace devhost
