// NWTSCL: the typical sizes for the scales of variables and rows in the in-block Newton solve. The driver finds
// them before the build.
#pragma once

#include "block/column_block.h"
#include "block/words/model.h"

namespace tower {

enum class Scale : Int {
    None,
    MassFlow,
    MoleFlow,
    Enthalpy,
    Pressure,
    Temperature,
    LiquidVolume,
    VapourVolume,
    Spare
};

/// Returns the typical size for a scale other than Scale::None.
inline Real& newtonScale(const BlockInput& tower, Scale scale) {
    return tower.realsAt(NewtonScales)[static_cast<Int>(scale)];
}

}  // namespace tower
