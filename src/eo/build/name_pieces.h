// The words in the names of the model. A variable's name is base + piece, as in TR_5_V_ + TEMP; its row usually
// has the same name and "_EQN". Engineers type these names, and the host's references to results need them.
#pragma once

#include <string>
#include <string_view>

#include "host/types.h"

namespace tower {

/// The first word of a base.
namespace Stem {
inline const std::string Feed = "FEED", Furnace = "FURNACE", PumparoundReturn = "PARET", StripperVapour = "SSRET",
                         StripperLiquid = "SSLRET";
inline const std::string VapourDraw = "VDRW", LiquidDraw = "LDRW", WaterDraw = "WDRW", PumparoundDraw = "LPADR",
                         StripperDraw = "SSDRW", LiquidReturnDraw = "LR_DRW";
inline const std::string Pumparound = "PA", PumparoundOutlet = "LPAOUT", Stripper = "SS";
inline const std::string Reflux = "REFL", Stage = "TR", RatedTray = "SZRAT_TR";
/// The word after the id of a pumparound or stripper.
inline const std::string Draw = "DRW", Outlet = "OUT";
/// Whole bases.
inline const std::string Distillate = "DIST_", VapourShare = "DVD_", RefluxRatio = "RR_", LiquidReturn = "LR_",
                         OverflashShare = "FRAC_OVERFLASH_";
}  // namespace Stem

/// The words after a base.
namespace Piece {
inline const std::string Mass = "MASS", Volume = "VOLUME", StandardVolume = "STDVOL", Moles = "MOLES";
inline const std::string Temperature = "TEMP", Pressure = "PRES", Enthalpy = "ENTH", MolarVolume = "MVOL";
inline const std::string NormalisedEnthalpy = "H_NORM", Sum = "SUM", Fugacity = "_FUG";
inline const std::string VapourFraction = "VAPOR_FRACTION", Equilibrium = "EQUILIBRIUM";
inline const std::string Heater = "HEATER", Cooler = "COOLER", HeatStream = "_HEAT",
                         TemperatureChange = "DELTA_TEMP";
inline const std::string PressureDrop = "PDROP", DryPressureDrop = "DRY_PDROP", LiquidHead = "LIQ_HEAD";
inline const std::string Density = "DEN", Viscosity = "VISC", SurfaceTension = "TEN", Aeration = "AERATION";
inline const std::string FurnaceDuty = "FURNACE_DUTY", PlainPressureDrop = "DP";
inline const std::string Efficiency = "EFF", Vaporization = "VAPOR", Murphree = "MURPH";
inline const std::string Equation = "_EQN";
}  // namespace Piece

/// Returns the start of all names of a block.
inline std::string prefixOf(std::string_view blockId, bool marked) {
    return std::string(blockId) + (marked ? ".BLK." : ".");
}

/// Returns a stage's number for use in names: "_5".
inline std::string EQXNMSTG(Int stage, Int stages, bool fromBottom) {
    return '_' + std::to_string(fromBottom ? stages - stage + 1 : stage);
}

}  // namespace tower
