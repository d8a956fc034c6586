#include "block/products.h"

#include "block/words/strippers.h"

namespace tower {

std::optional<ProductPlace> productPlace(const BlockInput& tower, Int product) {
    const Int stage = tower.ints(ProductStage)[product];
    if (given(stage)) return ProductPlace{1, stage, tower.ints(ProductPhase)[product]};
    for (Int stripper = 1; stripper <= tower.count(Strippers); ++stripper)
        if (tower.ints(StripperBottomsOutlet)[stripper] == product)
            return ProductPlace{stripper + 1, tower.ints(StripperStages)[stripper], Phase::Liquid};
    return std::nullopt;
}

}  // namespace tower
