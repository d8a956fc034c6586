// Writes trays and packings into the block's vectors, as entries of their input sentences.
#pragma once

#include "block/column_block.h"
#include "devhost/tower/description.h"

namespace devhost {

/// Adds a section to the block. Its id is its number in its input sentence. `numbers` is the first free word of
/// INT for its caps or valves.
HOST_SYMBOL void addSection(const tower::BlockInput& block, const TraySection&, Int numbers = 0);
HOST_SYMBOL void addSection(const tower::BlockInput& block, const PackedSection&);

}  // namespace devhost
