// Which variables the equations of a design specification hold.
#pragma once

#include "eo/build/pattern.h"

namespace tower {

/// For a specification that the model carries; by the numbers of the whole model.
void specPattern(const Model& model, const ModelSpec& spec, Pattern& pattern);

}  // namespace tower
