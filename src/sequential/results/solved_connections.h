// The flows and enthalpies of the connections by stage.
#pragma once

#include <vector>

#include "block/connections.h"
#include "sequential/results/solved_column.h"

namespace tower {

struct SolvedConnection {
    Int connection;
    Int from, to;  // global stages
    Int kind;      // see Arrival
    Real share;    // of the phase's total draw from stage `from`; 1 if it takes all of the remaining flow
};

class SolvedConnections {
  public:
    explicit SolvedConnections(const SolvedColumn& column);

    /// Returns the enthalpy flow of the connections to a stage, including the duties of their heaters.
    Real heatTo(Int stage) const;
    /// Returns the flow that leaves a stage through connections as part of its liquid or vapour (Arrival::Liquid
    /// or Vapour).
    Real drawnFrom(Int stage, Int kind) const;
    /// Whether a connection takes all of the remaining flow at the end of a section (Arrival::WholeLiquid or
    /// WholeVapour).
    bool takeRest(Int stage, Int kind) const;

  private:
    Real flow(const SolvedConnection&) const;
    Real heat(const SolvedConnection&) const;

    const SolvedColumn& column_;
    std::vector<SolvedConnection> all_;
};

}  // namespace tower
