// Stores the pattern of a model, sorts it, groups its variables for the derivatives, and checks it.
#include "devhost/engine/structure.h"

#include <algorithm>
#include <numeric>
#include <span>
#include <string_view>
#include <utility>

#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/text.h"
#include "host/engine/opx_structure.h"
#include "host/hdb.h"
#include "host/text/output_units.h"

namespace devhost::structure {

namespace {

/// Lists of numbers, stored one after the other: the columns of each row, or the rows of each column. All count
/// from 0.
struct Lists {
    std::vector<Int> starts{0};
    std::vector<Int> entries;

    Int size() const { return std::ssize(starts) - 1; }
    std::span<const Int> operator[](Int i) const {
        return {entries.data() + starts[i], entries.data() + starts[i + 1]};
    }
};

/// Sorts the `values` into lists by their `keys`. Each list keeps the given order.
Lists listsBy(const std::vector<Int>& keys, const std::vector<Int>& values, Int lists) {
    Lists result{std::vector<Int>(lists + 1), std::vector<Int>(values.size())};
    for (const Int key : keys) ++result.starts[key + 1];
    std::partial_sum(result.starts.begin(), result.starts.end(), result.starts.begin());
    std::vector<Int> next = result.starts;
    for (std::size_t k = 0; k < keys.size(); ++k) result.entries[next[keys[k]]++] = values[k];
    return result;
}

/// Turns lists of rows by column into lists of columns by row, or the reverse. Each new list is in ascending
/// order.
Lists transposed(const Lists& given, Int lists) {
    std::vector<Int> owners;
    for (Int i = 0; i < given.size(); ++i) owners.insert(owners.end(), given[i].size(), i);
    return listsBy(given.entries, owners, lists);
}

struct State {
    std::vector<std::string> complaints;
    Lists columnsOfRow;  // of the last grouped model, since the check doesn't get the columns
};

State& state() {
    static State current;
    return current;
}

void complain(std::string text, Int unit = HDB_GLOBAL[tower::Global::HistoryUnit]) {
    REC_WRITE(unit, text.data(), text.size());
    state().complaints.push_back(std::move(text));
}

void compareCounts(std::string_view block, std::string_view what, Int found, Int counted, Int unit, Int& errors) {
    if (found == counted) return;
    ++errors;
    complain("model " + trimmed(block) + ": " + std::to_string(found) + " " + std::string(what) + " registered, " +
                 std::to_string(counted) + " counted",
             unit);
}

/// Groups the columns by column colouring (Curtis, Powell, Reid): each column gets the first group that none of
/// its neighbours has. The columns with the most neighbours come first.
std::vector<Int> groupsOf(const Lists& rowsOfColumn, const Lists& columnsOfRow) {
    const Int variables = rowsOfColumn.size();
    std::vector<Int> order(variables), neighbours(variables), group(variables), barredFor(variables + 2, -1);
    std::iota(order.begin(), order.end(), 0);
    for (const Int column : order)
        for (const Int row : rowsOfColumn[column]) neighbours[column] += std::ssize(columnsOfRow[row]);
    std::ranges::stable_sort(order, [&](Int a, Int b) { return neighbours[a] > neighbours[b]; });
    for (const Int column : order) {
        for (const Int row : rowsOfColumn[column])
            for (const Int other : columnsOfRow[row]) barredFor[group[other]] = column;
        for (group[column] = 1; barredFor[group[column]] == column;) ++group[column];
    }
    return group;
}

/// Returns the largest number of variables in a row. All these variables need different groups, so at least this
/// many groups are necessary.
Int widestRow(const Lists& columnsOfRow) {
    Int widest = 0;
    for (Int row = 0; row < columnsOfRow.size(); ++row) {
        Int width = 0, previous = -1;
        for (const Int column : columnsOfRow[row]) width += column != std::exchange(previous, column);
        widest = std::max(widest, width);
    }
    return widest;
}

/// Matches each row with a different solved variable, and changes earlier matches where necessary (augmenting
/// paths). Returns the rows that remain without a variable.
std::vector<Int> unmatchedRows(const Lists& columnsOfRow, std::string_view flags) {
    constexpr Int none = -1;
    std::vector<Int> rowOf(flags.size(), none), columnOf(columnsOfRow.size(), none);
    std::vector<Int> reachedFrom(flags.size()), searchedFor(flags.size(), none), unmatched, queue;
    const auto nearestFreeColumn = [&](Int start) {
        queue.assign(1, start);
        for (std::size_t i = 0; i < queue.size(); ++i)
            for (const Int column : columnsOfRow[queue[i]]) {
                if (flags[column] != 'B' || std::exchange(searchedFor[column], start) == start) continue;
                reachedFrom[column] = queue[i];
                if (rowOf[column] == none) return column;
                queue.push_back(rowOf[column]);
            }
        return none;
    };
    for (Int row = 0; row < columnsOfRow.size(); ++row) {
        Int column = nearestFreeColumn(row);
        if (column == none) unmatched.push_back(row);
        while (column != none) {
            rowOf[column] = reachedFrom[column];
            column = std::exchange(columnOf[rowOf[column]], column);
        }
    }
    return unmatched;
}

/// Returns why the model can't be solved, or an empty text.
std::string flaw(Int equations, const Int* rowStarts, std::string_view flags, const char* names) {
    constexpr std::size_t nameLength = 65;
    const Lists& pattern = state().columnsOfRow;
    const auto sameStart = [](Int kept, Int given) { return kept + 1 == given; };
    if (pattern.size() != equations ||
        !std::equal(pattern.starts.begin(), pattern.starts.end(), rowStarts, sameStart) ||
        std::ranges::any_of(pattern.entries, [&](Int column) { return column >= std::ssize(flags); }))
        return "the checked model is not the last grouped one";
    if (flags.find_first_not_of("BN") != flags.npos) return "a variable is neither solved nor fixed";

    std::string text;
    if (const Int solved = std::ranges::count(flags, 'B'); solved != equations)
        text = " " + std::to_string(solved) + " solved variables for " + std::to_string(equations) + " equations;";
    for (const Int row : unmatchedRows(pattern, flags))
        text += " no variable left for " + trimmed({names + nameLength * row, nameLength}) + ";";
    return text.empty() ? text : "the model can't be solved:" + text;
}

}  // namespace

const std::vector<std::string>& complaints() {
    return state().complaints;
}

void reset() {
    state() = {};
}

}  // namespace devhost::structure

using namespace devhost;
using namespace devhost::structure;

void OPX_NEXT_NZ(const Int& code1, const Int& code2, const Int& code3, const Int& code4, const Int& row,
                 Int& count, Int* rows, Int* columns, const Int& column) {
    if (code1 != -1 || (code2 != -1 && code2 != 0) || (code3 != 1 && code3 != 3) || code4 != 0)
        complain("a nonzero of row " + std::to_string(row) + " comes with unknown codes");
    if (code2 != -1 || code3 != 1) calls::record("OPX_NEXT_NZ", code2, code3);  // usual codes are too frequent
    // A section's numbers are shifted later. An absent variable would then look like a variable of the previous
    // section.
    if (row < 1 || column < 1)
        complain("nonzero in row " + std::to_string(row) + ", column " + std::to_string(column));
    rows[count] = row;
    columns[count] = column;
    ++count;
}

void OPX_MEQNCHK(const char* blockId, const Int& two, const Int& lastRow, const Int& equations,
                 const Int& standardUnit, const Int& errorUnit, Int& errors, std::size_t idLength) {
    calls::record("OPX_MEQNCHK", two, lastRow, equations, standardUnit, errorUnit);
    compareCounts({blockId, idLength}, "equations", lastRow, equations, errorUnit, errors);
}

void OPX_NZCHK(const char* blockId, const Int& two, const Int& registered, const Int& nonzeros,
               const Int& standardUnit, const Int& errorUnit, Int& errors, std::size_t idLength) {
    calls::record("OPX_NZCHK", two, registered, nonzeros, standardUnit, errorUnit);
    compareCounts({blockId, idLength}, "nonzeros", registered, nonzeros, errorUnit, errors);
}

void OPX_GROUP(const Int& equations, const Int& variables, const Int& nonzeros, Int* rows, Int* columns,
               Int* groupOfVariable, Int& groups, Int& fewestGroups, Int& status, Int* rowStarts, Int* columnWork,
               Int* work, const Int& workLength) {
    calls::record("OPX_GROUP", equations, variables, nonzeros, workLength);
    status = groups = fewestGroups = 0;
    state().columnsOfRow = {};
    if (answers().groupingFails) return;
    if (equations < 1 || variables < 1 || nonzeros < 1 || workLength < std::max(6 * variables, equations))
        return complain("nothing to group, or not enough work space");
    std::vector<Int> rowOf(nonzeros), columnOf(nonzeros);
    for (Int k = 0; k < nonzeros; ++k) {
        if (rows[k] < 1 || rows[k] > equations || columns[k] < 1 || columns[k] > variables)
            return complain("nonzero " + std::to_string(k + 1) + " lies outside the model");
        rowOf[k] = rows[k] - 1;
        columnOf[k] = columns[k] - 1;
    }

    const Lists rowsOfColumn = listsBy(columnOf, rowOf, variables);
    const Lists& columnsOfRow = state().columnsOfRow = transposed(rowsOfColumn, equations);
    const auto fromOne = [](Int index) { return index + 1; };
    std::ranges::transform(columnsOfRow.starts, rowStarts, fromOne);
    std::ranges::transform(columnsOfRow.entries, columns, fromOne);
    for (Int row = 0; row < equations; ++row)
        std::fill_n(rows + columnsOfRow.starts[row], columnsOfRow[row].size(), row + 1);

    const std::vector<Int> group = groupsOf(rowsOfColumn, columnsOfRow);
    std::ranges::copy(group, groupOfVariable);
    groups = std::ranges::max(group);
    fewestGroups = widestRow(columnsOfRow);
    std::ranges::transform(rowsOfColumn.starts, columnWork, fromOne);
    columnWork[variables + 1] = 0;
    std::fill_n(work, workLength, -1);
    status = 1;
}

void OPX_SPSCHK(const Int& variables, const Int& equations, const Int* rowStarts, const Int* columnWork,
                const char* flags, char* work, const char* equationNames, Int& status, std::size_t flagLength,
                std::size_t workLength, std::size_t nameLength) {
    std::fill_n(work, 30 * variables, '?');
    std::string text;
    if (answers().checksStructure)
        text = flaw(equations, rowStarts, {flags, static_cast<std::size_t>(variables)}, equationNames);
    if (flagLength != 1 || workLength != 1 || nameLength != 1 || columnWork[variables] != rowStarts[equations])
        text = "the structure check has other arguments than the grouping returned";
    status = text.empty() ? 0 : 1;
    calls::record("OPX_SPSCHK", variables, equations, status);
    if (status != 0) complain(std::move(text));
}

Int OPX_MAXGROUP() {
    return answers().groupsInOnePass;
}
