// With pressure updating the block leaves sizing and rating to the host's column solver. Ours sizes and rates the
// column once, when it is solved: the stage pressures stay as they were given.
#pragma once

#include "devhost/column/problem.h"
#include "devhost/column/solver_arrays.h"

namespace devhost {

/// The arrays hold the solution already.
void sizeInSolver(const SolverArrays&, const ColumnProblem&, const ColumnSolution&);

}  // namespace devhost
