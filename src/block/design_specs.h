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

/// The forms that the equations of the equation-oriented model take.
enum class SpecGroup {
    Fraction,
    Duty,
    DutyRatio,
    Property,
    PropertyPair,
    Recovery,
    Flow,
    Ratio,
    Temperature,
    Overflash,
    OilProperty,
    Gravity,
    Gap
};

/// A type as the equation-oriented model knows it.
struct SpecInModel {
    std::string_view keyword;  // in the names of its variables
    SpecGroup group;
    Int physicalType;  // the host's code; a property set brings its own
    std::string_view hostProperty = "";

    /// Its variables, and as many equations: a comparison has one more for each side.
    constexpr Int slots() const { return group == SpecGroup::PropertyPair || group == SpecGroup::Gap ? 3 : 1; }
};

struct DesignSpecType {
    std::string_view keyword;
    SpecKind kind;
    Int reportType;  // the physical type that the report shows it in; a property set brings its own
    SpecInModel model;
    Basis basis = Basis::None;
    SpecComparison comparison = SpecComparison::None;
    std::string_view inSummary = keyword;  // what the results browser calls it
};

constexpr std::array<DesignSpecType, 43> designSpecTypes = {{
    {"MOLE-FRAC", SpecKind::Fraction, 0, {"MOLE_FRAC", SpecGroup::Fraction, 85}, Basis::Mole},
    {"MASS-FRAC", SpecKind::Fraction, 0, {"MASS_FRAC", SpecGroup::Fraction, 85}, Basis::Mass},
    {"STDVVOL-FRAC",
     SpecKind::Fraction,
     0,
     {"STDVOL_FRAC", SpecGroup::Fraction, 85},
     Basis::Volume,
     SpecComparison::None,
     "STDVOL-FRAC"},
    {"DUTY", SpecKind::DutyOrFlow, 13, {"DUTY", SpecGroup::Duty, 13}},
    {"DUTY-RATIO", SpecKind::Ratio, 0, {"DUTY_RATIO", SpecGroup::DutyRatio, 44}},
    {"PROP", SpecKind::Property, 0, {"PROP", SpecGroup::Property, 44}},
    {"PROP-DIFF",
     SpecKind::Property,
     0,
     {"PROP_DIFF", SpecGroup::PropertyPair, 44},
     Basis::None,
     SpecComparison::Difference},
    {"PROP-RATIO",
     SpecKind::Property,
     0,
     {"PROP_RATIO", SpecGroup::PropertyPair, 44},
     Basis::None,
     SpecComparison::Ratio},
    {"MOLE-RECOV", SpecKind::Recovery, 0, {"MOLE_RECOV", SpecGroup::Recovery, 44}, Basis::Mole},
    {"MASS-RECOV", SpecKind::Recovery, 0, {"MASS_RECOV", SpecGroup::Recovery, 44}, Basis::Mass},
    {"STDVOL-RECOV", SpecKind::Recovery, 0, {"STDVOL_RECOV", SpecGroup::Recovery, 44}, Basis::Volume},
    {"MOLE-FLOW", SpecKind::DutyOrFlow, 11, {"MOLE_FLOW", SpecGroup::Flow, 11}, Basis::Mole},
    {"MASS-FLOW", SpecKind::DutyOrFlow, 10, {"MASS_FLOW", SpecGroup::Flow, 10}, Basis::Mass},
    {"STDVOL-FLOW", SpecKind::DutyOrFlow, 12, {"STDVOL_FLOW", SpecGroup::Flow, 12}, Basis::Volume},
    {"MOLE-RATIO", SpecKind::Ratio, 0, {"MOLE_RATIO", SpecGroup::Ratio, 44}, Basis::Mole},
    {"MASS-RATIO", SpecKind::Ratio, 0, {"MASS_RATIO", SpecGroup::Ratio, 44}, Basis::Mass},
    {"STDVOL-RATIO", SpecKind::Ratio, 0, {"STDVOL_RATIO", SpecGroup::Ratio, 44}, Basis::Volume},
    {"TEMP", SpecKind::Temperature, 22, {"TEMP", SpecGroup::Temperature, 22}},
    {"MOLE-OVFL", SpecKind::Overflash, 0, {"MOLE_OVFL", SpecGroup::Overflash, 44}, Basis::Mole},
    {"MASS-OVFL", SpecKind::Overflash, 0, {"MASS_OVFL", SpecGroup::Overflash, 44}, Basis::Mass},
    {"STDVOL-OVFL", SpecKind::Overflash, 0, {"STDVOL_OVFL", SpecGroup::Overflash, 44}, Basis::Volume},
    {"TBPT", SpecKind::Assay, 22, {"TBPT", SpecGroup::OilProperty, 22, "TBPT"}},
    {"D86T", SpecKind::Assay, 22, {"D86T", SpecGroup::OilProperty, 22, "D86T"}},
    {"D1160T", SpecKind::Assay, 22, {"D1160T", SpecGroup::OilProperty, 22, "D1160T"}},
    {"VACLVT", SpecKind::Assay, 22, {"VACT", SpecGroup::OilProperty, 22, "VACT"}},
    {"D2887T", SpecKind::Assay, 22, {"D2887T", SpecGroup::OilProperty, 22, "D2887T"}},
    {"TBPWT", SpecKind::Assay, 22, {"TBPWT", SpecGroup::OilProperty, 22, "TBPTWT"}},
    {"D86WT", SpecKind::Assay, 22, {"D86WT", SpecGroup::OilProperty, 22, "D86TWT"}},
    {"D1160WT", SpecKind::Assay, 22, {"D1160WT", SpecGroup::OilProperty, 22, "D1160TWT"}},
    {"VACWT", SpecKind::Assay, 22, {"VACWT", SpecGroup::OilProperty, 22, "VACTWT"}},
    {"FLASH POINT", SpecKind::Assay, 22, {"FLPT_API", SpecGroup::OilProperty, 22, "FLPT-API"}},
    {"POUR POINT", SpecKind::Assay, 22, {"PRPT_API", SpecGroup::OilProperty, 22, "PRPT-API"}},
    {"WAT", SpecKind::Assay, 0, {"WAT", SpecGroup::OilProperty, 44, "WAT"}},
    {"REFINDEX", SpecKind::Assay, 0, {"REFINDEX", SpecGroup::OilProperty, 44, "REFINDEX"}},
    {"REIDVP", SpecKind::Assay, 20, {"REIDVP", SpecGroup::OilProperty, 20, "REIDVP"}},
    {"SGSTD", SpecKind::Assay, 0, {"SG", SpecGroup::Gravity, 44}},
    {"APISTD", SpecKind::Assay, 0, {"API", SpecGroup::Gravity, 44}},
    {"RHOLSTD", SpecKind::Assay, 38, {"RHOLSTD", SpecGroup::OilProperty, 38, "RHOLSTD"}},
    {"TBP-GAP", SpecKind::Gap, 31, {"TBP_GAP", SpecGroup::Gap, 31, "TBPT"}},
    {"D86-GAP", SpecKind::Gap, 31, {"D86_GAP", SpecGroup::Gap, 31, "D86T"}},
    {"TBPW-GAP", SpecKind::Gap, 31, {"TBPW_GAP", SpecGroup::Gap, 31, "TBPTWT"}},
    {"D86W-GAP", SpecKind::Gap, 31, {"D86W_GAP", SpecGroup::Gap, 31, "D86TWT"}},
    {"RVP-ASTM", SpecKind::Assay, 20, {"RVP_ASTM", SpecGroup::OilProperty, 20, "RVP-ASTM"}},
}};

/// Codes outside the table are handled as fractions.
constexpr DesignSpecType designSpecType(Int code) {
    if (code < 1 || code > static_cast<Int>(designSpecTypes.size()))
        return {"", SpecKind::Fraction, 0, {"", SpecGroup::Fraction, 0}};
    return designSpecTypes[static_cast<std::size_t>(code) - 1];
}

/// A temperature of a distillation curve ("TBPT" to "VACWT"), which needs the percentage that has boiled off
/// there.
constexpr bool onDistillationCurve(Int code) {
    return code >= 22 && code <= 30;
}

}  // namespace tower
