// Constants of the components: fixed values for water, a table and correlations for light ends, correlations for
// petroleum fractions.
#include "devhost/thermo/model.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <iterator>

namespace devhost {

namespace {

/// Sets the latent heat and the heat capacity of a hydrocarbon. Its entropy of vaporisation grows a little with
/// the boiling point; the heat capacity of the liquid is (0.759 + 0.00339 T) / sqrt(gravity) kJ/(kg K).
void addHydrocarbonHeat(Component& c) {
    c.latentHeat = c.boilingPoint * (36610 + gasConstant * std::log(c.boilingPoint));
    c.heatCapacity = 759 * c.molarMass / std::sqrt(c.gravity);
    c.heatCapacityRise = 3.39 * c.molarMass / std::sqrt(c.gravity);
}

}  // namespace

Component water() {
    return {"H2O", 373.15, 1.0, 18.015, 40.66e6, 75300, 0};
}

Component lightEnd(const std::string& id) {
    static const Component table[] = {
        // id, boiling point, gravity, molar mass
        {"N2", 77.35, 0.809, 28.014},   {"C1", 111.66, 0.300, 16.043},  {"C2", 184.55, 0.356, 30.070},
        {"CO2", 194.70, 0.818, 44.010}, {"H2S", 212.80, 0.801, 34.082}, {"C3", 231.11, 0.507, 44.097},
        {"IC4", 261.43, 0.563, 58.123}, {"NC4", 272.65, 0.584, 58.123}, {"IC5", 300.99, 0.625, 72.150},
        {"NC5", 309.22, 0.631, 72.150},
    };
    const auto found = std::ranges::find_if(table, [&](const Component& c) { return c.id == id; });
    if (found == std::end(table)) {
        std::string known;
        for (const Component& c : table) known += " " + c.id;
        std::fprintf(stderr, "unknown light end %s; the light ends are%s\n", id.c_str(), known.c_str());
        std::exit(1);
    }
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
    addHydrocarbonHeat(c);
    return c;
}

PropertyModel::PropertyModel(std::vector<Component> components) : components_(std::move(components)) {
    for (int c = 0; c < size(); ++c)
        if ((*this)[c].isWater()) water_ = c;
}

}  // namespace devhost
