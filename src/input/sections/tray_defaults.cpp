// What the input may leave out of tray sections: valves, and a deck of a thickness that is made.
#include <cmath>

#include "input/sections/section_defaults.h"

namespace tower {
namespace {

/// The usual valve of a tray type. Bubble caps and sieves have none.
struct UsualValve {
    Int trayType, valveType;
};
constexpr UsualValve usualValves[] = {
    {3, 1},   // ballast: V-1
    {4, 3},   // Flexi: A-14
    {5, 10},  // float valve: BDP
};

void completeValveType(Int trayType, Int& valveType) {
    if (given(valveType)) return;
    for (const UsualValve& usual : usualValves)
        if (usual.trayType == trayType) valveType = usual.valveType;
}

/// The standard gauge next to a thickness; halfway between two it is the thinner one.
Real gauge(Real thickness) {
    constexpr Real gauges[] = {0.0018796, 0.0026416, 0.0034036, 0.00635};  // m
    Real nearest = gauges[0];
    for (const Real next : gauges)
        if (next - thickness < thickness - nearest) nearest = next;
    return nearest;
}

struct SizedTrays {
    IntWord sentences, entries;
    IntList type, valveType;
};
constexpr SizedTrays sizedTrays[] = {
    {TraySizings, TraySizings, TraySizingType, TraySizingValveType},
    {StripperTraySizings, StripperTraySizingItems, StripperTraySizingType, StripperTraySizingValveType},
};

struct RatedTrays {
    IntWord sentences, entries;
    IntList id, type, valveType, valves;
    RealList valveDensity, deckThickness;
    bool needsType;  // the strippers' lists may have entries that hold no section
    Int otherThickness;
};
constexpr RatedTrays ratedTrays[] = {
    {TrayRatings, TrayRatings, TrayRatingId, TrayRatingType, TrayRatingValveType, TrayRatingValves,
     TrayRatingValveDensity, TrayRatingDeckThickness, false, 930},
    {StripperTrayRatings, StripperTrayRatingItems, StripperTrayRatingId, StripperTrayRatingType,
     StripperTrayRatingValveType, StripperTrayRatingValves, StripperTrayRatingValveDensity,
     StripperTrayRatingDeckThickness, true, 940},
};

void complete(const BlockInput& tower, const RatedTrays& trays, Int entry) {
    const Int type = tower.ints(trays.type)[entry];
    if (given(type) || !trays.needsType) {
        completeValveType(type, tower.ints(trays.valveType)[entry]);
        constexpr Real usualDensity = 139.92743;  // valves per m2
        Real& density = tower.reals(trays.valveDensity)[entry];
        if (tower.numbers(trays.valves, entry).count == 0 && !given(density)) density = usualDensity;
    }

    Real& thickness = tower.reals(trays.deckThickness)[entry];
    const Real asGiven = thickness;
    thickness = gauge(asGiven);
    constexpr Real worthTelling = 0.001;
    if (std::abs(asGiven - thickness) > worthTelling)
        sectionDefaultsMessages.issue(trays.otherThickness, {asGiven, tower.ints(trays.id)[entry], thickness});
}

}  // namespace

void completeTrays(const BlockInput& tower) {
    for (const SizedTrays& trays : sizedTrays)
        for (Int entry = 1; tower.count(trays.sentences) > 0 && entry <= tower.count(trays.entries); ++entry)
            completeValveType(tower.ints(trays.type)[entry], tower.ints(trays.valveType)[entry]);
    for (const RatedTrays& trays : ratedTrays)
        for (Int entry = 1; tower.count(trays.sentences) > 0 && entry <= tower.count(trays.entries); ++entry)
            complete(tower, trays, entry);
}

}  // namespace tower
