// The report's copy of the input, and the names in it. Words that no data sheet has are set after the tower is
// solved.
#include <type_traits>
#include <utility>

#include "../whole_tower/data_sheets.h"
#include "block/varies.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/report/property_sets.h"
#include "devhost/tower/results.h"
#include "host/report/outw.h"
#include "printed.h"
#include "tests/towers.h"

namespace printed {
namespace {

// Drops the column's label and both flags for given IDs, so that later reports name parts by kind
// and number, such as MAIN COLUMN, STRIPPER-1 and PA-1. It changes the tower in place, so lines
// that need the IDs must be made before the call.
void withoutIds(Tower& tower) {
    tower.integer(ColumnLabel) = missingInt();
    tower.integer(StrippersHaveIds) = tower.integer(PumparoundsHaveIds) = 0;
}

// The tower is given streams of many kinds, and the echo must name the part, the stage within that
// part, and the kind in brackets. Stages of a stripper count from its own top: its feed and
// overhead stand at stage 1, its bottoms at stage 2.
TEST(ReportEcho, TellsWhereEachStreamMeetsTheTower) {
    TowerInput t = smallCrudeTower();
    t.pumparounds[0].heatProduct = "COOLER";
    // CONDENS brings its own stage. COOLER and REBOIL have none and get their place from the
    // pumparound and the stripper that name them as heat product.
    t.heatProducts = {{"COOLER"}, {"CONDENS", 1}, {"REBOIL"}};
    t.strippers[0].heatProduct = "REBOIL";
    // TRAY5 and INSIDE give a stage. The others name a pumparound or stripper by number, and the
    // report has to find the stage itself: PADRAW comes out at 4, where the pumparound is drawn.
    t.pseudoStreams = {{.id = "TRAY5", .stage = 5},
                       {.id = "PADRAW", .what = PseudoStream::PumparoundDraw, .pumparound = 1},
                       {.id = "DRAW", .what = PseudoStream::StripperFeed, .stripper = 1},
                       {.id = "OVERHEAD", .what = PseudoStream::StripperVapour, .stripper = 1},
                       {.id = "BOTTOM", .what = PseudoStream::StripperBottoms, .stripper = 1},
                       {.id = "INSIDE", .stage = 2, .stripper = 1}};
    Reported tower(t);
    withoutIds(tower);
    // The expected text starts with the KEROSENE line itself, so the first stream checked is a
    // material product and the rest follow in the order pseudo streams, then heat streams.
    EXPECT_EQ(words(between(reportOf(tower), "KEROSENE", "PROPERTY OPTION")), R"(
KEROSENE STRIPPER-1 2 MATERIAL
TRAY5 MAIN COLUMN 5 PSEUDO (STAGE)
PADRAW MAIN COLUMN 4 PSEUDO (PA)
DRAW STRIPPER-1 1 PSEUDO (FEED)
OVERHEAD STRIPPER-1 1 PSEUDO (OVHD)
BOTTOM STRIPPER-1 2 PSEUDO (LRETURN)
INSIDE STRIPPER-1 2 PSEUDO (STAGE)
COOLER MAIN COLUMN 4 HEAT (PA)
CONDENS MAIN COLUMN 1 HEAT
REBOIL STRIPPER-1 2 HEAT (REBOILER))");

    // Exchanges the outlets, so that REBOIL now belongs to the duty of the liquid return. The
    // stage stays 2 and just the word in brackets changes from REBOILER to L-RETURN. The swap must
    // follow the first report, which expects REBOILER.
    std::swap(tower.ints(StripperHeatOutlet)[1], tower.ints(StripperReturnHeatOutlet)[1]);
    EXPECT_EQ(words(linesWith(reportOf(tower), "REBOIL ")), "\nREBOIL STRIPPER-1 2 HEAT (L-RETURN)");
}

// With the IDs removed after solving, the same names must appear in the stream table, the section
// headings and the pumparound table.
TEST(ReportEcho, NamesPartsWithoutIdsByNumber) {
    Reported tower(twoStrippers());
    withoutIds(tower);
    const Lines lines = reportOf(tower);
    // Only the start is compared: number, name, draw stage 4 and return stage 3. What follows on
    // the line is left open.
    EXPECT_TRUE(words(linesWith(lines, "PA-")).starts_with("\nPUMPAROUND PA-1:\n1 PA-1 4 3 "));
    EXPECT_EQ(words(linesWith(lines, "STRIPPER-2")), R"(
GASOIL STRIPPER-2 2 MATERIAL
******* STRIPPER-2: *******
**** CONNECTING STREAMS BETWEEN MAIN COLUMN / STRIPPER-2 ****
******** STRIPPER-2: *******)");
    // The heading of the main column has a blank before its colon, unlike that of STRIPPER-2, and
    // is expected twice.
    EXPECT_EQ(linesWith(lines, "******* MAIN COLUMN : *******").size(), 2u);
}

TEST(ReportEcho, ShowsPropertySections) {
    TowerInput t = twoStrippers();
    // The first section covers stages 2 to 4 of the main column. The second gives just its first
    // stage, in stripper 2, and is printed as the range 1 to 1.
    t.propertySections = {{{2, 4}, "HEAVY"}, {{.from = 1, .stripper = 2}, "STEAM"}};
    Reported tower(t);
    // Entry 1 is the section with HEAVY. A Henry set without a known name leaves its column blank,
    // whereas the section with STEAM shows NONE.
    tower.ints(IntList{PropertySectionOptions + 1})[1] = 77;  // unknown Henry set
    // A missing option must not leave a gap or a marker in the row: the first section still ends
    // with APPARENT, IDEAL and 3.
    tower.ints(IntList{PropertySectionOptions + 4})[1] = missingInt();
    EXPECT_EQ(words(between(reportOf(tower), "PROP-SECTION", "BALANCE")), R"(
**** PROP-SECTION SPECIFICATIONS FOR MAIN COLUMN ****
OPTION HENRY TRUE/ FREE SOLU-
STG1 STG2 SET COMP-ID APPARENT WATER WATER
2 4 HEAVY APPARENT IDEAL 3
**** PROP-SECTION SPECIFICATIONS FOR STRIPPER ****
OPTION HENRY TRUE/ FREE SOLU-
STRIPPER STG1 STG2 SET COMP-ID APPARENT WATER WATER
2 1 1 STEAM NONE APPARENT IDEAL 1)");
}

// Enters many specifications at once, each with the number of its word as value.
TEST(ReportEcho, ShowsEachSpecificationInItsUnits) {
    TowerInput t = smallCrudeTower();
    // Without results the part from LIQUID BOTTOMS on holds just the stripper's specifications,
    // which can then be compared as a whole.
    t.report.results = false;
    // Gives the stripper a liquid return that the tower can be solved with. Its flow and duty are
    // overwritten below, and the return stage 6 is printed as entered.
    t.strippers[0].bottomsReturn = {.stage = 6, .flow = {.mole = 0.001}, .duty = 0};
    Reported tower(t);
    // Flows go from seconds to hours and are then scaled: 53 becomes 53 * 3600 / 3.6 = 53000.
    // Duties are scaled too, so 39 W is printed as 39 / 3.6 = 10.833 W, or 1.0833E-05 MW.
    // Temperatures and ratios are not scaled: 50 K gives -223.150 C, and the ratio 62 stays 62.
    HDB_RPTGLB[ReportReal::ReportFactor] = 1 / 3.6;  // flows are printed times a thousand
    // Since each word holds its own number, a line that reads the wrong word shows a wrong value.
    // The loop relies on the words of this range being numbered without a gap.
    for (Int word = FurnaceDuty; word <= BottomDutyGiven; ++word)
        tower.real(RealWord{word}) = static_cast<Real>(word);
    // Its number is 73, printed as 73 / 3.6 = 20.278 W, or 2.0278E-05 MW.
    tower.real(CondenserDutyGiven) = static_cast<Real>(CondenserDutyGiven);  // has priority over TopDutyGiven
    // These are lists with one entry for each pumparound or stripper, so the first entry gets the
    // number of the list: list 82 gives 82000 CUM/HR. A temperature is shifted to Celsius, 86 to
    // -187.150, but a temperature change stays in kelvin, 87 to 87.0000.
    for (const RealList list :
         {PumparoundVolumeFlow, PumparoundMoleFlow, PumparoundMassFlow, PumparoundDuty, PumparoundTemperature,
          PumparoundTemperatureChange, StripperBottomsVolumeFlow, StripperBottomsMoleFlow, StripperBottomsMassFlow,
          StripperReturnVolumeFlow, StripperReturnMoleFlow, StripperReturnMassFlow, StripperReturnDuty,
          StripperReturnTemperature, StripperReturnTemperatureChange})
        tower.reals(list)[1] = static_cast<Real>(list);
    const Lines lines = reportOf(tower);
    // Two excerpts are joined. What stands between the first PRESSURE line and LIQUID BOTTOMS
    // isn't compared here.
    EXPECT_EQ(
        words(between(lines, "NUMBER OF STAGES", "PRESSURE")) + words(between(lines, "LIQUID BOTTOMS", "the end")),
        R"(
NUMBER OF STAGES 8
DISTILLATE RATE KG/HR 53000.0
CONDENSER TEMPERATURE C -223.150
REFLUX RATE CUM/HR 57000.0
DISTILLATE RATE CUM/HR 51000.0
DISTILLATE RATE KMOL/HR 52000.0
BOTTOMS RATE KMOL/HR 55000.0
MASS REFLUX RATIO 62.0000
STDVOL REFLUX RATIO 60.0000
MOLAR REFLUX RATIO 61.0000
REFLUX RATE KMOL/HR 58000.0
REFLUX RATE KG/HR 59000.0
BOTTOMS RATE KG/HR 56000.0
BOTTOMS RATE CUM/HR 54000.0
CONDENSER DUTY MW 2.0278E-05
REBOILER DUTY MW 1.7778E-05
DIST + REFLUX SUBCOOLED TEMP C -223.150
**** FURNACE SPECIFICATIONS ****
DUTY MW 1.0833E-05
TEMPERATURE C -233.150
MOLE OVERFLASH 44.0000
MSAA OVERFLASH 43.0000
STDVOL OVERFLASH 42.0000
OVERFLASH FLOW KMOL/HR 47000.0
OVERFLASH FLOW KG/HR 46000.0
OVERFLASH FLOW CUM/HR 45000.0
**** PUMPAROUND SPECIFICATIONS ****
PUMPAROUND TOPPA :
DRAW STAGE 4
RETURN STAGE 3
FLOW KMOL/HR 83000.0
FLOW KG/HR 84000.0
FLOW CUM/HR 82000.0
DUTY MW 2.3611E-05
TEMPERATURE C -187.150
DELTA TEMPERATURE K 87.0000
LIQUID BOTTOMS RETURN STAGE TO MAIN COLUMN 6
BOTTOMS RATE KMOL/HR 109000
BOTTOMS RATE KG/HR 110000
BOTTOMS RATE CUM/HR 108000
FLOW FOR LIQUID RETURN STREAM KMOL/HR 115000
FLOW FOR LIQUID RETURN STREAM KG/HR 116000
FLOW FOR LIQUID RETURN STREAM CUM/HR 114000
NO REBOILER
DUTY FOR LIQUID RETURN STREAM MW 3.2500E-05
TEMP FOR LIQUID RETURN STREAM C -155.150
DELT FOR LIQUID RETURN STREAM K 119.000)");
}

/// A drum is neither condenser nor reboiler.
TEST(ReportEcho, CallsTheDutyOfASingleStageItsHeatDuty) {
    // Turns the column into one stage with feed, vapour product and pressure all on stage 1.
    // Without a reboiler, the duty of that stage remains to be specified.
    TowerInput t = towers::depropaniser(1);
    t.feeds[0].stage = 1;
    t.condenser = Condenser::PartialBoth;
    t.reboiler = false;
    t.products[0].phase = StreamPhase::Vapour;
    t.pressures = {{1, 16e5}};
    // Both specifications of the full column are withdrawn, since the duty takes their place.
    t.distillate = t.refluxRatio = {};
    // Copied before the condenser duty is set, so that this variant gets its 8e5 W from a heat
    // stream alone.
    TowerInput supplied = t;
    t.condenserDuty = 8e5;
    supplied.heatFeeds = {{"HEAT", 8e5, 1}};
    supplied.feeds[0].place = FeedPlace::Furnace;
    // The furnace heats the feed by another 3e5 W. It must not be counted in the stage's duty,
    // which stays 0.800000 MW and doesn't become 1.1.
    supplied.furnace = {.type = Furnace::Heater, .duty = 3e5};
    for (const auto& input : {t, supplied}) {
        Reported tower(input);
        // Shows that the solved tower accounts for the heat in either form before its echo is
        // compared. The expected text is the same for both inputs.
        EXPECT_LT(balance(tower).enthalpy, 1e-7);
        EXPECT_EQ(words(between(reportOf(tower), "COLUMN SPECIFICATIONS", "SPECIFICATIONS")),
                  "\n**** COLUMN SPECIFICATIONS ****\nNUMBER OF STAGES 1\nHEAT DUTY MW 0.800000\nNO REBOILER");
    }
}

/// A duty that heat streams and heaters supply can be the second specification. The furnace has separate lines.
TEST(ReportEcho, ShowsASuppliedDutyOfCondenserOrReboiler) {
    // A feed to the bottom stage is the harder case: its furnace then acts on the stage of the
    // reboiler, and the two duties could be mixed up.
    constexpr int bottom = 24, inside = 12;
    // A row combines a heat stream with heaters and a furnace, and names the line expected. In the
    // second row a heater on the bottom stage is added: 2.2e6 + 1e5 W gives 2.30000 MW. In the
    // last three a furnace, with a given duty or a temperature of 380 K, leaves the 2.20000 MW as
    // it is, wherever the feed enters.
    const struct {
        HeatFeed supplied;
        std::vector<StageValue> heaters;
        int feedStage;
        FurnaceInput furnace;
        const char* line;
    } rows[] = {
        {{"COOL", -2e6, 1}, {}, inside, {}, "CONDENSER DUTY MW -2.00000"},
        {{"HEAT", 2.2e6, bottom}, {{bottom, 1e5}}, inside, {}, "REBOILER DUTY MW 2.30000"},
        {{"HEAT", 2.2e6, bottom}, {}, inside, {Furnace::Heater, 3e5}, "REBOILER DUTY MW 2.20000"},
        {{"HEAT", 2.2e6, bottom}, {}, bottom, {Furnace::Heater, 3e5}, "REBOILER DUTY MW 2.20000"},
        {{"HEAT", 2.2e6, bottom}, {}, bottom, {Furnace::Heater, {}, 380}, "REBOILER DUTY MW 2.20000"},
    };
    for (const auto& row : rows) {
        TowerInput t = towers::depropaniser(bottom);
        // Leaves the distillate rate as the one direct specification, so that the supplied duty
        // becomes the second.
        t.refluxRatio = {};
        t.heatFeeds = {row.supplied};
        t.heaters = row.heaters;
        t.feeds[0].stage = row.feedStage;
        // The feed goes through the furnace just in rows that have one.
        if (row.furnace.type != Furnace::None) t.feeds[0].place = FeedPlace::Furnace;
        t.furnace = row.furnace;
        Reported tower(t);
        // The duty must follow the distillate rate directly, with no further line before the next
        // heading. A second duty line or a leftover ratio would fail here.
        EXPECT_EQ(words(between(reportOf(tower), "DISTILLATE RATE", "****")),
                  std::string("\nDISTILLATE RATE KMOL/HR 133.200\n") + row.line);
    }
}

TEST(ReportEcho, ShowsWhatIsGivenForStages) {
    Reported tower(twoStrippers());
    // Writes the values to entries 1, 2 and so on, in the order given: set(HeaterStage, 3, 5)
    // makes entry 1 stage 3 and entry 2 stage 5. The type of the list decides whether the integer
    // or the real words are written.
    const auto set = [&](auto list, auto... values) {
        Int i = 0;
        if constexpr (std::is_same_v<decltype(list), IntList>)
            ((tower.ints(list)[++i] = values), ...);
        else
            ((tower.reals(list)[++i] = values), ...);
    };
    // Marks an entry as not given. Heater 1 on stage 3 therefore has no line, while heater 2 on
    // stage 5 shows 2.00000 MW. In a row of component efficiencies that has a value, the gaps are
    // printed as MISSING.
    const Real none = missingReal();
    // The first runback has both a mass and a volume flow, and the mass flow is shown: 2 * 3600 =
    // 7200 KG/HR. The second has a volume flow alone: 0.01 * 3600 = 36 CUM/HR. A runback names the
    // pumparound or the duty stage that is varied for it.
    for (const IntWord entries : {HeaterEntries, Runbacks, StageEfficiencyEntries}) tower.integer(entries) = 2;
    // With one entry for each stripper, position 2 of a stripper's list belongs to SECOND. The
    // pressures none and 1.7e5 thus print 1.70000 bar for SECOND and no pressure table for
    // KEROSTR.
    for (const IntWord entries :
         {PressureDropSegments, TemperatureEstimates, ComponentEfficiencyEntries, ThermalSectionEntries,
          EfficiencyKind, StripperPressureEntries, StripperPressureDropSegments, StripperStageEfficiencyEntries,
          StripperSectionEfficiencyEntries, StripperComponentEfficiencyEntries, StripperThermalStageEntries})
        tower.integer(entries) = 1;
    tower.integer(PressureDropKind) = 3;
    tower.integer(ThermalEfficiencyType) = 2;
    set(HeaterStage, 3, 5);
    set(HeaterDuty, none, 2e6);
    set(PressureDropFrom, 2);
    set(PressureDropTo, 6);
    set(PressureDropValue, 2e4);
    set(RunbackStage, 4, 5);
    set(RunbackMassFlow, 2.0, none);
    set(RunbackVolumeFlow, 9.0, 0.01);
    set(RunbackPumparound, 1);
    set(RunbackDutyStage, 0, 6);
    set(TemperatureEstimateStage, 8);
    set(TemperatureEstimate, 573.15);
    set(ComponentEfficiencyComponent, 4);
    set(ComponentEfficiency, none, none, 0.6);
    set(StageEfficiencyStage, 2, 6);
    set(StageEfficiency, none, 0.8);
    set(ThermalSectionFrom, 2);
    set(ThermalSectionTo, 3);
    set(ThermalSectionType, 7);
    set(ThermalSectionEfficiency, 0.9);
    // Entries of the second stripper.
    set(StripperPressureStage, 1);
    set(StripperGivenPressure, none, 1.7e5);
    set(StripperPressureDropFrom, 0, 1);
    set(StripperPressureDropTo, 0, 2);
    set(StripperPressureDropValue, none, 1e3);
    set(StripperPressureDropKind, 1, 5);
    set(StripperComponentEfficiencyStage, 2);
    set(StripperComponentEfficiency, none, none, none, 0.5);
    set(StripperStageEfficiencyStage, 2);
    set(StripperStageEfficiency, none, 0.7);
    set(StripperSectionEfficiencyFrom, 0, 1);
    set(StripperSectionEfficiencyTo, 0, 2);
    set(StripperSectionEfficiency, none, 0.75);
    set(StripperThermalStage, 1);
    set(StripperThermalStageEfficiency, none, 0.95);
    tower.call.options[4] = 0;  // no results

    // KEROSTR has headings without a table where its entries are missing, and the thermal section
    // of type 7 leaves the EFF-TYPE column blank.
    EXPECT_EQ(words(between(reportOf(tower), "HEATERS", "the end")), R"(
**** HEATERS ****
STAGE 5 DUTY MW 2.00000
**** PRESSURE SPECIFICATIONS ****
STAGE PRESSURE
BAR
1 1.50000
8 1.80000
**** SEGMENT PRESSURE DROP SPECIFICATIONS ****
STAGE1 STAGE2 PRESSURE DROP
BAR
2 6 0.200000
**** LIQUID FLOW SPECIFICATIONS ****
VARIABLE SPECIFICATIONS
STAGE FLOW
FLOW OF PUMPAROUND 1 4 7200.0 KG/HR
HEAT DUTY ON STAGE 6 5 36.000 CUM/HR
**** COMPONENT MURPHREE EFFICIENCY ****
**** EFFICIENCIES ****
STAGE NAPH H2O KERO RESID
3 MISSING MISSING 0.60000 MISSING
**** STAGE MURPHREE EFFICIENCY ****
STAGE EFFICIENCY
6 0.800000
**** SECTIONAL THERMAL EFFICIENCY ****
STAGE1 STAGE2 EFFICIENCY EFF-TYPE
2 3 0.900000
**** TEMPERATURE ESTIMATES ****
STAGE TEMPERATURE
C
8 300.000
*************************
******* KEROSTR : *******
*************************
**** COLUMN SPECIFICATIONS ****
NUMBER OF STAGES 2
DRAW STAGE FROM MAIN COLUMN 4
VAPOR OVERHEAD RETURN STAGE TO MAIN COLUMN 3
BOTTOMS RATE KMOL/HR 90.0000
NO REBOILER
**** SECTIONAL MURPHREE EFFICIENCY ****
**** LIQUID THERMAL EFFICIENCY ****
*************************
******* SECOND : *******
*************************
**** COLUMN SPECIFICATIONS ****
NUMBER OF STAGES 2
DRAW STAGE FROM MAIN COLUMN 5
VAPOR OVERHEAD RETURN STAGE TO MAIN COLUMN 4
BOTTOMS RATE KMOL/HR 7.20000
REBOILER DUTY MW 0.0200000
**** PRESSURE SPECIFICATIONS ****
STAGE PRESSURE
BAR
1 1.70000
**** PRESSURE DROP SPECIFICATIONS ****
STAGE1 STAGE2 PRESSURE DROP SPECTYPE
BAR
1 2 0.0100000 SEGMENTWISE
**** COMPONENT MURPHREE EFFICIENCY ****
**** EFFICIENCIES ****
STAGE NAPH H2O KERO RESID
2 0.50000 MISSING MISSING MISSING
**** STAGE MURPHREE EFFICIENCY ****
STAGE EFFICIENCY
2 0.700000
**** SECTIONAL MURPHREE EFFICIENCY ****
STAGE1 STAGE2 EFFICIENCY
1 2 0.750000
**** LIQUID THERMAL EFFICIENCY ****
STAGE EFFICIENCY
1 0.950000)");
}

// A single value of 300 is shown for many kinds of variable, so that the unit and the scaling are
// all that differ.
TEST(ReportEcho, ShowsEachManipulatedVariableInItsUnits) {
    Reported tower(smallCrudeTower());
    // Flows become 300 * 3600 * 2 = 2160000, and duties of the column 300 W * 2 = 0.0006 MW. The
    // furnace duty is expected unscaled, as 0.0003 MW, and so are temperatures and ratios.
    HDB_RPTGLB[ReportReal::ReportFactor] = 2;
    tower.reals(VaryValue)[1] = 300;
    tower.ints(SpecVaryStage)[1] = 5;
    tower.ints(SpecVaryPumparound)[1] = 1;
    tower.ints(SpecVaryFeed)[1] = 2;
    // Sets code and stripper on every call, so nothing remains of the call before. A missing
    // stripper stands for the main column. The line wanted is the one after the MANIPULATED
    // heading, and at() throws if there is none.
    const auto lineOf = [&](Int code, Int stripper = missingInt()) {
        tower.ints(SpecVaryCode)[1] = code;
        tower.ints(SpecVaryStripper)[1] = stripper;
        return between(reportOf(tower), "MANIPULATED", "DESIGN").at(1);
    };
    Lines lines;
    // These lines use the IDs of the column, pumparound and feed, so they must be collected before
    // the IDs are removed.
    for (const Int code : {0, 6, 11, 17, 19, 26, 27, 28, 31, 35}) lines.push_back(lineOf(code));
    lines.push_back(lineOf(33, 1));
    withoutIds(tower);
    // Code 11 comes a second time and is worded differently: REFLUX RATE OF MAIN COLUMN instead of
    // STAGE 1 LIQUID RATE.
    for (const Int code : {11, 13, 25}) lines.push_back(lineOf(code, 1));
    EXPECT_EQ(words(lines), R"(
LIQ PROD RATE FOR STAGE 5 OF ATMOSPHERIC KMOL/HR 2160000
VAP PROD RATE FOR STAGE 5 OF ATMOSPHERIC CUM/HR 2160000
STAGE 1 LIQUID RATE OF ATMOSPHERIC KG/HR 2160000
MASS REFLUX RATIO OF ATMOSPHERIC 300.000
LIQ FLOW RATE FOR STAGE 5 OF ATMOSPHERIC KMOL/HR 2160000
TEMP FOR PUMPAROUND TOPPA C 26.8500
DELT FOR PUMPAROUND TOPPA K 300.000
DUTY FOR FURNACE MW 0.000300000
EXCH DUTY FOR STAGE 5 OF ATMOSPHERIC MW 0.000600000
FLOW FOR FEED STREAM STEAM KG/HR 2160000
REBOILER DUTY OF KEROSTR MW 0.000600000
REFLUX RATE OF MAIN COLUMN KG/HR 2160000
BOTTOMS RATE OF STRIPPER-1 KMOL/HR 2160000
DUTY FOR PUMPAROUND PA- 1 MW 0.000600000)");
    // Goes through all codes of the table, the ones above included, and fails with the code if its
    // line has an asterisk.
    for (Int code = 1; code <= std::ssize(varyTypes); ++code) EXPECT_FALSE(holds(lineOf(code), "*")) << code;
}

TEST(ReportEcho, PlacesEachDesignSpecification) {
    TowerInput t = smallCrudeTower();
    // The six differ in what places them: a stripper stage, lists of streams and components, a
    // percentage, or a stage of the main column. The duty has no place yet and gets its heat
    // stream below.
    t.specifications = {{.type = "TEMP", .value = 373.15, .stage = 2, .stripper = 1, .streams = {"NAPHTHA"}},
                        {.type = "MASS-RECOV",
                         .value = 0.9,
                         .streams = {"NAPHTHA", "RESIDUE"},
                         .baseStreams = {"CRUDE", "STEAM"},
                         .components = {"NAPH", "KERO"},
                         .baseComponents = {"H2O"},
                         .phase = StreamPhase::Vapour},
                        {.type = "D86-GAP", .value = 10, .baseComponents = {"H2O"}, .percent = 95},
                        {.type = "DUTY", .value = -1e6},
                        {.type = "PROP-DIFF", .value = 10, .stage = 3},
                        {.type = "PROP", .value = 0.01, .stage = 3}};
    // Gives all six a variable that the tower knows. Its choice doesn't matter, as they aren't
    // solved.
    for (DesignSpec& spec : t.specifications) spec.vary.type = "MOLE-D";
    // The tower is solved without the specifications.
    Tower tower(t);
    // The lists were filled when the tower was built. The count alone hides them, and setting it
    // to 6 again after the calculation brings them back.
    tower.integer(DesignSpecs) = 0;
    ASSERT_TRUE(tower.check(library()));  // without the input reader, which refuses to vary one quantity six times
    tower.calculate(library());
    tower.integer(DesignSpecs) = 6;
    // Results of 0.9 times the value make each error a tenth of its value. For TEMP the value
    // 373.15 K is shown as 100.00 C, but the error is a difference and stays 37.315.
    for (Int j = 1; j <= 6; ++j) tower.reals(SpecResult)[j] = 0.9 * tower.reals(SpecValue)[j];
    // The duty now refers to heat stream 1, which the report names by its source, PUMPAROUND:
    // TOPPA.
    tower.ints(SpecHeatStream)[4] = 1;
    // The property decides the unit. PROP-DIFF with TEMP is in K, and PROP with MOLEFLOW becomes
    // 0.01 * 3600 * 2 = 72 KMOL/HR.
    tower.ints(SpecPropertySet)[5] = report::makePropertySet({{{"TEMP"}}});
    tower.ints(SpecPropertySet)[6] = report::makePropertySet({{{"MOLEFLOW"}}});
    // Doubles the duty to -2.0000 MW, and its error to -0.20000.
    HDB_RPTGLB[ReportReal::ReportFactor] = 2;

    EXPECT_EQ(words(between(reportOf(tower), "VALUE      ERROR", "*****")), R"(
VALUE ERROR
1 TEMP COLUMN: KEROSTR C 100.00 37.315
STAGE: 2
2 MASS-RECOV STREAM: NAPHTHA 0.90000 0.90000E-01
RESIDUE
BASE-STREAM:CRUDE
STEAM
COMPS: NAPH
KERO
BASE-COMPS: H2O
PHASE: V
3 D86-GAP K 10.000 1.0000
LVPCT: 95.000
4 DUTY PUMPAROUND: TOPPA MW -2.0000 -0.20000
5 PROP-DIFF COLUMN: ATMOSPHERIC K 10.000 1.0000
STAGE: 3
6 PROP COLUMN: ATMOSPHERIC KMOL/HR 72.000 7.2000
STAGE: 3)");
}

// Compares result and target by their ratio, so that one tolerance serves temperatures, flows and
// fractions alike. A specification with the target zero couldn't be checked this way.
TEST(ReportEcho, FindsEverySpecificationOfASolvedTowerMet) {
    for (const auto& sheet : whole_tower::dataSheets()) {
        if (sheet.input().specifications.empty()) continue;
        Reported tower(sheet.input());
        for (Int j = 1; j <= tower.integer(DesignSpecs); ++j)
            EXPECT_NEAR(tower.reals(SpecResult)[j] / tower.reals(SpecValue)[j], 1, 1e-6) << sheet.name << ' ' << j;
    }
}

}  // namespace
}  // namespace printed
