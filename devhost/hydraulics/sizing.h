// Sizing and rating as the host's column solver and SZR_SZRATP share them.
#pragma once

#include "block/column_block.h"

namespace devhost {

/// What the trays and packings carry (loads.h), by stage of the tower from 0.
struct Loads {
    const Real *liquid, *vapour, *liquidVolume, *liquidDensity, *vapourDensity, *tension, *parameter, *reduced;
};

/// Fills the results of all sections of the block. The answer is negative after an error.
Int sizeAndRate(const tower::BlockInput& block, Int stages, const Loads& loads);

}  // namespace devhost
