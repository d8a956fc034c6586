// Marks the column quantities that the manipulated variables change, and sets the variables' values. udl14d.cpp
// runs freeVary for each variable, then MVARMF.
#pragma once

#include "block/vary_list.h"

namespace tower {

/// Marks the column quantity of variable i, and stores its section and item for the solver. Returns 0 or the error
/// code.
Int freeVary(const ColumnBlock& tower, const VaryList& varies, Int i);

/// Sets value and step of every variable. The value is the result of the last run or, on a fresh start, the
/// specified value of the column quantity. The specified value also replaces a missing result, and one outside two
/// given bounds. A result beyond a single bound or a physical limit is moved to it. Returns 0 or the error code.
Int MVARMF(const ColumnBlock& tower, const VaryList& varies);

}  // namespace tower
