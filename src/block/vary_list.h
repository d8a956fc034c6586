// The manipulated variables of a block. In the input they are either in separate lists, or next to the design
// specifications that they serve. block/varies.h names the types.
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

/// Returns the pumparound or the feed whose quantity is varied, as the stored solution identifies it. A feed is
/// identified by its stream's handle, because its number can change when the block gets further feeds.
inline Int variedStream(const ColumnBlock& tower, const VaryList& varies, Int i) {
    if (varies.type(i).kind != VaryKind::FeedFlow) return varies.pumparounds[i];
    const Int feed = varies.feeds[i];
    return feed >= 1 && feed <= tower.host.inlets ? tower.host.inletList[feed - 1] : missingInt();
}

}  // namespace tower
