// Compares the feeds with the products, using the host's streams.
#pragma once

#include <optional>
#include <span>

#include "block/column_block.h"

namespace devhost {

/// Whether an outlet is a product. Other material outlets are pseudo streams.
bool isProduct(const tower::BlockInput& block, Int outlet);

struct StreamBalance {
    int worstComponent = 0;
    double worstShare = 0;    // its imbalance as a share of the total feed
    double enthalpyLost = 0;  // W, feeds minus products
    double enthalpyFed = 0;   // W, sum of the feeds' absolute values, as a scale for enthalpyLost
};

/// Returns std::nullopt if a feed or product is missing. `block` is the handle of the block's record.
std::optional<StreamBalance> streamBalance(Int block, std::span<const Int> inlets, std::span<const Int> outlets);

}  // namespace devhost
