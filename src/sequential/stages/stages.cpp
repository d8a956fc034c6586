// Sets the stage arrays at the start of a run: empty, or from the stored solution.
#include <algorithm>

#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "host/ku.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

void resetSwitches() {
    calculationError() = 0;
    KU_NTCOL6[Ntcol6::PropertyOption] = 1;
    CU_NTCM18[Ntcm18::VariedConnections] = 0;
    CU_NTCM20[Ntcm20::HeaterEntries] = 0;
    // The furnace of another tower may have set these.
    for (const auto word : {Ntcm22::TemperatureGiven, Ntcm22::FurnaceBelowTop, Ntcm22::FurnaceOnTop})
        CU_NTCM22[word] = 0;
    for (const auto word : {Ntcm25::FixedTopVapour, Ntcm25::DistillateGiven, Ntcm25::RefluxRatioGiven,
                            Ntcm25::RefluxGiven, Ntcm25::TopLiquidGiven})
        CU_NTCM25[word] = False;
}

/// Clears specified flows. All blocks share the work areas, and a negative basis code of another tower would mean
/// here that a flow is varied.
void resetFlows(const ColumnBlock& tower, SpecifiedFlows::Home home, Int count) {
    const SpecifiedFlows flows(tower, home);
    flows.value.fill(count, missingReal());
    flows.basis.fill(count, Basis::Mole);
}

void resetConnections(const ColumnBlock& tower) {
    const Int connections = connectionCount();
    resetFlows(tower, SpecifiedFlows::connection, connections);
    // The source stages, and after them the lists of the four classes.
    tower.iwork(ConnectionSource).fill(5 * connections, 0);
}

void clearStageArrays(const ColumnBlock& tower) {
    const Int stages = tower.totalStages;
    const Int hostComponents = hostComponentCount();

    for (const auto word : {Ntcm18::LiquidCount, Ntcm18::LiquidStart, Ntcm18::VapourCount, Ntcm18::VapourStart})
        tower.iworkAt(CU_NTCM18[word]).fill(stages, 0);
    for (const auto home : {SpecifiedFlows::liquidProduct, SpecifiedFlows::vapourProduct,
                            SpecifiedFlows::stageLiquid, SpecifiedFlows::stageVapour})
        resetFlows(tower, home, stages);
    tower.reals(HydrocarbonShare).fill(stages, 0);
    tower.ints(WaterDrawItem).fill(stages, 0);

    tower.iwork(FreeWaterMark).fill(stages, 0);
    tower.iwork(StageFlags).fill(3 * stages, 0);
    tower.iwork(FeedMark).from(stages + 1).fill(4 * stages, 0);
    tower.iwork(ArrivalPointer).fill(4 * stages, 0);

    tower.reals(StagePressure).fill(stages, missingReal());
    for (const auto array : {StagePreset1, StagePreset2}) tower.rwork(array).fill(stages, missingReal());
    for (const auto array : {LiquidDraw, VapourDraw}) tower.rwork(array).fill(stages, 0);
    for (const auto array : {SolverLiquidFractions, SolverVapourFractions})
        tower.rwork(array).fill(stages * hostComponents, 0);
    if (tower.freshStart)
        for (const auto profile : {LiquidFraction, VapourFraction})
            tower.reals(profile).fill(stages * hostComponents, missingReal());
}

/// Returns the fraction of a stage's flow that isn't drawn.
Real goingOn(Real flow, Real draw) {
    return flow > zeroTolerance() && given(flow) && given(draw) ? (flow - draw) / flow : 1;
}

/// Sets the start values of the flows. The solver also needs a tenth of every flow.
void startFlows(const ColumnBlock& tower) {
    const auto liquid = tower.reals(StageLiquid), vapour = tower.reals(StageVapour);
    const auto scaledLiquid = tower.rworkAt(CU_NTCM21[Ntcm21::ScaledLiquid]);
    const auto scaledVapour = tower.rworkAt(CU_NTCM21[Ntcm21::ScaledVapour]);
    const auto liquidOn = tower.rwork(LiquidGoingOn), vapourOn = tower.rwork(VapourGoingOn);
    for (Int j = 1; j <= tower.totalStages; ++j) {
        if (tower.freshStart) {
            liquid[j] = vapour[j] = tower.reals(StageTemperature)[j] = missingReal();
            scaledLiquid[j] = scaledVapour[j] = 0;
            liquidOn[j] = vapourOn[j] = 1;
        } else {
            scaledLiquid[j] = 0.1 * liquid[j];
            scaledVapour[j] = 0.1 * vapour[j];
            liquidOn[j] = goingOn(liquid[j], tower.reals(LiquidSideDraw)[j]);
            vapourOn[j] = goingOn(vapour[j], tower.reals(VapourSideDraw)[j]);
            tower.rwork(StoredDuty)[j] = orZero(tower.reals(StageDuty)[j]);
        }
    }
}

void markThermalStages(SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    auto& marks = setup.thermalStages;
    // Efficiencies of single stages are interpolated, so they affect all stages.
    if (tower.count(ThermalStageEntries) > 0) marks.assign(marks.size(), true);
    for (Int i = 1; i <= tower.count(ThermalSectionEntries); ++i) {
        const Int from = std::max<Int>(tower.ints(ThermalSectionFrom)[i], 1);
        const Int to = std::min(tower.ints(ThermalSectionTo)[i], tower.count(Stages));
        for (Int stage = from; stage <= to; ++stage) marks[stage] = true;
    }
}

}  // namespace

void resetStages(SetupA& setup) {
    resetSwitches();
    resetConnections(setup.tower);
    clearStageArrays(setup.tower);
    startFlows(setup.tower);
    markThermalStages(setup);

    setup.heat.fill(setup.tower.totalStages, 0);
    for (Int k = 1; k <= setup.sections.count(); ++k)
        setup.heat[setup.sections.first(k)] = setup.heat[setup.sections.last(k)] = missingReal();
}

}  // namespace tower
