// The small host as a whole: start here. Its services have a header each: pool, streams, messages, calls, answers.
#pragma once

#include <string>
#include <vector>

#include "devhost/thermo/model.h"
#include "host/types.h"

namespace devhost {

/// A newly started host before its first calculation pass: an empty pool, no components, no messages, no calls,
/// the answers of answers.h and all data blocks as a host sets them. Every stream and pool block made before is
/// gone.
HOST_SYMBOL void resetHost();

/// Gives the flowsheet its components, numbered from 1 for the library, and fills the host's component tables.
/// Once, after resetHost() and before the first stream.
HOST_SYMBOL void useComponents(std::vector<Component> components);
/// The property model of these components.
HOST_SYMBOL const PropertyModel& model();
/// Throws std::invalid_argument for an id that none of them has.
Int componentNumber(const std::string& id);

}  // namespace devhost
