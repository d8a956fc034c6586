// "COL-SPECS": the main column needs exactly two compatible specifications, and a condenser temperature or
// subcooling requires a suitable condenser type.
#include <algorithm>

#include "input/check.h"

namespace tower {
namespace {

// Every message here has the severity Bypassed, so one fault in this sentence is enough to leave
// the input without its defaults. Messages 1 and 26 share their text: checkCondenser issues the
// first, checkColumnSpecifications the second.
constexpr Message texts[] = {
    {88, Bypassed,
     "CONDENSER DUTY MAY NOT BE ENTERED IN \"COL-SPECS\" SENTENCE IF\n"
     "\"CONDENSER=NONE-TOPPA OR NONE-TOPFEED\" IS SPECIFIED."},
    {1, Bypassed,
     "INVALID SPECIFICATIONS IN \"COL-SPECS\" SENTENCE; CONDENSER TEMPERATURE\n"
     "IS ALLOWED FOR CONDENSER=SUBCOOLED OR PARTIAL-VL ONLY.  PLEASE USE \n"
     "DESIGN SPEC TO ACHIEVE CONDENSER TEMPERATURE FOR OTHER CONDENSER \n"
     "TYPES."},
    {26, Bypassed,
     "INVALID SPECIFICATIONS IN \"COL-SPECS\" SENTENCE; CONDENSER TEMPERATURE\n"
     "IS ALLOWED FOR CONDENSER=SUBCOOLED OR PARTIAL-VL ONLY.  PLEASE USE \n"
     "DESIGN SPEC TO ACHIEVE CONDENSER TEMPERATURE FOR OTHER CONDENSER \n"
     "TYPES."},
    {27, Bypassed,
     "CONDENSER TYPE IS REQUIRED IN \"COL-SPECS\" SENTENCE WHEN CONDENSER\n"
     "TEMPERATURE IS SPECIFIED;  CONDENSER TYPE IS MISSING."},
    {29, Bypassed,
     "\"CONDENSER=SUBCOOLED\" IS REQUIRED IN \"COL-SPECS\" SENTENCE WHEN\n"
     " DEGREES SUBCOOLING IS SPECIFIED."},
    {30, Bypassed, "DEGREES SUBCOOLING IS NOT ALLOWED WHEN \"FREE-WATER=YES\"."},
    {31, Bypassed, "\"DEGSUB\" AND \"T1\" CANNOT BOTH BE SPECIFIED."},
    {86, Bypassed,
     "\"STEAM:PROD\" MAY NOT BE SPECIFIED IN \"COL-SPECS\" SENTENCE,\n"
     "FOR REBOILED STRIPPERS."},

    {18, Bypassed, "INSUFFICIENT NO. OF SPECIFICATIONS IS SUPPLIED IN \"COL-SPECS\" SENTENCE."},
    {19, Bypassed, "TOO MANY SPECIFICATIONS GIVEN IN \"COL-SPECS\"  SENTENCE."},
    {20, Bypassed,
     "SPECIFICATIONS IN \"COL-SPECS\" SENTENCE ARE NOT VALID;\n"
     "L1 AND Q1 MAY NOT BE SPECIFIED TOGETHER."},
    {21, Bypassed,
     "SPECIFICATIONS IN \"COL-SPECS\" SENTENCE ARE NOT VALID;\n"
     "L1 AND QN MAY NOT BE SPECIFIED TOGETHER."},
    {22, Bypassed,
     "SPECIFICATIONS IN \"COL-SPECS\" SENTENCE ARE NOT VALID;\n"
     "L1 AND RR MAY NOT BE SPECIFIED TOGETHER."},
    {23, Bypassed,
     "SPECIFICATIONS IN \"COL-SPECS\" SENTENCE ARE NOT VALID;\n"
     "Q1 AND RR MAY NOT BE SPECIFIED TOGETHER."},
    {24, Bypassed,
     "SPECIFICATIONS IN \"COL-SPECS\" SENTENCE ARE NOT VALID;\n"
     "QN AND RR MAY NOT BE SPECIFIED TOGETHER."},
    {25, Bypassed,
     "SPECIFICATIONS IN \"COL-SPECS\" SENTENCE ARE NOT VALID;\n"
     "B AND D MAY NOT BE SPECIFIED TOGETHER."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

/// The column specifications that "COL-SPECS" can contain, on any basis.
enum Quantity { Reflux, Distillate, Bottoms, RefluxRatio, TopDuty, BottomDuty, Quantities };

// Pairs that can't be combined even though the number of specifications is right. A pair that
// isn't listed is accepted, such as a distillate flow with a reflux ratio.
constexpr struct {
    Quantity first, second;
    Int message;
} forbiddenPairs[] = {
    {Reflux, TopDuty, 20},      {Reflux, BottomDuty, 21},      {Reflux, RefluxRatio, 22},
    {TopDuty, RefluxRatio, 23}, {BottomDuty, RefluxRatio, 24}, {Distillate, Bottoms, 25},
};

// One flag for each quantity, whatever its basis. A reflux given both as a mole flow and as a mass
// flow therefore counts as one specification, not two.
struct Specified {
    bool is[Quantities];

    explicit Specified(const BlockInput& tower) {
        is[Reflux] = tower.anyGiven(RefluxVolumeFlow, RefluxMoleFlow, RefluxMassFlow);
        is[Distillate] = tower.anyGiven(DistillateVolumeFlow, DistillateMoleFlow, DistillateMassFlow);
        is[Bottoms] = tower.anyGiven(BottomsVolumeFlow, BottomsMoleFlow, BottomsMassFlow);
        is[RefluxRatio] = tower.anyGiven(RefluxVolumeRatio, RefluxMoleRatio, RefluxMassRatio);
        // Without a condenser or reboiler, the duty of that end is fixed at 0.
        is[TopDuty] =
            tower.anyGiven(TopDutyGiven, CondenserDutyGiven) || tower.integer(CondenserType) <= Condenser::None;
        // A column with neither condenser nor reboiler already has both duties, which makes two
        // specifications. A distillate flow in addition would make three and lead to message 19.
        is[BottomDuty] = tower.anyGiven(BottomDutyGiven, ReboilerDutyGiven) || tower.integer(ReboilerType) <= 0;
    }
};

// Heat streams follow the material streams in the inlet list, so the search starts after the last
// material inlet. With 3 material inlets out of 5, it looks at inlets 4 and 5; without heat
// streams the loop doesn't run and the result is false.
bool heatEnters(const InputCheck& check, Int stage) {
    for (Int inlet = check.materialInlets + 1; inlet <= check.host.inlets; ++inlet)
        if (check.tower.ints(FeedStage)[inlet] == stage) return true;
    return false;
}

/// Checks that there are two specifications. If one is missing, a heat stream into the top or bottom stage counts
/// as the duty there.
void checkSpecified(InputCheck& check) {
    constexpr auto needed = 2;
    const Specified specified(check.tower);
    const Int bottom = check.tower.integer(Stages);
    auto count = std::ranges::count(specified.is, true);
    // A heat stream only fills a gap; it can't raise the count above two. If only a reflux ratio
    // is given and a heat stream enters stage 1, the count goes from 1 to 2. The flag of the duty
    // stays false, so the forbidden pairs below take no notice of the heat stream.
    if (count < needed && !specified.is[TopDuty] && heatEnters(check, 1)) ++count;
    // In a column with a single stage, top and bottom are the same stage, and the test for stage 1
    // keeps one heat stream from counting twice.
    if (count < needed && !specified.is[BottomDuty] && bottom != 1 && heatEnters(check, bottom)) ++count;
    // A wrong number of specifications ends the function, so the pairs and the subcooling are
    // examined only when there are exactly two.
    if (count < needed) return check.report(messages, 18);
    if (count > needed) return check.report(messages, 19);

    // At most two flags are set at this point, so no more than one pair can match and the order of
    // the table doesn't affect the message.
    for (const auto& [first, second, message] : forbiddenPairs)
        if (specified.is[first] && specified.is[second]) {
            check.report(messages, message);
            break;
        }
    if (check.tower.given(DegreesSubcooled)) {
        if (check.freeWater()) check.report(messages, 30);
        if (check.tower.given(CondenserTemperature)) check.report(messages, 31);
    }
}

}  // namespace

void checkCondenser(InputCheck& check) {
    const BlockInput& tower = check.tower;
    const Int condenser = tower.integer(CondenserType);
    // A top duty of exactly 0 is accepted without a condenser, since it agrees with the duty that
    // Specified assumes there.
    if (tower.given(TopDutyGiven) && tower.real(TopDutyGiven) != 0 && condenser <= Condenser::None)
        check.report(messages, 88);
    // This comparison depends on the numeric order of the condenser types: it rejects
    // PartialVapour and every type with a lower value. A new type must be numbered with this in
    // mind.
    if (tower.given(CondenserTemperature) && condenser <= Condenser::PartialVapour) check.report(messages, 1);
}

void checkColumnSpecifications(InputCheck& check) {
    checkSpecified(check);

    const BlockInput& tower = check.tower;
    const Int condenser = tower.integer(CondenserType);
    // With a condenser temperature, only the condenser's type matters here, and the function
    // returns before the test for subcooling. Temperature and subcooling together are the subject
    // of message 31 in checkSpecified.
    if (tower.given(CondenserTemperature)) {
        if (condenser == Condenser::Total || condenser == Condenser::PartialVapour) check.report(messages, 26);
        // A missing type gets its own message, which asks for the type instead of rejecting the
        // one entered.
        if (!given(condenser)) check.report(messages, 27);
        return;
    }
    if (tower.given(DegreesSubcooled) && condenser != Condenser::Subcooled) check.report(messages, 29);
    if (!tower.given(FeedRatioFeed) && tower.given(FeedRatio)) check.report(messages, 86);
}

}  // namespace tower
