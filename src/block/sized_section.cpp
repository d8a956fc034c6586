#include "block/sized_section.h"

#include <cmath>
#include <stdexcept>

#include "block/names.h"
#include "block/words/sizing.h"
#include "block/words/sizing_results.h"
#include "block/words/strippers.h"

namespace tower {
namespace {

constexpr IntList mainColumn{}, never{};

/// Runs of the main column's words, and how much later those of the strippers stand.
constexpr struct {
    Int first, last, shift;
} runs[] = {
    // as entered
    {PackingSizingId, PackingSizingSheetThickness, 667},
    {PackingSizingParameter, PackingSizingParameter + 2, 869},
    {PackingRatingId, PackingRatingSheetThickness, 664},
    {PackingRatingParameter, PackingRatingParameter + 2, 847},
    {TraySizingId, TraySizingFlooding, 631},
    {TrayRatingId, TrayRatingDeckThickness, 632},
    // results
    {PackingSizingDiameter, PackingSizingCapacityFactor, 848},
    {PackingRatingCapacity, PackingRatingStageHeight, 319},
    {PackingSizingHoldup, PackingRatingStageVelocity, 53},
    {PackingSizingLiquidVelocity, PackingRatingLiquidVelocity, 22},
    {TraySizingDiameter, panelProfile(1, PanelProfile::BackupShare), 319},
    {PanelCProfiles, TrayRatingWeirLoading, 304},
    {TraySizingSideWidth, TrayRatingSystemLimitStage, 21},
};

constexpr Int counterpart(Int word) {
    for (const auto& run : runs)
        if (word >= run.first && word <= run.last) return word + run.shift;
    throw std::logic_error("the strippers' sections have no such word");
}
static_assert(counterpart(PackingSizingId) == StripperPackingSizingId &&
              counterpart(PackingRatingId) == StripperPackingRatingId &&
              counterpart(TraySizingId) == StripperTraySizingId &&
              counterpart(TrayRatingId) == StripperTrayRatingId &&
              counterpart(PackingSizingParameter) == StripperPackingSizingParameter &&
              counterpart(PackingRatingParameter) == StripperPackingRatingParameter &&
              counterpart(PackingSizingDiameter) == StripperPackingSizingDiameter &&
              counterpart(PackingRatingHeight) == StripperPackingRatingHeight &&
              counterpart(TraySizingDiameter) == StripperTraySizingDiameter);

bool duty(Real value) {
    return given(value) && std::abs(value) > zeroTolerance() && std::abs(value) < missingReal();
}

}  // namespace

constinit const SectionList packingsSized[2] = {
    {"PACK-SIZE", PackingSizings, PackingSizings, mainColumn, PackingSizingId, PackingSizingStart,
     PackingSizingEnd, PackingSizingPressureUpdate},
    {"STR-PACK-SIZE", StripperPackingSizings, StripperPackingSizingItems, StripperPackingSizingNumber,
     PackingSizingId, PackingSizingStart, PackingSizingEnd, PackingSizingPressureUpdate},
};
constinit const SectionList packingsRated[2] = {
    {"PACK-RATE", PackingRatings, PackingRatings, mainColumn, PackingRatingId, PackingRatingStart,
     PackingRatingEnd, PackingRatingPressureUpdate},
    {"STR-PACK-RATE", StripperPackingRatings, StripperPackingRatingItems, StripperPackingRatingNumber,
     PackingRatingId, PackingRatingStart, PackingRatingEnd, PackingRatingPressureUpdate},
};
constinit const SectionList traysSized[2] = {
    {"TRAY-SIZE", TraySizings, TraySizings, mainColumn, TraySizingId, TraySizingStart, TraySizingEnd, never},
    {"STR-TRAY-SIZ", StripperTraySizings, StripperTraySizingItems, StripperTraySizingNumber, TraySizingId,
     TraySizingStart, TraySizingEnd, never},
};
constinit const SectionList traysRated[2] = {
    {"TRAY-RATE", TrayRatings, TrayRatings, mainColumn, TrayRatingId, TrayRatingStart, TrayRatingEnd,
     TrayRatingPressureUpdate},
    {"STR-TRAY-RAT", StripperTrayRatings, StripperTrayRatingItems, StripperTrayRatingNumber, TrayRatingId,
     TrayRatingStart, TrayRatingEnd, TrayRatingPressureUpdate, StripperRatedTraySections},
};

Int strippersWord(Int ofMainColumn) {
    return counterpart(ofMainColumn);
}

SizedSection::SizedSection(const BlockInput& tower, const SectionList& sections, Int which)
    : list(sections),
      entry(which),
      stripper(sections.ofStrippers() ? tower.ints(sections.stripper)[which] : 0),
      tower_(tower) {}

bool SizedSection::given() const {
    return tower::given(start()) &&
           (!list.ofStrippers() || (stripper >= 1 && stripper <= tower_.count(Strippers)));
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
