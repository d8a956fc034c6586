// The host's column routines find a tower's arrays through data blocks of the host (host/cu.h). Every call of the
// driver fills these blocks, because another tower may have run since.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Sets the words that are needed to calculate the feeds' assay properties and to build the connection table.
void openHostBlocks(const ColumnBlock& tower);
/// Sets counts, switches and levels of this block.
void fillCountsAndSwitches(const ColumnBlock& tower);
/// Sets the positions of the arrays and lists for the solver, the steps around it and the report. Needs the
/// connection table.
void placeArrays(const ColumnBlock& tower);

}  // namespace tower
