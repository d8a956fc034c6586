// The results of the tower for the host's results browser. The report pass calls these writers, in this order for
// each section; writer.h has the grammar of their records.
//
// While they run, the stored compositions stand by position in the column's component list, and a bracket of
// property calls is open.
#pragma once

#include "block/column_block.h"
#include "summary/profiles.h"

namespace tower {

/// Ports, pumparounds, strippers and connecting streams; all with the main column, section 1.
void SUMCNX(const ColumnBlock& tower, Int section);
/// The section's results, profiles and compositions.
void SUMPRO(const ColumnBlock& tower, const SectionProfiles& section);
/// Its hydraulic results by stage and by feed.
void SUMSTG(const ColumnBlock& tower, const SectionProfiles& section);
/// Its column targeting; once for each profile entry, like the next.
void SUMTRS(const ColumnBlock& tower, Int section);
void SUMTRH(const ColumnBlock& tower, const HydraulicAnalysis& analysis);
/// After the last section: the flashes of the feeds.
void SUMFLS(const ColumnBlock& tower);

}  // namespace tower
