// What a stored solution belongs to.
//
// The next run compares these dimensions, streams, connections and varies with its own before it starts from the
// solution (sequential/start_profiles.cpp, specifications/mvarmf.cpp); the report reads from them where the
// streams enter and leave.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void storeConfiguration(const SolvedColumn& column);

}  // namespace tower
