// The steps around the host's column solver, in the order the driver runs them (entry/driver.cpp).
//
// The set-up steps turn the block's input into the solver's arrays and answer the error code of the calculation:
// 0, or the negative code that also stands in KU_NTCOL6 (Ntcol6::Error), where the solver looks for it. A step
// that finds an error has issued its message. The results steps can't fail.
#pragma once

#include "block/column_block.h"

namespace tower {

/// Decides whether the stored solution can start this run, and lays it onto a changed number of stages.
void PROFINIT(ColumnBlock& tower);
/// Whether the stored solution had the same pumparounds, stripper and furnace streams as the tower has now.
bool sameConnections(const BlockInput& tower);

/// Pressures, estimates, efficiencies, column specifications, water, furnace and feeds.
Int UDL14A(ColumnBlock& tower);
/// Flows of products and connections, and the tables of what arrives on each stage.
Int UDL14C(ColumnBlock& tower);
/// Design specifications and the variables that they free.
Int UDL14D(ColumnBlock& tower);

/// Stage results, duties, water decant, pumparound returns and outlet streams from the solved column.
void UDL14B(ColumnBlock& tower);
/// Writes the same results into the block's lists only. Streams and the host's records keep their values.
void storeResults(const ColumnBlock& tower);
/// Where the solver changed the flow of a feed to meet a feed ratio or a specification, the host's stream follows.
void scaleFeeds(const ColumnBlock& tower);
/// The decant of the stored solution, for a pass without a solve: results only, or a report.
void restoreDecant(const ColumnBlock& tower);
/// Hydraulic results of the strippers, from the order of all stages to one list per stripper.
void SZRRELAY(const BlockInput& tower);
/// The column as equipment, for the host's costing.
void UDL14Q(ColumnBlock& tower);

}  // namespace tower
