// Whether trays and packing are to be sized or rated, and when: after the column is solved, or during the solve,
// so that the stage pressures follow the calculated pressure drops.
#pragma once

#include <array>

#include "block/column_block.h"
#include "block/words/sizing.h"

namespace tower {

/// The counts of sections to size or rate, in the host's order: packing sized, packing rated, trays sized, trays
/// rated.
inline constexpr std::array columnSizingCounts{PackingSizings, PackingRatings, TraySizings, TrayRatings};
inline constexpr std::array stripperSizingCounts{StripperPackingSizings, StripperPackingRatings,
                                                 StripperTraySizings, StripperTrayRatings};

/// Whether anything is to be sized or rated.
bool sizingWanted(const BlockInput& tower);

/// Whether this happens during the solve. If the tower only has trays to be sized, they are sized afterwards.
bool pressuresFollowSizing(const BlockInput& tower);

/// Whether a section has rated trays or packing. A stripper counts as rated if any stripper has them.
bool isRated(const BlockInput& tower, Int section);

}  // namespace tower
