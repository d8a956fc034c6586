// The decant and the subcooling of the main column's top liquid, before it leaves as distillate and reflux.
//
// Free water is decanted: part of it leaves the block, part may return with the reflux. A condenser may also
// subcool both liquids; the duty for this is reported separately. The solver returns the decant in CU_NTCM12
// (host/cu.h), and the block stores it for passes without a solve.
#pragma once

#include "block/phase_properties.h"

namespace tower {

struct TopStage {
    /// The composition of the leaving hydrocarbon liquid.
    Fractions liquid;
    Real temperature = 0;
    Real enthalpy = 0;

    bool subcooled = false;
    Real subcoolingDuty = 0;  // W; negative for cooling

    /// Whether the solver ran the decant, whether it found free water there, and the water's molar flows.
    bool decants = false;
    bool waterPresent = false;
    Real waterToReflux = 0;
    Real waterToProduct = 0;
    Real waterDissolved = 0;  // the part of these two that separates only on subcooling
    Real waterExtra = 0;
    Real waterEnthalpy = 0;  // on the stage
    Real waterLeavingEnthalpy = 0;
};

/// Finds decant and subcooling. Flow, enthalpy and composition are for the liquid on the stage, without drawn free
/// water.
TopStage findTopStage(const ColumnBlock& tower, bool resultsOnly, Real flow, Real liquidEnthalpy,
                      Fractions liquid);

/// Stores decant and subcooling in the block.
void storeTopStage(const ColumnBlock& tower, const TopStage& top);

}  // namespace tower
