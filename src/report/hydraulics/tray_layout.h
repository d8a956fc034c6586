// The part of a rated tray that differs from panel to panel and from downcomer to downcomer. What the engineer
// left out is shown with its usual value; the block's input stays as it is.
#pragma once

#include "block/sized_section.h"

namespace tower::hydraulics {

void writeCapLayout(const SizedSection& trays);
void writeValveLayout(const SizedSection& trays);
void writeDowncomers(const SizedSection& trays);

}  // namespace tower::hydraulics
