// The host's calculations for the solved column: hydraulics of the stages, column targeting, and the sizing and
// rating of trays and packing. The block's lists store the results for the report.
#pragma once

#include "block/column_block.h"
#include "block/words/sizing.h"
#include "host/hydraulics/szr.h"

namespace tower {

/// Whether the host sizes or rates after the solve. False if the solver has already done so
/// (block/sizing_demand.h).
bool sizesAfterSolve(const BlockInput& tower);
/// Whether hydraulics or targeting are requested.
bool wantsHydraulics(const ColumnBlock& tower);

/// An error word of sizing and rating, and the block's word that stores it for the report.
struct KeptSizingError {
    SizingError word;
    IntWord kept;
};
inline constexpr KeptSizingError keptSizingErrors[] = {{SizingError::VapourDensity, SizingDensityError},
                                                       {SizingError::CorrelationLimit, SizingLimitError},
                                                       {SizingError::SizingFailed, SizingFailedError}};

void calculateHydraulics(const ColumnBlock& tower);
/// Calculates the volume of the vapour that reaches each stage of column and strippers, and the vapour flows that
/// flood a rated stage. The vapour's composition is in the work area, which all blocks share, so call this in the
/// run that has calculated the loads.
void findVapourLimits(const ColumnBlock& tower);

}  // namespace tower
