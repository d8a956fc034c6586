// What the set-up of design specifications and their manipulated variables tells the engineer.
#pragma once

#include "host/messages.h"

namespace tower {

extern const Messages setupDMessages;

/// Message 3 has a text for each keyword that a vary may lack.
enum MissingKeyword : Int { MissingStage = 0, MissingStream = 1, MissingPumparound = 2 };

}  // namespace tower
