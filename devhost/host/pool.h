// The data pool of devhost, HDB_PLEX: one array that never moves. The library takes and gives back its blocks
// through HDB_ALLOCI and its neighbours (host/hdb.h) and EQX_IMALLOC and its neighbours (host/engine/eqx.h).
//
// It is built to show mistakes. Handles look nothing like locations, and the words that a handle would point at
// when it is taken for a location belong to nobody. With the address sanitizer every word outside a held block is
// poisoned.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost::pool {

struct Block {
    Int handle = 0;
    Int location = 0;  // pool word of its first element
};

/// Handle 0 when the pool has no room for it. A fixed handle is for the few records that the host knows by number.
HOST_SYMBOL Block allocate(Int words, Int fixedHandle = 0);

/// A record whose reals stand behind its integers: HDB_LOCATR answers so many words further on.
void placeReals(Int handle, Int offset);

HOST_SYMBOL Int heldBlocks();
HOST_SYMBOL Int heldWords();
/// What was done wrong so far: unknown or twice freed handles, blocks of no words.
HOST_SYMBOL const std::vector<std::string>& errors();
/// Gives everything back and wipes it.
HOST_SYMBOL void clear();
/// Leaves room for so many more words only, to see what the library does in a full pool; negative: no such limit.
HOST_SYMBOL void limit(Int words);

}  // namespace devhost::pool
