// The copy-back of one column section: from its variables to feeds, draws, duties, connections and stages.
#include "block/boundary_streams.h"
#include "block/connections.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "eo/transfer/copy_back.h"
#include "eo/transfer/limits.h"
#include "eo/transfer/listings.h"
#include "host/cu.h"

namespace tower::transfer {
namespace {

// Shifts an array of the whole tower so that element 1 is the section's first stage. With a stage
// offset of 20, element 1 of the result is element 21 of the tower's array.
template <class List>
auto stagesOf(const Model& model, const ColumnSection& section, List all) {
    return all.from(model.stageOffset(section.number()) + 1);
}

// Writes one section's variables into the arrays that the solution's views point to. Each method
// copies one group of results, but they are not independent: stages() needs the sums from draws(),
// and subcooling() corrects a duty that duties() has stored. The object holds only a reference to
// the solution, which must outlive it.
class SectionCopy {
  public:
    explicit SectionCopy(const SectionSolution& solution)
        : s(solution), tower(s.model.tower), section(s.section), x(s.model, section) {}

    void feedHeat() const;
    void bypass() const;
    void draws() const;
    void duties() const;
    void subcooling() const;
    void furnaceStage() const;
    void connections() const;
    void stages() const;
    void aeration() const;
    std::vector<Int> heatRemoved() const;

    // Members are initialised in the order of their declaration. The references below and x are
    // built from s, so s must stay first.
    const SectionSolution& s;
    const ColumnBlock& tower;
    const ColumnSection& section;
    const Variables x;

  private:
    StreamNumbers stream(const StreamKind& kind, Int item) const { return x.index.variables(kind, item); }
    Real heat(const StreamKind& kind, Int item) const { return x[stream(kind, item).M] * x[stream(kind, item).H]; }
    void copyFractions(VariableArray array, Int item, List<Real> to) const {
        copy(x.run(array, item), to, section.components());
    }
    void collect(const BoundaryStreams::Stream& to, const StreamKind& part, Matching<FeedRecord> feeds) const;
    void connection(Int n, const StreamKind& kind, Int item) const;
    void exchanger(Int n, Int draw) const;
};

/// Sums the heat of feeds from outside; streams from other sections count as connections.
void SectionCopy::feedHeat() const {
    // A feed with a draw stage comes from a draw of the tower, so it is left out here even if its
    // type is External.
    const auto external = [&](Int i) {
        const FeedRecord& feed = section.feeds()[i];
        return feed.type == FeedRecord::External && feed.drawStage == 0;
    };
    // The vapour and the liquid of one feed may enter different stages, so each part is counted
    // where it enters. A stage without such feeds gets 0, which replaces the value of an earlier
    // run. Parts that enter no stage are left to bypass().
    for (Int stage = 1; stage <= section.stages(); ++stage) {
        Real sum = 0;
        for (const Int i : section.vapourFeedsOf(stage)) sum += external(i) ? heat(Streams::FeedVapour, i) : 0;
        for (const Int i : section.liquidFeedsOf(stage)) sum += external(i) ? heat(Streams::FeedLiquid, i) : 0;
        s.feedHeat[stage] = sum;
    }
}

// Adds up component flows first and divides by the total flow at the end, so the fractions are
// weighted by flow. Parts of 2 and 6 with fractions 0.5 and 0.1 give (1 + 0.6) / 8 = 0.2. The
// enthalpy remains a total for the stream and is not divided.
void SectionCopy::collect(const BoundaryStreams::Stream& to, const StreamKind& part,
                          Matching<FeedRecord> feeds) const {
    to.components.fill(section.components(), 0);
    to.flow = to.enthalpy = 0;
    for (const Int i : feeds) {
        const StreamNumbers from = stream(part, i);
        for (Int c = 1; c <= section.components(); ++c) to.components[c] += x[from.M] * x.run(from.Z)[c];
        to.flow += x[from.M];
        to.enthalpy += heat(part, i);
    }
    // Without a noticeable flow there is no division; with no feeds at all, the components stay at
    // 0.
    if (to.flow > zeroTolerance())
        for (Int c = 1; c <= section.components(); ++c) to.components[c] /= to.flow;
}

/// Collects the feed parts that bypass the column and leave with the top or bottom product.
void SectionCopy::bypass() const {
    // Sections count from 0 for the main column, but the boundary streams count from 1.
    const BoundaryStreams ends(tower);
    collect(ends.vapourFromTop(section.number() + 1), Streams::FeedVapour, section.vapourFeedsOf(0));
    collect(ends.liquidFromBottom(section.number() + 1), Streams::FeedLiquid,
            section.liquidFeedsOf(section.stages() + 1));
}

/// Copies the draws. For the column solver, the top vapour and the bottoms aren't draws, but the overflash to the
/// furnace is.
void SectionCopy::draws() const {
    for (Int stage = 1; stage <= section.stages(); ++stage) {
        // The draws are added up below, so both sums must start at 0 on every stage, also on those
        // without draws.
        s.vapour.drawn[stage] = s.liquid.drawn[stage] = 0;
        for (const Int i : section.vapourDrawsFrom(stage))
            if (stage > 1) s.vapour.drawn[stage] += x(IXVD_M, i);
        // On the last stage only the product draws are the bottoms. Liquid drawn there for another
        // purpose still counts as drawn.
        for (const Int i : section.liquidDrawsFrom(stage))
            if (stage < section.stages() || section.liquidDraws()[i].type != DrawRecord::Product)
                s.liquid.drawn[stage] += x(IXLD_M, i);
    }
    // This comes after the loop, which would otherwise reset the sum to 0. All liquid that runs on
    // from this stage goes to the furnace, so stages() finds a share of 0 going on.
    if (const LiquidSource overflash = section.liquidIntoFurnace())
        s.liquid.drawn[overflash.stage] += x(IXLIQ_M, overflash.stage);
    // The decant is a single word for the whole tower. A section without water draws must leave it
    // alone, or it would erase the value of a section copied before.
    if (section.waterDraws().count() == 0) return;
    const Int decant = section.waterDrawsFrom(1).first();
    tower.real(DecantToProduct) = decant != 0 ? x(IXWD_M, decant) : 0;
}

void SectionCopy::duties() const {
    for (Int stage = 1; stage <= section.stages(); ++stage) {
        const Int heater = section.heaterOn(stage), cooler = section.coolerOn(stage);
        const bool furnace = section.furnaceHeats(stage);
        // Heating counts as positive and cooling as negative: a heater of 5 and a cooler of 2 on
        // one stage give 3. A stage with none of the three keeps the duty word that it has.
        if (heater != 0 || cooler != 0 || furnace)
            s.duty[stage] = (heater != 0 ? x(IXHEAT, heater) : 0) + (furnace ? x(IXFRN_Q) : 0) -
                            (cooler != 0 ? x(IXCOOL, cooler) : 0);
    }
}

/// Removes the subcooling from the condenser's duty: the model includes it there, the results count it separately.
void SectionCopy::subcooling() const {
    if (!section.hasCondenser() || tower.integer(CondenserType) != Condenser::Subcooled) return;
    // The enthalpy drop from the stage's liquid to the reflux is multiplied by the liquid that is
    // cooled: the liquid part of the distillate plus the reflux. For a drop of 10, a distillate of
    // 10 with a vapour share of 0.2 and a reflux of 20, this adds 10 * (8 + 20) = 280, so a duty
    // of -1000 becomes -720.
    s.duty[1] += (x(IXLIQ_H) - x(IXRFL_H)) * ((1 - x(IXDVD_M)) * x(IXD_M) + x(IXRFL_M));
    Real& temperature = tower.rworkAt(CU_NTCM19[Ntcm19::SubcooledTemperature])[1];
    // Only the word that the input uses gets the solved value: the temperature if it was given,
    // else the degrees of subcooling.
    if (given(temperature))
        temperature = x(IXRFL_T);
    else
        tower.rworkAt(CU_NTCM19[Ntcm19::DegreesSubcooled])[1] = x(IXRFL_SC);
    copyFractions(IXRFL_X, 1, tower.reals(TopLiquidFraction));
}

/// Copies a furnace's separate outlet, which is the last stage of the tower for the column solver.
void SectionCopy::furnaceStage() const {
    // This number counts through the whole tower, while the solution's arrays start at the
    // section's first stage. The two agree only for a section with a stage offset of 0.
    const Int outlet = section.furnace().feed, stage = tower.totalStages;
    if (outlet == 0) return;
    const Profiles& p = s.profiles;
    s.temperature[stage] = p.liquidTemperature[stage] = p.vapourTemperature[stage] = x(IXFD_T, outlet);
    p.pressure[stage] = x(IXFD_P, outlet);
    s.liquid.set(stage, x(IXFDL_M, outlet));
    s.vapour.set(stage, x(IXFDV_M, outlet));
    s.duty[stage] = x(IXFRN_Q);
    copyFractions(IXFDL_X, outlet, p.x[stage]);
    copyFractions(IXFDV_Y, outlet, p.y[stage]);
    // All feeds mixed in the furnace count here, whatever their origin, with the heat of the whole
    // feed and not of its separate phases.
    s.feedHeat[stage] = 0;
    for (const Int i : section.feedsIntoFurnace()) s.feedHeat[stage] += heat(Streams::Feed, i);

    // A furnace has no thermal efficiency, so its phases are in equilibrium.
    const Int shown = tower.ints(StageThermalType)[stage];
    if (shown != ThermalCode::Vapour && shown != ThermalCode::Liquid) return;
    p.equilibrium[stage] = x(shown == ThermalCode::Vapour ? IXFDV_M : IXFDL_M, outlet);
    // The fractions are taken from the profiles, so both phases must have been copied above.
    copy((shown == ThermalCode::Vapour ? p.y : p.x)[stage], p.equilibriumFractions[stage], section.components());
}

// Number 0 means that there is no such connection, and nothing is written.
void SectionCopy::connection(Int n, const StreamKind& kind, Int item) const {
    if (n == 0) return;
    tower.reals(ConnectionFlow)[n] = x[stream(kind, item).M];
    tower.reals(ConnectionReturnTemperature)[n] = x[stream(kind, item).T];
}

/// Copies an exchanger. A word with a given temperature or temperature change gets the solved value, because the
/// results steps calculate the return from it.
void SectionCopy::exchanger(Int n, Int draw) const {
    connection(n, Streams::Exchanger, draw);
    const Real duty = x(IXLDX_Q, draw), change = x(IXLDX_DT, draw);
    // Direction 1 marks an exchanger that removes heat. Its variable is positive for removal, so
    // the sign changes here; heatRemoved() reports the same draws.
    tower.reals(ConnectionDutyResult)[n] = section.liquidDraws()[draw].direction == 1 ? -duty : duty;
    tower.reals(ConnectionTemperatureChange)[n] = change;
    if (tower.given(ConnectionGivenTemperature, n)) tower.reals(ConnectionGivenTemperature)[n] = x(IXLDX_T, draw);
    if (tower.given(ConnectionGivenChange, n)) tower.reals(ConnectionGivenChange)[n] = change;
}

/// Copies the connections. The main column has the values of all connections, except for a stripper's returned
/// liquid: its exchanger is in the stripper.
void SectionCopy::connections() const {
    if (section.isStripper()) {
        for (const Int draw : section.liquidDraws().where(&DrawRecord::type, DrawRecord::ThroughExchanger))
            exchanger(stripperConnection(tower, ConnectionKind::StripperBottoms, section.number()), draw);
        return;
    }
    // Pumparounds come first among the connections, so a pumparound's own number is also its
    // connection number.
    for (Int p = 1; p <= section.pumparounds().count(); ++p) exchanger(p, section.pumparounds()[p].draw);
    for (Int k = 1; k <= section.strippers().count(); ++k) {
        const StripperRecord& stripper = section.strippers()[k];
        // A stripper's draws follow each other in the list of liquid draws: with firstDraw 4 and
        // two draws, they are draws 4 and 5.
        for (Int n = 1; n <= stripper.draws; ++n)
            connection(stripperDrawConnection(tower, k, n), Streams::LiquidDraw, stripper.firstDraw + n - 1);
        connection(stripperConnection(tower, ConnectionKind::StripperVapour, k), Streams::Feed,
                   stripper.returnFeed);
    }
    const FurnaceRecord& furnace = section.furnace();
    // The furnace's connections have no fixed number, so they are found by their kind.
    for (Int n = 1; n <= connectionCount(); ++n) {
        const Int kind = tower.connectionKinds()[n];
        if (kind == ConnectionKind::FurnaceVapour) connection(n, Streams::FeedVapour, furnace.feed);
        if (kind == ConnectionKind::FurnaceLiquid) connection(n, Streams::FeedLiquid, furnace.feed);
        if (kind == ConnectionKind::FurnaceBypass) connection(n, Streams::Liquid, furnace.stage - 1);
        if (kind == ConnectionKind::Placeholder) tower.reals(ConnectionFlow)[n] = 0;
    }
}

void SectionCopy::stages() const {
    const Profiles& p = s.profiles;
    for (Int j = 1; j <= section.stages(); ++j) {
        if (section.freeWaterStage(j)) {
            s.freeWater[j] = x(IXWAT_M, j);
            tower.real(TopStageTemperature) = x(IXTRAY_T, j);
        }
        // The variable holds only the flow that runs on to the next stage. The results want
        // everything that leaves the stage, so the draws of all types are added.
        Real vapour = x(IXVAP_M, j), liquid = x(IXLIQ_M, j);
        for (const Int i : section.vapourDrawsFrom(j)) vapour += x(IXVD_M, i);
        for (const Int i : section.liquidDrawsFrom(j)) liquid += x(IXLD_M, i);
        for (const auto& [phase, flow] : {std::pair{s.vapour, vapour}, {s.liquid, liquid}}) {
            phase.set(j, flow);
            // A liquid of 80 that runs on and a side draw of 20 give a total of 100 and a share of
            // 0.8. The top vapour is in the total but not in drawn, so it counts as going on. A
            // phase without flow gets 0, which avoids a division by 0.
            phase.goingOn[j] = flow != 0 ? (flow - phase.drawn[j]) / flow : 0;
        }

        const Int thermal = section.thermalEfficiency(j).kind;
        p.vapourTemperature[j] = x(IXVAP_T, j);
        p.liquidTemperature[j] = x(IXLIQ_T, j);
        // The stage's temperature is that of its liquid, except with the thermal type Liquid,
        // where it is that of the vapour.
        s.temperature[j] = x(thermal == ThermalCode::Liquid ? IXVAP_T : IXLIQ_T, j);
        p.pressure[j] = x(IXVAP_P, j);
        copyFractions(IXVAP_Y, j, p.y[j]);
        copyFractions(IXLIQ_X, j, p.x[j]);
        // The report shows an equilibrium stream on every stage with a thermal type, even outside the ranges that
        // have an efficiency. There the model's equilibrium phases are the stage's vapour and liquid.
        const Int shown =
            thermal != ThermalCode::None ? thermal : stagesOf(s.model, section, tower.ints(StageThermalType))[j];
        // Other stages have no equilibrium stream to show, and their words stay as they are.
        if (shown != ThermalCode::Vapour && shown != ThermalCode::Liquid) continue;
        p.equilibrium[j] = x(shown == ThermalCode::Vapour ? IXVEQ_M : IXLEQ_M, j);
        copyFractions(shown == ThermalCode::Vapour ? IXVEQ_Y : IXLEQ_X, j, p.equilibriumFractions[j]);
    }
}

void SectionCopy::aeration() const {
    // A rated section for which aerationOf returns null has no place for the value and is skipped.
    for (Int i = 1; i <= section.ratedSections().count(); ++i)
        if (Real* kept = aerationOf(section, section.ratedSections()[i])) *kept = x(IXTPA, i);
}

// Lists the variables whose positive value means removed heat: the coolers and the exchangers of
// direction 1. Adding x.before turns a number within the section into one of the whole model: 200
// before it and index 15 give 215. The caller compares these with the varied variables and changes
// their sign.
std::vector<Int> SectionCopy::heatRemoved() const {
    std::vector<Int> numbers;
    for (Int k = 1; k <= section.coolers().count(); ++k) numbers.push_back(x.before + x.index(IXCOOL, k));
    for (const Int draw : section.liquidDraws().where(&DrawRecord::direction, Int{1}))
        numbers.push_back(x.before + x.index(IXLDX_Q, draw));
    return numbers;
}

}  // namespace

// The parameters have other names than the members, so model, section and profiles in the
// initialisers mean the members. These three are declared first and are therefore ready when the
// views are built from them. The views own nothing: writing to them changes the tower's arrays
// directly.
SectionSolution::SectionSolution(const Model& whole, const ColumnSection& column)
    : model(whole),
      section(column),
      profiles(model, section.number()),
      vapour{profiles.vapour, stagesOf(model, section, model.tower.reals(StageVapour)),
             stagesOf(model, section, model.tower.rwork(VapourDraw)),
             stagesOf(model, section, model.tower.rwork(VapourGoingOn))},
      liquid{profiles.liquid, stagesOf(model, section, model.tower.reals(StageLiquid)),
             stagesOf(model, section, model.tower.rwork(LiquidDraw)),
             stagesOf(model, section, model.tower.rwork(LiquidGoingOn))},
      temperature(stagesOf(model, section, model.tower.reals(StageTemperature))),
      freeWater(model.tower.rwork(work::WaterDraws)),
      feedHeat(stagesOf(model, section, model.tower.rwork(FeedEnthalpy))),
      duty(stagesOf(model, section, model.tower.rwork(StageHeat))) {}

std::vector<Int> EQX2SQ1(const Model& model, const ColumnSection& section) {
    const SectionSolution solution(model, section);
    const Limits limits(solution);
    if (listsTransfer(section)) listBeginOfSection(model, section);
    const SectionCopy copy(solution);
    // The order matters: draws() comes before stages(), and duties() before subcooling(). The
    // checks follow the steps that store the values of the stages.
    copy.feedHeat();
    copy.bypass();
    copy.draws();
    copy.duties();
    copy.subcooling();
    copy.furnaceStage();
    copy.connections();
    copy.stages();
    limits.checkNetFlows();
    copy.aeration();
    if (listsTransfer(section)) listCopiedSection(solution, copy.x);
    limits.checkStages();
    if (!section.isStripper()) limits.checkConnections();
    return copy.heatRemoved();
}

}  // namespace tower::transfer
