// The evaluation in passes, tested with simple rows: plans, collected derivatives, and the messages about a short
// workspace.
#include "eo/derivatives/passes.h"

#include <gtest/gtest.h>

#include <numeric>
#include <stdexcept>
#include <string>
#include <vector>

#include "devhost/host/answers.h"
#include "devhost/host/host.h"
#include "devhost/host/output_units.h"

namespace tower {
namespace {

// Checks how column groups are spread over passes and that the derivatives collected from them are
// complete. A plan is tested on its own first; the fixture then sends a chain of simple rows
// through differentiate, which calls the evaluation once for each pass and stores the entries of
// that pass's groups. The rows have derivatives known in closed form, so correct, missing and
// untouched entries can be told apart. Status, message level and the devhost answers are set
// before a run and decide whether it goes on and what it prints.
TEST(Passes, AreAsFewAsLimitAndWorkspaceAllow) {
    constexpr Int perDirection = 10, ample = 100000;
    const struct {
        // The width is the number of groups in a pass. A workspace of 119 words holds 11
        // directions of 10 words, so 12 groups take two passes, evened out to 6. With 301 groups
        // at a limit of 100 the width stays 100 and the fourth pass holds one group. A limit of
        // 1000 still splits 150 groups, so the limit and the workspace aren't the only bounds.
        // With 9 words not even one direction fits, and the plan is empty.
        Int groups, limit, workspace, width, passes;
    } cases[] = {
        {7, 100, ample, 7, 1},     {12, 4, ample, 4, 3},      {10, 3, ample, 3, 4},  {5, 1, ample, 1, 5},
        {301, 100, ample, 100, 4}, {150, 1000, ample, 75, 2}, {4, -1, ample, 1, 4},  {12, 100, 119, 6, 2},
        {12, 100, 10, 1, 12},      {12, 100, 9, 0, 0},        {0, 100, ample, 0, 0},
    };
    for (const auto& c : cases) {
        const PassPlan plan = planPasses(c.groups, c.limit, perDirection, c.workspace);
        EXPECT_EQ(std::pair(plan.width, plan.passes), std::pair(c.width, c.passes))
            << c.groups << " groups, limit " << c.limit << ", workspace " << c.workspace;
    }
}

/// The exported routines turn the exception into a failed request.
TEST(Passes, RefuseMoreDirectionsThanANumberHolds) {
    const auto start = [](Int directions) {
        Pass pass{};
        pass.directions = directions;
        // Constructing the context is what checks the number of directions; no row has to be
        // evaluated.
        const Forward context(pass);
    };
    start(maxDirections);
    // Capturing starts after the accepted call, so the expected text belongs to the refusal alone.
    testing::internal::CaptureStdout();
    EXPECT_THROW(start(maxDirections + 1), std::length_error);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), " Parameter g_p_ is greater than g_pmax_\n");
}

/// Row i is x(i) * x(i + 1) - x(i + 1) / x(i). Every variable is a separate group.
class ChainOfRows : public testing::Test {
  protected:
    // A direction takes one word for each variable and each row, 301 + 300 = 601. The figures in
    // the expected messages are multiples of this.
    static constexpr Int variables = 301, rows = variables - 1, unit = 9, perDirection = variables + rows;
    // No derivative of these rows is negative, so this value can't be mistaken for a written
    // entry.
    static constexpr Real untouched = -7;

    // The host is reset for each test, so answers set by an earlier one don't carry over. Variable
    // i has the value i and group i. Row i owns entries 2i - 1 and 2i, and the last start, 601,
    // closes row 300.
    ChainOfRows() {
        devhost::resetHost();
        std::iota(x.begin(), x.end(), 1.0);
        std::iota(groupOf.begin(), groupOf.end(), 1);
        for (Int i = 1; i <= rows; ++i) {
            columns.insert(columns.end(), {i, i + 1});
            starts.push_back(2 * i + 1);
        }
    }

    // The workspace is filled with 1e30 so that reading a word before it is set spoils the
    // derivatives visibly. Passes count from 1, so a failing pass of 0 means that none fails.
    void run(Int workspaceWords, Int failingPass = 0) {
        std::vector<Real> workspace(workspaceWords, 1e30), residuals(rows);
        const SparseJacobian jacobian{list(x),       list(residuals), list(values),  list(starts),
                                      list(columns), variables,       list(groupOf), list(workspace)};
        const RowRun all{.variablesBefore = 0,
                         .variables = variables,
                         .rowsBefore = 0,
                         .rows = rows,
                         .nonzerosBefore = 0,
                         .level = level};
        Int pass = 0;
        const auto evaluate = [&](const Forward& e) {
            for (Int i = 1; i <= rows; ++i) {
                const auto product = e.number(e.x(i) * e.x(i + 1));
                e.row(i, product - e.x(i + 1) / e.x(i));
            }
            // The status rises after the rows of the pass are evaluated, as with a model that
            // finds its failure late.
            if (++pass == failingPass) ++status;
        };
        differentiate(jacobian, all, evaluate, "T-101   ", unit, status);
    }

    /// Expects correct entries in the columns up to `last`, and unchanged ones after it.
    void expectColumns(Int last) {
        // With a = x(i) and b = x(i + 1), the entry in column i is b + b / a², and the one in
        // column i + 1 is a - 1 / a. Row 2 has 3.75 and 1.5. If `last` is 100, row 100 has its
        // first entry written and its second untouched, hence the different comparisons.
        for (Int i = 1; i <= rows; ++i) {
            const auto a = static_cast<Real>(i), b = a + 1;
            EXPECT_DOUBLE_EQ(list(values)[2 * i - 1], i <= last ? b + b / (a * a) : untouched) << i;
            EXPECT_DOUBLE_EQ(list(values)[2 * i], i < last ? a - 1 / a : untouched) << i;
        }
    }

    template <class T>
    static List<T> list(std::vector<T>& words) {
        return {words.data(), static_cast<Int>(words.size())};
    }

    // The sizes must be set here, since the constructor's body fills x and groupOf in place. The
    // views made by `list` don't own these words, so the vectors must not grow during a run.
    std::vector<Real> x = std::vector<Real>(variables), values = std::vector<Real>(2 * rows, untouched);
    std::vector<Int> groupOf = std::vector<Int>(variables), columns, starts{1};
    Int status = 0, level = 1;
};

TEST_F(ChainOfRows, TakesMoreGroupsThanThreeFullPassesHold) {
    devhost::answers().groupsInOnePass = 100;
    run(100 * perDirection);
    EXPECT_EQ(status, 0);
    expectColumns(variables);
    // Four passes come from the host's limit here, not from the workspace, so nothing is printed.
    EXPECT_TRUE(devhost::unitLines(unit).empty());
}

TEST_F(ChainOfRows, KeepsEarlierPassesWhenOneFails) {
    devhost::answers().groupsInOnePass = 100;
    run(100 * perDirection, 2);
    // The first pass holds groups 1 to 100. Its entries stay, and the failed second pass stores
    // none.
    expectColumns(100);
}

TEST_F(ChainOfRows, TellsOfExtraPassesInTheFirstIterationOnly) {
    devhost::answers().groupsInOnePass = 100;
    // Each of the first two runs lacks one condition for the message: first the iteration, then
    // the level. Only the third has both.
    devhost::answers().iteration = 2;
    run(50 * perDirection);
    devhost::answers().iteration = 1;
    level = 0;
    run(50 * perDirection);
    EXPECT_TRUE(devhost::unitLines(unit).empty());
    level = 1;
    run(50 * perDirection);
    expectColumns(variables);
    // The workspace holds 50 directions, 50 * 601 = 30050, and 301 groups then need 7 passes. The
    // minimum is the least that keeps to 7: 43 directions, 43 * 601 = 25843. The optimum holds the
    // host's 100.
    EXPECT_EQ(devhost::unitLines(unit), (std::vector<std::string>{
                                            "",
                                            "     +------------------ INFORMATION -------------------+",
                                            "      In model \"T-101\".",
                                            "",
                                            "       7 calls are required to calculate analytical",
                                            "      derivatives because of limited work space.",
                                            "               Available:      30050",
                                            "                 Minimum:      25843",
                                            "                 Optimum:      60100",
                                            "",
                                            "     +--------------------------------------------------+",
                                            "",
                                        }));
}

TEST_F(ChainOfRows, RefusesAWorkspaceWithoutRoomForOneDirection) {
    devhost::answers().groupsInOnePass = 100;
    // One word short of a single direction, so the plan has no pass: the status rises, and no
    // entry is written.
    run(perDirection - 1);
    EXPECT_EQ(status, 1);
    expectColumns(0);
    EXPECT_EQ(devhost::unitLines(unit), (std::vector<std::string>{
                                            "",
                                            "     +---------------------- ERROR ---------------------+",
                                            "      Error in model \"T-101\".",
                                            "",
                                            "      The analytical derivative workspace is too small.",
                                            "               Available:        600",
                                            "                 Minimum:        601",
                                            "                 Optimum:      60100",
                                            "",
                                            "     +--------------------------------------------------+",
                                        }));
}

}  // namespace
}  // namespace tower
