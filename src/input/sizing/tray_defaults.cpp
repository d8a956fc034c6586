// Completes tray sections: the usual valves, and the deck thickness rounded to a standard gauge.
#include <cmath>

#include "block/sized_section.h"
#include "block/words/sizing.h"
#include "input/check.h"
#include "input/section_defaults.h"

namespace tower {
namespace {

/// The usual valve of a tray type. Bubble-cap and sieve trays don't have valves.
struct UsualValve {
    Int trayType, valveType;
};
constexpr UsualValve usualValves[] = {
    {TrayType::Ballast, 1},      // V-1
    {TrayType::Flexi, 3},
    {TrayType::FloatValve, 10},  // BDP
};

void completeValveType(Int trayType, Int& valveType) {
    if (given(valveType)) return;
    for (const UsualValve& usual : usualValves)
        if (usual.trayType == trayType) valveType = usual.valveType;
}

/// Returns the standard gauge nearest to a thickness; halfway between two gauges, the thinner one.
Real gauge(Real thickness) {
    constexpr Real gauges[] = {0.0018796, 0.0026416, 0.0034036, 0.00635};  // m
    Real nearest = gauges[0];
    for (const Real next : gauges)
        if (next - thickness < thickness - nearest) nearest = next;
    return nearest;
}

void completeRated(const SizedSection& trays, Int otherThickness) {
    // In a stripper, trays without a type don't get valves.
    const Int type = trays.integer(TrayRatingType);
    if (given(type) || !trays.list.ofStrippers()) {
        completeValveType(type, trays.integer(TrayRatingValveType));
        constexpr Real usualDensity = 139.92743;  // valves per m2
        Real& density = trays.real(TrayRatingValveDensity);
        if (trays.panelValues(TrayRatingValves) == 0 && !given(density)) density = usualDensity;
    }

    Real& thickness = trays.real(TrayRatingDeckThickness);
    const Real asGiven = thickness;
    thickness = gauge(asGiven);
    constexpr Real worthTelling = 0.001;
    if (std::abs(asGiven - thickness) > worthTelling)
        sectionDefaultsMessages.issue(otherThickness, {asGiven, trays.id(), thickness});
}

}  // namespace

void completeTrays(const InputCheck& check) {
    for (const SectionList& list : traysSized)
        for (Int entry = 1; entry <= entries(check.tower, list); ++entry) {
            const SizedSection trays(check.tower, list, entry);
            completeValveType(trays.integer(TraySizingType), trays.integer(TraySizingValveType));
        }
    for (const Kind kind : {OfMainColumn, OfStrippers})
        for (Int entry = 1; entry <= entries(check.tower, traysRated[kind]); ++entry) {
            const SizedSection trays(check.tower, traysRated[kind], entry);
            // The strippers' lists are empty until the first full check.
            if (kind == OfStrippers && !trays.given()) continue;
            completeRated(trays, kind == OfMainColumn ? 930 : 940);
        }
}

}  // namespace tower
