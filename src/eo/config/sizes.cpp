// Calculates a section's numbers of variables, equations and Jacobian nonzeros from formulas. The index and the
// build count them one by one, and the host compares both.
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
            sum += defined(C + 5, 2 * C + 10);
        else
            sum += {C + 6, 1, 3};  // only its pressure drop has a row
        if (feed.type == FeedRecord::FurnaceOutlet) {
            const Int entering = section.feedsIntoFurnace().count() + is(bool(section.liquidIntoFurnace()));
            sum += {0, C + 4, 2 * C + 4 + mixing * entering};
        }
        if (feed.flashesOntoStage()) sum += defined(2, 0);
        if (feed.flashed()) flash(feed.waterPhase);
        sum += defined(HN, HN * (C + 2));
        if (feed.flashed()) sum += defined(2 * HN, HN * (b + c + 5));
    }

    void reflux() const {
        sum += {C + 11 + 2 * SV + HN, C + 10 + 2 * SV + HN, 4 * C + c + 28 + SV * (c + 6) + HN * (C + 2)};
    }

    void vapourDraw(const DrawRecord& draw) const {
        drawn(b + 5 + SV * (b + 2));
        if (!draw.combined()) return add(2 * C + 8);
        const Int parts = is(section.vapourPartnerOf(draw) != 0) + section.vapourFeedsOf(0).count();
        sum += {0, 1, 2 * b + 2 * C + 11 + mixing * parts};
    }

    void liquidDraw(const DrawRecord& draw) const {
        drawn(c + 6 + SV * (c + 3));
        if (draw.stage == -1) {
            sum += {0, 1, 6 * C + 19};
        } else if (draw.stage == -N) {
            const Int parts = is(section.liquidPartnerOf(draw) != 0) + section.liquidFeedsOf(N + 1).count();
            sum += {0, 1, 2 * c + 2 * C + 13 + mixing * parts};
        } else {
            add(2 * C + 8);
        }
        if (!draw.hasExchanger()) return;
        sum += {C + 7, C + 6, 2 * C + 11};
        if (draw.outletFlashed())
            flash(0);
        else
            add(2 * c + 8);
    }

    void waterDraw() const { sum += defined(C + 7 + SV + HN, C + 15 + 2 * SV + 3 * HN); }

    /// Adds pressures and their drops, duties, efficiencies, and the flows of the distillate.
    void scalars() const {
        const Int points = section.pressureStages().count();
        const Int duties = section.heaters().count() + section.coolers().count();
        const Int efficiencies =
            section.stageEfficiencies() + section.componentEfficiencies() + section.thermalEfficiencies();
        const Int vapours = section.vapourDrawsFrom(1).count(), liquids = section.liquidDrawsFrom(1).count();
        sum += {2 * points + duties + efficiencies + 5 + 2 * SV, points + 5 + 2 * SV,
                2 * points + 6 * vapours + 3 * liquids + 7 + SV * (2 * vapours + liquids + 3)};
    }

    void furnace() const {
        const Int type = section.furnace().type;
        if (type == Furnace::None) return;
        const Int flows = 2 + SV;  // by mass, by moles and by standard volume
        sum += {1, 0, 0};          // the duty
        sum +=
            defined(2 * flows, flows * (4 + is(bool(section.liquidAboveFurnace()))));  // overflash and its share
        if (type == Furnace::Heater) {
            const Int feeds = section.feedsEnteredForFurnace().count();
            sum += defined(C + flows, (2 * feeds + 3) * C + feeds + 3 + SV * (C + 2));
        } else if (type == Furnace::OwnStage || type == Furnace::OwnStageWithBypass) {
            sum += defined(flows, C + 4 + SV * (C + 2) + flows * is(bool(section.liquidIntoFurnace())));
        }
    }

    void EQXTRYSZ(Int j) const {
        const Stage s{section, j};
        add(equilibrium(j) + fugacities + mixing * (s.vapourFeeds + s.liquidFeeds) + SV * (C + d + 5) + s.duties -
            is(j == 1));
        if (section.freeWaterStage(j))
            freeWaterStage(s, j);
        else
            twoPhaseStage(s, section.thermalEfficiency(j));
        if (section.mixesEnteringVapour(j)) sum += defined(d + 1, (d + 1) * (1 + 2 * s.vapourFeeds + 2 * s.below));
    }

    void ratedSection(const RatedSectionRecord& rated) const {
        sum += {1, 0, 0};  // its aeration factor
        for (Int j = rated.first; j <= rated.last; ++j) {
            const Stage s{section, j};
            sum += defined(9, 6 * C + 43);
            if (rated.detailed()) sum += defined(7, 5 * C + 43);
            if (s.liquidDraws > 0) sum += defined(1, 2 + s.liquidDraws);
            if (s.vapourFeeds > 0 || j == N)
                sum += defined(C + 5, mixing * (1 + s.below + s.vapourFeeds) + 2 * C + 8);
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
    };

    void add(Int nonzeros) const { sum.nonzeros += nonzeros; }

    /// Adds the variables and rows that every draw of vapour or liquid has. Its molar flow has no row.
    void drawn(Int flowNonzeros) const { sum += {C + 7 + SV + HN, C + 6 + SV + HN, flowNonzeros + HN * (C + 2)}; }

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
    Int equilibrium(Int j) const {
        Int nonzeros = 0;
        for (Int i = a; i <= b; ++i) nonzeros += 4 + efficiencyColumns(j, i);
        return nonzeros;
    }

    void freeWaterStage(const Stage& s, Int j) const {
        const Int waterEquilibrium = 7 + efficiencyColumns(j, section.water());
        sum +=
            defined(5 * C + 31 + 2 * SV,
                    12 * C + 4 * b - 5 * a + 86 + s.below * (2 * b + 3) + s.above * (2 * c + 5) + s.vapourDraws +
                        s.liquidDraws + is(section.options()[ModelOption::WaterFugacity] == 1) + waterEquilibrium);
    }

    void twoPhaseStage(const Stage& s, const EfficiencyRecord& thermal) const {
        sum +=
            defined(4 * C + 15 + 2 * SV, 7 * C + 4 * d + 33 + s.below * (b + C + 1) + s.above * (2 * C - a + 4));
        if (thermal.kind == ThermalCode::None)
            return add(s.vapourFeeds + s.liquidFeeds + 2 * s.vapourDraws + s.liquidDraws + 3 * s.below + s.above +
                       5);

        const Int between = is(thermal.interpolated());
        sum += defined(C + 3, (C + 1) * (1 + between) + 2 * s.liquidDraws + s.duties);
        if (thermal.kind == ThermalCode::Vapour)
            add(18 + 4 * b + C + between * (b + 3) + s.below * (2 * b + 6) + 3 * s.above +
                s.vapourFeeds * (2 * b + 4) + 3 * s.liquidFeeds + 2 * s.vapourDraws);
        else
            add(22 + 5 * c + a + between * (c + 4) + 5 * s.below + s.above * (2 * c + 6) + 3 * s.vapourFeeds +
                s.liquidFeeds * (2 * c + 6) + 3 * s.vapourDraws);
    }

    const ColumnSection& section;
    Counts& sum;
    const Int C = section.components(), N = section.stages();
    /// The vapour contains b components, the liquid c + 1; d + 1 components are in both.
    const Int a = section.firstInLiquid(), b = section.lastInVapour(), c = C - a, d = b - a;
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
