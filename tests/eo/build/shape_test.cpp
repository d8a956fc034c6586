// Every tower gives a model that can be solved: the declared nonzeros agree with the counts, the model is square,
// each equation can be assigned a different variable, and fixed variables are held at the sequential solution.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "block/products.h"
#include "devhost/host/calls.h"
#include "entry/equations.h"
#include "host/cu.h"
#include "tests/eo/build/built_model.h"
#include "tests/eo/transfer/cases.h"

namespace tower::test {
namespace {

/// Returns further towers, which test the choice of the fixed variables.
std::vector<ModelCase> otherSpecifications() {
    using T = TowerInput;
    // Adds a pumparound without a flow of its own and a runback of 0.3 on its draw stage that
    // refers to it. The caller adds a temperature or a duty through the returned reference. The
    // cases capture this lambda by value, since they are used after this function has returned.
    const auto runback = [](T& t) -> devhost::Pumparound& {
        t.runbacks = {{.stage = 3, .flow = {.mole = 0.3}, .pumparound = 1}};
        return t.pumparounds.emplace_back(devhost::Pumparound{.id = "PA", .drawStage = 3, .returnStage = 4});
    };
    return {
        {"whole liquid drawn", plainColumn,
         [](T& t) {
             // The phase is cast because the host's enumeration is filled from the block's own
             // phase number.
             t.products.push_back(
                 {"ALL", 4, static_cast<devhost::StreamPhase>(Phase::TotalLiquid), {.mole = 0.1}});
         }},
        {"vapour share of a total condenser", plainColumn, [](T& t) { t.vapourFraction = {.mole = 0}; }},
        {"vapour share without a condenser", modelCase("feed vapour past the top").base,
         [](T& t) {
             // The change of the borrowed case has to be applied as well; its base alone would be
             // another tower.
             modelCase("feed vapour past the top").change(t);
             t.vapourFraction = {.mole = 1};
         }},
        {"whole liquid pumped around", plainColumn,
         [](T& t) {
             t.pumparounds = {{.id = "PA", .drawStage = 3, .returnStage = 4, .wholeLiquid = true, .duty = -1e6}};
         }},
        {"runback beside a temperature", plainColumn, [=](T& t) { runback(t).temperature = 350; }},
        {"runback beside a duty", plainColumn, [=](T& t) { runback(t).duty = -1e6; }},
        {"heat fed to the condenser", plainColumn,
         [](T& t) {
             // The heat stream into the condenser has a negative duty, and a heat product leaves
             // the same stage.
             t.heatFeeds = {{.id = "HEAT", .duty = -2e6, .stage = 1}};
             t.heatProducts = {{.id = "QCOND", .stage = 1}};
         }},
        {"heat through a stripper", plainColumn,
         [](T& t) {
             // Heat enters the stripper with QIN and leaves it with QOUT. Neither has a stage, and
             // the reboiler's duty is removed below so that QIN stands in for it.
             t.heatFeeds = {{.id = "QIN", .duty = 5e5}};
             t.heatProducts = {{.id = "QOUT"}};
             devhost::Stripper& stripper = addStripper(t);
             stripper.reboilerDuty = {};
             stripper.heatFeed = "QIN";
             stripper.heatProduct = "QOUT";
         }},
        {"pressures from stage 2 on", plainColumn,
         [](T& t) {
             // No pressure is given for stage 1, so the profile starts below the top.
             t.pressures = {{2, 2e5}, {8, 2.2e5}};
         }},
        {"furnace on the top stage", steamColumn,
         [](T& t) {
             // The feed enters at stage 1 with the condenser replaced by TopFeed, so products,
             // free water and distillate have to be changed to match.
             t.feeds[0].stage = 1;
             t.products = {{"TOP", 1, devhost::StreamPhase::Vapour}, {"BOTTOM", 8}};
             t.condenser = Condenser::TopFeed;
             t.freeWater = false;
             t.distillate = {};
         }},
    };
}

// Both tests that go through this list get the same towers, so a tower added to either source is
// checked for its shape and for its held values.
std::vector<ModelCase> allTowers() {
    std::vector<ModelCase> cases = transferCases();
    for (const ModelCase& c : otherSpecifications()) cases.push_back(c);
    return cases;
}

// Configures and builds the tower itself, so the caller must set the host's answers beforehand and
// must not build first.
void expectSquareAndSound(ModelledTower& t) {
    // No row can have this number, since equations count from 1.
    constexpr Int unwritten = -7;
    ASSERT_TRUE(t.host.configure());
    const Model model(t.block);
    const Int nonzeros = t.host.nonzeros();
    // Less than, not equal: the check after the build reads the place nonzeros + 1, which must
    // exist.
    ASSERT_LT(nonzeros, model.capacity().nonzeros);
    model.rows().fill(nonzeros + 1, unwritten);  // the host refuses a nonzero that is counted but not declared

    const bool built = t.host.build();
    // Compared before the build's result is asserted, so that a failed build shows its reasons.
    EXPECT_EQ(objections(), std::vector<std::string>{});
    ASSERT_TRUE(built);
    EXPECT_EQ(model.rows()[nonzeros + 1], unwritten) << "more nonzeros are declared than counted";
    // This makes the model square: with 120 variables and 100 equations, 20 must be fixed to leave
    // one free variable for each equation.
    EXPECT_EQ(fixedVariables(t.host), t.host.variables() - t.host.equations());
    // A specification that was silently dropped would leave the model square, so the active ones
    // are counted separately.
    EXPECT_EQ(model.activeSpecifications(), std::ssize(t.tower.input().specifications));
}

TEST(ModelShape, EveryTowerIsSquareAndSound) {
    for (const ModelCase& c : allTowers()) {
        SCOPED_TRACE(c.name);
        ModelledTower t(c);
        expectSquareAndSound(t);
    }
}

TEST(ModelShape, ExamplesAreSquareAndSoundWithNamesAfterStreams) {
    for (const ModelCase& c : modelCases()) {
        if (!c.name.starts_with("example")) continue;
        SCOPED_TRACE(c.name);
        ModelledTower t(c);
        // Set after the tower is made and before the function below configures it.
        devhost::answers().namesAfterStreams = devhost::answers().blockInNames = true;
        expectSquareAndSound(t);
    }
}

/// The host may rely on the order of the nonzeros. Its grouping sorts them, so this test makes the grouping fail.
TEST(ModelShape, ColumnsAreDeclaredInTheirOrder) {
    // An equation and the variables of its nonzeros, in the order of declaration. Names lack
    // "TOWER.", and the row also lacks "_EQN".
    const struct {
        std::string tower, row, columns;
    } cases[] = {
        {"plain", "TR_5_V_NC5", "TR_5_V_NC5 TR_5_V_NC5_FUG TR_5_L_NC5 TR_5_L_NC5_FUG"},
        {"Murphree", "TR_5_V_NC5",
         "TR_5_L_NC5 TR_5_L_NC5_FUG TR_5_V_NC5 TR_5_V_NC5_FUG TR_2_7_MURPH_EFF TR_5_VFD_NC5"},
        {"plain", "TR_5_V_MOLES",
         "TR_5_V_MOLES TR_5_VAPOR_FRACTION TR_6_V_MOLES TR_4_L_MOLES FEED_5_V_MOLES FEED_5_L_MOLES"},
        {"plain", "TR_1_V_TEMP", "TR_1_VAPOR_FRACTION TR_1_V_ENTH REFL_ENTH TR_2_V_MOLES TR_2_V_ENTH TR_1_COOLER"},
        {"plain", "TR_2_V_PRES", "TR_2_V_PRES REFL_PRES TR_1_8_DP"},
        {"partial condenser", "DIST_MASS", "VDRW_1_MASS LDRW_1_MASS DIST_MASS"},
        {"pumparound", "LPAOUT_4_3_TEMP", "LPADR_4_3_MOLES LPADR_4_3_ENTH LPAOUT_4_3_ENTH PA_4_3_COOLER"},
        {"steam", "TR_1_TOT_NC5", "TR_2_V_NC5 TR_2_V_MOLES TR_1_TOT_MOLES TR_1_TOT_NC5"},
        {"furnace with bypass", "FURNACE_6_TEMP",
         "FURNACE_6_MOLES FURNACE_6_ENTH FURNACE_DUTY FEED_6_MOLES FEED_6_ENTH TR_5_L_MOLES TR_5_L_ENTH"},
        {"recovery", "DSPEC_1_MASS_RECOV", "DSPEC_1_MASS_RECOV FEED_5_MOLES FEED_5_NC5 LDRW_1_MOLES LDRW_1_NC5"},
    };
    for (const auto& c : cases) {
        ModelledTower t(c.tower);
        ASSERT_TRUE(t.host.configure());
        const List<Int> rows = t.host.rows(), columns = t.host.columns();
        // This first build succeeds and is needed for the lookup of the equation by its name.
        ASSERT_TRUE(t.host.ask({Request::BuildAfterReset}));
        const Int row = t.host.equation("TOWER." + c.row + "_EQN");
        // Set only now, so that just the second build stops at the grouping and leaves the
        // nonzeros as they were declared.
        devhost::answers().groupingFails = true;
        ASSERT_FALSE(t.host.build());
        std::string declared;
        // The names are joined with a blank before each, which is why the expected text below gets
        // a leading blank too.
        for (Int k = 1; k <= rows.length(); ++k)
            if (rows[k] == row) declared += " " + t.host.variableName(columns[k]).substr(std::size("TOWER.") - 1);
        EXPECT_EQ(declared, " " + c.columns) << c.row;
    }
}

TEST(ModelShape, ConnectionsAndFreeWaterPhasesComeWithTheirCodesAndMarks) {
    ModelledTower t("steam stripper");
    ASSERT_TRUE(t.host.configure() && t.host.build());
    const Model model(t.block);
    // Counts the recorded calls whose arguments equal the given codes exactly.
    const auto declaredWith = [](const std::vector<Real>& codes) {
        return std::ranges::count_if(devhost::calls::all(), [&](const devhost::calls::Call& call) {
            return call.name == "OPX_NEXT_NZ" && call.arguments == codes;
        });
    };
    // With 5 components this is 3 + 4 * 5 = 23 calls.
    EXPECT_EQ(declaredWith({0, 1}), 3 + 4 * model.main().components());
    // Two for each connection, since it ties one source to one target.
    EXPECT_EQ(declaredWith({-1, 3}), 2 * model.size().connections);
    for (Int k = 1; k <= model.size().connections; ++k) {
        const ConnectionPair& pair = model.pairs()[k];
        EXPECT_EQ(pair.targetMark, 1) << t.host.variableName(pair.target);
        // The source's mark follows whether it is fixed, 1 or 0, whereas the target's mark is 1 in
        // any case.
        EXPECT_EQ(pair.sourceMark, t.host.fixed()[pair.source]) << t.host.variableName(pair.source);
    }
}

/// Returns the held values, as in the in-block Newton solve.
std::vector<Real> heldValues(const ModelledTower& t) {
    // A copy, so that the change of the component count does not reach the tower.
    ColumnBlock block = t.block;
    block.columnComponents = block.integer(ColumnComponents);  // only those in the feeds
    // The flag is global. It is set just around prepareModel() and cleared again, or the later
    // initialise() would run as part of a Newton solve.
    CU_NTCM23[Ntcm23::NewtonSolve] = True;
    EquationFrame frame(block);
    EXPECT_TRUE(prepareModel(frame));
    CU_NTCM23[Ntcm23::NewtonSolve] = False;
    const Real* held = frame.model.heldValues().data();
    // Copied, because the values belong to the frame, which ends here. The vector counts from 0,
    // so variable v is at v - 1.
    return {held, held + t.host.variables()};
}

/// With a wrong word, basis or sign in a held value, the in-block Newton solve would find another tower without a
/// message.
TEST(ModelShape, FixedVariablesAreHeldWhereTheSequentialSolutionHasThem) {
    // The sequential run omits these duties with a warning. The in-block Newton solve has the given ones.
    const struct {
        // A tower, its heater variable and the duty given in the input, which replaces the
        // starting value before the comparison.
        const char *tower, *heater;
        Real duty;
    } leftOut[] = {{"stripper of one stage", "TOWER.STRIP_TR_1_HEATER", 5e5},
                   {"one stripper stage with a liquid return", "TOWER.STRIP_TR_1_HEATER", 5e5},
                   {"cooler on a top without condenser", "TOWER.TR_1_HEATER", -1e5}};
    for (const ModelCase& c : allTowers()) {
        SCOPED_TRACE(c.name);
        ModelledTower t(c);
        // The held values come from the block directly and the starting values from the host, so
        // the two are found in different ways.
        const std::vector<Real> held = heldValues(t);
        ASSERT_TRUE(t.host.initialise());
        ASSERT_EQ(std::ssize(held), t.host.variables());
        for (const auto& left : leftOut)
            if (c.name == left.tower) t.host.x()[t.host.variable(left.heater)] = left.duty;
        for (Int v = 1; v <= t.host.variables(); ++v) {
            const Real value = held[v - 1], start = t.host.x()[v];
            // Free variables pass at once. For a pressure of 2e5 the allowed difference is about
            // 0.2; for a start of 0 the relative part vanishes and 1e-8 remains.
            EXPECT_TRUE(t.host.fixed()[v] == 0 || std::abs(value - start) <= 1e-6 * std::abs(start) + 1e-8)
                << t.host.variableName(v) << " starts at " << start << " and is held at " << value;
        }
    }
}

}  // namespace
}  // namespace tower::test
