// Side strippers and the feed furnace: each stripper needs one flow and one source of heat, the furnace a feed and
// one thing to work by.
#include <algorithm>

#include "input/check.h"
#include "sequential/connections.h"

namespace tower {
namespace {

constexpr Int tooMany = 2;  // added to the naming where one number also says that there are too many

constexpr Message texts[] = {
    {33, Bypassed,
     "FLOWRATE IS REQUIRED IN \" STRIPPER-{I2}\" SENTENCE WHEN LRETURN IS\n"
     "SPECIFIED; FLOWRATE IS MISSING.",
     ByNumber},
    {33, Bypassed,
     "FLOWRATE IS REQUIRED IN \"{A12}\" SENTENCE WHEN LRETURN IS\n"
     "SPECIFIED; FLOWRATE IS MISSING.",
     ByLabel},
    {34, Bypassed,
     "ONE OF \"TEMP\", \"DELT\", \"DUTY\" AND \"QLR-IN\" MUST BE SPECIFIED\n"
     "IN \" STRIPPER-{I2}\".",
     ByNumber},
    {34, Bypassed,
     "ONE OF \"TEMP\", \"DELT\", \"DUTY\" AND \"QLR-IN\" MUST BE SPECIFIED\n"
     "IN {A12}.",
     ByLabel},
    {34, Bypassed,
     "ONLY ONE OF \"TEMP\", \"DELT\", \"DUTY\" AND \"QLR-IN\" MUST BE SPECIFIED\n"
     "IN \" STRIPPER-{I2}\".",
     tooMany + ByNumber},
    {34, Bypassed,
     "ONLY ONE OF \"TEMP\", \"DELT\", \"DUTY\" AND \"QLR-IN\" MUST BE SPECIFIED\n"
     "IN {A12}.",
     tooMany + ByLabel},
    {83, Bypassed, "ONE OF BASIS-FLOW AND BASIS-DRAW IS REQUIRED IN STRIPPER-{I2}", ByNumber},
    {83, Bypassed, "ONE OF BASIS-FLOW AND BASIS-DRAW IS REQUIRED IN {A12}", ByLabel},
    {84, Bypassed, "BASIS-FLOW AND BASIS-DRAW MAY NOT BE SPECIFIED TOGETHER IN STRIPPER-{I2}", ByNumber},
    {84, Bypassed, "BASIS-FLOW AND BASIS-DRAW MAY NOT BE SPECIFIED TOGETHER IN {A12}", ByLabel},
    {35, Bypassed, "INSUFFICIENT NO. OF SPECIFICATIONS IS SUPPLIED IN \" STRIPPER-{I2}\" SENTENCE.", ByNumber},
    {35, Bypassed, "INSUFFICIENT NO. OF SPECIFICATIONS IS SUPPLIED IN \"{A12}\" SENTENCE.", ByLabel},
    {36, Bypassed,
     "TOO MANY SPECIFICATIONS GIVEN IN \" STRIPPER-{I2}\" SENTENCE;\n"
     "MAXIMUM OF TWO SPECIFICATIONS MAY BE GIVEN.",
     ByNumber},
    {36, Bypassed,
     "TOO MANY SPECIFICATIONS GIVEN IN \"{A12}\" SENTENCE;\n"
     "MAXIMUM OF TWO SPECIFICATIONS MAY BE GIVEN.",
     ByLabel},
    {38, Bypassed,
     "INVALID SPECIFICATION GIVEN IN \" STRIPPER-{I2}\" SENTENCE;\n"
     "QN, STEAM AND Q-IN MAY NOT BE SPECIFIED TOGETHER.",
     ByNumber},
    {38, Bypassed,
     "INVALID SPECIFICATION GIVEN IN \"{A12}\" SENTENCE;\n"
     "QN, STEAM AND Q-IN MAY NOT BE SPECIFIED TOGETHER.",
     ByLabel},
    {85, Bypassed, " NSTRIP IS NOT EQUAL TO THE NUMBER OF STRIPPERS."},
    {39, Bypassed,
     "SUM OF STAGES SPECIFIED FOR EACH STRIPPER IS NOT EQUAL TO\n"
     "THE TOTAL NUMBER OF STRIPPER STAGES."},

    {40, Bypassed,
     "THERE MUST BE AT LEAST ONE FEED STREAM ENTERING THE FEED FURNACE \n"
     "IF A FURNACE IS SPECIFIED."},
    {42, Bypassed,
     "DUTY, TEMP AND OVERFLASH MAY NOT BE SPECIFIED TOGETHER \n"
     "IN FURNACE SENTENCE."},
    {43, Bypassed,
     "FURNACE PRESSURE MUST BE SPECIFIED;\n"
     "WHEN \"FURNACE-MODEL=2\" OR \"FURNACE-MODEL=3\"."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

class StripperCheck {
  public:
    StripperCheck(InputCheck& c, Int number) : check(c), tower(c.tower), i(number) {}

    void bottomsReturn() const {
        if (!has(StripperBottomsReturnStage)) return;
        if (!has(StripperReturnVolumeFlow) && !has(StripperReturnMoleFlow) && !has(StripperReturnMassFlow))
            report(33);
        const int conditions = has(StripperReturnHeatInlet) + has(StripperReturnDuty) +
                               has(StripperReturnTemperature) + has(StripperReturnCooling);
        if (conditions == 0) report(34);
        if (conditions > 1) report(34, tooMany);
    }

    void specifications() const {
        const bool bottoms =
            has(StripperBottomsVolumeFlow) || has(StripperBottomsMoleFlow) || has(StripperBottomsMassFlow);
        const bool draw = has(StripperDrawVolumeFlow) || has(StripperDrawMoleFlow) || has(StripperDrawMassFlow);
        const bool duty = has(StripperDuty), steam = has(StripperSteamInlet), heat = has(StripperHeatInlet);
        // A heat stream beside steam only helps.
        const int count = bottoms + draw + duty + steam + (heat && !duty && !steam);
        if (!bottoms && !draw) return report(83);
        if (bottoms && draw) return report(84);
        if (count < 2) return report(35);
        if (count > 2) return report(36);
        if (duty && heat) report(38);
    }

  private:
    bool has(IntList list) const { return given(tower.ints(list)[i]); }
    bool has(RealList list) const { return given(tower.reals(list)[i]); }
    void report(Int number, Int variant = 0) const {
        const Owner owner = check.stripper(i);
        check.report(messages, number, {owner.name}, variant + owner.variant);
    }

    InputCheck& check;
    const BlockInput& tower;
    const Int i;
};

}  // namespace

void checkStrippers(InputCheck& check) {
    const BlockInput& tower = check.tower;
    if (tower.integer(Strippers) == 0) return;
    check.connected[0] = check.fed[0] = true;
    Int stages = 0;
    for (Int s = 1; s <= check.strippers; ++s) {
        check.connected[static_cast<std::size_t>(s)] = check.fed[static_cast<std::size_t>(s)] = true;
        const StripperCheck stripper(check, s);
        stripper.bottomsReturn();
        stripper.specifications();
        stages += given(tower.ints(StripperStages)[s]) ? tower.ints(StripperStages)[s] : 0;
    }
    if (tower.integer(Strippers) != tower.integer(StripperEntries)) check.report(messages, 85);
    if (tower.given(StripperStageTotal) && tower.integer(StripperStageTotal) != stages) check.report(messages, 39);
}

void checkFurnace(InputCheck& check) {
    const BlockInput& tower = check.tower;
    if (!furnaceGiven(tower)) return;
    constexpr Int intoFurnace = 3;
    if (!contains(tower.ints(FeedConvention), check.host.inlets, intoFurnace)) check.report(messages, 40);

    const auto any = [&](auto... words) { return (tower.given(words) || ...); };
    const bool overflash = any(OverflashVolumeShare, OverflashMassShare, OverflashMoleShare, OverflashVolumeFlow,
                               OverflashMassFlow, OverflashMoleFlow);
    if (any(FurnaceDuty) + any(FurnaceTemperature) + overflash > 1) check.report(messages, 42);

    if (!tower.furnaceHasStage()) return;
    check.connected.front() = check.fed.front() = true;
    check.connected.back() = check.fed.back() = true;
    if (!tower.given(FurnacePressure)) check.report(messages, 43);
}

}  // namespace tower
