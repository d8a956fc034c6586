// Towers as a new user would enter them, from a cold start. They converge to their specifications, or a clear
// message says why not.
#include <gtest/gtest.h>

#include <sstream>
#include <stdexcept>

#include "block/status.h"
#include "block/words/results.h"
#include "devhost/column/host_solver.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/input_reader.h"
#include "devhost/tower/results.h"
#include "tests/common.h"
#include "tests/towers.h"

namespace {

using namespace devhost;
using namespace towers;

/// Runs the tower and expects that it converges.
void solve(Tower& t, Caller caller = Caller::current()) {
    t.run(library());
    expectSolved(t, caller);
}

// A distillate without any flow would satisfy the specification too: 1 % of 0 is 0.
TEST(RealTowers, APurityIsMetByAProduct) {
    // The starts lie on both sides of the solution near 0.037, from about a twentieth of it to
    // more than twice as much. Each must end at the same product.
    for (const double start : {0.002, 0.005, 0.02, 0.03, 0.035, 0.045, 0.06, 0.09}) {
        SCOPED_TRACE(start);
        TowerInput input = depropaniser();
        // The specification below varies this flow, so the number is a first guess and not a
        // demand.
        input.distillate.mole = start;
        input.specifications = {{.type = "MOLE-FRAC",
                                 .value = 0.01,
                                 .streams = {"PROPANE"},
                                 .components = {"IC4"},
                                 .vary = {.type = "MOLE-D"}}};
        Tower t(input);
        solve(t);
        const auto propane = streams::read(t.stream("PROPANE"));
        EXPECT_NEAR(propane.total, 0.037, 0.001);
        // The flows count from 0, and index 2 is IC4, the component that the specification limits
        // to 0.01.
        EXPECT_NEAR(propane.flows[2] / propane.total, 0.01, 1e-8);
        EXPECT_EQ(t.reals(tower::ConnectionFlow)[1], 0);  // the solver's placeholder
    }
}

// Not every pair has a solution: at one condenser duty, the reboiler duty has a maximum near the sharpest split.
TEST(RealTowers, BothDutiesFixAColumn) {
    // The first run is fixed by the reflux ratio and the distillate. Its duties then become the
    // input of a second run, so this pair of duties is known to have a solution.
    TowerInput input = depropaniser(12);
    Real propane = 0;
    {
        Tower t(input);
        solve(t);
        propane = streams::read(t.stream("PROPANE")).total;
        // Condenser and reboiler duty are read as results here. They must be copied before the
        // block ends, because the tower that holds them ends with it.
        input.condenserDuty = t.reals(tower::CondenserDuty)[1];
        input.reboilerDuty = t.reals(tower::ReboilerDuty)[1];
    }
    // The two duties replace these two entries. With all four, the column would be fixed twice
    // over.
    input.refluxRatio = input.distillate = {};
    Tower t(input);
    solve(t);
    // The tolerance is relative: the distillate must come back within a hundred-thousandth of its
    // flow, although nothing in the second input states it.
    EXPECT_NEAR(streams::read(t.stream("PROPANE")).total, propane, 1e-5 * propane);
}

TEST(RealTowers, AVacuumTowerNeedsNoEstimates) {
    // Two furnace types, two feed temperatures and two ways to enter the pumparounds make eight
    // towers, each built from a fresh input.
    for (const Int furnace : {tower::Furnace::Heater, tower::Furnace::OwnStage})
        for (const double feedTemperature : {480, 600})
            for (const bool flowsFollow : {false, true}) {
                SCOPED_TRACE(testing::Message() << furnace << ' ' << feedTemperature << ' ' << flowsFollow);
                TowerInput input = vacuumTower();
                input.furnace.type = furnace;
                input.feeds[0].temperature = feedTemperature;
                input.feeds[1].total = 0.08;
                input.products[1].flow.mole = 0.02;
                double returns = 270;  // K
                for (Pumparound& pumparound : input.pumparounds) {
                    *pumparound.flow.mole *= 2;
                    // If the flows are given, the doubled flow above is the entry. Otherwise it is
                    // cleared again and a return temperature takes its place, so that the flow
                    // becomes a result.
                    if (!flowsFollow) continue;
                    pumparound.flow = {};
                    // The temperature rises from one pumparound to the next: the first returns at
                    // 270 + 80 = 350 K, the second at 430 K.
                    pumparound.temperature = returns += 80;
                }
                Tower t(input);
                solve(t);
                EXPECT_GT(t.reals(tower::StageTemperature)[1], 330);  // no water condenses
            }
}

/// Returns a vacuum tower with a second feed of the same oil on an upper stage.
TowerInput withSlops(double flow, double temperature, int stage) {
    TowerInput input = vacuumTower();
    // A copy takes over whatever isn't set below, so the second feed has the composition of the
    // first.
    Feed slops = input.feeds[0];
    slops.id = "SLOPS";
    slops.total = flow;
    slops.temperature = temperature;
    slops.stage = stage;
    slops.place = {};
    input.feeds.push_back(slops);
    return input;
}

// The specifications also hold with a top below 0 C, but there no oil would flow.
TEST(RealTowers, AVacuumTowerStaysWarmWithASmallSecondFeed) {
    for (const double flow : {0.005, 0.01, 0.02})
        for (const double temperature : {480, 550, 620}) {
            SCOPED_TRACE(testing::Message() << flow << ' ' << temperature);
            // Stage 4 is near the top. Nine combinations of flow and temperature must leave the
            // top warm.
            Tower t(withSlops(flow, temperature, 4));
            solve(t);
            EXPECT_GT(t.reals(tower::StageTemperature)[1], 330);
            // An empty list means that the run gave none of these messages. The next test shows a
            // tower that does get one.
            EXPECT_EQ(messageNumbers("UDL09M"), std::vector<Int>{});
        }
}

// More oil runs down than the draws and the overflash take, so only a cold tower meets the specifications.
TEST(RealTowers, AFurnaceThatCoolsIsReported) {
    TowerInput input = withSlops(0.15, 550, 2);
    // This tower converges and meets its specifications, so its status reveals nothing. The low
    // temperature and message 2 are the signs that the furnace cools.
    Tower cold(input);
    solve(cold);
    // Stage 7 lies well below the top, and even there the tower is colder than the 330 K that the
    // warm towers exceed at stage 1.
    EXPECT_LT(cold.reals(tower::StageTemperature)[7], 330);
    EXPECT_EQ(messageNumbers("UDL09M"), std::vector<Int>{2});

    // A cooler on the same stage needs a heating furnace.
    input.heaters = {{10, -60 * megawatt}};
    // The heater entry is a stage and a duty, and a negative duty cools. With 60 MW taken out at
    // stage 10, the furnace has to supply heat, and the same feeds give no message.
    Tower cooled(input);
    solve(cooled);
    EXPECT_EQ(messageNumbers("UDL09M"), std::vector<Int>{});
}

// With much steam and small draws, a large part of the light gas oil leaves overhead.
TEST(RealTowers, AVacuumTowerMayCarryOilOverhead) {
    // Steam doubles from 0.09 to 0.18 over the three cases, while the draws shrink to 70 % and
    // finally to 50 % of their usual flow.
    for (const auto& [steam, draws] : {std::pair{0.09, 0.7}, {0.12, 0.7}, {0.18, 0.5}}) {
        SCOPED_TRACE(steam);
        TowerInput input = vacuumTower();
        input.feeds[1].total = steam;
        // Product 0 keeps its entry. The three draws that are reduced are products 1 to 3, hence p
        // + 1, beside pumparounds 0 to 2.
        for (std::size_t p = 0; p < 3; ++p) {
            *input.pumparounds[p].flow.mole *= 2.5;
            *input.products[p + 1].flow.mole *= draws;
        }
        Tower t(input);
        solve(t);
    }
}

TEST(RealTowers, LongColumnsNeedNoMoreIterations) {
    // The second column is far larger: 160 * 60 = 9600 pairs of stage and component, against 45 *
    // 41 = 1845 in the first.
    for (const auto& [stages, components] : {std::pair{45, 41}, std::pair{160, 60}}) {
        TowerInput input = longTower(stages, components);
        // The limit itself is the check: a column that needs a third iteration doesn't converge,
        // and solve reports it.
        input.iterations = 2;  // as many as a short column needs
        Tower t(input);
        solve(t);
    }
}

// Long pinches with steep fronts between them. Newton's method alone doesn't find the fronts.
TEST(RealTowers, ATallCrudeTowerSettles) {
    for (const int times : {4, 8}) {
        Tower t(taller(defaultCrudeTower(), times));
        solve(t);
    }
}

TEST(RealTowers, ATowerThatCannotBeNamesItsDryStageAndLosesNoFeed) {
    // The copies are made before any edit, so each of the three towers departs from the default
    // crude tower in one entry.
    TowerInput overdrawn = defaultCrudeTower(), overcooled = overdrawn, slightlyOverdrawn = overdrawn;
    *overdrawn.strippers[1].bottoms.mole *= 2.5;
    // No draw changes here. Too much cooling in one pumparound must lead to the same kind of
    // message as too large a draw.
    overcooled.pumparounds[1].duty = -60e6;
    *slightlyOverdrawn.strippers[0].bottoms.mole *= 1.8;
    // The two upper products take slightly more than the feed.
    TowerInput withoutBottoms = depropaniser(), byMass = withoutBottoms;
    withoutBottoms.products.push_back({.id = "SIDE", .stage = 5, .flow = {.mole = 0.064}});
    // The same excess, entered as a mass flow and taken from a lower stage, 18 instead of 5.
    byMass.products.push_back({.id = "SIDE", .stage = 18, .flow = {.mass = 3.9}});
    for (const TowerInput& input : {overdrawn, overcooled, slightlyOverdrawn, withoutBottoms, byMass}) {
        Tower t(input);
        // This calls run and not solve, because solve would count the expected failure as an error
        // of the test.
        t.run(Library());
        EXPECT_NE(t.status(), 0);
        EXPECT_TRUE(whyNotSolved().starts_with("Liquid disappears")) << whyNotSolved();
        // Even a result that isn't a solution must account for the feed: what enters of each
        // component has to leave again within this tolerance.
        EXPECT_LT(balance(t).components, 1e-6);
    }
}

// An entry in C then differs from a temperature that is only out of reach.
TEST(RealTowers, AnImpossibleSpecificationIsComparedWithTheTowerWithoutIt) {
    TowerInput input = depropaniser();
    Tower without(input);
    // The tower without the specification runs first, because its temperature on stage 20 is part
    // of the expected sentence.
    solve(without);
    std::ostringstream comparison;
    // A stream prints six significant digits by default, so the message must round the temperature
    // in the same way for the texts to match.
    comparison << "specification 1 (TEMP) has " << without.reals(tower::StageTemperature)[20] << " instead of 105";
    // Temperatures are in K, so 105 means about -168 C, which no change of the distillate can
    // bring about on stage 20.
    input.specifications = {{.type = "TEMP", .value = 105, .stage = 20, .vary = {.type = "MOLE-D"}}};
    Tower t(input);
    t.run(library());
    EXPECT_EQ(t.status(), tower::BlockStatus::SpecificationsInvalid);
    EXPECT_NE(whyNotSolved().find(comparison.str()), std::string::npos) << whyNotSolved();
}

// The feed on the next stage supplies liquid to the stages below, so every balance would close with a negative
// flow.
TEST(RealTowers, TwoDrawsCannotTakeMoreThanTheirStageHas) {
    TowerInput input = depropaniser();
    // The feed enters just below stage 8, so its liquid runs down and can't make up for what is
    // drawn there.
    input.feeds[0].stage = 9;
    input.products.push_back({.id = "SIDE", .stage = 8, .flow = {.mole = 0.04}});
    // The side product and the pumparound together take 0.04 + 0.06 = 0.1 kmol/s from stage 8. The
    // pumparound returns its part at stage 18, below the draw, so that liquid doesn't reach stage
    // 8 again.
    input.pumparounds = {{.id = "PA", .drawStage = 8, .returnStage = 18, .flow = {.mole = 0.06}, .duty = -1e4}};
    Tower t(input);
    t.run(Library());
    EXPECT_NE(t.status(), 0);
    EXPECT_EQ(whyNotSolved(), "Liquid disappears from stage 8.");
    EXPECT_LT(balance(t).components, 1e-6);
}

// No feed contains vapour from which the flow in the stripper could be estimated.
TEST(RealTowers, LiquidFlashesInAStripperOfOneStage) {
    TowerInput input = depropaniser();
    input.feeds[0].temperature = 300;
    // The reboiler duty of 1 W is next to nothing, so vapour has to come from the liquid itself as
    // it enters the stripper.
    input.strippers = {{.id = "FLASH",
                        .product = "SIDE",
                        .stages = 1,
                        .drawStage = 8,
                        .returnStage = 7,
                        .bottoms = {.mole = 0.01},
                        .reboilerDuty = 1}};
    Tower t(input);
    t.run(library());
    ASSERT_TRUE(solved(t));
    // The stages of a stripper follow those of the main column in the stage lists. Entry 25 is the
    // one stage of FLASH.
    EXPECT_GT(t.reals(tower::StageVapour)[25], 0);
}

// For the efficiency of the bottom stage, the steam is the entering vapour.
TEST(RealTowers, AMurphreeEfficiencyCountsWhereSteamEnters) {
    TowerInput input = vacuumTower();
    input.murphree = true;
    // The entry is a first stage, a last stage and an efficiency, so 0.6 applies to stage 12
    // alone.
    input.efficiencies = {{12, 12, 0.6}};
    Tower t(input);
    solve(t);
    constexpr int bottom = 12, oil = 5;
    // The list holds the stages of one component after another and counts from 1, while the
    // component counts from 0. With 12 stages, the index is 12 + 5 * 12 = 72. The formula works
    // for the bottom stage because its number is also the number of stages.
    const auto fraction = [&](tower::RealList list) { return t.reals(list)[bottom + oil * bottom]; };
    const double K =
        model().kValue(oil, t.reals(tower::StageTemperature)[bottom], t.reals(tower::StagePressure)[bottom]);
    // A Murphree efficiency is (y - yIn) / (K x - yIn). The entering steam carries no oil, so yIn
    // is 0 and y / (K x) must be 0.6 itself.
    EXPECT_NEAR(fraction(tower::VapourFraction) / (K * fraction(tower::LiquidFraction)), 0.6, 1e-6);
}

/// Feeds 0.5 kmol/s each of butane and steam.
TowerInput& fedSimply(TowerInput& t) {
    // Feeds other than the first two stay at 0, so they add nothing to the totals that the
    // messages quote.
    for (Feed& feed : t.feeds) feed.total = 0;
    // This feeds 1 kmol/s, or about 0.5 * 58.12 + 0.5 * 18.015 = 38.07 kg/s. The rows on excessive
    // flows expect these limits.
    t.feeds[0].total = t.feeds[1].total = 0.5;
    t.feeds[0].fractions.assign(t.components.size(), 0);
    t.feeds[0].fractions[3] = 1;
    // Returning the tower lets a row add its own edit in the same statement.
    return t;
}

TEST(InputReader, SaysWhichEntryAndWhy) {
    // Each row spoils a valid crude tower and gives the whole sentence that the refusal must
    // contain, with the name of the entry, the value and the limit.
    const struct {
        void (*edit)(TowerInput&);
        const char* sentence;
    } rows[] = {
        {[](TowerInput& t) { t.feeds[0].fractions[5] += 0.1; },
         "feed CRUDE: its fractions add up to 1.1, not to 1"},
        {[](TowerInput& t) { t.feeds[1].total = -1; }, "feed MAINSTM: a flow or fraction is negative"},
        {[](TowerInput& t) { t.products[0].id = "DIESEL"; }, "stream DIESEL: the id is used twice"},
        {[](TowerInput& t) { t.components[2].id = "C2"; }, "component C2: the id is used twice"},
        {[](TowerInput& t) { t.products[0].id = "LIGHTNAPHTHA"; },
         "stream \"LIGHTNAPHTHA\": an id has 1 to 8 characters"},
        {[](TowerInput& t) { t.feeds[1].stage = 29; },
         "feed MAINSTM: stage 29 is outside the main column (1 to 28)"},
        {[](TowerInput& t) { t.pumparounds[1].returnStage = 0; },
         "pumparound MIDPA, return: stage 0 is outside the main column (1 to 28)"},
        {[](TowerInput& t) { t.pumparounds[1].flow = {.mole = 0}; },
         "pumparound MIDPA: a flow of 0 can't carry its duty"},
        {[](TowerInput& t) {
             // The duty now comes from a heat stream instead of a number. A flow of 0 must be
             // refused in this case too, and also when it is given as a volume.
             t.heatFeeds = {{.id = "COLD", .duty = -1e6}};
             t.pumparounds[1].flow = {.volume = 0};
             t.pumparounds[1].duty = {};
             t.pumparounds[1].heatFeed = "COLD";
         },
         "pumparound MIDPA: a flow of 0 can't carry its duty"},
        {[](TowerInput& t) { t.strippers[1].bottomsReturn = {.stage = 20, .flow = {.mass = 0}, .duty = -1e5}; },
         "stripper of DIESEL, bottoms return: a flow of 0 can't carry its duty"},
        {[](TowerInput& t) { t.strippers[0].drawStage = 30; },
         "stripper of KEROSENE, draw: stage 30 is outside the main column (1 to 28)"},
        {[](TowerInput& t) {
             // Negative stage numbers are out of range as well, not just those beyond the bottom
             // stage.
             t.heaters = {{-2, 1e6}};
         },
         "heater: stage -2 is outside the main column (1 to 28)"},
        {[](TowerInput& t) { t.pseudoStreams = {{.id = "SHOWN", .stage = 5, .stripper = 2}}; },
         "pseudo stream SHOWN: stage 5 is outside the stripper (1 to 4)"},
        {[](TowerInput& t) {
             // The range runs from stage 2 to 5, but the stripper ends at stage 4. The last stage
             // of a range is checked, not just the first.
             t.strippers[0].drops.ranges = {{2, 5, 1e3}};
         },
         "pressure drop: stage 5 is outside the stripper (1 to 4)"},
        {[](TowerInput& t) {
             // Stages 2 to 5 exist in the main column, so the range itself is fine. It clashes
             // with the other pressure entries of the crude tower.
             t.drops.ranges = {{2, 5, 1e3}};
         },
         "pressure drop: with ranges, give only the pressure of the top stage"},
        {[](TowerInput& t) { t.products.pop_back(); },
         "products: no product takes the liquid of the bottom stage 28"},
        {[](TowerInput& t) { t.products.push_back({.id = "TAR", .stage = 28}); },
         "product TAR: RESIDUE already takes this flow of stage 28"},
        {[](TowerInput& t) { fedSimply(t).distillate = {.mole = 1240}; },
         "distillate: 1240 kmol/s is more than all feeds contain, 1 kmol/s"},
        {[](TowerInput& t) {
             // The bottoms flow replaces the distillate as the entry to be checked, this time by
             // mass.
             fedSimply(t).distillate = {};
             t.bottoms = {.mass = 59};
         },
         "bottoms: 59 kg/s is more than all feeds contain, 38.069 kg/s"},
        {[](TowerInput& t) {
             // The limit is expressed in the unit of the entry, so the same feeds appear here as a
             // volume.
             fedSimply(t).products.push_back({.id = "SIDE", .stage = 5, .flow = {.volume = 0.1}});
         },
         "product SIDE: 0.1 m3/s is more than all feeds contain, 0.0588292 m3/s"},
        {[](TowerInput& t) { fedSimply(t).strippers[1].bottoms = {.mole = 1.01}; },
         "product DIESEL: 1.01 kmol/s is more than all feeds contain, 1 kmol/s"},
        {[](TowerInput& t) { t.feeds[0].temperature = 57; },
         "stream CRUDE has no state at 57 K and 500000 Pa: devhost needs 100 to 1400 K, and a pressure "
         "above 0"},
        {[](TowerInput& t) { t.specifications = {{.type = "TEMP", .value = 485, .stage = 10}}; },
         "specification TEMP: its vary, the manipulated variable, is missing"},
        {[](TowerInput& t) {
             // Specifications 1 and 3 both vary the flow of pumparound 1, once in moles and once
             // in mass, which is one quantity. Specification 2 varies that of pumparound 2 and
             // doesn't conflict.
             t.specifications = {
                 {.type = "TEMP", .value = 440, .stage = 8, .vary = {.type = "MOLE-PA-FLOW", .pumparound = 1}},
                 {.type = "TEMP", .value = 520, .stage = 15, .vary = {.type = "MOLE-PA-FLOW", .pumparound = 2}},
                 {.type = "DUTY", .value = -5e7, .stage = 1, .vary = {.type = "MASS-PA-FLOW", .pumparound = 1}}};
         },
         "specifications 1 and 3: they vary the same quantity, MOLE-PA-FLOW"},
        {[](TowerInput& t) {
             // HOT is claimed by stage 5 and by the second pumparound. COLD has a single user and
             // is accepted.
             t.heatFeeds = {{.id = "HOT", .duty = 1e6, .stage = 5}, {.id = "COLD", .duty = -1e6}};
             t.pumparounds[0].heatFeed = "COLD";
             t.pumparounds[1].heatFeed = "HOT";
         },
         "heat feed HOT: stage 5 and pumparound MIDPA can't both use it"},
        {[](TowerInput& t) {
             // Heat products follow the same rule as heat feeds: a second user is refused, and the
             // sentence names both.
             t.heatProducts = {{.id = "COOLING"}};
             t.strippers[0].heatProduct = t.pumparounds[1].heatProduct = "COOLING";
         },
         "heat product COOLING: stripper of KEROSENE and pumparound MIDPA can't both use it"},
        {[](TowerInput& t) {
             // The copy enters the tower in the same way as CRUDE, but on stage 22, so one heater
             // would have to serve two stages.
             t.feeds.push_back(t.feeds[0]);
             t.feeds.back().id = "SLOPS";
             t.feeds.back().stage = 22;
         },
         "feed SLOPS: a furnace of type Heater heats one stage only, and feed CRUDE enters stage 24"},
    };
    for (const auto& row : rows) {
        // A fresh tower for each row keeps the edits from adding up.
        TowerInput input = defaultCrudeTower();
        row.edit(input);
        try {
            // Both the constructor and run lie inside the try block, so a refusal counts wherever
            // it is thrown.
            Tower(input).run(Library());
            // This is reached when nothing was thrown. It records a failure and lets the remaining
            // rows run.
            ADD_FAILURE() << "not refused: " << row.sentence;
        } catch (const std::invalid_argument& refusal) {
            EXPECT_STREQ(refusal.what(), row.sentence);
        }
    }
}

TEST(InputReader, LetsAProductTakeAllThatIsFed) {
    TowerInput input = defaultCrudeTower();
    // The distillate equals the whole feed, 0.5 + 0.5 = 1 kmol/s. The limit itself is allowed, and
    // only more than that is refused.
    fedSimply(input).distillate = {.mole = 1};
    EXPECT_EQ(refusals(input), std::vector<std::string>{});
}

TEST(InputReader, TakesAVariedFeedsFlowAsAStartValue) {
    TowerInput input = depropaniser();
    // A feed of 0.03 is less than the products take, so there is one refusal as long as the flow
    // counts as final.
    input.feeds[0].total = 0.03;
    ASSERT_EQ(refusals(input).size(), 1u);
    // Now the feed flow is varied to reach 0.063 of butanes. The entered 0.03 is where the search
    // starts, and the comparison with the products no longer applies.
    input.specifications = {{.type = "MOLE-FLOW",
                             .value = 0.063,
                             .streams = {"BUTANES"},
                             .vary = {.type = "MOLE-FEED", .feed = "FEED"}}};
    EXPECT_EQ(refusals(input), std::vector<std::string>{});

    TowerInput crude = defaultCrudeTower();
    crude.distillate.mole = 2;
    ASSERT_EQ(refusals(crude).size(), 1u);
    // With a steam ratio, the steam to this stripper follows from another flow and isn't a fixed
    // entry, so the sum of the feeds can't serve as a limit.
    crude.strippers[0].steamRatio = 5;
    EXPECT_EQ(refusals(crude), std::vector<std::string>{});
}

TEST(HonestHost, CalculatesNoBlockWithAnInputError) {
    Tower t(depropaniser());
    solve(t);
    // This writes into the tower's vector after it was built, past the checks on the input. The
    // bottoms flow then stands beside the distillate as one entry too many.
    t.real(tower::BottomsMoleFlow) = 0.063;
    // The first run made calls too. Without clearing them, the count of 0 below would not describe
    // the second run.
    calls::clear();
    t.run(Library());
    EXPECT_LT(t.status(), 0);
    EXPECT_EQ(blockStatus().kind, BlockStatus::Error);
    // The products of the successful first run must not remain as if they belonged to the second.
    EXPECT_FALSE(hasProducts(t));
    EXPECT_EQ(calls::count("HDB_BLKENT"), 0);
}

TEST(HonestHost, AnOpenBalanceFailsTheBlock) {
    TowerInput input = defaultCrudeTower();
    // The first product now takes just the hydrocarbon liquid, so the decanted water has no way
    // out. H2O enters with the feeds and is missing from the products.
    input.products[0].phase = StreamPhase::HydrocarbonLiquid;
    input.products.erase(input.products.begin() + 1);  // removes the product of decanted water
    Tower t(input);
    t.run(Library());
    EXPECT_EQ(t.status(), tower::BlockStatus::ComponentBalance);
    EXPECT_EQ(blockStatus().kind, BlockStatus::Error);
    ASSERT_FALSE(messages::all().empty());
    EXPECT_TRUE(messages::all().back().lines.at(0).starts_with("THE BLOCK IS NOT IN BALANCE: H2O"));
}

// Without a reboiler, the bottom stage has the duty 0, even with a heater.
TEST(HonestHost, HeatThatTheTowerDropsOpensTheBalance) {
    TowerInput input = defaultCrudeTower();
    input.heaters = {{28, 2 * megawatt}};
    Tower t(input);
    t.run(Library());
    // The run does deliver products, so the lost heat shows up in the enthalpy balance alone.
    ASSERT_TRUE(hasProducts(t));
    EXPECT_GT(balance(t).enthalpy, 0.01);
}

TEST(HonestHost, HoldsTwoTowers) {
    Tower first(depropaniser(10));
    solve(first);
    const double top = first.reals(tower::StageTemperature)[1];
    // Flowsheet::Running adds this tower beside the first one instead of starting anew.
    Tower second(depropaniser(30), Flowsheet::Running);
    solve(second);
    // The tops must differ by more than 1 K. Otherwise a mix-up of the two towers could pass the
    // check that follows.
    EXPECT_LT(second.reals(tower::StageTemperature)[1], top - 1);
    solve(first);
    // The first tower runs again after the second and must find its own results, not those of its
    // neighbour.
    EXPECT_NEAR(first.reals(tower::StageTemperature)[1], top, 1e-6);
    EXPECT_THROW(Tower(vacuumTower(), Flowsheet::Running), std::invalid_argument);
}

}  // namespace
