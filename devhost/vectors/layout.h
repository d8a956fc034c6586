// The lengths of the lists in the block's vectors. The host lays them out from the size of the tower.
#pragma once

#include <bit>
#include <vector>

#include "block/words/column.h"
#include "devhost/tower/description.h"

namespace devhost {

/// The lengths that lists can have. They include the stages that the host reserves. A list without entries has
/// space for one, so that every pointer word is valid.
struct Sizes {
    explicit Sizes(const TowerInput&);

    Int components, inlets, outlets, strippers, pumparounds;
    Int mainStages, stripperStages, stages;  // `stages`: of all sections, also of a separate furnace stage
    Int sections;
    Int connections;
    Int entries;       // of the longest list of estimates, pressures, runbacks, heaters, ranges, specifications
    Int pairs;         // count and start of a list of numbers, per entry
    Int numbers;       // the lists to which the pairs point
    Int tableEntries;  // of sizing tables and the like, two words each
    Int ids;           // two words each
    Int inletPorts, outletPorts;  // two words each
    Int stageOptions;             // six words a stage
    Int stageFractions, mainFractions, connectionFractions, feedFractions;
    Int stripperGrid;  // entry by stripper
    Int stripperFractions;
    Int sectionProfiles;  // all stages for each sized or rated section
};

/// The vectors before the input is written. Pointers and the sizes of tables are set, counts and most options are
/// 0, and all other words are missing.
struct BlockVectors {
    std::vector<Int> ints;
    std::vector<Real> reals;
    Int numbers;  // start of the words for the lists of the pairs
};
BlockVectors layOut(const Sizes&);

/// Each list is followed by some words of this value. The sanitizer build stops where one is read or written.
constexpr Int guardWord = 0x5555555555555555;

/// Appends a list to one of the vectors and returns the number of its first word.
template <class T>
Int appendList(std::vector<T>& vector, Int length, T filling) {
    constexpr std::size_t guardWords = 8;
    const Int first = std::ssize(vector) + 1;
    vector.resize(vector.size() + length, filling);
    vector.resize(vector.size() + guardWords, std::bit_cast<T>(guardWord));
    return first;
}

}  // namespace devhost
