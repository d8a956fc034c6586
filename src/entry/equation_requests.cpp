#include "entry/not_built.h"

namespace tower {

/// Every request of the host's equation-oriented run ends here, and the block says that it failed. The stored
/// solution stays as it was.
Next answerEquationRequest(BlockRun& run) {
    run.fail(BlockStatus::EquationModelFailed);
    driverMessages.issue(31);
    return Next::Store;
}

}  // namespace tower
