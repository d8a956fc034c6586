/*
 * Prints the results part of the column report. Connections and design specifications come first,
 * then steps for the whole tower fill one Results object, and a loop over the sections records and
 * prints each of them from it. The block's composition arrays are reordered in place before that
 * loop and put back when printResults() returns. Sizing messages and tables close the part, so
 * they still see the reordered arrays.
 */
#include "report/results/results.h"

#include <vector>

#include "block/phase_properties.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "host/cu.h"
#include "host/messages.h"
#include "host/report/report_writers.h"
#include "report/hydraulics/reports.h"
#include "report/page.h"
#include "report/profiles/profiles.h"
#include "summary/summary.h"

namespace tower {
namespace {

/// The block stores compositions by the flowsheet's component numbers. As long as this object exists, they are in
/// the order of the column's component list, which the profiles and the results of the sections need.
class ColumnCompositions {
  public:
    explicit ColumnCompositions(const ColumnBlock& tower) : tower_(tower), work_(tower.totalStages * components_) {
        reorder(0);
    }
    // A copy would run the destructor's reordering a second time on the same block arrays, so
    // copying is ruled out.
    ColumnCompositions(const ColumnCompositions&) = delete;
    ColumnCompositions& operator=(const ColumnCompositions&) = delete;
    ~ColumnCompositions() { reorder(1); }

  private:
    void reorder(Int mode) {
        const Int stages = tower_.totalStages, inColumn = tower_.columnComponents;
        const Int* const list = tower_.componentList().data();
        const auto array = [&](RealList profile) { return tower_.reals(profile).data(); };
        // Mode 0 puts the arrays into column order and mode 1 puts them back. Both directions work
        // in place and share work_.
        CU_NCPACK(stages, inColumn, components_, list, work_.data(), array(LiquidFraction), array(VapourFraction),
                  mode);
        for (const RealList profile : {HydrocarbonFraction, StoredStageComposition})
            CU_NCPACQ(stages, inColumn, components_, list, work_.data(), array(profile), mode);
        CU_NCPAC2(inColumn, components_, list, array(TopLiquidFraction), work_.data(), mode);
    }

    const ColumnBlock& tower_;
    // Must stay declared before work_: members are initialised in this order, and the size of
    // work_ is computed from it.
    const Int components_ = hostComponentCount();
    std::vector<Real> work_;
};

enum SizingMessage : Int { VapourTooDense = 1, CorrelationLimit = 2, SizingFailed = 3 };
constexpr Message sizingTexts[] = {
    {VapourTooDense, Warning,
     "DENSITY OF VAPOR IS FOUND TO BE GREATER THAN DENSITY OF LIQUID \n"
     "ON SOME STAGES. SZRAT CALCULATIONS WILL BE SKIPPED."},
    {CorrelationLimit, Warning,
     "CORRELATION LIMIT(S) VIOLATED DURING KOCH TRAY RATING \n"
     "CALCULATIONS. EXTRAPOLATION IS USED.\n"
     "SET DIAGNOSTICS LEVEL TO 6 TO SEE DETAILS."},
    {SizingFailed, InputError,
     "CONVERGENCE FAILURE ENCOUNTERED DURING KOCH TRAY SIZING\n"
     "CALCULATIONS."},
};
constexpr Messages sizingMessages("UDL14R", Messages::Level::Block, sizingTexts);

void printSizing(const ColumnBlock& tower) {
    // A negative word marks the condition. This one returns at once and so skips the tables below,
    // while the other two just add their message.
    if (tower.integer(SizingDensityError) < 0) return sizingMessages.issue(VapourTooDense);
    if (tower.integer(SizingFailedError) < 0) sizingMessages.issue(SizingFailed);
    if (tower.integer(SizingLimitError) < 0) sizingMessages.issue(CorrelationLimit);
    PCKWRP(tower);  // packing
    TSZWRP(tower);  // sized trays
    TRTWRP(tower);  // rated trays
    if (summaryLevel() != Summary::Everything) return;
    const auto& host = tower.host;
    Scratch<3> scratch(tower.totalStages);
    const auto [work1, work2, work3] = scratch.arrays();
    CU_TPSSUM(5, host.handle, host.intLength, host.realLength, host.ints, host.reals, tower.totalStages, work1,
              work2, work3, work1);
}

}  // namespace

void printResults(const ColumnBlock& tower) {
    needLines(5, 1);
    print("(/,/,29X,29('*'),/,26X,'   *********  RESULTS  *********',/,29X,29('*'))");
    CNXWRP(tower);  // connections
    DSPWRP(tower);  // design specifications

    Results results(tower);
    addFeedsProductsAndDuties(results);
    // Locals are destroyed in reverse order, so the bracket ends first and the arrays go back to
    // flowsheet order after that.
    const ColumnCompositions compositions(tower);
    findEfficiencies(results);
    const PropertyCalls bracket;
    findStageProperties(results);
    findTargets(results);
    convertProfiles(results);
    placeInlets(tower, results.profiles);

    for (Int number = 1; number <= results.sections.count(); ++number) {
        ReportedSection section(tower, number);
        // This has to come before the printing: it sets the subcooled state and, with a decant,
        // raises the top liquid flow in results.profiles.
        recordSection(results, section);
        printSectionResults(tower, section);
        printProfiles(results, section);
    }

    if (phaseDetailsWanted() && summaryLevel() == Summary::Everything) SUMFLS(tower);  // flashes of the feeds
    printSizing(tower);
}

}  // namespace tower
