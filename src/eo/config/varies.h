// The model's variable for the quantity that a design specification frees.
#pragma once

#include "eo/index/index.h"
#include "eo/section.h"

namespace tower {

/// The number of an item's variable; 0 for an item that the section doesn't have.
inline Int variableOf(const SectionIndex& index, VariableArray array, Int item = 1) {
    return item >= 1 && item <= index.items(array) ? index(array, item) : 0;
}

/// The section's own number of the variable; 0 when it has none for this vary. The stage counts within the
/// section.
Int DSPCVIDX(const ColumnSection& section, const SectionIndex& index, Int code, Int stage, Int pumparound);

}  // namespace tower
