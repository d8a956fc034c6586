// Prepares the start of the in-block Newton solve: the solution of the column solver, which ignores thermal
// efficiencies and has vapour and liquid at one temperature.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Calculates the typical sizes of flows, temperatures and so on (eo/build/scales.h) from the stage profiles.
void NWTSCAL(const ColumnBlock& tower);

/// Returns the number of steps in which a new tower's thermal efficiencies go from 1 to their values.
Int homotopySteps();

/// Copies the column solver's results to where an earlier run's results would be, and estimates the streams in
/// equilibrium for the first step of the homotopy.
void takeSolverSolution(const ColumnBlock& tower);

}  // namespace tower
