// The host's allocator for numerical work arrays. It returns the 1-based pool word of the first element; to
// release the array, pass the variable that contains this word. The library uses it only for the model's index,
// the kept model and the Jacobian's work space.
//
// Assumed: the result is 0 for an array without words, or if the pool is full.
#pragma once

#include "host/types.h"

extern "C" {
HOST_SYMBOL Int EQX_IMALLOC(const Int& words);
HOST_SYMBOL Int EQX_DMALLOC(const Int& words);
HOST_SYMBOL void EQX_IFREE(Int& location);
HOST_SYMBOL void EQX_DFREE(Int& location);
}
