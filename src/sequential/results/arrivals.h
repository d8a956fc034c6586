// What the connections bring back to the stages where they arrive.
#pragma once

#include <vector>

#include "block/connections.h"
#include "sequential/results/solved_column.h"

namespace tower {

struct Arriving {
    Int connection;
    Int from, to;  // global stages
    Int kind;      // see Arrival
    Real share;    // of what is drawn from its phase there; 1 when it takes all that remains
};

class Arrivals {
  public:
    explicit Arrivals(const SolvedColumn& column);

    /// Enthalpy flow that the connections bring to a stage, with what their heaters add.
    Real heatTo(Int stage) const;
    /// Flow that leaves a stage through connections as part of its liquid or vapour (Arrival::Liquid or Vapour).
    Real drawnFrom(Int stage, Int kind) const;
    /// Whether a connection takes all that remains at the end of a section (Arrival::WholeLiquid or WholeVapour).
    bool takeRest(Int stage, Int kind) const;

  private:
    Real flow(const Arriving&) const;
    Real heat(const Arriving&) const;

    const SolvedColumn& column_;
    std::vector<Arriving> all_;
};

}  // namespace tower
