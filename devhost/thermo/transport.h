// Viscosity and surface tension of the pure components: smooth formulas of the right size, no more. Mixtures take
// the mean by moles.
#pragma once

#include <cmath>

#include "devhost/thermo/model.h"

namespace devhost {

/// N s/m2. Most liquids have about 0.25 mN s/m2 where they boil, and are thicker the further below that they are.
template <class S>
S liquidViscosity(const Component& c, S T) {
    using std::exp;
    return 2.5e-4 * exp(3.0 * (c.boilingPoint / T - 1.0));
}

/// N s/m2: it rises with temperature, and small molecules have more.
template <class S>
S vapourViscosity(const Component& c, S T) {
    return T * (3.2e-8 * std::pow(18 / c.molarMass, 0.25));
}

/// N/m: about 0.014 for a boiling hydrocarbon, 0.059 for boiling water.
template <class S>
S surfaceTension(const Component& c, S T) {
    using std::exp;
    return (c.isWater() ? 0.059 * exp(1.2 * (1.0 - T / c.boilingPoint))
                        : 0.014 * exp(2.5 * (1.0 - T / c.boilingPoint)));
}

}  // namespace devhost
