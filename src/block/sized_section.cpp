/*
 * Answers questions about one section that need the block's duties, another section or a name.
 */
#include "block/sized_section.h"

#include <cmath>

#include "block/names.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"

namespace tower {
namespace {

// A missing duty, or one within the zero tolerance, doesn't make an end stage a condenser or
// reboiler.
bool duty(Real value) {
    return given(value) && std::abs(value) > zeroTolerance() && std::abs(value) < missingReal();
}

}  // namespace

bool SizedSection::startsOnGivenTopDuty() const {
    const BlockInput& tower = tower_;
    return stripper == 0 && start() == 1 && duty(tower.enteredTopDuty());
}

bool SizedSection::endsOnGivenBottomDuty() const {
    const BlockInput& tower = tower_;
    return end() == stages() &&
           duty(stripper != 0 ? tower.reals(StripperDuty)[stripper] : tower.enteredBottomDuty());
}

// The other section's list must have a pressure-update attribute, which the lists of sized trays
// lack. The test here is against 0, whereas updatesPressure() needs a 1 or the block's option.
bool SizedSection::sharesEndWithUpdating(const SizedSection& other) const {
    return other.integer(other.list.pressureUpdate) != 0 && other.stripper == stripper &&
           (other.start() == start() || other.end() == end());
}

std::string SizedSection::owner(std::string_view numberedStripper) const {
    const Owner owner = stripper == 0 ? mainColumnName(tower_) : stripperName(tower_, stripper);
    // Only a stripper known by its number uses the caller's pattern; a label is printed as it is.
    const bool numbered = stripper != 0 && owner.variant == ByNumber;
    return textLines(numbered ? numberedStripper : "{A}", {owner.name}).front();
}

}  // namespace tower
