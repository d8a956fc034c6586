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

/// Whether a connection runs through the heater or cooler of the stage where it returns: only its flow is known.
/// This depends on the block alone, because costing also follows results-only passes and requests for residuals.
bool usesStageHeater(const ColumnBlock& tower, Int connection);

/// Returns the duty of a heat outlet: the duty of the heat inlets to the same equipment minus the duty of this
/// equipment. If a pumparound runs through the heater of a stage, only one heat outlet has their common duty: the
/// pumparound's, or the stage's if the pumparound has none. findReturns must run first, because it finds this
/// duty.
Real STGDUTY(const ColumnBlock& tower, Int outlet);
void writeHeatOutlets(const ColumnBlock& tower);
/// Updates the heat inlets, whose duties the column solver may have changed.
void writeHeatInlets(const ColumnBlock& tower);

}  // namespace tower
