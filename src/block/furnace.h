// The furnace before the column: whether it is specified, and which stage it heats. furnace.cpp and duties.cpp in
// sequential/stages/ pass its specifications to the column solver.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Positions in the exported block TOWR_CRUDE1. BlockInNames isn't about the furnace: it is 1 if ".BLK." is in
/// the model's names.
namespace Crude1 {
enum : std::size_t { FurnaceGiven, BlockInNames };
}

/// Whether the furnace has any specification except its pressure.
bool furnaceGiven(const BlockInput& tower);

/// Returns the global stage that the furnace heats: the furnace stage if there is one, otherwise the stage of the
/// furnace feed. Returns 0 if the tower has neither.
Int furnaceStage(const ColumnBlock& tower);

/// Whether the furnace heats the reboiler's stage. The reboiler's duty then includes the furnace's duty.
bool furnaceHeatsReboiler(const ColumnBlock& tower);

/// Stores the furnace's duty, and the temperature of a separate furnace stage, from the column solver's results.
void takeFurnaceFromSolver(const ColumnBlock& tower);

/// Stores in CU_CRUDE2 the first feed that passes through the furnace, and its stage; 0 if there is none.
void findFurnaceFeed(const ColumnBlock& tower);

/// Determines whether the furnace is specified, and passes its specification to the host.
void CRDSPCF(const BlockInput& tower);

}  // namespace tower
