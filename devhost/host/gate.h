// The host decides whether a message is issued. devhost stores all messages, unless a test suppresses them, and
// prints them only on request (messages::echo).
#pragma once

#include "host/types.h"

namespace devhost::messages {

/// Suppresses all further numbered messages of the library until resetHost(). They aren't stored either.
HOST_SYMBOL void closeGate();

}  // namespace devhost::messages
