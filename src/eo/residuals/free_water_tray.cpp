// A stage with a water draw: all entering streams are mixed, and the mixture is split into vapour, hydrocarbon
// liquid and pure water.
//
// Each of the three phases may be absent (free_water_regime.h). Its variables then remain in the model. The split
// doesn't need the phase's fraction, so this variable holds the error in the absent phase's sum of fractions, or
// in the saturation with water.
#include <cmath>

#include "eo/residuals/free_water_regime.h"
#include "eo/residuals/psia.h"
#include "eo/residuals/row_groups.h"
#include "eo/residuals/tray.h"

namespace tower {
namespace {

using S = StreamNumbers;

// Builds all equations of one such stage around a single decision, the regime. freeWaterTray
// obtains the properties from propertyRows, lets regimeOf derive the regime from them, and passes
// it to splitRows and saturationRows, which choose their variables by it. That order is fixed,
// since regimeOf reads the fugacities that the property calls leave in e. The balances of
// mixtureRows and the equalities of atStageState are the same in every regime. The struct extends
// Tray with the numbers of the mixture's and the water's variables and rows.
template <class Eval>
struct FreeWaterTray : Tray<Eval> {
    using Tray<Eval>::Tray, Tray<Eval>::e, Tray<Eval>::stage;

    const S total = e.index.variables(Streams::StageTotal, stage);
    const S totalRows = e.index.rows(Streams::StageTotal, stage);
    const S water = e.index.variables(Streams::Water, stage);
    const S waterRows = e.index.rows(Streams::Water, stage);
    // Counted from 1, so the offset within a stream's Z or FC is w - 1. splitRows therefore runs c
    // and i side by side.
    const Int w = e.section.water();
    const bool waterFugacity = e.section.options()[ModelOption::WaterFugacity] == 1;
    // Held for the whole stage, because every call of inPsia needs it.
    const Psia psia{e.model.error};

    // Takes the number of a variable and not its value, so the pressures of the streams and
    // IXWAT_VP can be converted in the same way.
    auto inPsia(Int pressure) const {
        auto converted = e.number();
        e.call(OPX_EUCX, G_OPX_EUCX, psia.held, psia.index, e.active(pressure), e.cell(converted), e.model.error);
        return converted;
    }
};

/// Writes the rows of the three phases' properties. Returns the vapour pressure of water divided by the pressure.
template <class Eval>
auto propertyRows(const FreeWaterTray<Eval>& t) {
    const InSection<Eval>& e = t.e;
    const auto takeResults = [&](const S& rows, const S& stream, Int phase) {
        t.enthalpyRow(rows.H, stream.H, phase);
        t.volumeRow(rows.MV, stream.MV, phase);
    };
    // Pure water is evaluated on its own at the mixture's temperature and pressure. Its enthalpy
    // and volume are put into rows at once, before properties runs for the other phases.
    e.properties(PhaseCode::Liquid, {t.w, t.w}, t.water.Z, t.water.Z, t.total.T, t.total.P);
    takeResults(t.waterRows, t.water, PhaseCode::Liquid);
    e.call(OPX_MAXSOL_CHECK, G_OPX_MAXSOL_CHECK, e.thermo.data(), e.active(t.total.T),
           e.active(t.liquid.FC + t.w - 1), e.liquidFugacity, e.propertyWork);
    // Read before the next property call and returned as a number. The regime needs only its
    // value, but the row of IXWAT_VP needs the number itself.
    auto saturation = e.number(e.read(e.propertyWork));

    e.properties(e.section.phaseCode(), t.liquid.Z, t.vapour.Z, t.total.T, t.total.P);
    takeResults(t.vapourRows, t.vapour, PhaseCode::Vapour);
    takeResults(t.liquidRows, t.liquid, PhaseCode::Liquid);
    t.equilibriumRows(t.vapourRows.Z, t.liquid.Z, t.vapour.Z);
    return saturation;
}

// Must run after propertyRows. The choice it returns rests on values alone, so the rows are
// differentiated for the chosen regime only.
template <class Eval>
FreeWaterRegime regimeOf(const FreeWaterTray<Eval>& t, Real saturation) {
    const InSection<Eval>& e = t.e;
    const Real phi = e.value(t.vapour.FC + t.w - 1);
    const auto efficiency = [&t](Int c) -> FreeWaterStage::Efficiency {
        const Int kind = t.e.section.efficiency(t.stage, c).kind;
        if (kind == EfficiencyCode::None) return {};
        return {kind, t.e.valueOf(t.efficiency(c)),
                kind == EfficiencyCode::Murphree ? t.e.value(t.entering(c)) : 0};
    };
    // The saturation becomes the mole fraction of water in a saturated vapour. With the fugacity
    // option, a ratio of 0.18 and a phi of 0.9 give 0.2; without it, or with a phi of 0, the ratio
    // itself is used.
    return EQXTWX({.components = e.components,
                   .firstInLiquid = e.inBoth.first,
                   .lastInVapour = e.inBoth.last,
                   .water = t.w,
                   .overall = {&e.passive(t.total.Z), e.components},
                   .liquidFugacity = {e.liquidFugacity.values, e.components},
                   .vapourFugacity = {e.vapourFugacity.values, e.components},
                   .saturation = std::abs(saturation) / (t.waterFugacity && phi != 0 ? phi : 1),
                   .waterDissolves = isTrue(e.waterDissolves()),
                   .vapourFraction = e.valueOf(e.x(IXTRAY_VF, t.stage)),
                   .efficiency = efficiency});
}

// Writes outflow minus inflows for the total, the enthalpy and each component. The first
// assignments start the rows, and the loop and addDuties then change them, so the order matters.
template <class Eval>
void mixtureRows(const FreeWaterTray<Eval>& t) {
    const InSection<Eval>& e = t.e;
    const auto flow = e.x(t.total.M);
    const Real dutyFactor = e.section.dutyFactor();
    e.row(t.totalRows.M, flow);
    e.row(t.totalRows.H, dutyFactor * e.x(t.total.H) * flow);
    for (Int i = 0; i < e.components; ++i) e.row(t.totalRows.Z + i, e.x(t.total.Z + i) * flow);
    t.forEachInflow([&](const Inflow& in) {
        e.subtract(t.totalRows.M, e.x(in.M));
        e.subtract(t.totalRows.H, dutyFactor * e.x(in.H) * e.x(in.M));
        t.subtractComponents(t.totalRows.Z, in, e.x(in.M), in.carried);
    });
    t.addDuties(t.totalRows.H);
    t.pressureRow(t.totalRows.P, t.total.P);
}

// Variables of absent phases stay out of the shares, and the oil takes what is left: 0.5 vapour
// and 0.2 water leave 0.3. With All there is no free water, so the oil share is exactly 0.
template <class Eval>
void splitRows(const FreeWaterTray<Eval>& t, const FreeWaterRegime& regime) {
    const InSection<Eval>& e = t.e;
    const auto fraction = e.x(IXTRAY_VF, t.stage);
    auto vapourShare = e.number(regime.vapour == FreeWaterRegime::All ? 1.0 : 0.0), waterShare = e.number();
    if (regime.vapour == FreeWaterRegime::Partial) vapourShare += fraction;
    if (regime.vapour == FreeWaterRegime::AllButWater) vapourShare += e.x(IXWAT_MVF, t.stage);
    if (regime.freeWater) waterShare += e.x(IXWAT_WF, t.stage);
    const auto oilShare = e.number(1.0 - vapourShare - waterShare);

    // An absent phase's fractions needn't add up to 1, and IXTRAY_VF absorbs the difference. A
    // value of -0.01 without vapour, or one above the vapour share without oil, is also what
    // EQXTWX looks for before it calls the phase absent.
    if (regime.vapour == FreeWaterRegime::Absent) e.add(t.vapourRows.SUM, fraction);
    if (regime.withoutOil()) e.add(t.liquidRows.SUM, vapourShare - fraction);

    const auto flow = e.x(t.total.M), vapour = e.x(IXTOTL_V, t.stage), oil = e.x(IXTOTL_L, t.stage);
    e.row(IRTOTL_V, t.stage, vapour - t.leaving(PhaseCode::Vapour));
    e.row(IRTOTL_L, t.stage, oil - t.leaving(PhaseCode::Liquid));
    e.row(t.vapourRows.M, vapour - vapourShare * flow);
    e.row(t.waterRows.M, e.x(t.water.M) - waterShare * flow);
    // Closes the flows by their sum. The oil share isn't needed here, as it is itself the
    // remainder of the other two.
    e.row(t.liquidRows.M, flow - vapour - oil - e.x(t.water.M));

    // The row numbered T carries the enthalpy of the split, which ties the temperature to the
    // energy balance through the phases' enthalpies.
    for (const auto& [row, q] : {std::pair{t.totalRows.T, &S::H}, {t.totalRows.MV, &S::MV}})
        e.row(row, e.x(t.total.*q) - vapourShare * e.x(t.vapour.*q) - oilShare * e.x(t.liquid.*q) -
                       waterShare * e.x(t.water.*q));

    for (Int c = 1, i = 0; c <= e.components; ++c, ++i) {
        const Int row = t.liquidRows.Z + i;
        const auto z = e.x(t.total.Z + i), y = e.x(t.vapour.Z + i), x = e.x(t.liquid.Z + i);
        if (e.inBoth.holds(c)) {
            e.row(row, z - vapourShare * y - oilShare * x);
            // Free water consists of water alone, so its share enters undivided: 0.46 = 0.6 * 0.1
            // + 0.4 if there is no oil.
            if (c == t.w) e.subtract(row, waterShare);
        } else if (e.inVapour.holds(c)) {
            if (e.valueOf(vapourShare) == 0)
                e.row(row, z + y);  // without vapour z is 0, and the row also makes y 0
            else
                e.row(row, z - vapourShare * y);
        } else if (e.valueOf(oilShare) == 0) {
            // Multiplying x by a share of 0 would remove it from its row, so it is set equal to z
            // instead.
            e.row(row, z - x);
        } else {
            e.row(row, z - oilShare * x);
        }
    }
    const Int i = t.w - 1;
    // Keeps IXWAT_MVF at (1 - z) / (1 - y), as in 0.54 / 0.9 = 0.6, even while no share uses it.
    // EQXTWX limits its own estimate to 1, but this row doesn't.
    e.row(IRWAT_MVF, t.stage, (1.0 - e.x(t.vapour.Z + i)) * e.x(IXWAT_MVF, t.stage) - 1.0 + e.x(t.total.Z + i));
}

// Gives a phase the temperature and pressure of the mixture. The caller passes the mixture's
// pressure already converted, so only the phase's own is converted here.
template <class Eval>
void atStageState(const FreeWaterTray<Eval>& t, const S& rows, const S& phase, const auto& pressure) {
    t.e.row(rows.T, t.e.x(phase.T) - t.e.x(t.total.T));
    t.e.row(rows.P, t.inPsia(phase.P) - pressure);
}

/// Writes the rows of the saturation with water. Above free water, the partial pressure of water is its vapour
/// pressure. Without free water IXWAT_WF is negative: the relative difference between these pressures.
template <class Eval>
void saturationRows(const FreeWaterTray<Eval>& t, const FreeWaterRegime& regime, const auto& pressure,
                    const auto& saturation) {
    const InSection<Eval>& e = t.e;
    const auto vapourPressure = t.inPsia(e.index(IXWAT_VP, t.stage));
    e.row(IRWAT_VP, t.stage, vapourPressure - saturation * pressure);

    const Int kind = e.section.efficiency(t.stage, t.w).kind;
    // The pressure that water reaches in the leaving vapour. For Murphree, an efficiency of 0.5, a
    // vapour pressure of 3, an entering fraction of 0.04 and a pressure of 30 give 1.5 + 0.6 =
    // 2.1.
    auto reached = kind == EfficiencyCode::None ? vapourPressure : e.number(t.efficiency(t.w) * vapourPressure);
    if (kind == EfficiencyCode::Murphree) reached += (1.0 - t.efficiency(t.w)) * e.x(t.entering(t.w)) * pressure;

    const Int row = e.index(IRWAT_WF, t.stage);
    const auto partial = pressure * e.x(t.vapour.Z + t.w - 1);
    if (t.waterFugacity)
        e.row(row, partial * e.x(t.vapour.FC + t.w - 1) - reached);
    else
        e.row(row, partial - reached);
    // Without this term the row forces saturation. With it, IXWAT_WF takes up the gap: a partial
    // pressure of 1.05 against 2.1 gives -0.5.
    if (regime.predictedWater <= 0) e.subtract(row, e.x(IXWAT_WF, t.stage) * reached);
}

}  // namespace

template <class Eval>
void freeWaterTray(const InSection<Eval>& e, Int stage) {
    const FreeWaterTray<Eval> t(e, stage);
    const auto saturation = propertyRows(t);
    const FreeWaterRegime regime = regimeOf(t, e.valueOf(saturation));
    mixtureRows(t);
    splitRows(t, regime);

    const auto pressure = t.inPsia(t.total.P);
    atStageState(t, t.vapourRows, t.vapour, pressure);
    atStageState(t, t.liquidRows, t.liquid, pressure);
    atStageState(t, t.waterRows, t.water, pressure);
    // The water phase is pure, so its single mole fraction is fixed at 1.
    e.row(t.waterRows.Z, e.x(t.water.Z) - 1.0);
    saturationRows(t, regime, pressure, saturation);
    t.flowRows();
}

// Callers elsewhere can use these two evaluations only, since the template's body is visible just
// in this source file.
template void freeWaterTray(const InSection<Values>&, Int);
template void freeWaterTray(const InSection<Forward>&, Int);

}  // namespace tower
