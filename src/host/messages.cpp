/*
 * Turns a message number into printed lines: the table row is found first, then the host decides
 * from severity and level whether to print, and only then are the fields filled in and the lines
 * copied to the host's buffer.
 */
#include "host/messages.h"

#include <algorithm>
#include <stdexcept>
#include <string>

#include "host/hdb.h"
#include "host/ku.h"

namespace tower {

// An unknown number throws even if the host would suppress the text, because the lookup comes
// first.
const Message& Messages::find(Int number, Int variant) const {
    const auto row = std::ranges::find_if(
        table_, [&](const Message& message) { return message.number == number && message.variant == variant; });
    if (row == table_.end())
        throw std::logic_error(std::string(routine_) + " has no message " + std::to_string(number));
    return *row;
}

void Messages::issue(Int number, std::initializer_list<Field> fields, Int variant) const {
    issue(find(number, variant), std::span(fields.begin(), fields.size()));
}

void Messages::issue(const Message& message, std::span<const Field> fields) const {
    const Int level = level_ == Level::Block ? simulationLevel() : HDB_GLOBAL[Global::MessageLevel];
    if (HDB_IRRCHK(routine_.data(), message.severity, message.number, level, missingInt(), 0, 0, 2,
                   routine_.size()) == 0)
        return;
    const auto lines = textLines(message.text, fields);
    const std::size_t count = std::min(lines.size(), messageLines);
    for (std::size_t l = 0; l < count; ++l) {
        char* line = HDB_ERROUT + l * messageLineLength;
        // The copy below covers only the text's own length, so without these blanks an earlier
        // message could show through.
        std::fill_n(line, messageLineLength, ' ');
        const bool atMargin = lines[l].starts_with('\r');
        const std::string_view text = std::string_view(lines[l]).substr(atMargin ? 1 : 0);
        const std::size_t start = atMargin ? 0 : messageIndent;
        // Text that reaches past the line's end is cut off.
        std::copy_n(text.begin(), std::min(text.size(), messageLineLength - start), line + start);
    }
    HDB_ERRPRT(static_cast<Int>(count));
}

}  // namespace tower
