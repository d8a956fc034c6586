// The configuration's results for a tower's input, and its messages to the engineer.
#include "eo/config/configure.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "block/products.h"
#include "block/words/efficiencies.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/engine/settings.h"
#include "devhost/host/calls.h"
#include "devhost/host/output_units.h"
#include "eo/config/efficiencies.h"
#include "host/cu.h"
#include "tests/common.h"
#include "tests/eo/towers.h"

namespace {

using namespace tower;
using namespace tower::test;
using namespace tower::configuration;
using devhost::answers;
using Ints = std::vector<Int>;

// Copies a list of the block into a vector, which the expectations can compare with a literal and
// print on failure.
Ints stagesOf(Items<Int> list) {
    return {list.begin(), list.end()};
}

/// A tower that was configured once. A test can then change words that the input check or the set-up would refuse,
/// and configure again without these two steps.
struct Configured : ModelledTower {
    // Passes its arguments on to ModelledTower, so a test can start from a named case or from its
    // own input. A fatal assertion can't be used in a constructor, so a refused tower is only
    // recorded as a failure and the test goes on.
    template <class... Which>
    explicit Configured(const Which&... which) : ModelledTower(which...) {
        EXPECT_TRUE(host.configure());
    }
    // Clears the messages first, so that a test sees only those of the new run. The results are
    // overwritten in place, and the model and column of this object show the new ones.
    void again() const {
        devhost::messages::clear();
        EQXCFG({model, true});
    }
    // The order of the two members matters, because the column is initialized from the model. Both
    // are made before the constructor's body configures the tower, so they must read the block's
    // words when asked and not keep early values.
    Model model{block};
    const ColumnSection column = model.main();
};

TEST(Configuration, GivesEveryStreamInsideTheTowerBothItsEnds) {
    const Configured t(devhost::crudeTower("furnace"));
    using Row = std::array<Int, 5>;
    // Marks a stage that doesn't apply. It differs from 0: in the rows below a vapour stream has 0
    // as its liquid stage, while a liquid pumparound return has a missing vapour stage.
    const Int none = missingInt();
    std::vector<Row> feeds, draws;
    for (const FeedRecord& f : t.column.feeds())
        feeds.push_back({f.type, f.stage, f.flash, f.vapourStage, f.liquidStage});
    for (const DrawRecord& d : t.column.liquidDraws())
        draws.push_back({d.type, d.stage, d.target, d.outletPhase, d.direction});
    // The columns are type, stage, flash code, vapour stage and liquid stage. The third row leaves
    // the furnace with two phases: its liquid enters on stage 24 and its vapour one stage higher,
    // on 23. The rows on stages 8 and 15 are the pumparound returns, and those on 9 and 16 the
    // vapour from the strippers.
    EXPECT_EQ(feeds, (std::vector<Row>{{1, 24, 99, none, none},  // the crude, into the furnace
                                       {1, 28, 1, 28, 0},
                                       {4, 24, 0, 23, 24},
                                       {2, 8, -1, none, 8},
                                       {2, 15, -1, none, 15},
                                       {3, 9, 1, 9, 0},
                                       {3, 16, 1, 16, 0}}));
    // The columns are type, stage, target, outlet phase and direction. Stages 10 and 17 each feed
    // both a pumparound and a stripper, so a stage alone doesn't identify a draw; the type is
    // needed too.
    EXPECT_EQ(draws, (std::vector<Row>{{1, 1, 0, 0, 0},
                                       {1, 28, 0, 0, 0},
                                       {2, 10, 1, -1, 1},
                                       {2, 17, 2, -1, 1},
                                       {3, 10, 1, 0, 0},
                                       {3, 17, 2, 0, 0}}));
    // From here on, the numbers are places in the two lists above, counted from 1: feed 3 is the
    // furnace's row, feed 5 the return on stage 15, and draw 6 the last row, which leads to
    // stripper 2.
    EXPECT_EQ(t.column.furnace().feed, 3);
    EXPECT_EQ(t.column.pumparounds()[2].returnFeed, 5);
    EXPECT_EQ(t.column.strippers()[2].firstDraw, 6);
    EXPECT_EQ(t.model.section(2).feeds()[1].drawStage, 17);
    EXPECT_EQ(t.model.section(2).feeds()[2].inlet, t.tower.inlet("DIESSTM"));
    EXPECT_EQ(t.model.size().firstOfStrippers.variables, t.model.offset(1).variables + 1);
    // Each of the two strippers has a liquid coming in and a vapour going back. That makes four
    // connections, each with one element per component and five more.
    EXPECT_EQ(t.model.size().connections, 4 * (t.column.components() + 5));
    // With two blocks per stripper, stripper 1 starts at block 1, stripper 2 at 3, and a third
    // would start at 5.
    EXPECT_EQ(t.model.firstBlock(3), 5);
    for (const Real factor :
         {t.column.massFlowFactor(), t.column.dutyFactor(), t.model.section(2).liquidVolumeFactor()})
        EXPECT_EQ(factor, 1);
}

// The test doesn't clear the messages between the two runs, so a repeated warning would show up as
// a second 27.
TEST(Configuration, GivesMessagesAndFlashesFeedsOnlyTheFirstTime) {
    ModelledTower t("steam");
    t.host.configure();
    EXPECT_EQ(messageNumbers("EQXCFG"), Ints{27});
    const Int flashed = t.host.variables();
    // A later run uses the kept code instead of asking for the phases again. For steam at the
    // bottom the kept code has no effect, and the number of variables must not change.
    t.tower.ints(KeptFlashCodes)[2] = FlashCode::TwoPhase;
    t.host.configure();
    EXPECT_EQ(messageNumbers("EQXCFG"), Ints{27});
    EXPECT_EQ(t.host.variables(), flashed) << "bottom steam is vapour whatever was kept";

    ModelledTower cold("cold feed");
    cold.host.configure();
    const Int liquid = cold.host.variables();
    cold.tower.ints(KeptFlashCodes)[1] = FlashCode::TwoPhase;
    cold.host.configure();
    // Here the kept code does count: turning the liquid feed into a two-phase feed adds 4 * 3 + 15
    // = 27 variables.
    EXPECT_EQ(cold.host.variables(), liquid + 4 * 3 + 15);
}

// The feed on stage 5 needs the pressure given there, 2.1e5. Stage 9 lies below the last of the
// eight stages, so that feed gets the bottom pressure, 2.2e5.
TEST(Configuration, AsksForAFeedsPhasesAtThePressureOfItsStage) {
    for (const auto& [stage, pressure] : {std::pair{5, 2.1e5}, {9, 2.2e5}}) {  // the second is below the bottom
        TowerInput input = plainColumn();
        input.pressures = {{1, 2e5}, {5, 2.1e5}, {8, 2.2e5}};
        input.feeds[0].stage = stage;
        const Configured t(input, ModelledTower::OnlyChecked);
        EXPECT_EQ(devhost::calls::last("KTS_TWRMC_AUTO_PHASE").arguments, std::vector{pressure});
    }
}

// The result for a known convention serves as the reference, and each unknown code has to
// reproduce it in full.
TEST(Configuration, AFeedWithAnUnknownConventionEntersOnItsStage) {
    const Configured t("steam");
    const auto places = [&] {
        Ints all;
        // The convention itself is among the words compared, so the record must hold the code for
        // entering on the stage and not the unknown one from the input.
        for (const FeedRecord& f : t.column.feeds())
            for (const Int word : {f.stage, f.flash, f.convention, f.vapourStage, f.liquidStage})
                all.push_back(word);
        return all;
    };
    t.tower.ints(FeedConvention).fill(2, FeedEntry::OnStage);
    t.again();
    const Ints onStage = places();
    // A missing convention is treated like any other unknown code.
    for (const Int unknown : {Int{-1}, Int{0}, Int{4}, Int{7}, missingInt()}) {
        t.tower.ints(FeedConvention).fill(2, unknown);
        t.again();
        EXPECT_EQ(places(), onStage) << unknown;
    }
}

// Steam at the bottom counts as vapour, but with a reboiler the water feed may be liquid. It must
// then keep its liquid code, and no message is due.
TEST(Configuration, LiquidWaterIntoAReboilerStaysLiquid) {
    TowerInput input = steamColumn();
    input.reboiler = true;
    input.reboilerDuty = 1e6;
    input.feeds[1].temperature = 320;
    const Configured t(input, ModelledTower::OnlyChecked);
    EXPECT_EQ(t.column.feeds()[2].flash, FlashCode::Liquid);
    EXPECT_EQ(messageNumbers("EQXCFG"), Ints{});
}

// The two lookups take a stage and return a place in the list of liquid or vapour draws, not the
// number of the product: product 4 is the first vapour draw.
TEST(Configuration, AProductOfAWholePhaseIsADraw) {
    const Configured t("side products");
    t.tower.ints(ProductPhase)[3] = Phase::TotalLiquid;
    t.tower.ints(ProductPhase)[4] = Phase::TotalVapour;
    t.again();
    EXPECT_EQ(t.column.liquidProductOn(3), 3);
    EXPECT_EQ(t.column.vapourProductOn(7), 1);
}

// A product with one of these phase codes is left out of the lists, and a lookup on its stage
// answers 0.
TEST(Configuration, NeitherHydrocarbonBottomsNorWaterDrawnInTotalIsADraw) {
    const Configured t("steam");
    t.tower.ints(ProductPhase)[t.tower.outlet("BOTTOM")] = Phase::FirstLiquid;
    t.tower.ints(ProductPhase)[t.tower.outlet("WATER")] = Phase::TotalLiquid + Phase::FreeWater;
    t.tower.ints(ProductStage)[t.tower.outlet("WATER")] = 3;
    t.again();
    EXPECT_EQ(t.column.liquidProductOn(8), 0);
    EXPECT_EQ(t.column.liquidProductOn(3), 0);
    // The liquid lookup alone wouldn't notice a product that had ended up among the water draws,
    // so these are checked as well.
    EXPECT_FALSE(t.column.waterDrawsFrom(3).any());
}

// The strippers share the input tables, so each must pick out its own entries. Only the second
// gets a pressure and a bottoms return here, and only the first gets rated trays.
TEST(Configuration, EachStripperReadsItsOwnShareOfTheInput) {
    TowerInput input = devhost::defaultCrudeTower();
    input.strippers[1].topPressure = 1.9e5;
    input.strippers[1].bottomsReturn = {.stage = 20, .flow = {.mole = 0.01}, .duty = -1e5};
    input.trays = {{.stripper = 1, .from = 3, .to = 3, .diameter = 1.5, .spacing = 0.6, .updatesPressure = true}};
    const Configured t(input, ModelledTower::OnlyChecked);
    const ColumnSection first = t.model.section(1), second = t.model.section(2);
    // The negative duty of the return gives direction 1. The heat stream that is added below turns
    // it to -1, although the duty stays as it was.
    EXPECT_EQ(second.liquidDraws()[2].direction, 1);

    // The first entry of the pressure table belongs to the second stripper. Its stages become 1, 2
    // and 4, whereas the first stripper keeps 1, 3 and 4, with the 3 coming from its rated tray.
    t.tower.ints(StripperPressureStage)[1] = 2;
    t.tower.ints(StripperReturnHeatInlet)[2] = 1;
    // Runs the configuration of the strippers alone, with the main column's results still in place
    // from the first run.
    EQXSSCFG({t.model, false});
    EXPECT_EQ(stagesOf(first.pressureStages()), (Ints{1, 3, 4}));
    EXPECT_EQ(stagesOf(second.pressureStages()), (Ints{1, 2, 4}));
    EXPECT_EQ(second.liquidDraws()[2].direction, -1) << "a heat stream brings heat";
}

TEST(Configuration, TheHostsChoicesOutlastTheReset) {
    TowerInput input = plainColumn();
    input.components.insert(input.components.begin(), devhost::water());  // in none of the feeds
    input.feeds[0].fractions = {0, 0.3, 0.3, 0.4};
    Configured t(input);
    // The host counts in the full component list. Without the water, which no feed contains, its
    // component 3 is the second one, so both limits below must be 2.
    answers().keyComponents = {3, 3};
    ASSERT_TRUE(t.host.configure());
    // Written between two runs: the second run resets the thermo words and has to carry this
    // option over into them.
    t.column.options()[ModelOption::RowOption] = 7;
    t.again();
    EXPECT_EQ(t.column.firstInLiquid(), 2);
    EXPECT_EQ(t.column.lastInVapour(), 2);
    EXPECT_EQ(t.column.thermo()[Thermo::RowOption], 7);
}

// Two given values specify a pumparound. A runback can stand in for one of them, so a duty alone
// gives DutyOnly with a runback and Other without.
TEST(Configuration, KnowsWhatFixesAPumparound) {
    using enum PumparoundRecord::Specification;
    const struct {
        bool flow, duty, temperature, change, runback;
        PumparoundRecord::Specification expected;
    } rows[] = {
        {1, 1, 0, 0, 0, DutyAndFlow},        {1, 0, 1, 0, 0, TemperatureAndFlow}, {1, 0, 0, 1, 0, ChangeAndFlow},
        {0, 1, 1, 0, 0, DutyAndTemperature}, {0, 1, 0, 1, 0, DutyAndChange},      {0, 0, 1, 0, 1, Other},
        {0, 1, 0, 0, 1, DutyOnly},           {0, 0, 0, 1, 1, ChangeOnly},         {0, 1, 0, 0, 0, Other},
    };
    const Configured t("pumparound");
    for (const auto& row : rows) {
        // Given values are all -1, so only the presence of a value can decide the result, not its
        // size or sign.
        const auto give = [&](RealList list, bool it) { t.tower.reals(list)[1] = it ? -1 : missingReal(); };
        give(PumparoundMoleFlow, row.flow);
        give(PumparoundDuty, row.duty);
        give(PumparoundTemperature, row.temperature);
        give(PumparoundTemperatureChange, row.change);
        t.tower.integer(Runbacks) = row.runback;
        // This entry is written in every row, even if the count above is 0. The count has to
        // decide whether the runback exists.
        t.tower.ints(RunbackPumparound)[1] = 1;
        t.again();
        EXPECT_EQ(t.column.pumparounds()[1].specification, row.expected)
            << "flow " << row.flow << ", duty " << row.duty << ", temperature " << row.temperature << ", change "
            << row.change << ", runback " << row.runback;
    }
}

// A rise of 20 heats the liquid, so the return gets two phases and the engineer message 17. A fall
// of 20 leaves it liquid, without a message.
TEST(Configuration, APumparoundThatTheSolutionHeatsReturnsTwoPhases) {
    for (const auto& [change, phase] : {std::pair{20, FlashCode::TwoPhase}, {-20, FlashCode::Liquid}}) {
        TowerInput input = plainColumn();
        // Removes the duty that addPumparound gives, so that the temperature change takes its
        // place as a specification.
        addPumparound(input).duty = {};
        input.pumparounds[0].temperatureChange = change;
        const Configured t(input);
        EXPECT_EQ(t.column.pumparounds()[1].returnPhase, phase);
        EXPECT_EQ(messageNumbers("EQXCFG"), change > 0 ? Ints{17} : Ints{});
    }
}

// Follows the stripper's own reference to the feed that its liquid return makes in the main
// column. A heated return also loses the convention for liquids and enters on its stage, since it
// now brings vapour too.
TEST(Configuration, AStrippersHeatedReturnHasTwoPhasesWithoutAMessage) {
    for (const auto& [name, phase] : {std::pair{"liquid return that boils", FlashCode::TwoPhase},
                                      {"stripper with a liquid return", FlashCode::Liquid}}) {
        const Configured t(name);
        const FeedRecord& feed = t.column.feeds()[t.column.strippers()[1].liquidReturnFeed];
        EXPECT_EQ(feed.flash, phase);
        EXPECT_EQ(feed.convention, phase == FlashCode::Liquid ? FeedEntry::LiquidOnStage : FeedEntry::OnStage);
        EXPECT_TRUE(devhost::messages::all().empty()) << name;
    }
}

// Stage 6 has both a cooler and a heater, so it appears in both lists and twice among the duties.
// Stages 1 and 8 are listed as well, but their duties are unknown at first and don't count.
TEST(Configuration, ListsTheDutiesThatAreKnown) {
    const Configured t("heater and cooler on one stage");
    EXPECT_EQ(stagesOf(t.column.coolers()), (Ints{1, 6}));
    EXPECT_EQ(stagesOf(t.column.heaters()), (Ints{6, 8}));
    ASSERT_EQ(t.model.dutyCount(), 2) << "condenser and reboiler are free";
    // With the Newton solution and a given bottom duty, the reboiler's duty is no longer free, and
    // the count rises from 2 to 3.
    CU_NTCM23[Ntcm23::NewtonSolve] = True;
    t.tower.real(BottomDutyGiven) = 7e6;
    t.again();
    ASSERT_EQ(t.model.dutyCount(), 3);
    // The stages and the duties are parallel lists: 5e5 and 2e6 belong to stage 6, 7e6 to stage 8.
    EXPECT_EQ(Ints(t.model.dutyStages().data(), t.model.dutyStages().data() + 3), (Ints{6, 6, 8}));
    EXPECT_EQ(std::vector(t.model.duties().data(), t.model.duties().data() + 3), (std::vector{5e5, 2e6, 7e6}));
}

// A heater on an inner stage that also receives a heat stream is listed among the coolers. On the
// last stage this doesn't happen.
TEST(Configuration, AHeaterBesideAHeatStreamIsACoolerOnAnInnerStageOnly) {
    TowerInput input = plainColumn();
    input.heatFeeds = {{.id = "HEAT", .duty = 2e6, .stage = 6}};
    input.heaters = {{6, 5e5}};
    const Configured t(input);
    EXPECT_EQ(stagesOf(t.column.coolers()), (Ints{1, 6}));
    // Moves the heat stream and the heater together to stage 8, so that they still share a stage
    // and only its place in the column differs.
    t.tower.ints(FeedStage)[t.tower.inlet("HEAT")] = t.tower.ints(HeaterStage)[1] = 8;
    t.again();
    EXPECT_EQ(stagesOf(t.column.coolers()), Ints{1});
}

// Each row makes one table too small or one entry impossible. The run must report it, count it as
// an error and leave the model's sizes at zero.
TEST(Configuration, CountsWhatIsWrongAndWritesNoFurtherThanItsTables) {
    using Tower = const devhost::Tower&;
    const struct {
        const char *name, *tower;
        void (*change)(Tower);
        Ints messages;
    } rows[] = {
        {"one stage", "plain", [](Tower t) { t.integer(Stages) = 1; }, {1}},
        {"more stages than room", "plain", [](Tower t) { t.integer(PressureStageTable.words) = 9; }, {1}},
        {"vapour draws", "side products", [](Tower t) { t.integer(VapourDrawTable.slots) = 1; }, {5}},
        {"liquid draws", "side products", [](Tower t) { t.integer(LiquidDrawTable.slots) = 1; }, {7}},
        {"draws below the column",
         "side products",
         [](Tower t) { t.ints(ProductStage)[3] = t.ints(ProductStage)[4] = 9; },
         {6, 8}},
        {"water draws",
         "steam",
         [](Tower t) {
             // Two faults at once: a table with a single slot, and a draw on stage 9 of a column
             // with eight stages. They give messages 9 and 10; the 27 is the usual one for this
             // tower's bottom steam.
             t.integer(WaterDrawTable.slots) = 1;
             t.ints(ProductStage)[3] = 9;
         },
         {9, 10, 27}},
        {"heaters", "stage duties", [](Tower t) { t.integer(HeaterTable.words) = 1; }, {14}},
        {"heater below the column", "stage duties", [](Tower t) { t.ints(HeaterStage)[1] = 9; }, {15}},
        {"two coolers on a stage",
         "heater and cooler on one stage",
         [](Tower t) { t.ints(ProductStage)[4] = 6; },
         {13}},
        {"pumparounds", "pumparound", [](Tower t) { t.integer(PumparoundTable.slots) = 1; }, {18}},
        {"no room for the returns", "thermal vapour", [](Tower t) { t.integer(FeedTable.slots) = 3; }, {27}},
        {"water that never evaporates",
         "steam",
         [](Tower t) {
             // The swap moves the water to fifth place. With 4 as the last component in the
             // vapour, the water lies just outside the range.
             std::swap(t.ints(ComponentList)[1], t.ints(ComponentList)[5]);
             t.ints(ThermoTable.start)[Thermo::LastInVapour] = 4;
         },
         {26, 27}},
        {"a water draw without water", "plain", [](Tower t) { t.real(DecantToProduct) = 1; }, {25}},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        // Every row needs a new tower, since the change before it has left its input unusable.
        const Configured t(row.tower);
        row.change(t.tower);
        t.again();  // the lists detect a write after their last entry
        EXPECT_EQ(messageNumbers("EQXCFG"), row.messages);
        EXPECT_GT(t.model.error, 0);
        // Empty counts keep a build from using the sizes that were worked out before the error was
        // found.
        EXPECT_EQ(t.model.size().model, Counts{});
    }
}

/// The main column's heaters must leave the last slot of their table free. A stripper's heaters may fill their
/// whole table.
TEST(Configuration, AcceptsFullTablesOfHeaters) {
    {
        Configured t("stage duties");
        // One word more than the heaters need is the smallest table that the main column accepts.
        t.tower.integer(HeaterTable.words) = t.column.heaters().count() + 1;
        EXPECT_TRUE(t.host.configure());
    }
    Configured t(devhost::crudeTower("reboiler"));
    // Makes sure that the section has exactly one heater. Otherwise the table of one word wouldn't
    // be full and the test would prove nothing.
    ASSERT_EQ(ColumnSection(t.block, 2).heaters().count(), 1);
    t.tower.integer(HeaterTable.words) = 1;
    EXPECT_TRUE(t.host.configure());
}

TEST(Configuration, DropsTheDrawsOfWaterThatNeverCondenses) {
    Configured t("water with the distillate");
    EXPECT_EQ(t.column.water(), 1);
    // The water has a draw of its own at first, with -1 in place of a stage. It has to be gone
    // after the next run.
    EXPECT_EQ(t.column.liquidDraws()[3].stage, -1);
    // Liquid now starts at component 2, which leaves out component 1, the water. Without liquid
    // water there is nothing to draw or to mix into the first draw.
    answers().keyComponents = {2, 4};
    ASSERT_TRUE(t.host.configure());
    EXPECT_EQ(t.column.water(), 0);
    EXPECT_EQ(t.column.waterDraws().count(), 0);
    EXPECT_EQ(t.column.liquidDraws().count(), 2);
    EXPECT_EQ(t.column.liquidDraws()[1].mixCode, 0);

    // The key components 2 and 4 from above are still set, but component 5 isn't among the
    // dependent ones now. The limits therefore go back to the full range, 1 to 5.
    answers().dependentComponents = {1, 4};
    ASSERT_TRUE(t.host.configure());
    EXPECT_EQ(t.column.firstInLiquid(), 1) << "key components need all components to be dependent";
    EXPECT_EQ(t.column.lastInVapour(), 5);
}

TEST(Configuration, HasAPressureWhereverTheSlopeChanges) {
    using Range = std::array<Int, 2>;
    // The comma evaluates its left side first, so the missing value is read after a tower has been
    // set up, and before the temporary tower is destroyed.
    const Int missing = (Configured("plain"), missingInt());
    // The expected lists begin with stage 1 and end with stage 8, whether or not these are given,
    // and are sorted without duplicates. Rated trays from 3 to 4 add 3, 4 and also 5, the stage
    // below them. A start of 0 counts as 1, and a missing end as the last stage. A range such as 5
    // to 4 is empty and switches the rating off.
    const struct {
        const char* name;
        Ints given;
        std::vector<Range> drops;
        Range rated;
        Ints expected;
        Int trays;
    } rows[] = {
        {"two pressures", {1, 4}, {}, {5, 4}, {1, 4, 8}, 0},
        {"pressure of the last stage", {8}, {}, {30, 20}, {1, 8}, 0},
        {"unsorted pressures", {8, 2, 2}, {}, {5, 4}, {1, 2, 8}, 0},
        {"pressure drops", {1}, {{1, 3}, {4, 6}}, {5, 4}, {1, 3, 6, 8}, 0},
        {"rated trays", {1, 8}, {}, {3, 4}, {1, 3, 4, 5, 8}, 2},
        {"rated trays from stage 0", {4}, {}, {0, 2}, {1, 2, 3, 4, 8}, 2},
        {"rated trays without an end", {1}, {}, {7, missing}, {1, 7, 8}, 2},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        const Configured t("rated trays");
        // Only the first entries, up to this count, are valid. What an earlier input left behind
        // them must not appear in the result.
        t.tower.integer(PressureEntries) = std::ssize(row.given);
        std::ranges::copy(row.given, t.tower.ints(PressureStage).data());
        for (const auto& [from, to] : row.drops) {
            // The lists count from 1, so the raised count is also the number of the new entry.
            const Int entry = ++t.tower.integer(PressureDropSegments);
            t.tower.ints(PressureDropFrom)[entry] = from;
            t.tower.ints(PressureDropTo)[entry] = to;
        }
        t.tower.ints(TrayRatingStart)[1] = row.rated[0];
        t.tower.ints(TrayRatingEnd)[1] = row.rated[1];
        t.again();
        EXPECT_EQ(stagesOf(t.column.pressureStages()), row.expected);
        EXPECT_EQ(t.column.ratedSections()[1].trays(), row.trays);
    }
}

/// Returns the efficiency of each stage in the model, in percent, or 0.
std::vector<Real> valuesByStage(const ColumnSection& section, EfficiencyOf kind, Int component) {
    // A stage's record doesn't hold its efficiency but points into a shared list of entries,
    // counted from 1, whereas at() counts from 0.
    const auto entries = efficiencyEntries(section, kind).list;
    const auto value = [&](Int entry) { return entries.at(entry - 1).value; };
    std::vector<Real> values;
    for (Int j = 1; j <= section.stages(); ++j) {
        const EfficiencyRecord& e =
            kind == EfficiencyOf::Thermal ? section.thermalEfficiency(j) : section.efficiency(j, component);
        // The next entry is read only if the stage lies between two entries. After the last entry
        // there may be none, and at() would throw.
        const Real rise = e.kind != 0 && e.interpolated() ? value(e.entry + 1) - value(e.entry) : 0;
        // With 0.9 on stage 3 and 0.7 on stage 7, stage 4 has a share of a quarter: 0.9 - 0.25 *
        // 0.2 = 0.85, so 85. Rounding to whole percents allows an exact comparison.
        values.push_back(e.kind == 0 ? 0 : std::round(100 * (value(e.entry) + e.share(j) * rise)));
    }
    return values;
}

TEST(Configuration, SpreadsEfficienciesOverTheStagesWhereTheyMeanSomething) {
    using enum EfficiencyOf;
    using devhost::ThermalPhase;
    // A given range holds its first stage, last stage, value, stripper and component. With 0 as
    // the last stage the value belongs to one stage, and the stages between two such values are
    // interpolated; beyond them the nearest value continues. Real ranges hold on their own stages
    // only and leave the others at 0.
    const struct {
        const char* name;
        EfficiencyOf kind;
        std::vector<devhost::EfficiencyRange> given;
        std::vector<Real> percent;
        Ints warnings = {};
        // Has two uses: for stage and component efficiencies it selects the Murphree kind, for
        // thermal ones the liquid phase.
        bool murphreeOrLiquid = false;
    } rows[] = {
        {"one stage", Stage, {{5, 0, .8}}, {80, 80, 80, 80, 80, 80, 80, 80}},
        {"entered from the bottom up", Stage, {{7, 0, .7}, {3, 0, .9}}, {90, 90, 90, 85, 80, 75, 70, 70}},
        {"no vapour enters the reboiler",
         Stage,
         {{4, 0, .9}, {8, 0, .7}},
         {90, 90, 90, 90, 85, 80, 75, 0},
         {20},
         true},
        {"the later range holds", Stage, {{2, 7, .9}, {4, 5, .8}}, {0, 90, 90, 80, 80, 90, 90, 0}},
        {"by component",
         Component,
         {{2, 0, .9, 0, "NC5"}, {3, 0, .9, 0, "PC385"}, {5, 0, .7, 0, "PC385"}},
         {90, 90, 90, 80, 70, 70, 70, 70}},
        {"ranges by component",
         Component,
         {{6, 8, .7, 0, "PC385"}, {2, 3, .9, 0, "PC385"}, {2, 2, .8, 0, "NC5"}},
         {0, 90, 90, 0, 0, 70, 70, 0},
         {22},
         true},
        {"no vapour leaves the condenser", Thermal, {{1, 8, .8}}, {0, 80, 80, 80, 80, 80, 80, 0}, {23, 24}},
        {"no liquid enters the condenser", Thermal, {{1, 0, .8}}, {0, 80, 80, 80, 80, 80, 80, 80}, {23}, true},
        {"a stripper's ranges", Stage, {{3, 3, .7, 1}, {1, 2, .9, 1}}, {90, 90, 70}},
        {"below an inner range the outer one continues", Stage, {{1, 3, .9, 1}, {2, 2, .7, 1}}, {90, 70, 90}},
        {"a stripper's components",
         Component,
         {{1, 0, .9, 1, "PC385"}, {3, 0, .7, 1, "PC385"}},
         {90, 80, 0},
         {4},
         true},
        {"a stripper's heat", Thermal, {{1, 3, .8, 1}}, {80, 80, 0}, {7}},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        TowerInput input = plainColumn();
        // The stripper is added for every row, so that ranges of the main column are also tested
        // for not leaking from or into another section.
        addStripper(input);
        (row.kind == Thermal ? input.thermalEfficiencies : input.efficiencies) = row.given;
        input.murphree = row.murphreeOrLiquid;
        input.thermalPhase = row.murphreeOrLiquid ? ThermalPhase::Liquid : ThermalPhase::Vapour;
        const Configured t(input, ModelledTower::OnlyChecked);
        // The ranges of a row all belong to one section, so the first one tells which section to
        // read and which routine's warnings to expect.
        const int stripper = row.given[0].stripper;
        // Component 2 is the one that is compared. The values given for NC5 in some rows must
        // therefore not show in its profile.
        EXPECT_EQ(valuesByStage(t.model.section(stripper), row.kind, 2), row.percent);
        EXPECT_EQ(messageNumbers(stripper == 0 ? "EQXCFG" : "EQXSCFG"), row.warnings);
    }
}

// Moving the water draw to stage 3 makes that stage one with free water, and its efficiency drops
// to 0 while its neighbours keep theirs.
TEST(Configuration, AFreeWaterStageHasNoThermalEfficiency) {
    const Configured t("thermal liquid");
    t.tower.ints(ProductStage)[t.tower.outlet("WATER")] = 3;
    t.again();
    EXPECT_EQ(valuesByStage(t.column, EfficiencyOf::Thermal, 0), (std::vector<Real>{0, 80, 0, 80, 80, 80, 80, 0}));
}

// A range works only where its phase enters the stage from outside. Liquid reaches stage 1 here
// thanks to the pumparound, so both stages of the first range count; no vapour enters stage 8, so
// the second range holds on stage 7 alone.
TEST(Configuration, AThermalRangeAppliesWhereItsPhaseEnters) {
    TowerInput input = plainColumn();
    addPumparound(input).returnStage = 1;
    input.thermalPhase = devhost::ThermalPhase::Vapour;
    input.thermalEfficiencies = {{1, 2, 0.9}, {7, 8, 0.8}};
    const Configured t(input, ModelledTower::OnlyChecked);
    // The input has one phase for all ranges. To mix two phases, the word of the first range is
    // changed after the set-up, and the tower is configured again.
    t.tower.ints(ThermalSectionType)[1] = static_cast<Int>(devhost::ThermalPhase::Liquid);
    t.again();
    Ints kinds;
    for (Int stage = 1; stage <= 8; ++stage) kinds.push_back(t.column.thermalEfficiency(stage).kind);
    EXPECT_EQ(kinds, (Ints{2, 2, 0, 0, 0, 0, 1, 0})) << "the pumparound brings liquid to the top";
}

// Searches everything written to the error unit for a part of a line, because these texts are
// listings and not numbered messages.
bool listed(const std::string& text) {
    return std::ranges::any_of(devhost::unitLines(devhost::engine::errorUnit),
                               [&](const std::string& line) { return line.find(text) != std::string::npos; });
}

TEST(Configuration, AnErrorOfAnyStripperOrConnectionLeavesNoModel) {
    // Each call gets its own tower, changes a limit and expects three things: a refusal, a model
    // without variables, and a line that states the size that was needed.
    const auto fails = [](const char* said, auto change) {
        ModelledTower t("example crude");
        change(t.tower);
        EXPECT_FALSE(t.host.configure());
        EXPECT_EQ(t.host.variables(), 0);
        EXPECT_TRUE(listed(said)) << said;
    };
    fails("Too many internal connections   80", [](auto& t) { t.integer(PairBlocks) = 3; });
    // One less than the five blocks that this tower needs. Together they hold the 80 connections
    // of the line above, 16 in each.
    fails("Too many internal connection blocks    5", [](auto& t) { t.integer(ConnectionBlockLimit) = 4; });

    const Configured t("example crude");
    // The number of stages is spoiled in the configured record itself, past the input check. Only
    // the strippers are configured again, so the error can come from nowhere else.
    t.column.strippers()[1].stages = 99;
    EQXSSCFG({t.model, false});
    // The second stripper is handled after the faulty one and must not reset the error count.
    EXPECT_EQ(t.model.error, 1) << "the second stripper is sound";
}

TEST(Configuration, ListsMoreAtHigherLevels) {
    // Gives the lowest level at which each text has to appear; at higher levels it must still be
    // there.
    const std::pair<Int, const char*> firstAt[] = {
        {5, "Column Sizes"},
        {5, "Design Specs Sizes"},
        {5, "Component Efficiencies for "},
        {5, "Stage Efficiency Flags for stripper "},
        {10, "Liquid Return Feed to Main Shell:"},
        {10, " Vary variable local index = "},
        {20, "Configuration Arrays after expansion"},
    };
    TowerInput input = plainColumn();
    // Applies the changes of two cases to the same input, so that one tower has everything that
    // the listings describe.
    for (const char* name : {"stripper with a liquid return", "purity"}) modelCase(name).change(input);
    input.efficiencies = {{1, 2, 0.9, 1, "NC5"}};
    // Tests each threshold from both sides: 4 and 5, 9 and 10, 19 and 20.
    for (const Int level : {4, 5, 9, 10, 19, 20}) {
        ModelledTower t(input);
        t.tower.ints(DiagnosticLevels)[1] = level;
        ASSERT_TRUE(t.host.configure());
        // Each text is checked at every level, so one that appears too early fails just like one
        // that is absent.
        for (const auto& [from, text] : firstAt) EXPECT_EQ(listed(text), level >= from) << level << text;
    }
}

}  // namespace
