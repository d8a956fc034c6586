// Reads the summary stream as a results browser does: into named tables whose values know their property, their
// place and their units. It knows the grammar and nothing of the writers, so it finds what they get wrong.
//
// A stream is well-formed when
//   - every record ends and every list is closed,
//   - sets and tables are numbered without gaps,
//   - a set is declared before it is used, and a table before its header,
//   - every declared table gets its values once, as many as its sets have combinations,
//   - each value is of its property's kind (the real missing marker stands for any kind),
//   - exactly the values of a property with a physical type are followed by the units index of that type.
// Some records depart from this on purpose; the reader lets them pass and names them, see Liberty.
#pragma once

#include <map>
#include <set>
#include <string>
#include <variant>
#include <vector>

#include "devhost/report/report.h"

namespace devhost::summary {

/// The members that a value belongs to, by the kinds of their sets: {{"TRAY_NO", "3"}, {"COMPONENTS", "C3"}}.
using Place = std::map<std::string, std::string>;

struct Cell {
    Int property;  // the host's code; 0 where the place says what it is
    Place place;
    std::variant<Int, Real, std::string> value;  // a text comes without blanks at its end
    Int units = 0;                               // the index, 0 without one
};

struct Table {
    std::string name;
    Int block;
    std::vector<Cell> cells;
};

enum class Liberty {
    SectionMark,      // "COL " and its number open a list that nothing closes or ends
    BalanceHead,      // the header of the balance follows its declaration without an end
    EndAmongValues,   // in the design specifications and the key components
    DifferenceUnits,  // the error of a specification has the units index of its values
    PortWithoutRow,   // an inlet of no known kind is left out, and the last one then leaves the list open
    UnitsOfItsOwn,    // a property set may bring them
};

struct HOST_SYMBOL Records {
    /// The values of a property in all tables of a name, in their order. `place` need not be complete.
    std::vector<Cell> cells(const std::string& table, Int property, const Place& place = {}) const;
    /// The only such value. Throws std::out_of_range for none or several.
    Cell cell(const std::string& table, Int property, const Place& place = {}) const;
    Real real(const std::string& table, Int property, const Place& place = {}) const;
    bool has(const std::string& table) const;

    Int sets = 0;
    std::vector<Table> tables;  // a record of one stage's properties is a table "TRAY"
    std::set<Liberty> liberties;
    std::string fault;  // the first one, behind which nothing can be trusted; empty for a well-formed stream
};

HOST_SYMBOL Records read(const std::vector<report::Item>& items = report::summaryItems());

/// The tables for the eye; those of one name and the same rows stand side by side.
HOST_SYMBOL std::vector<std::string> lines(const Records& records);

}  // namespace devhost::summary
