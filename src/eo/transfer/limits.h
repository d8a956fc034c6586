// Checks a solution against the host's limits. A value outside them is reported and fails the block. Only after
// the in-block Newton solve is it also corrected. The limits apply to a stage's temperature, not to the separate
// temperatures of its vapour and liquid: if one of these is negative, only its sign changes.
#pragma once

#include "eo/transfer/copy_back.h"

namespace tower::transfer {

class Limits {
  public:
    explicit Limits(const SectionSolution& solution);

    /// Reports draws that take more than their stage has.
    void checkNetFlows() const;
    void checkStages() const;
    void checkConnections() const;

  private:
    /// Reports a value outside its limit. `place` is a stage or a connection.
    void report(Int number, Int place, Real value = 0, Real limit = 0) const;
    void holdAbove(Int number, Int place, Real& value, Real limit) const;
    void holdBelow(Int number, Int place, Real& value, Real limit) const;
    void holdFlows(Int number, Int stage, const SectionSolution::Flows& flows) const;
    void holdFractions(Int number, Int stage, List<Real> fractions) const;

    const SectionSolution& solution_;
    const bool resets_;
    Real highestTemperature_ = 0, lowestTemperature_ = 0, highestPressure_ = 0, lowestPressure_ = 0;
    Real lowestFraction_ = 0, lowestFlow_ = 0;
};

}  // namespace tower::transfer
