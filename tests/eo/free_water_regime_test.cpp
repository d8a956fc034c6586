// The phases that are found on a stage with a water draw.
#include "eo/residuals/free_water_regime.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>

namespace tower {
namespace {

/// A light hydrocarbon, water and a heavy hydrocarbon. `volatility` scales the K-values of both hydrocarbons.
struct Case {
    const char* what;
    Real water, saturation, volatility, vapourFraction;
    FreeWaterRegime::Vapour vapour;
    bool freeWater;
    // NAN marks a case without a hand calculation; the result must still be finite.
    Real predictedWater = NAN;  // if it can be calculated by hand
    void (*change)(FreeWaterStage&) = [](FreeWaterStage&) {};
};

using enum FreeWaterRegime::Vapour;
const Case cases[] = {
    {"three phases", 0.4, 0.2, 1, 0.3, Partial, true},
    {"too little water to condense", 0.02, 0.5, 1, 0.4, Partial, false},
    {"subcooled: all water is free", 0.4, 0.05, 0.1, -0.2, Absent, true, 0.4},
    {"subcooled, and some dissolves", 0.4, 0.05, 0.1, -0.2, Absent, true, (0.4 - 0.01) / (1 - 0.01),
     [](FreeWaterStage& s) { s.waterDissolves = true; }},
    {"subcooled, and all dissolves", 0.004, 0.05, 0.1, -0.2, Absent, false, (0.004 - 0.01) / (1 - 0.01),
     [](FreeWaterStage& s) { s.waterDissolves = true; }},
    {"cold, but the present vapour fraction is positive", 0.4, 0.05, 0.1, 0.1, Partial, true},
    {"a negative vapour fraction that the step takes back", 0.4, 0.2, 1, -0.01, Partial, true},
    {"cold, with a gas that never condenses", 0.4, 0.05, 0.1, -0.2, Partial, true, NAN,
     [](FreeWaterStage& s) { s.firstInLiquid = 2; }},
    {"the oil has boiled off above free water", 0.4, 0.2, 20, 0.9, AllButWater, true, 1 - 0.6 / 0.8},
    {"superheated", 0.1, 0.5, 20, 1.2, All, false, 0},
    {"hot, with a residue that never boils", 0.4, 0.2, 20, 0.9, Partial, true, NAN,
     [](FreeWaterStage& s) { s.lastInVapour = 2; }},
    {"an efficiency leaves less water in the vapour", 0.4, 0.2, 40, 0.9, AllButWater, true, 1 - 0.6 / 0.9,
     [](FreeWaterStage& s) {
         // The vapour holds only 0.5 * 0.2 = 0.1 water, so the hydrocarbons make up 0.9 of it.
         s.efficiency = [](Int) { return FreeWaterStage::Efficiency{EfficiencyCode::Vaporization, 0.5}; };
     }},
    {"a Murphree efficiency counts from the entering vapour", 0.4, 0.2, 40, 0.9, AllButWater, true, 1 - 0.6 / 0.75,
     [](FreeWaterStage& s) {
         // Halfway from the entering 0.3 to the saturated 0.2 is 0.25, so the hydrocarbons make up
         // 0.75 of the vapour.
         s.efficiency = [](Int) { return FreeWaterStage::Efficiency{EfficiencyCode::Murphree, 0.5, 0.3}; };
     }},
    {"nothing but boiling water", 1, 1, 1, 0.5, Partial, true, 0.5},
};

TEST(FreeWaterRegime, FollowsTheStateOfTheStage) {
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // The hydrocarbons share the rest equally: 0.4 water leaves 0.3 for each.
        const std::array<Real, 3> overall{(1 - c.water) / 2, c.water, (1 - c.water) / 2};
        // The vapour fugacities are 1, so the liquid ones act as K-values: 2 and 0.4 for the
        // hydrocarbons at volatility 1.
        const std::array<Real, 3> liquid{2 * c.volatility, 100 * c.saturation, 0.4 * c.volatility}, ideal{1, 1, 1};
        // The stage is given pointers to the arrays above, which must stay alive until EQXTWX has
        // returned.
        FreeWaterStage stage{.components = 3,
                             .firstInLiquid = 1,
                             .lastInVapour = 3,
                             .water = 2,
                             .overall = {overall.data(), 3},
                             .liquidFugacity = {liquid.data(), 3},
                             .vapourFugacity = {ideal.data(), 3},
                             .saturation = c.saturation,
                             .waterDissolves = false,
                             .vapourFraction = c.vapourFraction,
                             .efficiency = [](Int) { return FreeWaterStage::Efficiency{}; }};
        // Comes after the common values, so that a case can override them.
        c.change(stage);
        const FreeWaterRegime regime = EQXTWX(stage);
        EXPECT_EQ(regime.vapour, c.vapour);
        EXPECT_EQ(regime.freeWater, c.freeWater);
        EXPECT_TRUE(std::isfinite(regime.predictedWater));
        if (std::isnan(c.predictedWater)) continue;
        EXPECT_NEAR(regime.predictedWater, c.predictedWater, 1e-12);
    }
}

}  // namespace
}  // namespace tower
