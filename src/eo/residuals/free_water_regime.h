// Determines the phases on a stage with a water draw: vapour, hydrocarbon liquid, free water.
//
// The decision uses plain values and only selects the variables for the stage's rows, so its estimates need no
// derivatives. It takes one Newton step on the Rachford-Rice function from the current vapour fraction. Vapour or
// hydrocarbon liquid is absent only if the values before and after the step both show it; for free water, only the
// value before the step counts.
#pragma once

#include <functional>

#include "eo/records.h"

namespace tower {

struct FreeWaterStage {
    struct Efficiency {
        Int kind = EfficiencyCode::None;
        Real value = 1;
        Real entering = 0;  // the component's fraction in the entering vapour; Murphree only
    };

    Int components, firstInLiquid, lastInVapour, water;
    List<const Real> overall;  // mole fractions of all phases together
    List<const Real> liquidFugacity, vapourFugacity;
    Real saturation;  // the fraction of water in a vapour above free water
    bool waterDissolves;
    Real vapourFraction;
    std::function<Efficiency(Int component)> efficiency;
};

struct FreeWaterRegime {
    enum Vapour {
        Absent,       // the vapour fraction is 0
        Partial,      // the vapour fraction is IXTRAY_VF
        AllButWater,  // there is no hydrocarbon liquid: the vapour fraction is IXWAT_MVF
        All,          // there is only vapour: the vapour fraction is 1
    };
    Vapour vapour;
    bool freeWater;       // the water fraction is IXWAT_WF, else 0
    Real predictedWater;  // the water fraction after the step; if positive, the vapour is saturated with water

    bool withoutOil() const { return vapour == AllButWater || vapour == All; }
};

/// Determines the phases on the stage.
FreeWaterRegime EQXTWX(const FreeWaterStage& stage);

}  // namespace tower
