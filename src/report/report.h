// The block's part of the run report. A report pass calculates no column: it shows what the last calculation left
// in the block, and hands the same results to the summary stream.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Leaves the block as it was, but for the sections and stages of the inlets and the results of column targeting,
/// whose failure also shows in the block status. Of a tower that hasn't been `calculated` it shows only the input.
void UDL14R(const ColumnBlock& tower, bool calculated);

}  // namespace tower
