// The grammar of layouts for formatted records, for example "(6X,'STAGE',I4,2(1X,G12.5))". Messages, listings and
// reports all use it, so that their columns agree, even with older reports. records.h prints with these layouts.
//
//   Iw Iw.m   integer                      'text' "text"   as it stands, a quote inside is doubled
//   Aw A      text                         nX Tn TLn TRn   blanks; to column n; back; forward
//   Fw.d      fixed decimals               /               next record
//   Ew.d[Ee]  exponent                     :               stop here when no field is left
//   Gw.d[Ee]  d digits, fixed or exponent  kP              scale factor, holds until the next one
//
// A count before a data descriptor, a slash or a parenthesised group repeats it. Commas are optional, and so are
// the outer parentheses.
#pragma once

#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

namespace tower {

/// One step of a layout.
struct Descriptor {
    // clang-format off
    enum Kind {
        Integer, Text, Fixed, Exponent, General,  // these take a field
        Column, Back, Forward, NextRecord, Colon, Scale, Literal, Open, Close, End
    };
    // clang-format on

    Kind kind = End;
    int count = 1;                  // repeats; the distance or column of the positioning kinds; the scale factor
    int width = 0;                  // 0: as wide as the value needs
    int digits = 0;                 // after the point; G: significant digits; I: the least number of digits
    int exponentDigits = 0;         // 0: two, or three without the letter E
    std::string_view literal = {};  // between its quotes, inner quotes still doubled
    char quote = ' ';

    constexpr bool takesField() const { return kind <= General; }
};

[[noreturn]] inline void rejectLayout(std::string_view layout, std::string_view why) {
    throw std::logic_error("record layout \"" + std::string(layout) + "\": " + std::string(why));
}

/// Reads a layout from left to right. Throws std::logic_error if it is malformed.
class LayoutReader {
  public:
    constexpr explicit LayoutReader(std::string_view layout) : whole(layout), rest(layout) {
        dropOuterParentheses();
    }

    constexpr Descriptor next() {
        skipSeparators();
        if (rest.empty()) {
            if (depth != 0) fail("a parenthesis is not closed");
            return {};
        }
        const bool negative = take('-');
        const bool counted = startsWithDigit();
        const int count = counted ? number() : 1;
        skipBlanks();
        const char letter = upper(rest.empty() ? ' ' : rest.front());
        if (negative && !(counted && letter == 'P')) fail("only a scale factor may be negative");
        if (counted && count == 0 && letter != 'P') fail("a count of zero");
        if (!rest.empty()) rest.remove_prefix(1);

        if (letter == 'P') {
            if (!counted) fail("a scale factor without its number");
            return {.kind = Descriptor::Scale, .count = negative ? -count : count};
        }
        Descriptor d = repeatable(letter);
        if (d.kind != Descriptor::End) {
            d.count = count;
            return d;
        }
        if (counted) fail("a count before something that cannot repeat");
        return single(letter);
    }

  private:
    std::string_view whole;
    std::string_view rest;
    int depth = 0;

    // Not constexpr, so that a malformed literal stops the compiler.
    [[noreturn]] void fail(const char* why) const { rejectLayout(whole, why); }

    static constexpr char upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }
    static constexpr bool isDigit(char c) { return c >= '0' && c <= '9'; }
    constexpr bool startsWithDigit() const { return !rest.empty() && isDigit(rest.front()); }

    constexpr void skipBlanks() {
        while (!rest.empty() && rest.front() == ' ') rest.remove_prefix(1);
    }
    constexpr void skipSeparators() {
        while (!rest.empty() && (rest.front() == ' ' || rest.front() == ',')) rest.remove_prefix(1);
    }

    constexpr bool take(char wanted) {
        if (rest.empty() || upper(rest.front()) != wanted) return false;
        rest.remove_prefix(1);
        return true;
    }

    constexpr int number() {
        if (!startsWithDigit()) fail("a number is missing");
        int value = 0;
        for (; startsWithDigit(); rest.remove_prefix(1)) {
            value = 10 * value + (rest.front() - '0');
            if (value > 9999) fail("a number is too large");
        }
        return value;
    }
    constexpr int positive() {
        const int value = number();
        if (value == 0) fail("a width, column or distance of zero");
        return value;
    }

    /// Reads a descriptor that may follow a count; returns End for any other letter.
    constexpr Descriptor repeatable(char letter) {
        Descriptor d;
        switch (letter) {
            case 'I':
                d.kind = Descriptor::Integer;
                d.width = number();
                if (take('.')) d.digits = number();
                break;
            case 'A':
                d.kind = Descriptor::Text;
                if (startsWithDigit()) d.width = positive();
                break;
            case 'F':
                d.kind = Descriptor::Fixed;
                d.width = number();
                readDecimals(d);
                break;
            case 'E':
            case 'G':
                d.kind = letter == 'E' ? Descriptor::Exponent : Descriptor::General;
                d.width = positive();
                readDecimals(d);
                if (d.digits == 0) fail("no digits asked for");
                if (take('E')) d.exponentDigits = positive();
                break;
            case 'X':
                d.kind = Descriptor::Forward;
                break;
            case '/':
                d.kind = Descriptor::NextRecord;
                break;
            case '(':
                d.kind = Descriptor::Open;
                ++depth;
                break;
            default:
                break;
        }
        return d;
    }

    constexpr Descriptor single(char letter) {
        Descriptor d;
        switch (letter) {
            case 'T':
                d.kind = take('L') ? Descriptor::Back : take('R') ? Descriptor::Forward : Descriptor::Column;
                d.count = positive();
                return d;
            case ':':
                d.kind = Descriptor::Colon;
                return d;
            case ')':
                if (--depth < 0) fail("a parenthesis closes nothing");
                d.kind = Descriptor::Close;
                return d;
            case '\'':
            case '"':
                d.kind = Descriptor::Literal;
                d.quote = letter;
                d.literal = rest.substr(0, closingQuote(rest, letter));
                if (d.literal.size() == rest.size()) fail("a quoted text does not end");
                rest.remove_prefix(d.literal.size() + 1);
                return d;
            default:
                fail("unknown descriptor");
        }
    }

    constexpr void readDecimals(Descriptor& d) {
        if (!take('.')) fail("a real needs its number of decimals");
        d.digits = number();
    }

    /// Returns the position of the quote that ends the text; the size of the text if there is none.
    static constexpr std::size_t closingQuote(std::string_view text, char quote) {
        std::size_t at = 0;
        for (; at < text.size(); ++at) {
            if (text[at] != quote) continue;
            if (at + 1 == text.size() || text[at + 1] != quote) break;
            ++at;
        }
        return at < text.size() ? at : text.size();
    }

    /// Removes the outer parentheses. "(I3,3X)" and "I3,3X" are the same layout, but in "5(I3,3X)" and "(I3),(I4)"
    /// the parentheses are groups.
    constexpr void dropOuterParentheses() {
        skipBlanks();
        while (!rest.empty() && rest.back() == ' ') rest.remove_suffix(1);
        if (rest.empty() || rest.front() != '(') return;
        int open = 0;
        for (std::size_t at = 0; at < rest.size(); ++at) {
            const char c = rest[at];
            if (c == '\'' || c == '"') at += 1 + closingQuote(rest.substr(at + 1), c);
            if (c == '(') ++open;
            if (c == ')' && --open == 0) {
                if (at + 1 == rest.size()) rest = rest.substr(1, rest.size() - 2);
                return;
            }
        }
    }
};

/// A layout for the printing routines. The compiler checks a literal; any other text is checked when it is used.
/// The object refers to the text without a copy.
class Layout {
  public:
    template <std::size_t size>
    consteval Layout(const char (&literal)[size]) : characters(literal) {
        LayoutReader reader(characters);
        while (reader.next().kind != Descriptor::End) {
        }
    }

    template <class Text>
    requires(std::is_convertible_v<const Text&, std::string_view> &&
             !std::is_array_v<Text>) constexpr Layout(const Text& text)
        : characters(text) {}

    constexpr std::string_view text() const { return characters; }

  private:
    std::string_view characters;
};

}  // namespace tower
