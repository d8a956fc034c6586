// Flashes a whole stream of the host to the pressure of a stage without adding heat, solids included.
#pragma once

#include "block/column_block.h"

namespace tower {

enum class FlashCaller : Int { Feeds = -1, Products = 1 };

struct StreamFlash {
    Int vector;  // the stream's vector, a pool word; it is flashed in place
    Int streamClass;
    Int stage;         // global; lends pressure and property options
    bool freeWater;    // whether water may form a liquid of its own
    Real temperature;  // estimate
    FlashCaller caller;
};

/// The host's status of the flash; VLQ_FLSTAT interprets it. What was found stands in host/flash.h.
Int flashStream(const ColumnBlock& tower, const StreamFlash& flash);

}  // namespace tower
