// The tray and packing sections of the column for costing.
//
// The input can list sized or rated parts of a column section for costing. They replace the segments of
// column_segments.h, and each has one record.
#pragma once

#include "block/column_block.h"

namespace tower {

/// The largest number of sizing sections in a column section.
constexpr Int maxSizingSections = 4;

/// The length of a costing segment's record.
constexpr Int segmentRecord = 22;

/// The sizing sections that describe a column section for costing.
struct SizingSectionList {
    Int count;  // missing or negative if the input has none; 0: costing gets no segments at all
    struct {
        Int kind;
        Int id;
    } sections[maxSizingSections];

    bool anyKindGiven() const;
};
SizingSectionList sizingSections(const BlockInput& tower, Int section);

/// Writes the records of the sizing sections without gaps, from top to bottom. Omits a section that doesn't start
/// directly below the one above it; writes nothing if one can't be found. Issues a message in both cases.
void TPSIZE(const BlockInput& tower, Int section, const SizingSectionList& list, List<Real> records);

}  // namespace tower
