// Sets the draws of products from the stages: flows of side products, and free water.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Whether the column specifications determine the flow of this product: vapour from a top stage, or liquid from a
/// bottom stage.
bool fixedByColumn(Int phase, Int stage, Int stagesOfSection);

void specifyProducts(const ColumnBlock& tower);

}  // namespace tower
