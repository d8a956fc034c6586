// The dimensions of rated trays that differ between panels or between downcomers. Missing input is shown with its
// default value; the block's input doesn't change.
#pragma once

#include "block/sized_section.h"

namespace tower::hydraulics {

void writeCapLayout(const SizedSection& trays);
void writeValveLayout(const SizedSection& trays);
void writeDowncomers(const SizedSection& trays);

}  // namespace tower::hydraulics
