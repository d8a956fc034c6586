// The names of the stages (TR_5_V_TEMP) and of the rated trays (SZRAT_TR_5_PDROP).
#include "eo/build/names/namer.h"
#include "eo/index/rated_trays.h"

namespace tower {

namespace {

// Names what a stage has in addition if it has free water: the total stream under TR_5_TOT_ and
// the water phase under TR_5_W_ for stage 5. Called by nameStage in place of naming the heat
// balance rows.
void nameFreeWater(const Namer& names, Int s, const std::string& stage) {
    const std::string total = stage + "TOT_", water = stage + "W_";
    names.stream(Streams::StageTotal, s, total);
    names.both(IXTOTL_V, IRTOTL_V, s, total + "V_" + Piece::Moles, Measures::MoleFlow);
    names.both(IXTOTL_L, IRTOTL_L, s, total + "L_" + Piece::Moles, Measures::MoleFlow);

    // The only mole fraction of the water phase is the fraction of water.
    StreamKind withoutFractions = Streams::Water;
    // Clearing Z in this copy of the water stream keeps names.stream from naming a fraction per
    // component. The single fraction is named separately below.
    withoutFractions.variables.Z = NoVariableArray;
    withoutFractions.rows.Z = NoRowArray;
    names.stream(withoutFractions, s, water);
    names.both(IXWAT_X, IRWAT_X, s, water + names.component(names.section.water()), Measures::Fraction);
    names.both(IXWAT_WF, IRWAT_WF, s, water + "FRACTION", Measures::Dimensionless);
    // Only the variable gets a measure here; its row is named without one.
    names.variable(names.index(IXWAT_VP, s), water + "VAPOR_PRES", Measures::Pressure);
    names.row(names.index(IRWAT_VP, s), water + "VAPOR_PRES");
    names.both(IXWAT_MVF, IRWAT_MVF, s, stage + "HC_VAPOR_FRACTION", Measures::Dimensionless);
}

void nameEnteringVapour(const Namer& names, Int s, const std::string& base) {
    // The arrays start with the first component of the liquid, so that component has offset 0: if
    // first is 2, component 4 is at offset 2. The loop ends with the last component in the vapour.
    const Int first = names.section.firstInLiquid();
    for (Int c = first; c <= names.section.lastInVapour(); ++c) {
        names.variable(names.index(IXTRAY_EFFY, s) + c - first, base + names.component(c), Measures::Fraction);
        names.row(names.index(IRTRAY_EFFY, s) + c - first, base + names.component(c));
    }
}

void nameStage(const Namer& names, Int s) {
    const std::string stage = Stem::Stage + names.suffix(s) + "_", vapour = stage + "V_", liquid = stage + "L_";
    const Int thermal = names.section.thermalEfficiency(s).kind;
    // The variable and the row of a stage's phase equilibrium have different names, so they are
    // named by separate calls.
    names.variable(names.index(IXTRAY_VF, s), stage + Piece::VapourFraction, Measures::Dimensionless);
    names.row(names.index(IRVLE, s), stage + Piece::Equilibrium);
    names.stream(Streams::Vapour, s, vapour, Measures::VapourVolume);
    names.stream(Streams::Liquid, s, liquid);
    if (names.section.freeWaterStage(s)) {
        nameFreeWater(names, s, stage);
    } else {
        // Without free water, these rows are heat balances.
        names.row(names.index(IRVAP_T, s), vapour + Piece::Temperature, Scale::Enthalpy);
        // The liquid's row is named only on stages with a thermal efficiency; the vapour's row is
        // named in either case.
        if (thermal != ThermalCode::None)
            names.row(names.index(IRLIQ_T, s), liquid + Piece::Temperature, Scale::Enthalpy);
    }
    // The phase with the thermal efficiency has a second stream, at equilibrium, whose names add
    // EQ_ to those of the actual phase.
    if (thermal == ThermalCode::Vapour) names.stream(Streams::EquilibriumVapour, s, vapour + "EQ_");
    if (thermal == ThermalCode::Liquid) names.stream(Streams::EquilibriumLiquid, s, liquid + "EQ_");
    names.both(IXDTVL, IRDTVL, s, stage + "V_L_TEMP_DIFF", Measures::TemperatureDifference);
    if (names.section.mixesEnteringVapour(s)) nameEnteringVapour(names, s, stage + "VFD_");
}

void nameRatedTray(const Namer& names, const RatedTray& tray) {
    const SectionIndex& index = names.index;
    // k finds the tray's entries in the index, while the names are made from tray.stage. The two
    // numbers must not be exchanged.
    const Int k = tray.number;
    const std::string base = Stem::RatedTray + names.suffix(tray.stage) + "_", vapour = base + "V_",
                      liquid = base + "L_";

    // Variables that the tray shares with a stage keep the names that they have as the stage's variables.
    const StreamNumbers rising = index.variables(Streams::RatedVapour, k),
                        crossing = index.variables(Streams::RatedLiquid, k);
    // W and V are the tray's own in any case, so they are passed even if the rest of the vapour
    // belongs to a stage.
    names.variables(tray.ownVapour ? rising : StreamNumbers{.W = rising.W, .V = rising.V}, vapour,
                    Measures::VapourVolume);
    // For the liquid just W, V and possibly M are named here; a 0 stands in for a flow that is
    // shared.
    names.variables({.W = crossing.W, .V = crossing.V, .M = tray.ownLiquidFlow ? crossing.M : 0}, liquid);
    // The rows are passed in full, whether or not the tray shares its variables.
    names.rows(index.rows(Streams::RatedVapour, k), vapour);
    names.rows(index.rows(Streams::RatedLiquid, k), liquid);

    // Each entry pairs a variable with the row that gets the same name. The measure is for the
    // variable alone.
    const struct {
        VariableArray variable;
        RowArray row;
        std::string name;
        Measure measure;
    } quantities[] = {
        {IXTPVAP_MW, IRTPVAP_MW, vapour + "MW", Measures::Dimensionless},
        {IXTPVAP_D, IRTPVAP_D, vapour + Piece::Density, {PhysicalType::Density}},
        {IXTPVAP_VS, IRTPVAP_VS, vapour + Piece::Viscosity, {PhysicalType::Viscosity}},
        {IXTPLIQ_MW, IRTPLIQ_MW, liquid + "MW", Measures::Dimensionless},
        {IXTPLIQ_D, IRTPLIQ_D, liquid + Piece::Density, {PhysicalType::Density}},
        {IXTPLIQ_VS, IRTPLIQ_VS, liquid + Piece::Viscosity, {PhysicalType::Viscosity}},
        {IXTPLIQ_ST, IRTPLIQ_ST, liquid + Piece::SurfaceTension, {PhysicalType::SurfaceTension}},
        {IXTPFP, IRTPFP, base + "FLOW_PARAM", Measures::Dimensionless},
        {IXTPRVV, IRTPRVV, base + "REDUCED_V_VOLUME", Measures::VapourVolume},
        {IXTPDP, IRTPDP, base + Piece::PressureDrop, Measures::PressureDrop},
        {IXTPDPD, IRTPDPD, base + Piece::DryPressureDrop, Measures::PressureDrop},
        {IXTPLH, IRTPLH, base + Piece::LiquidHead, {PhysicalType::Length}},
    };
    for (const auto& quantity : quantities) {
        names.variable(index(quantity.variable, k), quantity.name, quantity.measure);
        names.row(index(quantity.row, k), quantity.name);
    }
    // A row without a variable of the same name, so it can't be in the list above.
    names.row(index(IRTPCXN, k), base + "CXN");
}

}  // namespace

// Names the stages, then the aeration variable of each rated section, then the rated trays. The
// trays come from forEachRatedTray, which supplies their numbers and tells what they share with a
// stage.
void nameStages(const Namer& names) {
    const ColumnSection& section = names.section;
    for (Int s = 1; s <= section.stages(); ++s) nameStage(names, s);
    for (Int r = 1; r <= section.ratedSections().count(); ++r) {
        const RatedSectionRecord& rating = section.ratedSections()[r];
        // The first and last stage together identify the section. ResultBases::ratedSection builds
        // the same start of the name from the input, so the two must agree.
        names.variable(
            names.index(IXTPA, r),
            Stem::RatedTray + names.suffix(rating.first) + names.suffix(rating.last) + "_" + Piece::Aeration,
            Measures::Dimensionless);
    }
    forEachRatedTray(section, [&](const RatedTray& tray) { nameRatedTray(names, tray); });
}

}  // namespace tower
