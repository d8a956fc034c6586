// Texts in the host's forms: four characters to a word, in its first four bytes, and blanks in the other four; or
// in a field of fixed length that is filled with blanks.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <string>
#include <string_view>

#include "host/types.h"

namespace tower {

constexpr std::size_t charactersPerWord = 4;

inline Int packWord(std::string_view text) {
    char bytes[sizeof(Int)];
    std::memset(bytes, ' ', sizeof bytes);
    text.copy(bytes, charactersPerWord);
    Int word;
    std::memcpy(&word, bytes, sizeof word);
    return word;
}

/// Packs a text into `count` words, cut or filled with blanks.
inline void packText(std::string_view text, Int* words, Int count) {
    for (Int w = 0; w < count; ++w) {
        words[w] = packWord(text);
        text.remove_prefix(std::min(charactersPerWord, text.size()));
    }
}

template <std::size_t words>
std::array<Int, words> packed(std::string_view text) {
    std::array<Int, words> result;
    packText(text, result.data(), words);
    return result;
}

/// Returns all characters, including blanks at the end.
inline std::string unpackText(const Int* words, Int count) {
    std::string text;
    for (Int w = 0; w < count; ++w) text.append(reinterpret_cast<const char*>(words + w), charactersPerWord);
    return text;
}

/// Returns the text cut or filled with blanks to this length.
inline std::string padded(std::string_view text, std::size_t length) {
    std::string field(text);
    field.resize(length, ' ');
    return field;
}

/// Returns the text without the blanks at its end.
inline std::string trimmed(std::string_view text) {
    return std::string(text.substr(0, text.find_last_not_of(' ') + 1));
}

}  // namespace tower
