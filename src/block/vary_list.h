// The manipulated variables of a block. The input holds them in one of two places: in lists of their own, or each
// beside the design specification that it serves. block/varies.h names the types.
#pragma once

#include "block/column_block.h"
#include "block/varies.h"
#include "block/words/specifications.h"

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

}  // namespace tower
