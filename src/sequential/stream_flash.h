// Flashes a whole stream of the host to the pressure of a stage without adding heat, solids included.
#pragma once

#include "block/column_block.h"
#include "host/streams/flash.h"

namespace tower {

enum class FlashCaller : Int { Feeds = -1, Products = 1 };

struct StreamFlash {
    Int vector;        // the stream's vector, a pool word; it is flashed in place
    Int stage;         // global; lends pressure and property options
    bool freeWater;    // whether water may form a liquid of its own
    Real temperature;  // estimate
    FlashCaller caller;
};

/// Call it inside a property bracket. Answers the host's status of the flash; host/streams/flash.h tells what that
/// means and what was found.
Int flashStream(const ColumnBlock& tower, const Substreams& substreams, const StreamFlash& flash);

}  // namespace tower
