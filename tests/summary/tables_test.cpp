// Single tables of the summary. Values that don't need a calculation are put into the block between its run and
// its report.
#include <algorithm>
#include <utility>

#include "block/products.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "devhost/report/property_sets.h"
#include "tests/common.h"
#include "tests/summary/recorded.h"
#include "tests/towers.h"

namespace {

using namespace recorded;

// Each row edits the words of a solved tower and compares the literal start of the DES_SPEC table,
// so spacing, number formats and unit codes are all fixed here. Entry 1 of the 1-based arrays
// belongs to the tower's one specification.
TEST(SummaryOfSpecifications, TellsValuesPlacesAndVariables) {
    // The specification's target is 0.02, its result 0.015, and the variable's value 10, all in internal units.
    const struct {
        // The codes go into SpecType and SpecVaryCode. They decide which name, unit and attributes
        // appear, so one target of 0.02 reads as a plain fraction in one row and as a temperature
        // in another.
        Int type, vary;
        // Runs after the values common to all rows have been set, so a row can override them, as
        // the one with a missing result does.
        void (*change)(Tower&);
        // The text between the opening blank item and the next record, which the comparison adds
        // around it. The first line holds target, result, difference and attributes; the second
        // holds the variable with its value.
        const char* values;
    } rows[] = {
        {3, 27,
         [](Tower& t) {
             // Names the pumparound whose temperature change is varied. Its value of 10 keeps its
             // size in the expected text, because the report factor of 2 applies to flows and not
             // to this variable.
             t.ints(SpecVaryPumparound)[1] = 1;
             for (const Int k : {1, 2}) t.ints(SpecBaseComponents)[k] = t.ints(SpecComponents)[k];
         },
         "5:\"STDVOL-FRAC \" 0.020000 0.015000 5.000E-03 9:STREAM: 18:\"NAPHTHA \" 16:\" \" \" 9:COMPS: 18:\"KERO "
         "\" 16:\" \" BASE-COMPS: 18:\"KERO \" \" MISSING MISSING\n"
         "5:\"DELT FOR PUMPAROUND TOPPA \" 10.000 8:2031"},
        {18, 13,
         [](Tower& t) {
             // As a temperature, 0.02 becomes 0.02 - 273.15 = -273.13. The difference must not be
             // shifted: 0.02 - 0.015 stays 5.000E-03, although it has the same unit code.
             t.ints(SpecStage)[1] = 2;
             // With a stripper number, the stripper's name takes the place of the main column's in
             // both the specification and the variable. The next row leaves these words alone and
             // gets ATMOSPHERIC and MAIN COLUMN.
             t.ints(SpecStripper)[1] = t.ints(SpecVaryStripper)[1] = t.ints(SpecPhase)[1] = 1;
         },
         "5:\"TEMP \" -273.13 8:2022 -273.13 8:2022 5.000E-03 8:2022 9:COLUMN: \"KEROSTR \" 16:\" \" STAGE: 10:2 "
         "9:COMPS: 18:\"KERO \" 16:\" \" \" 9:PHASE: 10:V MISSING\n"
         "7:\" \"BOTTOMS RATE FOR\" \"KEROSTR \" 7:\" 72000 8:2011"},
        {18, 13, [](Tower& t) { t.ints(SpecStage)[1] = 2; },
         "5:\"TEMP \" -273.13 8:2022 -273.13 8:2022 5.000E-03 8:2022 9:COLUMN: \"ATMOSPHERIC \" 16:\" \" STAGE: "
         "10:2 "
         "9:COMPS: 18:\"KERO \" 16:\" \" \" MISSING MISSING\n"
         "7:\" \"BOTTOMS RATE FOR\" \"MAIN COLUMN\" 7:\" 72000 8:2011"},
        {18, 13,
         [](Tower& t) {
             // Without identifiers the strippers are told apart by number, so the expected text
             // has STRIPPER 1 without quotes where the other row has the quoted KEROSTR.
             t.integer(StrippersHaveIds) = 0;
             t.ints(SpecStage)[1] = 2;
             t.ints(SpecStripper)[1] = t.ints(SpecVaryStripper)[1] = 1;
         },
         "5:\"TEMP \" -273.13 8:2022 -273.13 8:2022 5.000E-03 8:2022 9:COLUMN: STRIPPER 1 16:\" \" STAGE: 10:2 "
         "9:COMPS: 18:\"KERO \" 16:\" \" \" MISSING MISSING\n"
         "7:\" \"BOTTOMS RATE FOR\" STRIPPER 1 7:\" 72000 8:2011"},
        // A ratio of duties has no duty's unit.
        {5, 2,
         [](Tower& t) {
             // Stream and component must go, or their attributes would appear beside the
             // pumparound's. The heat stream set next is what leads to the name TOPPA.
             t.ints(SpecStreams)[1] = t.ints(SpecComponents)[1] = 0;
             t.ints(SpecHeatStream)[1] = 1;
             // The tower has 8 stages, so a variable on stage 99 lies outside it. The expected
             // text names stage 8, the last one.
             t.ints(SpecVaryStage)[1] = 99;
         },
         "5:\"DUTY-RATIO \" 0.020000 0.015000 5.000E-03 9:PUMPAROUND: 10:\"TOPPA \" MISSING MISSING MISSING\n"
         "5:\"MAIN COLUMN LIQ PROD RATE FOR STAGE 8 \" 72000 8:2010"},
        {23, 17,
         [](Tower& t) {
             t.ints(SpecComponents)[1] = 0;
             // The percentage appears as the LVPCT attribute, 95.000, next to the stream and the
             // base stream.
             t.reals(SpecFactor)[1] = 95;
             t.ints(SpecBaseStreams)[1] = 1;
             t.ints(SpecBaseStreams)[2] = t.ints(SpecComponents)[2];  // its value 4 is the first outlet's number
             // A missing result makes the difference missing as well. The target is still shown,
             // and both missing values keep their unit codes.
             t.reals(SpecResult)[1] = missingReal();
         },
         "5:\"D86T \" -273.13 8:2022 MISSING 8:2022 MISSING 8:2022 9:STREAM: 18:\"NAPHTHA \" 16:\" \" "
         "BASE-STREAM: 18:\"NAPHTHA \" \" 9:LVPCT: 10:95.000 MISSING MISSING\n"
         "5:\"MASS REFLUX RATIO OF MAIN COLUMN\" 10.000"},
        {7, 35,
         [](Tower& t) {
             t.ints(SpecStreams)[1] = t.ints(SpecComponents)[1] = 0;
             // A property set has to exist before its number can be stored. The specification is
             // expected without attributes and without a unit, so the set itself leaves no trace
             // in the record.
             t.ints(SpecPropertySet)[1] = report::makePropertySet({{{"TEMP"}}});
             t.ints(SpecVaryFeed)[1] = 2;
         },
         "5:\"PROP-DIFF \" 0.020000 0.015000 5.000E-03 MISSING MISSING MISSING MISSING\n"
         "5:\"MASS FEED 2 \" 72000 8:2010"},
    };
    for (const auto& row : rows) {
        Reported tower(smallCrudeTower());
        // Doubles the flows of the report: the variable's 10 per second becomes 10 * 3600 * 2 =
        // 72000 per hour. Ratios and temperature changes remain 10.000, which shows that the
        // factor isn't applied to everything.
        HDB_RPTGLB[ReportReal::ReportFactor] = 2;
        tower.ints(SpecType)[1] = row.type;
        tower.ints(SpecVaryCode)[1] = row.vary;
        tower.reals(SpecResult)[1] = 0.015;
        tower.reals(VaryValue)[1] = 10;
        row.change(tower);
        recordsOf(tower);
        EXPECT_EQ(around("DES_SPEC", 0, 2), std::string("\n= DES_SPEC\n1:\" \" ") + row.values + " 2:\" \"");
    }
}

// Compares the table with the printed report and with the table of product values. The target of
// 403 K is 129.85 C in both outputs.
TEST(SummaryOfSpecifications, AgreesWithReportAndProduct) {
    TowerInput t = smallCrudeTower();
    t.specifications = {{.type = "TEMP", .value = 403, .stage = 2, .vary = {.type = "MOLE-D"}}};
    Reported tower(t);
    // The solved result meets its target, so raising it by 0.25 makes the difference, target minus
    // result, -0.25. This fixes the sign, which the rows of the previous test, with positive
    // differences only, can't do alone.
    tower.reals(SpecResult)[1] += 0.25;
    // A number entered by the user replaces the position in the list, so the attributes are looked
    // up below under N_NPOINT 7 and not 1.
    tower.ints(SpecId)[1] = 7;
    const Records records = recordsOf(tower);
    EXPECT_EQ(listed(records, "DES_SPEC", 239) + ' ' + listed(records, "DES_SPEC", 241), "129.85 -0.25");
    EXPECT_EQ(words(linesWith(report::lines(), "COLUMN:     ATMOSPHERIC")),
              "\n1 TEMP COLUMN: ATMOSPHERIC C 129.85 -0.25000 ");
    EXPECT_EQ(listed(records, "DES_SPEC", 237, {{"N_NPOINT", "7"}}), "COLUMN: ATMOSPHERIC STAGE: 2");
    EXPECT_NEAR(records.real("DES_SPEC", 260), records.real("TWCSPC_M", 1137), 1e-6);
}

TEST(SummaryOfConnections, ShowsFeedsBeforeReturnsAndTheBypassLast) {
    TowerInput t = smallCrudeTower();
    t.furnace = {.type = Furnace::OwnStageWithBypass, .overflash = {.mole = 0.02}, .pressure = 2 * bar};
    // A second draw to the stripper, from stage 5, besides the usual one from stage 4. It is
    // expected as 0.002 * 3600 = 7.2 per hour under stream number 2.
    t.strippers[0].furtherFeeds = {{5, {.mole = 0.002}}};
    // The return to stage 6 comes last in the connection table, after the overhead to stage 3.
    // Directions and stages therefore read FROM 4, FROM 5, TO 3, TO 6.
    t.strippers[0].bottomsReturn = {.stage = 6, .flow = {.mole = 0.001}, .temperatureChange = -10};
    // The duty has to be cleared so that the temperature change of -60 determines the pumparound.
    // The duty then follows from the calculation.
    t.pumparounds[0].duty = {};
    t.pumparounds[0].temperatureChange = -60;
    Reported tower(t);
    const Records records = recordsOf(tower);
    EXPECT_EQ(listed(records, "PUMPAROUND", 313) + ' ' + listed(records, "PUMPAROUND", 314), "4 3");
    EXPECT_NEAR(records.real("PUMPAROUND", 173), -60, 1e-4);
    // The liquid is drawn from stage 4, so its return temperature must be that stage's temperature
    // less 60 degrees. This ties the pumparound table to the stage profile.
    EXPECT_NEAR(records.real("PUMPAROUND", 31), records.real("PPL_M", 31, stage(4)) - 60, 1e-4);
    EXPECT_EQ(listed(records, "MSCO_1", 237), "FEED, FEED, OVERHEAD, L-RETURN");
    EXPECT_EQ(listed(records, "MSCO_1", 238), "FROM, FROM, TO, TO");
    EXPECT_EQ(listed(records, "MSCO_1", 640), "4, 5, 3, 6");
    EXPECT_NEAR(records.real("MSCO_1", 63, {{"STRM_NO", "2"}}), 0.002 * hour, 1e-6);
    EXPECT_EQ(around("MF_CON", 0, 1),
              "\n= MF_CON\n1:VAPOR \"MAIN COL\" 6 LIQUID \"MAIN COL\" 7 BYPASS FURNACE 2:MISSING");
}

TEST(SummaryOfPorts, TellsTheKindOfEach) {
    TowerInput t = smallCrudeTower();
    t.products.push_back({.id = "SIDE", .stage = 5, .flow = {.mole = 0.001}});
    // A pseudo stream is a port without a stage in the table: its entry in the list of stages is a
    // dash, although it is taken from stage 3.
    t.pseudoStreams = {{.id = "SHOWN", .stage = 3}};
    t.heatFeeds = {{"QSTAGE", 1e4, 6}, {"QPA", -8e5}};
    t.heatProducts = {{"QCOND", 1}, {"QOUT"}};
    // The heat stream QPA supplies the pumparound's duty of -8e5, so no duty of its own may
    // remain.
    t.pumparounds[0].duty = {};
    t.pumparounds[0].heatFeed = "QPA";
    t.pumparounds[0].heatProduct = "QOUT";
    Reported tower(t);
    Records records = recordsOf(tower, Summary::Ports);
    // Read the values in threes as kind, stripper and stage. The crude is 0 MISSING 7, the
    // stripper's steam is 1 1 2, the heat to stage 6 is 2 MISSING 6, and the pumparound's heat is
    // kind 4 with neither stripper nor stage.
    EXPECT_EQ(around("IN_PORT", 0, 1),
              "\n= IN_PORT\n1:0 MISSING 7 0 MISSING 8 1 1 2 2 MISSING 6 4 MISSING 2:MISSING");
    EXPECT_EQ(listed(records, "OUT_PORT", 223), "1, 4, 2, 3, 5, 6, 9, 11");
    // The stages belong to the kinds in the same positions above. The bottoms, for example, have
    // kind 2 and stage 8, while the stripper's product has kind 5 and stage 2, counted within the
    // stripper.
    EXPECT_EQ(listed(records, "OUT_PORT", 313), "1, 1, 8, 5, 2, -, 1, -");
    EXPECT_EQ(calls::count("CU_SUMGUID"), 3);

    // The tables have no kind for the heat streams of a stripper's return.
    tower.ints(StripperReturnHeatInlet)[1] = std::exchange(tower.ints(PumparoundHeatInlet)[1], missingInt());
    // Moves the heat streams rather than copying them, so that no pumparound port remains. The
    // inlet then has no row at all, which the reader records as a deviation, whereas the outlet
    // keeps its row with a missing kind.
    tower.ints(StripperReturnHeatOutlet)[1] = std::exchange(tower.ints(PumparoundHeatOutlet)[1], missingInt());
    tower.ints(ProductPhase)[1] = static_cast<Int>(StreamPhase::Vapour);
    records = recordsOf(tower, Summary::Ports);
    EXPECT_EQ(listed(records, "IN_PORT", 223), "0, 0, 1, 2");
    EXPECT_TRUE(records.deviations.contains(Deviation::PortWithoutRow));
    EXPECT_EQ(listed(records, "OUT_PORT", 223), "0, 4, 2, 3, 5, 6, 9, -");

    // A second code for a vapour product must give the same kind, 0, as the one before it. The
    // liquid product at the start of the test had kind 1.
    tower.ints(ProductPhase)[1] = Phase::TotalVapour;
    EXPECT_EQ(listed(recordsOf(tower, Summary::Ports), "OUT_PORT", 223), "0, 4, 2, 3, 5, 6, 9, -");
}

TEST(SummaryOfRanges, HasPressureDropsInTheirOwnUnits) {
    TowerInput t = smallCrudeTower();
    t.pressures = {{1, 1.5 * bar}};
    // The drops are entered in bar and expected in mbar: 0.1 bar gives 100 and 0.25 bar gives 250.
    // Starts and ends are listed separately, so 2, 4 and 3, 8 describe the ranges 2 to 3 and 4 to
    // 8.
    t.drops.ranges = {{2, 3, 0.1 * bar}, {4, 8, 0.25 * bar}};
    t.strippers[0].drops.ranges = {{2, 2, 0.02 * bar}};
    Reported tower(t);
    Records records = recordsOf(tower);
    EXPECT_EQ(listed(records, "PPL_M", 298), "100, 250");  // mbar
    EXPECT_EQ(listed(records, "PPL_M", 313) + "; " + listed(records, "PPL_M", 314), "2, 4; 3, 8");
    EXPECT_EQ(listed(records, "PPLS_1", 298, {{"PDROP_SEC", "1"}, {"N_STRIP", "KEROSTR"}}), "20");

    // The first range now starts at the top stage, which has no stage above it. The second has an entered number,
    // and the stripper's first range is missing.
    tower.ints(PressureDropFrom)[1] = 1;
    // An entered number identifies the range in the table, so the range ending at stage 8 is found
    // under PDROP_SEC 9 and no longer under 2.
    tower.ints(PressureDropId)[2] = 9;
    // The count must cover the second entry before that entry is reported. The first one stays in
    // the count but is skipped for its missing start.
    tower.integer(StripperPressureDropSegments) = 2;
    tower.ints(StripperPressureDropId)[2] = 5;
    tower.ints(StripperPressureDropFrom)[1] = missingInt();
    // No drop is stored for this range, so the expected 20 mbar has to come from the pressures of
    // stages 1 and 2, which differ by the 0.02 bar entered above.
    tower.ints(StripperPressureDropFrom)[2] = 1;
    tower.ints(StripperPressureDropTo)[2] = 2;
    records = recordsOf(tower);
    EXPECT_EQ(listed(records, "PPL_M", 298), "100, 250");
    EXPECT_EQ(listed(records, "PPL_M", 314, {{"PDROP_SEC", "9"}}), "8");
    EXPECT_EQ(listed(records, "PPLS_1", 220) + ' ' + listed(records, "PPLS_1", 298), "5 20");
}

TEST(SummaryOfRanges, HasTheEfficienciesOfEachSection) {
    TowerInput t = smallCrudeTower();
    t.murphree = true;
    // Each range gives first stage, last stage, value and, for the last entry, the stripper.
    // Stages outside the ranges count as 1, hence the profile 1, 0.8, 0.8, 1, 0.9, 0.9, 1, 1 over
    // the 8 stages.
    t.efficiencies = {{2, 3, 0.8}, {5, 6, 0.9}, {1, 1, 0.7, 1}};
    Reported tower(t);
    const Records records = recordsOf(tower);
    EXPECT_EQ(listed(records, "TRAYEFFM", 810) + ' ' + listed(records, "TRAYEFFS", 810), "MURPHREE MURPHREE");
    EXPECT_EQ(listed(records, "TRAYEFFM", 1178, {{"COMPONENTS", "KERO"}}), "1, 0.8, 0.8, 1, 0.9, 0.9, 1, 1");
    EXPECT_EQ(listed(records, "PPV_M", 212), "0.8, 0.9");
    EXPECT_EQ(listed(records, "PPV_M", 313) + "; " + listed(records, "PPV_M", 314), "2, 5; 3, 6");
    EXPECT_EQ(listed(records, "PPVS_1", 212, {{"EFF_SEC", "1"}, {"N_STRIP", "KEROSTR"}}), "0.7");
}

/// The summary shows thermal efficiencies only if the tower also has vaporization or Murphree efficiencies.
TowerInput withThermalEfficiencies(const std::vector<EfficiencyRange>& values, ThermalPhase phase) {
    TowerInput t = smallCrudeTower();
    t.condenser = Condenser::Total;
    t.condenserTemperature = {};
    t.specifications = {};
    // This ordinary efficiency is what makes the thermal ones visible. It also comes first among
    // the efficiencies expected of the main column, as in 0.95, 0.9, 0.8.
    t.efficiencies = {{2, 3, 0.95}};
    t.thermalEfficiencies = values;
    t.thermalPhase = phase;
    return t;
}

TEST(SummaryOfRanges, HasThermalEfficienciesAndTheStateThatTheyFallShortOf) {
    Reported tower(withThermalEfficiencies({{2, 3, 0.9}, {5, 5, 0.8}, {1, 1, 0.85, 1}}, ThermalPhase::Vapour));
    // Asks for the detailed tables, such as DPLS_TEM and DPLS_MC, which are not written otherwise.
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    Records records = recordsOf(tower);
    EXPECT_EQ(listed(records, "TRAYEFFM", 810), "VAPOR");
    EXPECT_EQ(listed(records, "PPV_M", 212) + "; " + listed(records, "PPV_M", 810),
              "0.95, 0.9, 0.8; VAPOR, VAPOR");
    // The second thermal section starts at stage 5. Thermal sections are numbered by themselves,
    // without counting the ordinary efficiency range before them.
    EXPECT_EQ(listed(records, "PPV_M", 313, {{"THEFF_SEC", "2"}}), "5");
    EXPECT_EQ(listed(records, "PPVS_1", 212, {{"THEFF_SEC", "1"}, {"N_STRIP", "KEROSTR"}}), "0.85");
    EXPECT_EQ(listed(records, "PPS_M", 293), "");

    // A part of the hot vapour passes stage 5 unchanged, and the liquid is in its equilibrium state.
    const auto on5 = [&](const char* table, Int property) { return records.real(table, property, stage(5)); };
    EXPECT_GT(on5("PPL_M", 294), on5("PPL_M", 293) + 1);
    EXPECT_NEAR(on5("DPLS_TEM", 61) / on5("PPL_M", 61), 1, 1e-9);
    EXPECT_GT(on5("DPLS_TEM", 88), on5("DPLS_TEM", 61));
    for (const Int ofLiquid : {925, 927})
        EXPECT_NEAR(on5("DPLS_TEM", ofLiquid) / on5("DPLS_MC", ofLiquid), 1, 1e-9);
    // The mean molar mass of the equilibrium vapour, summed as fraction times molar mass over the
    // components. Property 928 must agree with it, which shows that the value is for the
    // equilibrium composition in XYEQ_M.
    Real molarMass = 0;
    for (const Component& component : tower.input().components)
        for (const Cell& y : records.cells("XYEQ_M", 36, {{"COMPONENTS", component.id}, {"TRAY_NO", "5"}}))
            molarMass += std::get<Real>(y.value) * component.molarMass;
    EXPECT_NEAR(on5("DPLS_TEM", 928) / molarMass, 1, 1e-9);
    // The stripper's stages follow the main column's 8, so its first stage is entry 8 + 1 = 9. The
    // factor turns a flow per second into one per hour.
    EXPECT_DOUBLE_EQ(records.real("DTES_1", 8101, stage(1)), tower.reals(StageEquilibriumFlow)[9] * hour);

    // A missing type leaves a dash in the table, and type 2 reads LIQUID. The efficiencies
    // themselves needn't be solved again for this.
    tower.ints(ThermalSectionType)[1] = missingInt();
    tower.ints(ThermalSectionType)[2] = 2;
    EXPECT_EQ(listed(recordsOf(tower), "PPV_M", 810), "-, LIQUID");
}

/// The thermal efficiencies are removed after the first run, or are no longer solved for.
TEST(SummaryOfRanges, ShowsNoEquilibriumStreamOfAnEarlierRun) {
    // Each case gives the word to clear and the table that XYEQ_M must then repeat: the liquid
    // fractions when the sections are removed, the vapour fractions when Newton's method is not
    // allowed.
    const struct {
        IntWord word;
        const char* sameTable;
        Int sameProperty;
    } switches[] = {{ThermalSectionEntries, "TRAY_X_M", 36}, {NewtonAllowed, "TRAY_Y_M", 39}};
    for (const auto& [word, sameTable, sameProperty] : switches) {
        SCOPED_TRACE(word);
        Reported tower(withThermalEfficiencies({{2, 5, 0.8}}, ThermalPhase::Vapour));
        HDB_APDYN[DynamicsWord::Wanted] = 1;
        // The first run has already filled the equilibrium results. Clearing the word and running
        // again leaves those old values in the block, where the report could pick them up by
        // mistake.
        tower.integer(word) = 0;
        tower.run(library());
        // Without a solved second run, the comparison of compositions would say nothing about
        // stale results.
        ASSERT_TRUE(solved(tower));
        const Records records = recordsOf(tower);
        EXPECT_EQ(listed(records, "XYEQ_M", 36, stage(5)), listed(records, sameTable, sameProperty, stage(5)));
        // No equilibrium flow may be shown at all, not even one equal to the stage's own flow.
        EXPECT_EQ(listed(records, "DPLS_TEM", 8101, stage(5)), "");
    }
}

// A last stage of 0 means that the entry is for one stage. Such entries are listed by stage and
// value, and an efficiency of exactly 1 is listed too, as for stages 2 and 6.
TEST(SummaryOfRanges, HasTheThermalEfficienciesOfSingleStages) {
    Reported tower(
        withThermalEfficiencies({{2, 0, 1}, {4, 0, 0.95}, {6, 0, 1}, {2, 0, 0.9, 1}}, ThermalPhase::Liquid));
    const Records records = recordsOf(tower);
    EXPECT_EQ(listed(records, "PPV_M", 58) + "; " + listed(records, "PPV_M", 1178), "2, 4, 6; 1, 0.95, 1");
    EXPECT_EQ(listed(records, "PPVS_1", 1178, {{"THEFF_STG", "2"}}), "0.9");
}

TEST(SummaryOfStages, PartsTheLiquidWhereItHoldsFreeWater) {
    TowerInput t = smallCrudeTower();
    // Free water is allowed on stages 1 and 2. The liquid tables and the K-value table are then
    // replaced by separate ones for the two liquids, and several others are dropped.
    t.freeWaterStages = {{1, 2}};
    Reported tower(t);
    const Records records = recordsOf(tower);
    for (const char* name : {"TRAYX1_M", "TRAYK1_M", "TRAYK2_M", "TRAYKL_M", "TRAY_K_S"})
        EXPECT_TRUE(records.has(name)) << name;
    for (const char* name : {"TRAY_K_M", "PP3S_1", "DPLS_MC", "R4_DPLS", "TRAYEFFM", "HYD_M"})
        EXPECT_FALSE(records.has(name)) << name;
    // The flows of the two liquids must add up to the flow that the stage profile gives for stage
    // 1.
    EXPECT_NEAR(records.real("PP3_M", 644, stage(1)) + records.real("PP3_M", 646, stage(1)),
                records.real("PPS_M", 63, stage(1)), 1e-6);
    const auto ofWater = [&](const char* table, Int property) {
        return records.real(table, property, {{"COMPONENTS", water().id}, {"TRAY_NO", "2"}});
    };
    // On stage 2 the K-value times the fraction in the first liquid must give water's vapour
    // fraction. The next check ties the two K-values together: property 96 is the first divided by
    // the second.
    EXPECT_NEAR(ofWater("TRAYK1_M", 41) * ofWater("TRAYX1_M", 37), ofWater("TRAY_Y_M", 39), 1e-6);
    EXPECT_NEAR(ofWater("TRAYK2_M", 42) * ofWater("TRAYKL_M", 96) / ofWater("TRAYK1_M", 41), 1, 1e-9);

    // The detailed tables are requested only now, because the check above expects DPLS_MC to be
    // absent without them. No new run is needed.
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    const Records detailed = recordsOf(tower);
    EXPECT_DOUBLE_EQ(detailed.real("PP3_M", 90, stage(1)), detailed.real("DPLS_SC", 90));
    EXPECT_DOUBLE_EQ(detailed.real("DPLS_MC", 996, stage(1)), detailed.real("DPLS_SC", 996));
}

TEST(SummaryOfFlashes, HasTheFeedsOfTheMainColumnWhereverTheSteamIsListed) {
    // Returns the text of the flash table rather than parsed records. The records are read only so
    // that the report is written, and the text is taken before the next tower replaces it.
    const auto flashesOf = [](const TowerInput& t) {
        Reported tower(t);
        HDB_APDYN[DynamicsWord::Wanted] = 1;
        recordsOf(tower);
        return around("R4_DPLS", 0, 1);
    };
    TowerInput t = smallCrudeTower();
    t.trays = {{.from = 2, .to = 7}};  // needed for a flash of the feeds
    const std::string steamLast = flashesOf(t);
    // Moves the last feed, the stripper's steam, to the front. If feeds were picked by position,
    // the table would now show that steam in place of one of the main column's feeds.
    std::ranges::rotate(t.feeds, t.feeds.end() - 1);
    EXPECT_EQ(flashesOf(t), steamLast);
    EXPECT_TRUE(holds(around("R4_DPLS", 5, 0), "3:FLASH-ID 1:\"CRUDE \" \"STEAM \" 2:"));
}

TEST(SummaryOfFlashes, HasNoDensityForATopLiquidWithoutVolume) {
    Reported tower(towers::depropaniser(8));
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    const Records records = recordsOf(tower);
    // The top liquid appears in two tables, so its density must agree with the profile of stage 1
    // before the case without a liquid is tried.
    EXPECT_DOUBLE_EQ(records.real("DPLS_SC", 11006), records.real("DPLS_MC", 925, stage(1)));
    EXPECT_DOUBLE_EQ(records.real("DPLS_SC", 61), records.real("PPL_M", 61, stage(1)));

    // Clears the liquid composition of the top stage. The fractions are stored component by
    // component with 8 stages each and counted from 1, so the second component's entry for stage 1
    // is 8 * 1 + 1 = 9.
    for (Int c = 0; c < std::ssize(tower.input().components); ++c) tower.reals(LiquidFraction)[8 * c + 1] = 0;
    EXPECT_EQ(recordsOf(tower).real("DPLS_SC", 11006), missingReal());
}

TEST(SummaryOfHydraulics, FollowsTheReportOptions) {
    // Lists the first property of each table with the given name, in the order written. It expects
    // every such table to have at least one cell, since at() throws on an empty one.
    const auto properties = [](const Records& records, const std::string& name) {
        std::string codes;
        for (const auto& table : records.tables)
            if (table.name == name) codes += ' ' + std::to_string(table.cells.at(0).property);
        return codes;
    };
    TowerInput t = smallCrudeTower();
    // Both of the stripper's stages are rated, but only stages 2 to 7 of the main column's 8. That
    // is why properties 93 and 95 are expected for the stripper alone.
    t.trays = {{.stripper = 1, .from = 1, .to = 2, .diameter = 1.0}, {.from = 2, .to = 7}};
    t.report.hydraulicAnalysis = true;
    t.report.extendedHydraulics = t.report.volumeFlows = false;
    Reported tower(t);
    const Records records = recordsOf(tower);
    EXPECT_EQ(properties(records, "HYDS_1"), " 293 294 242 243 244 245 246 247 248 249 250 251 252");
    // Only the stripper has limits, because all its stages are rated.
    EXPECT_EQ(properties(records, "HYDM_M"), " 19 64 63 94");
    EXPECT_EQ(properties(records, "HYDSS_1"), " 19 64 93 63 94 95");
    // Properties 19 and 63 are the lower ends of two ranges, and 93 and 95 are the upper ends.
    // Swapped columns would pass the list of codes but fail here.
    for (const auto& [least, most] : {std::pair(19, 93), {63, 95}})
        EXPECT_LT(records.real("HYDSS_1", least, stage(1)), records.real("HYDSS_1", most, stage(1)));
    EXPECT_FALSE(records.has("HYDV_M"));
    EXPECT_FALSE(records.has("TARG_M"));
}

TEST(SummaryOfHydraulics, HasTheSteamThatEntersBelowTheBottomStage) {
    TowerInput t = smallCrudeTower();
    t.trays = {{.from = 2, .to = 7}};
    // The tower has 8 stages, so stage 9 is valid only for vapour that enters above it and so
    // reaches stage 8. The table must keep the stage as entered, giving 9 after the crude's 7.
    t.feeds[1].stage = 9;
    t.feeds[1].place = FeedPlace::VapourAbove;
    Reported tower(t);
    EXPECT_EQ(listed(recordsOf(tower), "HYD_M", 977), "7, 9");
}

TEST(SummaryOfDuties, HasTheReboilerOfAStripper) {
    TowerInput t = smallCrudeTower();
    // The last feed is the stripper's steam. The feed and the stripper's reference to it have to
    // go together, and the reboiler then takes over the steam's task.
    t.feeds.pop_back();
    t.strippers[0].steam = "";
    t.strippers[0].reboilerDuty = 1e5;
    Reported tower(t);
    // Entry 1 belongs to the main column, so the first stripper's ratio is entry 2. The duty next
    // to it is 1e5 W, shown as 0.1 MW.
    tower.reals(BoilupRatioUsed)[2] = 0.25;
    const Records records = recordsOf(tower);
    EXPECT_EQ(listed(records, "INFO_S", 7) + ' ' + listed(records, "INFO_S", 150), "0.1 0.25");
}

TEST(SummaryOfDuties, HasZeroForWhatTheTowerLacks) {
    Reported vacuum(towers::vacuumTower());
    vacuum.integer(CondenserType) = Condenser::None;
    // With neither condenser nor reboiler, nonzero values in these words must not reach the table.
    // Zeros here would let the test pass even if the words were copied unchecked.
    vacuum.reals(CondenserDuty)[1] = vacuum.reals(ReboilerDuty)[1] = 1e5;  // as a heater would leave them
    Records records = recordsOf(vacuum);
    EXPECT_EQ(listed(records, "RES_D", 8) + ' ' + listed(records, "RES_D", 7), "0 0");
    EXPECT_DOUBLE_EQ(records.real("RES_D", 62), vacuum.real(FurnaceStageDuty) / megawatt);
    EXPECT_FALSE(records.has("M-FCONNECT"));

    Reported plain(towers::depropaniser(8));
    records = recordsOf(plain);
    EXPECT_DOUBLE_EQ(records.real("RES_D", 7), plain.reals(ReboilerDuty)[1] / megawatt);
    // A tower without a furnace gets a zero duty rather than a missing one, just as the vacuum
    // tower does for its condenser and reboiler.
    EXPECT_EQ(records.real("RES_D", 62), 0);
    EXPECT_TRUE(holds(around("TRAY_X_M", 1, 0), "& %ID_NCC &"));
}

// The furnace heats the bottom stage by 2 MW, or by 0.5 MW in addition to a reboiler's 1.5 MW.
TEST(SummaryOfDuties, CountsAFurnaceOnTheBottomStageOnce) {
    // Both cases bring 2 MW to the bottom stage. With a reboiler the furnace's share is added to
    // it, 1.5 + 0.5 = 2, and the furnace's own duty must be zero, or the heat would be counted
    // twice.
    for (const bool reboiler : {false, true}) {
        SCOPED_TRACE(reboiler ? "with a reboiler" : "without a reboiler");
        TowerInput t = towers::depropaniser();
        t.feeds.push_back(t.feeds[0]);
        t.feeds[1].id = "HOTFEED";
        t.feeds[1].total = 0.01;
        // The heated feed must enter the bottom stage, because the two duties meet only there.
        t.feeds[1].stage = t.stages;
        t.feeds[1].place = FeedPlace::Furnace;
        // The heat at the bottom is fixed in both cases, so the reflux ratio is left to follow
        // from it.
        t.refluxRatio = {};
        t.reboiler = reboiler;
        if (reboiler) t.reboilerDuty = 1.5 * megawatt;
        t.furnace = {.type = tower::Furnace::Heater, .duty = (reboiler ? 0.5 : 2) * megawatt};
        Reported tower(t);
        // The arguments are counted from 0 here. Entries 1 and 2 are the duties of reboiler and
        // furnace, checked in watts before the same values are checked in megawatts in the
        // summary.
        const std::vector<double> duties = calls::last("HDB_MSTAS1").arguments;
        const double ofReboiler = reboiler ? 2 : 0, ofFurnace = reboiler ? 0 : 2;
        EXPECT_DOUBLE_EQ(duties.at(1), ofReboiler * megawatt);
        EXPECT_DOUBLE_EQ(duties.at(2), ofFurnace * megawatt);

        const Records records = recordsOf(tower);
        EXPECT_DOUBLE_EQ(records.real("INFO_M", 7), ofReboiler);
        EXPECT_DOUBLE_EQ(records.real("RES_D", 7), ofReboiler);
        EXPECT_DOUBLE_EQ(records.real("RES_D", 62), ofFurnace);
        EXPECT_EQ(records.cells("INFO_M", 150).empty(), !reboiler) << "boilup ratio";

        const Lines input = between(report::lines(), "COLUMN SPECIFICATIONS", "FURNACE SPECIFICATIONS");
        // The specifications repeat what was entered, 1.5 MW, and not the total of 2 MW that the
        // results show.
        EXPECT_EQ(words(linesWith(input, "REBOILER")), reboiler ? "\nREBOILER DUTY MW 1.50000 " : "\nNO REBOILER");
        EXPECT_EQ(linesWith(report::lines(), "BOILUP RATIO").empty(), !reboiler);
    }
}

}  // namespace
