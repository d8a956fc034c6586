/*
 * Formats typed fields into lines of text and sends them to numbered output units. A layout is
 * first parsed into a flat vector of steps, which print() interprets in order: data descriptors
 * pull fields from a FieldList, positioning descriptors move the column of a Page, and the Page
 * collects the lines. textLines() instead copies a pattern and lets only the parts between braces
 * format fields. The helpers below signal a mismatch of field and descriptor with Misfit, and the
 * public functions turn it into the error that quotes the whole layout or pattern.
 */
#include "host/text/records.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

#include "host/pool.h"
#include "host/text/output_units.h"

namespace tower {

namespace {

/// Thrown if a field doesn't fit its descriptor. The functions that know the layout report it.
struct Misfit {
    // Throw string literals only: the pointer is read after the function that threw has been left.
    const char* why;
};

// Width 0 returns the text as it is. A text that is too long becomes a full field of asterisks,
// never a cut number: "1234" in width 3 gives "***".
std::string rightAligned(std::string text, int width) {
    const auto columns = static_cast<std::size_t>(width);
    if (width == 0 || text.size() == columns) return text;
    if (text.size() > columns) return std::string(columns, '*');
    return std::string(columns - text.size(), ' ') + text;
}

std::string integer(Int number, int width, int leastDigits) {
    std::string digits = std::to_string(number);
    const bool negative = digits.front() == '-';
    if (negative) digits.erase(0, 1);
    const auto least = static_cast<std::size_t>(leastDigits);
    if (digits.size() < least) digits.insert(0, least - digits.size(), '0');
    return rightAligned(negative ? '-' + digits : digits, width);
}

/// Returns the decimal digits of a magnitude, correctly rounded and the same in every locale.
std::string decimals(Real magnitude, std::chars_format format, int digitsAfterPoint) {
    // The largest double has 309 digits before the point, so the buffer holds them, the point and
    // the decimals.
    std::string text(320 + digitsAfterPoint, ' ');
    const auto end =
        std::to_chars(text.data(), text.data() + text.size(), magnitude, format, digitsAfterPoint).ptr;
    text.resize(end - text.data());
    return text;
}

/// Aligns a number to the right. Omits the zero before the point of a magnitude below one if the width is too
/// small for it.
std::string placed(bool negative, std::string magnitude, int width) {
    const std::size_t needed = magnitude.size() + (negative ? 1 : 0);
    // A bare "0." keeps its zero, since otherwise only the point would remain. In width 4, -0.25
    // needs five characters and becomes "-.25".
    const bool zeroIsOptional = magnitude.size() > 2 && magnitude.starts_with("0.");
    if (needed > static_cast<std::size_t>(width) && zeroIsOptional) magnitude.erase(0, 1);
    return rightAligned(negative ? '-' + magnitude : magnitude, width);
}

std::string notFinite(Real number, int width) {
    if (std::isnan(number)) return rightAligned("NaN", width);
    const std::string sign = number < 0 ? "-" : "";
    // "Infinity" has eight letters, and the sign needs its own column: minus infinity in width 8
    // is therefore written "-Inf".
    const bool roomy = static_cast<std::size_t>(width) >= sign.size() + 8;
    return rightAligned(sign + (roomy ? "Infinity" : "Inf"), width);
}

// The sign comes from the sign bit, so a negative value that rounds to zero keeps its minus:
// -0.001 with F6.2 gives " -0.00". Without decimals to_chars writes no point, so it is added here:
// 3 with F4.0 gives "  3.".
std::string fixed(Real number, int width, int digits) {
    std::string magnitude = decimals(std::abs(number), std::chars_format::fixed, digits);
    if (digits == 0) magnitude += '.';
    return placed(std::signbit(number), magnitude, width);
}

/// Formats a number with an exponent. With a scale factor k above zero, k digits are before the point; below zero,
/// -k zeros follow it.
std::string exponential(Real number, const Descriptor& d, int scale) {
    // A positive scale factor yields one digit more than asked for, a negative one loses a digit
    // for each zero it inserts. With E12.4, 1234.56 becomes 0.1235E+04; with 1P it becomes
    // 1.2346E+03, and with -1P 0.0123E+05.
    const int significant = scale > 0 ? d.digits + 1 : d.digits + scale;
    // The upper limit also keeps the position of the point inside the digits, where insert() below
    // needs it.
    if (significant < 1 || scale > d.digits + 1) throw Misfit{"the scale factor leaves no digits"};

    const std::string scientific = decimals(std::abs(number), std::chars_format::scientific, significant - 1);
    const std::size_t mark = scientific.find('e');
    std::string digits = scientific.substr(0, mark);
    std::erase(digits, '.');
    // The scientific form has one digit before the point, so moving the point to k digits changes
    // the power by 1 - k. Zero is treated apart, or it would print as 0.0000E+01.
    const int power = number == 0 ? 0 : std::stoi(scientific.substr(mark + 1)) + 1 - scale;

    if (scale > 0) {
        digits.insert(scale, 1, '.');
    } else {
        digits.insert(0, "0." + std::string(-scale, '0'));
    }

    std::string exponent = std::to_string(std::abs(power));
    const std::size_t places = d.exponentDigits > 0 ? d.exponentDigits : 2;
    // With no exponent width given, a power of three digits drops the letter E and so takes the
    // same four columns: 1.5E-120 with E12.4 ends in "0.1500-119". With a given width, a power
    // that is too long fills the field with asterisks.
    const bool letterGivesWay = d.exponentDigits == 0 && exponent.size() == 3;
    if (exponent.size() > places && !letterGivesWay) return std::string(d.width, '*');
    if (exponent.size() < places) exponent.insert(0, places - exponent.size(), '0');
    const std::string magnitude = digits + (letterGivesWay ? "" : "E") + (power < 0 ? '-' : '+') + exponent;
    const bool negative = std::signbit(number);
    // Here the digit before the point is one that the scale factor asked for, so it must stay even
    // when it is the zero of "0.0000E+00". placed() could drop it.
    if (scale > 0) return rightAligned(negative ? '-' + magnitude : magnitude, d.width);
    return placed(negative, magnitude, d.width);
}

/// Returns how many of the `digits` significant digits are before the point; nothing if the value needs an
/// exponent.
std::optional<int> digitsBeforePoint(Real number, int digits) {
    // Zero counts as one digit before the point, so G12.5 shows it as 0.0000.
    if (number == 0) return 1;
    // The value is rounded before its size is judged. With five digits, 99999.7 rounds to
    // 1.0000e+05, which needs six digits before the point and thus an exponent.
    const std::string scientific = decimals(std::abs(number), std::chars_format::scientific, digits - 1);
    const int before = std::stoi(scientific.substr(scientific.find('e') + 1)) + 1;
    // Zero digits before the point is still fixed notation: 0.5 is accepted, but 0.05 gives -1 and
    // needs an exponent.
    if (before < 0 || before > digits) return std::nullopt;
    return before;
}

/// Formats a number in fixed notation, or with an exponent if the digits don't suffice. Fixed notation leaves the
/// columns of the exponent blank, so that the points are aligned.
std::string general(Real number, const Descriptor& d, int scale) {
    const std::optional<int> before = digitsBeforePoint(number, d.digits);
    if (!before) return exponential(number, d, scale);
    // The blank columns stand for the letter, the sign and the exponent digits. With G12.5,
    // 123.456 has three digits before the point, so it is printed with two decimals in 8 columns,
    // "  123.46", and four blanks follow.
    const int exponentColumns = d.exponentDigits > 0 ? d.exponentDigits + 2 : 4;
    const int width = d.width - exponentColumns;
    const std::string text = width > 0 ? fixed(number, width, d.digits - *before) : "*";
    // A number that overflows the narrower field marks the whole width, including the exponent's
    // columns.
    if (text.front() == '*') return std::string(d.width, '*');
    return text + std::string(exponentColumns, ' ');
}

std::string real(Real number, const Descriptor& d, int scale) {
    // For F the scale factor multiplies the value itself: 0.256 with 2PF6.1 prints as 25.6. This
    // comes before the test for finite values because the product can overflow.
    if (d.kind == Descriptor::Fixed && scale != 0) number *= std::pow(10.0, scale);
    if (!std::isfinite(number)) return notFinite(number, d.width);
    switch (d.kind) {
        case Descriptor::Fixed:
            return fixed(number, d.width, d.digits);
        case Descriptor::Exponent:
            return exponential(number, d, scale);
        default:
            return general(number, d, scale);
    }
}

/// Formats a real with all the digits that distinguish it from others.
std::string listed(Real number) {
    constexpr int width = 25;
    constexpr int digits = 17;
    // The finite test must come first, since digitsBeforePoint() parses an exponent that infinity
    // and NaN don't have. A result of 0 digits still counts as plain, because only an empty
    // optional is false.
    const bool plain = !std::isfinite(number) || digitsBeforePoint(number, digits);
    const Descriptor d{.kind = plain ? Descriptor::General : Descriptor::Exponent,
                       .width = width,
                       .digits = plain ? digits : digits - 1,
                       .exponentDigits = 3};
    return real(number, d, 1);
}

}  // namespace

Field Field::packed(std::span<const Int> words) {
    return Field(Packed{unpackText(words.data(), static_cast<Int>(words.size()))});
}

// Cuts or fills the text to whole words, as the other overload gets them: "ABCDEF" in two words
// gets two blanks.
Field Field::packed(std::string_view text, std::size_t words) {
    return Field(Packed{padded(text, words * charactersPerWord)});
}

/// The fields that are left for a record, each formatted for its descriptor.
class FieldList {
  public:
    // Keeps a view, so the caller's fields must outlive the list. A copy of the list advances on
    // its own; functions that should share the progress take it by reference.
    explicit FieldList(std::span<const Field> all) : fields(all) {}

    bool empty() const { return fields.empty(); }

    // Needs a field that is left, as do the take functions; callers test empty() first.
    bool startsWithText() const {
        const auto& value = fields.front().value;
        return std::holds_alternative<std::string>(value) || std::holds_alternative<Field::Packed>(value);
    }

    std::string take(const Descriptor& d, int scale) {
        const auto& value = fields.front().value;
        if (startsWithText() && d.kind != Descriptor::Text && d.kind != Descriptor::General) {
            throw Misfit{"a text meets a descriptor for numbers"};
        }
        // A packed field can serve several descriptors, so takeWords() decides when it is used up.
        // The other kinds are removed at once below.
        if (const auto* packed = std::get_if<Field::Packed>(&value)) return takeWords(packed->characters, d.width);

        fields = fields.subspan(1);
        if (const auto* text = std::get_if<std::string>(&value)) return textOf(*text, d.width);
        if (const auto* number = std::get_if<Int>(&value)) return integerOf(*number, d, scale);
        if (d.kind == Descriptor::Integer || d.kind == Descriptor::Text) {
            throw Misfit{"a real meets a descriptor for integers or text"};
        }
        return real(std::get<Real>(value), d, scale);
    }

    /// Takes the next field like take(), but leaves the number of a missing value blank.
    std::string takeOrBlank(const Descriptor& d, int scale) {
        const auto& value = fields.front().value;
        const Real* const number = std::get_if<Real>(&value);
        // Under A an integer holds characters, whose bits could look like a huge number, so it
        // isn't compared with the missing value.
        const Int* const integer = d.kind == Descriptor::Text ? nullptr : std::get_if<Int>(&value);
        const bool missing = (number && *number >= missingReal()) || (integer && *integer >= missingInt());
        // The field is taken even if it is missing, so that the next descriptor gets the next
        // field and a mismatch is still reported. With width 0 a missing number leaves no text at
        // all.
        const std::string text = take(d, scale);
        return missing ? std::string(d.width, ' ') : text;
    }

    std::string takeListed() {
        if (startsWithText()) return take({.kind = Descriptor::Text}, 0);
        const auto* number = std::get_if<Real>(&fields.front().value);
        // 20 columns hold the 19 digits and the sign of any 64-bit integer.
        if (number == nullptr) return take({.kind = Descriptor::Integer, .width = 20}, 0);
        fields = fields.subspan(1);
        return listed(*number);
    }

  private:
    std::span<const Field> fields;
    std::size_t taken = 0;  // characters that are already taken from the first field, if it is packed

    static std::string textOf(std::string_view text, int width) {
        // A narrow width keeps the first characters, a wide one puts blanks in front: "ABCDEF"
        // gives "ABCD" with A4 and "  ABCDEF" with A8.
        const std::size_t kept = width == 0 ? text.size() : width;
        return rightAligned(std::string(text.substr(0, kept)), width);
    }

    static std::string integerOf(Int number, const Descriptor& d, int scale) {
        switch (d.kind) {
            case Descriptor::Text:
                return textOf(unpackText(&number, 1), d.width);
            case Descriptor::Integer:
            case Descriptor::General:
                // The digits of G count significant digits, not least digits. Passed on, they
                // would print 42 with G12.5 as 00042.
                return integer(number, d.width, d.kind == Descriptor::Integer ? d.digits : 0);
            default:
                return real(static_cast<Real>(number), d, scale);
        }
    }

    std::string takeWords(std::string_view characters, int width) {
        const std::string_view rest = characters.substr(taken);
        // The width is rounded up to whole words, and the rest of the last word is skipped. A6 on
        // "ABCDEFGHIJKL" uses eight characters, prints "ABCDEF", and the next descriptor starts at
        // "I".
        const std::size_t words = (width + charactersPerWord - 1) / charactersPerWord;
        const std::size_t used = width == 0 ? rest.size() : std::min(rest.size(), words * charactersPerWord);
        taken += used;
        // Only a fully used field is removed, and the offset is reset for the next packed one.
        if (taken == characters.size()) {
            taken = 0;
            fields = fields.subspan(1);
        }
        return textOf(rest.substr(0, used), width);
    }
};

namespace {

/// The records while they are written. Positioning only changes the place of the next character.
class Page {
  public:
    void put(std::string_view text) {
        // Without this exit an empty text would fill the line with blanks up to the current
        // column.
        if (text.empty()) return;
        std::string& line = lines.back();
        // Blanks appear only when something is written beyond the end, so a trailing 5X adds none.
        // Text written after a move back replaces what stands there.
        if (line.size() < column + text.size()) line.resize(column + text.size(), ' ');
        std::ranges::copy(text, line.begin() + static_cast<std::ptrdiff_t>(column));
        column += text.size();
    }
    void putLiteral(std::string_view text, char quote) {
        for (std::size_t at = 0; at < text.size(); ++at) {
            put(text.substr(at, 1));
            if (text[at] == quote) ++at;  // inner quotes are doubled
        }
    }
    void nextRecord() {
        lines.emplace_back();
        column = 0;
    }
    // Layout columns count from 1, and the reader rejects 0, so this can't go below zero.
    void moveTo(int place) { column = place - 1; }
    void move(int distance) {
        const auto steps = static_cast<std::size_t>(std::abs(distance));
        // A move back stops at the first column: TL5 from column offset 3 ends at 0.
        column = distance >= 0 ? column + steps : column - std::min(column, steps);
    }

    std::vector<std::string> take() { return std::move(lines); }

  private:
    std::vector<std::string> lines = std::vector<std::string>(1);
    std::size_t column = 0;
};

// Literals in the steps are views of the layout's text, which must therefore outlive them. The End
// step is kept, because print() relies on it to stop or start again.
std::vector<Descriptor> stepsOf(std::string_view layout) {
    std::vector<Descriptor> steps;
    LayoutReader reader(layout);
    do steps.push_back(reader.next());
    while (steps.back().kind != Descriptor::End);
    return steps;
}

/// Returns the step at which a layout starts again if fields are left: its last outermost group, or its beginning.
std::size_t restartOf(const std::vector<Descriptor>& steps) {
    std::size_t restart = 0;
    int depth = 0;
    for (std::size_t at = 0; at < steps.size(); ++at) {
        // The depth is counted for opening steps only, and the group's own step is returned so
        // that its count applies again. For "I3,2(F5.1,A4)" the result is 1.
        if (steps[at].kind == Descriptor::Open && depth++ == 0) restart = at;
        if (steps[at].kind == Descriptor::Close) --depth;
    }
    return restart;
}

std::vector<std::string> print(const std::vector<Descriptor>& steps, FieldList fields) {
    struct Group {
        std::size_t start;
        int roundsLeft;
    };
    std::vector<Group> groups;
    Page page;
    int scale = 0;
    bool fieldsTaken = false;  // since the layout was last started

    for (std::size_t at = 0;;) {
        // The index moves on before the step is carried out, so a group that opens here records
        // the first step inside it.
        const Descriptor& d = steps[at++];
        switch (d.kind) {
            case Descriptor::Integer:
            case Descriptor::Text:
            case Descriptor::Fixed:
            case Descriptor::Exponent:
            case Descriptor::General:
                for (int round = 0; round < d.count; ++round) {
                    // Output ends at the first data descriptor without a field; literals before it
                    // are printed, those after it are not. "2(I3,' m')" with the single field 5
                    // gives "  5 m".
                    if (fields.empty()) return page.take();
                    page.put(fields.take(d, scale));
                    fieldsTaken = true;
                }
                break;
            case Descriptor::Literal:
                page.putLiteral(d.literal, d.quote);
                break;
            case Descriptor::Column:
                page.moveTo(d.count);
                break;
            case Descriptor::Back:
                page.move(-d.count);
                break;
            case Descriptor::Forward:
                page.move(d.count);
                break;
            case Descriptor::NextRecord:
                for (int round = 0; round < d.count; ++round) page.nextRecord();
                break;
            case Descriptor::Colon:
                if (fields.empty()) return page.take();
                break;
            case Descriptor::Scale:
                scale = d.count;
                break;
            case Descriptor::Open:
                groups.push_back({at, d.count});
                break;
            case Descriptor::Close:
                // The count includes the round just finished: 3 falls to 2 and 1, which repeat,
                // then to 0, which leaves the group after three rounds.
                if (--groups.back().roundsLeft > 0) {
                    at = groups.back().start;
                } else {
                    groups.pop_back();
                }
                break;
            case Descriptor::End:
                if (fields.empty()) return page.take();
                // Stops an endless loop. In "I3,(1X)" with two fields, the restart at the group
                // takes nothing, so its second End is an error.
                if (!fieldsTaken) throw Misfit{"fields are left that no descriptor takes"};
                fieldsTaken = false;
                page.nextRecord();
                // No group is open here, since the reader rejects unclosed parentheses. The scale
                // factor stays in force. With "I4", three integers thus make three records.
                at = restartOf(steps);
                break;
        }
    }
}

/// Formats the next fields with the descriptors between two braces.
std::string fieldInText(std::string_view descriptors, FieldList& fields) {
    std::string text;
    // The scale factor starts anew in each pair of braces, while the list of fields goes on from
    // the previous pair.
    int scale = 0;
    for (const Descriptor& d : stepsOf(descriptors)) {
        if (d.kind == Descriptor::End) break;
        if (d.kind == Descriptor::Scale) {
            scale = d.count;
            continue;
        }
        if (!d.takesField()) throw Misfit{"braces hold data descriptors only"};
        for (int round = 0; round < d.count; ++round) {
            // Unlike in print(), running out of fields is an error here, because the surrounding
            // text would have a gap.
            if (fields.empty()) throw Misfit{"a field is missing"};
            text += fields.takeOrBlank(d, scale);
        }
    }
    return text;
}

}  // namespace

std::vector<std::string> records(Layout layout, std::span<const Field> fields) {
    try {
        return print(stepsOf(layout.text()), FieldList(fields));
    } catch (const Misfit& misfit) {
        rejectLayout(layout.text(), misfit.why);
    }
}

std::vector<std::string> records(Layout layout, std::initializer_list<Field> fields) {
    return records(layout, std::span(fields.begin(), fields.size()));
}

std::string record(Layout layout, std::initializer_list<Field> fields) {
    // There is always at least one line, even without fields. A slash or fields left for another
    // pass make more.
    std::vector<std::string> lines = records(layout, fields);
    if (lines.size() != 1) rejectLayout(layout.text(), "it makes more than one record of these fields");
    return std::move(lines.front());
}

std::string listRecord(std::initializer_list<Field> fields) {
    std::string line;
    bool afterText = false;
    for (FieldList left(std::span(fields.begin(), fields.size())); !left.empty();) {
        // Asked before takeListed(), which moves on to the next field and may leave the list
        // empty.
        const bool isText = left.startsWithText();
        // Each field gets a leading blank unless it is a text right after a text: "T=", "x" and 5
        // give " T=x", then a blank and the number in 20 columns.
        if (line.empty() || !(afterText && isText)) line += ' ';
        line += left.takeListed();
        afterText = isText;
    }
    return line;
}

// A line feed starts a new line, and a closing brace outside a pair is copied like other
// characters. "stage {I0}: {F6.2} K" with 5 and 300.5 gives "stage 5: 300.50 K".
std::vector<std::string> textLines(std::string_view pattern, std::span<const Field> fields) {
    std::vector<std::string> lines(1);
    FieldList left(fields);
    for (std::size_t at = 0; at < pattern.size(); ++at) {
        if (pattern[at] == '\n') {
            lines.emplace_back();
        } else if (pattern[at] != '{') {
            lines.back() += pattern[at];
        } else {
            const std::size_t end = pattern.find('}', at);
            if (end == std::string_view::npos) rejectLayout(pattern, "a brace is not closed");
            try {
                lines.back() += fieldInText(pattern.substr(at + 1, end - at - 1), left);
            } catch (const Misfit& misfit) {
                rejectLayout(pattern, misfit.why);
            }
            // Stands on the closing brace; the loop's increment steps over it.
            at = end;
        }
    }
    return lines;
}

std::vector<std::string> textLines(std::string_view pattern, std::initializer_list<Field> fields) {
    return textLines(pattern, std::span(fields.begin(), fields.size()));
}

void write(Int unit, Layout layout, std::span<const Field> fields) {
    // All records are formatted before the first is written, so a mismatch leaves the unit
    // untouched.
    for (const std::string& line : records(layout, fields)) writeLine(unit, line);
}

void write(Int unit, Layout layout, std::initializer_list<Field> fields) {
    write(unit, layout, std::span(fields.begin(), fields.size()));
}

void writeList(Int unit, std::initializer_list<Field> fields) {
    writeLine(unit, listRecord(fields));
}

void writeLine(Int unit, std::string_view line) {
    // The length is passed along because a view need not end with a null character.
    REC_WRITE(unit, line.data(), line.size());
}

}  // namespace tower
