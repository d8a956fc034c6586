// The host keeps a record of the stage that each material outlet comes from: its temperature, pressure and the
// state of both phases there.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void recordStageStates(const SolvedColumn& column);

}  // namespace tower
