#include "block/sized_section.h"

#include <cmath>

#include "block/names.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"

namespace tower {
namespace {

constexpr IntList mainColumn{}, never{};

bool duty(Real value) {
    return given(value) && std::abs(value) > zeroTolerance() && std::abs(value) < missingReal();
}

}  // namespace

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

SizedSection::SizedSection(const BlockInput& tower, const SectionList& sections, Int which)
    : list(sections),
      entry(which),
      stripper(sections.stripper == mainColumn ? 0 : tower.ints(sections.stripper)[which]),
      tower_(tower) {}

bool SizedSection::given() const {
    return tower::given(start()) &&
           (list.stripper == mainColumn || (stripper >= 1 && stripper <= tower_.count(Strippers)));
}

bool SizedSection::holdsCondenser() const {
    const BlockInput& tower = tower_;
    return stripper == 0 && start() == 1 &&
           duty(tower.real(tower.given(CondenserDutyGiven) ? CondenserDutyGiven : TopDutyGiven));
}

bool SizedSection::holdsReboiler() const {
    const BlockInput& tower = tower_;
    return end() == stages() &&
           duty(stripper != 0 ? tower.reals(StripperDuty)[stripper]
                              : tower.real(tower.given(ReboilerDutyGiven) ? ReboilerDutyGiven : BottomDutyGiven));
}

bool SizedSection::updatesPressure() const {
    const Int own = integer(list.pressureUpdate);
    return own == 1 || (!tower::given(own) && tower_.integer(PressureUpdate) == 1);
}

bool SizedSection::overlaps(const SizedSection& other) const {
    return other.integer(other.list.pressureUpdate) != 0 && other.stripper == stripper &&
           (other.start() == start() || other.end() == end());
}

std::string SizedSection::owner(std::string_view numberedStripper) const {
    const Owner owner = stripper == 0 ? mainColumnName(tower_) : stripperName(tower_, stripper);
    const bool numbered = stripper != 0 && owner.variant == ByNumber;
    return textLines(numbered ? numberedStripper : "{A}", {owner.name}).front();
}

Int entries(const BlockInput& tower, const SectionList& list) {
    return tower.count(list.rows) > 0 ? tower.count(list.entries) : 0;
}

}  // namespace tower
