/*
 * Turns a section's own numbers into named variables and rows of the whole model. The constructor
 * prepares what all names share: the prefix, the section's offset and the component words. Calls
 * for a whole stream go through eachQuantity(), which pairs each number with its word and measure
 * and hands them to variable() or row(). These two add the offset, store the name and, in the
 * Newton solve only, set scales and bounds.
 */
#include "eo/build/names/namer.h"

#include <algorithm>
#include <utility>

#include "block/names.h"
#include "host/engine/model_names.h"

namespace tower {

namespace {

/// Returns the components' names in upper case, without trailing blanks. Each '_' stands for a blank within the
/// name.
std::vector<std::string> componentPieces(const ColumnSection& section, Int& errors) {
    constexpr std::size_t width = 12;
    // One buffer holds all names in fields of 12 characters without terminators, so every call
    // needs the width.
    std::string all(width * section.components(), ' ');
    OPX_COMPABBR(section.components(), section.componentList().data(), all.data(), errors, width);
    std::vector<std::string> pieces;
    for (std::size_t start = 0; start < all.size(); start += width) {
        // Must precede the next call: underscores already in a name become dashes before blanks
        // become underscores, or the two could not be told apart. "A_B C" gives "A-B_C".
        OPX_BAR2DASH(&all[start], width);
        OPX_BLNK2BAR(&all[start], width);
        std::string upper(80, ' ');
        OPX_UPPER(upper.data(), upper.size(), &all[start], width);
        pieces.push_back(usedText(upper.substr(0, width)));
    }
    return pieces;
}

std::optional<std::string> marked(std::optional<std::string> id, const char* mark) {
    if (!id || usedText(*id).empty()) return std::nullopt;
    // The mark counts towards the 8 characters, so a full-length id loses its last one: "P" and
    // "ABCDEFGH" give "PABCDEFG".
    return usedText((mark + *id).substr(0, 8));
}

}  // namespace

std::optional<std::string> PartIds::pumparound(Int number) const {
    return marked(pumparoundId(tower, number), clash ? "P" : "");
}

std::optional<std::string> PartIds::stripper(Int number) const {
    return marked(stripperId(tower, number), clash ? "S" : "");
}

// Everything but the prefix is kept by reference, including the ids, so the arguments must outlive
// the Namer.
Namer::Namer(const Model& model, const ColumnSection& columnSection, const SectionIndex& sectionIndex,
             const ModelTexts& texts, const PartIds& partIds, std::string prefix)
    : tower(model.tower),
      section(columnSection),
      index(sectionIndex),
      ids(partIds),
      ports(model.tower, columnSection),
      afterStreams(columnSection.options()[ModelOption::NameForm] == 1),
      model_(model),
      texts_(texts),
      prefix_(std::move(prefix)),
      offset_(model.offset(columnSection.number())),
      components_(componentPieces(columnSection, model.error)) {}

std::optional<std::string> Namer::streamOn(const Ports& candidates, std::size_t length) const {
    // The test for an empty list must come before back(), which needs an element.
    if (!afterStreams || candidates.empty()) return std::nullopt;
    return ports.streamOn(candidates.back(), length);
}

void Namer::variable(Int number, const std::string& name, Measure measure) const {
    if (number == 0) return;
    // With 200 variables before this section, its variable 5 is number 205 of the model.
    const Int v = offset_.variables + number;
    texts_.nameVariable(model_, v, prefix_ + name);
    model_.physicalTypes()[v] = measure.physicalType;
    // The name and physical type are set in every mode; scales and the bounds 0 and 1 of fractions
    // only for the Newton solve.
    if (!model_.newtonSolve()) return;
    if (measure.scale != Scale::None) model_.variableScales[v] = newtonScale(tower, measure.scale);
    if (measure.physicalType == PhysicalType::ComponentFraction) {
        model_.lowerBounds()[v] = 0;
        model_.upperBounds()[v] = 1;
    }
}

void Namer::row(Int number, const std::string& name, Scale scale) const {
    if (number == 0) return;
    const Int r = offset_.equations + number;
    // With the prefix "B1.", TR_5_PRES becomes B1.TR_5_PRES_EQN.
    texts_.nameEquation(model_, r, prefix_ + name + Piece::Equation);
    if (model_.newtonSolve() && scale != Scale::None) model_.equationScales[r] = newtonScale(tower, scale);
}

void Namer::both(VariableArray variables, RowArray rows, Int item, const std::string& name,
                 Measure measure) const {
    variable(index(variables, item), name, measure);
    row(index(rows, item), name, measure.scale);
}

template <class Name>
void Namer::eachQuantity(const StreamNumbers& stream, const std::string& base, Measure volume, Name name) const {
    const struct {
        Int number;
        const std::string& piece;
        Measure measure;
    } quantities[] = {
        {stream.W, Piece::Mass, Measures::MassFlow},
        {stream.V, Piece::Volume, volume},
        {stream.SV, Piece::StandardVolume, volume},
        {stream.M, Piece::Moles, Measures::MoleFlow},
        {stream.T, Piece::Temperature, Measures::Temperature},
        {stream.P, Piece::Pressure, Measures::Pressure},
        {stream.H, Piece::Enthalpy, Measures::Enthalpy},
        {stream.MV, Piece::MolarVolume, Measures::MolarVolume},
        {stream.SUM, Piece::Sum, Measures::Dimensionless},
        {stream.HN, Piece::NormalisedEnthalpy, Measures::Enthalpy},
    };
    // Missing quantities are passed on with number 0, which variable() and row() ignore.
    for (const auto& quantity : quantities) name(quantity.number, base + quantity.piece, quantity.measure);
    for (Int c = 1; c <= section.components(); ++c) {
        // Z is the number of the first component, so a missing block must be caught here: with Z =
        // 0, component 2 would get number 1 and rename an unrelated variable or row.
        if (stream.Z != 0) name(stream.Z + c - 1, base + component(c), Measures::Fraction);
        if (stream.FC != 0)
            name(stream.FC + c - 1, base + component(c) + Piece::Fugacity, Measures::Dimensionless);
    }
}

void Namer::variables(const StreamNumbers& numbers, const std::string& base, Measure volume) const {
    eachQuantity(numbers, base, volume,
                 [&](Int number, const std::string& name, Measure measure) { variable(number, name, measure); });
}

void Namer::rows(const StreamNumbers& numbers, const std::string& base, Measure volume) const {
    eachQuantity(numbers, base, volume,
                 [&](Int number, const std::string& name, Measure measure) { row(number, name, measure.scale); });
}

void Namer::stream(const StreamKind& kind, Int item, const std::string& base, Measure volume) const {
    variables(index.variables(kind, item), base, volume);
    rows(index.rows(kind, item), base, volume);
}

// Reuses the words of a stream but replaces their measures, since a ratio of two mass flows is no
// mass flow. The empty volume measure is therefore never used, and the rows get no scale.
void Namer::ratios(const StreamKind& kind, const std::string& base) const {
    eachQuantity(index.variables(kind), base, {}, [&](Int number, const std::string& name, Measure) {
        variable(number, name, Measures::Dimensionless);
    });
    eachQuantity(index.rows(kind), base, {},
                 [&](Int number, const std::string& name, Measure) { row(number, name); });
}

}  // namespace tower
