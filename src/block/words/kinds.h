// The four kinds of words in the block's integer vector INT and real vector REAL. The other headers in this folder
// name the words of one subject each.
//
// INT starts with counts, codes and results (IntWord) and with pointers, the 1-based starts of lists in INT
// (IntList) or in REAL (RealList). REAL starts with scalars (RealWord). In both vectors, the lists follow. The
// type of a name shows the kind of word, so that `tower.reals(StageTemperature)` can't be mistaken for a scalar.
// Each word has one name, which scripts/check-layers checks. If code needs another word, add its name in number
// order.
//
// "Stage lists" have an entry for each global stage (block/sections.h), "stripper grids" have entry m of stripper
// s at (m - 1) * strippers + s. A "sentence" is a part of the host's input: a keyword, such as "TRAY-RATE", and
// its data.
#pragma once

#include "host/types.h"

namespace tower {

enum IntWord : Int {};
enum IntList : Int {};
enum RealList : Int {};
enum RealWord : Int {};

}  // namespace tower
