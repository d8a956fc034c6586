// The results of a section by stage: temperatures, duties and flows on three bases, details of the phases,
// compositions and K-values.
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "summary/section.h"

namespace tower::summary {
namespace {

using namespace PhysicalType;

/// Table names and property codes, in the order of flowBases.
constexpr struct {
    std::string_view ofMain, ofStripper;
    // writeTwoLiquids puts all three bases into one table, where the name doesn't tell them apart,
    // so these six codes must differ.
    Int firstLiquid, freeWater;  // properties
} bases[] = {{"PPL_M", "PPLS_", 94, 95}, {"PPS_M", "PPSS_", 644, 646}, {"PPV_M", "PPVS_", 645, 647}};

constexpr struct {
    // The same codes serve all three bases, because each basis has a table of its own.
    Int property;
    FlowKind kind;
} flows[] = {{63, FlowKind::Liquid},       {64, FlowKind::Vapour},    {91, FlowKind::LiquidFeed},
             {92, FlowKind::VapourFeed},   {65, FlowKind::MixedFeed}, {66, FlowKind::LiquidProduct},
             {93, FlowKind::VapourProduct}};

bool towerHasTwoLiquids(const SectionRecords& section) {
    return section.tower.integer(StageWaterReported) == 1;
}

/// Whether the main column has ranges with a second liquid. For a stripper, whether any stripper has such ranges.
bool hasSecondLiquidRanges(const SectionRecords& section) {
    return section.tower.count(section.isMain() ? SecondLiquidRanges : StripperSecondLiquidRanges) > 0;
}

// Temperature, pressure and duty are repeated in the table of each basis, but the phase
// temperatures and molar enthalpies go only into the molar one. converted() is for profiles that
// are in report units already.
void writeBasis(const SectionRecords& section, const HostTables& tables, const FlowBasis& on) {
    const StageProfiles& stages = section.stages;
    const bool molar = on.basis == Basis::Mole;
    tables.converted(31, Temperature, stages.temperature);
    if (molar && section.profiles.thermalEfficiencies) {
        tables.converted(293, Temperature, stages.liquidTemperature);
        tables.converted(294, Temperature, stages.vapourTemperature);
    }
    tables.converted(32, Pressure, stages.pressure);
    tables.converted(62, Duty, stages.duty);
    for (const auto& [property, kind] : flows) tables.converted(property, on.type, stages.flow(on.basis, kind));
    if (!molar) return;
    tables.converted(61, MolarEnthalpy, stages.liquidEnthalpy);
    tables.converted(88, MolarEnthalpy, stages.vapourEnthalpy);
}

// Uses internal() because the phase details, unlike the profiles in writeBasis, are still in
// internal units. The properties of first liquid and water are added if the tower reports free
// water, whether or not this section has ranges with a second liquid.
void writePhaseDetails(const SectionRecords& section) {
    const StageProfiles& stages = section.stages;
    const HostTables tables = section.byStage(section.numbered("DPLS_MC", "DPST_"));
    const bool twoLiquids = towerHasTwoLiquids(section);
    tables.internal(925, MolarDensity, stages.liquidDetails.molarDensity);
    if (twoLiquids) {
        tables.internal(995, MolarDensity, stages.firstLiquidDetails.molarDensity);
        tables.internal(996, MolarDensity, stages.waterMolarDensity);
    }
    tables.internal(926, MolarDensity, stages.vapourDetails.molarDensity);
    tables.internal(927, None, stages.liquidDetails.molarMass);
    if (twoLiquids) tables.internal(997, None, stages.firstLiquidDetails.molarMass);
    tables.internal(928, None, stages.vapourDetails.molarMass);
}

/// Writes the equilibrium state, which a stage with a thermal efficiency doesn't reach.
void writeEquilibriumDetails(const SectionRecords& section) {
    const StageProfiles& stages = section.stages;
    const HostTables tables = section.byStage(section.numbered("DPLS_TEM", "DTES_"));
    tables.internal(925, MolarDensity, stages.equilibriumLiquidDetails.molarDensity);
    tables.internal(926, MolarDensity, stages.equilibriumVapourDetails.molarDensity);
    tables.internal(927, None, stages.equilibriumLiquidDetails.molarMass);
    tables.internal(928, None, stages.equilibriumVapourDetails.molarMass);
    tables.internal(61, MolarEnthalpy, stages.equilibriumLiquidEnthalpy);
    tables.internal(88, MolarEnthalpy, stages.equilibriumVapourEnthalpy);

    Profile flow(stages.stages, 0);
    const auto stored = section.tower.reals(StageEquilibriumFlow).from(section.profiles.first);
    for (Int stage = 1; stage <= stages.stages; ++stage) flow[stage] = stored[stage];
    tables.internal(8101, MoleFlow, flow);
}

void writeTwoLiquids(const StageProfiles& stages, const HostTables& tables) {
    for (const FlowKind kind : {FlowKind::FirstLiquid, FlowKind::FreeWater})
        for (std::size_t k = 0; k < std::size(bases); ++k)
            tables.converted(kind == FlowKind::FirstLiquid ? bases[k].firstLiquid : bases[k].freeWater,
                             flowBases[k].type, stages.flow(flowBases[k].basis, kind));
    tables.converted(89, MolarEnthalpy, stages.firstLiquidEnthalpy);
    tables.converted(90, MolarEnthalpy, stages.waterEnthalpy);
}

/// Writes a table over the column's components and other sets, up to the start of its values. The host's set of
/// all components is written as one item, which setReference() would split into two.
void componentTable(const SectionRecords& section, std::string_view name, Int before,
                    std::initializer_list<Int> after) {
    // The order of the sets is the order of the values, with the first set running fastest. With 3
    // components and 2 stages, the values are those of components 1 to 3 on stage 1, then of 1 to
    // 3 on stage 2.
    beginTable();
    open();
    if (before != noSet) {
        setReference(before);
        text("&");
    }
    if (section.componentSet == allComponents)
        text("%ID_NCC");
    else
        setReference(section.componentSet);
    for (const Int set : after) {
        // The main column has no stripper set; skipping it also avoids a separator with nothing
        // after it.
        if (set == noSet) continue;
        text("&");
        setReference(set);
    }
    endValues();
    tableHeader(section.block, name);
    open();
}

Int fractionSet(Int property) {
    const Property fraction{property};
    return propertySet({&fraction, 1}, Qualifier::Joined);
}

/// Writes mole fractions by component and stage.
void SUMCPT(const SectionRecords& section, std::string_view name, Int property, const Profile& fractions) {
    // fractionSet() creates a set of its own. As an argument it is evaluated before beginTable(),
    // so the set is complete when the table starts.
    componentTable(section, name, fractionSet(property), {section.stageSet, section.compositionStripperSet});
    // Profile keeps the components of a stage together, so its plain order fits components before
    // stages. The profile must have as many components as the set.
    for (const Real fraction : fractions.all()) real(fraction);
    endValues();
}

void writeSubcooledLiquid(const SectionRecords& section) {
    componentTable(section, "COND_XSC", noSet, {fractionSet(37)});
    for (Int c = 1; c <= section.tower.columnComponents; ++c) real(section.tower.reals(TopLiquidFraction)[c]);
    endValues();
}

}  // namespace

std::string writeProfiles(const SectionRecords& section) {
    std::string name;
    for (std::size_t k = 0; k < std::size(bases); ++k) {
        name = section.numbered(bases[k].ofMain, bases[k].ofStripper);
        writeBasis(section, section.byStage(name), flowBases[k]);
        // The details are molar quantities, so they are written once, after the molar table.
        if (flowBases[k].basis != Basis::Mole || !phaseDetailsWanted()) continue;
        writePhaseDetails(section);
        if (section.profiles.thermalEfficiencies) writeEquilibriumDetails(section);
    }
    // Without reported water the name is that of the last basis, PPV_M for the main column; with
    // it, PP3_M. That name is returned even if no range has a second liquid and its table is not
    // written here, because the efficiencies use it.
    if (!towerHasTwoLiquids(section)) return name;
    name = section.numbered("PP3_M", "PP3S_");
    if (hasSecondLiquidRanges(section)) writeTwoLiquids(section.stages, section.byStage(name));
    return name;
}

void writeByComponent(const SectionRecords& section, std::string_view name, Int property, const Profile& values) {
    HostTables tables = section.byStage(name);
    // byStage() fills in the stripper set of the tables by stage, but tables by component have
    // their own. SUMPRO must have created both this set and the component set before.
    tables.stripperSet = section.compositionStripperSet;
    tables.byComponent(property, values, section.componentSet, section.tower.columnComponents);
}

void writeCompositions(const SectionRecords& section) {
    const StageProfiles& stages = section.stages;
    SUMCPT(section, section.named("TRAY_X_M", "TRAY_X_S"), 36, stages.liquid);
    SUMCPT(section, section.named("TRAY_Y_M", "TRAY_Y_S"), 39, stages.vapour);
    SUMCPT(section, section.named("XYEQ_M", "XYEQ_S"), 36, stages.equilibrium);
    // Keeps the K-value tables in step with the profiles: with a second liquid, kValues are for
    // vapour over first liquid and go to property 41, otherwise to 40. For a stripper, the ranges
    // of another stripper are enough to choose this branch.
    if (hasSecondLiquidRanges(section)) {
        SUMCPT(section, section.named("TRAYX1_M", "TRAYX1_S"), 37, stages.firstLiquid);
        writeByComponent(section, section.named("TRAYK1_M", "TRAYK1_S"), 41, stages.kValues);
        writeByComponent(section, section.named("TRAYK2_M", "TRAYK2_S"), 42, stages.kVapourOverWater);
        writeByComponent(section, section.named("TRAYKL_M", "TRAYKL_S"), 96, stages.kWaterOverLiquid);
    } else {
        writeByComponent(section, section.named("TRAY_K_M", "TRAY_K_S"), 40, stages.kValues);
    }
    if (section.isMain() && section.tower.given(SubcoolingDuty, 1)) writeSubcooledLiquid(section);
}

void writeFurnaceCompositions(const SectionRecords& section) {
    // Must match the order of the loop below: all components of the liquid, then of the vapour,
    // then their K-values. With 3 components that makes 9 values, the first three for property 36.
    constexpr Property properties[] = {{36}, {39}, {40}};
    const StageProfiles& stages = section.stages;
    componentTable(section, "FURN_XXY", noSet, {propertySet(properties, Qualifier::Joined)});
    // Only the last stage is written, the one from which writeFurnace takes temperature, duty and
    // flows.
    for (const Profile* profile : {&stages.liquid, &stages.vapour, &stages.kValues})
        for (const Real value : profile->of(stages.stages)) real(value);
    endValues();
}

}  // namespace tower::summary
