// The ways in which an engineer gives efficiencies, and the words of the block that hold each. The sequential
// set-up, the equation-oriented model, report and summary all read them through this table, and the small host
// writes them so.
#pragma once

#include "block/words/efficiencies.h"

namespace tower {

/// Its values form a table by stripper, host component and entry, the stripper running fastest; so do the stages
/// and types of ranges. Single stages are one list, which all strippers and components share.
struct EfficiencySentence {
    IntWord entries = {};
    RealList values = {};
    IntList from = {};   // the stage, or the first of a range
    IntList to = {};     // of ranges only
    IntList ids = {};    // of ranges for all components
    IntList types = {};  // of thermal ranges, see ThermalCode
    // The table's dimensions, where it has them.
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

/// The main column's have a form of their own: ComponentEfficiency holds a profile for each component named.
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
