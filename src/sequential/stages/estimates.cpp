// The estimates of flows and temperatures for a fresh start.
#include "block/furnace.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

// Groups the block's lists for one quantity, so that forEachEstimate can serve liquid, vapour and
// temperature alike. Entry i of stages belongs to entry i of values.
struct EstimateLists {
    IntWord entries;
    IntList stages;
    RealList values;
    IntWord stripperEntries;
    IntList stripperStages;
    RealList stripperValues;
};

constexpr EstimateLists liquidFlows = {
    LiquidEstimates,         LiquidEstimateStage,         LiquidEstimate,
    StripperLiquidEstimates, StripperLiquidEstimateStage, StripperLiquidEstimate};
constexpr EstimateLists vapourFlows = {
    VapourEstimates,         VapourEstimateStage,         VapourEstimate,
    StripperVapourEstimates, StripperVapourEstimateStage, StripperVapourEstimate};
constexpr EstimateLists temperatures = {
    TemperatureEstimates,         TemperatureEstimateStage,         TemperatureEstimate,
    StripperTemperatureEstimates, StripperTemperatureEstimateStage, StripperTemperatureEstimate};

/// Calls set(global stage, value) for every estimate of a stage that exists.
template <class Set>
void forEachEstimate(const SetupA& setup, const EstimateLists& lists, Set set) {
    const ColumnBlock& tower = setup.tower;
    for (Int i = 1; i <= tower.count(lists.entries); ++i) {
        const Int stage = tower.ints(lists.stages)[i];
        const Real value = tower.reals(lists.values)[i];
        // An estimate for a stage outside the main column is skipped without a message. Main
        // column stages need no conversion, because their numbers are already global.
        if (given(value) && setup.inMainColumn(stage)) set(stage, value);
    }
    const Int strippers = tower.count(Strippers);
    for (Int i = 1; i <= tower.count(lists.stripperEntries); ++i) {
        const Int stage = tower.ints(lists.stripperStages)[i];
        // Strippers share the stage number of entry i, but each has its own value in the grid. An
        // entry for stage 3 thus applies to a stripper with 4 stages and is skipped for one with
        // 2.
        for (Int s = 1; s <= strippers; ++s) {
            const Real value = tower.stripperGrid(lists.stripperValues)(s, i);
            if (given(value) && stage >= 1 && stage <= setup.sections.stages(s + 1))
                set(setup.sections.global(s + 1, stage), value);
        }
    }
}

// Tests the stored profiles over all sections, so it must run after the estimates are written. A
// single missing flow is enough for false.
bool everyFlowEstimated(const ColumnBlock& tower) {
    for (Int j = 1; j <= tower.totalStages; ++j)
        if (!given(tower.reals(StageLiquid)[j]) || !given(tower.reals(StageVapour)[j])) return false;
    return true;
}

void estimateFurnaceTemperature(const ColumnBlock& tower) {
    if (!furnaceGiven(tower)) return;
    // If the furnace duty is only estimated, the start value comes from FurnaceTemperature,
    // otherwise from the temperature's own estimate.
    const Real temperature =
        tower.real(tower.given(FurnaceDutyEstimate) ? FurnaceTemperature : FurnaceTemperatureEstimate);
    if (given(temperature)) tower.reals(StageTemperature)[furnaceStage(tower)] = temperature;
}

}  // namespace

void setEstimates(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    if (!tower.freshStart) return;

    const auto scaledLiquid = tower.rworkAt(CU_NTCM21[Ntcm21::ScaledLiquid]);
    const auto scaledVapour = tower.rworkAt(CU_NTCM21[Ntcm21::ScaledVapour]);
    const SpecifiedFlows bottoms(tower, SpecifiedFlows::bottoms);
    forEachEstimate(setup, liquidFlows, [&](Int stage, Real flow) {
        tower.reals(StageLiquid)[stage] = flow;
        // The scaled profile holds a tenth of the flow, 25 for 250, and has to change together
        // with StageLiquid.
        scaledLiquid[stage] = 0.1 * flow;
        // The liquid that leaves the last stage of the main column is the bottoms flow. The
        // estimate fills it only if none is set, so setFlowSpecifications must run earlier; run
        // later, it would overwrite the estimate.
        if (stage == setup.sections.last(1) && !bottoms[1]) bottoms.set(1, {flow, Basis::Mole});
    });
    forEachEstimate(setup, vapourFlows, [&](Int stage, Real flow) {
        tower.reals(StageVapour)[stage] = flow;
        scaledVapour[stage] = 0.1 * flow;
    });
    forEachEstimate(setup, temperatures,
                    [&](Int stage, Real temperature) { tower.reals(StageTemperature)[stage] = temperature; });

    CU_NTCOL3[Ntcol3::Word15] = tower.given(SolverReal16) ? tower.real(SolverReal16) : 0.9;
    constexpr Int fromEstimates = 2;
    if (everyFlowEstimated(tower)) CU_NTCOL2[Ntcol2::StartProfile] = fromEstimates;
    // Comes after the temperature estimates, so the furnace's value wins on its stage.
    estimateFurnaceTemperature(tower);
}

// Must run before setTopSwitches, which reads TopTemperature to decide whether the top vapour is
// fixed.
void setTopTemperature(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Real specified = tower.real(CondenserTemperature);
    // The temperature of a subcooled reflux is below the temperature of its stage, so it doesn't specify the
    // column.
    CU_NTCOL7[Ntcol7::TopTemperature] =
        tower.integer(CondenserType) == Condenser::Subcooled ? missingReal() : specified;
    // Applies to a subcooled condenser and to a restart too. An estimate for stage 1 would replace
    // this value if setEstimates ran later.
    if (given(specified)) tower.reals(StageTemperature)[1] = specified;

    // On a restart, stage 1 keeps its temperature unless one is specified.
    if (given(CU_NTCOL7[Ntcol7::TopTemperature]) || !tower.freshStart) return;
    // The return temperature of a pumparound that enters stage 1 serves as a start value there. If
    // several return to it, the last one given counts.
    for (Int p = 1; p <= tower.count(Pumparounds); ++p) {
        const Real temperature = tower.reals(PumparoundTemperature)[p];
        if (given(temperature) && tower.ints(PumparoundReturnStage)[p] == 1)
            tower.reals(StageTemperature)[1] = temperature;
    }
}

}  // namespace tower
