// Flashes a whole stream of the host, including solids, adiabatically to the pressure of a stage.
#pragma once

#include "block/column_block.h"
#include "host/streams/flash.h"

namespace tower {

enum class FlashCaller : Int { Feeds = -1, Products = 1 };

struct StreamFlash {
    Int vector;        // pool position of the stream's vector, which is flashed in place
    Int stage;         // global; its pressure and property options apply
    bool freeWater;    // whether water may form a separate liquid
    Real temperature;  // estimate
    FlashCaller caller;
};

/// Flashes the stream. Call this function while a PropertyCalls object exists. Returns the host's status of the
/// flash; host/streams/flash.h explains it and has the results.
Int flashStream(const ColumnBlock& tower, const Substreams& substreams, const StreamFlash& flash);

}  // namespace tower
