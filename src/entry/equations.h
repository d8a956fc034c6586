// The driver's equation-oriented branch: the host's requests, and the preparation that the in-block Newton solve
// shares with them.
#pragma once

#include "entry/equation_frame.h"
#include "entry/run.h"

namespace tower {

/// Configures, initialises and builds, as far as the host asks for it; the Newton solve asks for all three. False
/// when there is no model to work with, which the status vector tells the host.
bool prepareModel(EquationFrame& frame);

/// Makes the model's solution the block's; the results steps follow. A solution outside the host's limits fails a
/// run that was good so far, and negative flows are told whatever else went wrong.
Next copyBack(BlockRun& run, const Model& model);

Next answerEquationRequest(BlockRun& run);

}  // namespace tower
