// Liquid flows that are given for single stages. To meet each of them, the solver varies the flow of a connection
// or the heat of a stage.
#include "block/column_specs.h"
#include "block/connections.h"
#include "block/words/strippers.h"
#include "sequential/stages/parts.h"
#include "sequential/varied_connections.h"

namespace tower {

namespace {

void setRunbacks(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const SpecifiedFlows liquid(tower, SpecifiedFlows::stageLiquid);
    const Int pair = tower.ints(ColumnSpecCode)[1];
    const bool bothDuties = specifies(pair, ColumnSpec::Q1) && specifies(pair, ColumnSpec::QNT);
    for (Int i = 1; i <= tower.count(Runbacks); ++i) {
        const Int stage = tower.ints(RunbackStage)[i];
        const GivenFlow flow = firstGiven(tower, RunbackMoleFlow, RunbackMassFlow, RunbackVolumeFlow, i);
        if (!flow || !given(stage)) continue;
        liquid.set(stage, flow);
        if (stage == setup.sections.last(1) && bothDuties)
            SpecifiedFlows(tower, SpecifiedFlows::bottoms).set(1, flow);

        const Int pumparound = tower.ints(RunbackPumparound)[i], heated = tower.ints(RunbackDutyStage)[i];
        if (given(pumparound))
            VariedConnections(tower).add(pumparound);
        else
            tower.stageKinds()[given(heated) ? heated : stage] = StageKind::KeepsLiquid;
    }
}

/// Makes the solver vary a stripper's draw to meet its product flow, if that is given.
/// Assumed: the column solver needs the draw in the list of varied connections only then.
void setStripperBottoms(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    for (Int s = 1; s <= tower.count(Strippers); ++s) {
        const GivenFlow flow =
            firstGiven(tower, StripperBottomsMoleFlow, StripperBottomsMassFlow, StripperBottomsVolumeFlow, s);
        if (!flow) continue;
        const Int bottom = setup.sections.last(s + 1);
        SpecifiedFlows(tower, SpecifiedFlows::stageLiquid).set(bottom, flow);
        SpecifiedFlows(tower, SpecifiedFlows::bottoms).set(s + 1, flow);
        if (const Int draw = stripperConnection(tower, ConnectionKind::StripperDraw, s))
            VariedConnections(tower).add(draw);
        else
            tower.stageKinds()[bottom] = StageKind::KeepsLiquid;
    }
}

/// Sets the liquid flow to the stage below to 0 if a pumparound takes the whole liquid of a stage.
void setWholePumparounds(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    for (Int p = 1; p <= tower.count(Pumparounds); ++p) {
        if (tower.ints(PumparoundKind)[p] != PumparoundDraw::WholeLiquid) continue;
        SpecifiedFlows(tower, SpecifiedFlows::stageLiquid)
            .set(tower.ints(PumparoundDrawStage)[p], {0, Basis::Mole});
        VariedConnections(tower).add(p);
    }
}

}  // namespace

void setStageFlows(const SetupA& setup) {
    setRunbacks(setup);
    setStripperBottoms(setup);
    setWholePumparounds(setup);
}

}  // namespace tower
