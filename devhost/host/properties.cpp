// The host's property routines: molar properties of one phase from the property model, with their temperature
// derivatives.
#include "host/streams/properties.h"

#include <algorithm>
#include <cmath>

#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/strict.h"

namespace devhost {

namespace {

struct Property {
    Real value = 0, derivative = 0;  // with respect to temperature
};

/// One phase of the listed components.
class Phase {
  public:
    Phase(bool liquid, Real T, Real P, const Real* fractions, Int components, const Int* list)
        : liquid_(liquid), T_(T), P_(P), fractions_(fractions), components_(components), list_(list) {}

    Int components() const { return components_; }

    /// Returns a fugacity coefficient. For a liquid it is the K-value, since the vapour is an ideal gas.
    Property fugacityCoefficient(Int i) const {
        if (!liquid_) return {1, 0};
        const int c = component(i);
        const Real K = activity(i) * model().vapourPressure(c, T_) / P_;
        return {K, K * model().latentHeat(c, T_) / (gasConstant * T_ * T_)};
    }

    Property enthalpy() const {
        return sum([&](Int i) -> Property {
            const int c = component(i);
            if (liquid_) return {model().liquidEnthalpy(c, T_), model().liquidHeatCapacity(c, T_)};
            return {model().vapourEnthalpy(c, T_), model().vapourHeatCapacity(c, T_)};
        });
    }

    Property entropy() const {
        return sum([&](Int i) -> Property {
            const int c = component(i);
            const Real mixing =
                -gasConstant * std::log(std::max(fractions_[i], 1e-300) * (liquid_ ? activity(i) : 1));
            if (liquid_) return {model().liquidEntropy(c, T_) + mixing, model().liquidHeatCapacity(c, T_) / T_};
            return {model().vapourEntropy(c, T_, P_) + mixing, model().vapourHeatCapacity(c, T_) / T_};
        });
    }

    Property freeEnergy() const {
        const Real s = entropy().value;
        return {enthalpy().value - T_ * s, -s};
    }

    Property volume() const {
        if (!liquid_) return {model().vapourVolume(T_, P_), gasConstant / P_};
        return sum([&](Int i) -> Property { return {model().liquidVolume(component(i)), 0}; });
    }

  private:
    int component(Int i) const { return static_cast<int>(list_[i] - 1); }

    /// Returns the activity coefficient. For water it is high in hydrocarbon, and 1 in pure water.
    Real activity(Int i) const {
        return component(i) == model().water() && fractions_[i] < 1 - 1e-12 ? waterActivity : 1;
    }

    template <class OfComponent>
    Property sum(OfComponent of) const {
        Property total;
        for (Int i = 0; i < components_; ++i) {
            if (!(fractions_[i] > 0)) continue;
            const Property p = of(i);
            total.value += fractions_[i] * p.value;
            total.derivative += fractions_[i] * p.derivative;
        }
        return total;
    }

    bool liquid_;
    Real T_, P_;
    const Real* fractions_;
    Int components_;
    const Int* list_;
};

void answer(const Property& property, Real& value, Real& derivative) {
    value = property.value;
    derivative = property.derivative;
}

/// Checks that the library uses the option set for free water if the liquid is pure water.
void checkOptions(Int components, const Int* list, const Int* options) {
    if (components != 1 || list[0] - 1 != model().water()) return;
    strict::require(options[0] == options[4] && options[5] == 3, "the option set isn't the one for free water");
}

/// Writes only the requested properties. The arguments for other properties may have no storage.
void answerRequested(const Phase& phase, Int wantFugacity, Int wantEnthalpy, Int wantEntropy, Int wantFreeEnergy,
                     Int wantVolume, Real* fugacity, Real& enthalpy, Real& entropy, Real& freeEnergy, Real& volume,
                     Real* dFugacity, Real& dEnthalpy, Real& dEntropy, Real& dFreeEnergy, Real& dVolume) {
    for (Int i = 0; wantFugacity == tower::Wanted::Yes && i < phase.components(); ++i)
        answer(phase.fugacityCoefficient(i), fugacity[i], dFugacity[i]);
    if (wantEnthalpy == tower::Wanted::Yes) answer(phase.enthalpy(), enthalpy, dEnthalpy);
    if (wantEntropy == tower::Wanted::Yes) answer(phase.entropy(), entropy, dEntropy);
    if (wantFreeEnergy == tower::Wanted::Yes) answer(phase.freeEnergy(), freeEnergy, dFreeEnergy);
    if (wantVolume == tower::Wanted::Yes) answer(phase.volume(), volume, dVolume);
}

}  // namespace

}  // namespace devhost

using devhost::Phase;

void TDX_ENTHL(const Real& T, const Real& P, const Real* x, const Int& components, const Int* list,
               const Int* options, const Int&, const Int&, const Int&, Real& value, Real& derivative,
               Int& status) {
    devhost::checkOptions(components, list, options);
    devhost::answer(Phase(true, T, P, x, components, list).enthalpy(), value, derivative);
    status = 0;
}
void TDX_ENTHV(const Real& T, const Real& P, const Real* y, const Int& components, const Int* list, const Int*,
               const Int&, const Int&, const Int&, Real& value, Real& derivative, Int& status) {
    devhost::answer(Phase(false, T, P, y, components, list).enthalpy(), value, derivative);
    status = 0;
}
void TDX_VOLL(const Real& T, const Real& P, const Real* x, const Int& components, const Int* list,
              const Int* options, const Int&, const Int&, Real& value, Real& derivative, Int& status) {
    devhost::checkOptions(components, list, options);
    if (components == 1) devhost::calls::record("TDX_VOLL", options[0], options[1]);
    devhost::answer(Phase(true, T, P, x, components, list).volume(), value, derivative);
    status = 0;
}
void TDX_VOLV(const Real& T, const Real& P, const Real* y, const Int& components, const Int* list, const Int*,
              const Int&, const Int&, Real& value, Real& derivative, Int& status) {
    devhost::answer(Phase(false, T, P, y, components, list).volume(), value, derivative);
    status = 0;
}

void TDX_KVL(const Real& T, const Real& P, const Real* x, const Real*, const Int& components, const Int* list,
             const Int*, const Int&, const Int&, Real* values, Real* derivatives, Int& status) {
    const Phase liquid(true, T, P, x, components, list);
    for (Int i = 0; i < components; ++i) devhost::answer(liquid.fugacityCoefficient(i), values[i], derivatives[i]);
    status = 0;
}

void TDX_VMTHRM(const Real& T, const Real& P, const Real* y, const Int& components, const Int* list, const Int*,
                const Int&, const Int&, const Int& wantFugacity, const Int& wantEnthalpy, const Int& wantEntropy,
                const Int& wantFreeEnergy, const Int& wantVolume, Real* fugacity, Real& enthalpy, Real& entropy,
                Real& freeEnergy, Real& volume, Real* dFugacity, Real& dEnthalpy, Real& dEntropy,
                Real& dFreeEnergy, Real& dVolume, Int& status) {
    devhost::answerRequested(Phase(false, T, P, y, components, list), wantFugacity, wantEnthalpy, wantEntropy,
                             wantFreeEnergy, wantVolume, fugacity, enthalpy, entropy, freeEnergy, volume,
                             dFugacity, dEnthalpy, dEntropy, dFreeEnergy, dVolume);
    status = 0;
}
void TDX_LMTHMY(const Real& T, const Real& P, const Real* x, const Real*, const Int& components, const Int* list,
                const Int*, const Int&, const Int&, const Int& wantFugacity, const Int& wantEnthalpy,
                const Int& wantEntropy, const Int& wantFreeEnergy, const Int& wantVolume, Real* fugacity,
                Real& enthalpy, Real& entropy, Real& freeEnergy, Real& volume, Real* dFugacity, Real& dEnthalpy,
                Real& dEntropy, Real& dFreeEnergy, Real& dVolume, Int& status) {
    devhost::answerRequested(Phase(true, T, P, x, components, list), wantFugacity, wantEnthalpy, wantEntropy,
                             wantFreeEnergy, wantVolume, fugacity, enthalpy, entropy, freeEnergy, volume,
                             dFugacity, dEnthalpy, dEntropy, dFreeEnergy, dVolume);
    status = 0;
}
