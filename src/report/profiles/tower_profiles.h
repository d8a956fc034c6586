// What the writers of the results share during a report pass, and the steps that find it. The column solver leaves
// temperatures, pressures, molar flows and compositions; everything else that the profiles show is found here.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "block/column_block.h"
#include "block/phase_properties.h"
#include "block/report_options.h"
#include "host/report/report_units.h"
#include "summary/profiles.h"

namespace tower {

/// Something for each of the three bases.
template <class T>
struct ByBasis {
    T& operator[](Basis basis) { return values[static_cast<std::size_t>(basis) - 1]; }
    const T& operator[](Basis basis) const { return values[static_cast<std::size_t>(basis) - 1]; }
    std::array<T, 3> values = {};
};

/// What leaves a section for good, as the choice of key components wants it.
struct SectionProducts {
    std::vector<Int> stages;  // within the section
    std::vector<Real> flows;  // for each of them, of every column component
};

struct ProfileLabels {
    UnitsLabel temperature, pressure, enthalpy, duty;
    ByBasis<UnitsLabel> flow;
};

struct Results {
    explicit Results(const ColumnBlock& block);

    Int option(ReportOption word) const { return reportOption(tower, word); }

    const ColumnBlock& tower;
    const Sections sections;
    const bool twoLiquids;           // stages carry free water
    const bool thermalEfficiencies;  // somewhere in the tower liquid and vapour have temperatures of their own

    TowerProfiles profiles;  // in internal units until convertProfiles()
    ProfileLabels labels;
    std::vector<SectionProducts> products;  // per section, from element 0
    std::vector<bool> targeted;             // the same: its column targeting has succeeded
};

// The steps, in their order. From the second on the stored compositions must stand by column component, from the
// third on a bracket of property calls must be open.
void addFeedsProductsAndDuties(Results& results);
void findEfficiencies(Results& results);
void findStageProperties(Results& results);
void findTargets(Results& results);
void convertProfiles(Results& results);

/// The section whose turn it is.
struct ReportedSection {
    ReportedSection(const ColumnBlock& tower, Int section);

    Int stages() const { return last - first + 1; }

    Int number;
    Int first, last;  // global stages
    bool isFurnace;
    bool thermalEfficiencies = false;  // on one of its own stages
    /// Where its top liquid is subcooled: the flow of that, in report units. CU_NCRRPT has its state.
    std::optional<ByBasis<Real>> subcooledLiquid;
};

/// Whether the calculation has found the hydraulic results of the stages.
bool hasHydraulicResults(const BlockInput& tower);
/// The composition of the top stage's liquid behind its subcooling.
Fractions subcooledLiquid(const ColumnBlock& tower);

/// Arrays of one length that a routine of the host works in.
template <std::size_t count>
class Scratch {
  public:
    explicit Scratch(Int length) : length_(static_cast<std::size_t>(length)), values_(count * length_ + 1) {}

    std::array<Real*, count> arrays() {
        std::array<Real*, count> starts;
        for (std::size_t k = 0; k < count; ++k) starts[k] = values_.data() + k * length_;
        return starts;
    }

  private:
    std::size_t length_;
    std::vector<Real> values_;
};

}  // namespace tower
