// Access to the host's data pool.
//
// A pool word may contain an integer, a real or four characters, and may be read as another type than it was
// written as. All code that includes this header must therefore be compiled without type-based alias analysis
// (-fno-strict-aliasing). The pool never moves, so references to its words remain valid while it grows.
#pragma once

#include "host/hdb.h"
#include "host/list.h"
#include "host/text/packed.h"

namespace tower {

inline Int& poolInt(Int word) {
    return HDB_PLEX[word - 1];
}
inline Real& poolReal(Int word) {
    return reinterpret_cast<Real&>(HDB_PLEX[word - 1]);
}
inline List<Int> poolInts(Int word, Int length = List<Int>::unknownLength) {
    return {&poolInt(word), length};
}
inline List<Real> poolReals(Int word, Int length = List<Real>::unknownLength) {
    return {&poolReal(word), length};
}

/// Returns the location of a block's or a stream's record (host/pool_records.h).
inline Int recordOf(Int handle) {
    Int location = 0, unused1 = 0, unused2 = 0;
    HDB_LOCATM(handle, location, unused1, unused2);
    return location;
}

}  // namespace tower
