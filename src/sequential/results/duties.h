// The duties of condensers, reboilers and stage heaters, and the heat streams of the block.
#pragma once

#include "sequential/results/solved_connections.h"

namespace tower {

/// Stores the duties of condensers, reboilers and stage heaters. Specified duties keep the solver's values, and so
/// does the top stage if a pumparound replaces its condenser. All others follow from the enthalpy balance of their
/// stage.
void storeDuties(const SolvedColumn& column, const SolvedConnections& connections);

/// Returns the duty of the condenser (including subcooling), reboiler or heater on a stage, or 0. `stage` is a
/// global number.
Real equipmentDuty(const BlockInput& tower, Int section, Int stage);

/// Returns the duty of a heat outlet: the duty of the heat inlets to the same equipment minus the duty of this
/// equipment.
Real STGDUTY(const ColumnBlock& tower, Int outlet);
void writeHeatOutlets(const ColumnBlock& tower);
/// Updates the heat inlets, whose duties the column solver may have changed.
void writeHeatInlets(const ColumnBlock& tower);

}  // namespace tower
