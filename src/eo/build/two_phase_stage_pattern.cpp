// The pattern of a stage with vapour and liquid.
//
// The balances and the equilibrium are written for the equilibrium phases, which leave the stage if it has no
// thermal efficiency. With one, a share of one entering phase bypasses the equilibrium and is mixed in afterwards,
// so that phase has separate rows.
#include "eo/build/stage_pattern.h"

namespace tower {
namespace {

class TwoPhaseStagePattern : StagePattern {
  public:
    TwoPhaseStagePattern(SectionPattern& pattern, Int stage) : StagePattern(pattern, stage) {}

    void declare() {
        vapourSide();
        liquidSide();
        p.row(IRVLE, s).cols(liquid.SUM, vapour.SUM);
        if (thermal.kind != ThermalCode::None) p.row(IRDTVL, s).col(IXDTVL, s).cols(vapour.T, liquid.T);
        enteringVapourRows();
    }

  private:
    const EfficiencyRecord& thermal = section.thermalEfficiency(s);
    const bool vapourApart = thermal.kind == ThermalCode::Vapour,
               liquidApart = thermal.kind == ThermalCode::Liquid;
    const Int temperature = vapourApart ? liquid.T : vapour.T;  // of the equilibrium
    const StreamNumbers equilibriumVapour = atEquilibrium(Streams::EquilibriumVapour);
    const StreamNumbers equilibriumLiquid = atEquilibrium(Streams::EquilibriumLiquid);
    const StreamList entering = below + above + feedVapours + feedLiquids;
    const StreamList allVapour = StreamList{vapour} + vapourDraws, allLiquid = StreamList{liquid} + liquidDraws;
    const StreamList vapourMade = vapourApart ? StreamList{equilibriumVapour} : allVapour;
    const StreamList liquidMade = liquidApart ? StreamList{equilibriumLiquid} : allLiquid;

    StreamNumbers atEquilibrium(const StreamKind& phase) const {
        StreamNumbers numbers = ix.variables(phase, s);
        numbers.T = temperature;
        numbers.P = vapour.P;
        return numbers;
    }

    void thermalEfficiency() { efficiency(IXTHEFF, thermal); }

    void vapourSide() {
        p.flowRows(vapourRows, vapour, p.vapour);
        p.row(IRVEQ_M, s).flows(vapourMade).col(IXTRAY_VF, s).flows(entering);
        thermalEfficiency();
        if (vapourApart) mixedFlow(vapourRows, equilibriumVapour, below + feedVapours, allVapour);
        equilibriumHeat();
        pressureRow(vapourRows.P, vapour.P);
        p.propertyRow(ix(IRVEQ_H, s), equilibriumVapour.H, equilibriumVapour, p.vapour);
        if (vapourApart) p.propertyRow(vapourRows.H, vapour.H, vapour, p.vapour);
        p.propertyRow(vapourRows.MV, vapour.MV, vapour, p.vapour);
        equilibriumRows(ix(IRVEQ_Y, s), equilibriumVapour.Z, equilibriumLiquid.Z);
        p.row(vapourRows.SUM).cols(vapour.SUM).range(equilibriumVapour.Z, p.vapour);
        vapourFugacityRows(temperature, vapour.P, equilibriumVapour.Z);
        if (vapourApart) mixedComposition(vapourRows, vapour, equilibriumVapour, below + feedVapours, p.vapour);
    }

    void liquidSide() {
        StreamNumbers leaving = liquid;  // the state for its properties
        leaving.P = vapour.P;
        if (thermal.kind == ThermalCode::None) leaving.T = vapour.T;

        p.flowRows(liquidRows, liquid, p.liquid);
        p.row(IRLEQ_M, s).flows(vapourMade).flows(liquidMade).flows(entering);
        thermalEfficiency();
        if (liquidApart) mixedFlow(liquidRows, equilibriumLiquid, above + feedLiquids, allLiquid);
        liquidTemperature();
        p.row(liquidRows.P).cols(liquid.P, vapour.P);
        p.propertyRow(ix(IRLEQ_H, s), equilibriumLiquid.H, equilibriumLiquid, p.liquid);
        if (liquidApart) p.propertyRow(liquidRows.H, liquid.H, leaving, p.liquid);
        p.propertyRow(liquidRows.MV, liquid.MV, leaving, p.liquid);
        for (Int c = 1; c <= p.all.last; ++c) componentBalance(c);
        p.row(liquidRows.SUM).cols(liquid.SUM).range(equilibriumLiquid.Z, p.liquid);
        liquidFugacityRows(temperature, vapour.P, equilibriumLiquid.Z);
        if (liquidApart) mixedComposition(liquidRows, liquid, equilibriumLiquid, above + feedLiquids, p.liquid);
    }

    /// Declares the heat balance around the equilibrium. A condenser's duty includes the subcooling, so the
    /// balance uses the reflux enthalpy for the liquid.
    void equilibriumHeat() {
        const bool condenser = s == 1 && section.hasCondenser();
        const Int liquidEnthalpy = condenser ? normalised(ix.variables(Streams::Reflux)).H : equilibriumLiquid.H;
        p.row(vapourRows.T).col(IXTRAY_VF, s).cols(equilibriumVapour.H, liquidEnthalpy).heats(entering);
        thermalEfficiency();
        duties();
    }

    /// Declares the row of the liquid's temperature. With a thermal efficiency, this row is the heat balance of
    /// the whole stage.
    void liquidTemperature() {
        p.row(liquidRows.T);
        if (thermal.kind == ThermalCode::None) {
            p.cols(liquid.T, vapour.T);
            return;
        }
        p.flows(allLiquid).cols(liquid.H).flows(allVapour).cols(vapour.H).heats(entering);
        duties();
    }

    /// Declares a component's balance. A phase that can't contain the component still counts in the total flow.
    void componentBalance(Int c) {
        p.row(ix(IRLEQ_X, s) + c - 1).col(IXTRAY_VF, s);
        if (p.vapour.holds(c)) p.cols(equilibriumVapour.Z + c - 1);
        if (p.liquid.holds(c)) p.cols(equilibriumLiquid.Z + c - 1);
        if (p.vapour.holds(c))
            p.amounts(below, c);
        else
            p.flows(below);
        if (p.liquid.holds(c))
            p.amounts(above, c);
        else
            p.flows(above);
        p.amounts(feedVapours, c).amounts(feedLiquids, c);
        thermalEfficiency();
    }

    // Declares the phase with a thermal efficiency: its equilibrium phase mixed with the flow that has bypassed
    // the equilibrium.
    void mixedFlow(const StreamNumbers& rows, const StreamNumbers& equilibrium, const StreamList& passing,
                   const StreamList& leaving) {
        p.row(rows.M).cols(equilibrium.M);
        thermalEfficiency();
        p.flows(passing).flows(leaving);
    }

    void mixedComposition(const StreamNumbers& rows, const StreamNumbers& leaving,
                          const StreamNumbers& equilibrium, const StreamList& passing, ComponentRange components) {
        for (Int c = 1; c <= p.all.last; ++c) {
            p.row(rows.Z + c - 1);
            if (components.holds(c)) {
                p.amounts(passing, c);
                thermalEfficiency();
                p.cols(equilibrium.M, equilibrium.Z + c - 1);
            }
            p.cols(leaving.Z + c - 1);
        }
    }
};

}  // namespace

void EQXSTRT(SectionPattern& p, Int stage) {
    TwoPhaseStagePattern(p, stage).declare();
}

}  // namespace tower
