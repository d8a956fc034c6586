// Where the material feeds enter the tower.
//
// The input gives a feed of the main column a stage (FeedStage); the steam of a side stripper is known by the
// stripper that names it (StripperSteamInlet).
#pragma once

#include "block/column_block.h"
#include "block/words/strippers.h"

namespace tower {

/// The stripper that this inlet brings steam to; 0 for none.
inline Int steamedStripper(const BlockInput& tower, Int inlet) {
    for (Int stripper = 1; stripper <= tower.count(Strippers); ++stripper)
        if (tower.ints(StripperSteamInlet)[stripper] == inlet) return stripper;
    return 0;
}

}  // namespace tower
