/*
 * Looks through the lists of packed and tray sections, of the main column and the side strippers,
 * for an entry that asks for pressure updates. The block's own option is tested first, and without
 * it no list is read. The search stops at the first match.
 */
#include "block/pressure_update.h"

#include <iterator>

#include "block/words/sizing.h"

namespace tower {
namespace {

// An empty word or list in a row of the table turns off part of the test: the width becomes 1, or
// the flooding method isn't read.
constexpr IntWord oneColumn{};
constexpr IntList anyMethod{};

struct PressureSentence {
    IntWord rows;
    IntWord width;  // strippers in a row of the table
    IntList update;
    IntList flooding;
};
constexpr PressureSentence sentences[] = {
    {PackingSizings, oneColumn, PackingSizingPressureUpdate, anyMethod},
    {PackingRatings, oneColumn, PackingRatingPressureUpdate, anyMethod},
    {TrayRatings, oneColumn, TrayRatingPressureUpdate, TrayRatingFlooding},
    {StripperPackingSizings, StripperPackingSizingWidth, StripperPackingSizingUpdateTable, anyMethod},
    {StripperPackingRatings, StripperPackingRatingWidth, StripperPackingRatingUpdateTable, anyMethod},
    {StripperTrayRatings, StripperTrayRatingWidth, StripperTrayRatingUpdateTable, StripperTrayRatingFloodingTable},
};

bool anyUpdates(const BlockInput& tower, const PressureSentence& sections) {
    constexpr Int yes = 1;
    // A strippers' table is searched as one flat list: 2 rows with a width of 3 give entries 1 to
    // 6.
    const Int entries =
        tower.count(sections.rows) * (sections.width == oneColumn ? 1 : tower.count(sections.width));
    for (Int entry = 1; entry <= entries; ++entry)
        if (tower.ints(sections.update)[entry] == yes &&
            (sections.flooding == anyMethod || tower.ints(sections.flooding)[entry] == Flooding::User))
            return true;
    return false;
}

}  // namespace

bool updatesSectionPressures(const BlockInput& tower) {
    return tower.count(PressureUpdate) >= 1 &&
           std::ranges::any_of(sentences,
                               [&](const PressureSentence& sections) { return anyUpdates(tower, sections); });
}

}  // namespace tower
