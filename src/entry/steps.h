// The steps of the driver, in the order of driver.cpp. Each answers where the run goes on.
#pragma once

#include "entry/run.h"

namespace tower {

// preparation.cpp: what must be true and known before the column can be solved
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

// results.cpp: what the solution means for the flowsheet
Next checkSizing(BlockRun& run);
Next judgeSolution(BlockRun& run);
Next writeResults(BlockRun& run);
Next noteSizingErrors(BlockRun& run);
Next keepForRestart(BlockRun& run);
Next describeForCosting(BlockRun& run);
Next store(BlockRun& run);

// finish.cpp: what the host is told
Next tellStatus(BlockRun& run);
Next closeBalance(BlockRun& run);
Next planHandOver(BlockRun& run);
Next checkCopyBack(BlockRun& run);
Next leave(BlockRun& run);
/// Ends a run in which a step threw (host/guard.h). Like the steps that it calls, it must not allocate.
void breakOff(BlockRun& run);

// report_pass.cpp
Next report(BlockRun& run);

}  // namespace tower
