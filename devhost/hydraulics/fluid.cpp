#include "devhost/hydraulics/fluid.h"

#include <cmath>

#include "devhost/host/host.h"
#include "devhost/thermo/transport.h"
#include "host/hdb.h"

namespace devhost {

using tower::given;

Fluid::Fluid(Phase phase, Int components, const Int* list)
    : phase_(phase), list_(list), amounts_(static_cast<std::size_t>(components), 0.0) {}

void Fluid::weigh(Real weight, Real T, const Real* fractions, Int stride) {
    for (Real& amount : amounts_) {
        amount += weight * *fractions;
        fractions += stride;
    }
    weight_ += weight;
    warmth_ += weight * T;
}

void Fluid::add(Real moles, Real T, const Real* fractions, Int stride) {
    if (!(moles > 0) || !given(moles) || !given(T) || !given(*fractions)) return;
    weigh(moles, T, fractions, stride);
    moles_ += moles;
}

void Fluid::unlessAny(Real T, const Real* fractions, Int stride) {
    if (weight_ == 0) weigh(1, T, fractions, stride);
}

template <class Property>
Real Fluid::mean(Property&& ofComponent) const {
    if (weight_ == 0) return tower::missingReal();
    Real sum = 0;
    for (Int i = 0; i < std::ssize(amounts_); ++i)
        if (fraction(i) > 0) sum += fraction(i) * ofComponent(static_cast<int>(list_[i] - 1), fraction(i));
    return sum;
}

Real Fluid::temperature() const {
    return weight_ > 0 ? warmth_ / weight_ : tower::missingReal();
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
    return mean([&](int c, Real) {
        return phase_ == Liquid ? model().liquidEnthalpy(c, temperature())
                                : model().vapourEnthalpy(c, temperature());
    });
}

Real Fluid::entropy(Real P) const {
    return mean([&](int c, Real share) {
        const Real T = temperature();
        return (phase_ == Liquid ? model().liquidEntropy(c, T) : model().vapourEntropy(c, T, P)) -
               gasConstant * std::log(share);
    });
}

}  // namespace devhost
