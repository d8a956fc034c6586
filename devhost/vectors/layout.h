// The lengths of the lists in the block's vectors. The host lays them out from the size of the tower.
#pragma once

#include <vector>

#include "block/words/column.h"
#include "devhost/tower/description.h"

namespace devhost {

/// The lengths that lists can have. They include the stages that the host reserves. A list without entries has one
/// word, so that every pointer word is valid.
struct Sizes {
    explicit Sizes(const TowerInput&);

    Int components, inlets, outlets, strippers, pumparounds;
    Int mainStages, stripperStages, stages;  // `stages`: of all sections, a furnace stage included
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

/// The vectors before the input is written: pointer words are set, counts are 0, and all other words are missing.
struct BlockVectors {
    std::vector<Int> ints;
    std::vector<Real> reals;
    Int numbers;  // start of the words for the lists of the pairs
};
BlockVectors layOut(const Sizes&);

}  // namespace devhost
