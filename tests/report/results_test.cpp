// The results before the profiles: the streams inside the tower, and the names of the duties.
#include "block/words/results.h"

#include "block/words/specifications.h"
#include "devhost/tower/crude_tower.h"
#include "host/cu.h"
#include "printed.h"

namespace printed {
namespace {

TEST(ReportResults, ListEachConnectionWithItsSection) {
    TowerInput t = smallCrudeTower();
    t.specifications.clear();
    t.furnace = {.type = Furnace::OwnStageWithBypass, .overflash = {.mole = 0.02}, .pressure = 2e5};
    t.strippers[0].bottomsReturn = {.stage = 6, .flow = {.mole = 0.001}, .duty = -1e3};
    t.strippers[0].furtherFeeds = {{5, {.mole = 0.001}}};
    Reported tower(t);
    // Each connection's values show its position in the table.
    for (Int i = 1; i <= connectionCount(); ++i) {
        // Connection i returns at 100 + i C, is drawn at i bar, and carries i kmol/h and 100 i
        // kg/h. A row thus tells its position: the furnace's vapour is connection 5, and the
        // stripper's further feed is 8 although it is listed second. The missing volume flows
        // leave no number, and only connection 4 has a duty.
        const auto place = static_cast<Real>(i);
        tower.reals(ConnectionReturnTemperature)[i] = 373.15 + place;
        tower.reals(ConnectionDrawPressure)[i] = 1e5 * place;
        tower.reals(ConnectionReturnVapour)[i] = place / 10;
        tower.reals(ConnectionFlow)[i] = place / 3600;
        tower.reals(ConnectionMassFlow)[i] = place / 36;
        tower.reals(ConnectionVolumeFlow)[i] = missingReal();
        tower.reals(ConnectionDutyResult)[i] = i == 4 ? -4e6 : 0;
    }
    Lines lines = between(reportOf(tower), "FURNACE/", "*****");
    // Keeps the rows with values, which all contain ".0" as in 105.00, and drops headings and
    // units.
    std::erase_if(lines, [](const std::string& line) { return !holds(line, ".0"); });
    EXPECT_EQ(words(lines), R"(
1 FURNACE VAPOR 6 105.00 5.0000 0.50000
2 FURNACE LIQUID 7 106.00 6.0000 0.60000
3 OVERFLASH BYPASS 107.00 7.0000 0.70000
1 5.0000 500.00
2 6.0000 600.00
3 7.0000 700.00
1 TOPPA 4 3 101.00 1.0000 0.10000
1 1.0000 100.00
1 STRIPPER FEED 4 102.00 2.0000 0.20000
2 STRIPPER FEED 5 108.00 8.0000 0.80000
3 VAPOR OVERHEAD 3 103.00 3.0000 0.30000
4 LIQUID BOTTOMS 6 104.00 4.0000 0.40000
1 2.0000 200.00
2 8.0000 800.00
3 3.0000 300.00
4 4.0000 400.00 -4.0000)");
}

TEST(ReportResults, NameEachDutyByWhatBringsIt) {
    // The 7 MW on stage 24 and the 8 MW at the bottom, stage 28, stay the same, and only their
    // names change. The furnace claims the duty of its feed's stage. Another duty goes by its
    // stage number, unless a reboiler brings it. A top duty of 0 means that there is no condenser.
    const struct {
        Int furnaceStage, reboilerType;
        Real topDuty;
        const char* lines;
    } cases[] = {
        {24, 1, -1e6,
         "\nCONDENSER DUTY (W/O SUBCOOL) MW -1.00000\nREBOILER DUTY MW 8.00000\nFURNACE DUTY MW 7.00000"},
        {24, 0, 0, "\nNO CONDENSER\nNO REBOILER\nHEAT DUTY FOR STAGE 28 MW 8.00000\nFURNACE DUTY MW 7.00000"},
        {28, 0, 0, "\nNO CONDENSER\nNO REBOILER\nFURNACE DUTY MW 8.00000\nHEAT DUTY FOR STAGE 24 MW 7.00000"},
    };
    Reported tower(crudeTower("crude"));
    tower.reals(StageDuty)[24] = 7e6;
    tower.reals(ReboilerDuty)[1] = 8e6;
    for (const auto& c : cases) {
        tower.ints(FeedStage)[1] = c.furnaceStage;
        tower.integer(ReboilerType) = c.reboilerType;
        tower.reals(CondenserDuty)[1] = c.topDuty;
        const Lines lines = between(reportOf(tower), "ORGANIC PHASE", "DECANTED");
        ASSERT_FALSE(lines.empty());
        // Skips the line that only marks where the part starts. The check above makes sure that
        // there is one to skip.
        EXPECT_EQ(words({lines.begin() + 1, lines.end()}), c.lines);
    }
}

TEST(ReportResults, GiveNoErrorOfASpecificationThatWasNotCalculated) {
    Reported tower(smallCrudeTower());
    // With the marker as the result, the row must end after the wanted 0.02. A difference from the
    // marker would be a meaningless number.
    tower.reals(SpecResult)[1] = missingReal();
    EXPECT_EQ(words(linesWith(reportOf(tower), " STREAM: ")), "\n1 MOLE-FRAC STREAM: NAPHTHA 0.20000E-01");
}

}  // namespace
}  // namespace printed
