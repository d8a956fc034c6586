// Start values of a section's duties: heaters, coolers, and the furnace with its overflash.
#include <cmath>

#include "eo/transfer/start.h"

namespace tower::transfer {
namespace {

/// Returns the enthalpy flow out of a stage minus the enthalpy flow into it.
Real heatTakenUp(const Start& start, Int stage) {
    const ColumnSection& section = start.section;
    // M times H, so the flows and enthalpies of the streams around the stage must be set before
    // the balance.
    const auto heat = [&](const StreamKind& kind, Int item) {
        const StreamNumbers stream = start.stream(kind, item);
        return start.x[stream.M] * start.x[stream.H];
    };
    // An empty source brings no heat. Otherwise its kind decides whether its number selects a
    // reflux or the liquid of a stage.
    const auto runningDown = [&](LiquidSource source) {
        return !source
                   ? 0
                   : heat(source.kind == LiquidSource::Reflux ? Streams::Reflux : Streams::Liquid, source.stage);
    };
    Real sum = heat(Streams::Vapour, stage) + runningDown(section.liquidLeaving(stage));
    for (const Int draw : section.vapourDrawsFrom(stage)) sum += heat(Streams::VapourDraw, draw);
    for (const Int draw : section.liquidDrawsFrom(stage)) sum += heat(Streams::LiquidDraw, draw);
    for (const Int draw : section.waterDrawsFrom(stage)) sum += heat(Streams::WaterDraw, draw);

    sum -= runningDown(section.liquidFromAbove(stage));
    // A stage number of 0 means that no vapour rises into this stage.
    if (const Int below = section.vapourFromBelow(stage)) sum -= heat(Streams::Vapour, below);
    for (const Int feed : section.vapourFeedsOf(stage)) sum -= heat(Streams::FeedVapour, feed);
    for (const Int feed : section.liquidFeedsOf(stage)) sum -= heat(Streams::FeedLiquid, feed);
    return sum;
}

/// Calculates a missing duty. If the stage has heater and cooler, only the cooler's may be missing.
void balance(const Start& start, Int stage) {
    const Variables& x = start.x;
    const Int heater = start.section.heaterOn(stage), cooler = start.section.coolerOn(stage);
    if (heater == 0 && cooler == 0) return;
    Real& duty = cooler != 0 ? x(IXCOOL, cooler) : x(IXHEAT, heater);
    // startDuties negates the cooler duties, missing ones included, so the test ignores the sign.
    // A given duty stays as it is.
    if (given(std::abs(duty))) return;
    // The furnace's heat covers part of the need, so startFurnace must have set IXFRN_Q before.
    const Real needed = heatTakenUp(start, stage) - (start.section.furnaceHeats(stage) ? x(IXFRN_Q) : 0);
    // A cooler's duty is positive when it removes heat, so heater minus cooler equals the needed
    // heat. If -5 is needed and the heater gives 2, the cooler gets 2 - (-5) = 7.
    duty = cooler == 0 ? needed : (heater != 0 ? x(IXHEAT, heater) : 0) - needed;
}

/// Sets the furnace's feed. If the overflash flows through the furnace, the feed still includes it; startFurnace
/// then subtracts it. As in the residuals, the flows have no unit factors.
void startFurnaceFeed(const Start& start) {
    const Variables& x = start.x;
    const FurnaceRecord& furnace = start.section.furnace();
    const StreamNumbers feed = start.stream(Streams::FurnaceFeed);
    if (furnace.type == Furnace::Heater) {
        std::vector<Portion> parts;
        for (const Int i : start.section.feedsEnteredForFurnace())
            parts.push_back(start.portion(Streams::Feed, i));
        // Without entered feeds there is no first part to take a state from, so the liquid of the
        // furnace's stage supplies it.
        start.mix(feed, parts,
                  parts.empty() ? start.portion(Streams::Liquid, furnace.stage).state : parts.front().state);
    } else {
        x[feed.M] = x(IXFD_M, furnace.feed);
    }
    // If the furnace feed has no composition variables of its own, the composition of the
    // section's feed gives the conversion from moles.
    const Properties::PerMole perMole =
        start.properties.perMole(feed.Z != 0 ? x.run(feed.Z) : x.run(IXFD_Z, furnace.feed));
    x[feed.W] = perMole.mass * x[feed.M];
    if (feed.SV != 0) x[feed.SV] = perMole.standardVolume * x[feed.M];
}

}  // namespace

void startDuties(const Start& start) {
    Int cooler = 0, heater = 0;
    for (const Real duty : start.data.coolerDuties) start.x(IXCOOL, ++cooler) = -duty;
    for (const Real duty : start.data.heaterDuties) start.x(IXHEAT, ++heater) = duty;
}

void startFurnace(const Start& start) {
    const ColumnSection& section = start.section;
    if (section.furnace().type == Furnace::None) return;
    const Variables& x = start.x;
    x(IXFRN_Q) = start.data.furnaceDuty;
    startFurnaceFeed(start);

    const LiquidSource above = section.liquidAboveFurnace();
    for (const auto basis : {&StreamNumbers::W, &StreamNumbers::SV, &StreamNumbers::M}) {
        const auto number = [&](const StreamKind& kind, Int item = 1) { return start.stream(kind, item).*basis; };
        // A number of 0 means that the furnace feed has no variable on this basis.
        if (number(Streams::FurnaceFeed) == 0) continue;
        const Real overflash = above ? x[number(Streams::Liquid, above.stage)] : 0;
        Real& feed = x[number(Streams::FurnaceFeed)];
        // This must precede the share, which refers to the reduced feed: 100 with an overflash of
        // 5 becomes 95, and the share is 5 / 95, about 0.053. An overflash outside the furnace
        // leaves 100 and gives 0.05.
        if (section.liquidIntoFurnace()) feed -= overflash;
        x[number(Streams::Overflash)] = overflash;
        x[number(Streams::OverflashShare)] = ratio(overflash, feed);
    }
}

void balanceEndStages(const Start& start) {
    if (start.section.hasCondenser()) balance(start, 1);
    // This needs no condition, because balance returns at once for a stage without heater and
    // cooler.
    balance(start, start.section.stages());
}

}  // namespace tower::transfer
