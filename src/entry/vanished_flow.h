// If a flow of the column tends to zero, the solver returns the flow's index. This file converts the index to a
// stage, stripper, product or pumparound for the message.
#pragma once

#include "block/column_block.h"
#include "entry/driver_messages.h"

namespace tower {

struct VanishedFlow {
    Vanished what;
    /// The message's numbers: stage and stripper, stage and connection, or only a stage or connection.
    Int first = 0, second = 0;
};

/// Reads the index in CU_NTCM27.
VanishedFlow vanishedFlow(const ColumnBlock& tower);

}  // namespace tower
