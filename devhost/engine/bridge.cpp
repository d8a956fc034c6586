// The engine's routines for options and component constants, and its flashes for the phases of feeds and for start
// values.
#include <algorithm>
#include <cmath>
#include <string_view>

#include "devhost/engine/flash_block.h"
#include "devhost/engine/phase.h"
#include "devhost/host/calls.h"
#include "devhost/host/streams.h"
#include "devhost/thermo/flash.h"
#include "host/engine/kts.h"
#include "host/engine/opx_units.h"

using namespace devhost;
using namespace tower;

namespace {

// The numbers in the list count from 1, while the model's components count from 0. Values come out
// in the order of the list, so entry k belongs to list[k] and not to component k of the model.
void listConstants(Int components, const Int* list, double Component::*constant, Real* values) {
    for (Int k = 0; k < components; ++k) values[k] = model()[static_cast<int>(list[k] - 1)].*constant;
}

// Pairs the fractions with the range of components that the mixture admits to the chosen phase.
PhaseOf<double> phaseOf(const Mixture& mixture, bool vapour, const Real* fractions) {
    return {mixture, vapour ? mixture.vapour : mixture.liquid, {wordsOf(fractions)}};
}

}  // namespace

void OPX_KTSINIT(Int&) {
    calls::record("OPX_KTSINIT");
}

// Both texts come with explicit lengths, and the comparisons need an exact match, so a padded
// keyword isn't recognised. The error count is raised and never reset here; after an unknown
// option the code stays 0.
void OPX_THERMOP(const char*, const Int&, const char* option, Int& code, const char* value, Int* thermo,
                 Int& errors, std::size_t, std::size_t optionLength, std::size_t valueLength) {
    const std::string_view keyword(option, optionLength), choice(value, valueLength);
    code = 0;
    if (keyword.ends_with(" UNITS"))
        OPX_EUCINDEX(value, code, errors, valueLength);
    else if (keyword == "WATER KVALUE METHOD" && choice == "HC SOLUBILITY")
        code = thermo[Thermo::WaterMethod - 1] = solubilityMethod;
    else
        ++errors;
}

// The position counts from 1 within the list, and 0 means that the list has no water.
void OPX_WATERNDX(const Int& components, const Int* list, Int& position) {
    position = 0;
    for (Int k = 0; k < components; ++k)
        if (list[k] - 1 == model().water()) position = k + 1;
}

void OPX_COMPMW(const Int& components, const Int* list, Real* values, Int&) {
    listConstants(components, list, &Component::molarMass, values);
}
void OPX_COMPSPGR(const Int& components, const Int* list, Real* values, Int&) {
    listConstants(components, list, &Component::gravity, values);
}
void OPX_COMPNBP(const Int& components, const Int* list, Real* values, Int&) {
    listConstants(components, list, &Component::boilingPoint, values);
}

// devhost has only one property model to select. Tests check that the first two routines are called in pairs.
void KTS_SET_VQMOD(const Int& one, const Int* propertyOptions) {
    calls::record("KTS_SET_VQMOD", one, propertyOptions[0]);
}
void KTS_RESET_VQMOD() {
    calls::record("KTS_RESET_VQMOD");
}
void KTS_GET_VQMOD(const Int&, Int& mode) {
    mode = 1;
}

// Settles the phase of a feed by flashing it at the stage's pressure with its enthalpy unchanged.
// A code that already says vapour or liquid is kept. Both phases remain the answer if the stream
// isn't calculated, has no flow, or its flash doesn't converge.
void KTS_TWRMC_AUTO_PHASE(const char*, const Int&, const Int& stream, const Int&, const Int*, const Int*,
                          const Int*, const Real& stagePressure, Int& phaseCode, std::size_t) {
    calls::record("KTS_TWRMC_AUTO_PHASE", stagePressure);
    if (phaseCode == PhaseCode::Vapour || phaseCode == PhaseCode::Liquid) return;
    phaseCode = PhaseCode::Both;
    if (!streams::calculated(stream)) return;
    const auto feed = streams::read(stream);
    if (!(feed.total > 0)) return;
    // The stream's enthalpy is for its whole flow, but the flash takes it per unit of flow; the
    // check above prevents a division by zero.
    const FlashResult flash = flashPH(model(), feed.flows, stagePressure, feed.enthalpy / feed.total);
    if (flash.converged && flash.vapourFraction <= 0) phaseCode = PhaseCode::Liquid;
    if (flash.converged && flash.vapourFraction >= 1) phaseCode = PhaseCode::Vapour;
}

// Finds the temperature at which one phase has the given enthalpy, then its volume there. The
// temperature passed in is the starting point, and each phase code except liquid counts as vapour.
void KTS_FINDT(const Int& components, const Int* list, const Int* thermo, const Int& phaseCode,
               const Real* fractions, Real& temperature, const Real& pressure, const Real& enthalpy,
               Real& volume) {
    const Mixture mixture(components, list, thermo);
    const bool vapour = phaseCode != PhaseCode::Liquid;
    const auto phase = phaseOf(mixture, vapour, fractions);
    for (int step = 0; step < 50; ++step) {  // Newton's method; the difference is exact for a quadratic enthalpy
        Real below = 0, at = 0, above = 0;
        phase.enthalpy(vapour, temperature - 1, {&below}, 0);
        phase.enthalpy(vapour, temperature, {&at}, 0);
        phase.enthalpy(vapour, temperature + 1, {&above}, 0);
        if (!(above > below)) break;  // the phase has no components
        // The slope is (above - below) / 2, since the two points are 2 degrees apart; hence the
        // factor 2.
        const double change = 2 * (enthalpy - at) / (above - below);
        // A step can at most halve the temperature, which keeps it positive: from 400, a change of
        // -300 gives 200 and not 100.
        temperature = std::max(temperature + change, 0.5 * temperature);
        if (std::abs(change) < 1e-11) break;
    }
    phase.volume(vapour, temperature, pressure, {&volume}, 0);
}

// Fills the flash block with start values from a flash at the inlet's pressure and enthalpy. The
// positions of single variables count from 1, but base is the number of words before the block, so
// x[base] is its first word.
void KTS_PHEQINI(const Int&, const Int&, const Int&, const Int& base, const Int&, const Int&, const Int&,
                 const Int& components, const Int* list, const Int&, const Int* thermo, const Int*, const Int&,
                 const Int&, const Int&, const Int&, const Int&, const Int&, Real* x, const Int& inFlow,
                 const Int& inTemperature, const Int& inPressure, const Int& inEnthalpy, const Int&,
                 const Int& inFractions, const Int&, const Int&, const Int&, const Int& temperature, const Int&,
                 const Int&, const Int& volume, const Int&, const Int&, Int& errors) {
    const Mixture mixture(components, list, thermo);
    const Real* z = x + inFractions - 1;
    const double flow = x[inFlow - 1], P = x[inPressure - 1];

    // The flash block has no free-water phase, so water always counts as dissolved in a mixture.
    const FlashResult flash =
        flashPH(model(), mixture.spread(z, mixture.all()), P, x[inEnthalpy - 1], FreeWater::No);
    // A failed flash counts as an error only if there is flow. In either case the block gets
    // usable values: all liquid at the inlet temperature.
    if (!flash.converged && flow > 0) ++errors;
    const double T = flash.converged ? flash.T : x[inTemperature - 1];
    const double vapourFraction = flash.converged ? flash.vapourFraction : 0;
    x[temperature - 1] = T;
    x[base] = vapourFraction;

    enum { Flow, Temperature, Pressure, Enthalpy, Volume, Fractions };  // the first words of a part
    const bool steam = mixture.onlyWater(z, mixture.all());
    x[volume - 1] = 0;
    for (const bool vapour : {true, false}) {
        const double share = vapour ? vapourFraction : 1 - vapourFraction;
        // The vapour part follows the vapour fraction, and the liquid part follows the vapour
        // part. With 3 components a part has 12 words, so the parts start at x[base + 1] and
        // x[base + 13].
        Real* words = x + base + 1 + (vapour ? 0 : flashPartWords(components));
        Real *fractions = words + Fractions, *fugacities = fractions + components + 1,
             &sum = fractions[components];
        sum = 0;
        for (Int k = 0; k < components; ++k) {
            // For water alone, K is its vapour pressure over P, which is 1 at the boiling point,
            // so both parts can then have the same composition.
            const double K = steam ? model().vapourPressure(mixture[k], T) / P : model().kValue(mixture[k], T, P);
            const bool inBoth = mixture.inBoth().holds(k);
            const bool held = (vapour ? mixture.vapour : mixture.liquid).holds(k);
            fractions[k] = 0;
            // With z = 0.5, K = 2 and a vapour fraction of 0.5, the liquid gets 0.5 / 1.5 = 0.333
            // and the vapour 0.667. A component held by one phase only is divided by that phase's
            // share, or left as z if the share is 0.
            if (inBoth)
                fractions[k] = z[k] * (vapour ? K : 1) / (1 - vapourFraction + vapourFraction * K);
            else if (held)
                fractions[k] = z[k] / (share > 0 ? share : 1);
            // With K on the liquid side and 1 on the vapour side, the block's equilibrium row y *
            // 1 - x * K starts at zero.
            fugacities[k] = inBoth && !vapour ? K : 1;
            sum += fractions[k];
        }
        words[Flow] = share * flow;
        words[Temperature] = T;
        words[Pressure] = P;
        phaseOf(mixture, vapour, fractions).enthalpy(vapour, T, {words}, Enthalpy);
        phaseOf(mixture, vapour, fractions).volume(vapour, T, P, {words}, Volume);
        // Adds up the stream's volume, weighted by the shares, which is why it's set to 0 before
        // the loop.
        x[volume - 1] += share * words[Volume];
    }
}
