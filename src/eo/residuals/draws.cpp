// The rows of the reflux, the draws of vapour, liquid and water, the exchangers after liquid draws, and the
// distillate, which is the sum of the top stage's draws except free water.
//
// Only a combined draw or a water draw has a row for its mole flow. Otherwise the balances of the stage and the
// specifications determine this flow.
#include "eo/residuals/row_groups.h"
#include "eo/residuals/streams.h"

namespace tower {
namespace {

using S = StreamNumbers;

template <class Eval>
void forEachBasis(const InSection<Eval>& e, auto&& write) {
    for (const Quantity basis : {&S::W, &S::V, &S::SV, &S::M})
        if (basis != &S::SV || e.standardVolumes) write(basis);
}

/// Writes the rows of the reflux: the condenser's liquid, cooled below its boiling point by IXRFL_SC.
template <class Eval>
void reflux(const InSection<Eval>& e) {
    const S rows = e.index.rows(Streams::Reflux), stream = e.index.variables(Streams::Reflux);
    const S condensed = e.index.variables(Streams::Liquid, 1);
    e.streamProperties(PhaseCode::Liquid, stream);
    flowRows(e, rows, stream, PhaseCode::Liquid);
    sameAs(e, rows, stream, condensed, {&S::M, &S::P, &S::Z});
    e.row(rows.T, e.x(stream.T) - e.x(condensed.T) + e.x(IXRFL_SC));
    propertyRows(e, rows.H, rows.MV, stream, PhaseCode::Liquid);
    if (e.normalised) normalisedRow(e, rows, stream, PhaseCode::Liquid);

    const S ratioRows = e.index.rows(Streams::RefluxRatio), ratio = e.index.variables(Streams::RefluxRatio);
    const S distillate = e.index.variables(Streams::Distillate);
    forEachBasis(e, [&](Quantity q) { e.row(ratioRows.*q, e.x(ratio.*q) * e.x(distillate.*q) - e.x(stream.*q)); });
}

template <class Eval>
void drawnFrom(const InSection<Eval>& e, const S& rows, const S& draw, const S& source) {
    sameAs(e, rows, normalised(draw), normalised(source), {&S::T, &S::P, &S::H, &S::MV, &S::Z});
}

/// The differences between vapour and liquid draws.
struct DrawSide {
    Int phase;
    const StreamKind &draw, &onStage, &feedPart;
};
constexpr DrawSide vapourSide{PhaseCode::Vapour, Streams::VapourDraw, Streams::Vapour, Streams::FeedVapour};
constexpr DrawSide liquidSide{PhaseCode::Liquid, Streams::LiquidDraw, Streams::Liquid, Streams::FeedLiquid};

/// Writes the rows of a product draw together with the feed parts that bypass the column. The mixture's enthalpy
/// determines its temperature.
template <class Eval>
void productWithFeeds(const InSection<Eval>& e, const DrawSide& side, Int d, Int stage, Int partner,
                      Matching<FeedRecord> feeds) {
    const S rows = e.index.rows(side.draw, d), draw = e.index.variables(side.draw, d);
    const S product =
        partner != 0 ? e.index.variables(side.draw, partner) : e.index.variables(side.onStage, stage);
    const Mixer mixer(e, {.flow = rows.M, .enthalpy = rows.H, .components = rows.Z}, draw);
    if (partner != 0) mixer.takes(product);
    for (Int f : feeds) mixer.takes(e.index.variables(side.feedPart, f));
    sameAs(e, rows, draw, product, {&S::P});
    e.streamProperties(side.phase, draw);
    propertyRows(e, rows.T, rows.MV, draw, side.phase);
}

/// Writes the rows of the liquid distillate together with the condenser's free water: two liquids at one
/// temperature.
template <class Eval>
void distillateWithWater(const InSection<Eval>& e, const S& rows, const S& draw, Int partner) {
    const S oil =
        partner != 0 ? e.index.variables(Streams::LiquidDraw, partner) : e.index.variables(Streams::Liquid);
    const Mixer mixer(e, {.flow = rows.M, .enthalpy = rows.H, .components = rows.Z, .volume = rows.MV}, draw);
    if (partner != 0) mixer.takes(oil);
    if (const Int water = e.section.waterDrawsFrom(1).last())
        mixer.takes(e.index.variables(Streams::WaterDraw, water));
    sameAs(e, rows, draw, oil, {&S::T, &S::P});
}

template <class Eval>
void vapourDraw(const InSection<Eval>& e, Int d, const DrawRecord& record) {
    const S rows = e.index.rows(Streams::VapourDraw, d), draw = e.index.variables(Streams::VapourDraw, d);
    flowRows(e, rows, draw, PhaseCode::Vapour);
    if (record.combined())
        productWithFeeds(e, vapourSide, d, -record.stage, e.section.vapourPartnerOf(record),
                         e.section.vapourFeedsOf(0));
    else
        drawnFrom(e, rows, draw, e.index.variables(Streams::Vapour, record.stage));
    if (!e.normalised) return;
    if (!record.combined()) e.streamProperties(PhaseCode::Vapour, draw);
    normalisedRow(e, rows, draw, PhaseCode::Vapour);
}

template <class Eval>
void liquidDraw(const InSection<Eval>& e, Int d, const DrawRecord& record) {
    const S rows = e.index.rows(Streams::LiquidDraw, d), draw = e.index.variables(Streams::LiquidDraw, d);
    flowRows(e, rows, draw, PhaseCode::Liquid);
    if (record.stage == -1)
        distillateWithWater(e, rows, draw, e.section.liquidPartnerOf(record));
    else if (record.combined())
        productWithFeeds(e, liquidSide, d, -record.stage, e.section.liquidPartnerOf(record),
                         e.section.liquidFeedsOf(e.section.stages() + 1));
    else
        drawnFrom(e, rows, draw, e.index.variables(e.section.liquidLeaving(record.stage)));
    if (!e.normalised) return;
    e.streamProperties(PhaseCode::Liquid, draw);
    normalisedRow(e, rows, draw, PhaseCode::Liquid);
}

template <class Eval>
void exchanger(const InSection<Eval>& e, Int d, const DrawRecord& record) {
    const S rows = e.index.rows(Streams::Exchanger, d), outlet = e.index.variables(Streams::Exchanger, d);
    const S inlet = e.index.variables(Streams::LiquidDraw, d);
    const Real dutyFactor = e.section.dutyFactor() * static_cast<Real>(record.direction);
    sameAs(e, rows, outlet, inlet, {&S::M, &S::P, &S::Z});
    e.row(rows.T, (e.x(inlet.H) - e.x(outlet.H)) * dutyFactor * e.x(inlet.M) - e.x(IXLDX_Q, d));
    e.row(IRLDX_DT, d, e.x(IXLDX_DT, d) + e.x(inlet.T) - e.x(outlet.T));
    if (record.outletFlashed()) {
        flashRows(e, {.stream = outlet,
                      .vapour = e.index.variables(Streams::ExchangerVapour, d),
                      .liquid = e.index.variables(Streams::ExchangerLiquid, d),
                      .vapourFraction = e.index(IXLDX_VF, d),
                      .enthalpyRow = rows.H,
                      .volumeRow = rows.MV,
                      .firstRow = e.index(IRLDXV_M, d),
                      .waterPhase = 0});
    } else {
        e.streamProperties(record.outletPhase, outlet);
        propertyRows(e, rows.H, rows.MV, outlet, record.outletPhase);
    }
}

/// Writes the rows of a water draw, which takes all the free water of its stage.
template <class Eval>
void waterDraw(const InSection<Eval>& e, Int d, Int stage) {
    const S rows = e.index.rows(Streams::WaterDraw, d), draw = e.index.variables(Streams::WaterDraw, d);
    const S phase = e.index.variables(Streams::Water, stage);
    const Int water = e.section.water();
    const Real pure = 1;
    flowRows(e, rows, draw, e.section.liquidVolumeFactor(),
             [&](Basis basis) { return perMole<Eval>(e, basis, 1, &e.componentList[water], constant(pure)); });
    sameAs(e, rows, normalised(draw), phase, {&S::M, &S::T, &S::P, &S::H, &S::MV});
    for (Int c = 1; c <= e.components; ++c) e.row(rows.Z + c - 1, e.x(draw.Z + c - 1) - (c == water ? pure : 0));
    if (!e.normalised) return;
    e.inMode(ThermoMode::OnePhase, [&] {
        e.properties(PhaseCode::Liquid, {water, water}, phase.Z, phase.Z, e.index(IXTRAY_T, stage),
                     e.index(IXTRAY_P, stage));
    });
    normalisedRow(e, rows, draw, PhaseCode::Liquid);
}

/// Writes the rows of the distillate: all vapour and liquid draws from the top stage, without free water, and the
/// share of vapour in them.
template <class Eval>
void distillate(const InSection<Eval>& e) {
    const S rows = e.index.rows(Streams::Distillate), total = e.index.variables(Streams::Distillate);
    const S shareRows = e.index.rows(Streams::DistillateVapourShare);
    const S share = e.index.variables(Streams::DistillateVapourShare);
    forEachBasis(e, [&](Quantity q) {
        e.row(rows.*q, e.x(total.*q));
        e.row(shareRows.*q, e.x(share.*q) * e.x(total.*q));
        for (Int d : e.section.vapourDrawsFrom(1)) {
            const auto vapour = e.x(e.index.variables(Streams::VapourDraw, d).*q);
            e.subtract(rows.*q, vapour);
            e.subtract(shareRows.*q, vapour);
        }
        for (Int d : e.section.liquidDrawsFrom(1))
            e.subtract(rows.*q, e.x(e.index.variables(Streams::LiquidDraw, d).*q));
    });
}

}  // namespace

template <class Eval>
void drawRows(const InSection<Eval>& e) {
    if (e.section.hasCondenser()) reflux(e);
    const Items<DrawRecord> vapours = e.section.vapourDraws(), liquids = e.section.liquidDraws();
    for (Int d = 1; d <= vapours.count(); ++d) vapourDraw(e, d, vapours[d]);
    for (Int d = 1; d <= liquids.count(); ++d) {
        liquidDraw(e, d, liquids[d]);
        if (liquids[d].hasExchanger()) exchanger(e, d, liquids[d]);
    }
    const Items<WaterDrawRecord> waters = e.section.waterDraws();
    for (Int d = 1; d <= waters.count(); ++d) waterDraw(e, d, waters[d].stage);
    distillate(e);
}

template void drawRows(const InSection<Values>&);
template void drawRows(const InSection<Forward>&);

}  // namespace tower
