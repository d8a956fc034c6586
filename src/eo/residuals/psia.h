// Pressures in psia, the unit of some rows of a free-water stage.
#pragma once

#include "host/engine/opx_units.h"

namespace tower {

/// The two unit indices for OPX_EUCX.
struct Psia {
    Int index = 0;
    Int held = 0;  // the unit of the model's pressures

    explicit Psia(Int& status) {
        char heldName[16];
        OPX_EUCINDEX("PSIA", index, status, 4);
        OPX_EUCDEF("PSIA", heldName, held, status, 4, sizeof heldName);
    }
};

}  // namespace tower
