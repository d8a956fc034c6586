// The feed furnace needs a feed, and only one of duty, temperature and overflash may be given.
#include "block/furnace.h"

#include "input/check.h"

namespace tower {
namespace {

constexpr Message texts[] = {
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

}  // namespace

void checkFurnace(InputCheck& check) {
    const BlockInput& tower = check.tower;
    if (!furnaceGiven(tower)) return;
    // One inlet with this convention is enough. The search covers all inlets, heat streams
    // included.
    if (!contains(tower.ints(FeedConvention), check.host.inlets, Int{FeedEntry::IntoFurnace}))
        check.report(messages, 40);

    // The six forms of overflash become one flag, so two of them together still count as one
    // specification.
    const bool overflash = tower.anyGiven(OverflashVolumeShare, OverflashMassShare, OverflashMoleShare,
                                          OverflashVolumeFlow, OverflashMassFlow, OverflashMoleFlow);
    // Each flag adds 0 or 1. Duty with overflash gives 2 and is reported; a furnace with none of
    // the three gives 0 and passes.
    if (tower.given(FurnaceDuty) + tower.given(FurnaceTemperature) + overflash > 1) check.report(messages, 42);
    if (tower.furnaceHasStage() && !tower.given(FurnacePressure)) check.report(messages, 43);
}

}  // namespace tower
