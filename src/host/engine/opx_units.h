// The units of measure of the host's equation-oriented engine. A unit is known by its index; OPX_EUCX
// (opx_properties.h) converts a value from one to another.
#pragma once

#include "host/types.h"

namespace tower {

/// OPX_UNITSDEF: the unit in which the engine holds each kind of quantity.
enum class DefaultUnit : Int { First = 2, Last = 32 };

}  // namespace tower

extern "C" {
extern HOST_SYMBOL tower::DataBlock<tower::DefaultUnit, Int, 32> OPX_UNITSDEF;

HOST_SYMBOL void OPX_EUCINDEX(const char* unit, Int& index, Int& errors, std::size_t unitLength);

/// Name (16 characters) and index of the unit in which the engine now holds quantities of this unit's kind.
HOST_SYMBOL void OPX_EUCDEF(const char* unit, char* held, Int& index, Int& errors, std::size_t unitLength,
                            std::size_t heldLength);

/// The factor that turns a product of quantities in the units flagged 1 into one in the unit flagged 0.
/// Assumed: that way round, and that the two words passed through are the output units of the engine.
HOST_SYMBOL void OPX_EUCCONV(const Int* units, const Int* flags, const Int& count, Real& factor, Int& status,
                             const Int& standardUnit, const Int& errorUnit, Int& errors);
}
