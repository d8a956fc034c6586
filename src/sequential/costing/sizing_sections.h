// The tray and packing sections of the column as costing sees them.
//
// When an engineer sized or rated parts of a column section, costing takes exactly these parts, one record each,
// instead of the segments that UDL14Q would cut (column_segments.h).
#pragma once

#include "block/column_block.h"

namespace tower {

/// Column sections name at most this many sizing sections.
constexpr Int maxSizingSections = 4;

/// Words of a costing segment's record.
constexpr Int segmentRecord = 22;

/// The sizing sections that describe column section `section` (1 the main column) to costing.
struct SizingSectionList {
    Int count;  // missing or negative: the input says nothing about them
    struct {
        Int kind;
        Int id;
    } sections[maxSizingSections];

    bool anyKindGiven() const;
};
SizingSectionList sizingSections(const BlockInput& tower, Int section);

/// Writes the records of the sizing sections, uppermost first, one behind the other. A section that doesn't follow
/// the one above it is left out; nothing is written when one of them can't be found. Messages tell of both.
void TPSIZE(const BlockInput& tower, Int section, const SizingSectionList& list, List<Real> records);

}  // namespace tower
