// The places where the material feeds enter the tower.
//
// The input has a stage for feeds of the main column (FeedStage); the list StripperSteamInlet has the steam of
// side strippers.
#pragma once

#include "block/column_block.h"
#include "block/words/results.h"
#include "block/words/strippers.h"

namespace tower {

/// Returns the stripper that receives steam from this inlet; 0 if there is none.
inline Int steamedStripper(const BlockInput& tower, Int inlet) {
    return positionIn(tower.ints(StripperSteamInlet), tower.count(Strippers), inlet);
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
