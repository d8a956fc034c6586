// The units of measure of the equation-oriented engine. A unit's index is its position in the table, from 1.
#pragma once

#include <string_view>

#include "host/types.h"

namespace devhost {

struct UnitOfMeasure {
    std::string_view name;
    std::string_view si;  // the SI unit, the same for all units of one kind
    double size = 1;      // in the SI unit
};

/// Returns the unit with this index, nullptr for an unknown index.
const UnitOfMeasure* unitOfMeasure(Int index);

/// Converts a value between two units of one kind. All units are proportional to the SI unit, except degrees API.
template <class S>
S converted(const S& value, const UnitOfMeasure& from, const UnitOfMeasure& to) {
    const S si = from.name == "API" ? 141.5 / (value + 131.5) : value * from.size;
    return to.name == "API" ? 141.5 / si - 131.5 : si / to.size;
}

}  // namespace devhost
