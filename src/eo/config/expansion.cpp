// In the equations, every stream that crosses a section's boundary is a feed or a draw, even if it stays inside
// the tower. The expansion appends records for these: furnace outlet, pumparounds, the strippers' feeds and
// returns, and the combined draws. Then it sets the first variable of each stream.
#include "eo/config/steps.h"

namespace tower {
namespace {

// Builds the feed for a stream that comes back from elsewhere in the tower. A single-phase stream
// gets a stage only for its own phase, and a two-phase one gets both. Callers change the
// convention and the stages afterwards where the stream enters differently.
FeedRecord returning(FeedRecord::Type type, Int stage, Int flash, Int source, Int drawStage) {
    FeedRecord feed = blankFeed();
    feed.type = type;
    feed.stage = stage;
    feed.flash = flash;
    feed.source = source;
    feed.drawStage = drawStage;
    feed.convention = FeedEntry::OnStage;
    if (flash != FlashCode::Liquid) feed.vapourStage = stage;
    if (flash != FlashCode::Vapour) feed.liquidStage = stage;
    return feed;
}

// Each index that append() returns is stored in the furnace, pumparound or stripper, which links
// that record to its feed. Must run before appendDraws(), which looks for feed parts that miss the
// column.
void appendFeeds(const ColumnBlock& tower, const ColumnSection& section) {
    const auto feeds = section.feeds();
    FurnaceRecord& furnace = section.furnace();
    if (furnace.type == Furnace::OwnStage || furnace.type == Furnace::OwnStageWithBypass) {
        FeedRecord outlet = returning(FeedRecord::FurnaceOutlet, furnace.stage, FlashCode::TwoPhase, 0, 0);
        outlet.convention = FeedEntry::VapourAbove;
        // The liquid stays on the furnace stage while the vapour goes to the stage above: for a
        // furnace on stage 20 they enter on 20 and 19. For stage 1 the vapour stage is 0, which
        // makes appendDraws() combine it with the top product.
        outlet.vapourStage = furnace.stage - 1;
        furnace.feed = feeds.append(outlet);
    }
    for (PumparoundRecord& p : section.pumparounds()) {
        FeedRecord feed =
            returning(FeedRecord::PumparoundReturn, p.returnStage, p.returnPhase, p.number, p.drawStage);
        feed.waterPhase = p.waterPhase;
        p.returnFeed = feeds.append(feed);
    }
    for (StripperRecord& s : section.strippers()) {
        FeedRecord vapour =
            returning(FeedRecord::StripperVapour, s.returnStage, FlashCode::Vapour, s.number, s.drawStage);
        vapour.liquidStage = 0;
        s.returnFeed = feeds.append(vapour);
        // A liquid return stage of 0 means that the stripper sends no liquid back.
        if (s.liquidReturnStage == 0) continue;
        FeedRecord liquid = returning(FeedRecord::StripperLiquid, s.liquidReturnStage,
                                      bottomsReturnPhase(tower, s.number), s.number, s.drawStage);
        if (!liquid.flashed()) liquid.convention = FeedEntry::LiquidOnStage;
        s.liquidReturnFeed = feeds.append(liquid);
    }
}

/// Combines the products of an end stage with the feed parts that bypass the column.
void combineWithFeeds(Items<DrawRecord> draws, Int stage) {
    for (DrawRecord& draw : draws)
        if (draw.stage == stage && draw.type == DrawRecord::Product) draw.mixCode = -1;
    // The negative stage marks a combined draw: with 30 stages the bottom one is stored as -30. It
    // therefore can't be taken for a product of the stage itself.
    draws.append(drawFrom(-stage));
}

void appendDraws(const ColumnSection& section) {
    // Vapour fed to stage 0 passes above the top stage and joins the overhead product. Likewise,
    // liquid fed to the stage after the last one joins the bottoms below.
    if (section.vapourFeedsOf(0).any()) combineWithFeeds(section.vapourDraws(), 1);

    const auto draws = section.liquidDraws();
    // The number of products is fixed before the loop, because the loop appends to the same list
    // and mustn't visit its own additions.
    for (Int d = 1, products = draws.stored(); d <= products; ++d)
        if (draws[d].mixCode != 0) draws.append(drawFrom(-draws[d].stage));
    if (section.liquidFeedsOf(section.stages() + 1).any()) combineWithFeeds(draws, section.stages());
    for (PumparoundRecord& p : section.pumparounds()) {
        DrawRecord draw = drawFrom(p.drawStage, DrawRecord::ToPumparound, p.number);
        draw.outletPhase = p.returnPhase;
        draw.direction = p.direction;
        p.draw = draws.append(draw);
    }
    for (StripperRecord& s : section.strippers()) {
        // Only the first index is kept. The draws for the stripper's further feed stages are
        // appended directly after it.
        s.firstDraw = draws.append(drawFrom(s.drawStage, DrawRecord::ToStripper, s.number));
        for (const Int stage : furtherFeedStages(section.input(), s.number))
            draws.append(drawFrom(stage, DrawRecord::ToStripper, s.number));
    }
}

// With 20 components and no normalised enthalpies, an unflashed feed takes 26 variables and a
// pumparound return 25. A flashed feed takes 26 + 93 = 119, or 128 with a water phase, and 2 more
// if it flashes onto its stage. A steam-only feed counts one component.
Int variablesOf(const FeedRecord& feed, const ColumnSection& section) {
    const Int components = feed.steamOnly != 0 ? 1 : section.components();
    const Int normalised = section.normalisedEnthalpies() ? 1 : 0;
    Int variables = components + 6 + normalised - (feed.type == FeedRecord::PumparoundReturn ? 1 : 0);
    if (!feed.flashed()) return variables;
    variables += 4 * components + 13 + 2 * normalised + (feed.waterPhase != 0 ? 9 : 0);
    return variables + (feed.flashesOntoStage() ? 2 : 0);
}

// Lays the streams out one after another from variable 1: feeds, condenser, vapour draws, liquid
// draws, water draws. A change to a size here moves the start of everything behind it.
void placeStreams(const ColumnSection& section) {
    const Int C = section.components();
    const Int normalised = section.normalisedEnthalpies() ? 1 : 0, volumes = section.standardVolumes() ? 1 : 0;
    Int next = 1;
    // Returns the start of the block and moves next past it. If next is 1, take(26) returns 1 and
    // leaves 27.
    const auto take = [&](Int variables) { return (next += variables) - variables; };

    for (FeedRecord& feed : section.feeds()) feed.start = take(variablesOf(feed, section));
    // No start is stored for the condenser, but its variables must be reserved here or the draws
    // would start too early.
    if (section.hasCondenser()) take(C + 11 + normalised + 2 * volumes);
    for (const auto draws : {section.vapourDraws(), section.liquidDraws()})
        for (DrawRecord& draw : draws) {
            draw.start = take(C + 7 + normalised + volumes);
            // The outlet follows its draw directly. The variables of a flashed outlet come next
            // and have no start of their own in the record.
            if (draw.hasExchanger()) draw.outletStart = take(C + 7);
            if (draw.outletFlashed()) take(4 * C + 13);
        }
    // These sizes include only one mole fraction, so only the first water draw's start is right. Only the listing
    // reads these starts.
    for (WaterDrawRecord& draw : section.waterDraws()) draw.start = take(8 + volumes);
}

bool overflows(const ColumnSection& section) {
    return section.feeds().overflows() || section.vapourDraws().overflows() || section.liquidDraws().overflows() ||
           section.strippers().overflows() || section.ratedSections().overflows() ||
           section.heaters().overflows() || section.coolers().overflows() || section.pressureStages().overflows();
}

}  // namespace

DrawRecord drawFrom(Int stage, DrawRecord::Type type, Int target) {
    DrawRecord draw{};
    draw.stage = stage;
    draw.type = type;
    draw.target = target;
    return draw;
}

void EQXCFGEX(const Model& model, const ColumnSection& section) {
    const bool listed = section.word(configuration::DiagnosticLevels) >= 20;
    if (listed) listRecords(section, model.errorUnit);
    appendFeeds(model.tower, section);
    appendDraws(section);
    // The starts and counts below would be wrong for lists that didn't hold every record, so an
    // overflow ends the expansion with an error.
    if (overflows(section)) {
        ++model.error;
        return;
    }
    placeStreams(section);
    // Counted after the appending, so that the returns are included. Feed parts that bypass the
    // column, on stage 0 or below the last stage, fall outside this loop.
    for (Int stage = 1; stage <= section.stages(); ++stage) {
        section.vapourFeedCounts()[stage] = section.vapourFeedsOf(stage).count();
        section.liquidFeedCounts()[stage] = section.liquidFeedsOf(stage).count();
    }
    if (!listed) return;
    writeList(model.errorUnit, {});
    writeList(model.errorUnit, {});
    writeList(model.errorUnit, {"Configuration Arrays after expansion"});
    listRecords(section, model.errorUnit);
}

}  // namespace tower
