// The column solver knows no thermal efficiencies. Its solution, with vapour and liquid at one temperature, is
// where the in-block Newton solve starts.
#pragma once

#include "block/column_block.h"

namespace tower {

/// The typical sizes of flows, temperatures and so on (eo/build/scales.h), from the stage profiles.
void NWTSCAL(const ColumnBlock& tower);

/// Puts what the column solver has left in its own arrays where the results of an earlier run would stand, and
/// estimates the streams in equilibrium for the first step of the homotopy.
void takeSolverSolution(const ColumnBlock& tower);

}  // namespace tower
