/*
 * Packs text into words, four characters in each, and manages a zero-filled integer vector in the
 * pool through its handle.
 */
#include "host/pool.h"

#include <algorithm>
#include <cstring>

namespace tower {

Int packWord(std::string_view fourCharacters) {
    char bytes[sizeof(Int)];
    std::fill(std::begin(bytes), std::end(bytes), ' ');
    std::copy_n(fourCharacters.begin(), std::min<std::size_t>(4, fourCharacters.size()), bytes);
    Int word;
    std::memcpy(&word, bytes, sizeof word);
    return word;
}

// Fills exactly `count` words: "COND-H" in three words becomes "COND", "-H" with two blanks, and a
// blank word.
void packText(std::string_view text, Int* words, Int count) {
    for (Int w = 0; w < count; ++w) {
        words[w] = packWord(text.substr(0, 4));
        text.remove_prefix(std::min<std::size_t>(4, text.size()));
    }
}

std::string unpackText(const Int* words, Int count) {
    std::string text;
    for (Int w = 0; w < count; ++w) {
        char bytes[sizeof(Int)];
        std::memcpy(bytes, words + w, sizeof bytes);
        text.append(bytes, 4);
    }
    return text;
}

// Earlier contents are lost, and a request for 0 words still gets one.
void PoolInts::allocate(Int words) {
    release();
    words_ = std::max<Int>(words, 1);
    HDB_ALLOCI(words_, handle_, location_);
    list().fill(words_, 0);
}

void PoolInts::release() {
    // Handle 0 means nothing is held, so a repeated release does nothing.
    if (handle_ != 0) HDB_ATFREE(handle_);
    handle_ = 0;
    words_ = 0;
}

}  // namespace tower
