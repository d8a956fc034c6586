// Every kind of manipulated variable, by an inverse calculation: a tower runs with one quantity changed. With one
// of its temperatures specified, the unchanged tower must find the change.
#include "block/varies.h"

#include <algorithm>
#include <set>

#include "block/words/specifications.h"
#include "tests/common.h"
#include "tests/whole_tower/data_sheets.h"
#include "tests/whole_tower/solved_tower.h"

namespace whole_tower {
namespace {

// The vary names a quantity for the block, and the function returns a reference to the same
// quantity in the input. The two must agree, or the calculation is asked for a value that was
// never changed.
struct VaryCase {
    const char* sheet;
    Vary vary;
    double& (*entered)(TowerInput&);
};

// Makes a lambda without captures, which converts to the plain function pointer in the table. Many
// entries dereference an optional quantity, so the sheet of the row must give the quantity on that
// very basis.
#define AT(quantity) [](TowerInput& t) -> double& { return quantity; }
// Pumparounds and strippers count from 1 in a vary but from 0 in the input, so pumparound 2 goes
// with pumparounds[1]. A type may have several rows, on different sheets.
const VaryCase cases[] = {
    {"ByMoles", {.type = "MOLE-LPROD", .stage = 4}, AT(*t.products[3].flow.mole)},
    {"ByMass", {.type = "MASS-LPROD", .stage = 4}, AT(*t.products[3].flow.mass)},
    {"ByVolume", {.type = "STDVOL-LPROP", .stage = 4}, AT(*t.products[3].flow.volume)},
    {"ByMoles", {.type = "MOLE-VPROD", .stage = 9}, AT(*t.products[4].flow.mole)},
    {"ByMass", {.type = "MASS-VPROD", .stage = 9}, AT(*t.products[4].flow.mass)},
    {"ByVolume", {.type = "STDVOL-VPROD", .stage = 9}, AT(*t.products[4].flow.volume)},
    {"ByMoles", {.type = "MOLE-D"}, AT(*t.distillate.mole)},
    {"ByMass", {.type = "MASS-D"}, AT(*t.distillate.mass)},
    {"ByVolume", {.type = "STDVOL-D"}, AT(*t.distillate.volume)},
    {"RefluxByMolesBottomsByMass", {.type = "MOLE-L1"}, AT(*t.reflux.mole)},
    {"RefluxByMassBottomsByVolume", {.type = "MASS-L1"}, AT(*t.reflux.mass)},
    {"RefluxByVolumeBottomsByMoles", {.type = "STDVOL-L1"}, AT(*t.reflux.volume)},
    {"RefluxByVolumeBottomsByMoles", {.type = "MOLE-B"}, AT(*t.bottoms.mole)},
    {"RefluxByMolesBottomsByMass", {.type = "MASS-B"}, AT(*t.bottoms.mass)},
    {"RefluxByMassBottomsByVolume", {.type = "STDVOL-B"}, AT(*t.bottoms.volume)},
    {"StrippersByMass", {.type = "MASS-B", .stripper = 2}, AT(*t.strippers[1].bottoms.mass)},
    {"ByMoles", {.type = "MOLE-RR"}, AT(*t.refluxRatio.mole)},
    {"ByMass", {.type = "MASS-RR"}, AT(*t.refluxRatio.mass)},
    {"ByVolume", {.type = "STDVOL-RR"}, AT(*t.refluxRatio.volume)},
    {"RunbackByMolesFreesAPumparound", {.type = "MOLE-RUNBACK", .stage = 17}, AT(*t.runbacks[0].flow.mole)},
    {"RunbackByMassFreesADuty", {.type = "MASS-RUNBACK", .stage = 17}, AT(*t.runbacks[0].flow.mass)},
    {"RunbackByVolume", {.type = "STDVOL-RUNBA", .stage = 17}, AT(*t.runbacks[0].flow.volume)},
    {"OverflashByMoles", {.type = "MOLE-PA-FLOW", .pumparound = 2}, AT(*t.pumparounds[1].flow.mole)},
    {"StrippersByMass", {.type = "MASS-PA-FLOW", .pumparound = 1}, AT(*t.pumparounds[0].flow.mass)},
    {"StrippersByVolume", {.type = "STDVOL-PA-FL", .pumparound = 2}, AT(*t.pumparounds[1].flow.volume)},
    {"StrippersByMass", {.type = "PA-DUTY", .pumparound = 1}, AT(*t.pumparounds[0].duty)},
    {"PumparoundByDutyAndTemperature", {.type = "PA-DUTY", .pumparound = 2}, AT(*t.pumparounds[1].duty)},
    {"PumparoundByDutyAndTemperature", {.type = "PA-TEMP", .pumparound = 2}, AT(*t.pumparounds[1].temperature)},
    {"BothDutiesAndARunbackFromTheBottom", {.type = "MOLE-RUNBACK", .stage = 12}, AT(*t.runbacks[0].flow.mole)},
    {"StrippersByMass", {.type = "PA-TEMP", .pumparound = 2}, AT(*t.pumparounds[1].temperature)},
    {"StrippersByVolume", {.type = "PA-DELT", .pumparound = 1}, AT(*t.pumparounds[0].temperatureChange)},
    {"FurnaceByDuty", {.type = "FURN-DUTY"}, AT(*t.furnace.duty)},
    {"FurnaceStageByTemperature", {.type = "FURN-TEMP"}, AT(*t.furnace.temperature)},
    {"RefluxByVolumeBottomsByMoles", {.type = "T1"}, AT(*t.condenserTemperature)},
    {"CondenserDutyAndHeaters", {.type = "DUTY", .stage = 4}, AT(t.heaters[0].value)},
    {"CondenserDutyAndHeaters", {.type = "Q-COND"}, AT(*t.condenserDuty)},
    {"ReboilerDutyAndSplitFeeds", {.type = "Q-REB"}, AT(*t.reboilerDuty)},
    {"StrippersByMass", {.type = "MOLE-FEED", .feed = "MAINSTM"}, AT(t.feeds[1].total)},
    // The liquid of this feed goes to the bottom product and touches no stage.
    {"ReboilerDutyAndSplitFeeds", {.type = "MOLE-FEED", .feed = "BELOW"}, AT(t.feeds[1].total)},
    {"ByMoles", {.type = "FEED-FLOW", .feed = "FEED"}, AT(t.feeds[0].total)},
    {"ByMass", {.type = "STDVOL-FEED", .feed = "FEED"}, AT(t.feeds[0].total)},
};
#undef AT

TowerInput sheetCalled(std::string_view name) {
    const DataSheet& sheet = *std::ranges::find_if(dataSheets(), [&](const auto& s) { return s.name == name; });
    TowerInput input = sheet.input();
    // Converges far more tightly than the checks below, which compare small differences between
    // separate runs. A looser tolerance could hide the effect of a 0.3 % change.
    input.tolerance = 1e-11;
    return input;
}

/// Returns the temperatures below the main column's top stage.
std::valarray<double> temperatures(Tower&& tower) {
    // The tower is run in place and nothing is moved out of it, so a caller that passes a named
    // tower can still read its results or run it again.
    tower.run(Library());
    EXPECT_TRUE(solved(tower));
    // Results count from 1, so this copies stages 2 to the last of the main column. Entry i of the
    // returned array is stage i + 2.
    return {&tower.reals(StageTemperature)[2], static_cast<std::size_t>(tower.input().stages) - 1};
}

TEST(Varies, EachFindsTheValueThatATemperatureCameFrom) {
    std::set<std::string> tried;
    for (const VaryCase& c : cases) {
        SCOPED_TRACE(c.vary.type + " in " + c.sheet);
        tried.insert(c.vary.type);
        TowerInput asked = sheetCalled(c.sheet), changed = asked;
        // Changes the input and keeps the new value as the expected answer: 100 becomes 99.7.
        const double value = c.entered(changed) *= 0.997;
        // Two ordinary runs, without specifications, give the profile to aim at and how far each
        // stage moved from the unchanged tower.
        const std::valarray<double> target = temperatures(Tower(changed)),
                                    moved = std::abs(target - temperatures(Tower(asked)));
        const auto most = std::ranges::max_element(moved) - std::begin(moved);
        // Specifies the stage that moved most, where the temperature says most about the varied
        // quantity. The input still holds the old value, so the solver has to find the change
        // itself. The 2 turns the array index back into a stage number.
        asked.specifications = {{.type = "TEMP",
                                 .value = std::begin(target)[most],
                                 .stage = static_cast<int>(most) + 2,
                                 .vary = c.vary}};
        Tower tower(asked);
        // The whole profile must match, not just the specified stage. If the largest shift was 2
        // degrees, no stage may be off by more than 0.002.
        EXPECT_LT(std::abs(temperatures(std::move(tower)) - target).max(), 1e-3 * moved.max());

        const std::valarray<double> again = temperatures(std::move(tower));  // starts from the first solution
        EXPECT_LT(std::abs(again - target).max(), 1e-3 * moved.max());

        // Built after the second run, so the checks below read that run's results.
        const SolvedTower t(tower);
        const double found = tower.reals(VaryValue)[1];
        // Except for feeds, the block reports the varied value on the same basis as the input, so
        // the two compare directly.
        if (c.vary.feed.empty()) {
            expectSame(found, value, "varied value");
        } else {
            // The feed's total is entered in moles, but the block reports the varied value on the
            // basis of the type. The stream is therefore checked in moles against the input, then
            // converted to check the reported value.
            const By by = c.vary.type == "MOLE-FEED"   ? By::Mole
                          : c.vary.type == "FEED-FLOW" ? By::Mass
                                                       : By::Volume;
            expectSame(amount(t.stream(c.vary.feed)), value, "flow of the feed");
            expectSame(found, amount(t.stream(c.vary.feed), by), "varied value");
        }
    }
    // The set counts a repeated type such as PA-DUTY once. A type added to varyTypes without a row
    // in the table makes this fail.
    EXPECT_EQ(tried.size(), varyTypes.size());
}

}  // namespace
}  // namespace whole_tower
