// What the host works out on the solved column: hydraulics of the stages, column targeting, and the sizes and
// ratings of trays and packing. The results stay in the block's lists for the report.
#pragma once

#include "block/column_block.h"
#include "block/words/sizing.h"
#include "host/hydraulics/szr.h"

namespace tower {

/// Whether the host sizes or rates after the solve. Not where the solver has done so (block/sizing_demand.h).
bool sizesAfterSolve(const BlockInput& tower);
/// Whether hydraulics or targeting are asked for.
bool wantsHydraulics(const ColumnBlock& tower);

/// Where the block keeps what went wrong in sizing and rating, for the report.
struct KeptSizingError {
    SizingError word;
    IntWord kept;
};
inline constexpr KeptSizingError keptSizingErrors[] = {{SizingError::VapourDensity, SizingDensityError},
                                                       {SizingError::CorrelationLimit, SizingLimitError},
                                                       {SizingError::SizingFailed, SizingFailedError}};

void calculateHydraulics(ColumnBlock& tower);
/// The volume of the vapour that reaches each stage, and the flows at which it floods a rated one. Its composition
/// stands in the work area, which all blocks share: so this belongs to the call that has found the loads.
void findVapourLimits(const ColumnBlock& tower);

}  // namespace tower
