// Constants of the components: a table for water and light ends, correlations for petroleum fractions.
#include "devhost/thermo/model.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace devhost {

namespace {

/// Entropy of vaporisation at the boiling point grows a little with the boiling point itself.
double latentHeatAtBoilingPoint(double boilingPoint) {
    return boilingPoint * (36610 + gasConstant * std::log(boilingPoint));
}

/// Heat capacity of liquid hydrocarbons, kJ/(kg K) = (0.759 + 0.00339 T) / sqrt(gravity).
void addHydrocarbonHeat(Component& c) {
    c.latentHeat = latentHeatAtBoilingPoint(c.boilingPoint);
    c.heatCapacity = 759 * c.molarMass / std::sqrt(c.gravity);
    c.heatCapacityRise = 3.39 * c.molarMass / std::sqrt(c.gravity);
}

/// Acentric factor from where the boiling point lies below the critical point.
double acentric(double boilingPoint, double criticalTemperature, double criticalPressure) {
    const double reduced = boilingPoint / criticalTemperature;
    return 3.0 / 7.0 * reduced / (1 - reduced) * std::log10(criticalPressure / atmosphere) - 1;
}

}  // namespace

Component water() {
    Component c{"H2O", 373.15, 1.0, 18.015, 40.66e6, 75300, 0, 647.1, 22.06e6, 0.344};
    return c;
}

Component lightEnd(const std::string& id) {
    static const Component table[] = {
        // id  boiling  gravity  mass              critical temperature, pressure, acentric factor
        {"N2", 77.35, 0.809, 28.014, 0, 0, 0, 126.2, 3.40e6, 0.038},
        {"C1", 111.66, 0.300, 16.043, 0, 0, 0, 190.6, 4.60e6, 0.012},
        {"C2", 184.55, 0.356, 30.070, 0, 0, 0, 305.3, 4.87e6, 0.100},
        {"CO2", 194.70, 0.818, 44.010, 0, 0, 0, 304.2, 7.38e6, 0.224},
        {"H2S", 212.80, 0.801, 34.082, 0, 0, 0, 373.5, 8.96e6, 0.094},
        {"C3", 231.11, 0.507, 44.097, 0, 0, 0, 369.8, 4.25e6, 0.152},
        {"IC4", 261.43, 0.563, 58.123, 0, 0, 0, 407.8, 3.64e6, 0.184},
        {"NC4", 272.65, 0.584, 58.123, 0, 0, 0, 425.1, 3.80e6, 0.200},
        {"IC5", 300.99, 0.625, 72.150, 0, 0, 0, 460.4, 3.38e6, 0.228},
        {"NC5", 309.22, 0.631, 72.150, 0, 0, 0, 469.7, 3.37e6, 0.252},
    };
    const auto found =
        std::find_if(std::begin(table), std::end(table), [&](const Component& c) { return c.id == id; });
    if (found == std::end(table)) throw std::invalid_argument("no light end is called " + id);
    Component c = *found;
    addHydrocarbonHeat(c);
    return c;
}

Component petroleumFraction(std::string id, double boilingPoint, double gravity) {
    const double Tb = boilingPoint, g = gravity;
    Component c;
    c.id = std::move(id);
    c.boilingPoint = Tb;
    c.gravity = g;
    c.molarMass = 42.965 * std::exp(2.097e-4 * Tb - 7.78712 * g + 2.08476e-3 * Tb * g) * std::pow(Tb, 1.26007) *
                  std::pow(g, 4.98308);
    c.criticalTemperature = 189.8 + 450.6 * g + (0.4244 + 0.1174 * g) * Tb + (0.1441 - 1.0069 * g) * 1e5 / Tb;
    c.criticalPressure =
        1e5 * std::exp(5.689 - 0.0566 / g - (0.43639 + 4.1216 / g + 0.21343 / (g * g)) * 1e-3 * Tb +
                       (0.47579 + 1.182 / g + 0.15302 / (g * g)) * 1e-6 * Tb * Tb -
                       (2.4505 + 9.9099 / (g * g)) * 1e-10 * Tb * Tb * Tb);
    c.acentricFactor = acentric(Tb, c.criticalTemperature, c.criticalPressure);
    addHydrocarbonHeat(c);
    return c;
}

PropertyModel::PropertyModel(std::vector<Component> components) : components_(std::move(components)) {
    for (int c = 0; c < size(); ++c)
        if ((*this)[c].isWater()) water_ = c;
}

}  // namespace devhost
