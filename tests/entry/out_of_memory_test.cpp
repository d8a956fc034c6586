// Memory runs out at many different allocations of each call. The host must get a message, no exception, and all
// its resources back.
#include <gtest/gtest.h>

#include <stdexcept>
#include <utility>

#include "block/status.h"
#include "block/words/efficiencies.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "devhost/host/strict.h"
#include "devhost/summary/result_object.h"
#include "devhost/tower/equation_run.h"
#include "host/guard.h"
#include "host/report/outw.h"
#include "tests/common.h"

namespace {

using namespace tower;
using devhost::Library;
using devhost::Tower;

/// A small tower, since it runs many times, but with input for most steps.
devhost::TowerInput smallTower() {
    devhost::TowerInput t;
    t.components = {devhost::lightEnd("NC4"), devhost::petroleumFraction("PC385", 385, 0.735)};
    t.feeds = {{.id = "FEED",
                .total = 1,
                .fractions = {0.5, 0.5},
                .temperature = 350,
                .pressure = 4e5,
                .stage = 3,
                .place = devhost::FeedPlace::VapourAbove}};
    t.products = {{.id = "TOP", .stage = 1}, {.id = "BOTTOM", .stage = 4}};
    t.stages = 4;
    t.reboiler = true;
    t.pressures = {{1, 3e5}, {4, 3.2e5}};
    t.distillate = {.mole = 0.5};
    t.refluxRatio = {.mole = 2};
    t.pumparounds = {{.id = "PA", .drawStage = 3, .returnStage = 2, .flow = {.mole = 0.1}, .duty = -1e5}};
    return t;
}

TEST(Guard, TurnsAnyExceptionIntoAMessageAndAFailure) {
    devhost::messages::clear();
    int failures = 0;
    tower::guarded(
        "UD14II", [] { throw std::logic_error(std::string(100, 'x')); }, [&] { ++failures; });
    tower::guarded(
        "UD14II", [] { throw 1; }, [&] { ++failures; });
    EXPECT_EQ(failures, 2);
    EXPECT_EQ(devhost::messages::all().at(0).lines.back(), std::string(100 - 74, 'x'));
    EXPECT_EQ(devhost::messages::all().at(1).lines.back(), "UNKNOWN ERROR.");
}

/// The library must not allocate while it loads, since nothing could catch a failure.
TEST(OutOfMemory, CannotHappenWhileTheLibraryLoads) {
    constexpr Int plenty = 1000;
    devhost::answers().failingAllocation = plenty;
    const Library library(STARVED_LIBRARY);
    EXPECT_EQ(std::exchange(devhost::answers().failingAllocation, 0), plenty);
}

TEST(OutOfMemory, EndsEveryCallAsAFailure) {
    const Library library(STARVED_LIBRARY);
    const struct {
        const char* name;
        bool calculates;
        void (*before)(Tower&, const Library&);
        void (*call)(Tower&, const Library&);
    } calls[] = {
        {"input check", false, [](Tower&, const Library&) {}, [](Tower& t, const Library& l) { t.check(l); }},
        {"calculation", true,
         [](Tower& t, const Library& l) {
             t.check(l);
             t.call.options[12] = 0;  // hydraulics
             HDB_GLOBAL[Global::CostingWanted] = 1;
         },
         [](Tower& t, const Library& l) { t.calculate(l); }},
        {"results only", true,
         [](Tower& t, const Library& l) {
             t.run(l);
             HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
         },
         [](Tower& t, const Library& l) { t.calculate(l); }},
        {"hand-over", false,
         [](Tower& t, const Library& l) {
             devhost::answers().equationOption = 1;
             t.run(l);
         },
         [](Tower& t, const Library& l) { t.calculate(l); }},
        {"equation-oriented requests", false,
         [](Tower& t, const Library& l) {
             t.run(l);
             devhost::EquationRun(t, l).ask({Request::Initialise, Request::BuildAfterReset});
         },
         [](Tower& t, const Library& l) {
             devhost::EquationRun(t, l).ask({Request::Initialise, Request::BuildAfterReset, Request::Jacobian});
         }},
        {"summary", false,
         [](Tower& t, const Library& l) {
             t.run(l);
             HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Everything;
         },
         [](Tower& t, const Library& l) { t.report(l); }},
        {"residuals and copy-back", false,
         [](Tower& t, const Library& l) {
             t.run(l);
             devhost::EquationRun(t, l).initialise();
             devhost::EquationRun(t, l).residuals();
         },
         [](Tower& t, const Library& l) {
             if (devhost::EquationRun(t, l).residuals() && t.status() == 0) devhost::EquationRun(t, l).copyBack();
         }},
        {"Newton solve", true,
         [](Tower& t, const Library& l) {
             t.integer(ThermalEfficiencyType) = t.integer(ThermalStageEntries) = 1;
             t.ints(ThermalStage)[1] = 2;
             t.reals(ThermalStageEfficiency)[1] = 0.99;
             t.run(l);  // creates the blocks that remain after a build
             t.check(l);
         },
         [](Tower& t, const Library& l) { t.calculate(l); }},
        {"report", false, [](Tower& t, const Library& l) { t.run(l); },
         [](Tower& t, const Library& l) { t.report(l); }},
    };
    for (const auto& c : calls) {
        // A report repeats the same few allocations for each line, so the steps grow after every 400 allocations.
        for (Int place = 1;; place += 1 + place / 400 * 16) {
            SCOPED_TRACE(c.name + (" at allocation " + std::to_string(place)));
            Tower tower(smallTower());
            c.before(tower, library);
            const Int held = devhost::pool::heldBlocks();
            devhost::calls::clear();
            devhost::answers().failingAllocation = place;
            c.call(tower, library);
            if (devhost::answers().failingAllocation > 0) {
                EXPECT_GT(place, 1) << "nothing was allocated";
                EXPECT_TRUE(solved(tower));
                break;
            }
            ASSERT_EQ(tower.status(), BlockStatus::NotInitialised);
            ASSERT_EQ(devhost::messages::all().back().lines.back(), "NOT ENOUGH MEMORY.");
            ASSERT_EQ(devhost::strict::openBrackets(), 0);
            ASSERT_EQ(devhost::summary::resultObjects().openHandles, 0);
            ASSERT_EQ(devhost::pool::heldBlocks(), held);
            if (!c.calculates) continue;
            ASSERT_GT(devhost::calls::count("HDB_BLKEXT"), 0);
            ASSERT_FALSE(devhost::streams::calculated(tower.stream("TOP")));
            // The remains of the failed run must not affect the next one.
            HDB_GLOBAL[Global::CalculationMode] = Calculation::Full;
            tower.calculate(library);
            ASSERT_TRUE(solved(tower));
        }
    }
}

TEST(OutOfMemory, EndsHeatingCurvesAndLeavesTheColumnAsItIs) {
    const Library library(STARVED_LIBRARY);
    devhost::TowerInput input = smallTower();
    input.report.curves = {{Exchanger::Reboiler}, {Exchanger::Pumparound, 1}};
    Tower tower(input);
    tower.run(library);
    for (Int place = 1;; ++place) {
        devhost::messages::clear();
        devhost::answers().failingAllocation = place;
        tower.heatingCurves(library);
        ASSERT_TRUE(solved(tower));
        ASSERT_EQ(devhost::strict::openBrackets(), 0);
        if (devhost::answers().failingAllocation > 0) {
            EXPECT_GT(place, 1) << "nothing was allocated";
            break;
        }
        ASSERT_EQ(devhost::messages::all().at(0).lines.back(), "NOT ENOUGH MEMORY.");
    }
}

}  // namespace
