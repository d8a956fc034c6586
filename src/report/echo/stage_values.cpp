// The input for single stages and ranges of stages: duties, pressures, liquid flows, temperature estimates.
#include <utility>

#include "block/flows.h"
#include "block/words/strippers.h"
#include "report/echo/echo.h"
#include "report/page.h"
#include "summary/profiles.h"

namespace tower {
namespace {

// A stage number and the text of one value, which UnitRows::next() supplies in five words of four
// characters.
constexpr Layout stageRow = "(4X,I3,11X,5A4)";
constexpr Layout pressureTitle = "(/,/,'   ****  PRESSURE SPECIFICATIONS ****',/)";
constexpr Layout pressureHeading = "(3X,' STAGE',15X,' PRESSURE ',/,3X,22X,2A4)";

/// Rows with one value each. Their heading shows the units and is repeated on every new page.
class UnitRows {
  public:
    // Prints nothing yet. The heading waits for the first next(), so a table without values gets
    // no heading.
    UnitRows(Layout heading, Int type, NumberForm form) : heading_(heading), type_(type), form_(form) {}

    bool empty() const { return empty_; }

    /// Reserves the line of the next row and returns the text of its value.
    Field next(Real value) {
        // Must be asked before needLines(), which may start a new page and so change the number of
        // lines left.
        const bool pageFull = linesLeft() == 0;
        needLines(1);
        const Converted converted = inReportUnits(type_, value, form_);
        // The heading is printed while the caller's arguments are evaluated, hence above the
        // caller's row. The exchange must stand first in the condition: after pageFull it would be
        // skipped on a full page, empty_ would stay true and the next row would repeat the
        // heading.
        if (std::exchange(empty_, false) || pageFull) print(heading_, {converted.unit()});
        return converted.shown();
    }

  private:
    Layout heading_;
    Int type_;
    NumberForm form_;
    bool empty_ = true;
};

// Prints the heaters in pieces, each under its own title. An entry without a duty leaves no row,
// though it still counts towards the size of its piece.
void printHeaters(const BlockInput& tower) {
    if (tower.count(HeaterEntries) == 0) return;
    inPieces(tower.count(HeaterEntries), {5, 5, 4, 4}, [&](Int first, Int last) {
        print("(/,/,'   ****    HEATERS    ****',/)");
        for (Int i = first; i <= last; ++i) {
            if (!tower.given(HeaterDuty, i)) continue;
            const Converted duty =
                inReportUnits(PhysicalType::Duty, scaled(tower.reals(HeaterDuty)[i]), hostsForm());
            print("(3X,' STAGE',I3,'  DUTY ',2A4,11X,5A4)",
                  {tower.ints(HeaterStage)[i], duty.unit(), duty.shown()});
        }
    });
}

// The title depends on the number of entries, the heading with the units on the first entry that
// has a pressure.
void printPressures(const BlockInput& tower) {
    if (tower.count(PressureEntries) == 0) return;
    needLines(5);
    print(pressureTitle);
    UnitRows rows(pressureHeading, PhysicalType::Pressure, hostsForm());
    for (Int i = 1; i <= tower.count(PressureEntries); ++i)
        if (tower.given(GivenPressure, i))
            print(stageRow, {tower.ints(PressureStage)[i], rows.next(tower.reals(GivenPressure)[i])});
}

void printPressureDrops(const BlockInput& tower) {
    if (tower.count(PressureDropSegments) == 0) return;
    needLines(5);
    // One kind applies to all segments of the main column, so it goes into the title. Strippers
    // show theirs in a column of each row, see PRSWRP().
    if (tower.integer(PressureDropKind) == DropOver::Segment)
        print("(/,/,'   ****  SEGMENT PRESSURE DROP SPECIFICATIONS ',' ****',/)");
    else
        print("(/,/,'   ****  STAGE PRESSURE DROP SPECIFICATIONS ',' ****',/)");
    UnitRows rows("(3X,' STAGE1',3X,' STAGE2',7X,' PRESSURE DROP ',/,31X,2A4)", PhysicalType::Pressure,
                  hostsForm());
    for (Int i = 1; i <= tower.count(PressureDropSegments); ++i)
        print("(4X,I3,7X,I3,5X,5A4)", {tower.ints(PressureDropFrom)[i], tower.ints(PressureDropTo)[i],
                                       rows.next(tower.reals(PressureDropValue)[i])});
}

// Each row names the variable that is adjusted, a pumparound's flow or a stage's heat duty, and
// then the stage and the liquid flow to be met.
void printRunbacks(const BlockInput& tower) {
    if (tower.count(Runbacks) == 0) return;
    needLines(tower.count(Runbacks) + 4, linesLeft() < 8 ? 1 : 0);
    print("(/,/,'   **** LIQUID FLOW SPECIFICATIONS **** ',/)");
    print("(3X,'VARIABLE',18X,'SPECIFICATIONS',/,29X,'STAGE',3X,'FLOW')");
    for (Int i = 1; i <= tower.count(Runbacks); ++i) {
        // The flow may be entered in moles, mass or volume. The first basis with a value is used,
        // in that order, and it also decides the unit shown.
        const GivenFlow flow = firstGiven(tower, RunbackMoleFlow, RunbackMassFlow, RunbackVolumeFlow, i);
        if (!flow) continue;
        const Converted shown = inReportUnits(flowType(flow.basis), flow.value, hostsForm());
        const Int stage = tower.ints(RunbackStage)[i];
        // An entry with a pumparound number varies that flow; without one it varies the heat duty
        // on RunbackDutyStage.
        if (tower.given(RunbackPumparound, i))
            print("(3X,'FLOW OF PUMPAROUND',I3,3X,I3,4X,G12.5,2X,2A4)",
                  {tower.ints(RunbackPumparound)[i], stage, shown.value, shown.unit()});
        else
            print("(3X,'HEAT DUTY ON STAGE',I3,3X,I3,4X,G12.5,2X,2A4)",
                  {tower.ints(RunbackDutyStage)[i], stage, shown.value, shown.unit()});
    }
}

}  // namespace

// Covers the main column only. Each of the four parts prints nothing when its count is 0, so no
// check is needed here.
void HTRWRP(const BlockInput& tower) {
    printHeaters(tower);
    printPressures(tower);
    printPressureDrops(tower);
    printRunbacks(tower);
}

// Prints the pressures and pressure drops of one stripper. The counts are not specific to this
// stripper, so entries may have no value for it; the titles therefore wait for the first value
// found.
void PRSWRP(const BlockInput& tower, Int stripper) {
    const SectionEntries at{tower, stripper};

    if (tower.count(StripperPressureEntries) > 0) needLines(5);
    UnitRows pressures(pressureHeading, PhysicalType::Pressure, hostsForm());
    for (Int i = 1; i <= tower.count(StripperPressureEntries); ++i) {
        if (!given(at(StripperGivenPressure, i))) continue;
        // Must come before next(), which prints the unit heading and makes empty() false.
        if (pressures.empty()) print(pressureTitle);
        print(stageRow, {tower.ints(StripperPressureStage)[i], pressures.next(at(StripperGivenPressure, i))});
    }

    if (tower.count(StripperPressureDropSegments) > 0) needLines(5);
    UnitRows drops("(3X,' STAGE1',3X,' STAGE2',7X,' PRESSURE DROP ',4X,'SPECTYPE',/,31X,2A4)",
                   PhysicalType::Pressure, hostsForm());
    for (Int i = 1; i <= tower.count(StripperPressureDropSegments); ++i) {
        if (!given(at(StripperPressureDropValue, i))) continue;
        // Same order as for the pressures: title, then the heading from next(), then the row.
        if (drops.empty()) print("(/,/,'   ****  PRESSURE DROP SPECIFICATIONS ****',/)");
        // The kind belongs to the stripper, so all its rows show the same word. SEGMENTWISE has
        // eleven characters and needs three words.
        print("(4X,I3,7X,I3,5X,5A4,3X,3A4)",
              {at(StripperPressureDropFrom, i), at(StripperPressureDropTo, i),
               drops.next(at(StripperPressureDropValue, i)),
               inWords(tower.ints(StripperPressureDropKind)[stripper] >= DropOver::StripperSegment ? "SEGMENTWISE"
                                                                                                   : "STAGEWISE",
                       3)});
    }
}

// Serves the main column with stripper 0 and a stripper with its number; each choice below between
// two lists must follow the same test.
void printTemperatureEstimates(const BlockInput& tower, Int stripper) {
    const Int entries = tower.count(stripper > 0 ? StripperTemperatureEstimates : TemperatureEstimates);
    if (entries == 0) return;
    needLines(entries + 5);
    print("(/,/,'   ****  TEMPERATURE ESTIMATES  ****',/,/,3X,' STAGE',15X,' TEMPERATURE')");
    const auto stages = tower.ints(stripper > 0 ? StripperTemperatureEstimateStage : TemperatureEstimateStage);
    const SectionEntries at{tower, stripper};
    // The column captions are already in the title above, so this heading holds just the unit,
    // repeated on new pages.
    UnitRows rows("(3X,22X,2A4)", PhysicalType::Temperature, lineForm);
    for (Int i = 1; i <= entries; ++i) {
        const Real estimate = at(stripper > 0 ? StripperTemperatureEstimate : TemperatureEstimate, i);
        // An entry without an estimate leaves no row, and if none has one the title stands alone.
        if (given(estimate)) print(stageRow, {stages[i], rows.next(estimate)});
    }
}

}  // namespace tower
