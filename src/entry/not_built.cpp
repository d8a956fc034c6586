#include "entry/not_built.h"

#include "entry/driver_messages.h"

namespace tower {

namespace {
[[maybe_unused]] void missing(const Model& model) {
    ++model.error;
    driverMessages.issue(31);
}
}  // namespace

// The build may follow.
void initialiseVariables(const Model&) {
    driverMessages.issue(31);
}

/// The stored solution stays as it was.
Next copyBack(BlockRun& run, const Model&) {
    run.fail(BlockStatus::EquationModelFailed);
    driverMessages.issue(31);
    return Next::Store;
}

/// What the column solver found holds for other efficiencies than the engineer asked for. It must not pass for a
/// solution, so the products stay missing and the next run starts afresh.
Next solveByNewton(BlockRun& run) {
    run.fail(BlockStatus::NotConverged);
    driverMessages.issue(32);
    return Next::Store;
}

}  // namespace tower
