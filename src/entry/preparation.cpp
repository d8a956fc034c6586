// The checks and the preparation before the column can be solved.
#include <algorithm>
#include <array>
#include <numeric>

#include "block/connections.h"
#include "block/products.h"
#include "block/words/configuration.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "entry/driver_messages.h"
#include "entry/host_blocks.h"
#include "entry/hydraulics.h"
#include "entry/steps.h"
#include "entry/stored_solution.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "host/pool.h"
#include "host/streams/xst.h"
#include "sequential/steps.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

void clearHeatOutlets(const ColumnBlock& tower) {
    for (Int o = tower.materialProducts(); o < tower.host.outlets; ++o)
        poolReal(StreamPlace(tower.host.outletList[o]).vector) = 0;
}

void locateInlets(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    const auto vectors = tower.iwork(InletVector);
    const auto duties = tower.rwork(HeatInletDuty);
    const Int feeds = tower.materialFeeds();
    for (Int i = 1; i <= tower.host.inlets; ++i) {
        const StreamPlace inlet(tower.host.inletList[i - 1]);
        if (i == 1) {
            run.substreams = XST_NPHASE(inlet.streamClass);
            run.firstSubstream = XST_LPHASE(inlet.streamClass, 1);
        }
        vectors[i] = inlet.vector + (i <= feeds ? run.firstSubstream : 0);
        if (i > feeds) duties[i - feeds] = poolReal(inlet.vector);
    }
}

/// Returns the product with which solids leave: the liquid from the bottom of the main column.
Int solidsProduct(const ColumnBlock& tower) {
    for (Int o = 1; o <= tower.count(OutletEntries); ++o)
        if (tower.ints(ProductStage)[o] == tower.integer(Stages) && tower.ints(ProductPhase)[o] == Phase::Liquid)
            return o;
    return 0;
}

/// Finds the components of the column, which are those in its feeds. A request for the model keeps the block's
/// list, or uses all components of the flowsheet if there is none.
void findComponents(ColumnBlock& tower) {
    Int& components = tower.integer(ColumnComponents);
    const auto list = tower.componentList();
    if (!wantsEquations()) {
        XST_SCPACK(tower.materialFeeds(), tower.host.inletList, components, list.data());
    } else if (!given(components)) {
        components = hostComponentCount();
        std::iota(list.data(), list.data() + components, Int{1});
    }
    tower.columnComponents = components;
}

Next bypassFeeds(BlockRun& run, Int status, Feeds why) {
    run.fail(status);
    setOutletsMissing(run.tower);
    if (why == Feeds::None && run.substreams > 1) CU_KRVSLD();
    driverMessages.issue(2, {}, variant(why));
    return Next::Message;
}

/// Sets the vapour fraction of the distillate from the condenser type, the input or the stored solution.
void startVapourFraction(const ColumnBlock& tower) {
    const auto fraction = tower.rwork(SectionVapourFraction);
    fraction.fill(tower.sectionCount(), missingReal());

    const Int condenser = tower.integer(CondenserType);
    if (condenser == Condenser::Total || condenser == Condenser::Subcooled) fraction[1] = 0;
    if (condenser == Condenser::PartialVapour || condenser <= Condenser::None) fraction[1] = 1;
    if (condenser != Condenser::PartialBoth) return;
    fraction[1] = tower.real(VapourMoleFraction);
    if (tower.anyGiven(VapourMoleFraction, VapourMassFraction, VapourVolumeFraction)) return;
    if (!tower.freshStart)
        fraction[1] = tower.reals(DistillateVapourFraction)[1];
    else
        fraction[1] = tower.given(VapourFractionEstimate) ? tower.real(VapourFractionEstimate) : 0.5;
}

/// Passes the status of a column that is refused before begin() to the host, without products. The duties are
/// missing, because the column may have more stages than the list with the furnace's duty.
void tellRefusal(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    setOutletsMissing(tower);
    run.publish();
    Int text = 0, message = 0, flag = 0;
    TOWR_EUDL14(&tower.status(StatusWord::Status), &text, &message, &flag);
    const std::array duties{missingReal(), missingReal(), missingReal()};
    HDB_MSTAS1(tower.host.handle, 1, message, tower.status(StatusWord::ExitWord), std::ssize(duties),
               duties.data());
    closeBalance(run);
    planHandOver(run);
}

/// Restores the sizing errors of the stored solution, which still apply to it.
void recallSizingErrors(const ColumnBlock& tower) {
    for (const auto& [word, kept] : keptSizingErrors) SZR_TPERR[word] = orZero(tower.integer(kept));
}

}  // namespace

void setOutletsMissing(const ColumnBlock& tower) {
    XST_SMISSO(tower.host.outlets, tower.host.outletList);
}

Next checkStageCount(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    const Int stages = tower.integer(Stages), room = tower.integer(StageLimit);
    const Int strippers = orZero(tower.integer(StripperStageTotal));
    const Int limit = room - strippers - (tower.furnaceHasStage() ? 1 : 0);
    // Strippers that have more stages than when the host created the lists would exceed the lists too.
    const bool strippersFit = strippers == 0 || tower.totalStages <= room;
    if (stages >= 1 && stages <= limit && strippersFit) return Next::InOrder;

    run.fail(BlockStatus::SpecificationsInvalid);
    if (stages < 1)
        driverMessages.issue(7021, {stages});
    else if (stages > limit)
        driverMessages.issue(7022, {stages, limit});
    else
        driverMessages.issue(7022, {tower.totalStages, room});
    if (!reporting() && calculationMode() != Calculation::Nothing) tellRefusal(run);
    return Next::Exit;
}

Next begin(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    if (calculationMode() == Calculation::Nothing) return Next::Exit;
    HDB_BLKENT();
    placeArrays(run.tower);
    for (const RealWork perFeed : {FeedTemperature, FeedPressure})
        tower.rwork(perFeed).fill(tower.materialFeeds(), 0.0);
    if (!resultsOnly()) {
        tower.status(StatusWord::Status) = BlockStatus::Running;
        std::fill_n(tower.host.results, std::max<Int>(tower.host.resultsLength, 0), missingReal());
        if (!equationMode()) clearHeatOutlets(tower);
        // The feeds may change, so the next model must find out again whether they have vapour.
        if (!wantsEquations()) tower.integer(configuration::ConfigureCount) = 0;
    }
    return equationMode() ? checkForEquations(run) : Next::InOrder;
}

Next chooseStart(BlockRun& run) {
    ColumnBlock& tower = run.tower;
    Int& restart = tower.status(StatusWord::Restart);
    const bool stored = wantsEquations() || restart == Restart::Possible;
    tower.freshStart = !stored || tower.sectionCount() != tower.integer(StoredSections);
    if (stored && !wantsEquations() && !resultsOnly())
        restart = Restart::NotPossible;  // until this run has a solution
    CU_NTCOL5[Ntcol5::FreshStart] = logical(tower.freshStart);

    if (tower.sections().total() == tower.totalStages) return Next::InOrder;
    run.fail(BlockStatus::NotInitialised);
    setOutletsMissing(tower);
    driverMessages.issue(1);
    return Next::Message;
}

Next takeFeeds(BlockRun& run) {
    ColumnBlock& tower = run.tower;
    if (!equationMode() && !resultsOnly()) setOutletsMissing(tower);
    locateInlets(run);
    if (run.substreams > 1) NTCL_NTCM16[Ntcm16::SolidsProduct] = solidsProduct(tower);

    findComponents(tower);
    if (tower.columnComponents > 1) return Next::InOrder;
    if (tower.columnComponents == 1) return bypassFeeds(run, BlockStatus::OneComponent, Feeds::OneComponent);
    return bypassFeeds(run, BlockStatus::ZeroFeed, Feeds::None);
}

Next takeStoredSolution(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    // A results-only pass needs a stored solution of this column.
    if (resultsOnly() && !hasStoredResults(tower)) {
        run.fail(BlockStatus::NotInitialised);
        setOutletsMissing(tower);
        driverMessages.issue(4);
        return Next::Message;
    }
    // The model needs one too. Without it, the variables would start from missing values.
    if (wantsEquations() && requested(Request::Initialise) && !hasStoredResults(tower)) {
        run.fail(BlockStatus::NotInitialised);
        tower.status(StatusWord::ModelMissing) = True;
        driverMessages.issue(31);
        return Next::Message;
    }
    restoreSolution(run.tower);
    if (resultsOnly()) recallSizingErrors(tower);
    return resultsOnly() ? Next::Results : Next::InOrder;
}

namespace {

Next prepareColumn(BlockRun& run) {
    ColumnBlock& tower = run.tower;
    const auto bypass = [&](Int message) {
        run.fail(BlockStatus::NotInitialised);
        setOutletsMissing(tower);
        driverMessages.issue(message);
        return Next::Store;
    };
    if (run.substreams > 1 && NTCL_NTCM16[Ntcm16::SolidsProduct] == 0) {
        calculationError() = -1;
        return bypass(3);
    }
    startVapourFraction(tower);
    if (!tower.freshStart) PROFINIT(tower);
    if (wantsEquations()) run.stored.emplace(tower);

    // Residuals and Jacobian use the host's variables, so they need only the design specifications. The results of
    // a copy-back need the whole set-up.
    const bool evaluating =
        wantsEquations() && (requested(Request::Residuals) || requested(Request::Jacobian)) && !wantsCopyBack();
    if (evaluating) CU_NTCM23[Ntcm23::NewtonSolve] = False;
    if (!evaluating && (UDL14A(tower) < 0 || UDL14C(tower) < 0)) return bypass(4);
    return UDL14D(tower) == 0 ? Next::InOrder : bypass(4);
}

}  // namespace

Next setUp(BlockRun& run) {
    const Next next = prepareColumn(run);
    if (!run.stored) return next;
    if (next != Next::InOrder)
        run.stored->restore();
    else if (!wantsCopyBack())
        run.stored->restoreAllButPressures();
    return next;
}

}  // namespace tower
