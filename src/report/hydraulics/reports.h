// The reports that show whether the tower floods: flow limits, packing and trays. The report pass calls them in
// this order.
#pragma once

#include "block/column_block.h"
#include "report/reported_stages.h"
#include "summary/profiles.h"

namespace tower {

/// Prints the hydraulic analysis of a section, for the stages of one profile entry. `withTitle`: also prints the
/// title of the targeting results, because the host hasn't.
void TRGWRP(const HydraulicAnalysis& analysis, const ReportedStages& stages, bool withTitle);

/// Prints a report after the last section: packing sized and rated, trays sized, or trays rated.
void PCKWRP(const ColumnBlock& tower);
void TSZWRP(const ColumnBlock& tower);
void TRTWRP(const ColumnBlock& tower);

}  // namespace tower
