// The block driver. One call is a calculation, an equation-oriented request or a report pass. Requests follow the
// steps of a calculation. The lists below have the steps in order; steps.h shows the file of each.
#include <algorithm>
#include <span>
#include <string>

#include "block/connections.h"
#include "block/furnace.h"
#include "block/requests.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "entry/host_blocks.h"
#include "entry/kept_model.h"
#include "entry/steps.h"
#include "eo/build/scales.h"
#include "host/cu.h"
#include "host/guard.h"
#include "host/hydraulics/szr.h"
#include "host/streams/properties.h"
#include "sequential/steps.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

struct Step {
    Next part;  // where the step belongs; a run that continues in a later part skips the step
    Next (*run)(BlockRun&);
};

constexpr Step calculation[] = {
    {Next::InOrder, checkStageCount},
    {Next::InOrder, begin},
    {Next::InOrder, chooseStart},
    {Next::InOrder, takeFeeds},
    {Next::InOrder, takeStoredSolution},
    {Next::InOrder, setUp},
    {Next::InOrder, solveColumn},
    {Next::InOrder, solveEquations},
    {Next::Checks, checkSizing},
    {Next::Results, judgeSolution},
    {Next::Results, writeResults},
    {Next::Results, noteSizingErrors},
    {Next::Restart, keepForRestart},
    {Next::Restart, describeForCosting},
    {Next::Store, store},
    {Next::Message, tellStatus},
    {Next::Message, closeBalance},
    {Next::Message, planHandOver},
    {Next::CopyBack, checkCopyBack},
    {Next::Exit, leave},
};

constexpr Step reportPass[] = {
    {Next::InOrder, checkStageCount},
    {Next::InOrder, report},
    {Next::CopyBack, checkCopyBack},
    {Next::Exit, leave},
};

void follow(std::span<const Step> steps, BlockRun& run) {
    Next next = Next::InOrder;
    for (const Step& step : steps)
        if (next <= step.part) next = std::max(next, step.run(run));
}

void openPackingData(const ColumnBlock& tower) {
    const Int packedSections = tower.count(PackingSizings) + tower.count(PackingRatings) +
                               tower.count(StripperPackingSizings) + tower.count(StripperPackingRatings);
    if (packedSections > 0) SZR_DBVER(1, HDB_PACKINGDB());
}

/// Prepares the host's data blocks and the tower's counts. Every kind of call needs them.
void prepareCall(ColumnBlock& tower) {
    std::string prefix = "opx.";  // of the host's option files for equation-oriented runs
    prefix.resize(80, ' ');
    OPX_SETOPTFIL(4, prefix.data(), prefix.size());

    tower.inputChanged = tower.integer(InputChanged) == 1;
    tower.integer(InputChanged) = 0;
    if (tower.inputChanged) {
        requireRecheck(tower);
        // Even if this call solves nothing, the next Newton solve starts from the column solver's solution.
        newtonScale(tower, Scale::Enthalpy) = missingReal();
    }
    tower.totalStages = tower.integer(Stages) + (tower.furnaceHasStage() ? 1 : 0);
    // A stripper without a number of stages counts as empty here; chooseStart then reports that the sum is wrong.
    for (Int s = 1; s <= tower.count(Strippers); ++s)
        tower.totalStages += tower.count(tower.ints(StripperStages)[s]);

    openHostBlocks(tower);
    if (!reporting()) {
        const auto& host = tower.host;
        ASY_ASPROP(host.inlets, host.outlets, host.heatInlets, host.heatOutlets, host.inletList, host.outletList,
                   tower.iwork(OutletVector).data(), tower.rwork(ScratchReals).data(), calculationMode());
        CU_SPPSET(host.outletList, CU_NTCMPP.words);
    }
    if (reporting()) {
        tower.outletKindArray = OutletKindReported;
        tower.connectionKindArray = ConnectionKindsReported;
    }
    CRDSETUP(tower);  // table of connections
    CRDSPCF(tower);   // furnace
    fillCountsAndSwitches(tower);
    openPackingData(tower);
}

}  // namespace
}  // namespace tower

using namespace tower;

void TOWR_UD14II(Int* block, Int* blockWord, Int* status, Int* blockCount, Int* id, Int* reportWord6,
                 Int* propertyOptions, Int* reportWord8, Int* locations, Int* intLength, Int* ints,
                 Int* realLength, Real* reals, Int* inlets, Int* inletList, Int* outlets, Int* outletList,
                 Int* heatInlets, Int* heatOutlets, Int* reportWord20, Int* options, Int* resultsLength,
                 Real* results, Int* iwork, Real* rwork, Int* srwork, Real* siwork) {
    ColumnBlock tower({*block,          blockWord,    status,    blockCount,     id,         reportWord6,
                       propertyOptions, reportWord8,  locations, *intLength,     ints,       *realLength,
                       reals,           *inlets,      inletList, *outlets,       outletList, *heatInlets,
                       *heatOutlets,    reportWord20, options,   *resultsLength, results},
                      iwork, rwork, srwork, siwork);
    // A run that the host has stopped leaves the status "running", which isn't a result that could be returned.
    Int& shown = tower.status(StatusWord::Status);
    BlockRun run{tower, shown == BlockStatus::Running ? Int{BlockStatus::Interrupted} : shown};

    const auto steps = reporting() ? std::span<const Step>(reportPass) : calculation;
    guarded(
        "UD14II",
        [&] {
            prepareCall(tower);
            follow(steps, run);
        },
        [&] { breakOff(run); });
}
