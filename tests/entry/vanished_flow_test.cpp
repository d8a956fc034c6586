// The message about a vanishing flow must name its place, for which the solver gives an index.
#include "entry/vanished_flow.h"

#include <gtest/gtest.h>

#include "block/connections.h"
#include "block/furnace.h"
#include "block/words/results.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/tower.h"
#include "entry/host_blocks.h"
#include "entry/run.h"
#include "host/cu.h"
#include "sequential/steps.h"

namespace {

using namespace tower;

// Checks how an index from the solver becomes a place in the tower, and that driver messages fit
// the host's lines. The first test needs the host's blocks opened, the counts filled and the
// arrays placed, in that order, before it can write the solver's tables by hand. It then changes
// the index alone and reads back the kind of place and its two numbers.
TEST(VanishedFlow, HasAPlace) {
    devhost::Tower crude(devhost::crudeTower("furnace"));
    ColumnBlock tower = crude.view();
    openHostBlocks(tower);
    CRDSETUP(tower);
    fillCountsAndSwitches(tower);
    placeArrays(tower);

    CU_NTCOL1[Ntcol1::Unknowns1] = 10;  // liquid flows come first
    // Indices 1 to 4 therefore mean connections and don't use the table of places. That is why it
    // is filled from 5 onwards.
    CU_NTCM27[Ntcm27::HeaterFlows] = 4;
    const auto places = tower.iworkAt(CU_NTCM26[Ntcm26::FlowPlace]);
    places[5] = 12;
    places[6] = 10;   // kerosene is drawn here
    places[7] = -10;  // negative: the flow of a side product on this stage
    places[8] = 28 + 4 + 2;
    places[9] = 28 + 4 + 4 + 1;
    places[10] = 99;
    places[11] = 3;
    // Cleared first, so that stage 10 is the one stage with a draw. Stages 12 and 3 then count as
    // plain stage flows.
    tower.rwork(LiquidDraw).fill(tower.totalStages, 0.0);
    tower.rwork(VapourDraw).fill(tower.totalStages, 0.0);
    tower.rwork(LiquidDraw)[10] = 0.1;
    // Connection 2 has no flow and is itself reported. Connection 3 still flows, so the flow at
    // its stage is reported along with it.
    tower.reals(ConnectionFlow)[2] = 0;
    tower.reals(ConnectionFlow)[3] = 0.2;

    // The sign of the index doesn't matter: -5 reads places[5]. Place 34 is 28 + 4 + 2, stage 2 of
    // stripper 2, and place 37 follows both strippers and is the furnace. Place 99 lies beyond
    // them and falls back to the whole column. Above a million, the rest is the stage: 1000017
    // gives 17.
    const struct {
        Int index;
        Vanished what;
        Int first, second;
    } cases[] = {
        {0, Vanished::Column, 0, 0},
        {-5, Vanished::StageFlow, 12, 0},
        {6, Vanished::LiquidByProduct, 10, 0},
        {7, Vanished::LiquidProduct, 10, 0},
        {8, Vanished::StageFlowOfStripper, 2, 2},
        {9, Vanished::Furnace, 0, 0},
        {10, Vanished::Column, 0, 0},
        {11, Vanished::StageFlow, 3, 0},
        {2, Vanished::Pumparound, 2, 0},
        {3, Vanished::FlowByConnection, 10, 3},
        {1000017, Vanished::FlowByPumparounds, 17, 0},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.index);
        CU_NTCM27[Ntcm27::VanishingFlow] = expected.index;
        const VanishedFlow flow = vanishedFlow(tower);
        EXPECT_EQ(flow.what, expected.what);
        EXPECT_EQ(flow.first, expected.first);
        EXPECT_EQ(flow.second, expected.second);
    }
}

/// The host's message buffer truncates longer lines.
TEST(DriverMessages, FitTheirLines) {
    constexpr std::size_t longestLine = 74;
    const struct {
        Int number, variants;
    } texts[] = {{1, 1},  {2, 2},  {3, 1},  {4, 1},    {5, 1},   {6, 1},  {7, 3},  {8, variant(Vanished::Count)},
                 {9, 1},  {10, 2}, {11, 1}, {12, 1},   {13, 1},  {15, 2}, {16, 1}, {17, 1},
                 {18, 1}, {19, 2}, {23, 1}, {7021, 1}, {7022, 1}};
    // The variants of message 8 follow the enumeration's count, so a new kind of vanished flow is
    // tested too. A new message number must be added to the table by hand.
    for (const auto& [number, variants] : texts) {
        for (Int which = 0; which < variants; ++which) {
            SCOPED_TRACE(testing::Message() << number << ", variant " << which);
            const auto text = driverMessages.find(number, which).text;
            // The last variant of message 7 takes a text instead of two numbers, and 40 digits
            // stand for a long one.
            const std::string numbers(40, '9');
            const auto lines =
                number == 7 && which == 2 ? textLines(text, {numbers}) : textLines(text, {100, 200});
            for (const auto& line : lines) EXPECT_LE(line.size(), longestLine) << line;
        }
    }
}

}  // namespace
