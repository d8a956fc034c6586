// The messages of set-up step C (udl14c.cpp).
#pragma once

#include "host/messages.h"

namespace tower {

extern const Messages setupCMessages;

}  // namespace tower
