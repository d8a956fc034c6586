// Marks the free-water outlets for the host, and groups outlets that leave the same stage in equilibrium with each
// other.
#include <algorithm>

#include "block/products.h"
#include "host/pool.h"
#include "host/streams/xst.h"
#include "input/check.h"
#include "input/outlet_places.h"

namespace tower {
namespace {

using Place = CandidatePlace;

bool inColumn(const Place& place) {
    return place.sentence == Place::Product || place.sentence == Place::StageStream;
}

bool leavesCondenser(const BlockInput& tower, const Place& place) {
    return tower.integer(CondenserType) > Condenser::None && place.section == 1 && place.stage == 1;
}

bool sharesStage(const Place& place, const Place& first) {
    if (place.section != first.section || place.stage != first.stage) return false;
    return place.section > 1 ? place.sentence == Place::StripperStream && place.numbered : inColumn(place);
}

/// Whether an outlet at this place is in equilibrium with the other outlets of its stage.
bool inEquilibrium(const InputCheck& check, const Place& place) {
    if (!leavesCondenser(check.tower, place) || place.phase == Phase::Vapour) return true;
    // Condensate isn't in equilibrium with its vapour if free water is decanted from it or if it is subcooled. Any
    // given condenser temperature counts as subcooling, even for a partial condenser.
    return !check.tower.anyGiven(CondenserTemperature, DegreesSubcooled) && check.freeWaterMode() <= 0;
}

/// Passes an outlet to the host, with the later outlets that leave the same stage, and marks these as grouped.
void group(const InputCheck& check, Int outlet, std::vector<bool>& grouped) {
    const auto places = outletPlaces(check.tower, outlet);
    const auto first = std::ranges::find_if(places, [](const Place& place) { return given(place.stage); });
    if (first == places.end()) return;
    const bool top = leavesCondenser(check.tower, *first);
    // If water is decanted, the liquids of the top stage aren't in equilibrium with its vapour.
    if (top && inColumn(*first) && check.freeWaterMode() > 0 && first->phase != Phase::Vapour) return;

    std::vector<Int> outlets = {check.host.outletList[outlet - 1]}, phases = {drawnPhase(first->phase)};
    const bool alone = first->sentence == Place::PumparoundReturn;  // the exchanger has changed the stream
    for (Int other = outlet + 1; !alone && other <= check.materialOutlets; ++other) {
        if (grouped[other]) continue;
        const auto others = outletPlaces(check.tower, other);
        const auto joining =
            std::ranges::find_if(others, [&](const Place& place) { return sharesStage(place, *first); });
        if (joining == others.end() || !inEquilibrium(check, *joining)) continue;
        grouped[other] = true;
        outlets.push_back(check.host.outletList[other - 1]);
        phases.push_back(drawnPhase(joining->phase));
    }
    constexpr Int oneStage = 7, oneStream = 1, two = 2;
    const Int freeWater = top ? std::max<Int>(check.freeWaterMode(), 0) : 0;
    Int unused = 0;
    const Int count = static_cast<Int>(outlets.size());
    for (auto* list : {&outlets, &phases}) list->resize(std::max(list->size(), outletGroupWords), missingInt());
    QSU_PEQST1(alone ? oneStream : oneStage, two, phases.data(), freeWater, unused, count, outlets.data());
}

Int phaseOf(const std::vector<Place>& places) {
    for (const Place& place : places) {
        if (place.sentence == Place::StripperStream && place.numbered) return place.enteredPhase;
        if (inColumn(place) && given(place.stage)) return place.phase;
    }
    return Phase::Liquid;
}

}  // namespace

void markFreeWater(const InputCheck& check) {
    constexpr Int waterWord = 29, isWater = -1;
    if (!check.freeWater()) return;
    for (Int outlet = 1; outlet <= check.materialOutlets; ++outlet) {
        if (drawnPhase(phaseOf(outletPlaces(check.tower, outlet))) != Phase::FreeWater) continue;
        poolInt(StreamPlace(check.host.outletList[outlet - 1]).descriptor + waterWord) = isWater;
    }
}

void groupOutlets(const InputCheck& check) {
    std::vector<bool> grouped(std::max<Int>(check.materialOutlets, 0) + 1);
    for (Int outlet = 1; outlet <= check.materialOutlets; ++outlet)
        if (!grouped[outlet]) group(check, outlet, grouped);
}

}  // namespace tower
