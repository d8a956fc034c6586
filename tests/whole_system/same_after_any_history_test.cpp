// A tower's results depend on its input and its feeds, not on earlier runs and requests. This is checked for many
// towers.
#include <gtest/gtest.h>

#include <algorithm>

#include "devhost/host/streams.h"
#include "devhost/tower/simultaneous.h"
#include "tests/common.h"
#include "tests/eo/transfer/cases.h"
#include "tests/whole_system/watched_tower.h"
#include "tests/whole_tower/data_sheets.h"

namespace whole_system {
namespace {

using namespace tower::test;

/// Each tower of the model's, the transfer's and the data sheets' tests, once.
std::vector<ModelCase> allTowers() {
    std::vector<ModelCase> towers;
    const auto add = [&](const ModelCase& c) {
        if (std::ranges::find(towers, c.name, &ModelCase::name) == towers.end()) towers.push_back(c);
    };
    for (const ModelCase& c : transferCases()) add(c);
    for (const whole_tower::DataSheet& sheet : whole_tower::dataSheets())
        add({sheet.name, sheet.tower, sheet.change});
    // The efficiencies of these two are reached in several steps.
    add({"half a thermal efficiency", steamColumn, [](devhost::TowerInput& t) {
             addStripper(t);
             t.thermalEfficiencies = {{2, 7, 0.5}, {1, 2, 0.5, 1}};
             t.homotopySteps = 4;
         }});
    add({"example with poor trays", devhost::defaultCrudeTower, [](devhost::TowerInput& t) {
             t.thermalEfficiencies = {{8, 10, 0.3}, {15, 17, 0.3}, {1, 3, 0.3, 2}};
             t.homotopySteps = 3;
         }});
    return towers;
}

class AfterAnyHistory : public testing::TestWithParam<ModelCase> {
  protected:
    AfterAnyHistory() { GetParam().answer(devhost::answers()); }

    /// Returns the results of a results-only pass, a report, and the heating curves alone. The first calculates
    /// the products again, so their last digit can differ from the run's.
    Answer results() {
        Answer all;
        for (const Call call : {Call::ResultsOnly, Call::Report, Call::Curves})
            for (const std::string& line : block.take(call)) all.push_back(nameOf(call) + (": " + line));
        return all;
    }

    /// Multiplies the entered feeds and calculates one pass without an input check, as in a recycle loop.
    void calculateWithFeeds(Real times) {
        for (const devhost::Feed& feed : block.input().feeds) {
            const Int stream = block.stream(feed.id);
            devhost::streams::Material now = devhost::streams::read(stream);
            if (now.total == 0) continue;
            for (Real& flow : now.flows) flow *= times * feed.total / now.total;
            devhost::streams::setFlows(stream, now.flows, feed.temperature, feed.pressure);
        }
        block.Tower::calculate(library());
    }

    WatchedTower block{GetParam().input()};
};

TEST_P(AfterAnyHistory, UnchangedRunsConverge) {
    for (int run = 1; run <= 4; ++run) {
        block.run(library());
        EXPECT_TRUE(solved(block)) << "run " << run;
    }
}

TEST_P(AfterAnyHistory, RequestsWithoutCopyBackKeepTheResults) {
    block.run(library());
    const Answer before = results();
    for (const Call request : {Call::Initialise, Call::Configure}) {
        block.take(request);
        const Answer after = results();
        ASSERT_EQ(after.size(), before.size()) << nameOf(request);
        const auto [is, was] = std::ranges::mismatch(after, before);
        if (is != after.end()) ADD_FAILURE() << nameOf(request) << "\n" << *is << "\ninstead of\n" << *was;
    }
}

TEST_P(AfterAnyHistory, AFailedPassDoesNotSpoilTheNext) {
    block.run(library());
    ASSERT_TRUE(solved(block));
    const devhost::Outlets first(block);
    for (const Real times : {0.5, 0.6, 3.0}) {
        calculateWithFeeds(times);
        const Int status = block.status();
        if (status == 0) continue;
        SCOPED_TRACE(testing::Message() << "after status " << status << " with " << times << " times the feeds");
        calculateWithFeeds(1);
        EXPECT_TRUE(solved(block));
        EXPECT_LT(devhost::Outlets(block).differenceTo(first), 1e-5);
    }
}

INSTANTIATE_TEST_SUITE_P(Towers, AfterAnyHistory, testing::ValuesIn(allTowers()), testName);

}  // namespace
}  // namespace whole_system
