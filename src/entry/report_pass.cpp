// A report pass: nothing is calculated, but the report reads the same blocks and lists as the steps of a
// calculation.
#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

#include "entry/host_blocks.h"
#include "entry/steps.h"
#include "entry/stored_solution.h"
#include "host/cu.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "host/streams/properties.h"
#include "host/streams/xst.h"
#include "report/report.h"
#include "sequential/steps.h"

namespace tower {
namespace {

/// The warning belongs to the calculation, and the report repeats it in the block's own messages.
void repeatEfficiencyWarning(const BlockRun& run) {
    constexpr Int fromLevel = 3;
    if (run.found != BlockStatus::EfficiencyIgnored || run.tower.status(StatusWord::PropertyLevel) < fromLevel)
        return;
    const Int record = HDB_LOCATI(run.tower.host.handle);
    // Assumed: the gate's words may stay as the host set them for this block; the buffer's routines change them.
    std::array<Int, std::size(gateWords)> gate;
    for (std::size_t k = 0; k < gate.size(); ++k) gate[k] = HDB_ERRTWO[ErrorWord(gateWords[k])];
    HDB_MBUFL(record);
    constexpr std::string_view warning =
        "  WARNING: EFFICIENCY FOR PACKING SIZING/RATION WITH P-UPDATE=YES IGNORED.";
    std::fill_n(HDB_ERROUT, 80, ' ');
    std::copy(warning.begin(), warning.end(), HDB_ERROUT);
    HDB_ERRPRT(1);
    HDB_MBUFR(poolInt(record + BlockRecord::MessageBuffer));
    HDB_MBUFX();
    HDB_MSTAU(run.tower.host.handle);
    for (std::size_t k = 0; k < gate.size(); ++k) HDB_ERRTWO[ErrorWord(gateWords[k])] = gate[k];
}

/// A solution is shown with its own components, in whose order the streams of its pumparounds are stored; the
/// feeds may have brought others since. Without a solution the report takes those of the feeds for as long as it
/// lasts.
class ReportedComponents {
  public:
    ReportedComponents(ColumnBlock& tower, bool solved)
        : tower_(tower), count_(tower.integer(ColumnComponents)), water_(tower.integer(WaterPosition)) {
        const Int* const list = tower.componentList().data();
        list_.assign(list, list + tower.count(ColumnComponents));
        Int& components = tower.integer(ColumnComponents);
        if (!solved || list_.size() < 2)
            XST_SCPACK(tower.materialFeeds(), tower.host.inletList, components, tower.componentList().data());
        tower.columnComponents = components;
        tower.integer(WaterPosition) = XPU_IDXH2O(tower.componentList().data(), components);
    }
    ~ReportedComponents() {
        if (list_.empty()) return;
        tower_.integer(ColumnComponents) = count_;
        tower_.integer(WaterPosition) = water_;
        std::copy(list_.begin(), list_.end(), tower_.componentList().data());
    }
    ReportedComponents(const ReportedComponents&) = delete;
    ReportedComponents& operator=(const ReportedComponents&) = delete;

  private:
    ColumnBlock& tower_;
    Int count_, water_;
    std::vector<Int> list_;
};

/// The status doesn't tell: that of a new block is 0, and the stages may have been changed since the last run. A
/// run that gave up before its results still has the state that it came to.
bool calculated(const BlockRun& run) {
    const bool gaveUp = run.found == BlockStatus::Diverged || run.found == BlockStatus::NoSpaceForLU ||
                        run.found == BlockStatus::Singular;
    return gaveUp || hasStoredResults(run.tower);
}

}  // namespace

Next report(BlockRun& run) {
    run.publish();
    repeatEfficiencyWarning(run);
    placeArrays(run.tower);
    const bool solved = calculated(run);
    const ReportedComponents components(run.tower, solved);
    restoreDecant(run.tower);
    CU_NTCM12[Ntcm12::WaterOption] = run.tower.real(WaterOption);
    UDL14R(run.tower, solved);
    return Next::InOrder;
}

}  // namespace tower
