// An amount of material with its molar properties, and the mixture of two amounts.
#pragma once

#include "block/phase_properties.h"

namespace tower {

struct Portion {
    Real flow = 0;
    PhaseState molar = {0, 0, 0};
    Real molarMass = 0;
};

/// Mixes two streams adiabatically, for example a distillate and its free water.
inline Portion operator+(const Portion& a, const Portion& b) {
    const Real flow = a.flow + b.flow;
    if (flow == 0) return a;
    const auto mean = [&](Real valueA, Real valueB) { return (a.flow * valueA + b.flow * valueB) / flow; };
    return {flow,
            {mean(a.molar.enthalpy, b.molar.enthalpy), mean(a.molar.entropy, b.molar.entropy),
             mean(a.molar.volume, b.molar.volume)},
            mean(a.molarMass, b.molarMass)};
}

}  // namespace tower
