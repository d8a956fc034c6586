// INPUT DATA: the report repeats the engineer's input. Missing values usually get no line.
#pragma once

#include "block/column_block.h"

namespace tower {

void printInput(const ColumnBlock& tower);

// The parts of printInput(). Stripper 0 means the main column; PRSWRP only accepts strippers.
/// Prints the specifications of main column, furnace, pumparounds and strippers.
void SPCWRP(const ColumnBlock& tower);
/// Prints heaters, pressures and specified liquid flows of the main column, or pressures of a stripper.
void HTRWRP(const BlockInput& tower);
void PRSWRP(const BlockInput& tower, Int stripper);
/// Prints the efficiencies of stages and of components.
void EFFWRP(const ColumnBlock& tower, Int stripper);
void printTemperatureEstimates(const BlockInput& tower, Int stripper);

/// Reads the entries of one section from the lists of an input sentence; all strippers share the same lists.
struct SectionEntries {
    const BlockInput& tower;
    Int stripper;

    Int operator()(IntList list, Int entry) const {
        return stripper > 0 ? tower.stripperGrid(list)(stripper, entry) : tower.ints(list)[entry];
    }
    Real operator()(RealList list, Int entry) const {
        return stripper > 0 ? tower.stripperGrid(list)(stripper, entry) : tower.reals(list)[entry];
    }
};

}  // namespace tower
