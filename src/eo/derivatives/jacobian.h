// Calculates the model's sparse Jacobian with the templates of the residuals (eo/residuals/README.md). This also
// writes the residuals again, except those of the connections.
#pragma once

#include "eo/model.h"

namespace tower {

/// Returns the size of a workspace that is large enough for all groups in one pass.
Int jacobianWorkspace(const Model& model);

/// Calculates the values for sections, connections and design specifications. Ends after a section that sets
/// `model.error`; the other values remain unchanged.
void EQXJAC(const Model& model, List<Real> workspace);

/// Calculates the same values with a workspace that the host provides for this call.
void EQXJAC(const Model& model);

}  // namespace tower
