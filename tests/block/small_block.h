// A block that holds only the words and lists that a test puts into it: for steps that read a few lists of the
// input, where a whole tower (devhost/tower/tower.h) would hide the case.
#pragma once

#include <algorithm>
#include <initializer_list>
#include <utility>
#include <vector>

#include "block/column_block.h"
#include "devhost/host/host.h"
#include "host/cu.h"

namespace tower {

// Builds a column block in plain vectors: header words, lists and work arrays are written into
// them, and view() wraps them in a ColumnBlock. Positions count from 1, as the block's words do,
// so each access subtracts 1. Constructing newHost_ resets the host before the other members are
// set up. A test fills the words, lists and results first and calls view() last, because the view
// gets the sizes and pointers as they are at that moment.
class SmallBlock {
    static constexpr Int headers = 3000, room = 20000;

    struct NewHost {
        NewHost() { devhost::resetHost(); }
    } newHost_;
    std::vector<Int> ints_ = std::vector<Int>(room), iwork_ = ints_, locations_ = std::vector<Int>(300),
                     status_ = locations_;
    std::vector<Real> reals_ = std::vector<Real>(room, missingReal()), rwork_ = reals_;
    // Lists start at word 3000, so that they can't overwrite the header words below it. Work
    // arrays have no header words and start at 1.
    Int nextInt_ = headers, nextReal_ = headers, nextWork_ = 1;
    const Int length_ = room;

  public:
    Int inlets = 0, outlets = 0;
    std::vector<Real> results;

    /// `stages` has the number of stages of each section: main column, `strippers` strippers, and perhaps a
    /// furnace.
    SmallBlock(std::vector<Int> stages, Int strippers = 0) {
        integer(Stages) = stages[0];
        integer(Strippers) = strippers;
        // With two strippers, stages {30, 4, 4} give 3 > 3 and no furnace, while {30, 4, 4, 1}
        // give 4 > 3 and a furnace.
        if (static_cast<Int>(stages.size()) > strippers + 1) integer(FurnaceType) = Furnace::OwnStage;
        put(SectionStages, std::move(stages));
    }

    Int& integer(IntWord word) { return ints_[word - 1]; }
    Real& real(RealWord word) { return reals_[word - 1]; }
    Int& status(StatusWord word) { return status_[static_cast<std::size_t>(word) - 1]; }

    void put(IntList list, std::vector<Int> values) { place(ints_, nextInt_, list, values); }
    void put(RealList list, std::vector<Real> values) { place(reals_, nextReal_, list, values); }
    /// Fills a work array of the location table.
    void work(IntWork array, std::vector<Int> values) { placeWork(iwork_, array, values); }
    void work(RealWork array, std::vector<Real> values) { placeWork(rwork_, array, values); }

    ColumnBlock view(Int components = 1) {
        ColumnBlock tower({none_,
                           nullptr,
                           status_.data(),
                           nullptr,
                           status_.data(),
                           nullptr,
                           nullptr,
                           nullptr,
                           locations_.data(),
                           length_,
                           ints_.data(),
                           length_,
                           reals_.data(),
                           inlets,
                           nullptr,
                           outlets,
                           nullptr,
                           none_,
                           none_,
                           nullptr,
                           nullptr,
                           resultsLength_ = static_cast<Int>(results.size()),
                           results.data()},
                          iwork_.data(), rwork_.data(), nullptr, nullptr);
        tower.totalStages = tower.sections().total();
        tower.columnComponents = components;
        return tower;
    }

  private:
    template <class T>
    void place(std::vector<T>& words, Int& next, Int list, const std::vector<T>& values) {
        // The header word is among the integers even for a list of reals. If the first real list
        // has three values, its header word gets 3000, it fills words 3000 to 3002, and the next
        // one starts at 3003.
        ints_[list - 1] = next;
        std::copy(values.begin(), values.end(), words.begin() + next - 1);
        next += static_cast<Int>(values.size());
    }

    template <class T>
    void placeWork(std::vector<T>& words, Int array, const std::vector<T>& values) {
        // Integer and real work arrays share one location table and one counter, so their
        // positions don't overlap although they are in separate vectors.
        locations_[array - 1] = nextWork_;
        std::copy(values.begin(), values.end(), words.begin() + nextWork_ - 1);
        nextWork_ += static_cast<Int>(values.size());
    }

    const Int none_ = 0;
    Int resultsLength_ = 0;
};

}  // namespace tower
