// Every inlet must enter a stage of the main column or, as steam, a stripper. A heat stream can also enter a
// stripper, a pumparound or the furnace.
#include "block/words/strippers.h"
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
    if (tower.given(FeedStage, inlet)) return true;
    for (Int s = 1; s <= tower.count(Strippers); ++s)
        if (tower.ints(StripperSteamInlet)[s] == inlet && tower.given(StripperStages, s)) return true;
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
    for (Int inlet = 1; inlet <= check.host.inlets; ++inlet)
        if (!entersStage(tower, inlet) && (inlet <= check.materialInlets || !bringsHeatElsewhere(tower, inlet)))
            check.report(messages, 2, {check.inletId(inlet)});
}

}  // namespace tower
