// The compositions of the last solution, which the next run may start from.
//
// Between runs they stand in the order of the host's components, because the next run's feeds may bring other
// ones. A run puts them into the order of the column's own components at its start, and back at its end.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Some run has left its results, and with the stages and connections that the tower has now.
bool hasStoredResults(const ColumnBlock& tower);

void restoreSolution(ColumnBlock& tower);
void storeSolution(ColumnBlock& tower);

}  // namespace tower
