// What the small host's engine has found wrong with a model's pattern. The routines are
// host/engine/opx_structure.h's.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost::structure {

/// One line for each count that differed, grouping that failed and model that can't be solved, since resetHost().
HOST_SYMBOL const std::vector<std::string>& complaints();

void reset();

}  // namespace devhost::structure
