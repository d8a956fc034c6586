// A liquid or a vapour as the hydraulics see it: some streams taken together, with the enthalpy that they bring.
#pragma once

#include <vector>

#include "host/types.h"

namespace devhost {

class Fluid {
  public:
    enum Phase { Liquid, Vapour };
    /// The components are those of the column, by the flowsheet's numbers.
    Fluid(Phase phase, Int components, const Int* list);

    /// The fractions stand `stride` words apart. Nothing is added of a stream whose flow or state is missing.
    void add(Real moles, Real T, const Real* fractions, Int stride = 1);
    /// Where nothing flows the properties are those of this.
    void unlessAny(Real T, const Real* fractions, Int stride = 1);

    Real moles() const { return moles_; }
    Real temperature() const { return temperature_; }
    /// Of the i-th listed component, from 0.
    Real fraction(Int i) const { return amounts_[static_cast<std::size_t>(i)] / weight_; }

    // SI, per kmol; missing when nothing was added.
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
