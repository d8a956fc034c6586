// Where an outlet leaves the tower, as far as the input says.
//
// An outlet may be named in several sentences: as a product, as a stream that only shows what a stage or a
// pumparound holds, or as the bottoms of a stripper. All of them are listed: which one counts differs from check
// to check.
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
    // Of a stripper stream only:
    Int mode = 0;           // see StripperStream
    bool numbered = false;  // its stage is given by number
    Int enteredPhase = 0;   // beside a mode that implies its own; only free water is told by it
};

/// In the order of the sentences above.
std::vector<CandidatePlace> outletPlaces(const BlockInput&, Int outlet);

}  // namespace tower
