// Sizing and rating for the host's column solver and SZR_SZRATP.
#pragma once

#include "block/column_block.h"

namespace devhost {

/// The loads of trays and packings (loads.h), by stage of the tower from 0.
struct Loads {
    const Real *liquid, *vapour, *liquidVolume, *liquidDensity, *vapourDensity, *tension, *parameter, *reduced;
};

/// Fills the results of all sections of the block. Returns the error code that a test has set
/// (Answers::sizingCode), otherwise 0.
Int sizeAndRate(const tower::BlockInput& block, Int stages, const Loads& loads);

}  // namespace devhost
