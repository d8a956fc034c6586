// What an example prints of a solved tower's equation-oriented model.
#pragma once

#include "devhost/tower/tower.h"

namespace devhost {

/// False unless the block has a model, and that leads to the solution which the tower has now.
bool printEquations(Tower&, const Library&);

}  // namespace devhost
