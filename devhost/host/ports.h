// The streams on the ports of the block that is being called, for the host routines that are asked about a port.
#pragma once

#include <vector>

#include "host/types.h"

namespace devhost::ports {

/// Stream references, the material ones first.
void connect(Int block, const std::vector<Int>& inlets, const std::vector<Int>& outlets);

struct Counts {
    Int inlets, heatInlets, outlets, heatOutlets;
};
/// Of any block, from its record.
Counts countsOf(Int block);

}  // namespace devhost::ports
