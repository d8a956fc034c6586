// Divides the trays of a column section into segments of the same construction.
//
// The input has the stages where segments start. The host's CU_UDLSIZ sizes a segment from its first, its last and
// its controlling stage, which has the largest vapour load. If the input lists sized or rated parts for costing,
// they replace the segments (sizing_sections.h).
#pragma once

#include "sequential/costing/costed_column.h"
#include "sequential/costing/size_vector.h"

namespace tower {

/// The costing input of a column section.
struct Equipment {
    bool condenser, reboiler;              // whether the end stages are these, and not trays
    BlockInput::Numbers segmentStages;     // where segments start
    BlockInput::Numbers valuesA, valuesB;  // per segment, for the host
};

/// Returns the stages where segments start, in the range from `first` to `last`. `first` is one of them unless the
/// range is empty; given stages outside the range are ignored.
std::vector<Int> segmentStarts(std::vector<Int> given, Int first, Int last);

/// Writes the records of a column section after the `written` existing ones. Returns the new number of records.
Int writeSegments(const CostedColumn& column, Int section, const Equipment& equipment, SizeVector& out,
                  Int written);

}  // namespace tower
