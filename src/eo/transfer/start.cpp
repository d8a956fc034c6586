/*
 * Fills the model's variable vector with start values from the sequential solution.
 * initialiseVariables prepares the shared profiles once, then takes the main column and each
 * stripper in turn: SQ2EQX clears the section's slice and runs the steps, which build on variables
 * that earlier steps have set. The Start methods are the tools of these steps and translate
 * between states and variable numbers, where 0 stands for a variable that the stream lacks.
 * Specifications come last, because their property residuals read the streams' variables.
 */
#include "eo/transfer/start.h"

#include <algorithm>

#include "block/words/results.h"
#include "eo/residuals/residuals.h"
#include "eo/transfer/listings.h"
#include "eo/transfer/transfer.h"
#include "host/cu.h"
#include "host/engine/kts.h"

namespace tower::transfer {

Start::Start(const Model& whole, const ColumnSection& column, const SequentialData& sequential)
    : model(whole),
      tower(whole.tower),
      section(column),
      data(sequential),
      profiles(sequential.profiles),
      properties(whole, column),
      x(whole, column) {}

// The fractions are a view of the variables, not a copy, so a later change to the stream also
// shows in the portion.
Portion Start::portion(const StreamKind& kind, Int item) const {
    const StreamNumbers s = stream(kind, item);
    return {x[s.M], {x[s.T], x[s.P], x[s.H], x[s.MV], x.run(s.Z)}};
}

std::vector<Portion> Start::enteringVapours(Int stage) const {
    std::vector<Portion> parts;
    if (const Int below = section.vapourFromBelow(stage)) parts.push_back(portion(Streams::Vapour, below));
    for (const Int feed : section.vapourFeedsOf(stage)) parts.push_back(portion(Streams::FeedVapour, feed));
    return parts;
}

void Start::set(const StreamNumbers& s, Real flow, const State& state) const {
    const std::pair<Int, Real> values[] = {
        {s.M, flow}, {s.T, state.T}, {s.P, state.P}, {s.H, state.H}, {s.MV, state.MV}};
    for (const auto& [number, value] : values)
        if (number != 0) x[number] = value;
    // The state's own length counts: a state without fractions, such as pure water's, leaves these
    // variables unchanged.
    if (s.Z != 0) copy(state.z, x.run(s.Z), state.z.length());
}

// Weights each portion by its share of the flow. For 30 at 100 degrees and 10 at 60, the shares
// are 0.75 and 0.25 and the mean temperature is 90. That temperature is just an estimate, since
// enthalpy is what mixing conserves; callers that need a better one set or solve for it
// afterwards.
void Start::mix(const StreamNumbers& s, const std::vector<Portion>& portions, const State& own) const {
    Real flow = 0;
    for (const Portion& portion : portions) flow += portion.flow;
    if (flow == 0) return set(s, 0, own);

    std::vector<Real> fractions(section.components());
    State mean{.P = own.P, .z = {fractions.data(), section.components()}};
    for (const auto& [part, state] : portions) {
        const Real share = part / flow;
        mean.T += share * state.T;
        mean.H += share * state.H;
        mean.MV += share * state.MV;
        for (Int c = 1; c <= section.components(); ++c) mean.z[c] += share * state.z[c];
    }
    set(s, flow, mean);
}

// The mole flow must be set before, and so must the molar volume if the stream has a volume flow.
void Start::setOtherFlows(const StreamNumbers& s, Int phase, Properties::PerMole perMole) const {
    const Real factor = phase == PhaseCode::Vapour ? section.vapourVolumeFactor() : section.liquidVolumeFactor();
    x[s.W] = perMole.mass * section.massFlowFactor() * x[s.M];
    if (s.V != 0) x[s.V] = x[s.MV] * factor * x[s.M];
    if (s.SV != 0) x[s.SV] = perMole.standardVolume * factor * x[s.M];
}

void Start::setProduct(const StreamNumbers& s, Int phase, Real flow, const State& state) const {
    set(s, flow, state);
    setOtherFlows(s, phase, properties.perMole(state.z));
    if (s.HN != 0) x[s.HN] = state.normalisedH;
}

void Start::findTemperature(const StreamNumbers& s, Int phase) const {
    KTS_FINDT(section.components(), section.componentList().data(), section.thermo().data(), phase, &x[s.Z],
              x[s.T], x[s.P], x[s.H], x[s.MV]);
}

void Start::flash(const StreamNumbers& s, Int vapourFraction) const {
    if (lists()) listFlashGuess(model, x[s.T]);
    // The old molar volume belongs to the state before the flash.
    x[s.MV] = missingReal();
    const Int components = section.components();
    // The flash block is passed as the number of variables before it, hence the 1 subtracted.
    KTS_PHEQINI(tower.host.handle, 0, 1, vapourFraction - 1, 0, 1, 0, components, section.componentList().data(),
                components, section.thermo().data(), section.options().data(), section.phaseCode(), 0, 0, 0, 0, 0,
                x.all.data(), s.M, s.T, s.P, s.H, s.MV, s.Z, s.M, s.M, s.M, s.T, s.P, s.H, s.MV, s.Z, 1,
                model.error);
    if (lists()) listFlashResult(model, x[s.T]);
}

Real Start::subcooling() const {
    // Without subcooling the reflux temperature is missing, and the check below then gives 0. A
    // reflux at 40 under a condenser at 50 gives 10; one at 55 also gives 0, not -5.
    const Real degrees = profiles.liquidTemperature[1] - data.subcooledTemperature;
    return section.hasCondenser() && given(degrees) ? std::max(degrees, 0.0) : 0;
}

State Start::liquidLeaving(Int stage) const {
    // The properties are calculated at the lowered temperature, so that enthalpy and molar volume
    // match the subcooled liquid.
    const Real T = profiles.liquidTemperature[stage] - (stage == 1 ? subcooling() : 0);
    return properties.state(PhaseCode::Liquid, T, profiles.pressure[stage], profiles.x[stage]);
}

State Start::vapourLeaving(Int stage) const {
    return properties.state(PhaseCode::Vapour, profiles.vapourTemperature[stage], profiles.pressure[stage],
                            profiles.y[stage]);
}

Real Start::returnTemperature(Int connection, Int drawStage) const {
    // The first given value wins: the bubble temperature counts only without a return temperature.
    // With neither, the liquid keeps the temperature of its draw stage.
    for (const RealList list : {ConnectionReturnTemperature, ConnectionBubbleTemperature})
        if (tower.given(list, connection)) return tower.reals(list)[connection];
    return profiles.liquidTemperature[drawStage];
}

bool Start::lists() const {
    return listsTransfer(section);
}

namespace {

/// Sets the section's start values. Returns the number of its first thermal efficiency in the whole model.
Int SQ2EQX(const Model& model, const ColumnSection& section, const SequentialData& data) {
    if (listsTransfer(section)) listSequentialData(model, section, data);
    const Start start(model, section, data);
    // Some steps rely on zeros here; setWaterDraw, for example, sets water's fraction and leaves
    // the others.
    start.x.all.fill(start.x.all.length(), 0);

    // The order matters. A draw to a pumparound takes its flow from the return feed, combined
    // draws mix feed parts with plain draws, and the distillate adds up finished draws.
    startFeeds(start);
    flashFeeds(start);
    startReflux(start);
    startDraws(start);
    startCombinedDraws(start);
    startPressures(start);
    startDuties(start);
    startDistillate(start);
    startEfficiencies(start);
    startStages(start);
    coolDecanter(start);
    startFurnace(start);
    balanceEndStages(start);
    if (start.lists()) listEndOfStart(model);
    startRatedTrays(start);
    // Converts the number within the section to one in the whole model: after 200 earlier
    // variables, number 15 becomes 215.
    return section.thermalEfficiencies() > 0 ? start.x.before + start.x.index(IXTHEFF) : 0;
}

/// Starts the variable of each specification at its target. If a specification compares the properties of two
/// streams, these are variables too, and start at the streams' values.
void DSPCINIT(const Model& model) {
    const List<Real> x = model.x();
    for (Int n = 1; n <= model.specifications(); ++n) {
        const ModelSpec spec = model.specification(n);
        if (!spec.active()) continue;
        x[spec.variable()] = model.tower.realsAt(CU_NTCM11[Ntcm11::SpecValue])[n];
        for (Int side = 1; side < spec.slots(); ++side) {
            Real& property = x[spec.variable() + side];
            // The residual is the variable minus the stream's value. With the variable at 0 and a
            // stream value of 350 it is -350, so its negative is the start value.
            property = 0;
            property = -propertyResidual(model, spec, side);
        }
    }
}

}  // namespace
}  // namespace tower::transfer

namespace tower {

std::vector<ThermalTarget> initialiseVariables(const Model& model) {
    using namespace transfer;
    // Must run before any SequentialData is built, which reads the compositions and pressures
    // prepared here.
    prepareSequentialData(model);
    std::vector<ThermalTarget> targets;
    for (Int k = 0; k <= model.strippers(); ++k) {
        const ColumnSection section = model.section(k);
        const SequentialData data(model, section);
        Int variable = SQ2EQX(model, section, data);
        // The variables are consecutive in the order of the list: if the first is 215, the next
        // entry gets 216.
        for (const EfficiencyEntry& entry : data.thermalEfficiencies.list)
            targets.push_back({variable++, entry.value});
    }
    DSPCINIT(model);
    return targets;
}

}  // namespace tower
