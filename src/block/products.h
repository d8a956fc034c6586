// Where the material products leave the tower.
//
// The input gives main-column products a stage and a phase (ProductStage, ProductPhase); the bottoms of a side
// stripper are known by the stripper that names them (StripperBottomsOutlet).
#pragma once

#include <optional>

#include "block/column_block.h"

namespace tower {

/// What a product takes from its stage: entries of the list ProductPhase.
namespace Phase {
enum : Int {
    Liquid = 0,
    Vapour = 1,
    FirstLiquid = 2,  // the hydrocarbon liquid where a stage holds water as well
    FreeWater = 3,
    TotalLiquid = 4,  // all of the stage's liquid: nothing flows on to the stage below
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

/// Product phases 4 to 7 are the phases 0 to 3 drawn in total.
constexpr Int drawnPhase(Int phase) {
    return phase >= 4 && phase <= 7 ? phase - 4 : phase;
}

/// Can the equation-oriented model show a stream of this phase? It knows none that is all of a stage's liquid or
/// vapour.
constexpr bool EQXINTFD(Int phase) {
    return !takesWholePhase(phase);
}

/// The phase code of an outlet, where the hydrocarbon liquid of a side product or a distillate is just its liquid:
/// a stage's free water leaves by a draw of its own.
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

/// Nothing for a product that has neither a stage nor a stripper.
std::optional<ProductPlace> productPlace(const BlockInput& tower, Int product);

}  // namespace tower
