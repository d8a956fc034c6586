// Whether stage pressures follow the pressure drop of packed sections, or of trays rated with a user's method.
//
// Thermal efficiencies don't allow it, and the equation-oriented model doesn't support it.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Whether the block updates pressures, and at least one of these sections explicitly requests it.
bool updatesSectionPressures(const BlockInput& tower);

}  // namespace tower
