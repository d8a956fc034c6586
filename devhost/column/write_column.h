// The solver's answer in the arrays that the results steps read.
#pragma once

#include "devhost/column/read_column.h"

namespace devhost {

void writeColumn(const SolverArrays&, const ColumnReading&, const ColumnSolution&);

/// Only once: it multiplies the flows of the feeds that were varied.
void writeVaries(const SolverArrays&, const ColumnReading&, const ColumnSolution&);

}  // namespace devhost
