// The four kinds of words in the block's integer vector INT and real vector REAL. The headers beside this one name
// them, subject by subject.
//
// A header word of INT is a count, a code or a result (IntWord); every other word of INT in use is a pointer, the
// 1-based start of a list inside INT (IntList) or inside REAL (RealList). REAL starts with scalars (RealWord) and
// holds the lists behind them. The type of a name tells what the word is, so that `tower.reals(StageTemperature)`
// can't be mistaken for a scalar. Each word has one name (scripts/check-house sees to it); add one, in number
// order, when code needs a word.
//
// "Stage lists" run over the global stages (block/sections.h), "stripper grids" hold entry m of stripper s at
// (m - 1) * strippers + s.
#pragma once

#include "host/types.h"

namespace tower {

enum IntWord : Int {};
enum IntList : Int {};
enum RealList : Int {};
enum RealWord : Int {};

}  // namespace tower
