// Data of the host for the transfer of a solution between the sequential and the equation-oriented form: the state
// of the inlets, and the limits for a solution.
#pragma once

#include "host/types.h"

namespace tower {

/// Words of a stream in column form; the mole fractions of the column's components follow. All values are molar.
namespace ColumnStreamWord {
enum : Int { Flow = 1, Temperature = 2, Pressure = 3, Enthalpy = 4, Volume = 5, Fractions = 6 };
}

}  // namespace tower

extern "C" {
/// Returns the state of an inlet in column form. `mode` is 0 for the main column's feeds in the in-block Newton
/// solve, and otherwise 1.
/// Assumed: `list` contains the column's components, because no other argument does; the host may change it.
HOST_SYMBOL void KNFBLK_GET_NTCOLSTRM(const Int& stream, const Int& mode, const Int& zero3, const Int& zero4,
                                      const Int& components, Int* list, const Int& hostComponents,
                                      const Int& zero8, const Int& zero9, Real* state, Int& status);

/// Returns the limits of a block's temperatures and pressures, or the lowest mole fraction and mole flow that
/// don't count as negative.
HOST_SYMBOL void KNFBLK_INQ_TPBOUNDS(const Int& block, Real& highestTemperature, Real& lowestTemperature,
                                     Real& highestPressure, Real& lowestPressure);
HOST_SYMBOL void KNFBLK_INQ_NEGCHK(const Int& block, Real& lowestFraction, Real& lowestFlow);

/// Scales the values so that they add up to 1.
HOST_SYMBOL void NMX_NORM1(const Int& count, Real* values);
}
