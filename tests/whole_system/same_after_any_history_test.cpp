// A tower's results depend on its input and its feeds, not on the runs and requests before. Every test tower has
// to show it.
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>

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
    return towers;
}

std::string testName(const testing::TestParamInfo<ModelCase>& tested) {
    std::string name = tested.param.name;
    std::ranges::replace_if(
        name, [](unsigned char c) { return !std::isalnum(c); }, '_');
    return name;
}

class AfterAnyHistory : public testing::TestWithParam<ModelCase> {
  protected:
    AfterAnyHistory() { GetParam().answer(devhost::answers()); }

    /// Of a results-only pass, a report, and the heating curves alone. The first calculates the products again, so
    /// their last digit can differ from the run's.
    Answer results() {
        Answer all;
        for (const Call call : {Call::ResultsOnly, Call::Report, Call::Curves})
            for (const std::string& line : block.take(call)) all.push_back(nameOf(call) + (": " + line));
        return all;
    }

    WatchedTower block{GetParam().input()};
};

TEST_P(AfterAnyHistory, UnchangedRunsConverge) {
    for (int run = 1; run <= 4; ++run) {
        block.run(library());
        EXPECT_EQ(block.status(), 0) << "run " << run;
    }
}

TEST_P(AfterAnyHistory, UnusedRequestsLeaveTheResults) {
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

INSTANTIATE_TEST_SUITE_P(Towers, AfterAnyHistory, testing::ValuesIn(allTowers()), testName);

}  // namespace
}  // namespace whole_system
