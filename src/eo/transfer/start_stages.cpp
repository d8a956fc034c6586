// Start values of the stages: pressures, efficiencies, and the phases on each stage.
#include <utility>

#include "eo/residuals/psia.h"
#include "eo/transfer/start.h"
#include "host/engine/opx_properties.h"
#include "host/messages.h"

namespace tower::transfer {
namespace {

constexpr Message table[] = {
    {2, Warning,
     "SUBCOOLED CONDENSER WITH WATER DECANT NOT FULLY\n"
     "SUPPORTED IN EO.\n"
     "THE VARIABLE FOR DEGREES SUBCOOLING SHOULD REMAIN\n"
     "FIXED AT ZERO."},
};
constexpr Messages messages("SQ2EQX", Messages::Level::Block, table);

/// Returns a state as the stage's variables need it: with the normalised enthalpy, if enthalpies are normalised.
State onStage(const Start& start, State state) {
    if (start.section.normalisedEnthalpies()) state.H = state.normalisedH;
    return state;
}

/// Sets the fugacity coefficients. A component that doesn't distribute gets the fixed values of its rows.
void setFugacities(const Start& start, Int stage, const Properties::Pair& pair) {
    const auto liquid = start.x.run(IXLIQ_FC, stage), vapour = start.x.run(IXVAP_FC, stage);
    for (Int c = 1; c <= start.section.components(); ++c) {
        const bool light = c < start.section.firstInLiquid();
        const bool heavy = c > start.section.lastInVapour();
        liquid[c] = light ? 10 : heavy ? 0 : pair.liquidFugacity[c];
        vapour[c] = light || heavy ? 1 : pair.vapourFugacity[c];
    }
}

/// Sets the vapour fraction at which the last hydrocarbon liquid has boiled off.
void setWaterLimit(const Start& start, Int stage) {
    const Int water = start.properties.water();
    const Real dryVapour = 1 - start.x.run(IXVAP_Y, stage)[water];
    start.x(IXWAT_MVF, stage) = dryVapour != 0 ? (1 - start.x.run(IXTRAY_Z, stage)[water]) / dryVapour : 1;
}

void setWaterPhase(const Start& start, Int stage, Real flow, const Properties::FreeWater& water) {
    start.set(start.stream(Streams::Water, stage), flow, onStage(start, water.state));
    start.x(IXWAT_X, stage) = 1;
    // Calculated in psia, the unit of its row.
    Int& error = start.model.error;
    const Psia psia(error);
    Real pressure = 0;
    OPX_EUCX(psia.held, psia.index, water.state.P, pressure, error);
    OPX_EUCX(psia.index, psia.held, water.saturation * pressure, start.x(IXWAT_VP, stage), error);
}

/// The phases that leave a stage, including side draws, and its two phases in equilibrium. They differ only if
/// there is a thermal efficiency.
struct Phases {
    Portion vapour, liquid, equilibriumVapour, equilibriumLiquid;
};

Phases findPhases(const Start& start, Int stage) {
    const Profiles& profiles = start.profiles;
    const Properties& properties = start.properties;
    const Int thermal = start.section.thermalEfficiency(stage).kind;
    const Real V = profiles.vapour[stage], L = profiles.liquid[stage], P = profiles.pressure[stage];
    const Real vapourT = profiles.vapourTemperature[stage], liquidT = profiles.liquidTemperature[stage];
    const List<Real> x = profiles.x[stage], y = profiles.y[stage];
    // A solution that ignored the thermal efficiencies has no separate equilibrium streams.
    const bool apart = given(profiles.equilibrium[stage]);
    const Real E = apart ? profiles.equilibrium[stage] : thermal == ThermalCode::Vapour ? V : L;
    const List<Real> z = apart ? profiles.equilibriumFractions[stage] : thermal == ThermalCode::Vapour ? y : x;

    const auto equilibrium = [&](Real T, Portion liquid, Portion vapour) {
        const Properties::Pair pair = properties.pair(T, P, liquid.state.z, vapour.state.z);
        setFugacities(start, stage, pair);
        liquid.state = onStage(start, pair.liquid);
        vapour.state = onStage(start, pair.vapour);
        return Phases{vapour, liquid, vapour, liquid};
    };
    if (thermal == ThermalCode::Vapour) {
        const Int phase =
            start.section.phaseCode() == PhaseCode::VapourOfFreeWater ? PhaseCode::Liquid : PhaseCode::Vapour;
        const State leaving = onStage(start, properties.onePhase(phase, vapourT, P, y));
        Phases phases = equilibrium(liquidT, {L, {.z = x}}, {E, {.z = z}});
        phases.vapour = {V, leaving};
        return phases;
    }
    if (thermal == ThermalCode::Liquid) {
        const State leaving = onStage(start, properties.onePhase(PhaseCode::Liquid, liquidT, P, x));
        Phases phases = equilibrium(vapourT, {E, {.z = z}}, {V, {.z = y}});
        phases.liquid = {L, leaving};
        return phases;
    }
    Phases phases = equilibrium(vapourT, {L, {.z = x}}, {V, {.z = y}});
    phases.liquid.state.T = liquidT;
    return phases;
}

/// Sets the flows to the neighbouring stages: each phase without its draws, and 0 at the section's ends.
void setLeavingPhases(const Start& start, Int stage, const Phases& phases) {
    const Variables& x = start.x;
    Real vapour = phases.vapour.flow, liquid = phases.liquid.flow;
    for (const Int draw : start.section.vapourDrawsFrom(stage)) vapour -= x(IXVD_M, draw);
    for (const Int draw : start.section.liquidDrawsFrom(stage)) liquid -= x(IXLD_M, draw);
    start.setProduct(start.stream(Streams::Vapour, stage), PhaseCode::Vapour, stage == 1 ? 0 : vapour,
                     phases.vapour.state);
    start.setProduct(start.stream(Streams::Liquid, stage), PhaseCode::Liquid,
                     stage == start.section.stages() ? 0 : liquid, phases.liquid.state);
    x(IXVAP_SUM, stage) = x(IXLIQ_SUM, stage) = 1;
}

void setEquilibriumStream(const Start& start, Int stage, const Phases& phases) {
    const Int thermal = start.section.thermalEfficiency(stage).kind;
    if (thermal == ThermalCode::None) return;
    const bool vapour = thermal == ThermalCode::Vapour;
    const auto& [flow, state] = vapour ? phases.equilibriumVapour : phases.equilibriumLiquid;
    start.set(start.stream(vapour ? Streams::EquilibriumVapour : Streams::EquilibriumLiquid, stage), flow, state);
    start.x(IXDTVL, stage) = phases.vapour.state.T - phases.liquid.state.T;
}

/// Sets the total of a free-water stage: a mixture of three phases in equilibrium, without a thermal efficiency.
void setMixture(const Start& start, Int stage, const Phases& phases, const Properties::FreeWater& water) {
    const Variables& x = start.x;
    const Real W = stage == 1 ? start.data.decantedWater : 0;
    setWaterPhase(start, stage, W, water);
    std::vector<Real> fractions(start.section.components());
    State pure = onStage(start, water.state);
    pure.z = {fractions.data(), start.section.components()};
    pure.z[start.properties.water()] = 1;
    start.mix(start.stream(Streams::StageTotal, stage), {phases.vapour, phases.liquid, {W, pure}},
              phases.liquid.state);
    x(IXTRAY_T, stage) = phases.vapour.state.T;
    x(IXTOTL_V, stage) = phases.vapour.flow;
    x(IXTOTL_L, stage) = phases.liquid.flow;
    x(IXTRAY_VF, stage) = ratio(phases.vapour.flow, x(IXTRAY_M, stage));
    x(IXWAT_WF, stage) = ratio(W, x(IXTRAY_M, stage));
    setWaterLimit(start, stage);
}

void startStage(const Start& start, Int stage) {
    const Profiles& profiles = start.profiles;
    const bool wet = start.section.freeWaterStage(stage);
    start.section.thermo()[Thermo::WaterMethod] = start.section.waterMethod(wet);
    Properties::FreeWater water{};
    if (wet)
        water = start.properties.freeWater(profiles.liquidTemperature[stage], profiles.pressure[stage],
                                           profiles.x[stage]);
    const Phases phases = findPhases(start, stage);
    setLeavingPhases(start, stage, phases);
    setEquilibriumStream(start, stage, phases);
    const Real vapour = phases.equilibriumVapour.flow;
    if (wet)
        setMixture(start, stage, phases, water);
    else
        start.x(IXTRAY_VF, stage) = ratio(vapour, vapour + phases.equilibriumLiquid.flow);
}

/// Sets the entering vapour that a Murphree efficiency refers to, on a stage with feed vapour.
void mixEnteringVapour(const Start& start, Int stage) {
    const ColumnSection& section = start.section;
    const std::vector<Portion> parts = start.enteringVapours(stage);
    for (Int c = section.firstInLiquid(); c <= section.lastInVapour(); ++c) {
        Real flow = 0, amount = 0;
        for (const Portion& part : parts) {
            flow += part.flow;
            amount += part.flow * part.state.z[c];
        }
        start.x[start.x.index(IXTRAY_EFFY, stage) + c - section.firstInLiquid()] = flow > 0 ? amount / flow : 1;
    }
}

/// Makes everything liquid that enters the condenser and isn't decanted. The vapour is in equilibrium with this
/// liquid; the sum of its fractions minus 1 is the vapour fraction, which is negative.
void condenseAll(const Start& start) {
    const Variables& x = start.x;
    Real liquid = x(IXLIQ_M);
    for (const Int draw : start.section.liquidDrawsFrom(1)) liquid += x(IXLD_M, draw);
    Real sum = 0;
    for (Int c = 1; c <= start.section.components(); ++c) {
        const Real decanted = c == start.properties.water() ? x(IXWAT_M) : 0;
        Real& fraction = x.run(IXLIQ_X)[c];
        if (liquid != 0) fraction = (x(IXTRAY_M) * x.run(IXTRAY_Z)[c] - decanted) / liquid;
        sum += x.run(IXVAP_Y)[c] = fraction * x.run(IXLIQ_FC)[c] / x.run(IXVAP_FC)[c];
    }
    x(IXTRAY_VF) = sum - 1;
    setWaterLimit(start, 1);
}

}  // namespace

void startPressures(const Start& start) {
    const Variables& x = start.x;
    const auto points = start.section.pressureStages();
    for (Int k = 1; k <= points.count(); ++k) x(IXPRES, k) = start.profiles.pressure[points[k]];
    for (Int k = 1; k < points.count(); ++k) x(IXDP, k) = x(IXPRES, k + 1) - x(IXPRES, k);
}

void startEfficiencies(const Start& start) {
    const auto set = [&](VariableArray array, const EfficiencyEntries& entries) {
        Int number = 0;
        for (const EfficiencyEntry& entry : entries.list) start.x(array, ++number) = entry.value;
    };
    set(IXEFF, start.data.stageEfficiencies);
    set(IXCEFF, start.data.componentEfficiencies);
    set(IXTHEFF, start.data.thermalEfficiencies);
}

void startStages(const Start& start) {
    for (Int stage = 1; stage <= start.section.stages(); ++stage) startStage(start, stage);
    for (Int stage = 1; stage <= start.section.stages(); ++stage)
        if (start.section.mixesEnteringVapour(stage)) mixEnteringVapour(start, stage);
}

/// If the condenser subcools before it decants, sets its stage to the reflux temperature and the subcooling to 0:
/// the model decants at the stage's temperature.
void coolDecanter(const Start& start) {
    const ColumnSection& section = start.section;
    if (!section.hasCondenser() || start.tower.integer(CondenserType) != Condenser::Subcooled ||
        section.waterDrawsFrom(1).first() != 1)
        return;
    messages.issue(2);
    const Variables& x = start.x;
    const Real T = x(IXRFL_T), P = x(IXVAP_P);
    Int& method = section.thermo()[Thermo::WaterMethod];
    const Int lastMethod = std::exchange(method, section.waterMethod(true));
    const Properties::FreeWater water = start.properties.freeWater(T, P, x.run(IXLIQ_X));
    setFugacities(start, 1, start.properties.pair(T, P, x.run(IXLIQ_X), x.run(IXVAP_Y)));
    condenseAll(start);
    // Enthalpies and volumes must match the new compositions.
    const Properties::Pair pair = start.properties.pair(T, P, x.run(IXLIQ_X), x.run(IXVAP_Y));
    method = lastMethod;

    x(IXRFL_SC) = 0;
    setWaterPhase(start, 1, x(IXWAT_M), water);
    start.set(start.stream(Streams::Vapour), x(IXVAP_M), onStage(start, pair.vapour));
    start.setProduct(start.stream(Streams::Liquid), PhaseCode::Liquid, x(IXLIQ_M), onStage(start, pair.liquid));
    const Real wet = x(IXWAT_WF);
    x(IXTRAY_T) = T;
    x(IXTRAY_H) = (1 - wet) * x(IXLIQ_H) + wet * x(IXWAT_H);
    x(IXTRAY_MV) = (1 - wet) * x(IXLIQ_MV) + wet * x(IXWAT_MV);

    start.setProduct(start.stream(Streams::Reflux), PhaseCode::Liquid, x(IXRFL_M), pair.liquid);
    for (const Int draw : section.liquidDrawsFrom(1))
        start.setProduct(start.stream(Streams::LiquidDraw, draw), PhaseCode::Liquid, x(IXLD_M, draw), pair.liquid);
    setWaterDraw(start, 1, water.state);
    startCombinedDraws(start);
    startDistillate(start);
}

}  // namespace tower::transfer
