// devhost's check of a model's pattern. All tests of the model's shape rely on it.
#include "devhost/engine/structure.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "devhost/host/host.h"
#include "host/engine/opx_structure.h"

namespace {

/// Three equations in four variables, registered out of order and with one nonzero twice.
class HostStructure : public testing::Test {
  protected:
    HostStructure() { devhost::resetHost(); }

    Int group() {
        Int status = 1, fewest;
        std::vector<Int> work(24);
        OPX_GROUP(3, 4, std::ssize(rows), rows.data(), columns.data(), groupOf.data(), groups, fewest, status,
                  starts.data(), columnWork.data(), work.data(), 24);
        return status;
    }
    Int check(const char* flags) {
        Int status = 0;
        std::string work(120, ' '), names(3 * 65, ' ');
        names.replace(130, 5, "THIRD");
        OPX_SPSCHK(4, 3, starts.data(), columnWork.data(), flags, work.data(), names.data(), status, 1, 1, 1);
        return status;
    }

    std::vector<Int> rows{3, 1, 2, 1, 2, 1, 2}, columns{1, 2, 4, 1, 2, 2, 3};
    std::vector<Int> groupOf = std::vector<Int>(4), starts = groupOf, columnWork = std::vector<Int>(6);
    Int groups = 0;
};

TEST_F(HostStructure, GroupingSortsAndKeepsNeighboursApart) {
    ASSERT_EQ(group(), 1);
    EXPECT_EQ(rows, (std::vector<Int>{1, 1, 1, 2, 2, 2, 3}));
    EXPECT_EQ(columns, (std::vector<Int>{1, 2, 2, 2, 3, 4, 1}));
    EXPECT_EQ(starts, (std::vector<Int>{1, 4, 7, 8}));
    EXPECT_EQ(groups, 3);
    for (std::size_t a = 0; a < rows.size(); ++a)
        for (std::size_t b = 0; b < rows.size(); ++b)
            EXPECT_FALSE(rows[a] == rows[b] && columns[a] != columns[b] &&
                         groupOf[columns[a] - 1] == groupOf[columns[b] - 1]);
    columns[0] = 0;
    EXPECT_NE(group(), 1);
}

TEST_F(HostStructure, CheckWantsAVariableForEachEquationAndNoMore) {
    ASSERT_EQ(group(), 1);
    EXPECT_EQ(check("BBBN"), 0);  // the first two equations must change their variables before the third gets one
    EXPECT_TRUE(devhost::structure::complaints().empty());
    EXPECT_NE(check("BBBB"), 0);
    EXPECT_NE(check("BNBB"), 0);  // square, but two equations need the first variable
    EXPECT_EQ(devhost::structure::complaints().back(), "the model can't be solved: no variable left for THIRD;");
}

TEST_F(HostStructure, CountsThatDifferRaiseTheErrorWord) {
    Int errors = 0;
    OPX_MEQNCHK("T1      ", 2, 5, 5, 6, 7, errors, 8);
    EXPECT_EQ(errors, 0);
    OPX_MEQNCHK("T1      ", 2, 4, 5, 6, 7, errors, 8);
    OPX_NZCHK("T1      ", 2, 9, 8, 6, 7, errors, 8);
    EXPECT_EQ(errors, 2);
}

}  // namespace
