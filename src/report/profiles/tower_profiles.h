// The data that the writers of the results share during a report pass, and the steps that calculate them. The
// column solver stores only temperatures, pressures, duties, molar flows and compositions.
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

/// A value for each of the three bases.
template <class T>
struct ByBasis {
    T& operator[](Basis basis) { return values[basis - 1]; }
    const T& operator[](Basis basis) const { return values[basis - 1]; }
    std::array<T, 3> values = {};
};

/// The products of a section, for the choice of its key components.
struct SectionProducts {
    std::vector<Int> stages;  // within the section
    std::vector<Real> flows;  // for each of these stages, the flows of all column components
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
    const bool twoLiquids;           // stages have free water
    const bool thermalEfficiencies;  // on some stages liquid and vapour have different temperatures

    TowerProfiles profiles;  // in internal units until convertProfiles()
    ProfileLabels labels;
    std::vector<SectionProducts> products;  // for each section, from element 0
    std::vector<bool> targeted;             // for each section: whether its column targeting has succeeded
};

// The steps, in their order. From the second on, the stored compositions must be by column component; from the
// third on, a PropertyCalls object must exist.
void addFeedsProductsAndDuties(Results& results);
void findEfficiencies(Results& results);
void findStageProperties(Results& results);
void findTargets(Results& results);
void convertProfiles(Results& results);

/// The section that is being reported.
struct ReportedSection {
    ReportedSection(const ColumnBlock& tower, Int section);

    Int stages() const { return last - first + 1; }

    Int number;
    Int first, last;  // global stages
    bool isFurnace;
    bool thermalEfficiencies = false;  // on a stage of this section
    /// The flow of the top liquid after subcooling, if any, in report units. Its state is in CU_NCRRPT.
    std::optional<ByBasis<Real>> subcooledLiquid;
};

/// Whether the main column is sized or rated, or SizingOption is 1. Otherwise, report and summary omit the
/// hydraulic results.
bool reportsHydraulics(const BlockInput& tower);
/// Returns the composition of the top stage's liquid after subcooling.
Fractions subcooledLiquid(const ColumnBlock& tower);

/// Work arrays of equal length for a routine of the host.
template <std::size_t count>
class Scratch {
  public:
    explicit Scratch(Int length) : length_(length), values_(count * length_ + 1) {}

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
