// Whether the tower floods: the reports on flow limits, packing and trays. The report pass calls them in this
// order.
#pragma once

#include "block/column_block.h"
#include "report/reported_stages.h"
#include "summary/profiles.h"

namespace tower {

/// The hydraulic analysis of a section, once for each profile entry. `withTitle`: the host hasn't opened the
/// targeting results before it.
void TRGWRP(const HydraulicAnalysis& analysis, const ReportedStages& stages, bool withTitle);

/// After the last section: packing sized and rated, trays sized, trays rated.
void PCKWRP(const ColumnBlock& tower);
void TSZWRP(const ColumnBlock& tower);
void TRTWRP(const ColumnBlock& tower);

}  // namespace tower
