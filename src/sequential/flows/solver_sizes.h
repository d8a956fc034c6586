// How much room the column solver needs for the flows, stages and connections of this tower.
#pragma once

#include "block/column_block.h"

namespace tower {

/// The unknowns of a subcooled condenser.
void specifySubcooling(ColumnBlock& tower);

/// Lets the host analyse the flow specifications and fills the size words (CU_NTCOL1).
void sizeSolver(ColumnBlock& tower);

}  // namespace tower
