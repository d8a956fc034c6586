// The data for a section's start values that aren't in its stage profiles: feeds, duties and efficiencies, from
// the inlet streams, the input and the results of the sequential run.
//
// The in-block Newton solve runs before the results steps, so its values come from the column solver's arrays.
// Otherwise they come from the stored solution.
#pragma once

#include <vector>

#include "eo/config/efficiencies.h"
#include "eo/transfer/profiles.h"

namespace tower::transfer {

/// A feed from outside the section. Its flow, temperature or pressure may be missing.
struct FeedState {
    Int stage;
    Real flow, temperature, pressure, enthalpy, volume;
    std::vector<Real> fractions;
};

struct SequentialData {
    /// prepareSequentialData must have run before.
    SequentialData(const Model& model, const ColumnSection& section);

    Profiles profiles;
    List<Real> vapourDrawn, liquidDrawn;  // by products and connections, without top vapour and bottoms
    /// In the order of the section's feed records, which start with these feeds.
    std::vector<FeedState> feeds;
    /// Heat added, by heater and by cooler. A duty may be missing at the section's ends; it then follows from the
    /// stage's balance.
    std::vector<Real> heaterDuties, coolerDuties;
    Real furnaceDuty = 0;
    Real decantedWater = 0;     // on stage 1; free water on lower stages is part of their liquid
    Real subcooledTemperature;  // of the reflux; missing without subcooling
    EfficiencyEntries stageEfficiencies, componentEfficiencies, thermalEfficiencies;
};

/// Prepares the data for all sections: compositions by stage, the furnace's results, the pressures.
void prepareSequentialData(const Model& model);

}  // namespace tower::transfer
