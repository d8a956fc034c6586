// Sets the pressures of all stages from the input. sequential/pressures.h completes missing ones.
#include "sequential/pressures.h"

#include <algorithm>

#include "block/words/results.h"
#include "block/words/strippers.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

// Writes the given pressures over the missing values that resetStages has filled in, so stages
// without an entry stay missing until completePressures runs. A stage that is entered twice keeps
// the later value.
void enterGivenPressures(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const auto pressure = tower.reals(StagePressure);
    for (Int i = 1; i <= tower.count(PressureEntries); ++i) {
        const Int stage = tower.ints(PressureStage)[i];
        if (setup.inMainColumn(stage)) pressure[stage] = tower.reals(GivenPressure)[i];
    }
    // All strippers share one list of stages, and a short stripper doesn't have all of them.
    const Int strippers = tower.count(Strippers);
    for (Int i = 1; i <= tower.count(StripperPressureEntries); ++i) {
        const Int stage = tower.ints(StripperPressureStage)[i];
        for (Int s = 1; s <= strippers; ++s) {
            const Real value = tower.stripperGrid(StripperGivenPressure)(s, i);
            // Entry i is shared by the strippers, so each stripper's value needs its own test. If
            // a stripper has 4 stages, an entry for stage 6 must be skipped, because its global
            // number would lie outside this stripper.
            if (given(value) && stage >= 1 && stage <= setup.sections.stages(s + 1))
                pressure[setup.sections.global(s + 1, stage)] = value;
        }
    }
    // The furnace stage is the last global stage, so its number is the total.
    if (setup.sections.hasFurnaceStage() && tower.given(FurnacePressure))
        pressure[tower.totalStages] = tower.real(FurnacePressure);
}

// Arranges the pressure drops by section for PRESPROF and returns its status, which setPressures
// tests. Index 1 is the main column and index s + 1 is stripper s. The lists are views of the
// local vectors, which must outlive the call.
Int completePressures(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Int sections = setup.sections.count();
    std::vector<Real> sectionDrops(sections, missingReal()), stageDrops = sectionDrops;
    const List<Real> sectionDrop(sectionDrops.data(), sections), stageDrop(stageDrops.data(), sections);
    sectionDrop[1] = tower.real(ColumnPressureDrop);
    stageDrop[1] = tower.real(StagePressureDrop);
    // With 2 strippers, their drops go to indexes 2 and 3. A section after the strippers would
    // keep the missing value.
    copy(tower.reals(StripperPressureDrop), sectionDrop.from(2), tower.count(Strippers));
    copy(tower.reals(StripperStagePressureDrop), stageDrop.from(2), tower.count(Strippers));
    return PRESPROF(setup.sections, tower.reals(StagePressure),
                    {sectionDrop, stageDrop, tower.ints(StripperReturnStage)}, tower.ints(StripperPressureSource));
}

/// Lets the host apply the pressure drops that are given for ranges of stages.
void applyPressureDrops(const SetupA& setup, Int& result) {
    const ColumnBlock& tower = setup.tower;
    const Int ranges = tower.count(PressureDropSegments),
              stripperRanges = tower.count(StripperPressureDropSegments);
    // Without ranges, the status from completePressures stays as it is.
    if (ranges == 0 && stripperRanges == 0) return;
    CU_NCPDRP(tower.ints(PressureDropFrom).data(), tower.ints(PressureDropTo).data(),
              tower.reals(PressureDropValue).data(), ranges, tower.ints(StripperPressureDropFrom).data(),
              tower.ints(StripperPressureDropTo).data(), tower.reals(StripperPressureDropValue).data(),
              stripperRanges, tower.integer(PressureDropKind), tower.count(Strippers), setup.sections.count(),
              tower.totalStages, setup.sections.list().data(), tower.reals(StagePressure).data(),
              tower.ints(StripperPressureDropKind).data(), tower.ints(StripperReturnStage).data(),
              tower.ints(StripperPressureStage).data(), tower.reals(StripperGivenPressure).data(),
              tower.count(StripperPressureEntries), tower.ints(StripperPressureSource).data(), result);
}

}  // namespace

// Runs three steps on the same list in a fixed order: given pressures, completion, drops. On
// failure it returns through bypass with message 1, and the start pressures aren't written.
Int setPressures(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Real* const pressure = tower.reals(StagePressure).data();
    enterGivenPressures(setup);
    Int result = completePressures(setup);
    applyPressureDrops(setup, result);
    // A status of 0 isn't enough: a single stage without a pressure also bypasses the block.
    const bool complete = std::all_of(pressure, pressure + tower.totalStages, [](Real p) { return given(p); });
    if (result != 0 || !complete) return bypass(setupAMessages, 1);
    copy(tower.reals(StagePressure), tower.reals(StagePressureStart), tower.totalStages);
    return 0;
}

}  // namespace tower
