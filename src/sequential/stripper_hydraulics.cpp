// Copies the strippers' hydraulic results to stripper grids, for the host. The report reads the stage lists.
#include "block/words/sizing.h"
#include "sequential/steps.h"

namespace tower {

void SZRRELAY(const BlockInput& tower) {
    constexpr Int results = 13;
    const Sections sections = tower.sections();
    const Int strippers = sections.strippers();
    if (strippers < 1) return;

    for (Int k = 0; k < results; ++k) {
        const auto byStage = tower.reals(static_cast<RealList>(StageHydraulics + k));
        const auto byStripper = tower.stripperGrid(static_cast<RealList>(StripperHydraulics + k));
        for (Int s = 1; s <= strippers; ++s)
            for (Int stage = 1; stage <= sections.stages(s + 1); ++stage)
                byStripper(s, stage) = byStage[sections.global(s + 1, stage)];
    }
}

}  // namespace tower
