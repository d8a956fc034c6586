/*
 * Finds where a product leaves: a stage in the input wins, and otherwise the strippers' bottoms
 * are searched for it.
 */
#include "block/products.h"

#include "block/words/strippers.h"

namespace tower {

std::optional<ProductPlace> productPlace(const BlockInput& tower, Int product) {
    const Int stage = tower.ints(ProductStage)[product];
    if (given(stage)) return ProductPlace{1, stage, tower.ints(ProductPhase)[product]};
    // Stripper 2 with 6 stages gives section 3, stage 6, its last.
    const Int stripper = positionIn(tower.ints(StripperBottomsOutlet), tower.count(Strippers), product);
    if (stripper == 0) return std::nullopt;
    return ProductPlace{stripper + 1, tower.ints(StripperStages)[stripper], Phase::Liquid};
}

}  // namespace tower
