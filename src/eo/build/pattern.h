// Declares to the host which variables each equation contains.
//
//   p.row(IRVD_T, j).col(IXVD_T, j).col(IXVAP_T, s);        // by index array and item
//   p.row(rows.W).cols(draw.W, draw.M).range(draw.Z, p.vapour);   // by number; range() adds one per component
//
// The pattern must include every variable that an equation in eo/residuals/ depends on. A pass of derivatives
// changes whole groups of variables at once, so an undeclared dependence would be lost, or get into the entry of
// another variable. The number of nonzeros must also match the count of eo/config/; the host compares the two.
#pragma once

#include <concepts>
#include <initializer_list>
#include <vector>

#include "eo/index/index.h"
#include "eo/model.h"
#include "host/engine/opx_structure.h"

namespace tower {

class Pattern {
  public:
    /// The codes that the host gets with a nonzero.
    struct Codes {
        Int second, third;
    };
    static constexpr Codes usual{-1, 1}, freeWaterPhase{0, 1}, connection{-1, 3};

    /// Uses the host's lists after the first `skipped` nonzeros. The next `counted` nonzeros are already in use.
    Pattern(const Model& model, Int skipped, Int counted = 0)
        : rows(model.rows().from(skipped + 1)), columns(model.columns().from(skipped + 1)), count(counted) {}

    void add(Int column, Codes codes = usual) {
        OPX_NEXT_NZ(-1, codes.second, codes.third, 0, currentRow, count, rows.data(), columns.data(), column);
    }
    void add(Int row, std::initializer_list<Int> variables, Codes codes = usual) {
        currentRow = row;
        for (Int column : variables) add(column, codes);
    }

    // The host's routines for whole blocks of rows work on these too.
    const List<Int> rows, columns;
    Int count;
    Int currentRow = 0;
};

/// The variables of several streams, as in a balance.
using StreamList = std::vector<StreamNumbers>;
inline StreamList operator+(StreamList first, const StreamList& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

/// The pattern of one column section, by the section's own numbers.
class SectionPattern : public Pattern {
  public:
    SectionPattern(const Model& model, const ColumnSection& described, const SectionIndex& index);

    const ColumnSection& section;
    const SectionIndex& ix;
    /// All components, and the components that may be in a vapour, in a liquid, and in both.
    const ComponentRange all, vapour, liquid, common;

    SectionPattern& row(Int number);
    SectionPattern& row(RowArray array, Int item = 1) { return row(ix(array, item)); }
    SectionPattern& col(VariableArray array, Int item = 1) { return cols(ix(array, item)); }
    template <std::same_as<Int>... Numbers>
    SectionPattern& cols(Numbers... variables) {
        (add(variables), ...);
        return *this;
    }
    /// Adds the variables of a range of components. `fractions` is the variable of component 1.
    SectionPattern& range(Int fractions, ComponentRange components, Codes codes = usual);

    // Adds each stream's terms in a balance: flow; flow and enthalpy; flow and one component's fraction.
    SectionPattern& flows(const StreamList& streams);
    SectionPattern& heats(const StreamList& streams);
    SectionPattern& amounts(const StreamList& streams, Int component);

    template <class Numbers>
    StreamList streams(const StreamKind& kind, const Numbers& items) const {
        StreamList list;
        for (Int item : items) list.push_back(ix.variables(kind, item));
        return list;
    }
    /// Returns one stream, or none for item 0.
    StreamList stream(const StreamKind& kind, Int item) const;
    StreamList stream(LiquidSource source) const;

    // Rows that several kinds of streams have.
    /// Declares the rows of the mass, volume and standard-volume flow, if the stream has them.
    void flowRows(const StreamNumbers& rowsOf, const StreamNumbers& stream, ComponentRange components);
    /// Declares the row of a property, which depends on the stream's temperature, pressure and composition.
    void propertyRow(Int number, Int property, const StreamNumbers& state, ComponentRange components);
    /// Declares the rows that give a stream its source's temperature, pressure, enthalpy and volume, or
    /// composition.
    void sameStateRows(const StreamNumbers& rowsOf, const StreamNumbers& stream, const StreamNumbers& source);
    void sameCompositionRows(const StreamNumbers& rowsOf, const StreamNumbers& stream,
                             const StreamNumbers& source);
    /// Declares the row of the normalised enthalpy, if the section has normalised enthalpies.
    void normalisedRow(const StreamNumbers& rowsOf, const StreamNumbers& stream, ComponentRange components);

    /// Lets the host declare its flash of `inlet` into two parts. `inletRows` has the rows of the inlet's enthalpy
    /// and volume.
    void flashBlock(const StreamNumbers& inlet, const StreamNumbers& inletRows, Int vapourFraction, Int waterPhase,
                    const StreamKind& vapourPart, const StreamKind& liquidPart, Int item);
};

// Each declares a group of a section's rows. section_pattern.cpp calls them in the order of the rows.
void feedPattern(SectionPattern& p, Int feed);
void refluxPattern(SectionPattern& p);
void vapourDrawPattern(SectionPattern& p, Int draw);
void liquidDrawPattern(SectionPattern& p, Int draw);
void waterDrawPattern(SectionPattern& p, Int draw);
/// Declares the rows of a stage: EQXSTRT without free water, EQXSTRW with it.
void EQXSTRT(SectionPattern& p, Int stage);
void EQXSTRW(SectionPattern& p, Int stage);
void ratingPattern(SectionPattern& p);

}  // namespace tower
