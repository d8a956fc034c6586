// Calculates the temperatures at which pumparounds and other connections return to the column, and the pseudo
// streams that show them.
//
// The return temperature or a temperature change is given, or the drawn stream is flashed with the heater's duty.
// A heated liquid or cooled vapour is always flashed to find its phases. If only the flow of a connection is
// known, its heater is the heater of the stage where it returns, unless that is the furnace. Both then have the
// same duty, which must be counted only once.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void findReturns(const SolvedColumn& column);
void writeConnectionStreams(const SolvedColumn& column);
/// Stores varied return temperatures and temperature changes as results of the manipulated variables.
void storeVariedReturns(const SolvedColumn& column);

}  // namespace tower
