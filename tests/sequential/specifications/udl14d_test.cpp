// Design specifications and their manipulated variables, from the input to the column solver's arrays.
#include <gtest/gtest.h>

#include <cmath>

#include "block/flows.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "devhost/tower/crude_tower.h"
#include "host/pool.h"
#include "sequential/specifications/spec_weight.h"
#include "sequential/specifications/varies.h"
#include "tests/common.h"
#include "tests/sequential/prepared_tower.h"

using namespace tower;
using devhost::defaultCrudeTower;
using devhost::TowerInput;

namespace {

/// The crude tower with these specifications, ready for set-up step D.
struct SpecifiedTower : PreparedTower {
    // Steps A and C must run first, because step D works on the arrays that they fill. Clearing
    // the messages afterwards lets messageNumbers() report step D alone. The checks are EXPECT,
    // since GoogleTest's ASSERT returns from the function and can't be used in a constructor.
    explicit SpecifiedTower(const TowerInput& input) : PreparedTower(input) {
        EXPECT_EQ(UDL14A(block), 0);
        EXPECT_EQ(UDL14C(block), 0);
        devhost::messages::clear();
    }
    // The input has to be complete before the base class is built from it, so the lambda makes it
    // on the spot and the other constructor does the rest.
    explicit SpecifiedTower(std::vector<devhost::DesignSpec> specifications)
        : SpecifiedTower([&] {
              TowerInput input = defaultCrudeTower();
              input.specifications = std::move(specifications);
              return input;
          }()) {}

    // The place of the steps is looked up at the call, so the result has a meaning once UDL14D or
    // MVARMF has filled them. Manipulated variables count from 1.
    Real step(Int vary = 1) const { return block.rworkAt(CU_NTCM11[Ntcm11::VaryStep])[vary]; }
    Int item(Int vary = 1) const { return block.iworkAt(CU_NTCM11[Ntcm11::VaryItem])[vary]; }
    /// Makes the next run continue from this value of the first manipulated variable.
    void continueFrom(Real value) {
        // A stored value is taken over if its identity matches the variable of this run. Code,
        // stripper, stage and pumparound are therefore copied from the current specification, and
        // a test that wants a mismatch changes one of them after this call.
        block.freshStart = false;
        block.integer(StoredVaries) = 1;
        for (const auto& [stored, now] : {std::pair{StoredVaryCode, SpecVaryCode},
                                          {StoredVaryStripper, SpecVaryStripper},
                                          {StoredVaryStage, SpecVaryStage},
                                          {StoredVaryPumparound, SpecVaryPumparound}})
            block.ints(stored)[1] = block.ints(now)[1];
        // A varied feed is identified by its stream number, kept in the word that otherwise holds
        // the pumparound. This must follow the loop, which has just written that word. Feeds count
        // from 1 and inletList from 0, hence the - 1.
        if (const Int feed = block.ints(SpecVaryFeed)[1]; given(feed))
            block.ints(StoredVaryPumparound)[1] = block.host.inletList[feed - 1];
        block.reals(VaryValue)[1] = value;
    }
    // The first index is the specification and the second the word within its row, so (2, 1) is
    // the first word of the second specification. The number of specifications must be the one
    // with which step D laid out the table.
    Table<Int> table(Ntcm11 word) const { return {block.iworkAt(CU_NTCM11[word]), block.count(DesignSpecs)}; }
};

/// Returns a valid specification, for tests of its manipulated variable.
devhost::DesignSpec temperature(devhost::Vary vary) {
    // A temperature on stage 12 passes the checks of step D, so an error in these tests comes from
    // the manipulated variable.
    return {.type = "TEMP", .value = 500, .stage = 12, .vary = std::move(vary)};
}

}  // namespace

TEST(SpecWeight, FollowsTargetAndScale) {
    const struct {
        Int type;
        Real target, scale, given, weight;
    } cases[] = {
        {2, 0.97, 0.97, 4, 2 * 0.003 / 0.97},  // close to 1: a tenth of the rest
        {1, 0.5, 0.5, 1, 0.005 / 0.5},
        {1, 0.01, 0.01, 1, 0.001 / 0.01},
        {1, 0, 1, 1, 1e-6},
        {4, 0, 1e6, 9, 0.01 * 1e6},
        {4, -2e6, 2e6, 4, 0.02},  // a cooling duty is negative
        {13, 30, 15, 1, 0.02},
        {18, 500, 500, 4, 0.004},
    };
    for (const auto& c : cases) {
        const auto weight = specWeight(designSpecType(c.type), c.target, c.scale, c.given);
        // A refused target gives an empty optional, so this must hold before the weight is read.
        ASSERT_TRUE(weight) << c.type << " at " << c.target;
        // The weights run from 1e-6 to 1e4, so the tolerance is relative.
        EXPECT_NEAR(*weight, c.weight, 1e-12 * c.weight) << c.type << " at " << c.target;
    }
    // A fraction above 1 and a negative target of type 12 get no weight.
    EXPECT_FALSE(specWeight(designSpecType(1), 1.1, 1, 1));
    EXPECT_FALSE(specWeight(designSpecType(12), -1, 1, 1));
    // A target of 0 can't be its own scale. Without a basis the scale falls back to 1e6, in moles
    // to 1.
    EXPECT_EQ(defaultSpecScale(SpecKind::DutyOrFlow, Basis::None, 0), 1e6);
    EXPECT_EQ(defaultSpecScale(SpecKind::DutyOrFlow, Basis::Mole, 0), 1);
}

// With no stored value the start comes from the input, and the step is a thousandth of its size.
// The absolute value keeps the step positive for a duty that removes heat. A temperature gets a
// fixed step of 0.1.
TEST(Varies, StartFromWhatTheColumnSpecifies) {
    const TowerInput input = defaultCrudeTower();
    // The input's list counts from 0 and .pumparound from 1, so pumparounds[1] is pumparound 2 of
    // the first case.
    const Real duty = *input.pumparounds[1].duty, flow = *input.pumparounds[0].flow.mole;
    const struct {
        devhost::Vary vary;
        Real value, step;
    } cases[] = {
        {{.type = "PA-DUTY", .pumparound = 2}, duty, 1e-3 * std::abs(duty)},
        {{.type = "MOLE-PA-FLOW", .pumparound = 1}, flow, 1e-3 * flow},
        {{.type = "FURN-TEMP"}, *input.furnace.temperature, 0.1},
        {{.type = "DUTY", .stage = 20}, 0, 1e6},  // the value 0 gives no step size
    };
    for (const auto& c : cases) {
        SpecifiedTower crude({temperature(c.vary)});
        ASSERT_EQ(UDL14D(crude.block), 0) << c.vary.type;
        EXPECT_DOUBLE_EQ(crude.block.reals(VaryValue)[1], c.value) << c.vary.type;
        EXPECT_DOUBLE_EQ(crude.step(), c.step) << c.vary.type;
    }
}

/// A value beyond a single bound or a physical limit is moved to it.
TEST(Varies, KeepToTheirLimits) {
    // The step follows the value that is kept, not the stored one: a duty of -5e6 is moved to its
    // bound of -2e6 and then gets the step 2e3, not 5e3. For T1 the physical limit of 5000 is
    // stricter than the given bound of 7000, so 6000 is cut to 5000. The distillate has no given
    // bound, yet it is raised to 1e-8 of the feed.
    const struct {
        devhost::Vary vary;
        Real value, kept, step;  // flows as shares of the total feed
    } cases[] = {
        {{.type = "MOLE-D"}, 1e-14, 1e-8, 1e-4},
        {{.type = "T1", .upper = 7000}, 6000, 5000, 0.1},
        {{.type = "PA-DUTY", .pumparound = 1, .lower = -2e6}, -5e6, -2e6, 2e3},
        {{.type = "PA-DUTY", .pumparound = 1, .upper = -3e6}, -1e6, -3e6, 3e3},
    };
    for (const auto& c : cases) {
        SpecifiedTower crude({temperature(c.vary)});
        // This first run prepares the list that VaryList hands to MVARMF. MVARMF then runs alone
        // on the stored value.
        ASSERT_EQ(UDL14D(crude.block), 0) << c.vary.type;
        const Real unit = c.vary.type == "MOLE-D" ? CU_NTCOL7[Ntcol7::TotalFeed] : 1;
        crude.continueFrom(c.value * unit);
        ASSERT_EQ(MVARMF(crude.block, VaryList(crude.block)), 0) << c.vary.type;
        EXPECT_DOUBLE_EQ(crude.block.reals(VaryValue)[1], c.kept * unit) << c.vary.type;
        EXPECT_DOUBLE_EQ(crude.step(), c.step * unit) << c.vary.type;
    }
}

/// The second run starts from the first one's values, if they are still within their bounds.
TEST(Varies, AreRestoredWithinTheirBounds) {
    // Where upper is set, the variable has two bounds, and a value outside isn't moved to the
    // nearer one as with a single bound: 0.25 is above 0.2, so the start is the product's 0.1 from
    // the input. A stored stage of 13 doesn't match the varied 12, so that value counts as another
    // variable's.
    const struct {
        const char* story;
        std::optional<double> upper;
        Int storedStage;  // identifies the stored manipulated variable
        Real value;
    } cases[] = {
        {"known again", {}, 12, 0.25},
        {"bounds still hold", 0.3, 12, 0.25},
        {"upper bound was lowered: back to the input", 0.2, 12, 0.1},
        {"another stage was varied", {}, 13, 0.1},
    };
    for (const auto& c : cases) {
        auto input = defaultCrudeTower();
        input.products.push_back({.id = "SIDE", .stage = 12, .flow = {.mole = 0.1}});
        input.specifications = {temperature({.type = "MOLE-LPROD", .stage = 12, .lower = 0, .upper = c.upper})};
        SpecifiedTower crude(input);
        crude.continueFrom(0.25);
        // Must follow continueFrom(), which stores the current stage and would undo the mismatch.
        crude.block.ints(StoredVaryStage)[1] = c.storedStage;
        ASSERT_EQ(UDL14D(crude.block), 0) << c.story;
        const SpecifiedFlows draws(crude.block, SpecifiedFlows::liquidProduct);
        EXPECT_DOUBLE_EQ(crude.block.reals(VaryValue)[1], c.value) << c.story;
        EXPECT_DOUBLE_EQ(draws.value[12], c.value) << c.story;
        // The negative basis marks a flow that is varied rather than fixed.
        EXPECT_EQ(draws.basis[12], -Basis::Mole) << c.story;
    }
}

// Stage 28 is the last of the main column, so what runs back from it is also the bottoms flow.
// Both places must get the stored 0.25, which differs from the input's 0.2 to show that the value
// was really restored.
TEST(Varies, ARestoredRunbackOfTheLastStageIsTheBottoms) {
    auto input = defaultCrudeTower();
    input.runbacks = {{.stage = 28, .flow = {.mole = 0.2}, .dutyStage = 20}};
    input.specifications = {temperature({.type = "MOLE-RUNBACK", .stage = 28})};
    SpecifiedTower crude(input);
    crude.continueFrom(0.25);
    ASSERT_EQ(UDL14D(crude.block), 0);
    EXPECT_EQ(SpecifiedFlows(crude.block, SpecifiedFlows::stageLiquid).value[28], 0.25);
    EXPECT_EQ(SpecifiedFlows(crude.block, SpecifiedFlows::bottoms).value[1], 0.25);
}

/// A mass flow keeps its basis in every run, while the column gets moles.
TEST(Varies, FeedFlowsKeepTheirBasis) {
    SpecifiedTower crude({temperature({.type = "FEED-FLOW", .feed = "MAINSTM"})});
    ASSERT_EQ(UDL14D(crude.block), 0);
    const Int feed = crude.host.inlet("MAINSTM");
    // Copied before the second run, which overwrites the flow.
    const Real moles = crude.block.rwork(FeedFlow)[feed];
    EXPECT_NEAR(crude.block.reals(VaryValue)[1], 2.4, 0.01);

    // At the same composition, twice the mass is twice the moles, so the conversion can be checked
    // without knowing the molar mass.
    const Real mass = 2 * crude.block.reals(VaryValue)[1];
    crude.continueFrom(mass);
    ASSERT_EQ(MVARMF(crude.block, VaryList(crude.block)), 0);
    EXPECT_DOUBLE_EQ(crude.block.reals(VaryValue)[1], mass);
    EXPECT_NEAR(crude.block.rwork(FeedFlow)[feed], 2 * moles, 1e-9);
}

/// The stored value may belong to another feed, because the host may have changed the varied feed.
TEST(Varies, FeedsStartFromTheirOwnFlowUnlessTheStoredOneIsTheirs) {
    SpecifiedTower crude({temperature({.type = "MOLE-FEED", .feed = "CRUDE"})});
    const Int feed = crude.host.inlet("CRUDE");
    const Real flow = crude.block.rwork(FeedFlow)[feed];
    // A tenth of the flow would be taken over if the stored stream were this feed's. The next line
    // makes it the steam's, so the crude has to start from its own flow.
    crude.continueFrom(0.1 * flow);
    crude.block.ints(StoredVaryPumparound)[1] = crude.host.stream("MAINSTM");
    ASSERT_EQ(UDL14D(crude.block), 0);
    EXPECT_DOUBLE_EQ(crude.block.reals(VaryValue)[1], flow);
    EXPECT_DOUBLE_EQ(crude.block.rwork(FeedFlow)[feed], flow);
}

TEST(Varies, FreeTheBottomsOfTheirSection) {
    SpecifiedTower crude({temperature({.type = "MOLE-B", .stripper = 2})});
    const SpecifiedFlows liquid(crude.block, SpecifiedFlows::stageLiquid);
    ASSERT_EQ(UDL14D(crude.block), 0);
    // The main column has 28 stages and both strippers have 4, so the last stage of the second one
    // is 36.
    EXPECT_EQ(crude.item(), 28 + 4 + 4);
    EXPECT_LT(liquid.basis[crude.item()], 0);
    EXPECT_DOUBLE_EQ(crude.block.reals(VaryValue)[1], liquid.value[crude.item()]);
}

/// If a heater that is no longer varied kept its mark, its duty would stay free.
TEST(Varies, LeaveNoMarkForTheNextRun) {
    SpecifiedTower crude({temperature({.type = "DUTY", .stage = 20})});
    ASSERT_EQ(UDL14D(crude.block), 0);
    EXPECT_EQ(crude.block.iwork(DutyFlag)[20], -1);
    // With no specification left, step D has nothing to mark and must clear what the run before
    // wrote into the same work area.
    crude.block.integer(DesignSpecs) = 0;
    ASSERT_EQ(UDL14D(crude.block), 0);
    EXPECT_EQ(crude.block.iwork(DutyFlag)[20], 0);
}

// A reflux ratio can be varied in a column that is specified by one. The default tower isn't,
// which gives message 7. The other cases name no stage or no feed, or a pumparound or stripper
// that doesn't exist, and get message 3. The second line of the message tells the engineer which
// specification is meant.
TEST(Varies, MustBeGivenInTheColumn) {
    const struct {
        devhost::Vary vary;
        Int message;
        const char* line;
    } cases[] = {
        {{.type = "MOLE-RR"}, 7, "SKW=VARY  TKW=R     VARY(OR DESIGN SPEC)-ID= 1"},
        {{.type = "DUTY"}, 3, "SKW=VARY  TKW=STAGE  VARY(OR DESIGN SPEC)-ID= 1"},
        {{.type = "MOLE-FEED"}, 3, "SKW=VARY  TKW=SID  VARY(OR DESIGN SPEC)-ID=,  1"},
        {{.type = "PA-DUTY", .pumparound = 99}, 3, "SKW=VARY  TKW=PUMPAROUND  VARY(OR DESIGN SPEC)-ID= 1"},
        {{.type = "Q-REB", .stripper = 9}, 3, "SKW=VARY  TKW=SID  VARY(OR DESIGN SPEC)-ID=,  1"},
    };
    for (const auto& c : cases) {
        SpecifiedTower crude({temperature(c.vary)});
        EXPECT_EQ(UDL14D(crude.block), -1) << c.vary.type;
        ASSERT_EQ(messageNumbers(), std::vector<Int>{c.message}) << c.vary.type;
        EXPECT_EQ(devhost::messages::all()[0].lines[1], c.line);
    }
}

TEST(Varies, ARefluxRatioBelongsToTheMainColumn) {
    SpecifiedTower crude({temperature({.type = "MOLE-RR"})});
    crude.block.ints(ColumnSpecCode)[1] = 11;  // reflux ratio and distillate flow
    CU_NTCOL7[Ntcol7::RefluxRatio] = 0;
    ASSERT_EQ(UDL14D(crude.block), 0);
    EXPECT_DOUBLE_EQ(crude.block.reals(VaryValue)[1], 1e-8);  // the solver can't step from a ratio of 0

    // Step D has passed, so the section is changed in its result and MVARMF is called directly.
    // Section 2 is a stripper, for which a reflux ratio is refused.
    crude.block.iworkAt(CU_NTCM11[Ntcm11::VarySection])[1] = 2;
    EXPECT_EQ(MVARMF(crude.block, VaryList(crude.block)), -1);
    EXPECT_EQ(messageNumbers(), std::vector<Int>{2});
}

TEST(DesignSpecs, NameComponentsStreamsAndBase) {
    SpecifiedTower crude({{.type = "MOLE-RECOV",
                           .value = 0.9,
                           .streams = {"KEROSENE", "NAPHTHA"},
                           .components = {"PC465", "PC505"},
                           .vary = {.type = "MOLE-PA-FLOW", .pumparound = 1}},
                          {.type = "MASS-FRAC",
                           .value = 0.1,
                           .stage = 2,
                           .stripper = 1,
                           .components = {"PC505"},
                           .vary = {.type = "MOLE-PA-FLOW", .pumparound = 2}}});
    ASSERT_EQ(UDL14D(crude.block), 0);
    // The first word of a row in these lists is the number of entries. Components follow one by
    // one, while a stream takes three words: the first stream is at 4, the second at 7, and the
    // fourth feed of the base at 4 + 3 * 3 = 13.
    const auto components = crude.table(Ntcm11::SpecComponents), streams = crude.table(Ntcm11::SpecStreams),
               base = crude.table(Ntcm11::SpecBase);
    EXPECT_EQ(components(1, 1), 2);
    EXPECT_EQ(components(1, 2), 9);
    EXPECT_EQ(components(1, 3), 10);
    EXPECT_EQ(streams(1, 1), 2);
    EXPECT_EQ(streams(1, 4), 32);  // kerosene, from the last stage of the first stripper
    EXPECT_EQ(streams(1, 7), 1);
    EXPECT_EQ(base(1, 1), 4);  // all feeds
    EXPECT_EQ(base(1, 13), 4);

    // Stage 2 of the first stripper comes after the 28 stages of the main column.
    EXPECT_EQ(crude.block.iworkAt(CU_NTCM11[Ntcm11::SpecStage])[2], 30);
    EXPECT_EQ(crude.block.ints(SpecBasis)[2], Basis::Mass);
    // No base components are given, so the fraction refers to the whole mixture.
    EXPECT_EQ(base(2, 1), crude.block.columnComponents);
}

TEST(DesignSpecs, NameHeatStreamsByNegativeNumbers) {
    SpecifiedTower crude({{.type = "DUTY", .value = -1e6, .vary = {.type = "MOLE-D"}},
                          {.type = "DUTY-RATIO", .value = 2, .vary = {.type = "FURN-TEMP"}}});
    // The heat streams are written straight into the host's words after steps A and C. Stages and
    // heat streams share one result word, and the minus sign tells them apart: 5 becomes -5.
    crude.block.ints(SpecHeatStream)[1] = 5;
    crude.block.ints(SpecHeatStream)[2] = 6;
    crude.block.ints(SpecBaseHeatStream)[2] = 7;
    ASSERT_EQ(UDL14D(crude.block), 0);
    const auto stages = crude.block.iworkAt(CU_NTCM11[Ntcm11::SpecStage]);
    EXPECT_EQ(stages[1], -5);
    EXPECT_EQ(stages[2], -6);
    EXPECT_EQ(crude.table(Ntcm11::SpecBase)(2, 1), -7);
}

TEST(DesignSpecs, OverflashWithoutAFurnaceCountsTheFeedsBelowItsStage) {
    TowerInput input = defaultCrudeTower();
    input.furnace = {};
    // Without the furnace, the crude enters the column directly on its stage. Stage 23 lies just
    // above it, so the crude is in the base, and the steam at the bottom isn't.
    input.feeds[0].place = devhost::FeedPlace::OnStage;
    input.specifications = {{.type = "MOLE-OVFL", .value = 0.04, .stage = 23, .vary = {.type = "MOLE-D"}}};
    SpecifiedTower crude(input);
    ASSERT_EQ(UDL14D(crude.block), 0);
    EXPECT_EQ(crude.block.iworkAt(CU_NTCM11[Ntcm11::SpecStage])[1], 23);
    const auto base = crude.table(Ntcm11::SpecBase);
    EXPECT_EQ(base(1, 4), 1);
    EXPECT_EQ(base(1, 7), 0) << "the steam enters further down";
}

// No stage is given, because the furnace decides where the overflash is. The minus sign marks the
// number of a connection here. Step C needs the overflash of 0.02 to set up the bypass, and at(0)
// throws if there is no such connection.
TEST(DesignSpecs, OverflashOfAFurnaceWithBypassIsThatConnection) {
    TowerInput input = defaultCrudeTower();
    input.furnace = {.type = Furnace::OwnStageWithBypass, .overflash = {.mole = 0.02}, .pressure = 2.1e5};
    input.specifications = {{.type = "MOLE-OVFL", .value = 0.04, .vary = {.type = "MOLE-D"}}};
    SpecifiedTower crude(input);
    ASSERT_EQ(UDL14D(crude.block), 0);
    EXPECT_EQ(crude.block.iworkAt(CU_NTCM11[Ntcm11::SpecStage])[1],
              -connectionsOf(crude.block, {ConnectionKind::FurnaceBypass}).at(0));
}

// The overflash is the liquid of the stage above the feed. With the feed on stage 1, that would be
// stage 0.
TEST(DesignSpecs, OverflashNeedsAStageAboveTheFurnaceFeed) {
    TowerInput input = defaultCrudeTower();
    input.feeds[0].stage = 1;
    input.specifications = {{.type = "MOLE-OVFL", .value = 0.04, .vary = {.type = "FURN-TEMP"}}};
    SpecifiedTower crude(input);
    EXPECT_EQ(UDL14D(crude.block), -1);
    EXPECT_EQ(messageNumbers(), std::vector<Int>{14});
}

// The manipulated variable is valid throughout, so the messages belong to the specification. A
// place can be missing or can't exist, such as stage 99 in a column of 28. A flow that names
// neither stage nor stream gets message 16, while one that names a feed gets 18, because a product
// is expected there.
TEST(DesignSpecs, AreRefusedWithTheirMessage) {
    const devhost::Vary vary{.type = "MOLE-PA-FLOW", .pumparound = 1};
    const struct {
        const char* story;
        devhost::DesignSpec spec;
        std::vector<Int> messages;
    } cases[] = {
        {"fraction without components", {.type = "MOLE-FRAC", .value = 0.1, .stage = 3, .vary = vary}, {15}},
        {"fraction above 1",
         {.type = "MOLE-FRAC", .value = 2, .stage = 3, .components = {"C3"}, .vary = vary},
         {17}},
        {"temperature without a stage", {.type = "TEMP", .value = 500, .vary = vary}, {14}},
        {"temperature below the tower", {.type = "TEMP", .value = 500, .stage = 99, .vary = vary}, {14}},
        {"against a stage of no stripper",
         {.type = "MOLE-RATIO", .value = 1, .stage = 3, .baseStage = 2, .baseStripper = 9, .vary = vary},
         {14}},
        {"flow of nothing", {.type = "MOLE-FLOW", .value = 1, .vary = vary}, {16}},
        {"flow of a feed", {.type = "MOLE-FLOW", .value = 1, .streams = {"CRUDE"}, .vary = vary}, {18}},
        {"duty ratio without a base", {.type = "DUTY-RATIO", .value = 1, .stage = 3, .vary = vary}, {20}},
        {"duty of nothing", {.type = "DUTY", .value = 1e6, .vary = vary}, {14}},
        {"fraction nowhere", {.type = "MOLE-FRAC", .value = 0.1, .components = {"C3"}, .vary = vary}, {14}},
        {"recovery from a product",
         {.type = "MOLE-RECOV",
          .value = 0.5,
          .streams = {"DIESEL"},
          .baseStreams = {"KEROSENE"},
          .components = {"C3"},
          .vary = vary},
         {18}},
        {"difference to nothing",
         {.type = "PROP-DIFF", .value = 5, .stage = 3, .property = {{{{"TEMP"}}}}, .vary = vary},
         {24}},
        {"property of nothing", {.type = "PROP", .value = 5, .property = {{{{"TEMP"}}}}, .vary = vary}, {16}},
        {"property of a feed",
         {.type = "PROP", .value = 5, .streams = {"CRUDE"}, .property = {{{{"TEMP"}}}}, .vary = vary},
         {18}},
        {"two properties at once",
         {.type = "PROP", .value = 5, .stage = 3, .property = {{{{"TEMP"}, {"RHO"}}}}, .vary = vary},
         {21}},
        {"property without its set", {.type = "PROP", .value = 1, .stage = 3, .vary = vary}, {23}},
        {"gap to nothing", {.type = "TBP-GAP", .value = 5, .streams = {"DIESEL"}, .vary = vary}, {16}},
    };
    for (const auto& c : cases) {
        SpecifiedTower crude({c.spec});
        EXPECT_EQ(UDL14D(crude.block), -1) << c.story;
        EXPECT_EQ(messageNumbers(), c.messages) << c.story;
        const std::string& last = devhost::messages::all().back().lines.back();
        EXPECT_TRUE(last.ends_with("SPEC-ID= 1")) << last;
    }
}

/// The tens digit of a property code is the phase of the property.
TEST(DesignSpecs, PropertiesFitThePhaseOfTheirStream) {
    const struct {
        Int code;
        std::vector<Int> messages;
    } cases[] = {{125, {}}, {155, {}}, {115, {22}}, {135, {21}}, {165, {22}}};
    for (const auto& c : cases) {
        SpecifiedTower crude({{.type = "PROP-DIFF",
                               .value = 5,
                               .streams = {"DIESEL"},
                               .baseStreams = {"KEROSENE"},
                               .vary = {.type = "MOLE-PA-FLOW", .pumparound = 1}}});
        // The pool gets two allocations: a list with one property code, and a set that refers to
        // it. The set keeps the number of codes at offset 4 and the handle of the list at offset
        // 24. Its own handle goes into SpecPropertySet, which must happen before step D reads it.
        Int set = 0, codes = 0, location = 0;
        HDB_ALLOCI(4, codes, location);
        poolInt(HDB_LOCATI(codes)) = c.code;
        HDB_ALLOCI(32, set, location);
        poolInt(HDB_LOCATI(set) + 4) = 1;
        poolInt(HDB_LOCATI(set) + 24) = codes;
        crude.block.ints(SpecPropertySet)[1] = set;

        EXPECT_EQ(UDL14D(crude.block), c.messages.empty() ? 0 : -1) << c.code;
        EXPECT_EQ(messageNumbers(), c.messages) << c.code;
        // A refused specification has no records to compare.
        if (!c.messages.empty()) continue;
        const auto record = crude.block.iworkAt(CU_NTCM11[Ntcm11::PropertyRecords]);
        EXPECT_EQ(record[1], set);
        EXPECT_EQ(record[8], 2);  // a difference
        // Both sides of the difference use the same property, so the second record of eight words
        // repeats the first.
        for (Int word = 1; word <= 8; ++word) EXPECT_EQ(record[word + 8], record[word]);
        EXPECT_EQ(crude.table(Ntcm11::SpecBase)(1, 4), 32);
    }
}

TEST(DesignSpecs, ComponentsThatNoFeedBringsAreLeftOut) {
    SpecifiedTower crude({{.type = "MOLE-FRAC",
                           .value = 0.1,
                           .stage = 3,
                           .components = {"C3", "NC4"},
                           .vary = {.type = "MOLE-PA-FLOW", .pumparound = 1}}});
    // With another number in its place, C3 is no longer found among the column's components. It is
    // dropped with message 11, and NC4 remains alone, still under its position 4.
    crude.block.ints(ComponentList)[3] = 99;  // C3
    EXPECT_EQ(UDL14D(crude.block), 0);
    EXPECT_EQ(messageNumbers(), std::vector<Int>{11});
    EXPECT_EQ(crude.table(Ntcm11::SpecComponents)(1, 1), 1);
    EXPECT_EQ(crude.table(Ntcm11::SpecComponents)(1, 2), 4);

    // Messages accumulate, so the first one has to go. Step D reads the component list again,
    // drops both components this time and refuses a fraction of nothing with message 19.
    devhost::messages::clear();
    crude.block.ints(ComponentList)[4] = 98;
    EXPECT_EQ(UDL14D(crude.block), -1);
    EXPECT_EQ(messageNumbers(), (std::vector<Int>{11, 11, 19}));
}

/// A product without a stage or a stripper must not get the place of the specification before it.
TEST(DesignSpecs, AProductMustLeaveSomewhere) {
    SpecifiedTower crude({{.type = "MOLE-FLOW",
                           .value = 1,
                           .streams = {"NAPHTHA"},
                           .vary = {.type = "MOLE-PA-FLOW", .pumparound = 1}}});
    // Removed after steps A and C, so step D is the one that meets the gap.
    crude.block.ints(ProductStage)[crude.host.outlet("NAPHTHA")] = missingInt();
    EXPECT_EQ(UDL14D(crude.block), -1);
    EXPECT_EQ(messageNumbers(), std::vector<Int>{18});
}
