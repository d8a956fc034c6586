/*
 * Finds the flows and properties of liquid and vapour at the stages and feeds of a solved column,
 * and answers the host calls CU_HPMCAL and CU_CTGCAL with simple models. findLoads first brings
 * the feeds to the conditions of their stages, then sets up one Traffic per phase over the
 * caller's arrays, and mixes the streams that meet at a stage into a Fluid that describe writes
 * out. CU_HPMCAL wraps it for the host's argument list. CU_CTGCAL needs just the stage flows and
 * skips feeds and connections. A vapour that isn't lighter than its liquid is reported through
 * SZR_TPERR.
 */
#include "devhost/hydraulics/loads.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>
#include <vector>

#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/hydraulics/fluid.h"
#include "devhost/thermo/tray.h"
#include "host/cu.h"
#include "host/hdb.h"
#include "host/hydraulics/szr.h"

// The host's argument lists are fixed, and this simple model needs only some of the arguments.
#pragma GCC diagnostic ignored "-Wunused-parameter"

#define SOLVED_COLUMN                                                                                           \
    const Int &sections, const Int &stages, const Int &connections, const Int &components, const Int *counts,   \
        const Int *sectionStages, const Int *componentList, const Int *stageOptions, const Int *levels,         \
        const Int *propertyLevel, const Int *propertyOption, Real *temperature, Real *pressure, Real *liquid,   \
        Real *vapour, Real *liquidDraw, Real *vapourDraw, Real *liquidFraction, Real *vapourFraction,           \
        Int *feedLiquidStage, Int *feedVapourStage, Real *feedFlow, Real *feedVapourFraction,                   \
        Real *feedLiquidEnthalpy, Real *feedVapourEnthalpy, Real *feedLiquid, Real *feedVapour,                 \
        Real *subcooledTemperature, Real *subcoolingDuty, Real *topLiquidFraction, Int &word31,                 \
        const Int &freeWater, const Int &waterComponent, const Real &waterToProduct, const Real &waterToReflux, \
        const Real &waterExtra, const Int &flashIterations, const Real &flashTolerance, Int *sourceStage,       \
        Int *toSection, Int *toStage, Int *connectionPhase, Real *connectionFlow, Real *returnVapour,           \
        Real *returnTemperature, Real *drawPressure, Real *connectionLiquid, Real *connectionVapour

using namespace devhost;
using tower::given;

namespace {

/// One phase of the streams of one kind: stages, feeds or connections. All count from 0.
struct Streams {
    Fluid::Phase phase;
    Int components;
    const Int* list;
    const Real *flow, *temperature, *fractions;
    // A value above 0 also selects the layout of the fractions. With 10 stages, stage 4 finds its
    // components at 4, 14 and 24; with 3 components, feed 2 finds them at 6, 7 and 8.
    Int stages = 0;                     // for stages, whose compositions are sorted by component
    const Real* vapourShare = nullptr;  // for feeds and connections, which may have both phases

    Fluid none() const { return {phase, components, list}; }

    // A stage's flow array holds one phase, so the flow counts whole, less what is drawn. Feeds
    // and connections have one flow for both phases, which is split by the vapour share: a flow of
    // 2 with a share of 0.3 adds 0.6 to a vapour and 1.4 to a liquid. Fluid::add ignores a flow
    // that isn't above 0, so a stage that is drawn off completely adds nothing.
    void addTo(Fluid& fluid, Int i, Real less = 0) const {
        if (stages > 0) return fluid.add(flow[i] - less, temperature[i], fractions + i, stages);
        if (!given(vapourShare[i])) return;
        const Real share = phase == Fluid::Vapour ? vapourShare[i] : 1 - vapourShare[i];
        fluid.add(share * flow[i], temperature[i], fractions + i * components);
    }
    // A stage without flow still gets its temperature and composition, so that its properties can
    // be calculated. A feed or connection without this phase stays empty, and its properties are
    // missing.
    Fluid of(Int i) const {
        Fluid fluid = none();
        addTo(fluid, i);
        if (stages > 0) fluid.setIfEmpty(temperature[i], fractions + i, stages);
        return fluid;
    }
};

/// The sources of one phase. Stages are numbered through all sections.
struct Traffic {
    Streams stages, feeds, connections;
    const Real* draws;
    const Int* feedStage;  // from 1
    Int feedCount;
    // From 1 like feedStage, with 0 for a connection that enters no stage.
    std::span<const Int> connectionStage;

    /// Returns the phase that arrives at a stage. `neighbour` is the stage from which it comes, or std::nullopt at
    /// the end of a section.
    Fluid arriving(Int stage, std::optional<Int> neighbour) const {
        Fluid fluid = stages.none();
        // What reaches the stage is the neighbour's flow without its draw: 5 with a draw of 1.5
        // gives 3.5.
        if (neighbour) stages.addTo(fluid, *neighbour, tower::orZero(draws[*neighbour]));
        for (Int f = 0; f < feedCount; ++f)
            if (feedStage[f] == stage + 1) feeds.addTo(fluid, f);
        for (Int c = 0; c < std::ssize(connectionStage); ++c)
            if (connectionStage[c] == stage + 1) connections.addTo(fluid, c);
        // Must follow the sources, since it applies if none of them had flow. The stage's own
        // state then gives the properties, with a flow of 0.
        fluid.setIfEmpty(stages.temperature[stage], stages.fractions + stage, stages.stages);
        return fluid;
    }
};

/// Returns the states of the feeds at their stages. A feed whose phases enter different stages isn't flashed
/// again.
Arrivals feedsOf(const SolvedColumn& c) {
    std::vector<Component> components;
    for (Int i = 0; i < c.components; ++i) components.push_back(model()[static_cast<int>(c.componentList[i] - 1)]);
    // The fractions count the column's components, so the flash needs a model with the same ones
    // in the same order.
    const PropertyModel ofColumn(std::move(components));
    Arrivals feeds;
    for (Int f = 0; f < c.feeds; ++f) {
        const auto fractions = [&](const SolvedColumn::OfPhase& of) {
            return std::vector(of.feedFractions + f * c.components, of.feedFractions + (f + 1) * c.components);
        };
        FlashResult state{.T = c.feedTemperature[f],
                          .P = c.feedPressure[f],
                          .vapourFraction = c.feedVapourShare[f],
                          .x = fractions(c.liquid),
                          .y = fractions(c.vapour)};
        const Int stage = c.liquid.feedStage[f];
        // Without a set-up the temperature is 0, and the other values may belong to another block.
        if (state.T > 0 && c.feedFlow[f] > 0 && given(state.vapourFraction) && given(stage) && stage >= 1 &&
            stage == c.vapour.feedStage[f]) {
            // The overall composition and enthalpy lie between those of the phases. With 0.2 in
            // the liquid, 0.6 in the vapour and a vapour fraction of 0.25, z is 0.3. A missing
            // value counts as 0.
            const auto mixed = [&](Real ofLiquid, Real ofVapour) {
                return std::lerp(tower::orZero(ofLiquid), tower::orZero(ofVapour), state.vapourFraction);
            };
            std::vector<double> z(state.x.size());
            std::ranges::transform(state.x, state.y, z.begin(), mixed);
            state = flashPH(ofColumn, z, c.pressure[stage - 1],
                            mixed(c.liquid.feedEnthalpy[f], c.vapour.feedEnthalpy[f]), FreeWater::No);
        }
        feeds.add(state);
    }
    return feeds;
}

// The result points into feeds and the caller's arrays without copying them, so both must outlive
// it. The stage count goes to the first Streams, while the others get 0 and a vapour share, which
// makes addTo split their flow.
Traffic trafficOf(const SolvedColumn& c, const Arrivals& feeds, Fluid::Phase phase) {
    const SolvedColumn::OfPhase& of = phase == Fluid::Liquid ? c.liquid : c.vapour;
    const Int stages = std::accumulate(c.sectionStages.begin(), c.sectionStages.end(), Int{0});
    return {{phase, c.components, c.componentList, of.flow, c.temperature, of.fractions, stages},
            {phase, c.components, c.componentList, c.feedFlow, feeds.temperature.data(),
             (phase == Fluid::Liquid ? feeds.liquid : feeds.vapour).data(), 0, feeds.vapourShare.data()},
            {phase, c.components, c.componentList, c.returnFlow, c.returnTemperature, of.returnFractions, 0,
             c.returnVapourShare},
            of.draw,
            of.feedStage,
            c.feeds,
            c.returnStage};
}

// P matters for the volume and density of a vapour. A fluid without flow gets a mass and volume of
// 0, while the other properties depend on whether a composition was set. Vapour lists have no
// surface tension, hence the test.
void describe(const StreamLists& lists, Int i, const Fluid& fluid, Real P) {
    lists.mass[i] = fluid.massFlow();
    lists.volume[i] = fluid.volumeFlow(P);
    lists.density[i] = fluid.density(P);
    lists.viscosity[i] = fluid.viscosity();
    lists.molarMass[i] = fluid.molarMass();
    if (lists.surfaceTension) lists.surfaceTension[i] = fluid.surfaceTension();
}

void recordWithSources(const char* routine, Int connections, const Int* sourceStage) {
    calls::add({routine, {sourceStage, sourceStage + connections}});
}

}  // namespace

// Appends the compositions one state after the other, so state f starts at f times the number of
// components. Take pointers to the vectors after the last add, since growing may move their
// memory.
void Arrivals::add(const FlashResult& state) {
    vapourShare.push_back(state.vapourFraction);
    temperature.push_back(state.T);
    pressure.push_back(state.P);
    liquid.insert(liquid.end(), state.x.begin(), state.x.end());
    vapour.insert(vapour.end(), state.y.begin(), state.y.end());
}

void devhost::findLoads(const SolvedColumn& column, const LoadLists& to) {
    const Arrivals feeds = feedsOf(column);
    const Traffic down = trafficOf(column, feeds, Fluid::Liquid), up = trafficOf(column, feeds, Fluid::Vapour);
    // The answers can ask for this error in advance, which reports it whatever the densities are.
    bool vapourSinks = answers().sizingError == static_cast<Int>(tower::SizingError::VapourDensity);
    // Counts through the sections, while k restarts in each. Sections of 5 and 3 stages give i = 5
    // at the top of the second, where k = 1 keeps stage 4 of the first from counting as a
    // neighbour.
    Int i = 0;
    for (const Int stages : column.sectionStages) {
        for (Int k = 1; k <= stages; ++k, ++i) {
            const Real P = column.pressure[i];
            const Fluid rising = up.arriving(i, k < stages ? std::optional(i + 1) : std::nullopt);
            // Vapour comes up from the next stage, so its density is taken at that stage's
            // pressure. At the bottom of a section there is none, and the stage's own pressure
            // serves.
            describe(to.vapourTo, i, rising, k < stages ? column.pressure[i + 1] : P);
            describe(to.liquidTo, i, down.arriving(i, k > 1 ? std::optional(i - 1) : std::nullopt), P);
            describe(to.vapourFrom, i, up.stages.of(i), P);
            describe(to.liquidFrom, i, down.stages.of(i), P);
            to.vapourToTemperature[i] = rising.temperature();
            to.vapourToMoles[i] = rising.moles();
            for (Int c = 0; c < column.components; ++c)
                to.vapourToFractions[i * column.components + c] = rising.fraction(c);

            const TrayLoads<Real> loads{to.liquidFrom.mass[i], to.vapourTo.mass[i], to.liquidFrom.density[i],
                                        to.vapourTo.density[i]};
            const bool rises = loads.vapourDensity < loads.liquidDensity;
            // One such stage is enough to report the error, but the loop goes on, so the lists are
            // still filled for the other stages.
            vapourSinks = vapourSinks || !rises;
            to.flowParameter[i] = loads.vapour > 0 ? flowParameter(loads) : 0;
            to.reducedVapour[i] =
                rises ? reducedVapour(to.vapourTo.volume[i], loads.liquidDensity, loads.vapourDensity)
                      : tower::missingReal();
        }
    }
    if (vapourSinks) SZR_TPERR[tower::SizingError::VapourDensity] = -1;

    for (Int f = 0; f < column.feeds; ++f) {
        // These are the feed's own phases, after the flash if there was one. For a phase that the
        // feed lacks, the flows are 0 and the properties missing.
        const Fluid wet = down.feeds.of(f), dry = up.feeds.of(f);
        const Real P = feeds.pressure[f];
        describe(to.fedLiquid, f, wet, P);
        describe(to.fedVapour, f, dry, P);
        to.fedLiquidMoles[f] = wet.moles();
        to.fedVapourMoles[f] = dry.moles();
        to.fedTemperature[f] = feeds.temperature[f];
        to.fedPressure[f] = P;
    }
}

/// block/words/hydraulic_loads.h describes the results.
void CU_HPMCAL(SOLVED_COLUMN, Real* vapourToTemperature, Real* vapourToMoles, Real* vapourToFractions,
               Real* liquidFromMass, Real* vapourToMass, Real* liquidFromVolume, Real* vapourToVolume,
               Real* liquidFromDensity, Real* vapourToDensity, Real* liquidFromViscosity, Real* vapourToViscosity,
               Real* liquidFromTension, Real* flowParameters, Real* reducedVapours, Real*, Real*, Real*, Real*,
               Real*, Real*, const Int&, Real*, Real*, Real*, Real*, Real*, Real*, Real* feedTemperature,
               Real* feedPressure, Real*, Real*, Real* liquidToMass, Real* vapourFromMass, Real* liquidToVolume,
               Real* vapourFromVolume, Real* liquidToDensity, Real* vapourFromDensity, Real* liquidToViscosity,
               Real* vapourFromViscosity, Real* liquidToTension, Real* liquidFromMolarMass,
               Real* liquidToMolarMass, Real* vapourFromMolarMass, Real* vapourToMolarMass, Real* fedVapourMoles,
               Real* fedVapourMass, Real* fedVapourVolume, Real* fedLiquidMoles, Real* fedLiquidMass,
               Real* fedLiquidVolume, Real* fedVapourMolarMass, Real* fedLiquidMolarMass, Real* fedVapourDensity,
               Real* fedLiquidDensity, Real* fedVapourViscosity, Real* fedLiquidViscosity, Real* fedTension,
               Real* fedTemperature, Real* fedPressure, Real*, Int&, const Int*, const Int*, const Int*) {
    recordWithSources("CU_HPMCAL", connections, sourceStage);
    // The enumerators count words from 1, the array from 0.
    const Int feeds = counts[static_cast<Int>(tower::Ntcm10::MaterialFeeds) - 1];
    std::vector<Int> returnStage;
    for (Int c = 0; c < connections; ++c) {
        // Turns section and stage into a number through all sections. With sections of 10 and 4
        // stages, stage 3 of section 2 becomes 10 + 3 = 13. A section out of range gives 0, which
        // matches no stage in arriving, so the connection adds no load.
        const bool placed = toSection[c] >= 1 && toSection[c] <= sections;
        returnStage.push_back(placed ? std::accumulate(sectionStages, sectionStages + toSection[c] - 1, toStage[c])
                                     : 0);
    }
    const SolvedColumn column{.sectionStages = {sectionStages, static_cast<std::size_t>(sections)},
                              .components = components,
                              .componentList = componentList,
                              .temperature = temperature,
                              .pressure = pressure,
                              .feeds = feeds,
                              .feedFlow = feedFlow,
                              .feedVapourShare = feedVapourFraction,
                              .feedTemperature = feedTemperature,
                              .feedPressure = feedPressure,
                              .returnStage = returnStage,
                              .returnFlow = connectionFlow,
                              .returnVapourShare = returnVapour,
                              .returnTemperature = returnTemperature,
                              .liquid = {liquid, liquidDraw, liquidFraction, feedLiquidStage, feedLiquid,
                                         feedLiquidEnthalpy, connectionLiquid},
                              .vapour = {vapour, vapourDraw, vapourFraction, feedVapourStage, feedVapour,
                                         feedVapourEnthalpy, connectionVapour}};
    // feedTemperature and feedPressure above are inputs; fedTemperature and fedPressure here
    // receive the states after the flash.
    findLoads(
        column,
        {.liquidFrom = {liquidFromMass, liquidFromVolume, liquidFromDensity, liquidFromViscosity,
                        liquidFromMolarMass, liquidFromTension},
         .liquidTo = {liquidToMass, liquidToVolume, liquidToDensity, liquidToViscosity, liquidToMolarMass,
                      liquidToTension},
         .vapourFrom = {vapourFromMass, vapourFromVolume, vapourFromDensity, vapourFromViscosity,
                        vapourFromMolarMass},
         .vapourTo = {vapourToMass, vapourToVolume, vapourToDensity, vapourToViscosity, vapourToMolarMass},
         .fedLiquid = {fedLiquidMass, fedLiquidVolume, fedLiquidDensity, fedLiquidViscosity, fedLiquidMolarMass,
                       fedTension},
         .fedVapour = {fedVapourMass, fedVapourVolume, fedVapourDensity, fedVapourViscosity, fedVapourMolarMass},
         .vapourToTemperature = vapourToTemperature,
         .vapourToMoles = vapourToMoles,
         .vapourToFractions = vapourToFractions,
         .flowParameter = flowParameters,
         .reducedVapour = reducedVapours,
         .fedLiquidMoles = fedLiquidMoles,
         .fedVapourMoles = fedVapourMoles,
         .fedTemperature = fedTemperature,
         .fedPressure = fedPressure});
}

/// Replaces column targeting: the ideal column is the actual one with a fixed share of its flows.
void CU_CTGCAL(SOLVED_COLUMN, Real* targetVapour, Real* targetVapourFraction, Real*, Real*, Real*, Real*, Real*,
               Real*, const Int&, Real*, Real*, Real* targetLiquid, Real* targetLiquidFraction,
               Real* targetVapourEnthalpy, Real* targetLiquidEnthalpy, Real*, Real*, Real* targetVapourEntropy,
               Real* targetLiquidEntropy, Real* vapourEnthalpy, Real* liquidEnthalpy, Real* vapourEntropy,
               Real* liquidEntropy) {
    recordWithSources("CU_CTGCAL", connections, sourceStage);
    // Scales the flows alone: 2 kmol/s become 1.5, while enthalpy, entropy and composition stay
    // the actual ones.
    constexpr Real idealShare = 0.75;
    const Streams down{Fluid::Liquid, components, componentList, liquid, temperature, liquidFraction, stages};
    const Streams up{Fluid::Vapour, components, componentList, vapour, temperature, vapourFraction, stages};
    for (Int i = 0; i < stages; ++i) {
        // Draws aren't subtracted here, so these are the full flows of the stage.
        const Fluid wet = down.of(i), dry = up.of(i);
        targetLiquid[i] = idealShare * wet.moles();
        targetVapour[i] = idealShare * dry.moles();
        targetLiquidEnthalpy[i] = liquidEnthalpy[i] = wet.enthalpy();
        targetVapourEnthalpy[i] = vapourEnthalpy[i] = dry.enthalpy();
        targetLiquidEntropy[i] = liquidEntropy[i] = wet.entropy(pressure[i]);
        targetVapourEntropy[i] = vapourEntropy[i] = dry.entropy(pressure[i]);
        // The stage fractions come sorted by component and go out sorted by stage: with 3
        // components, stage 2 fills 6, 7 and 8.
        for (Int c = 0; c < components; ++c) {
            targetLiquidFraction[i * components + c] = wet.fraction(c);
            targetVapourFraction[i * components + c] = dry.fraction(c);
        }
    }
}
