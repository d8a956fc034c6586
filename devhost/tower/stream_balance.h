// Feeds against products, judged by nothing but the host's streams.
#pragma once

#include <optional>
#include <span>

#include "block/column_block.h"

namespace devhost {

/// Other material outlets only show a stream inside the tower.
bool isProduct(const tower::BlockInput& block, Int outlet);

struct StreamBalance {
    int worstComponent = 0;
    double worstShare = 0;    // by how much it is off, as a share of the total feed
    double enthalpyLost = 0;  // W: that of the feeds less that of the products
    double enthalpyFed = 0;   // W, the feeds' amounts added up: a scale for the above
};

/// Nothing while a feed or product is missing. `block` is the handle of the block's record.
std::optional<StreamBalance> streamBalance(Int block, std::span<const Int> inlets, std::span<const Int> outlets);

}  // namespace devhost
