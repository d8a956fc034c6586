// Writes the solution into the arrays that the results steps read.
#pragma once

#include "devhost/column/read_column.h"

namespace devhost {

void writeColumn(const SolverArrays&, const ColumnReading&, const ColumnSolution&);

/// Writes the manipulated variables and the results of the design specifications. Call this function only once,
/// since it multiplies the flows of the varied feeds.
void writeVaries(const SolverArrays&, const ColumnReading&, const ColumnSolution&);

}  // namespace devhost
