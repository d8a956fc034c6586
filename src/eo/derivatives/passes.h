// Fills the Jacobian values of a run of rows: plans the passes, seeds the column groups, has the rows evaluated
// and harvests their derivatives. eo/residuals/README.md tells the idea.
#pragma once

#include <functional>
#include <string_view>

#include "eo/derivatives/forward.h"

namespace tower {

/// The model's Jacobian, stored by rows, and what it is formed from. All numbers are those of the whole model.
struct SparseJacobian {
    List<Real> variables, residuals;
    List<Real> values;
    List<Int> rowStarts;  // only their differences count
    List<Int> columns;
    Int groups;
    List<Int> groupOf;  // by variable; no two of a group meet in a row
    List<Real> workspace;
};

/// The rows that one routine evaluates, and the slices of the model's vectors in which it counts from 1.
struct RowRun {
    Int variablesBefore, variables;
    Int rowsBefore, rows;
    Int firstRow = 1;  // of the slice: the rows before it are not the routine's
    Int nonzerosBefore;
    Int scratchWords = 0;  // of each direction, for Forward::withDerivatives
    Int level;             // above 0 the engineer is told when the workspace costs passes
};

struct PassPlan {
    Int width = 0, passes = 0;     // no passes: none fits
    Int optimum = 0, minimum = 0;  // the workspace that the first and the last plan tried need
};

/// As few passes of about equal width as the host's limit and the workspace allow.
PassPlan planPasses(Int groups, Int hostLimit, Int wordsPerDirection, Int workspaceWords);

/// A workspace that is too small is told on `errorUnit` and raises `status`. A pass that leaves `status` nonzero
/// is the last and is not harvested.
void differentiate(const SparseJacobian& jacobian, const RowRun& run,
                   const std::function<void(Forward&)>& evaluate, std::string_view blockId, Int errorUnit,
                   Int& status);

}  // namespace tower
