// With pressure updating the block leaves sizing and rating to the host's column solver, which lets the stage
// pressures follow the drops that it finds (column/follow_pressures.cpp).
#pragma once

#include <vector>

#include "devhost/column/problem.h"
#include "devhost/column/solver_arrays.h"

namespace devhost {

/// The arrays hold the solution already, but the feeds' flows as given. False after an error.
bool sizeInSolver(const SolverArrays&, const ColumnProblem&, const ColumnSolution&);

/// The pressures of all stages after that. The drop of a stage in an updating section lies between it and the
/// stage below; all other drops stay as the problem has them, and so does one end of each column.
std::vector<double> ratedPressures(const SolverArrays&, const ColumnProblem&);

}  // namespace devhost
