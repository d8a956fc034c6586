// Prints the equation-oriented model of a solved tower for the examples.
#pragma once

#include "devhost/tower/tower.h"

namespace devhost {

/// Returns whether the block has a model whose solution agrees with the tower's current solution.
bool printEquations(Tower&, const Library&);

}  // namespace devhost
