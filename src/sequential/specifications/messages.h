// The messages of set-up step D (udl14d.cpp).
#pragma once

#include "host/messages.h"

namespace tower {

extern const Messages setupDMessages;

/// Message 3 has a text for each keyword that a manipulated variable needs.
enum MissingKeyword : Int { MissingStage = 0, MissingStream = 1, MissingPumparound = 2 };

}  // namespace tower
