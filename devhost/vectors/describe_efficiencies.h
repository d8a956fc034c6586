// Writes the efficiencies of a data sheet into the block's input.
#pragma once

#include "block/column_block.h"
#include "devhost/tower/description.h"

namespace devhost {

void describeEfficiencies(const TowerInput&, const tower::BlockInput&);

}  // namespace devhost
