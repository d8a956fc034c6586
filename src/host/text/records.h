// Formatted records. The library formats all its messages, listings and report lines with these functions, so that
// its numbers always look the same. layout.h explains the layouts.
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

    /// A text with four characters to a word, for layouts like "2A4" and "5A4": each descriptor takes the words it
    /// needs, and the next descriptor takes the words after them. (A single word may also be passed as an
    /// integer.)
    static Field packed(std::span<const Int> words);
    /// Returns a field for an ordinary text, cut or filled with blanks to this number of words.
    static Field packed(std::string_view text, std::size_t words);

  private:
    struct Packed {
        std::string characters;
    };
    explicit Field(Packed text) : value(std::move(text)) {}

    std::variant<Int, Real, std::string, Packed> value;
    friend class FieldList;
};

/// Formats the fields with the layout and returns the records, without line ends. If fields are left at the end of
/// the layout, a new record continues from the layout's last outermost group or, without groups, from its
/// beginning. If no fields are left, formatting ends at the first descriptor that needs one. Positioning (X, T) at
/// the end of a record adds no blanks. A number that is too wide appears as asterisks. Throws std::logic_error for
/// a malformed layout or a field of the wrong type.
std::vector<std::string> records(Layout layout, std::span<const Field> fields);
std::vector<std::string> records(Layout layout, std::initializer_list<Field> fields);

/// Formats the fields with a layout that gives a single record.
std::string record(Layout layout, std::initializer_list<Field> fields);

/// Returns a list-directed record: one leading blank, texts side by side, numbers in wide columns with all their
/// digits.
std::string listRecord(std::initializer_list<Field> fields);

/// Formats plain text with fields in braces, for message tables: "COLUMN  {I3} UNDERSPECIFIED; BLOCK BYPASSED."
/// Each pair of braces contains one data descriptor and takes the next field; '\n' separates lines. The number of
/// a missing value is blank. Additional fields are ignored.
std::vector<std::string> textLines(std::string_view pattern, std::span<const Field> fields);
std::vector<std::string> textLines(std::string_view pattern, std::initializer_list<Field> fields);

/// Writes the same records to a numbered unit of the host.
void write(Int unit, Layout layout, std::span<const Field> fields);
void write(Int unit, Layout layout, std::initializer_list<Field> fields);
void writeList(Int unit, std::initializer_list<Field> fields);
void writeLine(Int unit, std::string_view line);

}  // namespace tower
