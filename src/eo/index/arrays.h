// The names of the index arrays: one array for each kind of variable (IX...) and of equation row (IR...).
//
// The value of a name is its word in TOWR_EQXXIDX or TOWR_EQXRIDX. The endings show the quantity:
//   W mass flow, V volume flow, SV standard-volume flow, M mole flow, T temperature, P pressure, H molar enthalpy,
//   HN normalised enthalpy, MV molar volume, X Y Z mole fractions, SUM their sum, FC fugacity coefficients,
//   VF vapour fraction, DP pressure drop, DT temperature change, Q duty, VLE phase equilibrium,
//   MW molar mass, D mass density, VS viscosity, ST surface tension, FP flow parameter, RVV reduced vapour volume,
//   DPD dry pressure drop, LH liquid head, VP vapour pressure of water, WF free-water fraction,
//   MVF largest vapour fraction (the vapour fraction without hydrocarbon liquid).
// IXTOTL_V and IXTOTL_L are mole flows: a stage's vapour and liquid with the draws. Most rows have the name of the
// variable that they determine. IXFDT_EFF and IXLDX_AUX are never numbered.
#pragma once

namespace tower {

// clang-format off
enum VariableArray : int {
    NoVariableArray,
    // Per feed: the feed, the total stream of its flash, its vapour and its liquid part.
    IXFD_M, IXFD_T, IXFD_P, IXFD_H, IXFD_MV, IXFD_Z, IXFD_DP, IXFD_HN,
    IXFDT_T, IXFDT_MV, IXFDT_VF, IXFDT_EFF,
    IXFDV_M, IXFDV_T, IXFDV_P, IXFDV_H, IXFDV_MV, IXFDV_Y, IXFDV_SUM, IXFDV_FC, IXFDV_HN,
    IXFDL_M, IXFDL_T, IXFDL_P, IXFDL_H, IXFDL_MV, IXFDL_X, IXFDL_SUM, IXFDL_FC, IXFDL_HN,
    // The reflux, its subcooling and the reflux ratios.
    IXRFL_W, IXRFL_V, IXRFL_SV, IXRFL_M, IXRFL_T, IXRFL_P, IXRFL_H, IXRFL_MV, IXRFL_X,
    IXRFL_SC, IXRFL_RR_W, IXRFL_RR_V, IXRFL_RR_SV, IXRFL_RR_M, IXRFL_HN,
    // Per vapour draw.
    IXVD_W, IXVD_V, IXVD_SV, IXVD_M, IXVD_T, IXVD_P, IXVD_H, IXVD_MV, IXVD_Y, IXVD_HN,
    // Per liquid draw: the draw, the outlet of its exchanger, the two phases of that outlet.
    IXLD_W, IXLD_V, IXLD_SV, IXLD_M, IXLD_T, IXLD_P, IXLD_H, IXLD_MV, IXLD_Y, IXLD_HN,
    IXLDX_M, IXLDX_T, IXLDX_P, IXLDX_H, IXLDX_MV, IXLDX_X, IXLDX_Q, IXLDX_DT, IXLDX_VF, IXLDX_AUX,
    IXLDXV_M, IXLDXV_T, IXLDXV_P, IXLDXV_H, IXLDXV_MV, IXLDXV_Y, IXLDXV_SUM, IXLDXV_FC,
    IXLDXL_M, IXLDXL_T, IXLDXL_P, IXLDXL_H, IXLDXL_MV, IXLDXL_X, IXLDXL_SUM, IXLDXL_FC,
    // Per water draw.
    IXWD_W, IXWD_V, IXWD_SV, IXWD_M, IXWD_T, IXWD_P, IXWD_H, IXWD_MV, IXWD_Y, IXWD_HN,
    // Per pressure point (the last has no drop), per heater, per cooler.
    IXPRES, IXDP, IXHEAT, IXCOOL,
    // Distillate and its share of vapour; duty and feed of the furnace; overflash and its share of that feed.
    IXD_W, IXD_V, IXD_SV, IXD_M, IXDVD_W, IXDVD_V, IXDVD_SV, IXDVD_M,
    IXFRN_Q, IXFRN_W, IXFRN_SV, IXFRN_M, IXFRN_Z,
    IXOFL_W, IXOFL_SV, IXOFL_M, IXFOFL_W, IXFOFL_SV, IXFOFL_M,
    // Per entry of the stage, component and thermal efficiencies.
    IXEFF, IXCEFF, IXTHEFF,
    // Per stage: all phases together, vapour, liquid (each with its equilibrium phase), free water, and the
    // entering vapour that a Murphree efficiency refers to.
    IXTRAY_M, IXTRAY_T, IXTRAY_P, IXTRAY_H, IXTRAY_MV, IXTRAY_Z, IXTOTL_L, IXTOTL_V, IXTRAY_VF,
    IXVAP_W, IXVAP_SV, IXVAP_M, IXVAP_T, IXVAP_P, IXVAP_H, IXVAP_MV, IXVAP_Y, IXVAP_SUM, IXVAP_FC,
    IXVEQ_M, IXVEQ_H, IXVEQ_Y,
    IXLIQ_W, IXLIQ_SV, IXLIQ_M, IXLIQ_T, IXLIQ_P, IXLIQ_H, IXLIQ_MV, IXLIQ_X, IXLIQ_SUM, IXLIQ_FC,
    IXLEQ_M, IXLEQ_H, IXLEQ_X, IXDTVL,
    IXWAT_M, IXWAT_T, IXWAT_P, IXWAT_H, IXWAT_MV, IXWAT_X, IXWAT_VP, IXWAT_WF, IXWAT_MVF,
    IXTRAY_EFFY,
    // Per rated section: its aeration.
    IXTPA,
    // Per rated tray: the vapour that enters and the liquid that leaves, their properties, the hydraulics.
    IXTPVAP_M, IXTPVAP_T, IXTPVAP_P, IXTPVAP_H, IXTPVAP_MV, IXTPVAP_X,
    IXTPLIQ_M, IXTPLIQ_T, IXTPLIQ_P, IXTPLIQ_H, IXTPLIQ_MV, IXTPLIQ_X,
    IXTPVAP_W, IXTPVAP_V, IXTPVAP_MW, IXTPVAP_D, IXTPVAP_VS,
    IXTPLIQ_W, IXTPLIQ_V, IXTPLIQ_MW, IXTPLIQ_D, IXTPLIQ_VS, IXTPLIQ_ST,
    IXTPFP, IXTPRVV, IXTPDP, IXTPDPD, IXTPLH,
};

enum RowArray : int {
    NoRowArray,
    // Per feed.
    IRFD_DP, IRFD_HN, IRFD_M, IRFD_T, IRFD_P, IRFD_H, IRFD_MV, IRFD_Z,
    IRFDT_MV, IRFDT_H, IRFDT_VLE,
    IRFDV_M, IRFDV_T, IRFDV_P, IRFDV_H, IRFDV_MV, IRFDV_Y, IRFDV_SUM, IRFDV_FC, IRFDV_HN,
    IRFDL_M, IRFDL_T, IRFDL_P, IRFDL_H, IRFDL_MV, IRFDL_X, IRFDL_SUM, IRFDL_FC, IRFDL_HN,
    // The reflux.
    IRRFL_W, IRRFL_V, IRRFL_SV, IRRFL_M, IRRFL_T, IRRFL_P, IRRFL_H, IRRFL_MV, IRRFL_X,
    IRRFL_RR_W, IRRFL_RR_V, IRRFL_RR_SV, IRRFL_RR_M, IRRFL_HN,
    // Per vapour draw.
    IRVD_W, IRVD_V, IRVD_SV, IRVD_M, IRVD_T, IRVD_P, IRVD_H, IRVD_MV, IRVD_Y, IRVD_HN,
    // Per liquid draw.
    IRLD_W, IRLD_V, IRLD_SV, IRLD_M, IRLD_T, IRLD_P, IRLD_H, IRLD_MV, IRLD_X, IRLD_HN,
    IRLDX_M, IRLDX_T, IRLDX_P, IRLDX_H, IRLDX_MV, IRLDX_X, IRLDX_DT, IRLDX_VLE,
    IRLDXV_M, IRLDXV_T, IRLDXV_P, IRLDXV_H, IRLDXV_MV, IRLDXV_Y, IRLDXV_SUM, IRLDXV_FC,
    IRLDXL_M, IRLDXL_T, IRLDXL_P, IRLDXL_H, IRLDXL_MV, IRLDXL_X, IRLDXL_SUM, IRLDXL_FC,
    // Per water draw.
    IRWD_W, IRWD_V, IRWD_SV, IRWD_M, IRWD_T, IRWD_P, IRWD_H, IRWD_MV, IRWD_Y, IRWD_HN,
    // Per pressure point except the first: item k is for point k + 1.
    IRPRES,
    // Distillate, furnace and overflash.
    IRD_W, IRD_V, IRD_SV, IRD_M, IRDVD_W, IRDVD_V, IRDVD_SV, IRDVD_M,
    IRFRN_W, IRFRN_SV, IRFRN_M, IRFRN_Z,
    IROFL_W, IROFL_SV, IROFL_M, IRFOFL_W, IRFOFL_SV, IRFOFL_M,
    // Per stage.
    IRTRAY_M, IRTRAY_T, IRTRAY_P, IRTRAY_H, IRTRAY_MV, IRTRAY_Z, IRTOTL_L, IRTOTL_V,
    IRVAP_W, IRVAP_SV, IRVAP_M, IRVAP_T, IRVAP_P, IRVAP_H, IRVAP_MV, IRVAP_Y, IRVAP_SUM, IRVAP_FC,
    IRVEQ_M, IRVEQ_H, IRVEQ_Y,
    IRLIQ_W, IRLIQ_SV, IRLIQ_M, IRLIQ_T, IRLIQ_P, IRLIQ_H, IRLIQ_MV, IRLIQ_X, IRLIQ_SUM, IRLIQ_FC,
    IRLEQ_M, IRLEQ_H, IRLEQ_X, IRDTVL, IRVLE,
    IRWAT_M, IRWAT_T, IRWAT_P, IRWAT_H, IRWAT_MV, IRWAT_X, IRWAT_VP, IRWAT_WF, IRWAT_MVF,
    IRTRAY_EFFY,
    // Per rated tray. IRTPCXN makes IXDP, the pressure drop to the next stage, equal to IXTPDP.
    IRTPVAP_M, IRTPVAP_T, IRTPVAP_P, IRTPVAP_H, IRTPVAP_MV, IRTPVAP_X, IRTPLIQ_M,
    IRTPVAP_W, IRTPVAP_V, IRTPVAP_MW, IRTPVAP_D, IRTPVAP_VS,
    IRTPLIQ_W, IRTPLIQ_V, IRTPLIQ_MW, IRTPLIQ_D, IRTPLIQ_VS, IRTPLIQ_ST,
    IRTPFP, IRTPRVV, IRTPDP, IRTPDPD, IRTPLH, IRTPCXN,
};
// clang-format on

constexpr int variableArrays = 202;
constexpr int rowArrays = 186;
static_assert(IXTPLH == variableArrays && IRTPCXN == rowArrays);

}  // namespace tower
