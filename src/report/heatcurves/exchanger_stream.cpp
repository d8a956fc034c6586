/*
 * Assembles the stream of one exchanger in the scratch stream: its component flows, total flow and
 * vapour fraction. buildExchangerStream picks the parts by the kind of exchanger. For condensers
 * and reboilers the product streams of the stage are mixed first and the column's own flows are
 * added on top, while a pumparound has a single flow. The vapour is summed separately along the
 * way, and finish() turns it into the fraction, so that call must come last.
 */
#include "report/heatcurves/exchanger_stream.h"

#include <vector>

#include "block/products.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "host/report/heat_curves.h"

namespace tower {
namespace {

/// Returns the phase of a product in the exchanger. A total draw counts as an ordinary draw, and hydrocarbon
/// liquid as liquid.
Int phaseInExchanger(Int productPhase) {
    const Int phase = drawnPhase(productPhase);
    return phase == Phase::FirstLiquid ? Phase::Liquid : phase;
}

// Keeps references to the call, the place and the scratch stream, so all three must outlive it.
// One object builds one stream, because `vapour` starts at 0 and is not reset.
class StreamBuilder {
  public:
    StreamBuilder(const CurveCall& ofBlock, const ExchangerPlace& at, const ScratchStream& into)
        : call(ofBlock),
          tower(call.tower),
          place(at),
          scratch(into),
          stage(tower.sections().global(at.section, at.stage)) {
        // Has to run before anything is added, because add() accumulates on what the vector holds.
        XST_SMISS(scratch.streamClass, scratch.vector);
    }

    /// Adds the vapour products and, if `withDecant`, the free water, then the stage's liquid flow, which includes
    /// the liquid products.
    void condenser(bool withDecant) {
        mixProducts(Phase::Vapour, withDecant);
        addInternalFlow(StageLiquid, LiquidFraction);
    }

    void reboiler(bool withDecant) {
        mixProducts(Phase::Liquid, withDecant);
        // Draw stages are compared only in section 1. In another section the same number would
        // mean another stage, so the loop ends at once there.
        for (Int p = 1; place.section == 1 && p <= tower.count(PumparoundEntries); ++p)
            if (tower.ints(PumparoundDrawStage)[p] == place.stage)
                add(tower.reals(ConnectionFlow)[p], LiquidFraction);
        vapour += addInternalFlow(StageVapour, VapourFraction);
    }

    // Adds only liquid, so `vapour` stays 0 and the stored fraction is 0.
    void pumparound() {
        add(tower.reals(ConnectionFlow)[place.pumparound], LiquidFraction);
        findMolarMass();
    }

    bool finish() const {
        const Real total = word(StreamWord::TotalFlow);
        // The negated comparison also rejects a NaN total. Otherwise 25 of vapour in a total of
        // 100 gives a fraction of 0.25.
        if (!(total > zeroTolerance())) return false;
        word(StreamWord::VapourFraction) = vapour / total;
        return true;
    }

  private:
    void mixProducts(Int phase, bool withDecant) {
        std::vector<Int> streams;
        for (Int outlet = 1; outlet <= call.materialOutlets; ++outlet) {
            const auto from = productPlace(tower, outlet);
            if (!from || from->section != place.section || from->stage != place.stage) continue;
            const Int drawn = phaseInExchanger(from->phase);
            if (drawn != phase && !(drawn == Phase::FreeWater && withDecant)) continue;
            streams.push_back(call.outletList[outlet - 1]);
            // Only vapour is counted here; liquid and free water reach the stream through the mix
            // alone.
            if (drawn == Phase::Vapour) vapour += streamWord(HDB_LOCATR(streams.back()), StreamWord::TotalFlow);
        }
        const Int count = std::ssize(streams), work = tower.integer(MixingWork);
        // Without products the mix is skipped, and the stream consists of the flows added later.
        if (count > 0)
            XST_SMIX(count, streams.data(), scratch.streamClass, scratch.vector, work,
                     tower.ints(MixingList).data(), 2 * count + 2, call.iworkAt(work + count + 1),
                     call.statusWords);
    }

    // A flow of 50 with a fraction of 0.2 adds 10 to that component. `vapour` and the molar mass
    // stay as they are, so the callers must see to both.
    void add(Real flow, RealList fractions) const {
        const Table<Real> composition(tower.reals(fractions), tower.sections().total());
        for (Int i = 1; i <= call.components; ++i) {
            const Int component = tower.ints(ComponentList)[i];
            poolReals(scratch.vector)[component] += flow * composition(stage, component);
        }
        word(StreamWord::TotalFlow) += flow;
    }

    /// Adds an internal flow of the column, and returns it. Updates the molar mass only if this flow is 0;
    /// otherwise the first flash does.
    Real addInternalFlow(RealList flows, RealList fractions) const {
        const Real flow = tower.reals(flows)[stage];
        add(flow, fractions);
        if (flow < zeroTolerance()) findMolarMass();
        return flow;
    }

    void findMolarMass() const { word(StreamWord::MolarMass) = XST_SAVEMW(scratch.vector); }
    Real& word(StreamWord which) const { return streamWord(scratch.vector, which); }

    const CurveCall& call;
    const BlockInput& tower;
    const ExchangerPlace& place;
    const ScratchStream& scratch;
    // Calculated from `tower` and `place`, so it must stay declared after them: members are
    // initialised in the order of their declaration.
    const Int stage;  // global
    Real vapour = 0;
};

}  // namespace

bool buildExchangerStream(const CurveCall& call, const ExchangerPlace& place, bool withDecant,
                          const ScratchStream& scratch) {
    StreamBuilder stream(call, place, scratch);
    if (place.kind == Exchanger::Condenser)
        stream.condenser(withDecant);
    else if (place.kind == Exchanger::Pumparound)
        stream.pumparound();
    else
        stream.reboiler(withDecant);
    return stream.finish();
}

}  // namespace tower
