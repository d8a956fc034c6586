// What the set-up of manipulated variables marks about heaters whose duty the column solver varies. The results
// steps read the marks.
#pragma once

#include "host/types.h"

namespace tower {

/// Entries of the work array DutyFlag, one per stage; 0 where nothing is varied.
namespace VariedDuty {
enum : Int { OfStage = -1, OfPumparound = -2 /* one that returns to the stage */ };
}

/// Entries of Ntcm27::DutyVaryKind, one per connection: what is varied of its heater, 0 for nothing.
enum class VariedHeater : Int { Duty = 1, Temperature = 2, Change = 3 };

}  // namespace tower
