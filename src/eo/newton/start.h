// Prepares the start of the in-block Newton solve: the solution of the column solver, which ignores thermal
// efficiencies and has vapour and liquid at one temperature.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Sets the typical sizes of the model's quantities (eo/build/scales.h). Mole flow, mass flow, temperature and
/// pressure come from the stage profiles; the others are fixed.
void NWTSCAL(const ColumnBlock& tower);

/// Returns the number of steps in which the thermal efficiencies go from 1 to their values, if the solve starts
/// from the column solver's solution.
Int homotopySteps();

/// Copies the column solver's results to where an earlier run's results would be, and estimates the streams in
/// equilibrium for the first step of the homotopy.
void takeSolverSolution(const ColumnBlock& tower);

}  // namespace tower
