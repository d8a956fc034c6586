/*
 * Turns sets, tables and values into single items and passes them to the host through HDB_SUMOUT;
 * table headers go through OUTW_SUMBHD. The larger functions are built from the small ones: a set
 * or declaration starts with a number from the counters in HDB_SUMGLB, adds its members and closes
 * with end(). Those counters are the shared state, so the order of calls fixes the numbers. A set
 * must be complete before the declaration of a table that refers to it begins, since both go into
 * the same stream. After declaration and header the caller writes the values and calls
 * endValues().
 */
#include "summary/writer.h"

#include <string>
#include <vector>

#include "block/names.h"
#include "host/pool.h"

namespace tower::summary {
namespace {

// HDB_SUMOUT tells the kind of an item by its length argument: these two values, or a positive
// number of characters for a text.
constexpr Int anInteger = 0, aReal = -1;

/// Writes an integer or a text. The host also needs a value for the unused real.
void item(Int code, Int n, const Int* data) {
    HDB_SUMOUT(code, n, data, HDB_INITV[InitialReal::Real]);
}

}  // namespace

void integer(Int value, Code code) {
    item(code, anInteger, &value);
}

void real(Real value, Code code) {
    HDB_SUMOUT(code, aReal, &HDB_INITV[InitialInt::Integer], value);
}

void text(std::string_view characters, Code code) {
    // A length of 0 would mean an integer.
    text(characters, characters.empty() ? 1 : characters.size(), code);
}

void text(std::string_view characters, std::size_t length, Code code) {
    // A word holds four characters, so the count is rounded up: 5 characters need (5 + 3) / 4 = 2
    // words.
    std::vector<Int> words((length + 3) / 4);
    packText(characters.substr(0, length), words.data(), static_cast<Int>(words.size()));
    item(code, static_cast<Int>(length), words.data());
}

void open() {
    text(" ", Opens);
}

void close() {
    text(" ", Closes);
}

void end() {
    // The code marks this item as an end; its integer is a mere placeholder.
    item(missingInt(), anInteger, &HDB_INITV[InitialInt::Integer]);
}

Int unitsIndex(Int type) {
    if (type < 1) return 0;
    // The units record has one entry per physical type, starting with type 1, hence the - 1.
    return poolInt(HDB_LOCATI(HDB_SUMGLB[SummaryWord::UnitsRecord]) + type - 1);
}

void value(Int type, Real converted, Code code) {
    // The layout code goes with the number, and the units follow as a second item. With Closes
    // they would fall outside the list, so lists of values are closed by endValues().
    real(converted, code);
    if (type != PhysicalType::None) integer(unitsIndex(type), Units);
}

void convertedValue(Int type, Real internal, Code code, NumberForm form) {
    value(type, type == PhysicalType::None ? internal : inReportUnits(type, internal, form).value, code);
}

Int beginSet() {
    // Takes the number and advances the counter in one step: at 7 the record begins with ID_7 and
    // the next set gets 8.
    const Int number = HDB_SUMGLB[SummaryWord::NextSet]++;
    text("IDSET");
    text("ID_", Joined);
    integer(number);
    return number;
}

Int beginSet(std::string_view kind) {
    const Int number = beginSet();
    text(kind, Alone);
    return number;
}

Int setOfOne(std::string_view kind, Int member) {
    const Int number = beginSet(kind);
    integer(member, Alone);
    end();
    return number;
}

Int numberedSet(std::string_view kind, Int n) {
    const Int number = beginSet(kind);
    open();
    // "#" joined to n stands for the whole range, so 20 stages take a single member, (#20).
    text("#", Joined);
    integer(n, Closes);
    end();
    return number;
}

Int stripperSet(const BlockInput& tower, Int stripper) {
    const auto id = stripperId(tower, stripper);
    if (!id) return setOfOne("N_STRIP", stripper);
    const Int number = beginSet("N_STRIP");
    text(*id, Alone);
    end();
    return number;
}

Int componentSet(const ColumnBlock& tower) {
    const Int count = tower.columnComponents;
    // The counts alone decide. The result is then a marker, which setReference() writes as NCC.
    if (count == hostComponentCount()) return allComponents;
    const Int number = beginSet("COMPONENTS");
    for (Int c = 1; c <= count; ++c) text(componentName(tower.componentList()[c]), counted(c, count));
    // The loop wrote nothing, so one blank item both opens and closes the list.
    if (count == 0) text(" ", Alone);
    end();
    return number;
}

void member(const Property& property, Code code, Qualifier qualifier, Code last) {
    integer(property.code, code);
    if (qualifier == Qualifier::Joined) {
        text("*", Joined);
        integer(property.values, last);
    } else {
        // Builds the qualifier from a single digit, so Property::Values must stay below 10.
        text(std::string{'*', static_cast<char>('0' + property.values)}, last);
    }
    if (property.type != PhysicalType::None) integer(property.type, Units);
}

Int propertySet(std::span<const Property> properties, Qualifier qualifier, ListEnd listEnd) {
    const Int number = beginSet("PROPERTIES");
    // The first and last members are found by address. A single property is both, so its code
    // opens the list and, with ListEnd::LastMember, its qualifier closes it.
    for (const Property& property : properties)
        member(property, &property == &properties.front() ? Opens : Plain, qualifier,
               &property == &properties.back() && listEnd == ListEnd::LastMember ? Closes : Plain);
    if (listEnd == ListEnd::Blank) text(" ", properties.empty() ? Alone : Closes);
    end();
    return number;
}

void beginTable() {
    const Int number = HDB_SUMGLB[SummaryWord::NextTable]++;
    // beginTable() also records the number as that of the current table, so the header must follow
    // before another table begins.
    HDB_SUMGLB[SummaryWord::CurrentTable] = number;
    text("LSET");
    text("L_", Joined);
    integer(number);
}

void setReference(Int set, Code code) {
    text("%ID_", Joined);
    if (set == allComponents) return text("NCC", code);
    integer(set, code);
}

void declareTable(std::span<const Int> sets, ListEnd listEnd) {
    beginTable();
    open();
    for (std::size_t i = 0; i < sets.size(); ++i) {
        // {8, noSet, 7} gives (%ID_8 & %ID_7). The first entry must be a real set, because "&"
        // precedes each later one; with ListEnd::LastMember the last must be one too, as it closes
        // the list.
        if (sets[i] == noSet) continue;
        if (i > 0) text("&");
        setReference(sets[i], i + 1 == sets.size() && listEnd == ListEnd::LastMember ? Closes : Plain);
    }
    if (listEnd == ListEnd::Blank) close();
    end();
}

void tableHeader(Int block, std::string_view name) {
    OUTW_SUMBHD(block, packed<3>(name).data(), 0);
}

void table(Int block, std::string_view name, std::initializer_list<Int> sets, ListEnd listEnd) {
    declareTable(std::span(sets.begin(), sets.size()), listEnd);
    tableHeader(block, name);
}

void beginValues(Int block, std::string_view name, const Property& property,
                 std::initializer_list<Int> furtherSets) {
    // The property set comes first in the declaration, so it runs fastest.
    std::vector<Int> sets = {propertySet({&property, 1}, Qualifier::Joined)};
    sets.insert(sets.end(), furtherSets);
    declareTable(sets);
    tableHeader(block, name);
    open();
}

void endValues() {
    close();
    end();
}

}  // namespace tower::summary
