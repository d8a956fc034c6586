// The components in a call of the equation-oriented engine, and which of them each phase can contain.
#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

#include "devhost/host/host.h"
#include "host/engine/opx_thermo.h"

namespace devhost {

/// Positions in a list of components, from 0. `end` is the position after the last one.
struct Range {
    Int begin, end;
    bool holds(Int k) const { return k >= begin && k < end; }
};

class Mixture {
  public:
    Mixture(Int count, const Int* list) : count(count), liquid{0, count}, vapour{0, count}, list_(list) {}
    Mixture(Int components, const Int* list, const Int* thermo) : Mixture(components, list) {
        narrow(thermo[tower::Thermo::FirstInLiquid - 1], thermo[tower::Thermo::LastInVapour - 1]);
    }

    /// Sets the components that each phase can contain. The positions refer to the whole list, so they don't apply
    /// to a call for one component.
    void narrow(Int firstInLiquid, Int lastInVapour) {
        if (count == 1) return;
        liquid.begin = std::clamp<Int>(firstInLiquid - 1, 0, count);
        if (lastInVapour > 0) vapour.end = std::min(lastInVapour, count);
    }

    const Int count;
    Range liquid, vapour;
    Range all() const { return {0, count}; }
    Range inBoth() const { return {liquid.begin, vapour.end}; }

    /// Returns the component's number in the property model.
    int operator[](Int k) const { return static_cast<int>(list_[k] - 1); }

    /// Returns the fractions of a range of components, in the order of the property model.
    std::vector<double> spread(const Real* fractions, Range range) const {
        std::vector<double> amounts(model().size(), 0.0);
        for (Int k = range.begin; k < range.end; ++k) amounts[(*this)[k]] = fractions[k];
        return amounts;
    }

    /// Whether the range contains only water, as a separate liquid or steam. Otherwise water is dissolved.
    bool onlyWater(const Real* fractions, Range range) const {
        double water = 0, others = 0;
        for (Int k = range.begin; k < range.end; ++k)
            ((*this)[k] == model().water() ? water : others) += std::abs(fractions[k]);
        return others < 1e-12 * water;
    }

  private:
    const Int* list_;
};

}  // namespace devhost
