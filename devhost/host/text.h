// Reads the packed texts that devhost gets from the library, and fills the text arguments of host routines.
#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>

#include "host/text/packed.h"

namespace devhost {

using tower::packText;
using tower::trimmed;

inline std::string unpackTrimmed(const Int* words, Int count) {
    return trimmed(tower::unpackText(words, count));
}

/// Copies a text into a text argument of fixed length, and fills the rest with blanks.
inline void fillText(std::string_view text, char* target, std::size_t length) {
    std::fill(target + text.copy(target, length), target + length, ' ');
}

}  // namespace devhost
