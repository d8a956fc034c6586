// How much a design specification counts in the column's equations.
#pragma once

#include <optional>

#include "block/design_specs.h"

namespace tower {

/// What a deviation is measured against where the input doesn't say.
Real defaultSpecScale(SpecKind kind, Basis basis, Real target);

/// The solver's weight of a specification from its target, scale and given weight. Nothing for a target that can't
/// be met: a fraction outside 0 to 1, a negative flow or ratio.
std::optional<Real> specWeight(DesignSpecType type, Real target, Real scale, Real givenWeight);

}  // namespace tower
