// The place where an outlet's stream leaves the column, or the internal stream that it shows.
#pragma once

#include <optional>

#include "sequential/results/solved_column.h"

namespace tower {

struct OutletPlace {
    Int section;
    Int stage;           // global
    Int phase;           // see Phase in block/products.h
    bool shows = false;  // a pseudo stream, which takes nothing out of the column
    Int connection = 0;  // the connection that it shows, if any
};

/// Returns the place of an outlet; nothing if the input has no place for it, or a stage that doesn't exist.
std::optional<OutletPlace> outletPlace(const SolvedColumn& column, Int outlet);

/// Whether the place is the subcooled liquid of the main column's condenser.
bool isSubcooled(const SolvedColumn& column, const OutletPlace& place);

/// Whether a pseudo stream shows a pumparound, or the returned liquid of a stripper, upstream of its heater, as
/// the input may request. Otherwise it shows the stream after the heater.
bool showsDraw(const ColumnBlock& tower, Int outlet);

}  // namespace tower
