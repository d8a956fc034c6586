// One call of the block driver, as its steps see it (driver.cpp has the list of them).
#pragma once

#include <optional>

#include "block/column_block.h"
#include "block/status.h"
#include "entry/stored_solution.h"
#include "host/ku.h"

namespace tower {

/// Where the run goes on after a step: at the first step of that part. Steps in between are skipped, the order
/// never changes.
enum class Next {
    InOrder,   // the next step of the calculation
    Checks,    // what sizing and pressure updating said during the solve
    Results,   // outlet streams, duties and profiles
    Restart,   // whether the solution may start the next run; costing
    Store,     // the solver's arrays go back into the block
    Message,   // the block status and its message
    CopyBack,  // only what follows an equation-oriented copy-back
    Exit,
};

struct BlockRun {
    ColumnBlock& tower;
    /// The block status as the host left it. Requests that calculate nothing give it back.
    const Int found;
    /// The status that this run will end with, as far as is known. Until then the status word says "running".
    Int result = found;
    bool failed = false;
    /// The equation-oriented model has been configured and built as far as the host has asked for it.
    bool modelPrepared = false;
    /// The column solver has run and found the loads of the stages, for pressures that follow the sizing.
    bool solverFoundLoads = false;
    /// The in-block Newton solve starts from the column solver's solution, which has no thermal efficiencies.
    bool newtonStartsFromSolver = false;
    /// The solution is that of the equation-oriented model, and whether that has rated trays.
    bool copiedBack = false, modelRatesTrays = false;
    /// Only in a request for the model, which restores them unless it copies a solution back.
    std::optional<StoredLists> stored = {};
    /// From then on the status word is the truth: the host's balance or the report may change it.
    bool published = false;

    Int substreams = 1;      // of the feeds' stream class; more than one: solids
    Int firstSubstream = 0;  // its offset in a stream vector

    void fail(Int status) {
        result = status;
        failed = true;
    }
    /// Writes the result into the status word.
    void publish() {
        tower.status(StatusWord::Status) = result;
        published = true;
    }
};

inline bool requested(Request request) {
    return isTrue(KU_STEXTR[request]);
}
inline bool equationMode() {
    return requested(Request::EquationMode);
}
/// The host asks for the equations themselves, not for a column that the column solver has solved.
inline bool wantsEquations() {
    return equationMode() && !requested(Request::SequentialSolve);
}
/// A call that asks for residuals gets nothing else.
inline bool wantsCopyBack() {
    return requested(Request::CopyBack) && !requested(Request::Residuals);
}

/// What the host wants of this pass, see Calculation.
inline Int calculationMode() {
    return HDB_GLOBAL[Global::CalculationMode];
}
inline bool resultsOnly() {
    return calculationMode() == Calculation::ResultsOnly;
}
inline bool reporting() {
    return HDB_RPTGLB[ReportInt::ReportPass] != 0;
}

/// Marks every outlet stream as missing, so that nobody takes those of a tower that wasn't solved for products.
void setOutletsMissing(const ColumnBlock& tower);

}  // namespace tower
