// The column specifications, and the codes of the pairs that determine a column section.
#pragma once

#include <array>
#include <string_view>

#include "host/types.h"

namespace tower {

/// The quantities that can be specified for a section; the numbers index `columnSpecNames`. The pairs below use
/// only the reflux ratio R, the reflux L1, the distillate D, the bottoms B, and Q1 and QNT, the duties of the top
/// and the bottom stage.
enum class ColumnSpec : Int { RDV = 1, R, BR, L1, VNT, D, B, Q1, QNT, T1 };

constexpr std::array<std::string_view, 11> columnSpecNames = {"",  "RDV", "R",  "BR",  "L1", "VNT",
                                                              "D", "B",   "Q1", "QNT", "T1"};

struct ColumnSpecPair {
    Int code;
    ColumnSpec first, second;
};

/// The pairs that determine a section, with the column solver's codes.
constexpr std::array<ColumnSpecPair, 9> columnSpecPairs = {{
    {1, ColumnSpec::R, ColumnSpec::B},
    {2, ColumnSpec::B, ColumnSpec::Q1},
    {3, ColumnSpec::L1, ColumnSpec::B},
    {4, ColumnSpec::B, ColumnSpec::QNT},
    {8, ColumnSpec::Q1, ColumnSpec::QNT},
    {11, ColumnSpec::R, ColumnSpec::D},
    {12, ColumnSpec::D, ColumnSpec::Q1},
    {13, ColumnSpec::L1, ColumnSpec::D},
    {14, ColumnSpec::D, ColumnSpec::QNT},
}};

/// Whether a specification is one of a section's pair; false for a code without a pair.
constexpr bool specifies(Int code, ColumnSpec spec) {
    for (const auto& pair : columnSpecPairs)
        if (pair.code == code) return pair.first == spec || pair.second == spec;
    return false;
}

}  // namespace tower
