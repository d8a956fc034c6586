/*
 * Files each efficiency under an input sentence chosen by kind, by single stage or range, and by
 * main column or stripper. An entry counter is raised for each value, and the new number fixes the
 * place in the sentence's lists. Values for one component at one main-column stage go to profiles
 * by stage instead. The counters must start at 0 and the lists must already exist.
 */
#include "devhost/vectors/describe_efficiencies.h"

#include <algorithm>

#include "block/efficiency_sentences.h"
#include "devhost/host/host.h"

namespace devhost {

using namespace tower;

namespace {

// The values index the rows of `sentences`, so both must keep the same order.
enum Of { AllComponents, OneComponent, Heat };

// For each kind of efficiency: the sentences for single stages and for ranges.
constexpr EfficiencySentences sentences[][2] = {{stageEfficiencies, rangeEfficiencies},
                                                {componentStageEfficiencies, componentRangeEfficiencies},
                                                {thermalStageEfficiencies, thermalRangeEfficiencies}};

// Reuses the component's profile or opens the next one: a failed search ends at `profiles` + 1,
// which then becomes the new count. With 10 stages, stage 3 of the second profile is word 13.
void addToProfile(const BlockInput& block, Int component, const EfficiencyRange& given) {
    Int& profiles = block.integer(ComponentEfficiencyEntries);
    Int profile = 1;
    while (profile <= profiles && block.ints(ComponentEfficiencyComponent)[profile] != component) ++profile;
    profiles = std::max(profiles, profile);
    block.ints(ComponentEfficiencyComponent)[profile] = component;
    block.reals(ComponentEfficiency)[(profile - 1) * block.integer(Stages) + given.from] = given.value;
}

void add(const TowerInput& t, const BlockInput& block, Of what, const EfficiencyRange& given) {
    const bool stripper = given.stripper != 0, range = given.to != 0;
    const Int component = what == OneComponent ? componentNumber(given.component) : 1;
    if (what == OneComponent && !stripper && !range) return addToProfile(block, component, given);

    const EfficiencySentence& sentence = sentences[what][range].of(stripper);
    const Int entry = ++block.integer(sentence.entries);
    const Int components = what == OneComponent ? std::ssize(t.components) : 1;
    // Components vary faster than entries, and strippers faster than both. With 3 components,
    // component 2 of entry 2 gives row 4: word 5 for the main column, or word 9 for stripper 1 of
    // 2.
    const Int row = component - 1 + components * (entry - 1);
    const Int at = stripper ? given.stripper + std::ssize(t.strippers) * row : 1 + row;
    block.reals(sentence.values)[at] = given.value;
    block.ints(sentence.from)[range ? at : entry] = given.from;
    if (range) block.ints(sentence.to)[at] = given.to;
    if (range && what != OneComponent) block.ints(sentence.ids)[entry] = entry;
    if (range && what == Heat) block.ints(sentence.types)[at] = static_cast<Int>(t.thermalPhase);
}

}  // namespace

void describeEfficiencies(const TowerInput& t, const BlockInput& block) {
    block.integer(EfficiencyKind) = t.murphree ? 1 : 0;
    block.integer(ComponentEfficiencyStages) = t.stages;
    for (const EfficiencyRange& given : t.efficiencies)
        add(t, block, given.component.empty() ? AllComponents : OneComponent, given);
    if (!t.thermalEfficiencies.empty()) block.integer(ThermalEfficiencyType) = static_cast<Int>(t.thermalPhase);
    for (const EfficiencyRange& given : t.thermalEfficiencies) add(t, block, Heat, given);
}

}  // namespace devhost
