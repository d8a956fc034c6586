// Writes the products of the column's stages, and the pseudo streams that show a stage.
//
// The free water that is decanted on the top stage has a separate product, or leaves with the liquid distillate.
// returns.h writes the pseudo streams that show a connection.
#pragma once

#include "sequential/results/solved_connections.h"

namespace tower {

void writeProducts(const SolvedColumn& column, const SolvedConnections& connections);

}  // namespace tower
