// The start values of one column section. SQ2EQX (start.cpp) lists the steps; each reads the sequential solution
// and the variables that the steps before it have set.
//
// Where a flow is 0 nothing is divided by it: the stream keeps a state of its own, and its ratios are 0.
#pragma once

#include <vector>

#include "eo/transfer/properties.h"
#include "eo/transfer/sequential_data.h"

namespace tower::transfer {

inline Real ratio(Real part, Real whole) {
    return whole != 0 ? part / whole : 0;
}

/// One of the streams that are mixed.
struct Portion {
    Real flow;
    State state;
};

/// What the steps share.
class Start {
  public:
    Start(const Model& model, const ColumnSection& section, const SequentialData& data);

    const Model& model;
    const ColumnBlock& tower;
    const ColumnSection section;
    const SequentialData& data;
    const Profiles& profiles;
    const Properties properties;
    const Variables x;

    StreamNumbers stream(const StreamKind& kind, Int item = 1) const { return x.index.variables(kind, item); }

    /// As its variables stand; it needs to have all of a state.
    Portion portion(const StreamKind& kind, Int item = 1) const;
    /// The vapour from below, then that of the stage's feeds.
    std::vector<Portion> enteringVapours(Int stage) const;
    /// Sets those of flow, temperature, pressure, enthalpy, molar volume and fractions that the stream has.
    void set(const StreamNumbers& stream, Real flow, const State& state) const;
    /// The same with the sum of the portions, their mean state and the pressure of `own`, which is also the state
    /// when nothing flows.
    void mix(const StreamNumbers& stream, const std::vector<Portion>& portions, const State& own) const;
    /// Mass, volume and standard-volume flow from the mole flow.
    void setOtherFlows(const StreamNumbers& stream, Int phase, Properties::PerMole perMole) const;
    /// A stream that leaves the section or a stage, with all its flows.
    void setProduct(const StreamNumbers& stream, Int phase, Real flow, const State& state) const;

    /// Finds the temperature and molar volume that go with a single phase's enthalpy.
    void findTemperature(const StreamNumbers& stream, Int phase) const;
    /// The same for two phases, whose flash block starts with this vapour fraction.
    void flash(const StreamNumbers& stream, Int vapourFraction) const;

    /// How far the reflux is below its stage.
    Real subcooling() const;
    /// The liquid that is drawn from a stage or runs on; below a condenser it is subcooled.
    State liquidLeaving(Int stage) const;
    State vapourLeaving(Int stage) const;
    /// Behind the exchanger of a connection.
    Real returnTemperature(Int connection, Int drawStage) const;

    bool lists() const;
};

// start_feeds.cpp
void startFeeds(const Start& start);
void flashFeeds(const Start& start);

// start_draws.cpp
void startReflux(const Start& start);
void setWaterDraw(const Start& start, Int draw, const State& water);
void startDraws(const Start& start);
void startCombinedDraws(const Start& start);
void startDistillate(const Start& start);

// start_stages.cpp
void startPressures(const Start& start);
void startEfficiencies(const Start& start);
void startStages(const Start& start);
void coolDecanter(const Start& start);

// start_duties.cpp
void startDuties(const Start& start);
void startFurnace(const Start& start);
void balanceEndStages(const Start& start);

// start_rating.cpp
void startRatedTrays(const Start& start);

}  // namespace tower::transfer
