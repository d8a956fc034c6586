// The properties and rows that the equation-oriented engine evaluates. Each is written once for its value form and
// its derivative form.
#include <algorithm>

#include "devhost/engine/flash_block.h"
#include "devhost/engine/phase.h"
#include "devhost/engine/units.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/text.h"
#include "devhost/thermo/stream_property.h"
#include "devhost/thermo/transport.h"
#include "host/engine/opx_properties.h"
#include "host/hdb.h"

// The host's argument lists are fixed, and this simple model needs only some of the arguments.
#pragma GCC diagnostic ignored "-Wunused-parameter"

namespace devhost {
namespace {

using namespace tower;

// Results are stored at the positions of ThermoResult, less 1, and fugacities by the component's
// position in the call.
template <class S>
struct PhaseArguments {
    Active<S> fractions, results, fugacities;
};

// Writes one phase's share of OPX_THERMO. Viscosity, surface tension and fugacities are written
// only under the conditions below; otherwise their elements keep what the caller had there.
template <class S>
void phaseProperties(const Int* thermo, const Mixture& mixture, bool vapour, const PhaseArguments<S>& at,
                     const S& T, const S& P) {
    const PhaseOf<S> phase(mixture, vapour ? mixture.vapour : mixture.liquid, at.fractions);
    phase.volume(vapour, T, P, at.results, ThermoResult::MolarVolume - 1);
    phase.enthalpy(vapour, T, at.results, ThermoResult::Enthalpy - 1);
    at.results.set(ThermoResult::EnthalpyOffset - 1, 0.0);  // the model has no heats of formation
    if (thermo[Thermo::Viscosity - 1] == 1)
        phase.mean(
            [&](int c, auto t) {
                return vapour ? vapourViscosity(model()[c], t) : liquidViscosity(model()[c], t);
            },
            T, at.results, ThermoResult::Viscosity - 1);
    if (thermo[Thermo::SurfaceTension - 1] == 1 && !vapour)
        phase.mean([](int c, auto t) { return surfaceTension(model()[c], t); }, T, at.results,
                   ThermoResult::SurfaceTension - 1);
    if (thermo[Thermo::Mode - 1] == ThermoMode::OnePhase) return;  // no phase equilibrium
    if (!vapour) return phase.liquidFugacities(T, P, at.fugacities);
    // The vapour is an ideal gas, so every component of the call gets 1, including those that the
    // vapour can't contain.
    for (Int k = 0; k < mixture.count; ++k) at.fugacities.set(k, 1.0);
}

template <class S>
void properties(const Int* thermo, Int phase, const Mixture& mixture, const PhaseArguments<S>& liquid,
                const PhaseArguments<S>& vapour, const S& T, const S& P, Int& status) {
    // Counts the calls that still have to fail: with 2, this call fails and 1 remains. The
    // condition is negated so that a temperature or pressure of NaN fails as well. A failed call
    // writes no results and adds 1 to status.
    Int& failing = answers().failingProperties;
    if (failing > 0 || !(valueOf(T) > 0 && valueOf(P) > 0)) {
        failing = std::max<Int>(failing - 1, 0);
        ++status;
        return;
    }
    if (phase == PhaseCode::Liquid || phase == PhaseCode::Both)
        phaseProperties(thermo, mixture, false, liquid, T, P);
    // Any code except Liquid calculates the vapour, so Both passes through the two branches.
    if (phase != PhaseCode::Liquid) phaseProperties(thermo, mixture, true, vapour, T, P);
}

template <class S>
void molarMass(const Mixture& mixture, Active<S> fractions, Active<S> result) {
    // The fractions don't belong to a certain phase here, so the mean covers the whole list rather
    // than the range of a phase.
    PhaseOf<S>(mixture, mixture.all(), fractions).molarMass(result, 0);
}

template <class S>
void standardVolume(const Mixture& mixture, Active<S> fractions, Active<S> result) {
    // The zeros are never used: the volume of a liquid is a mean of constants, and only the branch
    // for a vapour reads temperature and pressure.
    PhaseOf<S>(mixture, mixture.all(), fractions).volume(false, 0.0, 0.0, result, 0);
}

// The numeric counterpart of Pattern in patterns.cpp: flashBlock writes its rows through the same
// set, add and median. Rows count from 1, words from 0.
template <class S>
struct Residuals {
    Active<S> words;

    void set(Int row, const S& value) const { words.set(row - 1, value); }
    void add(Int row, const S& value) const { words.add(row - 1, value); }
    /// Returns the median of three values with a >= c.
    static S median(const S& a, const S& b, const S& c) {
        // Limits b to the range from c to a. With a = 1 and c = 0, b = 0.4 stays, 1.3 gives a and
        // -0.2 gives c. The chosen value brings its own slopes along, so the derivatives follow
        // the branch in force.
        return valueOf(b) > valueOf(a) ? a : valueOf(b) < valueOf(c) ? c : b;
    }
};

template <class S>
void flash(Active<S> residuals, FlashRows at, Int components, Int firstInLiquid, Int lastInVapour,
           const FlashVariables<Active<S>>& variables) {
    // The list is null, so the mixture can tell positions and ranges but not the numbers in the
    // property model. The limits come as arguments instead of from a thermo array.
    Mixture mixture(components, nullptr);
    mixture.narrow(firstInLiquid, lastInVapour);
    Residuals<S> rows{residuals};
    flashBlock(rows, at, mixture, variables);
}

/// Whether a stream is a vapour. Streams of the model have one phase, but a property set for all phases doesn't
/// specify which. A vapour is nearer to its dew point than to its bubble point.
bool isVapour(Int phase, const std::vector<double>& z, double T, double P) {
    enum : Int { Any = 0, Vapour = 1 };
    // A code that is neither 0 nor 1 means liquid.
    if (phase != Any) return phase == Vapour;
    double boiling = 0, condensing = 0;
    for (int c = 0; c < model().size(); ++c) {
        boiling += z[c] * model().kValue(c, T, P);
        condensing += z[c] / model().kValue(c, T, P);
    }
    // For a pure component with K = 2 the sums are 2 and 0.5, so it is a vapour; with K = 0.5 they
    // swap and it is a liquid. Both sums grow in proportion to z, so fractions that don't add up
    // to 1 give the same answer. A tie counts as liquid.
    return boiling > condensing;
}

template <class S>
struct StreamArguments {
    Active<S> T, P, flow, fractions;
};

// The residual is the variable minus the calculated property. If the model can't supply the
// property, the residual is the variable itself, outcome is 1 and status rises by 1. Outcome is
// set anew by each call, while status accumulates.
template <class S>
void propertyRow(Active<S> residuals, Int row, const S& value, const Mixture& mixture,
                 const StreamArguments<S>& stream, PropertyName name, Int phase, Int& outcome, Int& status) {
    StreamState state{*stream.T.values, *stream.P.values, *stream.flow.values};
    // Puts the amounts in the order of the property model, which isVapour and streamProperty work
    // with. They then go to one phase of the state only.
    const std::vector<double> z = mixture.spread(stream.fractions.values, mixture.all());
    (isVapour(phase, z, state.T, state.P) ? state.vapour : state.liquid) = z;
    const auto property = streamProperty(model(), name, state);
    outcome = property ? 0 : 1;
    status += outcome;
    residuals.set(row - 1, value - (property ? property->value : 0.0));
    if constexpr (std::is_same_v<S, Sloped>) {
        if (!property) return;
        const auto follow = [&](double slope, const S& argument) {
            // The property is subtracted in the residual, hence the minus sign. The value 0 leaves
            // the residual as it is, so this adds slopes only.
            residuals.add(row - 1, chain(Dual(0, -slope), argument));
        };
        follow(property->toTemperature, stream.T[0]);
        follow(property->toPressure, stream.P[0]);
        follow(property->toFlow, stream.flow[0]);
        // The slopes to amounts are in the order of the property model, the fractions in that of
        // the call, so mixture[k] translates between them.
        for (Int k = 0; k < mixture.count; ++k) follow(property->toAmounts[mixture[k]], stream.fractions[k]);
    }
}

template <class S>
void convert(Int fromUnit, Int toUnit, const S& value, Active<S> result, Int& status) {
    const UnitOfMeasure *from = unitOfMeasure(fromUnit), *to = unitOfMeasure(toUnit);
    // The pointers are tested first, since an unknown unit has no kind to compare. If a unit is
    // unknown or the kinds differ, the result isn't written and status rises by 1.
    if (from && to && from->si == to->si)
        result.set(0, converted(value, *from, *to));
    else
        ++status;
}

}  // namespace
}  // namespace devhost

using namespace devhost;

// clang-format off
#define THERMO(A)                                                                                             \
    properties(thermo, phase, {components, list, thermo}, {A(liquid), A(liquidResults), A(liquidFugacity)},   \
               {A(vapour), A(vapourResults), A(vapourFugacity)}, A(temperature)[0], A(pressure)[0], status)
// The macro's body is written once in terms of A, which wraps the arguments that can carry slopes.
// Codes, lists and status are passed as they are. The liquid's arrays must come before the
// vapour's, as in the parameters of properties().
DEVHOST_BOTH_FORMS(OPX_THERMO, THERMO)

#define MOLAR_MASS(A) molarMass({components, list}, A(fractions), A(result))
DEVHOST_BOTH_FORMS(OPX_STREAMMW, MOLAR_MASS)

#define STANDARD_VOLUME(A) standardVolume({components, list}, A(fractions), A(result))
DEVHOST_BOTH_FORMS(OPX_STDMVOL, STANDARD_VOLUME)

#define FLASH(A)                                                                                              \
    flash(A(residuals), {enthalpyRow, volumeRow, firstRow}, components, firstInLiquid, lastInVapour,          \
          {{A(flow), A(temperature), A(pressure), A(enthalpy), A(volume), A(fractions)},                      \
           A(vapourFraction),                                                                                 \
           {{A(vapourFlow), A(vapourTemperature), A(vapourPressure), A(vapourEnthalpy), A(vapourVolume),      \
             A(vapour)}, A(vapourSum), A(vapourFugacity)},                                                    \
           {{A(liquidFlow), A(liquidTemperature), A(liquidPressure), A(liquidEnthalpy), A(liquidVolume),      \
             A(liquid)}, A(liquidSum), A(liquidFugacity)},                                                    \
           {A(computedVapourEnthalpy), A(computedVapourVolume), A(computedVapourFugacity)},                   \
           {A(computedLiquidEnthalpy), A(computedLiquidVolume), A(computedLiquidFugacity)}})
DEVHOST_BOTH_FORMS(OPX_FLASH, FLASH)

// The fugacity coefficient of pure water is its vapour pressure divided by the pressure.
#define SATURATION(A) A(saturation).set(0, A(pureWater)[0])
DEVHOST_BOTH_FORMS(OPX_MAXSOL_CHECK, SATURATION)

// A property set has a qualifier; a property that the block names has the percentage instead.
#define PROPERTY_ROW(A)                                                                                       \
    calls::record("OPX_PROPSETRES", outletWord);                                                              \
    propertyRow(A(residuals), row, A(value)[0], {components, list},                                           \
                {A(temperature), A(pressure), A(flow), A(fractions)},                                         \
                {unpackTrimmed(propertyName, 2), given(qualifier1) ? qualifier1 : percent}, phase, outcome, status)
DEVHOST_BOTH_FORMS(OPX_PROPSETRES, PROPERTY_ROW)

#define CONVERT(A) convert(fromUnit, toUnit, A(value)[0], A(result), status)
DEVHOST_BOTH_FORMS(OPX_EUCX, CONVERT)
// clang-format on
