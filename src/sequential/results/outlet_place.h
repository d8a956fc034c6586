// Where the stream of an outlet leaves the column, or which inner stream it shows.
#pragma once

#include <optional>

#include "sequential/results/solved_column.h"

namespace tower {

struct OutletPlace {
    Int section;
    Int stage;           // global
    Int phase;           // see Phase in block/products.h
    bool shows = false;  // an inner stream of the column; nothing leaves with it
    Int connection = 0;  // the connection that it shows, if any
};

/// Nothing for an outlet that the input gives no place.
std::optional<OutletPlace> outletPlace(const SolvedColumn& column, Int outlet);

/// A liquid that leaves the main column's condenser colder than it boils.
bool isSubcooled(const SolvedColumn& column, const OutletPlace& place);

/// A stream that shows a pumparound is taken before its heater when the input says so; all others behind it.
bool showsDraw(const BlockInput& tower, Int outlet);

}  // namespace tower
