// Parts of the library that are not built yet. The driver calls them where they belong; each tells the engineer
// that it is missing, and a run that needs its results ends as failed.
#pragma once

#include "entry/run.h"

namespace tower {

/// The host's requests for the equation-oriented model: configure, build, initialise, evaluate.
Next answerEquationRequest(BlockRun& run);
/// The in-block Newton solve, which brings stages to their thermal efficiencies after the column solver.
Next solveByNewton(BlockRun& run);
/// The equation-oriented check of the input.
Next TWEOCK(BlockRun& run);
/// The block's part of the run report.
void UDL14R(ColumnBlock& tower);

}  // namespace tower
