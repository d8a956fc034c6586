// The streams on the ports of the block that is being called, for the host routines about ports.
#pragma once

#include <vector>

#include "host/types.h"

namespace devhost::ports {

/// Takes stream references, first the material streams.
void connect(Int block, const std::vector<Int>& inlets, const std::vector<Int>& outlets);

struct Counts {
    Int inlets, heatInlets, outlets, heatOutlets;
};
/// Returns the numbers of streams of any block, from its record.
Counts countsOf(Int block);

}  // namespace devhost::ports
