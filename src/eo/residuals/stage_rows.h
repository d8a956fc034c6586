// The common part of both kinds of stage: the streams that enter a stage, its duties and its pressure, the
// efficiencies, and the rows of phase equilibrium.
#pragma once

#include "eo/residuals/streams.h"

namespace tower {

/// A stream that enters a stage.
struct Inflow {
    Int phase;
    Int M, H, Z;
    ComponentRange carried;  // from a neighbouring stage only its phase's components, from a feed all
};

template <class Eval>
class StageRows {
  public:
    StageRows(const InSection<Eval>& context, Int number) : e(context), stage(number) {}

    const InSection<Eval>& e;
    const Int stage;
    const StreamNumbers vapour = e.index.variables(Streams::Vapour, stage);
    const StreamNumbers liquid = e.index.variables(Streams::Liquid, stage);
    const StreamNumbers vapourRows = e.index.rows(Streams::Vapour, stage);
    const StreamNumbers liquidRows = e.index.rows(Streams::Liquid, stage);

    void forEachInflow(Int phase, auto&& visit) const {
        const auto feeds = [&](Matching<FeedRecord> entering, const StreamKind& part) {
            for (Int f : entering) {
                const StreamNumbers s = e.index.variables(part, f);
                // The parts of an unflashed feed have the feed's normalised enthalpy.
                const Int normalised = s.HN != 0 ? s.HN : e.index(IXFD_HN, f);
                visit(Inflow{phase, s.M, e.normalised ? normalised : s.H, s.Z, e.all});
            }
        };
        if (phase == PhaseCode::Vapour) {
            if (const Int j = e.section.vapourFromBelow(stage))
                visit(Inflow{phase, e.index(IXVAP_M, j), e.index(IXVAP_H, j), e.index(IXVAP_Y, j), e.inVapour});
            if (vapourFeeds_) feeds(e.section.vapourFeedsOf(stage), Streams::FeedVapour);
        } else {
            if (const Int j = above_.stage; above_.kind == LiquidSource::Stage)
                visit(Inflow{phase, e.index(IXLIQ_M, j), e.index(IXLIQ_H, j), e.index(IXLIQ_X, j), e.inLiquid});
            if (above_.kind == LiquidSource::Reflux)
                visit(Inflow{phase, e.index(IXRFL_M), refluxEnthalpy(), e.index(IXRFL_X), e.inLiquid});
            if (liquidFeeds_) feeds(e.section.liquidFeedsOf(stage), Streams::FeedLiquid);
        }
    }
    void forEachInflow(auto&& visit) const {
        forEachInflow(PhaseCode::Vapour, visit);
        forEachInflow(PhaseCode::Liquid, visit);
    }
    Int refluxEnthalpy() const { return e.index(e.normalised ? IXRFL_HN : IXRFL_H); }

    /// Subtracts the components in `flow` of the stream from their rows; `firstRow` is the row of component 1.
    void subtractComponents(Int firstRow, const Inflow& in, const auto& flow, ComponentRange range) const {
        for (Int c = range.first; c <= range.last; ++c) e.subtract(firstRow + c - 1, flow * e.x(in.Z + c - 1));
    }

    /// Returns the total flow of a leaving phase: to the next stage and in the draws.
    auto leaving(Int phase) const {
        const bool isVapour = phase == PhaseCode::Vapour;
        auto flow = e.number(e.x(isVapour ? vapour.M : liquid.M));
        for (Int d : isVapour ? e.section.vapourDrawsFrom(stage) : e.section.liquidDrawsFrom(stage))
            flow += e.x(isVapour ? IXVD_M : IXLD_M, d);
        return flow;
    }

    /// Adds the duties to a heat balance of the form "leaving minus entering".
    void addDuties(Int row) const {
        if (const Int cooler = e.section.coolerOn(stage)) e.add(row, e.x(IXCOOL, cooler));
        if (const Int heater = e.section.heaterOn(stage)) e.subtract(row, e.x(IXHEAT, heater));
        if (e.section.furnaceHeats(stage)) e.subtract(row, e.x(IXFRN_Q));
    }

    /// Writes the row of the stage's pressure. The drop between two pressure points is spread evenly over their
    /// stages.
    void pressureRow(Int row, Int pressure) const {
        if (stage == 1) return e.row(row, e.x(pressure) - e.x(IXPRES, 1));
        const Items<Int> points = e.section.pressureStages();
        const Int point = e.section.pressurePointOf(stage);
        const auto span = static_cast<Real>(points[point] - points[point - 1]);
        const Int above = stage == 2 && e.section.hasCondenser() ? e.index(IXRFL_P) : e.index(IXLIQ_P, stage - 1);
        e.row(row, e.x(pressure) - e.x(above) - e.x(IXDP, point - 1) / span);
    }

    /// Determines a phase's enthalpy from the last property call.
    void enthalpyRow(Int row, Int enthalpy, Int phase) const {
        e.row(row, e.x(enthalpy) - e.computed(phase, ThermoResult::Enthalpy));
        if (e.normalised) e.add(row, e.computed(phase, ThermoResult::EnthalpyOffset));
    }
    void volumeRow(Int row, Int volume, Int phase) const {
        e.row(row, e.x(volume) - e.computed(phase, ThermoResult::MolarVolume));
    }

    auto efficiency(VariableArray entries, const EfficiencyRecord& record) const {
        const auto first = e.x(entries, record.entry);
        const auto next = e.x(entries, record.entry + (record.interpolated() ? 1 : 0));
        return first + record.share(stage) * (next - first);
    }
    /// Returns the efficiency of a component, which must have one.
    auto efficiency(Int component) const {
        return efficiency(e.section.efficiencyByComponent(stage) ? IXCEFF : IXEFF,
                          e.section.efficiency(stage, component));
    }
    /// Returns the variable of the component's fraction in the entering vapour, which a Murphree efficiency refers
    /// to.
    Int entering(Int component) const { return e.index(IXTRAY_EFFY, stage) + component - e.inBoth.first; }

    /// Writes the equilibrium of the liquid `x` and the vapour `y`, with the efficiencies. The last property call
    /// must have been for these two.
    void equilibriumRows(Int firstRow, Int x, Int y) const {
        const bool ideal = e.section.stageEfficiency(stage).kind == EfficiencyCode::None;
        for (Int c = 1, i = 0; c <= e.components; ++c, ++i) {
            if (!e.inBoth.holds(c)) {
                onePhaseComponent(firstRow, x, y, c);
                continue;
            }
            const auto phiL = e.x(liquid.FC + i), phiV = e.x(vapour.FC + i);
            e.row(vapourRows.FC + i, phiV - e.read(e.vapourFugacity, c));
            e.row(liquidRows.FC + i, phiL - e.read(e.liquidFugacity, c));

            const auto inLiquid = e.x(x + i) * phiL, inVapour = e.x(y + i) * phiV;
            const Int kind = ideal ? EfficiencyCode::None : e.section.efficiency(stage, c).kind;
            if (kind == EfficiencyCode::None) {
                e.row(firstRow + i, inVapour - inLiquid);
            } else if (kind == EfficiencyCode::Vaporization) {
                e.row(firstRow + i, efficiency(c) * inLiquid - inVapour);
            } else {
                const auto before = e.x(entering(c)) * phiV;
                e.row(firstRow + i, (inLiquid - before) * efficiency(c) - (inVapour - before));
            }
        }
        sumRow(vapourRows.SUM, vapour.SUM, y, e.inVapour);
        sumRow(liquidRows.SUM, liquid.SUM, x, e.inLiquid);
        e.row(IRVLE, stage, e.x(liquid.SUM) - e.x(vapour.SUM));
        if (e.section.mixesEnteringVapour(stage)) enteringVapourRows();
    }

    void flowRows() const {
        tower::flowRows(e, vapourRows, vapour, PhaseCode::Vapour);
        tower::flowRows(e, liquidRows, liquid, PhaseCode::Liquid);
    }

  private:
    /// Writes the rows of a component in one phase only: its fraction in the other is 0, and its fugacity
    /// coefficients are fixed.
    void onePhaseComponent(Int firstRow, Int x, Int y, Int c) const {
        constexpr Real neverCondenses = 10;
        const Int i = c - 1;
        e.row(vapourRows.FC + i, 1.0 - e.x(vapour.FC + i));
        if (e.inVapour.holds(c)) {
            e.row(firstRow + i, e.x(x + i));
            e.row(liquidRows.FC + i, neverCondenses - e.x(liquid.FC + i));
        } else {
            e.row(firstRow + i, e.x(y + i));
            e.row(liquidRows.FC + i, e.x(liquid.FC + i));
        }
    }

    void sumRow(Int row, Int sum, Int fractions, ComponentRange range) const {
        e.row(row, e.x(sum));
        for (Int c = range.first; c <= range.last; ++c) e.subtract(row, e.x(fractions + c - 1));
    }

    /// Writes the rows of the entering vapour: the vapour from below, mixed with the vapour of the feeds.
    void enteringVapourRows() const {
        const Int firstRow = e.index(IRTRAY_EFFY, stage) - (e.inBoth.first - 1);
        auto flow = e.number();
        forEachInflow(PhaseCode::Vapour, [&](const Inflow& in) { flow += e.x(in.M); });
        for (Int c = e.inBoth.first; c <= e.inBoth.last; ++c) e.row(firstRow + c - 1, flow * e.x(entering(c)));
        forEachInflow(PhaseCode::Vapour,
                      [&](const Inflow& in) { subtractComponents(firstRow, in, e.x(in.M), e.inBoth); });
    }

    const LiquidSource above_ = e.section.liquidFromAbove(stage);
    const bool vapourFeeds_ = e.section.vapourFeedCounts()[stage] > 0;
    const bool liquidFeeds_ = e.section.liquidFeedCounts()[stage] > 0;
};

}  // namespace tower
