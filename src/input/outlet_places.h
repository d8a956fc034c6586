// The places that the input gives for an outlet of the tower.
//
// Several sentences can name the same outlet: as a product, as a pseudo stream of a stage, pumparound or stripper,
// or as the bottoms of a stripper. All places are listed, because each check selects by different rules.
#pragma once

#include <vector>

#include "block/column_block.h"
#include "block/products.h"
#include "block/words/strippers.h"

namespace tower {

struct CandidatePlace {
    enum Sentence { Product, StageStream, PumparoundDraw, PumparoundReturn, StripperBottoms, StripperStream };
    Sentence sentence;
    Int section;  // 1 for the main column
    Int stage;    // within the section; may be missing
    Int phase;    // see Phase; may be missing
    // Only for stripper streams:
    Int mode = 0;           // see StripperStream
    bool numbered = false;  // the input has its stage number
    Int enteredPhase = 0;   // the input's phase, even if the mode implies another; only used to find free water
};

/// Returns the places in the order of the sentences above.
std::vector<CandidatePlace> outletPlaces(const BlockInput&, Int outlet);

}  // namespace tower
