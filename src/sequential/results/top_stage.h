// What becomes of the liquid of the main column's top stage before it leaves as distillate and reflux.
//
// Free water is decanted: part leaves the block, part may run back with the reflux. A condenser may also subcool
// both liquids; the duty this takes is reported on its own, beside the condenser's. How the solver hands the
// decant over stands with the words of CU_NTCM12 (host/cu.h); the block keeps them for passes that only rebuild
// the results.
#pragma once

#include "block/phase_properties.h"

namespace tower {

struct TopStage {
    /// The hydrocarbon liquid as it leaves.
    Fractions liquid;
    Real temperature = 0;
    Real enthalpy = 0;

    bool subcooled = false;
    Real subcoolingDuty = 0;  // W, negative: it cools

    /// Whether the solver ran the decant, whether it found free water there, and the water's molar flows.
    bool decants = false;
    bool waterPresent = false;
    Real waterToReflux = 0;
    Real waterToProduct = 0;
    Real waterDissolved = 0;  // of these, what separates only while the liquid is subcooled
    Real waterExtra = 0;
    Real waterEnthalpy = 0;  // on the stage
    Real waterLeavingEnthalpy = 0;
};

/// Flow, enthalpy and composition are those of the liquid on the stage, less the free water that a draw takes.
TopStage findTopStage(const ColumnBlock& tower, bool resultsOnly, Real flow, Real liquidEnthalpy,
                      Fractions liquid);

/// Keeps decant and subcooling in the block.
void storeTopStage(const ColumnBlock& tower, const TopStage& top);

}  // namespace tower
