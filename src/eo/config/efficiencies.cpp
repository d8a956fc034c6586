#include "eo/config/efficiencies.h"

#include <algorithm>
#include <utility>

#include "block/efficiency_sentences.h"

namespace tower {
namespace {

/// In the order of EfficiencyOf.
constexpr struct {
    EfficiencySentences stages, ranges;
} kinds[] = {{stageEfficiencies, rangeEfficiencies},
             {componentStageEfficiencies, componentRangeEfficiencies},
             {thermalStageEfficiencies, thermalRangeEfficiencies}};

/// Reads the entries of a sentence for one component (0: for all), in the order of the input. As in the sequential
/// run, only given values count.
std::vector<EfficiencyEntry> read(const ColumnSection& section, const EfficiencySentence& sentence,
                                  Int component) {
    const BlockInput& tower = section.input();
    const auto size = [&](IntWord word) { return word == IntWord{} ? 1 : tower.integer(word); };
    const bool shared = section.isStripper() || component > 0;
    const Int hostComponent = component > 0 ? section.componentList()[component] : 1;
    const auto within = [&](Int stage) { return std::clamp<Int>(stage, 1, section.stages()); };

    std::vector<EfficiencyEntry> entries;
    for (Int j = 1; j <= tower.count(sentence.entries); ++j) {
        const Int at = std::max<Int>(section.number(), 1) +
                       size(sentence.strippers) * (hostComponent - 1 + size(sentence.components) * (j - 1));
        const Real value = tower.reals(sentence.values)[at];
        if (!given(value)) continue;
        if (!sentence.ofRanges()) {
            const Int stage = tower.ints(sentence.from)[j];
            if (!shared || stage == within(stage)) entries.push_back({value, stage, stage, component, 0, j});
            continue;
        }
        const Int thermalCode = sentence.types == IntList{} ? 0 : thermalCodeOf(tower.ints(sentence.types)[at]);
        entries.push_back({value, within(tower.ints(sentence.from)[at]), within(tower.ints(sentence.to)[at]),
                           component, thermalCode, j});
    }
    return entries;
}

/// Reads the main column's component efficiencies: a value per stage for each component in the input.
std::vector<EfficiencyEntry> componentProfiles(const ColumnSection& column) {
    const BlockInput& tower = column.input();
    std::vector<EfficiencyEntry> entries;
    for (Int i = 1; i <= tower.count(ComponentEfficiencyEntries); ++i) {
        const Int c =
            positionIn(column.componentList(), column.components(), tower.ints(ComponentEfficiencyComponent)[i]);
        if (c == 0) continue;
        for (Int stage = 1; stage <= std::min(tower.count(ComponentEfficiencyStages), column.stages()); ++stage)
            if (const Real value = tower.reals(ComponentEfficiency)[(i - 1) * column.stages() + stage];
                given(value))
                entries.push_back({value, stage, stage, c, 0, i});
    }
    return entries;
}

/// Returns the entries by component and from the top down, because a stage between two entries uses two
/// consecutive variables. Only the main column's ranges for all components keep the order of the input.
std::vector<EfficiencyEntry> entriesOf(const ColumnSection& section, const EfficiencySentence& sentence,
                                       bool byComponent) {
    std::vector<EfficiencyEntry> entries;
    for (Int c = byComponent ? 1 : 0; c <= (byComponent ? section.components() : 0); ++c) {
        auto found = read(section, sentence, c);
        if (!sentence.ofRanges() || section.isStripper() || byComponent)
            std::ranges::stable_sort(found, {}, &EfficiencyEntry::first);
        entries.insert(entries.end(), found.begin(), found.end());
    }
    return entries;
}

}  // namespace

EfficiencyEntries efficiencyEntries(const ColumnSection& section, EfficiencyOf kind) {
    const auto& sentences = kinds[static_cast<int>(kind)];
    const bool byComponent = kind == EfficiencyOf::Component;
    if (auto ranges = entriesOf(section, sentences.ranges.of(section.isStripper()), byComponent); !ranges.empty())
        return {true, std::move(ranges)};
    if (byComponent && !section.isStripper()) return {false, componentProfiles(section)};
    return {false, entriesOf(section, sentences.stages.of(section.isStripper()), byComponent)};
}

}  // namespace tower
