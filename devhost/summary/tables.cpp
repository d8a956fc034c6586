// The host's tables for a block in the summary stream. They have the same grammar as the block's tables.
#include <algorithm>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "devhost/host/calls.h"
#include "devhost/host/ports.h"
#include "devhost/host/strict.h"
#include "devhost/host/text.h"
#include "devhost/report/report.h"
#include "host/report/outw.h"
#include "host/report/summary_codes.h"
#include "host/report/summary_writers.h"

using namespace devhost;
using tower::SummaryWord;

namespace {

using Code = tower::summary::Code;
using enum tower::summary::Code;
// allComponents takes the place of a set number in declareTable, where real numbers are positive
// and 0 means no set.
constexpr Int integers = 1, reals = 2, allComponents = -1;

void put(Code code, Int number) {
    HDB_SUMOUT(code, 0, &number, 0);
}

// The text must have 1 to 16 characters: the four words hold no more, and HDB_SUMOUT would take a
// length of 0 for an integer.
void put(Code code, std::string_view text) {
    Int words[4];
    packText(text, words, std::ssize(words));
    HDB_SUMOUT(code, std::ssize(text), words, 0);
}

void endRecord() {
    put(Code{tower::missingInt()}, 0);
}

// The list must be closed before the record ends. The blank only carries the code, and the scanner
// makes no value of it.
void closeRecord() {
    put(Closes, " ");
    endRecord();
}

// The length -1 selects the real number. Type 0 means no physical type, and then no units may
// follow the value.
void putValue(Real value, Int type, Int index) {
    const Int none = 0;
    HDB_SUMOUT(Plain, -1, &none, value);
    if (type != 0) put(Units, index);
}

// The parameter is a copy that serves as input and output, so the caller's number keeps its
// internal units.
Real converted(Int type, Real value) {
    Int label[tower::unitsLabelWords];
    OUTW_VCONV1(type, 1, &value, &value, label);
    return value;
}

void putInternal(Int count, const Real* values, const Int* types) {
    for (Int k = 0; k < count; ++k)
        putValue(converted(types[k], values[k]), types[k], report::unitsIndex(types[k]));
}

// Leaves the list open: the caller adds the members and then calls closeRecord. The first set
// after a reset starts with IDSET, ID_1, its kind and an opening parenthesis.
Int beginSet(std::string_view kind) {
    const Int number = HDB_SUMGLB[SummaryWord::NextSet]++;
    put(Plain, "IDSET");
    put(Joined, "ID_");
    put(Plain, number);
    put(Alone, kind);
    put(Opens, " ");
    return number;
}

struct Property {
    Int code;
    std::string qualifier;
    Int type = 0;
};

Int propertySet(const std::vector<Property>& properties) {
    const Int number = beginSet("PROPERTIES");
    for (const Property& property : properties) {
        put(Plain, property.code);
        put(Plain, property.qualifier);
        // A declaration gives the physical type itself, whereas putValue writes the units index of
        // that type.
        if (property.type != 0) put(Units, property.type);
    }
    closeRecord();
    return number;
}

/// Declares a table over the sets whose number isn't 0.
Int declareTable(std::initializer_list<Int> sets) {
    // CurrentTable keeps the number for OUTW_SUMBHD, so the next header belongs to the table
    // declared last.
    const Int number = HDB_SUMGLB[SummaryWord::CurrentTable] = HDB_SUMGLB[SummaryWord::NextTable]++;
    put(Plain, "LSET");
    put(Joined, "L_");
    put(Plain, number);
    put(Opens, " ");
    for (const Int& set : sets) {
        if (set == 0) continue;
        // Compares addresses, so the loop must take the elements by reference. The first set must
        // not be 0, or the list would begin with a separator: {4, 0, 6} gives %ID_4 & %ID_6.
        if (&set != sets.begin()) put(Plain, "&");
        put(Joined, "%ID_");
        if (set == allComponents)
            put(Plain, "NCC");
        else
            put(Plain, set);
    }
    closeRecord();
    return number;
}

// The name comes in two words but OUTW_SUMBHD reads three with flag 0, hence the repacking. The
// list stays open for the values until the caller closes it.
void beginValues(Int block, const Int* name) {
    Int words[3];
    packText(unpackTrimmed(name, 2), words, std::ssize(words));
    OUTW_SUMBHD(block, words, 0);
    put(Opens, " ");
}

// Declares the table without writing values. Three properties over a set of two ports, written as
// #2, call for six values.
Int portTable(std::string_view kind, Int ports) {
    const Int properties = propertySet({{223, "*1"}, {850, "*1"}, {313, "*1"}});  // kind, stripper, stage
    const Int set = beginSet(kind);
    put(Joined, "#");
    put(Plain, ports);
    closeRecord();
    return declareTable({properties, set});
}

}  // namespace

// Declares a table of one property and writes its values at once. Without a component set there
// are `count` values; with one, `count` is the number of components, so 3 components on 10 stages
// give 30 values. Integers come from `numbers` and get no scale, conversion or units.
void CU_SUMTID(const Int* name, const Int& property, const Int& kind, const Int& type, const Int& set,
               const Int& block, const Real& scale, const Real* values, const Int& unitsIndex, const Int& count,
               const Int& componentSet, const Int& stages, const Real* matrix, const Int& matrixStages,
               const Int& matrixComponents, const Int& stripperSet, const Int& convert, const Int& order,
               const Int* numbers) {
    const bool byComponent = componentSet != 0;
    strict::require(kind == integers || kind == reals, "CU_SUMTID got an unknown kind of values");
    strict::require(order == 0, "CU_SUMTID writes from the top stage down only");
    // The matrix is read with one running index, so any unused rows or columns would shift the
    // values.
    strict::require(!byComponent || (matrixStages == stages && matrixComponents == count),
                    "CU_SUMTID got a matrix of another size than its table");

    // The property set is written while the arguments are evaluated, and so before the table that
    // refers to it. Sets with the number 0 drop out.
    declareTable({propertySet({{property, "*" + std::to_string(kind), type}}), componentSet, set, stripperSet});
    beginValues(block, name);
    for (Int k = 0; k < (byComponent ? count * stages : count); ++k) {
        if (kind == integers) {
            put(Plain, numbers[k]);
            continue;
        }
        Real value = byComponent ? matrix[k] : values[k];
        // A missing value must not be scaled, or it would no longer be recognized as missing.
        // Scaling comes before the conversion of units.
        if (tower::given(value)) value *= scale;
        putValue(convert == 1 ? converted(type, value) : value, type, unitsIndex);
    }
    closeRecord();
}

// Closes the list but doesn't end the record, which is left to the caller. `work` needs room for
// `count` values and keeps them unconverted, as putInternal converts copies.
void OUTW_SUMVEC(const Int*, const Int*, const Int* types, Real* work, const Real* values, const Int& count,
                 const Int&, const Int&) {
    std::copy_n(values, count, work);
    putInternal(count, work, types);
    put(Closes, " ");
}

// `types` serves the properties and the values alike: value k belongs to property k, so the array
// must cover both counts. Each qualifier takes one word.
void KU_SUMSCR(const Int& count, const Int* codes, const Int* qualifiers, const Int* types, const Int&, const Int&,
               const Int&, const Int& block, const Int* name, const Int& valueCount, const Int*,
               const Real* values, const Int*, const Int&) {
    std::vector<Property> properties;
    for (Int k = 0; k < count; ++k) properties.push_back({codes[k], unpackTrimmed(qualifiers + k, 1), types[k]});
    declareTable({propertySet(properties)});
    beginValues(block, name);
    putInternal(valueCount, values, types);
    closeRecord();
}

void KU_SUMPRT(const Int& block, Int& inlets, Int& materialInlets, Int& outlets, Int& materialOutlets,
               Int& inletTable, Int& outletTable) {
    const ports::Counts counts = ports::countsOf(block);
    inlets = counts.inlets;
    materialInlets = counts.inlets - counts.heatInlets;
    outlets = counts.outlets;
    materialOutlets = counts.outlets - counts.heatOutlets;
    // Both tables are declared before either has values, so CurrentTable then holds the outlet
    // table. A header for the inlets needs CurrentTable set back to inletTable.
    inletTable = portTable("INLET", inlets);
    outletTable = portTable("OUTLET", outlets);
}

// devhost has no separate summary of a tower, and no identifiers for its parts.
void UTL_TOWR_SMRY(const Int& block, const Int&, Int*, const Int&, Real*) {
    calls::record("UTL_TOWR_SMRY", block);
}
void CU_SUMGUID(const Int& block, const Int&, Int*, const Int& names, const Int&, const Int& count,
                const Int& kind) {
    calls::record("CU_SUMGUID", block, names, count, kind);
}

void HDB_INTCHR(const Int& value, const Int&, const Int& characters, const Int*, Int* text, Int& words) {
    // Rounds up to whole words of four characters: 5 characters take 2 words, for which `text`
    // must have room.
    words = (characters + 3) / 4;
    packText(std::to_string(value), text, words);
}
