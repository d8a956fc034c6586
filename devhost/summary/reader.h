// Reads the summary stream like a results browser, into named tables. Each value has its property, its place and
// its units. The reader uses only the grammar, not the writers, so it finds their errors.
//
// A stream is well-formed when
//   - every record ends and every list is closed,
//   - sets and tables are numbered without gaps,
//   - a set is declared before it is used, and a table before its header,
//   - every declared table gets its values once, as many as its sets have combinations,
//   - each value is of its property's kind (the real missing marker is valid for any kind),
//   - exactly the values of a property with a physical type are followed by the units index of that type.
// Some records intentionally deviate from these rules. The reader accepts and lists these cases, see Deviation.
#pragma once

#include <map>
#include <set>
#include <string>
#include <variant>
#include <vector>

#include "devhost/report/report.h"

namespace devhost::summary {

/// The set members to which a value belongs, by the kinds of their sets: {{"TRAY_NO", "3"}, {"COMPONENTS", "C3"}}.
using Place = std::map<std::string, std::string>;

struct Cell {
    Int property;  // the host's code; 0 if the place identifies the property
    Place place;
    std::variant<Int, Real, std::string> value;  // a text has no blanks at its end
    Int units = 0;                               // the index; 0 without units
};

struct Table {
    std::string name;
    Int block;
    std::vector<Cell> cells;
};

enum class Deviation {
    SectionMark,      // "COL " and its number open a list that isn't closed or ended
    BalanceHead,      // the header of the balance follows its declaration without an end
    EndAmongValues,   // a record ends in the design specifications or key components
    DifferenceUnits,  // the error of a specification has the units index of its values
    PortWithoutRow,   // an inlet of unknown kind has no row; if it is the last one, the list stays open
    SeparateUnits,    // a property set may have separate units
};

struct HOST_SYMBOL Records {
    /// Returns the values of a property in all tables of this name, in order. `place` may be incomplete.
    std::vector<Cell> cells(const std::string& table, Int property, const Place& place = {}) const;
    /// Returns the only such value. Throws std::out_of_range if there is none or more than one.
    Cell cell(const std::string& table, Int property, const Place& place = {}) const;
    Real real(const std::string& table, Int property, const Place& place = {}) const;
    bool has(const std::string& table) const;

    Int sets = 0;
    std::vector<Table> tables;  // a record of one stage's properties is a table "TRAY"
    std::set<Deviation> deviations;
    std::string fault;  // the first one, after which the records are unreliable; empty for a well-formed stream
};

HOST_SYMBOL Records read(const std::vector<report::Item>& items = report::summaryItems());

/// Returns the tables as text. Successive tables with the same name are joined if they have the same rows or the
/// same columns.
HOST_SYMBOL std::vector<std::string> lines(const Records& records);

}  // namespace devhost::summary
