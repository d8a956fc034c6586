// The compositions of the last solution, from which the next run may start.
//
// Between runs they are in the order of the host's components, because the next run's feeds may have other
// components. A run converts them to the column's order at its start, and back at its end.
#pragma once

#include <algorithm>
#include <vector>

#include "block/column_block.h"

namespace tower {

struct BlockRun;

/// Whether the block has results for the stages and connections that the tower has now.
bool hasStoredResults(const ColumnBlock& tower);

void restoreSolution(const ColumnBlock& tower);
void storeSolution(const BlockRun& run);

/// A copy of the stored lists that a set-up overwrites. A request for the model alone returns them to the block.
class StoredLists {
  public:
    explicit StoredLists(const ColumnBlock& tower);
    /// Restores the lists except for the set-up's pressures, with which the model is configured.
    void restoreAllButPressures() const;
    void restore() const;

  private:
    template <class Value>
    struct Kept {
        List<Value> list;
        std::vector<Value> values;

        Kept(List<Value> from, Int count) : list(from), values(from.data(), from.data() + count) {}
        void restore() const { std::ranges::copy(values, list.data()); }
    };

    Kept<Real> pressures_, temperatures_, liquid_, vapour_, liquidFractions_, vapourFractions_, hydrocarbonShares_,
        varyValues_;
    Kept<Int> varyCodes_;
};

}  // namespace tower
