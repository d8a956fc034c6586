// Do stage pressures follow the pressure drop of packed sections, or of trays rated by a method of the user's own?
//
// Not every way of solving the column can go along with that: thermal efficiencies can't, and neither can the
// equation-oriented model.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Only a section that says so itself counts, and only when the block updates pressures at all.
bool updatesSectionPressures(const BlockInput& tower);

}  // namespace tower
