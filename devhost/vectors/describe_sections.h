// Trays and packings in the block's vectors: which sentence a section belongs to, and where its entry stands.
#pragma once

#include "block/column_block.h"
#include "devhost/tower/description.h"

namespace devhost {

/// One more section for the block. Its id is its number among those of its sentence.
/// `numbers`: free words of INT for its caps or valves.
HOST_SYMBOL void addSection(const tower::BlockInput& block, const TraySection&, Int numbers = 0);
HOST_SYMBOL void addSection(const tower::BlockInput& block, const PackedSection&);

}  // namespace devhost
