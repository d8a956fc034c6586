// Declares which variables the equations of a design specification contain.
#pragma once

#include "eo/build/pattern.h"

namespace tower {

/// Declares the nonzeros of a specification in the model, with the numbers of the whole model.
void specPattern(const Model& model, const ModelSpec& spec, Pattern& pattern);

}  // namespace tower
