// Where the material feeds enter the tower.
//
// The input gives a feed of the main column a stage (FeedStage); the steam of a side stripper is known by the
// stripper that names it (StripperSteamInlet).
#pragma once

#include "block/column_block.h"
#include "block/words/results.h"
#include "block/words/strippers.h"

namespace tower {

/// The stripper that this inlet brings steam to; 0 for none.
inline Int steamedStripper(const BlockInput& tower, Int inlet) {
    for (Int stripper = 1; stripper <= tower.count(Strippers); ++stripper)
        if (tower.ints(StripperSteamInlet)[stripper] == inlet) return stripper;
    return 0;
}

/// Stores the section and stage that each inlet enters; steam enters the bottom of its stripper. Any other inlet
/// without a stage keeps its section.
inline void storeInletPlaces(const ColumnBlock& tower) {
    const auto sectionOf = tower.ints(InletSection), stageOf = tower.ints(InletStage);
    for (Int inlet = 1; inlet <= tower.host.inlets; ++inlet) {
        stageOf[inlet] = tower.ints(FeedStage)[inlet];
        if (given(stageOf[inlet])) {
            sectionOf[inlet] = 1;
        } else if (const Int stripper = steamedStripper(tower, inlet)) {
            sectionOf[inlet] = stripper + 1;
            stageOf[inlet] = tower.ints(StripperStages)[stripper];
        }
    }
}

}  // namespace tower
