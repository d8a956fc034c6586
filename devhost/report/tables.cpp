// The host's tables for a block in a simple form: a row for each stage, five columns at a time. The properties of
// a single stage are a list. Plots are only recorded.
#include <algorithm>
#include <functional>

#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/host/text.h"
#include "devhost/report/report.h"
#include "host/hydraulics/targeting.h"
#include "host/physical_types.h"
#include "host/report/report_writers.h"

using namespace devhost;
using namespace devhost::report;

namespace {

// Length of one packed heading: four texts of 2 words and one of 4. In the array that CU_KRVTR
// gets, heading v therefore starts at word v * 12.
constexpr Int headingWords = 12;

// The functions in value are called only while printTable runs. That is why the callers' lambdas
// may refer to the host's arguments, but a Column mustn't be kept after the call.
struct Column {
    std::vector<std::string> heading;
    std::function<Real(Int row)> value;  // rows count from 0
};

// Each pass of the outer loop prints up to five columns under their own title and with the stage
// numbers repeated, so 12 columns give blocks of 5, 5 and 2. Without columns nothing is printed,
// not even the title.
void printTable(const std::string& title, const std::vector<Int>& stages, const std::vector<Column>& columns) {
    constexpr std::size_t sideBySide = 5;
    for (std::size_t first = 0; first < columns.size(); first += sideBySide) {
        // Joins the text at the left with one cell of each column in the current block. Cells are
        // right-aligned in 14 characters; a longer one isn't cut, but moves those after it.
        const auto line = [&](std::string text, const auto& cell) {
            for (std::size_t k = first; k < std::min(first + sideBySide, columns.size()); ++k)
                text += formatted("%14s", cell(columns[k]).c_str());
            return trimmed(text);
        };
        std::vector<std::string> heading = {"", "    ****  " + title + "  ****"};
        // The first column of the block decides how many heading lines there are. The other
        // columns of the block need at least as many pieces, because the same h is read from each.
        for (std::size_t h = 0; h < columns[first].heading.size(); ++h) {
            const std::string text =
                line(h == 0 ? " STAGE" : "      ", [&](const Column& c) { return c.heading[h]; });
            // A piece that is blank in the whole block, such as the component for properties of a
            // phase, costs no line. The first line contains STAGE, so it stays.
            if (!text.empty()) heading.push_back(text);
        }
        // The heading goes out as one group to keep it together on a page. The rows are groups of
        // one line, so a long table can continue on the next page.
        printGroup(heading);
        for (Int row = 0; row < std::ssize(stages); ++row)
            printGroup({line(formatted("%4d  ", static_cast<int>(stages[row])),
                             [&](const Column& c) { return shortText(c.value(row)); })});
    }
}

/// The stages of a section that a table shows.
struct Rows {
    // Both the stage numbers and the value arrays belong to the caller, and only pointers to them
    // are kept. A stage's place in its section, from 1, is stages[row] - offset.
    Int sectionStages, offset, direction, count;
    const Int* stages;

    // Numbers the stages within the section, from its other end if direction is -1. With 10 stages
    // and offset 20, stage 21 is printed as 1, or as 10 + 20 + 1 - 21 = 10.
    std::vector<Int> numbers() const {
        std::vector<Int> result;
        for (Int row = 0; row < count; ++row)
            result.push_back(direction == -1 ? sectionStages + offset + 1 - stages[row] : stages[row] - offset);
        return result;
    }
    /// Returns a column in report units, for an array over the whole section in internal units.
    Column column(const char* name, Int type, const Real* values) const {
        // Copies this object into the function, since callers may use a temporary Rows. The index
        // ignores direction, which changes only the printed number: with offset 20, stage 23 reads
        // values[2].
        return {{name, unit(type).label}, [*this, type, values](Int row) {
                    const Real value = values[stages[row] - offset - 1];
                    // A missing value must stay as it is, because shortText recognises it by its
                    // value and prints MISSING.
                    return tower::given(value) ? value * unit(type).factor + unit(type).offset : value;
                }};
    }
};

// The host counts components from 1, the model from 0.
std::string componentId(Int number) {
    return model()[static_cast<int>(number - 1)].id;
}

/// Returns name, phase, component, basis and units.
std::vector<std::string> headingOf(const Int* words) {
    // There are five pieces even if some are blank, so the headings of neighbouring columns line
    // up and piece 4 is the units.
    std::vector<std::string> pieces;
    for (Int word = 0; word < 8; word += 2) pieces.push_back(devhost::unpackTrimmed(words + word, 2));
    pieces.push_back(devhost::unpackTrimmed(words + 8, 4));
    return pieces;
}

// Each array covers the whole section, and rows picks the stages to print. The flows are converted
// as mass flows: with refinery units, an internal flow of 2 is printed as 7200.0 under KG/HR.
void printHydraulics(const Rows& rows, const Real* temperature, const Real* liquid, const Real* vapour,
                     const Real* liquidDensity, const Real* vapourDensity) {
    using namespace tower::PhysicalType;
    printTable("HYDRAULIC PARAMETERS", rows.numbers(),
               {rows.column("TEMPERATURE", Temperature, temperature), rows.column("LIQUID FROM", MassFlow, liquid),
                rows.column("VAPOR TO", MassFlow, vapour), rows.column("RHO LIQUID", Density, liquidDensity),
                rows.column("RHO VAPOR", Density, vapourDensity)});
}

}  // namespace

void CU_NCPRT1(const Int&, const Int& columnComponents, const Int& components, const Int& rows, const Int* stages,
               const Real* values, const Int* list) {
    std::vector<Column> columns;
    // Here a row of values has a place for every component, and list[c] gives the place from 1.
    // With 4 components, row 2 and list[c] = 3, the value is values[2 * 4 + 3 - 1] = values[10].
    // The loop variable c is captured by value, as it has changed by the time of printing.
    for (Int c = 0; c < columnComponents; ++c)
        columns.push_back(
            {{componentId(list[c])}, [&, c](Int row) { return values[row * components + list[c] - 1]; }});
    printTable("EFFICIENCIES", {stages, stages + rows}, columns);
}

void CU_VKPRNT(const Int& sectionStages, const Int& components, const Int& rows, const Real* values,
               const Int* title, const Int* list, const Int& direction, const Int* stages, const Int& first,
               const Int& componentBasis) {
    calls::record("CU_VKPRNT", componentBasis);
    std::vector<Column> columns;
    // Unlike in CU_NCPRT1, a row holds values only for the listed components, in the order of the
    // list, so c itself is the index and list[c] serves just for the name.
    for (Int c = 0; c < components; ++c) {
        const Column column{{componentId(list[c])}, [&, c](Int row) { return values[row * components + c]; }};
        // The first row decides whether a component gets a column; values missing further down are
        // printed as MISSING. Testing rows first avoids reading row 0 of an empty table.
        if (rows > 0 && tower::given(column.value(0))) columns.push_back(column);
    }
    // The offset is first - 1, so the stage with number first becomes 1 in the table, or
    // sectionStages if direction is -1.
    printTable(devhost::unpackTrimmed(title, 4), Rows{sectionStages, first - 1, direction, rows, stages}.numbers(),
               columns);
}

/// CU_VKPRNT omits components without values. So it can also print these tables, in which often only water has
/// K-values.
void CU_VKPRT3(const Int& sectionStages, const Int& components, const Int& rows, const Real* values,
               const Int* title, const Int* list, const Int& direction, const Int* stages, const Int& first,
               const Int& componentBasis) {
    // The call is thus recorded under the name CU_VKPRNT, which matters when recorded calls are
    // searched.
    CU_VKPRNT(sectionStages, components, rows, values, title, list, direction, stages, first, componentBasis);
}

void CU_KRVTR(const Int& mode, const Int* headings, const Int& stages, const Int& headingCount, const Real* values,
              const Int&) {
    calls::record("CU_KRVTR", mode);
    // Only the last two digits of mode count, so 1 and 101 both print a list, with one value per
    // heading. Other modes print a table.
    if (mode % 100 == 1) {
        std::vector<std::string> group = {""};
        for (Int v = 0; v < headingCount; ++v) {
            const auto heading = headingOf(headings + v * headingWords);
            group.push_back(formatted("  %-9s%-9s%-12s%12s", heading[0].c_str(), heading[1].c_str(),
                                      heading[4].c_str(), shortText(values[v]).c_str()));
        }
        return printGroup(group);
    }
    std::vector<Int> numbers;
    // Each row starts with its stage number, stored as a real, and continues with the properties.
    // So the columns start at v = 1, and heading 0 isn't printed.
    for (Int row = 0; row < stages; ++row) numbers.push_back(static_cast<Int>(values[row * headingCount]));
    std::vector<Column> columns;
    for (Int v = 1; v < headingCount; ++v)
        columns.push_back(
            {headingOf(headings + v * headingWords), [&, v](Int row) { return values[row * headingCount + v]; }});
    printTable("STAGE PROPERTIES", numbers, columns);
}

void NTCL_CTMWRT(const Int& section, const Int& stages, const Int& offset, const Int& direction, const Int& count,
                 const Int* rowStages, const Real* temperature, const Real* pressure, const Real* enthalpyDeficit,
                 const Real* exergyLoss, const Real* carnotFactor, Real*, Real*, Real*, Real*) {
    using namespace tower::PhysicalType;
    // The Carnot factor's type None has no row in the table of units, so it is printed unconverted
    // and without a label.
    calls::record("NTCL_CTMWRT", section);
    const Rows rows{stages, offset, direction, count, rowStages};
    printTable("COLUMN TARGETING RESULTS: THERMAL ANALYSIS", rows.numbers(),
               {rows.column("TEMPERATURE", Temperature, temperature), rows.column("PRESSURE", Pressure, pressure),
                rows.column("DEFICIT", Duty, enthalpyDeficit), rows.column("EXERGY LOSS", Duty, exergyLoss),
                rows.column("CARNOT FACTOR", None, carnotFactor)});
}

void CU_HPMWRT(const Int& section, const Int& stages, const Int& offset, const Int& direction, const Int& count,
               const Int* rowStages, const Real*, const Real*, const Real* liquid, const Real* vapour, const Real*,
               const Real*, const Real* liquidDensity, const Real* vapourDensity, const Real*, const Real*,
               const Real*, const Real*, const Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*,
               Real*, Real*, Real*, Real*, const Real* temperature) {
    calls::record("CU_HPMWRT", section);
    printHydraulics({stages, offset, direction, count, rowStages}, temperature, liquid, vapour, liquidDensity,
                    vapourDensity);
}

/// Prints the same columns as CU_HPMWRT.
void CU_HPMEXT(const Int& section, const Int& stages, const Int& offset, const Int& direction, const Int& count,
               const Int* rowStages, const Real* r1, const Real* r2, const Real* liquid, const Real* r4,
               const Real* r5, const Real* vapour, const Real* r7, const Real* r8, const Real* r9, const Real* r10,
               const Real* r11, const Real* r12, const Real* r13, const Real* r14, const Real* liquidDensity,
               const Real* r16, const Real* r17, const Real* vapourDensity, const Real* r19, const Real* r20,
               const Real* r21, const Real* r22, const Real* r23, const Real* r24, const Real* r25,
               const Real* r26, const Real*, const Real*, const Real*, const Real*, const Real*, const Real*,
               const Real*, const Real*, const Real*, const Real*, const Real*, const Real*, const Real*,
               const Real*, const Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*,
               Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, const Int& feeds,
               const Int* feedStages, const Int&, const Int*, const Real* temperature, Real*, Real*,
               const Int* feedSections) {
    // Records the first element of each of the first 26 arrays, so these need at least one value
    // even where the printed table doesn't use them.
    calls::record("CU_HPMEXT top stage", *r1, *r2, *liquid, *r4, *r5, *vapour, *r7, *r8, *r9, *r10, *r11, *r12,
                  *r13, *r14, *liquidDensity, *r16, *r17, *vapourDensity, *r19, *r20, *r21, *r22, *r23, *r24, *r25,
                  *r26);
    calls::Call call{"CU_HPMEXT", {static_cast<Real>(section)}};  // then the global stages of its feeds
    // Feeds of other sections are left out. For section 1, feedSections {1, 2, 1} and feedStages
    // {5, 12, 8} give the arguments 1, 5, 8.
    for (Int feed = 0; feed < feeds; ++feed)
        if (feedSections[feed] == section) call.arguments.push_back(static_cast<Real>(feedStages[feed]));
    calls::add(call);
    printHydraulics({stages, offset, direction, count, rowStages}, temperature, liquid, vapour, liquidDensity,
                    vapourDensity);
}

// Fills one word more than values, so work needs room for values + 1 words.
void OUTW_PLSAME(const Int&, const Int*, const Int&, const Int& values, const Int*, const Int*, Int* work) {
    std::fill_n(work, values + 1, 1);
}

void CU_TRPLOT(const Int& rows, const Int* labels, const Real*, const Int*, const Int&, const Int*, const Int&,
               const Int& entry, Int*, const Int&, const Int& direction, const Int&) {
    // The last label is recorded, so rows must be at least 1.
    calls::record("CU_TRPLOT", entry, rows, labels[rows - 1], direction);
}

void CU_RDPLOT(const Int& stages, const Int&, const Int&, const Real* temperature, const Real*, const Real*,
               const Real*, const Real*, const Real*, const Real*, const Real*, const Real*, const Real*,
               const Real*, const Real*, const Real*, const Int*, const Int&, const Int*, const Int*, const Int&,
               const Int&, const Int& section) {
    calls::record("CU_RDPLOT", section, stages, temperature[0]);
}
