#include "block/section_stages.h"

#include "block/furnace.h"
#include "block/words/strippers.h"

namespace tower {

void listSectionStages(const BlockInput& tower) {
    const Int strippers = tower.count(Strippers);
    const auto stages = tower.ints(SectionStages);
    stages[1] = tower.integer(Stages);
    for (Int s = 1; s <= strippers; ++s) stages[s + 1] = tower.ints(StripperStages)[s];
    if (tower.furnaceHasStage() && furnaceGiven(tower)) stages[strippers + 2] = 1;
}

}  // namespace tower
