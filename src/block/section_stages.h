// How many stages each section of the tower has, as the lists of the input say.
#pragma once

#include "block/column_block.h"
#include "block/words/strippers.h"

namespace tower {

/// Returns the number of stages of a section, also before the input check has written the list SectionStages.
inline Int enteredStages(const BlockInput& tower, Int section) {
    if (section == 1) return tower.integer(Stages);
    return section <= tower.count(Strippers) + 1 ? tower.ints(StripperStages)[section - 1] : 1;
}

/// Writes the list SectionStages. The input check does it first; every run does it again, for stages may have
/// changed since. A furnace section counts only when the furnace is described; without that its word is left as it
/// is.
void listSectionStages(const BlockInput& tower);

}  // namespace tower
