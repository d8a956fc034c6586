// The number of stages of each section of the tower, from the input.
#pragma once

#include "block/column_block.h"
#include "block/words/strippers.h"

namespace tower {

/// Returns the number of stages of a section, also before the input check has written the list SectionStages.
inline Int enteredStages(const BlockInput& tower, Int section) {
    if (section == 1) return tower.integer(Stages);
    return section <= tower.count(Strippers) + 1 ? tower.ints(StripperStages)[section - 1] : 1;
}

/// Writes the list SectionStages. The input check does this first, and every run repeats it, because stages may
/// have changed. The word of a furnace section is only written if the furnace is specified.
void listSectionStages(const BlockInput& tower);

}  // namespace tower
