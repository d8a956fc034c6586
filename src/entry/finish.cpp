// The end of a run: passes the status and its message, the duties for the summary and the balance to the host, and
// decides whether the tower continues in the host's equation-oriented run.
#include <array>

#include "block/furnace.h"
#include "block/words/model.h"
#include "block/words/results.h"
#include "entry/steps.h"
#include "host/cu.h"
#include "towermod/towermod.h"

namespace tower {
namespace {

/// Returns the duties of condenser, reboiler and furnace, multiplied by the report factor, for the host's summary
/// of the block.
std::array<Real, 3> summaryDuties(const ColumnBlock& tower) {
    const Real condensing = tower.reals(CondenserDuty)[1], subcooling = tower.reals(SubcoolingDuty)[1];
    const Real condenser = given(condensing) && given(subcooling) ? condensing + subcooling : condensing;
    const Real reboiler = tower.integer(ReboilerType) == 1 ? orZero(tower.reals(ReboilerDuty)[1]) : 0;
    Real furnace = 0;
    if (furnaceGiven(tower) && tower.integer(FurnaceType) != Furnace::None && !furnaceHeatsReboiler(tower) &&
        furnaceStage(tower) >= 1 &&
        furnaceStage(tower) <= (tower.furnaceHasStage() ? tower.totalStages : tower.integer(Stages)))
        furnace = tower.reals(StageDuty)[furnaceStage(tower)];

    std::array<Real, 3> duties{condenser, reboiler, furnace};
    for (Real& duty : duties)
        if (given(duty)) duty *= HDB_RPTGLB[ReportReal::ReportFactor];
    return duties;
}

/// Whether the block keeps the status that it had before this call: the call only prepares the model, and hasn't
/// failed.
bool keepsStatus(const BlockRun& run) {
    const bool calculates = requested(Request::SequentialSolve) || requested(Request::Residuals) ||
                            requested(Request::Jacobian) || requested(Request::CopyBack);
    return equationMode() && !calculates && !run.failed;
}

void publishStatus(BlockRun& run) {
    if (keepsStatus(run)) run.result = run.found;
    run.publish();
}

}  // namespace

Next tellStatus(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    const Int& exitWord = tower.status(StatusWord::ExitWord);
    publishStatus(run);
    Int text = 0, message = 0, flag = 0;
    TOWR_EUDL14(&tower.status(StatusWord::Status), &text, &message, &flag);

    const auto duties = summaryDuties(tower);
    if (!equationMode() && HDB_GLOBAL[Global::UtilitiesOff] == 0) {
        UTL_TOWR_STUTRQ(tower.host.handle, tower.host.intLength, tower.host.ints, tower.host.realLength,
                        tower.host.reals, *tower.host.blockWord, tower.host.status, message, tower.sectionCount());
        HDB_BLKEXT(exitWord);
    }
    HDB_MSTAS1(tower.host.handle, 1, message, exitWord, static_cast<Int>(duties.size()), duties.data());
    return Next::InOrder;
}

Next closeBalance(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    if (equationMode()) return Next::InOrder;

    constexpr Int wholeBlock = 1, withoutProducts = -2;
    KU_BALMAS(tower.host.handle, tower.host.inlets, tower.host.inletList, tower.host.outlets,
              tower.host.outletList, *tower.host.blockWord, tower.host.status,
              run.result == BlockStatus::OneComponent ? withoutProducts : wholeBlock);
    return Next::InOrder;
}

/// Marks a converged tower that takes part in an equation-oriented run. Its next calculation continues there
/// (entry.cpp).
Next planHandOver(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    if (equationMode()) return Next::InOrder;

    Int equationOption = 0, other[10] = {};
    KU_GETEOO(tower.host.handle, other[0], other[1], equationOption, other[2], other[3], other[4], other[5],
              other[6], other[7], other[8], other[9]);
    const bool handOver = equationOption == 1 && tower.status(StatusWord::Status) == BlockStatus::Converged;
    tower.integer(HandOverMark) = handOver ? Int{HandOver::Due} : missingInt();
    return Next::InOrder;
}

Next checkCopyBack(BlockRun& run) {
    if (requested(Request::CopyBack)) KNFBLK_CHK_BALMAS(run.tower.host.handle, 0);
    return Next::InOrder;
}

Next leave(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    if (requested(Request::Configure))
        for (const IntWord size : {ModelVariables, ModelEquations, ModelNonzeros})
            if (tower.count(size) == 0) tower.status(StatusWord::ModelMissing) = True;
    // A bypassed block still has the size of its last model, but the work areas may have another block's model.
    if (wantsEquations() && !reporting() && run.failed && !run.modelPrepared)
        tower.status(StatusWord::ModelMissing) = True;

    if (!reporting() && calculationMode() != Calculation::Nothing) HDB_BLKEXT(tower.status(StatusWord::ExitWord));

    if (keepsStatus(run) || !run.published) publishStatus(run);
    return Next::Exit;
}

void breakOff(BlockRun& run) {
    const ColumnBlock& tower = run.tower;
    run.fail(BlockStatus::NotInitialised);
    run.publish();
    // The stored solution may be incomplete, or in the wrong order of components.
    tower.status(StatusWord::Restart) = Restart::NotPossible;
    tower.integer(StoredSections) = 0;
    tower.integer(HandOverMark) = missingInt();
    if (!reporting()) {
        setOutletsMissing(tower);
        tellStatus(run);
    }
    leave(run);
}

}  // namespace tower
