/*
 * Records the nonzeros of one section's equations in the host's row and column lists. A call of
 * `row` selects an equation, and the calls chained after it add the variables that this equation
 * depends on. The larger methods build on these to declare rows that many streams have in common,
 * and the flash is left to a routine of the host that writes to the same lists. The current row
 * and the running count persist between calls, so each group of variables must follow the
 * selection of its row.
 */
#include "eo/build/pattern.h"

#include "host/engine/opx_rows.h"

namespace tower {

// Starting at the section's own offset keeps it from overwriting the nonzeros of other sections.
// With 10 components, of which 3 is the first in the liquid and 8 the last in the vapour, `vapour`
// is 1 to 8, `liquid` 3 to 10 and `common` 3 to 8.
SectionPattern::SectionPattern(const Model& model, const ColumnSection& described, const SectionIndex& index)
    : Pattern(model, model.offset(described.number()).nonzeros),
      section(described),
      ix(index),
      all{1, section.components()},
      vapour{1, section.lastInVapour()},
      liquid{section.firstInLiquid(), section.components()},
      common{section.firstInLiquid(), section.lastInVapour()} {}

SectionPattern& SectionPattern::row(Int number) {
    currentRow = number;
    return *this;
}

// Component 1 is at `fractions` itself: with `fractions` 100, components 3 to 8 add variables 102
// to 107. A range whose first component exceeds its last adds nothing.
SectionPattern& SectionPattern::range(Int fractions, ComponentRange components, Codes codes) {
    for (Int c = components.first; c <= components.last; ++c) add(fractions + c - 1, codes);
    return *this;
}

SectionPattern& SectionPattern::flows(const StreamList& streams) {
    for (const StreamNumbers& stream : streams) cols(stream.M);
    return *this;
}

SectionPattern& SectionPattern::heats(const StreamList& streams) {
    for (const StreamNumbers& stream : streams) cols(stream.M, stream.H);
    return *this;
}

// A component's amount is flow times fraction, so it depends on both variables.
SectionPattern& SectionPattern::amounts(const StreamList& streams, Int component) {
    for (const StreamNumbers& stream : streams) cols(stream.M, stream.Z + component - 1);
    return *this;
}

// The empty list for item 0 lets a balance include a stream that may not exist without testing for
// it.
StreamList SectionPattern::stream(const StreamKind& kind, Int item) const {
    return item == 0 ? StreamList{} : StreamList{ix.variables(kind, item)};
}

StreamList SectionPattern::stream(LiquidSource source) const {
    return source ? StreamList{ix.variables(source)} : StreamList{};
}

void SectionPattern::flowRows(const StreamNumbers& rowsOf, const StreamNumbers& stream,
                              ComponentRange components) {
    row(rowsOf.W).cols(stream.W, stream.M).range(stream.Z, components);
    // Number 0 means that the stream has no such flow. Composition isn't listed because it acts
    // only through the molar volume, whereas the mass flow above needs the fractions directly.
    if (stream.V != 0) row(rowsOf.V).cols(stream.V, stream.M, stream.MV);
    if (section.standardVolumes()) row(rowsOf.SV).cols(stream.SV, stream.M).range(stream.Z, components);
}

void SectionPattern::propertyRow(Int number, Int property, const StreamNumbers& state, ComponentRange components) {
    row(number).cols(property, state.T, state.P).range(state.Z, components);
}

void SectionPattern::sameStateRows(const StreamNumbers& rowsOf, const StreamNumbers& stream,
                                   const StreamNumbers& source) {
    row(rowsOf.T).cols(stream.T, source.T);
    row(rowsOf.P).cols(stream.P, source.P);
    row(rowsOf.H).cols(stream.H, source.H);
    row(rowsOf.MV).cols(stream.MV, source.MV);
}

void SectionPattern::sameCompositionRows(const StreamNumbers& rowsOf, const StreamNumbers& stream,
                                         const StreamNumbers& source) {
    // `k` counts from 0, so 10 components give offsets 0 to 9. All components are linked, even
    // those that a phase can't contain.
    for (Int k = 0; k < all.last; ++k) row(rowsOf.Z + k).cols(stream.Z + k, source.Z + k);
}

void SectionPattern::normalisedRow(const StreamNumbers& rowsOf, const StreamNumbers& stream,
                                   ComponentRange components) {
    if (section.normalisedEnthalpies()) row(rowsOf.HN).cols(stream.HN, stream.H).range(stream.Z, components);
}

void SectionPattern::flashBlock(const StreamNumbers& inlet, const StreamNumbers& inletRows, Int vapourFraction,
                                Int waterPhase, const StreamKind& vapourPart, const StreamKind& liquidPart,
                                Int item) {
    const StreamNumbers v = ix.variables(vapourPart, item), l = ix.variables(liquidPart, item);
    const List<Int> options = section.options();
    // The host's routine starts from the number before the vapour part's flow row: 40 if that row
    // is 41. The row selected earlier is lost, so select one again before adding more variables.
    currentRow = ix.rows(vapourPart, item).M - 1;
    OPX_FLASHAS(section.components(), section.componentList().data(), section.thermo().data(), section.phaseCode(),
                waterPhase, options[ModelOption::FlashEfficiency], options[ModelOption::WaterFugacity],
                options[ModelOption::RowOption], inletRows.H, inletRows.MV, currentRow, count, columns.data(),
                rows.data(),                                                               //
                inlet.M, inlet.T, inlet.P, inlet.H, inlet.MV, inlet.Z, vapourFraction, 0,  //
                v.M, v.T, v.P, v.H, v.MV, v.Z, v.SUM, v.FC,                                //
                l.M, l.T, l.P, l.H, l.MV, l.Z, l.SUM, l.FC,                                //
                0, 0, 0, 0, 0, 0, 0, 0, 0);
}

}  // namespace tower
