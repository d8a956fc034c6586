// A refinery tower in words: what an engineer would write on a data sheet.
//
// Tower (tower.h) lays the block's vectors out from it. All values are SI: kmol/s, kg/s, m3/s (standard liquid
// volume), K, Pa, W; duties are positive when they heat. What is left out is left out of the block's input, too.
// Streams are named by their ids, stages count from 1 at the top.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "block/words.h"
#include "devhost/thermo/model.h"

namespace devhost {

/// A flow or flow ratio, on whichever basis it is known.
struct Flow {
    std::optional<double> mole = {}, mass = {}, volume = {};
};

enum class FeedPlace : Int { VapourAbove = 1, OnStage = 2, Furnace = 3 };
enum class StreamPhase : Int { Liquid = 0, Vapour = 1, HydrocarbonLiquid = 2, FreeWater = 3 };

struct Feed {
    std::string id;
    double total = 0;                    // kmol/s
    std::vector<double> fractions = {};  // mole fractions by component; steam leaves them out: it is all water
    double temperature = 0;
    double pressure = 0;
    int stage = 0;  // 0: a stripper takes it
    FeedPlace place = FeedPlace::OnStage;
};

struct Product {
    std::string id;
    int stage = 0;
    StreamPhase phase = StreamPhase::Liquid;
    Flow flow = {};  // of a side product only: the column's specifications fix the ends
};

/// A heat stream that brings its duty to a stage, or to the stripper or pumparound that names it.
struct HeatFeed {
    std::string id;
    double duty = 0;
    int stage = 0;
};
struct HeatProduct {
    std::string id;
    int stage = 0;
};

struct StageValue {
    int stage = 0;
    double value = 0;
};

struct FurnaceInput {
    Int type = tower::Furnace::None;
    // One of these fixes it; the feeds with FeedPlace::Furnace run through it.
    std::optional<double> duty = {}, temperature = {};
    Flow overflash = {};                  // liquid that runs down onto the feed stage
    std::optional<double> pressure = {};  // needed when it is a section of its own
};

/// Liquid of a stripper's bottom that is returned to the main column.
struct BottomsReturn {
    int stage = 0;
    Flow flow = {};
    std::optional<double> duty = {}, temperature = {}, temperatureChange = {};
};

struct Stripper {
    std::string id = {};
    std::string product;  // id of its bottoms product
    int stages = 0;
    int drawStage = 0;    // main-column stage whose liquid feeds it
    int returnStage = 0;  // main-column stage that takes its vapour
    Flow draw = {};       // either the draw or the product is given ...
    Flow bottoms = {};
    std::string steam = {};  // ... and either steam, a reboiler or a heat stream
    std::optional<double> reboilerDuty = {};
    std::string heatFeed = {}, heatProduct = {};
    std::optional<BottomsReturn> bottomsReturn = {};
    std::optional<double> topPressure = {}, pressureDrop = {}, stagePressureDrop = {};
};

struct Pumparound {
    std::string id;
    int drawStage = 0;
    int returnStage = 0;
    Flow flow = {};
    bool wholeLiquid = false;  // takes all liquid of its draw stage
    std::optional<double> duty = {}, temperature = {}, temperatureChange = {};  // two of flow and these fix it
    std::string heatFeed = {}, heatProduct = {};
};

/// Liquid that must run on below a stage; it frees a pumparound's flow or a stage's duty.
struct Runback {
    int stage = 0;
    Flow flow = {};
    int pumparound = 0;  // number, from 1
    int dutyStage = 0;
};

/// What a design specification gives up; the type is a keyword of block/varies.h.
struct Vary {
    std::string type;
    int stage = 0, stripper = 0, pumparound = 0;  // numbers, from 1
    std::string feed = {};
    std::optional<double> lower = {}, upper = {}, step = {};
};

/// The type is a keyword of block/design_specs.h.
struct DesignSpec {
    std::string type;
    double value = 0;
    int stage = 0, stripper = 0, baseStage = 0, baseStripper = 0;
    std::vector<std::string> streams = {}, baseStreams = {};
    std::vector<std::string> components = {}, baseComponents = {};
    std::optional<StreamPhase> phase = {}, basePhase = {};
    std::optional<double> scale = {}, weight = {}, percent = {};
    Vary vary = {};
};

struct EfficiencyRange {
    int from = 0, to = 0;
    double value = 1;
};

/// Trays of a part of the column. With their diameter they are rated, without it the host sizes them.
struct TraySection {
    int stripper = 0;  // number, from 1; 0: the main column
    int from = 0, to = 0;
    Int type = tower::TrayType::Sieve;
    int passes = 1;
    std::optional<double> diameter = {}, spacing = {};
    double deckThickness = 0.0026416;  // of rated trays: a gauge that is made
};
/// The same for packing; the type is a code of the host's packing library.
struct PackedSection {
    int stripper = 0;
    int from = 0, to = 0;
    Int type = 0;
    std::optional<double> height = {}, diameter = {};
};

struct TowerInput {
    std::vector<Component> components;
    std::vector<Feed> feeds;
    std::vector<HeatFeed> heatFeeds = {};
    std::vector<Product> products;
    std::vector<HeatProduct> heatProducts = {};

    int stages = 0;
    int stageLimit = 0;  // the host reserves room for so many; 0: just the stages there are
    Int condenser = tower::Condenser::Total;
    bool reboiler = false;
    std::vector<StageValue> pressures;
    std::optional<double> pressureDrop = {}, stagePressureDrop = {};

    // Two of these fix the main column; no condenser and no reboiler count as duties given.
    Flow distillate = {}, bottoms = {}, reflux = {}, refluxRatio = {};
    std::optional<double> condenserDuty = {}, reboilerDuty = {};
    Flow vapourFraction = {};  // of the distillate, for a condenser that draws both
    std::optional<double> condenserTemperature = {}, degreesSubcooled = {};

    FurnaceInput furnace = {};
    std::vector<Stripper> strippers = {};
    std::vector<Pumparound> pumparounds = {};
    std::vector<Runback> runbacks = {};
    std::vector<StageValue> heaters = {};
    std::vector<DesignSpec> specifications = {};
    std::vector<TraySection> trays = {};
    std::vector<PackedSection> packings = {};

    std::vector<StageValue> temperatureEstimates = {}, liquidEstimates = {}, vapourEstimates = {};
    std::vector<EfficiencyRange> efficiencies = {};
    bool murphree = false;

    bool freeWater = false;                                 // water that the top can't dissolve is decanted there
    std::vector<std::pair<int, int>> freeWaterStages = {};  // stage ranges that may hold free water as well
    double tolerance = 1e-8;
    std::optional<Int> iterations = {};
};

}  // namespace devhost
