#include "eo/residuals/free_water_regime.h"

#include <algorithm>
#include <cmath>

namespace tower {
namespace {

constexpr Real band = 0.05;  // how far outside its range the vapour fraction may start
constexpr Real offZero = 1e-15;
constexpr Real trace = 1e-10;

/// The mole fraction of water on the whole stage, and in a vapour and a hydrocarbon liquid that are saturated with
/// water.
struct WaterBalance {
    Real overall, inVapour, inOil;

    /// Returns the vapour fraction at which the last hydrocarbon liquid has boiled off.
    Real mostVapour() const { return overall < inVapour || inVapour == 1 ? 1 : (1 - overall) / (1 - inVapour); }

    Real freeWater(Real vapour) const {
        if (vapour < 0) return (overall - inOil) / (1 - inOil);
        if (vapour > mostVapour()) return 1 - mostVapour();
        return (overall - inVapour * vapour - (1 - vapour) * inOil) / (1 - inOil);
    }
};

WaterBalance waterBalance(const FreeWaterStage& s) {
    const FreeWaterStage::Efficiency e = s.efficiency(s.water);
    const Real dissolved = std::abs(s.saturation * s.vapourFugacity[s.water] / s.liquidFugacity[s.water]);
    return {s.overall[s.water], s.saturation * e.value + (1 - e.value) * e.entering,
            s.waterDissolves ? dissolved : 0};
}

/// Returns the vapour fraction after one Newton step on the sum of liquid minus vapour fractions.
Real nextVapourFraction(const FreeWaterStage& s, Real vapour, Real water) {
    Real f = 0, slope = 0;
    const auto add = [&](Real term, Real factor) {
        f += term;
        slope += term * factor;
    };
    const Real oil = 1 - vapour - water;
    for (Int c = 1; c <= s.components; ++c) {
        const Real z = s.overall[c];
        const bool insoluble = c == s.water && !s.waterDissolves;
        if (c > s.lastInVapour) {
            if (c != s.water && oil != 0) add(z / oil, 1 / oil);
        } else if (c < s.firstInLiquid || (insoluble && water <= 0)) {
            if (vapour != 0) add(-z / vapour, -1 / vapour);
        } else if (insoluble) {
            f -= s.saturation;
        } else {
            const FreeWaterStage::Efficiency e = s.efficiency(c);
            const Real a = 1 - e.value * s.liquidFugacity[c] / s.vapourFugacity[c];
            const Real factor = a / (1 - water - vapour * a);
            const Real unchanged = (1 - e.value) * e.entering;
            add(((c == s.water ? z - water : z) - vapour * unchanged) * factor - unchanged, factor);
        }
    }
    return slope == 0 ? vapour : vapour - f / slope;
}

bool noneOf(const FreeWaterStage& s, Int first, Int last) {
    Real sum = 0;
    for (Int c = first; c <= last; ++c) sum += s.overall[c];
    return std::abs(sum) < trace;
}

}  // namespace

FreeWaterRegime EQXTWX(const FreeWaterStage& s) {
    const WaterBalance balance = waterBalance(s);
    const Real most = balance.mostVapour();
    const Real given = s.vapourFraction;
    const Real start = given < -band ? -band : given > most + band ? most + band : given + offZero;
    const Real estimate = balance.freeWater(start);
    const bool freeWater = estimate > 0;
    const Real next = nextVapourFraction(s, start, freeWater ? estimate : 0);

    // Components that never condense always leave some vapour, those that never boil some liquid.
    FreeWaterRegime::Vapour vapour = FreeWaterRegime::Partial;
    if (next < 0 && start < 0 && noneOf(s, 1, s.firstInLiquid - 1))
        vapour = FreeWaterRegime::Absent;
    else if (next > most && start > most && noneOf(s, s.lastInVapour + 1, s.components))
        vapour = most == 1 ? FreeWaterRegime::All : FreeWaterRegime::AllButWater;
    return {vapour, freeWater, balance.freeWater(next)};
}

}  // namespace tower
