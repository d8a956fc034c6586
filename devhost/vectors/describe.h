// From the words of a tower's description to the words of the block's vectors.
#pragma once

#include <string>
#include <vector>

#include "block/column_block.h"
#include "devhost/tower/description.h"

namespace devhost {

/// Numbers of stages, strippers and pumparounds count from 1; 0 says that none is meant.
inline Int orMissing(int number) {
    return number != 0 ? number : tower::missingInt();
}

/// The ids of the streams in the block's order: material first, then heat.
std::vector<std::string> inletIds(const TowerInput&);
std::vector<std::string> outletIds(const TowerInput&);

/// Writes what the description gives into vectors that are laid out for it; `numbers` is the first of the words
/// that lists of streams and components may take. Throws std::invalid_argument for a name that the tower doesn't
/// have, and for a specification without its vary.
void describe(const TowerInput&, const tower::BlockInput& block, Int numbers);

}  // namespace devhost
