// The steps that the driver (entry/) runs before and after the host's column solver.
//
// The set-up steps convert the block's input to the solver's arrays. They return 0 or a negative error code, which
// is also in KU_NTCOL6 (Ntcol6::Error). A step that returns an error has issued its message. The results steps
// return no error. A flash in them can still fail: then its results are missing or inexact.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Decides whether the run can start from the stored solution, and adapts it to a changed number of stages.
void PROFINIT(ColumnBlock& tower);
/// Whether the stored solution had the same pumparounds, stripper streams and furnace streams as the tower has
/// now.
bool sameConnections(const BlockInput& tower);

/// Sets up pressures, estimates, efficiencies, column specifications, water, furnace and feeds.
Int UDL14A(ColumnBlock& tower);
/// Sets up the flows of products and connections, and the tables of connections that enter each stage.
Int UDL14C(const ColumnBlock& tower);
/// Sets up the design specifications and their manipulated variables.
Int UDL14D(const ColumnBlock& tower);

/// Stores the results of the solved column: stages, duties, water decant, pumparound returns and outlet streams.
void UDL14B(const ColumnBlock& tower);
/// Stores the same results in the block's lists only. Streams and the host's records keep their values.
void storeResults(const ColumnBlock& tower);
/// Scales the host's feed streams whose flow the solver has changed to meet a feed ratio or a specification.
void scaleFeeds(const ColumnBlock& tower);
/// Restores the water decant of the stored solution for a results-only pass or a report pass.
void restoreDecant(const ColumnBlock& tower);
/// Copies the strippers' hydraulic results from the stage lists to stripper grids (block/words/kinds.h).
void SZRRELAY(const BlockInput& tower);
/// Passes the column to the host's costing as equipment.
void UDL14Q(const ColumnBlock& tower);

}  // namespace tower
