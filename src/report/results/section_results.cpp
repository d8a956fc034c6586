// The overall results of a section: temperatures and flows at its ends, its ratios and duties, the decant.
#include "block/connections.h"
#include "block/furnace.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "host/cu.h"
#include "report/names.h"
#include "report/results/results.h"
#include "report/value_lines.h"

namespace tower {
namespace {

using PhysicalType::Duty, PhysicalType::MoleFlow, PhysicalType::Temperature;

// Prints one section. It keeps references to the block and the section, so both must outlive it.
// Stage numbers in here are those of the whole tower, and printStageDuty() converts them for the
// reader.
class SectionLines {
  public:
    SectionLines(const ColumnBlock& block, const ReportedSection& reported) : tower(block), section(reported) {}

    void printAll() const {
        const bool manyParts =
            realConnections(tower) > 0 || tower.count(DesignSpecs) > 0 || tower.count(Strippers) > 0;
        // The space is reserved before the banner, so room() has to follow any change in the lines
        // printed below.
        needLines(room(), manyParts ? 1 : 0);
        printBanner();
        printTemperatures();
        printFlows();
        printTopDuty();
        printBottomDuty();
        // Interior stages alone: the ends are left to printTopDuty() and printBottomDuty(). Stages
        // 1 to 5 give 2 to 4 here, and a section of one or two stages gives none.
        for (Int stage = first + 1; stage < last; ++stage)
            if (tower.given(StageDuty, stage)) printStageDuty(stage, tower.reals(StageDuty)[stage]);
        printDecantAndSubcooling();
    }

  private:
    Real ofSection(RealList list) const { return tower.reals(list)[section.number]; }

    /// Whether to print separate liquid and vapour temperatures for an end stage. Only for the main column.
    bool split(Int stage) const {
        return isMain && section.thermalEfficiencies && tower.ints(StageThermalType)[stage] != 0;
    }

    /// Returns the number of lines to reserve, which may be more than are printed.
    Int room() const {
        // The furnace banner takes 5 lines with its blank ones. A single stage adds 1 temperature
        // and 2 flows, 8 in all against the 9 reserved; several stages add 2 and 3, 10 against 11.
        Int lines = single ? 9 : 11;
        for (const RealList list : {CondenserDuty, ReboilerDuty, RefluxRatioUsed, BoilupRatioUsed})
            lines += given(ofSection(list));
        // A duty on a bottom tray needs a second line, because printBottomDuty() then writes NO
        // REBOILER and the stage's duty.
        lines += given(ofSection(ReboilerDuty)) && bottomIsTray;
        for (Int stage = first + 1; stage < last; ++stage) lines += tower.given(StageDuty, stage);
        if (decants) lines += 1 + given(CU_NTCM12[Ntcm12::WaterRefluxRatio]);
        if (given(ofSection(SubcooledTemperature))) lines += 2;
        // A split temperature takes two lines instead of one. With a single stage both terms count
        // the same stage, which reserves one line too many but does no harm.
        return lines + split(first) + split(last);
    }

    void printBanner() const {
        // Section 1 is the main column and stripper n is section n + 1, hence the number - 1
        // below. The furnace has to be tested before falling through to the stripper names.
        if (isMain)
            Name::ofMainColumn(tower).print(mainColumnBanner);
        else if (section.isFurnace)
            print("(/,3X,29('*'),/,3X,'*********  FURNACE  ',':********',/,3X,29('*'),/)");
        else
            Name::ofStripper(tower, section.number - 1)
                .print(
                    {"(/,3X,29('*'),/,3X,'********  STRIPPER-',I1,': *******',/,3X,29('*'),/)", stripperIdBanner});
    }

    // The texts for one end of the section: either the common temperature, or the liquid and
    // vapour pair when split() holds.
    struct EndLines {
        Layout both, liquid, vapour;
    };
    void printEnd(const EndLines& lines, Int stage) const {
        if (!split(stage)) return printValue(lines.both, Temperature, tower.reals(StageTemperature)[stage]);
        printValue(lines.liquid, Temperature, tower.reals(StageLiquidTemperature)[stage]);
        printValue(lines.vapour, Temperature, tower.reals(StageVapourTemperature)[stage]);
    }

    void printTemperatures() const {
        constexpr EndLines only = {temperatureLine, "(3X,' LIQUID TEMPERATURE           ',2X,2A4,9X,5A4)",
                                   "(3X,' VAPOR TEMPERATURE            ',2X,2A4,9X,5A4)"};
        constexpr EndLines top = {"(3X,' TOP STAGE TEMPERATURE        ',2X,2A4,9X,5A4)",
                                  "(3X,' TOP STAGE LIQUID TEMPERATURE ',2X,2A4,9X,5A4)",
                                  "(3X,' TOP STAGE VAPOR TEMPERATURE  ',2X,2A4,9X,5A4)"};
        // The longer texts of the split lines are made up for by 6X instead of 9X: 33 + 2 + 8 + 6
        // and 30 + 2 + 8 + 9 both give 49, so the values stay in one column.
        constexpr EndLines bottom = {"(3X,' BOTTOM STAGE TEMPERATURE     ',2X,2A4,9X,5A4)",
                                     "(3X,' BOTTOM STAGE LIQUID TEMPERATURE ',2X,2A4,6X,5A4)",
                                     "(3X,' BOTTOM STAGE VAPOR TEMPERATURE  ',2X,2A4,6X,5A4)"};
        printEnd(single ? only : top, first);
        if (!single) printEnd(bottom, last);
    }

    void printFlows() const {
        const auto liquid = tower.reals(StageLiquid), vapour = tower.reals(StageVapour);
        // At the stage's temperature, the top liquid still contains the water that separates on subcooling.
        const Real top =
            liquid[first] + (decants && given(ofSection(SubcoolingDuty)) ? tower.real(DecantDissolved) : 0);
        const auto flow = [](Layout layout, Real value) { printValue(layout, MoleFlow, scaled(value)); };
        if (single) {
            flow("(3X,' LIQUID FLOW                  ',2X,2A4,9X,5A4)", top);
            flow("(3X,' VAPOR FLOW                   ',2X,2A4,9X,5A4)", vapour[last]);
        } else {
            flow("(3X,' TOP STAGE LIQUID FLOW        ',2X,2A4,9X,5A4)", top);
            flow("(3X,' BOTTOM STAGE LIQUID FLOW     ',2X,2A4,9X,5A4)", liquid[last]);
            flow("(3X,' BOTTOM STAGE VAPOR FLOW      ',2X,2A4,9X,5A4)", vapour[last]);
        }
        // Unqualified, the name would find the member printAll(). Before "::" the data member
        // called tower is ignored, so this reaches the namespace's function. Ratios that aren't
        // given print no line.
        tower::printAll(givenLines({
            {"(3X,' MOLAR REFLUX RATIO (ORGANIC PHASE) ',13X,5A4)", ofSection(RefluxRatioUsed),
             PhysicalType::None},
            {"(3X,' MOLAR BOILUP RATIO           ',19X,5A4)", ofSection(BoilupRatioUsed), PhysicalType::None},
        }));
    }

    // With several stages, only the main column prints this duty, and an exact zero there becomes
    // NO CONDENSER. A single stage shows its duty as a plain number, even if it is zero.
    void printTopDuty() const {
        const Real duty = ofSection(CondenserDuty);
        if (!given(duty)) return;
        if (single)
            print({dutyLine, duty, Duty, Scaled});
        else if (isMain)
            print({"(3X,' CONDENSER DUTY (W/O SUBCOOL) ',2X,2A4,9X,5A4)", duty, Duty, Scaled, noCondenserLine});
    }

    // Three outcomes for a given duty: zero prints NO REBOILER alone, a nonzero duty on a tray
    // prints that line and then the stage's duty, and any other duty prints as the reboiler's.
    void printBottomDuty() const {
        const Real duty = ofSection(ReboilerDuty);
        if (!given(duty)) return;
        if (duty == 0 || bottomIsTray) print(noReboilerLine);
        if (duty == 0) return;
        if (bottomIsTray)
            printStageDuty(last, duty);
        else
            print({reboilerDutyLine, duty, Duty, Scaled});
    }

    // Shows the stage as counted within its section: if the section starts at stage 11, stage 13
    // prints as 3. In the main column, the stage of a furnace of type Heater gets the furnace text
    // instead of a number.
    void printStageDuty(Int stage, Real duty) const {
        const Converted shown = inReportUnits(Duty, scaled(duty));
        if (isMain && furnaceGiven(tower) && tower.integer(FurnaceType) == Furnace::Heater &&
            stage == furnaceStage(tower))
            print("(3X,' FURNACE DUTY                 ',2X,2A4,9X,5A4)", {shown.unit(), shown.shown()});
        else
            print("(3X,' HEAT DUTY FOR STAGE ',I3,6X,2X,2A4,9X,5A4)",
                  {stage - first + 1, shown.unit(), shown.shown()});
    }

    void printDecantAndSubcooling() const {
        if (decants)
            print({"(3X,' RATE OF FREE WATER DECANTED  ',2X,2A4,9X,5A4)", CU_NTCM12[Ntcm12::WaterToProduct],
                   MoleFlow, Scaled});
        // Being a ratio, this value is converted without the report factor, unlike the decanted
        // rate above.
        if (decants && given(CU_NTCM12[Ntcm12::WaterRefluxRatio])) {
            const Converted ratio = inReportUnits(PhysicalType::None, CU_NTCM12[Ntcm12::WaterRefluxRatio]);
            print("(3X,' FREE WATER REFLUX RATIO      ',2X,2A4,9X,5A4)", {ratio.unit(), ratio.shown()});
        }
        if (!given(ofSection(SubcooledTemperature))) return;
        print(
            {"(3X,' SUBCOOLED CONDENSER TEMP     ',2X,2A4,9X,5A4)", ofSection(SubcooledTemperature), Temperature});
        print({"(3X,' SUBCOOLED CONDENSER DUTY     ',2X,2A4,9X,5A4)", ofSection(SubcoolingDuty), Duty, Scaled});
    }

    const ColumnBlock& tower;
    const ReportedSection& section;
    // The constants below build on each other and on the references above, so their order of
    // declaration matters.
    const Int first = section.first, last = section.last;
    const bool isMain = section.number == 1, single = first == last;
    // False for strippers and the furnace, whose bottom duty therefore prints as a reboiler duty.
    const bool bottomIsTray = isMain && tower.integer(ReboilerType) != 1;
    const bool decants = isMain && isTrue(CU_NTCM13[Ntcm13::DecantOnTop]);
};

}  // namespace

void printSectionResults(const ColumnBlock& tower, const ReportedSection& section) {
    SectionLines(tower, section).printAll();
}

}  // namespace tower
