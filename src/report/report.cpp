// The parts of the report in their order: the opening (this folder), the input (echo/), the results (results/,
// with profiles/ and hydraulics/), the heating curves (heatcurves/).
#include "report/report.h"

#include <algorithm>

#include "block/report_options.h"
#include "block/status.h"
#include "block/words/report.h"
#include "host/pool.h"
#include "host/pool_records.h"
#include "host/report/report_writers.h"
#include "report/echo/echo.h"
#include "report/heatcurves/curves.h"
#include "report/opening.h"
#include "report/results/results.h"
#include "towermod/towermod.h"

int64_t TOWR_CVXGLB[1] = {};

namespace tower {
namespace {

/// Whether a run with this status has results to show: a solution, or the state in which the run stopped.
bool hasResults(Int status) {
    using namespace BlockStatus;
    constexpr struct {
        Int first, last;  // in descending order
    } withResults[] = {
        {NotConverged, ColumnDry},
        {Diverged, PressureNotUpdated},
        {TrayCorrelationLimit, EfficiencyIgnored},
        {NoTimeLeft, NoTimeLeft},
        {FirstHostErrorWithResults, LastHostErrorWithResults},
        {FirstInterruption, Interrupted},
    };
    return status >= Converged || std::ranges::any_of(withResults, [&](auto range) {
               return status <= range.first && status >= range.last;
           });
}

bool curvesWanted(const BlockInput& tower) {
    return tower.count(CondenserCurves) + tower.count(ReboilerCurves) + tower.count(PumparoundCurves) +
               tower.count(StripperCurves) >
           0;
}

/// Gives the host's writers the id of this block and its number of sections.
void announce(const ColumnBlock& tower) {
    TOWR_CVXGLB[0] = tower.sectionCount();
    const Int record = HDB_LOCATI(tower.host.handle);
    const auto id = poolInts(record + poolInt(record + BlockRecord::IdOffset));
    HDB_GLOBAL[Global::BlockId1] = id[1];
    HDB_GLOBAL[Global::BlockId2] = id[2];
    CU_NCRRPT[SubcooledInt::Reactions] = 0;
}

/// Assigns messages to this block's report as long as the object exists.
class MessageBuffer {
  public:
    MessageBuffer(const Int& block, Int buffer) : block_(block), buffer_(buffer) { HDB_MBUFR(buffer_); }
    MessageBuffer(const MessageBuffer&) = delete;
    MessageBuffer& operator=(const MessageBuffer&) = delete;
    ~MessageBuffer() {
        HDB_MSTAU(block_);
        OUTW_MBUFS(buffer_);
    }

  private:
    const Int& block_;
    const Int buffer_;
};

void printContents(const ColumnBlock& tower, bool calculated) {
    const auto& host = tower.host;
    if (calculated) printBalance(tower);
    CUS_BLRUSR(host.handle, host.inletList, host.inlets, host.outletList, host.outlets, host.id, host.blockCount,
               host.propertyOptions, host.reportWord6);
    if (reportOption(tower, ReportOption::InputData) != 0) printInput(tower);
    if (!calculated) return;
    if (reportOption(tower, ReportOption::Results) != 0) printResults(tower);
    if (curvesWanted(tower)) heatingCurves(tower);
}

}  // namespace

void UDL14R(const ColumnBlock& tower, bool calculated) {
    const auto& host = tower.host;
    announce(tower);
    OUTW_UOSHDR(host.blockCount, host.id);

    const Int record = recordOf(host.handle);
    const MessageBuffer messages(host.handle, poolInt(record + BlockRecord::MessageBuffer));

    printDescription(tower, poolInt(record + BlockRecord::Description));
    printStreamTable(tower);
    printPropertyOptions(tower);
    KU_SUMERR(22, tower.status(StatusWord::Status), 0, 3, HDB_RPTGLB[ReportInt::PageTitle],
              tower.status(StatusWord::ExitWord), host.handle);
    if (hasResults(tower.status(StatusWord::Status))) printContents(tower, calculated);

    UTL_TOWR_RPRT(host.handle, host.intLength, host.ints, host.realLength, host.reals);
}

}  // namespace tower
