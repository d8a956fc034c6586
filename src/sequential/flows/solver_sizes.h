// Calculates the sizes of the column solver's arrays for this tower.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Sets the temperature, subcooling and unknowns of a subcooled condenser.
void specifySubcooling(const ColumnBlock& tower);

/// Lets the host analyse the flow specifications and fills the size words (CU_NTCOL1).
void sizeSolver(const ColumnBlock& tower);

}  // namespace tower
