// Every derived result agrees with the streams and the stage profiles.
#include <algorithm>

#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/results.h"
#include "sequential/results/section_summary.h"
#include "tests/common.h"
#include "tests/whole_tower/data_sheets.h"
#include "tests/whole_tower/solved_tower.h"

namespace whole_tower {
namespace {

// The scale for comparing heats whose expected value can be zero, where a relative difference
// would mean nothing.
constexpr double typicalDuty = 1e6;  // W

// Returns the stage whose balance counts the whole feed. A stripper's steam enters the stripper's
// last stage, whatever stage the feed itself states. A feed below the column counts at the bottom:
// stage 13 of 12 gives 12.
int stageOf(const SolvedTower& t, const Feed& feed) {
    for (std::size_t s = 0; s < t.sheet.strippers.size(); ++s)
        if (t.sheet.strippers[s].steam == feed.id) return t.last(static_cast<int>(s) + 1);
    return feed.place == FeedPlace::Furnace ? t.furnaceStage() : std::min(feed.stage, t.sheet.stages);
}

// The flows start as zeros for all components, so that terms can be added to a new surplus at
// once.
struct Surplus {
    Flows flows = SolvedTower::none();
    double heat = 0;
};

/// Returns a stage's flows and heat: inlets less outlets.
Surplus surplusOf(const SolvedTower& t, int section, int stage) {
    Surplus surplus;
    // The enthalpy is that of the whole flow, not per mole, so it adds up like the flows do.
    const auto add = [&](double sign, const Flows& flows, double enthalpy) {
        surplus.flows += sign * flows;
        surplus.heat += sign * enthalpy;
    };
    // Adds what one stage passes to its neighbour in the same section, at the state of the stage
    // it comes from.
    const auto pass = [&](double sign, int from, bool vapour) {
        add(sign, t.goingOn(from, vapour), t.enthalpy(t.goingOn(from, vapour), from, vapour));
    };
    const auto stream = [&](double sign, const std::string& id) { add(sign, t.stream(id), t.state(id).enthalpy); };
    // At the top of a section nothing comes from above, and the vapour leaves through a product or
    // a connection, which are counted below. The same holds for the liquid at the bottom.
    if (stage > t.first(section)) {
        pass(1, stage - 1, false);
        pass(-1, stage, true);
    }
    if (stage < t.last(section)) {
        pass(1, stage + 1, true);
        pass(-1, stage, false);
    }
    // A flow leaves with the enthalpy of its stage but arrives with that of its return. The duty
    // of a pumparound's cooler lies between the two and so belongs to neither stage.
    for (const Connection& c : t.connections) {
        if (c.to == stage) add(1, t.flows(c), t.returnEnthalpy(c));
        if (c.from == stage) add(-1, t.flows(c), t.enthalpy(t.flows(c), stage, c.vapour));
    }
    for (const Feed& feed : t.sheet.feeds)
        if (stageOf(t, feed) == stage) stream(1, feed.id);
    for (const Product& product : t.sheet.products)
        if (product.stage == stage) stream(-1, product.id);
    // Sections are the main column as 0, then the strippers, then possibly a furnace stage. The
    // upper limit keeps the furnace from being taken for a stripper. Section numbers are one ahead
    // of the list's index.
    if (section >= 1 && section <= std::ssize(t.sheet.strippers) && stage == t.last(section))
        stream(-1, t.sheet.strippers[section - 1].product);
    // The subcooling duty is stored apart from that of stage 1, so it must be added here. Where it
    // has no value it counts as zero.
    surplus.heat += t.duty(stage) + (stage == 1 ? orZero(t.block.reals(SubcoolingDuty)[1]) : 0);
    return surplus;
}

/// Balances close only if each stream is where the data sheet puts it, and each duty is correct.
void expectStagesBalanced(const SolvedTower& t) {
    for (int section = 0; section < t.sections(); ++section) {
        Surplus surplus;
        for (int stage = t.first(section); stage <= t.last(section); ++stage) {
            const Surplus own = surplusOf(t, section, stage);
            // Usually the sum held before is zero. After a stage that gets the vapour of a feed
            // from below, it still has that stage's shortfall.
            surplus = {surplus.flows + own.flows, surplus.heat + own.heat};
            const auto split = std::ranges::find_if(t.sheet.feeds, [&](const Feed& feed) {
                return feed.place == FeedPlace::VapourAbove && feed.stage == stage + 1;
            });
            if (split != t.sheet.feeds.end() && section == 0) {
                // The stage gets the feed's vapour. Below the bottom stage, the feed's liquid joins the product.
                const streams::Material feed = t.state(split->id);
                // Repeats the split of the feed at the pressure of the stage above, where the
                // vapour goes. The flash wants enthalpy per mole, hence the division.
                const FlashResult state =
                    flashPH(model(), feed.flows, t.pressure(stage), feed.enthalpy / feed.total);
                const double vapour = feed.total * state.vapourFraction;
                // The product is positive only if vapour and liquid both are, so a feed of one
                // phase can't pass the checks without testing the split.
                EXPECT_GT(vapour * (feed.total - vapour), 0) << split->id << " should have both phases";
                // The whole feed is counted one stage lower, so this stage lacks the vapour. Say
                // the feed is 0.1 with 0.04 of vapour: the surplus is -0.04 here and 0.04 on the
                // next stage. Skipping the reset below carries the -0.04 over, and the pair
                // balances.
                if (stage < t.last(0)) {
                    expectSame(-amount(own.flows), vapour, "vapour of " + split->id);
                    continue;
                }
                // The product contains the feed's liquid besides that of the stage, so what goes
                // on from the stage is negative by just that amount. Feed and product both count
                // on this stage, so its own balance must close.
                expectSame(-amount(t.goingOn(stage, false)), feed.total - vapour, "liquid of " + split->id);
            }
            expectSame(surplus.flows, t.none(), "balance of stage " + std::to_string(stage));
            expectSame(surplus.heat, 0, "heat of stage " + std::to_string(stage), typicalDuty);
            surplus = {};
        }
    }
}

void expectSummaries(const SolvedTower& t) {
    for (int section = 0; section < t.sections(); ++section) {
        const int top = t.first(section), bottom = t.last(section);
        // A furnace stage is a section of one stage. It has no reflux, boilup or second pressure
        // to compare.
        if (top == bottom) continue;
        SCOPED_TRACE("section " + std::to_string(section));
        // The lists count from 1, so the main column, section 0, has the first item.
        const auto result = [&](RealList list) { return t.block.reals(list)[section + 1]; };
        // The distillate is everything that leaves the top stage, in both phases, less the liquid
        // that runs down as reflux. For a stripper this is the vapour it returns to the column.
        const Flows reflux = t.goingOn(top, false), boilup = t.goingOn(bottom, true),
                    distillate = t.leaving(top, true) + t.leaving(top, false) - reflux;
        // The bottom product, without the liquid of a feed that joins it below the bottom stage.
        const bool joined = section == 0 && t.sheet.feeds.back().stage > bottom;
        // What leaves the stage as liquid excludes the feed's liquid, while the product would
        // include it.
        const Flows bottoms = joined ? t.leaving(bottom, false) : t.products(bottom, false);
        for (const auto& [basis, by] : {std::pair{SummaryBasis::Mole, By::Mole},
                                        {SummaryBasis::Mass, By::Mass},
                                        {SummaryBasis::Volume, By::Volume}}) {
            const auto row = [&](SummaryRow which) { return result(summaryList(basis, which)); };
            expectSame(row(SummaryRow::Distillate), amount(distillate, by), "distillate");
            expectSame(row(SummaryRow::Bottoms), amount(bottoms, by), "bottoms");
            expectSame(row(SummaryRow::Reflux), amount(reflux, by), "reflux");
            expectSame(row(SummaryRow::Boilup), amount(boilup, by), "boilup");
            expectSame(row(SummaryRow::RefluxRatio), amount(reflux, by) / amount(distillate, by), "reflux ratio");
            expectSame(row(SummaryRow::BoilupRatio), amount(boilup, by) / amount(bottoms, by), "boilup ratio");
        }
        // A top stage without a duty has no condenser, so the ratio is compared just for those
        // that have one.
        if (t.duty(top) != 0)
            expectSame(result(RefluxRatioUsed), amount(reflux) / amount(distillate), "stored reflux ratio");
        if (t.duty(bottom) != 0 && bottom != t.furnaceStage())  // a furnace doesn't count as a reboiler
            expectSame(result(BoilupRatioUsed), amount(boilup) / amount(bottoms), "stored boilup ratio");
        expectSame(result(CondenserDuty), t.duty(top), "condenser duty");
        expectSame(result(ReboilerDuty), t.duty(bottom), "reboiler duty");
        expectSame(result(TopPressure), t.pressure(top), "top pressure");
        expectSame(result(SecondPressure), t.pressure(top + 1), "second pressure");
    }
    // A vapour fraction belongs to the main column alone, so it is checked once, outside the loop.
    expectSame(t.block.reals(DistillateVapourFraction)[1], amount(t.products(1, true)) / amount(t.distillate()),
               "vapour in the distillate");

    // In the host's summary of the block, the condenser's duty includes the subcooling, and the reboiler's duty
    // includes the duty of a furnace on its stage.
    const double condenser = t.duty(1) + orZero(t.block.reals(SubcoolingDuty)[1]);
    // Reads the arguments of the last recorded call: first the condenser's duty, then the
    // reboiler's, then the furnace's.
    const std::vector<double>& duties = calls::last("HDB_MSTAS1").arguments;
    expectSame(orZero(duties.at(0)), condenser, "condenser in the block's summary");
    expectSame(duties.at(1), t.sheet.reboiler ? t.duty(t.last(0)) : 0, "reboiler in the block's summary");
    // A furnace on the reboiler's stage is already part of the reboiler's duty. Its own entry must
    // then be zero, or the host would count the heat twice.
    const bool separate = t.flashZone && !(t.sheet.reboiler && t.furnaceStage() == t.last(0));
    expectSame(duties.at(2), separate ? t.duty(t.furnaceStage()) : 0, "furnace in the block's summary");
}

void expectConnections(const SolvedTower& t) {
    for (const Connection& c : t.connections) {
        SCOPED_TRACE("connection " + std::to_string(c.number));
        const auto result = [&](RealList list) { return t.block.reals(list)[c.number]; };
        expectSame(result(ConnectionMassFlow), amount(t.flows(c), By::Mass), "mass");
        expectSame(result(ConnectionVolumeFlow), amount(t.flows(c), By::Volume), "volume");
        expectSame(result(ConnectionDrawPressure), t.pressure(c.from), "pressure");
        // The stored value is per mole, so it is multiplied by the flow before the comparison with
        // the total.
        expectSame(result(ConnectionReturnEnthalpy) * amount(t.flows(c)), t.returnEnthalpy(c), "enthalpy");
        // Without a duty the flow returns as it was drawn, so its temperature is that of the draw
        // stage.
        const double T = t.duty(c) != 0 ? t.returned(c).T : t.temperature(c.from);
        expectSame(result(ConnectionReturnTemperature), T, "return temperature");
        // The change is zero without a duty, so the comparison gets a scale of 100 degrees.
        expectSame(result(ConnectionTemperatureChange), T - t.temperature(c.from), "change", 100);
        // Without a duty the fraction follows from the phase drawn: true converts to 1 for vapour,
        // and false to 0 for liquid.
        expectSame(result(ConnectionReturnVapour), t.duty(c) != 0 ? t.returned(c).vapourFraction : c.vapour,
                   "vapour fraction", 1);
    }
    // Draws exclude the bottom liquid and the top vapour of a section.
    for (int section = 0; section < t.sections(); ++section)
        for (int stage = t.first(section); stage <= t.last(section); ++stage) {
            // A draw is what leaves the stage without going on to the next one. Water drawn below
            // stage 1 as a product of its own isn't part of the stored liquid draw, so it is taken
            // off.
            const auto drawn = [&](bool vapour) {
                Flows flows = t.leaving(stage, vapour) - t.goingOn(stage, vapour);
                for (const Product& p : t.sheet.products)
                    if (!vapour && stage > 1 && p.stage == stage && p.phase == StreamPhase::FreeWater)
                        flows -= t.stream(p.id);
                return amount(flows);
            };
            const std::string where = " drawn from stage " + std::to_string(stage);
            if (stage < t.last(section))
                expectSame(t.block.reals(LiquidSideDraw)[stage], drawn(false), "liquid" + where, 1e-3);
            if (stage > t.first(section))
                expectSame(t.block.reals(VapourSideDraw)[stage], drawn(true), "vapour" + where, 1e-3);
        }
}

/// Compares the copies of the stage profiles that the block stores by section: lists for the main column, tables
/// by stripper and stage, and for the furnace single words and lists of fractions.
void expectCopies(const SolvedTower& t) {
    // Pairs each profile with its three copies. For these values the furnace has a single word,
    // while the fractions in the next table need a list for the furnace too.
    const struct {
        RealList profile, column, strippers;
        RealWord furnace;
    } values[] = {{StageTemperature, ColumnTemperature, StripperTemperature, FurnaceStageTemperature},
                  {StagePressure, ColumnPressure, StripperPressure, FurnaceStagePressure},
                  {StageLiquid, ColumnLiquid, StripperLiquid, FurnaceStageLiquid},
                  {StageVapour, ColumnVapour, StripperVapour, FurnaceStageVapour},
                  {StageDuty, ColumnDuty, StripperStageDuty, FurnaceStageDuty}};
    const struct {
        RealList profile, column, strippers, furnace;
    } compositions[] = {
        {LiquidFraction, ColumnLiquidComposition, StripperLiquidComposition, FurnaceLiquidComposition},
        {VapourFraction, ColumnVapourComposition, StripperVapourComposition, FurnaceVapourComposition}};
    const int strippers = static_cast<int>(t.sheet.strippers.size());
    int longest = 0;
    for (const Stripper& s : t.sheet.strippers) longest = std::max(longest, s.stages);

    for (int section = 0; section < t.sections(); ++section)
        for (int stage = t.first(section), j = 1; stage <= t.last(section); ++stage, ++j) {
            const std::string what = "copy of stage " + std::to_string(stage);
            const bool column = section == 0, furnace = section > strippers;
            // The tables of the strippers put the values of one stage side by side. With two
            // strippers, stage 3 of the second is item (3 - 1) * 2 + 2 = 6. A value missing in the
            // profile is expected as zero in the copy.
            for (const auto& v : values)
                expectSame(column    ? t.block.reals(v.column)[j]
                           : furnace ? t.block.real(v.furnace)
                                     : t.block.reals(v.strippers)[(j - 1) * strippers + section],
                           orZero(t.block.reals(v.profile)[stage]), what);
            for (const auto& c : compositions) {
                // Here a stripper's stages are together, and each stripper takes as many rows as
                // the longest one. With 3 and 4 stages, the second stripper starts at row (2 - 1)
                // * 4 = 4 rather than 3.
                const int row = column || furnace ? j - 1 : (section - 1) * longest + j - 1;
                const auto list = t.block.reals(column ? c.column : furnace ? c.furnace : c.strippers);
                // Rows count from 0 but the list from 1, hence the added 1. A row has one fraction
                // for each component.
                expectSame(Flows(&list[row * model().size() + 1], t.none().size()), t.fractions(c.profile, stage),
                           what);
            }
        }
}

void expectShown(const SolvedTower& t, const PseudoStream& shown) {
    // Expects a flow in the state in which it leaves its stage.
    const auto expectFrom = [&](const Flows& flows, int stage, bool vapour) {
        expectSame(t.stream(shown.id), flows, shown.id);
        expectSame(t.state(shown.id).T, t.leavingTemperature(stage, vapour), shown.id);
        expectSame(t.state(shown.id).enthalpy, t.enthalpy(flows, stage, vapour), shown.id);
    };
    const auto expectDrawn = [&](const Connection& c) { expectFrom(t.flows(c), c.from, c.vapour); };
    // Expects a flow in the state after its heater or cooler, which can differ from the draw in
    // temperature and enthalpy.
    const auto expectReturned = [&](const Connection& c) {
        expectSame(t.stream(shown.id), t.flows(c), shown.id);
        expectSame(t.state(shown.id).T, t.returned(c).T, shown.id);
        expectSame(t.state(shown.id).enthalpy, t.returnEnthalpy(c), shown.id);
    };
    // Looked up when needed, since a pseudo stream of the main column has stripper 0, for which
    // the index would be -1.
    const auto stripper = [&]() -> auto& {
        return t.sheet.strippers[shown.stripper - 1];
    };
    // The entry counts stages from the top of its section, while the profiles number them through
    // all sections. Stripper 0 stands for the main column.
    const int top = t.first(shown.stripper), bottom = t.last(shown.stripper), stage = top + shown.stage - 1;
    const bool vapour = shown.phase == StreamPhase::Vapour;
    switch (shown.what) {
        case PseudoStream::Stage:
            return expectFrom(t.goingOn(stage, vapour), stage, vapour);
        case PseudoStream::StripperFeed:
            return expectDrawn(t.connection(stripper().drawStage, top));
        case PseudoStream::StripperVapour:
            return expectDrawn(t.connection(top, stripper().returnStage, true));
        case PseudoStream::StripperBottoms:
            // Without a bottoms return there is no connection to look up, and the pseudo stream
            // shows the liquid as it leaves the last stage.
            if (!stripper().bottomsReturn) return expectFrom(t.leaving(bottom, false), bottom, false);
            return expectReturned(t.connection(bottom, stripper().bottomsReturn->stage));
        case PseudoStream::PumparoundDraw:
            // The connections begin with the pumparounds in the order of the sheet, so a
            // pumparound's number gives its place directly.
            return expectDrawn(t.connections[shown.pumparound - 1]);
        case PseudoStream::PumparoundReturn:
            return expectReturned(t.connections[shown.pumparound - 1]);
    }
}

/// The duty of a heat product is the heat fed to its place, less the duty that the tower uses there.
void expectHeatProducts(const SolvedTower& t) {
    // Places without a heat product have an empty name and are skipped.
    const auto expectLeft = [&](const std::string& id, double fed, double duty) {
        if (!id.empty()) expectSame(t.heat(id), fed - duty, id, typicalDuty);
    };
    for (const HeatProduct& product : t.sheet.heatProducts) {
        double fed = 0;
        // Several heat feeds may go to the same stage, so their duties are summed.
        for (const HeatFeed& feed : t.sheet.heatFeeds) fed += feed.stage == product.stage ? feed.duty : 0;
        // A heat product without a stage belongs to a stripper or a pumparound, and is checked in
        // the loops below.
        if (product.stage != 0) expectLeft(product.id, fed, t.duty(product.stage));
    }
    int section = 0;
    for (const Stripper& s : t.sheet.strippers)
        expectLeft(s.heatProduct, t.heat(s.heatFeed), t.duty(t.last(++section)));
    for (const Pumparound& p : t.sheet.pumparounds)
        expectLeft(p.heatProduct, t.heat(p.heatFeed), t.duty(t.connection(p.drawStage, p.returnStage)));
}

/// Checks the host's records of a product: the state of its stage, and the conditions for another flash.
void expectRecords(const SolvedTower& t, const Product& product) {
    // Finds the first call of this name whose first argument is the product's stream. If there is
    // none, the list is empty, and at() throws, which fails the test.
    const auto recordOf = [&](const char* name) {
        const auto found = std::ranges::find_if(calls::all(), [&](const calls::Call& call) {
            return call.name == name && call.arguments[0] == static_cast<Real>(t.block.stream(product.id));
        });
        return found != calls::all().end() ? found->arguments : std::vector<double>{};
    };
    const bool vapour = product.phase == StreamPhase::Vapour, top = product.stage == 1;
    const bool water = top && product.phase == StreamPhase::FreeWater;
    // Free water and a subcooled liquid at the top are below their boiling point. A later flash
    // must therefore be given their temperature, or it would bring them to another state.
    const bool byTemperature = water || (top && !vapour && t.sheet.condenser == Condenser::Subcooled);
    EXPECT_EQ(recordOf("KU_GFLSKD").at(1), byTemperature ? 2 : 3) << product.id;
    EXPECT_EQ(recordOf("KU_GFLSKD").at(2), water ? 11 : top && t.sheet.freeWater ? 12 : 2) << product.id;

    const std::vector<double> state = recordOf("QSU_PEQPT4");
    expectSame(state.at(1), t.leavingTemperature(product.stage, vapour), product.id + " stage temperature");
    expectSame(state.at(2), t.pressure(product.stage), product.id + " stage pressure");
    const Flows fractions = t.fractions(vapour ? VapourFraction : LiquidFraction, product.stage);
    // Fractions add up to 1, so the enthalpy of such a "flow" is the enthalpy per mole that the
    // record has.
    expectSame(state.at(vapour ? 7 : 6), t.enthalpy(fractions, product.stage, vapour), product.id + " enthalpy");
}

// Runs all the comparisons on one solved tower. They don't change it, so their order is free; the
// overall enthalpy balance comes last as a check on the sum of everything.
TEST_P(EveryTower, DerivesWhatStreamsAndProfilesGive) {
    const SolvedTower t(block);
    expectStagesBalanced(t);
    expectSummaries(t);
    expectConnections(t);
    expectCopies(t);
    expectHeatProducts(t);
    for (const Product& product : t.sheet.products) expectRecords(t, product);
    for (const PseudoStream& shown : t.sheet.pseudoStreams) expectShown(t, shown);
    EXPECT_LT(balance(block).enthalpy, 1e-7);
}

/// The host asks for the results once more to get entropies and densities, which a flash of each outlet confirms.
TEST_P(EveryTower, GivesTheSameOutletsAgainWithTheirEntropies) {
    const TowerInput& sheet = block.input();
    // Without equilibrium, a flash could split a product: it may be above its boiling point, contain more water
    // than dissolves, or be a mixture of two liquids.
    const bool inEquilibrium =
        sheet.efficiencies.empty() && sheet.freeWaterStages.empty() && sheet.feeds.back().stage <= sheet.stages;
    // The outlets are copied now because the second calculation writes to the same streams.
    std::vector<std::pair<Int, streams::Material>> first;
    // Outlets may also be heat streams, which have no temperature or composition to compare.
    for (const Int outlet : block.call.outletList)
        if (streams::isMaterial(outlet)) first.emplace_back(outlet, streams::read(outlet));
    // Relies on the solution from the fixture: this mode asks for results and not for another
    // solve.
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    block.calculate(Library());
    ASSERT_TRUE(solved(block));
    for (const auto& [outlet, before] : first) {
        SCOPED_TRACE(streams::id(outlet));
        const streams::Material again = streams::read(outlet);
        expectSame(again.total, before.total, "flow");
        expectSame(again.T, before.T, "temperature");
        expectSame(again.enthalpy, before.enthalpy, "enthalpy");
        // An empty outlet has no state to flash, and its molar mass below would be zero divided by
        // zero.
        if (again.total == 0 || !inEquilibrium) continue;
        const FlashResult state = flashPH(model(), again.flows, again.P, again.enthalpy / again.total);
        // The stream has entropy and density per mass, the flash has entropy and volume per mole.
        // The molar mass converts between them, so both ratios below should be 1.
        const double molarMass = again.massFlow() / again.total;
        EXPECT_NEAR(again.entropy * molarMass / state.entropy, 1, 1e-4);
        EXPECT_NEAR(again.density * state.volume / molarMass, 1, 1e-4);
    }
}

/// The data sheet has no heat streams for a bottoms return, so the test moves the reboiler's heat streams there.
TEST(HeatProducts, OneTakesTheDutyOfABottomsReturn) {
    // The duty of the return is either entered directly or supplied by a heat stream; the two
    // cases must leave different amounts for the heat product.
    for (const bool fromStream : {false, true}) {
        TowerInput input = defaultCrudeTower();
        Stripper& diesel = input.strippers[1];
        input.heatProducts = {{"QRETURN"}};
        diesel.heatProduct = "QRETURN";
        diesel.bottomsReturn = {.stage = 20, .flow = {.mole = 0.01}};
        if (fromStream) {
            input.heatFeeds = {{.id = "QCOLD", .duty = -3e5}};
            diesel.heatFeed = "QCOLD";
        } else
            diesel.bottomsReturn->duty = -3e5;
        Tower tower(input);
        // Exchanges the stream numbers after the tower is built and before it runs. Item 2 is the
        // second stripper, which is index 1 in the input.
        std::swap(tower.ints(StripperHeatInlet)[2], tower.ints(StripperReturnHeatInlet)[2]);
        std::swap(tower.ints(StripperHeatOutlet)[2], tower.ints(StripperReturnHeatOutlet)[2]);
        tower.run(Library());
        ASSERT_TRUE(solved(tower));
        // The rest is the heat fed less the duty used. With the stream it is -3e5 - (-3e5) = 0;
        // with the entered duty nothing is fed, and 0 - (-3e5) = 3e5 remains.
        EXPECT_NEAR(SolvedTower(tower).heat("QRETURN"), fromStream ? 0 : 3e5, 1e-3)
            << "the part of the duty that no heat inlet supplies";
    }
}

TEST(HeatProducts, OneCountsAllHeatStreamsOfItsStage) {
    TowerInput input = defaultCrudeTower();
    // Two heat feeds of opposite sign on one stage: together they supply 3e5 - 1e5 = 2e5. The
    // stage uses the same 2e5, so nothing remains for QREST. If one feed were left out of either
    // sum, the rest would not be zero.
    input.heatFeeds = {{.id = "QHOT", .duty = 3e5, .stage = 20}, {.id = "QCOLD", .duty = -1e5, .stage = 20}};
    input.heatProducts = {{"QREST", 20}};
    Tower tower(input);
    tower.run(Library());
    expectSolved(tower);
    EXPECT_NEAR(SolvedTower(tower).heat("QREST"), 0, 1e-3) << "the stage uses all of the heat";
}

}  // namespace
}  // namespace whole_tower
