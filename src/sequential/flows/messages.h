// What the set-up of flows and connections tells the engineer.
#pragma once

#include "host/messages.h"

namespace tower {

extern const Messages setupCMessages;

}  // namespace tower
