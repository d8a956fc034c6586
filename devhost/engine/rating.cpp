// The rating of one tray for the equation-oriented model. The formulas are in thermo/tray.h.
#include <algorithm>

#include "devhost/engine/phase.h"
#include "devhost/host/calls.h"
#include "devhost/thermo/transport.h"
#include "devhost/thermo/tray.h"
#include "host/hdb.h"
#include "host/hydraulics/szr_rating.h"

// The host's argument lists are fixed, and this simple model needs only some of the arguments.
#pragma GCC diagnostic ignored "-Wunused-parameter"

namespace devhost {
namespace {

/// The value of the control word between SZR_TOTRAYRARRAYS and SZR_FROMTRAYSRARRAYS.
constexpr Int open = 1;

// Writes element 0 of both results. The type S selects the form: with double only the values are
// stored, with Sloped their derivatives too.
template <class S>
void hydraulicParameters(const TrayLoads<S>& loads, const S& vapourVolumeFlow, Active<S> parameter,
                         Active<S> reduced) {
    // Without vapour the parameter is set to 0 instead of being calculated. valueOf compares the
    // plain number, so both forms take the same branch. The constant S(0.0) carries no terms, so
    // its derivatives in all directions are stored as 0.
    parameter.set(0, valueOf(loads.vapour) == 0 ? S(0.0) : flowParameter(loads));
    reduced.set(0, reducedVapour(vapourVolumeFlow, loads.liquidDensity, loads.vapourDensity));
}

// Calculates the three parts of the pressure drop together and writes each to element 0 of its
// output. Input that can't be rated gives missing values, not an error.
template <class S>
void rate(Int control, Real diameter, Int passes, Real weirHeight, const TrayLoads<S>& loads, const S& aeration,
          Active<S> total, Active<S> dry, Active<S> head) {
    TrayShape tray{diameter};
    // A given count below 1 is raised to 1, so 0 becomes 1.0 and 2 stays 2.0. If the count or the
    // weir height isn't given, the tray keeps the default from TrayShape.
    if (tower::given(passes)) tray.passes = static_cast<double>(std::max<Int>(passes, 1));
    if (tower::given(weirHeight)) tray.weirHeight = weirHeight;
    const S missing = tower::missingReal();
    // SZR_TOTRAYRARRAYS must have set the control word first. After SZR_FROMTRAYSRARRAYS it is 0,
    // and then even a valid diameter gives missing results.
    const bool known = control == open && tower::given(diameter) && diameter > 0;
    // The missing value has type S, so both branches give the same type. In the derivative form it
    // is a constant, and its slopes are stored as 0.
    const auto drop = known ? trayDrop(tray, loads, aeration) : TrayDrop<S>{missing, missing, missing};
    total.set(0, drop.total);
    dry.set(0, drop.dry);
    head.set(0, drop.liquidHead);
}

}  // namespace
}  // namespace devhost

using namespace devhost;

// The braces fill TrayLoads by position, so this order must follow its members. Swapped entries
// would still compile, since all have the same type.
#define LOADS(A) \
    { A(liquidMassFlow)[0], A(vapourMassFlow)[0], A(liquidDensity)[0], A(vapourDensity)[0] }

// A is DEVHOST_PLAIN or DEVHOST_SLOPED. The names are parameters of the routine in which the macro
// is expanded, so they must match the host's declaration. The sloped form also needs g_ and ldg_
// parameters for each of them.
#define PARAMETERS(A) hydraulicParameters(LOADS(A), A(vapourVolumeFlow)[0], A(flowParameter), A(reducedVapour))
DEVHOST_BOTH_FORMS(SZR_HPARAM, PARAMETERS)

// All real inputs are recorded, since these formulas use only a few. For an array, the first element is recorded.
#define RATE(A)                                                                                                  \
    calls::record("SZRX_TRAYRT", diameter, traySpacing, *weirHeights, *clearances, *topWidths, *bottomWidths,    \
                  *downcomerHeights, deckThickness, valveThickness, valveDensity, valveLift, holeAreaFraction,   \
                  holeDiameter, capDiameter, capSpacing, skirtHeight, overdesign, foaming, efficiency,           \
                  offCentreToWall, liquidMassFlow, vapourMassFlow, liquidVolumeFlow, vapourVolumeFlow,           \
                  liquidDensity, vapourDensity, liquidViscosity, vapourViscosity, surfaceTension, flowParameter, \
                  reducedVapour, pressure, liquidMolarMass, vapourMolarMass, aeration, sectionValue1,            \
                  sectionValue2);                                                                                \
    rate(control, diameter, passes, weirHeights[0], LOADS(A), A(aeration)[0], A(pressureDrop),                   \
         A(dryPressureDrop), A(liquidHead))
DEVHOST_BOTH_FORMS(SZRX_TRAYRT, RATE)

void SZR_TOTRAYRARRAYS(Real* work, Int& control, Int& result3, Int& result4) {
    // The caller's array must hold at least ratingWorkWords words, since all of them are
    // overwritten.
    std::fill_n(work, tower::ratingWorkWords, 0.0);
    control = devhost::open;
    result3 = result4 = 0;
}

void SZR_FROMTRAYSRARRAYS(Real*, Int& control) {
    // Later ratings with this control word return missing values until SZR_TOTRAYRARRAYS sets it
    // to 1 again.
    control = 0;
}

// Calculates the properties of the vapour and of the liquid, each at its own temperature and
// pressure. Molar mass and molar volume come first, because density and volume flow are derived
// from them.
void SZR_HPTRAN(const Int& components, const Int* list, const Int& mode, const Int& mode2, const Int&, const Int&,
                const Int&, const Int&, const Int&, const Int&, const Int&, const Real& liquidTemperature,
                const Real& liquidPressure, const Real* liquid, const Real& liquidFlow, const Real* liquid2,
                const Int&, const Real& vapourTemperature, const Real& vapourPressure, const Real* vapour,
                const Real& vapourFlow, Real& firstMolarMass, Real& result23, Real& firstViscosity, Real& result25,
                Real& firstVolumeFlow, Real& firstSurfaceTension, Real*, Real*, Real*, Real*, Real*, Real*,
                Real& liquidMolarMass, Real& result35, Real& liquidDensity, Real& liquidViscosity, Real& result38,
                Real& liquidVolumeFlow, Real& surfaceTension, Real& vapourMolarMass, Real& result42,
                Real& vapourDensity, Real& vapourViscosity, Real*, Real& result46, Real& vapourVolumeFlow, Real*,
                Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*,
                Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*, Real*,
                const Int&) {
    const Mixture mixture(components, list);
    const PhaseOf<double> below(mixture, mixture.all(), {wordsOf(vapour)}),
        above(mixture, mixture.all(), {wordsOf(liquid)});
    // For example, a molar mass of 18 and a volume of 0.02 give a density of 900, and a flow of 5
    // gives a volume flow of 0.1.
    Real vapourVolume = 0, liquidVolume = 0;
    below.molarMass({&vapourMolarMass}, 0);
    below.volume(true, vapourTemperature, vapourPressure, {&vapourVolume}, 0);
    // The namespace is needed here and in the liquid's calls below: the output parameter of the
    // same name would otherwise hide the function.
    below.mean([](int c, double T) { return devhost::vapourViscosity(model()[c], T); }, vapourTemperature,
               {&vapourViscosity}, 0);
    vapourDensity = vapourMolarMass / vapourVolume;
    vapourVolumeFlow = vapourFlow * vapourVolume;

    above.molarMass({&liquidMolarMass}, 0);
    above.volume(false, liquidTemperature, liquidPressure, {&liquidVolume}, 0);
    above.mean([](int c, double T) { return devhost::liquidViscosity(model()[c], T); }, liquidTemperature,
               {&liquidViscosity}, 0);
    above.mean([](int c, double T) { return devhost::surfaceTension(model()[c], T); }, liquidTemperature,
               {&surfaceTension}, 0);
    // A liquid volume of 0 gives density 0 instead of a division by zero. The volume flow is then
    // 0 as well.
    liquidDensity = liquidVolume > 0 ? liquidMolarMass / liquidVolume : 0;
    liquidVolumeFlow = liquidFlow * liquidVolume;

    // The liquid's results are returned a second time in these outputs, so the copies must follow
    // the calculations above.
    firstMolarMass = liquidMolarMass;
    firstViscosity = liquidViscosity;
    firstVolumeFlow = liquidVolumeFlow;
    firstSurfaceTension = surfaceTension;
    // These outputs aren't calculated here. They are marked as missing, so the caller doesn't read
    // old values in them.
    result23 = result25 = result35 = result38 = result42 = result46 = tower::missingReal();
}
