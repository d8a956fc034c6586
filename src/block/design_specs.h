// The 43 types of design specifications: quantities that the column must meet, solved inside the column loop.
//
// The keywords are the input's and the report's own, misspellings included: stored input and readers know them so.
#pragma once

#include <array>
#include <string_view>

#include "host/types.h"

namespace tower {

/// How flows, fractions and ratios are counted. The codes are the column solver's. They turn into an Int by
/// themselves, so that they can be written into its arrays; the inner namespace keeps names like `Mass` out of the
/// outer one.
namespace codes {
enum Basis : Int { None = 0, Mass = 1, Mole = 2, Volume = 3 };
}
using codes::Basis;

enum class SpecKind { Fraction, DutyOrFlow, Ratio, Property, Recovery, Temperature, Overflash, Assay, Gap };

/// What a property specification does with two property sets; the codes are the column solver's.
enum class SpecComparison : Int { None = 0, Difference = 2, Ratio = 4 };

struct DesignSpecType {
    std::string_view keyword;
    SpecKind kind;
    Basis basis = Basis::None;
    SpecComparison comparison = SpecComparison::None;
};

constexpr std::array<DesignSpecType, 43> designSpecTypes = {{
    {"MOLE-FRAC", SpecKind::Fraction, Basis::Mole},
    {"MASS-FRAC", SpecKind::Fraction, Basis::Mass},
    {"STDVVOL-FRAC", SpecKind::Fraction, Basis::Volume},
    {"DUTY", SpecKind::DutyOrFlow},
    {"DUTY-RATIO", SpecKind::Ratio},
    {"PROP", SpecKind::Property},
    {"PROP-DIFF", SpecKind::Property, Basis::None, SpecComparison::Difference},
    {"PROP-RATIO", SpecKind::Property, Basis::None, SpecComparison::Ratio},
    {"MOLE-RECOV", SpecKind::Recovery, Basis::Mole},
    {"MASS-RECOV", SpecKind::Recovery, Basis::Mass},
    {"STDVOL-RECOV", SpecKind::Recovery, Basis::Volume},
    {"MOLE-FLOW", SpecKind::DutyOrFlow, Basis::Mole},
    {"MASS-FLOW", SpecKind::DutyOrFlow, Basis::Mass},
    {"STDVOL-FLOW", SpecKind::DutyOrFlow, Basis::Volume},
    {"MOLE-RATIO", SpecKind::Ratio, Basis::Mole},
    {"MASS-RATIO", SpecKind::Ratio, Basis::Mass},
    {"STDVOL-RATIO", SpecKind::Ratio, Basis::Volume},
    {"TEMP", SpecKind::Temperature},
    {"MOLE-OVFL", SpecKind::Overflash, Basis::Mole},
    {"MASS-OVFL", SpecKind::Overflash, Basis::Mass},
    {"STDVOL-OVFL", SpecKind::Overflash, Basis::Volume},
    {"TBPT", SpecKind::Assay},
    {"D86T", SpecKind::Assay},
    {"D1160T", SpecKind::Assay},
    {"VACLVT", SpecKind::Assay},
    {"D2887T", SpecKind::Assay},
    {"TBPWT", SpecKind::Assay},
    {"D86WT", SpecKind::Assay},
    {"D1160WT", SpecKind::Assay},
    {"VACWT", SpecKind::Assay},
    {"FLASH POINT", SpecKind::Assay},
    {"POUR POINT", SpecKind::Assay},
    {"WAT", SpecKind::Assay},
    {"REFINDEX", SpecKind::Assay},
    {"REIDVP", SpecKind::Assay},
    {"SGSTD", SpecKind::Assay},
    {"APISTD", SpecKind::Assay},
    {"RHOLSTD", SpecKind::Assay},
    {"TBP-GAP", SpecKind::Gap},
    {"D86-GAP", SpecKind::Gap},
    {"TBPW-GAP", SpecKind::Gap},
    {"D86W-GAP", SpecKind::Gap},
    {"RVP-ASTM", SpecKind::Assay},
}};

/// Codes outside the table are handled as fractions.
constexpr DesignSpecType designSpecType(Int code) {
    if (code < 1 || code > static_cast<Int>(designSpecTypes.size())) return {"", SpecKind::Fraction};
    return designSpecTypes[static_cast<std::size_t>(code) - 1];
}

/// A temperature of a distillation curve ("TBPT" to "VACWT"), which needs the percentage that has boiled off
/// there.
constexpr bool onDistillationCurve(Int code) {
    return code >= 22 && code <= 30;
}

}  // namespace tower
