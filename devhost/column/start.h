// The profile from which the column solver starts if it has no earlier solution.
#pragma once

#include "devhost/column/equations.h"

namespace devhost {

/// Sets the unknowns to a rough but physical state: temperatures between the top product's dew point and the
/// flashed feed, vapour and liquid from a constant overflow, shares and duties from their conditions if there are
/// any. Estimates in the problem's start profile have priority.
void startProfile(const ColumnProblem&, ColumnEquations&);

/// Sets the unknowns for a start-up: each stage holds only the estimated liquid, at its boiling point, and the
/// balances aren't met yet. Returns false if the balances give no compositions.
bool startFilled(const ColumnProblem&, ColumnEquations&);

}  // namespace devhost
