// The numbered output units of devhost: they keep their lines, so that a test can read what the tower printed.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost {

HOST_SYMBOL const std::vector<std::string>& unitLines(Int unit);
HOST_SYMBOL void clearUnits();
/// Shows the lines of a unit on standard output, too, as they come.
HOST_SYMBOL void echoUnit(Int unit, bool toStdout);

}  // namespace devhost
