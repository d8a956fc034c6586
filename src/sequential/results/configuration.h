// Stores the configuration that a solution belongs to.
//
// Before the next run starts from the solution, it compares these dimensions, streams, connections and manipulated
// variables with its own (sequential/start_profiles.cpp, specifications/mvarmf.cpp). Hydraulics and costing also
// use the places of the feeds.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void storeConfiguration(const SolvedColumn& column);

}  // namespace tower
