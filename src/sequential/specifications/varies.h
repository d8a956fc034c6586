// What the manipulated variables free in the column, and what values they start from. udl14d.cpp runs freeVary for
// each of them, then MVARMF.
#pragma once

#include "block/vary_list.h"

namespace tower {

/// Marks the column quantity that vary i frees, and tells the solver its section and item. Answers the error code.
Int freeVary(ColumnBlock& tower, const VaryList& varies, Int i);

/// Gives every vary its value and its step: the value that the last run ended with where that still fits,
/// otherwise what the column specifies. Answers the error code.
Int MVARMF(ColumnBlock& tower, const VaryList& varies);

}  // namespace tower
