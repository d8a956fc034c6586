// The numbered output units of devhost. They keep their lines, so that tests can read the library's output.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost {

/// The unit for output on the user's terminal.
constexpr Int terminalUnit = -1;

HOST_SYMBOL const std::vector<std::string>& unitLines(Int unit);
/// Also prints the lines of this unit on standard output, as they come. This has no effect on terminalUnit.
HOST_SYMBOL void echoUnit(Int unit);
HOST_SYMBOL void clearUnit(Int unit);
HOST_SYMBOL void clearUnits();

}  // namespace devhost
