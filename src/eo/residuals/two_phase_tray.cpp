// A stage with one liquid: all entering streams are mixed and split into a vapour and a liquid in equilibrium.
//
// With a thermal efficiency, only that share of the entering vapour (or liquid) takes part. The rest bypasses the
// equilibrium and joins its phase afterwards, which therefore leaves with a different composition and temperature.
// Without a thermal efficiency, the equilibrium phases leave the stage, and the index gives them the numbers of
// its vapour and liquid.
#include "eo/residuals/row_groups.h"
#include "eo/residuals/tray.h"

namespace tower {
namespace {

using S = StreamNumbers;

template <class Eval>
struct TwoPhaseTray : Tray<Eval> {
    using Tray<Eval>::Tray, Tray<Eval>::e, Tray<Eval>::stage;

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
void propertyRows(const TwoPhaseTray<Eval>& t) {
    const InSection<Eval>& e = t.e;
    const bool vapourPasses = t.passing == PhaseCode::Vapour, liquidPasses = t.passing == PhaseCode::Liquid;
    if (vapourPasses || liquidPasses) {
        S product = vapourPasses ? t.vapour : t.liquid;
        product.P = t.vapour.P;
        const S& rows = vapourPasses ? t.vapourRows : t.liquidRows;
        e.streamProperties(t.passing, product);
        t.enthalpyRow(rows.H, product.H, t.passing);
        t.volumeRow(rows.MV, product.MV, t.passing);
    }
    e.properties(e.section.phaseCode(), t.equilibriumLiquid.Z, t.equilibriumVapour.Z,
                 vapourPasses ? t.liquid.T : t.vapour.T, t.vapour.P);
    t.enthalpyRow(e.index(IRVEQ_H, t.stage), t.equilibriumVapour.H, PhaseCode::Vapour);
    t.enthalpyRow(e.index(IRLEQ_H, t.stage), t.equilibriumLiquid.H, PhaseCode::Liquid);
    if (!vapourPasses) t.volumeRow(t.vapourRows.MV, t.vapour.MV, PhaseCode::Vapour);
    if (!liquidPasses) t.volumeRow(t.liquidRows.MV, t.liquid.MV, PhaseCode::Liquid);
    t.equilibriumRows(e.index(IRVEQ_Y, t.stage), t.equilibriumLiquid.Z, t.equilibriumVapour.Z);
}

/// Writes the balances of moles, heat and components around the equilibrium.
template <class Eval>
void splitRows(const TwoPhaseTray<Eval>& t) {
    const InSection<Eval>& e = t.e;
    const S &y = t.equilibriumVapour, &x = t.equilibriumLiquid;
    auto mixed = e.number(), heat = e.number();
    t.forEachContact([&](const Inflow& in, const auto& flow) {
        mixed += flow;
        heat += flow * e.x(in.H);
    });
    const auto vapourShare = e.x(IXTRAY_VF, t.stage);
    const auto liquidShare = 1.0 - vapourShare;

    const auto vapour = t.passing == PhaseCode::Vapour ? e.number(e.x(y.M)) : t.leaving(PhaseCode::Vapour);
    const auto liquid = t.passing == PhaseCode::Liquid ? e.number(e.x(x.M)) : t.leaving(PhaseCode::Liquid);
    e.row(IRVEQ_M, t.stage, vapour - vapourShare * mixed);
    e.row(IRLEQ_M, t.stage, vapour + liquid - mixed);

    // The condenser's duty includes the subcooling of its liquid.
    const Int liquidEnthalpy = t.stage == 1 && e.section.hasCondenser() ? t.refluxEnthalpy() : x.H;
    e.row(t.vapourRows.T,
          e.section.dutyFactor() * ((e.x(liquidEnthalpy) * liquidShare + e.x(y.H) * vapourShare) * mixed - heat));
    t.addDuties(t.vapourRows.T);

    // If the only phase that can contain a component is absent, the row still determines its fraction there.
    const Int firstRow = e.index(IRLEQ_X, t.stage);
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
    t.forEachContact(
        [&](const Inflow& in, const auto& flow) { t.subtractComponents(firstRow, in, flow, in.carried); });
}

/// Writes the rows of the passing phase, which leaves as its equilibrium phase plus the flow that has bypassed the
/// equilibrium.
template <class Eval>
void rejoinRows(const TwoPhaseTray<Eval>& t) {
    const InSection<Eval>& e = t.e;
    const bool vapour = t.passing == PhaseCode::Vapour;
    const S& equilibrium = vapour ? t.equilibriumVapour : t.equilibriumLiquid;
    const S &product = vapour ? t.vapour : t.liquid, &rows = vapour ? t.vapourRows : t.liquidRows;
    const ComponentRange range = vapour ? e.inVapour : e.inLiquid;
    const auto passedBy = 1.0 - t.contacted();

    auto joined = e.number(e.x(equilibrium.M));
    t.forEachInflow(t.passing, [&](const Inflow& in) { joined += passedBy * e.x(in.M); });
    e.row(rows.M, joined - t.leaving(t.passing));
    for (Int c = 1, i = 0; c <= e.components; ++c, ++i) {
        if (range.holds(c))
            e.row(rows.Z + i, e.x(equilibrium.Z + i) * e.x(equilibrium.M) - e.x(product.Z + i) * joined);
        else
            e.row(rows.Z + i, e.x(product.Z + i));
    }
    t.forEachInflow(t.passing, [&](const Inflow& in) {
        t.subtractComponents(rows.Z, in, -1.0 * passedBy * e.x(in.M), range);
    });
}

/// Writes the second heat balance, around the whole stage, which a stage with two temperatures needs.
template <class Eval>
void wholeStageHeat(const TwoPhaseTray<Eval>& t) {
    const InSection<Eval>& e = t.e;
    auto heat =
        e.number(t.leaving(PhaseCode::Vapour) * e.x(t.vapour.H) + t.leaving(PhaseCode::Liquid) * e.x(t.liquid.H));
    t.forEachInflow([&](const Inflow& in) { heat -= e.x(in.M) * e.x(in.H); });
    e.row(t.liquidRows.T, e.section.dutyFactor() * heat);
    t.addDuties(t.liquidRows.T);
    e.row(IRDTVL, t.stage, e.x(IXDTVL, t.stage) - e.x(t.vapour.T) + e.x(t.liquid.T));
}

}  // namespace

template <class Eval>
void twoPhaseTray(const InSection<Eval>& e, Int stage) {
    const TwoPhaseTray<Eval> t(e, stage);
    propertyRows(t);
    t.flowRows();
    splitRows(t);
    t.pressureRow(t.vapourRows.P, t.vapour.P);
    e.row(t.liquidRows.P, e.x(t.liquid.P) - e.x(t.vapour.P));
    if (t.passing == PhaseCode::Both) return e.row(t.liquidRows.T, e.x(t.liquid.T) - e.x(t.vapour.T));
    rejoinRows(t);
    wholeStageHeat(t);
}

template void twoPhaseTray(const InSection<Values>&, Int);
template void twoPhaseTray(const InSection<Forward>&, Int);

}  // namespace tower
