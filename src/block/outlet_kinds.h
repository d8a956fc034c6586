// What leaves through each outlet of the block. Most outlets are products; some only show a stream inside the
// tower.
#pragma once

#include "block/column_block.h"

namespace tower {

struct Outlet {
    enum Kind : Int {
        Product = 0,  // a real stream of the column; every other kind only shows an inner stream
        Stage = 1,    // the liquid or vapour of a main-column stage
        Pumparound = 2,
        StripperVapour = 3,  // what a stripper's top gives back to the column
        StripperFeed = 4,    // the liquid that a stripper's top receives
        StripperStage = 5,
        StripperBottoms = 6,  // the liquid that a stripper returns
    };
    Int kind;
    Int number;  // of the pumparound or stripper
};

/// Notes the kind of every outlet, at every call of the block.
void findOutletKinds(const ColumnBlock& tower);
/// The kind that findOutletKinds noted in this call.
Outlet outletKind(const ColumnBlock& tower, Int outlet);

}  // namespace tower
