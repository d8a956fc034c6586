/*
 * Copies the layout of a solved column from the words of the current input to the stored words of
 * the same tower block. Section and stage numbers come from the solved column, the other counts
 * from the tower and its host. The stored counts also tell a reader how many entries of the stored
 * lists belong to this solution.
 */
#include "sequential/results/configuration.h"

#include "block/connections.h"
#include "block/feeds.h"
#include "block/products.h"
#include "block/vary_list.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/cu.h"

namespace tower {
namespace {

void storeVaries(const ColumnBlock& tower) {
    const VaryList varies(tower);
    tower.integer(StoredVaries) = varies.count;
    // Copies just the entries in use; anything behind them may remain from a longer list, so
    // readers must stop at StoredVaries.
    copy(varies.codes, tower.ints(StoredVaryCode), varies.count);
    copy(varies.strippers, tower.ints(StoredVaryStripper), varies.count);
    copy(varies.stages, tower.ints(StoredVaryStage), varies.count);
    for (Int i = 1; i <= varies.count; ++i) tower.ints(StoredVaryPumparound)[i] = variedStream(tower, varies, i);
}

void storeOutlets(const ColumnBlock& tower) {
    for (Int o = 1; o <= tower.host.outlets; ++o) {
        const auto place = productPlace(tower, o);
        // An outlet without a place is marked here alone. Its section and phase keep their old
        // values, so test the stage first.
        tower.ints(OutletStage)[o] = place ? place->stage : missingInt();
        if (!place) continue;
        tower.ints(OutletSection)[o] = place->section;
        tower.ints(OutletPhase)[o] = place->phase;
    }
}

}  // namespace

void storeConfiguration(const SolvedColumn& column) {
    const ColumnBlock& tower = column.tower;
    const Int connections = connectionCount();
    tower.integer(StoredSections) = column.sections.count();
    tower.integer(StoredStages) = column.stages;
    tower.integer(StoredConnections) = connections;
    tower.integer(StoredInlets) = tower.host.inlets;
    tower.integer(StoredHeatInlets) = tower.host.heatInlets;
    tower.integer(StoredProducts) = tower.materialProducts();
    tower.integer(StoredHeatOutlets) = tower.host.heatOutlets;
    tower.integer(StoredAlgorithm) = tower.integer(Algorithm);
    copy(column.sections.list(), tower.ints(StoredSectionStages), column.sections.count());
    // The table pairs each current array with its stored one, so both sides stay matched.
    for (const ConnectionEnd& end : connectionEnds) copy(tower.ints(end.now), tower.ints(end.stored), connections);
    storeVaries(tower);
    storeInletPlaces(tower);
    storeOutlets(tower);
}

}  // namespace tower
