// RESULTS: what the calculation found, first for the tower as a whole, then section by section.
#pragma once

#include "block/column_block.h"
#include "report/profiles/tower_profiles.h"

namespace tower {

void printResults(const ColumnBlock& tower);

// Its parts, in their order.

/// The streams between furnace, main column and strippers, and the pumparounds.
void CNXWRP(const ColumnBlock& tower);
/// How many there are.
Int connectingStreams(const ColumnBlock& tower);
/// Manipulated variables and design specifications.
void DSPWRP(const ColumnBlock& tower);
/// Notes section and stage of every inlet, in the block and for the summary.
void placeInlets(const ColumnBlock& tower, TowerProfiles& profiles);
/// Writes the section's summary records, and finds what its profiles show of a subcooled top stage.
void recordSection(Results& results, ReportedSection& section);
/// Banner, temperatures and flows at its ends, ratios, duties.
void printSectionResults(const ColumnBlock& tower, const ReportedSection& section);

}  // namespace tower
