// A block's record in the pool, for the questions that the host asks with nothing but the block's handle.
#pragma once

#include "host/types.h"

namespace tower {

/// Word w stands at the record's location + w, and so do the vectors at their offsets.
namespace BlockRecord {
enum Word : Int {
    IntegersOffset = 13,
    InletCount = 16,
    InletsOffset = 17,  // of the references of their streams
    OutletCount = 18,
    OutletsOffset = 19,
    InletsInSecondTable = 21,  // the heat streams, which come last
    OutletsInSecondTable = 22,
};
}

}  // namespace tower
