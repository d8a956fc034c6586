// What a column section starts from beside its stage profiles: its feeds, duties and efficiencies, gathered from
// the inlet streams, the input and the results of the sequential run.
//
// In the in-block Newton solve the column solver has just run and the results steps haven't, so the values come
// from the solver's own arrays. Otherwise they are those that the last run has stored.
#pragma once

#include <vector>

#include "eo/config/efficiencies.h"
#include "eo/transfer/profiles.h"

namespace tower::transfer {

/// A feed that the section doesn't make itself. Its flow, temperature or pressure may be missing.
struct FeedState {
    Int stage;
    Real flow, temperature, pressure, enthalpy, volume;
    std::vector<Real> fractions;
};

struct SequentialData {
    /// Needs prepareSequentialData.
    SequentialData(const Model& model, const ColumnSection& section);

    Profiles profiles;
    List<Real> vapourDrawn, liquidDrawn;  // by products and connections; not what remains at the section's ends
    /// In the order of the section's feed records, which begin with these.
    std::vector<FeedState> feeds;
    /// Heat added, by heater and by cooler. At the section's ends it may be missing: the stage's balance tells it.
    std::vector<Real> heaterDuties, coolerDuties;
    Real furnaceDuty = 0;
    Real decantedWater = 0;     // on stage 1; the sequential solution knows no other free water
    Real subcooledTemperature;  // of the reflux; missing without subcooling
    EfficiencyEntries stageEfficiencies, componentEfficiencies, thermalEfficiencies;
};

/// What is done once for all sections: compositions stage by stage, the furnace's results, the pressures.
void prepareSequentialData(const Model& model);

}  // namespace tower::transfer
