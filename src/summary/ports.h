// Where each stream of the block enters or leaves, and the summaries that the host adds of its own.
#pragma once

#include "block/column_block.h"

namespace tower::summary {

void writePorts(const ColumnBlock& tower);

}  // namespace tower::summary
