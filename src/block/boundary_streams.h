// The parts of feeds that leave a section of the column at its ends without touching a stage.
//
// These are the vapour of a feed above the top stage and the liquid of a feed below the bottom stage. The
// sequential set-up, or the copy-back of an equation-oriented solution, collects them here, and the results add
// them to the product of that end (sequential/results/product_streams.cpp).
#pragma once

#include "block/column_block.h"
#include "host/cu.h"

namespace tower {

class BoundaryStreams {
  public:
    /// Component flows (fractions after turnIntoFractions), then their sum and the enthalpy flow.
    struct Stream {
        List<Real> components;
        Real &flow, &enthalpy;
    };

    explicit BoundaryStreams(const ColumnBlock& tower)
        : words_(tower.rworkAt(CU_NTCM11[Ntcm11::BoundaryStreams])),
          components_(tower.columnComponents),
          sections_(tower.sectionCount()) {}

    Stream vapourFromTop(Int section) const { return stream(section); }
    Stream liquidFromBottom(Int section) const { return stream(sections_ + section); }

    void clear() const { words_.fill(2 * sections_ * (components_ + 2), 0); }
    void turnIntoFractions() const {
        for (Int k = 1; k <= 2 * sections_; ++k) {
            const Stream s = stream(k);
            if (s.flow == 0) continue;
            for (Int c = 1; c <= components_; ++c) s.components[c] /= s.flow;
        }
    }

  private:
    Stream stream(Int k) const {
        const auto words = words_.from((k - 1) * (components_ + 2) + 1);
        return {words, words[components_ + 1], words[components_ + 2]};
    }

    List<Real> words_;
    Int components_;
    Int sections_;
};

}  // namespace tower
