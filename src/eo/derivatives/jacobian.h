// The values of the model's sparse Jacobian at its variables. They come from the same templates as the residuals
// (eo/residuals/README.md), which are written again on the way.
#pragma once

#include "eo/model.h"

namespace tower {

/// The workspace with which one pass can carry all groups.
Int jacobianWorkspace(const Model& model);

/// Sections, connections, design specifications. Ends where the error word turns nonzero; the other values keep
/// what they held.
void EQXJAC(const Model& model, List<Real> workspace);

/// The same with a workspace from the host for the time of the call.
void EQXJAC(const Model& model);

}  // namespace tower
