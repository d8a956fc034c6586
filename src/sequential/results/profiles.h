// Stores profiles and compositions by section, including the furnace and free water.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void storeProfiles(const SolvedColumn& column);

}  // namespace tower
