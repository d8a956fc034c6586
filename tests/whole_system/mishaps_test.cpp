// Faults that the random tests have found, each in its shortest form.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "block/status.h"
#include "block/words/efficiencies.h"
#include "block/words/hydraulic_loads.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/targeting.h"
#include "devhost/host/streams.h"
#include "tests/common.h"
#include "tests/eo/towers.h"
#include "tests/whole_system/watched_tower.h"

namespace whole_system {
namespace {

using namespace tower;
using namespace tower::test;
using enum Call;

// Carries out the calls in order but returns only the answer of the last one, so the earlier calls
// are mere preparation. Faults add up over the tower's life, so one from an earlier take fails
// here again.
Answer take(WatchedTower& tower, std::initializer_list<Call> calls) {
    Answer last;
    for (const Call call : calls) last = tower.take(call);
    EXPECT_EQ(tower.faults, Faults{});
    return last;
}

bool holds(const Answer& answer, const std::string& text) {
    return std::ranges::any_of(answer, [&](const std::string& line) { return line.find(text) != line.npos; });
}

// The flows go by component, so the list needs one entry for each component of the tower: three
// for the plain column, four once the spare is added.
void feed(WatchedTower& tower, const std::vector<Real>& flows) {
    devhost::streams::setFlows(tower.stream("FEED"), flows, 400, 3e5);
}

TEST(Mishaps, ABuildNeverGivesTheModelOfAnotherTowerOfTheSameSize) {
    const auto withSpareComponent = [] {
        TowerInput t = plainColumn();
        t.components.push_back(devhost::petroleumFraction("SPARE", 470, 0.8));
        t.feeds[0].fractions.push_back(0);
        return t;
    };
    const struct {
        const char* name;
        void (*change)(WatchedTower&);
        Call first;
        const char* fixed;
    } rows[] = {
        {"feed on another stage", [](WatchedTower& t) { t.ints(FeedStage)[1] = 4; }, Calculate,
         "FEED_4_MOLES fixed"},
        {"feed with another component",
         [](WatchedTower& t) {
             // The spare component takes the place of the third, which drops to zero. As many
             // components have a flow as before, but they are not the same ones.
             feed(t, {0.3, 0.3, 0, 0.4});
         },
         Calculate, "SPARE"},
        {"reflux ratio given as a flow",
         [](WatchedTower& t) { std::swap(t.real(RefluxMoleFlow), t.real(RefluxMoleRatio)); }, Check, nullptr},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        WatchedTower tower(withSpareComponent());
        const Answer old = take(tower, {Check, Calculate, Configure, Build});
        const Int variables = tower.model.variables();
        row.change(tower);
        // The last row changes a specification and so passes a new input check first, while the
        // other two go straight on to the calculation.
        const Answer built = take(tower, {row.first, Calculate, Configure, Build});
        // Equal counts are a condition of the test. With another number of variables the answers
        // would differ anyway, and a kept model that was wrongly reused would not show.
        ASSERT_EQ(tower.model.variables(), variables);
        EXPECT_TRUE(built != old);
        EXPECT_TRUE(!row.fixed || holds(built, row.fixed));
    }
}

TEST(Mishaps, AModelThatIsOutOfDateIsRefused) {
    TowerInput input = plainColumn();
    // With a thermal efficiency the calculation includes a Newton solve, on which the last refusal
    // for this tower depends.
    input.thermalEfficiencies = {{3, 4, 0.9}};
    WatchedTower thermal(input);
    take(thermal, {Check, Calculate, Initialise, Configure, Residuals, Configure});
    EXPECT_TRUE(holds(take(thermal, {Jacobian}), "answered")) << "the same shape needs no new build";
    EXPECT_TRUE(holds(take(thermal, {Calculate, Jacobian}), "refused")) << "the Newton solve has built its own";

    WatchedTower tower(plainColumn());
    take(tower, {Check, Calculate, Initialise});
    tower.ints(FeedStage)[1] = 4;
    // The answer is that of the Jacobian alone. Configure sees the moved feed, so the model
    // initialised for the old stage no longer fits.
    EXPECT_TRUE(holds(take(tower, {Configure, Jacobian}), "refused"));
    take(tower, {Calculate, Initialise});
    // Dropping the second component changes which components the model holds, so the residuals
    // need a new initialisation after the calculation.
    feed(tower, {0.5, 0, 0.5});
    EXPECT_TRUE(holds(take(tower, {Calculate, Residuals}), "refused"));
    // Without any feed flow not even Initialise is answered, although it was the remedy in the
    // steps above.
    feed(tower, {0, 0, 0});
    EXPECT_TRUE(holds(take(tower, {Calculate, Initialise}), "refused"));
}

TEST(Mishaps, WhatIsNoNumberIsAFailure) {
    for (const auto request : {Request::Residuals, Request::Jacobian}) {
        // Each request gets a new tower, so the failure of the first can't cause that of the
        // second.
        ModelledTower t("plain");
        ASSERT_TRUE(t.host.initialise());
        t.host.x()[t.host.variable("TOWER.FEED_5_MOLES")] = std::nan("");
        t.host.ask({request});
        EXPECT_EQ(t.tower.status(), BlockStatus::EquationModelFailed);
    }
    WatchedTower tower(plainColumn());
    take(tower, {Check, Calculate});
    // The bad number is placed in the results of the finished calculation, from which Initialise
    // takes its start. The expected text is the routine and the number of a message, as take
    // writes them.
    tower.reals(StageLiquidTemperature)[3] = std::nan("");
    EXPECT_TRUE(holds(take(tower, {Initialise}), "UD14II 31"));
}

TEST(Mishaps, AFirstNewtonSolveFindsItsScales) {
    TowerInput input = plainColumn();
    input.thermalEfficiencies = {{3, 4, 0.9}};
    WatchedTower tower(input);
    // The first calculation must do without Newton. The second is then the first to use it,
    // although the tower already has results.
    tower.integer(NewtonAllowed) = 0;
    take(tower, {Check, Calculate});
    tower.integer(NewtonAllowed) = 1;
    take(tower, {Check, Report, Calculate});  // the report clears the mark of changed input
    EXPECT_TRUE(solved(tower));
}

TEST(Mishaps, NoCallTurnsAFailedRunIntoAStart) {
    WatchedTower tower(devhost::defaultCrudeTower());
    const devhost::Feed& crude = tower.input().feeds[0];
    const auto feedShare = [&](Real share) {
        std::vector<Real> flows = crude.fractions;
        // Turns fractions into flows: a fraction of 0.2 with a share of 0.6 gives 0.12 of the
        // total feed.
        for (Real& flow : flows) flow *= share * crude.total;
        devhost::streams::setFlows(tower.stream(crude.id), flows, crude.temperature, crude.pressure);
    };
    take(tower, {Check});
    // One tower goes through all rounds with a single input check before them. Each round fails on
    // the reduced feed, puts one other call in between, and must then converge on the full feed.
    for (const Call between : {ResultsOnly, Report, Configure, Initialise, Residuals, SequentialSolve}) {
        SCOPED_TRACE(nameOf(between));
        feedShare(0.6);
        take(tower, {Calculate});
        // If the reduced feed converged, the rest of the round would prove nothing.
        ASSERT_NE(tower.status(), 0);
        take(tower, {between});
        feedShare(1);
        take(tower, {Calculate});
        EXPECT_EQ(tower.status(), 0);
    }
}

TEST(Mishaps, ATowerWithoutResultsReportsOnlyItsInput) {
    TowerInput input = plainColumn();
    input.report.curves = {{Exchanger::Condenser}};
    WatchedTower tower(input);
    // The answer must match as a whole, so neither a message nor a curve value may come with the
    // status.
    EXPECT_EQ(take(tower, {Check, Curves}), Answer{"status 0"});
    // The two variables are initialised from left to right, so the early report is made before the
    // tower is calculated.
    const Answer early = take(tower, {Report}), whole = take(tower, {Calculate, Report});
    EXPECT_TRUE(holds(early, "INPUT DATA"));
    for (const char* result : {"RESULTS", "curve"}) {
        EXPECT_FALSE(holds(early, result)) << result;
        EXPECT_TRUE(holds(whole, result)) << result;
    }
}

TEST(Mishaps, AReportKeepsTheComponentsOfItsSolution) {
    TowerInput input = plainColumn();
    addPumparound(input);
    WatchedTower tower(input);
    feed(tower, {0.5, 0, 0.5});
    take(tower, {Check, Calculate});
    // The second component has no flow in the solution and gets one only afterwards. The report
    // must keep to the solved components and leave the tower solved.
    feed(tower, {0.5, 1e-3, 0.5});
    take(tower, {Report});
    EXPECT_TRUE(solved(tower));
}

TEST(Mishaps, LoadsOutlastTheCalculationOfAnotherTower) {
    TowerInput input = plainColumn();
    input.trays = {{.from = 1, .to = 8, .diameter = 5}};
    input.report.hydraulicAnalysis = true;
    WatchedTower first(input);
    input.feeds[0].fractions = {0.4, 0.4, 0.2};
    WatchedTower second(input, devhost::Flowsheet::Running);
    const auto loads = [&] {
        std::vector<Real> all;
        for (const RealList list : {VapourMassLoad, LiquidMassLoad})
            for (Int stage = 1; stage <= input.stages; ++stage) all.push_back(first.reals(list)[stage]);
        return all;
    };
    take(first, {Check, Calculate});
    const std::vector<Real> alone = loads();
    // Guards against comparing two lists of missing values. Index 1 is the vapour load of stage 2,
    // since the list starts with stage 1 at index 0.
    ASSERT_TRUE(given(alone[1]) && alone[1] > 0);
    take(second, {Check, Calculate});
    take(first, {ResultsOnly});
    // The comparison is exact, without a tolerance.
    EXPECT_EQ(loads(), alone);
}

TEST(Mishaps, FlowLimitsOutlastTheCalculationOfAnotherTower) {
    TowerInput input = plainColumn();
    input.trays = {{.from = 1, .to = 8, .diameter = 5}};
    input.report.hydraulicAnalysis = true;
    WatchedTower first(input);
    input.distillate.mole = 0.8 * *input.distillate.mole;
    WatchedTower second(input, devhost::Flowsheet::Running);
    const Answer alone = take(first, {Check, Calculate, Report});
    take(second, {Check, Calculate});
    // The report comes first without any new pass, because the results-only pass below calculates
    // results again and could hide a loss.
    EXPECT_TRUE(take(first, {Report}) == alone);
    EXPECT_TRUE(take(first, {ResultsOnly, Report}) == alone);
}

TEST(Mishaps, AFailedFlashShowsNothingOfTheFlashBefore) {
    TowerInput input = plainColumn();
    input.feeds[0].place = devhost::FeedPlace::VapourAbove;
    WatchedTower tower(input);
    take(tower, {Check, Calculate});
    const auto reportAfter = [&](Real vapourFraction) {
        // Plants a vapour fraction as if left by an earlier flash, then lets the next flash fail.
        // Reports after 0.2 and 0.8 must be equal, or the old value has got through.
        HDB_STWKWK[StreamWorkReal::FlashVapourFraction] = vapourFraction;
        devhost::answers().failingFlashes = 1;
        return take(tower, {Report});
    };
    const Answer first = reportAfter(0.2);
    EXPECT_TRUE(holds(first, "UDL14R 1"));
    EXPECT_TRUE(reportAfter(0.8) == first);
}

TEST(Mishaps, AHostMayConfigureAllTowersBeforeItBuildsOne) {
    TowerInput input = plainColumn();
    input.heaters = {{3, 1e5}};
    WatchedTower first(input);
    // Both towers have one heater, but on different stages, so a mix-up of their configurations
    // shows in the model's listing.
    input.heaters = {{6, 1e5}};
    WatchedTower second(input, devhost::Flowsheet::Running);
    const Answer alone = take(first, {Check, Calculate, Configure, BuildAfterReset});
    take(second, {Check, Calculate, Configure});
    // An answer doesn't name its call, so the listing of Build can be compared directly with that
    // of BuildAfterReset.
    EXPECT_TRUE(take(first, {Build}) == alone);
}

TEST(Mishaps, APropertySetWithoutValuesLeavesNoRecordOpen) {
    TowerInput input = plainColumn();
    input.report.profiles = {{.properties = {{.properties = {{"MOLEFRAC"}}}}}};
    WatchedTower tower(input);
    // The expectation lies in take: the report adds a fault if the summary can't be read to its
    // end or a property bracket stays open.
    take(tower, {Check, Calculate, Report});
}

TEST(Mishaps, AStreamThatShowsNoPumparoundIsNotConnected) {
    TowerInput input = plainColumn();
    // The stream refers to pumparound 1, but nothing here adds a pumparound to the column.
    input.pseudoStreams = {{.id = "SHOWN", .what = devhost::PseudoStream::PumparoundDraw, .pumparound = 1}};
    WatchedTower tower(input);
    EXPECT_TRUE(holds(take(tower, {Check}), "ZUDL14 95"));
}

TEST(Mishaps, WordsThatMeanNothingKeepTheModelInsideItsLists) {
    for (const Int furnace : {-1, 9}) {
        WatchedTower tower(modelCase("furnace with bypass").input());
        tower.integer(FurnaceType) = furnace;
        take(tower, {Check});
        // The check may accept or reject the word. Only if it accepts must the calculation and the
        // model cope with it.
        if (tower.accepted()) take(tower, {Calculate, Initialise, Residuals, Jacobian});
    }
    WatchedTower efficient(modelCase("Murphree by component").input());
    efficient.integer(EfficiencyKind) = 2;
    take(efficient, {Check, Calculate, Initialise, Residuals});

    WatchedTower tower(plainColumn());
    // Stages count from 1, so a stage of 0 would point before the start of every stage list.
    tower.ints(FeedStage)[1] = 0;
    take(tower, {Check, Calculate, Initialise});
    EXPECT_EQ(tower.status(), BlockStatus::NotInitialised);
}

}  // namespace
}  // namespace whole_system
