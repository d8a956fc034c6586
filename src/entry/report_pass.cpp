// A report pass: nothing is calculated, but the report reads the same blocks and lists as the steps of a
// calculation.
#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

#include "entry/host_blocks.h"
#include "entry/steps.h"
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

/// The report works with the components of the feeds as they are now; the stored solution keeps those of its own.
class ComponentsOfFeeds {
  public:
    explicit ComponentsOfFeeds(ColumnBlock& tower)
        : tower_(tower), count_(tower.integer(ColumnComponents)), water_(tower.integer(WaterPosition)) {
        const Int* const list = tower.componentList().data();
        list_.assign(list, list + tower.count(ColumnComponents));
        Int& components = tower.integer(ColumnComponents);
        XST_SCPACK(tower.materialFeeds(), tower.host.inletList, components, tower.componentList().data());
        tower.columnComponents = components;
        tower.integer(WaterPosition) = XPU_IDXH2O(tower.componentList().data(), components);
    }
    ~ComponentsOfFeeds() {
        if (list_.empty()) return;
        tower_.integer(ColumnComponents) = count_;
        tower_.integer(WaterPosition) = water_;
        std::copy(list_.begin(), list_.end(), tower_.componentList().data());
    }
    ComponentsOfFeeds(const ComponentsOfFeeds&) = delete;
    ComponentsOfFeeds& operator=(const ComponentsOfFeeds&) = delete;

  private:
    ColumnBlock& tower_;
    Int count_, water_;
    std::vector<Int> list_;
};

}  // namespace

Next report(BlockRun& run) {
    run.publish();
    repeatEfficiencyWarning(run);
    placeArrays(run.tower);
    const ComponentsOfFeeds components(run.tower);
    restoreDecant(run.tower);
    CU_NTCM12[Ntcm12::WaterOption] = run.tower.real(WaterOption);
    UDL14R(run.tower);
    return Next::InOrder;
}

}  // namespace tower
