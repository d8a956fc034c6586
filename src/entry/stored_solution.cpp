/*
 * Converts the stored compositions in place between the column's and the host's order of
 * components, tests whether stored results fit the present column, and puts back lists saved
 * before a request for the model. restoreSolution and storeSolution are a pair: after the first,
 * the profiles are in the column's order until the second returns them to the host's. Lists that a
 * request must undo are restored before storeSolution runs, so that the conversion works on the
 * values that stay.
 */
#include "entry/stored_solution.h"

#include <algorithm>

#include "block/connections.h"
#include "block/vary_list.h"
#include "block/words/results.h"
#include "entry/run.h"
#include "host/cu.h"
#include "sequential/steps.h"

namespace tower {
namespace {

/// Converts stored compositions between the column's and the host's order of components.
class Reorder {
  public:
    enum Direction : Int { ToColumn = 0, ToHost = 1 };  // the codes are the host's

    Reorder(const ColumnBlock& block, Direction to) : tower(block), direction(to) {}

    // Works in place through the scratch array, so a second call in the same direction would
    // reorder the fractions again.
    void profiles(Int stages) const {
        CU_NCPACK(stages, tower.columnComponents, hostComponents, list, scratch, array(LiquidFraction),
                  array(VapourFraction), direction);
    }
    /// Reorders the compositions like profiles(), with separate lists for the host's order, stage by stage.
    void profilesByStage(Int stages) const {
        CU_NCRPAC(stages, tower.columnComponents, hostComponents, list, array(LiquidByHostComponent),
                  array(VapourByHostComponent), array(LiquidFraction), array(VapourFraction), direction);
    }
    void profile(RealList composition, Int stages) const {
        CU_NCPACQ(stages, tower.columnComponents, hostComponents, list, scratch, array(composition), direction);
    }
    void topLiquid() const {
        CU_NCPAC2(tower.columnComponents, hostComponents, list, array(TopLiquidFraction), scratch, direction);
    }
    void freeWaterDraws() const {
        const Int draws = CU_NCQUEN[Ncquen::Items];
        // Without draws, the host's location of their compositions isn't used.
        if (draws < 1) return;
        CU_NCPAC3(draws, tower.columnComponents, hostComponents, list, scratch,
                  tower.realsAt(CU_NCQUEN[Ncquen::ItemStored]).data(), direction);
    }

  private:
    Real* array(RealList pointer) const { return tower.reals(pointer).data(); }

    // Must stay the first member: members are initialised in the order of their declaration, and
    // the initialisers of list and scratch read it.
    const ColumnBlock& tower;
    const Int direction;
    const Int hostComponents = hostComponentCount();
    const Int* const list = tower.componentList().data();
    Real* const scratch = tower.rwork(ScratchReals).data();
};

/// Whether the connections are the same, apart from a placeholder. Only the column solver needs a placeholder, in
/// a column without connections; the equation-oriented model's solution of this column has none.
bool sameRealConnections(const ColumnBlock& tower) {
    const Int now = connectionCount(), stored = tower.integer(StoredConnections);
    if (now == 1 && stored == 0) return tower.connectionKinds()[1] == ConnectionKind::Placeholder;
    // The stored placeholder is recognised by its ends, from the bottom stage to the one above: 10
    // to 9 with ten stages. With a single stage, the maximum keeps the target at 1.
    if (now == 0 && stored == 1) {
        const Int bottom = tower.integer(Stages);
        return tower.ints(StoredFromStage)[1] == bottom &&
               tower.ints(StoredToStage)[1] == std::max<Int>(bottom - 1, 1);
    }
    return sameConnections(tower);
}

}  // namespace

bool hasStoredResults(const ColumnBlock& tower) {
    // The connections are compared only if the numbers of sections and stages agree.
    return tower.integer(StoredSections) == tower.sectionCount() &&
           tower.integer(StoredStages) == tower.totalStages && sameRealConnections(tower);
}

void restoreSolution(const ColumnBlock& tower) {
    const Reorder toColumn(tower, Reorder::ToColumn);
    // Except in a fresh start, the profiles have the length of the stored solution, which can
    // differ from the present column: with 20 stored stages and 25 now, 20 are converted.
    const Int stages = tower.freshStart ? tower.totalStages : tower.count(StoredStages);
    // After a change of input, the profiles are converted with the separate lists in the host's
    // order, which storeSolution filled, instead of in place.
    if (!tower.freshStart && tower.inputChanged)
        toColumn.profilesByStage(stages);
    else
        toColumn.profiles(stages);
    toColumn.topLiquid();
    toColumn.profile(HydrocarbonFraction, stages);
    toColumn.profile(StoredStageComposition, tower.totalStages);
}

void storeSolution(const BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    const Reorder toHost(tower, Reorder::ToHost);
    const Int stages = tower.totalStages;
    // Must come before profiles(), which reorders the same fractions in place; afterwards they
    // would no longer be in the column's order that this conversion expects.
    toHost.profilesByStage(stages);
    toHost.profiles(stages);
    toHost.profile(HydrocarbonFraction, stages);
    toHost.topLiquid();
    // restoreSolution doesn't convert the free-water draws, so they are in the column's order only after the
    // column solver has written them.
    if (run.solverRan) toHost.freeWaterDraws();
    toHost.profile(StoredStageComposition, stages);
}

// The fraction lists have one value per stage and component, so 10 stages and 4 components give
// 40. The vary values cover the larger of the present and the stored count, as either list can be
// longer.
StoredLists::StoredLists(const ColumnBlock& tower)
    : pressures_(tower.reals(StagePressure), tower.totalStages),
      temperatures_(tower.reals(StageTemperature), tower.totalStages),
      liquid_(tower.reals(StageLiquid), tower.totalStages),
      vapour_(tower.reals(StageVapour), tower.totalStages),
      liquidFractions_(tower.reals(LiquidFraction), tower.totalStages * tower.columnComponents),
      vapourFractions_(tower.reals(VapourFraction), tower.totalStages * tower.columnComponents),
      hydrocarbonShares_(tower.reals(HydrocarbonShare), tower.totalStages),
      varyValues_(tower.reals(VaryValue), std::max(VaryList(tower).count, tower.count(StoredVaries))),
      varyCodes_(tower.ints(StoredVaryCode), tower.count(StoredVaries)) {}

// Leaves the pressures as they are now, for a caller that keeps them; restore() adds them.
void StoredLists::restoreAllButPressures() const {
    for (const auto* kept : {&temperatures_, &liquid_, &vapour_, &liquidFractions_, &vapourFractions_,
                             &hydrocarbonShares_, &varyValues_})
        kept->restore();
    varyCodes_.restore();
}

void StoredLists::restore() const {
    pressures_.restore();
    restoreAllButPressures();
}

}  // namespace tower
