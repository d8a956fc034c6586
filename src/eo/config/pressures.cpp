// Selects the stages of a section that have a pressure variable. Pressures are linear between two of them, so a
// stage is needed wherever the input changes the slope, and on both sides of every tray whose pressure drop comes
// from its rating.
#include <algorithm>
#include <set>
#include <vector>

#include "block/sized_section.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "eo/config/steps.h"

namespace tower {
namespace {

struct StageRange {
    Int first, last;
};

// An empty result makes configurePressures use the given pressures instead. The entries of one
// stripper lie a fixed width apart: with a width of 5, the second segment of stripper 2 is at 2 +
// 1 * 5 = 7. A segment without a value for this stripper is skipped.
std::vector<StageRange> pressureDropRanges(const ColumnSection& section) {
    const BlockInput& tower = section.input();
    std::vector<StageRange> ranges;
    if (!section.isStripper()) {
        for (Int j = 1; j <= tower.count(PressureDropSegments); ++j)
            ranges.push_back({tower.ints(PressureDropFrom)[j], tower.ints(PressureDropTo)[j]});
        return ranges;
    }
    for (Int j = 1; j <= tower.count(StripperPressureDropSegments); ++j) {
        const Int at = section.number() + (j - 1) * tower.integer(StripperPressureDropWidth);
        if (tower.given(StripperPressureDropValue, at))
            ranges.push_back({tower.ints(StripperPressureDropFrom)[at], tower.ints(StripperPressureDropTo)[at]});
    }
    return ranges;
}

/// Returns the stages after which the range of pressure drops changes.
std::set<Int> endsOf(const std::vector<StageRange>& ranges, Int stages) {
    // Where ranges overlap, the last one wins. A stage outside them gives null, which acts as a
    // range of its own. A range that ends at stage 1 is extended to stage 2, and one that starts
    // past the last stage begins there instead.
    const auto rangeOf = [&](Int stage) {
        const StageRange* found = nullptr;
        for (const StageRange& range : ranges)
            if (std::min(range.first, stages) <= stage && stage <= std::max<Int>(range.last, 2)) found = &range;
        return found;
    };
    std::set<Int> points;
    // With ranges 1 to 4 and 5 to 10, stage 5 is the first to differ from the stage above it, so 4
    // becomes a point. Ranges are compared by address, so neighbours with equal drops are
    // separated too. Stage 1 needs no test because configurePressures adds it anyway.
    for (Int stage = 3; stage <= stages; ++stage)
        if (rangeOf(stage) != rangeOf(stage - 1)) points.insert(stage - 1);
    return points;
}

std::set<Int> stagesWithGivenPressure(const ColumnSection& section) {
    const BlockInput& tower = section.input();
    std::set<Int> points;
    if (!section.isStripper()) {
        for (Int j = 1; j <= tower.count(PressureEntries); ++j) points.insert(tower.ints(PressureStage)[j]);
        return points;
    }
    for (Int j = 1; j <= tower.count(StripperPressureEntries); ++j)
        if (tower.given(StripperGivenPressure, section.number() + (j - 1) * tower.integer(StripperPressureWidth)))
            points.insert(tower.ints(StripperPressureStage)[j]);
    return points;
}

RatedSectionRecord recordOf(const SizedSection& rated, const ColumnSection& section) {
    RatedSectionRecord record{};
    record.position = rated.entry;
    record.number = rated.id();
    record.first = std::clamp<Int>(rated.start(), 1, section.stages());
    record.last = std::clamp<Int>(rated.end(), 1, section.stages());
    // Clamping can turn an empty range into a real one: in a section of 10 stages, start 12 and
    // end 11 both become 10. An end before the start keeps the loops over the record's stages
    // empty.
    if (!given(rated.start()) || rated.end() < rated.start())
        record.last = std::min(record.last, record.first - 1);
    record.pressureOption = section.input().integer(HydraulicsOption);
    record.updatesPressure = rated.integer(TrayRatingPressureUpdate);
    record.method = rated.integer(TrayRatingFlooding);
    return record;
}

void takeRatedSections(const ColumnSection& section) {
    const BlockInput& tower = section.input();
    if (tower.count(PressureUpdate) == 0) return;
    const bool stripper = section.isStripper();
    for (Int entry = 1; entry <= tower.count(stripper ? StripperRatedTraySections : TrayRatings); ++entry) {
        const SizedSection rated(tower, traysRated[stripper ? OfStrippers : OfMainColumn], entry);
        if (stripper && (rated.stripper != section.number() || !given(rated.id()))) continue;
        if (rated.integer(TrayRatingPressureUpdate) != 0) section.ratedSections().append(recordOf(rated, section));
    }
}

/// Gives the rated trays separate intervals.
void EQXEFBRK(const ColumnSection& section, std::set<Int>& points) {
    // Rated trays 4 to 6 add the points 4, 5, 6 and 7. The last stage is left out because it has
    // no stage below it.
    for (const RatedSectionRecord& rated : section.ratedSections())
        for (Int stage = rated.first; stage <= rated.last && stage < section.stages(); ++stage)
            points.insert({stage, stage + 1});
}

}  // namespace

void configurePressures(const ColumnSection& section) {
    const Int stages = section.stages();
    const auto ranges = pressureDropRanges(section);
    std::set<Int> points = ranges.empty() ? stagesWithGivenPressure(section) : endsOf(ranges, stages);
    // Entered stages can lie outside the section. The two ends are added whatever the input, so
    // that every stage lies between two points.
    std::erase_if(points, [&](Int stage) { return stage < 1 || stage > stages; });
    points.insert({1, stages});

    // This has to come first, as EQXEFBRK reads the records that it appends to the section.
    takeRatedSections(section);
    EQXEFBRK(section, points);
    // The set yields the stages in ascending order and without duplicates.
    for (const Int stage : points) section.pressureStages().append(stage);
}

}  // namespace tower
