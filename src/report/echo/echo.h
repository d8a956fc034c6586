// INPUT DATA: the report repeats what the engineer asked for. What wasn't given gets no line.
#pragma once

#include "block/column_block.h"

namespace tower {

void printInput(const ColumnBlock& tower);

// Its parts. Where they take a stripper, 0 stands for the main column.
/// The specifications of main column, furnace, pumparounds and strippers.
void SPCWRP(const ColumnBlock& tower);
/// Heaters, pressures and given liquid flows of the main column; pressures of a stripper.
void HTRWRP(const BlockInput& tower);
void PRSWRP(const BlockInput& tower, Int stripper);
/// Efficiencies of stages and of components.
void EFFWRP(const ColumnBlock& tower, Int stripper);
void printTemperatureEstimates(const BlockInput& tower, Int stripper);

/// The entries of one section in the lists of an input sentence: the strippers share theirs.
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
