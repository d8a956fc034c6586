// Chooses the stages of a section that a profile shows.
#include <algorithm>
#include <set>

#include "block/words/report.h"
#include "report/profiles/profiles.h"

namespace tower {
namespace {

/// A set of global stages; stages outside the section are ignored.
class Marks {
  public:
    explicit Marks(const ReportedSection& section) : section_(section) {}

    // Cuts the range to the section, so withNeighbours needs no check at the ends: in a section of
    // stages 5 to 20, marking 5 with its neighbours gives 5 and 6. A range with from > to marks
    // nothing, and the set drops duplicates.
    void range(Int from, Int to) {
        for (Int stage = std::max(from, section_.first); stage <= std::min(to, section_.last); ++stage)
            stages_.insert(stage);
    }
    void withNeighbours(Int stage) { range(stage - 1, stage + 1); }
    std::vector<Int> list() const { return {stages_.begin(), stages_.end()}; }

  private:
    const ReportedSection& section_;
    std::set<Int> stages_;
};

void markSignificant(const StageProfiles& all, const ReportedSection& section, Marks& marks) {
    using enum FlowKind;
    for (Int stage = section.first; stage <= section.last; ++stage) {
        // A duty counts with either sign, but a flow below only if it is positive.
        if (all.duty[stage] != 0) marks.withNeighbours(stage);
        for (const FlowKind kind : {LiquidFeed, VapourFeed, MixedFeed, LiquidProduct, VapourProduct})
            if (all.flow(Basis::Mole, kind)[stage] > 0) marks.withNeighbours(stage);
    }
    for (const FlowKind kind : {Vapour, Liquid}) {
        const Profile& flow = all.flow(Basis::Mole, kind);
        Int largest = section.first, smallest = section.first;  // the last stage if several are equal
        for (Int stage = section.first; stage <= section.last; ++stage) {
            // Flows of 10, 12, 12 and 9 on stages 1 to 4 give 3 as the largest and 4 as the
            // smallest.
            if (flow[stage] >= flow[largest]) largest = stage;
            if (flow[stage] <= flow[smallest]) smallest = stage;
        }
        marks.withNeighbours(largest);
        marks.withNeighbours(smallest);
    }
}

/// Marks the ranges in the input, which use the numbering of the profile.
void markListed(const BlockInput& tower, const ReportedSection& section, Int direction, Marks& marks) {
    // In a section of stages 5 to 20, input stage 3 is global stage 18 if the profile counts from
    // the bottom, otherwise 7.
    const auto global = [&](Int stage) {
        return direction < 0 ? section.last - stage + 1 : section.first + stage - 1;
    };
    const auto mark = [&](IntList from, IntList to, Int entry) {
        // Counting from the bottom reverses a range: 2 to 4 becomes 19 to 17 in a section that
        // ends at 20, hence the minimum and maximum. Without an end, the entry is a single stage.
        const Int one = global(tower.ints(from)[entry]),
                  other = tower.given(to, entry) ? global(tower.ints(to)[entry]) : one;
        marks.range(std::min(one, other), std::max(one, other));
    };
    for (Int entry = 1; section.number == 1 && entry <= tower.count(IncludedTrays); ++entry)
        mark(IncludedFrom, IncludedTo, entry);
    // Section 1 is the column itself, so stripper 2 is section 3.
    for (Int entry = 1; entry <= tower.count(StripperIncludedTrays); ++entry)
        if (tower.ints(StripperIncludedNumber)[entry] == section.number - 1)
            mark(StripperIncludedFrom, StripperIncludedTo, entry);
}

}  // namespace

// A choice other than All and Listed shows the significant stages. The list is in ascending order
// whatever the direction, because it comes from a set.
ReportedStages chooseStages(const Results& results, const ReportedSection& section, Int choice, Int direction) {
    Marks marks(section);
    if (choice == StageChoice::All)
        marks.range(section.first, section.last);
    else if (choice == StageChoice::Listed)
        markListed(results.tower, section, direction, marks);
    else
        markSignificant(results.profiles.stages, section, marks);
    return {section.first, section.stages(), direction, marks.list()};
}

}  // namespace tower
