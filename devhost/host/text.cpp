/*
 * Converts between plain text and blank-padded text, either in character arrays or packed four
 * characters to a word.
 */
#include "devhost/host/text.h"

#include <algorithm>
#include <cstring>

namespace devhost {

namespace {
constexpr std::size_t charactersPerWord = 4;
}

void fillText(std::string_view text, char* target, std::size_t length) {
    const std::size_t used = std::min(text.size(), length);
    std::copy_n(text.begin(), used, target);
    std::fill(target + used, target + length, ' ');
}

// For a text of blanks find_last_not_of returns npos, and npos + 1 wraps to 0, so the result is
// empty.
std::string trimmed(std::string_view text) {
    return std::string(text.substr(0, text.find_last_not_of(' ') + 1));
}

void packText(std::string_view text, Int* words, Int count) {
    for (Int w = 0; w < count; ++w) {
        char bytes[sizeof(Int)];
        fillText(text.substr(0, charactersPerWord), bytes, sizeof bytes);
        std::memcpy(words + w, bytes, sizeof bytes);
        // remove_prefix beyond the end is undefined, hence the minimum. Words after the end of the
        // text become blanks.
        text.remove_prefix(std::min(charactersPerWord, text.size()));
    }
}

std::string unpackText(const Int* words, Int count) {
    std::string text;
    for (Int w = 0; w < count; ++w) text.append(reinterpret_cast<const char*>(words + w), charactersPerWord);
    return trimmed(text);
}

}  // namespace devhost
