// The pages of the run report. needLines() reserves lines on a page, print() writes them, and inPieces() divides a
// table that doesn't fit on the page.
#pragma once

#include <functional>
#include <initializer_list>
#include <span>
#include <string_view>

#include "host/report/report_units.h"
#include "host/text/records.h"

namespace tower {

Int reportUnit();
void print(Layout layout, std::initializer_list<Field> fields = {});
void print(Layout layout, std::span<const Field> fields);

/// Returns a text as a field for "2A4" (8 characters), "3A4" (12) and so on.
inline Field inWords(std::string_view text, std::size_t words) {
    return Field::packed(text, words);
}

/// Prints a line that ends in a units label and the value, or only in the value if `type` is None.
void printValue(Layout layout, Int type, Real value, NumberForm form = lineForm);

Int linesPerPage();
Int linesUsed();
inline Int linesLeft() {
    return linesPerPage() - linesUsed();
}

/// Keeps the next lines on one page; `newPage` not 0 starts a new one.
void needLines(Int lines, Int newPage = 0);

/// Where a table is divided. All four count lines in addition to its rows, and differ from table to table.
struct PageCut {
    Int fits;      // the table may be divided if the page has too few lines for its remaining rows and these lines
    Int pageHead;  // lines lost on a new page, which is started if fewer than 10 lines are left
    Int keptFree;  // lines of the page that a piece doesn't use
    Int asked;     // lines reserved together with the rows of each piece
};

/// Reserves the lines of each piece and calls `printPiece` for its heading and the rows `first` to `last`, counted
/// from 1. A piece has at least one row, even on a short page; a table without rows is one piece.
void inPieces(Int rows, const PageCut& cut, const std::function<void(Int first, Int last)>& printPiece);

}  // namespace tower
