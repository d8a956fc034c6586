// The numbers of nonzeros and the columns of the rows that the host writes itself. For flashes and fugacities,
// both come from the same code, so they agree.
#include <map>
#include <set>

#include "devhost/engine/flash_block.h"
#include "devhost/host/text.h"
#include "devhost/thermo/stream_property.h"
#include "host/engine/opx_rows.h"

namespace devhost {
namespace {

/// The variables on which a number depends. The formulas use this type instead of a number.
struct Columns {
    // A set, so that a variable that occurs in several terms of a row counts as one nonzero.
    std::set<Int> numbers;

    Columns(double = 0) {}  // NOLINT: a constant depends on nothing
    Columns(std::set<Int> those) : numbers(std::move(those)) {}
    Columns& operator+=(const Columns& other) {
        numbers.insert(other.numbers.begin(), other.numbers.end());
        return *this;
    }
    // Both operators unite the columns and nothing cancels: a - a still depends on a. A constant
    // converts to an empty set, so it adds no column.
    friend Columns operator-(Columns a, const Columns& b) { return a += b; }
    friend Columns operator*(Columns a, const Columns& b) { return a += b; }
};

// A run of consecutive variables, such as the fractions of a phase. A single variable is a run of
// which only element 0 is used.
struct Numbered {
    Int first;
    Columns operator[](Int k) const { return std::set<Int>{first + k}; }
};

/// A result of a property call: the same columns for each component.
struct Calculated {
    Columns columns;
    const Columns& operator[](Int) const { return columns; }
};

/// Returns the variables on which the results of OPX_THERMO depend. The vapour is an ideal gas, the liquid an
/// ideal solution.
PartProperties<Calculated> dependences(bool vapour, Range held, Int temperature, Int pressure, Int fractions) {
    Columns composition;
    // Components outside the phase get no column. With held = {1, 3} and fractions starting at 10,
    // the columns are 11 and 12.
    for (Int k = held.begin; k < held.end; ++k) composition.numbers.insert(fractions + k);
    Columns heat = composition;
    heat.numbers.insert(temperature);
    const Columns state(std::set<Int>{temperature, pressure});
    // These must match what PhaseOf calculates: a vapour's volume is RT/P, a liquid's is a mean
    // over its composition. Vapour coefficients are constantly 1 and so have no columns, while
    // liquid ones vary with temperature and pressure. If a formula there gains an argument, its
    // column must be added here.
    return {{heat}, {vapour ? state : composition}, {vapour ? Columns() : state}};
}

// Stands in for the residuals when flashBlock runs, and so offers set, add and median like the
// Residuals type that calculates numbers. The map keeps the rows in ascending order, whatever the
// order in which they were written.
struct Pattern {
    std::map<Int, Columns> rows;

    void set(Int row, Columns columns) { rows[row] = std::move(columns); }
    // A row that hasn't been set starts with no columns.
    void add(Int row, const Columns& columns) { rows[row] += columns; }
    // Which of the three values applies can change while the system is solved, but the pattern is
    // fixed, so the row declares the columns of all three.
    static Columns median(const Columns& a, const Columns& b, const Columns& c) { return a - b - c; }

    Int nonzeros() const {
        Int sum = 0;
        for (const auto& row : rows) sum += static_cast<Int>(row.second.numbers.size());
        return sum;
    }
    // Appends entries from position count, which counts from 0, and leaves it after the last one.
    // It goes through the same sets as nonzeros(), so the two agree on the number of entries.
    void declare(Int& count, Int* rowList, Int* columnList) const {
        for (const auto& [row, columns] : rows)
            for (const Int column : columns.numbers) {
                rowList[count] = row;
                columnList[count++] = column;
            }
    }
};

// The variables are taken by value because their calculated parts are replaced here; callers leave
// those empty.
Pattern flashPattern(const Mixture& mixture, FlashRows at, FlashVariables<Numbered, Calculated> v) {
    const Int temperature = v.stream.temperature.first, pressure = v.stream.pressure.first;
    v.ofVapour = dependences(true, mixture.vapour, temperature, pressure, v.vapour.fractions.first);
    v.ofLiquid = dependences(false, mixture.liquid, temperature, pressure, v.liquid.fractions.first);
    Pattern pattern;
    flashBlock(pattern, at, mixture, v);
    return pattern;
}

Columns fugacityRow(const Mixture& mixture, Int k, Int phaseCode, Int temperature, Int pressure, Int coefficient) {
    Columns columns(std::set<Int>{coefficient});
    if (mixture.inBoth().holds(k))
        columns +=
            dependences(phaseCode != tower::PhaseCode::Liquid, {0, 0}, temperature, pressure, 0).fugacities[k];
    return columns;
}

}  // namespace
}  // namespace devhost

using namespace devhost;

void OPX_FLASHNMZ(const Int&, const Int* thermo, const Int&, const Int&, const Int&, const Int&,
                  const Int& components, const Int* list, const Int&, const Int&, Int& variables, Int& equations,
                  Int& nonzeros) {
    Int next = 0;  // any numbers will do if they differ
    // Each call moves on by the number of components, so the runs can't overlap: with 3 components
    // they start at 3, 6, 9 and so on. Single variables get a whole run too, which wastes numbers
    // but doesn't change the count.
    const auto run = [&] { return Numbered{next += components}; };
    const auto stream = [&] { return FlashStream<Numbered>{run(), run(), run(), run(), run(), run()}; };
    variables += flashBlockWords(components);
    equations += flashBlockWords(components);
    nonzeros += flashPattern({components, list, thermo}, {1, 2, 3},
                             {stream(), run(), {stream(), run(), run()}, {stream(), run(), run()}, {}, {}})
                    .nonzeros();
}

void OPX_FLASHAS(const Int& components, const Int* list, const Int* thermo, const Int&, const Int&, const Int&,
                 const Int&, const Int&, const Int& enthalpyRow, const Int& volumeRow, Int& row, Int& nonzeros,
                 Int* columns, Int* rows, const Int& M, const Int& T, const Int& P, const Int& H, const Int& MV,
                 const Int& z, const Int& VF, const Int&, const Int& vM, const Int& vT, const Int& vP,
                 const Int& vH, const Int& vMV, const Int& y, const Int& vSum, const Int& vFC, const Int& lM,
                 const Int& lT, const Int& lP, const Int& lH, const Int& lMV, const Int& x, const Int& lSum,
                 const Int& lFC, const Int&, const Int&, const Int&, const Int&, const Int&, const Int&,
                 const Int&, const Int&, const Int&) {
    // On entry, row is the last row in use, so the block's own rows start at row + 1. The row of
    // each entry goes to declare() first, although columns precedes rows in this argument list.
    flashPattern({components, list, thermo}, {enthalpyRow, volumeRow, row + 1},
                 {{{M}, {T}, {P}, {H}, {MV}, {z}},
                  {VF},
                  {{{vM}, {vT}, {vP}, {vH}, {vMV}, {y}}, {vSum}, {vFC}},
                  {{{lM}, {lT}, {lP}, {lH}, {lMV}, {x}}, {lSum}, {lFC}},
                  {},
                  {}})
        .declare(nonzeros, rows, columns);
    row += flashBlockWords(components);
}

void OPX_FUGTYPE(const Int&, const Int& components, const Int& component, const Int* thermo, const Int& phaseCode,
                 Int& nonzeros) {
    // The list can be null because only positions are used here; mixture[k] would read it. The
    // columns 1, 2 and 3 only have to differ.
    const Mixture mixture(components, nullptr, thermo);
    nonzeros = static_cast<Int>(fugacityRow(mixture, component - 1, phaseCode, 1, 2, 3).numbers.size());
}

void OPX_FUGAS(const Int&, const Int& components, const Int* list, const Int* thermo, const Int& phaseCode,
               const Int& temperature, const Int& pressure, const Int&, const Int& fugacities, Int& row,
               Int& nonzeros, Int* rows, Int* columns) {
    const Mixture mixture(components, list, thermo);
    Pattern pattern;
    // Each component gets a row, even if only one phase can contain it, so row rises by the number
    // of components.
    for (Int k = 0; k < components; ++k)
        pattern.set(++row, fugacityRow(mixture, k, phaseCode, temperature, pressure, fugacities + k));
    pattern.declare(nonzeros, rows, columns);
}

// A property of the oil depends on the composition alone. Other properties may also depend on temperature,
// pressure and flow.

void OPX_PROPSETNMZ(const Int&, const Int*, const Int*, const Int* name, const Real&, const Real&,
                    const Int& components, const Int*, Int& variables, Int& equations, Int& nonzeros) {
    ++variables;
    ++equations;
    // Must agree with the entries that OPX_PROPSETAS writes: with 4 components, 8 for a flowing
    // property and 5 for another.
    nonzeros += 1 + components + (isFlowingProperty(devhost::unpackTrimmed(name, 2)) ? 3 : 0);
}

void OPX_PROPSETAS(const char*, const Int& components, const Int*, const Int& temperature, const Int& pressure,
                   const Int& fractions, const Int& flow, const Int*, const Int*, const Int* name, const Real&,
                   const Real&, Int& variable, Int& row, Int& nonzeros, Int* columns, Int* rows, const Int&,
                   const Int&, Int&, std::size_t) {
    Pattern pattern;
    // The two counters work differently: row is the last one in use and rises first, while
    // variable is the next free one and rises afterwards.
    pattern.set(++row, Numbered{variable++}[0]);
    for (Int k = 0; k < components; ++k) pattern.add(row, Numbered{fractions}[k]);
    if (isFlowingProperty(devhost::unpackTrimmed(name, 2)))
        for (const Int state : {temperature, pressure, flow}) pattern.add(row, Numbered{state}[0]);
    pattern.declare(nonzeros, rows, columns);
}
