// Tells the host which outlets are free water, and which leave the same stage and are in equilibrium with each
// other.
#include <algorithm>

#include "host/pool.h"
#include "host/xst.h"
#include "input/check.h"
#include "input/outlet_places.h"
#include "sequential/products.h"

namespace tower {
namespace {

using Place = CandidatePlace;

/// Outlets that leave one stage, as the host takes them.
struct Group {
    std::vector<Int> outlets, phases;

    void add(Int outlet, Int phase) {
        outlets.push_back(outlet);
        phases.push_back(drawnPhase(phase));
    }
    void tell(Int code, Int freeWater) const {
        constexpr Int two = 2;
        Int unused = 0;
        QSU_PEQST1(code, two, phases.data(), freeWater, unused, static_cast<Int>(outlets.size()), outlets.data());
    }
};

class Grouping {
  public:
    explicit Grouping(const InputCheck& c)
        : check(c), tower(c.tower), condenser(tower.integer(CondenserType) > Condenser::None) {}

    void run() {
        done.assign(static_cast<std::size_t>(std::max<Int>(check.materialOutlets, 0)), false);
        for (std::size_t outlet = 0; outlet < done.size(); ++outlet)
            if (!done[outlet]) group(outlet);
    }

  private:
    static bool inColumn(const Place& place) {
        return place.sentence == Place::Product || place.sentence == Place::StageStream;
    }
    std::vector<Place> places(std::size_t outlet) const {
        return outletPlaces(tower, static_cast<Int>(outlet) + 1);
    }
    bool leavesCondenser(const Place& place) const { return condenser && place.section == 1 && place.stage == 1; }

    void group(std::size_t outlet) {
        const auto candidates = places(outlet);
        const auto first = std::find_if(candidates.begin(), candidates.end(),
                                        [](const Place& place) { return given(place.stage); });
        if (first == candidates.end()) return;
        const bool top = leavesCondenser(*first);
        // Where water is decanted, the liquids at the top are no longer in equilibrium with the vapour.
        if (top && inColumn(*first) && check.freeWaterMode() > 0 && first->phase != Phase::Vapour) return;

        Group together;
        together.add(check.host.outletList[outlet], first->phase);
        const bool alone =
            first->sentence == Place::PumparoundReturn;  // behind the heater it has left equilibrium
        for (std::size_t other = outlet + 1; !alone && other < done.size(); ++other) {
            if (done[other]) continue;
            const auto others = places(other);
            const auto joining = std::find_if(others.begin(), others.end(),
                                              [&](const Place& place) { return joins(place, *first); });
            if (joining == others.end()) continue;
            done[other] = true;
            together.add(check.host.outletList[other], joining->phase);
        }
        constexpr Int oneStage = 7, oneStream = 1;
        together.tell(alone ? oneStream : oneStage, top ? std::max<Int>(check.freeWaterMode(), 0) : 0);
    }

    bool joins(const Place& place, const Place& first) const {
        if (place.section != first.section || place.stage != first.stage) return false;
        if (place.section > 1) return place.sentence == Place::StripperStream && place.numbered;
        if (!inColumn(place)) return false;
        // A subcooled condensate is colder than its vapour.
        return !leavesCondenser(place) || place.phase == Phase::Vapour ||
               (!tower.given(CondenserTemperature) && !tower.given(DegreesSubcooled) &&
                check.freeWaterMode() <= 0);
    }

    const InputCheck& check;
    const BlockInput& tower;
    const bool condenser;
    std::vector<bool> done;
};

Int phaseOf(const std::vector<Place>& places) {
    for (const Place& place : places) {
        const bool counts = place.sentence == Place::StripperStream
                                ? place.numbered
                                : place.sentence == Place::Product || place.sentence == Place::StageStream;
        if (counts && given(place.stage)) return place.phase;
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
    Grouping(check).run();
}

}  // namespace tower
