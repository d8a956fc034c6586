// Reports on trays and packings, from data sheet to page.
#include <cmath>
#include <cstdlib>
#include <sstream>
#include <tuple>

#include "block/packings.h"
#include "block/sized_section.h"
#include "block/words/costing.h"
#include "block/words/hydraulic_loads.h"
#include "block/words/results.h"
#include "block/words/sizing_results.h"
#include "block/words/strippers.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/tower/crude_tower.h"
#include "host/hydraulics/szr.h"
#include "report/hydraulics/reports.h"
#include "report/page.h"
#include "tests/common.h"
#include "tests/report/printed.h"

namespace printed {
namespace {

// Only the sections differ from the small tower. The lists given here replace its own, so an
// omitted list of packings leaves none.
TowerInput with(std::vector<TraySection> trays, std::vector<PackedSection> packings = {}) {
    TowerInput t = smallCrudeTower();
    t.trays = std::move(trays);
    t.packings = std::move(packings);
    return t;
}

// These two have a diameter, so they are rated. The same sections without one would be sized and
// would appear in other lists.
const TraySection sieves{.from = 2, .to = 3, .diameter = 3};
const PackedSection rings{.from = 5, .to = 6, .type = 15, .height = 1.2, .diameter = 3};

/// Returns the three reports alone. `used` lines of the page are already filled.
Lines sectionsOf(Tower& tower, Int used = 0) {
    // The order matters. The messages are cleared so that only those of the writers remain, and
    // the calls are cleared after needLines(), whose request would otherwise be counted with
    // theirs.
    report::clear();
    messages::clear();
    needLines(used);
    calls::clear();
    // Packings come before sized trays and these before rated trays. Tests that compare the order
    // of messages or of page requests rely on this.
    for (const auto write : {PCKWRP, TSZWRP, TRTWRP}) write(tower.view());
    Lines lines(report::lines().begin() + 1, report::lines().end());
    // For a blank line find_last_not_of() returns npos, and npos + 1 wraps to 0, so the whole line
    // is erased.
    for (std::string& line : lines) line.erase(line.find_last_not_of(' ') + 1);
    return lines;
}

TEST(SectionReports, AreAsStored) {
    TowerInput t = smallCrudeTower();
    for (const int stripper : {0, 1}) {
        // The sections cover stages 2 and 3 in the column but stages 1 and 2 in the stripper.
        const int from = 2 - stripper, to = from + 1;
        // Without a diameter this section is sized. The two that follow have one and are rated, so
        // both tray reports have an entry for the column and one for the stripper.
        t.trays.push_back(
            {.stripper = stripper, .from = from, .to = to, .type = stripper + 1, .passes = stripper + 1});
        // Four passes with three different values in each list show which value goes to which
        // panel.
        t.trays.push_back({.stripper = stripper,
                           .from = from,
                           .to = from,
                           .type = TrayType::BubbleCaps,
                           .passes = 4,
                           .diameter = 4,
                           .weirHeights = {0.05, 0.055, 0.06},
                           .topWidths = {0.2, 0.25, 0.3},
                           .bottomWidths = {0.15, 0.2, 0.25},
                           .capsOrValves = {10, 11, 12}});
        // Three passes use the off-centre layout. The column gives two valve numbers and the
        // stripper none, so a partly filled and an empty list are both printed.
        t.trays.push_back({.stripper = stripper,
                           .from = to,
                           .to = to,
                           .type = TrayType::Ballast,
                           .passes = 3,
                           .diameter = 3,
                           .clearances = {0.03},
                           .capsOrValves = stripper ? std::vector<Int>{} : std::vector<Int>{100, 110},
                           .valveMaterial = 2,
                           .valveThickness = 0.0015});
        t.packings.push_back({.stripper = stripper,
                              .from = from,
                              .to = to,
                              .type = stripper ? 504 : 15,
                              .diameter = 2,
                              .hetp = 0.5,
                              .vendor = stripper ? 8 : 4,
                              .size = stripper ? 614 : 114});
    }
    // This is the only packing without a diameter, hence the single group of sized packings in the
    // requests below.
    t.packings.push_back({.from = 5, .to = 6, .type = 802, .height = 1.5, .vendor = 9});
    Reported tower(t);
    // Without ids the strippers are named by their number, as in STRIPPER-1.
    tower.integer(StrippersHaveIds) = 0;
    // The expected report is included at compile time, so a change to it takes effect only after a
    // rebuild.
    expectAsStored(sectionsOf(tower), "hydraulics/sections.report",
#include "sections.report"
    );

    // The lines that each group requests. A title that starts a new page is negative.
    std::vector<Real> room;
    // The first argument is the number of lines and the second tells whether a new page is wanted.
    // sectionsOf() has emptied the log, so it holds only requests of the three writers.
    for (const auto& [name, arguments] : calls::all())
        if (name == "OUTW_RPTHDR") room.push_back(arguments[1] != 0 ? -arguments[0] : arguments[0]);
    EXPECT_EQ(room, (std::vector<Real>{29,  11, 10,                                     // packing
                                       -24, 15, 10, 21, 15, 10,                         //
                                       -24, 6,  9,  20, 6,  9,                          // sized trays
                                       -18, 13, 9,  12, 16, 14, 14, 13, 11, 8, 16, 15,  // rated trays
                                       14,  13, 9,  12, 16, 14, 14, 13, 11, 8, 16, 15}));
}

// devhost uses the library's names of the words, and its panels are all alike. Here each list contains its own
// number, and the page must show the numbers in this order.
TEST(SectionReports, ShowEachListInItsPlace) {
    using Words = std::vector<Int>;
    // The numbers of a row are the words themselves, in the order in which the page shows their
    // values. A word that is printed twice, such as 677, stands here twice. The first group has
    // one value per section, the second one per stage.
    const struct {
        const SectionList* lists;
        std::vector<TraySection> trays;
        std::vector<PackedSection> packings;
        Words ofSection, byStage;
    } reports[] = {
        {packingsSized,
         {},
         {{.type = 15, .height = 7}},
         {554,  553,  557, 564, 565, 558, 559, 609, 1411, 1412, 1413,
          1414, 1415, 556, 555, 606, 607, 612, 608, 1410, 2239},
         {625, 626, 627, 1419, 1420}},
        {packingsRated,
         {},
         {{.type = 15, .height = 7, .diameter = 3}},
         {586, 585, 590, 591, 617, 1425, 1426, 1427, 1428, 1429, 588, 587, 590, 615, 620, 616, 1424, 2250},
         {631, 632, 633, 1433, 1434}},
        {traysSized,
         {{}},
         {},
         {645, 642, 641, 643, 644, 654, 640, 710, 723, 714, 717, 2283, 2284, 2285, 2286, 2287, 2288, 2289, 2290},
         {738, 739, 740}},
        {traysRated,
         {{.passes = 4, .diameter = 4}},
         {},
         {670, 669, 700, 668, 667, 810, 706, 692, 691, 671, 672, 675, 676, 678, 679, 681, 682,
          684, 685, 673, 674, 677, 677, 680, 683, 686, 686, 729, 731, 732, 733, 812, 730, 2325},
         {746, 748, 749, 750, 751, 747, 757, 759, 760, 761, 762, 758,
          789, 791, 792, 793, 794, 790, 800, 802, 803, 804, 805, 801}},
        {traysRated,
         {{.passes = 3, .diameter = 4}},
         {},  // the off-centre downcomer replaces the centre one
         {671, 675, 678, 681, 684, 672, 673, 677, 677, 680, 683, 686, 686},
         {}},
    };
    for (const auto& r : reports) {
        // Index 0 of the lists is the column and 1 the strippers. The expected numbers are those
        // of the column in both cases, so SizedSection has to find the stripper's list for the
        // same word.
        for (const int stripper : {0, 1}) {
            TowerInput t = with(r.trays, r.packings);
            for (auto& part : t.trays) {
                part.stripper = stripper;
                // A section of one stage gives one row of stage values, which is the entry 2
                // filled below.
                part.from = part.to = 2;
            }
            for (auto& part : t.packings) {
                part.stripper = stripper;
                part.from = part.to = 2;
            }
            Reported tower(t);
            // The marks must reach the page unconverted, or they could not be recognised by their
            // value.
            report::useUnits(report::UnitSet::SI);
            const SizedSection section(tower.view(), r.lists[stripper], 1);
            // Each value is its own word: the entry of list 670 becomes 670.0. If the report took
            // a value from another list, another number would appear in its place.
            for (const Int word : r.ofSection) section.real(static_cast<RealList>(word)) = static_cast<Real>(word);
            for (const Int word : r.byStage)
                section.profile(static_cast<RealList>(word))[2] = static_cast<Real>(word);
            Words expected = r.ofSection, shown;
            expected.insert(expected.end(), r.byStage.begin(), r.byStage.end());
            std::istringstream page(words(sectionsOf(tower)));
            for (std::string text; page >> text;) {
                // atof() gives 0 for a label, and 0 is not among the expected numbers, so labels
                // drop out and only the marks remain, in the order of the page.
                const Real value = std::atof(text.c_str());
                if (std::ranges::count(expected, value) > 0) shown.push_back(static_cast<Int>(value));
            }
            EXPECT_EQ(shown, expected) << r.lists[stripper].sentence;
        }
    }
}

TEST(SectionReports, ShowEachStripperItsOwnLoads) {
    TowerInput t = defaultCrudeTower();
    // The second stripper comes first, so a report that took the entry's number for the stripper's
    // number would show the wrong loads.
    t.trays = {{.stripper = 2, .from = 2, .to = 2, .diameter = 2},
               {.stripper = 1, .from = 2, .to = 2, .diameter = 2}};
    Reported tower(t);
    const Lines lines = sectionsOf(tower);
    const Lines shown = linesWith(lines, "    DC VELOCITY");
    ASSERT_EQ(shown.size(), 2u);
    for (std::size_t entry = 0; entry < 2; ++entry) {
        // The stages of the strippers follow the 28 of the column, and the first stripper has 4.
        // Entry 0 is therefore at 28 + 4 + 2 = 34 and entry 1 at 28 + 2 = 30.
        const Int stage = 28 + (entry == 0 ? 4 : 0) + 2;
        Real volume = 0;
        // The volume flow is the sum over the components of molar flow times fraction times molar
        // mass over density. The fractions lie component by component, 36 stages apart.
        for (std::size_t c = 0; c < t.components.size(); ++c)
            volume += tower.reals(StageLiquid)[stage] *
                      tower.reals(LiquidFraction)[stage + 36 * static_cast<Int>(c)] * t.components[c].molarMass /
                      (waterDensity * t.components[c].gravity);
        // A diameter of 2 gives an area of pi, and the downcomer takes a tenth of it.
        const Real velocity = volume / (0.1 * 3.14159265);
        // The same velocity is printed twice, in the summary and in the row of stage 2. Both are
        // cut out by column, so a change of the layout moves the offsets 53 and 20.
        EXPECT_NEAR(std::stod(shown[entry].substr(53)), velocity, 1e-5);
        EXPECT_NEAR(std::stod(linesWith(lines, "        2    0.").at(entry).substr(20)), velocity, 1e-5);
    }
}

TEST(SectionReports, RatedAtTheirSizeTheTraysReachTheApproachAskedFor) {
    TowerInput t = defaultCrudeTower();
    // No diameter is given, so the section is sized for an approach of 0.72. Foaming and peak
    // factor differ from 1 so that sizing and rating must both apply them in the same way.
    t.trays = {{.from = 2, .to = 23, .passes = 2, .floodApproach = 0.72, .foaming = 0.9, .peakFactor = 1.1}};
    Tower sized(t);
    sized.integer(SizingSections) = sized.integer(CostedCondenser) = 1;
    sized.integer(SizingSectionKind) = 4;
    sized.integer(SizingSectionId) = 1;
    // The costing switches are set before the run, because the test also compares the diameter
    // handed to costing.
    HDB_GLOBAL[Global::CostingWanted] = 1;
    sized.run(library());
    const Real diameter = sized.reals(TraySizingDiameter)[1];
    const Int widest = sized.ints(TraySizingWidestStage)[1];
    // Stop here if sizing gave no sensible diameter, since the rating below would be meaningless.
    ASSERT_GT(diameter, 5);
    EXPECT_EQ(sized.call.results[17], diameter) << "costing";

    // With a diameter the same input is rated. The stage that needed the widest tray must be the
    // one nearest to flooding, and its approach must come back as 0.72.
    t.trays[0].diameter = diameter;
    const Reported rated(t);
    EXPECT_NEAR(rated.reals(TrayRatingApproach)[1], 0.72, 1e-9);
    EXPECT_EQ(rated.ints(TrayRatingFloodPlace)[1], widest);
}

TEST(SectionReports, TellWhatSizingHasMet) {
    // Each error has its own status and its own message from UDL14R.
    const struct {
        SizingError error;
        Int status, message;
    } cases[] = {{SizingError::VapourDensity, -16, 1},
                 {SizingError::CorrelationLimit, -17, 2},
                 {SizingError::SizingFailed, -18, 3}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.status);
        Tower tower(with({sieves}));
        // The answer is set after the tower is built and before the run that reads it.
        answers().sizingError = static_cast<Int>(c.error);
        tower.run(library());
        EXPECT_EQ(tower.status(), c.status);
        // Only a failure of the vapour density leaves out the results. The other two errors still
        // give a rating report.
        const bool skipped = c.error == SizingError::VapourDensity;
        if (skipped) {
            EXPECT_EQ(linesWith(reportOf(tower), "RESULTS"), Lines{});
            // In this case the first run gives a status but no message. Message 1 comes only with
            // the second calculation, which also replaces the status, and is checked at the end.
            EXPECT_EQ(messageNumbers("UDL14R"), std::vector<Int>{});
            answers().solverCode = -3;
            tower.calculate(library());
            ASSERT_NE(tower.status(), c.status);
        }
        EXPECT_EQ(linesWith(reportOf(tower), "TRAY RATING CALCULATIONS").empty(), skipped);
        EXPECT_EQ(messageNumbers("UDL14R"), std::vector<Int>{c.message});
    }
}

// With pressure updating, the host's column solver sizes and rates the sections, and the library then requests
// their errors.
TEST(SectionReports, ShowWhatTheSolverHasRated) {
    // The sieves and the rings update the pressure, the stripper's trays are only rated, and the
    // third section has no diameter and is sized.
    TowerInput t =
        with({sieves, {.stripper = 1, .from = 1, .to = 2, .diameter = 1}, {.from = 4, .to = 8}}, {rings});
    t.trays[0].updatesPressure = t.packings[0].updatesPressure = true;
    Reported inSolver(t);
    // The solver has already rated the sections, so the library must not rate them a second time.
    EXPECT_EQ(calls::count("SZR_SZRATP"), 0);
    const Lines rated = between(sectionsOf(inSolver), "RATING RESULTS", "no end");

    // The solver finds the lists of the loads by their names, CU_HPMCAL by the order of its arguments.
    const auto loads = [](const Tower& tower) {
        std::vector<Real> values;
        for (const auto& [first, lists, entry] :
             {std::tuple{StageHydraulics, 13, 6}, {ExtendedHydraulics, 13, 6}, {FeedHydraulics, 15, 1}})
            for (Int k = 0; k < lists; ++k) values.push_back(tower.reals(static_cast<RealList>(first + k))[entry]);
        return values;
    };
    const std::vector<Real> byName = loads(inSolver);

    // If these pressures are given, the same tower is rated after the solve.
    t.trays[0].updatesPressure = t.packings[0].updatesPressure = false;
    // The pressures the solver reached become input for every stage of the column. Otherwise the
    // second tower would have other conditions and the two ratings could not agree.
    t.pressures.clear();
    for (int i = 1; i <= t.stages; ++i) t.pressures.push_back({i, inSolver.reals(StagePressure)[i]});
    Reported afterwards(t);
    EXPECT_EQ(between(sectionsOf(afterwards), "RATING RESULTS", "no end"), rated);
    const std::vector<Real> byPlace = loads(afterwards);
    // The tolerance is relative to each value, because the loads differ in unit and size.
    for (std::size_t k = 0; k < byName.size(); ++k) EXPECT_NEAR(byPlace[k], byName[k], 1e-6 * byName[k]) << k;
}

TEST(SectionReports, TheDropsOfUpdatingSectionsAreThoseOfTheColumn) {
    // Sieves on stages 2 and 3 and rings on 5 and 6 will update the pressure. The tray on stage 4
    // between them does not, so it must keep the drop of the input.
    const TowerInput given = with({sieves, {.from = 4, .to = 4, .diameter = 3}}, {rings});
    const auto pressuresOf = [](const Tower& tower) {
        // The unused first element makes the index equal to the stage number.
        std::vector<Real> byStage(1);
        for (Int i = 1; i <= 9; ++i) byStage.push_back(tower.reals(StagePressure)[i]);  // 9: the stripper's top
        return byStage;
    };
    const std::vector<Real> before = pressuresOf(Reported(given));
    // With 1 the pressure at the top of the column is kept, with 2 that at the bottom, stage 8.
    for (const Int kept : {1, 2}) {
        TowerInput t = given;
        t.trays[0].updatesPressure = t.packings[0].updatesPressure = true;
        Tower tower(t);
        tower.integer(PressureKept) = kept;
        tower.run(library());
        ASSERT_TRUE(solved(tower));
        const std::vector<Real> P = pressuresOf(tower);
        // The drop of a section runs from its first stage to the stage below its last: stages 2
        // and 3 account for P[4] - P[2].
        EXPECT_NEAR(P[4] - P[2], tower.reals(TrayRatingDrop)[1], 1e-3);
        EXPECT_NEAR(P[7] - P[5], tower.reals(ratedPacking.drop)[1], 1e-3);
        EXPECT_NEAR(P[5] - P[4], before[5] - before[4], 1e-3);
        // The kept end does not move, so the new drops shift the pressures of the other stages.
        EXPECT_NEAR(P[kept == 1 ? 1 : 8], before[kept == 1 ? 1 : 8], 1e-3);
        // The stripper has no pressure of its own to keep. Its top follows the stage to which its
        // vapour returns.
        EXPECT_NEAR(P[9], P[t.strippers[0].returnStage], 1e-3);
    }
}

TEST(SectionReports, TraysThatTakeMoreThanTheBottomPressureLeaveNoProfile) {
    // Six stages of trays only 0.5 wide give a very large drop. With the bottom pressure kept, it
    // has to be subtracted going up, and more is needed than there is.
    Tower tower(with({{.from = 2, .to = 7, .diameter = 0.5, .updatesPressure = true}}));
    tower.integer(PressureKept) = 2;
    tower.run(library());
    EXPECT_EQ(tower.status(), -13);
    EXPECT_EQ(messageNumbers("UD14II"), std::vector<Int>{19});
}

TEST(SectionReports, WhatWentWrongInASectionEndsUpInTheStatus) {
    constexpr Int limit = static_cast<Int>(SizingError::CorrelationLimit);
    // Zero in each field means that nothing went wrong, so a case names only what it changes.
    struct Met {
        Int sizingError = 0, sizingCode = 0, sectionInError = 0, sectionOffItsDrop = 0;
    };
    // The code of the sizing comes before its error: a correlation limit alone gives -17, but
    // together with code -1 it gives -11. A section in error counts only in an updating tower and
    // only next to a sizing error. A section off its drop leaves the status at 0 and gives message
    // 18.
    const struct {
        bool updatesPressure;
        Met met;
        Int status;
        std::vector<Int> messages = {};
    } cases[] = {
        {false, {.sizingCode = -1}, -11},
        {false, {.sizingError = limit, .sizingCode = -1}, -11},
        {false, {.sectionInError = 1}, 0},
        {true, {.sizingError = static_cast<Int>(SizingError::VapourDensity)}, -16},
        {true, {.sizingError = limit}, -17},
        {true, {.sizingError = static_cast<Int>(SizingError::SizingFailed)}, -18},
        {true, {.sizingError = limit, .sectionInError = 3}, -11},
        {true, {.sectionInError = 4}, 0},
        {true, {.sizingCode = -3, .sectionInError = 1}, -13, {19}},
        {true, {.sectionOffItsDrop = 2}, 0, {18}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message()
                     << (c.updatesPressure ? "updating" : "rated after the solve") << ", sizing error "
                     << c.met.sizingError << ", sizing code " << c.met.sizingCode << ", section in error "
                     << c.met.sectionInError << ", section off its drop " << c.met.sectionOffItsDrop);
        TowerInput t = with({sieves, {.stripper = 1, .from = 1, .to = 2, .diameter = 1}}, {rings});
        // Only the first section changes between the two modes. The other two are rated in both.
        t.trays[0].updatesPressure = c.updatesPressure;
        Tower tower(t);
        answers().sizingError = c.met.sizingError;
        answers().sizingCode = c.met.sizingCode;
        answers().sectionInError = c.met.sectionInError;
        answers().sectionOffItsDrop = c.met.sectionOffItsDrop;
        tower.run(library());
        EXPECT_EQ(tower.status(), c.status);
        EXPECT_EQ(messageNumbers("UD14II"), c.messages);
    }
}

TEST(SectionReports, WarnJustBeyondTheLimits) {
    Reported tower(with({sieves}, {rings}));
    // The next number above 0.8 shows that the limit itself does not warn yet.
    const Real beyond = std::nextafter(0.8, 1.0), none = missingReal();
    // Flooding above 0.8 gives 8172 and a backup above 0.8 gives 6213. Message 8168 needs flooding
    // of at least 1 with a backup below 0.75, so 1.2 with exactly 0.75 does not give it.
    const struct {
        Real flood, backup;
        std::vector<Int> ofTrays;
    } cases[] = {{0.8, 0.8, {}},      {beyond, 0.5, {8172}},    {0.5, beyond, {6213}}, {0.999, 0.7, {8172}},
                 {1.2, 0.75, {8172}}, {1.2, 0.9, {8172, 6213}}, {none, none, {}},      {1, 0.749, {8172, 8168}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.flood);
        // The stored results are overwritten and only the writers run again, so the tower need not
        // be solved for each case.
        tower.reals(TrayRatingApproach)[1] = tower.reals(PackingRatingCapacity)[1] = c.flood;
        tower.reals(TrayRatingBackupShare)[1] = c.backup;
        sectionsOf(tower);
        EXPECT_EQ(messageNumbers("TRTWRP"), c.ofTrays);
        // A packing has no backup, so it gives at most one warning. A missing value must not count
        // as flooding.
        EXPECT_EQ(messageNumbers("PCKWRP").size(), c.flood > 0.8 && given(c.flood) ? 1u : 0u);
    }
    // These are the messages of the last case alone, since sectionsOf() clears them each time. The
    // packing's comes first, then the two of the trays.
    EXPECT_EQ(messages::all().at(0).lines,
              (Lines{"SZRAT MESSAGE:   100.00%   FLOOD IN COLUMN TOWER   , SECTION   1",
                     "                 EXCEEDS 80%."}));
    EXPECT_EQ(messages::all().at(2).lines,
              (Lines{"SZRAT MESSAGE:   SECTION   1 IN COLUMN TOWER",
                     "                 IS ABOVE 100% JET FLOOD. HOWEVER, THE DOWNCOMERS",
                     "                 HAVE SPARE CAPACITY. TRY DECREASING DOWNCOMER WIDTHS."}));
}

TEST(SectionReports, WarnOfAStripperByItsName) {
    TowerInput t = with({{.stripper = 1, .from = 2, .to = 2, .diameter = 3}}, {rings});
    t.packings[0].stripper = 1;
    t.packings[0].from = t.packings[0].to = 1;
    Reported tower(t);
    SizedSection(tower.view(), traysRated[1], 1).real(TrayRatingApproach) = 1.1;
    SizedSection(tower.view(), packingsRated[1], 1).real(PackingRatingCapacity) = 1.1;
    // With ids the name is the id filled up to eight characters, without them it is the stripper's
    // number.
    for (const auto& [idsGiven, name] : {std::pair{1, "KEROSTR "}, {0, "STRIPPER-1"}}) {
        tower.integer(StrippersHaveIds) = idsGiven;
        std::vector<Int> numbers;
        for (const Real backup : {0.7, 0.9}) {
            SizedSection(tower.view(), traysRated[1], 1).real(TrayRatingBackupShare) = backup;
            sectionsOf(tower);
            for (const auto& message : messages::all()) {
                numbers.push_back(message.number);
                // The blank added to the line lets the padded id match even when the name ends the
                // line.
                EXPECT_TRUE(holds(message.lines[0] + ' ', std::string(" IN COLUMN ") + name)) << message.lines[0];
            }
        }
        // For each name the backup of 0.7 gives 8172 of the packing, then 8172 and 8168 of the
        // trays. With 0.9 the last one is 6213 instead.
        EXPECT_EQ(numbers, (std::vector<Int>{8172, 8172, 8168, 8172, 8172, 6213}));
    }
}

TEST(SectionReports, NameThePlaceOfTheWorstValues) {
    Reported tower(with({sieves}));
    // The small tower has 8 stages, so with four passes code 11 is stage 11 - 8 = 3 on panel C,
    // and -11 is the same stage on panel D. With one pass the code is printed as it is, sign
    // included.
    const struct {
        Int passes, code;
        const char *flood, *backup, *weir;
    } cases[] = {{1, -3, "-3", "-3", "-3 (PANEL A)"},
                 {2, -3, "3 (PANEL B)", "3 (CENTER)", "3 (PANEL B)"},
                 {3, -3, "3 (PANEL B)", "3 (OFF-CENTER)", "3 (PANEL B)"},
                 {4, 11, "3 (PANEL C)", "3 (OFF-CENTER)", "3 (PANEL C)"},
                 {4, -11, "3 (PANEL D)", "3 (OFF-CENTER)", "3 (PANEL D)"}};
    // The stage of the system limit is stored as a real number and is cut off, not rounded: 7.9 is
    // printed as 7.
    tower.reals(TrayRatingSystemLimitStage)[1] = 7.9;
    for (const auto& c : cases) {
        tower.ints(TrayRatingPasses)[1] = c.passes;
        for (const IntList place :
             {TrayRatingFloodPlace, TrayRatingBackupPlace, TrayRatingVelocityPlace, TrayRatingWeirPlace})
            tower.ints(place)[1] = c.code;
        EXPECT_EQ(words(linesWith(sectionsOf(tower), "STAGE-MAX")),
                  words({std::string("STAGE-MAX FLOODING FACTOR ") + c.flood,
                         std::string("STAGE-MAX DC BACKUP/TRAY SPACE ") + c.backup,
                         std::string("STAGE-MAX DC VELOCITY ") + c.backup,
                         std::string("STAGE-MAX WEIRLOADING ") + c.weir, "STAGE-MAX SYSTEM LIMIT 7"}));
    }
}

// An edit of a rated tower, and the line that must then appear or be missing.
TEST(SectionReports, FollowTheInput) {
    // Each edit changes stored values or an answer of the host after the run, and the writers then
    // read them. A null rest means that no line with the label may appear. Without an edit the
    // HETP is the height of 1.2 over two stages, 0.6, and with an end before the start it is
    // MISSING.
    const struct {
        void (*change)(Tower&);
        const char *label, *rest;
    } cases[] = {
        {[](Tower&) {}, "HETP     ", "HETP METER 0.600000"},
        {[](Tower& t) { t.ints(PackingRatingEnd)[1] = 4; }, "HETP     ", "HETP METER MISSING"},
        {[](Tower& t) { t.reals(PackingRatingHeight)[1] = 0; }, "AVERAGE",
         "AVERAGE PRESSURE DROP/HEIGHT MBAR/METER MISSING"},
        {[](Tower& t) { t.ints(PackingRatingVendor)[1] = 8; }, "VOID", nullptr},
        {[](Tower& t) {
             // Vendor 8 alone shows no void fraction. It appears with type 29, or with method 18
             // as in the next case.
             t.ints(PackingRatingVendor)[1] = 8;
             t.ints(PackingRatingType)[1] = 29;
         },
         "VOID", "PACKING VOID FRACTION 0.960000"},
        {[](Tower& t) {
             t.ints(PackingRatingVendor)[1] = 8;
             answers().packingMethod = 18;
         },
         "VOID", "PACKING VOID FRACTION 0.960000"},
        {[](Tower&) { answers().packingMethod = 18; }, "CAPACITY CALC", "CAPACITY CALCULATION METHOD ROBBINS"},
        {[](Tower& t) { t.ints(PackingRatingVendor)[1] = 15; }, "SURFACE", nullptr},
        {[](Tower& t) {
             t.ints(PackingRatingType)[1] = 600;
             t.ints(PackingRatingSize)[1] = 250;
         },
         "MATERIAL", nullptr},
        {[](Tower& t) {
             // Type 301 with drop method 9 shows this parameter of the correlation once it has a
             // value. The next two cases do the same for the other two.
             t.ints(PackingRatingType)[1] = 301;
             t.ints(PackingRatingSize)[1] = 250;
             t.ints(PackingRatingDropMethod)[1] = 9;
             t.reals(PackingRatingChannelAngle)[1] = 45;
         },
         "CHANNEL", "CHANNEL ANGLE (DEGREE) 45.0000"},
        {[](Tower& t) {
             t.ints(PackingRatingType)[1] = 301;
             t.ints(PackingRatingSize)[1] = 250;
             t.ints(PackingRatingDropMethod)[1] = 9;
             t.reals(PackingRatingEquivalentDiameter)[1] = 0.02;
         },
         "EQUIVALENT D", "PACKING EQUIVALENT DIAMETER METER 0.0200000"},
        {[](Tower& t) {
             t.ints(PackingRatingType)[1] = 301;
             t.ints(PackingRatingSize)[1] = 250;
             t.ints(PackingRatingDropMethod)[1] = 9;
             t.reals(PackingRatingDropParameter)[1] = 3.5;
         },
         "FAIR PDROP", "FAIR PDROP CORRELATION PARAM 3.50000"},
        {[](Tower& t) {
             t.ints(TrayRatingType)[1] = 1;
             t.reals(TrayRatingCapSpacing)[1] = 0.03;
         },
         "CAP SPACING", "CAP SPACING METER 0.0300000"},
        {[](Tower& t) {
             // Entry 1 is the length of a list of edges and entry 2 tells where it lies. The list
             // of section numbers is borrowed for it, and its single value 1 reads as SHARP.
             t.ints(TrayRatingDowncomerEdges)[1] = 1;
             t.ints(TrayRatingDowncomerEdges)[2] = t.call.ints[TrayRatingId - 1];
         },
         "EDGE", "DC EDGE TYPE SHARP"},
        {[](Tower& t) { t.ints(PackingRatingType)[1] = 513; }, "SHEET",
         "PACKING SHEET THICKNESS METER 0.000150000"},
        {[](Tower& t) {
             // The section's own flag is missing, so the setting for the whole tower decides.
             t.integer(PressureUpdate) = 1;
             t.ints(PackingRatingPressureUpdate)[1] = missingInt();
         },
         "UPDATED", "PRESSURE PROFILE UPDATED YES"},
        {[](Tower& t) {
             // No weir height is given, so the report shows a usual one. It follows the tower's
             // diameter here and the cap diameter in the next two cases, where 0.102 gives 0.0762
             // and 0.11 gives 0.08255.
             t.ints(TrayRatingType)[1] = 1;
             t.reals(TrayRatingDiameter)[1] = 1;
         },
         "WEIR H", "WEIR HEIGHT METER 0.0698500"},
        {[](Tower& t) {
             t.ints(TrayRatingType)[1] = 1;
             t.reals(TrayRatingCapDiameter)[1] = 0.102;
         },
         "WEIR H", "WEIR HEIGHT METER 0.0762000"},
        {[](Tower& t) {
             t.ints(TrayRatingType)[1] = 1;
             t.reals(TrayRatingCapDiameter)[1] = 0.11;
         },
         "WEIR H", "WEIR HEIGHT METER 0.0825500"},
        {[](Tower& t) { t.reals(TrayRatingDowncomerHeight)[1] = 0.2; }, "SLOPE",
         "DC HEIGHT ABOVE SLOPE METER 0.200000"},
        {[](Tower& t) {  // the only value of the list is the section's number, 1
             t.ints(TrayRatingPasses)[1] = 2;
             t.ints(TrayRatingDowncomerEdges)[1] = 1;
             t.ints(TrayRatingDowncomerEdges)[2] = t.call.ints[TrayRatingId - 1];
         },
         "EDGE", "DC EDGE TYPE SHARP MISSING"},
        {[](Tower& t) { t.ints(TrayRatingStart)[1] = missingInt(); }, "TRAY TYPE", nullptr},
    };
    // Each case needs a new tower, because the edits overwrite its results.
    for (const auto& c : cases) {
        Reported tower(with({sieves}, {rings}));
        c.change(tower);
        // words() evens out the blanks, so the test does not depend on the columns. If no line is
        // found the result is empty, which is what a null rest expects.
        EXPECT_EQ(words(linesWith(sectionsOf(tower), c.label)), c.rest ? words({c.rest}) : "") << c.label;
    }

    // Two numbers are given for three panels, and the last one, 110, also serves the third.
    Reported caps(with({{.from = 2,
                         .to = 3,
                         .type = TrayType::BubbleCaps,
                         .passes = 3,
                         .diameter = 3,
                         .capsOrValves = {100, 110}}}));
    EXPECT_EQ(linesWith(sectionsOf(caps), "NUMBER OF CAPS"),
              (Lines{"    NUMBER OF CAPS                           100                   110",
                     "    NUMBER OF CAPS                             110"}));

    Reported tower(with({}, {rings}));
    // A stage without height has no drop per height, so the row must show MISSING instead of a
    // quotient by zero.
    tower.reals(PackingRatingStageHeight)[5] = 0;
    EXPECT_TRUE(holds(linesWith(sectionsOf(tower), "        5  ").at(0), "0.0    MISSING"));
}

TEST(SectionReports, TakeANewPageWhenMoreThanHalfIsUsed) {
    Reported tower(with({}));
    // Without sections the writers print nothing, not even a title.
    EXPECT_EQ(sectionsOf(tower), Lines{});
    // A list with rows but without entries gives only a title, and no tray type is read.
    tower.integer(StripperTraySizings) = 1;
    tower.call.ints[strippersWord(TraySizingType) - 1] = missingInt();
    // With 30 lines used the title still goes on the same page. Only 7 lines are written, but the
    // count rises by 26, since it follows the room requested and not the text.
    EXPECT_EQ(sectionsOf(tower, 30).size(), 7u);
    EXPECT_EQ(linesUsed(), 30 + 26);
    // One more used line forces a new page. The count starts again there, so it ends at 24 and not
    // above 31.
    EXPECT_TRUE(sectionsOf(tower, 31).front().starts_with(report::pageMark));
    EXPECT_EQ(linesUsed(), 24);
}

}  // namespace
}  // namespace printed
