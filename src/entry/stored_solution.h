// Between runs a tower keeps its last solution by the host's component numbers, because the next run's feeds may
// bring other components. A run gathers it into the column's own components and spreads it again at its end.
#pragma once

#include "block/column_block.h"

namespace tower {

void restoreSolution(ColumnBlock& tower);
void storeSolution(ColumnBlock& tower);

}  // namespace tower
