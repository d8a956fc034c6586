// Fills the Jacobian values of consecutive rows: plans the passes, sets the directions, evaluates the rows and
// stores their derivatives. eo/residuals/README.md explains the method.
#pragma once

#include <functional>
#include <string_view>

#include "eo/derivatives/forward.h"

namespace tower {

/// The model's Jacobian, stored by rows, and the data to calculate it. All numbers are for the whole model.
struct SparseJacobian {
    List<Real> variables, residuals;
    List<Real> values;
    List<Int> rowStarts;  // only their differences are used
    List<Int> columns;
    Int groups;
    List<Int> groupOf;  // by variable; a row contains at most one variable of a group
    List<Real> workspace;
};

/// The rows that one routine evaluates, and the slices of the model's vectors in which it counts from 1.
struct RowRun {
    Int variablesBefore, variables;
    Int rowsBefore, rows;
    Int firstRow = 1;  // in the slice; the rows before it belong to other routines
    Int nonzerosBefore;
    Int scratchWords = 0;  // per direction, for Forward::withDerivatives
    Int level;  // above 0, the engine's first iteration reports extra passes because of a small workspace
};

struct PassPlan {
    Int width = 0, passes = 0;     // 0 passes: the workspace is too small
    Int optimum = 0, minimum = 0;  // the workspace for the first and the last plan that was tried
};

/// Returns a plan with as few passes, of about equal width, as the host's limit and the workspace allow.
PassPlan planPasses(Int groups, Int hostLimit, Int wordsPerDirection, Int workspaceWords);

/// Calculates the Jacobian values of the rows in `run`. If the workspace is too small, reports this on `errorUnit`
/// and increases `status`. If a pass sets `status`, its derivatives aren't stored and no further pass runs.
void differentiate(const SparseJacobian& jacobian, const RowRun& run,
                   const std::function<void(Forward&)>& evaluate, std::string_view blockId, Int errorUnit,
                   Int& status);

}  // namespace tower
