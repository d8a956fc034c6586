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
#include "eo/residuals/stage_rows.h"

namespace tower {
namespace {

using S = StreamNumbers;

// Assembles the rows of one such stage. freeWaterStageRows first calls propertyRows, because the
// fugacities this leaves in e and the saturation it returns decide the regime. regimeOf hands them
// to EQXTWX as plain values, and the regime then selects the variables that splitRows and
// saturationRows use; mixtureRows and atStageState don't depend on it. The struct adds the
// mixture, the water stream and the pressure conversion to StageRows, and all functions write
// through its e.
template <class Eval>
struct FreeWaterStageRows : StageRows<Eval> {
    using StageRows<Eval>::StageRows, StageRows<Eval>::e, StageRows<Eval>::stage;

    // The initialisers may use e and stage because the base class is constructed before these
    // members.
    const S total = e.index.variables(Streams::StageTotal, stage);
    const S totalRows = e.index.rows(Streams::StageTotal, stage);
    const S water = e.index.variables(Streams::Water, stage);
    const S waterRows = e.index.rows(Streams::Water, stage);
    // Component numbers count from 1, but Z and FC are the numbers of the first component's
    // variables. Water is therefore at Z + w - 1: with w = 3, two places after the first.
    const Int w = e.section.water();
    // regimeOf and saturationRows must both follow this option. Otherwise the regime would be
    // chosen for a different saturation than the rows impose.
    const bool waterFugacity = e.section.options()[ModelOption::WaterFugacity] == 1;
    const Psia psia{e.model.error};

    auto inPsia(Int pressure) const {
        auto converted = e.number();
        e.call(OPX_EUCX, G_OPX_EUCX, psia.held, psia.index, e.active(pressure), e.cell(converted), e.model.error);
        return converted;
    }
};

/// Writes the rows of the three phases' properties. Returns the vapour pressure of water divided by the pressure.
template <class Eval>
auto propertyRows(const FreeWaterStageRows<Eval>& s) {
    const InSection<Eval>& e = s.e;
    const auto takeResults = [&](const S& rows, const S& stream, Int phase) {
        s.enthalpyRow(rows.H, stream.H, phase);
        s.volumeRow(rows.MV, stream.MV, phase);
    };
    // The range {w, w} restricts this call to water, so the water stream can stand for both
    // phases. Its results go into rows before the next call of properties.
    e.properties(PhaseCode::Liquid, {s.w, s.w}, s.water.Z, s.water.Z, s.total.T, s.total.P);
    takeResults(s.waterRows, s.water, PhaseCode::Liquid);
    e.call(OPX_MAXSOL_CHECK, G_OPX_MAXSOL_CHECK, e.thermo.data(), e.active(s.total.T),
           e.active(s.liquid.FC + s.w - 1), e.liquidFugacity, e.propertyWork);
    // Kept as a number of its own, since saturationRows needs it in a row long after the work
    // array has been used again.
    auto saturation = e.number(e.read(e.propertyWork));

    // This call comes last: the equilibrium rows, and regimeOf afterwards, need the fugacities of
    // the mixed phases and not those of pure water.
    e.properties(e.section.phaseCode(), s.liquid.Z, s.vapour.Z, s.total.T, s.total.P);
    takeResults(s.vapourRows, s.vapour, PhaseCode::Vapour);
    takeResults(s.liquidRows, s.liquid, PhaseCode::Liquid);
    s.equilibriumRows(s.vapourRows.Z, s.liquid.Z, s.vapour.Z);
    return saturation;
}

template <class Eval>
FreeWaterRegime regimeOf(const FreeWaterStageRows<Eval>& s, Real saturation) {
    const InSection<Eval>& e = s.e;
    const Real phi = e.value(s.vapour.FC + s.w - 1);
    // EQXTWX asks for this per component. The defaults, value 1 and entering 0, stand for full
    // equilibrium. The entering fraction is read for Murphree only.
    const auto efficiency = [&s](Int c) -> FreeWaterStage::Efficiency {
        const Int kind = s.e.section.efficiency(s.stage, c).kind;
        if (kind == EfficiencyCode::None) return {};
        return {kind, s.e.valueOf(s.efficiency(c)),
                kind == EfficiencyCode::Murphree ? s.e.value(s.entering(c)) : 0};
    };
    // Dividing by phi turns the ratio of pressures into a mole fraction, in line with the row in
    // saturationRows: a ratio of 0.2 and a phi of 0.8 give 0.25. A phi of 0 is skipped, as it
    // can't be a divisor.
    return EQXTWX({.components = e.components,
                   .firstInLiquid = e.inBoth.first,
                   .lastInVapour = e.inBoth.last,
                   .water = s.w,
                   .overall = {&e.passive(s.total.Z), e.components},
                   .liquidFugacity = {e.liquidFugacity.values, e.components},
                   .vapourFugacity = {e.vapourFugacity.values, e.components},
                   .saturation = std::abs(saturation) / (s.waterFugacity && phi != 0 ? phi : 1),
                   .waterDissolves = isTrue(e.waterDissolves()),
                   .vapourFraction = e.valueOf(e.x(IXTRAY_VF, s.stage)),
                   .efficiency = efficiency});
}

// Each balance row first receives the mixture's own flow, and the inflows are then subtracted from
// it, so the rows have to be set before the loop. The duty factor scales every enthalpy flow alike
// before the duties are added.
template <class Eval>
void mixtureRows(const FreeWaterStageRows<Eval>& s) {
    const InSection<Eval>& e = s.e;
    const auto flow = e.x(s.total.M);
    const Real dutyFactor = e.section.dutyFactor();
    e.row(s.totalRows.M, flow);
    e.row(s.totalRows.H, dutyFactor * e.x(s.total.H) * flow);
    for (Int i = 0; i < e.components; ++i) e.row(s.totalRows.Z + i, e.x(s.total.Z + i) * flow);
    s.forEachInflow([&](const Inflow& in) {
        e.subtract(s.totalRows.M, e.x(in.M));
        e.subtract(s.totalRows.H, dutyFactor * e.x(in.H) * e.x(in.M));
        s.subtractComponents(s.totalRows.Z, in, e.x(in.M), in.carried);
    });
    s.addDuties(s.totalRows.H);
    s.pressureRow(s.totalRows.P, s.total.P);
}

// The three shares always add up to 1, as the oil gets the remainder: a vapour share of 0.3 and a
// water share of 0.1 leave 0.6.
template <class Eval>
void splitRows(const FreeWaterStageRows<Eval>& s, const FreeWaterRegime& regime) {
    const InSection<Eval>& e = s.e;
    const auto fraction = e.x(IXTRAY_VF, s.stage);
    auto vapourShare = e.number(regime.vapour == FreeWaterRegime::All ? 1.0 : 0.0), waterShare = e.number();
    if (regime.vapour == FreeWaterRegime::Partial) vapourShare += fraction;
    if (regime.vapour == FreeWaterRegime::AllButWater) vapourShare += e.x(IXWAT_MVF, s.stage);
    if (regime.freeWater) waterShare += e.x(IXWAT_WF, s.stage);
    const auto oilShare = e.number(1.0 - vapourShare - waterShare);

    // IXTRAY_VF is in no share here, so it takes up the error of the sum. Without oil, a fraction
    // of 1.02 against a share of 1 adds -0.02. regimeOf reads the same variable, so a value out of
    // range also speaks for keeping the regime.
    if (regime.vapour == FreeWaterRegime::Absent) e.add(s.vapourRows.SUM, fraction);
    if (regime.withoutOil()) e.add(s.liquidRows.SUM, vapourShare - fraction);

    const auto flow = e.x(s.total.M), vapour = e.x(IXTOTL_V, s.stage), oil = e.x(IXTOTL_L, s.stage);
    e.row(IRTOTL_V, s.stage, vapour - s.leaving(PhaseCode::Vapour));
    e.row(IRTOTL_L, s.stage, oil - s.leaving(PhaseCode::Liquid));
    e.row(s.vapourRows.M, vapour - vapourShare * flow);
    e.row(s.waterRows.M, e.x(s.water.M) - waterShare * flow);
    // The oil flow follows from the total and not from its share: of 100, with 30 vapour and 10
    // water, 60 remain.
    e.row(s.liquidRows.M, flow - vapour - oil - e.x(s.water.M));

    // The mixture's T row holds the enthalpy split, because its H row is already taken by the
    // energy balance in mixtureRows.
    for (const auto& [row, q] : {std::pair{s.totalRows.T, &S::H}, {s.totalRows.MV, &S::MV}})
        e.row(row, e.x(s.total.*q) - vapourShare * e.x(s.vapour.*q) - oilShare * e.x(s.liquid.*q) -
                       waterShare * e.x(s.water.*q));

    for (Int c = 1, i = 0; c <= e.components; ++c, ++i) {
        const Int row = s.liquidRows.Z + i;
        const auto z = e.x(s.total.Z + i), y = e.x(s.vapour.Z + i), x = e.x(s.liquid.Z + i);
        if (e.inBoth.holds(c)) {
            e.row(row, z - vapourShare * y - oilShare * x);
            // Free water has a mole fraction of 1, so its whole share counts: 0.28 = 0.8 * 0.1 +
            // 0.2 without oil.
            if (c == s.w) e.subtract(row, waterShare);
        } else if (e.inVapour.holds(c)) {
            if (e.valueOf(vapourShare) == 0)
                e.row(row, z + y);  // without vapour z is 0, and the row also makes y 0
            else
                e.row(row, z - vapourShare * y);
        } else if (e.valueOf(oilShare) == 0) {
            // With a share of 0, the usual row wouldn't contain x and couldn't determine it.
            e.row(row, z - x);
        } else {
            e.row(row, z - oilShare * x);
        }
    }
    const Int i = s.w - 1;
    // Solves for the vapour fraction at which the oil is gone, (1 - z) / (1 - y): 0.72 / 0.9 =
    // 0.8. It is written in every regime, and exceeds 1 if the mixture holds less water than the
    // vapour.
    e.row(IRWAT_MVF, s.stage, (1.0 - e.x(s.vapour.Z + i)) * e.x(IXWAT_MVF, s.stage) - 1.0 + e.x(s.total.Z + i));
}

template <class Eval>
void atStageState(const FreeWaterStageRows<Eval>& s, const S& rows, const S& phase, const auto& pressure) {
    s.e.row(rows.T, s.e.x(phase.T) - s.e.x(s.total.T));
    s.e.row(rows.P, s.inPsia(phase.P) - pressure);
}

/// Writes the rows of the saturation with water. Above free water, the partial pressure of water is its vapour
/// pressure. Without free water IXWAT_WF is negative: the relative difference between these pressures.
template <class Eval>
void saturationRows(const FreeWaterStageRows<Eval>& s, const FreeWaterRegime& regime, const auto& pressure,
                    const auto& saturation) {
    const InSection<Eval>& e = s.e;
    const auto vapourPressure = s.inPsia(e.index(IXWAT_VP, s.stage));
    e.row(IRWAT_VP, s.stage, vapourPressure - saturation * pressure);

    const Int kind = e.section.efficiency(s.stage, s.w).kind;
    // With an efficiency of 0.7, a vapour pressure of 2, an entering fraction of 0.05 and a
    // pressure of 20, Murphree gives 1.4 + 0.3 = 1.7.
    auto reached = kind == EfficiencyCode::None ? vapourPressure : e.number(s.efficiency(s.w) * vapourPressure);
    if (kind == EfficiencyCode::Murphree) reached += (1.0 - s.efficiency(s.w)) * e.x(s.entering(s.w)) * pressure;

    const Int row = e.index(IRWAT_WF, s.stage);
    const auto partial = pressure * e.x(s.vapour.Z + s.w - 1);
    if (s.waterFugacity)
        e.row(row, partial * e.x(s.vapour.FC + s.w - 1) - reached);
    else
        e.row(row, partial - reached);
    // This makes IXWAT_WF equal to partial / reached - 1, for example 1.36 / 1.7 - 1 = -0.2. The
    // test uses the water after the Newton step, while splitRows goes by freeWater from before it,
    // so the two can differ in one evaluation.
    if (regime.predictedWater <= 0) e.subtract(row, e.x(IXWAT_WF, s.stage) * reached);
}

}  // namespace

template <class Eval>
void freeWaterStageRows(const InSection<Eval>& e, Int stage) {
    const FreeWaterStageRows<Eval> s(e, stage);
    const auto saturation = propertyRows(s);
    const FreeWaterRegime regime = regimeOf(s, e.valueOf(saturation));
    mixtureRows(s);
    splitRows(s, regime);

    // Converted once and passed on, so that the phases and the saturation are all compared with
    // the same number.
    const auto pressure = s.inPsia(s.total.P);
    atStageState(s, s.vapourRows, s.vapour, pressure);
    atStageState(s, s.liquidRows, s.liquid, pressure);
    atStageState(s, s.waterRows, s.water, pressure);
    e.row(s.waterRows.Z, e.x(s.water.Z) - 1.0);
    saturationRows(s, regime, pressure, saturation);
    s.flowRows();
}

// The template is defined in this source file, so other files can link only to the instantiations
// listed here.
template void freeWaterStageRows(const InSection<Values>&, Int);
template void freeWaterStageRows(const InSection<Forward>&, Int);

}  // namespace tower
