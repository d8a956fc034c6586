// The furnace in front of the column: whether it is specified, and where it heats. What is specified of it reaches
// the column solver in sequential/stages/furnace.cpp.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Places in the exported block TOWR_CRUDE1. The host's equation-oriented option shares it with the furnace.
namespace Crude1 {
enum : std::size_t { FurnaceGiven, EquationOption };
}

/// Whether anything but its pressure is given for the furnace.
bool furnaceGiven(const BlockInput& tower);

/// The global stage that the furnace heats: its own, or that of its feed. Less than 1 without a furnace feed.
Int furnaceStage(const ColumnBlock& tower);

/// Notes the furnace's duty, and the temperature of its own stage, as they stand in the column solver's arrays.
void takeFurnaceFromSolver(const ColumnBlock& tower);

/// Notes in CU_CRUDE2 which feed goes through the furnace, and its stage; 0 for none.
void findFurnaceFeed(const ColumnBlock& tower);

/// Decides whether the furnace is specified at all and hands its specification to the host.
void CRDSPCF(const BlockInput& tower);

}  // namespace tower
