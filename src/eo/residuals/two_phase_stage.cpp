// A stage with one liquid: all entering streams are mixed and split into a vapour and a liquid in equilibrium.
//
// With a thermal efficiency, only that share of the entering vapour (or liquid) takes part. The rest bypasses the
// equilibrium and joins its phase afterwards, which therefore leaves with a different composition and temperature.
// Without a thermal efficiency, the equilibrium phases leave the stage, and the index gives them the numbers of
// its vapour and liquid.
#include "eo/residuals/row_groups.h"
#include "eo/residuals/stage_rows.h"

namespace tower {
namespace {

using S = StreamNumbers;

template <class Eval>
struct TwoPhaseStageRows : StageRows<Eval> {
    using StageRows<Eval>::StageRows, StageRows<Eval>::e, StageRows<Eval>::stage;

    const S equilibriumVapour = e.index.variables(Streams::EquilibriumVapour, stage);
    const S equilibriumLiquid = e.index.variables(Streams::EquilibriumLiquid, stage);
    const EfficiencyRecord& thermal = e.section.thermalEfficiency(stage);
    /// The phase that partly bypasses the equilibrium; Both if there is no thermal efficiency.
    const Int passing = thermal.kind == ThermalCode::Vapour   ? PhaseCode::Vapour
                        : thermal.kind == ThermalCode::Liquid ? PhaseCode::Liquid
                                                              : PhaseCode::Both;

    auto contacted() const { return this->efficiency(IXTHEFF, thermal); }

    /// Visits each entering stream, with the flow of it that reaches the equilibrium.
    void forEachContact(auto&& visit) const {
        this->forEachInflow([&](const Inflow& in) {
            if (in.phase == passing)
                visit(in, contacted() * e.x(in.M));
            else
                visit(in, e.x(in.M));
        });
    }
};

/// Writes the rows of the phases' properties. The equilibrium has the temperature of the phase that takes part
/// completely.
template <class Eval>
void propertyRows(const TwoPhaseStageRows<Eval>& s) {
    const InSection<Eval>& e = s.e;
    const bool vapourPasses = s.passing == PhaseCode::Vapour, liquidPasses = s.passing == PhaseCode::Liquid;
    if (vapourPasses || liquidPasses) {
        S product = vapourPasses ? s.vapour : s.liquid;
        product.P = s.vapour.P;
        const S& rows = vapourPasses ? s.vapourRows : s.liquidRows;
        e.streamProperties(s.passing, product);
        s.enthalpyRow(rows.H, product.H, s.passing);
        s.volumeRow(rows.MV, product.MV, s.passing);
    }
    e.properties(e.section.phaseCode(), s.equilibriumLiquid.Z, s.equilibriumVapour.Z,
                 vapourPasses ? s.liquid.T : s.vapour.T, s.vapour.P);
    s.enthalpyRow(e.index(IRVEQ_H, s.stage), s.equilibriumVapour.H, PhaseCode::Vapour);
    s.enthalpyRow(e.index(IRLEQ_H, s.stage), s.equilibriumLiquid.H, PhaseCode::Liquid);
    if (!vapourPasses) s.volumeRow(s.vapourRows.MV, s.vapour.MV, PhaseCode::Vapour);
    if (!liquidPasses) s.volumeRow(s.liquidRows.MV, s.liquid.MV, PhaseCode::Liquid);
    s.equilibriumRows(e.index(IRVEQ_Y, s.stage), s.equilibriumLiquid.Z, s.equilibriumVapour.Z);
}

/// Writes the balances of moles, heat and components around the equilibrium.
template <class Eval>
void splitRows(const TwoPhaseStageRows<Eval>& s) {
    const InSection<Eval>& e = s.e;
    const S &y = s.equilibriumVapour, &x = s.equilibriumLiquid;
    auto mixed = e.number(), heat = e.number();
    s.forEachContact([&](const Inflow& in, const auto& flow) {
        mixed += flow;
        heat += flow * e.x(in.H);
    });
    const auto vapourShare = e.x(IXTRAY_VF, s.stage);
    const auto liquidShare = 1.0 - vapourShare;

    const auto vapour = s.passing == PhaseCode::Vapour ? e.number(e.x(y.M)) : s.leaving(PhaseCode::Vapour);
    const auto liquid = s.passing == PhaseCode::Liquid ? e.number(e.x(x.M)) : s.leaving(PhaseCode::Liquid);
    e.row(IRVEQ_M, s.stage, vapour - vapourShare * mixed);
    e.row(IRLEQ_M, s.stage, vapour + liquid - mixed);

    // The condenser's duty includes the subcooling of its liquid.
    const Int liquidEnthalpy = s.stage == 1 && e.section.hasCondenser() ? s.refluxEnthalpy() : x.H;
    e.row(s.vapourRows.T,
          e.section.dutyFactor() * ((e.x(liquidEnthalpy) * liquidShare + e.x(y.H) * vapourShare) * mixed - heat));
    s.addDuties(s.vapourRows.T);

    // If the only phase that can contain a component is absent, the row still determines its fraction there.
    const Int firstRow = e.index(IRLEQ_X, s.stage);
    for (Int c = 1, i = 0; c <= e.components; ++c, ++i) {
        const auto onlyIn = [&](Int fraction, const auto& share) {
            if (e.valueOf(share) == 0)
                e.row(firstRow + i, e.x(fraction) * mixed);
            else
                e.row(firstRow + i, e.x(fraction) * share * mixed);
        };
        if (e.inBoth.holds(c))
            e.row(firstRow + i, (e.x(y.Z + i) * vapourShare + e.x(x.Z + i) * liquidShare) * mixed);
        else if (e.inVapour.holds(c))
            onlyIn(y.Z + i, vapourShare);
        else
            onlyIn(x.Z + i, liquidShare);
    }
    s.forEachContact(
        [&](const Inflow& in, const auto& flow) { s.subtractComponents(firstRow, in, flow, in.carried); });
}

/// Writes the rows of the passing phase, which leaves as its equilibrium phase plus the flow that has bypassed the
/// equilibrium.
template <class Eval>
void rejoinRows(const TwoPhaseStageRows<Eval>& s) {
    const InSection<Eval>& e = s.e;
    const bool vapour = s.passing == PhaseCode::Vapour;
    const S& equilibrium = vapour ? s.equilibriumVapour : s.equilibriumLiquid;
    const S &product = vapour ? s.vapour : s.liquid, &rows = vapour ? s.vapourRows : s.liquidRows;
    const ComponentRange range = vapour ? e.inVapour : e.inLiquid;
    const auto passedBy = 1.0 - s.contacted();

    auto joined = e.number(e.x(equilibrium.M));
    s.forEachInflow(s.passing, [&](const Inflow& in) { joined += passedBy * e.x(in.M); });
    e.row(rows.M, joined - s.leaving(s.passing));
    for (Int c = 1, i = 0; c <= e.components; ++c, ++i) {
        if (range.holds(c))
            e.row(rows.Z + i, e.x(equilibrium.Z + i) * e.x(equilibrium.M) - e.x(product.Z + i) * joined);
        else
            e.row(rows.Z + i, e.x(product.Z + i));
    }
    s.forEachInflow(s.passing, [&](const Inflow& in) {
        s.subtractComponents(rows.Z, in, -1.0 * passedBy * e.x(in.M), range);
    });
}

/// Writes the second heat balance, around the whole stage, which a stage with two temperatures needs.
template <class Eval>
void wholeStageHeat(const TwoPhaseStageRows<Eval>& s) {
    const InSection<Eval>& e = s.e;
    auto heat =
        e.number(s.leaving(PhaseCode::Vapour) * e.x(s.vapour.H) + s.leaving(PhaseCode::Liquid) * e.x(s.liquid.H));
    s.forEachInflow([&](const Inflow& in) { heat -= e.x(in.M) * e.x(in.H); });
    e.row(s.liquidRows.T, e.section.dutyFactor() * heat);
    s.addDuties(s.liquidRows.T);
    e.row(IRDTVL, s.stage, e.x(IXDTVL, s.stage) - e.x(s.vapour.T) + e.x(s.liquid.T));
}

}  // namespace

template <class Eval>
void twoPhaseStageRows(const InSection<Eval>& e, Int stage) {
    const TwoPhaseStageRows<Eval> s(e, stage);
    propertyRows(s);
    s.flowRows();
    splitRows(s);
    s.pressureRow(s.vapourRows.P, s.vapour.P);
    e.row(s.liquidRows.P, e.x(s.liquid.P) - e.x(s.vapour.P));
    if (s.passing == PhaseCode::Both) return e.row(s.liquidRows.T, e.x(s.liquid.T) - e.x(s.vapour.T));
    rejoinRows(s);
    wholeStageHeat(s);
}

template void twoPhaseStageRows(const InSection<Values>&, Int);
template void twoPhaseStageRows(const InSection<Forward>&, Int);

}  // namespace tower
