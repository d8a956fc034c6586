// What a real host would not have borne. devhost goes on, and notes it here for the tests.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost::strict {

HOST_SYMBOL const std::vector<std::string>& complaints();
/// Property brackets that are open now.
HOST_SYMBOL Int openBrackets();

void require(bool holds, const char* otherwise);
void reset();

}  // namespace devhost::strict
