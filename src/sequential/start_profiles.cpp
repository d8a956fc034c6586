// A run starts from the stored solution if the tower is still similar.
//
// A different number of sections or a missing temperature causes a fresh start. If the number of stages has
// changed in total or in the main column, the stored profiles are stretched or shortened to the new stages. After
// any other change (a feed moved, stages moved between strippers) the profiles stay. After all of these changes
// the solver is informed, because the profiles are less reliable.
#include <algorithm>
#include <cmath>
#include <vector>

#include "block/connections.h"
#include "block/words/results.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "sequential/steps.h"

namespace tower {
namespace {

void startFresh(ColumnBlock& tower) {
    tower.freshStart = true;
    CU_NTCOL5[Ntcol5::FreshStart] = True;
}

bool same(const BlockInput& tower, IntList now, IntList stored, Int i) {
    return tower.ints(now)[i] == tower.ints(stored)[i];
}

/// Whether feeds, products, connections and the condenser are the same as in the stored solution.
bool sameConfiguration(const ColumnBlock& tower) {
    const Int products = materialProductCount();
    if (tower.host.inlets != tower.integer(StoredInlets) || products != tower.integer(StoredProducts) ||
        connectionCount() != tower.integer(StoredConnections))
        return false;

    // A condenser that became total or partial changes the top stage.
    const Real vapourFraction = tower.rwork(SectionVapourFraction)[1];
    const Real topVapour = tower.reals(StageVapour)[1];
    const Real zero = zeroTolerance();
    if (vapourFraction < zero && topVapour > zero) return false;
    if (std::abs(1 - vapourFraction) < zero && topVapour < zero) return false;

    for (Int i = 1; i <= tower.host.inlets; ++i)
        if (given(tower.ints(FeedStage)[i]) && !same(tower, FeedStage, InletStage, i)) return false;
    for (Int i = 1; i <= products; ++i)
        if (given(tower.ints(ProductStage)[i]) &&
            !(same(tower, ProductStage, OutletStage, i) && same(tower, ProductPhase, OutletPhase, i)))
            return false;
    return sameConnections(tower);
}

struct Move {
    Int from, to;
};

/// Returns the new stage for each stored stage. If a section is shorter now, some stored stages are dropped; if it
/// is longer, there are gaps.
std::vector<Move> matchStages(const Sections& now, const Sections& stored) {
    std::vector<Move> moves;
    for (Int k = 1; k <= now.count(); ++k) {
        const Int stages = now.stages(k), old = stored.stages(k);
        const auto move = [&](Int from, Int to) { moves.push_back({stored.global(k, from), now.global(k, to)}); };
        if (stages < old) {
            for (Int j = 1; j <= stages; ++j) move(j == 1 ? 1 : j * old / stages, j);
        } else if (old == 1) {
            move(1, stages);
        } else {
            for (Int m = 1; m <= old; ++m) move(m, m == 1 ? 1 : m * stages / old);
        }
    }
    return moves;
}

class Relayout {
  public:
    Relayout(const Sections& now, const Sections& stored)
        : now_(now),
          stages_(now.total()),
          storedStages_(stored.total()),
          moves_(matchStages(now, stored)),
          work_(std::max(stages_, storedStages_)) {}

    /// Moves `count` successive profiles: one for a flow, one per component for a composition.
    void apply(List<Real> profiles, Int count = 1) {
        const std::vector<Real> old(profiles.data(), profiles.data() + storedStages_ * count);
        profiles.fill(std::max(stages_, storedStages_) * count, missingReal());
        for (Int c = 0; c < count; ++c) {
            const auto profile = profiles.from(c * stages_ + 1);
            for (const Move& move : moves_) profile[move.to] = old[c * storedStages_ + move.from - 1];
            CU_NCPROF(now_.count(), stages_, now_.list().data(), profile.data(), work_.data());
        }
    }

  private:
    Sections now_;
    Int stages_;
    Int storedStages_;
    std::vector<Move> moves_;
    std::vector<Real> work_;
};

void print(const ColumnBlock& tower) {
    constexpr char title[] = "RSMULT  ";
    constexpr std::size_t length = sizeof title - 1;
    const Int stages = tower.totalStages, components = tower.columnComponents;
    CU_VPRINT(title, tower.reals(StageTemperature).data(), stages, 1, length);
    CU_ASFPRT(title, tower.reals(LiquidFraction).data(), stages, components, 1, length);
    CU_ASFPRT(title, tower.reals(VapourFraction).data(), stages, components, 2, length);
    CU_VPRINT(title, tower.reals(StageLiquid).data(), stages, 3, length);
    CU_VPRINT(title, tower.reals(StageVapour).data(), stages, 4, length);
}

}  // namespace

bool sameConnections(const BlockInput& tower) {
    const Int connections = connectionCount();
    if (connections != tower.integer(StoredConnections)) return false;
    for (Int i = 1; i <= connections; ++i)
        for (const ConnectionEnd& end : connectionEnds)
            if (!same(tower, end.now, end.stored, i)) return false;
    return true;
}

void PROFINIT(ColumnBlock& tower) {
    const Sections now = tower.sections();
    if (now.count() != tower.integer(StoredSections)) return startFresh(tower);

    const Sections stored(tower.ints(StoredSectionStages), now.count(), now.strippers());
    const auto temperature = tower.reals(StageTemperature);
    for (Int i = 1; i <= stored.total(); ++i)
        if (!given(temperature[i])) return startFresh(tower);

    if (now.total() == stored.total()) {
        Int changed = 1;
        while (changed <= now.count() && now.stages(changed) == stored.stages(changed)) ++changed;
        if (changed > now.count()) {
            if (!sameConfiguration(tower)) tower.configurationChange = 1;
            return;
        }
        // Stages have only moved between strippers, so the main column's profile still fits.
        if (changed > 1) {
            tower.configurationChange = 1;
            return;
        }
    }

    tower.configurationChange = 1;
    Relayout relayout(now, stored);
    relayout.apply(temperature);
    relayout.apply(tower.reals(StageLiquid));
    relayout.apply(tower.reals(StageVapour));
    relayout.apply(tower.reals(LiquidFraction), tower.columnComponents);
    relayout.apply(tower.reals(VapourFraction), tower.columnComponents);
    const Int level = SZR_NTCOL4[SizingPrint::StepLevel];
    if (given(level) && level >= 7) print(tower);
}

}  // namespace tower
