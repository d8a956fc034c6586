/*
 * Looks up, in the section's records, which heater, cooler, pressure point, product draw or liquid
 * stream belongs to a stage. No result is kept, so an answer follows the records as they stand at
 * the call. The liquid lookups all end in liquidLeaving, which tells the reflux from the liquid of
 * a stage.
 */
#include "eo/section.h"

namespace tower {
namespace {

Int numberOf(Int stage, Items<Int> stages) {
    return positionIn(stages.list(), stages.stored(), stage);
}

// The scan goes on after a match, so a later product draw on the same stage replaces an earlier
// one.
Int lastProduct(Items<DrawRecord> draws, Int stage) {
    Int found = 0;
    for (Int d : draws.where(&DrawRecord::stage, stage))
        if (draws[d].type == DrawRecord::Product) found = d;
    return found;
}

}  // namespace

Int ColumnSection::hostComponents() {
    return hostComponentCount();
}

Int ColumnSection::heaterOn(Int stage) const {
    return numberOf(stage, heaters());
}

Int ColumnSection::coolerOn(Int stage) const {
    return numberOf(stage, coolers());
}

// With points at stages 1, 5 and 10, stage 5 gives point 2 and stage 6 gives point 3.
Int ColumnSection::pressurePointOf(Int stage) const {
    const Items<Int> points = pressureStages();
    Int point = 1;
    while (point < points.count() && points[point] < stage) ++point;
    return point;
}

LiquidSource ColumnSection::liquidLeaving(Int stage) const {
    if (stage < 1) return {};
    return {stage == 1 && hasCondenser() ? LiquidSource::Reflux : LiquidSource::Stage, stage};
}

LiquidSource ColumnSection::liquidFromAbove(Int stage) const {
    if (furnace().type == Furnace::OwnStageWithBypass && furnace().stage == stage) return {};
    return liquidLeaving(stage - 1);
}

LiquidSource ColumnSection::liquidIntoFurnace() const {
    return furnace().type == Furnace::OwnStageWithBypass ? liquidAboveFurnace() : LiquidSource{};
}

Int ColumnSection::vapourProductOn(Int stage) const {
    return lastProduct(vapourDraws(), stage);
}

Int ColumnSection::liquidProductOn(Int stage) const {
    return lastProduct(liquidDraws(), stage);
}

bool ColumnSection::mixesEnteringVapour(Int stage) const {
    const Int kind = stageEfficiency(stage).kind;
    return (kind == EfficiencyCode::Murphree || kind == EfficiencyCode::ComponentMurphree) &&
           vapourFeedCounts()[stage] > 0;
}

}  // namespace tower
