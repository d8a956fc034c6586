// The pattern of the streams that enter and leave a section: feeds with their flashes, reflux, draws, exchangers.
#include <cstdlib>

#include "eo/build/pattern.h"

namespace tower {
namespace {

/// Declares the balances of the furnace's outlet: its feeds, its duty, and the overflash if that runs through it.
void furnaceMixture(SectionPattern& p, Int feed) {
    const StreamNumbers rows = p.ix.rows(Streams::Feed, feed);
    const StreamList mixture = p.stream(Streams::Feed, feed);
    const StreamList parts =
        p.streams(Streams::Feed, p.section.feedsIntoFurnace()) + p.stream(p.section.liquidIntoFurnace());
    p.row(rows.M).flows(mixture).flows(parts);
    // The row of the temperature carries the heat balance, with the furnace duty beside the heats
    // of the outlet and its parts. No enthalpy row is declared here: feedPattern runs feedFlash
    // afterwards, which hands that row to the flash.
    p.row(rows.T).heats(mixture).col(IXFRN_Q).heats(parts);
    // Z is the number of the first component's fraction and components count from 1, so component
    // 3 has row Z + 2.
    for (Int c = 1; c <= p.all.last; ++c) p.row(rows.Z + c - 1).amounts(mixture, c).amounts(parts, c);
}

// Ties the returning stream to the exchanger outlet of the pumparound's draw, variable by
// variable: flow, state and composition. `pumparound` is a position in the section's pumparound
// list, and the exchanger has the number of the draw found there.
void pumparoundReturn(SectionPattern& p, Int feed, Int pumparound) {
    const StreamNumbers rows = p.ix.rows(Streams::Feed, feed), back = p.ix.variables(Streams::Feed, feed);
    const StreamNumbers outlet = p.ix.variables(Streams::Exchanger, p.section.pumparounds()[pumparound].draw);
    p.row(rows.M).cols(back.M, outlet.M);
    p.sameStateRows(rows, back, outlet);
    p.sameCompositionRows(rows, back, outlet);
}

/// Declares the flash of a feed at the pressure of its stage, which changes its temperature and volume. The
/// furnace outlet is flashed at its own conditions.
void feedFlash(SectionPattern& p, Int feed, const FeedRecord& record) {
    StreamNumbers inlet = p.ix.variables(Streams::Feed, feed), rows = p.ix.rows(Streams::Feed, feed);
    // Only temperature, pressure and volume are exchanged for those after the flash. Flow,
    // enthalpy and composition remain the feed's own variables, which ties the flashed state to
    // the heat that the feed brings. The rows for enthalpy and volume move with them, so the flash
    // leaves the feed's own two rows alone.
    if (record.type != FeedRecord::FurnaceOutlet) {
        inlet.T = p.ix(IXFDT_T, feed);
        inlet.P = p.ix(IXVAP_P, record.stage);
        inlet.MV = p.ix(IXFDT_MV, feed);
        rows.H = p.ix(IRFDT_H, feed);
        rows.MV = p.ix(IRFDT_MV, feed);
    }
    p.flashBlock(inlet, rows, p.ix(IXFDT_VF, feed), record.waterPhase, Streams::FeedVapour, Streams::FeedLiquid,
                 feed);
}

/// Declares the rows of a product draw together with the feed parts that bypass the column. Its temperature
/// follows from its enthalpy.
void combinedDraw(SectionPattern& p, const StreamNumbers& rows, const StreamNumbers& draw,
                  const StreamList& partner, const StreamList& feedParts, Int stagePressure,
                  ComponentRange components) {
    const StreamList all = StreamList{draw} + partner + feedParts;
    p.row(rows.M).flows(all);
    p.row(rows.T).cols(draw.T, draw.P, draw.H).range(draw.Z, components);
    // The test also guards front(), which needs a partner in the list.
    p.row(rows.P).cols(draw.P, partner.empty() ? stagePressure : partner.front().P);
    p.row(rows.H).heats(all);
    p.propertyRow(rows.MV, draw.MV, draw, components);
    for (Int c = 1; c <= p.all.last; ++c) p.row(rows.Z + c - 1).amounts(all, c);
}

/// Declares the rows of the liquid distillate together with the condenser's free water. They remain two liquids,
/// not one phase.
void distillateWithWater(SectionPattern& p, const StreamNumbers& rows, const StreamNumbers& draw,
                         const StreamList& partner) {
    const StreamList all =
        StreamList{draw} + partner + p.stream(Streams::WaterDraw, p.section.waterDrawsFrom(1).first());
    // Temperature and pressure come from one liquid, not from a mixture: the partner draw if there
    // is one, otherwise the liquid of stage 1.
    const StreamNumbers source = partner.empty() ? p.ix.variables(Streams::Liquid, 1) : partner.front();
    p.row(rows.M).flows(all);
    p.row(rows.T).cols(draw.T, source.T);
    p.row(rows.P).cols(draw.P, source.P);
    p.row(rows.H).heats(all);
    // Opens the volume row without columns; the loop then adds to this current row. It takes flow
    // and volume from each part instead of a property of the mixed composition, because the two
    // liquids stay separate.
    p.row(rows.MV);
    for (const StreamNumbers& part : all) p.cols(part.M, part.MV);
    for (Int c = 1; c <= p.all.last; ++c) p.row(rows.Z + c - 1).amounts(all, c);
}

// Declares the outlet of a draw's cooler or heater. The outlet has the number of its draw and
// shares its flow, pressure and composition; the duty and the temperature change tell the two
// states apart.
void exchanger(SectionPattern& p, Int j) {
    const StreamNumbers rows = p.ix.rows(Streams::Exchanger, j), outlet = p.ix.variables(Streams::Exchanger, j);
    const StreamNumbers draw = p.ix.variables(Streams::LiquidDraw, j);
    p.row(rows.M).cols(outlet.M, draw.M);
    // This heat balance gives the row of the temperature. It needs only the draw's flow, since the
    // row above couples the outlet's flow to it.
    p.row(rows.T).cols(draw.M, draw.H, outlet.H).col(IXLDX_Q, j);
    p.row(rows.P).cols(outlet.P, draw.P);
    p.sameCompositionRows(rows, outlet, draw);
    p.row(IRLDX_DT, j).col(IXLDX_DT, j).cols(outlet.T, draw.T);
    // A flashed outlet may hold two phases, so the flash gets the outlet's rows, and its enthalpy
    // and volume aren't taken from liquid properties as in the other branch.
    if (p.section.liquidDraws()[j].outletFlashed()) {
        p.flashBlock(outlet, rows, p.ix(IXLDX_VF, j), 0, Streams::ExchangerVapour, Streams::ExchangerLiquid, j);
    } else {
        p.propertyRow(rows.H, outlet.H, outlet, p.liquid);
        p.propertyRow(rows.MV, outlet.MV, outlet, p.liquid);
    }
}

}  // namespace

// Declares a feed's rows according to its type. A furnace outlet is first mixed and then flashed,
// and a pumparound return copies its exchanger. Stripper vapour gets no flash here, even if its
// record counts as flashed.
void feedPattern(SectionPattern& p, Int feed) {
    const FeedRecord& record = p.section.feeds()[feed];
    if (record.type == FeedRecord::FurnaceOutlet) furnaceMixture(p, feed);
    if (record.type == FeedRecord::PumparoundReturn) pumparoundReturn(p, feed, record.source);
    if (record.flashed() && record.type != FeedRecord::StripperVapour) feedFlash(p, feed, record);
    if (record.type != FeedRecord::PumparoundReturn) {
        // The pressure difference is taken against the place that the feed enters: the furnace
        // outlet's pressure for a feed into the furnace, otherwise the vapour pressure of its
        // stage. A pumparound return has no such row.
        const Int entered = record.convention == FeedEntry::IntoFurnace ? p.ix(IXFD_P, p.section.furnace().feed)
                                                                        : p.ix(IXVAP_P, record.stage);
        p.row(IRFD_DP, feed).col(IXFD_DP, feed).col(IXFD_P, feed).cols(entered);
    }
    const auto normalise = [&](const StreamKind& kind, ComponentRange components) {
        p.normalisedRow(p.ix.rows(kind, feed), p.ix.variables(kind, feed), components);
    };
    normalise(Streams::Feed, p.all);
    if (!record.flashed()) return;
    normalise(Streams::FeedVapour, p.vapour);
    normalise(Streams::FeedLiquid, p.liquid);
}

// Derives the reflux from the liquid of stage 1, with the same flow, pressure and composition. The
// temperature row also contains IXRFL_SC, so the temperatures may differ; enthalpy and volume
// therefore have property rows of their own instead of being copied.
void refluxPattern(SectionPattern& p) {
    const StreamNumbers rows = p.ix.rows(Streams::Reflux), reflux = p.ix.variables(Streams::Reflux);
    const StreamNumbers top = p.ix.variables(Streams::Liquid, 1);
    p.flowRows(rows, reflux, p.liquid);
    p.row(rows.M).cols(reflux.M, top.M);
    p.row(rows.T).cols(reflux.T, top.T).col(IXRFL_SC);
    p.row(rows.P).cols(reflux.P, top.P);
    p.propertyRow(rows.H, reflux.H, reflux, p.all);
    p.propertyRow(rows.MV, reflux.MV, reflux, p.all);
    p.sameCompositionRows(rows, reflux, top);
    // Each basis of flow has its own ratio row, which contains the ratio, the reflux flow and the
    // IXD flow of that basis. The one for standard volumes exists only if the section has these
    // variables.
    p.row(IRRFL_RR_W).col(IXRFL_RR_W).col(IXRFL_W).col(IXD_W);
    p.row(IRRFL_RR_V).col(IXRFL_RR_V).col(IXRFL_V).col(IXD_V);
    if (p.section.standardVolumes()) p.row(IRRFL_RR_SV).col(IXRFL_RR_SV).col(IXRFL_SV).col(IXD_SV);
    p.row(IRRFL_RR_M).col(IXRFL_RR_M).col(IXRFL_M).col(IXD_M);
    p.normalisedRow(rows, reflux, p.all);
}

void vapourDrawPattern(SectionPattern& p, Int j) {
    const DrawRecord& record = p.section.vapourDraws()[j];
    const StreamNumbers rows = p.ix.rows(Streams::VapourDraw, j), draw = p.ix.variables(Streams::VapourDraw, j);
    p.flowRows(rows, draw, p.vapour);
    if (record.combined()) {
        // A combined draw has a negative stage, so the sign is reversed for the index: stage -1
        // reads the pressure of stage 1. Vapour feeds of stage 0 enter above the top stage and go
        // straight into this draw.
        combinedDraw(p, rows, draw, p.stream(Streams::VapourDraw, p.section.vapourPartnerOf(record)),
                     p.streams(Streams::FeedVapour, p.section.vapourFeedsOf(0)), p.ix(IXVAP_P, -record.stage),
                     p.vapour);
    } else {
        const StreamNumbers source = p.ix.variables(Streams::Vapour, record.stage);
        p.sameStateRows(rows, normalised(draw), source);
        p.sameCompositionRows(rows, draw, source);
    }
    p.normalisedRow(rows, draw, p.all);
}

void liquidDrawPattern(SectionPattern& p, Int j) {
    const DrawRecord& record = p.section.liquidDraws()[j];
    const StreamNumbers rows = p.ix.rows(Streams::LiquidDraw, j), draw = p.ix.variables(Streams::LiquidDraw, j);
    const Int bottom = p.section.stages();
    p.flowRows(rows, draw, p.liquid);
    // The order of the tests matters in a section with one stage: there -1 is also -bottom, and
    // the draw is treated as distillate with water.
    if (record.stage == -1) {
        distillateWithWater(p, rows, draw, p.stream(Streams::LiquidDraw, p.section.liquidPartnerOf(record)));
    } else if (record.stage == -bottom) {
        // Liquid feeds below the last stage bypass the column. With 20 stages, the draw has stage
        // -20, takes the feeds of stage 21 and has the pressure of stage 20 if there is no
        // partner.
        combinedDraw(p, rows, draw, p.stream(Streams::LiquidDraw, p.section.liquidPartnerOf(record)),
                     p.streams(Streams::FeedLiquid, p.section.liquidFeedsOf(bottom + 1)), p.ix(IXLIQ_P, bottom),
                     p.liquid);
    } else {
        // The sign is dropped here, so a draw with stage -5 takes the liquid that leaves stage 5.
        const StreamNumbers source = p.stream(p.section.liquidLeaving(std::abs(record.stage))).front();
        p.sameStateRows(rows, normalised(draw), normalised(source));
        p.sameCompositionRows(rows, draw, source);
    }
    p.normalisedRow(rows, draw, p.all);
    if (record.hasExchanger()) exchanger(p, j);
}

void waterDrawPattern(SectionPattern& p, Int j) {
    const StreamNumbers rows = p.ix.rows(Streams::WaterDraw, j), draw = p.ix.variables(Streams::WaterDraw, j);
    const StreamNumbers water = p.ix.variables(Streams::Water, p.section.waterDraws()[j].stage);
    p.flowRows(rows, draw, {1, 0});  // pure water: no flow depends on the composition
    p.row(rows.M).cols(draw.M, water.M);
    p.sameStateRows(rows, normalised(draw), water);
    // Each fraction stands alone in its row, with no column of the stage's water, because the
    // composition of pure water is constant.
    for (Int k = 0; k < p.all.last; ++k) p.row(rows.Z + k).cols(draw.Z + k);
    if (p.section.normalisedEnthalpies()) p.row(rows.HN).cols(draw.HN, draw.H, water.Z);
}

}  // namespace tower
