// From the engineer's input to the arrays of the column solver. Each test changes a valid tower in one way.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

#include "block/flows.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/host/answers.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "host/ku.h"
#include "tests/common.h"
#include "tests/sequential/prepared_tower.h"

namespace tower {
namespace {

using devhost::TowerInput;
using Numbers = std::vector<Int>;

/// A column that separates pentane from a heavier fraction. Every test completes its specifications.
TowerInput splitter() {
    // The feed is 1 in total and half of each component, so a flow is also a share of the feed and
    // can be checked by hand. No reflux, product flow or duty is given here. The column needs two
    // such quantities, and a test that adds one or three gets a message instead.
    TowerInput t;
    t.components = {devhost::lightEnd("NC5"), devhost::petroleumFraction("PC385", 385, 0.735)};
    t.feeds = {
        {.id = "FEED", .total = 1, .fractions = {0.5, 0.5}, .temperature = 340, .pressure = 2e5, .stage = 5}};
    t.products = {{.id = "LIGHT", .stage = 1}, {.id = "HEAVY", .stage = 10}};
    t.stages = 10;
    t.reboiler = true;
    t.pressures = {{1, 1.5e5}, {10, 1.6e5}};
    return t;
}

// The code follows from the pair. R, Q1, L1 and QNT give 1 to 4 together with B and 11 to 14
// together with D, except that the missing combinations don't exist for other pairs; the two
// duties give 8. The basis of a flow has no influence, as the bottoms by mass and by volume show.
// D with B, R with L1 and L1 with QNT are refused with message 6, a single quantity with 3 and
// three with 4.
TEST(ColumnSpecifications, PairDecidesTheCode) {
    static constexpr double flow = 0.5, duty = 1e7;
    const struct {
        const char* name;
        // A plain function pointer is enough, because the lambdas capture nothing: flow and duty
        // are static.
        void (*specify)(TowerInput&);
        Int code;
        Numbers messages;
    } cases[] = {
        // clang-format off
        {"R B", [](TowerInput& t) { t.refluxRatio.mole = 2; t.bottoms.mole = flow; }, 1, {}},
        {"B Q1", [](TowerInput& t) { t.bottoms.mass = 40; t.condenserDuty = -duty; }, 2, {}},
        {"L1 B", [](TowerInput& t) { t.reflux.mole = 1; t.bottoms.volume = 0.05; }, 3, {}},
        {"B QNT", [](TowerInput& t) { t.bottoms.mole = flow; t.reboilerDuty = duty; }, 4, {}},
        {"Q1 QNT", [](TowerInput& t) { t.condenserDuty = -duty; t.reboilerDuty = duty; }, 8, {}},
        {"R D", [](TowerInput& t) { t.refluxRatio.mole = 2; t.distillate.mole = flow; }, 11, {}},
        {"D Q1", [](TowerInput& t) { t.distillate.mole = flow; t.condenserDuty = -duty; }, 12, {}},
        {"L1 D", [](TowerInput& t) { t.reflux.mole = 1; t.distillate.mole = flow; }, 13, {}},
        {"D QNT", [](TowerInput& t) { t.distillate.mole = flow; t.reboilerDuty = duty; }, 14, {}},
        {"D B", [](TowerInput& t) { t.distillate.mole = t.bottoms.mole = flow; }, 0, {6}},
        {"R L1", [](TowerInput& t) { t.refluxRatio.mole = 2; t.reflux.mole = 1; }, 0, {6}},
        {"L1 QNT", [](TowerInput& t) { t.reflux.mole = 1; t.reboilerDuty = duty; }, 0, {6}},
        {"one", [](TowerInput& t) { t.distillate.mole = flow; }, 0, {3}},
        // clang-format on
        {"three",
         [](TowerInput& t) {
             t.distillate.mole = flow;
             t.reflux.mole = 1;
             t.reboilerDuty = duty;
         },
         0,
         {4}},
        {"heat stream to the reboiler completes D",
         [](TowerInput& t) {
             t.distillate.mole = flow;
             // Heat to stage 10 acts as the duty of the reboiler, so D alone becomes the pair D
             // QNT with code 14.
             t.heatFeeds = {{.id = "HOTOIL", .duty = duty, .stage = 10}};
         },
         14,
         {}},
        {"heat stream beyond R D",
         [](TowerInput& t) {
             t.refluxRatio.mole = 2;
             t.distillate.mole = flow;
             // R and D already fix the column, so the code stays 11. The extra heat is reported by
             // message 2, which doesn't stop the step.
             t.heatFeeds = {{.id = "HOTOIL", .duty = duty, .stage = 10}};
         },
         11,
         {2}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        TowerInput input = splitter();
        c.specify(input);
        PreparedTower tower(input);
        // Code 0 stands for a refusal in this table.
        EXPECT_EQ(UDL14A(tower.block), c.code == 0 ? -1 : 0);
        EXPECT_EQ(messageNumbers(), c.messages);
        if (c.code != 0) {
            EXPECT_EQ(tower.host.ints(ColumnSpecCode)[1], c.code);
        }
    }
}

/// Each end has two words for its duty. The one entered with the condenser or reboiler has priority.
TEST(ColumnSpecifications, DutyOfTheExchangerOutweighsThatOfTheColumn) {
    TowerInput input = splitter();
    input.condenserDuty = -1e7;
    input.reboilerDuty = 2e7;
    PreparedTower tower(input);
    // Written after the input has filled the other two words, so both duties of an end are present
    // and differ. The results below can then come from one of them only.
    tower.host.real(CondenserDutyGiven) = -3e7;
    tower.host.real(ReboilerDutyGiven) = 4e7;
    ASSERT_EQ(UDL14A(tower.block), 0);
    EXPECT_EQ(tower.block.rwork(StageHeat)[1], -3e7);
    EXPECT_EQ(tower.block.rwork(StageHeat)[10], 4e7);
}

/// Mass and volume don't determine a molar flow before the compositions are known. Only a condenser with both
/// phases can leave the vapour fraction of the distillate open.
TEST(ColumnSpecifications, OnlyMolesFixTheTop) {
    // A share of 1 is the same by mass and by mole, a share of 0.5 isn't. That is why all vapour
    // still fixes the top, while half vapour leaves every word of the list off.
    const auto vapourByMass = [](TowerInput& t, double share) {
        t.condenser = Condenser::PartialBoth, t.distillate.mass = 36, t.vapourFraction.mass = share;
    };
    const struct {
        const char* name;
        // Some of the lambdas capture vapourByMass, which a function pointer can't hold.
        std::function<void(TowerInput&)> specify;
        std::vector<Ntcm25> on;
    } cases[] = {
        {"D and R",
         [](TowerInput& t) {
             t.distillate.mole = 0.5;
             t.refluxRatio.mole = 2;
         },
         {Ntcm25::FixedTopVapour, Ntcm25::DistillateGiven, Ntcm25::RefluxRatioGiven}},
        {"both by mass",
         [](TowerInput& t) {
             t.distillate.mass = 36;
             t.refluxRatio.mass = 2;
         },
         {Ntcm25::FixedTopVapour}},
        {"L1",
         [](TowerInput& t) {
             t.distillate.mass = 36;
             t.reflux.mole = 1;
         },
         {Ntcm25::FixedTopVapour, Ntcm25::RefluxGiven, Ntcm25::TopFixed}},
        {"L1 by volume",
         [](TowerInput& t) {
             t.distillate.mass = 36;
             t.reflux.volume = 0.1;
         },
         {Ntcm25::FixedTopVapour}},
        {"L1 at a given temperature",
         [](TowerInput& t) {
             t.distillate.mass = 36;
             t.reflux.mole = 1;
             t.condenserTemperature = 310;
         },
         {Ntcm25::FixedTopVapour, Ntcm25::RefluxGiven, Ntcm25::TopFixed}},
        {"all vapour by mass",
         [=](TowerInput& t) {
             vapourByMass(t, 1);
             t.refluxRatio.mass = 2;
         },
         {Ntcm25::FixedTopVapour, Ntcm25::TopFixed}},
        {"all vapour by mass at a given temperature",
         [=](TowerInput& t) {
             vapourByMass(t, 1);
             t.refluxRatio.mass = 2;
             t.condenserTemperature = 310;
         },
         {Ntcm25::TopFixed}},
        {"half vapour by mass",
         [=](TowerInput& t) {
             vapourByMass(t, 0.5);
             t.refluxRatio.mass = 2;
         },
         {}},
    };
    for (const auto& c : cases) {
        TowerInput input = splitter();
        c.specify(input);
        PreparedTower tower(input);
        ASSERT_EQ(UDL14A(tower.block), 0) << c.name;
        std::vector<Ntcm25> on;
        // The expected lists follow the order of this loop. TopLiquidGiven is in none of them, so
        // it has to stay off in all these cases.
        for (const auto word : {Ntcm25::FixedTopVapour, Ntcm25::DistillateGiven, Ntcm25::RefluxRatioGiven,
                                Ntcm25::RefluxGiven, Ntcm25::TopLiquidGiven, Ntcm25::TopFixed})
            if (isTrue(CU_NTCM25[word])) on.push_back(word);
        EXPECT_EQ(on, c.on) << c.name;

        // Only the host clears the last word, TopFixed.
        CU_NTCM25[Ntcm25::TopFixed] = True;
        ASSERT_EQ(UDL14A(tower.block), 0) << c.name;
        EXPECT_TRUE(isTrue(CU_NTCM25[Ntcm25::TopFixed])) << c.name;
    }
}

TEST(SolverOptions, WholeNumbersSurviveBeingKeptAsReals) {
    PreparedTower tower(devhost::defaultCrudeTower());
    // Rounding gives 8 where cutting off the decimals would give 7. A missing real must become a
    // missing integer, not a converted number.
    tower.host.real(SolverReal28) = 7.95;
    tower.host.real(SolverReal29) = missingReal();
    ASSERT_EQ(UDL14A(tower.block), 0);
    EXPECT_EQ(CU_NTCOL2[Ntcol2::Word15], 8);
    EXPECT_FALSE(given(CU_NTCOL2[Ntcol2::Word16]));
}

/// The stage gets both duties. If one were lost, the column's balance would not close.
TEST(Heat, AHeaterAndAHeatStreamShareAStage) {
    TowerInput input = splitter();
    input.distillate.mole = 0.5;
    input.refluxRatio.mole = 2;
    input.heaters = {{6, 2e5}};
    input.heatFeeds = {{.id = "HOTOIL", .duty = 3e5, .stage = 6}};
    PreparedTower tower(input);
    ASSERT_EQ(UDL14A(tower.block), 0);
    EXPECT_DOUBLE_EQ(tower.block.rwork(StageHeat)[6], 5e5);
}

/// The given duty of a column end replaces all other heat to its stage.
TEST(Heat, IsNeverDroppedInSilence) {
    const struct {
        const char* name;
        void (*change)(TowerInput&);
        Numbers messages;
    } cases[] = {
        {"heater on the steam-stripped bottom",
         [](TowerInput& t) {
             t.heaters = {{28, 1e6}};
         },
         {2}},
        {"heat stream there", [](TowerInput& t) { t.heatFeeds = {{.id = "Q", .duty = 1e6, .stage = 28}}; }, {2}},
        {"one without duty", [](TowerInput& t) { t.heatFeeds = {{.id = "Q", .duty = 0, .stage = 28}}; }, {}},
        {"heater on a condenser with a given duty",
         [](TowerInput& t) {
             // The distillate makes room for the duty, since a third quantity would be refused.
             t.distillate = {};
             t.condenserDuty = -5e7;
             t.heaters = {{1, -1e6}};
         },
         {2}},
        {"reboiler of a stripper of one stage",
         [](TowerInput& t) {
             t.strippers[1].stages = 1;
             t.strippers[1].reboilerDuty = 1e6;
         },
         {2}},
        {"steam alone there", [](TowerInput& t) { t.strippers[1].stages = 1; }, {}},
        {"heat stream to a stripper",
         [](TowerInput& t) {
             // The stream has no stage of its own. The stripper names it, and its heat goes there
             // without a warning.
             t.heatFeeds = {{.id = "Q", .duty = 1e6}};
             t.strippers[1].heatFeed = "Q";
         },
         {}},
    };
    for (const auto& c : cases) {
        TowerInput input = devhost::defaultCrudeTower();
        c.change(input);
        PreparedTower tower(input);
        EXPECT_EQ(UDL14A(tower.block), 0) << c.name;
        EXPECT_EQ(messageNumbers(), c.messages) << c.name;
    }
}

/// All blocks share the work areas, and the host's data blocks keep the values of the previous block.
TEST(SetUp, FindsNothingOfAnotherTower) {
    TowerInput input = splitter();
    input.distillate.mole = 0.5;
    input.refluxRatio.mole = 2;
    PreparedTower tower(input);
    // The view refers to the work area, so after the steps it shows what they made of the entry
    // planted in the next line.
    const SpecifiedFlows draws(tower.block, SpecifiedFlows::liquidProduct);
    // A negative basis is what a varied draw of another tower leaves behind. If it survived, stage
    // 6 would have a free draw that this input doesn't contain.
    draws.set(6, {1, -Basis::Mole});
    CU_NTCM19[Ntcm19::SubcoolingUnknowns] = 1;
    ASSERT_EQ(UDL14A(tower.block), 0);
    ASSERT_EQ(UDL14C(tower.block), 0);
    EXPECT_GT(draws.basis[6], 0);
    EXPECT_EQ(CU_NTCM19[Ntcm19::SubcoolingUnknowns], 0);
}

// The main column is section 1, so section 3 is strippers[1]. Code 8 is the pair of two duties: 0
// on the first stage of the stripper, and the reboiler's on its last.
TEST(ColumnSpecifications, StripperIsFixedByItsDuties) {
    TowerInput input = devhost::crudeTower("reboiler");
    PreparedTower tower(input);
    ASSERT_EQ(UDL14A(tower.block), 0);
    EXPECT_EQ(tower.host.ints(ColumnSpecCode)[3], 8);
    const auto heat = tower.block.rwork(StageHeat);
    EXPECT_EQ(heat[tower.block.sections().first(3)], 0);
    EXPECT_DOUBLE_EQ(heat[tower.block.sections().last(3)], *input.strippers[1].reboilerDuty);
}

/// Each feed must arrive completely, by whatever convention it enters. The solver can't correct a lost flow.
TEST(Feeds, ArriveComplete) {
    for (const auto& variant : devhost::crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        PreparedTower tower(devhost::crudeTower(variant.name));
        const ColumnBlock& block = tower.block;
        ASSERT_EQ(UDL14A(tower.block), 0);

        std::vector<Real> fed(block.columnComponents), arrived = fed;
        Real fedEnthalpy = 0, arrivedEnthalpy = 0;
        // The sum goes over the material feeds, as heat streams bring no components. It reads the
        // streams themselves, so it doesn't depend on what step A made of them.
        for (Int i = 0; i < block.materialFeeds(); ++i) {
            const auto stream = devhost::streams::read(block.host.inletList[i]);
            for (std::size_t c = 0; c < fed.size(); ++c) fed[c] += stream.flows[c];
            fedEnthalpy += stream.enthalpy;
        }
        for (Int stage = 1; stage <= block.totalStages; ++stage) {
            arrivedEnthalpy += block.rwork(FeedEnthalpy)[stage];
            // The components of a stage lie together, and the array counts from 1. With 2
            // components, the first one of stage 3 is at (3 - 1) * 2 + 0 + 1 = 5.
            for (std::size_t c = 0; c < fed.size(); ++c)
                arrived[c] +=
                    block.rwork(FeedComponents)[(stage - 1) * block.columnComponents + static_cast<Int>(c) + 1];
        }
        for (std::size_t c = 0; c < fed.size(); ++c) EXPECT_NEAR(arrived[c], fed[c], 1e-9);
        // Enthalpies have another order of magnitude than flows, so their ratio is compared
        // instead of the difference.
        EXPECT_NEAR(arrivedEnthalpy / fedEnthalpy, 1, 1e-7);
    }
}

TEST(Feeds, EachKeepsItsOwnFlash) {
    TowerInput input = splitter();
    input.distillate.mole = 1;
    input.refluxRatio.mole = 2;
    input.feeds[0].place = devhost::FeedPlace::VapourAbove;
    // The copy becomes hotter and heavier and moves to another stage. If both feeds shared one
    // place for their flash, the differences would show it.
    input.feeds.push_back(input.feeds[0]);
    input.feeds[1].id = "HOTFEED";
    input.feeds[1].temperature = 370;
    input.feeds[1].stage = 7;
    input.feeds[1].fractions = {0.2, 0.8};
    PreparedTower tower(input);
    ASSERT_EQ(UDL14A(tower.block), 0);
    const auto kept = [&](RealList list, Int feed) { return tower.host.reals(list)[feed]; };
    EXPECT_GT(kept(FeedFlashTemperature, 2), kept(FeedFlashTemperature, 1) + 1);
    for (const Int feed : {1, 2}) {
        const Real share = kept(FeedFlashVapourFraction, feed);
        for (const Int c : {1, 2}) {
            // Each feed has two entries, so component 1 of feed 2 is entry 3. Vapour and liquid,
            // weighted with their shares, must give back the composition of the feed.
            const Int place = 2 * (feed - 1) + c;
            EXPECT_NEAR(share * kept(FeedFlashVapour, place) + (1 - share) * kept(FeedFlashLiquid, place),
                        input.feeds[feed - 1].fractions[c - 1], 1e-8);
        }
    }
    // With VapourAbove, the vapour enters one stage above the liquid.
    EXPECT_EQ(tower.block.iworkAt(CU_NTCM28[Ntcm28::VapourStage])[2], 6);
    EXPECT_EQ(tower.block.iworkAt(CU_NTCM28[Ntcm28::LiquidStage])[2], 7);
}

/// The pressure of the feed's stage is about 1.5 bar.
TEST(Feeds, AreSplitWhereTheStagePressureChangesTheirPhase) {
    // The feed's own pressure decides how it arrives, and the stage's pressure what becomes of it.
    // Liquid at 5e5 boils partly when it is let down to about 1.5e5, and vapour at 0.5e5 condenses
    // partly when it is brought up. The third case repeats the first with the flash turned off.
    const struct {
        const char* name;
        double temperature, pressure;
        bool phasesWanted, split;
    } cases[] = {
        {"hot liquid let down", 360, 5e5, true, true},
        {"vapour brought up", 365, 0.5e5, true, true},
        {"nobody asks for the phases", 360, 5e5, false, false},
    };
    for (const auto& c : cases) {
        TowerInput input = splitter();
        input.distillate.mole = 0.5;
        input.refluxRatio.mole = 2;
        input.feeds[0].temperature = c.temperature;
        input.feeds[0].pressure = c.pressure;
        PreparedTower tower(input);
        CU_NTCM28[Ntcm28::FlashFeeds] = c.phasesWanted ? 1 : 0;
        ASSERT_EQ(UDL14A(tower.block), 0) << c.name;
        const Real vapour = tower.block.rworkAt(CU_NTCM28[Ntcm28::VapourFraction])[1];
        // Both 0 and 1 mean a single phase, so a split lies strictly between them.
        EXPECT_EQ(vapour > 0 && vapour < 1, c.split) << c.name;
    }
}

/// Without a bottoms product, the feed's liquid follows the liquid of the bottom stage.
TEST(Feeds, LiquidBelowTheBottomFollowsThePumparoundFromThere) {
    TowerInput input = splitter();
    input.distillate.mole = 0.5;
    input.refluxRatio.mole = 2;
    // HEAVY leaves from stage 9 with a fixed flow, so the column has no bottoms product. A feed on
    // stage 11 with its vapour above sends the vapour to stage 10 and the liquid below the last
    // stage.
    input.products[1] = {.id = "HEAVY", .stage = 9, .flow = {.mole = 0.5}};
    input.feeds[0].stage = 11;
    input.feeds[0].place = devhost::FeedPlace::VapourAbove;
    // Both pumparounds draw from stage 10, but REST has no given flow and takes the liquid along
    // to its return stage, 7. The last check shows that the feed of 1 is divided between stages 7
    // and 10 without a loss.
    input.pumparounds = {{.id = "FIXED", .drawStage = 10, .returnStage = 3, .flow = {.mole = 0.1}},
                         {.id = "REST", .drawStage = 10, .returnStage = 7}};
    PreparedTower tower(input);
    ASSERT_EQ(UDL14A(tower.block), 0);
    const auto fed = tower.block.rwork(StageFeedFlow);
    EXPECT_GT(fed[7], 0.5);
    EXPECT_NEAR(fed[7] + fed[10], 1, 1e-12);
}

TEST(Feeds, FailedFlashEndsTheBlock) {
    for (const bool worse : {false, true}) {
        PreparedTower tower(devhost::crudeTower("vapour-above"));
        // Set after the tower is built, so that the failure meets a flash of step A. A failure
        // that ends the block must come out as -2 and not be reduced to -1, both in the answer and
        // in the recorded error.
        devhost::answers().failingFlashes = 1;
        devhost::answers().flashEndsBlock = worse;
        EXPECT_EQ(UDL14A(tower.block), worse ? -2 : -1);
        EXPECT_EQ(calculationError(), worse ? -2 : -1);
    }
}

TEST(SetUp, RefusesFaultyInputWithAMessage) {
    const struct {
        const char* name;
        void (*change)(TowerInput&);
        Numbers messages;
    } cases[] = {
        {"vapour above the top stage, and only a liquid product",
         [](TowerInput& t) {
             // The furnace is removed so that the feed enters the column directly. Its vapour
             // would have to go above stage 1, where no vapour product takes it.
             t.furnace = {};
             t.feeds[0].stage = 1;
             t.feeds[0].place = devhost::FeedPlace::VapourAbove;
             t.feeds[0].temperature = 600;
         },
         {9}},
        {"liquid below the bottom stage, and no product there",
         [](TowerInput& t) {
             // The last product is the bottoms. A feed on stage 29 puts its liquid below stage 28,
             // where nothing takes it away now.
             t.products.pop_back();
             t.feeds.push_back(t.feeds[0]);
             t.feeds.back().id = "LOW";
             t.feeds.back().stage = 29;
             t.feeds.back().place = devhost::FeedPlace::VapourAbove;
         },
         {10}},
        {"neither condenser nor reflux",
         [](TowerInput& t) {
             t.condenser = Condenser::TopFeed;
             t.distillate = {};
         },
         {12}},
        {"furnace without a feed", [](TowerInput& t) { t.feeds[0].place = devhost::FeedPlace::OnStage; }, {14}},
        {"furnace stage above the column",
         [](TowerInput& t) {
             t.furnace = {.type = Furnace::OwnStage, .temperature = 630, .pressure = 2e5};
             // Stage 1 has no stage above it for the furnace. The overflash of the next case fails
             // for the same reason.
             t.feeds[0].stage = 1;
         },
         {9}},
        {"overflash from above the column",
         [](TowerInput& t) {
             t.furnace = {.type = Furnace::Heater, .overflash = {.mole = 0.1}};
             t.feeds[0].stage = 1;
         },
         {9}},
        {"two strippers without steam and reboiler",
         [](TowerInput& t) {
             for (auto& stripper : t.strippers) stripper.steam.clear();
             // Keeps the crude and the main column's steam, and drops the feeds that no stripper
             // names any more. Message 15 comes twice, so the check goes on to the second stripper
             // after the first one has failed.
             t.feeds.resize(2);
         },
         {15, 15}},
        {"pumparound from below the column", [](TowerInput& t) { t.pumparounds[0].drawStage = 99; }, {6}},
        {"no pressure at all", [](TowerInput& t) { t.pressures.clear(); }, {1}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        TowerInput input = devhost::defaultCrudeTower();
        c.change(input);
        PreparedTower tower(input);
        EXPECT_EQ(UDL14A(tower.block), -1);
        EXPECT_EQ(calculationError(), -1);
        EXPECT_EQ(messageNumbers(), c.messages);
    }
}

TEST(Feeds, ABottomThatAFeedHeatsNeedsThatFeed) {
    for (const double steam : {0.1, 0.0}) {
        TowerInput input = devhost::defaultCrudeTower();
        input.feeds[1].total = steam;
        PreparedTower tower(input);
        // The value -1 makes the bottom depend on a feed for its heat. Here that feed is the steam
        // in feeds[1], so with a flow of 0 the step is refused with message 13.
        tower.block.integer(ReboilerType) = -1;
        EXPECT_EQ(UDL14A(tower.block), steam > 0 ? 0 : -1);
        EXPECT_EQ(messageNumbers(), steam > 0 ? Numbers{} : Numbers{13});
    }
}

TEST(Estimates, CompleteFlowsBecomeTheStart) {
    TowerInput input = splitter();
    input.distillate.mole = 0.5;
    input.refluxRatio.mole = 2;
    for (int stage = 1; stage <= input.stages; ++stage) {
        input.liquidEstimates.push_back({stage, 1.0});
        input.vapourEstimates.push_back({stage, 1.5});
    }
    const auto startProfile = [&] {
        PreparedTower tower(input);
        EXPECT_EQ(UDL14A(tower.block), 0);
        EXPECT_DOUBLE_EQ(tower.block.rworkAt(CU_NTCM21[Ntcm21::ScaledVapour])[3], 0.15);
        return CU_NTCOL2[Ntcol2::StartProfile];
    };
    EXPECT_EQ(startProfile(), 2);
    // Index 4 is stage 5. The lambda holds the input by reference, so its next call sees the gap.
    // One missing liquid flow is enough to keep the estimates from becoming the start profile.
    input.liquidEstimates.erase(input.liquidEstimates.begin() + 4);
    EXPECT_NE(startProfile(), 2);
}

/// The liquid of the last stage is the bottoms flow.
TEST(Estimates, GiveTheBottomsFlowUnlessItIsGiven) {
    for (const bool bottomsGiven : {true, false}) {
        TowerInput input = splitter();
        input.refluxRatio.mole = 2;
        (bottomsGiven ? input.bottoms : input.distillate).mole = 0.5;
        // Stage 10 is the last, so 0.7 is an estimate of the bottoms flow. It is used where the
        // distillate is specified instead, while a given 0.5 stands.
        input.liquidEstimates = {{10, 0.7}};
        PreparedTower tower(input);
        ASSERT_EQ(UDL14A(tower.block), 0);
        EXPECT_EQ(SpecifiedFlows(tower.block, SpecifiedFlows::bottoms)[1].value, bottomsGiven ? 0.5 : 0.7);
    }
}

/// All strippers' entries share one list of stages. A stage may be below a stripper's end.
TEST(Estimates, LandOnTheStagesOfTheirSection) {
    TowerInput input = devhost::defaultCrudeTower();
    // The first stripper now has stages 29 to 31, and the second one 32 to 35.
    input.strippers[0].stages = 3;
    input.temperatureEstimates = {{5, 410}};
    PreparedTower tower(input);
    const ColumnBlock& block = tower.block;
    block.integer(StripperTemperatureEstimates) = 2;
    block.ints(StripperTemperatureEstimateStage)[1] = 4;
    block.ints(StripperTemperatureEstimateStage)[2] = 2;
    // The first entry is for stage 4 and the second for stage 2, with one value per stripper. 999
    // belongs to stage 4 of a stripper with three stages. If it weren't dropped, it would land on
    // stage 32, in the other stripper. 540 goes to 31 + 4 = 35, and 450 to 28 + 2 = 30.
    const Real byEntryThenStripper[] = {999, 540, 450, missingReal()};
    std::ranges::copy(byEntryThenStripper, block.reals(StripperTemperatureEstimate).data());
    ASSERT_EQ(UDL14A(tower.block), 0);
    const auto T = block.reals(StageTemperature);
    const Real none = missingReal();
    EXPECT_EQ(T[5], 410);
    // The end is exclusive, so these are stages 29 to 35.
    EXPECT_EQ(std::vector(&T[29], &T[36]), (std::vector<Real>{none, 450, none, none, none, none, 540}));
}

TEST(Water, StandsOnTheRangesOfEachStripper) {
    PreparedTower tower(devhost::defaultCrudeTower());
    const ColumnBlock& block = tower.block;
    block.integer(StripperSecondLiquidRanges) = 2;
    // The order is by range, then by stripper, as with the estimates. The first stripper has the
    // range 3 to 9, which is cut at its last stage, 4, and marks stages 31 and 32. Without the cut
    // it would run on into the second stripper. That one has just its stage 2, which is 34.
    const Int none = missingInt(), from[] = {3, none, none, 2}, to[] = {9, none, none, 2};
    std::ranges::copy(from, block.ints(StripperSecondLiquidFrom).data());
    std::ranges::copy(to, block.ints(StripperSecondLiquidTo).data());
    ASSERT_EQ(UDL14A(tower.block), 0);
    const auto marks = block.iwork(FreeWaterMark);
    // Begins with stage 28 to show that the end of the main column stays unmarked.
    EXPECT_EQ(std::vector(&marks[28], &marks[37]), (Numbers{0, 0, 0, 1, 1, 0, 1, 0, 0}));
    EXPECT_TRUE(isTrue(CU_NTCM13[Ntcm13::StageFreeWater]));
}

TEST(FurnaceSetUp, OneGivenQuantityFreesTheHeat) {
    const auto kind = [](const PreparedTower& tower, Int stage) { return tower.block.stageKinds()[stage]; };
    {
        PreparedTower byTemperature(devhost::defaultCrudeTower());
        ASSERT_EQ(UDL14A(byTemperature.block), 0);
        // The temperature is given, so the stage of the feed keeps it and its heat is left open.
        EXPECT_EQ(kind(byTemperature, 24), StageKind::KeepsTemperature);
        EXPECT_EQ(byTemperature.block.rworkAt(CU_NTCM22[Ntcm22::StageTemperature])[24], 635);
    }
    {
        PreparedTower byOverflash(devhost::crudeTower("furnace"));
        ASSERT_EQ(UDL14A(byOverflash.block), 0);
        // In this variant the furnace has the last stage of all, and the heat of that stage is
        // left open. The given overflash becomes the liquid of stage 23, just above the feed.
        EXPECT_EQ(kind(byOverflash, byOverflash.block.totalStages), StageKind::KeepsLiquid);
        const GivenFlow above = SpecifiedFlows(byOverflash.block, SpecifiedFlows::stageLiquid)[23];
        EXPECT_DOUBLE_EQ(above.value, *byOverflash.host.input().furnace.overflash.volume);
        EXPECT_EQ(above.basis, Basis::Volume);
    }
    {
        // Enters the overflash as a share of the feed.
        TowerInput input = devhost::defaultCrudeTower();
        // The duty of 1 is removed again below, so the share is the one quantity that step A
        // finds. 0.04 of the crude's total becomes the liquid of stage 23.
        input.furnace = {.type = Furnace::Heater, .duty = 1};
        PreparedTower byShare(input);
        byShare.host.real(FurnaceDuty) = missingReal();
        byShare.host.real(OverflashMoleShare) = 0.04;
        ASSERT_EQ(UDL14A(byShare.block), 0);
        EXPECT_DOUBLE_EQ(SpecifiedFlows(byShare.block, SpecifiedFlows::stageLiquid)[23].value,
                         0.04 * input.feeds[0].total);
    }
}

/// The input doesn't determine the bypass flow.
TEST(FurnaceSetUp, BypassNeedsAnOverflash) {
    TowerInput input = devhost::defaultCrudeTower();
    input.furnace = {.type = Furnace::OwnStageWithBypass, .temperature = 630, .pressure = 2.1e5};
    PreparedTower tower(input);
    ASSERT_EQ(UDL14A(tower.block), 0);
    // Step A accepts this furnace. The missing overflash comes up in step C, which needs it for
    // the bypass.
    EXPECT_EQ(UDL14C(tower.block), -1);
    EXPECT_EQ(messageNumbers(), Numbers{7});
}

TEST(FurnaceSetUp, OverflashFlowAndShareAddUpOnOneBasis) {
    // The given flow is in moles. A share in moles can be added to it, which makes 0.01 plus 0.04
    // of the feed. A share by mass is on another basis, so it is left out and 0.01 remains.
    for (const RealWord share : {OverflashMoleShare, OverflashMassShare}) {
        TowerInput input = devhost::defaultCrudeTower();
        input.furnace = {.type = Furnace::Heater, .overflash = {.mole = 0.01}};
        PreparedTower tower(input);
        tower.host.real(share) = 0.04;
        ASSERT_EQ(UDL14A(tower.block), 0);
        EXPECT_DOUBLE_EQ(SpecifiedFlows(tower.block, SpecifiedFlows::stageLiquid)[23].value,
                         0.01 + (share == OverflashMoleShare ? 0.04 * input.feeds[0].total : 0));
    }
}

/// The strippers' products are given, so their draws must be free.
TEST(StageFlows, StripperProductFreesItsDraw) {
    PreparedTower tower(devhost::defaultCrudeTower());
    ASSERT_EQ(UDL14A(tower.block), 0);
    const auto varied = tower.block.iworkAt(CU_NTCM18[Ntcm18::VariedList]);
    ASSERT_EQ(CU_NTCM18[Ntcm18::VariedConnections], 2);
    // varied[m] is the number of a connection, and ConnectionStripper leads from there to its
    // stripper. Entry m must belong to stripper m, so neither stripper is missing or listed twice.
    for (const Int m : {1, 2}) EXPECT_EQ(tower.host.ints(ConnectionStripper)[varied[m]], m);
}

}  // namespace
}  // namespace tower
