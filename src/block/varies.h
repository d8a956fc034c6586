// The 36 types of manipulated variables: the column quantities that design specifications free.
//
// The keywords are the input's own, cut short or misspelt as stored input knows them.
#pragma once

#include <array>
#include <string_view>

#include "block/column_specs.h"
#include "block/design_specs.h"
#include "host/hdb.h"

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
    Basis basis = Basis::None;
    /// The column specification that the variable must have been entered as, RDV where none is asked for.
    ColumnSpec columnSpec = ColumnSpec::RDV;
};

constexpr std::array<VaryType, 36> varyTypes = {{
    {"MOLE-LPROD", VaryKind::LiquidProduct, Basis::Mole},
    {"MASS-LPROD", VaryKind::LiquidProduct, Basis::Mass},
    {"STDVOL-LPROP", VaryKind::LiquidProduct, Basis::Volume},
    {"MOLE-VPROD", VaryKind::VapourProduct, Basis::Mole},
    {"MASS-VPROD", VaryKind::VapourProduct, Basis::Mass},
    {"STDVOL-VPROD", VaryKind::VapourProduct, Basis::Volume},
    {"MOLE-D", VaryKind::Distillate, Basis::Mole, ColumnSpec::D},
    {"MASS-D", VaryKind::Distillate, Basis::Mass, ColumnSpec::D},
    {"STDVOL-D", VaryKind::Distillate, Basis::Volume, ColumnSpec::D},
    {"MOLE-L1", VaryKind::Reflux, Basis::Mole, ColumnSpec::L1},
    {"MASS-L1", VaryKind::Reflux, Basis::Mass, ColumnSpec::L1},
    {"STDVOL-L1", VaryKind::Reflux, Basis::Volume, ColumnSpec::L1},
    {"MOLE-B", VaryKind::Bottoms, Basis::Mole, ColumnSpec::B},
    {"MASS-B", VaryKind::Bottoms, Basis::Mass, ColumnSpec::B},
    {"STDVOL-B", VaryKind::Bottoms, Basis::Volume, ColumnSpec::B},
    {"MOLE-RR", VaryKind::RefluxRatio, Basis::Mole, ColumnSpec::R},
    {"MASS-RR", VaryKind::RefluxRatio, Basis::Mass, ColumnSpec::R},
    {"STDVOL-RR", VaryKind::RefluxRatio, Basis::Volume, ColumnSpec::R},
    {"MOLE-RUNBACK", VaryKind::Runback, Basis::Mole},
    {"MASS-RUNBACK", VaryKind::Runback, Basis::Mass},
    {"STDVOL-RUNBA", VaryKind::Runback, Basis::Volume},
    {"MOLE-PA-FLOW", VaryKind::PumparoundFlow, Basis::Mole},
    {"MASS-PA-FLOW", VaryKind::PumparoundFlow, Basis::Mass},
    {"STDVOL-PA-FL", VaryKind::PumparoundFlow, Basis::Volume},
    {"PA-DUTY", VaryKind::PumparoundDuty},
    {"PA-TEMP", VaryKind::PumparoundTemperature},
    {"PA-DELT", VaryKind::PumparoundChange},
    {"FURN-DUTY", VaryKind::FurnaceDuty},
    {"FURN-TEMP", VaryKind::FurnaceTemperature},
    {"T1", VaryKind::TopTemperature},
    {"DUTY", VaryKind::StageDuty},
    {"Q-COND", VaryKind::CondenserDuty, Basis::None, ColumnSpec::Q1},
    {"Q-REB", VaryKind::ReboilerDuty, Basis::None, ColumnSpec::QNT},
    {"MOLE-FEED", VaryKind::FeedFlow, Basis::Mole},
    {"FEED-FLOW", VaryKind::FeedFlow, Basis::Mass},
    {"STDVOL-FEED", VaryKind::FeedFlow, Basis::Volume},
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
