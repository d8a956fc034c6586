// The flash at temperature and pressure. All other flashes search for the temperature at which it has the given
// enthalpy, entropy or vapour fraction.
#include "devhost/thermo/flash.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace devhost {

namespace {

/// Returns the vapour fraction of a mixture z with these K-values (Rachford-Rice): 0 below its bubble point, 1
/// above its dew point.
double vapourFractionOf(const std::vector<double>& z, const std::vector<double>& K) {
    // For a liquid of composition z, `boils` is the sum of K z, and a bubble forms once it exceeds
    // 1. For a vapour, `condenses` is the sum of z / K, and a drop forms once it exceeds 1. Absent
    // components are skipped, so their K-values have no influence.
    double boils = 0, condenses = 0;
    for (std::size_t c = 0; c < z.size(); ++c) {
        if (z[c] <= 0) continue;
        boils += z[c] * K[c];
        condenses += z[c] / K[c];
    }
    // The negated comparisons also catch NaN. Past both tests, f is positive at v = 0 and negative
    // at v = 1, so one root lies between them and the slope isn't 0.
    if (!(boils > 1)) return 0;
    if (!(condenses > 1)) return 1;
    double low = 0, high = 1, v = 0.5;
    for (int i = 0; i < 100; ++i) {
        double f = 0, slope = 0;
        for (std::size_t c = 0; c < z.size(); ++c) {
            if (z[c] <= 0) continue;
            const double gain = (K[c] - 1) / (1 + v * (K[c] - 1));
            f += z[c] * gain;
            slope -= z[c] * gain * gain;
        }
        (f > 0 ? low : high) = v;
        // Newton's step, replaced by bisection if it leaves the bracket. With z = {0.5, 0.5} and K
        // = {3, 0.5}, v = 0.5 gives f = 0.167 and slope = -0.722, so next = 0.731. The root is
        // 0.75.
        double next = v - f / slope;
        if (!(next > low && next < high)) next = 0.5 * (low + high);
        if (std::abs(next - v) < 1e-15) break;
        v = next;
    }
    return v;
}

/// The phases of one mole of stream.
struct Phases {
    double T = 0;
    double vapour = 0, hydrocarbon = 0, freeWater = 0;  // mole
    std::vector<double> x, y;
};

// Scales the fractions to the sum 1. A sum of 0 leaves them unchanged, which lets Flash recognise
// an empty stream.
void normalise(std::vector<double>& fractions) {
    const double sum = std::accumulate(fractions.begin(), fractions.end(), 0.0);
    if (sum > 0)
        for (double& f : fractions) f /= sum;
}

// Flashes one mole of a mixture at a fixed pressure. The constructor prepares the amounts and
// chooses the treatment of water, at() gives the phases at one temperature, search() repeats at()
// until a property has its target, and result() adds the totals. The flash functions check valid()
// before they use the other methods.
class Flash {
  public:
    Flash(const PropertyModel& model, const std::vector<double>& z, double P, FreeWater freeWater)
        : model_(model), z_(z), P_(P) {
        z_.resize(model.size(), 0.0);
        // The comparison is false for NaN as well, so NaN counts as 0 like a negative amount.
        for (double& f : z_) f = f > 0 ? f : 0;
        normalise(z_);
        water_ = model.water();
        const double wet = water_ < 0 ? 0 : z_[water_];
        // Pure water has no hydrocarbon to dissolve in, and its dry part would be empty. It
        // therefore skips the split with free water and is flashed as an ordinary pure component.
        onlyWater_ = wet > 1 - 1e-12;
        freeWater_ = freeWater == FreeWater::Yes && wet > 0 && !onlyWater_;
        // The sum is now 1, or 0 for an empty stream, and 0.5 separates the two despite rounding.
        // An infinite amount has become NaN and fails this test too.
        valid_ = P > 0 && std::isfinite(P) && std::accumulate(z_.begin(), z_.end(), 0.0) > 0.5;
    }

    bool valid() const { return valid_; }

    Phases at(double T) const {
        Phases p;
        p.T = T;
        // A split that finds no free water may have written to p already, but it leaves freeWater
        // at 0, and the lines below set the other fields again.
        if (freeWater_ && splitWithFreeWater(p)) return p;
        std::vector<double> K(z_.size());
        for (std::size_t c = 0; c < K.size(); ++c) K[c] = kValue(c, T);
        p.vapour = vapourFractionOf(z_, K);
        p.hydrocarbon = 1 - p.vapour;
        composePhases(p, z_, K, p.vapour);
        return p;
    }

    double enthalpy(const Phases& p) const {
        return p.vapour * vapourEnthalpy(model_, p.y, p.T) + p.hydrocarbon * liquidEnthalpy(model_, p.x, p.T) +
               (p.freeWater > 0 ? p.freeWater * model_.liquidEnthalpy(water_, p.T) : 0);
    }

    double entropy(const Phases& p) const {
        double s = p.freeWater > 0 ? p.freeWater * model_.liquidEntropy(water_, p.T) : 0;
        for (int c = 0; c < model_.size(); ++c) {
            const double x = p.x[c], y = p.y[c];
            // Water dissolved to saturation has x = 1/300, so activity * x = 1 and the logarithm
            // is 0: it has the same molar entropy as free water.
            const double activity = c == water_ && !onlyWater_ ? waterActivity : 1;
            if (p.hydrocarbon > 0 && x > 0)
                s += p.hydrocarbon * x * (model_.liquidEntropy(c, p.T) - gasConstant * std::log(activity * x));
            if (p.vapour > 0 && y > 0)
                s += p.vapour * y * (model_.vapourEntropy(c, p.T, P_) - gasConstant * std::log(y));
        }
        return s;
    }

    /// Returns the state in which `property`, which never falls with rising temperature, has the value `target`.
    template <class Property>
    FlashResult search(Property property, double target) const {
        Phases low = at(coldest), high = at(hottest);
        double below = property(low), above = property(high);
        // A target outside the range gives the nearer end, marked as not converged. The negated
        // test also sends a NaN target here.
        if (!(below <= target && target <= above)) return result(target < below ? low : high, false);
        // Halving 1300 K reaches the relative width 1e-12 after little more than 40 steps, so the
        // limit of 100 is a safeguard.
        for (int i = 0; i < 100 && high.T - low.T > 1e-12 * high.T; ++i) {
            Phases middle = at(0.5 * (low.T + high.T));
            const double value = property(middle);
            // Vapour fractions 0 and 1 hold over a range of temperatures: return its end next to the two-phase
            // region.
            if (value < target || (value == target && target <= 0)) {
                // With target 0, equality moves low up to the bubble point. With target 1,
                // equality moves high down to the dew point.
                low = std::move(middle);
                below = value;
            } else {
                high = std::move(middle);
                above = value;
            }
        }
        // The vapour fraction of a pure component jumps from 0 to 1 between low and high. A target
        // of 0.3 then gives the share 0.3, hence 30 % vapour at the boiling temperature. Equal end
        // values would divide by 0, so they give the low state.
        return result(blend(low, high, above > below ? (target - below) / (above - below) : 0), true);
    }

    FlashResult result(const Phases& p, bool converged) const {
        FlashResult r;
        r.T = p.T;
        r.P = P_;
        r.vapourFraction = p.vapour;
        const double liquid = p.hydrocarbon + p.freeWater;
        r.hydrocarbonLiquid = liquid > 0 ? p.hydrocarbon / liquid : 1;
        r.x = p.x;
        r.y = p.y;
        r.enthalpy = enthalpy(p);
        r.entropy = entropy(p);
        r.volume = p.vapour * model_.vapourVolume(p.T, P_);
        for (int c = 0; c < model_.size(); ++c) r.volume += p.hydrocarbon * p.x[c] * model_.liquidVolume(c);
        if (p.freeWater > 0) r.volume += p.freeWater * model_.liquidVolume(water_);
        r.converged = converged;
        return r;
    }

  private:
    double kValue(std::size_t c, double T) const {
        const int number = static_cast<int>(c);
        // The K-value of the model contains the activity coefficient of water in hydrocarbon,
        // which doesn't apply to pure water.
        return onlyWater_ ? model_.vapourPressure(number, T) / P_ : model_.kValue(number, T, P_);
    }

    static void composePhases(Phases& p, const std::vector<double>& z, const std::vector<double>& K,
                              double vapour) {
        p.x.assign(z.size(), 0);
        p.y.assign(z.size(), 0);
        for (std::size_t c = 0; c < z.size(); ++c) {
            if (z[c] <= 0) continue;
            p.x[c] = z[c] / (1 + vapour * (K[c] - 1));
            p.y[c] = K[c] * p.x[c];
        }
        // The fractions of an absent phase don't add up to 1. With vapour = 0, for example, y = K
        // z has a sum of at most 1, and scaling it gives the composition of the first bubble.
        normalise(p.x);
        normalise(p.y);
    }

    /// Splits a mixture with free water. Vapour and hydrocarbon liquid are then saturated with water, which leaves
    /// an ordinary two-phase split of the dry components. Returns false if there is no free water.
    bool splitWithFreeWater(Phases& p) const {
        const std::size_t w = water_;
        const double inVapour = model_.vapourPressure(water_, p.T) / P_, inLiquid = 1 / waterActivity;
        // At this temperature pure water would boil at P, so it can't remain as a separate liquid.
        if (inVapour >= 1) return false;
        std::vector<double> dry = z_, K(z_.size());
        dry[w] = 0;
        normalise(dry);
        // Dry fractions are y / (1 - inVapour) and x / (1 - inLiquid), so their ratio is the
        // K-value times this factor.
        for (std::size_t c = 0; c < K.size(); ++c) K[c] = kValue(c, p.T) * (1 - inLiquid) / (1 - inVapour);
        const double vapour = vapourFractionOf(dry, K);
        const double amount = 1 - z_[w];
        // Adds the water to the dry amounts. With z[w] = 0.5, vapour = 0.8 and inVapour = 0.2, the
        // dry vapour is 0.4 mole and the wet vapour 0.5 mole, of which 0.1 is water.
        p.vapour = amount * vapour / (1 - inVapour);
        p.hydrocarbon = amount * (1 - vapour) / (1 - inLiquid);
        p.freeWater = z_[w] - p.vapour * inVapour - p.hydrocarbon * inLiquid;
        // The water doesn't suffice to saturate both phases, so the assumption of this split
        // fails.
        if (p.freeWater <= 0) {
            p.freeWater = 0;
            return false;
        }
        composePhases(p, dry, K, vapour);
        for (std::size_t c = 0; c < z_.size(); ++c) {
            p.x[c] = c == w ? inLiquid : p.x[c] * (1 - inLiquid);
            p.y[c] = c == w ? inVapour : p.y[c] * (1 - inVapour);
        }
        return true;
    }

    /// Interpolates between two neighbouring states: a pure component changes from liquid to vapour between them.
    static Phases blend(const Phases& low, const Phases& high, double share) {
        Phases p = low;
        const auto mix = [share](double a, double b) { return (1 - share) * a + share * b; };
        p.T = mix(low.T, high.T);
        p.vapour = mix(low.vapour, high.vapour);
        p.hydrocarbon = mix(low.hydrocarbon, high.hydrocarbon);
        p.freeWater = mix(low.freeWater, high.freeWater);
        for (std::size_t c = 0; c < p.x.size(); ++c) {
            // Compositions are weighted with the moles of the phase, so a state without the phase
            // contributes nothing. If the blend lacks the phase too, the composition of low stays.
            if (p.hydrocarbon > 0)
                p.x[c] = mix(low.hydrocarbon * low.x[c], high.hydrocarbon * high.x[c]) / p.hydrocarbon;
            if (p.vapour > 0) p.y[c] = mix(low.vapour * low.y[c], high.vapour * high.y[c]) / p.vapour;
        }
        return p;
    }

    // Held by reference, so the model must outlive the Flash.
    const PropertyModel& model_;
    std::vector<double> z_;
    double P_;
    int water_ = -1;
    bool onlyWater_ = false, freeWater_ = false, valid_ = false;
};

// The result keeps converged = false, and x and y get one entry per component so that they can
// still be indexed.
FlashResult nothingToFlash(const PropertyModel& model, double T, double P) {
    FlashResult r;
    r.T = T;
    r.P = P;
    r.x.assign(model.size(), 0);
    r.y = r.x;
    return r;
}

}  // namespace

FlashResult flashTP(const PropertyModel& model, const std::vector<double>& z, double T, double P,
                    FreeWater water) {
    const Flash flash(model, z, P, water);
    if (!flash.valid() || !(T > 0)) return nothingToFlash(model, T, P);
    // A temperature outside the range is moved to its end: 50 K gives the state at 100 K with
    // converged = false.
    return flash.result(flash.at(std::clamp(T, coldest, hottest)), T >= coldest && T <= hottest);
}

FlashResult flashPH(const PropertyModel& model, const std::vector<double>& z, double P, double enthalpy,
                    FreeWater water) {
    const Flash flash(model, z, P, water);
    if (!flash.valid()) return nothingToFlash(model, referenceTemperature, P);
    return flash.search([&](const Phases& p) { return flash.enthalpy(p); }, enthalpy);
}

FlashResult flashPS(const PropertyModel& model, const std::vector<double>& z, double P, double entropy,
                    FreeWater water) {
    const Flash flash(model, z, P, water);
    if (!flash.valid()) return nothingToFlash(model, referenceTemperature, P);
    return flash.search([&](const Phases& p) { return flash.entropy(p); }, entropy);
}

FlashResult flashPV(const PropertyModel& model, const std::vector<double>& z, double P, double vapourFraction,
                    FreeWater water) {
    const Flash flash(model, z, P, water);
    if (!flash.valid()) return nothingToFlash(model, referenceTemperature, P);
    return flash.search([](const Phases& p) { return p.vapour; }, vapourFraction);
}

// Mixing is ideal, so no heat of mixing is added. x needs an entry for each component of the model
// and isn't normalised here.
double liquidEnthalpy(const PropertyModel& model, const std::vector<double>& x, double T) {
    double h = 0;
    for (int c = 0; c < model.size(); ++c) h += x[c] * model.liquidEnthalpy(c, T);
    return h;
}

double vapourEnthalpy(const PropertyModel& model, const std::vector<double>& y, double T) {
    double h = 0;
    for (int c = 0; c < model.size(); ++c) h += y[c] * model.vapourEnthalpy(c, T);
    return h;
}

}  // namespace devhost
