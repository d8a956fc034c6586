// Finds the variables of a runback: the liquid flow that it specifies for a stage of the main column, and the duty
// that it frees.
#pragma once

#include "block/flows.h"
#include "block/words/strippers.h"
#include "eo/index/index.h"
#include "eo/section.h"

namespace tower {

struct RunbackFlow {
    Int variable;  // 0 if the stage has no runback with a flow
    Real value;
};

/// Returns the flow of a stage's first runback, on the basis of the input. The liquid from the last stage is the
/// bottom product.
inline RunbackFlow EQXDRWVAR(const ColumnSection& section, const SectionIndex& index, Int stage) {
    const BlockInput& tower = section.input();
    const bool bottom = stage == section.stages();
    const Int item = bottom ? section.liquidProductOn(stage) : stage;
    for (Int r = 1; r <= tower.count(Runbacks); ++r) {
        if (tower.ints(RunbackStage)[r] != stage) continue;
        const GivenFlow flow = firstGiven(tower, RunbackMoleFlow, RunbackMassFlow, RunbackVolumeFlow, r);
        if (!flow || item < 1 || stage > section.stages()) break;
        const StreamNumbers liquid = index.variables(bottom ? Streams::LiquidDraw : Streams::Liquid, item);
        return {onBasis(flow.basis, liquid.M, liquid.W, liquid.SV), flow.value};
    }
    return {0, missingReal()};
}

/// Returns the number of the duty variable that a runback or a design specification may change on this stage, or
/// 0. If a stage has a cooler and a heater, the heater is a heat stream and keeps the stream's duty.
inline Int ownDutyOf(const ColumnSection& section, const SectionIndex& index, Int stage) {
    if (const Int cooler = section.coolerOn(stage)) return index(IXCOOL, cooler);
    const Int heater = section.heaterOn(stage);
    return heater != 0 ? index(IXHEAT, heater) : 0;
}

}  // namespace tower
