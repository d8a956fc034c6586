/*
 * Turns a finished column solution into typical magnitudes and starting values for the Newton
 * solve. One entry point averages the stage profiles into scales and falls back on fixed numbers
 * where an average is unusable. The other copies the side draws, then derives return temperatures
 * and equilibrium streams from the stage profiles, so these must already hold the solution.
 * Results go into the block's own storage through the tower.
 */
#include "eo/newton/start.h"

#include <algorithm>
#include <numeric>
#include <vector>

#include "block/connections.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "eo/build/scales.h"
#include "eo/records.h"
#include "host/cu.h"
#include "host/streams/properties.h"

namespace tower {
namespace {

// With no stages, the sum is 0 and the divisor 1, so the result is 0 and the division stays
// defined.
Real average(const ColumnBlock& tower, RealList profile) {
    const Real* first = tower.reals(profile).data();
    return std::accumulate(first, first + tower.totalStages, 0.0) /
           static_cast<Real>(std::max<Int>(tower.totalStages, 1));
}

/// Returns the average molar mass over all phases on all stages, with equal weights.
Real averageMolarMass(const ColumnBlock& tower) {
    std::vector<Real> fractions;
    for (Int c = 1; c <= tower.columnComponents; ++c) {
        Real& sum = fractions.emplace_back();
        for (Int stage = 1; stage <= tower.totalStages; ++stage)
            sum += tower.composition(LiquidFraction)(stage, c) + tower.composition(VapourFraction)(stage, c);
    }
    const Real total = std::accumulate(fractions.begin(), fractions.end(), 0.0);
    // The negated test also catches a NaN total. NWTSCAL replaces the returned 0 by its usual
    // molar mass.
    if (!(total > 0)) return 0;
    for (Real& fraction : fractions) fraction /= total;
    return XPU_AVEMW(tower.columnComponents, tower.componentList().data(), fractions.data());
}

/// Estimates the return temperatures of pumparounds, and of a placeholder connection. Without a given temperature
/// or change, it is the temperature of the draw.
void estimateReturnTemperatures(const ColumnBlock& tower) {
    using namespace ConnectionGiven;
    for (Int i = 1; i <= connectionCount(); ++i) {
        if (tower.ints(FromSection)[i] != 1 || tower.ints(ToSection)[i] != 1) continue;
        const Int known = tower.ints(ConnectionSpec)[i];
        Real& returned = tower.reals(ConnectionReturnTemperature)[i];
        // The draw's temperature is the base. A given change is added with its sign, so 400 and
        // -30 make 370; a given temperature replaces the base.
        returned = tower.reals(StageTemperature)[tower.ints(FromStage)[i]];
        if (known == FlowAndChange || known == DutyAndChange) returned += tower.reals(ConnectionGivenChange)[i];
        if (known == FlowAndTemperature || known == DutyAndTemperature)
            returned = tower.reals(ConnectionGivenTemperature)[i];
    }
}

void estimateEquilibriumStreams(const ColumnBlock& tower) {
    const auto steps = static_cast<Real>(homotopySteps());
    for (Int stage = 1; stage <= tower.totalStages; ++stage) {
        const Int phase = tower.ints(StageThermalType)[stage];
        // Other stages keep the equilibrium flow and composition they already have.
        if (phase != ThermalCode::Vapour && phase != ThermalCode::Liquid) continue;
        const bool vapour = phase == ThermalCode::Vapour;
        // The first step goes only 1/steps of the way from 1 to the given efficiency: 0.7 in 3
        // steps makes 1 - 0.3 / 3 = 0.9. With a single step it is the given value.
        const Real efficiency = 1 - (1 - tower.reals(StageThermalEfficiency)[stage]) / steps;
        tower.reals(StageEquilibriumFlow)[stage] =
            efficiency * tower.reals(vapour ? StageVapour : StageLiquid)[stage];
        for (Int c = 1; c <= tower.columnComponents; ++c)
            tower.composition(StoredStageComposition)(stage, c) =
                tower.composition(vapour ? VapourFraction : LiquidFraction)(stage, c);
    }
}

}  // namespace

void NWTSCAL(const ColumnBlock& tower) {
    const auto scale = [&](Scale kind) -> Real& { return newtonScale(tower, kind); };
    // A NaN average fails the comparison, so it gets the usual value too.
    const auto orElse = [](Real value, Real usual) { return value > zeroTolerance() ? value : usual; };
    scale(Scale::Enthalpy) = 1.0e8;
    scale(Scale::LiquidVolume) = 0.2;
    scale(Scale::VapourVolume) = scale(Scale::Spare) = 1000.0;
    scale(Scale::Temperature) = orElse(average(tower, StageTemperature), 300.0);
    scale(Scale::Pressure) = orElse(average(tower, StagePressure), 10000.0);
    scale(Scale::MoleFlow) = orElse((average(tower, StageLiquid) + average(tower, StageVapour)) / 2, 1.0);
    const Real molarMass = averageMolarMass(tower);
    // Needs the mole flow scale from above: 120 with a molar mass of 50 makes 6000, and with the 0
    // of empty fractions 12000.
    scale(Scale::MassFlow) = scale(Scale::MoleFlow) * (molarMass > 0.5 ? molarMass : 100.0);
}

Int homotopySteps() {
    // At least 1, because estimateEquilibriumStreams divides by it.
    return std::max<Int>(BlockInput::count(CU_NTCOL2[Ntcol2::HomotopySteps]), 1);
}

void takeSolverSolution(const ColumnBlock& tower) {
    copy(tower.rwork(LiquidDraw), tower.reals(LiquidSideDraw), tower.totalStages);
    copy(tower.rwork(VapourDraw), tower.reals(VapourSideDraw), tower.totalStages);
    // The model draws this flow from the condenser.
    tower.real(DecantToProduct) = isTrue(CU_NTCM13[Ntcm13::DecantOnTop]) ? CU_NTCM12[Ntcm12::WaterToProduct] : 0;
    estimateReturnTemperatures(tower);
    tower.real(TopStageTemperature) = tower.reals(StageTemperature)[1];
    estimateEquilibriumStreams(tower);
}

}  // namespace tower
