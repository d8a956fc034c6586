/*
 * Mixes streams into one phase and derives its properties from means over the components, weighted
 * by their mole fractions. weigh collects amounts and heat, and finds the temperature at which the
 * mixture has this heat; the temperature-dependent properties then use it. Weight and flow are
 * counted apart, so a fluid without flow can still have a composition. Use setIfEmpty after the
 * streams are added: its weight of 1 would otherwise count in the mixture.
 */
#include "devhost/hydraulics/fluid.h"

#include <cmath>

#include "devhost/host/host.h"
#include "devhost/thermo/transport.h"
#include "host/hdb.h"

namespace devhost {

using tower::given;

Fluid::Fluid(Phase phase, Int components, const Int* list)
    : phase_(phase), list_(list), amounts_(components, 0.0), temperature_(tower::missingReal()) {}

Real Fluid::enthalpyOf(Int i, Real T) const {
    // The list counts components from 1, the model from 0.
    const int c = static_cast<int>(list_[i] - 1);
    return phase_ == Liquid ? model().liquidEnthalpy(c, T) : model().vapourEnthalpy(c, T);
}

void Fluid::weigh(Real weight, Real T, const Real* fractions, Int stride) {
    for (Int i = 0; i < std::ssize(amounts_); ++i) {
        amounts_[i] += weight * fractions[i * stride];
        heat_ += weight * fractions[i * stride] * enthalpyOf(i, T);
    }
    const bool mixes = weight_ > 0;
    weight_ += weight;
    // The first stream gives its temperature directly; a later one starts from the weighted mean.
    // Weight 1 at 300 K and then 3 at 340 K starts at 330 K.
    temperature_ = mixes ? std::lerp(temperature_, T, weight / weight_) : T;
    // Newton's method needs few steps, since the enthalpy is nearly linear in the temperature.
    for (int step = 0; mixes && step < 6; ++step) {
        Real heat = 0, warmer = 0;
        for (Int i = 0; i < std::ssize(amounts_); ++i) {
            heat += fraction(i) * enthalpyOf(i, temperature_);
            warmer += fraction(i) * enthalpyOf(i, temperature_ + 1);
        }
        // The enthalpy difference over 1 K serves as the heat capacity, so the step is the
        // enthalpy still lacking divided by it.
        temperature_ += (heat_ / weight_ - heat) / (warmer - heat);
    }
}

void Fluid::add(Real moles, Real T, const Real* fractions, Int stride) {
    // The negated comparison also rejects NaN.
    if (!(moles > 0) || !given(moles) || !given(T) || !given(*fractions)) return;
    weigh(moles, T, fractions, stride);
    moles_ += moles;
}

void Fluid::setIfEmpty(Real T, const Real* fractions, Int stride) {
    if (weight_ == 0) weigh(1, T, fractions, stride);
}

template <class Property>
Real Fluid::mean(Property&& ofComponent) const {
    if (weight_ == 0) return tower::missingReal();
    Real sum = 0;
    // Absent components are skipped, so entropy never takes the logarithm of 0.
    for (Int i = 0; i < std::ssize(amounts_); ++i)
        if (fraction(i) > 0) sum += fraction(i) * ofComponent(static_cast<int>(list_[i] - 1), fraction(i));
    return sum;
}

Real Fluid::molarMass() const {
    return mean([](int c, Real) { return model()[c].molarMass; });
}

Real Fluid::standardVolume() const {
    return mean([](int c, Real) { return model().liquidVolume(c); });
}

Real Fluid::density(Real P) const {
    if (weight_ == 0) return tower::missingReal();
    return molarMass() / (phase_ == Liquid ? standardVolume() : model().vapourVolume(temperature(), P));
}

Real Fluid::viscosity() const {
    return mean([&](int c, Real) {
        return phase_ == Liquid ? liquidViscosity(model()[c], temperature())
                                : vapourViscosity(model()[c], temperature());
    });
}

Real Fluid::surfaceTension() const {
    return mean([&](int c, Real) { return devhost::surfaceTension(model()[c], temperature()); });
}

Real Fluid::enthalpy() const {
    return weight_ > 0 ? heat_ / weight_ : tower::missingReal();
}

Real Fluid::entropy(Real P) const {
    return mean([&](int c, Real share) {
        const Real T = temperature();
        return (phase_ == Liquid ? model().liquidEntropy(c, T) : model().vapourEntropy(c, T, P)) -
               gasConstant * std::log(share);
    });
}

}  // namespace devhost
