// Calculates the results of the solved column: duties, profiles, pumparound returns and outlet streams. The
// streams and the duties together must close the balances of the whole block.
//
//   solved_column.h, top_stage.h    the solver's results, and the liquid that leaves the stages
//   solved_connections.h, duties.h  enthalpy balances of the stages
//   section_summary.h, profiles.h   results by section
//   configuration.h                 for the next run
//   product_streams.h, returns.h    streams
//   stage_states.h                  records of the host
//
// In a results-only pass, for example to add entropies, only the streams and the host's records are written, from
// the stored solution.
#include "block/efficiencies.h"
#include "block/requests.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/pool.h"
#include "host/streams/xst.h"
#include "sequential/flows/connection_specs.h"
#include "sequential/results/configuration.h"
#include "sequential/results/duties.h"
#include "sequential/results/product_streams.h"
#include "sequential/results/profiles.h"
#include "sequential/results/returns.h"
#include "sequential/results/section_summary.h"
#include "sequential/results/stage_states.h"
#include "sequential/steps.h"

namespace tower {
namespace {

/// Restores the words that the streams need, from the block alone: all towers share the host's data blocks and
/// work areas.
void recallSolve(const ColumnBlock& tower) {
    restoreDecant(tower);
    tellSourceStages(tower);
    CU_NTCOL2[Ntcol2::FlashIterations] = tower.integer(FlashIterations);
    CU_NTCOL2[Ntcol2::FlashRecordOption] = tower.integer(FlashRecordOption);
    CU_NTCOL3[Ntcol3::FlashTolerance] = tower.real(FlashTolerance);
    const auto efficiencies = solverEfficiencies(tower);
    COMPEFF(tower, efficiencies);            // vaporization and Murphree efficiencies
    STGEFF(tower, efficiencies.stageFlags);  // thermal efficiencies
    copy(efficiencies.stageFlags, tower.iworkAt(CU_NTCM23[Ntcm23::StageFlagKept]), tower.totalStages);
}

void storeStages(const SolvedColumn& column, const SolvedConnections& connections) {
    storeConfiguration(column);
    storeRatios(column);
    summarizeSections(column);
    storeTopStage(column.tower, column.top());
    storeDuties(column, connections);
    storeProfiles(column);
}

}  // namespace

void scaleFeeds(const ColumnBlock& tower) {
    if (CU_NCFMNV[Ncfmnv::ChangedFeeds] <= 0 || resultsOnly()) return;
    const auto changed = tower.iworkAt(CU_NCFMNV[Ncfmnv::FeedMark]);
    const auto found = tower.rwork(FeedFlow);
    for (Int i = 1; i <= tower.materialFeeds(); ++i) {
        const Real flow = streamWord(tower.iwork(InletVector)[i], StreamWord::TotalFlow);
        if (changed[i] == 1 && flow > zeroTolerance()) KU_SMULT(tower.host.inletList[i - 1], found[i] / flow);
    }
}

void storeResults(const ColumnBlock& tower) {
    const SolvedColumn column(tower, false);
    storeStages(column, SolvedConnections(column));
    findReturns(column);
    storeVariedReturns(column);
}

void UDL14B(const ColumnBlock& tower) {
    if (resultsOnly()) recallSolve(tower);

    const SolvedColumn column(tower, resultsOnly());
    const SolvedConnections connections(column);
    if (!resultsOnly()) {
        storeStages(column, connections);
        writeHeatInlets(tower);
    }
    writeProducts(column, connections);
    if (!resultsOnly()) {
        findReturns(column);
        writeHeatOutlets(tower);
    }
    writeConnectionStreams(column);
    recordStageStates(column);
    if (!resultsOnly()) storeVariedReturns(column);
    scaleFeeds(tower);
}

}  // namespace tower
