// What an example prints of a solved tower's equation-oriented model.
#pragma once

#include "devhost/tower/tower.h"

namespace devhost {

/// False when the block has no model.
bool printEquations(Tower&, const Library&);

}  // namespace devhost
