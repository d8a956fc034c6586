// The equation-oriented part of the driver: the host's requests, and the preparation of the model, which the
// in-block Newton solve also uses.
#pragma once

#include "entry/equation_frame.h"
#include "entry/run.h"

namespace tower {

/// Configures, initialises and builds the model, as the host requests; the Newton solve needs all three. Returns
/// false if there is no usable model, and shows this in the status vector.
bool prepareModel(EquationFrame& frame);

/// Copies the model's solution into the block, for the results steps. A solution outside the host's limits makes a
/// converged run fail. Negative flows replace any other status.
Next copyBack(BlockRun& run, const Model& model);

Next answerEquationRequest(BlockRun& run);

}  // namespace tower
