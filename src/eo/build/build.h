// Builds the equation-oriented model: names its variables and equations, sets the variables' types and limits,
// fixes the specified variables, and gives the host the Jacobian's pattern and the variables of the ports.
//
// build.cpp goes through the sections. names/ names their variables and rows, ports.h finds the variables of the
// block's ports, and structure.h has the flags and the pattern.
#pragma once

#include "eo/model.h"

namespace tower {

/// Builds the configured model in the host's work arrays. Reports a failure and counts it in `model.error`.
void EQXBLD(const Model& model);

/// Returns a hash value of the input that the build reads in addition to the configuration: the choice of the
/// fixed variables, and the quantities, components and property sets of the design specifications. Never 0.
Int hashOfBuildInput(const Model& model);

}  // namespace tower
