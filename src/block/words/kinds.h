// The four kinds of words in the block's integer vector INT and real vector REAL. The other headers in this folder
// name the words of one subject each.
//
// A header word of INT is a count, a code or a result (IntWord); every other word of INT in use is a pointer, the
// 1-based start of a list in INT (IntList) or in REAL (RealList). REAL starts with scalars (RealWord), and its
// lists follow them. The type of a name shows the kind of word, so that `tower.reals(StageTemperature)` can't be
// mistaken for a scalar. Each word has one name, which scripts/check-layers checks. If code needs another word,
// add its name in number order.
//
// "Stage lists" have an entry for each global stage (block/sections.h), "stripper grids" have entry m of stripper
// s at (m - 1) * strippers + s.
#pragma once

#include "host/types.h"

namespace tower {

enum IntWord : Int {};
enum IntList : Int {};
enum RealList : Int {};
enum RealWord : Int {};

}  // namespace tower
