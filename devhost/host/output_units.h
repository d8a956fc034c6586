// The numbered output units of devhost: they keep their lines, so that a test can read what the tower printed.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost {

/// What the user would see on the terminal.
constexpr Int terminalUnit = -1;

HOST_SYMBOL const std::vector<std::string>& unitLines(Int unit);
/// Shows the lines of this unit on standard output, too, as they come.
HOST_SYMBOL void echoUnit(Int unit);
HOST_SYMBOL void clearUnit(Int unit);
HOST_SYMBOL void clearUnits();

}  // namespace devhost
