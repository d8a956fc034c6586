// The host's data pool as the library reads it.
//
// A pool word may hold an integer, a real or four characters, and the same word may be read as one after it was
// written as another. All code is therefore compiled without type-based alias analysis (see CMakeLists.txt); the
// casts stand here and nowhere else. The pool never moves, so references into it stay good while it grows.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "host/hdb.h"
#include "host/list.h"

namespace tower {

inline Int& poolInt(Int word) {
    return HDB_PLEX[word - 1];
}
inline Real& poolReal(Int word) {
    return reinterpret_cast<Real&>(HDB_PLEX[word - 1]);
}
/// The pool read as characters, from a 1-based index on.
inline char* poolCharacters(Int index) {
    return reinterpret_cast<char*>(HDB_PLEX) + (index - 1);
}
inline List<Int> poolInts(Int word, Int length = List<Int>::unknownLength) {
    return {&poolInt(word), length};
}
inline List<Real> poolReals(Int word, Int length = List<Real>::unknownLength) {
    return {&poolReal(word), length};
}

/// Texts stand four characters to a word, in its first four bytes; the other four are blanks.
Int packWord(std::string_view fourCharacters);
std::string unpackText(const Int* words, Int count);
void packText(std::string_view text, Int* words, Int count);
template <std::size_t words>
std::array<Int, words> packed(std::string_view text) {
    std::array<Int, words> result;
    packText(text, result.data(), words);
    return result;
}

/// Integer words taken from the pool and given back when the scope ends, whichever way the call leaves.
class PoolInts {
  public:
    PoolInts() = default;
    explicit PoolInts(Int words) { allocate(words); }
    PoolInts(const PoolInts&) = delete;
    PoolInts& operator=(const PoolInts&) = delete;
    ~PoolInts() { release(); }

    /// Zeroed words; at least one, so that a count of none or a nonsense count is still a place to point at.
    void allocate(Int words);
    void release();
    Int& operator[](Int index) const { return list()[index]; }
    List<Int> list() const { return poolInts(location_, words_); }
    Int handle() const { return handle_; }
    Int words() const { return words_; }

  private:
    Int handle_ = 0;
    Int location_ = 1;
    Int words_ = 0;
};

}  // namespace tower
