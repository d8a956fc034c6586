// The properties of one phase of a mixture, with or without slopes. Fractions don't have to add up to 1: they are
// normalised over the components that the phase can contain.
#pragma once

#include <type_traits>
#include <vector>

#include "devhost/engine/mixture.h"
#include "devhost/engine/sloped.h"

namespace devhost {

template <class S>
class PhaseOf {
  public:
    PhaseOf(const Mixture& mixture, Range held, Active<S> fractions)
        : mixture_(mixture), held_(held), fractions_(fractions) {
        for (Int k = held.begin; k < held.end; ++k) total_ += fractions.values[k];
        if (total_ == 0) total_ = 1;
    }

    /// Stores the mean of property(component, T) as element `word` of `result`.
    template <class Property>
    void mean(Property property, const S& T, Active<S> result, Int word) const {
        if constexpr (sloped) {
            const Int count = held_.end - held_.begin;
            static std::vector<double> kept;  // static, so that calls don't allocate
            if (std::ssize(kept) < count) kept.resize(count);
            double* const toFraction = kept.data();
            Dual sum = 0;
            for (Int j = 0, k = held_.begin; j < count; ++j, ++k) {
                const Dual pure = property(mixture_[k], Dual::variable(T.value));
                toFraction[j] = pure.value;
                sum = sum + fractions_.values[k] * pure;
            }
            const double perTotal = 1 / total_, value = sum.value * perTotal;
            for (Int j = 0; j < count; ++j) toFraction[j] = (toFraction[j] - value) * perTotal;
            result.set(word, value, toFraction, fractions_, held_.begin, count);
            result.addSlope(word, sum.slope * perTotal, T);
        } else {
            double sum = 0;
            for (Int k = held_.begin; k < held_.end; ++k)
                sum += (fractions_.values[k] / total_) * property(mixture_[k], T);
            result.set(word, sum);
        }
    }
    /// Stores the mean of a constant of the components as element `word` of `result`.
    template <class Constant>
    void mean(Constant constant, Active<S> result, Int word) const {
        mean([&](int c, auto) { return constant(c); }, 0.0, result, word);
    }

    void enthalpy(bool vapour, const S& T, Active<S> result, Int word) const {
        mean([&](int c, auto t) { return vapour ? model_.vapourEnthalpy(c, t) : model_.liquidEnthalpy(c, t); }, T,
             result, word);
    }
    void volume(bool vapour, const S& T, const S& P, Active<S> result, Int word) const {
        if (vapour) return result.set(word, gasConstant * T / P);
        mean([&](int c) { return model_.liquidVolume(c); }, result, word);
    }
    void molarMass(Active<S> result, Int word) const {
        mean([&](int c) { return model_[c].molarMass; }, result, word);
    }

    /// Stores the fugacity coefficients of a liquid, which are its K-values, since the vapour is ideal.
    void liquidFugacities(const S& T, const S& P, Active<S> result) const {
        const bool steam = mixture_.onlyWater(fractions_.values, held_);
        for (Int k = 0; k < mixture_.count; ++k) {
            const int c = mixture_[k];
            const double activity = c == model_.water() && !steam ? waterActivity : 1;
            if constexpr (sloped) {
                const Dual K = (activity / P.value) * model_.vapourPressure(c, Dual::variable(T.value));
                result.set(k, K.value, K.slope, T, -K.value / P.value, P);
            } else {
                result.set(k, activity / P * model_.vapourPressure(c, T));
            }
        }
    }

  private:
    static constexpr bool sloped = std::is_same_v<S, Sloped>;

    const PropertyModel& model_ = model();
    const Mixture& mixture_;
    Range held_;
    Active<S> fractions_;
    double total_ = 0;
};

}  // namespace devhost
