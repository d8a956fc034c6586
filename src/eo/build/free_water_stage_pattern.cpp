// The pattern of a stage with free water. Its balances are written for all three phases together; the vapour
// fraction and the water fraction then split that total.
#include "eo/build/stage_pattern.h"

namespace tower {
namespace {

// An object serves one stage for a single call of declare(). p.row() opens a row, and a later
// p.cols() without a row adds to the row opened last, so the order of statements decides which
// equation gets a variable.
class FreeWaterStagePattern : StagePattern {
  public:
    FreeWaterStagePattern(SectionPattern& pattern, Int stage) : StagePattern(pattern, stage) {}

    void declare() {
        totals();
        vapourSide();
        liquidSide();
        p.row(IRVLE, s).cols(liquid.SUM, vapour.SUM);
        waterSide();
        enteringVapourRows();
    }

  private:
    // These initialisers read ix and s from StagePattern, which is constructed before the members.
    const StreamNumbers total = ix.variables(Streams::StageTotal, s), water = ix.variables(Streams::Water, s);
    const Int vapourFraction = ix(IXTRAY_VF, s), waterFraction = ix(IXWAT_WF, s), mostVapour = ix(IXWAT_MVF, s);

    /// Returns the parts of feeds that enter this stage, for each feed the vapour before the liquid.
    StreamList feedParts() const {
        // A feed whose vapour and liquid both enter at s gives two parts. A feed with its phases
        // on two different stages gives one part to each of them.
        StreamList parts;
        for (Int f = 1; f <= section.feeds().count(); ++f) {
            if (section.feeds()[f].vapourStage == s) parts.push_back(feedPart(Streams::FeedVapour, f));
            if (section.feeds()[f].liquidStage == s) parts.push_back(feedPart(Streams::FeedLiquid, f));
        }
        return parts;
    }

    void totals() {
        const StreamNumbers rows = ix.rows(Streams::StageTotal, s);
        const StreamList feeds = feedParts(), entering = below + above + feeds;
        p.row(rows.M).cols(total.M).flows(entering);
        // Ties the total enthalpy to the phase enthalpies and the fractions that split the stage.
        // Temperature has no column here; it acts through the phase enthalpies, which stateRows()
        // makes depend on total.T.
        p.row(rows.T).cols(total.H, vapourFraction, vapour.H, liquid.H, water.H, waterFraction, mostVapour);
        pressureRow(rows.P, total.P);
        p.row(rows.H).cols(total.M, total.H).heats(entering);
        duties();
        p.row(rows.MV).cols(total.MV, vapourFraction, vapour.MV, liquid.MV, water.MV, waterFraction, mostVapour);
        for (Int c = 1; c <= p.all.last; ++c) {
            // Component c sits at Z + c - 1, so c = 3 is at Z + 2. Flows from below and above
            // count only if their phase's range holds c, but feeds are added for every c.
            p.row(rows.Z + c - 1);
            if (p.vapour.holds(c))
                for (const StreamNumbers& rising : below) p.cols(rising.Z + c - 1, rising.M);
            if (p.liquid.holds(c)) p.amounts(above, c);
            p.amounts(feeds, c).cols(total.M, total.Z + c - 1);
        }
        p.row(IRTOTL_V, s).col(IXTOTL_V, s).cols(vapour.M).flows(vapourDraws);
        p.row(IRTOTL_L, s).col(IXTOTL_L, s).cols(liquid.M).flows(liquidDraws);
    }

    /// Declares the state of a phase: the stage's temperature and pressure, and the phase's enthalpy and volume
    /// there.
    void stateRows(const StreamNumbers& rows, const StreamNumbers& phase, ComponentRange components) {
        p.row(rows.T).cols(phase.T, total.T);
        p.row(rows.P).cols(phase.P, total.P);
        // Depends on total.T and total.P directly, not on the phase's own copies of them.
        p.row(rows.H).cols(phase.H, total.T, total.P).range(phase.Z, components, Pattern::freeWaterPhase);
        p.row(rows.MV).cols(phase.MV, total.T, total.P).range(phase.Z, components, Pattern::freeWaterPhase);
    }

    void vapourSide() {
        p.flowRows(vapourRows, vapour, p.vapour);
        p.row(vapourRows.M).col(IXTOTL_V, s);
        p.add(vapourRows.M, {vapourFraction, mostVapour, total.M}, Pattern::freeWaterPhase);
        stateRows(vapourRows, vapour, p.vapour);
        equilibriumRows(vapourRows.Z, vapour.Z, liquid.Z);
        p.row(vapourRows.SUM).cols(vapour.SUM, vapourFraction).range(vapour.Z, p.vapour);
        vapourFugacityRows(total.T, total.P, vapour.Z);
    }

    void liquidSide() {
        p.flowRows(liquidRows, liquid, p.liquid);
        // The columns added here link the total liquid to what the stage total leaves after vapour
        // and water. liquid.M isn't among them: row IRTOTL_L relates it to the total liquid and
        // the liquid draws.
        p.row(liquidRows.M).cols(total.M).col(IXTOTL_V, s).col(IXTOTL_L, s).cols(water.M);
        stateRows(liquidRows, liquid, p.liquid);
        for (Int c = 1; c <= p.all.last; ++c) {
            p.row(liquidRows.Z + c - 1).cols(total.Z + c - 1);
            if (p.vapour.holds(c)) p.cols(vapour.Z + c - 1);
            if (p.liquid.holds(c)) p.cols(liquid.Z + c - 1);
            p.cols(vapourFraction);
            // For a component outside the liquid's range, the row gets neither a liquid fraction
            // nor the water fraction.
            if (p.liquid.holds(c)) p.cols(waterFraction);
            p.cols(mostVapour);
        }
        p.row(liquidRows.SUM).cols(liquid.SUM, vapourFraction, mostVapour).range(liquid.Z, p.liquid);
        liquidFugacityRows(total.T, total.P, liquid.Z);
    }

    void waterSide() {
        const StreamNumbers rows = ix.rows(Streams::Water, s);
        // Offset of water in a block of components: if water is component 4, k is 3 and its vapour
        // fraction is vapour.Z + 3.
        const Int k = section.water() - 1;
        p.row(rows.M).cols(water.M, total.M, waterFraction);
        // The range from 1 to 0 is empty, so the water's enthalpy and volume depend on temperature
        // and pressure but on no composition.
        stateRows(rows, water, {1, 0});  // pure water
        p.row(rows.Z).cols(water.Z);
        p.row(IRWAT_WF, s).cols(vapour.Z + k, total.P).col(IXWAT_VP, s).cols(waterFraction);
        // Still adds to row IRWAT_WF, so it must come before the next p.row().
        if (section.options()[ModelOption::WaterFugacity] == 1) p.cols(vapour.FC + k);
        componentEfficiency(section.water());
        p.row(IRWAT_VP, s).col(IXWAT_VP, s).cols(liquid.FC + k, total.T, total.P);
        p.row(IRWAT_MVF, s).cols(mostVapour, vapour.Z + k, total.Z + k);
    }
};

}  // namespace

void EQXSTRW(SectionPattern& p, Int stage) {
    FreeWaterStagePattern(p, stage).declare();
}

}  // namespace tower
