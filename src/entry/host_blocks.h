// The host's column routines find a tower's arrays through data blocks of the host (host/cu.h). They are filled
// anew at every call of the driver, because another tower may have run since.
#pragma once

#include "block/column_block.h"

namespace tower {

/// What the assay step and the connection table need.
void openHostBlocks(ColumnBlock& tower);
/// Counts, switches and levels of this block. Needs the connection table.
void fillCountsAndSwitches(ColumnBlock& tower);
/// Where the solver, the steps around it and the report find each array and list.
void placeArrays(ColumnBlock& tower);

}  // namespace tower
