// The host decides whether a message is printed. devhost prints all messages, unless a test suppresses them.
#pragma once

#include "host/types.h"

namespace devhost::messages {

/// Suppresses all further numbered messages of the library until resetHost(). They aren't stored either.
HOST_SYMBOL void closeGate();

}  // namespace devhost::messages
