// The small host's run report: its pages, its units and its summary stream. resetHost() starts all three anew,
// with 60 lines to a page, refinery units and no summary records.
//
// The page length is OUTW_RPT[PageWord::LinesPerPage]; summary level and report factor stand in HDB_RPTGLB.
#pragma once

#include <string>
#include <variant>
#include <vector>

#include "host/types.h"

namespace devhost::report {

/// What has been printed; a page starts with a line that begins with `pageMark`.
HOST_SYMBOL const std::vector<std::string>& lines();
constexpr const char* pageMark = "-- PAGE ";
/// Forgets lines and summary items; the next line starts page 1. The summary's counters run on.
HOST_SYMBOL void clear();

enum class UnitSet { SI, Refinery /* C, bar, kmol/h, kg/h, m3/h, MW */ };
HOST_SYMBOL void useUnits(UnitSet);

/// shown = internal * factor + offset
struct Unit {
    const char* label = "";
    Real factor = 1, offset = 0;
};
/// Of a physical type, in the set in use.
HOST_SYMBOL Unit unit(Int type);
/// What the units record says of a type, and back.
HOST_SYMBOL Int unitsIndex(Int type);
HOST_SYMBOL Unit unitOfIndex(Int index);

/// The summary stream as the host got it.
struct EndOfRecord {
    bool operator==(const EndOfRecord&) const = default;
};
struct TableHeader {
    Int block, table;
    std::string name, routine;  // without blanks at their ends; only the balance names a routine
    bool operator==(const TableHeader&) const = default;
};
struct Item {
    Int code;
    std::variant<Int, Real, std::string, EndOfRecord, TableHeader> content;
};
HOST_SYMBOL const std::vector<Item>& summaryItems();
/// A record to a line, for reading and comparing: a code other than 0 stands before its item, as in "7:ID_", texts
/// with blanks are quoted, a header is a line "= NAME".
HOST_SYMBOL std::vector<std::string> summaryLines();

// For the host's own writers.
void reset();
/// Records in the pool; they answer their ids.
HOST_SYMBOL Int numbersRecord(const std::vector<Int>& words);
HOST_SYMBOL Int textRecord(const std::string& text, Int words);
void printLine(const std::string& line);
/// Asks for room first.
void printGroup(const std::vector<std::string>& group);
/// Up to 9 characters with five digits, or MISSING.
std::string shortText(Real value);
/// As printf.
[[gnu::format(printf, 1, 2)]] std::string formatted(const char* format, ...);

}  // namespace devhost::report
