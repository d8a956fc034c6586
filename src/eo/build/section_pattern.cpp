// The pattern of a whole section, in the order of its rows. Also the rows that don't belong to a stage, feed or
// draw: pressure points, distillate, furnace and overflash.
#include "eo/build/pattern.h"
#include "eo/build/structure.h"

namespace tower {
namespace {

/// Returns the bases on which the section counts flows, in the order of their rows.
std::vector<Quantity> flowBases(const ColumnSection& section, bool withVolume) {
    std::vector<Quantity> bases{&StreamNumbers::W};
    if (withVolume) bases.push_back(&StreamNumbers::V);
    if (section.standardVolumes()) bases.push_back(&StreamNumbers::SV);
    bases.push_back(&StreamNumbers::M);
    return bases;
}

/// Declares the rows of the pressure points, except the first, which is in the pressure row of stage 1.
void pressurePoints(SectionPattern& p) {
    const Items<Int> points = p.section.pressureStages();
    for (Int k = 1; k < points.count(); ++k) p.row(IRPRES, k).col(IXPRES, k + 1).col(IXVAP_P, points[k + 1]);
}

/// Declares the rows of the distillate, which is the sum of all draws from stage 1 except free water, and of its
/// share of vapour.
void distillate(SectionPattern& p) {
    const StreamList vapours = p.streams(Streams::VapourDraw, p.section.vapourDrawsFrom(1));
    const StreamList liquids = p.streams(Streams::LiquidDraw, p.section.liquidDrawsFrom(1));
    const StreamNumbers total = p.ix.variables(Streams::Distillate);
    const std::vector<Quantity> bases = flowBases(p.section, true);
    for (Quantity flow : bases) {
        p.row(p.ix.rows(Streams::Distillate).*flow);
        for (const StreamNumbers& draw : vapours + liquids) p.cols(draw.*flow);
        p.cols(total.*flow);
    }
    for (Quantity flow : bases) {
        p.row(p.ix.rows(Streams::DistillateVapourShare).*flow);
        for (const StreamNumbers& draw : vapours) p.cols(draw.*flow);
        p.cols(p.ix.variables(Streams::DistillateVapourShare).*flow, total.*flow);
    }
}

/// Declares the sum of the furnace's feeds, for a furnace that only heats a stage and therefore has no outlet.
void summedFurnaceFeed(SectionPattern& p) {
    const StreamNumbers rows = p.ix.rows(Streams::FurnaceFeed), sum = p.ix.variables(Streams::FurnaceFeed);
    const StreamList all = StreamList{sum} + p.streams(Streams::Feed, p.section.feedsEnteredForFurnace());
    p.flowRows(rows, sum, p.all);
    p.row(rows.M).flows(all);
    for (Int c = 1; c <= p.all.last; ++c) p.row(rows.Z + c - 1).amounts(all, c);
}

/// Declares the rows of the furnace's feed from outside: the furnace's outlet, without the overflash if that runs
/// through the furnace.
void furnaceFeedFromOutlet(SectionPattern& p) {
    const StreamNumbers outlet = p.ix.variables(Streams::Feed, p.section.furnace().feed);
    const StreamList overflash = p.stream(Streams::Liquid, p.section.liquidIntoFurnace().stage);
    for (Quantity flow : flowBases(p.section, false)) {
        p.row(p.ix.rows(Streams::FurnaceFeed).*flow).cols(p.ix.variables(Streams::FurnaceFeed).*flow, outlet.M);
        for (const StreamNumbers& liquid : overflash) p.cols(liquid.*flow);
        if (flow != &StreamNumbers::M) p.range(outlet.Z, p.all);
    }
}

void overflash(SectionPattern& p) {
    const StreamNumbers overflash = p.ix.variables(Streams::Overflash), fed = p.ix.variables(Streams::FurnaceFeed);
    const StreamList above = p.stream(Streams::Liquid, p.section.liquidAboveFurnace().stage);
    const std::vector<Quantity> bases = flowBases(p.section, false);
    for (Quantity flow : bases) {
        p.row(p.ix.rows(Streams::Overflash).*flow).cols(overflash.*flow);
        for (const StreamNumbers& liquid : above) p.cols(liquid.*flow);
    }
    for (Quantity flow : bases)
        p.row(p.ix.rows(Streams::OverflashShare).*flow)
            .cols(p.ix.variables(Streams::OverflashShare).*flow, fed.*flow, overflash.*flow);
}

void furnace(SectionPattern& p) {
    const Int type = p.section.furnace().type;
    if (type == Furnace::None) return;
    if (type == Furnace::Heater) summedFurnaceFeed(p);
    if (type == Furnace::OwnStage || type == Furnace::OwnStageWithBypass) furnaceFeedFromOutlet(p);
    overflash(p);
}

}  // namespace

void EQXSTRC(const Model& model, const ColumnSection& section, const SectionIndex& index) {
    SectionPattern p(model, section, index);
    for (Int i = 1; i <= section.feeds().count(); ++i) feedPattern(p, i);
    if (section.hasCondenser()) refluxPattern(p);
    for (Int j = 1; j <= section.vapourDraws().count(); ++j) vapourDrawPattern(p, j);
    for (Int j = 1; j <= section.liquidDraws().count(); ++j) liquidDrawPattern(p, j);
    for (Int j = 1; j <= section.waterDraws().count(); ++j) waterDrawPattern(p, j);
    pressurePoints(p);
    distillate(p);
    furnace(p);
    for (Int s = 1; s <= section.stages(); ++s) (section.freeWaterStage(s) ? EQXSTRW : EQXSTRT)(p, s);
    ratingPattern(p);

    const Counts& counted = section.size().own;
    OPX_MEQNCHK(model.name.data(), 2, p.rows[p.count], counted.equations, model.standardUnit, model.errorUnit,
                model.error, model.name.size());
    OPX_NZCHK(model.name.data(), 2, p.count, counted.nonzeros, model.standardUnit, model.errorUnit, model.error,
              model.name.size());
}

}  // namespace tower
