// The start values of one column section. SQ2EQX (start.cpp) lists the steps; each uses the sequential solution
// and the variables that earlier steps have set.
//
// No step divides by a flow of 0: such a stream still gets a state, and its ratios are 0.
#pragma once

#include <vector>

#include "eo/transfer/properties.h"
#include "eo/transfer/sequential_data.h"

namespace tower::transfer {

inline Real ratio(Real part, Real whole) {
    return whole != 0 ? part / whole : 0;
}

/// A stream with its mole flow.
struct Portion {
    Real flow;
    State state;
};

/// The data and functions that the steps share.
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

    /// Returns the current values of a stream's variables. The stream must have all variables of a state.
    Portion portion(const StreamKind& kind, Int item = 1) const;
    /// Returns the vapour from below, then the vapour of the stage's feeds.
    std::vector<Portion> enteringVapours(Int stage) const;
    /// Sets flow, temperature, pressure, enthalpy, molar volume and fractions, if the stream has them.
    void set(const StreamNumbers& stream, Real flow, const State& state) const;
    /// Sets the stream to the sum of the portions, with their mean state and the pressure of `own`. Without flow,
    /// the state is `own`.
    void mix(const StreamNumbers& stream, const std::vector<Portion>& portions, const State& own) const;
    /// Sets mass, volume and standard-volume flow from the mole flow.
    void setOtherFlows(const StreamNumbers& stream, Int phase, Properties::PerMole perMole) const;
    /// Sets a stream that leaves the section or a stage, with all its flows.
    void setProduct(const StreamNumbers& stream, Int phase, Real flow, const State& state) const;

    /// Finds the temperature and molar volume from a single phase's enthalpy.
    void findTemperature(const StreamNumbers& stream, Int phase) const;
    /// Flashes a stream at its pressure and enthalpy. Sets its temperature, molar volume and flash block, which
    /// starts with the variable `vapourFraction`.
    void flash(const StreamNumbers& stream, Int vapourFraction) const;

    /// Returns the temperature difference between the condenser and its reflux.
    Real subcooling() const;
    /// Returns the state of the liquid or vapour from a stage, to a draw or to the next stage. Liquid from a
    /// condenser is subcooled.
    State liquidLeaving(Int stage) const;
    State vapourLeaving(Int stage) const;
    /// Returns the temperature after the exchanger of a connection.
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
