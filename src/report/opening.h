// What the report says of the block as a whole, before its input and results.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Asks for the room of the stream table, too. `description` is the pool id of the text, 0 for none.
void printDescription(const ColumnBlock& tower, Int description);
/// Every inlet and outlet with the place where it enters or leaves; the same for the summary.
void printStreamTable(const ColumnBlock& tower);
/// Those of the block, and of the stages that have their own.
void printPropertyOptions(const ColumnBlock& tower);
/// The host's mass and energy balance, as a summary table as well.
void printBalance(const ColumnBlock& tower);

}  // namespace tower
