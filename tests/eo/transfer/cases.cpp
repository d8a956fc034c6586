/*
 * Gathers the towers for the Transfer tests and tells for which of them the column solver and the
 * equation-oriented model are known to differ. transferCases() starts from modelCases(), adds four
 * groups of special cases and then the data sheets of whole towers. differenceOf() judges a case
 * by its input and answers, or in one row by its name, and returns the reason or nothing. The
 * macro at the end runs the suite for each case in the list.
 */
#include "tests/eo/transfer/cases.h"

#include <algorithm>

#include "tests/towers.h"
#include "tests/whole_tower/data_sheets.h"

namespace tower::test {
namespace {

using namespace devhost;
using T = TowerInput;

const auto plain = plainColumn, steam = steamColumn;

void subcool(T& t) {
    t.condenser = Condenser::Subcooled;
    t.condenserTemperature = 310;
}

/// Heaters, coolers and heat streams whose duties the sequential solution has only as a sum for each stage, or as
/// 0.
std::vector<ModelCase> sharedDuties() {
    return {
        {"heat in and out at the bottom", plain,
         [](T& t) {
             // Stage 8 also has the reboiler, so its duty and the heat stream fall on one stage.
             t.heatFeeds = {{.id = "HEAT", .duty = 2e6, .stage = 8}};
             t.heatProducts = {{.id = "REST", .stage = 8}};
         }},
        {"heat in and out at the top", plain,
         [](T& t) {
             t.heatFeeds = {{.id = "HEAT", .duty = -2e6, .stage = 1}};
             t.heatProducts = {{.id = "REST", .stage = 1}};
         }},
        {"heater and cooler that cancel", plain,
         [](T& t) {
             t.heatFeeds = {{.id = "HEAT", .duty = 2e6, .stage = 6}};
             // The duties of stage 6 add up to 2e6 - 2e6 = 0, although neither of them is 0.
             t.heaters = {{6, -2e6}};
             t.heatProducts = {{.id = "COOL", .stage = 6}};
         }},
        {"heater without duty", plain,
         [](T& t) {
             t.heaters = {{3, 0}};
         }},
        {"heater beside a furnace by temperature", steam,
         [](T& t) {
             t.heaters = {{6, 1e6}};
         }},
        {"cooler beside a furnace by duty", steam,
         [](T& t) {
             // Replacing the whole furnace drops the temperature of 475, so the duty is what sets
             // it.
             t.furnace = {.type = Furnace::Heater, .duty = 4.5e7};
             t.heaters = {{6, -1e6}};
             t.heatProducts = {{.id = "COOL", .stage = 6}};
         }},
        {"cooler on a top without condenser", towers::vacuumTower,
         [](T& t) {
             t.heaters = {{1, -1e5}};
         }},
    };
}

// Streams with a flow of 0, whose fractions can't be found by dividing component flows by the
// total. The rated reboiler belongs here because no vapour enters the lowest stage from below.
std::vector<ModelCase> withoutFlow() {
    return {
        {"feed without flow", plain,
         [](T& t) {
             t.feeds.push_back(t.feeds[0]);
             t.feeds[1].id = "IDLE";
             t.feeds[1].total = 0;
             t.feeds[1].stage = 7;
         }},
        {"side product without flow", plain,
         [](T& t) { t.products.push_back({.id = "IDLE", .stage = 3, .flow = {.mole = 0}}); }},
        {"pumparound without flow", plain,
         [](T& t) {
             addPumparound(t).flow = {.mole = 0};
             // The duty of -1e6 from addPumparound has to go as well, since a stream without flow
             // can't carry heat.
             t.pumparounds[0].duty = 0;
         }},
        {"rated reboiler", plain,
         [](T& t) { t.trays = {{.from = 8, .to = 8, .diameter = 5, .spacing = 0.6, .updatesPressure = true}}; }},
    };
}

std::vector<ModelCase> atTheEnds() {
    return {
        {"subcooled decanter", steam, subcool},
        {"subcooled water with the distillate", steam,
         [](T& t) {
             subcool(t);
             // Removes WATER, which steamColumn adds last. A product added before this line would
             // be removed in its place.
             t.products.pop_back();
         }},
        {"pumparound from the bottom to the top", plain,
         [](T& t) {
             addPumparound(t).drawStage = 8;
             t.pumparounds[0].returnStage = 1;
         }},
        {"reflux through the furnace", steam,
         [](T& t) {
             // With the furnace feed on stage 2, only the condenser is above it, so the liquid
             // that comes down to the furnace is the reflux.
             t.feeds[0].stage = 2;
             t.furnace = {.type = Furnace::OwnStageWithBypass, .overflash = {.mole = 0.2}, .pressure = 2.3e5};
         }},
        {"furnace stage and liquid past the bottom", steam,
         [](T& t) {
             t.furnace = {.type = Furnace::OwnStage, .overflash = {.mole = 0.2}, .pressure = 2.3e5};
             t.feeds.push_back(t.feeds[0]);
             // The steam column already has FEED and STEAM, so the copy is feeds[2]. It also
             // copies the place Furnace, which is overwritten below.
             t.feeds[2].id = "LOW";
             t.feeds[2].total = 0.1;
             t.feeds[2].stage = 9;
             t.feeds[2].place = FeedPlace::VapourAbove;
         }},
        {"one stripper stage with a liquid return", plain,
         [](T& t) {
             addStripper(t).stages = 1;
             t.strippers[0].bottomsReturn = {.stage = 4, .flow = {.mole = 0.03}, .duty = -1e5};
         }},
        {"two further feeds from one stage", plain,
         [](T& t) {
             // Both draws start from stage 4, 0.03 together, but remain two entries with flows of
             // their own.
             addStripper(t).furtherFeeds = {{4, {.mole = 0.02}}, {4, {.mole = 0.01}}};
         }},
    };
}

std::vector<ModelCase> others() {
    // An efficiency of 1 changes nothing, so differenceOf() doesn't count it and expects no
    // difference from these two cases.
    const auto wholeEfficiency = [](ThermalPhase phase) {
        return [=](T& t) {
            addStripper(t);
            t.thermalPhase = phase;
            t.thermalEfficiencies = {{2, 7, 1}, {1, 2, 1, 1}};
        };
    };
    return {
        {"a component that no feed brings", steam,
         [](T& t) {
             addStripper(t);
             addPumparound(t);
             subcool(t);
             t.components.insert(t.components.begin(), lightEnd("N2"));
             // The fractions follow the order of the components, so a new first component needs a
             // new first fraction. The steam feeds list no fractions and need no such edit.
             t.feeds[0].fractions.insert(t.feeds[0].fractions.begin(), 0);
         }},
        {"depropaniser", [] { return towers::depropaniser(); }},
        {"whole thermal efficiency of the vapour", steam, wholeEfficiency(ThermalPhase::Vapour)},
        {"whole thermal efficiency of the liquid", steam, wholeEfficiency(ThermalPhase::Liquid)},
        {"condenser duty varied", plain,
         [](T& t) {
             // The condenser duty replaces the reflux ratio as a given value, so that Q-COND has
             // something to vary.
             t.refluxRatio = {};
             t.condenserDuty = -2.5e7;
             t.specifications = {{.type = "MOLE-FLOW",
                                  .value = 0.5,
                                  .stage = 3,
                                  .phase = StreamPhase::Liquid,
                                  .vary = {.type = "Q-COND"}}};
         }},
        {"first pressure below the top", plain,
         [](T& t) {
             t.pressures = {{3, 2.1e5}, {8, 2.2e5}};
         }},
        {"decanter without water", steam, [](T& t) { t.feeds[1].total = 1e-4; }},
        {"whole liquid pumparound", plain,
         [](T& t) {
             addPumparound(t).flow = {};
             t.pumparounds[0].wholeLiquid = true;
             // The default return to stage 3 would send the whole liquid of stage 4 back up. Stage
             // 5 lets it continue downwards.
             t.pumparounds[0].returnStage = 5;
         }},
    };
}

}  // namespace

const std::vector<ModelCase>& transferCases() {
    static const std::vector<ModelCase> all = [] {
        // A copy, because the shared list is const and mustn't grow.
        std::vector<ModelCase> cases = modelCases();
        for (const auto& group : {sharedDuties(), withoutFlow(), atTheEnds(), others()})
            cases.insert(cases.end(), group.begin(), group.end());
        for (const whole_tower::DataSheet& sheet : whole_tower::dataSheets())
            // The model refuses free water on a range of stages.
            if (sheet.input().freeWaterStages.empty()) cases.push_back({sheet.name, sheet.tower, sheet.change});
        return cases;
    }();
    return all;
}

// WATER on stage 1 doesn't count, but LOWWATER on stage 2 does.
bool drawsWaterBelowTop(const TowerInput& t) {
    return std::ranges::any_of(t.products,
                               [](const Product& p) { return p.phase == StreamPhase::FreeWater && p.stage > 1; });
}

// Applies the answers to a separate object, so the check leaves the host's own answers alone. With
// five components, {1, 4} is narrowed because 4 < 5.
bool narrowsComponents(const ModelCase& c) {
    Answers host;
    c.answer(host);
    return host.keyComponents.first > 1 || host.keyComponents.last < std::ssize(c.input().components);
}

// Returns the first row that holds, so the order of the rows decides. The case "thermal vapour,
// narrowed" fits the first two rows and gets the reason about thermal efficiencies. Without a
// match the result is empty.
std::optional<Difference> differenceOf(const ModelCase& c) {
    const TowerInput t = c.input();
    // Compares the full name, so a renamed case also needs its row below renamed.
    const auto named = [&](const char* name) { return c.name == name; };
    const auto notWhole = [](const EfficiencyRange& efficiency) { return efficiency.value != 1; };
    const struct {
        bool holds;
        Difference difference;
    } known[] = {
        {std::ranges::any_of(t.thermalEfficiencies, notWhole),
         {"", "the column solver knows no thermal efficiencies"}},
        {narrowsComponents(c), {"", "the column solver lets every component into both phases"}},
        {drawsWaterBelowTop(t),
         {"", "every water draw starts with the top draw's flow, and lower stages start without free water"}},
        {named("decanter without water"),
         {"TR_1_W_FRACTION_EQN", "the water fraction starts at 0, but the model shows a lack of water below 0"}},
    };
    for (const auto& row : known)
        if (row.holds) return row.difference;
    return std::nullopt;
}

// googletest needs distinct test names. testName() turns spaces and punctuation alike into
// underscores, so two cases mustn't differ only in those.
INSTANTIATE_TEST_SUITE_P(Transfer, EveryTransfer, testing::ValuesIn(transferCases()), testName);

}  // namespace tower::test
