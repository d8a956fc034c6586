// The whole stream of a report pass must parse, whatever the tower; and the reader must notice when it doesn't.
#include "devhost/host/strict.h"
#include "devhost/summary/result_object.h"
#include "devhost/tower/crude_tower.h"
#include "tests/summary/recorded.h"
#include "tests/towers.h"
#include "tests/whole_tower/data_sheets.h"

namespace {

using namespace recorded;
using whole_tower::EveryTower;
using enum Liberty;

void expectWellFormed(Tower& tower) {
    HDB_APDYN[DynamicsWord::Wanted] = 1;
    for (const Int level : {Summary::Ports, Summary::Everything}) {
        SCOPED_TRACE(level);
        const Int sets = HDB_SUMGLB[SummaryWord::NextSet], tables = HDB_SUMGLB[SummaryWord::NextTable];
        const Records records = recordsOf(tower, level);
        EXPECT_EQ(HDB_SUMGLB[SummaryWord::NextSet] - sets, records.sets);
        EXPECT_EQ(HDB_SUMGLB[SummaryWord::NextTable] - tables, std::ssize(records.tables));
        EXPECT_EQ(records.has("RES_D"), level == Summary::Everything);
        EXPECT_EQ(std::ssize(records.cells("IN_PORT", 223)), tower.call.inlets);
        for (const auto& table : records.tables) EXPECT_EQ(table.block, tower.call.block) << table.name;
    }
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
    t.iterations = 1;
    Tower tower(t);
    tower.run(library());
    ASSERT_LT(tower.status(), 0);
    expectWellFormed(tower);
}

TowerInput withEverything() {
    TowerInput t = smallCrudeTower();
    t.trays = {{.from = 2, .to = 7, .diameter = 2.0}};
    t.specifications = {{.type = "TEMP", .value = 403, .stage = 2, .vary = {.type = "MOLE-D"}}};
    t.report.targeting = t.report.hydraulicAnalysis = true;
    t.report.profiles = {{.properties = {{{{"TEMP"}, {"MOLEFRAC", PropertySet::Liquid}}, {"NAPH", "KERO"}}}},
                         {.fromBottom = true}};
    return t;
}

TEST(SummaryStream, TakesOnlyTheKnownLiberties) {
    Reported tower(withEverything());
    EXPECT_EQ(recordsOf(tower).liberties, (std::set{BalanceHead, EndAmongValues, DifferenceUnits}));

    const Records ports = recordsOf(tower, Summary::Ports);
    EXPECT_EQ(ports.liberties, (std::set{SectionMark, BalanceHead, EndAmongValues}));
    EXPECT_TRUE(ports.has("TRAY"));
    EXPECT_FALSE(ports.has("PUMPAROUND"));

    // Column targeting doesn't ask for the level, and comes with each profile entry.
    const Records none = recordsOf(tower, Summary::None);
    EXPECT_FALSE(none.has("INLETS"));
    EXPECT_EQ(none.cells("TARG_M", 31, stage(1)).size(), 2u);
}

TEST(SummaryStream, RunsOnFromBlockToBlock) {
    TowerInput bare = smallCrudeTower();
    bare.strippers[0].id = bare.pumparounds[0].id = "";
    Reported first(smallCrudeTower()), second(bare, Flowsheet::Running);
    recordsOf(first);
    second.report(library());

    const Records records = devhost::summary::read();
    EXPECT_EQ(records.fault, "");
    EXPECT_EQ(records.cells("TWCSPC_S", 1138, {{"N_STRIP", "KEROSTR"}}).size(), 1u);
    EXPECT_EQ(records.cells("TWCSPC_S", 1138, {{"N_STRIP", "1"}}).size(), 1u);
    EXPECT_EQ(records.cells("PUMPAROUND", 62, {{"PUMPAROUND", "1"}}).size(), 1u);
    const std::string shared =
        "IDSET 7:ID_ " + std::to_string((*library().TOWR_SUMSAV)[0]) + " 3:PROPERTIES 1:\" \" 1137";
    EXPECT_EQ(linesWith(report::summaryLines(), shared).size(), 1u);
}

TEST(SummaryReader, NoticesAnyItemThatIsLost) {
    TowerInput t = towers::depropaniser(6);
    t.heatFeeds = {{"QIN", 1e4, 4}};  // of one inlet, the set "#1" and the set "1" would be the same
    Reported tower(t);
    recordsOf(tower);
    // Up to the first profile: the rest repeats these shapes.
    std::vector<report::Item> items = report::summaryItems();
    const auto isEnd = [](const report::Item& item) {
        return std::holds_alternative<report::EndOfRecord>(item.content);
    };
    const auto profile = std::ranges::find_if(items, [](const report::Item& item) {
        const auto* header = std::get_if<report::TableHeader>(&item.content);
        return header && header->name == "PPL_M";
    });
    items.erase(std::find_if(profile, items.end(), isEnd) + 1, items.end());
    ASSERT_EQ(devhost::summary::read(items).fault, "");

    for (std::size_t k = 1; k + 1 < items.size(); ++k) {
        if (isEnd(items[k]) && (isEnd(items[k - 1]) || isEnd(items[k + 1]))) continue;  // an empty record
        std::vector<report::Item> damaged = items;
        damaged.erase(damaged.begin() + static_cast<std::ptrdiff_t>(k));
        EXPECT_NE(devhost::summary::read(damaged).fault, "") << "item " << k;
    }
}

}  // namespace
