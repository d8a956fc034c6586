// The first part of the report: the block as a whole, before its input and results.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Prints the block's description, and reserves the lines of the stream table. `description` is the handle of the
/// text, 0 for none.
void printDescription(const ColumnBlock& tower, Int description);
/// Prints the inlets and outlets with their sections and stages, and writes them to the summary.
void printStreamTable(const ColumnBlock& tower);
/// Prints the property options of the block, and of stage ranges with different options.
void printPropertyOptions(const ColumnBlock& tower);
/// Prints the host's mass and energy balance, and writes it to the summary.
void printBalance(const ColumnBlock& tower);

}  // namespace tower
