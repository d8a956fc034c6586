// Checks the solution, writes the products, and decides whether the next run can start from it.
#include "block/words/results.h"

#include <algorithm>
#include <span>

#include "block/products.h"
#include "block/sizing_demand.h"
#include "block/words/sizing.h"
#include "entry/driver_messages.h"
#include "entry/hydraulics.h"
#include "entry/steps.h"
#include "entry/stored_solution.h"
#include "host/cu.h"
#include "host/hydraulics/szr.h"
#include "host/pool.h"
#include "host/streams/xst.h"
#include "sequential/steps.h"

namespace tower {
namespace {

void locateOutlets(const BlockRun& run) {
    constexpr Int ofStripper = 13;  // word of a descriptor: 1 for the bottoms of a stripper
    const ColumnBlock& tower = run.tower;
    const auto vectors = tower.iwork(OutletVector);
    for (Int o = 1; o <= tower.host.outlets; ++o) {
        const StreamPlace outlet(tower.host.outletList[o - 1]);
        const bool material = o <= tower.materialProducts();
        vectors[o] = outlet.vector + (material ? run.firstSubstream : 0);
        if (!material) continue;
        const auto place = productPlace(tower, o);
        if (place && place->section > 1) poolInt(outlet.descriptor + ofStripper) = 1;
    }
}

/// Checks the reflux temperature: subcooling can't make the reflux hotter than the condenser's liquid. The
/// specified temperature is only available after a set-up, so a results-only pass skips this check.
void checkReflux(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    if (resultsOnly() || tower.integer(CondenserType) != Condenser::Subcooled) return;
    const Real specified = tower.rworkAt(CU_NTCM19[Ntcm19::SubcooledTemperature])[1];
    const Real saturated = tower.reals(StageTemperature)[1];
    // In the model, a decanting condenser has the temperature of the reflux, apart from rounding.
    const Real rounding = run.copiedBack ? 1e-6 : 0;
    if (!given(specified) || specified <= saturated + rounding) return;
    if (run.result == BlockStatus::Converged) run.fail(BlockStatus::RefluxTooHot);
    driverMessages.issue(23, {specified, saturated});
}

/// Whether to calculate hydraulics. They need the flashed feeds of a set-up, so a results-only pass keeps the
/// loads of the last run, or leaves them missing.
bool needsHydraulics(const BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    return !resultsOnly() && (sizesAfterSolve(tower) || run.modelRatesTrays || wantsHydraulics(tower));
}

bool notSolved(const BlockRun& run) {
    return run.result == BlockStatus::NotInitialised || run.result == BlockStatus::SpecificationsInvalid;
}

/// Fails the run for a sizing error, which must not hide that the column didn't converge.
void failSizing(BlockRun& run, Int status) {
    if (run.result == BlockStatus::Converged || run.result == BlockStatus::SizingFailed) run.fail(status);
}

/// Checks trays and packings that were sized during the solve, because the pressures follow them.
void checkPressureUpdate(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    Int sections = 0;
    for (const IntWord count : columnSizingCounts) sections += tower.count(count);
    for (const IntWord count : stripperSizingCounts) sections += tower.count(count);
    for (Int section = 1; section <= sections; ++section) {
        DataBlock<SizingRecord, Int, 6> record{};
        SZR_SZRER(section, record.words);
        if (record[SizingRecord::PressureDrop] == -1) driverMessages.issue(18, {section});
        if (record[SizingRecord::Error] != 0) failSizing(run, BlockStatus::SizingFailed);
    }
    if (CU_NCSZR[Ncszr::Error] == -3 && calculationError() == 0) {
        driverMessages.issue(19);
        failSizing(run, BlockStatus::PressureNotUpdated);
    }
}

/// An error in sizing, and the status that it gives to an otherwise converged run.
struct SizingOutcome {
    SizingError word;
    Int status;
};
constexpr SizingOutcome sizingErrors[] = {
    {SizingError::VapourDensity, BlockStatus::VapourTooDense},
    {SizingError::SizingFailed, BlockStatus::TraySizingFailed},
    {SizingError::CorrelationLimit, BlockStatus::TrayCorrelationLimit},
};

void adoptSizingErrors(BlockRun& run, std::span<const SizingOutcome> errors) {
    for (const auto& error : errors)
        if (run.result == BlockStatus::Converged && SZR_TPERR[error.word] < 0) run.result = error.status;
}

/// Whether this call is a request for the model that leaves the stored solution as it is.
bool keepsSolution(const BlockRun& run) {
    return wantsEquations() && !resultsOnly() && !run.copiedBack;
}

/// Whether the column solver has solved the column within the host's equation-oriented run. The model starts from
/// this solution, but the streams belong to the host's simultaneous solve.
bool solvedForModel() {
    const Int code = calculationError();
    return requested(Request::SequentialSolve) && !resultsOnly() &&
           (code >= SolverCode::Solved || code == SolverCode::VaryAtBound);
}

}  // namespace

Next checkSizing(BlockRun& run) {
    if (run.tower.integer(PressureUpdate) == 1) checkPressureUpdate(run);
    // The warning about densities comes after the hydraulics (noteSizingErrors), so that it can't hide their
    // errors.
    adoptSizingErrors(run, std::span(sizingErrors).subspan(1));
    return Next::InOrder;
}

/// Skips the results if there is no solution.
Next judgeSolution(BlockRun& run) {
    return notSolved(run) ? Next::Restart : Next::InOrder;
}

Next writeResults(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    bool newLoads = run.solverFoundLoads;
    if (!equationMode() || wantsCopyBack()) {
        locateOutlets(run);
        UDL14B(tower);
        checkReflux(run);
        if (needsHydraulics(run)) {
            calculateHydraulics(tower);
            newLoads = true;
            if (run.result == BlockStatus::Converged && CU_NCSZR[Ncszr::Error] < 0)
                run.fail(BlockStatus::SizingFailed);
        }
    } else if (solvedForModel()) {
        storeResults(tower);
        checkReflux(run);
    }
    if (newLoads) findVapourLimits(tower);
    return Next::InOrder;
}

Next noteSizingErrors(BlockRun& run) {
    if (keepsSolution(run)) return Next::InOrder;  // the stored errors belong to this solution
    const ColumnBlock& tower = run.tower;
    for (const auto& [word, kept] : keptSizingErrors) tower.integer(kept) = SZR_TPERR[word];
    adoptSizingErrors(run, sizingErrors);
    const Int warning = KU_NTCOL6[Ntcol6::Warning];
    if (run.result == BlockStatus::Converged && warning < 0) run.result = warning;
    return Next::InOrder;
}

Next keepForRestart(BlockRun& run) {
    if (resultsOnly() || keepsSolution(run)) return Next::InOrder;
    const ColumnBlock& tower = run.tower;
    constexpr Int neverUsable[] = {BlockStatus::Diverged, BlockStatus::EquationModelFailed,
                                   BlockStatus::NegativeNetFlow};
    const bool usable = !notSolved(run) && std::ranges::find(neverUsable, run.result) == std::end(neverUsable) &&
                        CU_NCRERR[Ncrerr::NewtonError] <= 1 && CU_NCRERR[Ncrerr::Word2] <= 1;
    Int& restart = tower.status(StatusWord::Restart);
    if (restart == Restart::Possible || restart == Restart::NotPossible)
        restart = usable ? Restart::Possible : Restart::NotPossible;
    return Next::InOrder;
}

Next describeForCosting(BlockRun& run) {
    if (HDB_GLOBAL[Global::CostingWanted] != 0 && !notSolved(run)) UDL14Q(run.tower);
    return Next::InOrder;
}

Next store(BlockRun& run) {
    storeSolution(run);
    return Next::InOrder;
}

}  // namespace tower
