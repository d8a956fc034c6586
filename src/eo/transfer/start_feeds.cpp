// Start values of a section's feeds: the arriving state of each, then its pressure drop and its flash.
#include <algorithm>

#include "block/connections.h"
#include "block/words/results.h"
#include "eo/transfer/listings.h"
#include "eo/transfer/start.h"
#include "host/cu.h"

namespace tower::transfer {
namespace {

/// Returns a feed from outside. An inlet that the flowsheet hasn't calculated, or that has no flow, gets the state
/// of a stage's liquid.
Portion external(const Start& start, FeedState& feed) {
    if (given(feed.flow) && given(feed.temperature) && given(feed.pressure))
        return {feed.flow,
                {feed.temperature,
                 feed.pressure,
                 feed.enthalpy,
                 feed.volume,
                 {feed.fractions.data(), start.section.components()}}};
    const Int stage = std::min<Int>(3, start.section.stages());
    const Profiles& profiles = start.profiles;
    return {0, start.properties.onePhase(PhaseCode::Liquid, profiles.liquidTemperature[stage],
                                         profiles.pressure[stage], profiles.x[stage])};
}

/// Returns the liquid of a stage after the exchanger of a connection. If it may boil, its enthalpy follows from
/// the duty, not from the temperature.
Portion returned(const Start& start, const FeedRecord& feed, Int connection, Int stage) {
    Portion back{start.tower.reals(ConnectionFlow)[connection],
                 start.properties.state(PhaseCode::Liquid, start.returnTemperature(connection, stage),
                                        start.profiles.pressure[stage], start.profiles.x[stage])};
    if (feed.flashed())
        back.state.H =
            start.liquidLeaving(stage).H + ratio(start.tower.reals(ConnectionDutyResult)[connection], back.flow);
    return back;
}

/// Pumparounds are the first connections.
Portion pumparoundReturn(const Start& start, const FeedRecord& feed) {
    return returned(start, feed, feed.source, start.section.pumparounds()[feed.source].drawStage);
}

Portion stripperVapour(const Start& start, Int stripper) {
    const Int top = start.model.stageOffset(stripper) + 1;
    return {start.profiles.vapour[top], start.vapourLeaving(top)};
}

Portion stripperLiquid(const Start& start, const FeedRecord& feed) {
    const Int stripper = feed.source;
    const Int bottom = start.model.stageOffset(stripper) + start.section.strippers()[stripper].stages;
    return returned(start, feed, stripperConnection(start.tower, ConnectionKind::StripperBottoms, stripper),
                    bottom);
}

/// Sets the furnace's outlet. Its flash calculates the molar volume later.
void startFurnaceOutlet(const Start& start, const StreamNumbers& outlet) {
    const ColumnBlock& tower = start.tower;
    std::vector<Portion> entering;
    for (const Int feed : start.section.feedsIntoFurnace()) entering.push_back(start.portion(Streams::Feed, feed));
    if (const LiquidSource overflash = start.section.liquidIntoFurnace()) {
        const Int bypass = CU_CRUDE2[Crude2::BypassConnection];
        entering.push_back(
            {bypass != 0 ? tower.reals(ConnectionFlow)[bypass] : 0, start.liquidLeaving(overflash.stage)});
    }
    start.mix(outlet, entering,
              entering.empty() ? start.liquidLeaving(start.section.furnace().stage) : entering.front().state);
    const Variables& x = start.x;
    x[outlet.T] = tower.real(FurnaceStageTemperature);
    x[outlet.P] = tower.real(FurnacePressure);
    x[outlet.H] += ratio(start.data.furnaceDuty, x[outlet.M]);
}

/// Flashes a feed at the pressure of its stage, with separate variables for its temperature and molar volume.
void flashOnStage(const Start& start, Int i) {
    const FeedRecord& feed = start.section.feeds()[i];
    const Variables& x = start.x;
    const Profiles& profiles = start.profiles;
    StreamNumbers flashed = start.stream(Streams::Feed, i);
    const Real arriving = x[flashed.T];
    const Real onStage = 0.5 * (profiles.vapourTemperature[feed.stage] + profiles.liquidTemperature[feed.stage]);
    flashed.T = x.index(IXFDT_T, i);
    flashed.P = x.index(IXVAP_P, feed.stage);
    flashed.MV = x.index(IXFDT_MV, i);
    x[flashed.T] = feed.type == FeedRecord::External ? 0.5 * (onStage + arriving) : arriving;
    x[flashed.P] = profiles.pressure[feed.stage];
    start.flash(flashed, x.index(IXFDT_VF, i));
}

}  // namespace

void startFeeds(const Start& start) {
    const auto feeds = start.section.feeds();
    for (Int i = 1; i <= feeds.count(); ++i) {
        const FeedRecord& feed = feeds[i];
        const StreamNumbers stream = start.stream(Streams::Feed, i);
        const auto set = [&](const Portion& arriving) { start.set(stream, arriving.flow, arriving.state); };
        switch (feed.type) {
            case FeedRecord::External: {
                FeedState inlet = start.data.feeds.at(i - 1);
                set(external(start, inlet));
                break;
            }
            case FeedRecord::PumparoundReturn:
                set(pumparoundReturn(start, feed));
                break;
            case FeedRecord::StripperVapour:
                set(stripperVapour(start, feed.source));
                break;
            case FeedRecord::StripperLiquid:
                set(stripperLiquid(start, feed));
                break;
            case FeedRecord::FurnaceOutlet:
                startFurnaceOutlet(start, stream);
                break;
        }
    }
}

void flashFeeds(const Start& start) {
    const Variables& x = start.x;
    const auto feeds = start.section.feeds();
    for (Int i = 1; i <= feeds.count(); ++i) {
        const FeedRecord& feed = feeds[i];
        if (feed.type != FeedRecord::PumparoundReturn) {
            const bool intoFurnace = feed.convention == FeedEntry::IntoFurnace;
            x(IXFD_DP, i) = x(IXFD_P, i) - (intoFurnace ? x(IXFD_P, start.section.furnace().feed)
                                                        : start.profiles.pressure[feed.stage]);
        }
        if (!feed.flashed()) continue;
        if (start.lists()) listFeedFlash(start.model, feed);
        // These two types of feeds arrive with two phases, and only a flash at their own pressure gives their
        // molar volume.
        if (feed.type == FeedRecord::FurnaceOutlet || feed.type == FeedRecord::StripperLiquid)
            start.flash(start.stream(Streams::Feed, i), x.index(IXFDT_VF, i));
        if (feed.flashesOntoStage()) flashOnStage(start, i);
    }
}

}  // namespace tower::transfer
