// The results of the tower for the host's results browser. The report pass calls these writers, in this order for
// each section; writer.h has the grammar of their records.
//
// They need the stored compositions in the order of the column's component list.
#pragma once

#include "block/column_block.h"
#include "summary/profiles.h"

namespace tower {

/// Writes the block's ports and, if the summary level is Everything, its connections. Does nothing unless
/// `section` is 1.
void SUMCNX(const ColumnBlock& tower, Int section);
/// Writes the section's results, profiles and compositions.
void SUMPRO(const ColumnBlock& tower, const SectionProfiles& section);
/// Writes the section's hydraulic results by stage and by feed.
void SUMSTG(const ColumnBlock& tower, const SectionProfiles& section);
/// Writes column targeting (SUMTRS) or flow limits (SUMTRH), once for each profile entry.
void SUMTRS(const ColumnBlock& tower, Int section);
void SUMTRH(const ColumnBlock& tower, const HydraulicAnalysis& analysis);
/// Writes the flashes of the feeds, after the last section.
void SUMFLS(const ColumnBlock& tower);

}  // namespace tower
