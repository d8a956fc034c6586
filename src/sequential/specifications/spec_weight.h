// The weights of design specifications in the column's equations.
#pragma once

#include <optional>

#include "block/design_specs.h"

namespace tower {

/// Returns the scale of a specification's deviation, if the input has none.
Real defaultSpecScale(SpecKind kind, Basis basis, Real target);

/// Returns the solver's weight of a specification. Returns nothing for a target that can't be met: a fraction
/// outside 0 to 1, a negative flow or ratio of flows.
std::optional<Real> specWeight(DesignSpecType type, Real target, Real scale, Real givenWeight);

}  // namespace tower
