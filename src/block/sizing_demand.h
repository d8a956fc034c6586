// Which trays and packing the engineer wants sized or rated, and when that happens: after the column is solved, or
// during the solve, so that the stage pressures follow the calculated pressure drops.
#pragma once

#include <array>

#include "block/column_block.h"
#include "block/words/sizing.h"

namespace tower {

/// How many sections there are to size or rate, in the host's order: packing sized, packing rated, trays sized,
/// trays rated.
inline constexpr std::array columnSizingCounts{PackingSizings, PackingRatings, TraySizings, TrayRatings};
inline constexpr std::array stripperSizingCounts{StripperPackingSizings, StripperPackingRatings,
                                                 StripperTraySizings, StripperTrayRatings};

/// Whether anything is to be sized or rated.
bool sizingWanted(const BlockInput& tower);

/// Whether it happens during the solve. Trays that are only sized don't take part in that.
bool pressuresFollowSizing(const BlockInput& tower);

/// Whether the main column, or any stripper, has rated trays or packing.
bool isRated(const BlockInput& tower, Int section);

}  // namespace tower
