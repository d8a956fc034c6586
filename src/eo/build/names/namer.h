// Gives the variables and rows of one column section their names, physical types and Newton scales.
//
// Most rows have the name of the variable that they determine, so both are named together: streams.cpp has feeds,
// reflux, draws and exchangers, column.cpp the quantities of the whole section, stages.cpp the stages and rated
// trays. Everything with a number gets a name; only quantities that may share a number need a condition.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "eo/build/model_texts.h"
#include "eo/build/name_pieces.h"
#include "eo/build/ports.h"
#include "eo/build/scales.h"
#include "eo/index/index.h"
#include "host/physical_types.h"

namespace tower {

/// The physical type of a variable, and its scale in the Newton solve.
struct Measure {
    Int physicalType;
    Scale scale = Scale::None;
};

namespace Measures {
constexpr Measure MassFlow{PhysicalType::MassFlow, Scale::MassFlow};
constexpr Measure MoleFlow{PhysicalType::MoleFlow, Scale::MoleFlow};
constexpr Measure LiquidVolume{PhysicalType::VolumeFlow, Scale::LiquidVolume};
constexpr Measure VapourVolume{PhysicalType::VolumeFlow, Scale::VapourVolume};
constexpr Measure Temperature{PhysicalType::Temperature, Scale::Temperature};
constexpr Measure TemperatureDifference{PhysicalType::TemperatureDifference, Scale::Temperature};
constexpr Measure Pressure{PhysicalType::Pressure, Scale::Pressure};
constexpr Measure PressureDrop{PhysicalType::PressureDrop, Scale::Pressure};
constexpr Measure Enthalpy{PhysicalType::MolarEnthalpy, Scale::Enthalpy};
constexpr Measure Duty{PhysicalType::Duty, Scale::Enthalpy};
constexpr Measure MolarVolume{PhysicalType::MolarVolume};
constexpr Measure Fraction{PhysicalType::ComponentFraction};
constexpr Measure Dimensionless{PhysicalType::Dimensionless};
}  // namespace Measures

/// The ids of pumparounds and strippers for use in names. A blank id counts as missing.
struct PartIds {
    const BlockInput& tower;
    /// Whether a pumparound and a stripper have the same id. Then "P" or "S" is put before all these ids.
    bool clash = false;

    std::optional<std::string> pumparound(Int number) const;
    std::optional<std::string> stripper(Int number) const;
};

class Namer {
  public:
    /// Every name starts with `prefix`.
    Namer(const Model& model, const ColumnSection& section, const SectionIndex& index, const ModelTexts& texts,
          const PartIds& ids, std::string prefix);

    const ColumnBlock& tower;
    const ColumnSection& section;
    const SectionIndex& index;
    const PartIds& ids;
    const SectionPorts ports;
    /// Whether streams are named after flowsheet streams, pumparounds and strippers, not after stages (see
    /// ModelOption::NameForm).
    const bool afterStreams;

    // Parts of names.
    std::string suffix(Int stage) const {
        return EQXNMSTG(stage, section.stages(), section.namesCountFromBottom());
    }
    const std::string& component(Int position) const { return components_[position - 1]; }
    /// Returns the name of the stream on the last of these ports, or nothing if there is none or the names don't
    /// contain streams.
    std::optional<std::string> streamOn(const Ports& candidates, std::size_t length = 8) const;
    std::string pressureDrop() const { return afterStreams ? Piece::PressureDrop : Piece::PlainPressureDrop; }

    // Names one variable or row, by its number in the section; 0 is ignored. A later name replaces an earlier one.
    void variable(Int number, const std::string& name, Measure measure) const;
    void row(Int number, const std::string& name, Scale scale = Scale::None) const;
    void both(VariableArray, RowArray, Int item, const std::string& name, Measure measure) const;

    // Names all quantities of a stream. `volume` is the measure of its volume flows, a vapour's or a liquid's.
    void variables(const StreamNumbers&, const std::string& base, Measure volume = Measures::LiquidVolume) const;
    void rows(const StreamNumbers&, const std::string& base, Measure volume = Measures::LiquidVolume) const;
    void stream(const StreamKind&, Int item, const std::string& base,
                Measure volume = Measures::LiquidVolume) const;
    /// Names a ratio of two flows on each basis.
    void ratios(const StreamKind&, const std::string& base) const;

  private:
    template <class Name>
    void eachQuantity(const StreamNumbers&, const std::string& base, Measure volume, Name name) const;

    const Model& model_;
    const ModelTexts& texts_;
    std::string prefix_;
    Counts offset_;
    std::vector<std::string> components_;
};

void nameStreams(const Namer& names);
void nameColumn(const Namer& names);
void nameStages(const Namer& names);

}  // namespace tower
