/*
 * Derives stage enthalpies and the state of the leaving liquid from the solved flows, temperatures
 * and compositions. The constructor first finds the enthalpies of all stages, then lets
 * findTopStage settle the top stage and replaces the first leaving enthalpy with its result.
 */
#include "sequential/results/solved_column.h"

#include "block/words/results.h"
#include "host/cu.h"

namespace tower {

SolvedColumn::SolvedColumn(const ColumnBlock& block, bool onlyResults)
    : tower(block),
      resultsOnly(onlyResults),
      sections(tower.sections()),
      stages(tower.totalStages),
      components(tower.columnComponents),
      pressure(tower.reals(StagePressure)),
      liquid(tower.reals(StageLiquid)),
      vapour(tower.reals(StageVapour)),
      liquidTemperature(tower.reals(StageLiquidTemperature)),
      vapourTemperature(tower.reals(StageVapourTemperature)),
      liquidDraw(resultsOnly ? tower.reals(LiquidSideDraw) : tower.rwork(LiquidDraw)),
      vapourDraw(resultsOnly ? tower.reals(VapourSideDraw) : tower.rwork(VapourDraw)),
      liquidEnthalpy(tower.rwork(LiquidEnthalpy)),
      vapourEnthalpy(tower.rwork(VapourEnthalpy)),
      leavingEnthalpy_(stages) {
    const PropertyCalls calls;
    findEnthalpies();
    // Adding the draw back to liquidRest gives all liquid that leaves the stage. findEnthalpies
    // must run first, because it fills the enthalpy passed here.
    top_ = findTopStage(tower, resultsOnly, liquidRest(1) + liquidDraw[1], leavingEnthalpy_.front(),
                        drawsFreeWater(1) ? hydrocarbonOf(1) : liquidOf(1));
    leavingEnthalpy_.front() = top_.enthalpy;
}

void SolvedColumn::findEnthalpies() {
    const auto drawnHydrocarbon = tower.rworkAt(CU_NCQUEN[Ncquen::ItemHydrocarbonEnthalpy]);
    const auto drawnWater = tower.rworkAt(CU_NCQUEN[Ncquen::ItemWaterEnthalpy]);
    for (Int i = 1; i <= stages; ++i) {
        const Phases phases = Phases::ofStage(tower, i);
        const Real hydrocarbon = phases.liquidEnthalpy(liquidTemperature[i], pressure[i], hydrocarbonOf(i));
        liquidEnthalpy[i] = hydrocarbon;
        vapourEnthalpy[i] = phases.vapourEnthalpy(vapourTemperature[i], pressure[i], vapourOf(i));
        if (holdsFreeWater(i)) {
            const Real share = hydrocarbonShare(i), water = freeWaterEnthalpy(i);
            // With a share of 0.9, enthalpies of -200 for hydrocarbon and -280 for water give
            // -208.
            liquidEnthalpy[i] = share * hydrocarbon + (1 - share) * water;
            if (const Int item = tower.ints(WaterDrawItem)[i]; item > 0) {
                drawnHydrocarbon[item] = hydrocarbon;
                drawnWater[item] = water;
            }
        }
        leavingEnthalpy_[i - 1] = drawsFreeWater(i) ? hydrocarbon : liquidEnthalpy[i];
    }
}

bool SolvedColumn::holdsFreeWater(Int stage) const {
    if (!isTrue(CU_NTCM13[Ntcm13::StageFreeWater])) return false;
    const Real share = tower.reals(HydrocarbonShare)[stage];
    // Excluding shares near 0 also protects the division in hydrocarbonOf.
    return share > zeroTolerance() && 1 - share > zeroTolerance();
}

Fractions SolvedColumn::hydrocarbonOf(Int stage) const {
    Fractions x = liquidOf(stage);
    if (!holdsFreeWater(stage)) return x;
    const Real share = hydrocarbonShare(stage);
    // Removes the free water, then scales the rest to a sum of 1. With a share of 0.8, fractions
    // of 0.3 water and 0.7 hydrocarbon become 0.125 and 0.875.
    x[CU_NTCM14[Ntcm14::WaterPosition] - 1] -= 1 - share;
    for (Real& fraction : x) fraction /= share;
    return x;
}

Real SolvedColumn::freeWaterEnthalpy(Int stage) const {
    return Phases::ofWater(tower).liquidEnthalpy(liquidTemperature[stage], pressure[stage], {1.0});
}

Fractions SolvedColumn::liquidLeaving(Int stage) const {
    if (stage == 1) return top_.liquid;
    return drawsFreeWater(stage) ? hydrocarbonOf(stage) : liquidOf(stage);
}

Real SolvedColumn::liquidRest(Int stage) const {
    // A liquid of 100 with a share of 0.9 and a draw of 30 leaves 60, because the water draw takes
    // the other 10.
    const Real leaving = drawsFreeWater(stage) ? hydrocarbonShare(stage) * liquid[stage] : liquid[stage];
    return leaving - liquidDraw[stage];
}

}  // namespace tower
