// The property model of devhost, for all its flashes, columns and property calls.
//
// The model is ideal and consistent: enthalpy, entropy and vapour pressure of a component follow from the same
// latent heat, which falls linearly to 0 at 1500 K. So K-values rise with temperature up to there, a flash has one
// solution, and different ways to calculate a property agree.
//   liquid    heat capacity linear in temperature, constant volume, ideal mixing
//   vapour    ideal gas
//   water     barely soluble in hydrocarbon, with a constant activity coefficient; water beyond its solubility
//             forms a phase of pure water (flash.h, and the water draws of the column)
// All per kmol in SI units: J/kmol, J/(kmol K), m3/kmol, kg/kmol, K, Pa. Enthalpy and entropy are 0 for the liquid
// at 298.15 K.
#pragma once

#include <cmath>
#include <string>
#include <vector>

#include "devhost/thermo/dual.h"
#include "host/types.h"

namespace devhost {

constexpr double gasConstant = 8314.46;          // J/(kmol K)
constexpr double atmosphere = 101325;            // Pa
constexpr double referenceTemperature = 298.15;  // K
constexpr double noLatentHeat = 1500;            // K, where the latent heat of every component becomes 0
constexpr double waterActivity = 300;            // activity coefficient of water dissolved in hydrocarbon
constexpr double waterDensity = 999;             // kg/m3 at 15 C

struct Component {
    std::string id;               // up to 8 characters; water is "H2O"
    double boilingPoint = 0;      // K at 1 atm
    double gravity = 0;           // liquid density at 15 C relative to water
    double molarMass = 0;         // kg/kmol
    double latentHeat = 0;        // J/kmol at the boiling point
    double heatCapacity = 0;      // of the liquid at 0 K (extrapolated), J/(kmol K)
    double heatCapacityRise = 0;  // of the liquid per K, J/(kmol K2)

    bool isWater() const { return id == "H2O"; }
};

HOST_SYMBOL Component water();
/// Returns a component by its name: methane to pentanes and the common gases (C1 C2 C3 IC4 NC4 IC5 NC5 N2 CO2
/// H2S). Any other name prints this list and ends the program with exit status 1, since the examples don't catch
/// exceptions while they fill in a data sheet.
HOST_SYMBOL Component lightEnd(const std::string& id);
HOST_SYMBOL Component petroleumFraction(std::string id, double boilingPoint, double gravity);

/// The components of a flowsheet, numbered from 0, and their properties.
class HOST_SYMBOL PropertyModel {
  public:
    PropertyModel() = default;
    explicit PropertyModel(std::vector<Component> components);

    int size() const { return static_cast<int>(components_.size()); }
    const Component& operator[](int c) const { return components_[c]; }
    /// Returns the number of the component water, or -1 without water.
    int water() const { return water_; }

    template <class S>
    S latentHeat(int c, S T) const {
        return fading(c) * (noLatentHeat - T);
    }

    /// Returns the vapour pressure of the pure component.
    template <class S>
    S vapourPressure(int c, S T) const {
        using std::exp;
        return atmosphere * exp(logReducedPressure(c, T));
    }

    /// Returns the mole fraction in the vapour divided by the mole fraction in the liquid. Water counts as
    /// dissolved in hydrocarbon.
    template <class S>
    S kValue(int c, S T, double P) const {
        return vapourPressure(c, T) * ((c == water_ ? waterActivity : 1.0) / P);
    }

    template <class S>
    S liquidHeatCapacity(int c, S T) const {
        return (*this)[c].heatCapacity + (*this)[c].heatCapacityRise * T;
    }
    template <class S>
    S vapourHeatCapacity(int c, S T) const {
        return liquidHeatCapacity(c, T) - fading(c);
    }

    template <class S>
    S liquidEnthalpy(int c, S T) const {
        const Component& k = (*this)[c];
        return (T - referenceTemperature) *
               (k.heatCapacity + 0.5 * k.heatCapacityRise * (T + referenceTemperature));
    }
    template <class S>
    S vapourEnthalpy(int c, S T) const {
        return liquidEnthalpy(c, T) + latentHeat(c, T);
    }

    /// Returns the entropy of the pure component. flash.h adds the entropy of mixing, -R ln x.
    template <class S>
    S liquidEntropy(int c, S T) const {
        using std::log;
        const Component& k = (*this)[c];
        return k.heatCapacity * log(T / referenceTemperature) + k.heatCapacityRise * (T - referenceTemperature);
    }
    template <class S>
    S vapourEntropy(int c, S T, double P) const {
        return liquidEntropy(c, T) + latentHeat(c, T) / T +
               gasConstant * (logReducedPressure(c, T) - std::log(P / atmosphere));
    }

    double liquidVolume(int c) const { return (*this)[c].molarMass / (waterDensity * (*this)[c].gravity); }
    template <class S>
    S vapourVolume(S T, double P) const {
        return T * (gasConstant / P);
    }

  private:
    /// Returns the decrease of latent heat per K, which is also the difference between the heat capacities of
    /// liquid and vapour.
    double fading(int c) const { return (*this)[c].latentHeat / (noLatentHeat - (*this)[c].boilingPoint); }

    /// Returns ln(vapour pressure in atm): the integral of latent heat / (R T2) from the boiling point
    /// (Clausius-Clapeyron).
    template <class S>
    S logReducedPressure(int c, S T) const {
        using std::log;
        const double boiling = (*this)[c].boilingPoint;
        return (fading(c) / gasConstant) * (noLatentHeat * (1 / boiling - 1.0 / T) - log(T / boiling));
    }

    std::vector<Component> components_;
    int water_ = -1;
};

}  // namespace devhost
