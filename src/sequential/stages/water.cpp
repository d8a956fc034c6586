// Finds the water component, and the stages that may have free water.
#include <algorithm>

#include "block/words/strippers.h"
#include "host/streams/properties.h"
#include "sequential/stages/parts.h"

namespace tower {

namespace {

// Converts a range of stages in one section to global marks. The limits are cut to the section: in
// a section of 10 stages, 0 to 12 marks 1 to 10. A range that starts after its end marks nothing.
void markWater(const SetupA& setup, Int section, Int from, Int to) {
    from = std::max<Int>(from, 1);
    to = std::min(to, setup.sections.stages(section));
    for (Int stage = from; stage <= to; ++stage)
        setup.tower.iwork(FreeWaterMark)[setup.sections.global(section, stage)] = 1;
}

}  // namespace

void findWater(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    // The position is an index into the column's own component list, counted from 1. Without a
    // positive position there is no free water, and the water component is set to 0.
    const Int position = XPU_IDXH2O(tower.componentList().data(), tower.columnComponents);
    const bool freeWater = position > 0 && tower.freeWater();
    tower.integer(WaterPosition) = position;
    CU_NTCM14[Ntcm14::WaterPosition] = position;
    CU_NTCM14[Ntcm14::WaterComponent] = position > 0 ? tower.componentList()[position] : 0;
    CU_NTCM13[Ntcm13::DecantOnTop] = logical(freeWater);
    CU_NTCM13[Ntcm13::FreeWaterPresent] = CU_NTCM13[Ntcm13::WaterDrawnBelowTop] = False;
    if (position > 0) CU_NTCM12[Ntcm12::WaterRefluxRatio] = tower.real(WaterRefluxRatio);

    const Int ranges = tower.count(SecondLiquidRanges), stripperRanges = tower.count(StripperSecondLiquidRanges);
    // Needs both free water and at least one range, of the main column or of the strippers.
    CU_NTCM13[Ntcm13::StageFreeWater] = logical(freeWater && ranges + stripperRanges > 0);
    // The marks are still 0 from clearStageArrays, so there is nothing to undo.
    if (!freeWater) return;
    for (Int i = 1; i <= ranges; ++i)
        markWater(setup, 1, tower.ints(SecondLiquidFrom)[i], tower.ints(SecondLiquidTo)[i]);
    const Int strippers = tower.count(Strippers);
    for (Int i = 1; i <= stripperRanges; ++i) {
        for (Int s = 1; s <= strippers; ++s) {
            // Stripper s is section s + 1, as section 1 is the main column.
            markWater(setup, s + 1, tower.stripperGrid(StripperSecondLiquidFrom)(s, i),
                      tower.stripperGrid(StripperSecondLiquidTo)(s, i));
        }
    }
}

}  // namespace tower
