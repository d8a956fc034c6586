// The report pass. It doesn't solve the column, but sets the host blocks and lists that the report reads.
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

/// Repeats a warning of the calculation among the block's messages in the report.
void repeatEfficiencyWarning(const BlockRun& run) {
    constexpr Int fromLevel = 3;
    if (run.found != BlockStatus::EfficiencyIgnored || run.tower.status(StatusWord::PropertyLevel) < fromLevel)
        return;
    const Int record = HDB_LOCATI(run.tower.host.handle);
    // Assumed: the host's values of these words can be restored after the calls below, which change them.
    std::array<Int, std::size(messageBufferWords)> before;
    for (std::size_t k = 0; k < before.size(); ++k) before[k] = HDB_ERRTWO[ErrorWord(messageBufferWords[k])];
    HDB_MBUFL(record);
    // The misspelling is intended: the text is fixed.
    constexpr std::string_view warning =
        "  WARNING: EFFICIENCY FOR PACKING SIZING/RATION WITH P-UPDATE=YES IGNORED.";
    std::fill_n(HDB_ERROUT, 80, ' ');
    std::ranges::copy(warning, HDB_ERROUT);
    HDB_ERRPRT(1);
    HDB_MBUFR(poolInt(record + BlockRecord::MessageBuffer));
    HDB_MBUFX();
    HDB_MSTAU(run.tower.host.handle);
    for (std::size_t k = 0; k < before.size(); ++k) HDB_ERRTWO[ErrorWord(messageBufferWords[k])] = before[k];
}

/// The components for the report. A solution is reported with the components of its run, because its pumparound
/// streams are stored in their order, and the feeds may have changed since. Without a solution, the report uses
/// the components of the feeds, and then restores an earlier list.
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
        std::ranges::copy(list_, tower_.componentList().data());
    }
    ReportedComponents(const ReportedComponents&) = delete;
    ReportedComponents& operator=(const ReportedComponents&) = delete;

  private:
    ColumnBlock& tower_;
    Int count_, water_;
    std::vector<Int> list_;
};

/// Whether there are results. The status doesn't show it: it is 0 for a new block, and the stages may have changed
/// since the last run. A run that failed before its results steps still has its last state.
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
    CU_NTCM12[Ntcm12::WaterRefluxRatio] = run.tower.real(WaterRefluxRatio);
    UDL14R(run.tower, solved);
    return Next::InOrder;
}

}  // namespace tower
