// Compares the Jacobian with finite differences of the residuals, for every tower of the table, off its solution.
#include "eo/derivatives/jacobian.h"

#include <gtest/gtest.h>

#include <cmath>

#include "block/status.h"
#include "eo/index/index.h"
#include "tests/common.h"
#include "tests/eo/off_solution.h"

namespace tower::test {
namespace {

// Shifts a model off its start and holds its analytical derivatives against central differences,
// one column group at a time. OffSolution builds the tower, initialises the host and moves the
// variables; the tests then evaluate through the host and read the results in place through its
// lists. Further tests pin down which words an evaluation writes, that the split into passes
// leaves the values alone, and how a failed property call or another condenser regime shows. The
// devhost answers are shared state, set before the evaluation that they steer.
class EveryModel : public testing::TestWithParam<ModelCase> {};

TEST_P(EveryModel, HasTheDerivativesOfItsResiduals) {
    OffSolution(GetParam()).expectDerivativesOfResiduals();
}

TEST_P(EveryModel, WritesEveryNumberedRowAndNothingElse) {
    OffSolution t(GetParam());
    const Model model(t.block);
    const Vector x = copyOf(t.host.x());
    // NaN is put in all words before an evaluation, so a finite word is one that was written. With
    // a count of 5 in a list of 8, words 1 to 5 must be finite and 6 to 8 still NaN.
    const auto expectWritten = [&](List<Real> words, Int count, const char* what) {
        for (Int i = 1; i <= words.length(); ++i) ASSERT_EQ(std::isfinite(words[i]), i <= count) << what << i;
    };

    model.residuals().fill(model.residuals().length(), NAN);
    ASSERT_TRUE(t.host.residuals());
    expectWritten(model.residuals(), t.host.equations(), "row ");
    // The list is only a view of the words, so the plain residuals need a copy to be compared
    // after the Jacobian evaluation.
    const Vector residuals = copyOf(t.host.r());

    model.jacobian().fill(model.jacobian().length(), NAN);
    ASSERT_TRUE(t.host.jacobian());
    expectWritten(model.jacobian(), t.host.nonzeros(), "nonzero ");
    for (Int r = 1; r <= t.host.equations(); ++r) {
        // The vector counts from 0 and the list from 1. The absolute 1e-15 leaves some tolerance
        // to a row whose residual is zero.
        const Real plain = residuals[r - 1];
        ASSERT_NEAR(t.host.r()[r], plain, 1e-9 * std::abs(plain) + 1e-15) << t.host.equationName(r);
    }
    EXPECT_EQ(copyOf(t.host.x()), x);
}

INSTANTIATE_TEST_SUITE_P(Jacobian, EveryModel, testing::ValuesIn(modelCases()), testName);

/// The user's rating method has seven additional variables on each tray.
TEST(Jacobian, CoversTheUsersTrayRating) {
    const Int usual = OffSolution(modelCase("rated trays with draws")).host.variables();
    // The edit runs before the host initialises the model, so the variables are already counted
    // with it: 7 on each of 7 trays, 49 more.
    OffSolution t(modelCase("rated trays with draws"), rateByUser);
    EXPECT_EQ(t.host.variables(), usual + 7 * 7);
    t.expectDerivativesOfResiduals();
}

TEST(Jacobian, DoesNotDependOnThePlanOfPasses) {
    for (const char* name : {"specification in a stripper", "rated trays with draws"}) {
        OffSolution t(modelCase(name));
        const auto valuesAfter = [&](auto&& evaluate) {
            // NaN equals nothing, not even itself, so an entry that a pass leaves out fails the
            // comparison.
            t.host.values().fill(t.host.nonzeros(), NAN);
            evaluate();
            return copyOf(t.host.values());
        };
        const auto withLimit = [&](Int groups) {
            devhost::answers().groupsInOnePass = groups;
            return valuesAfter([&] { EXPECT_TRUE(t.host.jacobian()); });
        };
        const Vector inOnePass = withLimit(100);
        EXPECT_EQ(withLimit(3), inOnePass) << name;
        EXPECT_EQ(withLimit(1), inOnePass) << name;

        // The limit is still 1 from the last call. Raising it again leaves the small workspace
        // below to force the passes.
        devhost::answers().groupsInOnePass = 100;
        const Model model(t.block);
        Vector tight(jacobianWorkspace(model) / 5, NAN);
        EXPECT_EQ(valuesAfter([&] { EQXJAC(model, {tight.data(), std::ssize(tight)}); }), inOnePass) << name;
    }
}

TEST(Jacobian, AndResidualsFailWithAPropertyCall) {
    OffSolution t(modelCase("specification in a stripper"));
    for (const bool jacobian : {false, true}) {
        const List<Real> answer = jacobian ? t.host.values() : t.host.r();
        const auto ask = [&] {
            if (jacobian)
                t.host.jacobian();
            else
                t.host.residuals();
        };
        answer.fill(answer.length(), -7);
        // One failure is used up by the first request, so the second one succeeds without a reset.
        devhost::answers().failingProperties = 1;
        ask();
        EXPECT_EQ(t.tower.status(), static_cast<Int>(BlockStatus::EquationModelFailed));
        // The last word must keep its marker: a failed evaluation stops before it gets there.
        EXPECT_EQ(answer[answer.length()], -7);
        ask();
        EXPECT_TRUE(solved(t.tower));
        EXPECT_NE(answer[answer.length()], -7);
    }
}

/// Sets the condenser of a steam-stripped column to each of its possible states.
TEST(Jacobian, FollowsTheRegimeOfAFreeWaterStage) {
    // The values index the array of shares below, so their order must match it. A vapour fraction
    // of -0.1 goes with no vapour and 1.2 with all of it.
    enum Share { None, VapourFraction, Limit, All };
    const struct {
        const char* what;
        Real temperature, water, vapourFraction;
        Share vapour;
        bool freeWater;
    } cases[] = {
        {"subcooled", 300, 0.2, -0.1, None, true},
        {"subcooled and dry", 300, 1e-4, -0.1, None, false},
        {"three phases", 350, 0.5, 0.2, VapourFraction, true},
        {"no free water", 380, 0.01, 0.5, VapourFraction, false},
        {"no oil", 385, 0.98, 0.9, Limit, true},
        {"superheated", 600, 0.2, 1.2, All, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        OffSolution t(modelCase("steam"));
        const List<Real> x = t.host.x();
        const Model model(t.block);
        Int vapourRow = 0, waterRow = 0;
        Real vapourResidual = 0, waterResidual = 0;
        {
            const SectionIndex index(model.main());
            const auto of = [&](VariableArray array, Int offset = 0) -> Real& { return x[index(array) + offset]; };
            of(IXTRAY_T) = c.temperature;
            of(IXTRAY_VF) = c.vapourFraction;
            // Every component gets a trace first, then the first two are overwritten with the
            // water and the balance.
            for (Int i = 0; i < model.main().components(); ++i) of(IXTRAY_Z, i) = 1e-6;
            of(IXTRAY_Z) = c.water;
            of(IXTRAY_Z, 1) = 1 - c.water;
            // Read only after the state is set, since the shares and both expected residuals use
            // the variables as the model will see them.
            const Real shares[] = {0, c.vapourFraction, of(IXWAT_MVF), 1};
            vapourRow = index(IRVAP_M);
            waterRow = index(IRWAT_M);
            vapourResidual = of(IXTOTL_V) - shares[c.vapour] * of(IXTRAY_M);
            waterResidual = of(IXWAT_M) - (c.freeWater ? of(IXWAT_WF) : 0) * of(IXTRAY_M);
        }
        ASSERT_TRUE(t.host.residuals());
        EXPECT_DOUBLE_EQ(t.host.r()[vapourRow], vapourResidual);
        EXPECT_DOUBLE_EQ(t.host.r()[waterRow], waterResidual);
        // The steps are at most 2e-6 of a variable, under 0.001 K at 380 K, so each case has to
        // lie further than that from a change of regime.
        t.expectDerivativesOfResiduals();
    }
}

}  // namespace
}  // namespace tower::test
