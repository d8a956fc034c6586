// What the block keeps of a solution for the next run, and copies for the report.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

/// The dimensions, streams, connections and varies that the solution belongs to: the next run compares them with
/// its own before it starts from here.
void storeConfiguration(const SolvedColumn& column);

/// Profiles and compositions section by section, as the report prints them; furnace and free water with them.
void storeProfiles(const SolvedColumn& column);

}  // namespace tower
