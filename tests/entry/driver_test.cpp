// The steps of a run, with a column solver whose outcome the test sets.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "block/products.h"
#include "block/status.h"
#include "block/words/costing.h"
#include "block/words/efficiencies.h"
#include "block/words/model.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "block/words/targeting.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/output_units.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/tower.h"
#include "devhost/vectors/describe_sections.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/streams/xst.h"
#include "tests/common.h"
#include "tests/towers.h"

namespace {

using namespace tower;
namespace calls = devhost::calls;

/// A column that is solved quickly. The driver handles the outcome of the column solver in the same way for every
/// tower without thermal efficiencies.
devhost::TowerInput splitter() {
    devhost::TowerInput t;
    // The fractions of the feed follow the order of these three components, from light to heavy.
    t.components = {devhost::lightEnd("NC4"), devhost::lightEnd("NC5"),
                    devhost::petroleumFraction("PC385", 385, 0.735)};
    t.feeds = {
        {.id = "FEED", .total = 1, .fractions = {0.3, 0.3, 0.4}, .temperature = 350, .pressure = 4e5, .stage = 4}};
    t.products = {{.id = "TOP", .stage = 1}, {.id = "BOTTOM", .stage = 8}};
    // The bottom product and the last pressure entry name stage 8 as well, so a test that changes
    // the number of stages has to move them too. The limit of 10 leaves room for two more stages.
    t.stages = 8;
    t.stageLimit = 10;
    t.reboiler = true;
    t.pressures = {{1, 3e5}, {8, 3.2e5}};
    t.distillate = {.mole = 0.5};
    t.refluxRatio = {.mole = 2};
    return t;
}

// Status words are numbered from 1, the array from 0.
Int restartWord(const devhost::Tower& tower) {
    return tower.call.status[static_cast<std::size_t>(StatusWord::Restart) - 1];
}

// Each test starts with a checked but not yet calculated splitter, and with a solver that reports
// success unless the test sets another code. TearDown adds checks to every test: the pool is as
// full as before, it noted no errors, and the status is no longer Running.
struct Driver : testing::Test {
    devhost::Library library;
    devhost::Tower column{splitter()};

    void SetUp() override {
        devhost::answers().solverCode = 0;
        column.check(library);
        // Counted after the check, so that what building and checking the tower occupies isn't
        // taken for a leak of the run.
        held = devhost::pool::heldBlocks();
    }

    /// Expects that the run has freed its blocks of the pool and set a status.
    void TearDown() override {
        EXPECT_EQ(devhost::pool::heldBlocks(), held);
        EXPECT_TRUE(devhost::pool::errors().empty());
        EXPECT_NE(column.status(), BlockStatus::Running);
    }

    // Forgets the recorded calls and messages first, so that counts in a test concern the latest
    // calculation alone. The column keeps its block, and with it the stored solution and the
    // status.
    void calculate() {
        calls::clear();
        devhost::messages::clear();
        column.calculate(library);
    }

    bool productsKept() { return devhost::streams::calculated(column.stream("TOP")); }
    Int restart() { return restartWord(column); }

    Int held = 0;
};

// Each row gives a code of the solver and what the driver has to make of it: the block's status,
// the number of the UD14II message (0 for none), the later steps and the restart word. Code -7,
// for instance, becomes status -2 with message 11, no later steps and restart 1, while -3 keeps
// its number and its products. Restart is 1 in exactly those rows that skip the later steps.
TEST_F(Driver, TellsWhatTheSolverCameTo) {
    // The steps after the solve: asking for the sizing's outcome, storing products, preparing the costing.
    const std::string solved = "sizing products costing ", unsure = "products costing ", failed;
    const struct {
        Int code, status, message;
        std::string laterSteps;
        Int restart;
    } outcomes[] = {
        {0, 0, 0, solved, 2},      {-1, -2, 6, failed, 1},   {-2, -3, 0, solved, 2},
        {-3, -3, 7, unsure, 2},    {-4, -4, 8, unsure, 2},   {-5, -5, 9, failed, 1},
        {-6, -6, 10, failed, 1},   {-7, -2, 11, failed, 1},  {-8, -2, 12, failed, 1},
        {-9, -7, 13, unsure, 2},   {-10, -8, 0, unsure, 2},  {-11, -5, 15, failed, 1},
        {-12, -10, 16, unsure, 2}, {-13, -3, 17, solved, 2}, {-14, -14, 7, unsure, 2},
        {-98, -99, 5, unsure, 2},  {-99, -99, 5, unsure, 2}, {-9998, -9998, 0, unsure, 2},
    };
    // A section to size, a pressure update and a costed condenser give the later steps something
    // to do; without them a skipped step would look like one that had nothing to work on.
    devhost::addSection(column.view(), devhost::TraySection{.from = 2, .to = 7});
    column.integer(PressureUpdate) = 1;
    column.integer(CostedCondenser) = 1;
    HDB_GLOBAL[Global::CostingWanted] = 1;
    // All rows use the same column, so a failed row directly after a solved one also shows that
    // the earlier products and costing results were cleared.
    for (const auto& expected : outcomes) {
        SCOPED_TRACE(expected.code);
        devhost::answers().solverCode = expected.code;
        calculate();
        EXPECT_EQ(column.status(), expected.status);
        EXPECT_EQ(messageNumbers("UD14II"),
                  expected.message == 0 ? std::vector<Int>{} : std::vector{expected.message});
        // Each step is recognised by a trace: a call, a calculated product stream, or a result
        // word that is filled. The string is put together in a fixed order and says nothing about
        // the order of the steps.
        std::string laterSteps = calls::count("SZR_SZRER") > 0 ? "sizing " : "";
        if (productsKept()) laterSteps += "products ";
        if (std::ranges::any_of(column.call.results, [](Real word) { return given(word); }))
            laterSteps += "costing ";
        EXPECT_EQ(laterSteps, expected.laterSteps);
        EXPECT_EQ(restart(), expected.restart);
        // Both calls are expected for every code, also after a failure.
        EXPECT_EQ(calls::count("HDB_MSTAS1"), 1);
        EXPECT_EQ(calls::count("KU_BALMAS"), 1);
    }
}

TEST(DriverMessages, NameTheSpecificationsWhosePropertiesMayHaveFailed) {
    devhost::TowerInput input = splitter();
    input.specifications = {{.type = "TEMP", .value = 400, .stage = 7, .vary = {.type = "MOLE-RR"}},
                            {.type = "SGSTD", .value = 0.62, .streams = {"TOP"}, .vary = {.type = "MOLE-D"}}};
    devhost::Tower column(input);
    // The second specification gets an id that differs from its position, so the message shows
    // which of the two it prints.
    column.ints(SpecId)[2] = 12;
    devhost::answers().solverCode = -14;
    // The temporary library lives until the end of this statement, which is long enough for the
    // whole run.
    column.run(devhost::Library());
    EXPECT_EQ(column.status(), BlockStatus::PropertySpecification);
    EXPECT_EQ(devhost::messages::all().at(0).lines.back(), "SPEC NO -  12");
}

// The solver's code is the same in both passes. Only the limit differs, and the text has to tell a
// run that used up its single iteration from one that stopped with iterations to spare.
TEST(DriverMessages, TellWhetherTheIterationsWereUsedUp) {
    for (const int limit : {1, 50}) {
        devhost::TowerInput input = splitter();
        input.iterations = limit;
        devhost::Tower column(input);
        devhost::answers().solverCode = -3;
        column.run(devhost::Library());
        EXPECT_EQ(devhost::messages::all().at(0).lines.at(0),
                  limit == 1 ? "COLUMN CALCULATIONS FAILED TO CONVERGE IN   1 ITERATIONS."
                             : "COLUMN CALCULATIONS FAILED TO CONVERGE WITHIN TOLERANCE.");
    }
}

// Three runs of one tower. The first fails, so the word still shows the start value, the estimate
// of 0.3. The second is solved and gives the real vapour share. The third fails again and has to
// show that share as its start.
TEST(DriverInput, StartsTheVapourOfACondenserFromItsEstimateAndThenFromItsResult) {
    devhost::TowerInput input = towers::depropaniser(12);
    input.condenser = Condenser::PartialBoth;
    input.condenserTemperature = 328;
    input.distillate = {.mole = 0.04};
    input.products.push_back({.id = "GAS", .stage = 1, .phase = devhost::StreamPhase::Vapour});
    devhost::Tower column(input);
    column.real(VapourFractionEstimate) = 0.3;
    devhost::answers().solverCode = -1;
    column.run(devhost::Library());
    EXPECT_EQ(CU_NTCOL7[Ntcol7::DistillateVapour], 0.3);
    devhost::answers().solverCode = {};
    column.run(devhost::Library());
    // The whole distillate is fixed at 0.04, so the flow of GAS divided by it is the vapour share.
    const Real share = devhost::streams::read(column.stream("GAS")).total / 0.04;
    // If the result were close to the estimate, the last expectation couldn't tell the two apart.
    EXPECT_GT(std::abs(share - 0.3), 0.01);
    devhost::answers().solverCode = -1;
    column.run(devhost::Library());
    EXPECT_NEAR(CU_NTCOL7[Ntcol7::DistillateVapour], share, 1e-6);
}

/// The host supplies the feeds as entered before each run, and checks the block.
TEST(DriverInput, AVariedFeedStartsWithItsLastFlowAndAnotherOneWithItsOwn) {
    // The distillate is 0.5 and the bottoms are specified as 0.8, so the feeds have to add up to
    // 1.3. FEED supplies 1, and VARIED therefore ends at 0.3 although it was entered as 0.2. These
    // three numbers tell the possible start values apart.
    devhost::TowerInput input = splitter();
    input.feeds.push_back(input.feeds[0]);
    input.feeds[1].id = "VARIED";
    input.feeds[1].total = 0.2;
    input.specifications = {{.type = "MOLE-FLOW",
                             .value = 0.8,
                             .streams = {"BOTTOM"},
                             .vary = {.type = "MOLE-FEED", .feed = "VARIED"}}};
    // Only the unchanged tower may start from the solved 0.3. If the specification now varies
    // FEED, or the inlet number now stands for FEED, the start is that feed's own flow of 1. If
    // the stored solution names no feed, the entered 0.2 counts.
    const struct {
        const char* name;
        void (*change)(devhost::Tower&);
        Real start;
    } rows[] = {
        {"unchanged", [](auto&) {}, 0.3},
        {"another feed is varied", [](auto& t) { t.ints(SpecVaryFeed)[1] = t.inlet("FEED"); }, 1},
        {"the number belongs to another feed",
         [](auto& t) { std::swap(t.call.inletList[0], t.call.inletList[1]); }, 1},
        {"the solution doesn't name the feed", [](auto& t) { t.ints(StoredVaryPumparound)[1] = missingInt(); },
         0.2},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        devhost::Tower column(input);
        column.run(library());
        ASSERT_TRUE(solved(column));
        // Puts the entered flows back, as fraction times total, because the solved run may have
        // changed the varied stream. For VARIED that is 0.06, 0.06 and 0.08.
        for (const auto& feed : input.feeds) {
            std::vector<Real> flows = feed.fractions;
            for (Real& flow : flows) flow *= feed.total;
            devhost::streams::setFlows(column.stream(feed.id), flows, feed.temperature, feed.pressure);
        }
        // Comes after the feeds are restored and before the check, so the check already sees the
        // changed block.
        row.change(column);
        ASSERT_TRUE(column.check(library()));
        // The start value has to be read when the solver is called; after the solve the word may
        // hold the solution.
        const calls::Watch solver(
            "CU_UDL09M", [&](calls::Places) { EXPECT_NEAR(column.reals(VaryValue)[1], row.start, 1e-6); });
        column.calculate(library());
        EXPECT_EQ(solver.seen(), 1);
        EXPECT_TRUE(solved(column));
    }
}

// A warning instead of a failure: the status names the ignored efficiencies, but the products are
// kept.
TEST_F(Driver, WarnsWherePackingCantHonourTheEfficiencies) {
    devhost::TowerInput input = splitter();
    input.efficiencies = {{2, 7, 0.9}};
    // The second tower joins the running flowsheet, since the fixture's column is calculated again
    // below.
    devhost::Tower packed(input, devhost::Flowsheet::Running);
    devhost::answers().packingIgnoresEfficiencies = true;
    packed.run(library);
    EXPECT_EQ(packed.status(), BlockStatus::EfficiencyIgnored);
    EXPECT_TRUE(devhost::streams::calculated(packed.stream("TOP")));
    // The second tower has been run in the meantime, so the count for TearDown is taken anew.
    held = devhost::pool::heldBlocks();
    calculate();
    EXPECT_TRUE(solved(column)) << "a tower without efficiencies";
}

// With two substreams the bottoms have to be named as the product that takes the solids. If they
// leave as vapour, no product can take them, and the run is refused.
TEST_F(Driver, LetsSolidsLeaveWithTheBottoms) {
    devhost::answers().substreams = 2;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
    calculate();
    EXPECT_TRUE(solved(column));
    EXPECT_EQ(NTCL_NTCM16[Ntcm16::SolidsProduct], column.outlet("BOTTOM"));
    const auto flashed = devhost::streams::read(column.stream("BOTTOM"));

    // There are no solids, so the flash for solids doesn't change the results.
    devhost::answers().substreams = 1;
    calculate();
    const auto fluid = devhost::streams::read(column.stream("BOTTOM"));
    EXPECT_NEAR(flashed.T, fluid.T, 1e-4);
    EXPECT_NEAR(flashed.entropy / fluid.entropy, 1, 1e-5);
    EXPECT_NEAR(flashed.density / fluid.density, 1, 1e-3);

    devhost::answers().substreams = 2;
    // The entry is changed after the check, so the calculation itself has to notice it.
    column.ints(ProductPhase)[column.outlet("BOTTOM")] = Phase::Vapour;
    calculate();
    EXPECT_EQ(column.status(), BlockStatus::NotInitialised);
    EXPECT_EQ(messageNumbers("UD14II"), std::vector<Int>{3});
    EXPECT_FALSE(productsKept());
}

// A good run, a diverged one, and then a request for results only. The solution of the first run
// must not be passed off as the result of the second, so the status stays Diverged.
TEST_F(Driver, ResultsOfADivergedRunAreNoStartForTheNext) {
    calculate();
    devhost::answers().solverCode = -6;
    calculate();
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();
    EXPECT_EQ(column.status(), BlockStatus::Diverged);
    EXPECT_EQ(restart(), Restart::NotPossible);
}

TEST_F(Driver, BypassesFeedsThatNeedNoColumn) {
    // One component comes first because both passes cut down the same stream: after the pass that
    // clears everything, there would be no component left to keep.
    for (const Int components : {1, 0}) {
        SCOPED_TRACE(components);
        Int descriptor = 0, vector = 0, streamClass = 0, unused = 0;
        XST_LOCATS(column.stream("FEED"), descriptor, vector, streamClass, unused);
        // Keeps the first `components` flows of the three and clears the rest. With 1, the flows
        // at the offsets 1 and 2 become zero; with 0, all three do.
        std::fill_n(&poolReal(vector) + components, 3 - components, 0.0);
        calculate();
        EXPECT_EQ(column.status(), components == 1 ? BlockStatus::OneComponent : BlockStatus::ZeroFeed);
        EXPECT_EQ(messageNumbers("UD14II"), std::vector<Int>{2});
        EXPECT_FALSE(productsKept());
        // The balance is still called for a bypassed column, and its last argument tells the two
        // cases apart.
        EXPECT_EQ(calls::last("KU_BALMAS").arguments.back(), components == 1 ? -2 : 1);
    }
}

// The first calculation shows that hydraulics aren't a default; the second requests them through
// the option word.
TEST_F(Driver, AsksForHydraulicsAndSizing) {
    calculate();
    EXPECT_EQ(calls::count("CU_HPMCAL"), 0);
    column.call.options[12] = 0;
    calculate();
    const auto names = calls::names();
    // A routine that wasn't called gets the place behind the last name. The comparisons alone
    // would therefore accept a missing SZR_SZRATP, which the count at the end rules out.
    const auto place = [&](const char* name) {
        return std::find(names.begin(), names.end(), name) - names.begin();
    };
    EXPECT_LT(place("CU_HPMCAL"), place("CU_CTGCAL"));
    EXPECT_LT(place("CU_CTGCAL"), place("SZR_SZRATP"));
    EXPECT_EQ(calls::count("SZR_SZRATP"), 1);
}

TEST(DriverHydraulics, AlsoReachTheListsOfTheStrippers) {
    devhost::Tower crude(devhost::defaultCrudeTower());
    crude.call.options[12] = 0;
    crude.run(devhost::Library());
    const ColumnBlock block = crude.view();
    // Section 3 is the second stripper, so its stage 2 has the number 28 + 4 + 2 = 34 among all
    // stages.
    const Real vapour = block.reals(VapourToStage)[block.sections().global(3, 2)];
    EXPECT_GT(vapour, 0);
    // The strippers' lists follow each other in the same order as the column's, so the distance
    // from the first list can be carried over.
    constexpr Int listOfVapour = VapourToStage - StageHydraulics;
    EXPECT_EQ(block.stripperGrid(static_cast<RealList>(StripperHydraulics + listOfVapour))(2, 2), vapour);
}

// The pass with 1 comes second, so it also shows that the place found in the first pass doesn't
// remain in the host's word.
TEST_F(Driver, LocatesThePropertyScalersOnlyForOptionsThatNeedThem) {
    for (const Int fourth : {0, 1}) {
        column.call.propertyOptions[2] = 1;
        column.call.propertyOptions[3] = fourth;
        calculate();
        EXPECT_EQ(NMX_PPSCLR[Ppsclr::PropertyScaler1] != 0, fourth == 0);
    }
}

// The splitter has 8 stages, one more than this limit. The block is left through HDB_BLKEXT
// although it was never entered.
TEST_F(Driver, RefusesMoreStagesThanTheHostHasRoomFor) {
    column.integer(StageLimit) = 7;
    calculate();
    EXPECT_EQ(column.status(), -5);
    EXPECT_EQ(messageNumbers("UD14II"), std::vector<Int>{7022});
    EXPECT_EQ(calls::count("HDB_BLKENT"), 0);
    EXPECT_EQ(calls::count("HDB_BLKEXT"), 1);
}

TEST_F(Driver, RefusesAColumnWithoutStages) {
    column.integer(Stages) = 0;
    calculate();
    EXPECT_EQ(column.status(), BlockStatus::SpecificationsInvalid);
    EXPECT_EQ(messageNumbers("UD14II"), std::vector<Int>{7021});
    EXPECT_EQ(calls::count("HDB_BLKENT"), 0);
}

/// The products and the status text of an earlier run must not remain.
TEST(DriverInput, ARefusedColumnHasNeitherProductsNorAGoodStatus) {
    // Each change makes the number of stages unusable in a tower that has just been solved, so
    // there are products and a good status that could wrongly survive. In the first case the
    // column alone fills the limit, and nothing is left for its strippers.
    const struct {
        const char* name;
        void (*change)(devhost::Tower&);
    } cases[] = {
        {"more stages than the host has room for", [](auto& t) { t.integer(Stages) = t.integer(StageLimit); }},
        {"a missing number of stages", [](auto& t) { t.integer(Stages) = missingInt(); }},
        {"no stages", [](auto& t) { t.integer(Stages) = 0; }},
        {"a stripper without stages", [](auto& t) { t.ints(StripperStages)[2] = missingInt(); }},
    };
    devhost::Library library;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        devhost::Tower crude(devhost::crudeTower("furnace"));
        crude.run(library);
        ASSERT_TRUE(solved(crude));
        c.change(crude);
        crude.report(library);
        EXPECT_TRUE(devhost::hasProducts(crude)) << "a report changes no streams";
        // Set by hand, as if a hand-over were still to come; the refusal has to withdraw it.
        crude.integer(HandOverMark) = HandOver::Due;
        calls::clear();
        crude.calculate(library);
        EXPECT_LT(crude.status(), 0);
        EXPECT_EQ(devhost::blockStatus().code, crude.status());
        for (const Int outlet : crude.call.outletList) EXPECT_FALSE(devhost::streams::calculated(outlet));
        EXPECT_EQ(calls::count("KU_BALMAS"), 1);
        EXPECT_FALSE(given(crude.integer(HandOverMark)));
    }
}

// The counterpart of the refusal that clears the products: the status tells of the bad block, but
// a call that calculates nothing leaves the streams alone.
TEST_F(Driver, KeepsTheProductsOfARefusedColumnInACallThatCalculatesNothing) {
    calculate();
    column.integer(StageLimit) = 7;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::Nothing;
    calculate();
    EXPECT_EQ(column.status(), BlockStatus::SpecificationsInvalid);
    EXPECT_TRUE(productsKept());
}

// The message names the number that is too large. With 29 stages the column itself exceeds its 28.
// With 28 and a stripper of 5, the sum 28 + 5 + 4 = 37 exceeds the 36 of all sections.
TEST(DriverMessages, NameTheNumberOfStagesThatIsRefused) {
    const struct {
        Int own, ofStripper;
        const char* text;
    } cases[] = {
        {29, 4,
         "NUMBER OF STAGES HAS BEEN RESET TO (29), WHICH IS GREATER\n"
         "THAN THE NUMBER OF STAGES SPECIFIED (28). INCREASING THE\n"},
        {28, 5,
         "NUMBER OF STAGES HAS BEEN RESET TO (37), WHICH IS GREATER\n"
         "THAN THE NUMBER OF STAGES SPECIFIED (36). INCREASING THE\n"},
        {0, 4, "NUMBER OF STAGES HAS BEEN RESET TO \"           0\". BLOCK BYPASSED.\n"},
    };
    devhost::Library library;
    devhost::Tower crude(devhost::defaultCrudeTower());
    crude.check(library);
    // Each pass sets both words, so no case depends on the one before it.
    for (const auto& c : cases) {
        crude.integer(Stages) = c.own;
        crude.ints(StripperStages)[1] = c.ofStripper;
        devhost::messages::clear();
        crude.calculate(library);
        std::string text;
        for (const std::string& line : devhost::messages::all().at(0).lines) text += line + '\n';
        // Only the beginning is compared, since the message may go on after the quoted lines.
        EXPECT_EQ(text.substr(0, std::string(c.text).size()), c.text);
    }
}

TEST(DriverInput, RefusesAStripperThatOutgrewItsRoom) {
    devhost::Library library;
    devhost::Tower crude(devhost::defaultCrudeTower());
    crude.check(library);
    // Raised after the check, when the room for the stripper's stages has already been laid out
    // for four.
    crude.ints(StripperStages)[1] += 500;
    crude.calculate(library);
    EXPECT_EQ(crude.status(), BlockStatus::SpecificationsInvalid);
}

TEST(DriverInput, RefusesResultsIfAPumparoundHasMovedSinceTheSolve) {
    devhost::Library library;
    devhost::Tower crude(devhost::defaultCrudeTower());
    crude.run(library);
    ASSERT_TRUE(solved(crude));
    // Stage 1000 doesn't exist, and the stored solution was made with another one. The results are
    // refused, but the solution itself isn't discarded.
    crude.ints(PumparoundDrawStage)[1] = 1000;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    crude.calculate(library);
    EXPECT_EQ(crude.status(), BlockStatus::NotInitialised);
    EXPECT_EQ(restartWord(crude), Restart::Possible);  // the solution is still there
}

TEST(DriverInput, RefusesAStripperWithoutStages) {
    devhost::Library library;
    devhost::Tower crude(devhost::defaultCrudeTower());
    crude.check(library);
    // A missing count is no number to be added to the others, so this ends as incomplete input and
    // not, like the stripper that is too long, as an invalid specification.
    crude.ints(StripperStages)[2] = missingInt();
    crude.calculate(library);
    EXPECT_EQ(crude.status(), BlockStatus::NotInitialised);
}

// A status set beforehand shows that the call doesn't touch it.
TEST_F(Driver, CalculatesNothingWhenNothingIsAsked) {
    column.call.status[4] = -3;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::Nothing;
    calculate();
    EXPECT_EQ(column.status(), -3);
    EXPECT_EQ(calls::count("HDB_BLKENT") + calls::count("HDB_BLKEXT"), 0);
}

// Asks for results before and after there is a solution. The second time the solver is set to
// fail, so a good status proves that it wasn't used, and the flows have to be exactly those of the
// solve.
TEST_F(Driver, RebuildsTheResultsOfTheStoredSolution) {
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();  // no stored solution yet
    EXPECT_EQ(column.status(), BlockStatus::NotInitialised);
    EXPECT_FALSE(productsKept());
    HDB_GLOBAL[Global::CalculationMode] = Calculation::Full;
    calculate();
    const auto top = devhost::streams::read(column.stream("TOP"));
    devhost::answers().solverCode = -1;  // the solver must not run
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();
    EXPECT_TRUE(solved(column));
    EXPECT_EQ(devhost::streams::read(column.stream("TOP")).flows, top.flows);
}

TEST_F(Driver, RebuildsResultsAndKeepsWhatSizingSaid) {
    calculate();
    // Set by hand after the run, so it would be lost if rebuilding the results reset the word.
    column.integer(SizingLimitError) = -1;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();
    EXPECT_EQ(column.integer(SizingLimitError), -1);
}

/// Hydraulics need the flashed feeds of a run, so a request after the run only applies to the next one.
TEST_F(Driver, ResultsAloneHaveNoNewHydraulics) {
    calculate();
    column.call.options[12] = 0;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();
    EXPECT_TRUE(solved(column));
    EXPECT_FALSE(given(column.reals(VapourToStage)[3]));
    HDB_GLOBAL[Global::CalculationMode] = Calculation::Full;
    calculate();
    EXPECT_TRUE(solved(column));
    EXPECT_TRUE(given(column.reals(VapourToStage)[3]));
}

TEST_F(Driver, RefusedResultsAreNoMereWarning) {
    calculate();
    column.call.status[4] = BlockStatus::EfficiencyIgnored;
    // Nine stages are within the limit of 10, so it is the stored solution of 8 stages that
    // doesn't fit. The refusal has to replace the earlier warning.
    column.integer(Stages) = 9;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();
    EXPECT_EQ(column.status(), BlockStatus::NotInitialised);
}

/// The stored solution has the column solver's placeholder connection, which the equation-oriented mode doesn't
/// have.
TEST_F(Driver, RebuildsResultsInTheEquationOrientedMode) {
    calculate();
    column.integer(EquationMode) = 1;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();
    EXPECT_TRUE(solved(column));
    EXPECT_TRUE(productsKept());
}

// The stored products belong to a feed of 1, but the stream now carries 2, so the component
// balance can't close. The equation option would mark a good run for hand-over; this status has to
// prevent that.
TEST_F(Driver, LeavesTheStatusThatTheBalanceGave) {
    calculate();
    // The stored solution no longer fits the feed.
    KU_SMULT(column.stream("FEED"), 2);
    devhost::answers().equationOption = 1;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    calculate();
    EXPECT_EQ(column.status(), BlockStatus::ComponentBalance);
    EXPECT_FALSE(given(column.integer(HandOverMark)));
}

// A second run takes fewer iterations than the first and comes to the same temperature, whether or
// not the host checks the block in between.
TEST_F(Driver, StartsFromTheLastSolution) {
    const auto iterations = [] { return CU_NTCOL1[Ntcol1::Iterations]; };
    calculate();
    const Int fresh = iterations();
    const Real top = column.reals(StageTemperature)[1];
    for (const bool checkedAgain : {false, true}) {
        SCOPED_TRACE(checkedAgain);
        if (checkedAgain) column.check(library);
        calculate();
        EXPECT_LT(iterations(), fresh);
        EXPECT_NEAR(column.reals(StageTemperature)[1], top, 1e-6);
    }
    // The column gets longer. Its bottom product moves along.
    column.integer(Stages) = 10;
    column.ints(ProductStage)[column.outlet("BOTTOM")] = 10;
    column.ints(PressureStage)[2] = 10;
    column.check(library);
    calculate();
    EXPECT_TRUE(solved(column));
    EXPECT_FALSE(isTrue(CU_NTCOL5[Ntcol5::FreshStart]));
    EXPECT_EQ(column.integer(StoredStages), 10);
}

// The mark goes through three states. A converged run sets it to Due, the next calculation hands
// the tower over without entering the block and sets it to Done, and a later run that doesn't
// converge clears it.
TEST_F(Driver, HandsAConvergedTowerOverOnce) {
    devhost::answers().equationOption = 1;
    calculate();
    EXPECT_EQ(column.integer(HandOverMark), HandOver::Due);
    calculate();
    EXPECT_EQ(calls::count("HDB_DOCALL"), 1);
    EXPECT_EQ(calls::count("HDB_BLKENT"), 0);
    EXPECT_EQ(column.integer(HandOverMark), HandOver::Done);
    devhost::answers().solverCode = -3;
    calculate();
    EXPECT_FALSE(given(column.integer(HandOverMark)));
}

TEST_F(Driver, HandOverFlagShowsAMainMethodOfTheBlock) {
    // The flag passed on is the one asked for, except when 2 meets a block with a main method of
    // its own: then it is -1.
    const struct {
        Int asked;
        bool ownMethod;
        Real told;
    } cases[] = {{1, true, 1}, {2, false, 2}, {2, true, -1}};
    devhost::answers().equationOption = 1;
    for (const auto& c : cases) {
        devhost::answers().runFlag = c.asked;
        devhost::answers().ownMainMethod = c.ownMethod;
        // The first calculation solves the tower and makes the hand-over due, and the second one
        // carries it out. Each row needs both.
        calculate();
        calculate();
        EXPECT_EQ(calls::last("HDB_DOCALL").arguments,
                  (std::vector{static_cast<Real>(column.call.block), c.told}));
    }
}

TEST_F(Driver, WritesMoreHistoryWithEveryLevel) {
    // Sets the level, empties the output units and calculates, so the returned lines come from
    // this run alone. The print levels are consecutive words numbered from 1.
    const auto history = [&](Int level) {
        (&column.integer(SizingPrintLevels))[static_cast<Int>(SizingPrint::StepLevel) - 1] = level;
        devhost::clearUnits();
        calculate();
        EXPECT_TRUE(solved(column));
        return devhost::unitLines(HDB_GLOBAL[Global::HistoryUnit]);
    };
    const auto expectLines = [](const std::vector<std::string>& lines,
                                std::initializer_list<const char*> expected) {
        // Counting instead of searching also catches a line that is written twice.
        for (const char* line : expected) EXPECT_EQ(std::ranges::count(lines, line), 1) << line;
    };
    EXPECT_EQ(history(4), std::vector<std::string>{});
    const auto whole = history(5);
    EXPECT_EQ(whole.at(0), "*** COLUMN SPECIFICATIONS FOR COLUMN   1 ***");
    // The numbers are those of splitter(): a reflux ratio of 2, a distillate of 0.5, and a feed on
    // stage 4 with 0.4 of its third component.
    expectLines(whole,
                {"      R    -     2.0000    ", "      D    -    0.50000    ", "      RDV  -     0.0000    ",
                 "STAGE              4", "MOL-FRAC COMP3       0.40000    "});
    // From here on the feed is split, with its vapour going to stage 3 above the feed stage. The
    // columns are the two parts and the whole: 0.94861 + 0.051387 = 1, and for the first component
    // 0.94861 * 0.27890 + 0.051387 * 0.68958 = 0.3.
    column.ints(FeedConvention)[1] = FeedEntry::VapourAbove;
    expectLines(history(6), {"*****SPECIFICATIONS FOR TOWER    *****", "**** FEED SUMMARY FOR TOWER    ****",
                             "STAGE              4              3",
                             "FLOW RATE            0.94861        0.51387E-01     1.0000    ",
                             "MOL-FRAC COMP1       0.27890        0.68958        0.30000    "});
    // calculate() clears the recorded calls, so each count belongs to the level requested just
    // before it.
    EXPECT_EQ(calls::count("CU_VPRINT"), 0);
    history(8);
    EXPECT_EQ(calls::count("CU_VPRINT"), 5);
    EXPECT_EQ(calls::count("CU_LPRINT") + calls::count("CU_IPRINT"), 0);
    history(10);
    EXPECT_EQ(calls::count("CU_LPRINT"), 3);
    EXPECT_EQ(calls::count("CU_IPRINT"), 4);
}

// The solved column is only reported here. The report raises the requests for the mode and for
// copying back, but its block has to come out with the same number of components and a good
// status.
TEST_F(Driver, ReportSetsTheEquationModeWithoutACopyBack) {
    calculate();
    devhost::answers().equationOption = 1;
    const Int components = column.integer(ColumnComponents);
    column.report(library);
    EXPECT_TRUE(isTrue(KU_STEXTR[Request::EquationMode]) && isTrue(KU_STEXTR[Request::CopyBack]));
    EXPECT_FALSE(isTrue(KU_STEXTR[Request::EquationModeCopy]));
    EXPECT_EQ(column.integer(ColumnComponents), components);
    EXPECT_TRUE(solved(column));
}

// The host hasn't chosen the equation option, so a request left in the block must neither disturb
// the run nor reach the host's request words.
TEST_F(Driver, IgnoresRequestsOutsideTheEquationOrientedMode) {
    calculate();
    column.integer(EquationRequests) = 1;
    calculate();
    EXPECT_TRUE(solved(column));
    EXPECT_FALSE(isTrue(KU_STEXTR[Request::Configure]));
}

}  // namespace
