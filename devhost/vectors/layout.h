// Which list of the block's vectors has which length: the host lays them out from the size of the tower.
#pragma once

#include <vector>

#include "block/words/column.h"
#include "devhost/tower/description.h"

namespace devhost {

/// The lengths that lists come in. Room is left for the stages that the host reserves, and for one word where a
/// list has no entries, so that every pointer word has a place to point at.
struct Sizes {
    explicit Sizes(const TowerInput&);

    Int components, inlets, outlets, strippers, pumparounds;
    Int mainStages, stripperStages, stages;  // the last: of all sections, a furnace stage included
    Int sections;
    Int connections;
    Int entries;       // of the longest list of estimates, pressures, runbacks, heaters, ranges, specifications
    Int pairs;         // count and start of a list of numbers, per entry
    Int numbers;       // what the pairs point at
    Int tableEntries;  // of sizing tables and the like, two words each
    Int ids;           // two words each
    Int inletPorts, outletPorts;  // likewise
    Int stageOptions;             // six words a stage
    Int stageFractions, mainFractions, connectionFractions, feedFractions;
    Int stripperGrid;  // entry by stripper
    Int stripperFractions;
    Int sectionProfiles;  // all stages for each sized or rated section
};

/// The vectors with every pointer word set and every other word missing, counts that nobody gives 0.
struct BlockVectors {
    std::vector<Int> ints;
    std::vector<Real> reals;
    Int numbers;  // start of the words that pair lists may point at
};
BlockVectors layOut(const Sizes&);

}  // namespace devhost
