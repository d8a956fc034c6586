// Stage efficiencies: how far a real tray falls short of equilibrium, by stage and component.
//
// An engineer gives them for single stages (the stages between are interpolated), for ranges of stages, for all
// components or for single ones, in the main column and in the strippers. COMPEFF makes one table of all that; the
// solver and the report read it. STGEFF does the same for thermal efficiencies, which only the in-block Newton
// solve can reach.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Where COMPEFF leaves its results.
struct ComponentEfficiencies {
    Table<Real> values;    // component by global stage, 1 where nothing else is given
    List<Int> stageFlags;  // per stage: 1 where some efficiency differs from 1
    Int& vaporization;     // logical: which kind of efficiency is in force, if any
    Int& murphree;
};

/// The places where the column solver looks for them.
ComponentEfficiencies solverEfficiencies(const ColumnBlock& tower);

/// Makes one table of all vaporization or Murphree efficiencies that are given.
void COMPEFF(const ColumnBlock& tower, const ComponentEfficiencies& result);

/// Fills type and value of every stage's thermal efficiency, decides whether the in-block Newton solve is needed,
/// and marks the stages whose value differs from 1 in `stageFlags`, beside those that COMPEFF marked.
void STGEFF(const ColumnBlock& tower, List<Int> stageFlags);

}  // namespace tower
