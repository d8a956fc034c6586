// The index of sections whose records are written by hand.
#include "eo/index/index.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <new>
#include <optional>
#include <string>
#include <vector>

#include "devhost/engine/settings.h"
#include "devhost/host/output_units.h"
#include "devhost/host/pool.h"
#include "eo/section.h"
#include "host/engine/model_options.h"
#include "host/engine/opx_thermo.h"
#include "host/pool.h"
#include "tests/block/small_block.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

/// A section with two components, a flashed feed, a pressure at both ends, and the vapour's thermal efficiency on
/// stage 2.
class IndexTest : public testing::Test {
  protected:
    SmallBlock block{{2}};
    // Empty until layOut() has filled the block, because the view is made from the finished block.
    std::optional<ColumnBlock> tower;
    // layOut() uses `block` and `tower`, so this member must be declared after both.
    ColumnSection section = layOut();

    // Fills the block in three steps: zeroed counts, zeroed tables with their slot or word sizes,
    // and then the records through the section itself. The last step needs the sizes and starts
    // from the second.
    ColumnSection layOut() {
        using namespace configuration;
        constexpr Int slots = 8;
        for (const IntList list :
             {ComponentCounts, FeedCounts, VapourDrawCounts, LiquidDrawCounts, WaterDrawCounts, HeaterCounts,
              CoolerCounts, PumparoundCounts, PressureStageCounts, StageCounts, StageEfficiencyCounts,
              ThermalEfficiencyCounts, ComponentEfficiencyCounts, RatedSectionCounts, CondenserFlags,
              NormalisedEnthalpyFlags, FurnaceRecords, VapourPartCounts})
            block.put(list, std::vector<Int>(slots));
        for (const RecordTable& table :
             {RatedSectionTable, FeedTable, VapourDrawTable, LiquidDrawTable, WaterDrawTable, PumparoundTable}) {
            block.integer(table.slots) = slots;
            block.put(table.start, std::vector<Int>(20 * slots));
        }
        for (const WordTable& table : {HeaterTable, CoolerTable, StageEfficiencyTable, ThermalEfficiencyTable,
                                       ComponentEfficiencyTable, PressureStageTable, ThermoTable, OptionTable}) {
            block.integer(table.words) = 70;
            block.put(table.start, std::vector<Int>(3 * 70));
        }
        tower.emplace(block.view());
        const ColumnSection made(*tower, 0);
        made.stages() = made.components() = 2;
        // With two components, 1 and 2 as the limits put both components in both phases.
        made.thermo()[Thermo::FirstInLiquid] = 1;
        made.thermo()[Thermo::LastInVapour] = 2;
        addFeed(made, FeedRecord::External, FlashCode::TwoPhase);
        made.pressureStages().append(1);
        made.pressureStages().append(2);
        // Only stage 2 gets a thermal efficiency, so tests can compare a stage with separate
        // equilibrium variables with one without.
        made.thermalEfficiencyTable()[2].kind = ThermalCode::Vapour;
        return made;
    }

    // Static and given the section, because layOut() calls it while the member `section` is still
    // being made.
    static void addFeed(const ColumnSection& to, FeedRecord::Type type, Int flash) {
        FeedRecord feed{};
        feed.stage = 2;
        feed.type = type;
        feed.flash = flash;
        to.feeds().append(feed);
    }
    void addLiquidDraw(Int stage, DrawRecord::Type type, Int outletPhase = FlashCode::Liquid) {
        DrawRecord draw{};
        draw.stage = stage;
        draw.type = type;
        draw.outletPhase = outletPhase;
        section.liquidDraws().append(draw);
    }
    void addRating(Int first, Int last, Int method = 1) {
        RatedSectionRecord rating{};
        rating.first = first;
        rating.last = last;
        rating.method = method;
        rating.updatesPressure = 1;
        section.ratedSections().append(rating);
    }

    // Building the index writes the listing, as far as the diagnostic level asks for it. The units
    // are cleared first, so the returned lines belong to this index alone.
    std::vector<std::string> listing(Int level) {
        devhost::clearUnits();
        section.options()[ModelOption::DiagnosticLevel] = level;
        const SectionIndex index(section);
        return devhost::unitLines(devhost::engine::errorUnit);
    }
};

// Fixes the numbering itself, so a change of order shows up here even if the counts stay the same.
// An absent item has the number 0: there is no pressure drop below stage 2 and no side variables
// on a stage that needs none.
TEST_F(IndexTest, NumbersASmallSectionInTheOrderThatTheHostKnows) {
    const SectionIndex index(section);
    EXPECT_EQ(index.variableCount(), 91);
    EXPECT_EQ(index.rowCount(), 82);
    // Stage 1 begins at 41 and stage 2 at 64, so a stage takes 23 numbers. The thermal efficiency
    // adds 87 to 91 on stage 2 for its equilibrium vapour and the temperature difference. On stage
    // 1 the equilibrium vapour shares the numbers of the actual one.
    const struct {
        VariableArray array;
        Int item, number;
    } variables[] = {
        {IXFD_M, 1, 1},     {IXFD_Z, 1, 6},    {IXFD_DP, 1, 8},  {IXFDT_T, 1, 9},   {IXFDT_VF, 1, 11},
        {IXFDV_Y, 1, 17},   {IXFDV_FC, 1, 20}, {IXFDL_M, 1, 22}, {IXFDL_FC, 1, 30}, {IXPRES, 2, 33},
        {IXDP, 1, 34},      {IXDP, 2, 0},      {IXD_W, 1, 35},   {IXD_SV, 1, 0},    {IXDVD_M, 1, 40},
        {IXTRAY_VF, 1, 41}, {IXVAP_M, 1, 43},  {IXLIQ_W, 1, 53}, {IXLIQ_FC, 1, 62}, {IXVEQ_H, 1, 46},
        {IXLEQ_X, 1, 59},   {IXTRAY_T, 1, 44}, {IXTRAY_M, 1, 0}, {IXDTVL, 1, 0},    {IXTRAY_VF, 2, 64},
        {IXVEQ_M, 2, 87},   {IXVEQ_Y, 2, 89},  {IXDTVL, 2, 91},  {IXLEQ_H, 2, 80}};
    for (const auto& v : variables) EXPECT_EQ(index(v.array, v.item), v.number) << "variable array " << v.array;
    // The two pressures have one equation between them, so IRPRES has no row for stage 2. IRVEQ_M
    // and IRVAP_M share row 33 on stage 1 but are rows 56 and 57 on stage 2.
    const struct {
        RowArray array;
        Int item, number;
    } rows[] = {{IRFDT_H, 1, 1},  {IRFDT_MV, 1, 2}, {IRFDV_M, 1, 3},  {IRFDL_FC, 1, 21}, {IRFDT_VLE, 1, 23},
                {IRFD_DP, 1, 24}, {IRPRES, 1, 25},  {IRPRES, 2, 0},   {IRDVD_M, 1, 31},  {IRVAP_M, 1, 33},
                {IRVEQ_M, 1, 33}, {IRVAP_Y, 1, 38}, {IRLEQ_H, 1, 47}, {IRVLE, 1, 54},    {IRVEQ_M, 2, 56},
                {IRVAP_M, 2, 57}, {IRVEQ_H, 2, 60}, {IRVAP_H, 2, 61}, {IRVEQ_Y, 2, 63},  {IRVAP_FC, 2, 66},
                {IRVAP_Y, 2, 68}, {IRLEQ_M, 2, 71}, {IRVLE, 2, 81},   {IRDTVL, 2, 82}};
    for (const auto& r : rows) EXPECT_EQ(index(r.array, r.item), r.number) << "row array " << r.array;
}

TEST_F(IndexTest, TheHostFindsTheNumbersThroughTheExportedBlocks) {
    // The pool may already hold words, so only the difference counts. The inner block ends the
    // index's life, after which its words must have been given back.
    const Int heldBefore = devhost::pool::heldWords();
    {
        const SectionIndex index(section);
        EXPECT_EQ(devhost::pool::heldWords() - heldBefore, 316);
        EXPECT_EQ(TOWR_EQXXIDX[0], TOWR_EQXIDX[0]);
        EXPECT_EQ(TOWR_EQXRIDX[0], TOWR_EQXIDX[0] + 160);
        // The exported array counts from 0 and the host's array numbers from 1, hence the -1. An
        // entry is the pool position of item 1, so stage 2 is one word further.
        EXPECT_EQ(poolInt(TOWR_EQXXIDX[163 - 1] + 1), 91);  // the temperature difference of stage 2
        EXPECT_EQ(poolInt(TOWR_EQXRIDX[152 - 1]), 54);      // the equilibrium of stage 1
        // Arrays do not lie in the order of their numbers: 135 comes before 134.
        EXPECT_EQ(TOWR_EQXXIDX[134 - 1], TOWR_EQXXIDX[135 - 1] + 2);
    }
    EXPECT_EQ(devhost::pool::heldWords(), heldBefore);

    addLiquidDraw(1, DrawRecord::Product);
    addRating(1, 2);
    section.coolers().append(1);
    const SectionIndex index(section);
    // The draw, the rating and the cooler together take 178 more words. The part with 2 * 52 grows
    // with the two trays of the rating, 1 and 2.
    EXPECT_EQ(devhost::pool::heldWords() - heldBefore, 316 + 72 + 1 + 2 * 52 + 1);
    EXPECT_EQ(TOWR_EQXXIDX[104 - 1], TOWR_EQXXIDX[105 - 1] + 1);
}

TEST_F(IndexTest, ThrowsIfThePoolIsFull) {
    // Far less than the 316 words that this section takes.
    devhost::pool::limit(100);
    EXPECT_THROW(SectionIndex{section}, std::bad_alloc);
}

TEST_F(IndexTest, AMurphreeEfficiencyStartsFromTheVapourThatEnters) {
    // Component 1 is now in the vapour only. The efficiencies therefore start at component 2,
    // which is why the expected numbers lie one behind the start of the vapour composition.
    section.thermo()[Thermo::FirstInLiquid] = 2;
    for (const Int stage : {1, 2}) section.stageEfficiencyTable()[stage].kind = EfficiencyCode::Murphree;
    {
        const SectionIndex index(section);
        // Stage 1 takes the composition of the vapour from stage 2 and stage 2 its own, so neither
        // needs new variables and the count stays 91.
        EXPECT_EQ(index(IXTRAY_EFFY, 1), index(IXVAP_Y, 2) + 1);
        EXPECT_EQ(index(IXTRAY_EFFY, 2), index(IXVAP_Y, 2) + 1) << "nothing lies below the bottom";
        EXPECT_EQ(index.variableCount(), 91);
    }
    // With a vapour feed, what enters stage 2 is no longer the composition of a single stream. It
    // gets a variable of its own, 92, for the one component in both phases, and equation 83 to
    // define it. Stage 1 still borrows, so it has no row.
    section.vapourFeedCounts()[2] = 1;
    const SectionIndex index(section);
    EXPECT_EQ(index(IXTRAY_EFFY, 2), 92);
    EXPECT_EQ(index.variableCount(), 92);
    EXPECT_EQ(index(IRTRAY_EFFY, 1), 0);
    EXPECT_EQ(index(IRTRAY_EFFY, 2), 83);
}

TEST_F(IndexTest, RatedTraysBorrowTheStreamsOfTheirStages) {
    addRating(2, 0);  // reversed: has no trays, and takes none from other sections
    addRating(1, 2);
    addLiquidDraw(2, DrawRecord::Product);
    const SectionIndex index(section);
    // The reversed section adds no trays, so trays 1 and 2 are those of the second rating and
    // stand on stages 1 and 2.
    ASSERT_EQ(index.counts().ratedTrays, 2);
    // A tray sees the vapour that rises from the stage below and the liquid of its own stage. Tray
    // 2 has no stage below to borrow from. The draw on stage 2 gives its liquid a separate flow,
    // but the temperature is still borrowed.
    EXPECT_EQ(index(IXTPVAP_X, 1), index(IXVAP_Y, 2));
    EXPECT_EQ(index(IXTPLIQ_M, 1), index(IXLIQ_M, 1));
    EXPECT_EQ(index(IXTPVAP_M, 2), index(IXTPLH, 1) + 1) << "the bottom tray has a vapour of its own";
    EXPECT_EQ(index(IXTPLIQ_M, 2), index(IXTPVAP_X, 2) + 2) << "and, with its draw, a liquid flow";
    EXPECT_EQ(index(IXTPLIQ_T, 2), index(IXLIQ_T, 2));
    // This row exists for tray 1 but not for the last tray of the section.
    EXPECT_NE(index(IRTPCXN, 1), 0);
    EXPECT_EQ(index(IRTPCXN, 2), 0);
}

/// Returns the numbers on the lines that start with a text.
std::vector<Int> numbersOn(const std::vector<std::string>& lines, const std::string& start) {
    // Expects the number at the very end of the line, behind the last blank. Lines in the listing
    // begin with a blank, which is added to the text here.
    std::vector<Int> numbers;
    for (const std::string& line : lines)
        if (line.starts_with(" " + start)) numbers.push_back(std::stoll(line.substr(line.rfind(' '))));
    return numbers;
}

TEST_F(IndexTest, TheListingOfTheLayoutWalksThroughTheBlock) {
    addLiquidDraw(1, DrawRecord::Product);
    // Level 30 writes the layout first and then what level 29 writes too. Cutting off as many
    // lines as level 29 gives leaves the layout alone.
    const auto numbersOnly = listing(29);
    auto lines = listing(30);
    lines.resize(lines.size() - numbersOnly.size());
    // Fatal, because the fixed positions below rely on this length: 15 lines of heading, 261 for
    // the variables and 241 for the equations.
    ASSERT_EQ(lines.size(), 15u + 261 + 241);
    EXPECT_EQ(lines[2], " PLEX INDEX DEBUG");
    EXPECT_EQ(lines[12], " VARIABLE PLEX INDEX DEBUG");
    EXPECT_EQ(lines[15 + 261 + 2], " EQUATION PLEX INDEX DEBUG");

    const auto starts = numbersOn(lines, "I");
    ASSERT_EQ(starts.size(), 200u + 186);
    // The arrays are listed by their position in the block, so the starts must not decrease.
    EXPECT_TRUE(std::ranges::is_sorted(starts));
    const Int start = numbersOn(lines, "Plex starting index").at(0);
    EXPECT_EQ(starts[0], start);
    // The first 200 starts belong to the variables; the next is that of the equations, which begin
    // where the variable part ends.
    EXPECT_EQ(starts[200], start + numbersOn(lines, "Variable plex").at(0));
    // The last start lies three words before the end of the block, so the walk reaches the total
    // size.
    EXPECT_EQ(starts.back() + 1 + 2, start + numbersOn(lines, "Total    plex").at(0));
}

TEST_F(IndexTest, TheListingsOfTheNumbersShowEveryItem) {
    // Level 20 is the lowest that lists the numbers; 19 must stay silent.
    EXPECT_TRUE(listing(19).empty());
    auto lines = listing(20);
    EXPECT_EQ(lines.at(2), " VARIABLE POINTER DEBUG");
    EXPECT_EQ(lines.at(9), "  1     2     1");
    // The numbers agree with those that the index returns in the test of the small section: 43 on
    // stage 1, shared with the actual vapour, and 87 on stage 2.
    EXPECT_EQ(numbersOn(lines, "IXVEQ_M,"), (std::vector<Int>{43, 87}));
    EXPECT_EQ(numbersOn(lines, "IRVLE,     VLE calc"), (std::vector<Int>{54, 81}));
    EXPECT_EQ(numbersOn(lines, "IXDP,"), std::vector<Int>{34});
    EXPECT_EQ(numbersOn(lines, "IRFDT_"), (std::vector<Int>{1, 2, 23}));
    // An array without items is left out of the listing.
    EXPECT_TRUE(numbersOn(lines, "IXRFL").empty());
    EXPECT_TRUE(numbersOn(lines, "IRFD_M,").empty());

    // With one item of each kind, the listing shows every array except IXLDX_AUX.
    section.word(configuration::CondenserFlags) = 1;
    addFeed(section, FeedRecord::PumparoundReturn, FlashCode::Liquid);
    section.vapourDraws().append({});
    // An outlet with two phases, unlike the default liquid, so that the arrays of both are listed.
    addLiquidDraw(1, DrawRecord::ToPumparound, FlashCode::TwoPhase);
    section.waterDraws().append({});
    section.heaters().append(2);
    section.coolers().append(1);
    section.stageEfficiencies() = section.componentEfficiencies() = section.thermalEfficiencies() = 1;
    addRating(1, 1);
    addRating(2, 2, Flooding::User);
    lines = listing(20);
    std::vector<std::string> arrays;
    // Takes the name between the leading blank and the next comma or blank: " IXDP, ..." gives
    // "IXDP".
    for (const std::string& line : lines)
        if (line.starts_with(" I")) arrays.push_back(line.substr(1, line.find_first_of(", ", 1) - 1));
    // std::unique removes only neighbours that are equal, so the names must be sorted first. An
    // array with several items would otherwise be counted more than once.
    std::ranges::sort(arrays);
    arrays.erase(std::unique(arrays.begin(), arrays.end()), arrays.end());
    EXPECT_EQ(arrays.size(), 201u + 186);
    EXPECT_EQ(numbersOn(lines, "SZRAT Index"), (std::vector<Int>{1, 2}));
    EXPECT_EQ(numbersOn(lines, "Component Efficiencies for"), (std::vector<Int>{1, 2}));
    EXPECT_EQ(std::ranges::count(lines, "   2     1     0     0     0     0"), 1) << "the thermal table";
}

}  // namespace
}  // namespace tower
