// At most two of a pumparound's flow, duty and return temperature can be given. A pumparound without flow and duty
// usually needs a runback (runbacks.cpp).
#include "block/words/strippers.h"
#include "input/check.h"

namespace tower {
namespace {

// Messages 50 and 51 are for pumparounds that draw from an end of the column, 47 for pumparounds without flow and
// duty.
constexpr std::string_view twoTemperatures[] = {
    "TEMPERATURE AND TEMPERATURE CHANGE FOR \"PA-{I2}\" MAY NOT BE \n"
    "SPECIFIED TOGETHER .",
    "TEMPERATURE AND TEMPERATURE CHANGE FOR \"{A12}\" MAY NOT \n"
    "BE SPECIFIED TOGETHER ."};
constexpr std::string_view tooMany[] = {
    "TOO MANY SPECIFICATIONS GIVEN IN \"PUMPAROUND\" SENTENCE,\n"
    "\" PA-{I2}\".",
    "TOO MANY SPECIFICATIONS GIVEN IN \"PUMPAROUND\" SENTENCE,\n"
    "\"{A12}\"."};

constexpr Message texts[] = {
    {86, Bypassed, " NPA IS NOT EQUAL TO THE NUMBER OF PUMPAROUNDS."},
    {46, Bypassed, "DISTILLATE FOR MAIN COLUMN MAY NOT BE       A PUMPAROUND ."},

    {47, Bypassed, twoTemperatures[ByNumber], ByNumber},
    {47, Bypassed, twoTemperatures[ByLabel], ByLabel},
    {48, Bypassed, twoTemperatures[ByNumber], ByNumber},
    {48, Bypassed, twoTemperatures[ByLabel], ByLabel},
    {50, Bypassed, twoTemperatures[ByNumber], ByNumber},
    {50, Bypassed, twoTemperatures[ByLabel], ByLabel},
    {49, Bypassed, tooMany[ByNumber], ByNumber},
    {49, Bypassed, tooMany[ByLabel], ByLabel},
    {51, Bypassed, tooMany[ByNumber], ByNumber},
    {51, Bypassed, tooMany[ByLabel], ByLabel},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

/// Checks one pumparound. Returns whether it needs a runback that determines its flow.
bool checkPumparound(InputCheck& check, Int pumparound) {
    const BlockInput& tower = check.tower;
    const auto report = [&](Int number) {
        const Owner owner = check.pumparound(pumparound);
        check.report(messages, number, {owner.name}, owner.variant);
    };
    const bool flow = tower.anyGiven({PumparoundVolumeFlow, PumparoundMoleFlow, PumparoundMassFlow}, pumparound);
    const bool duty = tower.given(PumparoundDuty, pumparound);
    const bool temperature = tower.given(PumparoundTemperature, pumparound);
    const bool change = tower.given(PumparoundTemperatureChange, pumparound);
    const Int draw = tower.ints(PumparoundDrawStage)[pumparound];

    if (draw == 1) check.report(messages, 46);
    if (draw == 1 || draw == tower.integer(Stages)) {
        // The column's specifications determine the flows at its ends, so the pumparound needs no specifications.
        if ((flow || duty) && temperature && change) report(50);
        if (flow && duty && temperature != change) report(51);
        return false;
    }

    const bool flowFixed = flow || tower.ints(PumparoundKind)[pumparound] == PumparoundDraw::WholeLiquid;
    if (temperature && change) {
        report(flowFixed || duty ? 48 : 47);
        return false;
    }
    if (flowFixed && duty && (temperature || change)) report(49);
    if (flowFixed || duty) return false;
    if (!temperature && !change) return true;
    return !tower.given(PumparoundHeatInlet, pumparound) && tower.ints(PumparoundReturnStage)[pumparound] != 1;
}

}  // namespace

void checkPumparounds(InputCheck& check) {
    const BlockInput& tower = check.tower;
    if (tower.integer(Pumparounds) == 0) return;
    if (tower.integer(Pumparounds) != tower.integer(PumparoundEntries)) check.report(messages, 86);
    for (Int pumparound = 1; pumparound <= tower.count(Pumparounds); ++pumparound)
        if (checkPumparound(check, pumparound)) check.openPumparounds.push_back(pumparound);
}

}  // namespace tower
