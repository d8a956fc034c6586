#include "entry/not_built.h"

namespace tower {

/// The request itself goes on: what is wrong with the input shows in the steps that read it.
Next TWEOCK(BlockRun&) {
    driverMessages.issue(33);
    return Next::InOrder;
}

}  // namespace tower
