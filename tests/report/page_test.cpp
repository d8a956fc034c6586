// A table that is longer than the page is divided without losing a row.
#include "report/page.h"

#include <gtest/gtest.h>

#include "devhost/host/host.h"
#include "devhost/report/report.h"

namespace tower {
namespace {

using Pieces = std::vector<std::pair<Int, Int>>;

// Lets the host count `used` lines before the table is divided, then collects the first and last
// row of each part. The reset comes first, since page length and line count are state of the host
// that an earlier case would leave behind.
Pieces cut(Int rows, const PageCut& rule, Int pageLength, Int used) {
    devhost::resetHost();
    OUTW_RPT[PageWord::LinesPerPage] = pageLength;
    needLines(used);
    Pieces pieces;
    inPieces(rows, rule, [&](Int first, Int last) { pieces.emplace_back(first, last); });
    return pieces;
}

TEST(ReportPage, CutsATableToWhatIsLeftOfThePage) {
    constexpr PageCut flows{7, 7, 7, 7};
    EXPECT_EQ(cut(13, flows, 60, 40), (Pieces{{1, 13}}));
    EXPECT_EQ(cut(14, flows, 60, 40), (Pieces{{1, 13}, {14, 14}}));
    // Nine lines are too few for another part.
    EXPECT_EQ(cut(50, flows, 60, 51), (Pieces{{1, 46}, {47, 50}}));
    // No rows still give one call, with the last row below the first. A page length of 0 gives
    // parts of one row each.
    EXPECT_EQ(cut(0, flows, 60, 58), (Pieces{{1, 0}}));
    EXPECT_EQ(cut(3, flows, 0, 0), (Pieces{{1, 1}, {2, 2}, {3, 3}}));
}

TEST(ReportPage, ScalesAndConvertsAllButTheMissingMarker) {
    devhost::resetHost();
    HDB_RPTGLB[ReportReal::ReportFactor] = 0.5;
    // -3e6 W times 0.5 is -1.50000 MW. The missing marker must not take the factor, or it would be
    // printed as a number.
    printValue("(2A4,5A4)", PhysicalType::Duty, scaled(-3e6));
    printValue("(2A4,5A4)", PhysicalType::Duty, scaled(missingReal()));
    printValue("(5A4)", PhysicalType::None, 0.25);
    EXPECT_EQ(devhost::report::lines(),
              (std::vector<std::string>{"MW              -1.50000    ", "MW         MISSING          ",
                                        "         0.250000   "}));
}

}  // namespace
}  // namespace tower
