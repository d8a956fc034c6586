// The data sheet of a refinery tower: fill it in and run it. examples/depropaniser.cpp is an example to copy.
//
// A tower needs components, feeds, products, the number of its stages, a pressure, and two of the quantities that
// fix its main column. All of them are members of TowerInput, at the end. Everything else is optional.
//
// All values are SI: kmol/s, kg/s, m3/s (standard liquid volume), K, Pa, W. Duties are positive for heating and
// negative for cooling. Streams have ids of up to 8 characters. Stages count from 1 at the top, condenser and
// reboiler included, and separately in each stripper.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "block/words/column.h"
#include "block/words/sizing.h"
#include "devhost/thermo/model.h"
#include "devhost/tower/report_sheet.h"

namespace devhost {

/// A flow or flow ratio. Set only the basis on which it is known: {.mole = 0.5}.
struct Flow {
    std::optional<double> mole = {}, mass = {}, volume = {};
};

enum class FeedPlace : Int {
    VapourAbove = 1,  // the feed's vapour enters the stage above, its liquid the given one
    OnStage = 2,
    Furnace = 3,  // through the furnace to the given stage
};
enum class StreamPhase : Int { Liquid = 0, Vapour = 1, HydrocarbonLiquid = 2, FreeWater = 3 };

struct Feed {
    std::string id;
    double total = 0;                    // kmol/s
    std::vector<double> fractions = {};  // mole fractions by component; none for steam, which is pure water
    double temperature = 0;              // K
    double pressure = 0;                 // Pa
    int stage = 0;  // 0: steam for a stripper; VapourAbove also allows the stage below the bottom
    FeedPlace place = FeedPlace::OnStage;
};

/// A product of the main column. Strippers have their products in Stripper.
struct Product {
    std::string id;
    int stage = 0;
    StreamPhase phase = StreamPhase::Liquid;
    Flow flow = {};  // for side products only: the column's specifications fix the end products
};

/// A pseudo stream: an outlet that shows an internal stream.
struct PseudoStream {
    enum What {
        Stage,  // the flow to the next stage, in the main column or a stripper
        StripperFeed,
        StripperVapour,
        StripperBottoms,  // the part that returns to the main column; without a return, all of them
        PumparoundDraw,
        PumparoundReturn,
    };
    std::string id;
    What what = Stage;
    int stage = 0, stripper = 0, pumparound = 0;  // numbers, from 1
    StreamPhase phase = StreamPhase::Liquid;      // for a stage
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

/// Pressure drops for ranges of stages, from the pressure of the top stage down. A stage's drop is between it and
/// the stage above. Stages outside all ranges have no drop.
struct PressureDrops {
    struct Range {
        int from = 0, to = 0;
        double drop = 0;
    };
    std::vector<Range> ranges = {};
    bool perStage = false;  // false: a drop applies to its whole range
};

/// Feeds with FeedPlace::Furnace run through the furnace. Give one of duty, temperature and overflash.
struct FurnaceInput {
    /// tower::Furnace::None, Heater (it heats the feed stage), OwnStage (it heats the feeds on a separate stage)
    /// or OwnStageWithBypass (the overflash flows to that stage, too).
    Int type = tower::Furnace::None;
    std::optional<double> duty = {};
    std::optional<double> temperature = {};  // with Heater, of the feed stage; otherwise of the coil's outlet
    Flow overflash = {};                     // liquid that flows down from the stage above the feed
    Flow overflashShare = {};                // the same as a share of the furnace's feed
    std::optional<double> pressure = {};     // needed with a separate stage
};

/// Liquid of a stripper's bottom that returns to the main column, heated or cooled in one of three ways.
struct BottomsReturn {
    int stage = 0;
    Flow flow = {};
    std::optional<double> duty = {}, temperature = {}, temperatureChange = {};
};

/// Liquid from another stage of the main column to a stripper's top.
struct StripperFeed {
    int stage = 0;
    Flow flow = {};
};

/// A side stripper. Give either its draw or its bottoms product, and steam, a reboiler or a heat stream.
struct Stripper {
    std::string id = {};
    std::string product;  // id of its bottoms product
    int stages = 0;
    int drawStage = 0;    // main-column stage whose liquid feeds it
    int returnStage = 0;  // main-column stage that takes its vapour
    Flow draw = {}, bottoms = {};
    std::string steam = {};                 // id of a feed without a stage
    std::optional<double> steamRatio = {};  // kg per barrel of bottoms; the steam's flow is then a start value
    std::optional<double> reboilerDuty = {};
    std::string heatFeed = {}, heatProduct = {};
    std::optional<BottomsReturn> bottomsReturn = {};
    std::optional<double> topPressure = {}, pressureDrop = {}, stagePressureDrop = {};
    PressureDrops drops = {};  // instead of the two drops above
    std::vector<StripperFeed> furtherFeeds = {};
};

/// Liquid that is drawn, cooled and returned. Give two of flow, duty and temperature, or the temperature change
/// instead of the temperature.
struct Pumparound {
    std::string id;
    int drawStage = 0;
    int returnStage = 0;
    Flow flow = {};
    bool wholeLiquid = false;  // takes all liquid of its draw stage
    std::optional<double> duty = {}, temperature = {}, temperatureChange = {};  // return temperature
    std::string heatFeed = {}, heatProduct = {};
};

/// A required liquid flow from a stage to the next. It makes a pumparound's flow or a stage's duty free.
struct Runback {
    int stage = 0;
    Flow flow = {};
    int pumparound = 0;  // number, from 1
    int dutyStage = 0;
};

/// The manipulated variable of a design specification. Usual types:
///   MOLE-D MOLE-B MOLE-RR    distillate, bottoms (of a stripper, if one is named), reflux ratio
///   PA-DUTY MOLE-PA-FLOW     of a pumparound
///   FEED-FLOW                mass flow of a feed
/// With MASS or STDVOL instead of MOLE, the unit is kg/s or m3/s. block/varies.h lists all types. The tower's
/// input must give the quantity that is varied.
struct Vary {
    std::string type;
    int stage = 0, stripper = 0, pumparound = 0;  // numbers, from 1
    std::string feed = {};
    std::optional<double> lower = {}, upper = {}, step = {};
};

/// A quantity that must reach a value, by means of a manipulated variable. Usual types:
///   TEMP DUTY                of a stage
///   MOLE-FLOW                of streams, or of components in them
///   MOLE-FRAC MOLE-RECOV     of components in a stream; as a share of the feed
///   SGSTD                    specific gravity of a product
///   TBPT D86T                the temperature at which `percent` of a product has boiled
///   TBP-GAP D86-GAP          5 % point of a product minus the 95 % point of the base stream
///   PROP                     the single value of a property set, for a stage or a product
///   PROP-DIFF PROP-RATIO     its difference from, or ratio to, the value for the base stage or base stream
/// block/design_specs.h lists all types.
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

/// The efficiency of a range of stages. If `to` is 0, it is the efficiency of the stage `from`: values are
/// interpolated between such stages, and constant beyond the first and last of them. Don't mix the two forms.
struct EfficiencyRange {
    int from = 0, to = 0;
    double value = 1;
    int stripper = 0;            // number, from 1; 0: the main column
    std::string component = {};  // empty: all components
};
/// The phase that, with a thermal efficiency, doesn't fully reach the stage's temperature.
enum class ThermalPhase : Int { Vapour = 1, Liquid = 2 };

/// The maximum size of the equation-oriented model. The host estimates missing values from the tower's size.
struct ModelCapacity {
    std::optional<Int> variables = {}, equations = {}, nonzeros = {};
};

/// Trays in a part of the column. The host rates them if the diameter is given, otherwise it sizes them.
struct TraySection {
    int stripper = 0;  // number, from 1; 0: the main column
    int from = 0, to = 0;
    Int type = tower::TrayType::Sieve;  // or BubbleCaps, Ballast, Flexi, FloatValve
    int passes = 1;
    std::optional<double> diameter = {}, spacing = {};  // m
    double deckThickness = 0.0026416;                   // m, for rated trays: a standard gauge
    bool updatesPressure = false;              // the stage pressures follow the rated trays' pressure drop
    std::optional<Int> flooding = {};          // the method for rated trays, see tower::Flooding
    std::optional<double> floodApproach = {};  // for sized trays
    double foaming = 1, peakFactor = 1;        // factors for the capacity and the loads

    // For rated trays, in m. Weir heights, caps and valves are by panel, from A; clearances and widths are by
    // downcomer: side, centre, off-centre.
    std::vector<double> weirHeights = {}, clearances = {}, topWidths = {}, bottomWidths = {};
    std::vector<Int> capsOrValves = {};
    std::optional<Int> valveMaterial =
        {};  // 1 carbon steel, 2 stainless steel; Ballast trays need it, and the thickness
    std::optional<double> valveThickness = {}, valveLift = {};  // FloatValve trays need the lift
};
/// A range of stages with packing. The type is a code of the host's packing library.
struct PackedSection {
    int stripper = 0;
    int from = 0, to = 0;
    Int type = 0;
    std::optional<double> height = {}, diameter = {};          // m
    std::optional<double> hetp = {};                           // m, instead of the height
    std::optional<Int> vendor = {}, material = {}, size = {};  // also codes
    std::optional<double> floodApproach = {};                  // for a sized bed
    bool updatesPressure = false;
};

struct TowerInput {
    /// water(), lightEnd("C3") (devhost/thermo/model.h lists the names), petroleumFraction(id, boiling point in K,
    /// specific gravity). For another light end, such as propylene, copy the most similar one and change its id,
    /// boilingPoint, gravity and molarMass.
    std::vector<Component> components;
    std::vector<Feed> feeds;
    std::vector<HeatFeed> heatFeeds = {};
    std::vector<Product> products;
    std::vector<HeatProduct> heatProducts = {};
    std::vector<PseudoStream> pseudoStreams = {};

    int stages = 0;
    int stageLimit = 0;  // the host reserves space for this number; 0: only for the actual stages
    /// tower::Condenser::Total, Subcooled, PartialVapour (all distillate is vapour), PartialBoth, None or TopFeed.
    /// With the last two, stage 1 is a tray, and its vapour is the distillate. The tray's liquid must come from a
    /// pumparound (None) or from a feed (TopFeed). Both are calculated in the same way, but None reports no
    /// condenser duty if a heater or heat stream acts on this tray.
    Int condenser = tower::Condenser::Total;
    bool reboiler = false;
    std::vector<StageValue> pressures;  // stage and Pa; interpolated in between
    std::optional<double> pressureDrop = {}, stagePressureDrop = {};
    PressureDrops drops = {};  // instead of these two and of all pressures below the top

    // Two of these fix the main column. A missing condenser or reboiler counts as one, with duty 0. The library
    // refuses distillate with bottoms, reflux with reflux ratio, and either of the last two with a duty. So a
    // tower with only a condenser, or only a reboiler, needs distillate, bottoms or the duty there, not a reflux.
    Flow distillate = {}, bottoms = {}, reflux = {}, refluxRatio = {};
    std::optional<double> condenserDuty = {}, reboilerDuty = {};
    Flow vapourFraction = {};  // of the distillate, for a condenser with both phases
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
    /// Tray efficiencies, if `murphree` is set. Otherwise they multiply the K-values (vaporization efficiencies),
    /// and an absorber with 0.7 takes up more, not less.
    std::vector<EfficiencyRange> efficiencies = {};
    bool murphree = false;
    std::vector<EfficiencyRange> thermalEfficiencies = {};
    ThermalPhase thermalPhase = ThermalPhase::Vapour;
    int homotopySteps = 1;  // solves in which a new tower's thermal efficiencies go from 1 to their values

    bool freeWater = false;                                 // water beyond its solubility is decanted at the top
    std::vector<std::pair<int, int>> freeWaterStages = {};  // ranges of further stages with free water
    std::vector<PropertySection> propertySections = {};
    double tolerance = 1e-8;
    std::optional<Int> iterations = {};

    std::string label = {};  // name of the main column in messages and report; up to 12 characters
    ReportSheet report = {};
    ModelCapacity modelCapacity = {};
};

}  // namespace devhost
