// The host's sorts and text conversions.
#include <algorithm>
#include <numeric>
#include <string>
#include <vector>

#include "devhost/host/text.h"
#include "host/hdb.h"
#include "host/ku.h"

namespace {

/// Returns the order that sorts `count` keys. Equal keys keep their order.
template <class Key>
std::vector<std::size_t> sortedOrder(const Key* keys, Int count, bool ascending) {
    // A negative count gives an empty order, so nothing is moved.
    std::vector<std::size_t> order(std::max<Int>(count, 0));
    std::iota(order.begin(), order.end(), 0);
    // Sorts positions, not keys. Descending order swaps the operands instead of reversing the
    // result, so equal keys stay in place: keys 3, 5, 3 give 1, 0, 2.
    std::ranges::stable_sort(
        order, [&](std::size_t a, std::size_t b) { return ascending ? keys[a] < keys[b] : keys[b] < keys[a]; });
    return order;
}

template <class Value>
void reorder(Value* values, const std::vector<std::size_t>& order) {
    // The copy is needed because values are overwritten while others are still to be read.
    const std::vector<Value> old(values, values + order.size());
    for (std::size_t i = 0; i < order.size(); ++i) values[i] = old[order[i]];
}

}  // namespace

void HDB_INT2CS(const Int& words, const Int* packed, Int& length, char* text, std::size_t textLength) {
    const std::string unpacked = devhost::unpackTrimmed(packed, words);
    // Counts the characters that fit, without the blanks that fillText adds.
    length = static_cast<Int>(std::min(unpacked.size(), textLength));
    devhost::fillText(unpacked, text, textLength);
}

void Q3I2S(const Int& words, const Int* packed, char* text, std::size_t textLength) {
    devhost::fillText(devhost::unpackTrimmed(packed, words), text, textLength);
}

void KU_RIDSRT(const Int& order, Int& count, Int* stages, Real* values) {
    const auto sorted = sortedOrder(stages, count, order == 1);
    // The order must be found before this, since the keys themselves are moved.
    reorder(stages, sorted);
    reorder(values, sorted);
}

void HDB_RSORT(const Int& order, const Int& count, Real* values, Int* numbers) {
    // An order other than -1 sorts ascending, while KU_RIDSRT does so for 1 alone.
    const auto sorted = sortedOrder(values, count, order != -1);
    reorder(values, sorted);
    reorder(numbers, sorted);
}
