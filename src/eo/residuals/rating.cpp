// The rows of rated trays: the vapour that enters a tray and the liquid that leaves it, their loads and
// properties, and the pressure drop from the host's rating. All are in the units of the host's results, without
// unit factors.
#include "block/words/sizing.h"
#include "eo/index/rated_trays.h"
#include "eo/residuals/residuals.h"
#include "eo/residuals/row_groups.h"
#include "eo/residuals/streams.h"
#include "eo/residuals/tray_geometry.h"

namespace tower {
namespace {

using S = StreamNumbers;

/// Gets the host's rating of a tray. This is EQXTRT, and with Forward G_EQXTRT.
template <class Eval>
TrayRating<typename Eval::Number> rateTray(const Eval& e, const ColumnSection& section, const SectionIndex& index,
                                           Int tray, Int ratedSection) {
    const RatedSectionRecord& rated = section.ratedSections()[ratedSection];
    const TrayGeometry g(section, rated);
    const auto code = [&](IntList attribute) -> const Int& { return g.input.integer(attribute); };
    // Must return a reference. The constant function keeps the address of the word it is given, so
    // a copy made here would be gone before the host's routine reads it.
    const auto size = [&](RealList attribute) -> const Real& { return g.input.real(attribute); };
    // Geometry isn't a variable of the model, so its derivatives are 0. This form is for arguments
    // that are Active in the host's derivative form; the others are passed with code or size.
    const auto fixed = [&](RealList attribute) { return constant(size(attribute)); };

    // Quantities that are variables only for the detailed method are missing for the other methods.
    const Real missing = missingReal();
    const auto load = [&](VariableArray array) { return e.active(index(array, tray)); };
    // With the two molar masses below, these are the variables whose rows loadRows writes only for
    // the detailed method. A change to one of the two places needs the same change in the other.
    const auto detail = [&](VariableArray array) { return rated.detailed() ? load(array) : constant(missing); };
    // The derivative form of the host's routine has only one argument for a molar mass, so the
    // value is passed without derivatives.
    const auto molarMass = [&](VariableArray array) -> const Real& {
        return rated.detailed() ? e.passive(index(array, tray)) : missing;
    };

    TrayRating<typename Eval::Number> rating{e.number(), e.number(), e.number()};
    // The rating may calculate one of its results from another, so each needs a separate array.
    Real plain[13][trayPanels] = {}, unread[27][trayPanels] = {};
    // Has no start values, because nothing in this function reads it. Each of the 27 results has
    // room for all directions of each panel.
    Real derivatives[27][trayPanels * maxDirections];
    // The leading size is the distance between the derivatives of two panels, so those of panel 2
    // start maxDirections words after those of panel 1.
    const auto out = [&](int k) { return Active<Real>{unread[k], derivatives[k], maxDirections}; };
    Real work[ratingWorkWords] = {};
    Int control = 0, opened3 = 0, opened4 = 0;
    const Int one = 1;

    // The rating must stay between this call and SZR_FROMTRAYSRARRAYS, since all three work on the
    // same work array and control word.
    SZR_TOTRAYRARRAYS(work, control, opened3, opened4);
    // clang-format off
    e.call(SZRX_TRAYRT, G_SZRX_TRAYRT, rated.position, one, one, one, one,
           code(TrayRatingType), code(TrayRatingPasses), fixed(TrayRatingDiameter), fixed(TrayRatingSpacing),
           constant(g.weirHeights[0]), constant(g.clearances[0]), constant(g.topWidths[0]),
           constant(g.bottomWidths[0]), g.downcomerHeights.data(), g.downcomerEdges.data(),
           size(TrayRatingDeckThickness), code(TrayRatingValveType), size(TrayRatingValveThickness),
           code(TrayRatingValveMaterial), fixed(TrayRatingValveDensity), g.valves.data(), size(TrayRatingValveLift),
           fixed(TrayRatingHoleArea), size(TrayRatingHoleDiameter), size(TrayRatingCapDiameter), g.caps.data(),
           g.capRows.data(), size(TrayRatingCapSpacing), size(TrayRatingSkirtHeight), fixed(TrayRatingOverdesign),
           fixed(TrayRatingFoaming), fixed(TrayRatingEfficiency),
           load(IXTPLIQ_W), load(IXTPVAP_W), detail(IXTPLIQ_V), detail(IXTPVAP_V), load(IXTPLIQ_D), load(IXTPVAP_D),
           load(IXTPLIQ_VS), detail(IXTPVAP_VS), load(IXTPLIQ_ST), detail(IXTPFP), detail(IXTPRVV),
           code(TrayRatingFlooding), fixed(TrayRatingOffCentreToWall),
           plain[0], plain[1], plain[2], plain[3], plain[4], plain[5], plain[6], plain[7], plain[8],
           out(0), out(1), out(2), out(3), out(4), out(5), out(6), out(7), out(8), out(9), out(10), out(11),
           out(12), out(13), out(14), out(15), out(16), out(17), out(18), out(19), out(20), out(21), out(22), out(23),
           e.cell(rating.pressureDrop), e.cell(rating.dryPressureDrop), e.cell(rating.liquidHead),
           plain[9], plain[10], work, load(IXTPLIQ_P), section.input().INT().data(), one,
           section.input().REAL().data(), one, molarMass(IXTPLIQ_MW), molarMass(IXTPVAP_MW), plain[11], plain[12],
           g.sectionValue1, g.sectionValue2, e.active(index(IXTPA, ratedSection)), control,
           out(24), out(25), out(26), work + ratingWorkHead);
    // clang-format on
    SZR_FROMTRAYSRARRAYS(work, control);
    return rating;
}

/// Writes the rows of the entering vapour, which has separate variables if the tray has feed vapour or is on the
/// bottom stage.
template <class Eval>
void enteringVapour(const InSection<Eval>& e, const RatedTray& tray) {
    // 0 if no stage sends vapour up to this one. The tray's vapour then consists of feed vapour
    // alone.
    const Int below = e.section.vapourFromBelow(tray.stage);
    const S rows = e.index.rows(Streams::RatedVapour, tray.number),
            vapour = e.index.variables(Streams::RatedVapour, tray.number);
    // The row numbered for T holds the enthalpy balance. The temperature therefore follows from
    // the mixed enthalpy, which the property rows at the end tie to T, P and the composition.
    const Mixer mixer(e, {.flow = rows.M, .enthalpy = rows.T, .components = rows.Z}, vapour);
    if (below != 0) mixer.takes(e.index.variables(Streams::Vapour, below));
    for (Int f : e.section.vapourFeedsOf(tray.stage)) mixer.takes(e.index.variables(Streams::FeedVapour, f));

    // The pressure doesn't come from the mixing but is that of a stage's vapour.
    e.row(rows.P, e.x(vapour.P) - e.x(IXVAP_P, tray.vapourPressureStage));
    // Has to come directly before propertyRows, which uses the results of the last property call.
    // The fractions are passed for both phases, but only the vapour's results are wanted.
    e.properties(PhaseCode::Vapour, vapour.Z, vapour.Z, vapour.T, vapour.P);
    propertyRows(e, rows.H, rows.MV, vapour, PhaseCode::Vapour);
}

/// Writes the row of the liquid across a tray, which includes the draws from its stage.
template <class Eval>
void leavingLiquid(const InSection<Eval>& e, Int tray, Int stage) {
    // Sets the row first, then takes off each draw. If 80 flow on from the stage and one draw
    // takes 20, the tray's flow must be 100 for a residual of 0.
    e.row(IRTPLIQ_M, tray, e.x(IXTPLIQ_M, tray) - e.x(IXLIQ_M, stage));
    for (Int d : e.section.liquidDrawsFrom(stage)) e.subtract(e.index(IRTPLIQ_M, tray), e.x(IXLD_M, d));
}

// Writes the rows that define a tray's loads and properties. The rating reads the variables of
// these rows, not the values calculated here, so the two agree only when the residuals are 0.
template <class Eval>
void loadRows(const InSection<Eval>& e, Int tray, bool detailed) {
    const auto is = [&](RowArray row, VariableArray variable, const auto& value) {
        e.row(row, tray, e.x(variable, tray) - value);
    };
    // Both phases share these rows. The property call must come before the computed words are
    // read, because the next call for the phase overwrites them.
    const auto phaseRows = [&](Int phase, const StreamKind& kind) {
        const S stream = e.index.variables(kind, tray);
        const bool vapour = phase == PhaseCode::Vapour;
        e.properties(phase, stream.Z, stream.Z, stream.T, stream.P);
        const auto molarMass = e.perMole(Basis::Mass, stream.Z, e.all);
        const auto volume = e.computed(phase, ThermoResult::MolarVolume);
        const auto viscosity = e.computed(phase, ThermoResult::Viscosity);
        // With a molar mass of 18, a molar volume of 0.018 and a flow of 100, the mass flow is
        // 1800, the density 18 / 0.018 = 1000 and the volume flow 1.8.
        is(kind.rows.W, kind.variables.W, molarMass * e.x(stream.M));
        is(vapour ? IRTPVAP_D : IRTPLIQ_D, vapour ? IXTPVAP_D : IXTPLIQ_D, molarMass / volume);
        if (detailed) {
            is(kind.rows.V, kind.variables.V, volume * e.x(stream.M));
            is(vapour ? IRTPVAP_MW : IRTPLIQ_MW, vapour ? IXTPVAP_MW : IXTPLIQ_MW, molarMass);
        }
        if (vapour && detailed) is(IRTPVAP_VS, IXTPVAP_VS, viscosity);
        // Every rating method takes the liquid's viscosity and surface tension, so the rows below
        // don't depend on the detailed flag.
        if (vapour) return;
        is(IRTPLIQ_VS, IXTPLIQ_VS, viscosity);
        is(IRTPLIQ_ST, IXTPLIQ_ST, e.computed(phase, ThermoResult::SurfaceTension));
    };
    // Requests both properties for the calls below. The words belong to the section and are set to
    // 0 afterwards, not to their former values, so a request made elsewhere would be lost.
    e.thermo[Thermo::Viscosity] = e.thermo[Thermo::SurfaceTension] = 1;
    e.inMode(ThermoMode::Transport, [&] {
        phaseRows(PhaseCode::Vapour, Streams::RatedVapour);
        phaseRows(PhaseCode::Liquid, Streams::RatedLiquid);
    });
    e.thermo[Thermo::Viscosity] = e.thermo[Thermo::SurfaceTension] = 0;
    if (!detailed) return;

    // The host gets the tray's variables here, not the densities and flows calculated above, so
    // the derivatives of these two rows are with respect to those variables.
    const auto load = [&](VariableArray array) { return e.active(e.index(array, tray)); };
    auto flowParameter = e.number(), reducedVapour = e.number();
    e.call(SZR_HPARAM, G_SZR_HPARAM, load(IXTPLIQ_D), load(IXTPVAP_D), load(IXTPLIQ_W), load(IXTPVAP_W),
           load(IXTPVAP_V), e.cell(flowParameter), e.cell(reducedVapour));
    is(IRTPFP, IXTPFP, flowParameter);
    is(IRTPRVV, IXTPRVV, reducedVapour);
}

template <class Eval>
void pressureDropRows(const InSection<Eval>& e, Int tray, Int stage, Int ratedSection) {
    // Names Eval because e would otherwise give an instance for InSection. One call to the host
    // serves all three rows.
    const auto rating = rateTray<Eval>(e, e.section, e.index, tray, ratedSection);
    const auto drop = e.x(IXTPDP, tray);
    e.row(IRTPDP, tray, drop - rating.pressureDrop);
    e.row(IRTPDPD, tray, e.x(IXTPDPD, tray) - rating.dryPressureDrop);
    e.row(IRTPLH, tray, e.x(IXTPLH, tray) - rating.liquidHead);

    // Every stage of such a section is a pressure point, so the drop from this stage to the next is the tray's.
    if (e.section.ratedSections()[ratedSection].updatesPressure != 0 && stage != e.section.stages())
        e.row(IRTPCXN, tray, drop - e.x(IXDP, e.section.pressurePointOf(stage)));
}

}  // namespace

TrayRating<Real> EQXTRT(const ColumnSection& section, const SectionIndex& index, Int tray, Int ratedSection,
                        List<Real> x) {
    // The rating only returns numbers and writes no rows, so the evaluation gets an empty list of
    // residuals.
    return rateTray(Values(x, {}), section, index, tray, ratedSection);
}

template <class Eval>
void ratingRows(const InSection<Eval>& e) {
    forEachRatedTray(e.section, [&](const RatedTray& tray) {
        // A tray without its own vapour or liquid flow has no such rows, but loadRows still reads
        // its rated streams through the index.
        if (tray.ownVapour) enteringVapour(e, tray);
        if (tray.ownLiquidFlow) leavingLiquid(e, tray.number, tray.stage);
        loadRows(e, tray.number, tray.rating.detailed());
        pressureDropRows(e, tray.number, tray.stage, tray.ratedSection);
    });
}

template void ratingRows(const InSection<Values>&);
template void ratingRows(const InSection<Forward>&);

}  // namespace tower
