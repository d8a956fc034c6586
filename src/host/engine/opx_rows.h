// The rows of the equation-oriented model whose structure the host defines: flashes, fugacity coefficients and
// properties of a stream. These routines count the rows and declare their columns; opx_properties.h evaluates
// them.
//
// The counting routines add to the given counts. The declaring routines start after `row`, append to the lists of
// nonzeros, and set `row` and `nonzeros` to the last ones that they used. Variables are passed by number; for a
// value of each component, by the number of the first. OPX_FUGAS has the two lists in the opposite order.
#pragma once

#include "host/types.h"

extern "C" {
/// Counts a flash block: vapour fraction, vapour part and liquid part with their rows. The caller counts the
/// enthalpy and volume rows of the flashed stream; their nonzeros are counted here.
HOST_SYMBOL void OPX_FLASHNMZ(const Int& rowOption, const Int* thermo, const Int& phaseCode, const Int& waterPhase,
                              const Int& efficiencyOption, const Int& waterFugacityOption, const Int& components,
                              const Int* list, const Int& one1, const Int& one2, Int& variables, Int& equations,
                              Int& nonzeros);

/// Assumed: the absent variables are the flash's efficiency and a free-water part.
HOST_SYMBOL void OPX_FLASHAS(const Int& components, const Int* list, const Int* thermo, const Int& phaseCode,
                             const Int& waterPhase, const Int& efficiencyOption, const Int& waterFugacityOption,
                             const Int& rowOption, const Int& enthalpyRow, const Int& volumeRow, Int& row,
                             Int& nonzeros, Int* columns, Int* rows,
                             // the flashed stream
                             const Int& flow, const Int& temperature, const Int& pressure, const Int& enthalpy,
                             const Int& volume, const Int& fractions, const Int& vapourFraction, const Int& absent,
                             // its vapour
                             const Int& vapourFlow, const Int& vapourTemperature, const Int& vapourPressure,
                             const Int& vapourEnthalpy, const Int& vapourVolume, const Int& vapourFractions,
                             const Int& vapourSum, const Int& vapourFugacities,
                             // its liquid
                             const Int& liquidFlow, const Int& liquidTemperature, const Int& liquidPressure,
                             const Int& liquidEnthalpy, const Int& liquidVolume, const Int& liquidFractions,
                             const Int& liquidSum, const Int& liquidFugacities, const Int& absent1,
                             const Int& absent2, const Int& absent3, const Int& absent4, const Int& absent5,
                             const Int& absent6, const Int& absent7, const Int& absent8, const Int& absent9);

/// Returns the number of nonzeros in the row of one component's fugacity coefficient. Doesn't add to a count.
HOST_SYMBOL void OPX_FUGTYPE(const Int& rowOption, const Int& components, const Int& component, const Int* thermo,
                             const Int& phaseCode, Int& nonzeros);

/// Declares the rows of all fugacity coefficients of a phase.
HOST_SYMBOL void OPX_FUGAS(const Int& rowOption, const Int& components, const Int* list, const Int* thermo,
                           const Int& phaseCode, const Int& temperature, const Int& pressure, const Int& fractions,
                           const Int& fugacities, Int& row, Int& nonzeros, Int* rows, Int* columns);

/// Counts one property of a stream: a variable and its row. Options have five words, set id and property name two
/// each.
HOST_SYMBOL void OPX_PROPSETNMZ(const Int& one, const Int* options, const Int* setId, const Int* propertyName,
                                const Real& qualifier1, const Real& qualifier2, const Int& components,
                                const Int* list, Int& variables, Int& equations, Int& nonzeros);

/// Declares the row of a property, and advances `variable` to the next one.
/// Assumed: the five arguments that describe the property are the same as for OPX_PROPSETNMZ, in that order, and
/// the last argument is the length of the block's id.
HOST_SYMBOL void OPX_PROPSETAS(const char* blockId, const Int& components, const Int* list, const Int& temperature,
                               const Int& pressure, const Int& fractions, const Int& flow, const Int* options,
                               const Int* setId, const Int* propertyName, const Real& qualifier1,
                               const Real& qualifier2, Int& variable, Int& row, Int& nonzeros, Int* columns,
                               Int* rows, const Int& standardUnit, const Int& errorUnit, Int& errors,
                               std::size_t blockIdLength);
}
