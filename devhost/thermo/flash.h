// Phase equilibrium of a stream: the flashes of devhost.
//
// If the temperature isn't given, a flash finds it by bisection between 100 K and 1400 K, in a function that never
// falls, so the search always ends. A pure component such as steam boils at one temperature. Its phases are then
// split to give the required enthalpy or vapour fraction.
#pragma once

#include <vector>

#include "devhost/thermo/model.h"

namespace devhost {

constexpr double coldest = 100, hottest = 1400;  // K

struct FlashResult {
    double T = 0, P = 0;           // K, Pa
    double vapourFraction = 0;     // mole vapour per mole of the stream
    double hydrocarbonLiquid = 1;  // share of the liquid (in moles) that is not free water
    std::vector<double> x, y;      // mole fractions of the hydrocarbon liquid and of the vapour; an absent
                                   // phase has the composition with which it would form
    double enthalpy = 0;           // J/kmol of the whole stream
    double entropy = 0;            // J/(kmol K)
    double volume = 0;             // m3/kmol
    bool converged = false;        // false: no such state between 100 K and 1400 K, or invalid input

    double freeWater() const { return (1 - vapourFraction) * (1 - hydrocarbonLiquid); }  // per mole of the stream
};

/// Whether water beyond its solubility in the hydrocarbon liquid forms a separate liquid.
enum class FreeWater { No, Yes };

/// Flashes a mixture. The amounts z don't have to add up to 1. Negative amounts count as 0.
HOST_SYMBOL FlashResult flashTP(const PropertyModel&, const std::vector<double>& z, double T, double P,
                                FreeWater = FreeWater::Yes);
HOST_SYMBOL FlashResult flashPH(const PropertyModel&, const std::vector<double>& z, double P, double enthalpy,
                                FreeWater = FreeWater::Yes);
HOST_SYMBOL FlashResult flashPV(const PropertyModel&, const std::vector<double>& z, double P,
                                double vapourFraction, FreeWater = FreeWater::Yes);
HOST_SYMBOL FlashResult flashPS(const PropertyModel&, const std::vector<double>& z, double P, double entropy,
                                FreeWater = FreeWater::Yes);
inline FlashResult bubblePoint(const PropertyModel& m, const std::vector<double>& z, double P,
                               FreeWater w = FreeWater::Yes) {
    return flashPV(m, z, P, 0, w);
}
inline FlashResult dewPoint(const PropertyModel& m, const std::vector<double>& z, double P,
                            FreeWater w = FreeWater::Yes) {
    return flashPV(m, z, P, 1, w);
}

/// Returns the molar enthalpy of one phase with this composition (mole fractions).
HOST_SYMBOL double liquidEnthalpy(const PropertyModel&, const std::vector<double>& x, double T);
HOST_SYMBOL double vapourEnthalpy(const PropertyModel&, const std::vector<double>& y, double T);

}  // namespace devhost
