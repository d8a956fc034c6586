// The places where the material products leave the tower.
//
// The input has a stage and a phase for main-column products (ProductStage, ProductPhase); the list
// StripperBottomsOutlet has the bottoms of side strippers.
#pragma once

#include <optional>

#include "block/column_block.h"

namespace tower {

/// The phase that a product takes from its stage: entries of the list ProductPhase.
namespace Phase {
enum : Int {
    Liquid = 0,
    Vapour = 1,
    FirstLiquid = 2,  // the hydrocarbon liquid if a stage also has free water
    FreeWater = 3,
    TotalLiquid = 4,  // all of the stage's liquid: the stage below receives none
    TotalVapour = 5,
    TotalFirstLiquid = 6,
};
}

constexpr bool isVapour(Int phase) {
    return phase == Phase::Vapour || phase == Phase::TotalVapour;
}
constexpr bool takesWholePhase(Int phase) {
    return phase == Phase::TotalLiquid || phase == Phase::TotalVapour;
}

/// Returns the phase that is drawn: the product phases 4 to 7 are the phases 0 to 3 drawn in total.
constexpr Int drawnPhase(Int phase) {
    return phase >= 4 && phase <= 7 ? phase - 4 : phase;
}

/// Whether the equation-oriented model supports a pseudo stream of this phase. A pseudo stream can't be all of a
/// stage's liquid or vapour.
constexpr bool EQXINTFD(Int phase) {
    return !takesWholePhase(phase);
}

/// Returns the phase code of an outlet. For a side product or a distillate, hydrocarbon liquid counts as liquid,
/// because free water leaves the stage by a separate draw.
inline Int plainPhase(const BlockInput& tower, Int outlet) {
    const Int stage = tower.ints(ProductStage)[outlet], phase = tower.ints(ProductPhase)[outlet];
    if (!given(stage) || stage >= tower.integer(Stages)) return phase;
    if (phase == Phase::TotalFirstLiquid) return Phase::TotalLiquid;
    return phase == Phase::FirstLiquid ? Phase::Liquid : phase;
}

struct ProductPlace {
    Int section;
    Int stage;  // within the section
    Int phase;
};

/// Returns the place of a product; nothing if it has no stage or stripper.
std::optional<ProductPlace> productPlace(const BlockInput& tower, Int product);

}  // namespace tower
