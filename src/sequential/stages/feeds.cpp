// Sets up the material feeds: the stages that vapour and liquid enter, their state, and the total feed of every
// stage.
#include "sequential/stages/feeds.h"

#include <algorithm>

#include "block/boundary_streams.h"
#include "block/connections.h"
#include "block/feeds.h"
#include "block/products.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/strippers.h"
#include "host/pool.h"
#include "host/streams/properties.h"
#include "host/streams/xst.h"
#include "sequential/varied_connections.h"

namespace tower {

namespace {

/// The vapour or the liquid of a feed.
struct FeedPart {
    Real flow;
    Real enthalpy;  // molar
    // Refers to the fractions of the caller, which must outlive the part.
    const Fractions& fractions;

    // Adds amounts, not averages: a flow of 10 with a molar enthalpy of -5 adds -50 to the
    // enthalpy flow. The lists must therefore be cleared before the first feed. The fractions
    // count from 0 and the component flows from 1, hence the increment before the access.
    void addTo(List<Real> componentFlows, Real& totalFlow, Real& enthalpyFlow) const {
        totalFlow += flow;
        enthalpyFlow += flow * enthalpy;
        Int c = 0;
        for (const Real fraction : fractions) componentFlows[++c] += flow * fraction;
    }
    void addTo(const BoundaryStreams::Stream& stream) const {
        addTo(stream.components, stream.flow, stream.enthalpy);
    }
    void addToStage(const ColumnBlock& tower, Int stage) const {
        // The component flows of the stages follow each other in one list. With 4 components,
        // those of stage 3 start at entry 2 * 4 + 1 = 9.
        addTo(tower.rwork(FeedComponents).from((stage - 1) * tower.columnComponents + 1),
              tower.rwork(StageFeedFlow)[stage], tower.rwork(FeedEnthalpy)[stage]);
    }
};

Feed readFeed(const ColumnBlock& tower, Int number) {
    // The component flows are at the start of the stream vector, and the totals and state are read
    // through streamWord.
    const auto stream = poolReals(tower.iwork(InletVector)[number]);
    const auto tail = [&](StreamWord word) { return streamWord(stream.data(), word); };
    Feed feed = {.number = number,
                 .entry = tower.ints(FeedConvention)[number],
                 .flow = tail(StreamWord::TotalFlow),
                 .temperature = tail(StreamWord::Temperature),
                 .pressure = tail(StreamWord::Pressure),
                 .enthalpy = tail(StreamWord::MolarMass) * tail(StreamWord::Enthalpy),
                 .vapourFraction = tail(StreamWord::VapourFraction),
                 .molarMass = tail(StreamWord::MolarMass),
                 .fractions = {}};
    // A stream without flow has no state.
    if (!(feed.flow > 0)) feed.enthalpy = 0;
    for (Int c = 1; c <= tower.columnComponents; ++c)
        feed.fractions.push_back(feed.flow > 0 ? stream[tower.componentList()[c]] / feed.flow : 0);
    return feed;
}

/// Returns false if the feed enters neither a stage nor a stripper.
bool findPlace(const SetupA& setup, Feed& feed) {
    const ColumnBlock& tower = setup.tower;
    const Sections& sections = setup.sections;
    FeedPlace& place = feed.place;
    Int liquid = tower.ints(FeedStage)[feed.number];
    // A missing stage has to pass this test, because the branch for strippers below deals with it.
    if (liquid < 1) return false;
    if (given(liquid)) {
        if (feed.entry == FeedEntry::IntoFurnace && sections.hasFurnaceStage()) {
            // The furnace's own stage is the only one used here of the last section, so the stage
            // from the input is replaced by 1.
            place.section = sections.count();
            liquid = 1;
        }
    } else {
        const Int s = steamedStripper(tower, feed.number);
        if (s == 0) return false;
        // Section 1 is the main column, so stripper s is section s + 1. Its steam enters at the
        // bottom stage. The entry is also changed in the block's input array, so later readers of
        // the convention see OnStage too.
        place.section = s + 1;
        liquid = sections.stages(s + 1);
        feed.entry = tower.ints(FeedConvention)[feed.number] = FeedEntry::OnStage;
    }
    const Int last = sections.stages(place.section);
    // In a section of 20 stages, a VapourAbove feed to stage 8 sends liquid to 8 and vapour to 7.
    // At stage 1 the vapour gets place 0, and at stage 21 the liquid gets 0 while the vapour
    // enters stage 20. The stage for the pressure is limited to the section, so it exists in each
    // of these cases.
    const Int vapour = std::min(feed.entry == FeedEntry::VapourAbove ? liquid - 1 : liquid, last);
    place.stage = sections.global(place.section, std::min(liquid, last));
    place.liquid = liquid <= last ? sections.global(place.section, liquid) : 0;
    place.vapour = vapour >= 1 ? sections.global(place.section, vapour) : 0;
    return true;
}

// Looks for a material product that draws this phase from this stage. The stage is counted within
// its section, not over the whole column, and products without a place are passed over.
bool productLeaves(const ColumnBlock& tower, Int section, Int stage, Int phase) {
    for (Int p = 1; p <= materialProductCount(); ++p) {
        const auto place = productPlace(tower, p);
        if (place && place->section == section && place->stage == stage && place->phase == phase) return true;
    }
    return false;
}

/// Returns the connection that takes the remaining liquid from the bottom of a section, or 0.
Int connectionFromBottom(const SetupA& setup, Int section) {
    const ColumnBlock& tower = setup.tower;
    for (Int j = 1; j <= connectionCount(); ++j) {
        // Only a connection from the bottom stage that doesn't carry vapour qualifies. A
        // placeholder has just a negligible flow and can't take the liquid of a feed.
        if (tower.ints(FromSection)[j] != section || tower.ints(FromStage)[j] != setup.sections.stages(section) ||
            tower.ints(ConnectionPhase)[j] == Phase::Vapour ||
            tower.connectionKinds()[j] == ConnectionKind::Placeholder)
            continue;
        const auto flow =
            firstGiven(tower, ConnectionMoleFlow, ConnectionGivenMassFlow, ConnectionGivenVolumeFlow, j);
        // A given or varied flow fixes how much the connection carries, so it can't take whatever
        // remains. The first connection with neither is returned.
        if (!flow && !VariedConnections(tower).contains(j)) return j;
    }
    return 0;
}

// Returns 0 or the error code that ends the calculation of the block. Place 0 means that the
// vapour is above the top stage.
Int enterVapour(const SetupA& setup, const Feed& feed, const FeedPart& vapour) {
    if (feed.place.vapour != 0) {
        vapour.addToStage(setup.tower, feed.place.vapour);
        return 0;
    }
    // This test must come before the search for a product: a feed without vapour may enter at the
    // top of a section that has no vapour product.
    if (vapour.flow == 0) return 0;
    // Vapour that is fed above the top stage of a section joins the vapour product.
    if (!productLeaves(setup.tower, feed.place.section, 1, Phase::Vapour))
        return bypass(setupAMessages, 9, {feed.number});
    vapour.addTo(BoundaryStreams(setup.tower).vapourFromTop(feed.place.section));
    return 0;
}

// Mirrors enterVapour at the other end of the section, where place 0 means below the bottom stage.
// An absent liquid needs no outlet either.
Int enterLiquid(const SetupA& setup, const Feed& feed, const FeedPart& liquid) {
    const ColumnBlock& tower = setup.tower;
    const Int section = feed.place.section;
    if (feed.place.liquid != 0) {
        liquid.addToStage(tower, feed.place.liquid);
        return 0;
    }
    if (liquid.flow == 0) return 0;
    // Liquid that is fed below the bottom stage of a section joins the liquid from that stage.
    if (!productLeaves(tower, section, setup.sections.stages(section), Phase::Liquid)) {
        const Int connection = connectionFromBottom(setup, section);
        if (connection == 0) return bypass(setupAMessages, 10, {feed.number});
        liquid.addToStage(
            tower, setup.sections.global(tower.ints(ToSection)[connection], tower.ints(ToStage)[connection]));
    }
    liquid.addTo(BoundaryStreams(tower).liquidFromBottom(section));
    return 0;
}

// Stores what became of the feed under its number. The places must be final by now, since both
// stages are kept and the pressure is that of the feed's stage, not of the stream.
void keepResults(const ColumnBlock& tower, const Feed& feed, const FeedPhases& phases) {
    const Int i = feed.number, components = tower.columnComponents;
    tower.iworkAt(CU_NTCM28[Ntcm28::LiquidStage])[i] = feed.place.liquid;
    tower.iworkAt(CU_NTCM28[Ntcm28::VapourStage])[i] = feed.place.vapour;
    const struct {
        Ntcm28 word;
        Real value;
    } values[] = {{Ntcm28::VapourFraction, phases.vapourFraction},
                  {Ntcm28::LiquidEnthalpy, phases.liquidEnthalpy},
                  {Ntcm28::VapourEnthalpy, phases.vapourEnthalpy},
                  {Ntcm28::Temperature, feed.temperature},
                  {Ntcm28::Pressure, tower.reals(StagePressure)[feed.place.stage]}};
    for (const auto& [word, value] : values) tower.rworkAt(CU_NTCM28[word])[i] = value;
    const auto keepRow = [&](List<Real> rows, const Fractions& fractions) {
        // Each feed has a row of its own: with 5 components, feed 2 fills entries 6 to 10.
        std::ranges::copy(fractions, &rows[(i - 1) * components + 1]);
    };
    keepRow(tower.rworkAt(CU_NTCM28[Ntcm28::LiquidComposition]), phases.liquid);
    keepRow(tower.rworkAt(CU_NTCM28[Ntcm28::VapourComposition]), phases.vapour);
    keepRow(tower.rwork(FeedFractions), feed.fractions);
}

void addOverflash(const SetupA& setup, const Feed& feed) {
    const ColumnBlock& tower = setup.tower;
    if (feed.entry != FeedEntry::IntoFurnace || !(feed.flow > 0)) return;
    const Real volume = XPU_AVEVL(tower.columnComponents, tower.componentList().data(), feed.fractions.data());
    // Passes the feed in moles, mass and volume, so that the basis of the given share can be
    // chosen there. The amount is added to the flow that setOverflash stored, which must therefore
    // have run before.
    addOverflashOfFeed(setup, feed.flow, feed.flow * feed.molarMass, feed.flow * volume);
}

/// Whether a change of the stage pressures would change the split of the feed between two stages. The split isn't
/// recalculated.
bool dependsOnPressure(const ColumnBlock& tower, const Feed& feed, const FeedPhases& phases) {
    // If both phases enter the same stage, the split doesn't matter to the stage totals. A vapour
    // fraction within 0.0001 of 0 or 1 counts as a single phase.
    return tower.count(PressureUpdate) > 0 && feed.place.liquid != feed.place.vapour &&
           phases.vapourFraction > 0.0001 && phases.vapourFraction < 0.9999;
}

// Takes one feed from its stream to the stage totals: read it, find its place, split it if needed,
// keep the results, then add vapour and liquid separately. An error ends the sequence at once and
// leaves the sums of earlier steps in place.
Int enterFeed(const SetupA& setup, Int number, bool& pressureMatters) {
    const ColumnBlock& tower = setup.tower;
    Feed feed = readFeed(tower, number);
    tower.rwork(FeedFlow)[number] = feed.flow;
    CU_NTCOL7[Ntcol7::TotalFeed] += feed.flow;
    if (!findPlace(setup, feed)) return bypass(setupAMessages, 10, {number});
    // Must follow findPlace, which can change the entry that addOverflash tests.
    addOverflash(setup, feed);
    resetFeedFlash(setup, feed);

    // A feed that isn't split enters its stage as a whole with the enthalpy of the stream; the solver finds its
    // phases.
    FeedPhases phases = {orZero(feed.vapourFraction), feed.enthalpy, feed.enthalpy, feed.fractions,
                         feed.fractions};
    if (mustBeSplit(setup, feed)) {
        if (const Int error = splitFeed(setup, feed, phases)) return error;
        pressureMatters = pressureMatters || dependsOnPressure(tower, feed, phases);
    } else {
        // Both parts go to one stage that exists, even if the feed was placed beyond an end of the
        // section. As they share composition and enthalpy, they add up to the stream again: a flow
        // of 10 with a vapour fraction of 0.3 enters as 3 and 7.
        feed.place.liquid = feed.place.vapour = feed.place.stage;
    }
    keepResults(tower, feed, phases);

    const Real vapour = feed.flow * phases.vapourFraction;
    if (const Int error = enterVapour(setup, feed, {vapour, phases.vapourEnthalpy, phases.vapour})) return error;
    if (const Int error = enterLiquid(setup, feed, {feed.flow - vapour, phases.liquidEnthalpy, phases.liquid}))
        return error;
    if (historyLevel() >= 5) writeFeed(setup, feed, phases);
    return 0;
}

// The feeds are added to these arrays one by one, so values left from an earlier call would be
// counted again.
void clearFeeds(const SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    copy(tower.reals(StageTemperature), tower.rwork(TemperatureCopy), tower.totalStages);
    tower.rwork(StageFeedFlow).fill(tower.totalStages, 0);
    tower.rwork(FeedEnthalpy).fill(tower.totalStages, 0);
    tower.rwork(FeedComponents).fill(tower.totalStages * tower.columnComponents, 0);
    BoundaryStreams(tower).clear();
    CU_NTCOL7[Ntcol7::TotalFeed] = 0;
}

/// Lists the component flows of the stages with feeds, which the solver needs without gaps.
void listFedStages(const ColumnBlock& tower) {
    const Int components = tower.columnComponents;
    Int fed = 0;
    for (Int stage = 1; stage <= tower.totalStages; ++stage) {
        const bool hasFeed = tower.rwork(StageFeedFlow)[stage] != 0;
        // Marks a fed stage with 0 and others with -1.
        tower.iwork(FeedMark)[stage] = hasFeed ? 0 : -1;
        if (!hasFeed) continue;
        // Packs the rows: if only stages 3 and 8 have feeds and there are 4 components, their
        // flows fill entries 1 to 4 and 5 to 8. The increment in the index also counts the fed
        // stages.
        std::copy_n(&tower.rwork(FeedComponents)[(stage - 1) * components + 1], components,
                    &tower.rwork(FedStageComponents)[fed++ * components + 1]);
    }
    CU_NTCM10[Ntcm10::FedStages] = fed;
}

/// Gives a placeholder connection (block/connections.h) a negligible flow.
void setPlaceholderFlow(const ColumnBlock& tower) {
    // Needs the total over all feeds, so it can't run before the loop in enterFeeds has ended. A
    // total of 100 gives a flow of 0.001.
    if (connectionCount() == 1 && tower.connectionKinds()[1] == ConnectionKind::Placeholder)
        tower.reals(ConnectionMoleFlow)[1] = 1e-5 * CU_NTCOL7[Ntcol7::TotalFeed];
}

}  // namespace

// Clears the sums, enters the feeds in order of their numbers and then finishes what depends on
// all of them. The first error returns at once, so the steps after the loop are left out.
Int enterFeeds(SetupA& setup) {
    const ColumnBlock& tower = setup.tower;
    clearFeeds(setup);
    if (historyLevel() > 5) writeHeading("**** FEED SUMMARY FOR ", " ****", false);

    if (tower.materialFeeds() > 0) {
        // The first inlet decides the stream class, and it is looked up only if there is a
        // material feed. The streams must exist before the loop, where feeds may be flashed.
        const Int streamClass = StreamPlace(tower.host.inletList[0]).streamClass;
        setup.feedStreams = {ScratchStream(streamClass), Substreams(streamClass)};
    }
    bool pressureMatters = false;
    for (Int i = 1; i <= materialFeedCount(); ++i)
        if (const Int error = enterFeed(setup, i, pressureMatters)) return error;
    // Issued after the loop, so the message appears once however many feeds are affected.
    if (pressureMatters) setupAMessages.issue(11);

    setPlaceholderFlow(tower);
    listFedStages(tower);
    // Has to be last, since the feeds add amounts to the boundary streams and not fractions.
    BoundaryStreams(tower).turnIntoFractions();
    return 0;
}

}  // namespace tower
