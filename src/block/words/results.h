// The words that a run stores: the solution, its configuration, and the results that follow from it.
#pragma once

#include "block/words/kinds.h"

namespace tower {

// Counts, codes and single results in INT.
constexpr IntWord StoredSections{424};  // 424 to 432: the configuration of the stored solution
constexpr IntWord StoredStages{425};
constexpr IntWord StoredConnections{426};
constexpr IntWord StoredVaries{427};
constexpr IntWord StoredInlets{428};
constexpr IntWord StoredHeatInlets{429};
constexpr IntWord StoredProducts{430};
constexpr IntWord StoredHeatOutlets{431};
constexpr IntWord StoredAlgorithm{432};
constexpr IntWord FurnaceReported{435};
constexpr IntWord FurnaceStageReported{436};
constexpr IntWord FurnaceTypeReported{437};
constexpr IntWord StageWaterReported{839};  // 1: stages can have free water
constexpr IntWord StageWaterCount{840};

constexpr IntWord StripperProfileWidth{1140};  // strippers in a row of their profiles

// Lists of integers.
constexpr IntList StoredSectionStages{400};
constexpr IntList StoredVaryCode{445};  // identities of the manipulated variables whose values are stored
constexpr IntList StoredVaryStripper{446};
constexpr IntList StoredVaryStage{447};
/// For a varied feed, the handle of its stream. Assumed: the stream keeps this handle between runs.
constexpr IntList StoredVaryPumparound{449};
constexpr IntList InletSection{452};  // per inlet: column section and stage it enters
constexpr IntList InletStage{453};
constexpr IntList OutletSection{456};  // per outlet: column section, stage and phase it leaves
constexpr IntList OutletStage{457};
constexpr IntList OutletPhase{458};
constexpr IntList StoredFromSection{461};  // connections of the stored solution
constexpr IntList StoredFromStage{462};
constexpr IntList StoredToSection{463};
constexpr IntList StoredToStage{464};
constexpr IntList StoredConnectionPhase{465};

// Lists of reals.
constexpr RealList StageTemperature{346};  // the stored solution, by global stage
constexpr RealList StagePressure{347};
constexpr RealList StageLiquid{348};  // liquid leaving the stage, with draws, but without decanted water
constexpr RealList StageVapour{349};
constexpr RealList StageDuty{350};
constexpr RealList StageHydrocarbonLiquid{351};
constexpr RealList StageFreeWater{352};
constexpr RealList LiquidFraction{356};  // mole fractions: stage i, component c at i + (c - 1) * stages
constexpr RealList VapourFraction{357};
constexpr RealList HydrocarbonFraction{358};
constexpr RealList ConnectionMassFlow{374};  // results per connection
constexpr RealList ConnectionVolumeFlow{375};
constexpr RealList ConnectionDrawPressure{376};
constexpr RealList ConnectionReturnVapour{377};
constexpr RealList ConnectionFlow{378};
constexpr RealList ConnectionDutyResult{379};
constexpr RealList ConnectionReturnTemperature{380};
constexpr RealList ConnectionTemperatureChange{381};
constexpr RealList ConnectionReturnEnthalpy{382};
constexpr RealList ConnectionBubbleTemperature{383};
constexpr RealList RefluxRatioUsed{410};
constexpr RealList BoilupRatioUsed{411};
constexpr RealList CondenserDuty{412};  // results per section
constexpr RealList ReboilerDuty{413};
constexpr RealList SubcooledTemperature{414};
constexpr RealList SubcoolingDuty{415};
constexpr RealList DistillateVapourFraction{416};
/// The stored compositions by stage, with all of the host's components.
constexpr RealList LiquidByHostComponent{421};
constexpr RealList VapourByHostComponent{422};
constexpr RealList ConnectionLiquidFraction{469};  // column components per connection
constexpr RealList ConnectionVapourFraction{470};
constexpr RealList LiquidSideDraw{491};
constexpr RealList VapourSideDraw{492};
constexpr RealList TopLiquidFraction{533};  // composition of the (subcooled) liquid of the top stage
constexpr RealList HydrocarbonShare{777};   // per stage: hydrocarbon fraction of the total liquid
constexpr RealList WaterDrawStored{781};    // per free-water draw, by component
constexpr RealList WaterDrawFlow{784};
constexpr RealList WaterDrawComposition{785};
constexpr RealList ColumnTemperature{1132};  // main-column profiles
constexpr RealList ColumnPressure{1133};
constexpr RealList ColumnLiquid{1134};
constexpr RealList ColumnVapour{1135};
constexpr RealList ColumnDuty{1136};
constexpr RealList ColumnHydrocarbonLiquid{1137};
constexpr RealList ColumnFreeWater{1138};
constexpr RealList StripperTemperature{1142};  // stripper grids of the same
constexpr RealList StripperPressure{1143};
constexpr RealList StripperLiquid{1144};
constexpr RealList StripperVapour{1145};
constexpr RealList StripperStageDuty{1146};
constexpr RealList StripperHydrocarbonLiquid{1147};
constexpr RealList StripperFreeWater{1148};
constexpr RealList ColumnLiquidComposition{1342};  // by the host's component numbers
constexpr RealList ColumnVapourComposition{1343};
constexpr RealList ColumnHydrocarbonComposition{1344};
constexpr RealList StripperLiquidComposition{1349};
constexpr RealList StripperVapourComposition{1350};
constexpr RealList StripperHydrocarbonComposition{1351};
constexpr RealList FurnaceLiquidComposition{1354};
constexpr RealList FurnaceVapourComposition{1355};
constexpr RealList FurnaceHydrocarbonComposition{1356};
/// 1802 to 1823: section summaries (sequential/results/section_summary.h).
constexpr RealList DistillateMoles{1802};
constexpr RealList TopPressure{1820};
constexpr RealList SecondPressure{1821};
constexpr RealList StagePressureDropResult{1822};
constexpr RealList SectionPressureDropResult{1823};
constexpr RealList StoredStageComposition{1834};
constexpr RealList StageVapourFlow{1840};  // 1840 to 1843: flows and temperatures of the phases that leave a stage
constexpr RealList StageVapourTemperature{1841};
constexpr RealList StageLiquidFlow{1842};
constexpr RealList StageLiquidTemperature{1843};
constexpr RealList StageEquilibriumFlow{1844};
constexpr RealList ColumnVapourTemperature{1847};
constexpr RealList ColumnLiquidTemperature{1848};
constexpr RealList FeedFlashLiquid{1943};  // stored feed flashes, one row of host components per feed
constexpr RealList FeedFlashVapour{1944};
constexpr RealList FeedFlashWater{1945};
constexpr RealList FeedFlashHydrocarbon{1946};
constexpr RealList FeedFlashLiquidEnthalpy{1950};
constexpr RealList FeedFlashVapourEnthalpy{1951};
constexpr RealList FeedFlashTemperature{1952};
constexpr RealList FeedFlashPressure{1953};
constexpr RealList FeedFlashVapourFraction{1954};
constexpr RealList FeedFlashHydrocarbonShare{1955};  // of the liquid
constexpr RealList FeedFlashHydrocarbonEnthalpy{1956};
constexpr RealList FeedFlashWaterEnthalpy{1957};

// Single reals.
constexpr RealWord DecantToProduct{84};  // 84 to 87: water decanted on the top stage, for passes without a solve
constexpr RealWord DecantToReflux{85};
constexpr RealWord DecantDissolved{86};
constexpr RealWord DecantExtra{87};
constexpr RealWord FurnaceStageTemperature{98};  // 98 to 104: results of the furnace stage
constexpr RealWord FurnaceStagePressure{99};
constexpr RealWord FurnaceStageLiquid{100};
constexpr RealWord FurnaceStageVapour{101};
constexpr RealWord FurnaceStageDuty{102};
constexpr RealWord FurnaceStageHydrocarbon{103};
constexpr RealWord FurnaceStageWater{104};
constexpr RealWord TopStageTemperature{154};  // for the listings of the equation-oriented model

}  // namespace tower
