// The material streams that leave the block from the column's stages, and the inner streams that the user wants to
// see.
//
// The free water decanted on the top stage leaves with its own product when there is one, else with the liquid
// distillate. Streams that show a connection are written by returns.h.
#pragma once

#include "sequential/results/arrivals.h"

namespace tower {

void writeProducts(const SolvedColumn& column, const Arrivals& arrivals);

}  // namespace tower
