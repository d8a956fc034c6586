// The whole stream of a report pass must parse for every tower, and the reader must notice any lost item.
#include <set>
#include <utility>

#include "devhost/host/strict.h"
#include "devhost/summary/result_object.h"
#include "devhost/tower/crude_tower.h"
#include "tests/summary/recorded.h"
#include "tests/towers.h"
#include "tests/whole_tower/data_sheets.h"

namespace {

using namespace recorded;
using whole_tower::EveryTower;
using enum Deviation;

// Takes a tower that has already run and reports it at two levels. Each report is read back
// completely, and the reader's counts are compared with the counters that the writer keeps.
void expectWellFormed(Tower& tower) {
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    for (const Int level : {Summary::Ports, Summary::Everything}) {
        SCOPED_TRACE(level);
        // The counters run on from report to report, so only their growth can be compared. Both
        // must be taken before the report is written.
        const Int sets = HDB_SUMGLB[SummaryWord::NextSet], tables = HDB_SUMGLB[SummaryWord::NextTable];
        const Records records = recordsOf(tower, level);
        EXPECT_EQ(HDB_SUMGLB[SummaryWord::NextSet] - sets, records.sets);
        EXPECT_EQ(HDB_SUMGLB[SummaryWord::NextTable] - tables, std::ssize(records.tables));
        EXPECT_EQ(records.has("RES_D"), level == Summary::Everything);
        // Every inlet of the block needs one cell for its kind, even at the lower level, so a
        // dropped port shows up as a wrong count.
        EXPECT_EQ(std::ssize(records.cells("IN_PORT", 223)), tower.call.inlets);
        for (const auto& table : records.tables) EXPECT_EQ(table.block, tower.call.block) << table.name;
    }
    // Checked after both reports: each handle that the writer opened must have been released, and
    // the strict host must have had nothing to object to.
    EXPECT_EQ(devhost::summary::resultObjects().openHandles, 0);
    EXPECT_EQ(strict::complaints(), Lines());
}

TEST_P(EveryTower, HasWellFormedSummaryRecords) {
    expectWellFormed(block);
}

TEST(SummaryStream, IsWellFormedForEveryVariantOfTheCrudeUnit) {
    for (const TowerVariant& variant : crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        Reported tower(crudeTower(variant.name));
        expectWellFormed(tower);
    }
}

TEST(SummaryStream, IsWellFormedForATowerThatGaveUp) {
    TowerInput t = smallCrudeTower();
    // One iteration is too few for this tower to converge. The check of the status makes sure of
    // that, since a solved tower would repeat the other tests and leave the failed state untested.
    t.iterations = 1;
    Tower tower(t);
    tower.run(library());
    ASSERT_LT(tower.status(), 0);
    expectWellFormed(tower);
}

// Asks for as many optional parts as one small tower can have. The two profile entries matter to
// the callers: one expects a targeting table for each, another removes them first.
TowerInput withEverything() {
    TowerInput t = smallCrudeTower();
    t.trays = {{.from = 2, .to = 7, .diameter = 2.0}};
    t.specifications = {{.type = "TEMP", .value = 403, .stage = 2, .vary = {.type = "MOLE-D"}}};
    t.report.targeting = t.report.hydraulicAnalysis = true;
    t.report.profiles = {{.properties = {{{{"TEMP"}, {"MOLEFRAC", PropertySet::Liquid}}, {"NAPH", "KERO"}}}},
                         {.fromBottom = true}};
    return t;
}

// A deviation is a departure from the regular form that the reader tolerates and records.
// Comparing the whole set catches a new one as well as one that has gone.
TEST(SummaryStream, TakesOnlyTheKnownLiberties) {
    Reported tower(withEverything());
    EXPECT_EQ(recordsOf(tower).deviations, (std::set{BalanceHead, EndAmongValues, DifferenceUnits}));

    // The lower level brings the section mark but not the deviation in units, since the
    // specifications with their differences are not written.
    const Records ports = recordsOf(tower, Summary::Ports);
    EXPECT_EQ(ports.deviations, (std::set{SectionMark, BalanceHead, EndAmongValues}));
    EXPECT_TRUE(ports.has("TRAY"));
    EXPECT_FALSE(ports.has("PUMPAROUND"));

    // Column targeting doesn't depend on the level, and is written with each profile entry.
    const Records none = recordsOf(tower, Summary::None);
    EXPECT_FALSE(none.has("INLETS"));
    // One value for stage 1 comes from each of the two profile entries.
    EXPECT_EQ(none.cells("TARG_M", 31, stage(1)).size(), 2u);
}

TEST(SummaryStream, RunsOnFromBlockToBlock) {
    TowerInput bare = smallCrudeTower();
    // Empty names make the second block fall back on numbers, so its stripper and pumparound are
    // both looked up as 1 below.
    bare.strippers[0].id = bare.pumparounds[0].id = "";
    // The second tower joins a running flowsheet, so its report continues the stream of the first
    // instead of starting a new one.
    Reported first(smallCrudeTower()), second(bare, Flowsheet::Running);
    recordsOf(first);
    second.report(library());

    // Reads both reports as one stream. Each block's stripper must be found once, under KEROSTR
    // and under 1.
    const Records records = devhost::summary::read();
    EXPECT_EQ(records.fault, "");
    EXPECT_EQ(records.cells("TWCSPC_S", 1138, {{"N_STRIP", "KEROSTR"}}).size(), 1u);
    EXPECT_EQ(records.cells("TWCSPC_S", 1138, {{"N_STRIP", "1"}}).size(), 1u);
    EXPECT_EQ(records.cells("PUMPAROUND", 62, {{"PUMPAROUND", "1"}}).size(), 1u);
    // The number of a property set that the blocks share is kept in the library's saved words. The
    // set must be written by the first block and only referred to by the second, hence exactly one
    // matching line.
    const std::string shared =
        "IDSET 7:ID_ " + std::to_string((*library().TOWR_SUMSAV)[0]) + " 3:PROPERTIES 1:\" \" 1137";
    EXPECT_EQ(linesWith(report::summaryLines(), shared).size(), 1u);
}

TEST(SummaryStream, IsTheSameAfterAnotherBlockHasRun) {
    // Differs from the first tower in furnace, feed stage, pumparounds and specifications, so
    // anything left in shared storage by its run would change the first tower's tables.
    TowerInput other = smallCrudeTower();
    other.furnace = {.type = Furnace::Heater, .duty = 5e6};
    other.feeds[0].stage = 6;
    other.pumparounds = {};
    other.specifications = {};
    Reported tower(withEverything());
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    const Lines alone = devhost::summary::lines(recordsOf(tower));
    Reported second(other, Flowsheet::Running);
    // The first tower is reported again without a new run, so its output must depend on its own
    // block and not on whichever block ran last.
    EXPECT_EQ(devhost::summary::lines(recordsOf(tower)), alone);
}

// A browser finds its tables by name and their values by property.
TEST(SummaryStream, HasTheTablesThatABrowserExpects) {
    TowerInput t = withEverything();
    // The profile entries would repeat some tables, such as the targeting ones, and are therefore
    // left out of this list.
    t.report.profiles = {};
    Reported tower(t);
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    // Shared by the product tables of the main column and the strippers, which must have the same
    // properties in the same order. The same holds for the list of loads below.
    const std::string specifications =
        " 1137 1138 1139 1140 1141 1142 1144 1145 1146 1147 1148 1149 1151 1152 1153 1154 1155 1156 1159 1160 1161"
        " 1162";
    const std::string loads =
        " 293 294 242 243 244 245 19 64 63 94 977 92 642 643 91 202 204 32 31 1126 1127 927 928 269 997 246 247 "
        "248"
        " 249 250 925 926 540 24001 924 383 1017 932 3001 3003 251 252";
    std::string contents, last;
    const Records records = recordsOf(tower);
    for (const auto& table : records.tables) {
        if (table.name == "INLETS" || table.name == "OUTLETS" || table.name == "TWRM_RES") continue;
        // Neighbouring tables of one name continue the same line, while a name that returns after
        // another table starts a new one. The order of the tables is thus checked too.
        if (std::exchange(last, table.name) != table.name) contents += '\n' + table.name;
        // Begins anew for each table, so a property repeated for every stage or component is
        // listed once, at its first appearance.
        std::set<Int> seen;
        for (const Cell& cell : table.cells)
            if (seen.insert(cell.property).second) contents += ' ' + std::to_string(cell.property);
    }
    EXPECT_EQ(contents, R"(
PUMPAROUND 313 314 31 32 2 63 102 19 62 173
MSCO_1 237 238 639 640 31 32 62 63 102 19 2
M-FCONNECT 31 32 2 63 102 19 62
MF_CON 223 124 314
IN_PORT 223 850 313
OUT_PORT 223 850 313
INFO_M 13 656 8 149 54 648 649 56 650 651 188 657 1157 1158 14 12 32 55 652 653 57 655 654 7 90 996
PPL_M 31 32 62 63 64 91 92 65 66 93 61 88
DPLS_MC 925 926 927 928
PPS_M 31 32 62 63 64 91 92 65 66 93
PPV_M 31 32 62 63 64 91 92 65 66 93
TWCSPC_M)" + specifications +
                            R"(
TRAY_X_M 36
TRAY_Y_M 39
XYEQ_M 36
TRAY_K_M 40
COND_XSC 37
DES_SPEC 223 239 240 241 237 238 639 640 257 260
RES_D 8 7 62
HYD_M)" + loads + R"(
TARG_M 31 32 14005 607 112 549 132
HYDM_M 19 64 63 94
HYDS_M 19 64 63 94
HYDV_M 19 64 63 94
INFO_S 13 656 54 648 649 56 650 651 12 32 55 652 653 57 655 654 7
PPLS_1 31 32 62 63 64 91 92 65 66 93 61 88
DPST_1 925 926 927 928
PPSS_1 31 32 62 63 64 91 92 65 66 93
PPVS_1 31 32 62 63 64 91 92 65 66 93
TWCSPC_S)" + specifications +
                            R"(
TRAY_X_S 36
TRAY_Y_S 39
XYEQ_S 36
TRAY_K_S 40
HYDS_1)" + loads + R"(
TARGS_1 31 32 14005 607 112 549 132
HYDMS_1 19 64 63 94
HYDSS_1 19 64 63 94
HYDVS_1 19 64 63 94
PPL_F 31 32 62 65 642 643 63 646 647 64 644 645 925 926 927 928 88 61
FURN_XXY 36 39 40
R4_DPLS 7003 7005 7001 61 89 90 88 36 37 39
DPLS_SC 7001 11006 995 996 61 89 90)");
}

// Removes one item at a time from a good stream and expects a fault each time. The other tests
// rely on the reader to report broken streams, and this shows that it does.
TEST(SummaryReader, NoticesAnyItemThatIsLost) {
    TowerInput t = towers::depropaniser(6);
    t.heatFeeds = {{"QIN", 1e4, 4}};  // with one inlet, the sets "#1" and "1" would be the same
    Reported tower(t);
    recordsOf(tower);
    // Stops at the first profile, since the later items have the same forms.
    std::vector<report::Item> items = report::summaryItems();
    const auto isEnd = [](const report::Item& item) {
        return std::holds_alternative<report::EndOfRecord>(item.content);
    };
    const auto profile = std::ranges::find_if(items, [](const report::Item& item) {
        const auto* header = std::get_if<report::TableHeader>(&item.content);
        return header && header->name == "PPL_M";
    });
    // Keeps the end of the profile's record, so that the shortened stream still closes properly.
    items.erase(std::find_if(profile, items.end(), isEnd) + 1, items.end());
    // The shortened stream must be readable by itself, or every damaged copy would fail for the
    // wrong reason.
    ASSERT_EQ(devhost::summary::read(items).fault, "");

    // The first and last items are left in place, and only losses inside the stream are tried.
    for (std::size_t k = 1; k + 1 < items.size(); ++k) {
        // Of two neighbouring ends, one closes an empty record. Removing either leaves a stream
        // that is still well formed, so no fault can be expected.
        if (isEnd(items[k]) && (isEnd(items[k - 1]) || isEnd(items[k + 1]))) continue;  // an empty record
        // A fresh copy for each round keeps the damage to a single item.
        std::vector<report::Item> damaged = items;
        damaged.erase(damaged.begin() + static_cast<std::ptrdiff_t>(k));
        EXPECT_NE(devhost::summary::read(damaged).fault, "") << "item " << k;
    }
}

}  // namespace
