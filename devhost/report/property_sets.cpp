/*
 * Builds property sets in the host's pool, reads them back and evaluates them for a stage.
 * makePropertySet() expands each property into values and stores them as parallel lists, whose
 * record numbers go into one main record. valuesOf() turns such a record back into values, finding
 * type and code again by name. The routines that take set numbers all use it, so counts, names,
 * codes and results follow the same order. A name outside the table known throws
 * std::invalid_argument.
 */
#include "devhost/report/property_sets.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <stdexcept>
#include <string_view>

#include "devhost/host/host.h"
#include "devhost/host/strict.h"
#include "devhost/host/text.h"
#include "devhost/report/report.h"
#include "devhost/thermo/stream_property.h"
#include "host/physical_types.h"
#include "host/pool.h"
#include "host/report/report_writers.h"
#include "host/streams/property_set.h"

namespace devhost::report {

using namespace tower;

namespace {

constexpr Int recordWords = 25, unitWords = 4, headingWords = 12;

struct Known {
    std::string_view name;
    Int type, code;
    bool byComponent = false;
};
// A code doesn't identify a property: TEMP, TBPT and D86T share 31. That is why values are looked
// up by name.
const Known known[] = {
    {"TEMP", PhysicalType::Temperature, 31}, {"MOLEFLOW", PhysicalType::MoleFlow, 33},
    {"MW", PhysicalType::None, 269},         {"RHO", PhysicalType::Density, 383},
    {"MU", PhysicalType::Viscosity, 932},    {"MOLEFRAC", PhysicalType::None, 34, true},
    {"TBPT", PhysicalType::Temperature, 31}, {"D86T", PhysicalType::Temperature, 31},
};

const Known& knownAs(const std::string& name) {
    const auto found = std::ranges::find(known, name, &Known::name);
    if (found == std::end(known)) throw std::invalid_argument("unknown property " + name);
    return *found;
}

// numbersRecord() takes integers, so the record is first created with as many zeros as there are
// values and then overwritten through the pool's view of reals.
Int realsRecord(const std::vector<Real>& values) {
    const Int record = numbersRecord(std::vector<Int>(values.size()));
    std::ranges::copy(values, &poolReal(HDB_LOCATR(record)));
    return record;
}

// Joins the values of several sets in the order of their numbers. The call inside needs its
// qualifier, because this overload hides the one for a single set.
std::vector<SetValue> valuesOf(Int sets, const Int* ids) {
    std::vector<SetValue> values;
    for (Int p = 0; p < sets; ++p) std::ranges::copy(report::valuesOf(ids[p]), std::back_inserter(values));
    return values;
}

}  // namespace

Int makePropertySet(const PropertySet& set) {
    std::vector<Int> record(recordWords, 0), names, types, components, phases, codes;
    std::vector<Real> qualifiers;
    for (const auto& [name, phase, percent] : set.properties) {
        const Known& property = knownAs(name);
        // A property by component gives one value for each component of the set, and none if the
        // set lists no components. MOLEFRAC with three components and TEMP together give four
        // values.
        for (std::size_t i = 0; i < (property.byComponent ? set.components.size() : 1); ++i) {
            names.resize(names.size() + 2);
            // The list has just grown by two words, so the address before the last word is the
            // start of this name.
            devhost::packText(name, &names.back() - 1, 2);
            types.push_back(property.type);
            components.push_back(property.byComponent ? componentNumber(set.components[i]) : 0);
            // For a property by component, the component's number takes the place of the
            // percentage, which is then ignored.
            qualifiers.push_back(property.byComponent ? static_cast<Real>(components.back()) : percent);
            phases.push_back(phase);
            // A phase with the value 2 would give 120, or 121 for a property by component.
            codes.push_back(100 + 10 * phase + property.byComponent);
        }
        if (phase != PropertySet::Total)
            record[phase == PropertySet::Vapour ? PropertySetWord::ForVapour : PropertySetWord::ForLiquid] = 1;
    }
    devhost::packText("PROPS", &record[PropertySetWord::Id], 2);
    record[PropertySetWord::Values] = std::ssize(types);
    record[PropertySetWord::Names] = numbersRecord(names);
    record[PropertySetWord::Types] = numbersRecord(types);
    record[PropertySetWord::Units] = numbersRecord(std::vector<Int>(unitWords * types.size(), 0));
    record[PropertySetWord::Components] = numbersRecord(components);
    record[PropertySetWord::Phases] = numbersRecord(phases);
    record[PropertySetWord::FirstQualifiers] = realsRecord(qualifiers);
    record[PropertySetWord::SecondQualifiers] = realsRecord(std::vector<Real>(types.size(), missingReal()));
    record[PropertySetWord::Kinds] = numbersRecord(codes);
    // The main record is stored last, since it has to contain the numbers of its lists by then.
    // Its own number is what the other routines receive as the set.
    return numbersRecord(record);
}

std::vector<SetValue> valuesOf(Int set) {
    const Int record = HDB_LOCATI(set);
    const auto list = [&](Int word) { return propertySetInts(record, word).data(); };
    std::vector<SetValue> values;
    for (Int i = 0; i < poolInt(record + PropertySetWord::Values); ++i) {
        const std::string name = devhost::unpackTrimmed(list(PropertySetWord::Names) + 2 * i, 2);
        // Only the text before the first blank is looked up. Without a blank, find() returns npos
        // and substr() keeps the whole name.
        const Known& property = knownAs(name.substr(0, name.find(' ')));
        values.push_back({property.name, PropertySet::Phase(list(PropertySetWord::Phases)[i]),
                          list(PropertySetWord::Components)[i], property.type, property.code,
                          propertySetReals(record, PropertySetWord::FirstQualifiers)[i + 1]});
    }
    return values;
}

}  // namespace devhost::report

using namespace devhost;
using namespace devhost::report;

// The four needs have different values, to check that the library passes them to KPK_UPACKI in the right order.
void KPK_UPPNPT(const Int& sets, const Int* ids, Int& values, Int& need1, Int& need2, Int& need3, Int& need4) {
    values = std::ssize(valuesOf(sets, ids));
    need1 = 1;
    need2 = 2;
    need3 = 3;
    need4 = 4;
}

// The caller's lists need room for as many values as KPK_UPPNPT has counted: two words for each
// name, four for each unit and one in each other list.
void HTC_UPPLOD(const Int& sets, const Int* ids, Int* names, Int* types, Int* units, Int* notes1, Int* phases,
                Int* plotCodes, Int* notes3, Real* reals1, Real* reals2, Real* reals3, Int* components) {
    Int v = 0;
    for (const SetValue& value : valuesOf(sets, ids)) {
        devhost::packText(value.name, names + 2 * v, 2);
        types[v] = value.type;
        std::fill_n(units + unitWords * v, unitWords, 0);
        phases[v] = value.phase;
        components[v] = value.component;
        plotCodes[v] = notes1[v] = notes3[v] = 0;
        reals1[v] = reals2[v] = reals3[v] = 0;
        ++v;
    }
}

void HTC_TGHEAD(const Int&, const Int&, const Int&, Int*, const Int&, const Int& values, const Int& headingCount,
                const Int* names, const Int* phases, const Int*, const Int* types, const Int*, const Int&,
                const Int*, Int* headings, const Int* components, Int* unitCodes) {
    strict::require(headingCount == values + 1, "the stage number has a heading, too");
    devhost::packText("STAGE", headings, headingWords);
    // The first heading and the first pair of unit codes belong to the stage number. Value v
    // therefore uses heading v + 1: the first value starts at word 12 of the headings and at unit
    // code 2.
    unitCodes[0] = unitCodes[1] = 0;
    for (Int v = 0; v < values; ++v) {
        const char* const phase = phases[v] == PropertySet::Vapour   ? "VAPOR"
                                  : phases[v] == PropertySet::Liquid ? "LIQUID"
                                                                     : "";
        // Component numbers count from 1, and 0 stands for a value without a component.
        const std::string component = components[v] > 0 ? model()[static_cast<int>(components[v] - 1)].id : "";
        // Four fields of 8 characters, the last one blank, put the unit's label at character 33 as
        // long as no field is longer.
        devhost::packText(formatted("%-8s%-8s%-8s%-8s%s", devhost::unpackTrimmed(names + 2 * v, 2).c_str(), phase,
                                    component.c_str(), "", unit(types[v]).label),
                          headings + (v + 1) * headingWords, headingWords);
        unitCodes[2 * v + 2] = types[v];
        unitCodes[2 * v + 3] = types[v] != 0 ? unitsIndex(types[v]) : 0;
    }
}

// Writes one code more than there are values: the leading 0 is for the stage number, as in the
// headings.
void HTC_TGSIDS(const Int&, const Int&, const Int& sets, const Int* ids, const Int&, const Int&, Int* codes) {
    *codes = 0;
    for (const SetValue& value : valuesOf(sets, ids)) *++codes = value.code;
}

// Needs 3 and 4 come before 1 and 2 in this signature, unlike in KPK_UPPNPT, so the parameters
// must not be put in numerical order.
void KPK_UPACKI(const Int&, const Int& sets, const Int* ids, const Int& need3, const Int& need4, const Int& need1,
                const Int& need2, const Int&, const Int&, const Int&, const Real& T, const Real& P,
                const Real& vapourFraction, const Real& liquidFraction, const Real&, const Real&, Real* stream,
                const Int&, const Int&, const Int&, const Int&, const Int*, const Int&, const Int&, const Int&,
                const Int&, const Real&, const Int&, const Int&, const Int& components, const Int* list,
                const Real* mixed, const Real* liquid, const Real*, const Real*, const Real* vapour, const Real*,
                const Real& flowFactor, const Int&, Real* values, Int& result, const Int&, Int*) {
    strict::require(need1 == 1 && need2 == 2 && need3 == 3 && need4 == 4,
                    "the needs of property sets are mixed up");
    strict::require(strict::openBrackets() > 0, "property sets are evaluated outside a bracket");
    for (Int i = 0; i < components; ++i) {
        // The phase compositions are indexed by position in the list, but the stream by component
        // number from 1, hence the subtraction.
        const Real whole = vapourFraction * vapour[i] + liquidFraction * liquid[i];
        // The mixture may include water that separates from the top liquid by subcooling.
        strict::require(std::abs(stream[list[i] - 1] - whole) < 1e-12 && std::abs(mixed[i] - whole) < 0.01,
                        "a stage's mixture isn't that of its phases");
    }
    // The total flow follows the component entries in the stream.
    const Real flow = flowFactor * stream[model().size()];
    for (const SetValue& value : valuesOf(sets, ids)) {
        StreamState state{T, P, flow};
        Real vapourShare = vapourFraction;
        // With a flow of 10 and a vapour fraction of 0.3, a vapour value sees a flow of 3 and a
        // share of 1, a liquid value a flow of 7 and a share of 0. A total value keeps 10 and 0.3.
        if (value.phase != PropertySet::Total) {
            vapourShare = value.phase == PropertySet::Vapour ? 1 : 0;
            state.flow *= value.phase == PropertySet::Vapour ? vapourFraction : liquidFraction;
        }
        // Both phases cover the whole model, so components that aren't in the list stay at 0.
        state.liquid = state.vapour = std::vector<double>(model().size(), 0.0);
        for (Int i = 0; i < components; ++i) {
            state.liquid[list[i] - 1] = (1 - vapourShare) * liquid[i];
            state.vapour[list[i] - 1] = vapourShare * vapour[i];
        }
        // A property without a result still takes its place as a missing value; otherwise the
        // values after it would move up to the wrong columns.
        const auto property = streamProperty(model(), {value.name, value.qualifier}, state);
        *values++ = property ? property->value : missingReal();
    }
    result = 0;
}
