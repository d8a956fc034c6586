// The profile from which the column solver starts when it has no earlier solution.
#pragma once

#include "devhost/column/equations.h"

namespace devhost {

/// Fill the unknowns with a rough but physical state: temperatures between the top product's dew point and the
/// flashed feed, vapour and liquid from a constant overflow, every share and duty from its condition where it
/// names one. Estimates in the problem's start profile are used where they are given.
void startProfile(const ColumnProblem&, ColumnEquations&);

/// The same, with just the estimated liquid on each stage, and that boiling: a column that could be started up,
/// although its balances are open. False when it has no compositions to begin with.
bool startFilled(const ColumnProblem&, ColumnEquations&);

}  // namespace devhost
