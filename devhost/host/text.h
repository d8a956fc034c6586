// Texts in the host's words: four characters to a word, in its first four bytes; the other four are blanks.
#pragma once

#include <string>
#include <string_view>

#include "host/types.h"

namespace devhost {

HOST_SYMBOL void packText(std::string_view text, Int* words, Int count);
/// Without the blanks at its end.
HOST_SYMBOL std::string unpackText(const Int* words, Int count);
std::string trimmed(std::string_view text);
/// Fills a text argument of fixed length with blanks behind the text.
void fillText(std::string_view text, char* target, std::size_t length);

}  // namespace devhost
