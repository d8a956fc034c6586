// The host decides whether a message is printed. This one prints all, unless a test closes its gate.
#pragma once

#include "host/types.h"

namespace devhost::messages {

/// Until the host starts anew no message is printed, or kept.
HOST_SYMBOL void closeGate();

}  // namespace devhost::messages
