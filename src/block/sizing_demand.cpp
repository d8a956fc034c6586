/*
 * Decides from the counts of the section lists whether sizing is needed and whether it must run
 * during the solve. Both answers share one test, so pressures can only follow sizing if sizing is
 * wanted at all.
 */
#include "block/sizing_demand.h"

#include <algorithm>
#include <initializer_list>

#include "block/words/sizing.h"

namespace tower {
namespace {

bool any(const BlockInput& tower, std::initializer_list<IntWord> counts) {
    return std::ranges::any_of(counts, [&](IntWord word) { return tower.count(word) > 0; });
}

// Sized trays are left out on purpose of this test: alone they don't make the pressures follow, so
// sizingWanted() adds them itself.
bool packingOrRatedTrays(const BlockInput& tower) {
    return any(tower, {PackingSizings, PackingRatings, TrayRatings, StripperPackingSizings, StripperPackingRatings,
                       StripperTrayRatings});
}

}  // namespace

bool sizingWanted(const BlockInput& tower) {
    return tower.integer(SizingOption) == 1 || packingOrRatedTrays(tower) ||
           any(tower, {TraySizings, StripperTraySizings});
}

bool pressuresFollowSizing(const BlockInput& tower) {
    return tower.integer(PressureUpdate) == 1 && packingOrRatedTrays(tower);
}

bool isRated(const BlockInput& tower, Int section) {
    return section == 1 ? tower.count(PackingRatings) + tower.count(TrayRatings) > 0
                        : tower.count(StripperPackingRatings) + tower.count(StripperTrayRatings) > 0;
}

}  // namespace tower
