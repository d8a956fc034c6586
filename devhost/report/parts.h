// What report::reset() and report::clear() ask of the files beside this one.
#pragma once

namespace devhost::report {

/// What the host's global record says of reports and property options.
void layOutRunOptions();
void clearSummary();
void clearCurves();
/// Places the units record in the pool and starts the counters.
void resetSummary();
/// Fills it for the unit set in use.
void writeUnitsRecord();

}  // namespace devhost::report
