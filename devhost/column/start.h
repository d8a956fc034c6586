// The state from which the column solver starts: an earlier solution, or estimates.
#pragma once

#include "devhost/column/equations.h"

namespace devhost {

/// Sets the unknowns to a rough but physical state, which solve.h describes under START. Shares and duties follow
/// from their conditions if there are any. Values in the problem's start profile have priority.
void startProfile(const ColumnProblem&, ColumnEquations&);

/// Sets the unknowns for a start-up: each stage holds only the estimated liquid, at its boiling point, and the
/// balances aren't met yet. Returns false if the balances give no compositions.
bool startFilled(const ColumnProblem&, ColumnEquations&);

}  // namespace devhost
