// A runback gives the liquid flow that runs down from a stage of the main column. Here it finds its variable.
#pragma once

#include "block/flows.h"
#include "block/words/strippers.h"
#include "eo/index/index.h"
#include "eo/section.h"

namespace tower {

struct RunbackFlow {
    Int variable;  // 0 when the stage has no runback with a flow
    Real value;
};

/// The flow of a stage's first runback, on the basis that it is given on. What runs down from the last stage is
/// the bottom product.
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

}  // namespace tower
