// The pattern of rated trays: the vapour that enters a tray and the liquid that leaves it, their properties, and
// the pressure drop that the host's rating calculates from them.
#include "eo/build/pattern.h"
#include "eo/index/rated_trays.h"

namespace tower {
namespace {

/// Declares the rows of the entering vapour, which is a mixture if the tray has feed vapour or is the bottom tray.
void mixedVapour(SectionPattern& p, const RatedTray& tray) {
    const StreamList fed = p.streams(Streams::FeedVapour, p.section.vapourFeedsOf(tray.stage));
    const Int below = p.section.vapourFromBelow(tray.stage);
    const StreamNumbers rows = p.ix.rows(Streams::RatedVapour, tray.number);
    const StreamNumbers mixture = p.ix.variables(Streams::RatedVapour, tray.number);
    const StreamList all = StreamList{mixture} + p.stream(Streams::Vapour, below) + fed;
    p.row(rows.M).flows(all);
    p.row(rows.T).heats(all);
    p.row(rows.P).cols(mixture.P).col(IXVAP_P, tray.vapourPressureStage);
    p.propertyRow(rows.H, mixture.H, mixture, p.all);
    p.propertyRow(rows.MV, mixture.MV, mixture, p.all);
    for (Int c = 1; c <= p.all.last; ++c) p.row(rows.Z + c - 1).amounts(all, c);
}

/// Declares the row of the liquid across a tray, which includes the draws from its stage.
void liquidWithDraws(SectionPattern& p, const RatedTray& tray) {
    const StreamList draws = p.streams(Streams::LiquidDraw, p.section.liquidDrawsFrom(tray.stage));
    p.row(IRTPLIQ_M, tray.number).col(IXTPLIQ_M, tray.number).col(IXLIQ_M, tray.stage).flows(draws);
}

void properties(SectionPattern& p, const RatedTray& tray) {
    const Int t = tray.number;
    const bool detailed = tray.rating.detailed();
    const auto flows = [&](const StreamKind& kind, RowArray weightRow, VariableArray weight) {
        const StreamNumbers rows = p.ix.rows(kind, t), phase = p.ix.variables(kind, t);
        p.row(rows.W).cols(phase.W, phase.M).range(phase.Z, p.all);
        if (!detailed) return;
        p.row(rows.V).cols(phase.V, phase.M, phase.T, phase.P).range(phase.Z, p.all);
        p.row(weightRow, t).col(weight, t).range(phase.Z, p.all);
    };
    const auto property = [&](const StreamKind& kind, RowArray row, VariableArray variable) {
        p.propertyRow(p.ix(row, t), p.ix(variable, t), p.ix.variables(kind, t), p.all);
    };
    flows(Streams::RatedVapour, IRTPVAP_MW, IXTPVAP_MW);
    property(Streams::RatedVapour, IRTPVAP_D, IXTPVAP_D);
    if (detailed) property(Streams::RatedVapour, IRTPVAP_VS, IXTPVAP_VS);
    flows(Streams::RatedLiquid, IRTPLIQ_MW, IXTPLIQ_MW);
    property(Streams::RatedLiquid, IRTPLIQ_D, IXTPLIQ_D);
    property(Streams::RatedLiquid, IRTPLIQ_VS, IXTPLIQ_VS);
    property(Streams::RatedLiquid, IRTPLIQ_ST, IXTPLIQ_ST);
}

void hydraulics(SectionPattern& p, const RatedTray& tray) {
    const Int t = tray.number;
    const auto ofTray = [&](std::initializer_list<VariableArray> arrays) {
        for (VariableArray array : arrays) p.col(array, t);
    };
    const auto rated = [&](RowArray row, VariableArray result) {
        p.row(row, t);
        ofTray({result, IXTPVAP_W, IXTPVAP_D, IXTPLIQ_P, IXTPLIQ_W, IXTPLIQ_D, IXTPLIQ_VS, IXTPLIQ_ST});
        p.col(IXTPA, tray.ratedSection);
        if (tray.rating.detailed())
            ofTray({IXTPVAP_V, IXTPVAP_MW, IXTPVAP_VS, IXTPLIQ_V, IXTPLIQ_MW, IXTPRVV, IXTPFP});
    };
    if (tray.rating.detailed()) {
        p.row(IRTPFP, t);
        ofTray({IXTPFP, IXTPVAP_W, IXTPVAP_D, IXTPLIQ_W, IXTPLIQ_D});
        p.row(IRTPRVV, t);
        ofTray({IXTPRVV, IXTPVAP_V, IXTPVAP_D, IXTPLIQ_D});
    }
    rated(IRTPDP, IXTPDP);
    rated(IRTPDPD, IXTPDPD);
    rated(IRTPLH, IXTPLH);
    // The configuration has made each rated stage a pressure point.
    if (tray.rating.updatesPressure != 0 && tray.stage < p.section.stages())
        p.row(IRTPCXN, t).col(IXTPDP, t).col(IXDP, p.section.pressurePointOf(tray.stage));
}

}  // namespace

void ratingPattern(SectionPattern& p) {
    forEachRatedTray(p.section, [&](const RatedTray& tray) {
        if (tray.ownVapour) mixedVapour(p, tray);
        if (tray.ownLiquidFlow) liquidWithDraws(p, tray);
        properties(p, tray);
        hydraulics(p, tray);
    });
}

}  // namespace tower
