// What a report pass knows about the stages beyond the stored solution: feeds and products by stage, flows on
// three bases, enthalpies, K-values. The report finds it (report/profiles/) and prints it, the summary records
// pass it on.
//
// One type serves the whole tower, one section and the stages that a table shows: select() makes a copy of some
// stages, which its owner may scale or change.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "block/design_specs.h"
#include "host/list.h"
#include "host/physical_types.h"

namespace tower {

/// One value for each stage, or one for each column component of each stage. Both count from 1.
class Profile {
  public:
    Profile() = default;
    Profile(Int stages, Real value, Int components = 1)
        : width_(components), values_(static_cast<std::size_t>(stages * components), value) {}

    Real& operator[](Int stage) { return (*this)(stage, 1); }
    Real operator[](Int stage) const { return (*this)(stage, 1); }
    Real& operator()(Int stage, Int component) { return values_.at(place(stage, component)); }
    Real operator()(Int stage, Int component) const { return values_.at(place(stage, component)); }

    /// The values from this stage on, the component running fastest.
    Real* from(Int stage) { return values_.data() + place(stage, 1); }
    const Real* from(Int stage) const { return values_.data() + place(stage, 1); }
    std::vector<Real> of(Int stage) const { return {from(stage), from(stage + 1)}; }
    std::span<Real> all() { return values_; }
    std::span<const Real> all() const { return values_; }

    Profile select(std::span<const Int> stages) const;

  private:
    std::size_t place(Int stage, Int component) const {
        return static_cast<std::size_t>((stage - 1) * width_ + component - 1);
    }

    Int width_ = 1;
    std::vector<Real> values_;
};

/// Liquid and vapour leave the stage, its draws included. Pumparounds count as products and feeds, the streams of
/// strippers and furnace don't. A feed that enters without a flash is mixed. The last two part the liquid where
/// stages carry free water.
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

/// Of one phase, in internal units; missing unless the host asks for them (phaseDetailsWanted).
struct PhaseDetails {
    Profile molarDensity, molarMass;
};

/// In report units and without the report factor, unless said otherwise. What doesn't apply is missing.
struct StageProfiles {
    StageProfiles(Int stages, Int components);

    Profile& flow(Basis basis, FlowKind kind) { return flows_[basis - 1][static_cast<std::size_t>(kind)]; }
    const Profile& flow(Basis basis, FlowKind kind) const {
        return flows_[basis - 1][static_cast<std::size_t>(kind)];
    }

    /// The stages with these numbers, counted anew from 1.
    StageProfiles select(std::span<const Int> chosen) const;

    Int stages;
    Profile temperature, pressure, duty;
    Profile liquidTemperature, vapourTemperature;  // only in a tower with thermal efficiencies
    Profile liquidEnthalpy, vapourEnthalpy, firstLiquidEnthalpy, waterEnthalpy;  // molar

    // By component. With free water on the stages, kValues are those of vapour over first liquid; the two others
    // are missing but for water.
    Profile liquid, vapour, firstLiquid;
    Profile equilibrium;  // of the phase that a thermal efficiency acts on
    Profile kValues, kVapourOverWater, kWaterOverLiquid;
    Profile efficiencies;

    PhaseDetails liquidDetails, vapourDetails, firstLiquidDetails;
    Profile waterMolarDensity;
    // The equilibrium state behind a thermal efficiency; the enthalpies are in internal units, too.
    PhaseDetails equilibriumLiquidDetails, equilibriumVapourDetails;
    Profile equilibriumLiquidEnthalpy, equilibriumVapourEnthalpy;

  private:
    /// All of the above; the first hold a value for each component.
    std::vector<Profile*> byComponent();
    std::vector<Profile*> byStage();

    std::array<std::array<Profile, flowKinds>, 3> flows_;
};

/// Which efficiencies a tower has; the codes are those of the summary records.
namespace EfficiencyShown {
enum : Int { None = 0, Murphree = 1, Vaporization = 5 };
}

/// All stages of the tower, and what else the report pass has found.
struct TowerProfiles {
    StageProfiles stages;  // by global stage
    Int efficiencyKind = EfficiencyShown::None;
    /// Free water at the top stage's (subcooled) temperature, in internal units; see phaseDetailsWanted.
    Real topWaterEnthalpy, topWaterMolarDensity;
    /// Per material feed, from element 0: its section and global stage; 0 for one that enters nowhere.
    std::vector<Int> feedSection = {}, feedStage = {};
};

/// One section as the summary records show it.
struct SectionProfiles {
    const TowerProfiles& whole;
    Int section;  // 1 the main column, then the strippers, then the furnace
    Int first;    // its top stage's global number
    bool thermalEfficiencies;
    /// From its top stage on. With a subcooling duty that stage is the subcooled liquid: its temperature and
    /// enthalpy, no vapour enthalpy, both duties together.
    StageProfiles stages;
};

/// What flows, beside the least that would do and the most that trays or packing bear.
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
