// What must be fed for the column to work, and whether its heaters are still those of the stored solution.
#include "sequential/connections.h"
#include "sequential/setup_a/setup_a.h"

namespace tower {

// The checks on the main column and the furnace end at the first failure. The strippers are all
// gone through, so each one without feed or duty gets its own call of bypass, and the code of the
// last one is returned.
Int checkFeeds(SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    const Sections& sections = setup.sections;
    const auto fed = [&](Int stage) { return tower.rwork(StageFeedFlow)[stage] >= zeroTolerance(); };
    constexpr Int heatedByFeed = -1;
    const Int bottom = sections.last(1);

    if (tower.integer(CondenserType) == Condenser::TopFeed && !fed(1)) return bypass(setupAMessages, 12);
    const bool furnaceAtBottom = furnaceGiven(tower) && CU_CRUDE2[Crude2::FeedStage] == bottom;
    if (tower.integer(ReboilerType) == heatedByFeed && !furnaceAtBottom && !fed(bottom))
        return bypass(setupAMessages, 13);
    if (furnaceGiven(tower) && !fed(furnaceStage(tower))) return bypass(setupAMessages, 14);

    Int error = 0;
    // Section 1 is the main column, so stripper 2 has its duty and last stage under section 3.
    for (Int s = 1; s <= tower.count(Strippers); ++s)
        if (!(tower.reals(BottomDuty)[s + 1] > zeroTolerance()) && !fed(sections.last(s + 1)))
            error = bypass(setupAMessages, 15, {s});
    return error;
}

void noticeChangedHeaters(SetupA& setup) {
    ColumnBlock& tower = setup.tower;
    if (tower.freshStart || !tower.inputChanged) return;
    for (Int k = 1; k <= setup.sections.count(); ++k) {
        for (Int stage = setup.sections.first(k) + 1; stage < setup.sections.last(k); ++stage) {
            // Only the presence of heat is compared, not its amount: a stored duty that goes from
            // 5 to 6 is no change, from 0 to 6 it is. The loop leaves out the first and last stage
            // of each section.
            const bool heated = setup.heat[stage] != 0 || tower.stageKinds()[stage] != StageKind::HeatGiven;
            if (heated != (tower.rwork(StoredDuty)[stage] != 0)) tower.configurationChange = 1;
        }
    }
}

}  // namespace tower
