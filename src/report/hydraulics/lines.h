// What the reports on packing and trays have in common: their kinds of line, the title, the opening of a section's
// block, the columns of a profile, and the warning about a section that is near its limit.
#pragma once

#include <deque>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "block/sized_section.h"
#include "report/page.h"

namespace tower::hydraulics {

/// The name of a code, from 1; blank for one that the table lacks.
std::string_view nameOf(std::span<const std::string_view> table, Int code);

// The values of all these stand in one column.
void valueLine(std::string_view label, Int type, Real value);
void lengthLine(std::string_view label, Real value);
void ratioLine(std::string_view label, Real value);
void countLine(std::string_view label, Int count);
void nameLine(std::string_view label, std::string_view name, std::size_t width);

/// Underlined, in a field of that width.
void subHeading(std::string_view text, std::size_t width);
void resultsHeading(std::string_view text, std::size_t indent);

/// One of the reports: its title, and a block for each section of the main column, then of the strippers.
struct SectionReport {
    const SectionList* lists;
    std::string_view title;
    bool packing;  // its title and the names of its columns stand a little apart from those of the trays
    /// The room that the title asks for when it opens this list, and that a later section's block asks for.
    std::function<Int(const SectionList&)> titleLines;
    std::function<Int(const SizedSection&)> sectionLines;
    /// All that follows banner, column and stages.
    std::function<void(const SizedSection&)> body;
    /// What has to be settled before the first line of a section's block.
    std::function<void(const SizedSection&)> prepare = {};
};
void writeReport(const BlockInput& tower, const SectionReport& report);

/// The columns of a section's profile in report units, for the host's printers: element k belongs to stage k.
class ProfileColumns {
  public:
    ProfileColumns(const SizedSection& section, std::size_t labels);

    /// The label of its unit goes to that slot, counted from 1. The column lives as long as this object.
    const Real* add(Int type, std::size_t slot, const std::function<Real(Int stage)>& value);
    const Real* add(Int type, std::size_t slot, RealList result);
    const Int* labels() const { return labels_.data(); }
    /// Of the tower.
    Int allStages() const { return section_.block().sections().total(); }

  private:
    const SizedSection& section_;
    std::deque<std::vector<Real>> columns_;
    std::vector<Int> labels_;
};

/// Above this share of its limit a section is worth a warning.
constexpr Real warningShare = 0.8;
/// The 8 characters of the block's id, for the warnings.
std::string blockId(const ColumnBlock& tower);

}  // namespace tower::hydraulics
