// The steps of the driver, by file. Each returns the part of the run that follows it.
#pragma once

#include "entry/run.h"

namespace tower {

// preparation.cpp: checks and preparation before the column can be solved
Next checkStageCount(BlockRun& run);
Next begin(BlockRun& run);
Next chooseStart(BlockRun& run);
Next takeFeeds(BlockRun& run);
Next takeStoredSolution(BlockRun& run);
Next setUp(BlockRun& run);

// equation_check.cpp
Next checkForEquations(BlockRun& run);

// solve.cpp
Next solveColumn(BlockRun& run);
Next solveEquations(BlockRun& run);

// newton.cpp
Next solveByNewton(BlockRun& run);

// results.cpp: checks and results of the solution
Next checkSizing(BlockRun& run);
Next judgeSolution(BlockRun& run);
Next writeResults(BlockRun& run);
Next noteSizingErrors(BlockRun& run);
Next keepForRestart(BlockRun& run);
Next describeForCosting(BlockRun& run);
Next store(BlockRun& run);

// finish.cpp: status, duties and balance for the host
Next tellStatus(BlockRun& run);
Next closeBalance(BlockRun& run);
Next planHandOver(BlockRun& run);
Next checkCopyBack(BlockRun& run);
Next leave(BlockRun& run);
/// Ends a run after an exception in a step (host/guard.h). Neither this routine nor the steps that it calls may
/// allocate memory.
void breakOff(BlockRun& run);

// report_pass.cpp
Next report(BlockRun& run);

}  // namespace tower
