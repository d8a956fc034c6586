// The host's rating of one tray, for the rows of a rated section; two of its routines have a derivative form
// (host/engine/derivative_form.h). Arguments that only the host can explain are named by their position.
#pragma once

#include "host/engine/derivative_form.h"
#include "host/hydraulics/szr.h"

namespace tower {
/// `work` of SZRX_TRAYRT is the start of an area of this length, `workTail` the same area from its 33rd word.
constexpr Int ratingWorkWords = 82, ratingWorkHead = 32;
}  // namespace tower

// clang-format off

/// Calculates the flow parameter and the reduced vapour rate of a tray's loads.
#define SZR_HPARAM_ARGUMENTS(IN, OUT)                                                                      \
    IN(const Real&, liquidDensity), IN(const Real&, vapourDensity), IN(const Real&, liquidMassFlow),       \
    IN(const Real&, vapourMassFlow), IN(const Real&, vapourVolumeFlow), OUT(Real&, flowParameter),         \
    OUT(Real&, reducedVapour)

/// Rates a tray of given geometry with given loads, between SZR_TOTRAYRARRAYS and SZR_FROMTRAYSRARRAYS. The volume
/// flows, the vapour viscosity, the flow parameter, the reduced vapour and the molar masses are only given for the
/// user's method; for other methods they are missing.
/// Assumed: the numbered results are reals, with at most one value for each panel.
#define SZRX_TRAYRT_ARGUMENTS(IN, OUT)                                                                     \
    const Int& section, const Int& one2, const Int& one3, const Int& one4, const Int& one5,                \
    const Int& trayType, const Int& passes, IN(const Real&, diameter), IN(const Real&, traySpacing),       \
    IN(const Real*, weirHeights), IN(const Real*, clearances), IN(const Real*, topWidths),                 \
    IN(const Real*, bottomWidths), const Real* downcomerHeights, const Int* downcomerEdges,                \
    const Real& deckThickness, const Int& valveType, const Real& valveThickness,                           \
    const Int& valveMaterial, IN(const Real&, valveDensity), const Int* valves, const Real& valveLift,     \
    IN(const Real&, holeAreaFraction), const Real& holeDiameter, const Real& capDiameter,                  \
    const Int* caps, const Int* capRows, const Real& capSpacing, const Real& skirtHeight,                  \
    IN(const Real&, overdesign), IN(const Real&, foaming), IN(const Real&, efficiency),                    \
    IN(const Real&, liquidMassFlow), IN(const Real&, vapourMassFlow), IN(const Real&, liquidVolumeFlow),   \
    IN(const Real&, vapourVolumeFlow), IN(const Real&, liquidDensity), IN(const Real&, vapourDensity),     \
    IN(const Real&, liquidViscosity), IN(const Real&, vapourViscosity), IN(const Real&, surfaceTension),   \
    IN(const Real&, flowParameter), IN(const Real&, reducedVapour), const Int& floodingMethod,             \
    IN(const Real&, offCentreToWall), Real* result46, Real* result47, Real* result48, Real* result49,      \
    Real* result50, Real* result51, Real* result52, Real* result53, Real* result54, OUT(Real*, result55),  \
    OUT(Real*, result56), OUT(Real*, result57), OUT(Real*, result58), OUT(Real*, result59),                \
    OUT(Real*, result60), OUT(Real*, result61), OUT(Real*, result62), OUT(Real*, result63),                \
    OUT(Real*, result64), OUT(Real*, result65), OUT(Real*, result66), OUT(Real*, result67),                \
    OUT(Real*, result68), OUT(Real*, result69), OUT(Real*, result70), OUT(Real*, result71),                \
    OUT(Real*, result72), OUT(Real*, result73), OUT(Real*, result74), OUT(Real*, result75),                \
    OUT(Real*, result76), OUT(Real*, result77), OUT(Real*, result78), OUT(Real&, pressureDrop),            \
    OUT(Real&, dryPressureDrop), OUT(Real&, liquidHead), Real* result82, Real* result83, Real* work,       \
    IN(const Real&, pressure), Int* INT, const Int& one87, Real* REAL, const Int& one89,                   \
    const Real& liquidMolarMass, const Real& vapourMolarMass, Real* result92, Real* result93,              \
    const Real& sectionValue1, const Real& sectionValue2, IN(const Real&, aeration), Int& control,         \
    OUT(Real*, result98), OUT(Real*, result99), OUT(Real*, result100), Real* workTail

// clang-format on

extern "C" {
HOST_SYMBOL void HOST_VALUE_FORM(SZR_HPARAM);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(SZR_HPARAM);
HOST_SYMBOL void HOST_VALUE_FORM(SZRX_TRAYRT);
HOST_SYMBOL void HOST_DERIVATIVE_FORM(SZRX_TRAYRT);

/// Opens or closes the work data of one rating. Assumed: the control word and the two results are integers.
HOST_SYMBOL void SZR_TOTRAYRARRAYS(Real* work, Int& control, Int& result3, Int& result4);
HOST_SYMBOL void SZR_FROMTRAYSRARRAYS(Real* work, Int& control);

/// Calculates transport properties and volume flows of the liquid and the vapour on a tray. The given flows are
/// molar, `mode` is from KTS_GET_VQMOD. The library passes the same variables to arguments 22 to 27 as to 34 to
/// 40, apart from the density.
HOST_SYMBOL void SZR_HPTRAN(
    const Int& components, const Int* list, const Int& mode, const Int& mode2, const Int& zero5, const Int& one6,
    const Int& minusOne7, const Int& zero8, const Int& zero9, const Int& minusOne10, const Int& zero11,
    const Real& liquidTemperature, const Real& liquidPressure, const Real* liquid, const Real& liquidFlow,
    const Real* liquid2, const Int& zero17, const Real& vapourTemperature, const Real& vapourPressure,
    const Real* vapour, const Real& vapourFlow, Real& firstMolarMass, Real& result23, Real& firstViscosity,
    Real& result25, Real& firstVolumeFlow, Real& firstSurfaceTension, Real* scratch28, Real* scratch29,
    Real* scratch30, Real* scratch31, Real* scratch32, Real* scratch33, Real& liquidMolarMass, Real& result35,
    Real& liquidDensity, Real& liquidViscosity, Real& result38, Real& liquidVolumeFlow, Real& surfaceTension,
    Real& vapourMolarMass, Real& result42, Real& vapourDensity, Real& vapourViscosity, Real* scratch45,
    Real& result46, Real& vapourVolumeFlow, Real* scratch48, Real* scratch49, Real* scratch50, Real* scratch51,
    Real* scratch52, Real* scratch53, Real* scratch54, Real* scratch55, Real* scratch56, Real* scratch57,
    Real* scratch58, Real* scratch59, Real* scratch60, Real* scratch61, Real* scratch62, Real* scratch63,
    Real* scratch64, Real* scratch65, Real* scratch66, Real* scratch67, Real* scratch68, Real* scratch69,
    Real* scratch70, Real* scratch71, Real* scratch72, Real* scratch73, Real* scratch74, Real* scratch75,
    const Int& one76);
}
