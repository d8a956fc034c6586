// Errors that a real host wouldn't tolerate. devhost continues, and records them here for the tests.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost::strict {

HOST_SYMBOL const std::vector<std::string>& complaints();
/// Returns the number of open brackets of property calls (HDB_PPENT, HDB_PPEXT).
HOST_SYMBOL Int openBrackets();

void require(bool holds, const char* otherwise);
void reset();

}  // namespace devhost::strict
