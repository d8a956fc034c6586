// The manipulated variables of a block: what each is, what it frees in the column, and what value it starts from.
//
// The input holds them in one of two places: in lists of their own, or each beside the design specification that
// it serves. block/varies.h names the types. udl14d.cpp runs freeVary for each of them, then MVARMF, which sets
// values and steps.
#pragma once

#include "block/column_block.h"
#include "block/varies.h"
#include "host/cu.h"

namespace tower {

struct VaryList {
    explicit VaryList(const BlockInput& tower) : VaryList(tower, tower.count(Varies) > 0) {}

    Int count;
    List<Int> ids, codes, strippers, stages, pumparounds, feeds;

    VaryType type(Int i) const { return varyType(codes[i]); }

  private:
    VaryList(const BlockInput& tower, bool ownLists)
        : count(tower.count(ownLists ? Varies : DesignSpecs)),
          ids(tower.ints(ownLists ? VaryId : SpecId)),
          codes(tower.ints(ownLists ? VaryCode : SpecVaryCode)),
          strippers(tower.ints(ownLists ? VaryStripper : SpecVaryStripper)),
          stages(tower.ints(ownLists ? VaryStage : SpecVaryStage)),
          pumparounds(tower.ints(ownLists ? VaryPumparound : SpecVaryPumparound)),
          feeds(tower.ints(ownLists ? VaryFeed : SpecVaryFeed)) {}
};

/// Marks the column quantity that vary i frees, and tells the solver its section and item. Answers the error code.
Int freeVary(ColumnBlock& tower, const VaryList& varies, Int i);

/// Gives every vary its value and its step: the value that the last run ended with where that still fits,
/// otherwise what the column specifies. Answers the error code.
Int MVARMF(ColumnBlock& tower, const VaryList& varies);

}  // namespace tower
