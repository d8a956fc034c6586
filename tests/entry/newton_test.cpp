// The in-block Newton solve: its results with thermal efficiencies, and every outcome.
#include "block/words/newton.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "block/status.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/host/calls.h"
#include "devhost/host/output_units.h"
#include "devhost/host/pool.h"
#include "devhost/host/streams.h"
#include "devhost/host/strict.h"
#include "devhost/report/report.h"
#include "devhost/tower/results.h"
#include "devhost/tower/simultaneous.h"
#include "eo/build/scales.h"
#include "eo/newton/start.h"
#include "eo/newton/system.h"
#include "host/engine/opx_units.h"
#include "host/messages.h"
#include "host/pool.h"
#include "tests/common.h"
#include "tests/eo/towers.h"
#include "tests/towers.h"

namespace tower::test {
namespace {

using devhost::answers, devhost::Outlets, devhost::ThermalPhase, devhost::Tower;
using Texts = std::vector<std::string>;

constexpr Real same = 1e-7;

TowerInput thermalTower(Real efficiency = 0.7, int steps = 1, ThermalPhase phase = ThermalPhase::Vapour) {
    TowerInput t = steamColumn();
    addPumparound(t);
    addStripper(t);
    t.thermalEfficiencies = {{2, 5, efficiency}, {1, 2, efficiency, 1}};
    t.thermalPhase = phase;
    t.homotopySteps = steps;
    return t;
}

const Texts& history() {
    return devhost::unitLines(HDB_GLOBAL[Global::HistoryUnit]);
}
Int linesWith(const std::string& text, const Texts& lines = history()) {
    return std::ranges::count_if(lines, [&](const std::string& line) { return line.find(text) != line.npos; });
}

class NewtonSolve : public testing::Test {
  protected:
    Outlets outletsOf(const TowerInput& input) const {
        Tower tower(input);
        tower.run(library);
        expectSolved(tower);
        return Outlets(tower);
    }

    const devhost::Library library;
};

TEST_F(NewtonSolve, FindsOneTowerInOneStepAndInFour) {
    TowerInput plain = thermalTower();
    plain.thermalEfficiencies = {};
    const Outlets inEquilibrium = outletsOf(plain);
    for (const ThermalPhase phase : {ThermalPhase::Vapour, ThermalPhase::Liquid}) {
        const Outlets atOnce = outletsOf(thermalTower(0.7, 1, phase));
        EXPECT_EQ(linesWith("Homotopy step"), 0);
        EXPECT_LT(atOnce.differenceTo(outletsOf(thermalTower(0.7, 4, phase))), same);
        EXPECT_EQ(linesWith("Homotopy step"), 4);
        EXPECT_EQ(linesWith("Newton iterations converged."), 1);
        EXPECT_GT(atOnce.differenceTo(inEquilibrium), 1e-3);
        EXPECT_LT(outletsOf(thermalTower(1, 1, phase)).differenceTo(inEquilibrium), same);
    }
}

TEST_F(NewtonSolve, LeadsTheEfficienciesOfAllSectionsInEqualSteps) {
    Tower tower(thermalTower(0.6, 4));
    answers().newtonScript = {{SolverRequest::Converged}, {SolverRequest::Converged}, {SolverRequest::Singular}};
    tower.run(library);
    const devhost::EquationRun model(tower, library);
    for (const char* name : {"TOWER.TR_2_5_VAP_THERM_EFF", "TOWER.STRIP_TR_1_2_VAP_THERM_EFF"})
        EXPECT_NEAR(model.x()[model.variable(name)], 0.7, 1e-15) << name;
}

TEST_F(NewtonSolve, TakesOneStepIfTheirNumberIsMissing) {
    Tower tower(thermalTower());
    tower.integer(HomotopySteps) = missingInt();
    answers().interruptAtPoll = 1000;  // otherwise a fault here would never end
    tower.run(library);
    expectSolved(tower);
    EXPECT_EQ(linesWith("Homotopy step"), 0);
}

TEST_F(NewtonSolve, SeparatesThePhaseTemperaturesOnlyOnStagesWithAnEfficiency) {
    Tower tower(thermalTower());
    tower.run(library);
    for (Int stage = 1; stage <= 11; ++stage) {
        const Real gap = tower.reals(StageVapourTemperature)[stage] - tower.reals(StageLiquidTemperature)[stage];
        const bool inColumn = stage >= 2 && stage <= 5, inStripper = stage == 9 || stage == 10;
        EXPECT_EQ(std::abs(gap) > 0.1, inColumn || inStripper) << stage;
        EXPECT_TRUE(!inColumn || gap > 0) << stage;
    }
}

TEST_F(NewtonSolve, HoldsARunback) {
    TowerInput input = plainColumn();
    input.thermalEfficiencies = {{2, 7, 0.7}};
    input.runbacks = {{.stage = 3, .flow = {.mole = 0.55}, .dutyStage = 3}};
    Tower tower(input);
    tower.run(library);
    expectSolved(tower);
    EXPECT_NEAR(tower.reals(StageLiquid)[3], 0.55, same);
}

TEST_F(NewtonSolve, TakesTheSteamThatARatioAsksFor) {
    TowerInput input = thermalTower();
    input.strippers[0].steamRatio = 8;
    Tower tower(input);
    tower.run(library);
    expectSolved(tower);
    EXPECT_GT(std::abs(devhost::streams::read(tower.stream("SIDESTM")).total - input.feeds.back().total), 1e-3);

    // In a loop of the flowsheet the product changes, and the steam with it.
    tower.reals(StripperBottomsMoleFlow)[1] = *(input.strippers[0].bottoms.mole = 0.09);
    tower.calculate(library);
    expectSolved(tower);
    const Outlets goneOn(tower);
    EXPECT_LT(goneOn.differenceTo(outletsOf(input)), same);
}

TEST_F(NewtonSolve, SaysWhichSpecificationItHasNotMet) {
    using namespace BlockStatus;
    using devhost::DesignSpec;
    const auto purity = [](devhost::Vary vary) {
        return DesignSpec{
            .type = "MOLE-FRAC", .value = 0.9, .streams = {"TOP"}, .components = {"NC5"}, .vary = vary};
    };
    const DesignSpec duties{
        .type = "DUTY-RATIO", .value = -1.1, .stage = 1, .baseStage = 8, .vary = {.type = "MOLE-RR"}};
    const DesignSpec propane{.type = "MOLE-FRAC",
                             .value = 0.01,
                             .streams = {"PROPANE"},
                             .components = {"IC4"},
                             .vary = {.type = "MOLE-D"}};
    TowerInput plain = plainColumn(), poorTrays = towers::depropaniser();
    plain.thermalEfficiencies = {{2, 7, 0.7}};
    poorTrays.thermalEfficiencies = {{2, 23, 0.3}};
    poorTrays.thermalPhase = ThermalPhase::Liquid;
    poorTrays.homotopySteps = 2;
    const struct {
        const char* name;
        TowerInput tower;
        DesignSpec spec;
        Int status, message;
    } cases[] = {
        {"within the bounds", plain, purity({.type = "MOLE-D", .lower = 0.2, .upper = 0.4}), Converged, 0},
        {"above them", plain, purity({.type = "MOLE-D", .lower = 0.2, .upper = 0.31}), VaryOutsideBounds, 33},
        {"below them", plain, purity({.type = "MOLE-D", .lower = 0.36}), VaryOutsideBounds, 33},
        {"no equation for it", plain, duties, EquationModelFailed, 32},
        {"met by an empty column", poorTrays, propane, ColumnDry, 8},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        TowerInput input = c.tower;
        input.specifications = {c.spec};
        Tower tower(input);
        tower.ints(SpecId)[1] = 7;
        tower.run(library);
        EXPECT_EQ(tower.status(), c.status);
        Int said = 0;
        std::string text;
        for (const auto& message : devhost::messages::all()) {
            if (message.routine != "UD14II") continue;
            said = message.number;
            for (const std::string& line : message.lines) text += line;
        }
        EXPECT_EQ(said, c.message);
        EXPECT_EQ(text.starts_with("DESIGN-SPEC NUMBER   7 "), said == 32 || said == 33) << text;
        if (said == 33) {
            EXPECT_NE(text.find(record("(G12.5)", {tower.reals(VaryValue)[1]}) + ','), std::string::npos) << text;
        }
        EXPECT_EQ(tower.reals(SpecValue)[1], c.spec.value);
        EXPECT_EQ(std::abs(tower.reals(SpecResult)[1] - c.spec.value) < same, c.status != EquationModelFailed);
    }
}

/// As in a loop of the flowsheet, a word changes without a new input check.
TEST_F(NewtonSolve, GoesOnFromItsLastSolutionWithoutTheColumnSolver) {
    const struct {
        RealWord word;
        Real value;
        void (*change)(TowerInput&, Real);
    } changes[] = {{DistillateMoleFlow, 0.39, [](TowerInput& t, Real v) { t.distillate.mole = v; }},
                   {FurnaceTemperature, 480, [](TowerInput& t, Real v) { t.furnace.temperature = v; }}};
    for (const auto& c : changes) {
        SCOPED_TRACE(c.word);
        TowerInput input = thermalTower(0.7, 4);
        Tower tower(input);
        tower.run(library);
        tower.real(c.word) = c.value;
        answers().solverCode = -1;  // the column solver would bypass the block
        devhost::clearUnits();
        tower.calculate(library);
        ASSERT_TRUE(solved(tower));
        EXPECT_EQ(linesWith("Homotopy step"), 0);
        const Outlets goneOn(tower);
        c.change(input, c.value);
        EXPECT_LT(goneOn.differenceTo(outletsOf(input)), same);
    }
}

TEST_F(NewtonSolve, FindsTheVapourOfAFeedThatWasLiquidInAnUnusedRequest) {
    TowerInput input = plainColumn();
    input.thermalEfficiencies = {{2, 7, 0.7}};
    input.feeds[0].temperature = 330;
    Tower tower(input);
    tower.run(library);
    ASSERT_TRUE(devhost::EquationRun(tower, library).configure());
    input.feeds[0].temperature = 420;
    devhost::streams::setFlows(tower.stream("FEED"), input.feeds[0].fractions, 420, input.feeds[0].pressure);
    tower.calculate(library);
    ASSERT_TRUE(solved(tower));
    const Outlets boiling(tower);
    EXPECT_LT(boiling.differenceTo(outletsOf(input)), same);
}

/// A placeholder connection has a temperature, too. The copy-back checks it.
TEST_F(NewtonSolve, IgnoresTheTemperaturesOfAFailedPass) {
    TowerInput input = plainColumn();
    input.thermalEfficiencies = {{2, 7, 0.7}};
    Tower tower(input);
    tower.run(library);
    tower.reals(ConnectionReturnTemperature)[1] = 5000;
    tower.run(library);
    expectSolved(tower);
}

TEST_F(NewtonSolve, FollowsAnOverflashFlowThatALoopChanges) {
    TowerInput input = thermalTower();
    input.furnace = {.type = Furnace::OwnStage, .overflash = {.mole = 0.2}, .pressure = 2.3e5};
    input.thermalEfficiencies[0].to = 4;
    Tower tower(input);
    tower.run(library);
    tower.real(OverflashMoleFlow) = *(input.furnace.overflash.mole = 0.22);
    tower.calculate(library);
    const Outlets goneOn(tower);
    EXPECT_LT(goneOn.differenceTo(outletsOf(input)), same);
}

TEST_F(NewtonSolve, RepeatsTheHomotopyWhenItStartsFromTheColumnSolver) {
    Tower tower(thermalTower(0.7, 4));
    tower.run(library);
    devhost::clearUnits();
    tower.run(library);  // its input is checked again
    expectSolved(tower);
    EXPECT_EQ(linesWith("Homotopy step"), 4);

    // New input requires a start from the column solver's solution, even if a call without a solve comes first.
    tower.check(library);
    devhost::EquationRun(tower, library).configure();
    devhost::clearUnits();
    tower.calculate(library);
    expectSolved(tower);
    EXPECT_EQ(linesWith("Homotopy step"), 4);

    // A solve for the model ignores the efficiencies.
    devhost::EquationRun(tower, library).ask({Request::SequentialSolve});
    devhost::clearUnits();
    tower.calculate(library);
    expectSolved(tower);
    EXPECT_EQ(linesWith("Homotopy step"), 4);

    TowerInput input = thermalTower(0.7, 4);
    input.strippers[0].steamRatio = 8;  // only the column solver can hold it
    Tower withRatio(input);
    withRatio.run(library);
    devhost::clearUnits();
    withRatio.calculate(library);
    expectSolved(withRatio);
    EXPECT_EQ(linesWith("Homotopy step"), 4);
}

/// The solve ends at once, so that the test can read its starting point.
TEST_F(NewtonSolve, StartsFromTheColumnSolversTower) {
    TowerInput input = thermalTower(0.6, 4);
    input.pumparounds[0].duty = {};
    input.pumparounds[0].temperatureChange = -30;
    Tower tower(input);
    answers().newtonScript = {{SolverRequest::Singular}};
    tower.run(library);
    EXPECT_NEAR(tower.reals(StageEquilibriumFlow)[3], 0.9 * tower.reals(StageVapour)[3], 1e-12);
    EXPECT_NEAR(tower.reals(ConnectionReturnTemperature)[1], tower.reals(StageTemperature)[4] - 30, 1e-9);
    const Real decanted = tower.real(DecantToProduct);

    input.thermalEfficiencies = {};
    Tower plain(input);
    plain.run(library);
    EXPECT_NEAR(decanted, devhost::streams::read(plain.stream("WATER")).total, same);
}

/// Only the column solver can hold a steam ratio or an overflash flow, so it runs again in each pass of a
/// flowsheet loop, even without a new input check.
TEST_F(NewtonSolve, StartsFromTheFurnaceOfTheColumnSolversLastRun) {
    const struct {
        const char* name;
        void (*arrange)(TowerInput&);
    } cases[] = {
        {"steam ratio", [](TowerInput& t) { t.strippers[0].steamRatio = 8; }},
        {"steam ratio, and a cooler beside the furnace",
         [](TowerInput& t) {
             t.strippers[0].steamRatio = 8;
             t.heaters = {{6, -2e5}};
         }},
        {"overflash flow",
         [](TowerInput& t) {
             t.furnace = {.type = Furnace::OwnStage, .overflash = {.mole = 0.2}, .pressure = 2.3e5};
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        TowerInput input = thermalTower();
        input.thermalEfficiencies[0].to = 4;
        c.arrange(input);
        const auto afterLoop = [&](const TowerInput& sheet, std::deque<devhost::ScriptedReturn> script) {
            Tower tower(sheet);
            tower.run(library);
            tower.real(DistillateMoleFlow) = 0.38;
            answers().newtonScript = script;
            tower.calculate(library);
            return std::tuple(tower.real(FurnaceStageDuty), tower.real(FurnaceStageTemperature), Outlets(tower));
        };
        const auto [duty, temperature, none] = afterLoop(input, {{SolverRequest::Singular}});
        const Outlets goneOn = std::get<Outlets>(afterLoop(input, {}));
        TowerInput changed = input;
        changed.distillate.mole = 0.38;
        EXPECT_LT(goneOn.differenceTo(outletsOf(changed)), same);

        changed.thermalEfficiencies = {};
        Tower plain(changed);
        plain.run(library);
        EXPECT_NEAR(duty / plain.real(FurnaceStageDuty), 1, same);
        EXPECT_NEAR(temperature / plain.real(FurnaceStageTemperature), 1, same);
    }
}

TEST_F(NewtonSolve, KeepsTheTemperatureOfAPumparound) {
    TowerInput input = thermalTower();
    input.pumparounds[0].duty = {};
    input.pumparounds[0].temperature = 380;
    input.pseudoStreams = {{.id = "RETURN", .what = devhost::PseudoStream::PumparoundReturn, .pumparound = 1}};
    Tower tower(input);
    tower.run(library);
    expectSolved(tower);
    EXPECT_NEAR(devhost::streams::read(tower.stream("RETURN")).T, 380, same);
}

TEST_F(NewtonSolve, HandsTheSolverItsLimitsAndOptions) {
    TowerInput input = thermalTower();
    input.iterations = 25;
    Tower tower(input);
    tower.integer(NewtonOption1) = 11;
    tower.integer(NewtonOption2) = 12;
    tower.real(StorageFactor) = 1.5;
    const ColumnBlock block = tower.view();
    block.rworkAt(block.location(181))[1] = 181;  // the solver's own work vector
    tower.run(library);
    const Int n = tower.integer(ModelVariables), perInteger = HDB_HDB[MachineWord::WordsPerInteger];
    const Int nz = tower.integer(ModelNonzeros) + n - tower.integer(ModelEquations);
    const Int room = 6 * (9 * (nz / 4 + n + (n + 5 * n / 8 + nz / 2) / perInteger) + 90);
    EXPECT_EQ(
        devhost::calls::last("NMX_NSOLVE").arguments,
        (std::vector<Real>{Real(n), Real(nz), Real(room), 1e20, -1e20, 2e20, 181, 1e-10, 0.01, 25, 12, 11, 1}));
}

/// The request renews the rows of the fixed variables with either method, but the Jacobian only with Newton's.
TEST_F(NewtonSolve, AnswersRequestSevenByItsMethod) {
    for (const Int method : {SolverMethod::Newton, SolverMethod::QuasiNewton}) {
        Tower tower(thermalTower(1));
        tower.integer(NewtonMethod) = method + 2;
        tower.run(library);
        tower.real(DistillateMoleFlow) += 0.01;
        tower.view().rwork(work::Residuals).fill(tower.integer(ModelVariables), 0.0);
        answers().newtonScript = {{7, true}, {SolverRequest::Converged}};
        tower.calculate(library);
        EXPECT_EQ(tower.status() == BlockStatus::NotConverged, method == SolverMethod::Newton);
        const Real* rows = tower.view().rwork(work::Residuals).data();
        EXPECT_TRUE(std::any_of(rows, rows + tower.integer(ModelVariables),
                                [](Real row) { return std::abs(row + 0.01) < same; }));
    }
}

TEST_F(NewtonSolve, EndsHonestlyAndGivesEverythingBackWhicheverWayItLeaves) {
    using namespace BlockStatus;
    enum Products { Missing, Written };
    const auto script = [](std::deque<devhost::ScriptedReturn> returns) {
        return [=](Tower&) { answers().newtonScript = returns; };
    };
    const auto leave = [](Real seconds, Real perLook) {
        return [=](Tower&) {
            answers().secondsUsed = HDB_RGLOB[GlobalReal::TimeAvailable] - seconds;
            answers().secondsPerLook = perLook;
        };
    };
    const char *tolerance = "COLUMN CALCULATIONS FAILED TO CONVERGE WITHIN TOLERANCE.",
               *bypassed = "ERROR IN INITIALIZATION - BLOCK BYPASSED.",
               *iterations = "COLUMN CALCULATIONS FAILED TO CONVERGE IN 25 ITERATIONS.",
               *singular = "SINGULARITY OR IMPROPER STRUCTURE OF JACOBIAN",
               *noSpace = "INSUFFICIENT SPACE FOR LU DECOMPOSITION,";
    const struct {
        const char* name;
        std::function<void(Tower&)> arrange;
        Int status;
        Products products;
        std::string said = {};  // the first line of the first error
    } ways[] = {
        {"converged", [](Tower&) {}, Converged, Written},
        {"column solver gave up", [](Tower&) { answers().solverCode = -3; }, Converged, Written},
        {"failed configure", [](Tower& t) { t.integer(configuration::FeedTable.slots) = 1; }, NotInitialised,
         Missing, bypassed},
        {"failed build", [](Tower&) { answers().groupingFails = true; }, NotInitialised, Missing,
         "ERROR DURING VARIABLE GROUPING."},
        {"no room for the fixed rows",
         [](Tower& t) { t.call.locations[work::Residuals - 1] = t.call.locations[work::Residuals] - 10; },
         NotInitialised, Missing, "ERROR ENCOUNTERED DURING OPEN MODEL CREATE:"},
        {"failed trial point", script({{2, true}}), Converged, Written},
        {"converged on failed residuals", script({{2, true}, {6}, {0}}), NotConverged, Written, tolerance},
        {"converged on a failed Jacobian", script({{2}, {6, true}, {0}}), NotConverged, Written, tolerance},
        {"iteration limit", [](Tower& t) { t.integer(MaxOutsideLoops) = 1; }, NotConverged, Written, tolerance},
        {"storage factor", [](Tower& t) { t.real(StorageFactor) = 0.01; }, NoSpaceForLU, Missing, noSpace},
        {"code -1", script({{-1}}), NotConverged, Written, tolerance},
        {"code -2", script({{-2}}), NotConverged, Written, tolerance},
        {"code -3", script({{-3}}), NotConverged, Written, tolerance},
        {"code -4", script({{-4}}), Singular, Missing, singular},
        {"code -5", script({{-5}}), Singular, Missing, singular},
        {"code -6", script({{-6}}), NoSpaceForLU, Missing, noSpace},
        {"code -7", script({{-7}}), Singular, Missing, singular},
        {"code -8", script({{-8}}), NotConverged, Missing, iterations},
        {"code 1", script({{1}}), NotConverged, Missing, iterations},
        {"interrupt", [](Tower&) { answers().interruptAtPoll = 2; }, Interrupted, Written},
        {"five seconds left", leave(5, 0), NoTimeLeft, Written},
        {"six seconds left", leave(6, 0), Converged, Written},
        {"time for just two more passes",
         [&](Tower& t) {
             leave(50, 10)(t);
             script({{2}, {0}})(t);
         },
         NoTimeLeft, Written},
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(way.name);
        TowerInput input = thermalTower();
        input.iterations = 25;
        Tower tower(input);
        ASSERT_TRUE(tower.check(library));
        way.arrange(tower);
        Int& unit = OPX_UNITSDEF[DefaultUnit::First];
        unit = 77;
        const Int held = devhost::pool::heldBlocks();
        tower.calculate(library);

        EXPECT_EQ(tower.status(), way.status);
        EXPECT_EQ(hasProducts(tower), way.products == Written);
        std::string said;
        for (const auto& message : devhost::messages::all())
            if (message.severity <= InputError && message.routine != "BALMAS" && said.empty())
                said = message.lines.front();
        EXPECT_EQ(said, way.said);
        EXPECT_EQ(linesWith("convergence faild. isolve="), way.status == NotConverged || way.status == Singular);
        if (way.status != NotInitialised) {
            const bool beforeStep = way.name == std::string("five seconds left");
            EXPECT_EQ(calculationError(), beforeStep ? -98 : way.status);
        }
        EXPECT_EQ(linesWith("Newton iterations converged."), way.status == Converged ? 1 : 0);
        EXPECT_EQ(unpackText(&HDB_MAXWRK[StoppedBlock::Id1], 2) == "TOWER   ", way.status == Interrupted);

        EXPECT_EQ(unit, 77);
        EXPECT_EQ(devhost::calls::count("KTS_SET_VQMOD"), devhost::calls::count("KTS_RESET_VQMOD"));
        const Int outlasting = tower.view().given(configuration::GroupBlockHandle) ? 2 : 0;
        EXPECT_EQ(devhost::pool::heldBlocks(), held + outlasting);

        if (way.status == Converged) expectSolved(tower);
        if (way.products == Missing) {
            EXPECT_EQ(tower.view().status(StatusWord::Restart), Restart::NotPossible);
        }
    }
}

TEST_F(NewtonSolve, ReportsTheStateInWhichItGaveUp) {
    for (const Int code : {SolverRequest::Singular, SolverRequest::NoSpace}) {
        Tower tower(thermalTower());
        answers().newtonScript = {{code}};
        tower.run(library);
        tower.report(library);
        EXPECT_GT(linesWith("STAGE TEMPERATURE", devhost::report::lines()), 0) << code;
    }
}

TEST_F(NewtonSolve, CountsTheFixedVariables) {
    ModelledTower t("plain");
    ASSERT_TRUE(t.host.initialise());
    EXPECT_TRUE(isSquare(Model(t.block)));
    t.host.fixed()[t.host.variable("TOWER.RR_MOLES")] = 0;
    EXPECT_FALSE(isSquare(Model(t.block)));
}

TEST_F(NewtonSolve, RefusesAModelThatIsNotSquareThoughTheHostLetsItPass) {
    Tower tower(thermalTower());
    tower.run(library);
    tower.reals(StripperDrawMoleFlow)[1] = 0.1;  // in addition to the stripper's bottoms
    answers().checksStructure = false;
    answers().newtonScript = {{SolverRequest::Converged}};
    tower.calculate(library);
    EXPECT_EQ(tower.status(), BlockStatus::Singular);
    EXPECT_FALSE(hasProducts(tower));
}

TEST_F(NewtonSolve, ShowsItsIterationsAsThePrintLevelSays) {
    const Texts converged{"",
                          "      Newton iterations:",
                          "        Iter           Err/Tol",
                          "            0             0.0000",
                          "",
                          "      Newton iterations converged.",
                          ""};
    const struct {
        Int level, terminalFollows;
        bool history, terminal;
    } cases[] = {{3, 1, false, false}, {4, 0, true, false}, {4, 1, true, true}, {5, 0, true, true}};
    for (const auto& c : cases) {
        Tower tower(thermalTower());
        HDB_GLOBAL[Global::PrintLevel] = c.level;
        HDB_GLOBAL[Global::TerminalFollowsHistory] = c.terminalFollows;
        answers().newtonScript = {{SolverRequest::Residuals}, {SolverRequest::Converged}};
        tower.run(library);
        EXPECT_EQ(linesWith("Newton iterations"), c.history ? 2 : 0);
        EXPECT_EQ(devhost::unitLines(devhost::terminalUnit), c.terminal ? converged : Texts{});
    }
}

TEST_F(NewtonSolve, ShowsItsErrorInTolerances) {
    Tower tower(thermalTower());
    tower.run(library);
    const auto end = std::ranges::find(history(), "      Newton iterations converged.");
    ASSERT_NE(end, history().end());
    EXPECT_LE(std::stod(end[-2].substr(23)), 1);
    EXPECT_GT(std::stod(end[-3].substr(23)), 1);
}

TEST_F(NewtonSolve, ListsWhatKeepsItFromConverging) {
    const auto run = [&](Int upTo, Int detail, Int method) {
        Tower tower(thermalTower(1));
        tower.integer(NewtonListings) = 1;
        tower.integer(NewtonListedUpTo) = upTo;
        tower.integer(NewtonLargestDetail) = detail;
        tower.integer(NewtonMethod) = method;
        tower.run(library);
        tower.real(DistillateMoleFlow) += 0.01;
        answers().newtonScript = {{2}, {6}, {SolverRequest::Singular}};
        devhost::clearUnits();
        tower.calculate(library);
    };
    run(missingInt(), 3, 3);
    EXPECT_EQ(linesWith("X VECTOR"), 0);
    ASSERT_EQ(linesWith(" TOP RESIDUES        ( ITOL =   0,        ISOLVE = 2)"), 1);
    const auto heading = std::ranges::find(history(), " TOP (   10) GREATEST FUCTIONS:");
    ASSERT_NE(heading, history().end());
    EXPECT_EQ(heading[5].substr(5, 61), "  TOWER.DIST_MOLES                            -0.10000000E-01");
    EXPECT_EQ(linesWith("RELEVANT UNKNOWN VARIABLES:"), 20);
    EXPECT_EQ(linesWith("RELEVANT JACOBIAN ELEMENTS:"), 10) << "only after a Jacobian";

    run(0, 0, 4);
    EXPECT_EQ(linesWith("TOP RESIDUES"), 0);
    EXPECT_EQ(linesWith(" END OF X VECTOR     ( ITOL =   0,"), 2);
    // Fixed rows must not shift a heat balance's scale.
    const auto heat =
        std::ranges::find_if(history(), [](auto& line) { return linesWith("TR_3_V_TEMP_EQN", {line}); });
    ASSERT_NE(heat, history().end());
    EXPECT_EQ(heat->substr(66, 16), "  0.10000000E+09");
}

TEST_F(NewtonSolve, ScalesByTheProfilesOrElseByUsualValues) {
    ModelledTower t("plain");
    t.tower.reals(StageLiquid).fill(8, 3.0);
    t.tower.reals(StageVapour).fill(8, 1.0);
    NWTSCAL(t.block);
    EXPECT_DOUBLE_EQ(newtonScale(t.block, Scale::MoleFlow), 2);
    EXPECT_NEAR(newtonScale(t.block, Scale::Pressure), 2.1e5, 1e-3);
    EXPECT_NEAR(newtonScale(t.block, Scale::MassFlow) / 2, 95, 20) << "the molar mass";

    for (const RealList profile : {StageLiquid, StageVapour, StageTemperature, StagePressure})
        t.tower.reals(profile).fill(8, 0.0);
    for (const RealList profile : {LiquidFraction, VapourFraction}) t.tower.reals(profile).fill(24, 0.0);
    NWTSCAL(t.block);
    const Real* scales = &t.tower.real(NewtonScales);
    EXPECT_EQ(std::vector(scales, scales + 8), (std::vector<Real>{100, 1, 1e8, 1e4, 300, 0.2, 1000, 1000}));
}

}  // namespace
}  // namespace tower::test
