// Molar properties of the tower's liquids and vapours, from the host's property routines.
//
// A step only passes temperature, pressure and composition; the long argument lists are hidden here. A
// PropertyCalls object must exist during these calls.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "block/column_block.h"
#include "block/design_specs.h"
#include "host/hdb.h"

namespace tower {

/// The host's bracket around property and flash calls, open as long as the object exists.
class PropertyCalls {
  public:
    PropertyCalls() { HDB_PPENT(); }
    PropertyCalls(const PropertyCalls&) = delete;
    PropertyCalls& operator=(const PropertyCalls&) = delete;
    ~PropertyCalls() { HDB_PPEXT(); }
};

/// Mole fractions in the order of a component list.
using Fractions = std::vector<Real>;

/// Returns the composition of a stage, from one of the block's stage-by-component profiles.
Fractions fractionsOn(const ColumnBlock& tower, RealList profile, Int stage);

/// Returns the property option set for free water, derived from the option set of a stage. Results and report use
/// the top stage.
std::array<Int, 6> freeWaterOptions(const BlockInput& tower, Int stage = 1);

/// Returns the amount of a mole of free water on a basis. The column must have water.
Real waterPerMole(Basis basis);

/// Returns the molar density; missing if the host has found no volume.
inline Real molarDensity(Real molarVolume) {
    return molarVolume != 0 ? 1 / molarVolume : missingReal();
}

/// Molar values.
struct PhaseState {
    Real enthalpy;
    Real entropy;
    Real volume;
};

/// The fugacity coefficients of a phase, and its enthalpy from the same call of the host.
struct Fugacities {
    Fractions coefficients;
    Real enthalpy;  // molar
};

/// Components with their property options, for example the options of a stage.
class Phases {
  public:
    Phases(Int components, const Int* list, const Int* options)
        : components_(components), list_(list), options_{options[0], options[1], options[2],
                                                         options[3], options[4], options[5]} {}

    /// Returns the column's components on a stage.
    static Phases ofStage(const ColumnBlock& tower, Int stage);
    /// Returns free water, whose only fraction is 1.
    static Phases ofWater(const ColumnBlock& tower, Int stage = 1);

    Real liquidEnthalpy(Real temperature, Real pressure, const Fractions&) const;
    Real vapourEnthalpy(Real temperature, Real pressure, const Fractions&) const;
    PhaseState liquid(Real temperature, Real pressure, const Fractions&) const;
    PhaseState vapour(Real temperature, Real pressure, const Fractions&) const;
    /// Returns properties of a liquid that is next to a vapour. liquidWithEntropy doesn't calculate the volume.
    PhaseState liquidWithEntropy(Real temperature, Real pressure, const Fractions& x, const Fractions& y) const;
    Fugacities liquidFugacities(Real temperature, Real pressure, std::span<const Real> x,
                                std::span<const Real> y) const;
    Fugacities vapourFugacities(Real temperature, Real pressure, const Fractions&) const;
    Fractions kValues(Real temperature, Real pressure, const Fractions& x, const Fractions& y) const;
    Real liquidVolume(Real temperature, Real pressure, std::span<const Real>) const;
    Real vapourVolume(Real temperature, Real pressure, const Fractions&) const;
    Real molarMass(const Fractions&) const;
    /// Returns the standard liquid volume of a mole.
    Real standardVolume(const Fractions&) const;

  private:
    /// Properties in addition to the enthalpy.
    struct Requests {
        bool fugacity = false, entropy = false, volume = false;
    };
    struct Answer {
        Fractions fugacity;
        PhaseState state;
    };
    /// Calculates the properties of a liquid if `vapourBeside` is set, otherwise of a vapour.
    Answer calculate(Real temperature, Real pressure, std::span<const Real>, const Real* vapourBeside,
                     Requests) const;

    Int components_;
    const Int* list_;
    std::array<Int, 6> options_;
};

}  // namespace tower
