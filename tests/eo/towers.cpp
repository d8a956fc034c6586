/*
 * Builds one list of named recipes for distillation towers and turns a recipe into a tower ready
 * for a test. A recipe holds functions, not finished inputs: ModelCase::input() calls the base for
 * a fresh TowerInput and lets the change edit it, so a case can be used again without traces of
 * the last use. Four functions return groups of cases, and modelCases() joins them with the
 * variants of the crude tower. The ModelledTower constructor builds the tower of one case, sets
 * the answers, then runs or checks the tower and throws if that fails.
 */
#include "tests/eo/towers.h"

#include "block/products.h"
#include "tests/common.h"

namespace tower::test {
namespace {

using namespace devhost;
using T = TowerInput;

// One auto serves both names only while the two functions have the same signature, since each name
// becomes a function pointer of the deduced type.
const auto plain = plainColumn, steam = steamColumn;
// Fills the third place of a ModelCase when only the fourth, the answers, differs. The cases are
// initialised by position, so the change can't be skipped.
void asIs(T&) {}

// Rates the stages from the first to the last given, in the main column for stripper 0, otherwise
// in the stripper of that number, counted from 1. So rate(t, 3, 6) rates main trays 5 wide, and
// rate(t, 1, 3, 1) rates three stages of strippers[0] with a diameter of 1.5.
void rate(T& t, int from, int to, int stripper = 0) {
    t.trays.push_back({.stripper = stripper,
                       .from = from,
                       .to = to,
                       .diameter = stripper == 0 ? 5 : 1.5,
                       .spacing = 0.6,
                       .updatesPressure = true});
}

// plainColumn draws only TOP from stage 1, so the vapour of a partial condenser needs a product of
// its own. A specification can refer to it as GAS.
void partialCondenser(T& t) {
    t.condenser = Condenser::PartialBoth;
    t.vapourFraction = {.mole = 0.3};
    t.products.push_back({.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
}

// Adds a second water draw beside WATER, which steamColumn has on stage 1. It needs a base with
// free water.
void lowerWaterDraw(T& t) {
    t.products.push_back({.id = "LOWWATER", .stage = 2, .phase = StreamPhase::FreeWater});
}

// The range counts components from 1 and includes both ends, so {2, 2} keeps only PC385 of the
// plain column's NC5, PC385 and PC465.
void narrowed(Answers& a) {
    a.keyComponents = {2, 2};
}

std::vector<ModelCase> streams() {
    return {
        {"plain", plain},
        {"no standard volumes", plain, asIs, [](Answers& a) { a.standardVolumes = false; }},
        {"cold feed", plain, [](T& t) { t.feeds[0].temperature = 330; }},
        {"vapour above", plain, [](T& t) { t.feeds[0].place = FeedPlace::VapourAbove; }},
        {"partial condenser", plain, partialCondenser},
        {"subcooled", plain,
         [](T& t) {
             t.condenser = Condenser::Subcooled;
             t.degreesSubcooled = 10;
         }},
        {"subcooled to a temperature", plain,
         [](T& t) {
             t.condenser = Condenser::Subcooled;
             t.condenserTemperature = 320;
         }},
        {"side products", plain,
         [](T& t) {
             t.products.push_back({.id = "LIQUID", .stage = 3, .flow = {.mole = 0.05}});
             t.products.push_back({.id = "VAPOUR", .stage = 7, .phase = StreamPhase::Vapour, .flow = {.mass = 4}});
         }},
        {"whole vapour drawn", steam,
         [](T& t) {
             t.feeds[0].fractions = {0.05, 0.2, 0.25, 0.25, 0.25};  // water for the decanter, which gets no steam
             // TotalVapour comes from Phase and not from StreamPhase, hence the cast. The members
             // go by position here: id, stage, phase, flow.
             t.products.push_back({"ALL", 7, static_cast<StreamPhase>(Phase::TotalVapour), {.mole = 0.1}});
         }},
        {"feed vapour past the top", plain,
         [](T& t) {
             t.condenser = Condenser::TopFeed;
             t.feeds[0].stage = 1;
             t.feeds[0].place = FeedPlace::VapourAbove;
             t.products[0].phase = StreamPhase::Vapour;
             // The reflux ratio from plainColumn is cleared, so the distillate, raised from 0.3 to
             // 0.55, is the one product flow that the input still sets.
             t.refluxRatio = {};
             t.distillate = {.mole = 0.55};
         }},
        {"feed liquid past the bottom", plain,
         [](T& t) {
             t.feeds.push_back(t.feeds[0]);
             t.feeds[1].id = "LOW";
             t.feeds[1].total = 0.1;
             // Stage 9 is one past the last stage. With VapourAbove, the vapour of this feed goes
             // to stage 8, and its liquid passes the bottom.
             t.feeds[1].stage = 9;
             t.feeds[1].place = FeedPlace::VapourAbove;
         }},
        {"stage duties", plain,
         [](T& t) {
             t.heaters = {{3, -1e6}, {6, 2e6}};
         }},
        {"heater and cooler on one stage", plain,
         [](T& t) {
             // Stage 6 gets 2e6 from a heat stream and 5e5 from a heater, 2.5e6 together, while
             // heat products are attached to stages 6 and 1.
             t.heatFeeds = {{.id = "HEAT", .duty = 2e6, .stage = 6}};
             t.heaters = {{6, 5e5}};
             t.heatProducts = {{.id = "COOL", .stage = 6}, {.id = "QCOND", .stage = 1}};
         }},
        {"three pressures", plain,
         [](T& t) {
             t.pressures = {{1, 2e5}, {2, 2.1e5}, {8, 2.2e5}};
         }},
        {"pressure drops by range", steam,
         [](T& t) {
             // The drops take the place of the pressure given for stage 8, so only the top
             // pressure stays. Stage 6 lies in none of the ranges, so the case also covers a gap.
             t.pressures = {{1, 2e5}};
             t.drops = {.ranges = {{1, 2, 1e4}, {3, 5, 6e3}, {7, 8, 5e3}}};
             addStripper(t).drops = {.ranges = {{2, 2, 500}, {3, 3, 900}}};
         }},
        {"pressure drops by stage", plain,
         [](T& t) {
             t.pressures = {{1, 2e5}};
             // Here a number is the drop of one stage instead of a whole range. The ranges overlap
             // on stages 4 and 5, which are given both 1e3 and 4e3.
             t.drops = {.ranges = {{2, 8, 1e3}, {4, 5, 4e3}}, .perStage = true};
             addStripper(t).drops = {.ranges = {{1, 3, 700}}, .perStage = true};
             t.strippers[0].topPressure = 2.05e5;
         }},
        {"narrow key components", steam, asIs,
         [](Answers& a) {
             // The steam column has five components, so a last key of 4 leaves PC645 out of the
             // range.
             a.keyComponents = {1, 4};
         }},
        {"both ends narrowed", plain, partialCondenser,
         [](Answers& a) {
             a.keyComponents = {2, 2};
         }},
    };
}

std::vector<ModelCase> equipment() {
    // Makes a change for a furnace that is a stage of its own. It replaces the whole furnace, so
    // the temperature of 475 from steamColumn is gone and the overflash of 0.2 is given instead.
    // The type is captured by value, as the returned lambda outlives this call.
    const auto ownStage = [](Int type) {
        return [type](T& t) { t.furnace = {.type = type, .overflash = {.mole = 0.2}, .pressure = 2.3e5}; };
    };
    return {
        {"pumparound", plain, addPumparound},
        {"pumparound by temperature", plain,
         [](T& t) {
             // addPumparound gives a flow of 0.2 and a duty of -1e6. The temperature takes the
             // place of the duty, which is cleared so that the pumparound isn't given by three
             // values.
             addPumparound(t).duty = {};
             t.pumparounds[0].temperature = 350;
         }},
        {"pumparound by duty and change", plain,
         [](T& t) {
             // Now the flow is cleared and the duty of -1e6 stays. The flow follows from the duty
             // and the change of -30, so both need the same sign.
             addPumparound(t).flow = {};
             t.pumparounds[0].temperatureChange = -30;
         }},
        {"heated pumparound", plain, [](T& t) { addPumparound(t).duty = 2e6; }},
        {"pumparound from the bottom", plain, [](T& t) { addPumparound(t).drawStage = t.stages; }},
        {"runback by a duty", plain,
         [](T& t) { t.runbacks = {{.stage = 3, .flow = {.mole = 0.55}, .dutyStage = 3}}; }},
        {"steam", steam},
        {"steam fugacity", steam, asIs, [](Answers& a) { a.waterFugacity = true; }},
        {"water with the distillate", steam, [](T& t) { t.products.pop_back(); }},
        {"water draw below the top", steam, lowerWaterDraw},
        {"furnace stage", steam, ownStage(Furnace::OwnStage)},
        {"furnace with bypass", steam, ownStage(Furnace::OwnStageWithBypass)},
        {"overflash", steam,
         [](T& t) {
             // The overflash replaces the temperature of 475 as the value that sets the furnace,
             // while its type stays Heater.
             t.furnace.temperature = {};
             t.furnace.overflashShare = {.mole = 0.2};
         }},
        {"steam stripper", steam, addStripper},
        {"reboiled stripper", plain, addStripper},
        {"stripper of one stage", plain, [](T& t) { addStripper(t).stages = 1; }},
        {"stripper at a pressure of its own", plain, [](T& t) { addStripper(t).topPressure = 2.1e5; }},
        {"stripper with a further feed", plain,
         [](T& t) {
             // The stripper gets 0.02 from stage 4 besides its main draw from stage 3.
             addStripper(t).furtherFeeds = {{4, {.mole = 0.02}}};
         }},
        {"stripper with a liquid return", plain,
         [](T& t) { addStripper(t).bottomsReturn = {.stage = 4, .flow = {.mole = 0.03}, .duty = -1e5}; }},
        {"liquid return that boils", plain,
         [](T& t) { addStripper(t).bottomsReturn = {.stage = 4, .flow = {.mole = 0.03}, .duty = 9e5}; }},
        {"rated trays", plain, [](T& t) { rate(t, 3, 6); }},
        {"rated trays with draws", steam,
         [](T& t) {
             // The pumparound draws from stage 4 and returns to stage 3, both within the rated
             // stages 2 to 8, so the liquid flow changes inside the range.
             addPumparound(t);
             rate(t, 2, 8);
         }},
        {"rated trays with a Murphree efficiency", steam,
         [](T& t) {
             rate(t, 2, 8);
             t.murphree = true;
             t.efficiencies = {{2, 7, 0.7}};
             t.feeds[0].temperature = 540;
         }},
        {"rated stripper", steam,
         [](T& t) {
             addStripper(t);
             rate(t, 1, 3, 1);
         }},
    };
}

std::vector<ModelCase> efficiencies() {
    // Makes a change with thermal efficiencies for a column that also has a pumparound and a
    // stripper, so ranges with 1 as their fourth number find the stripper they refer to. The phase
    // and the values are copied into the change, since the parameters are gone when it runs.
    const auto thermal = [](ThermalPhase phase, std::vector<EfficiencyRange> values) {
        return [=](T& t) {
            addPumparound(t);
            addStripper(t);
            t.thermalPhase = phase;
            t.thermalEfficiencies = values;
        };
    };
    // The numbers are the first stage, last stage, value and stripper, followed by the component.
    // A last stage of 0 gives the value at a single stage: PC385 has 0.9 at stage 2 and 0.7 at
    // stage 6 to interpolate between, NC5 has one value at stage 4, and PC465 has none.
    const std::vector<EfficiencyRange> byComponent = {
        {2, 0, 0.9, 0, "PC385"}, {6, 0, 0.7, 0, "PC385"}, {4, 0, 0.8, 0, "NC5"}};
    return {
        {"vaporization", plain,
         [](T& t) {
             // The ranges cover stages 2 to 7 without gap or overlap and leave out the condenser
             // on stage 1 and the reboiler on stage 8.
             t.efficiencies = {{2, 4, 0.9}, {5, 7, 0.8}};
         }},
        {"Murphree", plain,
         [](T& t) {
             t.murphree = true;
             t.efficiencies = {{2, 7, 0.7}};
         }},
        // The values also reach the total condenser, which no vapour leaves.
        {"Murphree for a single stage", plain,
         [](T& t) {
             t.murphree = true;
             t.efficiencies = {{4, 0, 0.7}};
         }},
        {"interpolated efficiencies", plain,
         [](T& t) {
             t.efficiencies = {{2, 0, 0.9}, {6, 0, 0.7}};
         }},
        {"Murphree over steam", steam,
         [](T& t) {
             // The range can go down to stage 8, because the steam column has no reboiler there.
             t.murphree = true;
             t.efficiencies = {{2, 8, 0.8}};
         }},
        {"interpolated component efficiencies", plain, [=](T& t) { t.efficiencies = byComponent; }},
        {"Murphree by component", plain,
         [](T& t) {
             t.murphree = true;
             t.efficiencies = {{2, 7, 0.8, 0, "PC385"}, {3, 5, 0.7, 0, "NC5"}};
         }},
        {"interpolated Murphree by component", plain,
         [=](T& t) {
             t.murphree = true;
             t.efficiencies = byComponent;
         }},
        {"efficiency of water", steam,
         [](T& t) {
             t.efficiencies = {{1, 0, 0.95, 0, "H2O"}, {5, 0, 0.9, 0, "H2O"}};
         }},
        {"efficiency on the decanting stage", steam,
         [](T& t) {
             // The range includes stage 1, where the condenser decants the water, so the
             // efficiency meets a second liquid phase.
             t.efficiencies = {{1, 4, 0.95}};
         }},
        {"Murphree on a stage with free water", steam,
         [](T& t) {
             lowerWaterDraw(t);
             t.murphree = true;
             t.efficiencies = {{2, 7, 0.8}};
         }},
        {"stripper efficiencies", steam,
         [](T& t) {
             addStripper(t);
             t.murphree = true;
             // The last number refers to the first stripper. Stage 3 stands before stages 1 to 2,
             // so ranges out of order are covered too.
             t.efficiencies = {{3, 3, 0.6, 1}, {1, 2, 0.8, 1}};
         }},
        {"stripper component efficiencies", plain,
         [](T& t) {
             addStripper(t);
             t.efficiencies = {{1, 0, 0.9, 1, "PC385"}, {3, 0, 0.8, 1, "PC385"}};
         }},
        {"thermal vapour", steam, thermal(ThermalPhase::Vapour, {{2, 7, 0.8}, {1, 2, 0.7, 1}})},
        {"thermal liquid", steam, thermal(ThermalPhase::Liquid, {{2, 7, 0.8}, {1, 3, 0.7, 1}})},
        {"thermal efficiency over free water", steam, thermal(ThermalPhase::Vapour, {{1, 7, 0.8}})},
        {"thermal vapour, narrowed", plain, thermal(ThermalPhase::Vapour, {{2, 7, 0.8}}), narrowed},
        {"thermal liquid, narrowed", plain, thermal(ThermalPhase::Liquid, {{2, 7, 0.8}}), narrowed},
        {"interpolated thermal vapour", plain, thermal(ThermalPhase::Vapour, {{2, 0, 0.9}, {6, 0, 0.7}})},
        {"interpolated thermal liquid", plain, thermal(ThermalPhase::Liquid, {{2, 0, 0.9}, {6, 0, 0.7}})},
    };
}

std::vector<ModelCase> specifications() {
    // Makes a change that leaves the tower with this specification alone. Cases that must also
    // edit something else write their own change.
    const auto with = [](DesignSpec spec) { return [spec](T& t) { t.specifications = {spec}; }; };
    const auto set = [](const char* name, PropertySet::Phase phase, double percent = 0) {
        return PropertySet{{{name, phase, percent}}};
    };
    // A specification varies a value that the base already gives. The distillate is 0.3 in the
    // plain column and 0.4 in the steam column, but only the plain one gives a reflux ratio, so
    // reflux doesn't fit a steam case.
    const Vary distillate{.type = "MOLE-D"}, reflux{.type = "MOLE-RR"};
    return {
        {"purity", plain,
         with({.type = "MOLE-FRAC", .value = 0.9, .streams = {"TOP"}, .components = {"NC5"}, .vary = distillate})},
        {"mass fraction", plain,
         with(
             {.type = "MASS-FRAC", .value = 0.85, .streams = {"TOP"}, .components = {"NC5"}, .vary = distillate})},
        {"recovery", plain,
         with(
             {.type = "MASS-RECOV", .value = 0.9, .streams = {"TOP"}, .components = {"NC5"}, .vary = distillate})},
        {"product flow", plain, with({.type = "MASS-FLOW", .value = 24, .streams = {"TOP"}, .vary = distillate})},
        {"flow ratio", plain,
         with({.type = "MOLE-RATIO",
               .value = 0.6,
               .stage = 3,
               .baseStage = 4,
               .phase = StreamPhase::Liquid,
               .basePhase = StreamPhase::Vapour,
               .vary = reflux})},
        {"condenser duty", plain, with({.type = "DUTY", .value = -2.6e7, .stage = 1, .vary = reflux})},
        {"duty of a stage with a heat stream", plain,
         [=](T& t) {
             t.heatFeeds = {{.id = "HEAT", .duty = 1e6, .stage = 3}};
             // The runback holds a flow of 0.55 by means of a duty on stage 3, and the
             // specification then brings that duty to -1e6 through the reflux ratio. The heat
             // stream adds a given 1e6 on the same stage.
             t.runbacks = {{.stage = 3, .flow = {.mole = 0.55}, .dutyStage = 3}};
             t.specifications = {{.type = "DUTY", .value = -1e6, .stage = 3, .vary = reflux}};
         }},
        {"stage temperature", steam,
         with({.type = "TEMP", .value = 465, .stage = 7, .vary = {.type = "FURN-TEMP"}})},
        {"overflash specification", steam,
         with({.type = "MOLE-OVFL", .value = 0.3, .vary = {.type = "FURN-TEMP"}})},
        {"gravity", steam, with({.type = "SGSTD", .value = 0.69, .streams = {"TOP"}, .vary = distillate})},
        {"gravity with dissolved water", steam,
         [=](T& t) {
             // Without free water the draw WATER has no phase to take, so it is removed below by
             // its id. The steam falls from 0.1 to 0.02, which leaves less water for the other
             // products to carry.
             t.freeWater = false;
             t.feeds[1].total = 0.02;
             std::erase_if(t.products, [](const devhost::Product& p) { return p.id == "WATER"; });
             t.specifications = {{.type = "SGSTD", .value = 0.69, .streams = {"TOP"}, .vary = distillate}};
         }},
        {"property of a product", plain,
         with({.type = "PROP",
               .value = 2.4e-4,
               .streams = {"BOTTOM"},
               .property = set("MU", PropertySet::Liquid),
               .vary = distillate})},
        {"property of a stage", plain,
         with({.type = "PROP",
               .value = 5.6,
               .stage = 4,
               .property = set("RHO", PropertySet::Vapour),
               .vary = distillate})},
        {"difference of properties", plain,
         with({.type = "PROP-DIFF",
               .value = 55,
               .streams = {"BOTTOM"},
               .baseStreams = {"TOP"},
               .property = set("TBPT", PropertySet::Total, 10),
               .baseProperty = set("D86T", PropertySet::Liquid, 70),
               .vary = distillate})},
        {"ratio of properties", plain,
         [=](T& t) {
             // GAS exists only after this call, and the specification refers to it.
             partialCondenser(t);
             t.specifications = {{.type = "PROP-RATIO",
                                  .value = 0.93,
                                  .baseStage = 4,
                                  .streams = {"GAS"},
                                  .property = set("RHO", PropertySet::Total),
                                  .baseProperty = set("RHO", PropertySet::Vapour),
                                  .vary = distillate}};
         }},
        {"ratio of flows by property sets", plain,
         with({.type = "PROP-RATIO",
               .value = 0.4,
               .baseStage = 3,
               .streams = {"TOP"},
               .property = set("MOLEFLOW", PropertySet::Liquid),
               .baseProperty = set("MOLEFLOW", PropertySet::Liquid),
               .vary = reflux})},
        {"specification in a stripper", plain,
         [](T& t) {
             // The specification depends on this call, which creates both SIDE and stripper 1.
             addStripper(t);
             t.specifications = {{.type = "STDVOL-FLOW",
                                  .value = 0.011,
                                  .streams = {"SIDE"},
                                  .vary = {.type = "MOLE-B", .stripper = 1}}};
         }},
    };
}

}  // namespace

// The list is built on the first call and doesn't change afterwards, so the references that
// modelCase() returns stay valid until the program ends.
const std::vector<ModelCase>& modelCases() {
    static const std::vector<ModelCase> all = [] {
        std::vector<ModelCase> cases;
        for (const auto& group : {streams(), equipment(), efficiencies(), specifications()})
            cases.insert(cases.end(), group.begin(), group.end());
        // The prefix keeps these names apart from those above. modelCase() returns the first case
        // with a name, so it could never find a duplicate further down.
        for (const TowerVariant& variant : crudeTowerVariants())
            cases.push_back({"example " + variant.name, defaultCrudeTower, variant.change});
        return cases;
    }();
    return all;
}

// The order matters: a new flowsheet resets the answers, so they are set after the tower is built
// and before the run or check. The members host and block are initialised before this body, so
// block is taken from the tower before it runs.
ModelledTower::ModelledTower(const ModelCase& c, Start start) : tower(c.input()) {
    c.answer(answers());
    if (!tower.input().thermalEfficiencies.empty()) tower.integer(NewtonAllowed) = 0;
    if (start == Solved) tower.run(library);
    // Success is a status of 0 after a run, or true from check(). The exception can carry the
    // messages because they are cleared only after this point.
    if (start == Solved ? tower.status() != 0 : !tower.check(library))
        throw std::runtime_error("the column solver doesn't solve the case " + c.name + messageText());
    // Messages that a test finds later come from its own calls.
    messages::clear();
}

}  // namespace tower::test
