// Functions of the services that resetHost() and useComponents() need, or that several services share.
#pragma once

#include "devhost/thermo/flash.h"
#include "host/types.h"

namespace devhost {

namespace messages {
void reset();
}

/// Places the host's component tables and the stream work areas in the pool.
void layOutComponents();
/// Creates the scratch streams into which the library may copy a stream.
void layOutScratchStreams();

/// Writes the results of a flash into a material stream's vector, which must already have its flows.
void describeState(Real* vector, const FlashResult& flash);

}  // namespace devhost
