// Calculates the enthalpies, K-values, mass flows and volume flows of every stage with the host's property
// routines.
#include <algorithm>
#include <vector>

#include "block/efficiencies.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "host/cu.h"
#include "host/ku.h"
#include "report/profiles/tower_profiles.h"

namespace tower {
namespace {

constexpr Real pureWater[] = {1.0};

void store(const Fractions& values, Profile& profile, Int stage) {
    std::ranges::copy(values, profile.from(stage));
}

// Calculates one stage. The constructor stores the compositions first, because findWithOneLiquid
// reads the equilibrium fractions back from the profiles. The methods are const but write to the
// results through references.
class Stage {
  public:
    Stage(Results& results, Int stage) : found(results), g(stage) {
        store(x, all.liquid, g);
        store(y, all.vapour, g);
        // There are no separate equilibrium streams if the solution doesn't include the thermal efficiencies.
        const bool apart = !noThermalEfficiency && tower.given(StageEquilibriumFlow, g);
        // In order of preference: the stored equilibrium fractions, else y if the efficiency acts
        // on the vapour, else x.
        store(apart ? fractionsOn(tower, StoredStageComposition, g) : ofVapour ? y : x, all.equilibrium, g);
    }

    void findWithOneLiquid() const {
        // With a thermal efficiency, the K-values are calculated at the temperature of the phase that it acts on.
        // This isn't the equilibrium temperature, so the K-values differ from the ratios of the equilibrium
        // fractions.
        const Fractions xe = noThermalEfficiency || ofVapour ? x : all.equilibrium.of(g),
                        ye = ofVapour ? all.equilibrium.of(g) : y;
        const Real T = tower.reals(StageTemperature)[g];

        all.liquidEnthalpy[g] = phases.liquidEnthalpy(TL, P, x);
        all.vapourEnthalpy[g] = phases.vapourEnthalpy(TV, P, y);
        store(phases.kValues(noThermalEfficiency ? T : ofVapour ? TV : TL, P, xe, ye), all.kValues, g);

        const bool subcooled = g == 1 && tower.given(SubcoolingDuty, 1);
        const Real topTemperature = subcooled ? tower.reals(SubcooledTemperature)[1] : TL;
        if (wantsDetails) {
            // Subcooling changes the density and molar mass here, but the liquid enthalpy above
            // stays the one at TL.
            describeLiquid(all.liquidDetails, topTemperature, subcooled ? subcooledLiquid(tower) : x);
            describeVapour(all.vapourDetails, TV, y);
            // With a thermal efficiency, the equilibrium streams are taken at the temperature of
            // the phase on which it does not act, the opposite of the choice for the K-values.
            if (found.thermalEfficiencies)
                describeEquilibrium(noThermalEfficiency ? T : ofVapour ? TL : TV, xe, ye);
        }
        // This needs only the liquid temperature, so it doesn't depend on wantsDetails, which also
        // asks for the vapour's.
        if (g == 1 && phaseDetailsWanted() && given(TL)) describeTopWater(topTemperature);

        const bool decanted = subcooled && isTrue(CU_NTCM13[Ntcm13::DecantOnTop]);
        // The moles are those of the solution in both cases; the composition only affects the
        // conversion to mass and volume.
        setFlows(FlowKind::Liquid, StageLiquid, decanted ? subcooledLiquid(tower) : x);
        setFlows(FlowKind::Vapour, StageVapour, y);
    }

    void findWithFreeWater() const {
        const Fractions x1 = fractionsOn(tower, HydrocarbonFraction, g);
        store(x1, all.firstLiquid, g);
        const Phases freeWater = Phases::ofWater(tower);
        const Fugacities vapour = phases.vapourFugacities(TV, P, y),
                         liquid = phases.liquidFugacities(TL, P, x1, y),
                         water = freeWater.liquidFugacities(TL, P, pureWater, pureWater);

        const Real share = tower.reals(HydrocarbonShare)[g];
        all.vapourEnthalpy[g] = vapour.enthalpy;
        all.firstLiquidEnthalpy[g] = liquid.enthalpy;
        all.waterEnthalpy[g] = water.enthalpy;
        // This is the mole-weighted mean of the two liquids. With a share of 0.9 and enthalpies of
        // -100 and -300 it is -90 - 30 = -120. Without a noticeable amount of water the first
        // liquid's value is used alone.
        all.liquidEnthalpy[g] =
            1 - share > zeroTolerance() ? share * liquid.enthalpy + (1 - share) * water.enthalpy : liquid.enthalpy;

        // The K-value is the ratio of the fugacity coefficients, liquid over vapour: 0.9 / 0.6 =
        // 1.5. These arrays count from 0, but the water position counts from 1, hence w - 1 below.
        for (std::size_t c = 0; c < y.size(); ++c)
            all.kValues.from(g)[c] = liquid.coefficients[c] / vapour.coefficients[c];
        const Int w = tower.integer(WaterPosition);
        all.kVapourOverWater(g, w) = water.coefficients[0] / vapour.coefficients[w - 1];
        all.kWaterOverLiquid(g, w) = liquid.coefficients[w - 1] / water.coefficients[0];

        setFlows(FlowKind::FirstLiquid, StageHydrocarbonLiquid, x1);
        // The first liquid must be set before this loop, and the water before the sum in it. Only
        // the molar total comes from the solution; the mass and volume totals are sums of both
        // liquids.
        for (const FlowBasis& on : flowBases) {
            const auto flow = [&](FlowKind kind) -> Real& { return all.flow(on.basis, kind)[g]; };
            flow(FlowKind::FreeWater) = waterPerMole(on.basis) * tower.reals(StageFreeWater)[g];
            flow(FlowKind::Liquid) = on.basis == Basis::Mole
                                         ? tower.reals(StageLiquid)[g]
                                         : flow(FlowKind::FirstLiquid) + flow(FlowKind::FreeWater);
        }
        setFlows(FlowKind::Vapour, StageVapour, y);

        if (!wantsDetails) return;
        describeLiquid(all.firstLiquidDetails, TL, x1);
        all.waterMolarDensity[g] = molarDensity(freeWater.liquidVolume(TL, P, pureWater));
        describeVapour(all.vapourDetails, TV, y);
        // Volumes per mole add up, not densities: with densities of 8 and 50 and a share of 0.9,
        // the volume is 0.9 / 8 + 0.1 / 50 = 0.1145. Both densities must have been stored before
        // this.
        all.liquidDetails.molarDensity[g] =
            molarDensity(share / all.firstLiquidDetails.molarDensity[g] + (1 - share) / all.waterMolarDensity[g]);
        all.liquidDetails.molarMass[g] =
            (1 - share) * waterPerMole(Basis::Mass) + share * all.firstLiquidDetails.molarMass[g];
    }

  private:
    void setFlows(FlowKind kind, RealList stored, const Fractions& z) const {
        const Real moles = tower.reals(stored)[g];
        // A missing flow leaves all three bases as they were, so that no product with a missing
        // value is stored.
        if (!given(moles)) return;
        all.flow(Basis::Mole, kind)[g] = moles;
        all.flow(Basis::Mass, kind)[g] = phases.molarMass(z) * moles;
        all.flow(Basis::Volume, kind)[g] = phases.standardVolume(z) * moles;
    }

    void describeLiquid(PhaseDetails& details, Real T, const Fractions& z) const {
        details.molarDensity[g] = molarDensity(phases.liquidVolume(T, P, z));
        details.molarMass[g] = phases.molarMass(z);
    }
    void describeVapour(PhaseDetails& details, Real T, const Fractions& z) const {
        details.molarDensity[g] = molarDensity(phases.vapourVolume(T, P, z));
        details.molarMass[g] = phases.molarMass(z);
    }
    void describeEquilibrium(Real T, const Fractions& xe, const Fractions& ye) const {
        describeLiquid(all.equilibriumLiquidDetails, T, xe);
        describeVapour(all.equilibriumVapourDetails, T, ye);
        all.equilibriumLiquidEnthalpy[g] = phases.liquidEnthalpy(T, P, xe);
        all.equilibriumVapourEnthalpy[g] = phases.vapourEnthalpy(T, P, ye);
    }
    void describeTopWater(Real T) const {
        if (tower.count(WaterPosition) == 0 || tower.status(StatusWord::FreeWater) <= 0) return;
        const Phases water = Phases::ofWater(tower);
        found.profiles.topWaterEnthalpy = water.liquidFugacities(T, P, pureWater, pureWater).enthalpy;
        found.profiles.topWaterMolarDensity = molarDensity(water.liquidVolume(T, P, pureWater));
    }

    // The initializers below use members declared above them; phases, for example, needs tower and
    // g. The order of declaration therefore matters.
    Results& found;
    const Int g;
    const ColumnBlock& tower = found.tower;
    StageProfiles& all = found.profiles.stages;
    const Phases phases = Phases::ofStage(tower, g);
    const Fractions x = fractionsOn(tower, LiquidFraction, g), y = fractionsOn(tower, VapourFraction, g);
    const Real P = tower.reals(StagePressure)[g];
    const Real TL = tower.reals(StageLiquidTemperature)[g], TV = tower.reals(StageVapourTemperature)[g];
    // The stage's word is the position of the code in the block, not the code itself, hence the
    // two lookups.
    const Int thermalKind = tower.count(tower.ints(StageThermalType)[g]);
    const bool noThermalEfficiency = thermalKind == ThermalCode::None,
               ofVapour = thermalKind == ThermalCode::Vapour;
    const bool wantsDetails = phaseDetailsWanted() && given(TL) && given(TV);
};

}  // namespace

void findEfficiencies(Results& results) {
    const ColumnBlock& tower = results.tower;
    const Int stages = tower.totalStages, components = tower.columnComponents;
    // The calculation writes straight into the profile, which must already have room for stages *
    // components consecutive values.
    Real* const values = results.profiles.stages.efficiencies.from(1);
    std::vector<Int> flags(stages);
    Int vaporization = False, murphree = False;
    COMPEFF(tower,
            {{List(values, stages * components), components}, List(flags.data(), stages), vaporization, murphree});
    if (!isTrue(vaporization) && !isTrue(murphree)) return;

    // The calculation has ignored the efficiencies of packing if it updated the packing's pressures.
    Int ignored = False;
    CU_EFFPCK(3, 0, stages, components, tower.INT().data(), results.sections.list().data(), values,
              HDB_INITV[InitialReal::Real], ignored, KU_NTCOL6.words, tower.integer(PackingEfficiencyOption));
    // Murphree takes precedence if both flags are set. With neither, the exit above leaves the
    // kind as it was.
    results.profiles.efficiencyKind = isTrue(murphree) ? EfficiencyShown::Murphree : EfficiencyShown::Vaporization;
}

void findStageProperties(Results& results) {
    for (Int number = 1; number <= results.tower.totalStages; ++number) {
        const Stage stage(results, number);
        if (results.twoLiquids)
            stage.findWithFreeWater();
        else
            stage.findWithOneLiquid();
    }
}

}  // namespace tower
