// The host's allocator for numerical work arrays. It answers the 1-based pool word of the first element; the array
// is given back through the variable that holds that word. What only one call needs is an ordinary
// container instead.
//
// Assumed: an array of no words, or a pool without room, answers 0.
#pragma once

#include "host/types.h"

extern "C" {
HOST_SYMBOL Int EQX_IMALLOC(const Int& words);
HOST_SYMBOL Int EQX_DMALLOC(const Int& words);
HOST_SYMBOL void EQX_IFREE(Int& location);
HOST_SYMBOL void EQX_DFREE(Int& location);
}
