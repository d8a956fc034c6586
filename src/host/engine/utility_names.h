// The host defines the variables of heating and cooling utilities, and their names.
#pragma once

#include "host/types.h"

/// Returns the name of a utility's variable. `result` is 1 to 3 for the utility's usage, its electricity usage and
/// its cost on a stage; the next numbers are the same for a pumparound, a stripper, the condenser and the
/// reboiler. The other arguments are the same as for TOWR_TOWERMOD_SETEON.
extern "C" HOST_SYMBOL void UTL_BLOCKEON(const Int& block, const Int& result, const Int* form, const Int* variable,
                                         const Int* id1, const Int* id2, const Int* id3, char* name,
                                         const char* blockId, Real& sign, Int* option, std::size_t nameLength,
                                         std::size_t blockIdLength);
