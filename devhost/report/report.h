// devhost's run report: its pages, its units and its summary stream. resetHost() resets all three, to 60 lines per
// page, refinery units and no summary records.
//
// OUTW_RPT[PageWord::LinesPerPage] is the page length; HDB_RPTGLB has the summary level and the report factor.
#pragma once

#include <string>
#include <variant>
#include <vector>

#include "host/types.h"

namespace devhost::report {

/// Returns the printed lines. The first line of each page starts with `pageMark`.
HOST_SYMBOL const std::vector<std::string>& lines();
constexpr const char* pageMark = "-- PAGE ";
/// Deletes lines and summary items; the next line starts page 1. The summary's counters continue.
HOST_SYMBOL void clear();

enum class UnitSet { SI, Refinery /* C, bar, kmol/h, kg/h, m3/h, MW */ };
HOST_SYMBOL void useUnits(UnitSet);

/// shown = internal * factor + offset
struct Unit {
    const char* label = "";
    Real factor = 1, offset = 0;
};
/// Returns the unit of a physical type in the current set.
HOST_SYMBOL Unit unit(Int type);
/// Converts a physical type to its units index, or a units index to its unit.
HOST_SYMBOL Int unitsIndex(Int type);
HOST_SYMBOL Unit unitOfIndex(Int index);

/// The contents of the summary stream, as written to the host.
struct EndOfRecord {
    bool operator==(const EndOfRecord&) const = default;
};
struct TableHeader {
    Int block, table;
    std::string name, routine;  // without blanks at their ends; only the balance has a routine
    bool operator==(const TableHeader&) const = default;
};
struct Item {
    Int code;
    std::variant<Int, Real, std::string, EndOfRecord, TableHeader> content;
};
HOST_SYMBOL const std::vector<Item>& summaryItems();
/// Returns one line per record, for reading and comparing. A code other than 0 precedes its item, as in "7:ID_",
/// texts with blanks are quoted, and a header is a line "= NAME".
HOST_SYMBOL std::vector<std::string> summaryLines();

// These functions are for the host's own report and summary.
void reset();
/// Creates a record in the pool, and returns its handle.
HOST_SYMBOL Int numbersRecord(const std::vector<Int>& words);
HOST_SYMBOL Int textRecord(const std::string& text, Int words);
void printLine(const std::string& line);
/// Prints the lines together, on a new page if they don't fit on the current page.
void printGroup(const std::vector<std::string>& group);
/// Returns the value in up to 9 characters, or MISSING.
std::string shortText(Real value);
/// Formats like printf.
[[gnu::format(printf, 1, 2)]] std::string formatted(const char* format, ...);

}  // namespace devhost::report
