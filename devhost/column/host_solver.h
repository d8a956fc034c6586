// What the column solver says beside the code that the block gets.
#pragma once

#include <string>

#include "host/types.h"

namespace devhost {

/// Why the last column had no solution, in one sentence; empty when it had one.
HOST_SYMBOL const std::string& whyNotSolved();

}  // namespace devhost
