// The block's part of the run report. A report pass doesn't calculate the column: it prints the results of the
// last calculation from the block, and writes them to the summary stream.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Prints the report. Of the block's results, it changes only the sections and stages of the inlets and the
/// results of column targeting, which can also change the block status. If the tower hasn't been `calculated`,
/// only its input is printed.
void UDL14R(const ColumnBlock& tower, bool calculated);

}  // namespace tower
