// The 36 types of manipulated variables: the column quantities that design specifications free.
//
// The keywords are the input's own, cut short or misspelt as stored input knows them.
#pragma once

#include <array>
#include <string_view>

#include "block/column_specs.h"
#include "block/design_specs.h"
#include "host/hdb.h"
#include "host/physical_types.h"

namespace tower {

enum class VaryKind {
    LiquidProduct,
    VapourProduct,
    Distillate,
    Reflux,
    Bottoms,
    RefluxRatio,
    Runback,
    PumparoundFlow,
    PumparoundDuty,
    PumparoundTemperature,
    PumparoundChange,
    FurnaceDuty,
    FurnaceTemperature,
    TopTemperature,
    StageDuty,
    CondenserDuty,
    ReboilerDuty,
    FeedFlow,
};

struct VaryType {
    std::string_view keyword;
    VaryKind kind;
    Int reportType = PhysicalType::None;  // what the report shows it in
    Basis basis = Basis::None;
    /// The column specification that the variable must have been entered as, RDV where none is asked for.
    ColumnSpec columnSpec = ColumnSpec::RDV;
};

constexpr std::array<VaryType, 36> varyTypes = {{
    {"MOLE-LPROD", VaryKind::LiquidProduct, PhysicalType::MoleFlow, Basis::Mole},
    {"MASS-LPROD", VaryKind::LiquidProduct, PhysicalType::MassFlow, Basis::Mass},
    {"STDVOL-LPROP", VaryKind::LiquidProduct, PhysicalType::VolumeFlow, Basis::Volume},
    {"MOLE-VPROD", VaryKind::VapourProduct, PhysicalType::MoleFlow, Basis::Mole},
    {"MASS-VPROD", VaryKind::VapourProduct, PhysicalType::MassFlow, Basis::Mass},
    {"STDVOL-VPROD", VaryKind::VapourProduct, PhysicalType::VolumeFlow, Basis::Volume},
    {"MOLE-D", VaryKind::Distillate, PhysicalType::MoleFlow, Basis::Mole, ColumnSpec::D},
    {"MASS-D", VaryKind::Distillate, PhysicalType::MassFlow, Basis::Mass, ColumnSpec::D},
    {"STDVOL-D", VaryKind::Distillate, PhysicalType::VolumeFlow, Basis::Volume, ColumnSpec::D},
    {"MOLE-L1", VaryKind::Reflux, PhysicalType::MoleFlow, Basis::Mole, ColumnSpec::L1},
    {"MASS-L1", VaryKind::Reflux, PhysicalType::MassFlow, Basis::Mass, ColumnSpec::L1},
    {"STDVOL-L1", VaryKind::Reflux, PhysicalType::VolumeFlow, Basis::Volume, ColumnSpec::L1},
    {"MOLE-B", VaryKind::Bottoms, PhysicalType::MoleFlow, Basis::Mole, ColumnSpec::B},
    {"MASS-B", VaryKind::Bottoms, PhysicalType::MassFlow, Basis::Mass, ColumnSpec::B},
    {"STDVOL-B", VaryKind::Bottoms, PhysicalType::VolumeFlow, Basis::Volume, ColumnSpec::B},
    {"MOLE-RR", VaryKind::RefluxRatio, PhysicalType::None, Basis::Mole, ColumnSpec::R},
    {"MASS-RR", VaryKind::RefluxRatio, PhysicalType::None, Basis::Mass, ColumnSpec::R},
    {"STDVOL-RR", VaryKind::RefluxRatio, PhysicalType::None, Basis::Volume, ColumnSpec::R},
    {"MOLE-RUNBACK", VaryKind::Runback, PhysicalType::MoleFlow, Basis::Mole},
    {"MASS-RUNBACK", VaryKind::Runback, PhysicalType::MassFlow, Basis::Mass},
    {"STDVOL-RUNBA", VaryKind::Runback, PhysicalType::VolumeFlow, Basis::Volume},
    {"MOLE-PA-FLOW", VaryKind::PumparoundFlow, PhysicalType::MoleFlow, Basis::Mole},
    {"MASS-PA-FLOW", VaryKind::PumparoundFlow, PhysicalType::MassFlow, Basis::Mass},
    {"STDVOL-PA-FL", VaryKind::PumparoundFlow, PhysicalType::VolumeFlow, Basis::Volume},
    {"PA-DUTY", VaryKind::PumparoundDuty, PhysicalType::Duty},
    {"PA-TEMP", VaryKind::PumparoundTemperature, PhysicalType::Temperature},
    {"PA-DELT", VaryKind::PumparoundChange, PhysicalType::TemperatureDifference},
    {"FURN-DUTY", VaryKind::FurnaceDuty, PhysicalType::Duty},
    {"FURN-TEMP", VaryKind::FurnaceTemperature, PhysicalType::Temperature},
    {"T1", VaryKind::TopTemperature, PhysicalType::Temperature},
    {"DUTY", VaryKind::StageDuty, PhysicalType::Duty},
    {"Q-COND", VaryKind::CondenserDuty, PhysicalType::Duty, Basis::None, ColumnSpec::Q1},
    {"Q-REB", VaryKind::ReboilerDuty, PhysicalType::Duty, Basis::None, ColumnSpec::QNT},
    {"MOLE-FEED", VaryKind::FeedFlow, PhysicalType::MoleFlow, Basis::Mole},
    {"FEED-FLOW", VaryKind::FeedFlow, PhysicalType::MassFlow, Basis::Mass},
    {"STDVOL-FEED", VaryKind::FeedFlow, PhysicalType::VolumeFlow, Basis::Volume},
}};

/// Codes outside the table free the side product of their stage, like the first six.
constexpr VaryType varyType(Int code) {
    if (code < 1) return {"", VaryKind::LiquidProduct};
    if (code > static_cast<Int>(varyTypes.size())) return {"", VaryKind::VapourProduct};
    return varyTypes[static_cast<std::size_t>(code) - 1];
}

/// Can the equation-oriented model free this variable? It has none for the flow of a feed.
inline bool DSPCVOK(Int code) {
    return given(code) && varyType(code).kind != VaryKind::FeedFlow;
}

}  // namespace tower
