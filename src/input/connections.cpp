// The sections of a tower must be connected, and a stream must enter each of them. Additional stripper feeds must
// come from an existing stage of the main column.
#include "block/furnace.h"
#include "block/words/strippers.h"
#include "input/check.h"

namespace tower {
namespace {

enum Section : Int { MainColumn, Furnace };

constexpr Message texts[] = {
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
};
constinit const Messages messages("ZUDL14", Messages::Level::Input, texts);

/// Reports sections without connections. Strippers, and a furnace stage with specifications, are always connected
/// with the main column. So only the main column and a furnace stage without specifications can be unconnected.
void checkSections(InputCheck& check) {
    const BlockInput& tower = check.tower;
    const auto report = [&](Int number, Section section) {
        if (section == MainColumn)
            check.report(messages, number, {check.mainColumn().name}, section);
        else
            check.report(messages, number, {}, section);
    };
    const bool furnaceDescribed = furnaceGiven(tower);
    const bool furnaceAlone = tower.furnaceHasStage() && !furnaceDescribed;
    const bool columnAlone = tower.integer(Strippers) == 0 && !(tower.furnaceHasStage() && furnaceDescribed);
    if (furnaceAlone) {
        if (columnAlone) report(52, MainColumn);
        report(52, Furnace);
    }
    if (columnAlone && check.host.inlets < 1) report(53, MainColumn);
    if (furnaceAlone) report(53, Furnace);
}

void checkStripperFeeds(InputCheck& check) {
    const BlockInput& tower = check.tower;
    for (Int item = 1; item <= tower.count(StripperFeedItems); ++item) {
        const Int stage = tower.ints(StripperFeedStage)[item];
        if (stage <= tower.integer(Stages)) continue;
        for (Int stripper = 1; stripper <= check.strippers; ++stripper)
            if (tower.anyGiven({StripperFeedMoleFlow, StripperFeedMassFlow, StripperFeedVolumeFlow},
                               (item - 1) * check.strippers + stripper))
                check.report(messages, 87, {stage});
    }
}

}  // namespace

void checkConnections(InputCheck& check) {
    checkSections(check);
    checkStripperFeeds(check);
}

}  // namespace tower
