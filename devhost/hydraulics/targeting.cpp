// Substitutes for the host's column targeting and flooding limits. The ideal flows are a share of the actual ones
// (CU_CTGCAL), and simple formulas give the other profiles, so that all lists have realistic values.
#include "host/hydraulics/targeting.h"

#include <algorithm>
#include <cmath>

#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/text.h"
#include "devhost/hydraulics/fluid.h"
#include "devhost/thermo/model.h"
#include "host/hdb.h"
#include "host/messages.h"

using namespace devhost;
using tower::given;
using tower::missingReal;

namespace {

/// Returns a mixture for its molar mass and standard volume, which don't depend on phase or temperature.
Fluid mixtureOf(Int stage, Int components, const Int* list, const Real* fractions) {
    Fluid mixture(Fluid::Liquid, components, list);
    mixture.add(1, referenceTemperature, fractions + stage * components);
    return mixture;
}

Real times(Real flow, Real factor) {
    return given(flow) && given(factor) ? flow * factor : missingReal();
}

}  // namespace

/// Calculates the share of each component that leaves with each product.
void CU_SPFTAR(const Int& components, const Int& products, const Int*, const Real* flows, Real* splits) {
    calls::record("CU_SPFTAR", products);
    for (Int c = 0; c < components; ++c) {
        Real total = 0;
        for (Int p = 0; p < products; ++p) total += flows[p * components + c];
        for (Int p = 0; p < products; ++p)
            splits[p * components + c] = total > 0 ? flows[p * components + c] / total : 0;
    }
}

/// Chooses the keys of each stage. With every method, these are the two components whose K-values enclose 1.
void TGT_KEYSEL(const Int& stages, const Int& components, const Int& method, const Int*, const Real* kValues,
                const Real*, const Real*, const Real*, const Real*, const Real*, const Real&, const Real&,
                const Int*, Real*, const Int& keyEntries, const Int* from, const Int* to, const Int& firstGroups,
                const Int& secondGroups, const Int* groups, const Int&, const Int&, Int*, Int* keyMarks,
                Int* notes1, Int* notes2, Int* notes3, Int& note1, Int& note2, Int& note3, Int& note4, const Int&,
                const Int*, const Int* candidates, const Real&, Int* text1, Int* text2, Int* text3, const Int&,
                Real*) {
    // Records the method, the candidates, then stages and both groups of each given key. A list starts with its
    // count.
    calls::Call call{"TGT_KEYSEL", {static_cast<Real>(method)}};
    const auto note = [&](const Int* first, Int count) {
        call.arguments.insert(call.arguments.end(), first, first + count);
    };
    note(candidates, 1 + *candidates);
    for (Int e = 0; e < keyEntries; ++e) {
        note(from + e, 1);
        note(to + e, 1);
        for (const Int start : {firstGroups, secondGroups}) {
            const Int* const pair = groups + start - 1 + 2 * e;
            note(pair, 1);
            note(groups + pair[1] - 1, pair[0]);
        }
    }
    calls::add(call);
    note1 = note2 = note3 = note4 = 0;
    for (Int* notes : {notes1, notes2, notes3}) std::fill_n(notes, stages, 0);
    for (Int first = 0; first < stages * components; first += components) {
        Int light = -1, heavy = -1;
        for (Int i = first; i < first + components; ++i) {
            const Real K = kValues[i];
            if (given(K) && K >= 1 && (light < 0 || K < kValues[light])) light = i;
            if (K < 1 && (heavy < 0 || K > kValues[heavy])) heavy = i;
        }
        for (Int i = first; i < first + components; ++i) {
            keyMarks[i] = i == light ? 1 : i == heavy ? -1 : 0;
            Int words[3];
            packText(i == light ? "LIGHT KEY" : i == heavy ? "HEAVY KEY" : "", words, 3);
            text1[i] = words[0];
            text2[i] = words[1];
            text3[i] = words[2];
        }
    }
}

/// Calculates the targets. The heat flow to a stage is the heat of condensation of the vapour from the stage
/// below. This heat loses exergy as its temperature falls.
void TGT_TGTAR(const Int& stages, const Int&, const Real* targetVapour, const Real* vapour, const Real*,
               const Real*, const Real* targetLiquid, const Real* liquid, const Real*, const Real* temperature,
               const Real* targetVapourEnthalpy, const Real* vapourEnthalpy, const Real* targetLiquidEnthalpy,
               const Real* liquidEnthalpy, const Real* targetVapourEntropy, const Real* vapourEntropy,
               const Real* targetLiquidEntropy, const Real* liquidEntropy, const Real* duty, Real* enthalpyDeficit,
               Real*, const Int*, Real* minimumLiquid, Real* minimumVapour, Real* exergyLoss, Real* carnotFactor,
               Int* notes, Int& status, Real* actualEnthalpy, const Real&, const Real& ambient) {
    calls::record("TGT_TGTAR top stage", *targetVapour, *vapour, *targetLiquid, *liquid, *temperature,
                  *targetVapourEnthalpy, *vapourEnthalpy, *targetLiquidEnthalpy, *liquidEnthalpy,
                  *targetVapourEntropy, *vapourEntropy, *targetLiquidEntropy, *liquidEntropy, *duty);
    std::fill_n(notes, stages, 0);
    // A column that was calculated without its hydraulics has no targets.
    status = answers().targetingError != 0 || !given(targetVapour[0]) ? 1 : 0;
    if (status != 0) return;
    const auto carnot = [&](Int i) { return 1 - ambient / temperature[i]; };
    for (Int i = 0; i < stages; ++i) {
        const Int below = std::min(i + 1, stages - 1);
        const Real rises = below > i ? 1 : 0;
        minimumLiquid[i] = targetLiquid[i];
        minimumVapour[i] = rises * targetVapour[below];
        enthalpyDeficit[i] = minimumVapour[i] * (targetVapourEnthalpy[below] - targetLiquidEnthalpy[i]);
        actualEnthalpy[i] = rises * vapour[below] * (vapourEnthalpy[below] - liquidEnthalpy[i]);
        carnotFactor[i] = carnot(i);
        exergyLoss[i] = std::abs(actualEnthalpy[i] * (carnot(below) - carnot(i)));
    }
}

void TGT_KEYERR(const Int& section, const Int&, const Int*, const Int*, const Int*, const Int*, const Int&,
                const Int&, const Int&, Int&, const Int&, const Int*, const Int*, Int& blockStatus, const Int&) {
    if (answers().targetingError == 0) return;
    messages::add(
        {"KEYERR", tower::Warning, 1, {"COLUMN TARGETING FAILED IN SECTION " + std::to_string(section)}});
    blockStatus = answers().targetingError;
}

void TGT_VMINCV(const Int& stages, const Int& components, const Int* list, const Real* fractions,
                const Real* moles, const Int& mode, Real* mass, const Int& wantVolume, Real* volume) {
    for (Int i = 0; i < stages; ++i) {
        const Fluid mixture = mixtureOf(i, components, list, fractions);
        if (mode != 0) mass[i] = times(moles[i], mixture.molarMass());
        if (tower::isTrue(wantVolume)) volume[i] = times(moles[i], mixture.standardVolume());
    }
}

/// Calculates the flows at which the stages flood. Liquid and vapour increase in proportion, so the flow parameter
/// is constant, and the approach to flood is proportional to the flows.
void SZR_VFLOOD(const Int& stages, const Int& components, const Int* list, const Real* approach,
                const Real* massLoad, const Real* fractions, Real* moles, Real* mass, const Int& wantVolume,
                Real* volume) {
    for (Int i = 0; i < stages; ++i) {
        const Fluid mixture = mixtureOf(i, components, list, fractions);
        const bool known = given(approach[i]) && approach[i] > 0;
        mass[i] = known ? massLoad[i] / approach[i] : missingReal();
        moles[i] = times(mass[i], 1 / mixture.molarMass());
        if (tower::isTrue(wantVolume)) volume[i] = times(moles[i], mixture.standardVolume());
    }
}
