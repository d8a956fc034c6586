/*
 * Works out the state of the top liquid after decanting and subcooling, and carries the decant
 * between the solver's words and the block. The calculation reads the solver's words in every
 * pass, so in a results-only pass restoreDecant must have refilled them from the block first.
 * After a solve, storeTopStage saves the same words together with the subcooling results for such
 * a later pass.
 */
#include "sequential/results/top_stage.h"

#include "block/words/results.h"
#include "host/cu.h"
#include "sequential/steps.h"

namespace tower {
namespace {

struct DecantWord {
    RealWord stored;
    Ntcm12 solver;
};
// Storing and restoring both walk this table, so a pair added here is handled in both directions.
constexpr DecantWord decantWords[] = {
    {DecantToProduct, Ntcm12::WaterToProduct},
    {DecantToReflux, Ntcm12::WaterToReflux},
    {DecantDissolved, Ntcm12::WaterDissolved},
    {DecantExtra, Ntcm12::WaterExtra},
};

// A given temperature wins over the degrees of subcooling. Without one, a stage liquid at 320 with
// 15 degrees of subcooling leaves at 305.
Real subcooledTemperature(const ColumnBlock& tower) {
    const Real temperature = tower.rworkAt(CU_NTCM19[Ntcm19::SubcooledTemperature])[1];
    if (given(temperature)) return temperature;
    return tower.reals(StageLiquidTemperature)[1] - tower.rworkAt(CU_NTCM19[Ntcm19::DegreesSubcooled])[1];
}

}  // namespace

TopStage findTopStage(const ColumnBlock& tower, bool resultsOnly, Real flow, Real liquidEnthalpy,
                      Fractions liquid) {
    const Real stageTemperature = tower.reals(StageLiquidTemperature)[1], pressure = tower.reals(StagePressure)[1];
    TopStage top;
    top.liquid = std::move(liquid);
    top.temperature = stageTemperature;
    top.enthalpy = liquidEnthalpy;
    top.subcooled = tower.integer(CondenserType) == Condenser::Subcooled;
    top.decants = isTrue(CU_NTCM13[Ntcm13::DecantOnTop]);
    top.waterPresent = top.decants && isTrue(CU_NTCM13[Ntcm13::FreeWaterPresent]);

    if (top.subcooled) {
        // Without a solve the temperature comes from the block, where storeTopStage put it.
        top.temperature = resultsOnly ? tower.reals(SubcooledTemperature)[1] : subcooledTemperature(tower);
        if (top.waterPresent) {
            // With free water the leaving liquid differs from the liquid on the stage, so its
            // composition is exchanged before the enthalpy is calculated from it. The stored list
            // counts from 1, the fractions from 0.
            const auto leaving = tower.reals(TopLiquidFraction);
            for (std::size_t c = 0; c < top.liquid.size(); ++c) top.liquid[c] = leaving[static_cast<Int>(c) + 1];
        }
        top.enthalpy = Phases::ofStage(tower, 1).liquidEnthalpy(top.temperature, pressure, top.liquid);
    }
    if (top.decants) {
        top.waterToReflux = CU_NTCM12[Ntcm12::WaterToReflux];
        top.waterToProduct = CU_NTCM12[Ntcm12::WaterToProduct];
        top.waterDissolved = CU_NTCM12[Ntcm12::WaterDissolved];
        top.waterExtra = CU_NTCM12[Ntcm12::WaterExtra];
        const Phases water = Phases::ofWater(tower);
        top.waterEnthalpy = water.liquidEnthalpy(stageTemperature, pressure, {1.0});
        top.waterLeavingEnthalpy = water.liquidEnthalpy(top.temperature, pressure, {1.0});
    }
    if (top.subcooled) {
        // Both sums cover the same total amount. With a flow of 100, 3 of water to reflux, 7 to
        // product and 2 of it dissolved, the state after has 100 of hydrocarbon liquid and 10 of
        // water. The state before has 102 of stage liquid, which still holds the dissolved 2, and
        // 8 of separate water. Without a decant the water terms are 0.
        const Real water = top.waterToReflux + top.waterToProduct;
        const Real after = top.enthalpy * flow + top.waterLeavingEnthalpy * water;
        const Real before =
            liquidEnthalpy * (flow + top.waterDissolved) + top.waterEnthalpy * (water - top.waterDissolved);
        top.subcoolingDuty = after - before;
    }
    return top;
}

void storeTopStage(const ColumnBlock& tower, const TopStage& top) {
    tower.integer(DecantComputed) = top.decants ? 1 : 0;
    // Without a decant zeros are written, so no figures of an earlier solution stay in the block.
    for (const auto& word : decantWords) tower.real(word.stored) = top.decants ? CU_NTCM12[word.solver] : 0;
    if (top.decants) tower.integer(WaterPosition) = CU_NTCM14[Ntcm14::WaterPosition];

    // Only the main column has a condenser that can subcool.
    for (const RealList list : {SubcooledTemperature, SubcoolingDuty})
        tower.reals(list).fill(tower.sections().count(), missingReal());
    // Both lists were just filled with the missing value, so returning here leaves no old
    // subcooling result behind.
    if (!top.subcooled) return;
    tower.reals(SubcooledTemperature)[1] = top.temperature;
    tower.reals(SubcoolingDuty)[1] = top.subcoolingDuty;
    tower.rworkAt(CU_NTCM19[Ntcm19::SubcoolingDuty])[1] = top.subcoolingDuty;
}

void restoreDecant(const ColumnBlock& tower) {
    // The host may have solved another tower since, so these words are overwritten even without a decant.
    const Int water = tower.count(WaterPosition);
    const bool computed = tower.integer(DecantComputed) == 1 && water > 0;
    CU_NTCM13[Ntcm13::DecantOnTop] = logical(computed);
    // This flag isn't stored as such; it is derived from a positive stored flow of water to the
    // product.
    CU_NTCM13[Ntcm13::FreeWaterPresent] = logical(computed && tower.real(DecantToProduct) > 0);
    CU_NTCM13[Ntcm13::StageFreeWater] = logical(tower.integer(StageWaterReported) == 1 && water > 0);
    CU_NTCM14[Ntcm14::WaterPosition] = water;
    // The component list counts from 1, so position 0, meaning no water, must not be looked up.
    CU_NTCM14[Ntcm14::WaterComponent] = water > 0 ? tower.componentList()[water] : 0;
    for (const auto& word : decantWords) CU_NTCM12[word.solver] = computed ? tower.real(word.stored) : 0;
}

}  // namespace tower
