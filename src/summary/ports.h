// The place where each stream of the block enters or leaves, and additional summaries of the host.
#pragma once

#include "block/column_block.h"

namespace tower::summary {

void writePorts(const ColumnBlock& tower);

}  // namespace tower::summary
