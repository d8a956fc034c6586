// The errors that devhost's engine has found in the patterns of models. host/engine/opx_structure.h declares the
// routines that find them.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost::structure {

/// Returns one line for each error since resetHost().
HOST_SYMBOL const std::vector<std::string>& complaints();

void reset();

}  // namespace devhost::structure
