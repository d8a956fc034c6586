// Stage efficiencies: how closely a real tray approaches equilibrium, by stage and component.
//
// The input has efficiencies for single stages (with interpolation between them), for ranges of stages, and for
// all or single components, in the main column and in the strippers. COMPEFF combines them in one table for the
// solver and the report. STGEFF does the same for thermal efficiencies, which only the equation-oriented model can
// include.
#pragma once

#include "block/column_block.h"

namespace tower {

/// The results of COMPEFF.
struct ComponentEfficiencies {
    Table<Real> values;    // by component and global stage; 1 if nothing else is given
    List<Int> stageFlags;  // for each stage: 1 if one of its efficiencies differs from 1
    Int& vaporization;     // logical: the kind of efficiencies in use, if any
    Int& murphree;
};

/// Returns the places where the column solver reads the efficiencies.
ComponentEfficiencies solverEfficiencies(const ColumnBlock& tower);

/// Combines all given vaporization or Murphree efficiencies in one table.
void COMPEFF(const ColumnBlock& tower, const ComponentEfficiencies& result);

/// Stores type and value of every stage's thermal efficiency, and decides whether the in-block Newton solve is
/// needed. Adds the stages whose value differs from 1 to the `stageFlags` of COMPEFF.
void STGEFF(const ColumnBlock& tower, List<Int> stageFlags);

}  // namespace tower
