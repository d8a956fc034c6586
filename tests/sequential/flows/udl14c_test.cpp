// The column solver's input about connections and products.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "block/connections.h"
#include "block/flows.h"
#include "block/products.h"
#include "block/words/strippers.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "host/ku.h"
#include "sequential/flows/connection_specs.h"
#include "tests/common.h"
#include "tests/sequential/prepared_tower.h"

using namespace tower;
using devhost::defaultCrudeTower;

// The lambda prepares the same tower twice and lets just the water mode differ. Mode 2 must add
// three unknowns: one for each of the two water products on stages 2 and 4, and one for the
// condenser's water.
TEST(SolverSizes, IncludeWaterDrawsOnlyInWaterModeTwo) {
    const auto unknowns = [](Real mode) {
        devhost::TowerInput input = defaultCrudeTower();
        for (const int stage : {2, 4})
            input.products.push_back(
                {.id = "W" + std::to_string(stage), .stage = stage, .phase = devhost::StreamPhase::FreeWater});
        input.freeWaterStages = {{2, 4}};
        PreparedTower tower(input);
        // The mode is set before UDL14A, so that both set-up steps see the same value.
        tower.block.real(StageWaterMode) = mode;
        EXPECT_EQ(UDL14A(tower.block), 0);
        EXPECT_EQ(UDL14C(tower.block), 0);
        // The count is in a common block that the next tower overwrites. The lambda returns a copy
        // of it, so the two calls below can run in either order.
        return CU_NTCOL1[Ntcol1::Unknowns1];
    };
    EXPECT_EQ(unknowns(2), unknowns(1) + 3) << "the condenser's water is a draw, too";
}

/// devhost's solver sizes its work area itself. A real one would overrun it if these sizes were too small.
TEST(SolverSizes, HoldTheCrudeTower) {
    auto input = defaultCrudeTower();  // 15 components, 36 stages in 3 sections, 6 connections, 2 of them varied
    // Without its duty, but with its flow and a return temperature, the first pumparound leaves
    // the duty of its cooler open. This is the one unknown for a cooler in the count below.
    input.pumparounds[0].duty = {};
    input.pumparounds[0].temperature = 380;
    input.heaters = {{12, 5e6}};
    PreparedTower crude(input);
    ASSERT_EQ(UDL14A(crude.block), 0);
    ASSERT_EQ(UDL14C(crude.block), 0);
    // 18 unknowns on each of 36 stages are 648. One for the cooler and four for the decanter make
    // 653.
    EXPECT_EQ(CU_NTCOL1[Ntcol1::Unknowns2], 18 * 36 + 1 + 4) << "the stages, one cooler, the decanter";
    // The sizes are collected so that one comparison shows all five if one is wrong. The expected
    // numbers belong to exactly this input, so a change to the default crude tower can change them
    // too.
    std::vector<Int> sizes;
    for (const auto word : {Ntcol1::Size3, Ntcol1::Size4, Ntcol1::Size6, Ntcol1::Size7, Ntcol1::Size8})
        sizes.push_back(CU_NTCOL1[word]);
    EXPECT_EQ(sizes, (std::vector<Int>{301, 74, 1204, 602, 1036}));

    // The sum starts with the heater's 5e6 from above and adds the enthalpy of each material feed.
    // inletList counts from 0, unlike the block's own lists, which count from 1.
    Real entering = 5e6;
    for (Int i = 0; i < crude.block.materialFeeds(); ++i)
        entering += devhost::streams::read(crude.block.host.inletList[i]).enthalpy;
    // Enthalpies can be negative, but the scale must be positive, hence the absolute value. The
    // ratio makes the tolerance relative.
    EXPECT_NEAR(CU_NTCOL7[Ntcol7::DutyScale] / std::abs(entering), 1, 1e-7);
}

// Both functions work on the flags alone, so no tower is prepared. The rows cover the order of
// precedence: a duty beats a temperature if the flow is given, and a temperature beats a change.
// An end of a section gives its whole phase only if neither a flow nor a heater fixes the amount.
TEST(ConnectionSpecs, FollowFromWhatIsGiven) {
    const struct {
        const char* connection;
        ConnectionInput input;
        Int specified, arrival;
    } cases[] = {
        {"flow only", {.flow = true}, ConnectionGiven::Flow, Arrival::Liquid},
        {"vapour flow", {.flow = true, .vapour = true}, ConnectionGiven::Flow, Arrival::Vapour},
        {"flow and return temperature",
         {.flow = true, .temperature = true},
         ConnectionGiven::FlowAndTemperature,
         Arrival::Liquid},
        {"flow and change", {.flow = true, .change = true}, ConnectionGiven::FlowAndChange, Arrival::Liquid},
        {"the duty outweighs a temperature",
         {.flow = true, .duty = true, .temperature = true},
         ConnectionGiven::Flow,
         Arrival::Liquid},
        {"heater fixes the flow",
         {.duty = true, .temperature = true},
         ConnectionGiven::DutyAndTemperature,
         Arrival::Liquid},
        {"heater by change", {.duty = true, .change = true}, ConnectionGiven::DutyAndChange, Arrival::Liquid},
        {"the temperature outweighs a change",
         {.duty = true, .temperature = true, .change = true},
         ConnectionGiven::DutyAndTemperature,
         Arrival::Liquid},
        {"a duty alone fixes no flow", {.duty = true}, ConnectionGiven::Nothing, Arrival::Liquid},
        {"varied", {.varied = true}, ConnectionGiven::Flow, Arrival::Liquid},
        {"bottom liquid leaves by itself", {.sectionEnd = true}, ConnectionGiven::Flow, Arrival::WholeLiquid},
        {"top vapour", {.vapour = true, .sectionEnd = true}, ConnectionGiven::Flow, Arrival::WholeVapour},
        {"part of the bottom liquid", {.flow = true, .sectionEnd = true}, ConnectionGiven::Flow, Arrival::Liquid},
        {"bottom liquid that a heater fixes",
         {.duty = true, .change = true, .sectionEnd = true},
         ConnectionGiven::DutyAndChange,
         Arrival::Liquid},
    };
    for (const auto& c : cases) {
        // The arrival depends on the result of the first function, so a wrong first result can
        // make the second check fail as well.
        const Int specified = connectionGiven(c.input);
        EXPECT_EQ(specified, c.specified) << c.connection;
        EXPECT_EQ(connectionArrival(c.input, specified), c.arrival) << c.connection;
    }
}

/// The crude tower's connections: two pumparounds, then draw and vapour return of two strippers.
TEST(UDL14C, ListsWhatArrivesOnEachStage) {
    PreparedTower crude(defaultCrudeTower());
    ASSERT_EQ(UDL14A(crude.block), 0);
    ASSERT_EQ(UDL14C(crude.block), 0);

    const auto& tower = crude.block;
    // The connections number six here: 1 and 2 are the pumparounds, 3 and 5 the draws of the
    // strippers, 4 and 6 their vapour returns.
    const Int connections = connectionCount(), stages = tower.totalStages;
    const auto sources = tower.iwork(ConnectionSource);
    const auto arrivals = tower.arrivals();
    const Table<Int> starts(tower.iwork(ArrivalPointer), stages);
    // The lists share the work array with the sources. Entries 1 to 6 hold the source stages of
    // the six connections, and the table of lists follows from entry 7 with a column of six places
    // for each kind of arrival.
    const Table<Int> lists(sources.from(connections + 1), connections);
    std::vector<Int> seen;
    // The loop relies on the kinds of arrival being consecutive numbers from WholeLiquid to
    // Vapour.
    for (Int arrival = Arrival::WholeLiquid; arrival <= Arrival::Vapour; ++arrival)
        for (Int stage = 1; stage <= stages; ++stage)
            for (Int k = 0; k < arrivals(stage, arrival); ++k) {
                // The pointer gives the place of the first connection of this stage and kind
                // within the column of that kind, so k counts from 0.
                const Int i = lists(starts(stage, arrival) + k, arrival);
                // A connection stores its target as a section and a stage within it, while the
                // lists go by the stage number in the whole tower.
                EXPECT_EQ(tower.sections().global(tower.ints(ToSection)[i], tower.ints(ToStage)[i]), stage);
                EXPECT_EQ(tower.ints(ConnectionClass)[i], arrival);
                seen.push_back(i);
            }
    // After sorting, equal numbers are neighbours. The right count without a repeated neighbour
    // shows that no connection is listed twice, under two stages or two kinds.
    std::sort(seen.begin(), seen.end());
    ASSERT_EQ(static_cast<Int>(seen.size()), connections);
    EXPECT_EQ(std::adjacent_find(seen.begin(), seen.end()), seen.end());

    EXPECT_EQ(arrivals(9, Arrival::WholeVapour), 1);  // the kerosene stripper's
    EXPECT_EQ(arrivals(8, Arrival::Liquid), 1);       // the top pumparound
    // Connection 1, the top pumparound, leaves stage 10, which is also where the first stripper's
    // draw leaves.
    EXPECT_EQ(sources[1], 10);
    EXPECT_TRUE(isTrue(tower.iwork(StageFlags)[10]));
    EXPECT_FALSE(isTrue(tower.iwork(StageFlags)[11]));

    // The strippers' draws are varied. The starts of their lists count from 0.
    const auto varied = [&](Ntcm18 word) { return tower.iworkAt(CU_NTCM18[word]); };
    for (const auto& [stage, draw] : {std::pair{10, 3}, {17, 5}}) {
        ASSERT_EQ(varied(Ntcm18::LiquidCount)[stage], 1);
        // Two steps lead to the connection: the stage's entry in LiquidList is a place in
        // VariedList, and that place holds the connection's number. The added 1 turns the start,
        // which counts from 0, into the first place.
        const Int place = varied(Ntcm18::LiquidList)[varied(Ntcm18::LiquidStart)[stage] + 1];
        EXPECT_EQ(varied(Ntcm18::VariedList)[place], draw);
    }
}

// The stream's duty counts as given only if the pumparound has no duty of its own and still needs
// one. With flow and temperature both given, the heater's duty follows from them, so the stored
// duty stays 0. A duty of its own, -9e6, beats the stream's -7e6.
TEST(UDL14C, AHeatStreamGivesItsDutyToAHeaterThatLacksOne) {
    using devhost::Pumparound;
    const struct {
        const char* besides;
        // The change is a plain function pointer, so the lambdas in the table can't capture
        // anything.
        void (*give)(Pumparound&);
        Int specified;
        Real duty;
    } cases[] = {
        {"flow", [](Pumparound& p) { p.duty = {}; }, ConnectionGiven::Flow, -7e6},
        {"temperature",
         [](Pumparound& p) {
             p.flow = {};
             p.duty = {};
             p.temperature = 380;
         },
         ConnectionGiven::DutyAndTemperature, -7e6},
        {"flow and temperature",
         [](Pumparound& p) {
             p.duty = {};
             p.temperature = 380;
         },
         ConnectionGiven::FlowAndTemperature, 0},
        {"flow and duty", [](Pumparound& p) { p.duty = -9e6; }, ConnectionGiven::Flow, -9e6},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.besides);
        auto input = defaultCrudeTower();
        input.heatFeeds = {{.id = "QCOLD", .duty = -7e6}};
        input.pumparounds[0].heatFeed = "QCOLD";
        c.give(input.pumparounds[0]);
        PreparedTower crude(input);
        ASSERT_EQ(UDL14A(crude.block), 0);
        ASSERT_EQ(UDL14C(crude.block), 0);
        EXPECT_EQ(crude.block.ints(ConnectionSpec)[1], c.specified);
        EXPECT_EQ(crude.block.reals(ConnectionDutyResult)[1], c.duty);
    }
}

TEST(UDL14C, RefusesAPumparoundThatNothingDetermines) {
    auto input = defaultCrudeTower();
    // What is left for the second pumparound doesn't fix its flow. UDL14A still accepts the tower,
    // and the refusal comes from UDL14C.
    input.pumparounds[1].flow = {};
    PreparedTower crude(input);
    ASSERT_EQ(UDL14A(crude.block), 0);
    EXPECT_EQ(UDL14C(crude.block), -1);
    EXPECT_EQ(calculationError(), -1);
    // This must stop the test on failure, because the next line reads the first message.
    ASSERT_EQ(messageNumbers(), std::vector<Int>{7});
    EXPECT_EQ(devhost::messages::all()[0].lines[0], "CONDITION SPECIFIED FOR CONNECTING STREAM  2 IS INVALID;");
}

/// Liquid that returns to the top stage can cool a column without a separate condenser duty.
TEST(UDL14C, APumparoundToTheTopCanCondense) {
    for (const bool topDutyFree : {true, false}) {
        auto input = defaultCrudeTower();
        // The new pumparound has a return temperature but neither flow nor duty, so something else
        // in the column must determine its flow.
        input.pumparounds[0] = {.id = "TOPPA", .drawStage = 3, .returnStage = 1, .temperature = 330};
        PreparedTower crude(input);
        ASSERT_EQ(UDL14A(crude.block), 0);
        // Code 14 gives the distillate and the bottom duty and leaves the top duty free, so the
        // flow of the pumparound can take its place. Code 12 gives the top duty as well, nothing
        // is left to determine the flow, and UDL14C refuses.
        crude.block.ints(ColumnSpecCode)[1] = topDutyFree ? 14 : 12;  // distillate with the bottom or top duty
        // The count is taken after UDL14A and before UDL14C, since UDL14C must add the pumparound
        // to the varied connections.
        const Int varied = CU_NTCM18[Ntcm18::VariedConnections];
        EXPECT_EQ(UDL14C(crude.block), topDutyFree ? 0 : -1);
        if (!topDutyFree) continue;
        // The flow counts as given although the input lacks it, because it is now a varied
        // connection.
        EXPECT_EQ(crude.block.ints(ConnectionSpec)[1], ConnectionGiven::FlowAndTemperature);
        EXPECT_EQ(CU_NTCM18[Ntcm18::VariedConnections], varied + 1);
        EXPECT_EQ(crude.block.iworkAt(CU_NTCM18[Ntcm18::LiquidCount])[3], 1);
        EXPECT_EQ(crude.block.iworkAt(CU_NTCM22[Ntcm22::TopReturn])[1], 1);
    }
}

TEST(UDL14C, ProductsDrawFromTheirStages) {
    auto input = defaultCrudeTower();
    input.products[0].flow = {.mole = 1};  // the column determines the products at its ends, ...
    input.products[2].flow = {.mole = 1};  // ... and a message reports this for the bottoms
    input.products.push_back({.id = "SIDE", .stage = 12, .flow = {.mass = 10}});
    input.products.push_back({.id = "WATER1", .stage = 5, .phase = devhost::StreamPhase::FreeWater});
    input.products.push_back({.id = "WATER2", .stage = 9, .phase = devhost::StreamPhase::FreeWater});
    // The range of stages with free water must cover both water draws, on stages 5 and 9.
    input.freeWaterStages = {{1, 9}};
    PreparedTower crude(input);
    ASSERT_EQ(UDL14A(crude.block), 0);
    ASSERT_EQ(UDL14C(crude.block), 0);
    EXPECT_EQ(messageNumbers(), std::vector<Int>{2});

    const SpecifiedFlows draws(crude.block, SpecifiedFlows::liquidProduct);
    EXPECT_DOUBLE_EQ(draws.value[12], 10);
    EXPECT_EQ(draws.basis[12], Basis::Mass);
    // The flow that the input gave for the top product isn't stored as a draw of stage 1.
    EXPECT_FALSE(given(draws.value[1]));
    const auto water = crude.block.intsAt(CU_NCQUEN[Ncquen::DrawItem]);
    // The items are numbered down the column. Stage 9 comes one after stage 5, as no stage between
    // them has a water draw, and its number is also the total.
    EXPECT_EQ(water[9] - water[5], 1);
    EXPECT_EQ(CU_NCQUEN[Ncquen::Items], water[9]);
    EXPECT_TRUE(isTrue(CU_NTCM13[Ntcm13::StageFreeWater]));
}

/// The flow of a whole-phase product is stored as a negative estimate.
TEST(UDL14C, ATotalDrawIsMarkedByItsSign) {
    auto input = defaultCrudeTower();
    input.products.push_back({.id = "SIDE", .stage = 12, .flow = {.mole = 10}});
    for (const Int phase : {Phase::TotalLiquid, Phase::TotalFirstLiquid}) {
        PreparedTower crude(input);
        // The phase is written straight into the block, after the preparation and before the
        // set-up steps that interpret it. Each phase gets a freshly prepared tower.
        crude.block.ints(ProductPhase)[crude.host.outlet("SIDE")] = phase;
        ASSERT_EQ(UDL14A(crude.block), 0);
        ASSERT_EQ(UDL14C(crude.block), 0);
        EXPECT_DOUBLE_EQ(SpecifiedFlows(crude.block, SpecifiedFlows::liquidProduct).value[12], -10) << phase;
    }
}

TEST(UDL14C, AStageDriesUpOnlyIntoADrawOfThatPhase) {
    using enum devhost::StreamPhase;
    for (const auto dry : {Liquid, Vapour})
        for (const auto drawn : {std::optional<devhost::StreamPhase>{}, {Liquid}, {Vapour}}) {
            auto input = defaultCrudeTower();
            if (drawn)
                input.products.push_back({.id = "SIDE", .stage = 12, .phase = *drawn, .flow = {.mole = 0.1}});
            PreparedTower crude(input);
            ASSERT_EQ(UDL14A(crude.block), 0);
            // SpecifiedFlows works on the block's own lists, so the zero flow remains after this
            // temporary object is gone.
            SpecifiedFlows(crude.block, dry == Liquid ? SpecifiedFlows::stageLiquid : SpecifiedFlows::stageVapour)
                .set(12, {0, Basis::Mole});
            // An empty optional equals no phase, so a stage without a draw counts as a mismatch
            // and is refused like a draw of the other phase.
            EXPECT_EQ(UDL14C(crude.block), drawn == dry ? 0 : -1);
            EXPECT_EQ(messageNumbers(), drawn == dry ? std::vector<Int>{} : std::vector<Int>{3});
        }
}
