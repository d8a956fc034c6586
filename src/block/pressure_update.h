// Do stage pressures follow the pressure drop of packed sections, or of trays rated by a method of the user's own?
//
// Thermal efficiencies don't allow it, and the equation-oriented model doesn't support it.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Only a section that says so itself counts, and only when the block updates pressures at all.
bool updatesSectionPressures(const BlockInput& tower);

}  // namespace tower
