#include "eo/config/efficiencies.h"

#include <algorithm>
#include <utility>

#include "block/words/efficiencies.h"

namespace tower {
namespace {

constexpr IntList noList{};
constexpr IntWord one{};

/// One way to give efficiencies. Its values form a table by stripper, host component and entry.
struct Sentence {
    IntWord entries;
    IntList from, to;  // without `to`: single stages, which all strippers and components share
    RealList values;
    IntWord strippers = one, components = one;
    IntList thermalKinds = noList;
};
struct Sentences {
    Sentence stages, ranges;
};

// In the order of EfficiencyOf. The main column's values by component for single stages have a form of their own.
constexpr Sentences ofMainColumn[] = {
    {{StageEfficiencyEntries, StageEfficiencyStage, noList, StageEfficiency},
     {SectionEfficiencyEntries, SectionEfficiencyFrom, SectionEfficiencyTo, SectionEfficiency}},
    {{},
     {SectionComponentEfficiencyEntries, SectionComponentEfficiencyFrom, SectionComponentEfficiencyTo,
      SectionComponentEfficiency, one, SectionComponentEfficiencyComponents}},
    {{ThermalStageEntries, ThermalStage, noList, ThermalStageEfficiency},
     {ThermalSectionEntries, ThermalSectionFrom, ThermalSectionTo, ThermalSectionEfficiency, one, one,
      ThermalSectionType}},
};
constexpr Sentences ofStrippers[] = {
    {{StripperStageEfficiencyEntries, StripperStageEfficiencyStage, noList, StripperStageEfficiency,
      StripperStageEfficiencyWidth},
     {StripperSectionEfficiencyEntries, StripperSectionEfficiencyFrom, StripperSectionEfficiencyTo,
      StripperSectionEfficiency, StripperSectionEfficiencyWidth}},
    {{StripperComponentEfficiencyEntries, StripperComponentEfficiencyStage, noList, StripperComponentEfficiency,
      StripperComponentEfficiencyWidth, StripperComponentEfficiencyComponents},
     {StripperSectionComponentEfficiencyEntries, StripperSectionComponentEfficiencyFrom,
      StripperSectionComponentEfficiencyTo, StripperSectionComponentEfficiency,
      StripperSectionComponentEfficiencyWidth, StripperSectionComponentEfficiencyComponents}},
    {{StripperThermalStageEntries, StripperThermalStage, noList, StripperThermalStageEfficiency,
      StripperThermalStageWidth},
     {StripperThermalSectionEntries, StripperThermalSectionFrom, StripperThermalSectionTo,
      StripperThermalSectionEfficiency, StripperThermalSectionWidth, one, StripperThermalSectionType}},
};

/// What a sentence says of one component (0: of all), in the input's order. The main column's own entries all
/// count; in a table that strippers or components share, only those that are given.
std::vector<EfficiencyEntry> read(const ColumnSection& section, const Sentence& sentence, Int component) {
    const BlockInput& tower = section.input();
    const auto size = [&](IntWord word) { return word == one ? 1 : tower.integer(word); };
    const bool shared = section.isStripper() || component > 0;
    const Int hostComponent = component > 0 ? section.componentList()[component] : 1;
    const auto within = [&](Int stage) { return std::clamp<Int>(stage, 1, section.stages()); };

    std::vector<EfficiencyEntry> entries;
    for (Int j = 1; j <= tower.count(sentence.entries); ++j) {
        const Int at = std::max<Int>(section.number(), 1) +
                       size(sentence.strippers) * (hostComponent - 1 + size(sentence.components) * (j - 1));
        const Real value = tower.reals(sentence.values)[at];
        if (shared && !given(value)) continue;
        if (sentence.to == noList) {
            const Int stage = tower.ints(sentence.from)[j];
            if (!shared || stage == within(stage)) entries.push_back({value, stage, stage, component, 0, j});
            continue;
        }
        const Int thermalCode =
            sentence.thermalKinds == noList ? 0 : thermalCodeOf(tower.ints(sentence.thermalKinds)[at]);
        entries.push_back({value, within(tower.ints(sentence.from)[at]), within(tower.ints(sentence.to)[at]),
                           component, thermalCode, j});
    }
    return entries;
}

/// A row of values over all stages for each component that is named.
std::vector<EfficiencyEntry> componentProfiles(const ColumnSection& column) {
    const BlockInput& tower = column.input();
    std::vector<EfficiencyEntry> entries;
    for (Int i = 1; i <= tower.count(ComponentEfficiencyEntries); ++i) {
        Int c = column.components();
        while (c > 0 && column.componentList()[c] != tower.ints(ComponentEfficiencyComponent)[i]) --c;
        if (c == 0) continue;
        for (Int stage = 1; stage <= std::min(tower.count(ComponentEfficiencyStages), column.stages()); ++stage)
            if (const Real value = tower.reals(ComponentEfficiency)[(i - 1) * column.stages() + stage];
                given(value))
                entries.push_back({value, stage, stage, c, 0, i});
    }
    return entries;
}

/// Component by component, and numbered from the top down: a stage between two entries reads neighbouring
/// variables. Only the main column's ranges for all components keep the order of the input.
std::vector<EfficiencyEntry> entriesOf(const ColumnSection& section, const Sentence& sentence, bool byComponent) {
    std::vector<EfficiencyEntry> entries;
    for (Int c = byComponent ? 1 : 0; c <= (byComponent ? section.components() : 0); ++c) {
        auto found = read(section, sentence, c);
        if (sentence.to == noList || section.isStripper() || byComponent)
            std::ranges::stable_sort(found, {}, &EfficiencyEntry::first);
        entries.insert(entries.end(), found.begin(), found.end());
    }
    return entries;
}

}  // namespace

EfficiencyEntries efficiencyEntries(const ColumnSection& section, EfficiencyOf kind) {
    const Sentences& sentences = (section.isStripper() ? ofStrippers : ofMainColumn)[static_cast<int>(kind)];
    const bool byComponent = kind == EfficiencyOf::Component;
    if (auto ranges = entriesOf(section, sentences.ranges, byComponent); !ranges.empty())
        return {true, std::move(ranges)};
    if (byComponent && !section.isStripper()) return {false, componentProfiles(section)};
    return {false, entriesOf(section, sentences.stages, byComponent)};
}

}  // namespace tower
