// The efficiencies of all stages, and the flags of the stages that have any (block/efficiencies.h).
#include "block/efficiencies.h"

#include "block/status.h"
#include "block/words/sizing.h"
#include "host/ku.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

/// Notes a warning if efficiencies are ignored, because packing is sized or rated and the pressure is updated. The
/// run continues.
void checkAgainstPacking(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    Int ignored = False;
    CU_EFFPCK(3, 0, tower.totalStages, tower.columnComponents, tower.INT().data(), setup.sections.list().data(),
              tower.rworkAt(CU_NTCM23[Ntcm23::Efficiency]).data(), HDB_INITV[InitialReal::Real], ignored,
              KU_NTCOL6.words, tower.integer(PackingEfficiencyOption));
    if (isTrue(ignored) && KU_NTCOL6[Ntcol6::Warning] == 0)
        KU_NTCOL6[Ntcol6::Warning] = BlockStatus::EfficiencyIgnored;
}

}  // namespace

void setEfficiencies(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const auto efficiencies = solverEfficiencies(tower);
    COMPEFF(tower, efficiencies);  // vaporization and Murphree efficiencies
    if (isTrue(efficiencies.vaporization) || isTrue(efficiencies.murphree)) checkAgainstPacking(setup);
    STGEFF(tower, efficiencies.stageFlags);  // thermal efficiencies

    for (Int stage = 1; stage <= setup.sections.stages(1); ++stage)
        if (setup.thermalStages[stage]) efficiencies.stageFlags[stage] = 1;
    copy(efficiencies.stageFlags, tower.iworkAt(CU_NTCM23[Ntcm23::StageFlagKept]), tower.totalStages);
}

}  // namespace tower
