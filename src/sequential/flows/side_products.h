// What the products draw from the stages: flows of side products and the free water that stages give off.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Whether the column specifications fix the flow of what leaves there: the vapour of a top stage, the liquid of a
/// bottom.
bool fixedByColumn(Int phase, Int stage, Int stagesOfSection);

void specifyProducts(ColumnBlock& tower);

}  // namespace tower
