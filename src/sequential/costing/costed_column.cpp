/*
 * Turns the results of the solved stages into volume flows and densities. Each query takes the
 * fractions of one phase, lets Phases work out the volume and mass of a mole at the stage's
 * temperature and pressure, and scales them by a molar flow. For liquids, holdsFreeWater decides
 * which fractions apply and whether water is blended in. The decanted flows are read in the
 * constructor, so the results must be in place before an object is built.
 */
#include "sequential/costing/costed_column.h"

#include <cmath>

#include "block/words/results.h"
#include "host/cu.h"

namespace tower {

// `decants` reads toReflux and toProduct, so these must stay declared before it in the class.
CostedColumn::CostedColumn(const ColumnBlock& block)
    : tower(block),
      sections(block.sections()),
      temperature(block.reals(StageTemperature)),
      pressure(block.reals(StagePressure)),
      liquid(block.reals(StageLiquid)),
      vapour(block.reals(StageVapour)),
      duty(block.reals(StageDuty)),
      liquidTemperature(block.reals(StageLiquidTemperature)),
      vapourTemperature(block.reals(StageVapourTemperature)),
      stagesCarryWater(block.integer(StageWaterReported) == 1),
      toReflux(orZero(block.real(DecantToReflux))),
      toProduct(orZero(block.real(DecantToProduct))),
      decants(block.freeWater() && CU_NTCM14[Ntcm14::WaterPosition] > 0 && (toReflux > 0 || toProduct > 0)) {}

// A share of 0.9 means two liquids; a share of 0 or 1 means a single one, which needs no blending.
bool CostedColumn::holdsFreeWater(Int stage) const {
    if (!stagesCarryWater) return false;
    const Real share = tower.reals(HydrocarbonShare)[stage];
    return share > zeroTolerance() && 1 - share > zeroTolerance();
}

CostedColumn::Molar CostedColumn::vapourPhase(Int stage) const {
    const Phases phases = Phases::ofStage(tower, stage);
    const Fractions y = vapourOf(stage);
    return {phases.vapourVolume(vapourTemperature[stage], pressure[stage], y), phases.molarMass(y)};
}

CostedColumn::Molar CostedColumn::liquidPhase(Int stage) const {
    const Phases phases = Phases::ofStage(tower, stage);
    const Fractions x = hydrocarbonOf(stage);
    return {phases.liquidVolume(liquidTemperature[stage], pressure[stage], x), phases.molarMass(x)};
}

CostedColumn::Molar CostedColumn::pureWater(Int stage) const {
    // In costing, the option set for water starts with the last two words of the stage's set: free-water options
    // and solubility. Assumed: its other four words are from the usual option set for free water.
    auto options = freeWaterOptions(tower, stage);
    options[1] = tower.stageOptions(stage)[6];
    // With a count of 1, Phases sees just the water's entry in the component list, so there must
    // be a water position.
    const Phases phases(1, &tower.componentList()[CU_NTCM14[Ntcm14::WaterPosition]], options.data());
    const Fractions pure = {1.0};
    return {phases.liquidVolume(liquidTemperature[stage], pressure[stage], pure), phases.molarMass(pure)};
}

// Volumes are added, and the density is total mass over total volume, not a mean of densities.
// Volumes 2 and 1, masses 10 and 4 and flows 3 and 2 give a volume of 8, a mass of 38 and a
// density of 4.75.
Bulk CostedColumn::mixed(Molar a, Real flowA, Molar b, Real flowB) {
    const Real volume = a.volume * flowA + b.volume * flowB;
    return {volume, (a.mass * flowA + b.mass * flowB) / volume};
}

Bulk CostedColumn::mixture(Int stage, Real molarFlow, Real water) const {
    const Molar phase = liquidPhase(stage);
    if (holdsFreeWater(stage)) {
        const Real share = tower.reals(HydrocarbonShare)[stage];
        // The shares add up to 1, so this is one mole of the whole liquid. Its density holds for
        // any flow.
        const Bulk mole = mixed(phase, share, pureWater(stage), 1 - share);
        return {molarFlow * mole.volumeFlow, mole.density};
    }
    if (water > 0) return mixed(phase, molarFlow, pureWater(stage), water);
    return {molarFlow * phase.volume, phase.mass / phase.volume};
}

Bulk CostedColumn::pumpedFrom(Int stage, Real water) const {
    const Real draw = tower.reals(LiquidSideDraw)[stage];
    if (holdsFreeWater(stage) && tower.ints(WaterDrawItem)[stage] > 0) {
        // The water draw takes all free water, so the pump gets only hydrocarbons.
        const Molar phase = liquidPhase(stage);
        return {(tower.reals(StageHydrocarbonLiquid)[stage] - draw) * phase.volume, phase.mass / phase.volume};
    }
    // The draw comes off before the decanted water is added, so it doesn't reduce that water.
    return mixture(stage, liquid[stage] - draw, water);
}

Bulk CostedColumn::vapourOn(Int stage) const {
    const Molar phase = vapourPhase(stage);
    return {vapour[stage] * phase.volume, phase.mass / phase.volume};
}

Real CostedColumn::vapourLoad(Int stage) const {
    const Molar phase = vapourPhase(stage);
    // Volume flow times root of density is n V sqrt(M / V), or n sqrt(V M). For n = 10, V = 4 and
    // M = 25, both forms give 100.
    return vapour[stage] * std::sqrt(phase.volume * phase.mass);
}

}  // namespace tower
