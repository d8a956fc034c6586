// Calculates a section's numbers of variables, equations and Jacobian nonzeros from formulas. The index and the
// build count them one by one. The host compares the equations and nonzeros, a test also the variables.
#include "eo/config/steps.h"
#include "host/engine/opx_rows.h"

namespace tower {
namespace {

/// Returns 1 if the condition holds, else 0.
constexpr Int is(bool holds) {
    return holds ? 1 : 0;
}

/// Returns the counts for rows that define one variable each.
constexpr Counts defined(Int variables, Int nonzeros) {
    return {variables, variables, nonzeros};
}

class Counter {
  public:
    Counter(const ColumnSection& of, Counts& counts) : section(of), sum(counts) {}

    void feed(const FeedRecord& feed) const {
        if (feed.type == FeedRecord::PumparoundReturn)
            sum += defined(C + 5, 2 * (C + 5));  // everything is equal to the exchanger's outlet
        else
            sum += {C + 6, 1, 3};  // only its pressure drop has a row
        if (feed.type == FeedRecord::FurnaceOutlet) {
            const Int entering = section.feedsIntoFurnace().count() + is(bool(section.liquidIntoFurnace()));
            sum += {0, C + 2, 2 * C + 4 + mixing * entering};  // balances of flow, heat and components
            sum += {0, 2, 0};  // enthalpy and volume: flash() counts their nonzeros
        }
        if (feed.flashesOntoStage()) sum += defined(2, 0);  // temperature and volume at the stage's pressure
        if (feed.flashed()) flash(feed.waterPhase);
        sum += defined(HN, HN * (C + 2));
        if (feed.flashed()) sum += defined(2 * HN, HN * (massFlow(inVapour) + massFlow(inLiquid)));
    }

    void reflux() const {
        sum += {1, 0, 0};                                           // the subcooling
        sum += defined(2 + SV, (1 + SV) * massFlow(inLiquid) + 3);  // flows by mass and volume
        sum += defined(3, 2 + 3 + 2);                               // flow, temperature, pressure
        sum += defined(2, 2 * property(C));                         // enthalpy and volume
        sum += defined(C, 2 * C);                                   // composition
        sum += defined(3 + SV, 3 * (3 + SV));                       // reflux ratios
        sum += defined(HN, HN * (C + 2));
    }

    void vapourDraw(const DrawRecord& draw) const {
        drawn(inVapour);
        if (!draw.combined()) return sameAsSource();
        combined(inVapour, is(section.vapourPartnerOf(draw) != 0) + section.vapourFeedsOf(0).count());
    }

    void liquidDraw(const DrawRecord& draw) const {
        drawn(inLiquid);
        if (draw.stage == -1) {
            // The distillate is mixed from a liquid and free water: balances, temperature, pressure and volume.
            sum += {0, 1, 3 * mixing + 2 + 2 + 6};
        } else if (draw.stage == -N) {
            combined(inLiquid, is(section.liquidPartnerOf(draw) != 0) + section.liquidFeedsOf(N + 1).count());
        } else {
            sameAsSource();
        }
        if (draw.hasExchanger()) exchanger(draw);
    }

    void waterDraw() const {
        sum += defined(2 + SV, 2 + 3 + 2 * SV);  // flows by mass and volume
        sum += defined(5, 2 * 5);                // flow and state are equal to those of the stage's free water
        sum += defined(C, C);                    // composition
        sum += defined(HN, 3 * HN);
    }

    /// Adds pressures and their drops, duties, efficiencies, and the flows of the distillate.
    void scalars() const {
        const Int points = section.pressureStages().count();
        const Int duties = section.heaters().count() + section.coolers().count();
        const Int efficiencies =
            section.stageEfficiencies() + section.componentEfficiencies() + section.thermalEfficiencies();
        sum += {duties + efficiencies, 0, 0};
        sum += {points, 0, 0};  // no rows: the drops, and the first pressure, which is in stage 1's pressure row
        sum += defined(points - 1, 2 * (points - 1));
        const Int flows = 3 + SV;  // by mass, by volume, by moles and by standard volume
        const Int vapours = section.vapourDrawsFrom(1).count(), liquids = section.liquidDrawsFrom(1).count();
        sum += defined(flows, flows * (vapours + liquids + 1));  // the distillate
        sum += defined(flows, flows * (vapours + 2));            // its share of vapour
    }

    void furnace() const {
        const Int type = section.furnace().type;
        if (type == Furnace::None) return;
        const Int flows = 2 + SV;  // by mass, by moles and by standard volume
        sum += {1, 0, 0};          // the duty
        sum +=
            defined(2 * flows, flows * (4 + is(bool(section.liquidAboveFurnace()))));  // overflash and its share
        if (type == Furnace::Heater) {
            const Int streams = 1 + section.feedsEnteredForFurnace().count();
            sum += defined(1 + SV, (1 + SV) * massFlow(C));
            sum += defined(1 + C, (1 + 2 * C) * streams);  // balances of flow and components
        } else if (type == Furnace::OwnStage || type == Furnace::OwnStageWithBypass) {
            sum += defined(flows, C + 4 + SV * (C + 2) + flows * is(bool(section.liquidIntoFurnace())));
        }
    }

    void EQXTRYSZ(Int j) const {
        const Stage s{section, j};
        sum += defined(C, equilibrium(j));
        sum += defined(2 * C, fugacities);
        sum += defined(2 * (1 + SV), (1 + SV) * (massFlow(inVapour) + massFlow(inLiquid)));
        sum += defined(4, 2 * (property(inVapour) + property(inLiquid)));  // enthalpies and volumes
        sum += defined(1, j == 1 ? 2 : 3);                                 // the stage's pressure
        sum += defined(1, 2);  // the fractions of vapour and liquid have the same sum
        if (section.freeWaterStage(j))
            freeWaterStage(s, j);
        else
            twoPhaseStage(s, section.thermalEfficiency(j));
        if (section.mixesEnteringVapour(j)) sum += defined(inBoth, inBoth * (1 + 2 * s.vapourFeeds + 2 * s.below));
    }

    void ratedSection(const RatedSectionRecord& rated) const {
        sum += {1, 0, 0};  // its aeration factor
        for (Int j = rated.first; j <= rated.last; ++j) {
            const Stage s{section, j};
            sum += defined(2, 2 * massFlow(C));
            sum += defined(4, 4 * property(C));  // densities, the liquid's viscosity and surface tension
            sum += defined(3, 3 * 9);            // the results of the rating
            if (rated.detailed()) {
                sum += defined(2, 2 * (C + 4));  // flows by volume
                sum += defined(2, 2 * (C + 1));  // molar masses
                sum += defined(1, property(C));  // the vapour's viscosity
                sum += defined(2, 5 + 4);        // flow parameter and reduced vapour volume
                add(3 * 7);                      // the results depend on all these
            }
            if (s.liquidDraws > 0) sum += defined(1, 2 + s.liquidDraws);
            if (s.vapourFeeds > 0 || j == N) {
                // The entering vapour: balances, pressure, enthalpy and volume.
                sum += defined(C + 2, mixing * (1 + s.below + s.vapourFeeds));
                sum += defined(3, 2 + 2 * property(C));
            }
            if (rated.updatesPressure != 0 && j != N) sum += {0, 1, 2};
        }
    }

  private:
    /// The numbers of streams and duties on a stage.
    struct Stage {
        const ColumnSection& section;
        Int j;
        Int below = is(section.vapourFromBelow(j) != 0);
        Int above = is(bool(section.liquidFromAbove(j)));
        Int vapourFeeds = section.vapourFeedCounts()[j], liquidFeeds = section.liquidFeedCounts()[j];
        Int vapourDraws = section.vapourDrawsFrom(j).count(), liquidDraws = section.liquidDrawsFrom(j).count();
        Int duties = is(section.heaterOn(j) != 0) + is(section.coolerOn(j) != 0) + is(section.furnaceHeats(j));
        Int feeds = vapourFeeds + liquidFeeds, entering = below + above + feeds;
    };

    void add(Int nonzeros) const { sum.nonzeros += nonzeros; }

    /// The nonzeros of a row for a mass or standard-volume flow: the flow, the molar flow and the fractions.
    static Int massFlow(Int components) { return 2 + components; }
    /// The nonzeros of a property's row: the property, temperature, pressure and the fractions.
    static Int property(Int components) { return 3 + components; }

    /// Adds the variables and rows that every draw of vapour or liquid has. Only a combined draw also has a row
    /// for its molar flow.
    void drawn(Int components) const {
        sum += {1, 0, 0};
        sum += defined(2 + SV, (1 + SV) * massFlow(components) + 3);  // flows by mass and volume
        sum += defined(4 + C, 0);  // state and composition, see sameAsSource and combined
        sum += defined(HN, HN * (C + 2));
    }
    /// A draw has the temperature, pressure, enthalpy, volume and composition of its source.
    void sameAsSource() const { add(2 * (4 + C)); }
    /// A draw is the sum of `parts` other streams: balances, temperature, pressure and volume.
    void combined(Int components, Int parts) const {
        sum += {0, 1, mixing * (1 + parts) + 2 * property(components) + 2};
    }

    void exchanger(const DrawRecord& draw) const {
        sum += {1, 0, 0};                  // the duty
        sum += defined(4, 2 + 4 + 2 + 3);  // flow, heat balance, pressure, temperature change
        sum += defined(C, 2 * C);          // composition
        sum += defined(2, 0);              // enthalpy and volume
        if (draw.outletFlashed())
            flash(0);
        else
            add(2 * property(inLiquid));
    }

    void flash(Int waterPhase) const {
        const auto options = section.options();
        OPX_FLASHNMZ(options[ModelOption::RowOption], section.thermo().data(), section.phaseCode(), waterPhase,
                     options[ModelOption::FlashEfficiency], options[ModelOption::WaterFugacity], C,
                     section.componentList().data(), 1, 1, sum.variables, sum.equations, sum.nonzeros);
    }

    Int fugacityNonzeros(Int phase) const {
        Int total = 0;
        for (Int i = 1; i <= C; ++i) {
            Int nonzeros = 0;
            OPX_FUGTYPE(section.options()[ModelOption::RowOption], C, i, section.thermo().data(), phase, nonzeros);
            total += nonzeros;
        }
        return total;
    }

    /// Returns the number of columns that an efficiency adds to a component's equilibrium row.
    Int efficiencyColumns(Int j, Int component) const {
        const EfficiencyRecord& efficiency = section.efficiency(j, component);
        if (efficiency.kind == EfficiencyCode::None) return 0;
        return 1 + is(efficiency.kind == EfficiencyCode::Murphree) + is(efficiency.interpolated());
    }
    /// A component that only one phase contains has one nonzero: its fraction in the other phase.
    Int equilibrium(Int j) const {
        Int nonzeros = C - inBoth;
        for (Int i = a; i <= b; ++i) nonzeros += 4 + efficiencyColumns(j, i);
        return nonzeros;
    }

    void freeWaterStage(const Stage& s, Int j) const {
        // All phases together
        sum += defined(1, 1 + s.entering);                                                   // flow balance
        sum += defined(1, 2 + 2 * s.entering + s.duties);                                    // heat balance
        sum += defined(C, 2 * (C + inVapour * s.below + inLiquid * s.above + C * s.feeds));  // component balances
        sum += defined(2, 2 * 7);                                                            // enthalpy and volume
        // Vapour and liquid
        sum += defined(2, 2 + s.vapourDraws + 2 + s.liquidDraws);  // flows with the draws
        sum += defined(2, 4 + 4);                                  // flows without them
        sum += defined(4, 4 * 2);                                  // temperatures and pressures
        sum += defined(C, 3 * C + inVapour + 2 * inLiquid);        // composition
        sum += defined(2, 2 + inVapour + 3 + inLiquid);            // sums of the fractions
        // Free water
        sum += defined(6, 3 + 2 + 2 + 3 + 3 + 1);  // flow, temperature, pressure, enthalpy, volume, composition
        sum += defined(1, 4 + is(section.options()[ModelOption::WaterFugacity] == 1) +
                              efficiencyColumns(j, section.water()));  // its fraction
        sum += defined(2, 4 + 3);                                      // vapour pressure, largest vapour fraction
    }

    /// With a thermal efficiency, a share of one entering phase bypasses the equilibrium. Most rows then contain
    /// the efficiency, and the phase has more rows.
    void twoPhaseStage(const Stage& s, const EfficiencyRecord& thermal) const {
        const bool bypassed = thermal.kind != ThermalCode::None, vapour = thermal.kind == ThermalCode::Vapour;
        const Int efficiency = bypassed ? 1 + is(thermal.interpolated()) : 0;
        const Int vapours = vapour ? 1 : 1 + s.vapourDraws, liquids = bypassed && !vapour ? 1 : 1 + s.liquidDraws;
        sum += defined(1, 1 + vapours + s.entering + efficiency);        // vapour fraction
        sum += defined(1, vapours + liquids + s.entering + efficiency);  // flow balance
        sum += defined(1, 3 + 2 * s.entering + efficiency + s.duties);   // heat balance
        sum += defined(C, C + inVapour + inLiquid + s.below * (C + inVapour) + s.above * (C + inLiquid) +
                              2 * C * s.feeds + C * efficiency);  // component balances
        sum += defined(2, 1 + inVapour + 1 + inLiquid);           // sums of the fractions
        sum += defined(1, 2);                                     // the liquid's pressure
        if (!bypassed) {
            sum += defined(1, 2);  // the liquid's temperature
            return;
        }
        // The heat balance of the whole stage, and the temperature difference between its phases
        sum += defined(1, 4 + s.vapourDraws + s.liquidDraws + 2 * s.entering + s.duties);
        sum += defined(1, 3);
        // The phase that partly bypasses the equilibrium: flow, enthalpy and composition
        const Int passing = vapour ? s.below + s.vapourFeeds : s.above + s.liquidFeeds;
        const Int components = vapour ? inVapour : inLiquid;
        sum += defined(1, 2 + (vapour ? s.vapourDraws : s.liquidDraws) + passing + efficiency);
        sum += defined(1, property(components));
        sum += defined(C, C + components * (2 + 2 * passing + efficiency));
    }

    const ColumnSection& section;
    Counts& sum;
    const Int C = section.components(), N = section.stages();
    /// Components a to b are in both phases.
    const Int a = section.firstInLiquid(), b = section.lastInVapour(), inBoth = b - a + 1;
    const Int inVapour = b, inLiquid = C - a + 1;
    const Int SV = is(section.standardVolumes()), HN = is(section.normalisedEnthalpies());
    /// The nonzeros that each further stream adds to the balances of flow, heat and components.
    const Int mixing = 2 * C + 3;
    const Int fugacities =
        fugacityNonzeros(section.phaseCode() == PhaseCode::VapourOfFreeWater ? PhaseCode::VapourOfFreeWater
                                                                             : PhaseCode::Vapour) +
        fugacityNonzeros(PhaseCode::Liquid);
};

}  // namespace

void EQXSECSZ(const Model& model, const ColumnSection& section) {
    const Counter count(section, section.size().own);
    for (const FeedRecord& feed : section.feeds()) count.feed(feed);
    if (section.hasCondenser()) count.reflux();
    for (const DrawRecord& draw : section.vapourDraws()) count.vapourDraw(draw);
    for (const DrawRecord& draw : section.liquidDraws()) count.liquidDraw(draw);
    for (Int draw = 1; draw <= section.waterDraws().count(); ++draw) count.waterDraw();
    count.scalars();
    count.furnace();
    for (Int stage = 1; stage <= section.stages(); ++stage) count.EQXTRYSZ(stage);
    for (const RatedSectionRecord& rated : section.ratedSections()) count.ratedSection(rated);
    if (section.diagnosticLevel() >= 5) listSizes("Column Sizes", section.size().own, model.errorUnit);
}

}  // namespace tower
