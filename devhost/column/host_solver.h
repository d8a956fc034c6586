// The column solver as the block's driver knows it, and how a test makes it fail.
#pragma once

#include <string>

#include "host/types.h"

namespace devhost {

/// From now on, until the host starts anew, the solver answers this code, whatever it finds. It still solves the
/// column, so that results can follow an answer that leaves some.
HOST_SYMBOL void scriptSolver(Int code);

/// Why the last column had no solution, in one sentence; empty when it had one.
HOST_SYMBOL const std::string& whyNotSolved();

}  // namespace devhost
