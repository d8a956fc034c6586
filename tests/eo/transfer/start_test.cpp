// The sequential solution, as values of the model's variables, must solve the model's equations. Column solver,
// transfer and rows are written independently, so a wrong number, sign or factor in any of them shows here.
#include <algorithm>
#include <cmath>
#include <limits>
#include <regex>

#include "block/furnace.h"
#include "block/status.h"
#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/engine/settings.h"
#include "devhost/host/calls.h"
#include "devhost/host/output_units.h"
#include "devhost/host/streams.h"
#include "devhost/tower/simultaneous.h"
#include "eo/index/index.h"
#include "eo/transfer/transfer.h"
#include "host/cu.h"
#include "host/text/records.h"
#include "tests/common.h"
#include "tests/eo/transfer/cases.h"

namespace tower::test {
namespace {

using namespace devhost;

/// Returns the names of the rows that the start doesn't solve. The start must write all variables.
std::vector<std::string> unsolvedRows(ModelledTower& t) {
    // The number of variables to fill is that of the configured model, so this comes first. NaN
    // marks what initialise leaves out: a comparison with NaN is false, so EXPECT_LT below fails
    // for such a variable and names it.
    EXPECT_TRUE(t.host.configure());
    t.host.x().fill(t.host.variables(), std::numeric_limits<Real>::quiet_NaN());
    EXPECT_TRUE(t.host.initialise());
    for (Int j = 1; j <= t.host.variables(); ++j)
        EXPECT_LT(std::abs(t.host.x()[j]), 1e12) << t.host.variableName(j);

    const auto residuals = t.host.scaledResiduals();
    EXPECT_EQ(std::ssize(residuals), t.host.equations());
    std::vector<std::string> names;
    for (const auto& [scaled, equation] : residuals) {
        // Checked apart from the threshold, because NaN >= 1e-6 is false and such a row would pass
        // as solved.
        EXPECT_TRUE(std::isfinite(scaled)) << t.host.equationName(equation);
        if (scaled >= 1e-6) names.push_back(t.host.equationName(equation));
    }
    return names;
}

// Without a difference, no row may be unsolved. With one, at least one row must be, so that an
// outdated exception is noticed, and each unsolved row must match the expression.
void expectOnly(const std::vector<std::string>& unsolved, const std::optional<Difference>& difference) {
    if (!difference) {
        EXPECT_EQ(unsolved, std::vector<std::string>{});
        return;
    }
    EXPECT_FALSE(unsolved.empty()) << "it no longer holds that " << difference->reason;
    const std::regex expected(difference->rows);
    for (const std::string& row : unsolved) EXPECT_TRUE(std::regex_search(row, expected)) << row;
}

// The name must exist: for an unknown one, find gives the end of the list, which must not be
// dereferenced.
const ModelCase& transferCase(const std::string& name) {
    return *std::ranges::find(transferCases(), name, &ModelCase::name);
}

TEST_P(EveryTransfer, StartSolvesTheModel) {
    ModelledTower t(tested);
    expectOnly(unsolvedRows(t), differenceOf(tested));
}

TEST(Start, SolvesTheRowsOfTheUsersTrayRating) {
    for (const char* name : {"rated trays with draws", "rated reboiler"}) {
        SCOPED_TRACE(name);
        ModelledTower t(transferCase(name));
        ASSERT_TRUE(t.host.configure());
        // Counted before the options change. That the model has more variables afterwards proves
        // that the user's rating has entered it; otherwise the test could pass with the usual rows
        // alone.
        const Int usual = t.host.variables();
        t.tower.ints(TrayRatingFlooding)[1] = Flooding::User;
        t.tower.ints(TrayRatingPressureUpdate)[1] = missingInt();
        expectOnly(unsolvedRows(t), differenceOf(transferCase(name)));
        EXPECT_GT(t.host.variables(), usual);
    }
}

TEST(Start, FindsMissingEndDutiesByTheirBalances) {
    for (const char* name :
         {"subcooled", "steam", "subcooled decanter", "reboiled stripper", "stripper of one stage",
          "heat in and out at the bottom", "heat in and out at the top", "feed liquid past the bottom"}) {
        SCOPED_TRACE(name);
        ModelledTower t(transferCase(name));
        // Both lists have an entry for each section, so the strippers lose their duties too. They
        // are removed after the run, so the start has to derive them from the solution.
        for (const RealList duties : {CondenserDuty, ReboilerDuty})
            t.tower.reals(duties).fill(t.block.sectionCount(), missingReal());
        expectOnly(unsolvedRows(t), std::nullopt);
    }
}

/// The sequential solution has only the sum of both duties, and the input has only a start value for the varied
/// one.
TEST(Start, SeparatesTheDutiesOfFurnaceAndHeaterIfOneIsVaried) {
    constexpr Real furnace = 4.5e7, heater = 1e6;
    for (const bool variesFurnace : {true, false}) {
        SCOPED_TRACE(variesFurnace ? "varied furnace" : "varied heater");
        TowerInput input = steamColumn();
        input.furnace = {.type = Furnace::Heater, .duty = furnace};
        input.heaters = {{6, heater}};
        input.specifications = {{.type = "TEMP", .value = 465, .stage = 7}};
        input.specifications[0].vary =
            variesFurnace ? Vary{.type = "FURN-DUTY"} : Vary{.type = "DUTY", .stage = 6};
        ModelledTower t(input);
        ASSERT_TRUE(t.host.initialise());
        const auto duty = [&](const char* name) { return t.host.x()[t.host.variable(name)]; };
        // This is the sum of both duties. The one that isn't varied keeps its input, and the
        // varied one gets the rest: of a sum of 4.8e7, a varied furnace would get 4.7e7 and a
        // varied heater 3e6.
        const Real both = t.tower.real(FurnaceStageDuty);
        EXPECT_NEAR(duty("TOWER.FURNACE_DUTY"), variesFurnace ? both - heater : furnace, 1);
        EXPECT_NEAR(duty("TOWER.TR_6_HEATER"), variesFurnace ? heater : both - furnace, 1);
    }
}

/// Hosts enter a reboiler's duty in either of two words.
TEST(Start, GivesAReboilerItsDutyBesideAFurnaceOfUnknownDuty) {
    constexpr Real reboiler = 2e7;
    TowerInput input = plainColumn();
    // A small second feed enters stage 8 through the furnace, beside the reboiler's duty on that
    // stage.
    Feed hot = input.feeds[0];
    hot.id = "HOT";
    hot.total = 0.05;
    hot.stage = 8;
    hot.place = FeedPlace::Furnace;
    input.feeds.push_back(hot);
    // The reboiler's duty takes the place of the reflux ratio. With both, the column would have
    // one given too many.
    input.refluxRatio = {};
    input.reboilerDuty = reboiler;
    input.furnace = {.type = Furnace::Heater, .duty = 1e7};
    // The furnace's duty is varied to reach this vapour flow, so the 1e7 above is merely a start
    // value and can't serve to work out the reboiler's share.
    input.specifications = {{.type = "MOLE-FLOW",
                             .value = 0.8,
                             .stage = 7,
                             .phase = StreamPhase::Vapour,
                             .vary = {.type = "FURN-DUTY"}}};
    for (const RealWord word : {BottomDutyGiven, ReboilerDutyGiven}) {
        SCOPED_TRACE(Int{word});
        ModelledTower t(input);
        // This must come before the next line. In the first pass, word is this same entry, and
        // clearing it afterwards would lose the duty. In the second pass, the duty stands in the
        // other word alone.
        t.tower.real(BottomDutyGiven) = missingReal();
        t.tower.real(word) = reboiler;
        ASSERT_TRUE(t.host.initialise());
        EXPECT_NEAR(t.host.x()[t.host.variable("TOWER.TR_8_HEATER")], reboiler, 1);
    }
}

TEST(Start, TakesThePressuresOfTheSolutionNotOfTheInput) {
    ModelledTower t("reboiled stripper");
    // The input changes after the run, so it no longer agrees with the solution that the start
    // must take.
    t.tower.reals(GivenPressure)[2] += 1e4;
    expectOnly(unsolvedRows(t), std::nullopt);
}

/// The input may not show where the slope of the pressure profile changes, for example if the pressures follow a
/// packing only because of the block's option PressureUpdate.
TEST(Start, MissesOnlyPressureRowsWhereThePressuresBendBetweenTheirPoints) {
    TowerInput input = plainColumn();
    // The run follows a profile that rises by 5000 a stage down to stage 4 and by 1250 below it.
    // The input is then cut to the two ends, a line of about 2857 a stage, which gives about
    // 2.086e5 on stage 4 instead of 2.15e5.
    input.pressures = {{1, 2e5}, {4, 2.15e5}, {8, 2.2e5}};
    ModelledTower t(input);
    t.tower.integer(PressureEntries) = 2;
    t.tower.ints(PressureStage)[2] = 8;
    t.tower.reals(GivenPressure)[2] = 2.2e5;
    expectOnly(unsolvedRows(t), Difference{"TR_[2-8]_V_PRES_EQN", "the model's pressures run straight"});
}

/// Within an equation-oriented run, only a copy-back changes the products of a tower.
TEST(Start, SolvesTheModelOfTheChangedTowerAfterASequentialSolve) {
    using Change = void (*)(Tower&);
    const Change feed = [](Tower& t) {
        const Int stream = t.call.inletList[0];
        // The stream is read before it is overwritten, so it keeps its flows and pressure and
        // becomes 5 warmer.
        const streams::Material old = streams::read(stream);
        streams::setFlows(stream, old.flows, old.T + 5, old.P);
    };
    const std::pair<const char*, Change> changes[] = {
        {"plain", [](Tower& t) { t.reals(GivenPressure)[2] += 1e4; }},
        {"purity", [](Tower& t) { t.reals(SpecValue)[1] = 0.92; }},
        {"pumparound by temperature", [](Tower& t) { t.reals(PumparoundTemperature)[1] += 5; }},
        {"vapour above", feed},
        {"rated trays", feed},
    };
    for (const auto& [name, change] : changes) {
        SCOPED_TRACE(name);
        ModelledTower t(name);
        // Recorded before the change, so that the comparison after the solve shows whether the
        // outlets were touched. The difference must be exactly 0.
        const Outlets products(t.tower);
        change(t.tower);
        ASSERT_TRUE(t.tower.check(t.library));
        t.host.ask({Request::SequentialSolve});
        ASSERT_TRUE(solved(t.tower));
        EXPECT_EQ(Outlets(t.tower).differenceTo(products), 0);
        expectOnly(unsolvedRows(t), std::nullopt);
    }
}

/// A sequential solve overrides a request for residuals in the same call.
TEST(Start, ASequentialSolveReadsTheInputAsAPlainRunDoes) {
    TowerInput withoutPentane = plainColumn(), circulating = plainColumn();
    withoutPentane.feeds[0].fractions = {0, 0.4, 0.6};
    addPumparound(circulating);
    const struct {
        const char* name;
        TowerInput input;
        void (*change)(Tower&);
    } cases[] = {
        {"new component", withoutPentane,
         [](Tower& t) {
             streams::setFlows(t.call.inletList[0], {0.3, 0.3, 0.4}, 400, 3e5);
         }},
        {"other duty", circulating, [](Tower& t) { t.reals(PumparoundDuty)[1] *= 1.5; }},
        {"other target, and a bound below the last varied value", modelCase("purity").input(),
         [](Tower& t) {
             t.reals(SpecValue)[1] = 0.92;
             // The new bound lies just below the last varied value, so a run that started from
             // that value would start outside the range.
             t.reals(VaryUpper)[1] = 0.999 * t.reals(VaryValue)[1];
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // Each way of solving gets a fresh tower, so none starts from another's solution. The
        // result is two start values followed by three profiles of 8 stages, 26 numbers in all.
        const auto solutionAfter = [&](auto solve) {
            ModelledTower t(c.input);
            c.change(t.tower);
            std::vector<Real> values;
            // The watch reads both lists when the solver is called, because after the run they
            // hold results. It assigns and doesn't append, so the values of the last call count.
            const calls::Watch solver("CU_UDL09M", [&](calls::Places) {
                values = {t.tower.reals(ConnectionDutyResult)[1], t.tower.reals(VaryValue)[1]};  // start values
            });
            solve(t);
            EXPECT_TRUE(solved(t.tower));
            // This holds for the towers without a pumparound too, so the first entry of
            // ConnectionDutyResult can be read in each case.
            EXPECT_EQ(connectionCount(), 1);
            for (const RealList profile : {StageTemperature, StageLiquid, StageVapour})
                for (Int stage = 1; stage <= 8; ++stage) values.push_back(t.tower.reals(profile)[stage]);
            return values;
        };
        const std::vector<Real> plain = solutionAfter([](ModelledTower& t) { t.tower.calculate(t.library); });
        for (const Request further : {Request::SequentialSolve, Request::Residuals}) {
            const std::vector<Real> forModel = solutionAfter([&](ModelledTower& t) {
                t.host.ask({Request::SequentialSolve, further});
            });
            // The absolute part is for values at or near zero, where a relative tolerance alone
            // would demand equality.
            for (std::size_t k = 0; k < plain.size(); ++k)
                EXPECT_NEAR(forModel[k], plain[k], 1e-6 * std::abs(plain[k]) + 1e-8) << k;
        }
    }
}

TEST(Start, AFeedThatBoilsSinceASequentialSolveHasVapourInTheModel) {
    TowerInput input = modelCase("vapour above").input();
    input.feeds[0].temperature = 330;
    ModelledTower t(input);
    // The model is laid out while the feed is still at 330. Its stream is then heated to 400
    // before the sequential solve, and unsolvedRows configures again, so the rows must follow the
    // new state of the feed.
    ASSERT_TRUE(t.host.configure());
    streams::setFlows(t.tower.call.inletList[0], input.feeds[0].fractions, 400, input.feeds[0].pressure);
    t.host.ask({Request::SequentialSolve});
    ASSERT_TRUE(solved(t.tower));
    expectOnly(unsolvedRows(t), std::nullopt);
}

TEST(Start, ASequentialSolveReportsARefluxAboveTheCondensersTemperature) {
    ModelledTower t("subcooled to a temperature");
    // The temperature changes after the first run, so the condition arises in the sequential solve
    // itself, and both the status and a message must tell it.
    t.tower.real(CondenserTemperature) = 500;
    t.host.ask({Request::SequentialSolve});
    EXPECT_EQ(t.tower.status(), BlockStatus::RefluxTooHot);
    EXPECT_EQ(messageNumbers("UD14II"), std::vector<Int>{23});
}

TEST(Start, IsRefusedWithoutASolutionOfThisColumn) {
    // The first tower has been checked but never solved. The second has a solution, but its stored
    // number of stages becomes 7 while the column has 8.
    for (const auto start : {ModelledTower::OnlyChecked, ModelledTower::Solved}) {
        ModelledTower t(plainColumn(), start);
        if (start == ModelledTower::Solved) t.tower.integer(StoredStages) = 7;
        ASSERT_TRUE(t.host.configure());
        // The 5 is a mark: that the first variable still has it at the end shows that the refused
        // start didn't write it.
        t.host.x().fill(t.host.variables(), 5);
        messages::clear();
        EXPECT_FALSE(t.host.initialise());
        EXPECT_EQ(t.tower.status(), BlockStatus::NotInitialised);
        ASSERT_EQ(messages::all().size(), 1u);
        EXPECT_EQ(messages::all()[0].lines.back(), "RUN THE BLOCK SEQUENTIALLY FIRST.");
        EXPECT_EQ(t.host.x()[1], 5);

        // The refusal must leave nothing behind: after an ordinary run, the same tower can start.
        t.tower.run(t.library);
        expectOnly(unsolvedRows(t), std::nullopt);
    }
}

/// If the column lacks one of the host's components, every call reorders the stored compositions and restores
/// them.
TEST(Start, StillSolvesTheModelAfterARequestThatFailed) {
    ModelledTower t(transferCase("a component that no feed brings"));
    ASSERT_TRUE(t.host.initialise());
    // The request has to fail while the compositions are reordered. If the failure skipped their
    // restoring, the start below would read them in the wrong order.
    answers().failingProperties = 1;
    t.host.residuals();
    ASSERT_EQ(t.tower.status(), BlockStatus::EquationModelFailed);
    expectOnly(unsolvedRows(t), std::nullopt);
}

TEST(Start, GivesAFeedWithoutFlowTheLiquidOfStageThreeOrOfTheLast) {
    for (const int stages : {8, 2}) {
        TowerInput input = plainColumn();
        // The bottom product, the last pressure and the feed move along with the last stage, so
        // the input also fits a column of two stages.
        input.stages = input.products[1].stage = input.pressures[1].stage = input.feeds[0].stage = stages;
        input.feeds.push_back(input.feeds[0]);
        input.feeds[1].id = "IDLE";
        input.feeds[1].total = 0;
        ModelledTower t(input);
        expectOnly(unsolvedRows(t), std::nullopt);
        const SectionIndex index(Model(t.block).main());
        // This is stage 3 of 8, but stage 2 of 2, where there is no third.
        const Int stage = std::min(stages, 3);
        EXPECT_EQ(t.host.x()[index(IXFD_M, 2)], 0);
        EXPECT_EQ(t.host.x()[index(IXFD_T, 2)], t.tower.reals(StageTemperature)[stage]);
        EXPECT_EQ(t.host.x()[index(IXFD_Z, 2)], t.host.x()[index(IXLIQ_X, stage)]);
    }
}

TEST(Start, WarnsOfASubcooledDecanterOnly) {
    for (const auto& [name, warnings] : {std::pair{"subcooled decanter", 1}, {"subcooled", 0}, {"steam", 0}}) {
        ModelledTower t(transferCase(name));
        ASSERT_TRUE(t.host.initialise());
        EXPECT_EQ(std::ranges::count(messages::all(), "SQ2EQX", &messages::Message::routine), warnings) << name;
    }
}

/// The in-block Newton solve starts from the column solver's arrays, before any results are stored.
TEST(Start, OfTheNewtonSolveTakesTheNewFurnaceDutyAndTellsTheThermalEfficiencies) {
    ModelledTower t("thermal vapour");
    ASSERT_TRUE(t.host.initialise());
    const Real lastRun = t.tower.real(FurnaceStageDuty);
    // Collects the second argument of each such call and then clears the record, so each use
    // covers the calls since the one before.
    const auto feedModes = [] {
        std::vector<Real> modes;
        for (const calls::Call& call : calls::all())
            if (call.name == "KNFBLK_GET_NTCOLSTRM") modes.push_back(call.arguments[1]);
        calls::clear();
        return modes;
    };
    EXPECT_EQ(feedModes(), (std::vector<Real>{1, 1, 1}));
    // The solver's array gets a duty 10 % above the stored result, so the test can tell which of
    // the two a start has read.
    t.block.rwork(StageHeat)[6] = 1.1 * lastRun;
    CU_NTCM23[Ntcm23::NewtonSolve] = True;

    const Model model(t.block);
    // The pass without takeFurnaceFromSolver has to come first, since that call replaces the duty
    // of the last run for the starts after it.
    for (const bool solved : {false, true}) {
        if (solved) takeFurnaceFromSolver(t.block);
        const auto targets = initialiseVariables(model);
        EXPECT_EQ(model.x()[SectionIndex(model.main())(IXFRN_Q)], solved ? 1.1 * lastRun : lastRun);
        EXPECT_EQ(feedModes(), (std::vector<Real>{0, 0, 1}));  // the last feed is the stripper's steam
        EXPECT_NE(model.main().thermo()[Thermo::Mode], ThermoMode::OnePhase);
        ASSERT_EQ(targets.size(), 2u);
        EXPECT_EQ(targets[0].value, 0.8);
        EXPECT_EQ(targets[1].value, 0.7);
        for (const ThermalTarget& target : targets) EXPECT_EQ(model.x()[target.variable], target.value);
    }
}

TEST(Transfer, ListsTheValuesUnderTheirHeadings) {
    ModelledTower t("side products");
    t.tower.ints(configuration::DiagnosticLevels)[1] = 5;
    const auto on = [&](RealList list, Int stage) { return t.tower.reals(list)[stage]; };
    // Trailing blanks are cut here and from the listed lines below. For a line of blanks,
    // find_last_not_of gives npos, and npos + 1 is 0, so the whole line is erased.
    const auto row = [](std::initializer_list<Field> fields) {
        std::string text = record("(I3,5X,5(G12.6,3X))", fields);
        return text.erase(text.find_last_not_of(' ') + 1);
    };
    const Real none = missingReal();
    // Each line must occur exactly once. Both directions list vapour and liquid of stage 3, but
    // the copy-back's line has two more columns, so the two don't count as the same.
    const std::string expected[] = {
        // transfer to the model
        row({Int{3}, on(StageVapour, 3), on(StageLiquid, 3), none}),
        row({Int{3}, 0.0, 0.05, 0.0}),
        row({Int{3}, on(StageTemperature, 3), on(StageTemperature, 3), on(StagePressure, 3)}),
        record("('   Temp Guess  = ',F7.2)", {(on(StageTemperature, 5) + 400) / 2}),
        // copy-back
        row({Int{3}, on(StageVapour, 3), on(StageLiquid, 3), none, 0.0, 0.05}),
        row({Int{8}, on(StageTemperature, 8), on(StageTemperature, 8), on(ReboilerDuty, 1)}),
    };
    clearUnits();
    ASSERT_TRUE(t.host.initialise() && t.host.copyBack());
    std::vector<std::string> lines = unitLines(engine::errorUnit);
    for (std::string& line : lines) line.erase(line.find_last_not_of(' ') + 1);
    for (const std::string& line : expected) EXPECT_EQ(std::ranges::count(lines, line), 1) << line;
}

TEST(Transfer, ListsTheEfficiencyOfAComponentOnItsFirstStage) {
    ModelledTower t("Murphree by component");
    t.tower.ints(configuration::DiagnosticLevels)[1] = 5;
    clearUnits();
    ASSERT_TRUE(t.host.initialise());
    const auto& lines = unitLines(engine::errorUnit);
    std::vector<std::string> given;  // starts with the lightest component
    const auto first = std::ranges::find_if(
        lines, [](const auto& line) { return line.starts_with(" Component Efficiency for"); });
    // The copy below reads 35 lines from the heading on. Without this check it would run past the
    // end if the heading were missing or the listing too short.
    ASSERT_GE(lines.end() - first, 3 * 12 - 1);
    // Keeps the lines in which " 0." first occurs at position 7, where an efficiency below 1
    // stands in this listing.
    std::copy_if(first, first + 3 * 12 - 1, std::back_inserter(given),
                 [](const auto& line) { return line.find(" 0.") == 7; });
    EXPECT_EQ(given, (std::vector<std::string>{"  3     0.700000    ", "  2     0.800000    "}));
}

TEST(Transfer, ListsItsWorkFromLevelFiveOn) {
    // The unit is cleared after the tower is built, so the lines returned come from the start and
    // the copy-back alone.
    const auto listing = [](Int level) {
        ModelledTower t("stripper efficiencies");
        t.tower.ints(configuration::DiagnosticLevels)[1] = level;
        clearUnits();
        EXPECT_TRUE(t.host.initialise() && t.host.copyBack());
        return unitLines(engine::errorUnit);
    };
    EXPECT_EQ(listing(4), std::vector<std::string>{});
    const auto lines = listing(5);
    // Lines are compared whole, including their trailing blanks. A count of 0 demands that the
    // heading is absent, as for the heaters here.
    const std::pair<const char*, int> expected[] = {
        {" Transferring data from Sqsim SM to EO", 2},
        {" Connecting Streams", 2},  // only of the main column, in both directions
        {" Stage Efficiency", 1},
        {" Coolers", 1},
        {" Heaters", 0},
        {" Flash of feed on tray   6 Feed type is   1", 1},
        {"  2       3     0.200000E-01", 1},  // the stripper's steam
        {" Water Draws", 1},
        {" End data transfer for column   1 Block TOWER   ", 1},
        {" End data transfer from EQX-Engine to Sqsim", 1},
    };
    for (const auto& [line, times] : expected) EXPECT_EQ(std::ranges::count(lines, line), times) << line;
}

}  // namespace
}  // namespace tower::test
