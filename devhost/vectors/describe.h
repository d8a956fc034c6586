// Writes a tower's data sheet into the block's vectors.
#pragma once

#include <string>
#include <vector>

#include "block/column_block.h"
#include "devhost/tower/description.h"

namespace devhost {

/// Returns the number of a stage, stripper or pumparound, or the missing marker for 0, which means none.
inline Int orMissing(int number) {
    return number != 0 ? number : tower::missingInt();
}

/// Returns the ids of the streams in the block's order: material first, then heat.
std::vector<std::string> inletIds(const TowerInput&);
std::vector<std::string> outletIds(const TowerInput&);

/// Writes the data sheet into vectors that are laid out for it. `numbers` is the first word for lists of numbers,
/// such as the streams and components of a specification. Throws std::invalid_argument for an unknown name, and
/// for a specification without a manipulated variable.
void describe(const TowerInput&, const tower::BlockInput& block, Int numbers);

}  // namespace devhost
