// The values of a profile entry's property sets on the reported stages. The host evaluates, names and converts
// them; this class stores and prints them, and passes them to the summary.
//
// A property has either one value for the whole stage, or consecutive values for several components, which are the
// qualifiers of its set.
#pragma once

#include <string>
#include <vector>

#include "report/profiles/tower_profiles.h"
#include "report/reported_stages.h"

namespace tower {

class PropertyTable {
  public:
    PropertyTable(const Results& results, const ReportedStages& stages, const BlockInput::Numbers& sets);

    void plot(const ColumnBlock& tower, const ReportedStages& stages, Int entry) const;
    /// Prints all stages in one table, or only one stage.
    void print(Int componentBasis) const;
    void printStage(Int row, Int componentBasis) const;
    /// Writes the table to the summary.
    void record(const ColumnBlock& tower, const ReportedSection& section) const;

  private:
    /// The properties of one set that have a value for each component.
    struct ByComponent {
        std::vector<Int> components;  // by their numbers in the flowsheet
        std::vector<Int> starts;      // the first value of each property
    };

    /// The heading of a value has 12 words; these are the first words of its parts.
    enum Heading : Int {
        PropertyName = 1,
        PhaseName = 3,
        ComponentName = 5,
        BasisName = 7,
        Label = 9,
        LabelEnd = 11
    };
    static constexpr Int headingWords = 12;

    // Values count from 1; "value 0" is the stage's number.
    const Int* heading(Int value) const { return &headings_[value * headingWords]; }
    std::string headingText(Int value, Heading piece, Int words = 2) const;
    bool hasHeading(Int value, Heading piece) const { return headingText(value, piece, 1) != "    "; }
    /// The value is missing for numbers after the last one.
    Real at(Int row, Int value) const { return value <= count_ ? values_(row, value + 1) : missingReal(); }

    void sortValues();
    void printByComponent(const ByComponent& set, Int row) const;
    /// Writes a summary table for each value.
    void SUMPRF(const ColumnBlock& tower, Int section, const std::vector<Int>& codes) const;
    void recordProperty(Int value, Int code) const;
    void recordStage(Int row) const;
    void recordName(Int value, std::string& phase) const;

    BlockInput::Numbers sets_;
    Int rows_;
    Int count_ = 0;
    std::vector<Int> headings_;
    std::vector<Int> unitCodes_;  // for each heading the physical type, or 0, and the units index
    std::vector<Int> plotCodes_;
    Profile values_;  // in report units

    std::vector<Int> ofStage_;  // the values that belong to the stage as a whole
    std::vector<ByComponent> byComponent_;
};

}  // namespace tower
