// The common parts of the reports on packing and trays: kinds of lines, the title, the start of a section's block,
// the columns of a profile, and the limit for warnings.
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

/// Returns the name of a code, counted from 1; blank for a code outside the table.
std::string_view nameOf(std::span<const std::string_view> table, Int code);

// All these functions print their values in the same column.
void valueLine(std::string_view label, Int type, Real value);
void lengthLine(std::string_view label, Real value);
void ratioLine(std::string_view label, Real value);
void countLine(std::string_view label, Int count);
void nameLine(std::string_view label, std::string_view name, std::size_t width);

/// Prints an underlined heading in a field of this width.
void subHeading(std::string_view text, std::size_t width);
void resultsHeading(std::string_view text, std::size_t indent);

/// One of the reports: a title, and a block for each sized or rated section, first in the main column, then in the
/// strippers.
struct SectionReport {
    const SectionList* lists;
    std::string_view title;
    bool packing;  // titles and column names of packing reports are indented slightly differently
    /// The lines to reserve for the title if it precedes this list, and for the block of each later section.
    std::function<Int(const SectionList&)> titleLines;
    std::function<Int(const SizedSection&)> sectionLines;
    /// Prints a section's block after banner, column name and stages.
    std::function<void(const SizedSection&)> body;
    /// Called before the first line of a section's block.
    std::function<void(const SizedSection&)> prepare = {};
};
void writeReport(const BlockInput& tower, const SectionReport& report);

/// The columns of a section's profile in report units, for the host's printers: element k belongs to stage k.
class ProfileColumns {
  public:
    ProfileColumns(const SizedSection& section, std::size_t labels);

    /// Adds a column and stores its units label in `slot`, counted from 1. The column exists as long as this
    /// object.
    const Real* add(Int type, std::size_t slot, const std::function<Real(Int stage)>& value);
    const Real* add(Int type, std::size_t slot, RealList result);
    const Int* labels() const { return labels_.data(); }
    /// Returns the number of stages in the tower.
    Int allStages() const { return section_.block().sections().total(); }

  private:
    const SizedSection& section_;
    std::deque<std::vector<Real>> columns_;
    std::vector<Int> labels_;
};

/// A section above this fraction of its limit gets a warning.
constexpr Real warningShare = 0.8;
/// Returns the name of the section's column for the warnings: the block's id, or the id or number of the stripper.
std::string columnName(const ColumnBlock& tower, const SizedSection& section);

}  // namespace tower::hydraulics
