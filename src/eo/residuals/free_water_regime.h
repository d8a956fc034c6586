// Which phases a stage with a water draw holds: vapour, hydrocarbon liquid, free water.
//
// The decision looks at plain values and names the variables that the stage's rows are to use, so the estimates
// made here carry no derivatives. It takes one Newton step on the Rachford-Rice function from the present vapour
// fraction; a phase is gone when both the start and the step say so.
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
        Free,         // it is IXTRAY_VF
        AllButWater,  // no hydrocarbon liquid is left: it is IXWAT_MVF
        All,          // nor any water: it is 1
    };
    Vapour vapour;
    bool freeWater;       // the water fraction is IXWAT_WF, else 0
    Real predictedWater;  // the water fraction after the step; negative where the stage runs dry

    bool withoutOil() const { return vapour == AllButWater || vapour == All; }
};

/// Decides which phases the stage holds.
FreeWaterRegime EQXTWX(const FreeWaterStage& stage);

}  // namespace tower
