// The streams of a column section, each with the index arrays of its variables and of its rows.
//
// All streams have the same members, so the same code can handle each of them:
//   const StreamNumbers draw = index.variables(Streams::LiquidDraw, j);   // draw.M, draw.T, draw.Z + c - 1
#pragma once

#include "eo/index/arrays.h"
#include "host/types.h"

namespace tower {

/// A value for each quantity of a stream (see arrays.h); 0 if the stream has no such quantity. Z is the mole
/// fractions, even if their array ends in X or Y. M, T, P, H, MV and Z are the stream's state.
template <class Value>
struct StreamQuantities {
    Value W{}, V{}, SV{}, M{}, T{}, P{}, H{}, MV{}, Z{}, SUM{}, FC{}, HN{};
};

/// The numbers of one stream's variables, or of its rows. Z and FC are the numbers for component 1.
using StreamNumbers = StreamQuantities<Int>;
using Quantity = Int StreamNumbers::*;

/// Returns the variables of a stream's state, which follow each other from the molar flow on.
constexpr StreamNumbers streamAt(Int flow) {
    return {.M = flow, .T = flow + 1, .P = flow + 2, .H = flow + 3, .MV = flow + 4, .Z = flow + 5};
}

/// Returns the stream for rows that contain a stage's enthalpy. If enthalpies are normalised, a stage's H is
/// normalised too, so the stream's HN replaces its H.
constexpr StreamNumbers normalised(StreamNumbers stream) {
    if (stream.HN != 0) stream.H = stream.HN;
    return stream;
}

struct StreamKind {
    StreamQuantities<VariableArray> variables;
    StreamQuantities<RowArray> rows;
};

// clang-format off
namespace Streams {
constexpr StreamKind Feed{
    {.M=IXFD_M, .T=IXFD_T, .P=IXFD_P, .H=IXFD_H, .MV=IXFD_MV, .Z=IXFD_Z, .HN=IXFD_HN},
    {.M=IRFD_M, .T=IRFD_T, .P=IRFD_P, .H=IRFD_H, .MV=IRFD_MV, .Z=IRFD_Z, .HN=IRFD_HN}};
constexpr StreamKind FeedVapour{
    {.M=IXFDV_M, .T=IXFDV_T, .P=IXFDV_P, .H=IXFDV_H, .MV=IXFDV_MV, .Z=IXFDV_Y, .SUM=IXFDV_SUM, .FC=IXFDV_FC,
     .HN=IXFDV_HN},
    {.M=IRFDV_M, .T=IRFDV_T, .P=IRFDV_P, .H=IRFDV_H, .MV=IRFDV_MV, .Z=IRFDV_Y, .SUM=IRFDV_SUM, .FC=IRFDV_FC,
     .HN=IRFDV_HN}};
constexpr StreamKind FeedLiquid{
    {.M=IXFDL_M, .T=IXFDL_T, .P=IXFDL_P, .H=IXFDL_H, .MV=IXFDL_MV, .Z=IXFDL_X, .SUM=IXFDL_SUM, .FC=IXFDL_FC,
     .HN=IXFDL_HN},
    {.M=IRFDL_M, .T=IRFDL_T, .P=IRFDL_P, .H=IRFDL_H, .MV=IRFDL_MV, .Z=IRFDL_X, .SUM=IRFDL_SUM, .FC=IRFDL_FC,
     .HN=IRFDL_HN}};
constexpr StreamKind Reflux{
    {.W=IXRFL_W, .V=IXRFL_V, .SV=IXRFL_SV, .M=IXRFL_M, .T=IXRFL_T, .P=IXRFL_P, .H=IXRFL_H, .MV=IXRFL_MV,
     .Z=IXRFL_X, .HN=IXRFL_HN},
    {.W=IRRFL_W, .V=IRRFL_V, .SV=IRRFL_SV, .M=IRRFL_M, .T=IRRFL_T, .P=IRRFL_P, .H=IRRFL_H, .MV=IRRFL_MV,
     .Z=IRRFL_X, .HN=IRRFL_HN}};
constexpr StreamKind VapourDraw{
    {.W=IXVD_W, .V=IXVD_V, .SV=IXVD_SV, .M=IXVD_M, .T=IXVD_T, .P=IXVD_P, .H=IXVD_H, .MV=IXVD_MV, .Z=IXVD_Y,
     .HN=IXVD_HN},
    {.W=IRVD_W, .V=IRVD_V, .SV=IRVD_SV, .M=IRVD_M, .T=IRVD_T, .P=IRVD_P, .H=IRVD_H, .MV=IRVD_MV, .Z=IRVD_Y,
     .HN=IRVD_HN}};
constexpr StreamKind LiquidDraw{
    {.W=IXLD_W, .V=IXLD_V, .SV=IXLD_SV, .M=IXLD_M, .T=IXLD_T, .P=IXLD_P, .H=IXLD_H, .MV=IXLD_MV, .Z=IXLD_Y,
     .HN=IXLD_HN},
    {.W=IRLD_W, .V=IRLD_V, .SV=IRLD_SV, .M=IRLD_M, .T=IRLD_T, .P=IRLD_P, .H=IRLD_H, .MV=IRLD_MV, .Z=IRLD_X,
     .HN=IRLD_HN}};
/// The outlet of a liquid draw's exchanger, by liquid draw.
constexpr StreamKind Exchanger{
    {.M=IXLDX_M, .T=IXLDX_T, .P=IXLDX_P, .H=IXLDX_H, .MV=IXLDX_MV, .Z=IXLDX_X},
    {.M=IRLDX_M, .T=IRLDX_T, .P=IRLDX_P, .H=IRLDX_H, .MV=IRLDX_MV, .Z=IRLDX_X}};
constexpr StreamKind ExchangerVapour{
    {.M=IXLDXV_M, .T=IXLDXV_T, .P=IXLDXV_P, .H=IXLDXV_H, .MV=IXLDXV_MV, .Z=IXLDXV_Y, .SUM=IXLDXV_SUM,
     .FC=IXLDXV_FC},
    {.M=IRLDXV_M, .T=IRLDXV_T, .P=IRLDXV_P, .H=IRLDXV_H, .MV=IRLDXV_MV, .Z=IRLDXV_Y, .SUM=IRLDXV_SUM,
     .FC=IRLDXV_FC}};
constexpr StreamKind ExchangerLiquid{
    {.M=IXLDXL_M, .T=IXLDXL_T, .P=IXLDXL_P, .H=IXLDXL_H, .MV=IXLDXL_MV, .Z=IXLDXL_X, .SUM=IXLDXL_SUM,
     .FC=IXLDXL_FC},
    {.M=IRLDXL_M, .T=IRLDXL_T, .P=IRLDXL_P, .H=IRLDXL_H, .MV=IRLDXL_MV, .Z=IRLDXL_X, .SUM=IRLDXL_SUM,
     .FC=IRLDXL_FC}};
constexpr StreamKind WaterDraw{
    {.W=IXWD_W, .V=IXWD_V, .SV=IXWD_SV, .M=IXWD_M, .T=IXWD_T, .P=IXWD_P, .H=IXWD_H, .MV=IXWD_MV, .Z=IXWD_Y,
     .HN=IXWD_HN},
    {.W=IRWD_W, .V=IRWD_V, .SV=IRWD_SV, .M=IRWD_M, .T=IRWD_T, .P=IRWD_P, .H=IRWD_H, .MV=IRWD_MV, .Z=IRWD_Y,
     .HN=IRWD_HN}};
/// All phases of a free-water stage.
constexpr StreamKind StageTotal{
    {.M=IXTRAY_M, .T=IXTRAY_T, .P=IXTRAY_P, .H=IXTRAY_H, .MV=IXTRAY_MV, .Z=IXTRAY_Z},
    {.M=IRTRAY_M, .T=IRTRAY_T, .P=IRTRAY_P, .H=IRTRAY_H, .MV=IRTRAY_MV, .Z=IRTRAY_Z}};
constexpr StreamKind Vapour{
    {.W=IXVAP_W, .SV=IXVAP_SV, .M=IXVAP_M, .T=IXVAP_T, .P=IXVAP_P, .H=IXVAP_H, .MV=IXVAP_MV, .Z=IXVAP_Y,
     .SUM=IXVAP_SUM, .FC=IXVAP_FC},
    {.W=IRVAP_W, .SV=IRVAP_SV, .M=IRVAP_M, .T=IRVAP_T, .P=IRVAP_P, .H=IRVAP_H, .MV=IRVAP_MV, .Z=IRVAP_Y,
     .SUM=IRVAP_SUM, .FC=IRVAP_FC}};
constexpr StreamKind EquilibriumVapour{
    {.M=IXVEQ_M, .H=IXVEQ_H, .Z=IXVEQ_Y},
    {.M=IRVEQ_M, .H=IRVEQ_H, .Z=IRVEQ_Y}};
constexpr StreamKind Liquid{
    {.W=IXLIQ_W, .SV=IXLIQ_SV, .M=IXLIQ_M, .T=IXLIQ_T, .P=IXLIQ_P, .H=IXLIQ_H, .MV=IXLIQ_MV, .Z=IXLIQ_X,
     .SUM=IXLIQ_SUM, .FC=IXLIQ_FC},
    {.W=IRLIQ_W, .SV=IRLIQ_SV, .M=IRLIQ_M, .T=IRLIQ_T, .P=IRLIQ_P, .H=IRLIQ_H, .MV=IRLIQ_MV, .Z=IRLIQ_X,
     .SUM=IRLIQ_SUM, .FC=IRLIQ_FC}};
constexpr StreamKind EquilibriumLiquid{
    {.M=IXLEQ_M, .H=IXLEQ_H, .Z=IXLEQ_X},
    {.M=IRLEQ_M, .H=IRLEQ_H, .Z=IRLEQ_X}};
/// Z is a single number: water's mole fraction.
constexpr StreamKind Water{
    {.M=IXWAT_M, .T=IXWAT_T, .P=IXWAT_P, .H=IXWAT_H, .MV=IXWAT_MV, .Z=IXWAT_X},
    {.M=IRWAT_M, .T=IRWAT_T, .P=IRWAT_P, .H=IRWAT_H, .MV=IRWAT_MV, .Z=IRWAT_X}};
/// The streams of rated trays, by rated tray.
constexpr StreamKind RatedVapour{
    {.W=IXTPVAP_W, .V=IXTPVAP_V, .M=IXTPVAP_M, .T=IXTPVAP_T, .P=IXTPVAP_P, .H=IXTPVAP_H, .MV=IXTPVAP_MV,
     .Z=IXTPVAP_X},
    {.W=IRTPVAP_W, .V=IRTPVAP_V, .M=IRTPVAP_M, .T=IRTPVAP_T, .P=IRTPVAP_P, .H=IRTPVAP_H, .MV=IRTPVAP_MV,
     .Z=IRTPVAP_X}};
constexpr StreamKind RatedLiquid{
    {.W=IXTPLIQ_W, .V=IXTPLIQ_V, .M=IXTPLIQ_M, .T=IXTPLIQ_T, .P=IXTPLIQ_P, .H=IXTPLIQ_H, .MV=IXTPLIQ_MV,
     .Z=IXTPLIQ_X},
    {.W=IRTPLIQ_W, .V=IRTPLIQ_V, .M=IRTPLIQ_M}};
constexpr StreamKind Distillate{
    {.W=IXD_W, .V=IXD_V, .SV=IXD_SV, .M=IXD_M},
    {.W=IRD_W, .V=IRD_V, .SV=IRD_SV, .M=IRD_M}};
constexpr StreamKind DistillateVapourShare{
    {.W=IXDVD_W, .V=IXDVD_V, .SV=IXDVD_SV, .M=IXDVD_M},
    {.W=IRDVD_W, .V=IRDVD_V, .SV=IRDVD_SV, .M=IRDVD_M}};
constexpr StreamKind RefluxRatio{
    {.W=IXRFL_RR_W, .V=IXRFL_RR_V, .SV=IXRFL_RR_SV, .M=IXRFL_RR_M},
    {.W=IRRFL_RR_W, .V=IRRFL_RR_V, .SV=IRRFL_RR_SV, .M=IRRFL_RR_M}};
constexpr StreamKind FurnaceFeed{
    {.W=IXFRN_W, .SV=IXFRN_SV, .M=IXFRN_M, .Z=IXFRN_Z},
    {.W=IRFRN_W, .SV=IRFRN_SV, .M=IRFRN_M, .Z=IRFRN_Z}};
constexpr StreamKind Overflash{
    {.W=IXOFL_W, .SV=IXOFL_SV, .M=IXOFL_M},
    {.W=IROFL_W, .SV=IROFL_SV, .M=IROFL_M}};
constexpr StreamKind OverflashShare{
    {.W=IXFOFL_W, .SV=IXFOFL_SV, .M=IXFOFL_M},
    {.W=IRFOFL_W, .SV=IRFOFL_SV, .M=IRFOFL_M}};
}  // namespace Streams
// clang-format on

}  // namespace tower
