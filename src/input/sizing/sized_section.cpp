/*
 * Gives packed and tray sections one form, whether they are sized or rated, in the main column or
 * in a stripper. Tables name the words where each kind keeps its values, and a section combines a
 * table with an entry number to answer questions about its stages, duties and pressure update.
 * Stripper 0 stands for the main column throughout, and selects which duties and which name apply.
 */
#include "input/sizing/sized_section.h"

#include <cmath>

namespace tower {
namespace {

constexpr IntList mainColumn{}, never{};

// A duty counts only if it is given and differs from 0 by more than the tolerance, in either
// direction.
bool duty(Real value) {
    return given(value) && std::abs(value) > zeroTolerance() && std::abs(value) < missingReal();
}

}  // namespace

// Both rows name the main column's attributes. The strippers' row adds the distance between the
// two id lists, which fits only while both sets of lists keep the same order. The parameters lie
// apart from the rest, so each row names its own.
constinit const SectionList packingsSized[2] = {
    {"PACK-SIZE", PackingSizings, PackingSizings, mainColumn, PackingSizingId, PackingSizingStart,
     PackingSizingEnd, PackingSizingPressureUpdate, 0, PackingSizingParameter},
    {"STR-PACK-SIZE", StripperPackingSizings, StripperPackingSizingItems, StripperPackingSizingNumber,
     PackingSizingId, PackingSizingStart, PackingSizingEnd, PackingSizingPressureUpdate,
     StripperPackingSizingId - PackingSizingId, StripperPackingSizingParameter},
};
constinit const SectionList packingsRated[2] = {
    {"PACK-RATE", PackingRatings, PackingRatings, mainColumn, PackingRatingId, PackingRatingStart,
     PackingRatingEnd, PackingRatingPressureUpdate, 0, PackingRatingParameter},
    {"STR-PACK-RATE", StripperPackingRatings, StripperPackingRatingItems, StripperPackingRatingNumber,
     PackingRatingId, PackingRatingStart, PackingRatingEnd, PackingRatingPressureUpdate,
     StripperPackingRatingId - PackingRatingId, StripperPackingRatingParameter},
};
constinit const SectionList traysSized[2] = {
    {"TRAY-SIZE", TraySizings, TraySizings, mainColumn, TraySizingId, TraySizingStart, TraySizingEnd, never, 0},
    {"STR-TRAY-SIZ", StripperTraySizings, StripperTraySizingItems, StripperTraySizingNumber, TraySizingId,
     TraySizingStart, TraySizingEnd, never, StripperTraySizingId - TraySizingId},
};
constinit const SectionList traysRated[2] = {
    {"TRAY-RATE", TrayRatings, TrayRatings, mainColumn, TrayRatingId, TrayRatingStart, TrayRatingEnd,
     TrayRatingPressureUpdate, 0},
    {"STR-TRAY-RAT", StripperTrayRatings, StripperTrayRatingItems, StripperTrayRatingNumber, TrayRatingId,
     TrayRatingStart, TrayRatingEnd, TrayRatingPressureUpdate, StripperTrayRatingId - TrayRatingId},
};

SizedSection::SizedSection(const InputCheck& check, const SectionList& sections, Int which)
    : list(sections),
      entry(which),
      stripper(sections.stripper == mainColumn ? 0 : check.tower.ints(sections.stripper)[which]),
      check_(check) {}

// An entry without a starting stage holds no section. The stripper's number is checked as well,
// because it comes from the input and serves as an index elsewhere.
bool SizedSection::given() const {
    return tower::given(start()) &&
           (list.stripper == mainColumn || (stripper >= 1 && stripper <= check_.strippers));
}

// The top duty matters only if no condenser duty is given: a condenser duty of 0 yields false,
// even beside a top duty that isn't 0.
bool SizedSection::holdsCondenser() const {
    const BlockInput& tower = check_.tower;
    return stripper == 0 && start() == 1 &&
           duty(tower.real(tower.given(CondenserDutyGiven) ? CondenserDutyGiven : TopDutyGiven));
}

bool SizedSection::holdsReboiler() const {
    const BlockInput& tower = check_.tower;
    return end() == stages() &&
           duty(stripper != 0 ? tower.reals(StripperDuty)[stripper]
                              : tower.real(tower.given(ReboilerDutyGiven) ? ReboilerDutyGiven : BottomDutyGiven));
}

// The section's own setting wins over the block's; the block decides only where the section leaves
// it out.
bool SizedSection::updatesPressure() const {
    const Int own = integer(list.pressureUpdate);
    return own == 1 || (!tower::given(own) && check_.tower.integer(PressureUpdate) == 1);
}

// Compares only equal ends: stages 2 to 8 meet 2 to 5, but not 3 to 5 or 8 to 12.
bool SizedSection::overlaps(const SizedSection& other) const {
    return other.integer(other.list.pressureUpdate) != 0 && other.stripper == stripper &&
           (other.start() == start() || other.end() == end());
}

// The caller's pattern applies only to strippers known by number; a label is used as it stands.
std::string SizedSection::owner(std::string_view numberedStripper) const {
    const Owner owner = stripper == 0 ? check_.mainColumn() : check_.stripper(stripper);
    const bool numbered = stripper != 0 && owner.variant == ByNumber;
    return textLines(numbered ? numberedStripper : "{A}", {owner.name}).front();
}

// Without rows the count of entries is not used, whatever it holds.
Int entries(const InputCheck& check, const SectionList& list) {
    return check.tower.count(list.rows) > 0 ? check.tower.count(list.entries) : 0;
}

void ZSARCK(InputCheck& check) {
    ZPSARP(check);
    ZTSARP(check);
}

}  // namespace tower
