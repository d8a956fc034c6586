// Profiles and compositions section by section, as the report prints them; furnace and free water with them.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void storeProfiles(const SolvedColumn& column);

}  // namespace tower
