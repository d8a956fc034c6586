/*
 * Turns input tables into the feed, draw, pumparound and stripper records that later configuration
 * steps read. Each of the take functions walks one input table by number and appends to the
 * section's matching table; helpers choose flash codes, stages and specification types. Feeds come
 * first, because vaporiseBottomSteam rewrites their records in place. Results of the last solution
 * also count: a connection that was heated returns as two phases instead of liquid. Tables that
 * overflow and stages out of range are reported through run.fail, and reading goes on after the
 * message.
 */
#include "eo/config/streams.h"

#include <algorithm>

#include "block/connections.h"
#include "block/flows.h"
#include "block/products.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "eo/config/steps.h"
#include "host/cu.h"
#include "host/engine/kts.h"
#include "host/pool.h"

namespace tower {
namespace {

const Messages& messages = columnConfigurationMessages;

/// Returns the flash code of a feed. Unless the feed enters the furnace, the first configuration after a
/// sequential calculation or a reset gets it from the host; later ones keep it, so that the model's structure
/// stays the same.
Int flashCode(const Model& model, const ColumnSection& column, Int inlet, Int stage) {
    const ColumnBlock& tower = model.tower;
    Int code = tower.given(FeedPhaseMark, inlet) ? tower.ints(FeedPhaseMark)[inlet] : FlashCode::TwoPhase;
    if (tower.ints(FeedConvention)[inlet] == FeedEntry::IntoFurnace) return code;
    // A reference into the tower's own data, so the assignment at the end keeps the code for the
    // next configuration.
    Int& kept = tower.ints(configuration::KeptFlashCodes)[inlet];
    if (tower.integer(configuration::ConfigureCount) != 1 && given(kept)) return kept;

    // The stage is still the one entered, and vapour above the stage may name one more than the
    // last. With 10 stages, 11 reads the pressure of stage 10.
    const Real pressure = tower.reals(StagePressure)[std::clamp<Int>(stage, 1, column.stages())];
    KTS_TWRMC_AUTO_PHASE(model.name.data(), tower.host.handle, tower.host.inletList[inlet - 1],
                         column.components(), column.componentList().data(), column.thermo().data(),
                         column.options().data(), pressure, code, model.name.size());
    return kept = code;
}

FeedRecord externalFeed(const Model& model, const ColumnSection& column, Int inlet) {
    Int stage = model.tower.ints(FeedStage)[inlet];
    FeedRecord feed = blankFeed();
    feed.type = FeedRecord::External;
    feed.inlet = inlet;
    // Only the record's stage is limited to the column. The local stage stays as entered, because
    // vapour that enters above stage 11 of a 10-stage column belongs to stage 10.
    feed.stage = std::min(stage, column.stages());
    feed.convention = feed.enteredConvention = model.tower.ints(FeedConvention)[inlet];
    feed.flash = flashCode(model, column, inlet, stage);

    // The test relies on the order of the furnace types. With a type up to Heater, a feed into the
    // furnace takes the second branch and becomes an ordinary feed on its stage; enteredConvention
    // still holds what was entered.
    if (feed.convention == FeedEntry::IntoFurnace && column.furnace().type > Furnace::Heater)
        feed.flash = FlashCode::IntoFurnace;
    else if (feed.convention != FeedEntry::VapourAbove)
        feed.convention = FeedEntry::OnStage;  // unknown codes as well, as in the sequential run
    // A feed into the furnace keeps the blank vapour and liquid stages, since it reaches no stage
    // directly.
    if (feed.convention == FeedEntry::IntoFurnace) return feed;

    const bool above = feed.convention == FeedEntry::VapourAbove;
    if (!above) stage = feed.stage;
    // A flashed feed gets both stages, a single phase only its own. Entered above stage 5, a
    // two-phase feed sends vapour to stage 4 and liquid to stage 5; entered on stage 5, both go to
    // 5.
    if (feed.flashed() || feed.flash == FlashCode::Vapour) feed.vapourStage = above ? stage - 1 : stage;
    if (feed.flashed() || feed.flash == FlashCode::Liquid) feed.liquidStage = stage;
    return feed;
}

/// Adds a draw for decanted water without a separate outlet. It leaves with the distillate.
void drawCondenserWater(const ColumnSection& column) {
    // Applies only if the input asks for decanting to the product and has no water draw of its
    // own. The liquid draws must be complete, because the distillate is looked up among them as
    // the first draw from stage 1.
    if (column.waterDraws().count() > 0 || orZero(column.input().real(DecantToProduct)) == 0) return;
    column.waterDraws().append({1, 1, 0, -1, {}});
    if (const Int distillate = column.liquidDrawsFrom(1).first()) column.liquidDraws()[distillate].mixCode = -1;
}

// Checks a table after it is filled. One slot stays in reserve, so a table of 11 slots accepts 10
// draws and the eleventh is an error. Each draw below the last stage gives its own message.
template <class Record>
void checkDraws(const Configuring& run, Items<Record> draws, Int tooMany, Int badStage) {
    const Int stages = run.model.main().stages();
    if (draws.count() > limitOf(draws)) run.fail(messages, tooMany, {limitOf(draws)});
    for (const Record& draw : draws)
        if (draw.stage > stages) run.fail(messages, badStage, {stages});
}

bool isHeated(const BlockInput& tower, Int connection) {
    // A duty without a value counts as 0, so a connection that has no result yet is not heated.
    return orZero(tower.reals(ConnectionDutyResult)[connection]) > 0;
}

/// Whether the last solution heated a pumparound. Pumparounds are the connections that stay within the main
/// column.
bool pumparoundIsHeated(const BlockInput& tower, Int pumparound) {
    // The count goes down only at connections within the main column, because && skips the
    // decrement for others. For pumparound 2, if connections 1 and 3 stay in the column and 2 goes
    // to a stripper, the count reaches 0 at connection 3.
    for (Int c = 1; c <= connectionCount(); ++c)
        if (tower.ints(FromSection)[c] == 1 && tower.ints(ToSection)[c] == 1 && --pumparound == 0)
            return isHeated(tower, c);
    return false;
}

PumparoundRecord::FlowBasis flowBasis(const BlockInput& tower, Int p) {
    // Drawing the whole liquid takes precedence over any flow that is also given.
    if (tower.ints(PumparoundKind)[p] == PumparoundDraw::WholeLiquid) return PumparoundRecord::WholeStageLiquid;
    const GivenFlow flow = firstGiven(tower, PumparoundMoleFlow, PumparoundMassFlow, PumparoundVolumeFlow, p);
    if (!flow) return PumparoundRecord::NoFlow;
    return onBasis(flow.basis, PumparoundRecord::MoleFlow, PumparoundRecord::MassFlow,
                   PumparoundRecord::VolumeFlow);
}

// Classifies a pumparound by the pair of values that fixes it. Temperature is tested before
// temperature change, and duty before flow, so temperature, duty and flow together give
// DutyAndTemperature. Drawing the whole liquid counts as a flow. A pumparound in the runback table
// needs only a change or a duty, as the runback supplies the second condition; a temperature alone
// stays Other.
PumparoundRecord::Specification specificationOf(const BlockInput& tower, Int p) {
    using enum PumparoundRecord::Specification;
    const bool duty = tower.given(PumparoundDuty, p) || inletGivesPumparoundDuty(tower, p);
    const bool flow = flowBasis(tower, p) != PumparoundRecord::NoFlow;
    const bool runback = contains(tower.ints(RunbackPumparound), tower.count(Runbacks), p);
    if (tower.given(PumparoundTemperature, p)) {
        if (duty) return DutyAndTemperature;
        return flow ? TemperatureAndFlow : Other;
    }
    if (tower.given(PumparoundTemperatureChange, p)) {
        if (duty) return DutyAndChange;
        if (flow) return ChangeAndFlow;
        return runback ? ChangeOnly : Other;
    }
    if (!duty) return Other;
    if (flow) return DutyAndFlow;
    return runback ? DutyOnly : Other;
}

// Condenses a stripper's input into one record. A reboiler exists if either a duty or a heat
// stream is given. Mode and bottoms are separate choices: steam, a duty and a bottoms flow give
// SteamAndReboiler with FlowAndDuty. firstDraw is not set here.
StripperRecord stripperRecord(const BlockInput& tower, Int s) {
    using enum StripperRecord::Mode;
    using enum StripperRecord::Bottoms;
    const bool steam = tower.given(StripperSteamInlet, s);
    const bool reboiler = tower.given(StripperDuty, s) || tower.given(StripperHeatInlet, s);
    const bool flow =
        tower.anyGiven({StripperBottomsVolumeFlow, StripperBottomsMoleFlow, StripperBottomsMassFlow}, s);
    StripperRecord stripper{};
    stripper.number = s;
    stripper.stages = tower.ints(StripperStages)[s];
    stripper.drawStage = tower.ints(StripperDrawStage)[s];
    // The stripper's own draw stage counts as one, so two further feed stages make three draws.
    stripper.draws = 1 + static_cast<Int>(furtherFeedStages(tower, s).size());
    stripper.returnStage = tower.ints(StripperReturnStage)[s];
    stripper.liquidReturnStage = tower.count(tower.ints(StripperBottomsReturnStage)[s]);
    stripper.mode = steam ? (reboiler ? SteamAndReboiler : Steam) : (reboiler ? Reboiler : Unstripped);
    stripper.bottoms = flow ? (reboiler ? FlowAndDuty : FlowOnly) : (reboiler ? DutyOnly : NothingGiven);
    stripper.steamInlet = tower.count(tower.ints(StripperSteamInlet)[s]);
    return stripper;
}

// Reads the convention from the input, because the feed record no longer tells vapour or liquid on
// a stage from the ordinary case. In a column of 10 stages, vapour above stage 11 and an ordinary
// feed on stage 10 both enter at the bottom.
bool entersAtBottom(const BlockInput& tower, Int inlet) {
    const Int stage = tower.ints(FeedStage)[inlet], bottom = tower.integer(Stages);
    switch (tower.ints(FeedConvention)[inlet]) {
        case FeedEntry::VapourAbove:
            return stage == bottom + 1;
        case FeedEntry::IntoFurnace:
        case FeedEntry::VapourOnStage:
        case FeedEntry::LiquidOnStage:
            return false;
        default:
            return stage == bottom;
    }
}

bool onlyWater(const ColumnSection& column, Int stream) {
    const auto flows = poolReals(HDB_LOCATR(stream));
    // The component list translates the section's component numbers into positions in the host's
    // stream. Any nonzero flow of another component rules the stream out; a stream without flow
    // passes.
    for (Int c = 1; c <= column.components(); ++c)
        if (c != column.waterComponent() && flows[column.componentList()[c]] != 0) return false;
    return true;
}

}  // namespace

void takeFeeds(const Model& model, const ColumnSection& column) {
    for (Int inlet = 1; inlet <= model.tower.materialFeeds(); ++inlet)
        if (model.tower.given(FeedStage, inlet)) column.feeds().append(externalFeed(model, column, inlet));
}

void takeDraws(const Configuring& run, const ColumnSection& column) {
    const ColumnBlock& tower = run.model.tower;
    for (Int outlet = 1; outlet <= tower.materialProducts(); ++outlet) {
        const Int stage = tower.ints(ProductStage)[outlet], phase = plainPhase(tower, outlet);
        if (!given(stage)) continue;
        if (isVapour(phase)) column.vapourDraws().append(drawFrom(stage));
        if (phase == Phase::Liquid || phase == Phase::TotalLiquid) column.liquidDraws().append(drawFrom(stage));
        if (phase == Phase::FreeWater) column.waterDraws().append({stage, 1, 0, 0, {}});
    }
    // Runs after the loop, when both water and liquid draws are known, and before the checks, so
    // that an added water draw is counted too.
    drawCondenserWater(column);
    checkDraws(run, column.vapourDraws(), 5, 6);
    checkDraws(run, column.liquidDraws(), 7, 8);
    checkDraws(run, column.waterDraws(), 9, 10);
    // Until settleFreeWater stores the position of water, the 1 only shows configureEfficiencies that there is
    // free water.
    if (column.waterDraws().count() > 0) column.water() = 1;
}

void takePumparounds(const Configuring& run, const ColumnSection& column) {
    const BlockInput& tower = column.input();
    const auto pumparounds = column.pumparounds();
    for (Int p = 1; p <= tower.count(Pumparounds); ++p) {
        const bool heated = pumparoundIsHeated(tower, p);
        if (heated) run.tell(messages, 17, {p});
        PumparoundRecord record{};
        record.number = p;
        record.drawStage = tower.ints(PumparoundDrawStage)[p];
        record.drawPhase = FlashCode::Liquid;
        record.returnStage = tower.ints(PumparoundReturnStage)[p];
        record.returnPhase = heated ? FlashCode::TwoPhase : FlashCode::Liquid;
        // A heat stream into the pumparound reverses the sign of its duty.
        record.direction = tower.given(PumparoundHeatInlet, p) ? -1 : 1;
        record.specification = specificationOf(tower, p);
        record.flowBasis = flowBasis(tower, p);
        pumparounds.append(record);
    }
    if (pumparounds.count() > limitOf(pumparounds)) run.fail(messages, 18, {limitOf(pumparounds)});
}

Int bottomsReturnPhase(const ColumnBlock& tower, Int stripper) {
    const Int connection = stripperConnection(tower, ConnectionKind::StripperBottoms, stripper);
    // Zero means that there is no such connection; it is tested before the duty is looked up, and
    // the bottoms then count as liquid.
    return connection != 0 && isHeated(tower, connection) ? FlashCode::TwoPhase : FlashCode::Liquid;
}

std::vector<Int> furtherFeedStages(const BlockInput& tower, Int stripper) {
    std::vector<Int> stages;
    for (Int j = 1; j <= tower.count(StripperFeedItems); ++j)
        if (tower.anyGiven({StripperFeedMoleFlow, StripperFeedMassFlow, StripperFeedVolumeFlow},
                           stripper + (j - 1) * tower.count(Strippers)))
            stages.push_back(tower.ints(StripperFeedStage)[j]);
    return stages;
}

void takeStrippers(const ColumnSection& column) {
    for (Int s = 1; s <= column.input().count(Strippers); ++s)
        column.strippers().append(stripperRecord(column.input(), s));
}

// Needs the records of takeFeeds, each with a valid inlet number, since it looks up the input and
// the host stream by it. Without a water component nothing can be recognised as steam.
void vaporiseBottomSteam(const Configuring& run, const ColumnSection& column) {
    const ColumnBlock& tower = run.model.tower;
    if (column.waterComponent() < 1 || hasReboiler(tower)) return;
    for (FeedRecord& feed : column.feeds()) {
        if (!entersAtBottom(tower, feed.inlet) || !onlyWater(column, tower.host.inletList[feed.inlet - 1]))
            continue;
        // Vapour above the stage below the bottom is moved onto the last stage, and liquid stage 0
        // means that no liquid enters.
        feed.stage = feed.vapourStage = column.stages();
        feed.liquidStage = 0;
        feed.flash = FlashCode::Vapour;
        feed.convention = FeedEntry::OnStage;
        run.tell(messages, 27);
    }
}

}  // namespace tower
