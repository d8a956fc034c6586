// Start values of the reflux, the draws with their exchangers, and the distillate, which is the sum of the top
// stage's draws except free water.
#include "block/connections.h"
#include "block/words/results.h"
#include "eo/transfer/start.h"
#include "host/cu.h"

namespace tower::transfer {
namespace {

/// Returns the liquid flow that connections take from a stage.
Real takenByConnections(const Start& start, Int stage) {
    // Connections count sections from 1, so the main column, section 0, is stored as 1. Several
    // connections may leave the same stage, so their flows are added up.
    const ColumnBlock& tower = start.tower;
    Real sum = 0;
    for (Int i = 1; i <= connectionCount(); ++i)
        if (tower.ints(FromSection)[i] == start.section.number() + 1 && tower.ints(FromStage)[i] == stage)
            sum += tower.reals(ConnectionFlow)[i];
    return sum;
}

// The solution has one drawn flow per stage, which may serve several draws. The draw's type
// decides which part of it, or which other flow, belongs to this draw.
Real liquidDrawFlow(const Start& start, Int i) {
    const DrawRecord& draw = start.section.liquidDraws()[i];
    const Real drawn = start.data.liquidDrawn[draw.stage];
    switch (draw.type) {
        case DrawRecord::Product:
            // The liquid profile includes side draws, so a bottom product is what they leave: 100
            // with 20 drawn gives 80. On other stages the product is the drawn flow less the
            // connections' part: 50 with 30 taken gives 20.
            return draw.stage == start.section.stages() ? start.profiles.liquid[draw.stage] - drawn
                                                        : drawn - takenByConnections(start, draw.stage);
        case DrawRecord::ToPumparound:
            // Uses the flow already set for the return feed, so that both ends of the pumparound
            // start equal.
            return start.x(IXFD_M, start.section.pumparounds()[draw.target].returnFeed);
        case DrawRecord::ToStripper: {
            // The draw's position among those of its stripper: if the first is draw 4, draw 5 is
            // number 2.
            const Int n = i - start.section.strippers()[draw.target].firstDraw + 1;
            return start.tower.reals(ConnectionFlow)[stripperDrawConnection(start.tower, draw.target, n)];
        }
        case DrawRecord::ThroughExchanger:
            break;
    }
    // A draw through an exchanger takes the whole drawn flow of its stage.
    return drawn;
}

void startExchanger(const Start& start, Int i) {
    const DrawRecord& draw = start.section.liquidDraws()[i];
    const Variables& x = start.x;
    const bool pumparound = draw.type == DrawRecord::ToPumparound;
    // A pumparound's number is also its connection's number; otherwise the exchanger is on the
    // stripper's bottoms.
    const Int connection =
        pumparound ? draw.target
                   : stripperConnection(start.tower, ConnectionKind::StripperBottoms, start.section.number());
    const Real duty = start.tower.reals(ConnectionDutyResult)[connection];

    const auto [flow, inlet] = start.portion(Streams::LiquidDraw, i);
    State outlet = inlet;
    outlet.T = start.returnTemperature(connection, draw.stage);
    // The duty is spread over the mole flow: -500 on a flow of 10 lowers the enthalpy by 50.
    // Without flow the enthalpy stays that of the inlet.
    outlet.H += ratio(duty, flow);
    // If the outlet's phase is known, only its molar volume is still needed; the enthalpy stays
    // the one from the duty.
    if (!draw.outletFlashed())
        outlet.MV = start.properties.onePhase(draw.outletPhase, outlet.T, outlet.P, outlet.z).MV;
    const StreamNumbers stream = start.stream(Streams::Exchanger, i);
    start.set(stream, flow, outlet);
    // The variable's sign depends on the draw's direction, while the enthalpy above uses the duty
    // as the results give it.
    x(IXLDX_Q, i) = draw.direction == 1 ? -duty : duty;
    x(IXLDX_DT, i) = outlet.T - inlet.T;
    if (!draw.outletFlashed()) return;

    start.flash(stream, x.index(IXLDX_VF, i));
    // The return feed was set before this flash, so it gets the new molar volume here.
    if (pumparound) x(IXFD_MV, start.section.pumparounds()[draw.target].returnFeed) = x[stream.MV];
}

/// Combines the product of an end stage with the feed parts that bypass the column.
void joinBypass(const Start& start, Int i, Int phase) {
    const ColumnSection& section = start.section;
    const bool vapour = phase == PhaseCode::Vapour;
    const StreamKind& draws = vapour ? Streams::VapourDraw : Streams::LiquidDraw;
    const DrawRecord& record = vapour ? section.vapourDraws()[i] : section.liquidDraws()[i];
    // The partner is the plain draw from the same end stage, or 0 if there is none.
    const Int partner = vapour ? section.vapourPartnerOf(record) : section.liquidPartnerOf(record);

    // The first part also supplies the pressure, and the whole state if nothing flows. Without a
    // partner, the stage's own product therefore joins with a flow of 0, which leaves the mean
    // unchanged.
    std::vector<Portion> parts;
    if (partner != 0)
        parts.push_back(start.portion(draws, partner));
    else
        parts.push_back({0, vapour ? start.vapourLeaving(-record.stage) : start.liquidLeaving(-record.stage)});
    // Bypassing feed parts are filed under a stage just outside the section: vapour under 0,
    // liquid under 21 in a section of 20 stages.
    for (const Int feed : vapour ? section.vapourFeedsOf(0) : section.liquidFeedsOf(section.stages() + 1))
        parts.push_back(start.portion(vapour ? Streams::FeedVapour : Streams::FeedLiquid, feed));

    const StreamNumbers draw = start.stream(draws, i);
    start.mix(draw, parts, parts.front().state);
    // Replaces the averaged temperature with that of the stage's product before the mixture's
    // temperature is found from its enthalpy.
    start.x[draw.T] = parts.front().state.T;
    start.findTemperature(draw, phase);
    const Int components = vapour ? section.lastInVapour() : section.components();
    // Must follow findTemperature, because the volume flow uses the molar volume found there.
    start.setOtherFlows(draw, phase, start.properties.perMole(start.x.run(draw.Z), components));
}

/// Combines the liquid distillate with its free water; they remain separate phases.
void joinWater(const Start& start, Int i) {
    const Int partner = start.section.liquidPartnerOf(start.section.liquidDraws()[i]);
    std::vector<Portion> parts = {partner != 0 ? start.portion(Streams::LiquidDraw, partner)
                                               : Portion{0, start.liquidLeaving(1)}};
    if (const Int water = start.section.waterDrawsFrom(1).first())
        parts.push_back(start.portion(Streams::WaterDraw, water));
    const StreamNumbers draw = start.stream(Streams::LiquidDraw, i);
    start.mix(draw, parts, parts.front().state);
    // The temperature is the condenser liquid's. Enthalpy and molar volume remain flow averages,
    // since a single-phase calculation would not describe two separate liquids.
    start.x[draw.T] = parts.front().state.T;
    start.setOtherFlows(draw, PhaseCode::Liquid, start.properties.perMole(start.x.run(draw.Z)));
}

}  // namespace

void startReflux(const Start& start) {
    if (!start.section.hasCondenser()) return;
    // The column solver counts a reflux through the furnace as a draw.
    const Int bypass = start.section.liquidIntoFurnace().stage == 1 ? CU_CRUDE2[Crude2::BypassConnection] : 0;
    // The liquid profile includes the draws, so they are subtracted, and a reflux through the
    // furnace is added back: 100 - 60 + 15 = 55.
    const Real flow = start.profiles.liquid[1] - start.data.liquidDrawn[1] +
                      (bypass != 0 ? start.tower.reals(ConnectionFlow)[bypass] : 0);
    start.setProduct(start.stream(Streams::Reflux), PhaseCode::Liquid, flow, start.liquidLeaving(1));
    start.x(IXRFL_SC) = start.subcooling();
}

/// Sets a water draw. Every draw starts with the flow that the top stage decants: on lower stages, the profiles
/// contain free water only as part of the liquid.
void setWaterDraw(const Start& start, Int i, const State& water) {
    const StreamNumbers draw = start.stream(Streams::WaterDraw, i);
    start.set(draw, start.data.decantedWater, water);
    // The state of pure water has no fractions to copy, so water's is set here; the others keep
    // their 0 from the clearing of the section's variables.
    start.x.run(draw.Z)[start.properties.water()] = 1;
    start.setOtherFlows(draw, PhaseCode::Liquid, start.properties.perMoleOfWater());
    if (draw.HN != 0) start.x[draw.HN] = water.normalisedH;
}

void startDraws(const Start& start) {
    const auto vapourDraws = start.section.vapourDraws(), liquidDraws = start.section.liquidDraws();
    for (Int i = 1; i <= vapourDraws.count(); ++i) {
        // Combined draws wait for startCombinedDraws, because they are sums of the plain draws set
        // here.
        if (vapourDraws[i].combined()) continue;
        const Int stage = vapourDraws[i].stage;
        // The drawn vapour excludes the top vapour, so stage 1 takes its flow from the profile.
        start.setProduct(start.stream(Streams::VapourDraw, i), PhaseCode::Vapour,
                         stage == 1 ? start.profiles.vapour[1] : start.data.vapourDrawn[stage],
                         start.vapourLeaving(stage));
    }
    for (Int i = 1; i <= liquidDraws.count(); ++i) {
        if (liquidDraws[i].combined()) continue;
        start.setProduct(start.stream(Streams::LiquidDraw, i), PhaseCode::Liquid, liquidDrawFlow(start, i),
                         start.liquidLeaving(liquidDraws[i].stage));
        // The exchanger reads the draw's variables, so the draw must be set first.
        if (liquidDraws[i].hasExchanger()) startExchanger(start, i);
    }
    for (Int i = 1; i <= start.section.waterDraws().count(); ++i) {
        const Int stage = start.section.waterDraws()[i].stage;
        setWaterDraw(
            start, i,
            start.properties.pureWater(start.profiles.liquidTemperature[stage], start.profiles.pressure[stage]));
    }
}

void startCombinedDraws(const Start& start) {
    const auto vapourDraws = start.section.vapourDraws(), liquidDraws = start.section.liquidDraws();
    for (Int i = 1; i <= vapourDraws.count(); ++i)
        if (vapourDraws[i].combined()) joinBypass(start, i, PhaseCode::Vapour);
    for (Int i = 1; i <= liquidDraws.count(); ++i) {
        // A combined draw stores its stage as a negative number: -1 is the liquid distillate with
        // its water and, in a section of 20 stages, -20 is the bottoms with its bypass.
        if (liquidDraws[i].stage == -1)
            joinWater(start, i);
        else if (liquidDraws[i].stage == -start.section.stages())
            joinBypass(start, i, PhaseCode::Liquid);
    }
}

void startDistillate(const Start& start) {
    const Variables& x = start.x;
    // The same sums are made for each kind of flow, with the member pointer choosing the variable;
    // a kind that the distillate lacks is skipped.
    for (const auto basis : {&StreamNumbers::W, &StreamNumbers::V, &StreamNumbers::SV, &StreamNumbers::M}) {
        const auto number = [&](const StreamKind& kind, Int item = 1) { return start.stream(kind, item).*basis; };
        if (number(Streams::Distillate) == 0) continue;
        Real vapour = 0, liquid = 0;
        for (const Int draw : start.section.vapourDrawsFrom(1)) vapour += x[number(Streams::VapourDraw, draw)];
        for (const Int draw : start.section.liquidDrawsFrom(1)) liquid += x[number(Streams::LiquidDraw, draw)];
        x[number(Streams::Distillate)] = vapour + liquid;
        // For 20 of vapour and 80 of liquid, the share is 0.2, and a reflux of 150 gives a ratio
        // of 1.5. Without distillate both are 0.
        x[number(Streams::DistillateVapourShare)] = ratio(vapour, vapour + liquid);
        if (start.section.hasCondenser())
            x[number(Streams::RefluxRatio)] = ratio(x[number(Streams::Reflux)], vapour + liquid);
    }
}

}  // namespace tower::transfer
