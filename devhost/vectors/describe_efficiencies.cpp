#include "devhost/vectors/describe_efficiencies.h"

#include <algorithm>

#include "block/words/efficiencies.h"
#include "devhost/host/host.h"

namespace devhost {

using namespace tower;

namespace {

/// A table by stripper, component and entry. Single stages have one list of stages and no `to`.
struct Sentence {
    IntWord entries;
    IntList from, to;
    RealList values;
    IntList ids = {}, thermalTypes = {};
};

enum Of { AllComponents, OneComponent, Heat };

// By stripper or not, then by single stage or range.
constexpr Sentence sentences[][2][2] = {
    {{{StageEfficiencyEntries, StageEfficiencyStage, {}, StageEfficiency},
      {SectionEfficiencyEntries, SectionEfficiencyFrom, SectionEfficiencyTo, SectionEfficiency,
       SectionEfficiencyId}},
     {{StripperStageEfficiencyEntries, StripperStageEfficiencyStage, {}, StripperStageEfficiency},
      {StripperSectionEfficiencyEntries, StripperSectionEfficiencyFrom, StripperSectionEfficiencyTo,
       StripperSectionEfficiency, StripperSectionEfficiencyId}}},
    {{{},  // a profile for each component
      {SectionComponentEfficiencyEntries, SectionComponentEfficiencyFrom, SectionComponentEfficiencyTo,
       SectionComponentEfficiency}},
     {{StripperComponentEfficiencyEntries, StripperComponentEfficiencyStage, {}, StripperComponentEfficiency},
      {StripperSectionComponentEfficiencyEntries, StripperSectionComponentEfficiencyFrom,
       StripperSectionComponentEfficiencyTo, StripperSectionComponentEfficiency}}},
    {{{ThermalStageEntries, ThermalStage, {}, ThermalStageEfficiency},
      {ThermalSectionEntries, ThermalSectionFrom, ThermalSectionTo, ThermalSectionEfficiency, ThermalSectionId,
       ThermalSectionType}},
     {{StripperThermalStageEntries, StripperThermalStage, {}, StripperThermalStageEfficiency},
      {StripperThermalSectionEntries, StripperThermalSectionFrom, StripperThermalSectionTo,
       StripperThermalSectionEfficiency, StripperThermalSectionId, StripperThermalSectionType}}},
};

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

    const Sentence& sentence = sentences[what][stripper][range];
    const Int entry = ++block.integer(sentence.entries);
    const Int components = what == OneComponent ? std::ssize(t.components) : 1;
    const Int row = component - 1 + components * (entry - 1);
    const Int at = stripper ? given.stripper + std::ssize(t.strippers) * row : 1 + row;
    block.reals(sentence.values)[at] = given.value;
    block.ints(sentence.from)[range ? at : entry] = given.from;
    if (range) block.ints(sentence.to)[at] = given.to;
    if (range && what != OneComponent) block.ints(sentence.ids)[entry] = entry;
    if (range && what == Heat) block.ints(sentence.thermalTypes)[at] = static_cast<Int>(t.thermalPhase);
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
