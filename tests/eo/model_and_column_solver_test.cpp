// The equation-oriented model and the column solver give the same tower.
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>

#include "block/words/results.h"
#include "block/words/specifications.h"
#include "devhost/host/streams.h"
#include "devhost/tower/results.h"
#include "devhost/tower/simultaneous.h"
#include "tests/common.h"
#include "tests/eo/transfer/cases.h"

namespace tower::test {
namespace {

using namespace devhost;
using T = TowerInput;

constexpr Real same = 1e-6;
constexpr Int handful = 6;

void solveAndCopyBack(ModelledTower& t) {
    const ModelSolution solution = solveModel(t.host);
    ASSERT_TRUE(solution.converged);
    EXPECT_GT(solution.steps(), 0);
    EXPECT_LE(solution.steps(), handful);
    ASSERT_TRUE(t.host.copyBack());
    ASSERT_TRUE(solved(t.tower));
}

TEST(ModelAndColumnSolver, MeetAfterAFixedVariableHasChanged) {
    const struct {
        const char* tower;
        const char* variable;
        Real factor;
        void (*change)(T&, Real value);
    } changes[] = {
        {"plain", "RR_MOLES", 1.05, [](T& t, Real v) { t.refluxRatio.mole = v; }},
        {"plain", "TR_8_PRES", 1.03, [](T& t, Real v) { t.pressures[1].value = v; }},
        {"rated trays", "RR_MOLES", 1.05, [](T& t, Real v) { t.refluxRatio.mole = v; }},
        {"subcooled", "REFL_SUBCOOLING", 1.2, [](T& t, Real v) { t.degreesSubcooled = v; }},
        {"partial condenser", "DVD_MOLES", 1.05, [](T& t, Real v) { t.vapourFraction.mole = v; }},
        {"side products", "VDRW_7_MASS", 1.05, [](T& t, Real v) { t.products[3].flow.mass = v; }},
        {"stage duties", "TR_6_HEATER", 1.5, [](T& t, Real v) { t.heaters[1].value = v; }},
        {"pumparound", "PA_4_3_COOLER", 1.05, [](T& t, Real v) { t.pumparounds[0].duty = -v; }},
        {"runback by a duty", "TR_3_L_MOLES", 1.03, [](T& t, Real v) { t.runbacks[0].flow.mole = v; }},
        {"Murphree", "TR_2_7_MURPH_EFF", 0.95, [](T& t, Real v) { t.efficiencies[0].value = v; }},
        {"stripper with a liquid return", "STRIP_LR_COOLER", 3,
         [](T& t, Real v) { t.strippers[0].bottomsReturn->duty = -v; }},
        // An overflash that is given as a flow is held as a share of the furnace's feed.
        {"furnace with bypass", "FRAC_OVERFLASH_MOLES", 1.05,
         [](T& t, Real v) { t.furnace.overflash.mole = v * t.feeds[0].total; }},
        {"purity", "DSPEC_1_MOLE_FRAC", 1.02, [](T& t, Real v) { t.specifications[0].value = v; }},
        {"condenser duty", "DSPEC_1_DUTY", 1.05, [](T& t, Real v) { t.specifications[0].value = v; }},
        {"example crude", "TR_24_V_TEMP", 1.01, [](T& t, Real v) { t.furnace.temperature = v; }},
        {"example crude", "KEROSTR_LDRW_4_MOLES", 1.05, [](T& t, Real v) { t.strippers[0].bottoms.mole = v; }},
        {"example subcooled", "REFL_TEMP", 1.02, [](T& t, Real v) { t.condenserTemperature = v; }},
        {"example cut-points", "DSPEC_2_D86_GAP", 1.03, [](T& t, Real v) { t.specifications[1].value = v; }},
    };
    for (const auto& c : changes) {
        SCOPED_TRACE(c.tower + std::string(": ") + c.variable);
        ModelledTower t(c.tower);
        const Outlets before(t.tower);
        ASSERT_TRUE(t.host.initialise());
        const Int variable = t.host.variable(std::string("TOWER.") + c.variable);
        ASSERT_TRUE(variable != 0 && t.host.fixed()[variable] == 1);
        TowerInput changed = t.tower.input();
        c.change(changed, t.host.x()[variable] *= c.factor);
        ASSERT_NO_FATAL_FAILURE(solveAndCopyBack(t));
        const Outlets byEquations(t.tower);
        EXPECT_GT(byEquations.differenceTo(before), 10 * same);
        EXPECT_LT(byEquations.differenceTo(Outlets(ModelledTower(changed).tower)), same);
    }
}

/// The host requests the sequential solve within its equation-oriented run.
TEST(ModelAndColumnSolver, MeetAtTheFurnaceOfTheColumnSolversLastRun) {
    const struct {
        const char* name;
        decltype(T::furnace) furnace;
        decltype(T::heaters) heaters;
        RealWord raised;
    } cases[] = {
        {"duty", {.type = Furnace::Heater, .duty = 4.5e7}, {}, FurnaceDuty},
        {"own stage", {.type = Furnace::OwnStage, .temperature = 475, .pressure = 2.3e5}, {}, FurnaceTemperature},
        {"duty beside a cooler", {.type = Furnace::Heater, .duty = 4.5e7}, {{6, -1e6}}, FurnaceDuty},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        T input = steamColumn();
        input.furnace = c.furnace;
        input.heaters = c.heaters;
        ModelledTower t(input);
        t.tower.real(c.raised) *= 1.01;
        ASSERT_TRUE(t.tower.check(t.library));
        t.host.ask({Request::SequentialSolve});
        ASSERT_TRUE(t.host.initialise());
        disturb(t.host, 0.02);
        ASSERT_NO_FATAL_FAILURE(solveAndCopyBack(t));
        const Outlets byEquations(t.tower);
        const Real duty = t.tower.real(FurnaceStageDuty);
        t.tower.run(t.library);
        EXPECT_LT(byEquations.differenceTo(Outlets(t.tower)), same);
        EXPECT_NEAR(duty / t.tower.real(FurnaceStageDuty), 1, same);
    }
}

/// Solves the model from a disturbed start, and expects the outlets of the column solver.
void expectSameFromDisturbedStart(ModelledTower& t) {
    const Outlets sequential(t.tower);
    ASSERT_TRUE(t.host.initialise());
    disturb(t.host, 0.02);
    ASSERT_NO_FATAL_FAILURE(solveAndCopyBack(t));
    EXPECT_LT(sequential.differenceTo(Outlets(t.tower)), same);
}

TEST(ModelAndColumnSolver, MeetFromADisturbedStart) {
    for (const ModelCase& c : modelCases()) {
        if (differenceOf(c) || c.name.starts_with("example")) continue;
        SCOPED_TRACE(c.name);
        ModelledTower t(c);
        expectSameFromDisturbedStart(t);
    }
}

/// The model has free water only on stages with a water draw, so the wet tower draws it from every stage that has
/// some.
TEST(ModelAndColumnSolver, MeetWithWaterDrawnBelowTheTop) {
    T wet = std::ranges::find(transferCases(), "WaterDrawnFromAStage", &ModelCase::name)->input();
    wet.products.back().stage = 3;
    wet.products.push_back({.id = "UPPER", .stage = 2, .phase = StreamPhase::FreeWater});
    for (T input : {wet, modelCase("water draw below the top").input()}) {
        SCOPED_TRACE(input.products.back().id);
        {
            ModelledTower t(input);
            const Outlets sequential(t.tower);
            ASSERT_TRUE(t.host.initialise());
            ASSERT_NO_FATAL_FAILURE(solveAndCopyBack(t));
            EXPECT_LT(sequential.differenceTo(Outlets(t.tower)), same);
        }
        // The in-block Newton solve uses the same copy-back and starts again from it. The model has no free water
        // where no product draws it.
        std::erase_if(input.products, [](const Product& p) { return p.id == "UPPER"; });
        input.thermalEfficiencies = {{4, 5, 0.7}};
        const Library library;
        Tower thermal(input);
        thermal.run(library);
        EXPECT_EQ(thermal.reals(StageFreeWater)[2], 0);
        thermal.calculate(library);
        EXPECT_TRUE(solved(thermal));
        EXPECT_LT(balance(thermal).components, same);
        EXPECT_LT(balance(thermal).enthalpy, same);
    }
}

/// The decant of an earlier run doesn't count as a draw of the model.
TEST(ModelAndColumnSolver, HaveNoDecantWithoutFreeWater) {
    for (const bool thermal : {false, true}) {
        SCOPED_TRACE(thermal);
        T input = steamColumn();
        std::erase_if(input.products, [](const Product& p) { return p.id == "WATER"; });
        input.feeds[1].total = 0.02;
        if (thermal) input.thermalEfficiencies = {{4, 5, 0.7}};
        const Library library;
        Tower tower(input);
        tower.run(library);
        ASSERT_GT(tower.real(DecantToProduct), 0);
        tower.call.status[static_cast<std::size_t>(StatusWord::FreeWater) - 1] = 0;
        tower.run(library);
        EXPECT_TRUE(solved(tower));
        EquationRun model(tower, library);
        ASSERT_TRUE(model.initialise());
        EXPECT_EQ(model.variable("TOWER.WDRW_1_MOLES"), 0);
        EXPECT_LT(model.scaledResiduals().front().scaled, same);
    }
}

/// The connection into the stripper repeats the reboiler's duty, and a copy-back doesn't update it.
TEST(ModelAndColumnSolver, CountTheReboilerOfAOneStageStripperOnce) {
    TowerInput input = modelCase("stripper of one stage").input();
    input.thermalEfficiencies = {{4, 5, 0.7}};
    input.heatProducts = {{.id = "QREB"}};
    input.strippers[0].heatProduct = "QREB";
    Tower tower(input);
    tower.run(library());
    EXPECT_NEAR(streams::duty(tower.stream("QREB")), -*input.strippers[0].reboilerDuty, 1);
    EquationRun model(tower, library());
    ASSERT_TRUE(model.initialise());
    disturb(model, 0.002);
    ASSERT_TRUE(solveModel(model).converged && model.copyBack());
    EXPECT_NEAR(tower.reals(StageDuty)[9], *input.strippers[0].reboilerDuty, 1);
    EXPECT_LT(balance(tower).enthalpy, same);
}

/// A component that the host keeps out of the liquid must leave completely as gas, so a solution needs a larger
/// gas flow than that of this component. Each end is tested alone, since devhost's flash for the start ignores the
/// ranges.
TEST(ModelAndColumnSolver, NarrowedComponentsLeaveAtTheirOwnEnds) {
    for (const char* name : {"both ends narrowed", "thermal vapour, narrowed", "thermal liquid, narrowed"})
        for (const bool light : {true, false}) {
            SCOPED_TRACE(name + std::string(light ? ": light" : ": heavy"));
            T input = modelCase("both ends narrowed").input();
            input.thermalEfficiencies = modelCase(name).input().thermalEfficiencies;
            input.thermalPhase = modelCase(name).input().thermalPhase;
            input.distillate.mole = 0.45;
            input.vapourFraction.mole = 0.85;
            input.refluxRatio.mole = 1;
            ModelledTower t(input);
            answers().keyComponents = {light ? 2 : 1, light ? 3 : 2};
            ASSERT_TRUE(t.host.initialise());
            ASSERT_TRUE(solveModel(t.host).converged && t.host.copyBack());
            const auto flows = streams::read(t.tower.stream(light ? "GAS" : "BOTTOM")).flows;
            EXPECT_NEAR(light ? flows.front() : flows.back(), light ? 0.3 : 0.4, same);
            EXPECT_LT(balance(t.tower).components, same);
        }
}

/// The model has the flow of the host's stream, which an earlier block may have changed since the column solver
/// varied it.
TEST(ModelAndColumnSolver, KeepTheFlowOfAVariedFeedThatTheModelHasUsed) {
    ModelledTower t(columnWithVariedFeed());
    const Int feed = t.tower.stream("FEED");
    ASSERT_NEAR(streams::read(feed).total, 1.02, 1e-6);
    streams::setFlows(feed, {0.33, 0.33, 0.44}, 400, 3e5);
    ASSERT_TRUE(t.host.initialise());
    ASSERT_TRUE(solveModel(t.host).converged && t.host.copyBack());
    EXPECT_TRUE(solved(t.tower));
    EXPECT_NEAR(streams::read(feed).total, 1.1, same);
    EXPECT_LT(balance(t.tower).components, same);
}

/// The model has an overflash only at a furnace. Here it keeps the manipulated variable at the column solver's
/// value.
TEST(ModelAndColumnSolver, MeetBesideASpecificationThatTheModelDoesNotCarry) {
    TowerInput input = plainColumn();
    input.specifications = {{.type = "MOLE-OVFL", .value = 0.6, .stage = 4, .vary = {.type = "MOLE-RR"}}};
    ModelledTower t(input);
    expectSameFromDisturbedStart(t);
    EXPECT_EQ(t.tower.reals(SpecValue)[1], 0.6);
}

}  // namespace
}  // namespace tower::test
