// The results browser, the printed report and the streams have the same values. The tower has fewer components
// than its flowsheet, and the report uses degrees Celsius.
#include <array>
#include <cmath>
#include <cstdlib>
#include <map>
#include <set>
#include <tuple>
#include <utility>

#include "block/words/results.h"
#include "devhost/host/streams.h"
#include "devhost/summary/result_object.h"
#include "host/report/report_units.h"
#include "tests/summary/recorded.h"

namespace {

using namespace recorded;

// Tables for the strippers have a row for each stripper, so a value is found only with the
// stripper's name.
const Place kerosene = {{"N_STRIP", "KEROSTR"}};

// Solves a small crude tower and makes one report pass for each test. The tests then compare three
// views of that pass: the records, the printed lines and the streams that leave the tower.
class SameNumbers : public testing::Test {
  protected:
    static TowerInput input() {
        TowerInput t = smallCrudeTower();
        // The condenser's and the pumparound's duties leave as heat streams, which gives the tests
        // a stream value to compare with the recorded duties.
        t.heatProducts = {{"QCOND", 1}, {"QPA"}};
        t.pumparounds[0].heatProduct = "QPA";
        t.trays = {{.from = 2, .to = 7, .diameter = 2.0}};
        t.report.targeting = t.report.hydraulicAnalysis = true;
        return t;
    }
    SameNumbers() {
        // Must come before the report pass, because the records are read only once, right after
        // it.
        HDB_APDYN[DynamicsWord::Wanted] = 1;
        records = recordsOf(tower);
    }

    // Streams are in kelvin, watts and flows per second. The tests convert them to the report's
    // degrees Celsius, megawatts and flows per hour.
    streams::Material stream(const std::string& id) const { return streams::read(tower.stream(id)); }
    /// Returns the last number on the line with this text, in the results of a section.
    Real printedIn(const std::string& banner, const std::string& text) const {
        // The search is narrowed to the results and then to one section, since labels such as
        // BOTTOM STAGE TEMP occur for the column and for the stripper alike.
        const Lines results = between(report::lines(), "*  RESULTS  *", "no such line");
        const std::string line = words({linesWith(between(results, banner, "PROFILES"), text).at(0)});
        // Trailing blanks must go first, or the last blank would be the end of the line. "TEMP  C
        // 45.2  " becomes "TEMP  C  45.2", and the text from its last blank on reads as 45.2.
        const std::string last = line.substr(0, line.find_last_not_of(' ') + 1);
        return std::atof(last.substr(last.rfind(' ')).c_str());
    }

    Reported tower{input()};
    Records records;
};

#define EXPECT_SAME(a, b) EXPECT_NEAR((a) / (b), 1, 1e-5)

TEST_F(SameNumbers, InRecordsReportAndStreams) {
    const std::string main = "ATMOSPHERIC :", stripper = "KEROSTR :";
    // Each row names one record and gives the same quantity from the two other sources, already in
    // the report's units. The condenser's heat stream carries the whole duty, so its printed
    // counterpart is the sum of the duties without and with subcooling.
    const struct {
        const char* table;
        Int property;
        Place place;
        Real printed, ofStream;
    } rows[] = {
        {"INFO_M", 13, {}, printedIn(main, "SUBCOOLED CONDENSER TEMP"), stream("NAPHTHA").T - zeroCelsius},
        {"INFO_M", 12, {}, printedIn(main, "BOTTOM STAGE TEMP"), stream("RESIDUE").T - zeroCelsius},
        {"INFO_M", 55, {}, printedIn(main, "BOTTOM STAGE LIQUID"), stream("RESIDUE").total * hour},
        {"INFO_M", 188, {}, printedIn(main, "WATER DECANTED"), stream("WATER").total * hour},
        {"TWCSPC_M", 1138, {}, printedIn(main, "BOTTOM STAGE LIQUID"), stream("RESIDUE").total * hour},
        {"PPL_M", 62, stage(1), printedIn(main, "W/O SUBCOOL") + printedIn(main, "SUBCOOLED CONDENSER DUTY"),
         -std::abs(streams::duty(tower.stream("QCOND"))) / megawatt},
        {"INFO_S", 12, kerosene, printedIn(stripper, "BOTTOM STAGE TEMP"), stream("KEROSENE").T - zeroCelsius},
        {"PPLS_1", 66, stage(2), printedIn(stripper, "BOTTOM STAGE LIQUID"), stream("KEROSENE").total * hour},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.table + (' ' + std::to_string(row.property)));
        EXPECT_SAME(records.real(row.table, row.property, row.place), row.printed);
        EXPECT_SAME(records.real(row.table, row.property, row.place), row.ofStream);
    }
    // This one is the condenser duty without the subcooling part, unlike the sum in the rows
    // above.
    EXPECT_SAME(records.real("RES_D", 8), printedIn(main, "W/O SUBCOOL"));
    EXPECT_SAME(records.real("RES_D", 62), printedIn("*  FURNACE", " DUTY"));
    EXPECT_SAME(records.real("PPL_F", 62), records.real("RES_D", 62));
    EXPECT_SAME(records.real("INFO_M", 14), printedIn(main, "REFLUX RATIO (ORG"));
}

TEST_F(SameNumbers, InRecordsAndStreams) {
    EXPECT_EQ(listed(records, "INLETS", 263), "CRUDE, STEAM, KEROSTM");
    EXPECT_EQ(listed(records, "OUTLETS", 263), "NAPHTHA, WATER, RESIDUE, KEROSENE, QCOND, QPA");
    // Heat taken from the tower is negative in the records, whatever sign the stream has.
    EXPECT_SAME(records.real("PUMPAROUND", 62), -std::abs(streams::duty(tower.stream("QPA"))) / megawatt);
    EXPECT_SAME(records.real("INFO_M", 657), stream("WATER").massFlow() * hour);
    EXPECT_SAME(records.real("INFO_M", 652), stream("RESIDUE").massFlow() * hour);
    EXPECT_SAME(records.real("INFO_M", 32), stream("RESIDUE").P / bar);
    EXPECT_SAME(records.real("PPL_F", 642), stream("CRUDE").massFlow() * hour);
    EXPECT_SAME(records.real("DPLS_MC", 927, stage(8)), stream("RESIDUE").molarMass);
    EXPECT_SAME(records.real("HYD_M", 92, {{"FEED_STR", "STEAM"}}), stream("STEAM").total * hour);
    EXPECT_EQ(listed(records, "HYD_M", 977) + "; " + listed(records, "HYDS_1", 977), "7, 8; 2");
    EXPECT_SAME(records.real("PPL_M", 65, stage(8)), stream("STEAM").total * hour);  // steam needs no flash
    // No feed enters on stage 3. The value must be exactly 0, which EXPECT_SAME can't check.
    EXPECT_EQ(records.real("PPL_M", 92, stage(3)), 0);
    // Strippers number their stages from 1 again, so kerosene leaves from stage 2, as the residue
    // leaves from stage 8 of the column.
    EXPECT_SAME(records.real("HYDS_1", 293, stage(2)), stream("KEROSENE").T - zeroCelsius);
    EXPECT_SAME(records.real("HYDSS_1", 94, stage(2)), stream("KEROSENE").massFlow() * hour);
    EXPECT_SAME(records.real("HYDMS_1", 64, stage(2)), stream("KEROSTM").total * hour);
    EXPECT_SAME(records.real("TARGS_1", 31, stage(2)), stream("KEROSENE").T - zeroCelsius);

    const Real vaporised = records.real("R4_DPLS", 7003, {{"FLASH-ID", "CRUDE"}});
    for (std::size_t c = 1; c < tower.input().components.size(); ++c) {
        const std::string id = tower.input().components[c].id;
        SCOPED_TRACE(id);
        // Index c must mean the same component in the tower's input and in a stream's flows.
        const auto in = [&](const char* name) { return stream(name).flows[c] / stream(name).total; };
        const auto on = [&](const char* number) { return Place{{"COMPONENTS", id}, {"TRAY_NO", number}}; };
        EXPECT_SAME(records.real("TRAY_X_M", 36, on("8")), in("RESIDUE"));
        EXPECT_SAME(records.real("TRAY_X_S", 36, on("2")), in("KEROSENE"));
        EXPECT_SAME(records.real("COND_XSC", 37, {{"COMPONENTS", id}}), in("NAPHTHA"));
        // The K-value times the liquid fraction gives the vapour fraction on the same stage.
        EXPECT_SAME(records.real("TRAY_K_S", 40, on("2")) * in("KEROSENE"), records.real("TRAY_Y_S", 39, on("2")));
        const Place ofCrude = {{"COMPONENTS", id}, {"FLASH-ID", "CRUDE"}};
        // The flashed liquid and vapour, weighted by their shares, must add up to the crude. With
        // 0.4 vaporised and fractions of 0.2 and 0.7, the crude has 0.6 * 0.2 + 0.4 * 0.7 = 0.4.
        EXPECT_SAME((1 - vaporised) * records.real("R4_DPLS", 36, ofCrude) +
                        vaporised * records.real("R4_DPLS", 39, ofCrude),
                    in("CRUDE"));
    }
    // A component that the tower doesn't have gets no cells at all, not cells with missing values.
    EXPECT_TRUE(records.cells("TRAY_X_M", 36, {{"COMPONENTS", "N2"}}).empty());
}

TEST_F(SameNumbers, InSumsAndProfilesOnEveryBasis) {
    const struct {
        const char* table;
        std::array<Int, 3> properties;
        Int inProfile, stage;
    } rows[] = {
        {"INFO_M", {54, 648, 649}, 63, 1},    {"INFO_M", {55, 652, 653}, 63, 8},
        {"INFO_M", {57, 655, 654}, 64, 8},    {"TWCSPC_M", {1138, 1145, 1152}, 66, 8},
        {"PUMPAROUND", {63, 102, 19}, 66, 4}, {"PUMPAROUND", {63, 102, 19}, 91, 3},
    };
    constexpr const char* profiles[] = {"PPL_M", "PPS_M", "PPV_M"};
    // The k-th property of a row belongs to the k-th profile table. For the residue, 55, 652 and
    // 653 of INFO_M are compared with property 63 on stage 8 of PPL_M, PPS_M and PPV_M, the first
    // two being its molar and mass flows.
    for (const auto& row : rows)
        for (std::size_t k = 0; k < std::size(profiles); ++k)
            EXPECT_SAME(records.real(row.table, row.properties[k]),
                        records.real(profiles[k], row.inProfile, stage(row.stage)))
                << row.table << ' ' << row.properties[k];
}

TEST_F(SameNumbers, OfTheFurnaceAndItsStreams) {
    const Place vapour = {{"M-FCONNECT", "1"}}, liquid = {{"M-FCONNECT", "2"}};
    // Only the first element names the tuple type. The braced ones after it are converted to that
    // type, so they must keep its order: furnace property, stream property, place.
    for (const auto& [ofFurnace, ofStream, place] : {std::tuple(31, 31, vapour),
                                                     {32, 32, vapour},
                                                     {64, 63, vapour},
                                                     {644, 102, vapour},
                                                     {645, 19, vapour},
                                                     {63, 63, liquid},
                                                     {646, 102, liquid},
                                                     {647, 19, liquid}})
        EXPECT_SAME(records.real("PPL_F", ofFurnace), records.real("M-FCONNECT", ofStream, place)) << ofFurnace;
    // Molar mass times molar flow gives the mass flow, for the liquid here and for the vapour
    // next.
    EXPECT_SAME(records.real("PPL_F", 927) * records.real("PPL_F", 63), records.real("PPL_F", 646));
    EXPECT_SAME(records.real("PPL_F", 928) * records.real("PPL_F", 64), records.real("PPL_F", 644));
    const auto ofKerosene = [&](Int property) {
        return records.real("FURN_XXY", property, {{"COMPONENTS", "KERO"}});
    };
    EXPECT_SAME(ofKerosene(40) * ofKerosene(36), ofKerosene(39));

    // The two phases leave with the heat of the crude and of the furnace.
    const auto flashed = [&](Int property) { return records.real("R4_DPLS", property, {{"FLASH-ID", "CRUDE"}}); };
    // The crude's heat is its flow times the enthalpies of its two phases, weighted by the
    // vaporised share. Property 88 belongs to the vapour and 61 to the liquid, here as in the
    // furnace's outlet below.
    const Real fed = records.real("PPL_F", 65) * (flashed(7003) * flashed(88) + (1 - flashed(7003)) * flashed(61));
    const Real leaving = records.real("PPL_F", 63) * records.real("PPL_F", 61) +
                         records.real("PPL_F", 64) * records.real("PPL_F", 88);
    // Flow times enthalpy is in kilojoules per hour, so 1e3 / hour turns it into watts: a
    // difference of 36,000,000 is 10,000,000 W, or 10 MW.
    EXPECT_SAME((leaving - fed) * 1e3 / hour, records.real("PPL_F", 62) * megawatt);
}

TEST_F(SameNumbers, InLoadsAndProfiles) {
    const struct {
        Int mass, volume, density, molarMass;
        // Where the profiles hold the same flow. Liquid that reaches stage 6 is the liquid of
        // stage 5 above it. Stage 0 marks the flow without such an entry, which is checked after
        // the loop instead.
        Int inProfile, stage;
    } streams[] = {{242, 244, 246, 1126, 63, 6},
                   {19, 64, 926, 928, 64, 6},
                   {63, 94, 925, 927, 63, 5},
                   {243, 245, 247, 1127, 0, 0}};
    const auto load = [&](Int property) { return records.real("HYD_M", property, stage(6)); };
    for (const auto& s : streams) {
        SCOPED_TRACE(s.mass);
        // The three recorded values must agree among themselves before the mass is compared with
        // the profiles: 100 of volume at a density of 700 is a mass of 70,000, and with a molar
        // mass of 200 that is 350 in moles.
        EXPECT_SAME(load(s.volume) * load(s.density), load(s.mass));
        if (s.stage == 0) continue;
        EXPECT_SAME(load(s.mass), records.real("PPS_M", s.inProfile, stage(s.stage)));
        EXPECT_SAME(load(s.mass) / load(s.molarMass), records.real("PPL_M", s.inProfile, stage(s.stage)));
    }
    EXPECT_SAME(load(243) / load(1127), records.real("HYDM_M", 64, stage(6)));
    // Flows from one stage reach the next.
    for (const auto& [from, to, next] : {std::tuple(248, 540, 1), {250, 924, 1}, {24001, 249, -1}, {293, 294, -1}})
        EXPECT_SAME(records.real("HYD_M", from, stage(5)), records.real("HYD_M", to, stage(5 + next))) << from;

    const auto fed = [&](Int property) { return records.real("HYD_M", property, {{"FEED_STR", "CRUDE"}}); };
    // One tuple for each phase of the crude. Moles times molar mass and volume times density must
    // both lead to the same mass.
    for (const auto& [moles, mass, volume, molarMass, density] :
         {std::tuple(92, 642, 643, 269, 383), {91, 202, 204, 997, 1017}}) {
        EXPECT_SAME(fed(moles) * fed(molarMass), fed(mass));
        EXPECT_SAME(fed(volume) * fed(density), fed(mass));
    }
    EXPECT_GT(fed(3001), fed(932));
}

TEST_F(SameNumbers, InTargetsAndProfiles) {
    const auto target = [&](Int property, Int number) { return records.real("TARG_M", property, stage(number)); };
    // The value of stage 5 rests on the step to stage 6 below it. If 549 is 200 and then 210, and
    // 607 is 3, then 112 must be 30.
    EXPECT_SAME(target(112, 5), target(607, 5) * (target(549, 6) - target(549, 5)));
    // devhost selects the two components as keys whose K-values enclose 1.
    for (const auto& [keys, kValues] : {std::pair("TARG_M", "TRAY_K_M"), {"TARGS_1", "TRAY_K_S"}})
        for (const Cell& key : records.cells(keys, 132)) {
            const std::string text = std::get<std::string>(key.value);
            if (text.empty()) continue;
            EXPECT_EQ(text, records.real(kValues, 40, key.place) >= 1 ? "LIGHT KEY" : "HEAVY KEY") << keys;
        }
}

TEST_F(SameNumbers, ButForTheSubcooledTopStage) {
    const Real own = printedIn("ATMOSPHERIC :", "TOP STAGE TEMP");
    // The profile shows the subcooled 320 K, which is 46.85 degrees Celsius. The hydraulics and
    // the table DPLS_SC keep the stage's own temperature, as printed.
    EXPECT_SAME(records.real("PPL_M", 31, stage(1)), 320 - zeroCelsius);
    EXPECT_FALSE(given(records.real("PPL_M", 88, stage(1))));
    EXPECT_SAME(records.real("HYD_M", 293, stage(1)), own);
    EXPECT_SAME(records.real("DPLS_SC", 7001), own);
    // With free water the liquid's values move to the places of the first liquid.
    EXPECT_EQ(records.real("DPLS_SC", 61), 0);
    EXPECT_NE(records.real("DPLS_SC", 89), records.real("DPLS_SC", 90));
    EXPECT_SAME(records.real("DPLS_SC", 996), records.real("INFO_M", 996));
}

TEST_F(SameNumbers, OnTheResultObjectWhereTheLastStripperHasTheLastWord) {
    // A reference, not a copy: the assignment further down must change the object to which the
    // next report pass writes.
    auto& objects = devhost::summary::resultObjects();
    std::map<std::string, Real> scalars;
    for (const auto& [key, value] : objects.values.at(tower.call.block)) {
        EXPECT_EQ(key.size(), 38u);
        // Four characters are enough to tell the keys apart here. If two keys shared them, one
        // value would overwrite the other and the count below would fall short.
        scalars[key.substr(2, 4)] = value;
    }
    // Must come before the lookups, because operator[] adds a zero for an unknown key. Such a zero
    // then fails the comparison.
    EXPECT_EQ(scalars.size(), 9u);
    // The object isn't in the report's units: duties are in watts and flows are per second, so
    // megawatts and hours are converted here.
    EXPECT_SAME(scalars["1ef4"], records.real("INFO_M", 8) * megawatt);
    EXPECT_SAME(scalars["4491"], records.real("INFO_M", 149) * megawatt);
    EXPECT_SAME(scalars["010b"], stream("WATER").total);
    EXPECT_SAME(scalars["0c3a"], records.real("TWCSPC_S", 1139));
    EXPECT_SAME(scalars["a9f0"] * hour, records.real("TWCSPC_S", 1137));

    // Without result objects the summary must still get all its tables. The values are emptied
    // too, so anything found afterwards would come from this pass.
    objects = {.exist = false, .values = {}};
    EXPECT_EQ(recordsOf(tower).tables.size(), records.tables.size());
    EXPECT_TRUE(objects.values.empty());
}

TEST(ReportFactor, DoublesTheFlowsAndDutiesThatItIsMeantFor) {
    TowerInput t = smallCrudeTower();
    t.freeWaterStages = {{1, 2}};
    t.strippers[0].pressureDrop = 0.05 * bar;
    t.trays = {{.from = 2, .to = 7, .diameter = 2.0}};
    t.specifications = {{.type = "MASS-FLOW", .value = 4.2, .streams = {"NAPHTHA"}, .vary = {.type = "MOLE-D"}}};
    t.report.targeting = t.report.hydraulicAnalysis = true;
    Reported tower(t);
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    const Records once = recordsOf(tower);
    // Only the factor differs between the two passes over the same tower, so any other difference
    // in the records is an error.
    HDB_RPTGLB[ReportReal::ReportFactor] = 2;
    const Records twice = recordsOf(tower);

    const std::set<std::string> scaledTables = {"TWRM_RES", "PUMPAROUND", "MSCO_1",   "M-FCONNECT", "PPL_M",
                                                "PPS_M",    "PPV_M",      "PP3_M",    "PPLS_1",     "PPSS_1",
                                                "PPVS_1",   "TWCSPC_M",   "TWCSPC_S", "DES_SPEC"};
    // A table that isn't written can't show whether it is scaled, so the input above has to bring
    // about every one of them.
    for (const std::string& name : scaledTables) EXPECT_TRUE(once.has(name)) << name;
    // Stops the test if the counts differ, because the loop uses the same index for both passes.
    ASSERT_EQ(once.tables.size(), twice.tables.size());
    for (std::size_t k = 0; k < once.tables.size(); ++k) {
        const auto& [name, block, cells] = once.tables[k];
        for (std::size_t i = 0; i < cells.size(); ++i) {
            const Real* value = std::get_if<Real>(&cells[i].value);
            if (!value) continue;
            const Int property = cells[i].property;
            // INFO_M as a whole isn't scaled. Only these three properties of the decanted water
            // are.
            const bool decant = name == "INFO_M" && (property == 188 || property == 657 || property == 1157);
            // Three conditions must hold together. In PPL_M a flow of 120 becomes 240, but a
            // temperature stays, and so does a missing value, which would no longer be recognised
            // after doubling.
            const bool doubles =
                given(*value) && isExtensive(cells[i].units % 1000) && (scaledTables.contains(name) || decant);
            // Exact equality is possible because doubling a binary floating-point number doesn't
            // round.
            EXPECT_EQ(std::get<Real>(twice.tables[k].cells[i].value), doubles ? 2 * *value : *value)
                << name << ' ' << property;
        }
    }
}

}  // namespace
