#include "sequential/flows/side_products.h"

#include "block/flows.h"
#include "block/products.h"
#include "sequential/flows/messages.h"

namespace tower {

namespace {

bool isLiquid(Int phase) {
    return phase == Phase::Liquid || phase == Phase::FirstLiquid || phase == Phase::TotalLiquid;
}
/// Marks a free-water draw. Water from the top stage leaves through the decanter. A draw from a lower stage means
/// that the stages above it may also have free water.
void drawWater(const ColumnBlock& tower, const ProductPlace& place) {
    const Int stage = tower.sections().global(place.section, place.stage);
    ++CU_NCQUEN[Ncquen::Items];
    tower.ints(WaterDrawItem)[stage] = 1;
    if (stage == 1) return;
    CU_NTCM13[Ntcm13::StageFreeWater] = CU_NTCM13[Ntcm13::WaterDrawnBelowTop] = True;
    const auto mayHoldWater = tower.iwork(FreeWaterMark);
    if (mayHoldWater[stage] == 0) mayHoldWater.from(stage - place.stage + 1).fill(place.stage, 1);
}

/// Sets the flow of a draw. If a product takes a whole phase, its flow (given, or set up before) is an estimate,
/// which has a negative sign.
void specifyDraw(const SpecifiedFlows& draws, Int stage, GivenFlow flow, bool wholePhase) {
    if (flow) draws.set(stage, flow);
    if (wholePhase && given(draws.value[stage])) draws.value[stage] = -draws.value[stage];
}

/// Numbers the free-water draws from top to bottom.
void numberWaterDraws(const ColumnBlock& tower) {
    const auto draws = tower.ints(WaterDrawItem);
    if (!isTrue(CU_NTCM13[Ntcm13::StageFreeWater])) {
        draws.fill(tower.totalStages, 0);
        return;
    }
    Int& count = CU_NCQUEN[Ncquen::Items];
    count = 0;
    for (Int stage = 1; stage <= tower.totalStages; ++stage)
        if (draws[stage] != 0) draws[stage] = ++count;
}

}  // namespace

bool fixedByColumn(Int phase, Int stage, Int stagesOfSection) {
    if (phase == Phase::Vapour) return stage == 1;
    return (isLiquid(phase) || phase == Phase::FreeWater) && stage == stagesOfSection;
}

void specifyProducts(const ColumnBlock& tower) {
    CU_NCQUEN[Ncquen::Items] = 0;
    const auto sections = tower.sections();
    const auto liquidDrawn = tower.iwork(StageFlags), vapourDrawn = liquidDrawn.from(tower.totalStages + 1);
    for (Int product = 1; product <= materialProductCount(); ++product) {
        auto place = productPlace(tower, product);
        if (!place) continue;
        if (place->section == 1) place->phase = plainPhase(tower, product);
        const auto flow = firstGiven(tower, ProductMoleFlow, ProductMassFlow, ProductVolumeFlow, product);
        const Int stage = sections.global(place->section, place->stage);
        if (fixedByColumn(place->phase, place->stage, sections.stages(place->section))) {
            if (flow) setupCMessages.issue(2);
        } else if (place->phase == Phase::FreeWater) {
            drawWater(tower, *place);
        } else if (isVapour(place->phase)) {
            vapourDrawn[stage] = True;
            specifyDraw({tower, SpecifiedFlows::vapourProduct}, stage, flow, takesWholePhase(place->phase));
        } else if (isLiquid(place->phase)) {
            liquidDrawn[stage] = True;
            // The liquid distillate follows from the specifications of its section.
            if (place->stage > 1)
                specifyDraw({tower, SpecifiedFlows::liquidProduct}, stage, flow, takesWholePhase(place->phase));
        }
    }
    numberWaterDraws(tower);
}

}  // namespace tower
