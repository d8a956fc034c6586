/*
 * Hands out blocks of words from one large array, HDB_PLEX, in which locations count from 1. The
 * HDB routines mostly name a block by its handle and the EQX routines by its location, but both
 * use the same Pool, which keeps its blocks, handles and free gaps in step. Unknown handles and
 * other wrong requests are added to a list of errors. With AddressSanitizer, words outside the
 * held blocks are poisoned, so that a stray access is reported at once.
 */
#include "devhost/host/pool.h"

#include <algorithm>
#include <map>

#include "host/engine/eqx.h"
#include "host/hdb.h"

#if defined(__SANITIZE_ADDRESS__)
#include <sanitizer/asan_interface.h>
#endif

namespace {
constexpr Int poolWords = Int{1} << 24;
constexpr Int handleZone = Int{1} << 20;  // never allocated: a handle that is used as a location points here
constexpr Int guardWords = 8;             // after every block
constexpr Int firstHandle = 1001;
}  // namespace

// Unused words need no memory.
Int HDB_PLEX[poolWords];

namespace devhost::pool {

namespace {

// Takes a location from 1, hence the - 1 for the address. Without AddressSanitizer this and open()
// do nothing.
void guard([[maybe_unused]] Int location, [[maybe_unused]] Int words) {
#if defined(__SANITIZE_ADDRESS__)
    __asan_poison_memory_region(HDB_PLEX + location - 1, words * sizeof(Int));
#endif
}

void open([[maybe_unused]] Int location, [[maybe_unused]] Int words) {
#if defined(__SANITIZE_ADDRESS__)
    __asan_unpoison_memory_region(HDB_PLEX + location - 1, words * sizeof(Int));
#endif
}

// Kept outside Pool: freeing a block leaves its entry here, and only devhost::pool::clear()
// removes the entries.
std::map<Int, Int> realsOffsets;  // by handle

class Pool {
  public:
    Pool() { clear(); }

    void clear() {
        // All words must be open before they are filled, because writing to poisoned ones would be
        // reported.
        open(1, poolWords);
        // Zeroes only the words used since the last clear, so the rest of the array is never
        // touched. In the constructor used_ equals handleZone and the range is empty.
        std::fill(HDB_PLEX + handleZone, HDB_PLEX + used_, 0);
        guard(1, poolWords);
        blocks_.clear();
        locations_.clear();
        gaps_ = {{handleZone + 1, poolWords - handleZone}};
        used_ = handleZone;
        held_ = 0;
        limit_ = -1;
        nextHandle_ = firstHandle;
        errors.clear();
    }

    // Takes the first gap that is large enough, in order of location. A size of 0 or less is noted
    // as an error, whereas a request over the limit or without a gap just gets an empty Block. The
    // words aren't zeroed, so a block in a reused gap still has the old contents.
    Block allocate(Int words, Int fixedHandle) {
        if (words <= 0) {
            errors.push_back("a block of " + std::to_string(words) + " words was requested");
            return {};
        }
        if (limit_ >= 0 && words > limit_) return {};
        // The guard words are subtracted from the gap rather than added to the request, so a huge
        // request can't overflow.
        const auto gap =
            std::ranges::find_if(gaps_, [&](const auto& g) { return g.second - guardWords >= words; });
        if (gap == gaps_.end()) return {};
        const auto [location, room] = *gap;
        gaps_.erase(gap);
        const Int taken = words + guardWords;
        // What is left of the gap starts after the guard words. In an empty pool, 100 words at
        // location 1048577 take 108, and the next gap starts at 1048685.
        if (room > taken) gaps_[location + taken] = room - taken;
        // A fixed handle doesn't use up a number. It must not belong to a held block, whose
        // location would be replaced.
        const Int handle = fixedHandle != 0 ? fixedHandle : nextHandle_++;
        blocks_[location] = {handle, words};
        locations_[handle] = location;
        held_ += words;
        if (limit_ >= 0) limit_ -= words;
        used_ = std::max(used_, location + taken - 1);
        open(location, words);
        return {handle, location};
    }

    // The location must be the start of a held block; the callers make sure of this with find() or
    // holds().
    void release(Int location) {
        const auto block = blocks_.find(location);
        const Int words = block->second.words;
        guard(location, words);
        locations_.erase(block->second.handle);
        blocks_.erase(block);
        held_ -= words;
        if (limit_ >= 0) limit_ += words;

        // The block returns with its guard words and is joined to the gaps on both sides, so no
        // two gaps ever touch. With gaps of 20 words at 101 and 50 at 149, releasing 20 words at
        // 121 returns 28, which become 78 with the next gap and 98 at 101 with the previous one.
        auto gap = gaps_.emplace(location, words + guardWords).first;
        if (const auto next = std::next(gap); next != gaps_.end() && gap->first + gap->second == next->first) {
            gap->second += next->second;
            gaps_.erase(next);
        }
        if (gap != gaps_.begin()) {
            const auto previous = std::prev(gap);
            if (previous->first + previous->second == gap->first) {
                previous->second += gap->second;
                gaps_.erase(gap);
            }
        }
    }

    /// Returns the location of a block, 0 for an unknown handle.
    Int find(Int handle, const char* purpose) {
        const auto found = locations_.find(handle);
        if (found != locations_.end()) return found->second;
        errors.push_back("unknown handle " + std::to_string(handle) + " can't be " + purpose);
        return 0;
    }

    bool holds(Int location) const { return blocks_.contains(location); }
    Int wordsAt(Int location) const { return blocks_.at(location).words; }
    Int blockCount() const { return static_cast<Int>(blocks_.size()); }
    Int held() const { return held_; }
    // Sets the words that may still be allocated, and a negative number removes the limit. After
    // limit(100), a block of 60 leaves 40, and its release gives the 60 back.
    void limit(Int words) { limit_ = words; }

    std::vector<std::string> errors;

  private:
    struct Held {
        Int handle, words;
    };
    std::map<Int, Held> blocks_;    // by location
    std::map<Int, Int> locations_;  // by handle
    std::map<Int, Int> gaps_;       // words by location
    Int used_ = handleZone;         // last word used since clear(), with guard words
    Int held_ = 0;
    Int limit_ = -1;
    Int nextHandle_ = firstHandle;
};

Pool& pool() {
    static Pool instance;
    return instance;
}

}  // namespace

Block allocate(Int words, Int fixedHandle) {
    return pool().allocate(words, fixedHandle);
}
void guard(const Int* word) {
    guard(word - HDB_PLEX + 1, 1);
}
void copyUnguarded(const Int* from, Int* to, Int words) {
#if defined(__SANITIZE_ADDRESS__)
    // Skips each word that is poisoned on either side, since even reading it would be reported.
    for (Int i = 0; i < words; ++i)
        if (!__asan_address_is_poisoned(from + i) && !__asan_address_is_poisoned(to + i)) to[i] = from[i];
#else
    std::copy_n(from, words, to);
#endif
}
Int heldBlocks() {
    return pool().blockCount();
}
Int heldWords() {
    return pool().held();
}
const std::vector<std::string>& errors() {
    return pool().errors;
}
void placeReals(Int handle, Int offset) {
    realsOffsets[handle] = offset;
}
void clear() {
    realsOffsets.clear();
    pool().clear();
}
void limit(Int words) {
    pool().limit(words);
}

}  // namespace devhost::pool

using devhost::pool::pool;

void HDB_ALLOCI(const Int& words, Int& handle, Int& location) {
    const devhost::pool::Block block = pool().allocate(words, 0);
    handle = block.handle;
    location = block.location;
}
void HDB_ALLOCM(const Int& words, const Int&, Int& handle, Int& location, Int& out1, Int& out2) {
    HDB_ALLOCI(words, handle, location);
    out1 = out2 = location;
}
void HDB_ATFREE(const Int& handle) {
    if (handle == 0) return;
    if (const Int location = pool().find(handle, "freed"); location != 0) pool().release(location);
}
Int HDB_LOCATI(const Int& handle) {
    return pool().find(handle, "located");
}
Int HDB_LOCATR(const Int& handle) {
    const auto offset = devhost::pool::realsOffsets.find(handle);
    // Adds the offset set by placeReals(), or 0 without one: location 1048577 and offset 40 give
    // 1048617.
    return pool().find(handle, "located") + (offset == devhost::pool::realsOffsets.end() ? 0 : offset->second);
}
void HDB_LOCATM(const Int& handle, Int& location, Int& out1, Int& out2) {
    location = out1 = out2 = pool().find(handle, "located");
}
Int HDB_LENTHI(const Int& handle) {
    const Int location = pool().find(handle, "measured");
    return location == 0 ? 0 : pool().wordsAt(location);
}

Int EQX_IMALLOC(const Int& words) {
    // A request for no words is allowed here and returns 0, which EQX_IFREE accepts without an
    // error.
    return words <= 0 ? 0 : pool().allocate(words, 0).location;
}
Int EQX_DMALLOC(const Int& words) {
    // A Real takes one pool word like an Int, so the count needs no conversion.
    return EQX_IMALLOC(words);
}
void EQX_IFREE(Int& location) {
    if (pool().holds(location)) {
        pool().release(location);
    } else if (location != 0) {
        pool().errors.push_back("there is no array to free at pool word " + std::to_string(location));
    }
    // Setting the caller's variable to 0 makes a second free through it do nothing.
    location = 0;
}
void EQX_DFREE(Int& location) {
    EQX_IFREE(location);
}
