// Pumparounds need two of flow, duty and temperature; a runback may leave a pumparound's flow open and fix the
// liquid of the column instead. Between the two stands the question whether every section belongs to the tower and
// is fed.
#include <algorithm>

#include "input/check.h"

namespace tower {
namespace {

enum Section : Int { MainColumn, Furnace };  // by its name; without a label it is "MAIN COLUMN"

// Numbers 47, 48 and 50 tell where the mistake stands, as 49 and 51 do.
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

    {52, Bypassed,
     "ERROR IN COLUMN CONNECTIVITY; \"{A}\" IS NOT CONNECTED \n"
     "TO ANY OTHER COLUMN.",
     MainColumn},
    {52, Bypassed,
     "ERROR IN COLUMN CONNECTIVITY; \"FURNACE\" IS NOT CONNECTED \n"
     "TO MAIN COLUMN.",
     Furnace},
    {53, Bypassed, "THERE IS NO FEED NOR OTHER STREAM ENTERING {A}.", MainColumn},
    {53, Bypassed, "THERE IS NO FEED NOR OTHER STREAM ENTERING FURNACE. ", Furnace},
    {87, Bypassed,
     "STAGE NO. SUPPLIED IN \"STR-FEEDS\" SENTENCE \"STAGE={I4}\"\n"
     "IS OUT OF RANGE FOR MAIN COLUMN."},

    {56, Warning,
     "RUNBACK SENTENCE WITH \"STAGE={I4}\" VARIES THE\n"
     "FLOWRATE SPECIFIED IN A \"PUMPAROUND\" SENTENCE.\n"
     "THE PUMPAROUND SPECIFICATION IS IGNORED."},
    {57, Bypassed,
     "PA OR Q-STAGE IS NOT SPECIFIED IN RUNBACK SENTENCE FOR \n"
     "STAGE={I4}"},
    {58, Bypassed, "FLOW RATE IS NOT SPECIFIED IN RUNBACK FOR STAGE=\"{I4}\"."},
    {59, Bypassed,
     "FOR PUMPAROUND \"PA-{I2}\", FLOW RATE IS NOT SPECIFIED IN \n"
     "\"PUMPAROUND\" SENTENCE OR FIXED BY A \"RUNBACK\" SPECIFICATION.",
     ByNumber},
    {59, Bypassed,
     "FOR PUMPAROUND \"{A12}\", FLOW RATE IS NOT SPECIFIED IN \n"
     "\"PUMPAROUND\" SENTENCE OR FIXED BY A \"RUNBACK\" SPECIFICATION.",
     ByLabel},
    {60, Bypassed,
     "FLOWRATE FOR \"PA-{I2}\" IS USED MORE THAN ONCE AS A VARIABLE\n"
     "IN \"RUNBACK\" SENTENCE.",
     ByNumber},
    {60, Bypassed,
     "FLOWRATE FOR \"{A12}\" IS USED MORE THAN ONCE AS A VARIABLE\n"
     "IN \"RUNBACK\" SENTENCES.",
     ByLabel},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

class PumparoundCheck {
  public:
    PumparoundCheck(InputCheck& c, Int number) : check(c), tower(c.tower), j(number) {}

    /// Whether the flow is left open, for a runback to fix.
    bool leavesFlowOpen() const {
        const bool temperature = has(PumparoundTemperature), change = has(PumparoundCooling);
        const Int draw = tower.ints(PumparoundDrawStage)[j];
        if (draw == 1) check.report(messages, 46);
        if (draw == 1 || draw == tower.integer(Stages)) {
            // The column's specifications fix what an end gives away, so nothing is asked for here.
            const int count = flowGiven() + has(PumparoundDuty);
            if (count == 0) return false;
            if (temperature && change) report(50);
            if (count + (temperature != change) > 2) report(51);
            return false;
        }

        const bool wholeLiquid = tower.ints(PumparoundKind)[j] == 2;
        const int count = (flowGiven() || wholeLiquid) + has(PumparoundDuty);
        if (temperature && change) {
            report(count == 0 ? 47 : 48);
            return false;
        }
        if (count + (temperature || change) > 2) report(49);
        if (count > 0) return false;
        if (!temperature && !change) return true;
        return !given(tower.ints(PumparoundHeatInlet)[j]) && tower.ints(PumparoundReturnStage)[j] != 1;
    }

    bool flowGiven() const {
        return has(PumparoundVolumeFlow) || has(PumparoundMoleFlow) || has(PumparoundMassFlow);
    }

  private:
    bool has(RealList list) const { return given(tower.reals(list)[j]); }
    void report(Int number) const {
        const Owner owner = check.pumparound(j);
        check.report(messages, number, {owner.name}, owner.variant);
    }

    InputCheck& check;
    const BlockInput& tower;
    const Int j;
};

std::vector<Int> checkSpecifications(InputCheck& check) {
    std::vector<Int> open;
    const Int pumparounds = check.tower.integer(Pumparounds);
    if (pumparounds == 0) return open;
    if (pumparounds != check.tower.integer(PumparoundEntries)) check.report(messages, 86);
    for (Int j = 1; j <= check.tower.count(Pumparounds); ++j)
        if (PumparoundCheck(check, j).leavesFlowOpen()) open.push_back(j);
    return open;
}

/// Strippers always belong to the tower, so only the main column and the furnace can be left alone.
void checkConnections(InputCheck& check) {
    const auto report = [&](Int number, std::size_t section) {
        if (section == 0) {
            check.report(messages, number, {check.mainColumn().name}, MainColumn);
        } else {
            check.report(messages, number, {}, Furnace);
        }
    };
    if (check.sections > 1)
        for (std::size_t s = 0; s < check.connected.size(); ++s)
            if (!check.connected[s]) report(52, s);
    for (std::size_t s = 0; s < check.fed.size(); ++s)
        if (!check.fed[s]) report(53, s);
}

void checkStripperFeeds(InputCheck& check) {
    const BlockInput& tower = check.tower;
    for (Int k = 1; k <= tower.count(StripperFeedItems); ++k) {
        const Int stage = tower.ints(StripperFeedStage)[k];
        if (stage <= tower.integer(Stages)) continue;
        for (Int s = 1; s <= check.strippers; ++s) {
            const Int entry = (k - 1) * check.strippers + s;
            if (given(tower.reals(StripperFeedMoleFlow)[entry]) ||
                given(tower.reals(StripperFeedMassFlow)[entry]) ||
                given(tower.reals(StripperFeedVolumeFlow)[entry]))
                check.report(messages, 87, {stage});
        }
    }
}

void checkRunbacks(InputCheck& check, const std::vector<Int>& open) {
    const BlockInput& tower = check.tower;
    const Int pumparounds = tower.count(Pumparounds), runbacks = tower.count(Runbacks);

    std::vector<int> freedBy(static_cast<std::size_t>(pumparounds));  // by pumparound: the runbacks that name it
    for (Int r = 1; r <= runbacks; ++r) {
        const Int stage = tower.ints(RunbackStage)[r], pumparound = tower.ints(RunbackPumparound)[r];
        const bool known = pumparound >= 1 && pumparound <= pumparounds;
        if (known) ++freedBy[static_cast<std::size_t>(pumparound) - 1];

        const bool frees = given(pumparound) || given(tower.ints(RunbackMarkStage)[r]);
        if (!given(tower.reals(RunbackMoleFlow)[r]) && !given(tower.reals(RunbackMassFlow)[r]) &&
            !given(tower.reals(RunbackVolumeFlow)[r])) {
            if (frees) check.report(messages, 58, {stage});
        } else if (!frees) {
            check.report(messages, 57, {stage});
        } else if (known && PumparoundCheck(check, pumparound).flowGiven()) {
            check.report(messages, 56, {stage});
        }
    }

    const auto report = [&](Int number, Int pumparound) {
        const Owner owner = check.pumparound(pumparound);
        check.report(messages, number, {owner.name}, owner.variant);
    };
    for (const Int pumparound : open)
        if (freedBy[static_cast<std::size_t>(pumparound) - 1] == 0) report(59, pumparound);
    for (Int pumparound = 1; pumparound <= pumparounds; ++pumparound)
        if (freedBy[static_cast<std::size_t>(pumparound) - 1] > 1) report(60, pumparound);
}

}  // namespace

void checkPumparounds(InputCheck& check) {
    const std::vector<Int> open = checkSpecifications(check);
    checkConnections(check);
    checkStripperFeeds(check);
    checkRunbacks(check, open);
}

}  // namespace tower
