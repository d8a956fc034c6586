// The property model and its flashes. Different calculations of one state must agree, from cold light ends to hot
// residue.
#include <gtest/gtest.h>

#include "devhost/thermo/flash.h"

using namespace devhost;

namespace {

// Checks that the property model agrees with itself and that flashes undo each other, over eight
// components from water to residue. The first test compares vapour pressure, latent heat and
// entropies. The others flash the mixtures at given temperature, enthalpy, entropy or vapour
// fraction and compare the results. The amounts of a mixture follow the order of this list, and
// the checks on free water rely on water being component 0.
PropertyModel crude() {
    return PropertyModel({water(), lightEnd("C1"), lightEnd("C3"), lightEnd("NC5"),
                          petroleumFraction("NAPHTHA", 390, 0.74), petroleumFraction("KERO", 480, 0.80),
                          petroleumFraction("GASOIL", 600, 0.87), petroleumFraction("RESIDUE", 850, 1.0)});
}

// The entries of z are mole fractions that add up to 1, and P is in Pa.
struct Mixture {
    const char* name;
    std::vector<double> z;
    double P;
};
const Mixture mixtures[] = {
    {"crude with water", {0.05, 0.02, 0.03, 0.1, 0.25, 0.2, 0.2, 0.15}, 2e5},
    {"overhead: mostly water", {0.6, 0.01, 0.05, 0.14, 0.2, 0, 0, 0}, 1.5e5},
    {"steam", {1, 0, 0, 0, 0, 0, 0, 0}, 4e5},
    {"residue", {0, 0, 0, 0, 0, 0, 0, 1}, 1e5},
    {"gas and residue", {0, 0.5, 0, 0, 0, 0, 0, 0.5}, 1e5},
};

}  // namespace

TEST(Thermo, LatentHeatIsTheSlopeOfTheVapourPressure) {
    const PropertyModel m = crude();
    for (int c = 0; c < m.size(); ++c)
        for (const double T : {230.0, 400.0, 850.0}) {
            const auto p = m.vapourPressure(c, Dual::variable(T));
            // The Clausius-Clapeyron equation for an ideal vapour: the latent heat is R T² times
            // the slope of ln p, which is p.slope / p.value.
            EXPECT_NEAR(gasConstant * T * T * p.slope / p.value, m.latentHeat(c, T), 1e-6 * m.latentHeat(c, T));
            // At its own vapour pressure, a component boils in equilibrium, so the entropies
            // differ by the latent heat over T.
            EXPECT_NEAR(m.vapourEntropy(c, T, p.value), m.liquidEntropy(c, T) + m.latentHeat(c, T) / T, 1e-3);
        }
}

TEST(Flash, PressureAndEnthalpyGiveTheTemperatureBack) {
    const PropertyModel m = crude();
    for (const Mixture& mix : mixtures)
        for (double T = 223; T < 880; T += 13) {
            SCOPED_TRACE(mix.name + std::string(" at ") + std::to_string(T));
            const FlashResult there = flashTP(m, mix.z, T, mix.P);
            // The enthalpy found at T goes back in as the input, so T must come out again. The
            // entropy below is used likewise.
            const FlashResult back = flashPH(m, mix.z, mix.P, there.enthalpy);
            ASSERT_TRUE(there.converged && back.converged);
            EXPECT_NEAR(back.T, T, 1e-6);
            EXPECT_NEAR(back.vapourFraction, there.vapourFraction, 1e-7);
            EXPECT_NEAR(flashPS(m, mix.z, mix.P, there.entropy).T, T, 1e-6);
            // The first factor is the whole liquid and the second the hydrocarbon's share of it.
            // Vapour, hydrocarbon and free water must add up to the feed for each component.
            const double hydrocarbon = (1 - there.vapourFraction) * there.hydrocarbonLiquid;
            for (std::size_t c = 0; c < mix.z.size(); ++c)
                EXPECT_NEAR(there.vapourFraction * there.y[c] + hydrocarbon * there.x[c] +
                                (c == 0 ? there.freeWater() : 0),
                            mix.z[c], 1e-12);
        }
}

TEST(Flash, VapourStartsAtTheBubblePointAndLiquidAtTheDewPoint) {
    const PropertyModel m = crude();
    for (const Mixture& mix : mixtures) {
        SCOPED_TRACE(mix.name);
        const FlashResult bubble = bubblePoint(m, mix.z, mix.P), dew = dewPoint(m, mix.z, mix.P);
        ASSERT_TRUE(bubble.converged && dew.converged);
        EXPECT_EQ(bubble.vapourFraction, 0);
        EXPECT_EQ(dew.vapourFraction, 1);
        // A hundredth of a kelvin to either side separates no vapour from some, and below likewise
        // some liquid from none.
        EXPECT_EQ(flashTP(m, mix.z, bubble.T - 0.01, mix.P).vapourFraction, 0);
        EXPECT_GT(flashTP(m, mix.z, bubble.T + 0.01, mix.P).vapourFraction, 0);
        EXPECT_EQ(flashTP(m, mix.z, dew.T + 0.01, mix.P).vapourFraction, 1);
        EXPECT_LT(flashTP(m, mix.z, dew.T - 0.01, mix.P).vapourFraction, 1);
        EXPECT_NEAR(flashPV(m, mix.z, mix.P, 0.3).vapourFraction, 0.3, 1e-9);
    }
}

TEST(Flash, ColdOverheadDropsItsWater) {
    const PropertyModel m = crude();
    const FlashResult drum = flashTP(m, mixtures[1].z, 313, 1.5e5);
    // Of the 0.6 mol of water per mol of feed, more than 0.5 settles as a separate liquid.
    EXPECT_GT(drum.freeWater(), 0.5);
    // Beside free water, the dissolved water has the activity 1, so its fraction is 1 /
    // waterActivity.
    EXPECT_NEAR(drum.x[0], 1 / waterActivity, 1e-12);
    EXPECT_EQ(flashTP(m, mixtures[1].z, 400, 1.5e5).freeWater(), 0);
}

TEST(Flash, NothingToFlashIsNotConverged) {
    const PropertyModel m = crude();
    // Amounts of 0, an enthalpy out of reach and a pressure of 0 are reported by the flag, not by
    // an exception.
    EXPECT_FALSE(flashTP(m, std::vector<double>(8, 0.0), 300, 1e5).converged);
    EXPECT_FALSE(flashPH(m, mixtures[0].z, 1e5, 1e15).converged);
    EXPECT_FALSE(flashPV(m, mixtures[0].z, 0, 0.5).converged);
}
