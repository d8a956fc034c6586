// The part of a stored solution that a run may use after the tower has changed.
#include <gtest/gtest.h>

#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "host/hydraulics/szr.h"
#include "sequential/steps.h"
#include "tests/block/small_block.h"

namespace tower {
namespace {

/// A column with a stored solution. Its temperatures and compositions show the stage to which they belong.
struct Restart {
    // The present and the stored column share this block: the constructor fills both sides, a test
    // may alter one of them, and run() compares them.
    SmallBlock block;

    // Takes the stage counts by section, main column first. Stored stage i gets the value i in
    // each profile and 100 + i for component 2, so a value found later tells which stored stage it
    // came from.
    Restart(std::vector<Int> now, std::vector<Int> stored, Int strippers = 0) : block(now, strippers) {
        Int stages = 0, old = 0;
        for (Int n : now) stages += n;
        for (Int n : stored) old += n;
        // The lists must hold the longer of the two columns: {20} now and {10} stored give 20
        // words, of which the last 10 start as zero.
        const auto words = std::max(stages, old);
        std::vector<Real> profile(words), composition(2 * words);
        for (Int i = 1; i <= old; ++i) {
            profile[i - 1] = static_cast<Real>(i);
            composition[i - 1] = static_cast<Real>(i);
            // Component 2 follows component 1 after `old` words, the stored stage count and not
            // the present one. With 20 stored stages, its first stage is at index 20.
            composition[old + i - 1] = static_cast<Real>(100 + i);
        }
        for (RealList list : {StageTemperature, StageLiquid, StageVapour}) block.put(list, profile);
        for (RealList list : {LiquidFraction, VapourFraction}) block.put(list, composition);

        block.integer(StoredSections) = static_cast<Int>(stored.size());
        block.put(StoredSectionStages, stored);
        // Present and stored counts, stages and phases are set to equal values, so that by default
        // only the section stages can differ.
        block.integer(StoredInlets) = block.inlets = 1;
        block.integer(StoredProducts) = materialProductCount() = 1;
        block.integer(StoredConnections) = connectionCount() = 1;
        for (IntList list : {FeedStage, InletStage, ProductStage, OutletStage, FromSection, FromStage, ToSection,
                             ToStage, StoredFromSection, StoredFromStage, StoredToSection, StoredToStage})
            block.put(list, {3});
        for (IntList list : {ProductPhase, OutletPhase, ConnectionPhase, StoredConnectionPhase})
            block.put(list, {0});
        // A vapour fraction of 1 agrees with the stored vapour of stage 1, which isn't zero. A
        // change to either one is a change of condenser.
        block.work(SectionVapourFraction, {1});
    }

    ColumnBlock run() {
        ColumnBlock tower = block.view(2);
        // Cleared first, so that a true value after the call can only come from PROFINIT.
        tower.freshStart = false;
        PROFINIT(tower);
        return tower;
    }
};

// Stages count from 1. The cast drops the fraction, so an interpolated 5.5 is listed as 5.
std::vector<Int> rounded(List<Real> words, std::initializer_list<Int> stages) {
    std::vector<Int> result;
    for (Int i : stages) result.push_back(static_cast<Int>(words[i]));
    return result;
}

TEST(StartProfiles, AShorterColumnKeepsItsEnds) {
    Restart restart({10}, {20});
    const ColumnBlock tower = restart.run();
    EXPECT_EQ(tower.configurationChange, 1);
    EXPECT_FALSE(tower.freshStart);
    // Halving the column takes every second stored stage, 2i for stage i, except that stage 1
    // keeps stored stage 1.
    EXPECT_EQ(rounded(tower.reals(StageTemperature), {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}),
              (std::vector<Int>{1, 4, 6, 8, 10, 12, 14, 16, 18, 20}));
    // The difference of 100 shows that temperature and composition were taken from the same stored
    // stage.
    for (Int i = 1; i <= 10; ++i)
        EXPECT_EQ(tower.composition(VapourFraction)(i, 2), 100 + tower.reals(StageTemperature)[i]);
}

TEST(StartProfiles, ALongerColumnFillsTheGaps) {
    Restart restart({20}, {10});
    const ColumnBlock tower = restart.run();
    EXPECT_EQ(rounded(tower.reals(StageLiquid), {1, 4, 6, 8, 10, 12, 14, 16, 18, 20}),
              (std::vector<Int>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
    // The stages between those listed above have no fixed expected value. They must be filled, and
    // a linear blend keeps the difference of 100: halfway between stored stages 2 and 3, it gives
    // 2.5 and 102.5.
    for (Int i = 1; i <= 20; ++i) {
        EXPECT_TRUE(given(tower.reals(StageTemperature)[i])) << "stage " << i;
        EXPECT_NEAR(tower.composition(LiquidFraction)(i, 2), 100 + tower.reals(StageTemperature)[i], 1e-9);
    }
}

TEST(StartProfiles, ASingleStageBecomesTheBottomOfItsLongerStripper) {
    Restart restart({4, 3}, {4, 1}, 1);
    // The stripper's only stored stage is number 5, after the column's four, and its value fills
    // all three new stages.
    EXPECT_EQ(rounded(restart.run().reals(StageTemperature), {1, 4, 5, 6, 7}), (std::vector<Int>{1, 4, 5, 5, 5}));
}

TEST(StartProfiles, StayWhereOnlyTheStrippersTradeStages) {
    // Both layouts have 9 stages and a column of 4. Stage 7 passes from the second stripper to the
    // first, yet keeps its value by overall number.
    Restart restart({4, 3, 2}, {4, 2, 3}, 2);
    const ColumnBlock tower = restart.run();
    EXPECT_EQ(tower.configurationChange, 1);
    EXPECT_EQ(rounded(tower.reals(StageTemperature), {5, 6, 7, 8, 9}), (std::vector<Int>{5, 6, 7, 8, 9}));
}

TEST(StartProfiles, AreListedFromLevelSevenOn) {
    // A missing level must not count as a high one. It comes after level 7, so it also needs call
    // counts that don't carry over from the pass before.
    for (const Int level : {Int{6}, Int{7}, missingInt()}) {
        Restart restart({10}, {20});
        SZR_NTCOL4[SizingPrint::StepLevel] = level;
        restart.run();
        EXPECT_EQ(devhost::calls::count("CU_VPRINT"), level == 7 ? 3 : 0);
        EXPECT_EQ(devhost::calls::count("CU_ASFPRT"), level == 7 ? 2 : 0);
    }
}

TEST(StartProfiles, TellWhatHasChanged) {
    // Changed and Fresh exclude each other: a fresh start leaves configurationChange at 0.
    enum Verdict { Same, Changed, Fresh };
    struct Case {
        const char* what;
        void (*change)(SmallBlock&);
        Verdict verdict;
    };
    const Case cases[] = {
        {"nothing", [](SmallBlock&) {}, Same},
        {"a feed moved", [](SmallBlock& b) { b.put(FeedStage, {4}); }, Changed},
        {"a product's phase", [](SmallBlock& b) { b.put(ProductPhase, {1}); }, Changed},
        {"a pumparound's return", [](SmallBlock& b) { b.put(ToStage, {2}); }, Changed},
        {"another product", [](SmallBlock&) { materialProductCount() = 2; }, Changed},
        {"the condenser became total", [](SmallBlock& b) { b.work(SectionVapourFraction, {0}); }, Changed},
        {"the condenser became partial",
         [](SmallBlock& b) {
             b.put(StageVapour, {0, 2, 3, 4, 5, 6, 7, 8});
         },
         Changed},
        {"one stage from the column to the stripper",
         [](SmallBlock& b) {
             // The total stays at 8, so only the comparison section by section can notice this.
             b.put(SectionStages, {5, 3});
         },
         Changed},
        {"a new stripper", [](SmallBlock& b) { b.integer(StoredSections) = 1; }, Fresh},
        {"no solution",
         [](SmallBlock& b) {
             // One missing temperature, even on the last stage, makes the whole solution unusable.
             b.put(StageTemperature, {1, 2, 3, 4, 5, 6, 7, missingReal()});
         },
         Fresh},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // A new Restart for each case also sets the product count back to 1, which lives outside
        // the block and which one case raises to 2.
        Restart restart({6, 2}, {6, 2}, 1);
        c.change(restart.block);
        const ColumnBlock tower = restart.run();
        EXPECT_EQ(tower.freshStart, c.verdict == Fresh);
        EXPECT_EQ(isTrue(CU_NTCOL5[Ntcol5::FreshStart]), c.verdict == Fresh);
        EXPECT_EQ(tower.configurationChange, c.verdict == Changed);
        // Stage 1 keeps its stored value whatever the verdict, even for a fresh start.
        EXPECT_EQ(tower.reals(StageTemperature)[1], 1);
    }
}

}  // namespace
}  // namespace tower
