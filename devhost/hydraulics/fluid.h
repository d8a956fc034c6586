// A liquid or a vapour for the hydraulics: a mixture of streams, with their total enthalpy.
#pragma once

#include <vector>

#include "host/types.h"

namespace devhost {

class Fluid {
  public:
    enum Phase { Liquid, Vapour };
    /// `list` has the column's components, by their numbers in the flowsheet.
    Fluid(Phase phase, Int components, const Int* list);

    /// Adds a stream, unless its flow or state is missing. The fractions are `stride` words apart.
    void add(Real moles, Real T, const Real* fractions, Int stride = 1);
    /// Sets temperature and composition if no stream was added. The flow remains 0.
    void setIfEmpty(Real T, const Real* fractions, Int stride = 1);

    Real moles() const { return moles_; }
    Real temperature() const { return temperature_; }
    /// Returns the fraction of the i-th listed component, from 0.
    Real fraction(Int i) const { return amounts_[i] / weight_; }

    // Properties in SI units, with kmol for amounts. They are missing until a composition is added or set.
    Real molarMass() const;
    Real standardVolume() const;
    Real density(Real P) const;
    Real viscosity() const;
    Real surfaceTension() const;
    Real enthalpy() const;
    Real entropy(Real P) const;

    Real massFlow() const { return moles_ > 0 ? moles_ * molarMass() : 0; }
    Real volumeFlow(Real P) const { return moles_ > 0 ? massFlow() / density(P) : 0; }

  private:
    void weigh(Real weight, Real T, const Real* fractions, Int stride);
    Real enthalpyOf(Int i, Real T) const;
    template <class Property>
    Real mean(Property&& ofComponent) const;

    Phase phase_;
    const Int* list_;
    std::vector<Real> amounts_;
    Real moles_ = 0, weight_ = 0, heat_ = 0, temperature_;
};

}  // namespace devhost
