// Properties from the host's equation-oriented engine for the rows of a model. Each routine has a derivative form
// (host/engine/derivative_form.h).
//
// Compositions are mole fractions over a list of host component numbers. Rows count from 1 in `residuals`. A
// routine that fails sets `status` to a value other than 0; no routine resets it.
#pragma once

#include "host/engine/derivative_form.h"
#include "host/engine/opx_thermo.h"

namespace tower {

/// Words of the liquid and of the vapour result vector of OPX_THERMO.
namespace ThermoResult {
enum : Int {
    MolarVolume = 2,
    Enthalpy = 3,
    EnthalpyOffset = 6,  // subtracted from the enthalpy for the normalised enthalpy; depends only on composition
    Viscosity = 10,
    SurfaceTension = 12,  // of the liquid
    Length = 20,
};
}

}  // namespace tower

// clang-format off

/// Calculates the properties of a liquid, a vapour or both. For one phase both compositions are the same, and only
/// its results and fugacity coefficients (one for each component) are written.
/// Assumed: `work` and `work2` need a word for each component.
#define OPX_THERMO_ARGUMENTS(IN, OUT)                                                                      \
    const Int* thermo, const Int& phase, const Int& components, const Int* list,                           \
    IN(const Real*, liquid), IN(const Real*, vapour), IN(const Real&, temperature),                        \
    IN(const Real&, pressure), OUT(Real*, liquidResults), OUT(Real*, vapourResults),                       \
    OUT(Real*, liquidFugacity), OUT(Real*, vapourFugacity), OUT(Real*, work), Real* work2, Int& status

/// Calculates the molar mass or the standard liquid molar volume of a mixture.
#define OPX_STREAMMW_ARGUMENTS(IN, OUT)                                                                    \
    const Int& components, const Int* list, IN(const Real*, fractions), OUT(Real&, result)
#define OPX_STDMVOL_ARGUMENTS OPX_STREAMMW_ARGUMENTS

/// Writes the rows of a flash block: the stream's enthalpy and molar-volume rows, and from `firstRow` on the rows
/// of the vapour part, the liquid part and the equilibrium. The computed values are from the preceding OPX_THERMO
/// call for both parts. `efficiency` isn't a variable of the model.
/// Assumed: the spare arguments are for a free-water part, which these blocks don't have, and may be written; the
/// efficiency is 1; the unit is the engine's error unit.
#define OPX_FLASH_ARGUMENTS(IN, OUT)                                                                       \
    const Int& components, const Int& firstInLiquid, const Int& lastInVapour, const Int& waterPhase,       \
    const Int& enthalpyRow, const Int& volumeRow, Int& firstRow, const Int& waterDissolves,                \
    const Int& minusOne, OUT(Real*, residuals),                                                            \
    IN(const Real&, flow), IN(const Real&, temperature), IN(const Real&, pressure),                        \
    IN(const Real&, enthalpy), IN(const Real&, volume), IN(const Real*, fractions),                        \
    IN(const Real&, vapourFraction),                                                                       \
    IN(const Real&, vapourFlow), IN(const Real&, vapourTemperature), IN(const Real&, vapourPressure),      \
    IN(const Real&, vapourEnthalpy), IN(const Real&, vapourVolume), IN(const Real*, vapour),               \
    IN(const Real&, vapourSum), IN(const Real*, vapourFugacity),                                           \
    IN(const Real&, liquidFlow), IN(const Real&, liquidTemperature), IN(const Real&, liquidPressure),      \
    IN(const Real&, liquidEnthalpy), IN(const Real&, liquidVolume), IN(const Real*, liquid),               \
    IN(const Real&, liquidSum), IN(const Real*, liquidFugacity),                                           \
    OUT(Real&, spare1), OUT(Real&, spare2), OUT(Real&, spare3), OUT(Real&, spare4), OUT(Real&, spare5),    \
    OUT(Real&, spare6), OUT(Real&, spare7), OUT(Real&, spare8), OUT(Real&, spare9),                        \
    IN(const Real&, computedLiquidVolume), IN(const Real&, computedVapourVolume),                          \
    IN(const Real&, computedLiquidEnthalpy), IN(const Real&, computedVapourEnthalpy),                      \
    IN(const Real*, computedLiquidFugacity), IN(const Real*, computedVapourFugacity),                      \
    OUT(Real&, spare10), OUT(Real&, spare11), OUT(Real&, spare12),                                         \
    const Int& efficiencyOption /* EQXOPT word 7 */, const Int& waterFugacityOption /* word 29 */,         \
    IN(const Real&, efficiency), Real& spare13, const Int& errorUnit, Int& status

/// Sets word 1 of `saturation` to the vapour pressure of water divided by the pressure. `waterInLiquid` is the
/// fugacity coefficient of water in the stage's liquid; word 1 of `pureWater` is the one from the preceding call
/// for pure water.
#define OPX_MAXSOL_CHECK_ARGUMENTS(IN, OUT)                                                                \
    const Int* thermo, IN(const Real&, temperature), IN(const Real&, waterInLiquid),                       \
    IN(const Real*, pureWater), OUT(Real*, saturation)

/// Writes one row: `value` minus the described property of a stream. Id and name have two words each; `percent` is
/// the point on a distillation curve. `outletWord` is from the descriptor of the block's first outlet.
#define OPX_PROPSETRES_ARGUMENTS(IN, OUT)                                                                  \
    OUT(Real*, residuals), const Int& row, IN(const Real&, value), IN(const Real&, temperature),           \
    IN(const Real&, pressure), const Int& components, const Int* list, IN(const Real*, fractions),         \
    const Int* setId, const Int* propertyName, const Int& descriptor, const Real& qualifier1,              \
    const Real& qualifier2, const Int& five, const Int& phase, const Real& zero1, const Real& zero2,       \
    const Real& zero3, const Real& zero4, const Real& percent, IN(const Real&, flow), const Int* thermo,   \
    Int& outcome, const Int& outputUnit, const Int& errorUnit, const Int& outletWord, Int& status

/// Converts between two units, by the indices of OPX_EUCINDEX and OPX_EUCDEF.
#define OPX_EUCX_ARGUMENTS(IN, OUT)                                                                        \
    const Int& fromUnit, const Int& toUnit, IN(const Real&, value), OUT(Real&, result), Int& status

// clang-format on

extern "C" {
HOST_SYMBOL void HOST_VALUE_FORM(OPX_THERMO);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(OPX_THERMO);
HOST_SYMBOL void HOST_VALUE_FORM(OPX_STREAMMW);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(OPX_STREAMMW);
HOST_SYMBOL void HOST_VALUE_FORM(OPX_STDMVOL);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(OPX_STDMVOL);
HOST_SYMBOL void HOST_VALUE_FORM(OPX_FLASH);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(OPX_FLASH);
HOST_SYMBOL void HOST_VALUE_FORM(OPX_MAXSOL_CHECK);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(OPX_MAXSOL_CHECK);
HOST_SYMBOL void HOST_VALUE_FORM(OPX_PROPSETRES);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(OPX_PROPSETRES);
HOST_SYMBOL void HOST_VALUE_FORM(OPX_EUCX);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(OPX_EUCX);
}
