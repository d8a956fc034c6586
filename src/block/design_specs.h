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
    SpecInModel model;
    Basis basis = Basis::None;
    SpecComparison comparison = SpecComparison::None;
};

constexpr std::array<DesignSpecType, 43> designSpecTypes = {{
    {"MOLE-FRAC", SpecKind::Fraction, {"MOLE_FRAC", SpecGroup::Fraction, 85}, Basis::Mole},
    {"MASS-FRAC", SpecKind::Fraction, {"MASS_FRAC", SpecGroup::Fraction, 85}, Basis::Mass},
    {"STDVVOL-FRAC", SpecKind::Fraction, {"STDVOL_FRAC", SpecGroup::Fraction, 85}, Basis::Volume},
    {"DUTY", SpecKind::DutyOrFlow, {"DUTY", SpecGroup::Duty, 13}},
    {"DUTY-RATIO", SpecKind::Ratio, {"DUTY_RATIO", SpecGroup::DutyRatio, 44}},
    {"PROP", SpecKind::Property, {"PROP", SpecGroup::Property, 44}},
    {"PROP-DIFF",
     SpecKind::Property,
     {"PROP_DIFF", SpecGroup::PropertyPair, 44},
     Basis::None,
     SpecComparison::Difference},
    {"PROP-RATIO",
     SpecKind::Property,
     {"PROP_RATIO", SpecGroup::PropertyPair, 44},
     Basis::None,
     SpecComparison::Ratio},
    {"MOLE-RECOV", SpecKind::Recovery, {"MOLE_RECOV", SpecGroup::Recovery, 44}, Basis::Mole},
    {"MASS-RECOV", SpecKind::Recovery, {"MASS_RECOV", SpecGroup::Recovery, 44}, Basis::Mass},
    {"STDVOL-RECOV", SpecKind::Recovery, {"STDVOL_RECOV", SpecGroup::Recovery, 44}, Basis::Volume},
    {"MOLE-FLOW", SpecKind::DutyOrFlow, {"MOLE_FLOW", SpecGroup::Flow, 11}, Basis::Mole},
    {"MASS-FLOW", SpecKind::DutyOrFlow, {"MASS_FLOW", SpecGroup::Flow, 10}, Basis::Mass},
    {"STDVOL-FLOW", SpecKind::DutyOrFlow, {"STDVOL_FLOW", SpecGroup::Flow, 12}, Basis::Volume},
    {"MOLE-RATIO", SpecKind::Ratio, {"MOLE_RATIO", SpecGroup::Ratio, 44}, Basis::Mole},
    {"MASS-RATIO", SpecKind::Ratio, {"MASS_RATIO", SpecGroup::Ratio, 44}, Basis::Mass},
    {"STDVOL-RATIO", SpecKind::Ratio, {"STDVOL_RATIO", SpecGroup::Ratio, 44}, Basis::Volume},
    {"TEMP", SpecKind::Temperature, {"TEMP", SpecGroup::Temperature, 22}},
    {"MOLE-OVFL", SpecKind::Overflash, {"MOLE_OVFL", SpecGroup::Overflash, 44}, Basis::Mole},
    {"MASS-OVFL", SpecKind::Overflash, {"MASS_OVFL", SpecGroup::Overflash, 44}, Basis::Mass},
    {"STDVOL-OVFL", SpecKind::Overflash, {"STDVOL_OVFL", SpecGroup::Overflash, 44}, Basis::Volume},
    {"TBPT", SpecKind::Assay, {"TBPT", SpecGroup::OilProperty, 22, "TBPT"}},
    {"D86T", SpecKind::Assay, {"D86T", SpecGroup::OilProperty, 22, "D86T"}},
    {"D1160T", SpecKind::Assay, {"D1160T", SpecGroup::OilProperty, 22, "D1160T"}},
    {"VACLVT", SpecKind::Assay, {"VACT", SpecGroup::OilProperty, 22, "VACT"}},
    {"D2887T", SpecKind::Assay, {"D2887T", SpecGroup::OilProperty, 22, "D2887T"}},
    {"TBPWT", SpecKind::Assay, {"TBPWT", SpecGroup::OilProperty, 22, "TBPTWT"}},
    {"D86WT", SpecKind::Assay, {"D86WT", SpecGroup::OilProperty, 22, "D86TWT"}},
    {"D1160WT", SpecKind::Assay, {"D1160WT", SpecGroup::OilProperty, 22, "D1160TWT"}},
    {"VACWT", SpecKind::Assay, {"VACWT", SpecGroup::OilProperty, 22, "VACTWT"}},
    {"FLASH POINT", SpecKind::Assay, {"FLPT_API", SpecGroup::OilProperty, 22, "FLPT-API"}},
    {"POUR POINT", SpecKind::Assay, {"PRPT_API", SpecGroup::OilProperty, 22, "PRPT-API"}},
    {"WAT", SpecKind::Assay, {"WAT", SpecGroup::OilProperty, 44, "WAT"}},
    {"REFINDEX", SpecKind::Assay, {"REFINDEX", SpecGroup::OilProperty, 44, "REFINDEX"}},
    {"REIDVP", SpecKind::Assay, {"REIDVP", SpecGroup::OilProperty, 20, "REIDVP"}},
    {"SGSTD", SpecKind::Assay, {"SG", SpecGroup::Gravity, 44}},
    {"APISTD", SpecKind::Assay, {"API", SpecGroup::Gravity, 44}},
    {"RHOLSTD", SpecKind::Assay, {"RHOLSTD", SpecGroup::OilProperty, 38, "RHOLSTD"}},
    {"TBP-GAP", SpecKind::Gap, {"TBP_GAP", SpecGroup::Gap, 31, "TBPT"}},
    {"D86-GAP", SpecKind::Gap, {"D86_GAP", SpecGroup::Gap, 31, "D86T"}},
    {"TBPW-GAP", SpecKind::Gap, {"TBPW_GAP", SpecGroup::Gap, 31, "TBPTWT"}},
    {"D86W-GAP", SpecKind::Gap, {"D86W_GAP", SpecGroup::Gap, 31, "D86TWT"}},
    {"RVP-ASTM", SpecKind::Assay, {"RVP_ASTM", SpecGroup::OilProperty, 20, "RVP-ASTM"}},
}};

/// Codes outside the table are handled as fractions.
constexpr DesignSpecType designSpecType(Int code) {
    if (code < 1 || code > static_cast<Int>(designSpecTypes.size()))
        return {"", SpecKind::Fraction, {"", SpecGroup::Fraction, 0}};
    return designSpecTypes[static_cast<std::size_t>(code) - 1];
}

/// A temperature of a distillation curve ("TBPT" to "VACWT"), which needs the percentage that has boiled off
/// there.
constexpr bool onDistillationCurve(Int code) {
    return code >= 22 && code <= 30;
}

}  // namespace tower
