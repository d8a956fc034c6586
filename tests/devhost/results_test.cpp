// The duties that devhost derives from a tower's results, and the block's balance with them.
#include "devhost/tower/results.h"

#include <algorithm>

#include "devhost/tower/crude_tower.h"
#include "tests/common.h"

namespace devhost {
namespace {

/// The crude tower with a reboiler, a cooled bottoms return, and a pumparound whose duty is a heat stream.
TowerInput manyExchangers() {
    TowerInput t = crudeTower("reboiler");
    t.strippers[0].bottomsReturn = BottomsReturn{.stage = 12, .flow = {.mole = 0.01}, .duty = -0.1 * megawatt};
    t.heatFeeds = {{.id = "QCOLD", .duty = -18 * megawatt}};
    t.pumparounds[1].duty = {};
    t.pumparounds[1].heatFeed = "QCOLD";
    return t;
}

std::vector<std::string> namesOfDuties(const Tower& tower) {
    std::vector<std::string> names;
    for (const TowerDuty& duty : duties(tower)) names.push_back(duty.name);
    return names;
}

TEST(Duties, HaveNamesWithAndWithoutIds) {
    TowerInput input = manyExchangers();
    Tower named(input);
    named.run(library());
    ASSERT_TRUE(solved(named));
    EXPECT_EQ(namesOfDuties(named), (std::vector<std::string>{"condenser", "furnace", "DIESSTR reboiler", "TOPPA",
                                                              "MIDPA", "KEROSTR return"}));

    for (Stripper& stripper : input.strippers) stripper.id.clear();
    for (Pumparound& pumparound : input.pumparounds) pumparound.id.clear();
    Tower unnamed(input);
    unnamed.run(library());
    ASSERT_TRUE(solved(unnamed));
    EXPECT_EQ(namesOfDuties(unnamed),
              (std::vector<std::string>{"condenser", "furnace", "stripper 2 reboiler", "pumparound 1",
                                        "pumparound 2", "stripper 1 return"}));
}

/// A report pass reads the input again, but doesn't solve the tower.
TEST(Balance, StaysClosedAfterAReport) {
    Tower tower(manyExchangers());
    tower.run(library());
    expectSolved(tower);
    tower.report(library());
    expectSolved(tower);
}

}  // namespace
}  // namespace devhost
