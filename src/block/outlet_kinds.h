// The kinds of the block's outlets. Most are products; the others are pseudo streams, which show an internal
// stream of the tower.
#pragma once

#include "block/column_block.h"

namespace tower {

struct Outlet {
    enum Kind : Int {
        Product = 0,  // a stream that leaves the tower; all other kinds are pseudo streams
        Stage = 1,    // the liquid or vapour of a main-column stage
        Pumparound = 2,
        StripperVapour = 3,  // the vapour that a stripper returns to the column
        StripperFeed = 4,    // the liquid that enters a stripper's top
        StripperStage = 5,
        StripperBottoms = 6,  // the liquid that a stripper returns
    };
    Int kind;
    Int number;  // of the pumparound or stripper
};

/// Stores the kind of every outlet, at every call of the block.
void findOutletKinds(const ColumnBlock& tower);
/// Returns the kind that findOutletKinds stored in this call.
Outlet outletKind(const ColumnBlock& tower, Int outlet);

}  // namespace tower
