/*
 * Fills the stages-per-section list in global order: main column, strippers, then the furnace's
 * single stage at the entry after the last stripper.
 */
#include "block/section_stages.h"

#include "block/furnace.h"

namespace tower {

void listSectionStages(const BlockInput& tower) {
    const Int strippers = tower.count(Strippers);
    const auto stages = tower.ints(SectionStages);
    for (Int section = 1; section <= strippers + 1; ++section) stages[section] = enteredStages(tower, section);
    if (tower.furnaceHasStage() && furnaceGiven(tower)) stages[strippers + 2] = 1;
}

}  // namespace tower
