#include "entry/not_built.h"

#include "entry/driver_messages.h"

namespace tower {

/// What the column solver found holds for other efficiencies than the engineer asked for. It must not pass for a
/// solution, so the products stay missing and the next run starts afresh.
Next solveByNewton(BlockRun& run) {
    run.fail(BlockStatus::NotConverged);
    driverMessages.issue(32);
    return Next::Store;
}

}  // namespace tower
