// The 36 types of manipulated variables: the column quantities that are varied to meet design specifications.
//
// The keywords of the input are fixed, including abbreviations and misspellings, because stored input contains
// them.
#pragma once

#include <algorithm>
#include <array>
#include <string_view>

#include "block/column_specs.h"
#include "block/design_specs.h"
#include "host/hdb.h"
#include "host/physical_types.h"

namespace tower {

// Turns the numeric code of a manipulated variable into what the rest of the block needs to know
// about it. The code is a 1-based position in one constant table, whose row gives the kind of
// quantity, its basis and the column specification it depends on. Several codes share a kind and
// differ only in basis, so callers branch on the kind and look at the basis only where it matters.
// A second table maps kind and basis to the browser text. Nothing here holds mutable state, so the
// lookups can run in any order.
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

// An aggregate filled by position, so the order of the fields must match the rows of varyTypes. A
// row may stop early and leave the remaining fields at their defaults, as PA-DUTY does after its
// physical type.
struct VaryType {
    // Empty in the types that varyType makes up for codes outside the table.
    std::string_view keyword;
    VaryKind kind;
    // The reflux ratios keep None, because a ratio of two flows has no unit.
    Int reportType = PhysicalType::None;  // the physical type in the report
    // Besides telling apart the flow variants of a kind, this selects the description row for
    // reflux ratios and feed flows. Duties and temperatures leave it at None.
    Basis basis = Basis::None;
    /// The column specification that the section must have for this variable; RDV if none is needed. A stripper's
    /// bottoms flow needs none.
    ColumnSpec columnSpec = ColumnSpec::RDV;
};

// The position of a row is its code, so inserting, removing or reordering rows would change the
// meaning of the codes in existing input. MOLE-D is the seventh row and therefore code 7. The size
// is explicit: a surplus row fails to compile, but a lost one would leave an empty entry of kind
// LiquidProduct at the end.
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

/// Returns the type for a code. Codes outside the table mean the side product of their stage, like the first six.
constexpr VaryType varyType(Int code) {
    // Zero and negative codes become a liquid product without keyword or basis, which also keeps
    // the index below from going negative.
    if (code < 1) return {"", VaryKind::LiquidProduct};
    // With 36 rows, code 37 is the first to become a vapour product. The cast keeps the comparison
    // between signed integers.
    if (code > static_cast<Int>(varyTypes.size())) return {"", VaryKind::VapourProduct};
    // Codes count from 1 and the array from 0: code 8 reads element 7, MASS-D.
    return varyTypes[code - 1];
}

/// The description of a manipulated variable in the results browser: a text, and the kind of name after it.
struct VaryDescription {
    // Unscoped, so that the rows below can write VaryDescription::Stage. Nothing means that the
    // text is complete by itself.
    enum Names { Nothing, Stage, Column, Pumparound, Feed };
    VaryKind kind;
    std::string_view text;
    Names names = Nothing;
    Basis basis = Basis::None;  // None: any basis
};

// Each kind needs a row that matches every basis its types can have, because varyDescription has
// no fallback. Reflux ratios and feed flows have one row for each of the three bases; the other
// kinds have a single row for any basis.
constexpr VaryDescription varyDescriptions[] = {
    {VaryKind::LiquidProduct, "MAIN COLUMN LIQ PROD RATE FOR STAGE", VaryDescription::Stage},
    {VaryKind::VapourProduct, "MAIN COLUMN VAP PROD RATE FOR STAGE", VaryDescription::Stage},
    {VaryKind::Distillate, "DISTILLATE RATE OF MAIN COLUMN"},
    {VaryKind::Reflux, "REFLUX RATE OF MAIN COLUMN"},
    {VaryKind::Bottoms, "BOTTOMS RATE FOR", VaryDescription::Column},
    {VaryKind::RefluxRatio, "MOLAR REFLUX RATIO OF MAIN COLUMN", VaryDescription::Nothing, Basis::Mole},
    {VaryKind::RefluxRatio, "MASS REFLUX RATIO OF MAIN COLUMN", VaryDescription::Nothing, Basis::Mass},
    {VaryKind::RefluxRatio, "STDVOL REFLUX RATIO OF MAIN COLUMN", VaryDescription::Nothing, Basis::Volume},
    {VaryKind::Runback, "MAIN COLUMN LIQ FLOW RATE FOR STAGE", VaryDescription::Stage},
    {VaryKind::PumparoundFlow, "FLOW FOR PUMPAROUND", VaryDescription::Pumparound},
    {VaryKind::PumparoundDuty, "DUTY FOR PUMPAROUND", VaryDescription::Pumparound},
    {VaryKind::PumparoundTemperature, "TEMP FOR PUMPAROUND", VaryDescription::Pumparound},
    {VaryKind::PumparoundChange, "DELT FOR PUMPAROUND", VaryDescription::Pumparound},
    {VaryKind::FurnaceDuty, "DUTY FOR FURNACE"},
    {VaryKind::FurnaceTemperature, "TEMP FOR FURNACE"},
    {VaryKind::TopTemperature, "CONDENSER TEMPERATURE OFMAIN COLUMN"},
    {VaryKind::StageDuty, "MAIN COLUMN EXCH DUTY FOR STAGE", VaryDescription::Stage},
    {VaryKind::CondenserDuty, "CONDENSER DUTY OF MAIN COLUMN"},
    {VaryKind::ReboilerDuty, "REBOILER DUTY FOR", VaryDescription::Column},
    {VaryKind::FeedFlow, "MOLE FEED", VaryDescription::Feed, Basis::Mole},
    {VaryKind::FeedFlow, "MASS FEED", VaryDescription::Feed, Basis::Mass},
    {VaryKind::FeedFlow, "STDVOL FEED", VaryDescription::Feed, Basis::Volume},
};

// The reference points into the constant table and stays valid for the whole run. The result of
// the search is dereferenced without a check for the end, so a new kind must get its description
// row at the same time.
constexpr const VaryDescription& varyDescription(const VaryType& type) {
    return *std::ranges::find_if(varyDescriptions, [&](const VaryDescription& row) {
        // The first matching row wins. For MASS-RR the molar row fails on the basis and the next
        // one matches. MASS-D matches the only distillate row, whose basis is None. The product
        // types made up for codes outside the table have no basis either, and match because the
        // product rows accept any.
        return row.kind == type.kind && (row.basis == Basis::None || row.basis == type.basis);
    });
}

/// Whether the equation-oriented model can vary this variable. It can't vary feed flows, because it fixes the
/// feeds from outside.
inline bool DSPCVOK(Int code) {
    // The test for a given code comes first, since varyType would take a code outside the table
    // for a side product, and the answer would be true. Codes 34 to 36 are the feed flows and give
    // false.
    return given(code) && varyType(code).kind != VaryKind::FeedFlow;
}

}  // namespace tower
