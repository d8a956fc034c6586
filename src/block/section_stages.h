// How many stages each section of the tower has, as the lists of the input say.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Writes the list SectionStages. The input check does it first; every run does it again, for stages may have
/// changed since. A furnace section counts only when the furnace is described; without that its word is left as it
/// is.
void listSectionStages(const BlockInput& tower);

}  // namespace tower
