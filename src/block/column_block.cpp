/*
 * Looks up pair-list entries; a zero, negative or missing count leaves the start unread.
 */
#include "block/column_block.h"

namespace tower {

BlockInput::Numbers BlockInput::numbers(IntList pairs, Int entry) const {
    const auto words = ints(pairs);
    const Int n = count(words[2 * entry - 1]);
    return {n, n > 0 ? intsAt(words[2 * entry]) : List<Int>{}};
}

}  // namespace tower
