// Viscosity and surface tension of the pure components: smooth formulas with realistic values but no accuracy.
// Mixtures have the mean by moles.
#pragma once

#include <cmath>

#include "devhost/thermo/model.h"

namespace devhost {

/// Returns the viscosity in N s/m2. Most liquids have about 0.25 mN s/m2 at their boiling point, and more at lower
/// temperatures.
template <class S>
S liquidViscosity(const Component& c, S T) {
    using std::exp;
    return 2.5e-4 * exp(3.0 * (c.boilingPoint / T - 1.0));
}

/// Returns the viscosity in N s/m2. It rises with temperature, and is higher for small molecules.
template <class S>
S vapourViscosity(const Component& c, S T) {
    return T * (3.2e-8 * std::pow(18 / c.molarMass, 0.25));
}

/// Returns the surface tension in N/m: about 0.014 for a boiling hydrocarbon, 0.059 for boiling water.
template <class S>
S surfaceTension(const Component& c, S T) {
    using std::exp;
    return (c.isWater() ? 0.059 * exp(1.2 * (1.0 - T / c.boilingPoint))
                        : 0.014 * exp(2.5 * (1.0 - T / c.boilingPoint)));
}

}  // namespace devhost
