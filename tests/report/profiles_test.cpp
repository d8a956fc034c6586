// The stages in the profiles, the values of unusual stages, and the profiles' records for the summary.
#include <cstdlib>
#include <iterator>
#include <regex>
#include <sstream>

#include "../towers.h"
#include "block/status.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/strict.h"
#include "host/cu.h"
#include "host/pool_records.h"
#include "host/report/outw.h"
#include "printed.h"
#include "tests/common.h"
#include "tests/summary/recorded.h"

namespace printed {
namespace {

/// Returns the stage numbers in the molar flow tables, with a '|' where a section starts.
std::string stagesShown(const Lines& lines) {
    // A section's heading adds its '|' whether or not stages follow. Each title with asterisks
    // turns the collecting on or off, so only molar flow tables count. Lines without a stage
    // number drop out because atoi gives 0 for them.
    std::string shown;
    bool inside = false;
    for (const std::string& line : lines) {
        if (holds(line, ":*") || holds(line, ": *")) shown += '|';
        if (holds(line, "****")) inside = holds(line, "MOLAR FLOW");
        if (const int stage = std::atoi(line.substr(0, 4).c_str()); inside && stage > 0)
            shown += std::to_string(stage) + ' ';
    }
    return shown;
}

TEST(ReportProfiles, ShowTheStagesThatAnEntryAsksFor) {
    // A range holds its two ends and a stripper's number. {6, 4} is shown as 4 5 6, and a range
    // without a second end, {1} or {1, 0, 1}, is a single stage. Counted from the bottom, {1, 2}
    // comes out as 2 1, still from top to bottom. The last '|' belongs to the furnace, whose stage
    // appears only with StageChoice::All.
    const struct {
        std::vector<ProfileEntry> entries;
        std::vector<StageRange> listed;
        std::string shown;
    } cases[] = {
        {{{.stages = StageChoice::Listed}}, {{6, 4}, {1}, {2, 2, 1}}, "|1 4 5 6 |2 |"},
        {{{.stages = StageChoice::Listed, .fromBottom = true}}, {{1, 2}, {1, 0, 1}}, "|2 1 |1 |"},
        // Ranges end with their section.
        {{{.stages = StageChoice::Listed}}, {{7, 10}, {-3, 1, 1}}, "|7 8 |1 |"},
        {{{.stages = StageChoice::Listed}, {.stages = StageChoice::All}}, {{3}}, "|3 1 2 3 4 5 6 7 8 |1 2 |1 "},
    };
    for (const auto& c : cases) {
        TowerInput t = smallCrudeTower();
        t.report = {.input = false, .profiles = c.entries, .listedStages = c.listed};
        Reported tower(t);
        const Lines lines = reportOf(tower);
        EXPECT_EQ(stagesShown(lines), c.shown);
        // A section without stages keeps its heading but has no profile title, which leaves the
        // titles of the main column and the stripper.
        EXPECT_EQ(linesWith(lines, "****  PROFILES").size(), c.shown.ends_with('|') ? 2u : 3u);
    }
}

TEST(ReportProfiles, ShowFeedsProductsDutiesAndExtremeFlowsWithTheirNeighbours) {
    TowerInput t = towers::depropaniser();
    t.report.input = false;
    Reported tower(t);
    // Of several equal extremes, the one nearest the bottom counts.
    tower.reals(StageVapour)[5] = tower.reals(StageVapour)[18] = 10;
    // With 10 as the largest flow, the vapour brings in stages 17 to 19 and the liquid 11 to 13.
    // Stage 5 stays out although its vapour equals that of stage 18.
    tower.reals(StageLiquid)[12] = 10;
    EXPECT_EQ(stagesShown(reportOf(tower)), "|1 2 11 12 13 17 18 19 23 24 ");
}

TEST(ReportProfiles, LeavePropertiesMissingWhereNothingFlows) {
    TowerInput t = towers::depropaniser(6);
    t.report.profiles = {{.stages = StageChoice::Listed, .fromBottom = true, .properties = {{{{"TEMP"}}}}}};
    t.report.listedStages = {{2, 3}};
    Reported tower(t);
    // Counted from the bottom of six stages, the listed 2 and 3 are stages 5 and 4 in the tower's
    // lists. So 300 K on stage 4 prints as 26.850 in row 3, and row 2 is MISSING because stage 5
    // has neither liquid nor vapour.
    tower.reals(StageTemperature)[4] = 300;
    tower.reals(StageLiquid)[5] = tower.reals(StageVapour)[5] = 0;
    EXPECT_EQ(words(between(reportOf(tower), "STAGE PROPERTIES", "the end")), R"(
**** STAGE PROPERTIES ****
STAGE TEMP
C
3 26.850
2 MISSING)");
    EXPECT_EQ(calls::last("CU_TRPLOT").arguments, (std::vector<Real>{1, 2, 2, -1}));
}

/// The solver gave up before the compositions of its draws were known.
TEST(ReportProfiles, LackThePumparoundsOfARunWithoutResults) {
    Tower tower(smallCrudeTower());
    // Both settings must precede the run, so this test uses a plain Tower: Reported would solve in
    // its constructor and expect success.
    HDB_RGLOB[GlobalReal::TimeAvailable] = -1;
    answers().solverCode = SolverCode::Diverging;
    tower.run(library());
    ASSERT_EQ(tower.status(), BlockStatus::Diverged);
    report::useUnits(report::UnitSet::SI);
    // Searches for exponents of 30 and more, which no real flow or duty reaches. They would come
    // from unknown values treated as numbers.
    EXPECT_EQ(linesWith(reportOf(tower), "E+3"), Lines{});
}

TEST(ReportProfiles, ShowTheSubcooledRefluxAlsoWithoutEnthalpies) {
    TowerInput t = smallCrudeTower();
    t.report.enthalpies = false;
    Reported tower(t);
    // The condenser's 320 K and 1.5 bar give the first two numbers of the row, and this -2e5 W
    // gives -0.20000 MW. The duty must appear although the enthalpies are left out.
    tower.reals(SubcoolingDuty)[1] = -2e5;
    EXPECT_EQ(linesWith(reportOf(tower), " SUBC ").at(0),
              " SUBC  46.850            1.5000                -0.20000");
}

TEST(ReportProfiles, ShowTheSubcooledRefluxOnlyBehindTheTopStage) {
    // The row follows stage 1, so a list that starts at stage 3 must not show it in any table.
    // With stage 1 the count is 1 + 3 tables of flows + 2 = 6.
    for (const int first : {1, 3}) {
        TowerInput t = smallCrudeTower();
        t.report.input = false;
        t.report.profiles = {{.stages = StageChoice::Listed, .form = ProfileLayout::Both}};
        t.report.listedStages = {{first, 4}};
        Reported tower(t);
        const Lines rows = linesWith(between(reportOf(tower), "****  PROFILES", "the end"), " SUBC");
        // One row is in the table of stages, one in each table of flows, and two in the stage's block.
        EXPECT_EQ(rows.size(), first == 1 ? 6u : 0u) << words(rows);
    }
}

TEST(ReportProfiles, CountDissolvedWaterInTheTopLiquidButNotInTheSubcooledOne) {
    Reported tower(smallCrudeTower());
    // 0.1 kmol/s is 360 kmol/h, and the dissolved water adds 36. The top stage's liquid is
    // therefore 396, and the subcooled liquid 360.
    tower.reals(StageLiquid)[1] = 0.1;
    tower.real(DecantDissolved) = 0.01;
    const Lines lines = reportOf(tower);
    EXPECT_EQ(words(linesWith(lines, "TOP STAGE LIQUID FLOW")).substr(0, 38),
              "\nTOP STAGE LIQUID FLOW KMOL/HR 396.000");
    const auto topRows = [&](const char* title) {
        const Lines table = between(lines, title, "the end");
        return std::pair(std::atof(table.at(4).c_str() + 4), std::atof(table.at(5).c_str() + 5));
    };
    EXPECT_EQ(topRows("MOLAR FLOW P"), std::pair(396.0, 360.0));
    const auto [warm, cold] = topRows("MASS FLOW P");
    EXPECT_NEAR(warm - cold, 36 * 18.015, 10);
}

TEST(ReportProfiles, PartTheLiquidWhereStagesCarryFreeWater) {
    TowerInput t = towers::depropaniser(6);
    t.components.push_back(water());
    t.feeds[0].fractions = {0.02, 0.33, 0.18, 0.30, 0.12, 0.05};
    t.freeWater = true;
    t.freeWaterStages = {{2, 5}};
    t.report.profiles = {{.stages = StageChoice::All, .form = ProfileLayout::Both}};
    Reported tower(t);
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    HDB_RPTGLB[ReportReal::ReportFactor] = 2;
    const Lines lines = reportOf(tower);
    EXPECT_EQ(strict::complaints(), Lines{});
    ASSERT_GT(tower.reals(StageFreeWater)[2], 1e-5);

    // Returns all numbers behind the stage number of one row. strtod moves on only over a number,
    // so the row must hold numbers up to its very end. This relies on reportOf, which cuts
    // trailing blanks.
    const auto row = [&](const char* heading, std::size_t line) {
        std::vector<double> numbers;
        const std::string text = between(lines, heading, "the end").at(line);
        for (const char* at = text.c_str() + 4; *at != 0;)
            numbers.push_back(std::strtod(at, const_cast<char**>(&at)));
        return numbers;
    };
    const auto liquids = row("LIQUID1", 2);  // both flows and both enthalpies of stage 2
    // The flow in kmol/h carries the report factor 2. The factor cancels in the next check, where
    // the enthalpies of both liquids, weighted by their flows, must give the enthalpy of the whole
    // liquid.
    EXPECT_NEAR(liquids.at(1), 2 * 3600 * tower.reals(StageFreeWater)[2], 1e-3 * liquids[1]);
    EXPECT_NEAR((liquids[0] * liquids.at(2) + liquids[1] * liquids.at(3)) / (liquids[0] + liquids[1]),
                row("HEAT DUTY", 3).at(2), 1);

    // Free water is pure, so its K-value is the vapour's fraction of water. The other two K-values follow from the
    // phases.
    const auto fraction = [&](RealList list) { return tower.reals(list)[2 + 5 * 6]; };
    // `fraction` reads water, component 6, on stage 2. The lists hold all six stages of one
    // component before the next component, so the index is 2 + 5 * 6 = 32.
    EXPECT_NEAR(row("K-VALUES: V-L2", 3).at(0), fraction(VapourFraction), 1e-3 * fraction(VapourFraction));
    // Pure water over its fraction x in the hydrocarbon liquid makes the K-value 1 / x, so its
    // product with x is 1.
    EXPECT_NEAR(row("K-VALUES: L2-L1", 3).at(0) * fraction(HydrocarbonFraction), 1, 1e-3);
    EXPECT_NEAR(row("K-VALUES: V-L1", 3).at(0),
                tower.reals(VapourFraction)[2] / tower.reals(HydrocarbonFraction)[2], 1e-3);
    EXPECT_EQ(linesWith(lines, "KVL1").size(), 6u);
}

TEST(ReportProfiles, ShowBothTemperaturesAndTheEquilibriumOfThermalEfficiencies) {
    TowerInput t = towers::depropaniser(3);
    t.report = {.input = false, .enthalpies = false, .massFlows = false, .volumeFlows = false};
    Reported tower(t);
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    // As after the in-block Newton solve: vapour on stage 2, liquid on stage 3.
    tower.integer(ThermalSectionEntries) = 1;
    // Types 0, 1 and 2 go to stages 1 to 3: none, vapour and liquid. Each list gets a value of its
    // own, so a printed number shows its source: 50 C for the stage, 40 C for the liquid, 60 C for
    // the vapour, and 0.3 for the stored composition beside 0.1 and 0.2 for the phases.
    for (Int stage = 1; stage <= 3; ++stage) {
        tower.ints(StageThermalType)[stage] = stage - 1;
        tower.reals(StageThermalEfficiency)[stage] = 0.8;
        tower.reals(StageEquilibriumFlow)[stage] = 0.1;
        tower.reals(StageTemperature)[stage] = 323.15;
        tower.reals(StageLiquidTemperature)[stage] = 313.15;
        tower.reals(StageVapourTemperature)[stage] = 333.15;
        tower.reals(LiquidFraction)[stage] = 0.1;
        tower.reals(VapourFraction)[stage] = 0.2;
        tower.reals(StoredStageComposition)[stage] = 0.3;
    }
    const Lines lines = reportOf(tower);

    // Stage 1 has no efficiency and shows one temperature. Stage 3 has one, so each phase gets its
    // own line.
    EXPECT_EQ(words(between(lines, "TOP STAGE TEMP", "FLOW")), R"(
TOP STAGE TEMPERATURE C 50.0000
BOTTOM STAGE LIQUID TEMPERATURE C 40.0000
BOTTOM STAGE VAPOR TEMPERATURE C 60.0000)");
    EXPECT_EQ(words({between(lines, "HEAT DUTY", "****").at(3)}), "\n2 40.000 60.000 16.250");
    EXPECT_EQ(words(between(lines, "THERMAL EFFICIENCY", "X-PROFILE")), R"(
**** THERMAL EFFICIENCY PROFILES ****
STAGE EFFICIENCY EFFICIENCY EQUILIBRIUM
TYPE TEMPERATURE
C
1 NONE 50.000
2 VAPOR 0.80000 50.000
3 LIQUID 0.80000 50.000)");
    const auto firstComponent = [&](const char* title, std::size_t stage) {
        return std::atof(between(lines, title, "the end").at(stage + 1).c_str() + 4);
    };
    // The stored 0.3 replaces the phase that has the efficiency: the vapour on stage 2, the liquid
    // on stage 3. The K-values are expected at that phase's temperature, 60 C on stage 2 and 40 C
    // on stage 3, and not at the 50 C of the equilibrium.
    const double liquid[] = {0.1, 0.1, 0.3}, vapour[] = {0.2, 0.3, 0.2}, temperature[] = {323.15, 333.15, 313.15};
    for (std::size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(firstComponent("EQUIL. X", i + 1), liquid[i]);
        EXPECT_EQ(firstComponent("EQUIL. Y", i + 1), vapour[i]);
        EXPECT_NEAR(firstComponent("K-VALUES", i + 1),
                    model().kValue(0, temperature[i], tower.reals(StagePressure)[static_cast<Int>(i) + 1]), 1e-3);
    }
}

// The phases must be in equilibrium also on stages without an efficiency, and in a run that doesn't solve for the
// efficiencies.
TEST(ReportProfiles, ShowEquilibriumPhasesThatAreInEquilibrium) {
    const struct {
        ThermalPhase phase;
        bool reached;
    } cases[] = {{ThermalPhase::Vapour, true}, {ThermalPhase::Liquid, true}, {ThermalPhase::Vapour, false}};
    for (const auto& c : cases) {
        TowerInput t = towers::depropaniser(6);
        t.thermalEfficiencies = {{3, 4, 0.8}};
        t.thermalPhase = c.phase;
        t.report.allStages = true;
        Tower tower(t);
        // Decides before the run whether the Newton solve may take place, which is why the tower
        // isn't a Reported, whose constructor already solves.
        tower.integer(NewtonAllowed) = c.reached;
        tower.run(library());
        ASSERT_TRUE(solved(tower));
        // Turned on again in all cases, so that the report can't tell from this word that the
        // third run was made without it.
        tower.integer(NewtonAllowed) = 1;
        HDB_APDYN[DynamicsWord::Wanted] = 1;
        // Must come before the lines are read, since no other call in this test writes a report.
        const auto records = recorded::recordsOf(tower);
        const Lines lines = report::lines();

        for (Int stage = 1; stage <= 6; ++stage) {
            SCOPED_TRACE(testing::Message() << (c.phase == ThermalPhase::Vapour ? "vapour" : "liquid")
                                            << (c.reached ? "" : ", not reached") << ", stage " << stage);
            const auto row = [&](const char* title, Int headings) {
                std::istringstream in(between(lines, title, "the end").at(headings + stage).substr(4));
                return std::vector<double>(std::istream_iterator<double>(in), {});
            };
            const auto vapourEnthalpy = [](const std::vector<double>& y, double T) {
                double sum = 0;
                for (std::size_t i = 0; i < y.size(); ++i)
                    sum += y[i] * model().vapourEnthalpy(static_cast<int>(i), T);
                return sum;
            };
            const auto x = row("EQUIL. X", 1), y = row("EQUIL. Y", 1);
            const double T = tower.reals(StageTemperature)[stage];
            // Index 1 is the second component in the rows and in the model alike. Its y / x must
            // be the K-value at the stage's temperature T, also where the phases have temperatures
            // of their own.
            EXPECT_NEAR(y.at(1) / x.at(1), model().kValue(1, T, tower.reals(StagePressure)[stage]), 2e-4);
            // The printed enthalpy belongs to the actual vapour, so it takes the actual
            // composition and the vapour's own temperature. The record below belongs to the
            // equilibrium vapour and takes `y` and T instead.
            EXPECT_NEAR(row("HEAT DUTY", 2).at(4),
                        1e-3 * vapourEnthalpy(row(" Y-PROFILE", 1), tower.reals(StageVapourTemperature)[stage]),
                        3);
            constexpr Int enthalpyOfVapour = 88;
            EXPECT_NEAR(records.real("DPLS_TEM", enthalpyOfVapour, recorded::stage(stage)),
                        1e-3 * vapourEnthalpy(y, T), 3);
        }
    }
}

TEST(ReportProfiles, SplitAFeedAtThePressureThatTheCalculationFlashedItAt) {
    Reported tower(smallCrudeTower());
    // The main column has stages 1 to 8, so 10 is the second and last stage of the stripper.
    constexpr Int steamed = 10;
    // Differs from the stage's pressure, so the last flash shows which list was read. With the
    // pressure update on, the report must flash at the start pressure, or its split would differ
    // from the one in the calculation.
    tower.reals(StagePressureStart)[steamed] = 1.2e5;
    for (const Int updated : {0, 1}) {
        tower.integer(PressureUpdate) = updated;
        reportOf(tower);
        auto asked = calls::last("VLQ_FLASH").arguments;
        asked.resize(4);  // kind, phases, pressure, duty
        EXPECT_EQ(asked, (std::vector<Real>{1, 12, updated ? 1.2e5 : tower.reals(StagePressure)[steamed], 0}));
    }
}

TEST(ReportProfiles, PrintAndRecordPropertiesAsEntryAndRunSay) {
    TowerInput t = towers::depropaniser(6);
    t.report.profiles = {{.stages = StageChoice::Listed, .properties = {{{{"TEMP"}}}}}};
    t.report.listedStages = {{2}};
    Reported tower(t);
    // In an entry, 0 and 1 override the run's choice, and 2 takes it over. The level decides
    // separately about records: the second case is recorded without being printed, the fourth is
    // printed without being recorded.
    const struct {
        Int ofEntry, ofRun, level;
        bool printed, recorded;
    } cases[] = {{0, 1, Summary::Ports, false, false}, {0, 0, Summary::Everything, false, true},
                 {1, 0, Summary::Ports, true, true},   {1, 1, Summary::NoProfiles, true, false},
                 {2, 0, Summary::None, false, false},  {2, 1, Summary::Ports, true, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << "entry " << c.ofEntry << ", run " << c.ofRun << ", level " << c.level);
        tower.ints(ProfilePropertyTable)[1] = tower.ints(ProfileSummary)[1] = c.ofEntry;
        // The run's choice isn't a word of the tower. It is in a global record, reached through
        // its position in the host's pool.
        poolInt(HDB_LOCATI(globalRecordWord(GlobalRecord::ReportOptions)) + RunReportRecord::PropertyTables) =
            c.ofRun;
        HDB_RPTGLB[ReportInt::SummaryLevel] = c.level;
        EXPECT_EQ(linesWith(reportOf(tower), "STAGE PROPERTIES").size(), c.printed);
        // At Summary::Everything the property is in a table and not in a row for its stage, so
        // another mark is searched. One listed stage with one property gives one match, which
        // compares with `recorded` as 1 or 0.
        EXPECT_EQ(
            linesWith(report::summaryLines(), c.level == Summary::Everything ? "= TWRY_M" : "13:TRAY").size(),
            c.recorded);
    }
}

/// Returns `count` records, starting `before` records before the first one that contains `from`. The numbers of
/// sets and tables are left out, since they depend on all other writers.
std::string records(const std::string& from, std::size_t count, std::size_t before = 0) {
    // Steps back from the first match, so at least `before` records must precede it, and stops
    // early at the last record. In the result "_ 12" becomes "_ n", and "_ 2:12" becomes "_ 2:n".
    const Lines all = report::summaryLines();
    auto line = std::find_if(all.begin(), all.end(), [&](const std::string& text) { return holds(text, from); });
    if (line == all.end()) return "nothing with " + from;
    std::string text;
    for (line -= static_cast<Int>(before); count-- > 0 && line != all.end(); ++line) text += '\n' + *line;
    return std::regex_replace(text, std::regex("_ (2:)?[0-9]+"), "_ $1n");
}

TEST(ReportRecords, GivePortsAndBalanceTheirTables) {
    Reported tower(smallCrudeTower());
    reportOf(tower);
    EXPECT_TRUE(report::summaryItems().empty());

    HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Ports;
    // Without ids a stripper goes by its number, so the inlet's row below has STRIPPER-1 where
    // KEROSTR would be.
    tower.integer(StrippersHaveIds) = 0;
    reportOf(tower);
    const Lines all = report::summaryLines();
    EXPECT_EQ(all.at(0), R"(IDSET 7:ID_ 1 3:PROPERTIES 1:263 *6 850 *6 313 *1 223 *6 2:" ")");
    EXPECT_EQ(Lines(all.begin() + 9, all.begin() + 13),
              (Lines{R"(IDSET 7:ID_ 4 3:IN_STR 3:3)", R"(LSET 7:L_ 3 1:" " 7:%ID_ 1 & 7:%ID_ 4 2:" ")", "= INLETS",
                     R"(1:" " 5:"KEROSTM " 5:"STRIPPER-1  " 2 5:"MATERIAL        " 2:" ")"}));
    EXPECT_EQ(Lines(all.begin() + 29, all.begin() + 32),
              (Lines{"", "LSET 7:L_ 8 3:%ID_RXBAL", "= TWRM_RES UDL14R"}));
    EXPECT_EQ(linesWith(all, R"(1:"COL " 1)").size(), 1u);
    EXPECT_EQ(linesWith(all, R"(1:"COL " 3)").size(), 1u);
    EXPECT_EQ(calls::count("CU_SUMPRD"), 0);
}

TEST(ReportRecords, HoldTheStagePropertiesOnceForEachSectionButTheFurnace) {
    TowerInput t = smallCrudeTower();
    const PropertySet ofStage = {{{"TEMP"}, {"MW", PropertySet::Vapour}}};
    const PropertySet twoComponents = {{{"MOLEFRAC"}}, {"NAPH", "N2"}};
    t.report.profiles = {
        {.stages = StageChoice::All, .form = ProfileLayout::Both, .properties = {ofStage, twoComponents}}};
    Reported tower(t);
    // Sets the stripper's two stages, for all components of the flowsheet.
    for (const Int stage : {9, 10}) {
        // Stage 9 gets 409.15 K, which is 136.00 C, and stage 10 gets 137.00 C. Both phases become
        // pure water, component 3, so the molar mass is 18.015 and the fractions of NAPH and N2
        // are 0. The index moves on by 11 for each component: 8 stages of the column, 2 of the
        // stripper and 1 of the furnace.
        tower.reals(StageTemperature)[stage] = 400.15 + static_cast<Real>(stage);
        for (const RealList phase : {LiquidFraction, VapourFraction})
            for (Int c = 1; c <= 5; ++c) tower.reals(phase)[stage + 11 * (c - 1)] = c == 3 ? 1 : 0;
    }

    HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Ports;
    reportOf(tower);
    // One row for each of the 8 + 2 stages outside the furnace. ProfileLayout::Both must not
    // double them.
    EXPECT_EQ(linesWith(report::summaryLines(), "13:TRAY").size(), 10u);
    EXPECT_EQ(records("137.00", 1), R"(
13:TRAY 2 "TEMP    " 5:"C           " 137.00 14:"VAPOR   " "MW      " 18.015 MOLEFRAC 1:"NAPH    " 0.0 "N2      " 2:0.0)");

    HDB_RPTGLB[ReportInt::SummaryLevel] = Summary::Everything;
    reportOf(tower);
    // Each of the two sections has four tables: the temperature, the vapour's molar mass, and the
    // mole fraction of each of the two components.
    EXPECT_EQ(linesWith(report::summaryLines(), "= TWRY_").size(), 2 * 4u);
    EXPECT_EQ(calls::count("CU_SUMPRD"), 1);
    // The stripper's records start four before the first match, with the sets for section, stages
    // and properties. The 16 records hold the first three of its four tables. The later tables
    // define only a new property set.
    EXPECT_EQ(records("= TWRY_S1", 16, 4), R"x(
IDSET 7:ID_ n 3:N_STRIP 3:"KEROSTR "
IDSET 7:ID_ n 3:TRAY_NO 1:1 2:2
IDSET 7:ID_ n 7:( PROPERTIES 7:) 7:( 31 *2 8:22 7:)
LSET 7:L_ n 7:( 7:%ID_ n & 7:%ID_ n & 7:%ID_ 2:n
= TWRY_S1
7:( 136.00 8:2022 137.00 8:2022 7:)

IDSET 7:ID_ n 7:( PROPERTIES , PHASE 7:) 7:( 269 *2 , "VAPOR   " 7:)
LSET 7:L_ n 7:( 7:%ID_ n & 7:%ID_ n & 7:%ID_ 2:n
= TWRY_S1
7:( 18.015 18.015 7:)

IDSET 7:ID_ n 7:( PROPERTIES , COMPONENTS 7:) 7:( 34 *2 , "NAPH    " 7:)
LSET 7:L_ n 7:( 7:%ID_ n & 7:%ID_ n & 7:%ID_ 2:n
= TWRY_S1
7:( 0.0 0.0 7:))x");
}

}  // namespace
}  // namespace printed
