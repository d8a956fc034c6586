// The heat that the tower takes up and gives off: condensers, reboilers, stage heaters, and the heat streams that
// carry it out of the block.
#pragma once

#include "sequential/results/arrivals.h"

namespace tower {

/// Condenser and reboiler duty of every section and the stage heaters. A duty that was specified stays as the
/// solver left it; the others close the enthalpy balance of their stage.
void storeDuties(const SolvedColumn& column, const Arrivals& arrivals);

/// Duty of the condenser (with its subcooling), the reboiler or the heater of a stage, which counts globally. 0
/// where there is none.
Real equipmentDuty(const BlockInput& tower, Int section, Int stage);

/// Duty that a heat outlet carries away: what its heat inlet brings less what the equipment takes up.
Real STGDUTY(const ColumnBlock& tower, Int outlet);
void writeHeatOutlets(const ColumnBlock& tower);
/// A manipulated variable may have changed what the heat inlets bring.
void writeHeatInlets(const ColumnBlock& tower);

}  // namespace tower
