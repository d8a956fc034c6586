// Each side stripper needs a flow and a source of heat. Bottoms that return to the main column need a flow and one
// thermal condition.
#include "block/words/strippers.h"

#include "input/check.h"

namespace tower {
namespace {

/// Added to the variant of message 34 if too many quantities are given, instead of none.
constexpr Int tooMany = 2;

// Number and variant together select a text. Message 34 needs four: none or too many quantities,
// each for a numbered and a labelled stripper. Numbers 84 and 85 also occur with other texts in
// the checks of manipulated variables, under the same name ZUDL14.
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
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

// Checks one stripper, numbered from 1. It keeps references to the check and its input, so it must
// not outlive them.
class StripperCheck {
  public:
    StripperCheck(InputCheck& c, Int number) : check(c), tower(c.tower), stripper(number) {}

    // The return stage decides whether bottoms return at all; without it, return flows and
    // conditions are not examined. The flow and the thermal condition are tested independently, so
    // one stripper can get both 33 and 34.
    void bottomsReturn() const {
        if (!has(StripperBottomsReturnStage)) return;
        if (!any({StripperReturnVolumeFlow, StripperReturnMoleFlow, StripperReturnMassFlow})) report(33);
        // Each test adds 0 or 1. A duty together with a temperature gives 2 and so the text for
        // too many; exactly one condition passes.
        const int conditions = has(StripperReturnHeatInlet) + has(StripperReturnDuty) +
                               has(StripperReturnTemperature) + has(StripperReturnTemperatureChange);
        if (conditions == 0) report(34);
        if (conditions > 1) report(34, tooMany);
    }

    // Stops at the first problem, so a stripper gets at most one message from here, and a wrong
    // choice of flows hides problems with the heat source.
    void specifications() const {
        // The bases are alternatives for one flow: a mole flow and a mass flow of the bottoms
        // still count as one specification here.
        const bool bottoms = any({StripperBottomsVolumeFlow, StripperBottomsMoleFlow, StripperBottomsMassFlow});
        const bool draw = any({StripperDrawVolumeFlow, StripperDrawMoleFlow, StripperDrawMassFlow});
        if (!bottoms && !draw) return report(83);
        if (bottoms && draw) return report(84);

        // A heat stream can be combined with steam, but not with a duty.
        const bool duty = has(StripperDuty), steam = has(StripperSteamInlet), heat = has(StripperHeatInlet);
        if (!duty && !steam && !heat) return report(35);
        // Tested before duty with heat, so a stripper with duty, steam and a heat stream gets 36
        // and not 38. Steam with a heat stream passes all three tests.
        if (duty && steam) return report(36);
        if (duty && heat) report(38);
    }

  private:
    template <class List>
    bool has(List list) const {
        return tower.given(list, stripper);
    }
    bool any(std::initializer_list<RealList> flows) const { return tower.anyGiven(flows, stripper); }
    void report(Int number, Int variant = 0) const {
        const Owner owner = check.stripper(stripper);
        // The caller's variant and the owner's are added: 34 with tooMany for a labelled stripper
        // looks for tooMany + ByLabel, which must exist in texts.
        check.report(messages, number, {owner.name}, variant + owner.variant);
    }

    InputCheck& check;
    const BlockInput& tower;
    const Int stripper;
};

}  // namespace

void checkStrippers(InputCheck& check) {
    const BlockInput& tower = check.tower;
    // A block without strippers also skips the comparisons of totals below.
    if (tower.integer(Strippers) == 0) return;
    Int stages = 0;
    for (Int s = 1; s <= check.strippers; ++s) {
        // The checks of single strippers come first, so their messages precede those about the
        // totals.
        const StripperCheck stripper(check, s);
        stripper.bottomsReturn();
        stripper.specifications();
        stages += tower.ints(StripperStages)[s];  // a missing count is a large number, so no total matches it
    }
    if (tower.integer(Strippers) != tower.integer(StripperEntries)) check.report(messages, 85);
    // The total is optional and is compared only if given. Strippers of 4 and 6 stages agree with
    // a total of 10; a total of 12 gives message 39.
    if (tower.given(StripperStageTotal) && tower.integer(StripperStageTotal) != stages) check.report(messages, 39);
}

}  // namespace tower
