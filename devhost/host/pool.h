// The data pool of devhost, HDB_PLEX: one array that never moves. The library allocates and frees its blocks
// through HDB_ALLOCI and similar routines (host/hdb.h), and through EQX_IMALLOC and similar ones
// (host/engine/eqx.h).
//
// The pool is built to reveal mistakes. Handles differ from all locations, and the words at which a handle would
// point if it were used as a location are never allocated. The address sanitizer reports access to any word
// outside the allocated blocks.
#pragma once

#include <string>
#include <vector>

#include "host/types.h"

namespace devhost::pool {

struct Block {
    Int handle = 0;
    Int location = 0;  // pool word of its first element
};

/// Allocates a block. Its handle is 0 if the pool is full. A fixed handle is for the few records that the host
/// finds by number.
HOST_SYMBOL Block allocate(Int words, Int fixedHandle = 0);

/// Sets the offset of a record's reals, which follow its integers. HDB_LOCATR adds it to the record's location.
void placeReals(Int handle, Int offset);

HOST_SYMBOL Int heldBlocks();
HOST_SYMBOL Int heldWords();
/// Returns the errors so far: unknown handles, blocks freed twice, blocks without words.
HOST_SYMBOL const std::vector<std::string>& errors();
/// Frees all blocks, and sets their words to 0.
HOST_SYMBOL void clear();
/// Makes a word in a block unreadable under the address sanitizer, until the block is freed.
void guard(const Int* word);
/// Copies words to or from a block, except the guarded ones.
void copyUnguarded(const Int* from, Int* to, Int words);
/// Limits further allocations to this number of words, to test the library with a full pool. A negative number
/// removes the limit.
HOST_SYMBOL void limit(Int words);

}  // namespace devhost::pool
