// The data of one driver call, which its steps share (driver.cpp lists them).
#pragma once

#include <optional>

#include "block/column_block.h"
#include "block/requests.h"
#include "block/status.h"
#include "entry/stored_solution.h"

namespace tower {

/// The part of the run that follows a step. The run continues with the first step of this part and skips the steps
/// in between; the order never changes.
enum class Next {
    InOrder,   // the next step of the calculation
    Checks,    // errors in sizing and pressure updates during the solve
    Results,   // outlet streams, duties and profiles
    Restart,   // whether the solution may start the next run; costing
    Store,     // converts the stored compositions to the host's order
    Message,   // the block status and its message
    CopyBack,  // the host's check after an equation-oriented copy-back
    Exit,
};

struct BlockRun {
    ColumnBlock& tower;
    /// The block status at the start of the call. Requests without a calculation restore it, unless `failed` is
    /// set.
    const Int found;
    /// The status of this run so far. begin() sets the status word to "running", except in a results-only pass,
    /// and publish() replaces it with this result.
    Int result = found;
    bool failed = false;
    /// Whether the equation-oriented model has been configured and built, as far as requested.
    bool modelPrepared = false;
    /// Whether this call has run the column solver.
    bool solverRan = false;
    /// Whether the column solver has calculated the loads of the stages, for pressures that follow the sizing.
    bool solverFoundLoads = false;
    /// Whether the in-block Newton solve starts from the column solver's solution, which has no thermal
    /// efficiencies.
    bool newtonStartsFromSolver = false;
    /// Whether the solution is from the equation-oriented model, and whether that has rated trays.
    bool copiedBack = false, modelRatesTrays = false;
    /// The stored lists, only in a request for the model. The request restores them unless it copies a solution
    /// back.
    std::optional<StoredLists> stored = {};
    /// Whether the status word has the result. From then on the word applies, because the host's balance or the
    /// report may change it.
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

/// Marks every outlet stream as missing, so that the streams of an unsolved tower aren't used as products.
void setOutletsMissing(const ColumnBlock& tower);

}  // namespace tower
