/*
 * Declares which variables occur in equations of one stage. The constructor collects the variables
 * of the streams that enter and leave the stage, and the methods add them as columns to the
 * section's pattern. The methods for pressure, equilibrium, fugacity and entering vapour open
 * their own rows. In contrast, duties(), efficiency() and componentEfficiency() add to the row
 * that is already open, so the caller must open it first, as equilibriumRows() does.
 */
#include "eo/build/stage_pattern.h"

#include "host/engine/opx_rows.h"

namespace tower {
namespace {

StreamList allNormalised(StreamList streams) {
    for (StreamNumbers& stream : streams) stream = normalised(stream);
    return streams;
}

}  // namespace

// C++ initialises members in the order of their declaration in the class, whatever the order here.
// p, section, ix and s must be declared before the members that are computed from them.
StagePattern::StagePattern(SectionPattern& pattern, Int stage)
    : p(pattern),
      section(p.section),
      ix(p.ix),
      s(stage),
      vapour(ix.variables(Streams::Vapour, s)),
      liquid(ix.variables(Streams::Liquid, s)),
      vapourRows(ix.rows(Streams::Vapour, s)),
      liquidRows(ix.rows(Streams::Liquid, s)),
      below(p.stream(Streams::Vapour, section.vapourFromBelow(s))),
      above(allNormalised(p.stream(section.liquidFromAbove(s)))),
      feedVapours(feedParts(Streams::FeedVapour, section.vapourFeedsOf(s))),
      feedLiquids(feedParts(Streams::FeedLiquid, section.liquidFeedsOf(s))),
      vapourDraws(p.streams(Streams::VapourDraw, section.vapourDrawsFrom(s))),
      liquidDraws(p.streams(Streams::LiquidDraw, section.liquidDrawsFrom(s))) {}

StreamNumbers StagePattern::feedPart(const StreamKind& part, Int feed) const {
    // A feed of one phase has no separate parts, and its normalised enthalpy is a variable of the feed.
    return normalised(ix.variables(section.feeds()[feed].flashed() ? part : Streams::Feed, feed));
}

StreamList StagePattern::feedParts(const StreamKind& part, const Matching<FeedRecord>& feeds) const {
    StreamList parts;
    for (Int feed : feeds) parts.push_back(feedPart(part, feed));
    return parts;
}

void StagePattern::duties() {
    if (const Int cooler = section.coolerOn(s)) p.col(IXCOOL, cooler);
    if (const Int heater = section.heaterOn(s)) p.col(IXHEAT, heater);
    if (section.furnaceHeats(s)) p.col(IXFRN_Q);
}

void StagePattern::efficiency(VariableArray entries, const EfficiencyRecord& record) {
    if (record.kind == EfficiencyCode::None) return;
    p.col(entries, record.entry);
    // An interpolated efficiency depends on two neighbouring entries: a record with entry 3 adds
    // entries 3 and 4.
    if (record.interpolated()) p.col(entries, record.entry + 1);
}

void StagePattern::componentEfficiency(Int component) {
    const EfficiencyRecord& record = section.efficiency(s, component);
    efficiency(section.efficiencyByComponent(s) ? IXCEFF : IXEFF, record);
    // These variables are counted from the first common component, as in enteringVapourRows(): if
    // that is 3, component 5 has offset 2.
    if (record.kind == EfficiencyCode::Murphree) p.cols(ix(IXTRAY_EFFY, s) + component - p.common.first);
}

void StagePattern::pressureRow(Int row, Int pressure) {
    p.row(row).cols(pressure);
    if (s == 1) {
        p.col(IXPRES, 1);
        return;
    }
    // The interval above pressure point k has the number k - 1, so a stage with point 3 takes the
    // pressure drop of interval 2.
    const Int interval = section.pressurePointOf(s) - 1;
    p.cols(p.stream(section.liquidLeaving(s - 1)).front().P).col(IXDP, interval);
}

void StagePattern::equilibriumRows(Int firstRow, Int vapourFractions, Int liquidFractions) {
    for (Int c = 1; c <= p.all.last; ++c) {
        const Int k = c - 1, y = vapourFractions + k, x = liquidFractions + k;
        p.row(firstRow + k);
        // With 10 components of which 3 to 8 are common, rows 1 and 2 contain only the liquid
        // fraction x, and rows 9 and 10 only the vapour fraction y.
        if (!p.common.holds(c)) {
            p.cols(c < p.common.first ? x : y);  // its fraction in the phase that can't contain it
        } else if (section.stageEfficiency(s).kind == EfficiencyCode::None) {
            p.cols(y, vapour.FC + k, x, liquid.FC + k);
        } else {
            p.cols(x, liquid.FC + k, y, vapour.FC + k);
            componentEfficiency(c);
        }
    }
}

void StagePattern::fugacityRows(Int phase, Int firstRow, const StreamNumbers& state) {
    // The host begins with the row after the current one, so the pattern is first set to the row
    // before the fugacity rows.
    p.row(firstRow - 1);
    OPX_FUGAS(section.options()[ModelOption::RowOption], section.components(), section.componentList().data(),
              section.thermo().data(), phase, state.T, state.P, state.Z, state.FC, p.currentRow, p.count,
              p.rows.data(), p.columns.data());
}

void StagePattern::vapourFugacityRows(Int temperature, Int pressure, Int fractions) {
    const Int phase =
        section.phaseCode() == PhaseCode::VapourOfFreeWater ? PhaseCode::VapourOfFreeWater : PhaseCode::Vapour;
    fugacityRows(phase, vapourRows.FC, {.T = temperature, .P = pressure, .Z = fractions, .FC = vapour.FC});
}

void StagePattern::liquidFugacityRows(Int temperature, Int pressure, Int fractions) {
    fugacityRows(PhaseCode::Liquid, liquidRows.FC,
                 {.T = temperature, .P = pressure, .Z = fractions, .FC = liquid.FC});
}

void StagePattern::enteringVapourRows() {
    if (!section.mixesEnteringVapour(s)) return;
    for (Int c = p.common.first; c <= p.common.last; ++c) {
        const Int m = c - p.common.first;
        p.row(ix(IRTRAY_EFFY, s) + m).cols(ix(IXTRAY_EFFY, s) + m).amounts(below, c).amounts(feedVapours, c);
    }
}

}  // namespace tower
