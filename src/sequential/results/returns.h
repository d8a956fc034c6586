// With which temperature pumparounds and the other connections return to the column, and the streams that show
// them.
//
// The return temperature is given, or a temperature change is, or the duty decides: then the drawn stream is
// flashed with it. A heated liquid or a cooled vapour is flashed in any case, for its phases. A connection of
// which only the flow is known passes through the heater of the stage that it returns to; its duty then repeats
// the stage's and must not be counted again.
#pragma once

#include "sequential/results/solved_column.h"

namespace tower {

void findReturns(const SolvedColumn& column);
void writeConnectionStreams(const SolvedColumn& column);
/// Varied return temperatures and temperature changes, as results of their specifications.
void storeVariedReturns(const SolvedColumn& column);

}  // namespace tower
