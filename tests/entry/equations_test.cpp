// The host's requests for the equation-oriented model, in different orders and with failures in the host.
#include <gtest/gtest.h>

#include <algorithm>

#include "block/status.h"
#include "block/words/results.h"
#include "block/words/sizing.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "devhost/host/pool.h"
#include "devhost/host/strict.h"
#include "entry/kept_model.h"
#include "host/cu.h"
#include "host/engine/opx_units.h"
#include "host/hydraulics/szr.h"
#include "host/pool.h"
#include "host/streams/xst.h"
#include "tests/common.h"
#include "tests/eo/towers.h"

namespace {

using namespace tower;
using namespace tower::test;
using namespace tower::configuration;
using devhost::answers;
namespace pool = devhost::pool;
using Told = std::vector<std::pair<Int, Int>>;  // number and severity

// Collects the messages of one routine in the order of devhost::messages::all(). The tests compare
// the whole list, so an extra, missing or reordered message fails as well as a wrong severity.
// Call devhost::messages::clear() first if earlier requests may have left messages of the same
// routine.
Told told(const std::string& routine) {
    Told all;
    for (const auto& message : devhost::messages::all())
        if (message.routine == routine) all.emplace_back(message.number, message.severity);
    return all;
}

/// After all requests, the host's units, property mode and pool must be in order.
struct Requests : ModelledTower {
    // Takes what ModelledTower takes: the tests pass a case's name, a ModelCase or a TowerInput.
    // The base has already run the tower when the body starts, so the tests begin from a solved
    // tower.
    template <class Which>
    explicit Requests(const Which& which) : ModelledTower(which) {
        // Every unit word gets a marker after the base is set up. A request that puts its own
        // units there and does not restore them leaves a word other than ownUnit, which the
        // destructor counts.
        std::ranges::fill(OPX_UNITSDEF.words, ownUnit);
    }
    // Runs at the end of each test, also when an ASSERT has left the test early. It uses EXPECT
    // because the fatal assertions of GoogleTest return from the function and cannot stand in a
    // destructor.
    ~Requests() {
        EXPECT_EQ(std::ranges::count(OPX_UNITSDEF.words, ownUnit), std::ssize(OPX_UNITSDEF.words));
        // Each setting of the property mode needs its own reset, also on the failure paths. A test
        // that clears the recorded calls midway clears both counts, so the comparison still holds.
        EXPECT_EQ(devhost::calls::count("KTS_SET_VQMOD"), devhost::calls::count("KTS_RESET_VQMOD"));
        EXPECT_EQ(pool::errors(), std::vector<std::string>{});
        EXPECT_EQ(devhost::strict::complaints(), std::vector<std::string>{});
    }
    // Pool blocks taken since construction and not yet given back. The blocks that the tower
    // itself holds are in `held` and do not count.
    Int blocksTaken() const { return pool::heldBlocks() - held; }
    /// Returns most of what a build passes to the host, as one text.
    std::string built() const {
        // The text serves only for comparison of two builds of the same tower. It depends on the
        // order of variables, equations and nonzeros, so a build that merely reorders them counts
        // as different. The host's lists are numbered from 1.
        std::string all = host.sizeLine();
        for (Int j = 1; j <= host.variables(); ++j)
            all += host.variableName(j) + std::to_string(host.fixed()[j]) +
                   std::to_string(host.physicalTypes()[j]) + std::to_string(host.lowerBounds()[j]);
        for (Int i = 1; i <= host.equations(); ++i) all += host.equationName(i);
        // Row and column go into one number: row 3, column 12 gives 30012. This tells positions
        // apart as long as there are fewer than 10000 columns.
        for (Int k = 1; k <= host.nonzeros(); ++k)
            all += std::to_string(host.rows()[k] * 10000 + host.columns()[k]);
        return all;
    }

    static constexpr Int ownUnit = 777;
    // Initialised after the base class and before the constructor's body, so it includes what the
    // set-up of the tower has taken.
    const Int held = pool::heldBlocks();
};

// A build keeps a copy of its result, and a later build of the same tower takes the model from
// there instead of making it again. The counts of pool blocks follow the copy: none after
// configuring, three after a build, two after a reset.
TEST(EquationRequests, ASecondBuildRestoresTheFirst) {
    Requests t("steam stripper");
    ASSERT_TRUE(t.host.configure());
    EXPECT_EQ(t.blocksTaken(), 0);
    ASSERT_TRUE(t.host.build());
    EXPECT_EQ(t.blocksTaken(), 3);
    const std::string first = t.built();

    // Meanwhile another block has used the work areas.
    const Int start = t.block.location(work::Variables), words = t.block.location(work::LiquidFractions) - start;
    t.block.iworkAt(start).fill(words, 0);
    t.block.rworkAt(start).fill(words, 0.0);
    // A build that had to group the variables anew would now fail, as in
    // AFailedBuildLeavesNoModel. Success therefore shows that the model was restored.
    answers().groupingFails = true;
    ASSERT_TRUE(t.host.build());
    EXPECT_TRUE(t.built() == first);

    // The reset gives up one of the three blocks and sets ConfigureCount to zero. Grouping must
    // work again before the next build, which makes the model from the start and must reach the
    // same text.
    ASSERT_TRUE(t.host.ask({Request::BuildAfterReset}));
    EXPECT_EQ(t.blocksTaken(), 2);
    EXPECT_EQ(t.tower.integer(ConfigureCount), 0);
    answers().groupingFails = false;
    ASSERT_TRUE(t.host.ask({Request::Build2}));
    EXPECT_TRUE(t.built() == first);
    ASSERT_TRUE(t.host.ask({Request::Initialise, Request::Residuals}));
    EXPECT_EQ(t.blocksTaken(), 2);
    EXPECT_TRUE(solved(t.tower));
}

TEST(EquationRequests, TheScalesOfTheVariablesStandWhereTheHostReadsThem) {
    Requests t("gravity");
    ASSERT_TRUE(t.host.configure());
    // The totals are known once the model is configured, so the areas can be filled before there
    // is a build.
    const Int N = Model(t.block).total().variables;
    const auto scales = t.block.rworkAt(t.block.location(195)),
               solverWork = t.block.rworkAt(t.block.location(181));
    // The first round makes the model and the second restores it. Both areas are refilled with -7
    // each time, so that ones left by the first round cannot pass for the result of the second.
    // The solver's work area must keep its -7 in both.
    for (const char* build : {"first", "restored"}) {
        scales.fill(N, -7);
        solverWork.fill(N, -7);
        ASSERT_TRUE(t.host.build());
        EXPECT_EQ(std::count(scales.data(), scales.data() + N, 1), N) << build;
        EXPECT_EQ(std::count(solverWork.data(), solverWork.data() + N, -7), N) << build;
    }
}

TEST(EquationRequests, PropertyRowsGetAWordOfTheFirstOutletsDescriptor) {
    Requests t("property of a product");
    ASSERT_TRUE(t.host.initialise());
    const Int descriptor = HDB_LOCATI(t.tower.call.outletList[0]);
    // The three neighbouring words get different values, so a read that is off by one would show
    // as 18 or 20 instead of 19.
    for (const Int word : {18, 19, 20}) poolInt(descriptor + word) = -word;
    for (const Request request : {Request::Residuals, Request::Jacobian}) {
        ASSERT_TRUE(t.host.ask({request}));
        EXPECT_EQ(devhost::calls::last("OPX_PROPSETRES").arguments, std::vector<Real>{19});
    }
}

TEST(EquationRequests, ATowerThatHasGrownIsBuiltAnew) {
    TowerInput input = plainColumn();
    // The limit leaves room for the later growth to 12 stages; the lists of the block are laid out
    // for it from the start.
    input.stageLimit = 12;
    Requests t(input);
    ASSERT_TRUE(t.host.ask({Request::Configure, Request::Build}));
    const Int small = t.host.variables();

    // The number of stages, the stage of the second product and the stage of the second pressure
    // point move together, so that the product and the pressure profile still reach the new
    // bottom.
    t.tower.integer(Stages) = t.tower.ints(ProductStage)[2] = t.tower.ints(PressureStage)[2] = 12;
    t.tower.run(t.library);
    ASSERT_TRUE(t.host.configure());
    // Configuring alone does not renew the groups of nonzeros, so a Jacobian must be refused until
    // the next build.
    EXPECT_FALSE(t.host.jacobian()) << "the groups are those of the small tower";
    ASSERT_TRUE(t.host.build());
    // The growth is 4 * (4 * 3 + 17) = 4 * 29 = 116 variables.
    EXPECT_EQ(t.host.variables(), small + 4 * (4 * 3 + 17));
    EXPECT_NE(t.host.variableName(t.host.variables()).find("TR_12_"), std::string::npos);
    // The length of the group block follows the new number of nonzeros, so the block of the small
    // tower is no longer in use. The count of three below shows that the old blocks went back to
    // the pool.
    EXPECT_EQ(HDB_LENTHI(t.tower.integer(GroupBlockHandle)), t.host.nonzeros() + 1);
    EXPECT_EQ(t.blocksTaken(), 3);
}

/// Requests change switches in ThermoTable and OptionTable, but the built model remains valid for the same tower.
TEST(EquationRequests, TheShapeIgnoresOnlyWhatRequestsChange) {
    Requests t("steam");
    ASSERT_TRUE(t.host.configure());
    const Model model(t.block);
    const Shape shape = shapeOf(model);
    // Not sanitized, because it also changes the guard words next to a list.
    const auto changesWith = [&](Int word) __attribute__((no_sanitize("address"))) {
        // Changes one word, compares the shape and puts the word back, so the probes do not
        // influence each other.
        ++t.block.INT()[word];
        const bool changed = shapeOf(model) != shape;
        --t.block.INT()[word];
        return changed;
    };
    // Tests both edges of each table from both sides. A table of 5 words from word 100 would have
    // 100 and 104 ignored, while 99 and 105 must still change the shape. A table that grows
    // without its word count would fail here.
    for (const WordTable& table : {configuration::ThermoTable, configuration::OptionTable}) {
        const Int first = t.block.INT()[table.start], last = first + t.block.count(table.words) - 1;
        for (const Int word : {first, last}) EXPECT_FALSE(changesWith(word)) << word;
        for (const Int word : {first - 1, last + 1}) EXPECT_TRUE(changesWith(word)) << word;
    }
    EXPECT_FALSE(changesWith(configuration::ConfigureCount));
    // The word WaterDissolvesFlags holds the place where the list starts, so the probe goes to the
    // first flag and not to that word.
    EXPECT_FALSE(changesWith(t.block.INT()[configuration::WaterDissolvesFlags]));
    // The first and the last word of the block's integers count too, so the shape covers the list
    // up to both ends.
    for (const Int word : {Int{1}, t.block.host.intLength}) EXPECT_TRUE(changesWith(word)) << word;
}

/// A host keeps its variables for as long as the flowsheet stays the same.
TEST(EquationRequests, AFeedThatLosesAComponentLeavesTheModelItsSize) {
    Requests t("plain");
    ASSERT_TRUE(t.host.configure());
    const Counts size = Model(t.block).total();
    Int descriptor = 0, vector = 0, streamClass = 0, unused = 0;
    XST_LOCATS(t.tower.stream("FEED"), descriptor, vector, streamClass, unused);
    // Sets the first value of the feed's stream vector to zero. The model must keep its variables
    // for a component without flow, or the host's numbering would shift.
    poolReal(vector) = 0;
    ASSERT_TRUE(t.host.configure());
    EXPECT_EQ(Model(t.block).total(), size);
}

TEST(EquationRequests, AfterAnotherCheckTheModelOfUnchangedInputGoesOn) {
    for (const char* name : {"reboiled stripper", "purity", "furnace stage"}) {
        SCOPED_TRACE(name);
        Requests t(name);
        ASSERT_TRUE(t.host.initialise());
        t.tower.ints(DiagnosticLevels)[1] = 1;
        Model(t.block).main().options()[ModelOption::NameForm] = 1;  // as a build can set it
        for (const Request request : {Request::Residuals, Request::Jacobian, Request::CopyBack}) {
            ASSERT_TRUE(t.host.ask({request}));
            // The words are noted after the request, then the check runs and the same request is
            // repeated. Equal words afterwards show that the request brings back all that the
            // check has changed, without a message and without a new build.
            const std::vector<Int> words = t.tower.words();
            ASSERT_TRUE(t.tower.check(t.library));
            devhost::messages::clear();
            EXPECT_TRUE(t.host.ask({request}));
            EXPECT_TRUE(solved(t.tower));
            EXPECT_TRUE(devhost::messages::all().empty()) << messageText();
            EXPECT_TRUE(t.tower.words() == words);
        }
    }
}

/// The changed model has the same number of variables, equations and nonzeros, so the host could take its answers
/// for those of the old one.
TEST(EquationRequests, AfterChangedInputTheHostNeedsANewBuild) {
    // Each change writes straight into the words of the block, as edited input would, and must
    // leave the totals alone. The test confirms this below, since a change of size could be
    // noticed without comparing the input.
    const struct {
        const char* name;
        const char* tower;
        void (*change)(Requests&);
    } rows[] = {
        {"feed on another stage", "plain", [](Requests& t) { t.tower.ints(FeedStage)[1] = 4; }},
        {"draw on another stage", "pumparound", [](Requests& t) { t.tower.ints(PumparoundDrawStage)[1] = 5; }},
        {"other fixed variable", "plain",
         [](Requests& t) { std::swap(t.tower.real(RefluxMoleRatio), t.tower.real(RefluxMoleFlow)); }},
        {"purity of another component", "purity",
         [](Requests& t) { t.block.numbers(SpecComponents, 1).list[1] = 2; }},
        {"another point of the curve", "example cut-points",
         [](Requests& t) { t.tower.reals(SpecFactor)[1] = 90; }},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        Requests t(row.tower);
        ASSERT_TRUE(t.host.initialise());
        const Counts size = Model(t.block).total();
        const std::string old = t.built();
        row.change(t);
        ASSERT_TRUE(t.tower.check(t.library));
        // All three requests must refuse the old model, and a refused request must not make the
        // next one pass. Only a build renews it.
        for (const Request request : {Request::Residuals, Request::Jacobian, Request::CopyBack}) {
            EXPECT_FALSE(t.host.ask({request}));
            EXPECT_EQ(t.tower.status(), BlockStatus::EquationModelFailed);
        }
        ASSERT_TRUE(t.host.build());
        EXPECT_EQ(Model(t.block).total(), size);
        // With equal totals, the text must differ through names, fixed variables, bounds or
        // pattern.
        EXPECT_TRUE(t.built() != old);
        EXPECT_TRUE(t.host.residuals());
    }
}

/// Names and pattern stay the same, but the host's variables have the values of other properties or components.
TEST(EquationRequests, AfterAChangedSpecificationTheHostNeedsANewBuild) {
    TowerInput ratio = modelCase("flow ratio").input();
    // The ratio needs a list of base components, so that the second row can exchange the component
    // in it.
    ratio.specifications[0].baseComponents = {"NC5"};
    const std::pair<TowerInput, void (*)(Requests&)> rows[] = {
        {modelCase("difference of properties").input(),
         [](Requests& t) { std::swap(t.tower.ints(SpecPropertySet)[1], t.tower.ints(SpecBasePropertySet)[1]); }},
        {ratio, [](Requests& t) { t.block.numbers(SpecBaseComponents, 1).list[1] = 2; }},
    };
    for (const auto& [input, change] : rows) {
        SCOPED_TRACE(input.specifications[0].type);
        Requests t(input);
        ASSERT_TRUE(t.host.initialise());
        change(t);
        ASSERT_TRUE(t.tower.check(t.library));
        // There is no comparison of texts here, because old and new would look alike. The refusal
        // has to come from the input itself.
        EXPECT_FALSE(t.host.residuals());
        EXPECT_TRUE(t.host.build() && t.host.residuals());
    }
}

// The last solution holds the flow found for STEAM. After the specification turns to FEED,
// configuring between the check and the run must not keep that flow as the value for FEED, or the
// run would start from the flow of the wrong stream.
TEST(EquationRequests, BetweenCheckAndRunKeepNoFlowOfAnotherVariedFeed) {
    TowerInput input = steamColumn();
    input.specifications = {
        {.type = "TEMP", .value = 468, .stage = 7, .vary = {.type = "MOLE-FEED", .feed = "STEAM"}}};
    Requests t(input);
    ASSERT_TRUE(solved(t.tower));
    t.tower.ints(SpecVaryFeed)[1] = t.tower.inlet("FEED");
    ASSERT_TRUE(t.tower.check(t.library));
    ASSERT_TRUE(t.host.configure());
    t.tower.calculate(t.library);
    EXPECT_TRUE(solved(t.tower)) << messageText();
}

/// The in-block Newton solve configures the model for itself, in the same words.
TEST(EquationRequests, ANewtonSolveOfChangedInputLeavesTheHostNoModel) {
    for (const bool changed : {false, true}) {
        SCOPED_TRACE(changed);
        TowerInput input = plainColumn();
        input.thermalEfficiencies = {{3, 5, 0.9}};
        Requests t(input);
        t.tower.integer(NewtonAllowed) = 1;
        ASSERT_TRUE(t.host.initialise());
        if (changed) t.tower.ints(FeedStage)[1] = 4;
        t.tower.run(t.library);
        ASSERT_TRUE(solved(t.tower));
        // With unchanged input, the words that the in-block solve leaves still fit the host's
        // model and the residuals go on. With the feed moved to stage 4 they describe another
        // model, which the host has never built.
        EXPECT_EQ(t.host.residuals(), !changed);
    }
}

TEST(EquationRequests, AModelWithoutRoomIsOnlyMeasured) {
    // Measures the tower with the default capacity first, so that the rows below can be exactly
    // full or one short.
    const auto [N, M, NZ] = [] {
        ModelledTower t("plain");
        t.host.configure();
        return Model(t.block).total();
    }();
    // Message 20 belongs to the equations, 21 to the variables and 22 to the nonzeros. A capacity
    // equal to the need still fits; one less gives the message of that count alone, and a capacity
    // of one each gives all three in this order.
    const std::pair<devhost::ModelCapacity, Told> rows[] = {
        {{N, M, NZ}, {}},
        {{N, M - 1, NZ}, {{20, 1}}},
        {{N - 1, M, NZ}, {{21, 0}}},
        {{N, M, NZ - 1}, {{22, 0}}},
        {{1, 1, 1}, {{20, 1}, {21, 1}, {22, 0}}},
    };
    for (const auto& [capacity, messages] : rows) {
        TowerInput input = plainColumn();
        input.modelCapacity = capacity;
        Requests t(input);
        const bool fits = messages.empty();
        EXPECT_EQ(t.host.initialise(), fits);
        // Read before the further requests, which could add messages of their own.
        EXPECT_EQ(told("UD14II"), messages);
        // The full need is reported also when there is no room, so that the host can learn the
        // size to provide. The solution of the column stays as it was.
        EXPECT_EQ(Model(t.block).total(), (Counts{N, M, NZ}));
        EXPECT_TRUE(solved(t.tower));
        EXPECT_EQ(t.host.build(), fits);
        EXPECT_EQ(t.host.residuals(), fits);
        EXPECT_EQ(t.tower.status(), fits ? BlockStatus::Converged : BlockStatus::EquationModelFailed);
        EXPECT_EQ(t.blocksTaken(), fits ? 2 : 0);
    }
}

TEST(EquationRequests, AfterInputWithoutRoomABuildWorksOnInputThatFits) {
    TowerInput input = plainColumn();
    // Room for one stage more lets the tower grow in place, while the model's capacity is taken
    // below from the smaller tower.
    input.stageLimit = input.stages + 1;
    {
        ModelledTower t(input);
        t.host.configure();
        const auto [N, M, NZ] = Model(t.block).total();
        input.modelCapacity = {N, M, NZ};
    }
    Requests t(input);
    ASSERT_TRUE(t.host.initialise());
    // First one stage too many, then the original number. The refused build must leave nothing
    // that stops the next one, which follows a check without a separate configure request.
    for (const Int stages : {input.stages + 1, input.stages}) {
        t.tower.integer(Stages) = t.tower.ints(ProductStage)[2] = t.tower.ints(PressureStage)[2] = stages;
        ASSERT_TRUE(t.tower.check(t.library));
        devhost::messages::clear();
        const bool fits = stages == input.stages;
        EXPECT_EQ(t.host.build(), fits);
        EXPECT_EQ(told("UD14II"), fits ? Told{} : (Told{{20, 1}, {21, 1}, {22, 0}}));
    }
}

TEST(EquationRequests, AFailedBuildLeavesNoModel) {
    for (const bool poolFull : {false, true}) {
        SCOPED_TRACE(poolFull);
        Requests t("plain");
        EXPECT_FALSE(t.host.build()) << "nothing is configured";
        ASSERT_TRUE(t.host.configure());
        // One cause of failure per round: either the grouping fails or the pool runs out. The
        // value -1 lifts the limit of the pool.
        answers().groupingFails = !poolFull;
        pool::limit(poolFull ? 100 : -1);
        EXPECT_FALSE(t.host.build());
        // A failed build clears the totals and the handle of the kept model, so later requests
        // cannot take a half-made model for a whole one.
        EXPECT_EQ(Model(t.block).total(), Counts{});
        EXPECT_EQ(t.tower.integer(KeptModel), 0);

        answers().groupingFails = false;
        pool::limit(-1);
        // The cause is gone, but the copy-back is still refused, because no model is left. A run
        // followed by configure and build makes one again.
        EXPECT_FALSE(t.host.copyBack());
        t.tower.run(t.library);
        EXPECT_TRUE(t.host.ask({Request::Configure, Request::Build}));
    }
}

TEST(EquationRequests, AFailedCalculationIsToldToTheHost) {
    using enum Request;
    // `before` is the request that prepares the situation, if any. `calculates` tells whether the
    // request needs results from the model: those must report a failure, while a build without a
    // model leaves the status of the solved column.
    const struct {
        const char* name;
        std::optional<Request> before;
        Request request;
        bool calculates;
    } rows[] = {
        {"residuals with a failing property call", Initialise, Residuals, true},
        {"Jacobian before a build", Configure, Jacobian, true},
        {"copy-back without a model", {}, CopyBack, true},
        {"build without a model", {}, Build, false},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        // No feed contains the first component, so the column numbers its components differently from the host.
        TowerInput input = plainColumn();
        // Components and feed fractions get their new entry at the same position, so that the
        // fractions still belong to the right components.
        input.components.insert(input.components.begin(), devhost::lightEnd("C3"));
        input.feeds[0].fractions.insert(input.feeds[0].fractions.begin(), 0);
        input.specifications = modelCase("purity").input().specifications;
        Requests t(input);
        // What a failed request must not touch: the liquid fractions of each stage and component,
        // and the code and value of the varied variable. Fractions left in the column's order of
        // components would show up here.
        const auto stored = [&] {
            const Real* const first = t.tower.reals(LiquidFraction).data();
            std::vector<Real> values(first, first + input.stages * std::ssize(input.components));
            values.push_back(static_cast<Real>(t.tower.ints(StoredVaryCode)[1]));
            values.push_back(t.tower.reals(VaryValue)[1]);
            return values;
        };
        // The bound lies below the solved value: for a value of 2.0 it would be 1.8. Limiting the
        // value to its bound would therefore change stored().
        t.tower.reals(VaryUpper)[1] = 0.9 * t.tower.reals(VaryValue)[1];  // a set-up would lower the value
        // From here to the end of the loop body this name hides the function solved().
        const std::vector<Real> solved = stored();
        ASSERT_TRUE(!row.before || t.host.ask({*row.before}));
        // Set after the preparing request, which still needs working properties. The recorded
        // calls are then cleared, so that the count of HDB_MSTAS1 belongs to the tested request
        // alone.
        answers().failingProperties = 1;
        devhost::calls::clear();
        t.host.ask({row.request});
        EXPECT_EQ(t.tower.status(), row.calculates ? BlockStatus::EquationModelFailed : BlockStatus::Converged);
        EXPECT_EQ(devhost::blockStatus().code, t.tower.status());
        EXPECT_EQ(devhost::calls::count("HDB_MSTAS1"), row.calculates ? 1 : 0);
        EXPECT_EQ(stored(), solved);
    }
}

/// The report of such a run shows the solver's last state.
TEST(EquationRequests, UnusedRequestsKeepTheProfilesOfAFirstRunThatHasDiverged) {
    for (const Request request : {Request::Configure, Request::Build, Request::Jacobian}) {
        SCOPED_TRACE(static_cast<Int>(request));
        TowerInput input = plainColumn();
        input.components.insert(input.components.begin(), devhost::lightEnd("C3"));  // not in the feed
        input.feeds[0].fractions.insert(input.feeds[0].fractions.begin(), 0);
        // A plain Tower and not Requests, which would start from a solved column. Here the first
        // run itself has to diverge.
        devhost::Tower tower(input);
        answers().solverCode = SolverCode::Diverging;
        tower.run(library());
        ASSERT_EQ(tower.status(), BlockStatus::Diverged);
        const auto profiles = [&] {
            std::vector<Real> all;
            for (const RealList profile : {StageLiquid, StageVapour, LiquidFraction, VapourFraction}) {
                // Flows have one value per stage and fractions one per stage and component: with
                // 10 stages and 4 components, 10 and 40 values.
                const bool flow = profile == StageLiquid || profile == StageVapour;
                const Real* const first = tower.reals(profile).data();
                all.insert(all.end(), first, first + input.stages * (flow ? 1 : std::ssize(input.components)));
            }
            return all;
        };
        const std::vector<Real> before = profiles();
        devhost::EquationRun(tower, library()).ask({request});
        EXPECT_EQ(profiles(), before);
    }
}

/// Only the column solver writes the stored free-water draws in the column's order of components.
TEST(EquationRequests, WithoutTheColumnSolverTheFreeWaterDrawsKeepTheirOrder) {
    TowerInput input = modelCase("water draw below the top").input();
    input.components.insert(input.components.begin() + 2, devhost::lightEnd("C3"));  // in no feed
    input.feeds[0].fractions.insert(input.feeds[0].fractions.begin() + 2, 0);
    input.thermalEfficiencies = {{3, 5, 0.9}};
    Requests t(input);
    // In the host's order of components, with zero in the third place for the added C3. The other
    // values differ, so any reordering can be seen.
    const std::vector<Real> draw = {1, 2, 0, 3, 4, 5};
    const auto stored = t.tower.reals(WaterDrawStored);
    const auto expectKept = [&](const char* call) {
        EXPECT_EQ(std::vector<Real>(stored.data(), stored.data() + draw.size()), draw) << call;
    };

    std::ranges::copy(draw, stored.data());
    ASSERT_TRUE(t.host.initialise());
    expectKept("start values");
    ASSERT_TRUE(t.host.copyBack());
    expectKept("copy-back");

    t.tower.integer(NewtonAllowed) = 1;
    t.tower.calculate(t.library);
    ASSERT_TRUE(solved(t.tower));
    // The first calculation provides the solution from which the second can start, and may itself
    // change the stored draws. They are therefore written again before the second one.
    std::ranges::copy(draw, stored.data());
    t.tower.calculate(t.library);
    ASSERT_TRUE(solved(t.tower));
    expectKept("in-block Newton solve from its last solution");

    ASSERT_TRUE(t.tower.check(t.library));  // so that the column solver runs again
    t.tower.calculate(t.library);
    // The solver takes the stored values in its own order, which leaves out C3. The host's
    // components 1, 2, 4, 5 and 6 thus get 1, 2, 0, 3 and 4, C3 gets 0 and the 5 falls away. This
    // shows that the values chosen above do reveal a change of order.
    EXPECT_EQ(std::vector<Real>(stored.data(), stored.data() + draw.size()),
              (std::vector<Real>{1, 2, 0, 0, 3, 4}));
}

TEST(EquationRequests, UnusedRequestsKeepTheErrorsOfTheLastRun) {
    const struct {
        const char* tower;
        void (*spoil)();
        Int status;
    } rows[] = {
        {"plain", [] { answers().solverCode = SolverCode::VaryAtBound; }, BlockStatus::VaryAtBound},
        {"rated trays", [] { answers().sizingError = static_cast<Int>(SizingError::SizingFailed); },
         BlockStatus::TraySizingFailed},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.tower);
        Requests t(row.tower);
        row.spoil();
        t.tower.calculate(t.library);
        ASSERT_EQ(t.tower.status(), row.status);
        // Noted along with the status, because a set-up that clears the errors would make a failed
        // sizing look like a good one in the report.
        const Int sizing = t.tower.integer(SizingFailedError);
        for (const Request request : {Request::Configure, Request::Initialise}) {
            ASSERT_TRUE(t.host.ask({request}));
            EXPECT_EQ(t.tower.status(), row.status);
            EXPECT_EQ(devhost::blockStatus().code, row.status);
            EXPECT_EQ(t.tower.integer(SizingFailedError), sizing);
        }

        // A sequential solve for the model has a new solution, with its own status and sizing errors.
        answers() = {};
        ASSERT_TRUE(t.host.ask({Request::SequentialSolve}));
        EXPECT_EQ(t.tower.status(), BlockStatus::Converged);
        EXPECT_EQ(t.tower.integer(SizingFailedError), 0);
    }
}

/// The check and the column solver accept these towers, but their models have one equation too many for some
/// variables.
TEST(EquationRequests, AnUnsoundModelIsRefusedAndNothingCalculatedFromIt) {
    const ModelCase cases[] = {
        {"two ratings for the pressure drop of one tray", modelCase("rated trays").base,
         [](TowerInput& t) {
             modelCase("rated trays").change(t);
             // The copy rates stages 4 to 7 a second time, so the pressure drop of a tray there
             // has two equations.
             t.trays.push_back(t.trays[0]);
             t.trays[1].from = 4;
             t.trays[1].to = 7;
         }},
        {"purity of a component that is kept out of the liquid", modelCase("purity").base,
         modelCase("purity").change,
         [](devhost::Answers& a) {
             a.keyComponents = {2, 3};
         }},
    };
    for (const ModelCase& c : cases) {
        SCOPED_TRACE(c.name);
        Requests t(c);
        EXPECT_FALSE(t.host.initialise());
        EXPECT_EQ(told("EQXBLD"), (Told{{4, 2}}));
        // A refused model leaves zero totals, just as a failed build does, and the copy-back then
        // has nothing to work from.
        EXPECT_EQ(Model(t.block).total(), Counts{});
        EXPECT_FALSE(t.host.copyBack());
        EXPECT_EQ(t.tower.status(), BlockStatus::EquationModelFailed);
    }
}

TEST(EquationRequests, WhatTheModelCannotRepresentIsLeftToTheHost) {
    using Tower = const devhost::Tower&;
    // The rows pair each perturbation with a result and a severity: 1 gives -1 and 4, 2 gives -2
    // and 3, 3 gives -3 and 2, 0 gives -3 and 1. A tower that the model can represent gives 0
    // without messages, whether the perturbation is 2 or 3.
    const struct {
        const char* name;
        void (*change)(Tower);
        Int perturbation, result;
        Told messages;
    } rows[] = {
        {"unchanged", [](Tower) {}, 2, 0, {}},
        {"second liquid", [](Tower t) { t.integer(SecondLiquidRanges) = 1; }, 1, -1, {{1010, 4}}},
        {"second liquid, also in a stripper",
         [](Tower t) { t.integer(SecondLiquidRanges) = t.integer(StripperSecondLiquidRanges) = 1; },
         2,
         -2,
         {{1010, 3}, {1020, 3}}},
        {"user's flooding in a stripper",
         [](Tower t) { t.ints(StripperTrayRatingFloodingTable)[1] = Flooding::User; },
         3,
         -3,
         {{1030, 2}}},
        {"packing that updates the pressure",
         [](Tower t) {
             // Only the second of two sizings updates the pressure, so a check that stops at the
             // first entry would miss it.
             t.integer(StripperPackingSizings) = 2;
             t.ints(StripperPackingSizingUpdateTable)[2] = 1;
         },
         0,
         -3,
         {{1030, 1}}},
        {"user's flooding without pressure updating",
         [](Tower t) {
             // The same flooding as above is accepted once the pressure is not updated.
             t.ints(StripperTrayRatingFloodingTable)[1] = Flooding::User;
             t.integer(PressureUpdate) = 0;
         },
         3,
         0,
         {}},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        Requests t("rated stripper");
        row.change(t.tower);
        answers().perturbation = row.perturbation;
        EXPECT_EQ(t.host.checkInput(), row.result);
        EXPECT_EQ(told("TWEOCK"), row.messages);
        // The refusal is also kept in a status word of the block, and the configure request that
        // follows must fail in the same rows. The solution of the column remains.
        EXPECT_EQ(t.block.status(StatusWord::ModelMissing), row.result < 0 ? -1 : 0);
        EXPECT_EQ(t.host.configure(), row.result == 0);
        EXPECT_TRUE(solved(t.tower));
    }
}

}  // namespace
