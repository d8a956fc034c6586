// The trays of a column section, cut into segments that are built alike.
//
// An engineer gives the stages where segments begin. The host's CU_UDLSIZ sizes a segment from its first, its last
// and its controlling stage, the one with the largest vapour load. Parts that were sized or rated as trays or
// packing take the place of the segments (sizing_sections.h).
#pragma once

#include "sequential/costing/costed_column.h"
#include "sequential/costing/size_vector.h"

namespace tower {

/// What the input says about a column section as equipment.
struct Equipment {
    bool condenser, reboiler;              // the end stages are no trays
    BlockInput::Numbers segmentStages;     // where segments start
    BlockInput::Numbers valuesA, valuesB;  // per segment, for the host
};

/// The first stages of the segments of a body of stages. Its first stage always starts one; given numbers outside
/// the body are ignored.
std::vector<Int> segmentStarts(std::vector<Int> given, Int first, Int last);

/// Writes the records of a column section behind the `written` ones there are, and answers how many there are now.
Int writeSegments(const CostedColumn& column, Int section, const Equipment& equipment, SizeVector& out,
                  Int written);

}  // namespace tower
