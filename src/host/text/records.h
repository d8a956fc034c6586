// Formatted records: every message, listing and report of the tower is printed here, so that numbers look the same
// wherever an engineer reads them. layout.h tells how a record is described.
#pragma once

#include <concepts>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "host/text/layout.h"
#include "host/types.h"

namespace tower {

/// One value of a record.
class Field {
  public:
    template <std::integral Number>
    requires(!std::same_as<Number, bool> && !std::same_as<Number, char>) Field(Number number)
        : value(static_cast<Int>(number)) {}
    Field(Real number) : value(number) {}
    Field(std::string_view text) : value(std::string(text)) {}
    Field(const char* text) : value(std::string(text)) {}
    Field(std::string text) : value(std::move(text)) {}

    /// Text that the host holds four characters to a word, as "2A4" and "5A4" print it: each descriptor takes the
    /// words it needs and leaves the others to the next. (A single word may be given as the integer it is.)
    static Field packed(std::span<const Int> words);
    /// The same for a text of ours: cut or filled with blanks to that many words.
    static Field packed(std::string_view text, std::size_t words);

  private:
    struct Packed {
        std::string characters;
    };
    explicit Field(Packed text) : value(std::move(text)) {}

    std::variant<Int, Real, std::string, Packed> value;
    friend class FieldList;
};

/// The records that the layout makes of the fields, without line ends. Fields left over at its end start a new
/// record at its last group; without fields it is followed up to the first descriptor that needs one. Blanks that
/// only position (X, T) and have nothing behind them are not part of a record. A number too wide for its place
/// shows as asterisks. Throws std::logic_error for a malformed layout or a field of the wrong type.
std::vector<std::string> records(Layout layout, std::span<const Field> fields);
std::vector<std::string> records(Layout layout, std::initializer_list<Field> fields);

/// The only record of a layout that makes one.
std::string record(Layout layout, std::initializer_list<Field> fields);

/// A list-directed record: one leading blank, texts side by side, numbers in wide columns with all their digits.
std::string listRecord(std::initializer_list<Field> fields);

/// Plain text with fields in braces, for message tables: "COLUMN  {I3} UNDERSPECIFIED; BLOCK BYPASSED." Each pair
/// of braces holds one data descriptor and takes the next field; '\n' separates lines. Fields left over are
/// ignored.
std::vector<std::string> textLines(std::string_view pattern, std::span<const Field> fields);
std::vector<std::string> textLines(std::string_view pattern, std::initializer_list<Field> fields);

/// The same records, written to a numbered unit of the host.
void write(Int unit, Layout layout, std::span<const Field> fields);
void write(Int unit, Layout layout, std::initializer_list<Field> fields);
void writeList(Int unit, std::initializer_list<Field> fields);
void writeLine(Int unit, std::string_view line);

}  // namespace tower
