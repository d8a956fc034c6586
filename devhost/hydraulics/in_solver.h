// Sizing and rating in the host's column solver. With pressure updating, the block leaves them to the solver,
// which adjusts the stage pressures to the calculated drops (column/follow_pressures.cpp).
#pragma once

#include <vector>

#include "devhost/column/problem.h"
#include "devhost/column/solver_arrays.h"

namespace devhost {

/// Sizes and rates all sections. The arrays must contain the solution, but the feeds' flows as given. Returns
/// false after an error.
bool sizeInSolver(const SolverArrays&, const ColumnProblem&, const ColumnSolution&);

/// Returns the resulting pressures of all stages. The drop of a stage in an updating section is between it and the
/// stage below. All other drops remain as in the problem, and so does the pressure at the top or bottom of each
/// section. But a stripper that has its pressure from a stage of the main column follows this stage.
std::vector<double> ratedPressures(const SolverArrays&, const ColumnProblem&);

}  // namespace devhost
