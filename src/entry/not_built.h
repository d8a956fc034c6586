// Parts of the library that are not built yet. The driver calls them where they belong; each tells the engineer
// that it is missing, and a run that needs its results ends as failed.
#pragma once

#include "entry/run.h"

namespace tower {

/// The in-block Newton solve, which brings stages to their thermal efficiencies after the column solver.
Next solveByNewton(BlockRun& run);

}  // namespace tower
