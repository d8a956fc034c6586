// The specifications of the main column, the furnace, each pumparound and each stripper. The captions are fixed
// texts, and their misspellings are intended: readers know them.
#include <utility>

#include "block/furnace.h"
#include "block/words/strippers.h"
#include "report/echo/echo.h"
#include "report/names.h"
#include "report/value_lines.h"

namespace tower {
namespace {

using PhysicalType::Duty, PhysicalType::MassFlow, PhysicalType::MoleFlow, PhysicalType::Temperature,
    PhysicalType::TemperatureDifference, PhysicalType::VolumeFlow;
// Values of this type have no unit, so their layouts lack the 2A4 field in which the other lines
// show one.
constexpr Int Ratio = PhysicalType::None;

// Shared by the main column and the strippers, for molar, mass and volume rates alike; the unit
// printed in 2A4 tells them apart.
constexpr Layout bottomsRate = "(3X,' BOTTOMS RATE                 ',2X,2A4,9X,5A4)";

// Takes three lines: the title, the blank line from its closing slash, and the count. Callers must
// include them in the lines they reserve.
void printStages(Int stages) {
    print("('   ****   COLUMN SPECIFICATIONS   ****',/)");
    print("(3X,' NUMBER OF STAGES                       ',15X,I4)", {stages});
}

/// Returns the duty at an end of the main column: the entered one, or else the duty that heat streams and heaters
/// supply. The column solver's duty (TopDuty or BottomDuty) also includes the furnace on this stage, except on a
/// single stage. The furnace has separate lines, so its duty is subtracted.
Real endDuty(const ColumnBlock& tower, Real entered, RealList ofSolver, Int stage) {
    if (given(entered)) return entered;
    // The solver's lists have one entry per section, and the main column is section 1.
    const Real duty = tower.reals(ofSolver)[1];
    // On a single stage the solver's duty doesn't contain the furnace, so nothing may be
    // subtracted there.
    const bool furnace =
        tower.integer(FurnaceType) == Furnace::Heater && furnaceStage(tower) == stage && tower.integer(Stages) > 1;
    // A missing solver duty is returned unchanged, because arithmetic on the marker for missing
    // values would make it look like a real duty. With a solver duty of 50 and a furnace duty of
    // 30 on this stage, the line shows 20. A furnace without a duty counts as 0.
    return given(duty) && furnace ? duty - orZero(tower.real(FurnaceDuty)) : duty;
}

// The line to print depends on the number of stages: a single stage has no separate condenser, so
// its duty gets a neutral caption and no noCondenserLine.
ValueLine topDutyLine(const ColumnBlock& tower) {
    const Real duty = endDuty(tower, tower.enteredTopDuty(), TopDuty, 1);
    if (tower.integer(Stages) <= 1)
        return {"(3X,' HEAT DUTY                    ',2X,2A4,9X,5A4)", duty, Duty, Scaled};
    return {"(3X,' CONDENSER DUTY               ',2X,2A4,9X,5A4)", duty, Duty, Scaled, noCondenserLine};
}

// An entered temperature takes precedence over the degrees of subcooling. If neither was entered,
// the line carries a missing value, which givenLines() drops.
ValueLine subcoolingLine(const BlockInput& tower) {
    if (tower.given(CondenserTemperature))
        return {"(3X,' DIST + REFLUX SUBCOOLED TEMP ',2X,2A4,9X,5A4)", tower.real(CondenserTemperature),
                Temperature};
    return {"(3X,' DIST + REFLUX DEG SUBCOOLED  ',2X,2A4,9X,5A4)", tower.real(DegreesSubcooled),
            TemperatureDifference};
}

// Builds a line for every quantity that may have been entered, then keeps those with a value. The
// heading and the number of stages depend on what is left, so they are printed last.
void printMainColumn(const ColumnBlock& tower) {
    constexpr Layout distillateRate = "(3X,' DISTILLATE RATE              ',2X,2A4,9X,5A4)";
    constexpr Layout refluxRate = "(3X,' REFLUX RATE                  ',2X,2A4,9X,5A4)";
    const auto of = [&](RealWord word) { return tower.real(word); };
    // The order here is the order in the report. Captions repeat because a rate can be given as
    // mass, moles or volume, and each basis has its own word in the block.
    std::vector<ValueLine> lines = {
        {distillateRate, of(DistillateMassFlow), MassFlow, Scaled},
        {"(3X,' CONDENSER TEMPERATURE        ',2X,2A4,9X,5A4)", of(CondenserTemperature), Temperature},
        {refluxRate, of(RefluxVolumeFlow), VolumeFlow, Scaled},
        {distillateRate, of(DistillateVolumeFlow), VolumeFlow, Scaled},
        {distillateRate, of(DistillateMoleFlow), MoleFlow, Scaled},
        {bottomsRate, of(BottomsMoleFlow), MoleFlow, Scaled},
        {"(3X,' MASS REFLUX RATIO                      ',9X,5A4)", of(RefluxMassRatio), Ratio},
        {"(3X,' STDVOL REFLUX RATIO                    ',9X,5A4)", of(RefluxVolumeRatio), Ratio},
        {"(3X,' MOLAR REFLUX RATIO                     ',9X,5A4)", of(RefluxMoleRatio), Ratio},
        {refluxRate, of(RefluxMoleFlow), MoleFlow, Scaled},
        {refluxRate, of(RefluxMassFlow), MassFlow, Scaled},
        {bottomsRate, of(BottomsMassFlow), MassFlow, Scaled},
        {bottomsRate, of(BottomsVolumeFlow), VolumeFlow, Scaled},
        topDutyLine(tower),
        {reboilerDutyLine, endDuty(tower, tower.enteredBottomDuty(), BottomDuty, tower.integer(Stages)), Duty,
         Scaled, noReboilerLine},
    };
    // The words for subcooling are echoed for this condenser type only. The line must be added
    // before givenLines() filters the list.
    if (tower.integer(CondenserType) == Condenser::Subcooled) lines.push_back(subcoolingLine(tower));
    lines = givenLines(lines);
    // Without any line the banner and the number of stages are left out too.
    if (lines.empty()) return;

    // The fixed part of the reservation covers the banner and the three lines of printStages();
    // the rest is one line for each value.
    needLines(std::ssize(lines) + 11, 1);
    Name::ofMainColumn(tower).print(mainColumnBanner);
    printStages(tower.integer(Stages));
    printAll(lines);
}

void printFurnace(const BlockInput& tower) {
    // The test is on the furnace itself, not on its values: once it passes, the title is printed
    // even if no line remains below.
    if (!furnaceGiven(tower)) return;
    constexpr Layout overflash = "(3X,' OVERFLASH FLOW               ',2X,2A4,9X,5A4)";
    const auto of = [&](RealWord word) { return tower.real(word); };
    const auto lines = givenLines({
        {dutyLine, of(FurnaceDuty), Duty, Scaled},
        {temperatureLine, of(FurnaceTemperature), Temperature},
        {"(3X,' MOLE OVERFLASH                         ',9X,5A4)", of(OverflashMoleShare), Ratio},
        {"(3X,' MSAA OVERFLASH                         ',9X,5A4)", of(OverflashMassShare), Ratio},
        {"(3X,' STDVOL OVERFLASH                       ',9X,5A4)", of(OverflashVolumeShare), Ratio},
        {overflash, of(OverflashMoleFlow), MoleFlow, Scaled},
        {overflash, of(OverflashMassFlow), MassFlow, Scaled},
        {overflash, of(OverflashVolumeFlow), VolumeFlow, Scaled},
    });
    needLines(std::ssize(lines) + 3);
    print("(/,/,'   ****   FURNACE SPECIFICATIONS   ****',/)");
    printAll(lines);
}

// Element p of each list belongs to pumparound p. Pumparounds without any entered value are
// skipped, including their stages.
void printPumparounds(const BlockInput& tower) {
    constexpr Layout flow = "(3X,' FLOW                         ',2X,2A4,9X,5A4)";
    // Kept apart from p, since the first pumparound printed need not be number 1: if pumparound 1
    // has no values, the title comes with pumparound 2.
    bool first = true;
    for (Int p = 1; p <= tower.count(Pumparounds); ++p) {
        const auto of = [&](RealList list) { return tower.reals(list)[p]; };
        const auto lines = givenLines({
            {flow, of(PumparoundMoleFlow), MoleFlow, Scaled},
            {flow, of(PumparoundMassFlow), MassFlow, Scaled},
            {flow, of(PumparoundVolumeFlow), VolumeFlow, Scaled},
            {dutyLine, of(PumparoundDuty), Duty, Scaled},
            {temperatureLine, of(PumparoundTemperature), Temperature},
            {"(3X,' DELTA TEMPERATURE            ',2X,2A4,9X,5A4)", of(PumparoundTemperatureChange),
             TemperatureDifference},
        });
        if (lines.empty()) continue;

        // The first one needs three more lines, 8 instead of 5, for the title and the two blank
        // lines above it.
        needLines(std::ssize(lines) + (first ? 8 : 5));
        // The flag is cleared in the same step that tests it, so it must be read for the
        // reservation above before this line.
        if (std::exchange(first, false)) print("(/,/,'   ****   PUMPAROUND SPECIFICATIONS   ****')");
        Name name = Name::ofPumparound(tower, p);
        // A pumparound without an ID is shown by the number entered for it, not by its position p
        // in the lists. The two layouts below serve these two cases: a digit or an eight-character
        // ID.
        if (!name.id) name.number = tower.ints(PumparoundNumber)[p];
        name.print({"(/,3X,' PUMPAROUND  PA-',I1,':')", "(/,3X,' PUMPAROUND ',2A4,4X,':')"});
        print("(3X,' DRAW STAGE                             ',15X,I4)", {tower.ints(PumparoundDrawStage)[p]});
        print("(3X,' RETURN STAGE                           ',15X,I4)", {tower.ints(PumparoundReturnStage)[p]});
        printAll(lines);
    }
}

// Returns the lines of stripper s that have a value; an empty result makes the caller omit the
// stripper.
std::vector<ValueLine> stripperLines(const BlockInput& tower, Int s) {
    constexpr Layout returned = "(3X,' FLOW FOR LIQUID RETURN STREAM',2X,2A4,9X,5A4)";
    // Fits lists with one entry per stripper. BottomDuty has one entry per section, with the main
    // column first, so its line below uses s + 1: stripper 1 reads entry 2.
    const auto of = [&](RealList list) { return tower.reals(list)[s]; };
    return givenLines({
        {bottomsRate, of(StripperBottomsMoleFlow), MoleFlow, Scaled},
        {bottomsRate, of(StripperBottomsMassFlow), MassFlow, Scaled},
        {bottomsRate, of(StripperBottomsVolumeFlow), VolumeFlow, Scaled},
        {returned, of(StripperReturnMoleFlow), MoleFlow, Scaled},
        {returned, of(StripperReturnMassFlow), MassFlow, Scaled},
        {returned, of(StripperReturnVolumeFlow), VolumeFlow, Scaled},
        {reboilerDutyLine, tower.reals(BottomDuty)[s + 1], Duty, Scaled, noReboilerLine},
        {"(3X,' DUTY FOR LIQUID RETURN STREAM',2X,2A4,9X,5A4)", of(StripperReturnDuty), Duty, Scaled},
        {"(3X,' TEMP FOR LIQUID RETURN STREAM',2X,2A4,9X,5A4)", of(StripperReturnTemperature), Temperature},
        {"(3X,' DELT FOR LIQUID RETURN STREAM',2X,2A4,9X,5A4)", of(StripperReturnTemperatureChange),
         TemperatureDifference},
    });
}

/// Prints each stripper's input. If stripperLines() finds no values, the stripper is omitted, with its pressures,
/// efficiencies and temperature estimates.
void printStrippers(const ColumnBlock& tower) {
    bool first = true;
    for (Int s = 1; s <= tower.count(Strippers); ++s) {
        const auto lines = stripperLines(tower, s);
        if (lines.empty()) continue;

        // The flag changes only here, after the test for empty lines, so a skipped stripper
        // doesn't use up the larger reservation of the first one printed.
        needLines(std::ssize(lines) + (std::exchange(first, false) ? 10 : 7));
        Name name = Name::ofStripper(tower, s);
        // As with pumparounds, the entered number replaces a missing ID, not the loop position.
        if (!name.id) name.number = tower.ints(StripperNumber)[s];
        name.print({"(/,3X,29('*'),/,3X,'*******  STRIPPER-',I1,':  *******',/,3X,29('*'),/)", stripperIdBanner});
        // Section 1 is the main column, so stripper s is section s + 1.
        printStages(tower.sections().stages(s + 1));
        print(
            "(3X,' DRAW STAGE FROM MAIN COLUMN            ',15X,I4,/,3X,' VAPOR OVERHEAD RETURN STAGE TO MAIN "
            "COLUMN',12X,I4)",
            {tower.ints(StripperDrawStage)[s], tower.ints(StripperReturnStage)[s]});
        // The separate return of the bottoms is optional, and its line appears only for strippers
        // that have one.
        if (tower.given(StripperBottomsReturnStage, s))
            print("(3X,' LIQUID BOTTOMS RETURN STAGE TO MAIN COLUMN',12X,I4)",
                  {tower.ints(StripperBottomsReturnStage)[s]});
        // From here on the order is that of the main column: specifications, pressures,
        // efficiencies, temperature estimates. The last three reserve their own lines.
        printAll(lines);
        PRSWRP(tower, s);  // pressures
        EFFWRP(tower, s);  // efficiencies
        printTemperatureEstimates(tower, s);
    }
}

}  // namespace

// Sets the order of the report after the general parameters. The argument 0 selects the main
// column where printStrippers() passes a stripper number to the same functions. Strippers come
// last because each prints its own pressures, efficiencies and estimates, which would otherwise
// split those of the main column.
void SPCWRP(const ColumnBlock& tower) {
    printMainColumn(tower);
    printFurnace(tower);
    printPumparounds(tower);
    HTRWRP(tower);     // heaters, pressures, liquid flows
    EFFWRP(tower, 0);  // efficiencies
    printTemperatureEstimates(tower, 0);
    printStrippers(tower);
}

}  // namespace tower
