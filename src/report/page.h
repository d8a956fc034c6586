// The pages of the run report: lines go out through print(), room for them is asked first, and a table that is
// longer than the page is cut into pieces.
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

/// A name of ours as a field for "2A4" (8 characters), "3A4" (12) and so on.
inline Field inWords(std::string_view text, std::size_t words) {
    return Field::packed(text, words);
}

/// A line that ends in a units label and a value text, or in the text alone when the type is none.
void printValue(Layout layout, Int type, Real value, NumberForm form = lineForm);

Int linesPerPage();
Int linesUsed();
inline Int linesLeft() {
    return linesPerPage() - linesUsed();
}

/// The next so many lines stay on one page.
void needLines(Int lines, Int newPage = 0);

/// How a table is cut. All four count lines beside its rows; they differ from table to table.
struct PageCut {
    Int fits;      // the rest of the table is cut when the page hasn't room for it and so many lines
    Int pageHead;  // what is lost of a new page, which is taken when fewer than 10 lines are left
    Int keptFree;  // of the room, when the piece is sized
    Int asked;     // of the host, with the rows of each piece
};

/// Asks for the room of each piece and has it printed: its heading, and the rows `first` to `last`, counted
/// from 1. Every piece has a row, however short the page; a table without rows is one piece.
void inPieces(Int rows, const PageCut& cut, const std::function<void(Int first, Int last)>& printPiece);

}  // namespace tower
