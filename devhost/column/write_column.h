// Writes the solution into the arrays that the results steps read.
#pragma once

#include "devhost/column/read_column.h"

namespace devhost {

void writeColumn(const SolverArrays&, const ColumnReading&, const ColumnSolution&);

/// Call this only once, since it multiplies the flows of the varied feeds.
void writeVaries(const SolverArrays&, const ColumnReading&, const ColumnSolution&);

}  // namespace devhost
