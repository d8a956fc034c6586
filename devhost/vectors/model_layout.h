// The space that the host reserves for a tower's equation-oriented model: the tables of its configuration inside
// the block's vectors, and the work arrays of its variables, equations and nonzeros.
#pragma once

#include "devhost/vectors/layout.h"

namespace devhost {

constexpr Int modelOptionWords = 40;

/// Appends the tables, and sets their pointer words, size words and leading dimensions.
void layOutModel(const Sizes&, BlockVectors&);

/// Returns the length of a work array that depends on the model's size, or 0 for any other.
Int modelArrayWords(const Sizes&, const ModelCapacity& capacity, Int array);

}  // namespace devhost
