// The groups of rows, each written once for both evaluations. The file that defines a group instantiates it for
// Values and for Forward.
#pragma once

#include "eo/residuals/in_section.h"

namespace tower {

// clang-format off
template <class Eval> void sectionRows(const InSection<Eval>& e);                   // section.cpp: the next six
template <class Eval> void feedRows(const InSection<Eval>& e);                      // feeds.cpp
template <class Eval> void drawRows(const InSection<Eval>& e);                      // draws.cpp
template <class Eval> void furnaceRows(const InSection<Eval>& e);                   // furnace.cpp
template <class Eval> void twoPhaseStageRows(const InSection<Eval>& e, Int stage);  // two_phase_stage.cpp
template <class Eval> void freeWaterStageRows(const InSection<Eval>& e, Int stage); // free_water_stage.cpp
template <class Eval> void ratingRows(const InSection<Eval>& e);                    // rating.cpp
/// Uses the numbers of the whole model.
template <class Eval> void specificationRows(const Eval& e, const Model& model);    // specifications.cpp
// clang-format on

// The instances by name. G_ marks the instance with derivatives.
inline constexpr auto EQXSEC = sectionRows<Values>;
inline constexpr auto G_EQXSEC = sectionRows<Forward>;
inline constexpr auto EQXTVL = twoPhaseStageRows<Values>;
inline constexpr auto G_EQXTVL = twoPhaseStageRows<Forward>;
inline constexpr auto EQXTFW = freeWaterStageRows<Values>;
inline constexpr auto G_EQXTFW = freeWaterStageRows<Forward>;
inline constexpr auto EQXPSP = specificationRows<Values>;
inline constexpr auto G_EQXPSP = specificationRows<Forward>;

}  // namespace tower
