// The units of measure of the host's equation-oriented engine. A unit is identified by its index; OPX_EUCX
// (opx_properties.h) converts a value from one unit to another.
#pragma once

#include "host/types.h"

namespace tower {

/// OPX_UNITSDEF: the engine's unit for each kind of quantity.
enum class DefaultUnit : Int { First = 2, Last = 32 };

}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::DefaultUnit, Int, 32> OPX_UNITSDEF;

HOST_SYMBOL void OPX_EUCINDEX(const char* unit, Int& index, Int& errors, std::size_t unitLength);

/// Returns name (16 characters) and index of the engine's current unit for the same kind of quantity as `unit`.
HOST_SYMBOL void OPX_EUCDEF(const char* unit, char* held, Int& index, Int& errors, std::size_t unitLength,
                            std::size_t heldLength);

/// Returns the factor that converts a product of quantities in the units with flag 1 to the unit with flag 0.
/// Assumed: this direction, and that `standardUnit` and `errorUnit` are the output units of the engine.
HOST_SYMBOL void OPX_EUCCONV(const Int* units, const Int* flags, const Int& count, Real& factor, Int& status,
                             const Int& standardUnit, const Int& errorUnit, Int& errors);
}
