// A tower's vectors, built from its data sheet, must return the entered values through the library's views.
#include "devhost/tower/tower.h"

#include <gtest/gtest.h>

#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/vectors/layout.h"

namespace devhost {
namespace {

using namespace tower;

// Builds towers from their data sheets and looks up the entries in the integer and real vectors,
// mostly through the block's view. The tests follow the values from single entries to whole result
// lists, the guard words behind them, and the numbers that replace names in specifications. The
// lists count from 1 but the vectors of the input from 0, so entry 2 of a list belongs to element
// 1 of the input.
TEST(Tower, ReadsBackAsDescribed) {
    const TowerInput input = defaultCrudeTower();
    Tower crude(input);
    const ColumnBlock tower = crude.view();

    EXPECT_EQ(tower.integer(Stages), 28);
    // The stages of both strippers, four each, count as stages of the tower: 36 in total.
    EXPECT_EQ(tower.totalStages, 28 + 4 + 4);
    EXPECT_EQ(tower.materialFeeds(), 4);
    EXPECT_EQ(tower.materialProducts(), 5);
    EXPECT_TRUE(tower.freeWater());
    EXPECT_DOUBLE_EQ(tower.real(DistillateMoleFlow), *input.distillate.mole);
    EXPECT_FALSE(tower.given(DistillateMassFlow));
    EXPECT_DOUBLE_EQ(tower.real(FurnaceTemperature), *input.furnace.temperature);

    EXPECT_EQ(tower.ints(FeedStage)[crude.inlet("CRUDE")], 24);
    EXPECT_EQ(tower.ints(FeedConvention)[crude.inlet("CRUDE")], 3);
    // This steam enters a stripper and so has no feed stage in the main column. The stripper
    // refers to it by its inlet number instead.
    EXPECT_FALSE(given(tower.ints(FeedStage)[crude.inlet("KEROSTM")]));

    ASSERT_EQ(tower.count(Strippers), 2);
    EXPECT_EQ(tower.ints(StripperDrawStage)[2], 17);
    EXPECT_EQ(tower.ints(StripperBottomsOutlet)[2], crude.outlet("DIESEL"));
    EXPECT_EQ(tower.ints(StripperSteamInlet)[1], crude.inlet("KEROSTM"));
    EXPECT_DOUBLE_EQ(tower.reals(StripperBottomsMoleFlow)[2], *input.strippers[1].bottoms.mole);
    EXPECT_FALSE(given(tower.reals(StripperDrawMoleFlow)[2]));

    ASSERT_EQ(tower.count(Pumparounds), 2);
    EXPECT_EQ(tower.ints(PumparoundReturnStage)[2], 15);
    EXPECT_DOUBLE_EQ(tower.reals(PumparoundDuty)[2], *input.pumparounds[1].duty);
}

/// Fills several result lists at their full length, which must change neither the other lists nor the input.
TEST(Tower, ListsDoNotOverlap) {
    Tower crude(defaultCrudeTower());
    const ColumnBlock tower = crude.view();
    const Int stages = tower.totalStages, components = tower.columnComponents;

    const struct {
        RealList list;
        Int length;
    } solution[] = {{StageTemperature, stages},
                    {StageLiquid, stages},
                    {StageFreeWater, stages},
                    {LiquidFraction, stages * components},
                    {HydrocarbonFraction, stages * components},
                    {StageLiquidTemperature, stages}};
    // Each list is filled with its own number. Filling them all before checking matters: an
    // overlap shows up when a later list has overwritten the end of an earlier one.
    for (const auto& [list, length] : solution) tower.reals(list).fill(length, list);
    for (const auto& [list, length] : solution) {
        EXPECT_EQ(tower.reals(list)[1], list);
        EXPECT_EQ(tower.reals(list)[length], list);
    }
    // The entered values must survive too, since they share the vector with the results.
    EXPECT_DOUBLE_EQ(tower.reals(PumparoundDuty)[1], *crude.input().pumparounds[0].duty);
    EXPECT_DOUBLE_EQ(tower.reals(GivenPressure)[3], 2e5);
}

/// The sanitizer build stops at the first guard word after a list.
TEST(Tower, StageListsEndAtTheLastStage) {
    for (const Int furnace : {Furnace::Heater, Furnace::OwnStage}) {
        TowerInput input = defaultCrudeTower();
        input.furnace.type = furnace;
        Tower crude(input);
        const Int stages = crude.view().totalStages;
        // Reading a guard word is what the sanitizer stops, so this one lambda is exempt from it.
        const auto wordAfterLastStage = [&]() __attribute__((no_sanitize("address"))) {
            // The inner word is the start of the list, counted from 1. If it were 101 with 36
            // stages, the list would fill words 101 to 136, and index 101 + 36 - 1 = 136 of the
            // vector, which counts from 0, is the word behind it.
            return crude.call.ints[crude.call.ints[WaterDrawItem - 1] + stages - 1];
        };
        EXPECT_EQ(wordAfterLastStage(), guardWord) << "furnace type " << furnace;
    }
}

TEST(Tower, SpecificationsNameStreamsAndComponents) {
    TowerInput input = defaultCrudeTower();
    input.specifications = {{.type = "MOLE-RECOV",
                             .value = 0.9,
                             .streams = {"KEROSENE", "DIESEL"},
                             .components = {"PC505"},
                             .vary = {.type = "MOLE-D", .upper = 2.0}}};
    Tower crude(input);
    const auto streams = crude.view().numbers(SpecStreams, 1);
    ASSERT_EQ(streams.count, 2);
    // Streams are numbered with the inlets first and the outlets after them, so the third outlet
    // behind four inlets would be stream 7.
    EXPECT_EQ(streams[2], crude.call.inlets + crude.outlet("DIESEL"));
    EXPECT_EQ(crude.view().numbers(SpecComponents, 1)[1], 10);
    EXPECT_EQ(crude.ints(SpecVaryCode)[1], 7);

    input.specifications[0].streams = {"GASOLINE"};
    // An unknown stream name is refused when the tower is built, before any run.
    EXPECT_THROW(Tower{input}, std::invalid_argument);
}

TEST(Tower, EveryVariantLaysOut) {
    for (const TowerVariant& variant : crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        Tower tower(crudeTower(variant.name));
        // The variant with a furnace has one section more than the others.
        EXPECT_EQ(tower.view().sectionCount(), variant.name == "furnace" ? 4 : 3);
        // The feed has its state as soon as the tower is built, as nothing has run here.
        EXPECT_TRUE(streams::calculated(tower.stream("CRUDE")));
    }
}

}  // namespace
}  // namespace devhost
