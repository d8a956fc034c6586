// RESULTS: the results of the calculation, first for the whole tower, then for each section.
#pragma once

#include "block/column_block.h"
#include "report/profiles/tower_profiles.h"

namespace tower {

void printResults(const ColumnBlock& tower);

// The parts of printResults(), in their order.

/// Prints the connections between furnace, main column and strippers, and the pumparounds.
void CNXWRP(const ColumnBlock& tower);
/// Prints the manipulated variables and the design specifications.
void DSPWRP(const ColumnBlock& tower);
/// Stores the sections and stages of the inlets, in the block and for the tables of hydraulic results.
void placeInlets(const ColumnBlock& tower, TowerProfiles& profiles);
/// Writes the section's summary records, and calculates the subcooled state of its top stage for the profiles.
void recordSection(Results& results, ReportedSection& section);
/// Prints the section's banner, temperatures and flows at its ends, ratios and duties.
void printSectionResults(const ColumnBlock& tower, const ReportedSection& section);

}  // namespace tower
