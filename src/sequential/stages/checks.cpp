// Checks that the stages in the input exist, and that feeds enter where they are required.
#include "block/furnace.h"
#include "block/words/strippers.h"
#include "sequential/stages/parts.h"

namespace tower {

Int checkStages(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    constexpr Int mainColumn = 1;
    const Int stages = setup.sections.stages(mainColumn), feeds = materialFeedCount(),
              pumparounds = tower.count(Pumparounds), strippers = tower.count(Strippers),
              runbacks = tower.count(Runbacks);
    // Heat inlets follow the material feeds in FeedStage: with 3 feeds and 2 heat inlets, entries
    // 4 and 5 are checked. RunbackPumparound holds connection numbers instead of stages, so its
    // limit differs. An empty list has to < from and is skipped.
    const struct {
        IntList list;
        Int from, to;  // entries
        Int highest;
        bool required = false;
    } numbers[] = {{FeedStage, feeds + 1, feeds + heatInletCount(), stages},
                   {ProductStage, 1, materialProductCount(), stages},
                   // A heat outlet beyond the column may belong to a stripper or pumparound.
                   {ProductStage, tower.materialProducts() + 1, tower.host.outlets, missingInt()},
                   {PumparoundDrawStage, 1, pumparounds, stages, true},
                   {PumparoundReturnStage, 1, pumparounds, stages, true},
                   {StripperDrawStage, 1, strippers, stages, true},
                   {StripperReturnStage, 1, strippers, stages, true},
                   {StripperBottomsReturnStage, 1, strippers, stages},
                   {StripperFeedStage, 1, tower.count(StripperFeedItems), stages},
                   {RunbackStage, 1, runbacks, stages},
                   {RunbackDutyStage, 1, runbacks, stages},
                   {RunbackPumparound, 1, runbacks, connectionCount()},
                   {HeaterStage, 1, tower.count(HeaterEntries), stages}};
    for (const auto& [list, from, to, highest, required] : numbers)
        for (Int i = from; i <= to; ++i) {
            const Int number = tower.ints(list)[i];
            // A missing number fails only in a required row. In a column of 10 stages, 0 and 11
            // fail in the rows limited by stages.
            if (given(number) ? number < 1 || number > highest : required)
                return bypass(setupAMessages, 6, {mainColumn});
        }
    return 0;
}

Int checkFeeds(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Sections& sections = setup.sections;
    // StageFeedFlow must already hold the feed flows of the stages when this check runs.
    const auto fed = [&](Int stage) { return tower.rwork(StageFeedFlow)[stage] >= zeroTolerance(); };
    constexpr Int heatedByFeed = -1;
    const Int bottom = sections.last(1);

    if (tower.integer(CondenserType) == Condenser::TopFeed && !fed(1)) return bypass(setupAMessages, 12);
    // A furnace that feeds the bottom stage exempts it from the next test; the furnace's own stage
    // is tested after that.
    const bool furnaceAtBottom = furnaceGiven(tower) && CU_CRUDE2[Crude2::FeedStage] == bottom;
    if (tower.integer(ReboilerType) == heatedByFeed && !furnaceAtBottom && !fed(bottom))
        return bypass(setupAMessages, 13);
    if (furnaceGiven(tower) && !fed(furnaceStage(tower))) return bypass(setupAMessages, 14);

    Int error = 0;
    // Stripper s is section s + 1. Without a positive bottom duty it needs a feed at its last
    // stage. BottomDuty must already include the stripper's heat stream, which addDuties adds. The
    // loop goes on after an error, so that each failing stripper gets its message.
    for (Int s = 1; s <= tower.count(Strippers); ++s)
        if (!(tower.reals(BottomDuty)[s + 1] > zeroTolerance()) && !fed(sections.last(s + 1)))
            error = bypass(setupAMessages, 15, {s});
    return error;
}

}  // namespace tower
