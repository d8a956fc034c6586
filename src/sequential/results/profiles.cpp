/*
 * Copies the solved profiles, which run over the stages of all sections, to the result lists of
 * the main column, the strippers and the furnace. storeProfiles handles the draws and plain
 * profiles first, then the furnace, the free water and the compositions. storeFreeWater must run
 * before storeCompositions, because it sets StageWaterReported and fills the hydrocarbon fractions
 * that are copied there. If the furnace has a stage of its own, it is the last one of the
 * profiles.
 */
#include "sequential/results/profiles.h"

#include <algorithm>

#include "block/furnace.h"
#include "block/words/results.h"
#include "host/cu.h"

namespace tower {
namespace {

/// A stage profile, and the lists for its copies by section.
struct ProfileCopy {
    List<Real> profile;
    RealList column;
    RealList strippers;  // 0: only the main column has it
};
constexpr RealList noList{};

// The stages of the main column come first in a profile, so its part is copied in one piece.
// Stripper stages need their global numbers, and their grid is indexed by stripper and by stage
// within it.
void copyProfile(const SolvedColumn& column, const ProfileCopy& copied) {
    const ColumnBlock& tower = column.tower;
    copy(copied.profile, tower.reals(copied.column), column.sections.stages(1));
    if (copied.strippers == noList) return;
    const Int strippers = tower.count(Strippers);
    for (Int s = 1; s <= strippers; ++s)
        for (Int j = 1; j <= column.sections.stages(s + 1); ++j)
            tower.stripperGrid(copied.strippers)(s, j) = copied.profile[column.sections.global(s + 1, j)];
}

/// Stores the hydrocarbon liquid and the free water of every stage.
void storeFreeWater(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    const bool modelled = isTrue(CU_NTCM13[Ntcm13::StageFreeWater]);
    // Both words are set before the early return, so that results without the free water model
    // don't keep the flag or count of an earlier run.
    tower.integer(StageWaterReported) = modelled ? 1 : 0;
    tower.integer(StageWaterCount) = 0;
    if (!modelled) return;

    const auto hydrocarbon = tower.reals(StageHydrocarbonLiquid), water = tower.reals(StageFreeWater);
    const auto fractions = tower.composition(HydrocarbonFraction);
    for (Int i = 1; i <= column.stages; ++i) {
        hydrocarbon[i] = column.hydrocarbonShare(i) * column.liquid[i];
        // The water is found by difference, so the two parts add up to the liquid: 200 with a
        // share of 0.95 gives 190 and 10.
        water[i] = column.liquid[i] - hydrocarbon[i];
        tower.integer(StageWaterCount) += column.holdsFreeWater(i) ? 1 : 0;
        const Fractions x = column.hydrocarbonOf(i);
        for (Int c = 1; c <= column.components; ++c) fractions(i, c) = x[c - 1];
    }
    copyProfile(column, {hydrocarbon, ColumnHydrocarbonLiquid, StripperHydrocarbonLiquid});
    copyProfile(column, {water, ColumnFreeWater, StripperFreeWater});
    if (!tower.furnaceHasStage()) return;
    tower.real(FurnaceStageHydrocarbon) = hydrocarbon[column.stages];
    tower.real(FurnaceStageWater) = water[column.stages];
}

/// Stores the composition of each stage, with all components of the flowsheet.
void storeCompositions(const SolvedColumn& column) {
    struct Copy {
        RealList profile, column, strippers, furnace;
    };
    constexpr Copy copies[] = {
        {LiquidFraction, ColumnLiquidComposition, StripperLiquidComposition, FurnaceLiquidComposition},
        {VapourFraction, ColumnVapourComposition, StripperVapourComposition, FurnaceVapourComposition},
        {HydrocarbonFraction, ColumnHydrocarbonComposition, StripperHydrocarbonComposition,
         FurnaceHydrocarbonComposition},
    };
    const ColumnBlock& tower = column.tower;
    const Sections& sections = column.sections;
    const Int all = hostComponentCount(), strippers = tower.count(Strippers);
    // Assumed: the host has as many rows for each stripper as the longest one has stages. It may use its array
    // size instead: StripperStageTotal, or ten rows for each stripper if that is missing.
    Int longest = 0;
    for (Int s = 1; s <= strippers; ++s) longest = std::max(longest, sections.stages(s + 1));

    for (const Copy& list : copies) {
        // Without the free water model, storeFreeWater has not filled these fractions.
        if (list.profile == HydrocarbonFraction && tower.integer(StageWaterReported) != 1) continue;
        const auto profile = tower.composition(list.profile);
        // Writes one row with a value for each host component, and 0 for those that the column
        // lacks. With 10 host components, row 3 starts at element (3 - 1) * 10 + 1 = 21.
        const auto spread = [&](Int stage, RealList to, Int row) {
            const auto fractions = tower.reals(to).from((row - 1) * all + 1);
            fractions.fill(all, 0);
            for (Int c = 1; c <= column.components; ++c) fractions[tower.componentList()[c]] = profile(stage, c);
        };
        for (Int j = 1; j <= sections.stages(1); ++j) spread(j, list.column, j);
        // Each stripper takes as many rows as the longest one. If that has 4 stages, stage 1 of
        // stripper 2 goes to row (2 - 1) * 4 + 1 = 5. The spare rows of shorter strippers aren't
        // written.
        for (Int s = 1; s <= strippers; ++s)
            for (Int j = 1; j <= sections.stages(s + 1); ++j)
                spread(sections.global(s + 1, j), list.strippers, (s - 1) * longest + j);
        if (tower.furnaceHasStage()) spread(column.stages, list.furnace, 1);
    }
}

void storeFurnace(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    const bool specified = furnaceGiven(tower);
    // The flag is stored even without a furnace; the other furnace words are then left alone.
    tower.integer(FurnaceReported) = specified ? 1 : 0;
    if (!specified) return;
    const Int feedStage = CU_CRUDE2[Crude2::FeedStage], last = column.stages;
    tower.integer(FurnaceStageReported) = feedStage;
    tower.integer(FurnaceTypeReported) = tower.integer(FurnaceType);
    const auto heat = tower.rwork(StageHeat);
    // A heater's duty is the heat on the feed stage. If the furnace has its own stage, the last
    // line of this function replaces it with the heat of that stage.
    if (tower.integer(FurnaceType) == Furnace::Heater) tower.real(FurnaceStageDuty) = heat[feedStage];
    if (!tower.furnaceHasStage()) return;
    tower.real(FurnaceStageTemperature) = tower.reals(StageTemperature)[last];
    tower.real(FurnaceStagePressure) = column.pressure[last];
    tower.real(FurnaceStageLiquid) = column.liquid[last];
    tower.real(FurnaceStageVapour) = column.vapour[last];
    tower.real(FurnaceStageDuty) = heat[last];
}

}  // namespace

void storeProfiles(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    copy(column.liquidDraw, tower.reals(LiquidSideDraw), column.stages);
    copy(column.vapourDraw, tower.reals(VapourSideDraw), column.stages);
    const Real vapour = column.vapour[1], liquid = column.liquidDraw[1];
    // A vapour of 30 and a liquid draw of 10 give 0.75. Without a liquid draw the fraction is 1,
    // which also avoids 0 / 0 if there is no vapour either.
    tower.reals(DistillateVapourFraction)[1] = liquid > zeroTolerance() ? vapour / (liquid + vapour) : 1;

    const ProfileCopy profiles[] = {
        {tower.reals(StageTemperature), ColumnTemperature, StripperTemperature},
        {column.pressure, ColumnPressure, StripperPressure},
        {column.liquid, ColumnLiquid, StripperLiquid},
        {column.vapour, ColumnVapour, StripperVapour},
        {tower.rwork(StageHeat), ColumnDuty, StripperStageDuty},
        {column.vapourTemperature, ColumnVapourTemperature, noList},
        {column.liquidTemperature, ColumnLiquidTemperature, noList},
    };
    for (const ProfileCopy& profile : profiles) copyProfile(column, profile);
    storeFurnace(column);
    storeFreeWater(column);
    storeCompositions(column);
}

}  // namespace tower
