// A table for each design specification: its specified and calculated values, its place, and its manipulated
// variable.
#include <algorithm>
#include <string>

#include "block/names.h"
#include "block/spec_target.h"
#include "block/vary_list.h"
#include "host/pool.h"
#include "host/report/summary_writers.h"
#include "summary/section.h"

namespace tower::summary {
namespace {

constexpr std::string_view gap = "    ", quote = "\"";

// Some units of temperature and pressure have a shifted zero, so a difference needs a type of its
// own. A difference of 10 K is 18 °F, while 10 K converted as a temperature would be -441.67 °F.
// Other types are returned unchanged.
constexpr Int differenceOf(Int type) {
    using namespace PhysicalType;
    return type == Temperature ? TemperatureDifference : type == Pressure ? PressureDrop : type;
}

// The buffer has two packed words, but only the first is unpacked, which holds the four characters
// that the host was asked to fill. The count returned in words isn't used.
std::string fourCharacters(Int number) {
    const auto blanks = packed<1>("");
    auto digits = packed<2>("");
    Int words = 0;
    HDB_INTCHR(number, 1, 4, blanks.data(), digits.data(), words);
    return unpackText(digits.data(), 1);
}

void writeStripper(const BlockInput& tower, Int stripper) {
    if (const auto id = stripperId(tower, stripper)) return text(*id);
    text("STRIPPER");
    integer(stripper);
}

/// Writes streams or components, and the base streams or components that they are compared with.
void writeGroup(std::string_view label, const BlockInput::Numbers& members, std::string_view baseLabel,
                const BlockInput::Numbers& base, const auto& nameOf) {
    text(label, Label);
    for (Int i = 1; i <= members.count; ++i) text(nameOf(members[i]), Identifier);
    text(gap, Gap);
    // The gap is written even without base members, but their label isn't. The lone quote then
    // ends the group, because no member carries a closing code.
    if (base.count > 0) text(baseLabel);
    for (Int i = 1; i <= base.count; ++i) text(nameOf(base[i]), Identifier);
    text(quote);
}

// Writes the table of specification j. The values must follow the order of the properties in
// declare: the type, three numbers from writeTarget, four places for text, then the description
// and value of the manipulated variable from writeVary. A writer that adds or drops a value shifts
// those after it.
class SpecTable {
  public:
    SpecTable(const ColumnBlock& block, Int number) : tower(block), j(number) {}

    void write() const {
        declare();
        open();
        text(type.inSummary, 12, TextValue);
        writeTarget();
        // Groups that don't apply are skipped; the missing marker fills the remaining places at the end.
        constexpr int places = 4;
        // Each writer returns whether it took a place, which counts as 1 or 0. Groups close up
        // towards the front: with components and a phase but no stage, stream or pumparound, they
        // use the first two places and two missing markers follow.
        int taken = writePlace();
        taken += writeComponents();
        taken += writePhase();
        for (; taken < places; ++taken) real(missingReal());
        end();
        writeVary();
        endValues();
    }

  private:
    void declare() const {
        using enum Property::Values;
        const Int member = setOfOne("N_NPOINT", varies.ids[j]);
        const Property properties[] = {{223, Texts},
                                       {239, Reals, type.reportType},
                                       {240, Reals, type.reportType},
                                       {241, Reals, differenceOf(type.reportType)},
                                       {237, Texts},
                                       {238, Texts},
                                       {639, Texts},
                                       {640, Texts},
                                       {257, Texts},
                                       {260, Reals, varies.type(j).reportType}};
        table(tower.host.handle, "DES_SPEC", {propertySet(properties), member}, ListEnd::LastMember);
    }

    /// Writes the specified value, the calculated value and their difference, which has the units index of the two
    /// values.
    void writeTarget() const {
        const auto [specified, calculated] = specTarget(tower, j);
        // Four blanks in the first word of the specified value's label mean no units, and this
        // decides for all three numbers.
        const bool hasUnits = unpackText(specified.label.words.data(), 1) != gap;
        // The difference is left missing unless both values exist; otherwise the marker for a
        // missing value would enter the subtraction.
        const bool both = given(specified.value) && given(calculated.value);
        for (const Real shown :
             {specified.value, calculated.value, both ? specified.value - calculated.value : missingReal()})
            value(hasUnits ? type.reportType : PhysicalType::None, shown);
    }

    // The first of stage, streams and pumparound that is given wins, and the others are not shown.
    // False tells write that no place was taken.
    bool writePlace() const {
        const Int stage = tower.ints(SpecStage)[j], pumparound = tower.ints(SpecHeatStream)[j];
        const auto streams = tower.numbers(SpecStreams, j);
        if (given(stage)) {
            text("COLUMN:", Label);
            if (const Int stripper = tower.ints(SpecStripper)[j]; given(stripper))
                writeStripper(tower, stripper);
            else
                text(label(tower.integer(ColumnLabel)).value_or("MAIN COLUMN"));
            text(gap, Gap);
            text("STAGE:");
            integer(stage, LabelEnd);
        } else if (streams.count > 0) {
            writeGroup("STREAM:", streams, "BASE-STREAM:", tower.numbers(SpecBaseStreams, j),
                       [&](Int position) { return portName(tower, position); });
        } else if (given(pumparound)) {
            text("PUMPAROUND:", Label);
            if (const auto id = pumparoundId(tower, pumparound))
                text(*id, LabelEnd);
            else
                integer(pumparound, LabelEnd);
        } else {
            return false;
        }
        return true;
    }

    /// Writes the components, or the point of a distillation curve.
    bool writeComponents() const {
        // Components go before the curve point: a factor is written only if the list of components
        // is empty.
        if (const auto components = tower.numbers(SpecComponents, j); components.count > 0) {
            writeGroup("COMPS:", components, "BASE-COMPS:", tower.numbers(SpecBaseComponents, j), componentName);
            return true;
        }
        if (!tower.given(SpecFactor, j)) return false;
        text("LVPCT:", Label);
        real(tower.reals(SpecFactor)[j], LabelEnd);
        return true;
    }

    bool writePhase() const {
        if (tower.ints(SpecPhase)[j] != 1) return false;
        text("PHASE:", Label);
        text("V", LabelEnd);
        return true;
    }

    void writeVary() const {
        const Int units = varies.type(j).reportType;
        describeVary(varyDescription(varies.type(j)));
        const Real reached = tower.reals(VaryValue)[j];
        // An extensive result is multiplied by the report factor before conversion: 50 with a
        // factor of 2 is converted as 100.
        convertedValue(units, isExtensive(units) ? scaled(reached) : reached);
    }

    void describeVary(const VaryDescription& description) const {
        const auto naming = [&](const std::string& what) {
            text(std::string(description.text) + ' ' + what, TextValue);
        };
        switch (description.names) {
            case VaryDescription::Nothing:
                return text(description.text, TextValue);
            case VaryDescription::Stage:
                // A stage number beyond the last stage is shown as the last: 22 becomes 20 in a
                // column of 20 stages.
                return naming(fourCharacters(std::min(varies.stages[j], tower.integer(Stages))));
            case VaryDescription::Feed:
                return naming(fourCharacters(varies.feeds[j]));
            case VaryDescription::Pumparound: {
                const auto id = pumparoundId(tower, varies.pumparounds[j]);
                return naming(id ? *id : fourCharacters(varies.pumparounds[j]));
            }
            case VaryDescription::Column:
                // The name here may take several entries, so the quotes are written separately;
                // the other cases pass one string as a TextValue.
                text(quote, Joined);
                text(description.text);
                if (given(varies.strippers[j]))
                    writeStripper(tower, varies.strippers[j]);
                else
                    text("MAIN COLUMN");
                return text(quote, Joined);
        }
    }

    // Members are initialised in the order of declaration, and type reads both tower and j, so
    // these two must stay first.
    const ColumnBlock& tower;
    const Int j;
    const DesignSpecType type = designSpecType(tower.ints(SpecType)[j]);
    const VaryList varies{tower};
};

}  // namespace

void writeDesignSpecs(const ColumnBlock& tower) {
    for (Int j = 1; j <= tower.count(DesignSpecs); ++j) SpecTable(tower, j).write();
}

}  // namespace tower::summary
