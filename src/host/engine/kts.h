// The interface between the host's equation-oriented engine and the property models: the property mode of a
// request, and the flashes that calculate start values. `thermo` is the record of opx_thermo.h.
#pragma once

#include "host/types.h"

extern "C" {
/// Selects this property option set for the engine, until KTS_RESET_VQMOD.
HOST_SYMBOL void KTS_SET_VQMOD(const Int& one, const Int* propertyOptions);
HOST_SYMBOL void KTS_RESET_VQMOD();
/// Returns the property mode for SZR_HPTRAN, from the record's word Thermo::PropertyMethod.
HOST_SYMBOL void KTS_GET_VQMOD(const Int& propertyMethod, Int& mode);

/// Decides whether an inlet is vapour, liquid or both at the pressure of its stage (PhaseCode).
/// Assumed: a code that is vapour or liquid before the call doesn't change.
HOST_SYMBOL void KTS_TWRMC_AUTO_PHASE(const char* handle, const Int& block, const Int& stream,
                                      const Int& components, const Int* list, const Int* thermo,
                                      const Int* options, const Real& stagePressure, Int& phaseCode,
                                      std::size_t handleLength);

/// Calculates temperature and molar volume of one phase from its molar enthalpy. `temperature` must contain an
/// estimate.
HOST_SYMBOL void KTS_FINDT(const Int& components, const Int* list, const Int* thermo, const Int& phaseCode,
                           const Real* fractions, Real& temperature, const Real& pressure, const Real& enthalpy,
                           Real& volume);

/// Flashes a stream of the variable vector `x` at its pressure and enthalpy. Sets the stream's temperature (which
/// must contain an estimate) and molar volume, and the flash block after position `base`. Streams are given by
/// their positions in `x`.
/// The library passes the same stream twice.
HOST_SYMBOL void KTS_PHEQINI(const Int& block, const Int& zero1, const Int& one1, const Int& base,
                             const Int& zero2, const Int& one2, const Int& zero3, const Int& components,
                             const Int* list, const Int& components2, const Int* thermo, const Int* options,
                             const Int& phaseCode, const Int& zero4, const Int& zero5, const Int& zero6,
                             const Int& zero7, const Int& zero8, Real* x, const Int& inFlow,
                             const Int& inTemperature, const Int& inPressure, const Int& inEnthalpy,
                             const Int& inVolume, const Int& inFractions, const Int& flow1, const Int& flow2,
                             const Int& flow3, const Int& temperature, const Int& pressure, const Int& enthalpy,
                             const Int& volume, const Int& fractions, const Int& one3, Int& errors);
}
