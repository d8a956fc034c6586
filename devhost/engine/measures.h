// The units of measure that the equation-oriented engine knows. A unit's index is its place in the table, from 1.
#pragma once

#include <string_view>

#include "host/types.h"

namespace devhost {

struct Measure {
    std::string_view name;
    std::string_view si;  // units of one kind share it
    double size = 1;      // in that unit
};

/// Nothing for an index that no unit has.
const Measure* measure(Int index);

/// Degrees API are the one unit that is no multiple of another.
template <class S>
S converted(const S& value, const Measure& from, const Measure& to) {
    const S si = from.name == "API" ? 141.5 / (value + 131.5) : value * from.size;
    return to.name == "API" ? 141.5 / si - 131.5 : si / to.size;
}

}  // namespace devhost
