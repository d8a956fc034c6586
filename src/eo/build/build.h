// The build of the equation-oriented model: every variable and equation gets a name, a type and limits, the
// specifications fix their variables, and the host learns the Jacobian's pattern and the ports' variables.
//
// build.cpp walks the sections; names/ names what a section has, ports.h ties it to the block's ports, and
// structure.h has the flags and the pattern.
#pragma once

#include "eo/model.h"

namespace tower {

/// Builds the configured model into the host's work arrays. A failure is told and counted in `model.error`.
void EQXBLD(const Model& model);

}  // namespace tower
