// The block status: the number that shows the host how a run ended. The driver sets it, and TOWR_EUDL14 converts
// it to the message in the run's summary.
#pragma once

#include "host/types.h"

namespace tower {

/// Codes -1 to -27 are the rows of the table of messages (entry/status.cpp).
namespace BlockStatus {
enum : Int {
    Converged = 0,
    ZeroFeed = -1,
    NotInitialised = -2,
    NotConverged = -3,
    ColumnDry = -4,
    SpecificationsInvalid = -5,
    Diverged = -6,
    VapourFractionNotFound = -7,
    VaryAtBound = -8,
    VaryOutsideBounds = -9,
    ComponentBalance = -10,
    SizingFailed = -11,
    PressureNotUpdated = -13,
    PropertySpecification = -14,
    OneComponent = -15,
    VapourTooDense = -16,
    TrayCorrelationLimit = -17,
    TraySizingFailed = -18,
    NoSpaceForLU = -19,
    Singular = -20,
    EquationModelFailed = -21,
    KeysApproximated = -23,  // these two are from the column targeting of a report pass
    TargetingSkipped = -24,
    RefluxTooHot = -25,
    EfficiencyIgnored = -26,
    NegativeNetFlow = -27,
    NoTimeLeft = -99,
    FirstHostErrorWithResults = -1013,  // of the codes of the host's equation-oriented run, -1001 to -1099
    LastHostErrorWithResults = -1016,
    FirstInterruption = -9993,  // from the host; the last code, Interrupted, is the library's
    Interrupted = -9998,
    Running = -9999,
};
}

/// Whether the block's last solution may start its next run (StatusWord::Restart).
namespace Restart {
enum : Int { NotPossible = 1, Possible = 2 };
}

}  // namespace tower
