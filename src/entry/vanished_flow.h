// When a flow of the column tends to zero, the solver names it by an index. Here the index becomes what the
// engineer knows: a stage, a stripper, a product, a pumparound.
#pragma once

#include "block/column_block.h"
#include "entry/driver_messages.h"

namespace tower {

struct VanishedFlow {
    Vanished what;
    Int first = 0, second = 0;  // the message's numbers: stage and stripper, or stage and stream
};

/// Reads the index in CU_NTCM27.
VanishedFlow vanishedFlow(const ColumnBlock& tower);

}  // namespace tower
