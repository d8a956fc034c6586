// The host's component tables in the pool, and means over compositions.
#include <functional>

#include "devhost/host/host.h"
#include "devhost/host/parts.h"
#include "devhost/host/pool.h"
#include "devhost/host/text.h"
#include "host/hdb.h"
#include "host/streams/properties.h"
#include "host/streams/xst.h"

namespace devhost {

namespace {

// Sizes in pool words, not characters: component c starts c * 3 words into the names and c * 2
// words into the ids.
constexpr Int nameWords = 3, idWords = 2;

/// Returns the offset of a new table: component c is at pool word offset + c.
Int allocateTable(Int words) {
    // Pool locations count from 1 and HDB_PLEX from 0, so location - 1 is the index of the table's
    // first word.
    return pool::allocate(words).location - 1;
}

// Fills a table with one value per component and returns its offset. Consecutive values are one
// Int apart, so this relies on a Real taking exactly one pool word.
Int tableOf(const std::function<Real(int)>& value) {
    const Int offset = allocateTable(model().size());
    for (int c = 0; c < model().size(); ++c) reinterpret_cast<Real&>(HDB_PLEX[offset + c]) = value(c);
    return offset;
}

/// Allocates the stream work areas, for the phases of a flash and for values that the library keeps there.
void layOutStreamWork() {
    using tower::StreamWork;
    struct Array {
        StreamWork place;
        Int words;
    };
    // Places the arrays one after another in a single block, and notes where each begins, counted
    // from 1 within the block. With n = 3, the first four Real arrays begin at 1, 4, 7 and 10 and
    // RetainedReals at 13; the block has 12 + 69 = 81 words.
    const auto area = [](std::initializer_list<Array> arrays) {
        Int words = 0;
        for (const auto& array : arrays) {
            XST_STWORK[array.place] = words + 1;
            words += array.words;
        }
        return allocateTable(words);
    };
    const Int n = model().size();
    HDB_STWKWK[tower::StreamWorkInt::Reals] = area({{StreamWork::MixedComposition, n},
                                                    {StreamWork::FlashLiquid, n},
                                                    {StreamWork::FlashHydrocarbon, n},
                                                    {StreamWork::FlashVapour, n},
                                                    {StreamWork::RetainedReals, 11 * n + 36}});
    HDB_STWKWK[tower::StreamWorkInt::Integers] = area(
        {{StreamWork::FlashComponents, n}, {StreamWork::SubstreamVectors, 8}, {StreamWork::RetainedIntegers, 8}});
}

// Takes component numbers from 1 but calls value with an index from 0. The sum isn't divided by
// the total of the fractions, so they must add up to 1: fractions 0.25 and 0.75 of values 20 and
// 40 give 35.
template <class Value>
Real mean(const Int& components, const Int* list, const Real* fractions, Value value) {
    Real sum = 0;
    for (Int i = 0; i < components; ++i) sum += fractions[i] * value(static_cast<int>(list[i] - 1));
    return sum;
}

}  // namespace

void layOutComponents() {
    const Int n = model().size();
    HDB_NCOMP[tower::ComponentCount::Components] = n;
    // Without components the tables would have no words, and the pool notes such a request as an
    // error.
    if (n == 0) return;

    using tower::ComponentTable;
    const auto volume = [](int c) { return model().liquidVolume(c); };
    HDB_IPOFF1[ComponentTable::MolarMass] = tableOf([](int c) { return model()[c].molarMass; });
    HDB_IPOFF1[ComponentTable::BoilingTemperature] = tableOf([](int c) { return model()[c].boilingPoint; });
    HDB_IPOFF1[ComponentTable::StandardVolume] = tableOf(volume);
    // A table of its own that starts with the same volumes, so a change to one leaves the other as
    // it is.
    HDB_IPOFF1[ComponentTable::VolumeMark] = tableOf(volume);

    const Int names = allocateTable(n * nameWords), ids = allocateTable(n * idWords);
    HDB_IPOFF4[tower::ComponentNames::Names] = names;
    HDB_IPOFF4[tower::ComponentNames::Ids] = ids;
    for (Int c = 0; c < n; ++c) {
        // The id is packed twice, because it also serves as the component's name.
        const std::string& id = model()[static_cast<int>(c)].id;
        packText(id, HDB_PLEX + names + c * nameWords, nameWords);
        packText(id, HDB_PLEX + ids + c * idWords, idWords);
    }
    layOutStreamWork();
}

}  // namespace devhost

using devhost::model;

Real XPU_AVEMW(const Int& components, const Int* list, const Real* fractions) {
    return devhost::mean(components, list, fractions, [](int c) { return model()[c].molarMass; });
}

Real XPU_AVEVL(const Int& components, const Int* list, const Real* fractions) {
    return devhost::mean(components, list, fractions, [](int c) { return model().liquidVolume(c); });
}

// Returns the position of water in the list, counted from 1, not its component number: for the
// list 2, 7 and a water() of 6 the result is 2. It is 0 if water isn't listed.
Int XPU_IDXH2O(const Int* list, const Int& components) {
    for (Int i = 0; i < components; ++i)
        if (list[i] - 1 == model().water()) return i + 1;
    return 0;
}
