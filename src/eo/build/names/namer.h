// Gives the variables and rows of one column section their names, physical types and Newton scales.
//
// A row is named like the variable that it settles, so both are named in one walk: streams.cpp has feeds, reflux,
// draws and exchangers, column.cpp what belongs to the section as a whole, stages.cpp the stages and rated trays.
// The walk names whatever has a number; only where a number is borrowed from another quantity must it ask.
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

/// What kind of thing a variable is.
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

/// What pumparounds and strippers are called in names, where the block has ids for them. A blank id is none.
struct PartIds {
    const BlockInput& tower;
    /// A pumparound has the id of a stripper: then all of them get a "P" or an "S" in front.
    bool clash = false;

    std::optional<std::string> pumparound(Int number) const;
    std::optional<std::string> stripper(Int number) const;
};

class Namer {
  public:
    /// `prefix` stands before every name.
    Namer(const Model& model, const ColumnSection& section, const SectionIndex& index, const ModelTexts& texts,
          const PartIds& ids, std::string prefix);

    const ColumnBlock& tower;
    const ColumnSection& section;
    const SectionIndex& index;
    const PartIds& ids;
    const SectionPorts ports;
    /// The host's name form: names follow the flowsheet's streams and the ids of the tower's parts.
    const bool afterStreams;

    // Parts of names.
    std::string suffix(Int stage) const {
        return EQXNMSTG(stage, section.stages(), section.namesCountFromBottom());
    }
    const std::string& component(Int position) const {
        return components_[static_cast<std::size_t>(position - 1)];
    }
    /// The name of the stream on the last of these ports, in the form that asks for it.
    std::optional<std::string> streamOn(const Ports& candidates, std::size_t length = 8) const;
    std::string pressureDrop() const { return afterStreams ? Piece::PressureDrop : Piece::PlainPressureDrop; }

    // One variable or row, by its number in the section; 0 is nothing to name. A later name replaces an earlier.
    void variable(Int number, const std::string& name, Measure measure) const;
    void row(Int number, const std::string& name, Scale scale = Scale::None) const;
    void both(VariableArray, RowArray, Int item, const std::string& name, Measure measure) const;

    // All quantities of a stream. `volume` tells a vapour's volume flows from a liquid's.
    void variables(const StreamNumbers&, const std::string& base, Measure volume = Measures::LiquidVolume) const;
    void rows(const StreamNumbers&, const std::string& base, Measure volume = Measures::LiquidVolume) const;
    void stream(const StreamKind&, Int item, const std::string& base,
                Measure volume = Measures::LiquidVolume) const;
    /// A ratio of two flows on each basis.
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
