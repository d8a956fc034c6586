// Updates the host's record of the stage that each material outlet leaves: temperature, pressure and the state of
// both phases.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void recordStageStates(const SolvedColumn& column);

}  // namespace tower
