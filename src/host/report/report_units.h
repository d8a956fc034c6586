// Converts values to the engineer's units, and applies the report factor to flows and duties. The printed report
// and the summary records both use these functions, so their values are the same.
#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "host/physical_types.h"
#include "host/report/outw.h"
#include "host/text/records.h"

namespace tower {

/// Multiplies a flow or duty by the report factor. A missing value remains missing.
inline Real scaled(Real value) {
    return given(value) ? value * HDB_RPTGLB[ReportReal::ReportFactor] : value;
}

/// Whether the type is a flow or a duty.
constexpr bool isExtensive(Int type) {
    return type >= PhysicalType::MassFlow && type <= PhysicalType::Duty;
}

/// A text that the host writes; blank until then.
template <std::size_t length>
struct HostText {
    HostText() { words.fill(0x2020202020202020); }

    /// As a field for "2A4" (two words), "2A4,A2" (three), "5A4" and so on.
    Field field(std::size_t count) const { return Field::packed(std::span(words.data(), count)); }

    std::array<Int, length> words;
};
using UnitsLabel = HostText<unitsLabelWords>;
using ValueText = HostText<valueTextWords>;

/// The host's format for the text of a value.
struct NumberForm {
    Int width, precision;
};
constexpr NumberForm lineForm{10, 0};      // 20 characters, on a separate line
constexpr NumberForm columnForm{9, -5};    // up to 12, in a table
constexpr NumberForm profileForm{11, -5};  // 10, in a stage profile
/// Returns the format of a line with the host's default precision.
inline NumberForm hostsForm() {
    return {lineForm.width, HDB_INITV[InitialInt::Integer]};
}

struct Converted {
    Real value = 0;
    UnitsLabel label;
    ValueText text;

    /// The usual fields: "2A4" and "5A4".
    Field unit(std::size_t words = 2) const { return label.field(words); }
    Field shown(std::size_t words = 5) const { return text.field(words); }
};

/// Converts a value to report units; `type` is a PhysicalType. If the report factor applies, pass scaled(value).
Converted inReportUnits(Int type, Real value, NumberForm form = lineForm);
/// Converts a value of a property set, with the set's units record.
Converted inReportUnits(Int type, const Int* unitsRecord, Real value, NumberForm form = lineForm);
/// Converts `count` values; `from` and `to` may be the same.
UnitsLabel toReportUnits(Int type, Int count, const Real* from, Real* to);

/// Returns the texts of values that are in report units already, for "2A4,A2".
std::vector<ValueText> profileTexts(std::span<const Real> values);
ValueText columnText(Real value);

/// Returns a name followed by a number in the host's format: ("HYDS_", 2, 3 characters) is "HYDS_2  ".
std::string numberedName(std::string_view stem, Int number, Int characters);

}  // namespace tower
