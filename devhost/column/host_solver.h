// The column solver's explanation of a failure, in addition to the code that the block gets.
#pragma once

#include <string>

#include "host/types.h"

namespace devhost {

/// Returns why the last column had no solution, in one sentence, or an empty text.
HOST_SYMBOL const std::string& whyNotSolved();

}  // namespace devhost
