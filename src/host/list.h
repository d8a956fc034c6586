// 1-based lists, through which the vectors of the host are read and written.
//
// A list reaches from its first entry to the end of its vector. Debug and sanitizer builds stop with a clear
// message if an index is outside this range; release builds don't check.
#pragma once

#include <limits>

#include "host/types.h"

namespace tower {

template <class T>
class List {
  public:
    /// For vectors that the host passes without their lengths.
    static constexpr Int unknownLength = std::numeric_limits<Int>::max();

    constexpr List() = default;
    constexpr List(T* first, Int length) : first_(first), length_(length) {}

    T& operator[](Int index) const {
#if defined(TOWERMOD_CHECK_BOUNDS)
        if (index < 1 || index > length_) indexOutside(index, length_);
#endif
        return first_[index - 1];
    }

    /// Returns the part of the vector from word `index` on.
    List from(Int index) const {
#if defined(TOWERMOD_CHECK_BOUNDS)
        // An empty list may start after the last word.
        if (index < 1 || index - 1 > length_) indexOutside(index, length_);
#endif
        return {first_ + (index - 1), length_ == unknownLength ? unknownLength : length_ - (index - 1)};
    }

    void fill(Int count, const T& value) const {
        for (Int i = 1; i <= count; ++i) (*this)[i] = value;
    }

    T* data() const {
        return first_;
    }
    Int length() const {
        return length_;
    }

  private:
    T* first_ = nullptr;
    Int length_ = 0;
};

/// Copies the first `count` entries of a list to another list.
template <class T>
void copy(List<T> from, List<T> to, Int count) {
    for (Int i = 1; i <= count; ++i) to[i] = from[i];
}

/// Returns the number of the first of `count` entries that has this value; 0 if none has it.
template <class T>
Int positionIn(List<T> list, Int count, const T& value) {
    for (Int i = 1; i <= count; ++i)
        if (list[i] == value) return i;
    return 0;
}
/// Whether one of the first `count` entries of a list has this value.
template <class T>
bool contains(List<T> list, Int count, const T& value) {
    return positionIn(list, count, value) != 0;
}

/// A table whose first index changes fastest: entry (i, j) is at i + (j - 1) * rows.
template <class T>
class Table {
  public:
    Table(List<T> words, Int rows) : words_(words), rows_(rows) {}
    T& operator()(Int i, Int j) const { return words_[i + (j - 1) * rows_]; }

  private:
    List<T> words_;
    Int rows_;
};

}  // namespace tower
