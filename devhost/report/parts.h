// Functions of this folder and of devhost/summary/, for report::reset(), report::clear() and report::useUnits().
#pragma once

namespace devhost::report {

/// Creates the options for reports and properties in the host's global record.
void layOutRunOptions();
void clearSummary();
void clearCurves();
/// Places the units record in the pool and starts the counters.
void resetSummary();
/// Fills the units record for the current unit set.
void writeUnitsRecord();

}  // namespace devhost::report
