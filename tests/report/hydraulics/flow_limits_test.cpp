// The hydraulic analysis: flows next to their ideal minimum and the maximum of the trays.
#include "block/section_lists.h"
#include "devhost/host/answers.h"
#include "devhost/host/host.h"
#include "devhost/tower/crude_tower.h"
#include "report/hydraulics/reports.h"
#include "report/page.h"
#include "tests/report/printed.h"

namespace printed {
namespace {

// Chosen for the number format of five digits: 0.099999 takes an exponent, 12345.6 is rounded to
// 12346., and 123456 becomes 0.12346E+06. The third values belong to the stage that isn't shown.
const Real least[] = {0.099999, 0, 1}, actual[] = {0.5, 12345.6, 2}, most[] = {-1.5, 123456, 3};

/// Returns the analysis of a section of three stages after twenty others, numbered from the bottom. Two are shown.
Lines analysis(bool minimum, bool vapourMaximum, bool liquidMaximum, Int pageLength = 200, Int used = 0) {
    // Starts from a fresh host, so that pages and lines of an earlier call don't count.
    resetHost();
    report::useUnits(report::UnitSet::SI);
    OUTW_RPT[PageWord::LinesPerPage] = pageLength;
    // Uses up lines first, to start the analysis further down the page.
    if (used > 0) needLines(used);
    const HydraulicAnalysis::Limits flows{least, actual, most};
    // The section starts at stage 21, has 3 stages and counts downwards: stage 21 is printed as 3
    // and stage 22 as 2.
    TRGWRP({2, 3, {flows, flows, flows}, {flows, flows, flows}, false, minimum, vapourMaximum, liquidMaximum},
           {21, 3, -1, {21, 22}}, true);
    return report::lines();
}

TEST(FlowLimits, ShowTheColumnsThatAreKnown) {
    // Without a minimum or maximum there is nothing to compare the flows with, and not even a
    // heading is printed.
    EXPECT_EQ(analysis(false, false, false), Lines{});
    const Lines lines = analysis(true, true, false);
    EXPECT_EQ(Lines(lines.begin() + 1, lines.begin() + 25),
              (Lines{"",
                     "",
                     "",
                     "",
                     "    ***** COLUMN TARGETING RESULTS *****",
                     "",
                     "",
                     "      *** HYDRAULIC ANALYSIS ***",
                     "",
                     "          *** MOLE BASIS ***",
                     "",
                     " STAGE                    VAPOR TO",
                     "        IDEAL MINIMUM        ACTUAL        HYDRAULIC MAXIMUM",
                     "         KMOL/SEC            KMOL/SEC          KMOL/SEC        ",
                     "    3  0.99999E-01        0.50000            -1.5000    ",
                     "    2   0.0000             12346.            0.12346E+06",
                     "",
                     "          *** MOLE BASIS ***",
                     "",
                     " STAGE          LIQUID FROM",
                     "        IDEAL MINIMUM        ACTUAL",
                     "         KMOL/SEC            KMOL/SEC        ",
                     "    3  0.99999E-01        0.50000    ",
                     "    2   0.0000             12346.    "}));
    // With just the maximum of the liquid known, the vapour table and the column of the minimum
    // are left out.
    EXPECT_EQ(words(between(analysis(false, false, true), "BASIS", "MASS")),
              words({"*** MOLE BASIS ***", "STAGE LIQUID FROM", "ACTUAL HYDRAULIC MAXIMUM", "KMOL/SEC KMOL/SEC ",
                     "3 0.50000 -1.5000 ", "2 12346. 0.12346E+06"}));
}

// On a page of 61 lines, 29 used lines leave the analysis on the same page, and 30 move it to the
// next. linesUsed refers to the analysis just made, so each pair of checks must stay in order.
TEST(FlowLimits, TakeANewPageWhenHalfIsUsed) {
    EXPECT_EQ(linesWith(analysis(false, true, false, 61, 29), report::pageMark).size(), 1u);
    EXPECT_EQ(linesUsed(), 29 + 10 + 2 * (2 + 2));
    EXPECT_EQ(linesWith(analysis(false, true, false, 61, 30), report::pageMark).size(), 2u);
    EXPECT_EQ(linesUsed(), 8 + 2 * (2 + 2));
}

TEST(FlowLimits, EndOnTheShortestPage) {
    // A page of 5 lines has no room for a table. The headings of the 4 tables are repeated for
    // both stages, which gives 8, and the output still ends.
    EXPECT_EQ(linesWith(analysis(true, false, false, 5), "BASIS").size(), 4u * 2);
}

TEST(FlowLimits, OfARatedStripperAreItsFlowsOverItsApproachToFlood) {
    TowerInput t = crudeTower("hydraulics");
    t.report.allStages = true;
    Reported tower(t);
    const Real approach = tower.reals(static_cast<RealList>(strippersWord(TrayRatingApproach)))[1];
    const Lines lines = reportOf(tower);
    // The other stripper is only sized, and the main column's condenser has no trays.
    int tables = 0;
    // The first stage stands two lines below the heading. Its actual flow starts at character 26
    // and its maximum at 45, and their quotient must be the approach to flood.
    for (auto line = lines.begin(); line != lines.end(); ++line) {
        if (!holds(*line, "HYDRAULIC MAXIMUM")) continue;
        ++tables;
        const std::string& top = line[2];
        EXPECT_NEAR(std::stod(top.substr(26)) / std::stod(top.substr(45)), approach, 1e-4) << line[-1] << line[1];
    }
    // Without this count the loop would also pass if no table were found.
    EXPECT_EQ(tables, 6);

    // When the targeting fails, the tables disappear but the heading of the results remains.
    answers().targetingError = -39;
    EXPECT_EQ(linesWith(reportOf(tower), "IDEAL MINIMUM"), Lines{});
    EXPECT_EQ(linesWith(report::lines(), "COLUMN TARGETING RESULTS").size(), 1u);
}

}  // namespace
}  // namespace printed
