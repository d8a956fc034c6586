// Rooms of the tower that are not built yet. The driver calls them where they belong; until they are built, each
// ends honestly what it was asked for.
#pragma once

#include "entry/run.h"

namespace tower {

/// Configures, builds, initialises and evaluates the equation-oriented model (equation_requests.cpp).
Next answerEquationRequest(BlockRun& run);
/// Brings stages to their thermal efficiencies after the column solver (newton_solve.cpp).
Next solveByNewton(BlockRun& run);
/// The equation-oriented check of the input (equation_check.cpp).
Next TWEOCK(BlockRun& run);
/// The block's part of the run report (block_report.cpp).
void UDL14R(ColumnBlock& tower);

}  // namespace tower
