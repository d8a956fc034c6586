// The rows of a section's feeds: their sources, their flashes and their pressure drops. The stages' balances use
// the vapour and the liquid of a feed.
#include "eo/residuals/row_groups.h"
#include "eo/residuals/streams.h"

namespace tower {
namespace {

using S = StreamNumbers;

/// Writes the balances of the furnace's outlet: its feeds, its duty, and the overflash if that runs through it.
template <class Eval>
void furnaceOutlet(const InSection<Eval>& e, const S& rows, const S& outlet) {
    const Mixer mixer(e, {.flow = rows.M, .enthalpy = rows.T, .components = rows.Z}, outlet);
    e.subtract(rows.T, e.x(IXFRN_Q));
    for (Int f : e.section.feedsIntoFurnace()) mixer.takes(e.index.variables(Streams::Feed, f));
    if (const LiquidSource liquid = e.section.liquidIntoFurnace()) mixer.takes(e.index.variables(liquid));
}

/// Returns the flash of a feed: the furnace outlet at its own conditions, any other feed at the pressure of its
/// stage, which changes its temperature.
FlashBlock flashOf(const SectionIndex& index, Int f, const FeedRecord& record) {
    FlashBlock block{.stream = index.variables(Streams::Feed, f),
                     .vapour = index.variables(Streams::FeedVapour, f),
                     .liquid = index.variables(Streams::FeedLiquid, f),
                     .vapourFraction = index(IXFDT_VF, f),
                     .enthalpyRow = index(IRFD_H, f),
                     .volumeRow = index(IRFD_MV, f),
                     .firstRow = index(IRFDV_M, f),
                     .waterPhase = record.waterPhase};
    if (record.type == FeedRecord::FurnaceOutlet) return block;
    block.stream.T = index(IXFDT_T, f);
    block.stream.P = index(IXVAP_P, record.stage);
    block.stream.MV = index(IXFDT_MV, f);
    block.enthalpyRow = index(IRFDT_H, f);
    block.volumeRow = index(IRFDT_MV, f);
    return block;
}

template <class Eval>
void normalisedFeed(const InSection<Eval>& e, Int f, const S& rows, const S& feed) {
    e.streamProperties(PhaseCode::Liquid, feed);
    normalisedRow(e, rows, feed, PhaseCode::Liquid);
    if (!e.section.feeds()[f].flashed()) return;
    const S vapour = e.index.variables(Streams::FeedVapour, f), liquid = e.index.variables(Streams::FeedLiquid, f);
    e.inMode(ThermoMode::OnePhase, [&] { e.properties(PhaseCode::Both, liquid.Z, vapour.Z, feed.T, feed.P); });
    normalisedRow(e, e.index.rows(Streams::FeedVapour, f), vapour, PhaseCode::Vapour);
    normalisedRow(e, e.index.rows(Streams::FeedLiquid, f), liquid, PhaseCode::Liquid);
}

}  // namespace

template <class Eval>
void feedRows(const InSection<Eval>& e) {
    const Items<FeedRecord> feeds = e.section.feeds();
    for (Int f = 1; f <= feeds.count(); ++f) {
        const FeedRecord& record = feeds[f];
        const S rows = e.index.rows(Streams::Feed, f), feed = e.index.variables(Streams::Feed, f);

        if (record.type == FeedRecord::FurnaceOutlet) furnaceOutlet(e, rows, feed);
        if (record.type == FeedRecord::PumparoundReturn) {
            const S outlet = e.index.variables(Streams::Exchanger, e.section.pumparounds()[record.source].draw);
            sameAs(e, rows, feed, outlet, {&S::M, &S::T, &S::P, &S::H, &S::MV, &S::Z});
        } else {
            const Int entered = record.convention == FeedEntry::IntoFurnace
                                    ? e.index(IXFD_P, e.section.furnace().feed)
                                    : e.index(IXVAP_P, record.stage);
            e.row(IRFD_DP, f, e.x(IXFD_DP, f) - e.x(feed.P) + e.x(entered));
        }
        if (record.flashed() && record.type != FeedRecord::StripperVapour)
            flashRows(e, flashOf(e.index, f, record));
        if (e.normalised) normalisedFeed(e, f, rows, feed);
    }
}

template void feedRows(const InSection<Values>&);
template void feedRows(const InSection<Forward>&);

}  // namespace tower
