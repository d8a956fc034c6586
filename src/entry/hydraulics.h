// What the host works out on the solved column: hydraulics of the stages, column targeting, and the sizes and
// ratings of trays and packings. The results stay in the block's lists for the report.
#pragma once

#include <array>

#include "block/column_block.h"

namespace tower {

/// Sizing and rating sections, in the host's order: packing sized and rated, trays sized and rated.
inline constexpr std::array columnSizingCounts{PackingSizings, PackingRatings, TraySizings, TrayRatings};
inline constexpr std::array stripperSizingCounts{StripperPackingSizings, StripperPackingRatings,
                                                 StripperTraySizings, StripperTrayRatings};

/// Whether the host sizes or rates after the solve. Not where the solver has done so to update the pressures.
bool wantsSizing(const BlockInput& tower);
/// Whether hydraulics or targeting are asked for.
bool wantsHydraulics(const ColumnBlock& tower);

void calculateHydraulics(ColumnBlock& tower);

}  // namespace tower
