// Marks of the heaters whose duty the column solver varies. The set-up of manipulated variables writes them for
// the solver; the results steps also read DutyFlag and DutyVaryKind.
#pragma once

#include "host/types.h"

namespace tower {

/// Entries of the work array DutyFlag, one per stage; 0 if no duty is varied there.
namespace VariedDuty {
enum : Int { OfStage = -1, OfPumparound = -2 /* one that returns to the stage */ };
}

/// Entries of Ntcm27::DutyVaryKind, one per connection: the varied quantity of its heater, or 0. A varied duty
/// that determines the flow is marked in HeaterVary instead.
enum class VariedHeater : Int { Duty = 1, Temperature = 2, Change = 3 };

}  // namespace tower
