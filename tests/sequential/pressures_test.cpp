// Every stage gets a pressure from a few given ones.
#include "sequential/pressures.h"

#include <gtest/gtest.h>

#include <vector>

#include "devhost/host/host.h"
#include "host/hdb.h"

namespace tower {
namespace {

// It marks gaps in the table and is replaced by the host's missing value before the call.
constexpr Real _ = 1e35;  // not given

struct Case {
    const char* what;
    std::vector<Int> stages;  // main column, one stripper, furnace
    std::vector<Real> given;
    std::vector<Real> sectionDrop, stageDrop;
    Int answer;
    std::vector<Real> expected;
};

TEST(Pressures, FollowFromTheFewThatAreGiven) {
    // In "condenser apart", the drop of 6 applies from stage 2 to stage 5. That is three steps of
    // 2, so 12 becomes 14, 16 and 18. In "inner stages", 10 and 16 are also three steps apart, and
    // the ends take the nearest known pressure.
    const Case cases[] = {
        {"top alone", {4}, {10, _, _, _}, {_}, {_}, 0, {10, 10, 10, 10}},
        {"condenser apart", {5}, {10, 12, _, _, _}, {6}, {_}, 0, {10, 12, 14, 16, 18}},
        {"drop per stage", {4}, {10, _, _, _}, {_}, {2}, 0, {10, 12, 14, 16}},
        {"second stage and drop per stage", {4}, {_, 10, _, _}, {_}, {2}, 0, {10, 10, 12, 14}},
        {"column drop wins, also over a given bottom", {4}, {10, _, _, 99}, {3}, {50}, 0, {10, 11, 12, 13}},
        {"inner stages", {6}, {_, 10, _, _, 16, _}, {_}, {_}, 0, {10, 10, 12, 14, 16, 16}},
        {"stripper with a drop only", {3, 3}, {10, 12, 14, _, _, _}, {_, 2}, {_, _}, 0, {10, 12, 14, 12, 13, 14}},
        {"no pressure", {2, 2}, {_, _, _, _}, {_, _}, {_, _}, -1, {_, _, _, _}},
        {"empty stripper before a furnace", {2, 0, 1}, {10, 10, 30}, {_, _, _}, {_, _, _}, -2, {10, 10, 30}},
        {"furnace without a pressure", {2, 1, 1}, {10, 10, _, _}, {_, _, _}, {_, _, _}, -3, {10, 10, 10, _}},
    };
    devhost::resetHost();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // PRESPROF fills the gaps in the given list itself, so it gets a copy of the case.
        auto copy = c;
        for (auto* list : {&copy.given, &copy.sectionDrop, &copy.stageDrop, &copy.expected})
            for (Real& value : *list)
                if (value == _) value = missingReal();
        const auto view = [](auto& words) { return List(words.data(), static_cast<Int>(words.size())); };
        const Int sections = static_cast<Int>(c.stages.size());
        // The stripper's vapour returns to stage 2 of the main column.
        std::vector<Int> returns = {2}, sources = {0};
        const Int answer = PRESPROF({view(copy.stages), sections, sections > 1 ? 1 : 0}, view(copy.given),
                                    {view(copy.sectionDrop), view(copy.stageDrop), view(returns)}, view(sources));
        EXPECT_EQ(answer, c.answer);
        EXPECT_EQ(copy.given, copy.expected);
        // The source becomes that stage 2 only if the stripper has stages and some pressure is
        // known. A furnace without a pressure fails later and doesn't undo it.
        EXPECT_EQ(sources[0], sections > 1 && c.stages[1] > 0 && answer != -1 ? 2 : 0);
    }
}

}  // namespace
}  // namespace tower
