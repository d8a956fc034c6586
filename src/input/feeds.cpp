// Every inlet must enter a stage: one of the main column, the bottom of a stripper as its steam, or, when it
// brings heat, a stripper, a pumparound or the furnace.
#include "input/check.h"

namespace tower {
namespace {

constexpr Message texts[] = {
    {2, Bypassed,
     "\"STAGE\" FOR STREAM \"{A8}\" IS NOT \n"
     "SPECIFIED IN THE \"FEEDS\" SENTENCE ."},
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

bool entersStage(const BlockInput& tower, Int inlet) {
    if (given(tower.ints(FeedStage)[inlet])) return true;
    for (Int s = 1; s <= tower.count(Strippers); ++s)
        if (tower.ints(StripperSteamInlet)[s] == inlet && given(tower.ints(StripperStages)[s])) return true;
    return false;
}

bool bringsHeatElsewhere(const BlockInput& tower, Int inlet) {
    return inlet == tower.integer(FurnaceHeatInlet) ||
           contains(tower.ints(StripperHeatInlet), tower.count(Strippers), inlet) ||
           contains(tower.ints(StripperReturnHeatInlet), tower.count(Strippers), inlet) ||
           contains(tower.ints(PumparoundHeatInlet), tower.count(Pumparounds), inlet);
}

}  // namespace

void checkFeeds(InputCheck& check) {
    const BlockInput& tower = check.tower;
    for (Int inlet = 1; inlet <= check.host.inlets; ++inlet) {
        check.fed[0] = true;
        if (entersStage(tower, inlet)) continue;
        if (inlet <= check.materialInlets || !bringsHeatElsewhere(tower, inlet))
            check.report(messages, 2, {check.inletId(inlet)});
    }

    for (Int inlet = check.materialInlets + 1; inlet <= check.host.inlets; ++inlet) {
        const Int stage = tower.ints(FeedStage)[inlet];
        if (stage == 1) {
            check.heatEntersTop = true;
        } else if (stage == tower.integer(Stages)) {
            check.heatEntersBottom = true;
        }
    }
}

}  // namespace tower
