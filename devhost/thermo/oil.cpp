/*
 * Finds a laboratory property by name and calculates it in two stages, together with its slopes to
 * the amounts of the components. A Sample first derives a source quantity, such as a point of the
 * boiling curve, and the gravity from the amounts, both with analytic slopes. The formula from the
 * table then turns these two into the property. It runs once differentiated by the source and once
 * by the gravity, and the chain rule joins the results.
 */
#include "devhost/thermo/oil.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace devhost {
namespace {

constexpr double spread = 12;  // K: about half of a component boils within this distance of its boiling point
constexpr double reidTemperature = 310.93;  // K

/// The quantity from which a property is calculated, in addition to the specific gravity.
enum Source { VolumeCurve, MassCurve, MiddlePoint, TenPercentPoint, VapourPressure, MolarMass, Gravity };

// The function takes duals, so the same expression gives the value and the slope. The percentage
// is a plain number: no slope with respect to it is calculated.
struct Formula {
    std::string_view name;
    Source source;
    Dual (*value)(Dual source, Dual gravity, double percent);
};

Dual itself(Dual source, Dual, double) {
    return source;
}
/// Distillation in a flask separates less sharply than in a column, so its curve is flatter.
Dual d86(Dual point, Dual, double percent) {
    // The curve turns about its 50 % point. A 10 % point of 373.6 K becomes 385.6 K, and a 90 %
    // point falls by 12 K.
    return point + 0.3 * (50 - percent);
}
Dual d1160(Dual point, Dual, double percent) {
    return point + 0.1 * (50 - percent);
}
/// Returns the boiling point at a pressure of 10 mm of mercury.
Dual vacuum(Dual point, Dual, double) {
    return 0.75 * point;
}

// Lambdas without captures convert to the function pointers of Formula. Dual has exp and log but
// no root, so a cube root is written as exp(log(...) / 3).
constexpr Formula formulas[] = {
    {"TBPT", VolumeCurve, itself},
    {"D86T", VolumeCurve, d86},
    {"D1160T", VolumeCurve, d1160},
    {"VACT", VolumeCurve, vacuum},
    {"D2887T", MassCurve, itself},
    {"TBPTWT", MassCurve, itself},
    {"D86TWT", MassCurve, d86},
    {"D1160TWT", MassCurve, d1160},
    {"VACTWT", MassCurve, vacuum},
    {"FLPT-API", TenPercentPoint, [](Dual point, Dual, double) { return 0.7 * point + 10; }},
    {"PRPT-API", MiddlePoint, [](Dual point, Dual, double) { return 0.47 * point; }},
    {"WAT", MiddlePoint, [](Dual point, Dual gravity, double) { return exp(log(1.8 * point) / 3) / gravity; }},
    {"REFINDEX", Gravity, [](Dual, Dual gravity, double) { return 1 + 0.56 * gravity; }},
    {"RHOLSTD", Gravity, [](Dual, Dual gravity, double) { return waterDensity * gravity; }},
    {"REIDVP", VapourPressure, itself},
    {"RVP-ASTM", VapourPressure, [](Dual pressure, Dual, double) { return 0.95 * pressure; }},
    {"MWMX", MolarMass, itself},
};

// Keeps references to the model and the amounts, so both must outlive it. The amounts need an
// entry for each component, including water, although the sums leave water out.
class Sample {
  public:
    Sample(const PropertyModel& model, const std::vector<double>& amounts) : model_(model), amounts_(amounts) {}

    /// Whether there is any oil.
    explicit operator bool() const {
        // oilProperty tests this before it calls of() or gravity(), since their divisions need a
        // sample that isn't empty.
        return sum([this](int c) { return volume(c); }) > 0;
    }

    OilProperty gravity() const {
        return ratio([this](int c) { return mass(c) / waterDensity; }, [this](int c) { return volume(c); });
    }

    OilProperty of(Source source, double percent) const {
        const auto byVolume = [this](int c) { return volume(c); };
        const auto byMass = [this](int c) { return mass(c); };
        const auto byMoles = [](int) { return 1.0; };
        switch (source) {
            case VolumeCurve:
                return point(byVolume, percent);
            case MassCurve:
                return point(byMass, percent);
            case MiddlePoint:
                return point(byVolume, 50);
            case TenPercentPoint:
                return point(byVolume, 10);
            case VapourPressure:
                return ratio([this](int c) { return model_.vapourPressure(c, reidTemperature); }, byMoles);
            case MolarMass:
                return ratio(byMass, byMoles);
            default:
                return gravity();
        }
    }

  private:
    double mass(int c) const { return model_[c].molarMass; }
    double volume(int c) const { return model_.liquidVolume(c); }

    template <class PerMole>
    double sum(PerMole perMole) const {
        double total = 0;
        for (int c = 0; c < model_.size(); ++c)
            if (c != model_.water()) total += amounts_[c] * perMole(c);
        return total;
    }

    template <class Slope>
    OilProperty withSlopes(double value, Slope slope) const {
        OilProperty property{value, {}};
        // Water gets the slope 0 but keeps its place, so the slopes stay indexed by component
        // number.
        for (int c = 0; c < model_.size(); ++c) property.slopes.push_back(c == model_.water() ? 0 : slope(c));
        return property;
    }

    template <class Above, class Below>
    OilProperty ratio(Above above, Below below) const {
        const double total = sum(below), value = sum(above) / total;
        // The quotient rule for one more mole of c. One mole each of molar masses 100 and 200 has
        // the mean 150, and the slope to the first amount is (100 - 150) / 2 = -25.
        return withSlopes(value, [&](int c) { return (above(c) - value * below(c)) / total; });
    }

    /// Returns the temperature at which this percentage of the sample has boiled. The ends of the curve are at
    /// infinity, so the points at 0.5 % and 99.5 % count as its initial and final point.
    template <class Weight>
    OilProperty point(Weight weight, double percent) const {
        const double share = std::clamp(percent, 0.5, 99.5) / 100;
        // A logistic curve: half of the component has boiled at its boiling point, and 73 % at 12
        // K above it. A single component thus has its 10 % point 26.4 K below its boiling point.
        const auto boiled = [&](int c, double T) {
            return 1 / (1 + std::exp((model_[c].boilingPoint - T) / spread));
        };
        const auto excess = [&](int c, double T) { return weight(c) * (boiled(c, T) - share); };
        double low = 0, high = noLatentHeat, T = 0.5 * high, rise = 0;
        for (int step = 0; step < 100; ++step) {
            const double miss = sum([&](int c) { return excess(c, T); });
            // The derivative of `miss` with respect to T, for Newton's step and for the slopes at
            // the end.
            rise = sum([&](int c) { return weight(c) * boiled(c, T) * (1 - boiled(c, T)) / spread; });
            (miss < 0 ? low : high) = T;
            // Far from all boiling points `rise` can underflow to 0. The step is then infinite or
            // NaN, fails the comparisons below and is replaced by bisection.
            const double next = T - miss / rise;
            // Stops before T changes, so that `rise` belongs to the T that is returned.
            if (std::abs(next - T) < 1e-11) break;
            T = next > low && next < high ? next : 0.5 * (low + high);
        }
        // `miss` stays 0 when an amount changes, so T moves by the change of `miss` with that
        // amount, divided by `rise`, with the opposite sign.
        return withSlopes(T, [&](int c) { return -excess(c, T) / rise; });
    }

    const PropertyModel& model_;
    const std::vector<double>& amounts_;
};

}  // namespace

std::optional<OilProperty> oilProperty(const PropertyModel& model, std::string_view name, double percent,
                                       const std::vector<double>& amounts) {
    // The name ends at its first space, if it has one, so trailing padding doesn't matter.
    const auto formula = std::ranges::find(formulas, name.substr(0, name.find(' ')), &Formula::name);
    const Sample sample(model, amounts);
    if (formula == std::end(formulas) || !sample) return std::nullopt;

    const OilProperty source = sample.of(formula->source, percent), gravity = sample.gravity();
    // A formula that reads the gravity alone, such as REFINDEX, has bySource.slope = 0. Its
    // gravity is therefore not counted twice, although its source is the gravity too.
    const Dual bySource = formula->value(Dual::variable(source.value), gravity.value, percent);
    const Dual byGravity = formula->value(source.value, Dual::variable(gravity.value), percent);
    OilProperty property{bySource.value, {}};
    for (std::size_t c = 0; c < source.slopes.size(); ++c)
        property.slopes.push_back(bySource.slope * source.slopes[c] + byGravity.slope * gravity.slopes[c]);
    return property;
}

}  // namespace devhost
