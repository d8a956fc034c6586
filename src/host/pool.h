// The host's data pool as the library reads it.
//
// A pool word may hold an integer, a real or four characters, and the same word may be read as one after it was
// written as another. All code is therefore compiled without type-based alias analysis (see CMakeLists.txt).
// The pool never moves, so references into it stay good while it grows.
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

/// The location of a block's or a stream's record (host/pool_records.h).
inline Int recordOf(Int handle) {
    Int location = 0, unused1 = 0, unused2 = 0;
    HDB_LOCATM(handle, location, unused1, unused2);
    return location;
}

}  // namespace tower
