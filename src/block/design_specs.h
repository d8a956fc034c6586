// The 43 types of design specifications: required values, which the column solver meets together with the column.
//
// The keywords of the input and the report are fixed, including misspellings: stored input and readers rely on
// them.
#pragma once

#include <array>
#include <string_view>

#include "host/physical_types.h"
#include "host/types.h"

namespace tower {

/// The basis of flows, fractions and ratios, with the column solver's codes. The codes convert to Int, so that
/// they can be written into its arrays; the inner namespace keeps names like `Mass` out of the outer one.
namespace codes {
enum Basis : Int { None = 0, Mass = 1, Mole = 2, Volume = 3 };
}
using codes::Basis;

/// Returns the one of three values that belongs to the basis.
template <class T>
constexpr T onBasis(Int basis, T mole, T mass, T volume) {
    return basis == Basis::Mole ? mole : basis == Basis::Mass ? mass : volume;
}

enum class SpecKind {
    Fraction,
    DutyOrFlow,
    Ratio,
    Property,
    Recovery,
    Temperature,
    Overflash,
    CurvePoint,  // a temperature of a distillation curve: needs the percentage that has boiled off there
    Assay,       // any other property of an oil
    Gap
};

/// How a property specification compares two property sets, with the column solver's codes.
enum class SpecComparison : Int { None = 0, Difference = 2, Ratio = 4 };

/// The base of a ratio, with the column solver's codes.
enum class BaseKind : Int { Stage = 1, Products = 2, Feeds = 3 };

/// The forms of the specifications' equations in the equation-oriented model.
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

/// A type of specification in the equation-oriented model.
struct SpecInModel {
    std::string_view keyword;  // in the names of its variables
    SpecGroup group;
    Int physicalType;  // property specifications use the types of their property sets
    std::string_view hostProperty = "";

    /// The number of variables, and of equations: a comparison has an additional one for each side.
    constexpr Int slots() const { return group == SpecGroup::PropertyPair || group == SpecGroup::Gap ? 3 : 1; }
};

struct DesignSpecType {
    std::string_view keyword;
    SpecKind kind;
    Int reportType;  // the physical type in the report; PROP and PROP-DIFF use the type of their property set
    SpecInModel model;
    Basis basis = Basis::None;
    SpecComparison comparison = SpecComparison::None;
    std::string_view inSummary = keyword;  // the name in the results browser
};

// clang-format off
constexpr std::array<DesignSpecType, 43> designSpecTypes = {{
    {"MOLE-FRAC", SpecKind::Fraction, PhysicalType::None,
     {"MOLE_FRAC", SpecGroup::Fraction, PhysicalType::ComponentFraction}, Basis::Mole},
    {"MASS-FRAC", SpecKind::Fraction, PhysicalType::None,
     {"MASS_FRAC", SpecGroup::Fraction, PhysicalType::ComponentFraction}, Basis::Mass},
    {"STDVVOL-FRAC", SpecKind::Fraction, PhysicalType::None,
     {"STDVOL_FRAC", SpecGroup::Fraction, PhysicalType::ComponentFraction},
     Basis::Volume, SpecComparison::None, "STDVOL-FRAC"},
    {"DUTY", SpecKind::DutyOrFlow, PhysicalType::Duty, {"DUTY", SpecGroup::Duty, PhysicalType::Duty}},
    {"DUTY-RATIO", SpecKind::Ratio, PhysicalType::None,
     {"DUTY_RATIO", SpecGroup::DutyRatio, PhysicalType::Dimensionless}},
    {"PROP", SpecKind::Property, PhysicalType::None, {"PROP", SpecGroup::Property, PhysicalType::Dimensionless}},
    {"PROP-DIFF", SpecKind::Property, PhysicalType::None,
     {"PROP_DIFF", SpecGroup::PropertyPair, PhysicalType::Dimensionless},
     Basis::None, SpecComparison::Difference},
    {"PROP-RATIO", SpecKind::Property, PhysicalType::None,
     {"PROP_RATIO", SpecGroup::PropertyPair, PhysicalType::Dimensionless}, Basis::None, SpecComparison::Ratio},
    {"MOLE-RECOV", SpecKind::Recovery, PhysicalType::None,
     {"MOLE_RECOV", SpecGroup::Recovery, PhysicalType::Dimensionless}, Basis::Mole},
    {"MASS-RECOV", SpecKind::Recovery, PhysicalType::None,
     {"MASS_RECOV", SpecGroup::Recovery, PhysicalType::Dimensionless}, Basis::Mass},
    {"STDVOL-RECOV", SpecKind::Recovery, PhysicalType::None,
     {"STDVOL_RECOV", SpecGroup::Recovery, PhysicalType::Dimensionless}, Basis::Volume},
    {"MOLE-FLOW", SpecKind::DutyOrFlow, PhysicalType::MoleFlow,
     {"MOLE_FLOW", SpecGroup::Flow, PhysicalType::MoleFlow}, Basis::Mole},
    {"MASS-FLOW", SpecKind::DutyOrFlow, PhysicalType::MassFlow,
     {"MASS_FLOW", SpecGroup::Flow, PhysicalType::MassFlow}, Basis::Mass},
    {"STDVOL-FLOW", SpecKind::DutyOrFlow, PhysicalType::VolumeFlow,
     {"STDVOL_FLOW", SpecGroup::Flow, PhysicalType::VolumeFlow}, Basis::Volume},
    {"MOLE-RATIO", SpecKind::Ratio, PhysicalType::None,
     {"MOLE_RATIO", SpecGroup::Ratio, PhysicalType::Dimensionless}, Basis::Mole},
    {"MASS-RATIO", SpecKind::Ratio, PhysicalType::None,
     {"MASS_RATIO", SpecGroup::Ratio, PhysicalType::Dimensionless}, Basis::Mass},
    {"STDVOL-RATIO", SpecKind::Ratio, PhysicalType::None,
     {"STDVOL_RATIO", SpecGroup::Ratio, PhysicalType::Dimensionless}, Basis::Volume},
    {"TEMP", SpecKind::Temperature, PhysicalType::Temperature,
     {"TEMP", SpecGroup::Temperature, PhysicalType::Temperature}},
    {"MOLE-OVFL", SpecKind::Overflash, PhysicalType::None,
     {"MOLE_OVFL", SpecGroup::Overflash, PhysicalType::Dimensionless}, Basis::Mole},
    {"MASS-OVFL", SpecKind::Overflash, PhysicalType::None,
     {"MASS_OVFL", SpecGroup::Overflash, PhysicalType::Dimensionless}, Basis::Mass},
    {"STDVOL-OVFL", SpecKind::Overflash, PhysicalType::None,
     {"STDVOL_OVFL", SpecGroup::Overflash, PhysicalType::Dimensionless}, Basis::Volume},
    {"TBPT", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"TBPT", SpecGroup::OilProperty, PhysicalType::Temperature, "TBPT"}},
    {"D86T", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"D86T", SpecGroup::OilProperty, PhysicalType::Temperature, "D86T"}},
    {"D1160T", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"D1160T", SpecGroup::OilProperty, PhysicalType::Temperature, "D1160T"}},
    {"VACLVT", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"VACT", SpecGroup::OilProperty, PhysicalType::Temperature, "VACT"}},
    {"D2887T", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"D2887T", SpecGroup::OilProperty, PhysicalType::Temperature, "D2887T"}},
    {"TBPWT", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"TBPWT", SpecGroup::OilProperty, PhysicalType::Temperature, "TBPTWT"}},
    {"D86WT", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"D86WT", SpecGroup::OilProperty, PhysicalType::Temperature, "D86TWT"}},
    {"D1160WT", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"D1160WT", SpecGroup::OilProperty, PhysicalType::Temperature, "D1160TWT"}},
    {"VACWT", SpecKind::CurvePoint, PhysicalType::Temperature,
     {"VACWT", SpecGroup::OilProperty, PhysicalType::Temperature, "VACTWT"}},
    {"FLASH POINT", SpecKind::Assay, PhysicalType::Temperature,
     {"FLPT_API", SpecGroup::OilProperty, PhysicalType::Temperature, "FLPT-API"}},
    {"POUR POINT", SpecKind::Assay, PhysicalType::Temperature,
     {"PRPT_API", SpecGroup::OilProperty, PhysicalType::Temperature, "PRPT-API"}},
    {"WAT", SpecKind::Assay, PhysicalType::None,
     {"WAT", SpecGroup::OilProperty, PhysicalType::Dimensionless, "WAT"}},
    {"REFINDEX", SpecKind::Assay, PhysicalType::None,
     {"REFINDEX", SpecGroup::OilProperty, PhysicalType::Dimensionless, "REFINDEX"}},
    {"REIDVP", SpecKind::Assay, PhysicalType::Pressure,
     {"REIDVP", SpecGroup::OilProperty, PhysicalType::Pressure, "REIDVP"}},
    {"SGSTD", SpecKind::Assay, PhysicalType::None, {"SG", SpecGroup::Gravity, PhysicalType::Dimensionless}},
    {"APISTD", SpecKind::Assay, PhysicalType::None, {"API", SpecGroup::Gravity, PhysicalType::Dimensionless}},
    {"RHOLSTD", SpecKind::Assay, PhysicalType::Density,
     {"RHOLSTD", SpecGroup::OilProperty, PhysicalType::Density, "RHOLSTD"}},
    {"TBP-GAP", SpecKind::Gap, PhysicalType::TemperatureDifference,
     {"TBP_GAP", SpecGroup::Gap, PhysicalType::TemperatureDifference, "TBPT"}},
    {"D86-GAP", SpecKind::Gap, PhysicalType::TemperatureDifference,
     {"D86_GAP", SpecGroup::Gap, PhysicalType::TemperatureDifference, "D86T"}},
    {"TBPW-GAP", SpecKind::Gap, PhysicalType::TemperatureDifference,
     {"TBPW_GAP", SpecGroup::Gap, PhysicalType::TemperatureDifference, "TBPTWT"}},
    {"D86W-GAP", SpecKind::Gap, PhysicalType::TemperatureDifference,
     {"D86W_GAP", SpecGroup::Gap, PhysicalType::TemperatureDifference, "D86TWT"}},
    {"RVP-ASTM", SpecKind::Assay, PhysicalType::Pressure,
     {"RVP_ASTM", SpecGroup::OilProperty, PhysicalType::Pressure, "RVP-ASTM"}},
}};
// clang-format on

/// Returns the type for a code. Codes outside the table are handled as fractions.
constexpr DesignSpecType designSpecType(Int code) {
    if (code < 1 || code > static_cast<Int>(designSpecTypes.size()))
        return {"", SpecKind::Fraction, PhysicalType::None, {"", SpecGroup::Fraction, PhysicalType::None}};
    return designSpecTypes[code - 1];
}

}  // namespace tower
