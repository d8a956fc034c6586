// The stage results that a report pass adds to the stored solution: feeds and products by stage, flows on three
// bases, enthalpies, K-values. The report calculates (report/profiles/) and prints them; the summary records
// contain them too.
//
// The same type is used for the whole tower, for a section and for the stages in a table: select() copies some
// stages, and the copy may be scaled or changed.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "block/design_specs.h"
#include "host/list.h"
#include "host/physical_types.h"

namespace tower {

/// One value for each stage, or one for each column component of each stage. Stages and components count from 1.
class Profile {
  public:
    Profile() = default;
    Profile(Int stages, Real value, Int components = 1)
        : width_(components), values_(stages * components, value) {}

    Real& operator[](Int stage) { return (*this)(stage, 1); }
    Real operator[](Int stage) const { return (*this)(stage, 1); }
    Real& operator()(Int stage, Int component) { return values_.at(place(stage, component)); }
    Real operator()(Int stage, Int component) const { return values_.at(place(stage, component)); }

    /// Returns the values from this stage on. All components of a stage are consecutive.
    Real* from(Int stage) { return values_.data() + place(stage, 1); }
    const Real* from(Int stage) const { return values_.data() + place(stage, 1); }
    std::vector<Real> of(Int stage) const { return {from(stage), from(stage + 1)}; }
    std::span<Real> all() { return values_; }
    std::span<const Real> all() const { return values_; }

    Profile select(std::span<const Int> stages) const;

  private:
    std::size_t place(Int stage, Int component) const { return (stage - 1) * width_ + component - 1; }

    Int width_ = 1;
    std::vector<Real> values_;
};

/// Liquid and Vapour leave the stage, including its draws. Feeds and products include pumparounds, but not the
/// connections of strippers and furnace. MixedFeed is for feeds without a flash. FirstLiquid and FreeWater are the
/// parts of the liquid if stages have free water.
enum class FlowKind {
    Liquid,
    Vapour,
    LiquidFeed,
    VapourFeed,
    LiquidProduct,
    VapourProduct,
    MixedFeed,
    FirstLiquid,
    FreeWater
};
constexpr std::size_t flowKinds = 9;

/// The three bases in the order in which they are reported.
struct FlowBasis {
    Basis basis;
    Int type;  // physical
};
inline constexpr FlowBasis flowBases[] = {{Basis::Mole, PhysicalType::MoleFlow},
                                          {Basis::Mass, PhysicalType::MassFlow},
                                          {Basis::Volume, PhysicalType::VolumeFlow}};

constexpr Int flowType(Int basis) {
    for (const FlowBasis& on : flowBases)
        if (on.basis == basis) return on.type;
    return PhysicalType::None;
}

/// Details of one phase, in internal units; missing unless the host requests them (phaseDetailsWanted).
struct PhaseDetails {
    Profile molarDensity, molarMass;
};

/// Values are in report units and without the report factor, unless stated otherwise, and missing if they don't
/// apply.
struct StageProfiles {
    StageProfiles(Int stages, Int components);

    Profile& flow(Basis basis, FlowKind kind) { return flows_[basis - 1][static_cast<std::size_t>(kind)]; }
    const Profile& flow(Basis basis, FlowKind kind) const {
        return flows_[basis - 1][static_cast<std::size_t>(kind)];
    }

    /// Copies the stages with these numbers. The copy numbers them from 1.
    StageProfiles select(std::span<const Int> chosen) const;

    Int stages;
    Profile temperature, pressure, duty;
    Profile liquidTemperature, vapourTemperature;  // only in a tower with thermal efficiencies
    Profile liquidEnthalpy, vapourEnthalpy, firstLiquidEnthalpy, waterEnthalpy;  // molar

    // Values by component. With free water on the stages, kValues are for vapour over first liquid, and the two
    // other K-values are missing except for water.
    Profile liquid, vapour, firstLiquid;
    Profile equilibrium;  // composition of the phase that a thermal efficiency acts on
    Profile kValues, kVapourOverWater, kWaterOverLiquid;
    Profile efficiencies;

    PhaseDetails liquidDetails, vapourDetails, firstLiquidDetails;
    Profile waterMolarDensity;  // in internal units, too
    // The equilibrium state that a thermal efficiency refers to. Its enthalpies are in internal units, too.
    PhaseDetails equilibriumLiquidDetails, equilibriumVapourDetails;
    Profile equilibriumLiquidEnthalpy, equilibriumVapourEnthalpy;

  private:
    /// Returns all profiles with a value for each component, or all with a value for each stage.
    std::vector<Profile*> byComponent();
    std::vector<Profile*> byStage();

    std::array<std::array<Profile, flowKinds>, 3> flows_;
};

/// The kind of efficiencies that a tower has.
namespace EfficiencyShown {
enum : Int { None, Murphree, Vaporization };
}

/// All stages of the tower, and other results of the report pass.
struct TowerProfiles {
    StageProfiles stages;  // by global stage
    Int efficiencyKind = EfficiencyShown::None;
    /// Free water at the top stage's (subcooled) temperature, in internal units; see phaseDetailsWanted.
    Real topWaterEnthalpy, topWaterMolarDensity;
    /// For each material feed, from element 0: its section and global stage, or 0 if it has none.
    std::vector<Int> feedSection = {}, feedStage = {};
};

/// One section as the summary records show it.
struct SectionProfiles {
    const TowerProfiles& whole;
    Int section;  // 1 the main column, then the strippers, then the furnace
    Int first;    // its top stage's global number
    bool thermalEfficiencies;
    /// From the section's top stage on. With a subcooling duty, this stage shows the subcooled liquid: its
    /// temperature and enthalpy, no vapour enthalpy, and both duties together.
    StageProfiles stages;
};

/// The actual flows, with the ideal minimum and with the maximum for trays or packing.
struct HydraulicAnalysis {
    /// From the section's top stage on, in internal units.
    struct Limits {
        const Real *minimum, *actual, *maximum;
        bool actualConverted = false;  // `actual` is in report units already
    };
    Int section, stages;
    std::array<Limits, 3> vapourTo, liquidFrom;  // in the order of flowBases
    bool withVolumes;
    bool minimumKnown, vapourMaximumKnown, liquidMaximumKnown;
};

}  // namespace tower
