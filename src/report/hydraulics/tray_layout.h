// Writes the caps, valves and downcomers of rated trays to the report, by panel or by downcomer. For missing
// input, the report may show default values; the block's input doesn't change.
#pragma once

#include "block/sized_section.h"

namespace tower::hydraulics {

void writeCapLayout(const SizedSection& trays);
void writeValveLayout(const SizedSection& trays);
void writeDowncomers(const SizedSection& trays);

}  // namespace tower::hydraulics
