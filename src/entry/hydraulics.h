// What the host works out on the solved column: hydraulics of the stages, column targeting, and the sizes and
// ratings of trays and packing. The results stay in the block's lists for the report.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Whether the host sizes or rates after the solve. Not where the solver has done so (block/sizing_demand.h).
bool sizesAfterSolve(const BlockInput& tower);
/// Whether hydraulics or targeting are asked for.
bool wantsHydraulics(const ColumnBlock& tower);

void calculateHydraulics(ColumnBlock& tower);

}  // namespace tower
