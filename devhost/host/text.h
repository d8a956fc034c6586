// How the small host reads the packed texts that it is handed, and fills the text arguments of its routines.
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

/// Fills a text argument of fixed length with blanks behind the text.
inline void fillText(std::string_view text, char* target, std::size_t length) {
    std::fill(target + text.copy(target, length), target + length, ' ');
}

}  // namespace devhost
