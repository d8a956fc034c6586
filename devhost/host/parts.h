// What resetHost() asks of the services, and what they share.
#pragma once

#include "devhost/thermo/flash.h"
#include "host/types.h"

namespace devhost {

namespace messages {
void reset();
}

/// Places the host's component tables and the stream work area in the pool.
void layOutComponents();
/// The scratch streams that the library may copy a stream into.
void layOutScratchStreams();

/// Writes the state that a flash found into a material stream's vector, whose flows stand there already.
void describeState(Real* vector, const FlashResult& flash);

}  // namespace devhost
