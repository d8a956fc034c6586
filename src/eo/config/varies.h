// Finds the manipulated variable of a design specification among the model's variables.
#pragma once

#include "eo/index/index.h"
#include "eo/section.h"

namespace tower {

/// Returns the number of an item's variable; 0 for an item that the section doesn't have.
inline Int variableOf(const SectionIndex& index, VariableArray array, Int item = 1) {
    return item >= 1 && item <= index.items(array) ? index(array, item) : 0;
}

/// Returns the manipulated variable's number within the section; 0 if the section has no variable for this code.
/// The stage, too, is counted within the section.
Int DSPCVIDX(const ColumnSection& section, const SectionIndex& index, Int code, Int stage, Int pumparound);

}  // namespace tower
