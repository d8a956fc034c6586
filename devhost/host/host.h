// devhost as a whole: start here. Each of its services has a separate header: pool, streams, messages, calls,
// answers.
#pragma once

#include <string>
#include <vector>

#include "devhost/thermo/model.h"
#include "host/types.h"

namespace devhost {

/// Restarts the host, as before its first calculation pass: with only the host's records in the pool, without
/// components, messages and calls, with the defaults of answers.h and initialised data blocks. Deletes all streams
/// and pool blocks.
HOST_SYMBOL void resetHost();

/// Sets the flowsheet's components, numbered from 1 for the library, and fills the host's component tables. Call
/// it once, after resetHost() and before the first stream is created.
HOST_SYMBOL void useComponents(std::vector<Component> components);
/// Returns the property model of these components.
HOST_SYMBOL const PropertyModel& model();
/// Throws std::invalid_argument for an unknown id.
Int componentNumber(const std::string& id);

}  // namespace devhost
