// The words that the library and the host exchange, and how a data block of the host is declared.
//
// Everything that crosses the boundary is an 8-byte word: integers, reals, logicals (all bits set for true, 0 for
// false) and texts, four characters to a word. The host's routines take every argument by reference; the lengths
// of character arguments come last and by value.
#pragma once

#include <cstddef>
#include <cstdint>

using Int = std::int64_t;
using Real = double;

// Which side of the boundary is being compiled: devhost defines the host's symbols, the library exports its own.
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

/// The host tests the lowest bit only; so do we.
constexpr bool isTrue(Int word) {
    return (word & 1) != 0;
}

/// A data block whose words all have one type. `Word` is the enumeration of their names; it counts from 1.
template <class Word, class Value, std::size_t length>
struct DataBlock {
    Value words[length];

    constexpr Value& operator[](Word word) { return words[static_cast<std::size_t>(word) - 1]; }
    constexpr const Value& operator[](Word word) const { return words[static_cast<std::size_t>(word) - 1]; }
};

/// A data block that mixes integers and reals: the enumeration that names a word also tells its type.
template <class IntWord, class RealWord, std::size_t length>
struct MixedBlock {
    Int words[length];

    Int& operator[](IntWord word) { return words[static_cast<std::size_t>(word) - 1]; }
    Real& operator[](RealWord word) { return reinterpret_cast<Real&>(words[static_cast<std::size_t>(word) - 1]); }
};

}  // namespace tower
