// Prints the tables of the summary. A column's heading is the host's property code with component, phase, basis,
// name and units; a value's other set members name its row.
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "devhost/host/text.h"
#include "devhost/summary/reader.h"
#include "devhost/summary/tokens.h"

namespace devhost::summary {
namespace {

// Returns the index of a name and appends the name if it is new, so rows and headings keep the
// order of their first appearance.
std::size_t placeOf(const std::string& name, std::vector<std::string>& names) {
    const auto found = std::ranges::find(names, name);
    if (found != names.end()) return found - names.begin();
    names.push_back(name);
    return names.size() - 1;
}

void append(std::string& text, const std::string& word) {
    if (!word.empty()) text += (text.empty() ? "" : " ") + word;
}

// In a column, entry 0 is the heading and entry r + 1 belongs to rows[r]. A column may end before
// the last row; join and print fill it up when they need the full length.
struct Grid {
    explicit Grid(const Table& table) : name(table.name) {
        std::vector<std::string> headings;
        for (const Cell& cell : table.cells) {
            std::string row, heading = cell.property != 0 ? std::to_string(cell.property) : "";
            for (const auto& [kind, member] : cell.place) {
                // These four kinds go into the heading, and other kinds name the row together with
                // their member. A mole balance value with NAME MOLE and SIDE IN gets the row "SIDE
                // IN" and, in refinery units, the heading "MOLE KMOL/HR".
                const bool across = kind == "COMPONENTS" || kind == "PHASE" || kind == "BASIS" || kind == "NAME";
                append(across ? heading : row, across ? member : kind + ' ' + member);
            }
            if (cell.units != 0) append(heading, report::unitOfIndex(cell.units).label);
            const std::size_t r = placeOf(row, rows), c = placeOf(heading, headings);
            // headings and columns grow together, so an index equal to the number of columns means
            // that placeOf has just added this heading.
            if (c == columns.size()) columns.push_back({heading});
            columns[c].resize(std::max(columns[c].size(), r + 2));
            columns[c][r + 1] = shown(cell.value);
        }
    }

    /// Adds the columns of a table with the same rows, or the rows of a table with the same columns.
    bool join(const Grid& next) {
        if (next.name != name) return false;
        // Equal rows are tested first, so tables that agree in both rows and columns are put side
        // by side.
        if (next.rows == rows) {
            columns.insert(columns.end(), next.columns.begin(), next.columns.end());
            return true;
        }
        if (!std::ranges::equal(columns, next.columns, [](auto& a, auto& b) { return a[0] == b[0]; }))
            return false;
        for (std::size_t c = 0; c < columns.size(); ++c) {
            // Filling up to the old number of rows makes the new values start beside the first new
            // row. Therefore rows itself may grow only after this loop. The other table's heading
            // is skipped.
            columns[c].resize(rows.size() + 1);
            columns[c].insert(columns[c].end(), next.columns[c].begin() + 1, next.columns[c].end());
        }
        rows.insert(rows.end(), next.rows.begin(), next.rows.end());
        return true;
    }

    /// Prints the table. Columns that don't fit in a line are printed in further blocks.
    void print(std::vector<std::string>& lines) const {
        constexpr std::size_t lineLength = 130;
        std::vector<std::string> first = {name}, block;
        first.insert(first.end(), rows.begin(), rows.end());
        // The texts must not be empty as a list; the table's name and the headings ensure this.
        const auto widest = [](const auto& texts) {
            return std::ranges::max(texts, {}, &std::string::size).size();
        };
        // Prints the finished block after a blank line and starts the next one with the row
        // labels. The first call finds no block and only sets it up, so the labels must have their
        // full width before it.
        const auto flush = [&] {
            if (!block.empty()) lines.emplace_back();
            for (const std::string& line : std::exchange(block, first)) lines.push_back(trimmed(line));
        };
        const std::size_t firstWidth = widest(first);
        for (std::string& label : first) label.resize(firstWidth, ' ');
        flush();
        for (std::vector<std::string> column : columns) {
            const std::size_t width = widest(column) + 2;
            // The first condition lets a column that is wider than a line stand alone in its
            // block, instead of printing a block with labels only.
            if (block[0].size() > firstWidth && block[0].size() + width > lineLength) flush();
            column.resize(block.size());
            for (std::size_t r = 0; r < block.size(); ++r)
                block[r] += std::string(width - column[r].size(), ' ') + column[r];
        }
        flush();
    }

    std::string name;
    std::vector<std::string> rows;
    std::vector<std::vector<std::string>> columns;  // each starts with its heading
};

}  // namespace

std::vector<std::string> lines(const Records& records) {
    std::vector<Grid> grids;
    // A table is joined only to the grid just before it, so tables separated by a different one
    // stay apart and the order of the stream is kept.
    for (const Table& table : records.tables)
        if (Grid grid(table); grids.empty() || !grids.back().join(grid)) grids.push_back(std::move(grid));
    std::vector<std::string> text;
    for (const Grid& grid : grids) grid.print(text);
    text.emplace_back();
    text.push_back("summary: " + std::to_string(records.sets) + " sets, " + std::to_string(records.tables.size()) +
                   " tables, " + (records.fault.empty() ? "well-formed" : "then a fault in " + records.fault));
    return text;
}

}  // namespace devhost::summary
