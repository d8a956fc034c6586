// The groups of rows, each written once for both evaluations. The file that defines a group instantiates it for
// Values and for Forward.
#pragma once

#include "eo/residuals/in_section.h"

namespace tower {

// clang-format off
template <class Eval> void sectionRows(const InSection<Eval>& e);                // section.cpp: calls those below
template <class Eval> void feedRows(const InSection<Eval>& e);                   // feeds.cpp
template <class Eval> void drawRows(const InSection<Eval>& e);                   // draws.cpp
template <class Eval> void furnaceRows(const InSection<Eval>& e);                // furnace.cpp
template <class Eval> void twoPhaseTray(const InSection<Eval>& e, Int stage);    // two_phase_tray.cpp
template <class Eval> void freeWaterTray(const InSection<Eval>& e, Int stage);   // free_water_tray.cpp
template <class Eval> void ratingRows(const InSection<Eval>& e);                 // rating.cpp
/// Uses the numbers of the whole model.
template <class Eval> void specificationRows(const Eval& e, const Model& model); // specifications.cpp
// clang-format on

// The instances by name. G_ marks the instance with derivatives.
inline constexpr auto EQXSEC = sectionRows<Values>;
inline constexpr auto G_EQXSEC = sectionRows<Forward>;
inline constexpr auto EQXTVL = twoPhaseTray<Values>;
inline constexpr auto G_EQXTVL = twoPhaseTray<Forward>;
inline constexpr auto EQXTFW = freeWaterTray<Values>;
inline constexpr auto G_EQXTFW = freeWaterTray<Forward>;
inline constexpr auto EQXPSP = specificationRows<Values>;
inline constexpr auto G_EQXPSP = specificationRows<Forward>;

}  // namespace tower
