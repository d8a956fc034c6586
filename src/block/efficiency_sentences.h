// The input sentences for efficiencies, and the block's words for each. The sequential set-up, the
// equation-oriented model, report and summary read the efficiencies through these tables, and devhost writes them
// the same way.
#pragma once

#include "block/words/efficiencies.h"

namespace tower {

/// The words of one sentence. Its values, and the stages and types of ranges, are tables by stripper, host
/// component and entry; the stripper index changes fastest. Single stages are one list for all strippers and
/// components.
struct EfficiencySentence {
    IntWord entries = {};
    RealList values = {};
    IntList from = {};   // the stage, or the first of a range
    IntList to = {};     // only for ranges
    IntList ids = {};    // for ranges with all components
    IntList types = {};  // for thermal ranges, see ThermalCode
    // The table's dimensions, if it has them.
    IntWord strippers = {}, components = {};

    constexpr bool ofRanges() const { return to != IntList{}; }
    constexpr bool ofStrippers() const { return strippers != IntWord{}; }
    constexpr bool byComponent() const { return components != IntWord{}; }
};

struct EfficiencySentences {
    EfficiencySentence column, strippers;
    constexpr const EfficiencySentence& of(bool stripper) const { return stripper ? strippers : column; }
};

inline constexpr EfficiencySentences stageEfficiencies = {
    {StageEfficiencyEntries, StageEfficiency, StageEfficiencyStage},
    {.entries = StripperStageEfficiencyEntries,
     .values = StripperStageEfficiency,
     .from = StripperStageEfficiencyStage,
     .strippers = StripperStageEfficiencyWidth}};

inline constexpr EfficiencySentences rangeEfficiencies = {
    {SectionEfficiencyEntries, SectionEfficiency, SectionEfficiencyFrom, SectionEfficiencyTo, SectionEfficiencyId},
    {.entries = StripperSectionEfficiencyEntries,
     .values = StripperSectionEfficiency,
     .from = StripperSectionEfficiencyFrom,
     .to = StripperSectionEfficiencyTo,
     .ids = StripperSectionEfficiencyId,
     .strippers = StripperSectionEfficiencyWidth}};

/// The main column has no such sentence: ComponentEfficiency has a profile for each listed component.
inline constexpr EfficiencySentences componentStageEfficiencies = {
    {},
    {.entries = StripperComponentEfficiencyEntries,
     .values = StripperComponentEfficiency,
     .from = StripperComponentEfficiencyStage,
     .strippers = StripperComponentEfficiencyWidth,
     .components = StripperComponentEfficiencyComponents}};

inline constexpr EfficiencySentences componentRangeEfficiencies = {
    {.entries = SectionComponentEfficiencyEntries,
     .values = SectionComponentEfficiency,
     .from = SectionComponentEfficiencyFrom,
     .to = SectionComponentEfficiencyTo,
     .components = SectionComponentEfficiencyComponents},
    {.entries = StripperSectionComponentEfficiencyEntries,
     .values = StripperSectionComponentEfficiency,
     .from = StripperSectionComponentEfficiencyFrom,
     .to = StripperSectionComponentEfficiencyTo,
     .strippers = StripperSectionComponentEfficiencyWidth,
     .components = StripperSectionComponentEfficiencyComponents}};

inline constexpr EfficiencySentences thermalStageEfficiencies = {
    {ThermalStageEntries, ThermalStageEfficiency, ThermalStage},
    {.entries = StripperThermalStageEntries,
     .values = StripperThermalStageEfficiency,
     .from = StripperThermalStage,
     .strippers = StripperThermalStageWidth}};

inline constexpr EfficiencySentences thermalRangeEfficiencies = {
    {ThermalSectionEntries, ThermalSectionEfficiency, ThermalSectionFrom, ThermalSectionTo, ThermalSectionId,
     ThermalSectionType},
    {StripperThermalSectionEntries, StripperThermalSectionEfficiency, StripperThermalSectionFrom,
     StripperThermalSectionTo, StripperThermalSectionId, StripperThermalSectionType, StripperThermalSectionWidth}};

}  // namespace tower
