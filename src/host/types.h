// The words that the library and the host exchange, and how a data block of the host is declared.
//
// The library and the host exchange 8-byte words: integers, reals, logicals (all bits set for true, 0 for false)
// and texts, four characters to a word (eight in the names of a model's variables and equations). The host's
// routines take every argument by reference; the lengths of character arguments come last and by value. "Assumed:"
// marks what isn't certain about the host.
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <cstdlib>

using Int = std::int64_t;
using Real = double;

// A host defines TOWERMOD_IS_HOST and exports all symbols that are marked HOST_SYMBOL; the library imports them.
#if defined(_WIN32)
#define TOWERMOD_EXPORTED __declspec(dllexport)
#define TOWERMOD_IMPORTED __declspec(dllimport)
#else
#define TOWERMOD_EXPORTED __attribute__((visibility("default")))
#define TOWERMOD_IMPORTED __attribute__((visibility("default")))
#endif
#if defined(TOWERMOD_IS_HOST)
#define HOST_SYMBOL TOWERMOD_EXPORTED
#else
#define HOST_SYMBOL TOWERMOD_IMPORTED
#endif

namespace tower {

constexpr Int True = -1;
constexpr Int False = 0;

constexpr Int logical(bool value) {
    return value ? True : False;
}

/// Tests only the lowest bit, like the host.
constexpr bool isTrue(Int word) {
    return (word & 1) != 0;
}

[[noreturn]] inline void indexOutside(Int index, Int length) {
    std::fprintf(stderr, "towermod: index %lld outside a list of %lld words\n", static_cast<long long>(index),
                 static_cast<long long>(length));
    std::abort();
}

/// Returns the index of a word in a data block; the words count from 1.
template <std::size_t length, class Word>
constexpr std::size_t placeInBlock(Word word) {
    const auto place = static_cast<std::size_t>(word) - 1;
#if defined(TOWERMOD_CHECK_BOUNDS)
    if (place >= length) indexOutside(static_cast<Int>(word), static_cast<Int>(length));
#endif
    return place;
}

/// A data block whose words all have one type. `Word` is the enumeration of their names.
///
/// A block is declared up to the last word that is known. The host's block may be longer, and words without a name
/// belong to the host, so a block is never assigned or cleared as a whole.
template <class Word, class Value, std::size_t length>
struct DataBlock {
    Value words[length];

    void operator=(const DataBlock&) = delete;
    constexpr Value& operator[](Word word) { return words[placeInBlock<length>(word)]; }
    constexpr const Value& operator[](Word word) const { return words[placeInBlock<length>(word)]; }
};

/// A data block that mixes integers and reals: the enumeration of a word's name also determines its type.
template <class IntWord, class RealWord, std::size_t length>
struct MixedBlock {
    Int words[length];

    void operator=(const MixedBlock&) = delete;
    Int& operator[](IntWord word) { return words[placeInBlock<length>(word)]; }
    Real& operator[](RealWord word) { return reinterpret_cast<Real&>(words[placeInBlock<length>(word)]); }
};

}  // namespace tower
