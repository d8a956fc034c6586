// A copy-back of the model's start must reproduce the results of the sequential run. One with invalid values must
// give a message.
#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <tuple>
#include <utility>

#include "block/connections.h"
#include "block/status.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "devhost/host/calls.h"
#include "devhost/host/gate.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "eo/index/index.h"
#include "eo/transfer/transfer.h"
#include "host/cu.h"
#include "sequential/results/section_summary.h"
#include "tests/common.h"
#include "tests/eo/transfer/cases.h"

namespace tower::test {
namespace {

using namespace devhost;

/// Changes most entered quantities of the tower a little.
void nudge(TowerInput& t) {
    // Quantities that the tower leaves open stay open, so the changed tower has the same set of
    // givens and differs in their size alone.
    const auto raise = [](auto& value) {
        if (value) *value *= 1.002;
    };
    const auto more = [&](auto&... values) { (raise(values), ...); };
    // A flow can be given as moles, mass or volume. All three are passed on, and raise changes
    // whichever is filled, so no second basis appears beside the one in use.
    const auto moreFlow = [&](auto&... flows) { (more(flows.mole, flows.mass, flows.volume), ...); };
    moreFlow(t.distillate, t.bottoms, t.reflux, t.refluxRatio, t.vapourFraction, t.furnace.overflash,
             t.furnace.overflashShare);
    more(t.condenserDuty, t.reboilerDuty, t.condenserTemperature, t.degreesSubcooled, t.furnace.duty,
         t.furnace.temperature, t.furnace.pressure);
    for (Product& product : t.products) moreFlow(product.flow);
    for (Pumparound& p : t.pumparounds) {
        moreFlow(p.flow);
        more(p.duty, p.temperature, p.temperatureChange);
    }
    for (Stripper& s : t.strippers) {
        moreFlow(s.draw, s.bottoms);
        more(s.reboilerDuty);
        if (auto& back = s.bottomsReturn) {
            moreFlow(back->flow);
            more(back->duty, back->temperature, back->temperatureChange);
        }
    }
    // One factor for all pressures keeps the shape of the profile: 2e5 and 2.2e5 become 2.004e5
    // and 2.2044e5.
    for (auto* values : {&t.pressures, &t.heaters})
        for (StageValue& given : *values) given.value *= 1.002;
    for (DesignSpec& spec : t.specifications) spec.value *= 1.002;
}

/// A result. It may differ by a share of its size, or of `small` if that is larger.
struct Result {
    // expectSame allows 1e-6 of the larger of the two. A temperature of 400 with small = 1 may be
    // off by 4e-4, and a flow of zero with small = 1e-3 by 1e-9. Without small, a zero would have
    // to match exactly.
    Real value, small;
};
using Results = std::map<std::string, Result>;

// Gathers the outlet streams and then the block's lists under names that end in the number of the
// entry, such as "liquid 3". The map holds copies, so a later run or copy-back doesn't change
// results taken earlier.
Results resultsOf(ModelledTower& t) {
    Results results;
    for (const Int outlet : t.tower.call.outletList) {
        const std::string id = streams::id(outlet);
        if (!streams::isMaterial(outlet)) {
            results[id] = {streams::duty(outlet), 1e5};
            continue;
        }
        const streams::Material s = streams::read(outlet);
        results[id + " T"] = {s.T, 1};
        results[id + " P"] = {s.P, 1};
        results[id + " H"] = {s.enthalpy, 1e5};
        for (std::size_t c = 0; c < s.flows.size(); ++c)
            results[id + " flow " + std::to_string(c)] = {s.flows[c], 1e-3};
    }
    const Int stages = t.block.totalStages, connections = connectionCount();
    // With a placeholder as the first connection, the lists of the connections are left out,
    // whatever connectionCount() gives: a length of 0 makes the loop below skip a list.
    const Int joined = t.block.connectionKinds()[1] == ConnectionKind::Placeholder ? 0 : connections;
    const Int sections = t.block.sectionCount();
    // Compositions are stored one component after the other, with a value for each stage. In a
    // column of 8 stages, "x 9" is therefore the second component on stage 1.
    const Int fractions = stages * t.block.columnComponents, specs = t.block.count(DesignSpecs);
    const struct {
        const char* name;
        RealList list;
        Int length;
        Real small;
    } lists[] = {
        {"temperature", StageTemperature, stages, 1},
        {"vapour temperature", StageVapourTemperature, stages, 1},
        {"liquid temperature", StageLiquidTemperature, stages, 1},
        {"pressure", StagePressure, stages, 1},
        {"liquid", StageLiquid, stages, 1e-3},
        {"vapour", StageVapour, stages, 1e-3},
        {"liquid leaving", StageLiquidFlow, stages, 1e-3},
        {"vapour leaving", StageVapourFlow, stages, 1e-3},
        {"liquid drawn", LiquidSideDraw, stages, 1e-3},
        {"vapour drawn", VapourSideDraw, stages, 1e-3},
        {"duty", StageDuty, stages, 1e5},
        {"x", LiquidFraction, fractions, 1e-3},
        {"y", VapourFraction, fractions, 1e-3},
        {"subcooled temperature", SubcooledTemperature, 1, 1},
        {"subcooling duty", SubcoolingDuty, 1, 1e5},
        {"connection flow", ConnectionFlow, joined, 1e-3},
        {"connection duty", ConnectionDutyResult, joined, 1e5},
        {"connection temperature", ConnectionReturnTemperature, joined, 1},
        {"connection vapour", ConnectionReturnVapour, joined, 1},
        {"connection change", ConnectionTemperatureChange, joined, 1},
        {"given temperature", ConnectionGivenTemperature, joined, 1},
        {"given change", ConnectionGivenChange, joined, 1},
        {"reflux ratio", summaryList(SummaryBasis::Mass, SummaryRow::RefluxRatio), sections, 1e-3},
        {"boilup ratio", summaryList(SummaryBasis::Mass, SummaryRow::BoilupRatio), sections, 1e-3},
        {"target", SpecValue, specs, 1e-3},
        {"specified quantity", SpecResult, specs, 1e-3},
        {"varied quantity", VaryValue, specs, 1e-3},
    };
    // The lists count from 1. The number is joined to the blank first because name is a plain
    // character pointer: name + ' ' would move that pointer instead of appending a blank.
    for (const auto& [name, list, length, small] : lists)
        for (Int i = 1; i <= length; ++i)
            results[name + (' ' + std::to_string(i))] = {orZero(t.tower.reals(list)[i]), small};
    return results;
}

// Walks through the expected names. An entry that only found has goes unnoticed, while one that
// found lacks makes at() throw and so fails the test.
void expectSame(const Results& found, const Results& expected, Caller caller = Caller::current()) {
    const auto trace = traceOf(caller, "compared results");
    for (const auto& [name, result] : expected)
        EXPECT_NEAR(found.at(name).value, result.value, 1e-6 * std::max(std::abs(result.value), result.small))
            << name;
}

/// In the model, a decanting condenser has the reflux's temperature, and its duty includes the subcooling.
void subcoolTopStage(Results& results, const ModelledTower& t) {
    // The temperatures come first, since the K-values below must be taken at the new temperature
    // of stage 1.
    for (const char* name : {"temperature 1", "vapour temperature 1", "liquid temperature 1"})
        results[name] = results["subcooled temperature 1"];
    // The subcooling moves from one result to the other: duties of -3e7 and -1e6 become -3.1e7 and
    // 0, so their sum is kept.
    results["duty 1"].value += std::exchange(results["subcooling duty 1"].value, 0);
    for (Int c = 0; c < t.block.columnComponents; ++c) {
        const std::string at = std::to_string(1 + c * t.block.totalStages);
        // The liquid keeps its composition, and the vapour in equilibrium with it follows as y = K
        // x. The entry of component c on stage 1 is 1 + c * totalStages, which is 17 for c = 2 and
        // 8 stages.
        const Real K =
            model().kValue(static_cast<int>(c), results["temperature 1"].value, results["pressure 1"].value);
        results["y " + at].value = K * results["x " + at].value;
    }
}

/// Copies the solution into a block whose last run had different input, so that each result must really be
/// written.
TEST_P(EveryTransfer, ThereAndBackGivesTheSameResults) {
    const TowerInput input = tested.input();
    // Excluded: with a water draw below the top, the start differs from the sequential solution. Unsolved models
    // with narrowed components have open heat balances.
    if (drawsWaterBelowTop(input) || narrowsComponents(tested)) GTEST_SKIP();
    // These copies outlive the first tower, which is destroyed at the end of the inner block,
    // before the second is built.
    std::vector<Real> solution;
    Results expected;
    {
        // This case carries nudge and the one of the second tower doesn't, so what the second
        // holds before the copy-back isn't what is expected of it afterwards.
        ModelledTower there({"", [&] { return input; }, nudge, tested.answer});
        expected = resultsOf(there);
        if (input.condenser == Condenser::Subcooled && input.freeWater) subcoolTopStage(expected, there);
        ASSERT_TRUE(there.host.initialise());
        solution.assign(there.host.x().data(), there.host.x().data() + there.host.variables());
    }
    ModelledTower back(tested);
    ASSERT_TRUE(back.host.initialise());
    // The copy below writes through a bare pointer and would run past the model's variables if
    // this model had fewer of them than the first.
    ASSERT_EQ(back.host.variables(), std::ssize(solution));
    std::ranges::copy(solution, back.host.x().data());
    ASSERT_TRUE(back.host.copyBack());

    EXPECT_TRUE(solved(back.tower));
    expectSame(resultsOf(back), expected);
}

/// An initialised model, in which a test changes variables before the copy-back.
struct Spoilt : ModelledTower {
    // Google Test's fatal assertions return from the function and can't be used in a constructor,
    // so a failed start is recorded and the test goes on.
    explicit Spoilt(const std::string& name) : ModelledTower(name) { EXPECT_TRUE(host.initialise()); }
    /// Initialises the model after the flow of the feed has changed.
    Spoilt(const TowerInput& input, const std::vector<Real>& flows) : ModelledTower(input) {
        const Feed& feed = input.feeds[0];
        streams::setFlows(tower.stream(feed.id), flows, feed.temperature, feed.pressure);
        EXPECT_TRUE(host.initialise());
    }

    // An index counts from the start of its section, so the section's offset is added. Section 0
    // is the main column, section 1 the first stripper. The reference leads into the host's
    // variables and outlives the local Model.
    Real& x(VariableArray array, Int item = 1, Int section = 0) {
        const Model model(block);
        return host.x()[model.offset(section).variables + SectionIndex(model.section(section))(array, item)];
    }
    /// Copies back as the in-block Newton solve does. Returns the error code.
    Int copyBackAfterNewton() {
        // The flag tells the two kinds of copy-back apart. It isn't cleared here, so a test that
        // also wants an ordinary copy-back of the same tower must ask for that first.
        CU_NTCM23[Ntcm23::NewtonSolve] = True;
        return copySolutionBack(Model(block)).code;
    }
    static std::vector<messages::Message> told(const char* routine) {
        std::vector<messages::Message> found = messages::all();
        std::erase_if(found, [&](const messages::Message& message) { return message.routine != routine; });
        return found;
    }
};

// The last line of the message depends on the kind of solve, so it isn't in text and the test
// appends it. If at is 0, no list is checked. For a mole fraction, reset is the value before
// renormalization.
struct Breach {
    Int number;
    std::function<void(Spoilt&)> spoil;
    std::vector<std::string> text;
    RealList list;  // its entry `at` is `reset` after the in-block Newton solve
    Int at;
    Real reset;
};

/// Returns a breach of each limit, for the tower "thermal vapour": eight stages with a decanter, a pumparound, a
/// stripper of three stages, and thermal efficiencies on most stages.
std::vector<Breach> breaches() {
    // The returned function runs after set's arguments are gone, so it captures them by value.
    const auto set = [](VariableArray array, Int item, Real value, Int section = 0) {
        return [=](Spoilt& t) { t.x(array, item, section) = value; };
    };
    const std::string stage5 = "ON TRAY (   5) OF MAIN COLUMN.", first = "CONNECTING STREAM (   1).";
    constexpr Int pumparound = 3;  // its liquid draw follows those of the products
    // The stage lists number all sections in one sequence: stage 2 of the stripper is entry 10, as
    // the main column has 8 stages. The texts show limits as the block prints them, so -1e-8 reads
    // -0.1000E-07. A fraction of -0.01 has 0.01, its absolute value, as reset.
    return {
        {1,
         set(IXLIQ_T, 5, 20),
         {"TEMPERATURE IS LESS THAN ITS LOWER LIMIT", stage5, "T =   20.00     LIMIT =   50.00"},
         StageTemperature,
         5,
         50},
        {2,
         set(IXLIQ_T, 2, 1500, 1),
         {"TEMPERATURE IS GREATER THAN ITS UPPER LIMIT", "ON TRAY (   2) OF STRIPPER (   1).",
          "T =   1500.     LIMIT =   1400."},
         StageTemperature,
         10,
         1400},
        {3,
         set(IXVAP_P, 5, 0.5),
         {"PRESSURE IS LESS THAN ITS LOWER LIMIT", stage5, "P =  0.5000     LIMIT =   1.000"},
         StagePressure,
         5,
         1},
        {4,
         set(IXVAP_P, 5, 2e8),
         {"PRESSURE IS GREATER THAN ITS UPPER LIMIT", stage5, "P =  0.2000E+09 LIMIT =  0.1000E+09"},
         StagePressure,
         5,
         1e8},
        {5,
         set(IXLIQ_M, 5, -2),
         {"LIQUID FLOW IS LESS THAN ITS LOWER LIMIT", stage5, "L =  -2.000     LIMIT = -0.1000E-07"},
         StageLiquid,
         5,
         -1e-8},
        {6,
         set(IXVAP_M, 5, -2),
         {"VAPOR FLOW IS LESS THAN ITS LOWER LIMIT", stage5, "V =  -2.000     LIMIT = -0.1000E-07"},
         StageVapourFlow,
         5,
         -1e-8},
        {7,
         set(IXWAT_M, 1, -2),
         {"WATER FLOW IS LESS THAN ITS LOWER LIMIT", "ON TRAY (   1) OF MAIN COLUMN.",
          "W =  -2.000     LIMIT = -0.1000E-07"},
         {},
         0,
         0},
        {8,
         set(IXVEQ_M, 5, -2),
         {"EQUILIBRIUM FLOW IS LESS THAN ITS LOWER LIMIT", stage5, "F =  -2.000     LIMIT = -0.1000E-07"},
         StageEquilibriumFlow,
         5,
         0},
        {9,
         set(IXLIQ_X, 5, -0.01),
         {"LIQUID MOLE FRACTION IS LESS THAN ITS LOWER LIMIT", stage5, "LIMIT = -0.1000E-05"},
         LiquidFraction,
         5,
         0.01},
        {10,
         set(IXVAP_Y, 5, -0.01),
         {"VAPOR MOLE FRACTION IS LESS THAN ITS LOWER LIMIT", stage5, "LIMIT = -0.1000E-05"},
         VapourFraction,
         5,
         0.01},
        {11,
         set(IXVEQ_Y, 5, -0.01),
         {"EQUILIBRIUM MOLE FRACTION IS LESS THAN ITS LOWER LIMIT", stage5, "LIMIT = -0.1000E-05"},
         StoredStageComposition,
         5,
         0.01},
        {12,
         set(IXLDX_T, pumparound, 20),
         {"TEMPERATURE IS LESS THAN ITS LOWER LIMIT FOR", first, "T =   20.00     LIMIT =   50.00"},
         ConnectionReturnTemperature,
         1,
         50},
        {13,
         set(IXLDX_T, pumparound, 1500),
         {"TEMPERATURE IS GREATER THAN ITS UPPER LIMIT FOR", first, "T =   1500.     LIMIT =   1400."},
         ConnectionReturnTemperature,
         1,
         1400},
        {14,
         set(IXLDX_M, pumparound, -2),
         {"FLOW IS LESS THAN ITS LOWER LIMIT FOR", first, "F =  -2.000     LIMIT = -0.1000E-07"},
         ConnectionFlow,
         1,
         -1e-8},
    };
}

TEST(CopyBack, TellsWhatBreaksALimitAndResetsItOnlyAfterTheNewtonSolve) {
    for (const Breach& breach : breaches()) {
        for (const bool newton : {false, true}) {
            SCOPED_TRACE(std::to_string(breach.number) + (newton ? " after the Newton solve" : ""));
            Spoilt t("thermal vapour");
            // If both limits were equal, a fraction held against the limit of the flows would
            // print the same text, and the mix-up would pass.
            answers().limits.lowestFraction = -1e-6;  // not the flows' limit
            breach.spoil(t);
            const bool fraction = breach.number >= 9 && breach.number <= 11;
            const bool flow = breach.number == 5 || breach.number == 6;  // the net flow is also negative
            // In the ordinary case, the comma operator drops what copyBack returns, and the code
            // is taken from the tower's status.
            const Int code = newton ? t.copyBackAfterNewton() : (t.host.copyBack(), t.tower.status());
            // A negative net flow takes precedence over the general failure, although a limit is
            // broken as well.
            EXPECT_EQ(code, flow ? BlockStatus::NegativeNetFlow : BlockStatus::EquationModelFailed);

            const auto told = Spoilt::told("EQX2SQ1");
            // This must stop the test on failure, because back() below needs at least one message.
            // For the two flows, the message on the limit comes last, after the one on the net
            // flow.
            ASSERT_EQ(told.size(), flow ? 2u : 1u);
            std::vector<std::string> text = breach.text;
            text.push_back(!newton    ? ""
                           : fraction ? "RESET TO ABSOLUTE VALUE AND RENORMALIZED."
                                      : "RESET TO LIMIT VALUE.");
            EXPECT_EQ(told.back().number, breach.number);
            EXPECT_EQ(told.back().lines, text);

            if (breach.at == 0) continue;
            const auto list = t.tower.reals(breach.list);
            if (!fraction || !newton) {
                // The comparison must be exactly as true as newton: after the Newton solve the
                // entry equals the reset value, and after an ordinary copy-back it must not.
                EXPECT_EQ(list[breach.at] == breach.reset, newton) << list[breach.at];
                continue;
            }
            // Renormalization divides by the new sum, so the entry is near reset but not equal to
            // it. If the spoilt fraction was 0.1 before, the others add up to 0.9, the sum is 0.91
            // and the entry becomes 0.01099, within the 20 % allowed.
            Real sum = 0;
            for (Int c = 1; c <= t.block.columnComponents; ++c)
                sum += t.block.composition(breach.list)(breach.at, c);
            EXPECT_NEAR(sum, 1, 1e-12);
            EXPECT_NEAR(list[breach.at], breach.reset, 0.2 * breach.reset);
        }
    }
}

TEST(CopyBack, TellsADrawThatTakesMoreThanItsStageHas) {
    Spoilt t("side products");
    t.x(IXLIQ_M, 3) = t.x(IXVAP_M, 7) = -0.001;
    // This breaks a temperature limit at the same time. The two net flows must still be told
    // first, and the status must be theirs. Of the third message, only its presence is checked.
    t.x(IXLIQ_T, 2) = 20;
    ASSERT_TRUE(t.host.copyBack());
    EXPECT_EQ(t.tower.status(), BlockStatus::NegativeNetFlow);
    const auto told = Spoilt::told("EQX2SQ1");
    ASSERT_EQ(told.size(), 3u);
    const std::string hint = "ONE OF THE COLUMN SPECS MIGHT BE INFEASIBLE.";
    EXPECT_EQ(told[0].number, 15);
    EXPECT_EQ(told[0].lines,
              (std::vector<std::string>{"NET LIQUID FLOW IS NEGATIVE ON TRAY (   3) OF MAIN COLUMN.", hint}));
    EXPECT_EQ(told[1].number, 16);
    EXPECT_EQ(told[1].lines,
              (std::vector<std::string>{"NET VAPOR FLOW IS NEGATIVE ON TRAY (   7) OF MAIN COLUMN.", hint}));
}

/// A stream without flow can't be scaled, so no later run could restore it.
TEST(CopyBack, LeavesTheStreamOfAVariedFeedAsItIsIfTheSolutionIsRefused) {
    constexpr Real hot = 5000, fine = 400, invalid = std::numeric_limits<Real>::quiet_NaN();
    // Three reasons to refuse the solution: a stage that is too hot beside a usable feed flow, the
    // same beside no flow, and a flow that isn't a number while the temperature is good.
    const std::pair<Real, Real> rows[] = {{hot, 1.3}, {hot, 0}, {fine, invalid}};
    for (const auto& [temperature, flow] : rows) {
        SCOPED_TRACE(std::to_string(temperature) + " K, flow " + std::to_string(flow));
        Spoilt t(columnWithVariedFeed(), {0.33, 0.33, 0.44});
        t.x(IXLIQ_T, 3) = temperature;
        t.x(IXFD_M) = flow;
        t.host.copyBack();
        EXPECT_EQ(t.tower.status(), BlockStatus::EquationModelFailed);
        // The constructor gave the stream 0.33 + 0.33 + 0.44 = 1.1, so none of the refused flows
        // has reached it. The sequential run that follows must be able to solve with it.
        EXPECT_DOUBLE_EQ(streams::read(t.tower.stream("FEED")).total, 1.1);
        t.tower.calculate(t.library);
        EXPECT_TRUE(solved(t.tower));
    }
}

TEST(CopyBack, GivesAVariedFeedTheFlowThatTheModelHasUsed) {
    TowerInput stripped = steamColumn();
    addStripper(stripped);
    stripped.specifications = {{.type = "TEMP",
                                .value = 394,
                                .stage = 3,
                                .stripper = 1,
                                .vary = {.type = "FEED-FLOW", .feed = "SIDESTM"}}};
    for (const TowerInput& input : {columnWithVariedFeed(), stripped}) {
        const std::string& id = input.specifications[0].vary.feed;
        SCOPED_TRACE(id);
        ModelledTower t(input);
        ASSERT_TRUE(t.host.initialise());
        Int port = t.tower.inlet(id), flow = 0, last = 0;
        // The routine takes addresses, in the manner of Fortran, and puts the index of the feed's
        // flow among the variables into flow.
        t.library.TOWRUTL_SIN_VLOC(&t.tower.call.block, &port, &flow, &last);
        const Real used = t.host.x()[flow] *= 1.1;
        ASSERT_TRUE(t.host.copyBack());
        EXPECT_TRUE(solved(t.tower));
        const streams::Material feed = streams::read(t.tower.stream(id));
        EXPECT_DOUBLE_EQ(feed.total, used);
        // The varied quantity is stored as a mass flow, whereas the variable equals the stream's
        // total, so the copy-back has to convert it.
        EXPECT_NEAR(t.tower.reals(VaryValue)[1], feed.massFlow(), 1e-9) << "start of the next run";
    }
}

TEST(CopyBack, LeavesTheResultsNoNegativeFlowOrTemperatureAfterTheNewtonSolve) {
    Spoilt t("side products");
    // Each spoilt value is treated in its own way: the liquid going on from stage 3 becomes 0, the
    // vapour draw of stage 7 becomes the lowest flow, and the temperature of -400 becomes its
    // absolute value, 400.
    t.x(IXLIQ_M, 3) = -0.001;
    t.x(IXVAP_M, 7) = -5;
    t.x(IXVAP_T, 4) = -400;
    CU_NTCM12[Ntcm12::WaterToReflux] = 1;
    EXPECT_EQ(t.copyBackAfterNewton(), BlockStatus::NegativeNetFlow);
    EXPECT_EQ(t.block.rwork(LiquidGoingOn)[3], 0);
    EXPECT_EQ(t.block.rwork(VapourDraw)[7], answers().limits.lowestFlow);
    EXPECT_EQ(t.tower.reals(StageVapourTemperature)[4], 400);
    EXPECT_EQ(CU_NTCM12[Ntcm12::WaterToReflux], 0);
}

TEST(CopyBack, FailsAndResetsAlsoWhereTheHostPrintsNoMessage) {
    for (const auto& [array, value, code] :
         {std::tuple<VariableArray, Real, Int>{IXLIQ_T, 20, BlockStatus::EquationModelFailed},
          {IXLIQ_M, -2, BlockStatus::NegativeNetFlow}}) {
        Spoilt t("plain");
        // From here on no message is kept, as the last check shows. The status and the resets must
        // come about without one.
        messages::closeGate();
        t.x(array, 5) = value;
        ASSERT_TRUE(t.host.copyBack());
        EXPECT_EQ(t.tower.status(), code);
        EXPECT_EQ(t.block.status(StatusWord::Restart), Restart::NotPossible);
        // The same spoilt variables go through a second copy-back, now as after the Newton solve,
        // which resets the results. The order matters, since the flag for the Newton solve stays
        // set.
        EXPECT_EQ(t.copyBackAfterNewton(), code);
        EXPECT_GE(t.tower.reals(StageTemperature)[5], answers().limits.lowestTemperature);
        EXPECT_GE(t.tower.reals(StageLiquid)[5], answers().limits.lowestFlow);
        EXPECT_TRUE(Spoilt::told("EQX2SQ1").empty());
    }
}

/// The results need the set-up's arrays, but an evaluation alone doesn't.
TEST(CopyBack, AlongWithAnEvaluationGivesTheResultsOrLeavesThemAlone) {
    for (const Request evaluation : {Request::Jacobian, Request::Residuals}) {
        Spoilt t("steam stripper");
        // These are the results of the sequential run. As the work areas are overwritten below,
        // they can be met again only if the copy-back sets its arrays up anew or writes no
        // results.
        const Results before = resultsOf(t);
        // Another block has used the work areas.
        t.block.iwork(FeedMark).fill(5 * t.block.totalStages, 0);
        t.block.rwork(StageHeat).fill(t.block.totalStages, 1e6);
        ASSERT_TRUE(t.host.ask({evaluation, Request::CopyBack}));
        expectSame(resultsOf(t), before);
    }
}

TEST(CopyBack, AcceptsAValueOnItsLimit) {
    Spoilt t("plain");
    // The limits become the model's own values, so the check must let equality pass. Stage 8 has
    // to be the hottest and stage 1 the one of lowest pressure, or another stage would break the
    // limit.
    answers().limits.highestTemperature = t.x(IXLIQ_T, 8);
    answers().limits.lowestPressure = t.x(IXVAP_P, 1);
    ASSERT_TRUE(t.host.copyBack());
    EXPECT_TRUE(solved(t.tower));
}

TEST(CopyBack, HoldsSpecificationsToTheirRange) {
    // The message is 1 for a value cut at its upper end, 2 at its lower end, and 0 for one that is
    // kept. A purity of 1.3 becomes 1, while exactly 1 passes silently. A ratio of flows may
    // exceed 1, a product flow is cut at 0, and a duty may be negative.
    const struct {
        const char* tower;
        Real solved, kept;
        Int message;
    } cases[] = {
        {"purity", -0.2, 0, 2},        {"purity", 1.3, 1, 1},       {"purity", 1, 1, 0},
        {"recovery", 1.3, 1, 1},       {"flow ratio", 1.3, 1.3, 0}, {"overflash specification", 1.3, 1, 1},
        {"product flow", 250, 250, 0}, {"product flow", -3, 0, 2},  {"condenser duty", -3, -3, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.tower + (' ' + std::to_string(c.solved)));
        Spoilt t(c.tower);
        t.host.x()[Model(t.block).specification(1).variable()] = c.solved;
        ASSERT_TRUE(t.host.copyBack());
        EXPECT_TRUE(solved(t.tower));
        EXPECT_EQ(t.tower.reals(SpecValue)[1], c.kept);
        const auto told = Spoilt::told("EQX2SQ");
        EXPECT_EQ(told.empty() ? 0 : told[0].number, c.message);
    }
}

/// In the model, a decanting condenser has the reflux's temperature. After a copy-back, the results check that the
/// reflux isn't hotter than the condenser.
TEST(CopyBack, AllowsARefluxThatOnlyRoundingMakesHotterThanItsStage) {
    // The rise goes to the reflux alone and not to its stage, so it is the difference that the
    // results check: 1e-9 passes as rounding, and 1e-3 is refused.
    for (const auto& [hotter, status] : {std::pair<Real, Int>{1e-9, 0}, {1e-3, BlockStatus::RefluxTooHot}}) {
        Spoilt t("example subcooled");
        t.x(IXRFL_T) += hotter;
        ASSERT_TRUE(t.host.copyBack());
        EXPECT_EQ(t.tower.status(), status);
    }
}

TEST(CopyBack, KeepsTheEquilibriumStreamsForTheNextStart) {
    // The last entry is the temperature that the test shifts: the liquid's where the equilibrium
    // stream is vapour, and the vapour's where it is liquid.
    for (const auto& [name, flow, fractions, own] : {std::tuple{"thermal vapour", IXVEQ_M, IXVEQ_Y, IXLIQ_T},
                                                     {"thermal liquid", IXLEQ_M, IXLEQ_X, IXVAP_T}}) {
        SCOPED_TRACE(name);
        Spoilt t(name);
        // Each assignment changes a variable and keeps its new value for the comparison. Stage 2
        // of the stripper is entry 10 of the stage lists.
        const Real E = t.x(flow, 2, 1) *= 0.9, z = t.x(fractions, 2, 1) *= 0.9, T = t.x(own, 2, 1) += 3;
        ASSERT_TRUE(t.host.copyBack() && t.host.initialise());
        EXPECT_EQ(t.tower.reals(StageTemperature)[10], T);
        EXPECT_EQ(t.x(flow, 2, 1), E);
        EXPECT_EQ(t.x(fractions, 2, 1), z);
        // The difference is vapour less liquid, and it starts from zero. A vapour that is 3 hotter
        // gives 3, a liquid that is 3 hotter gives -3.
        EXPECT_NEAR(t.x(IXDTVL, 2, 1), own == IXVAP_T ? 3 : -3, 1e-9);
    }
}

TEST(CopyBack, GivesASeparateFurnaceItsEquilibriumStream) {
    for (const auto& [phase, flow, fractions] : {std::tuple{ThermalPhase::Vapour, StageVapour, VapourFraction},
                                                 {ThermalPhase::Liquid, StageLiquid, LiquidFraction}}) {
        TowerInput input = modelCase("furnace stage").input();
        input.thermalPhase = phase;
        // The efficiencies cover stages 2 to 7, while the furnace has the last entry of the stage
        // lists. Its equilibrium stream must therefore equal its actual stream of the same phase.
        input.thermalEfficiencies = {{2, 7, 0.8}};
        ModelledTower t(input);
        const Int furnace = t.block.totalStages;
        t.tower.reals(StageEquilibriumFlow)[furnace] = 5;  // of an earlier run
        ASSERT_TRUE(t.host.initialise() && t.host.copyBack());
        EXPECT_EQ(t.tower.reals(StageEquilibriumFlow)[furnace], t.tower.reals(flow)[furnace]);
        for (Int c = 1; c <= t.block.columnComponents; ++c)
            EXPECT_EQ(t.block.composition(StoredStageComposition)(furnace, c),
                      t.block.composition(fractions)(furnace, c));
    }
}

/// The host may not have created the list of these flows.
TEST(CopyBack, WritesNoEquilibriumStreamsWithoutThermalEfficiencies) {
    ModelledTower t("furnace stage");
    const auto flows = t.tower.reals(StageEquilibriumFlow);
    flows.fill(t.block.totalStages, 5);
    ASSERT_TRUE(t.host.initialise() && t.host.copyBack());
    for (Int stage = 1; stage <= t.block.totalStages; ++stage) EXPECT_EQ(flows[stage], 5) << stage;
}

TEST(CopyBack, KeepsTheAerationAndHasTheTraysRated) {
    for (const Int section : {0, 1}) {
        Spoilt t(section == 0 ? "rated trays" : "rated stripper");
        EXPECT_EQ(t.x(IXTPA, 1, section), 1);
        // The counts announce one given entry, which the start must then prefer to the value of 1
        // seen above.
        t.tower.integer(section == 0 ? TrayOptionEntries : StripperTrayOptionEntries) = 1;
        t.tower.integer(StripperTrayOptionRows) = 1;
        // This refers to the entry itself and not to a copy, so it later shows what the copy-back
        // has written there.
        Real& given = t.tower.reals(section == 0 ? TrayAeration : StripperTrayAeration)[1] = 0.8;
        ASSERT_TRUE(t.host.initialise());
        EXPECT_EQ(t.x(IXTPA, 1, section), 0.8);

        t.x(IXTPA, 1, section) = 0.7;
        // Earlier calls are forgotten, so the single rating counted below belongs to the
        // copy-back.
        calls::clear();
        ASSERT_TRUE(t.host.copyBack());
        EXPECT_EQ(given, 0.7);
        EXPECT_EQ(calls::count("SZR_SZRATP"), 1);
    }
}

}  // namespace
}  // namespace tower::test
