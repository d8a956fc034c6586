// Properties of rows that neither a start nor finite differences show: the unit factor, which is 1 in devhost, and
// the forms that apply only at exact values or with options that the data sheet doesn't have.
#include <gtest/gtest.h>

#include "eo/index/index.h"
#include "tests/eo/off_solution.h"

namespace tower::test {
namespace {

/// The main column of a model off its solution, accessed through its index.
struct Column : OffSolution {
    explicit Column(const char* name) : OffSolution(modelCase(name)) {}

    // Initialised after the base class, because it reads the base's block.
    const ColumnSection section = Model(block).main();

    Int number(auto array, Int item) const { return SectionIndex(section)(array, item); }
    // Components of an item lie side by side and count from 1, so component 3 is two places after
    // the item's number.
    Real& x(VariableArray array, Int item, Int component = 1) const {
        return host.x()[number(array, item) + component - 1];
    }
    // Evaluates the rows anew on each call, so a variable, factor or option changed between two
    // calls shows in the result.
    Real residual(RowArray array, Int item, Int component = 1) {
        EXPECT_TRUE(host.residuals());
        return host.r()[number(array, item) + component - 1];
    }
};

/// A row is a + factor * b, so its values with two factors give a, the variable in the factor's unit.
TEST(Rows, ConvertWithTheFactorOfTheirQuantity) {
    constexpr auto mass = &ColumnSection::massFlowFactor, duty = &ColumnSection::dutyFactor,
                   vapour = &ColumnSection::vapourVolumeFactor, liquid = &ColumnSection::liquidVolumeFactor;
    const struct {
        const char* tower;
        decltype(mass) factor;
        RowArray row;
        Int item;
        VariableArray variable;
        Int ofItem;
        // It is -1 where the row subtracts the variable.
        Real sign = 1;
    } cases[] = {
        {"side products", mass, IRVAP_W, 3, IXVAP_W, 3},     {"side products", vapour, IRVAP_SV, 3, IXVAP_SV, 3},
        {"side products", liquid, IRLIQ_SV, 3, IXLIQ_SV, 3}, {"side products", vapour, IRVD_V, 1, IXVD_V, 1},
        {"side products", liquid, IRLD_V, 1, IXLD_V, 1},     {"steam", liquid, IRRFL_V, 1, IXRFL_V, 1},
        {"steam", liquid, IRWD_SV, 1, IXWD_SV, 1},           {"steam", duty, IRTRAY_H, 1, IXCOOL, 1},
        {"steam", duty, IRVAP_T, 6, IXFRN_Q, 1, -1},         {"thermal liquid", duty, IRLIQ_T, 6, IXFRN_Q, 1, -1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.tower + std::string(", row array ") + std::to_string(c.row));
        Column t(c.tower);
        // Both values are taken while the factor is still 1. With a = 3 and b = -1 the row gives
        // 2, then 1 with factor 2, and 2 * 2 - 1 = 3 is a again.
        const Real once = t.residual(c.row, c.item), wanted = c.sign * t.x(c.variable, c.ofItem);
        (t.section.*c.factor)() = 2;
        EXPECT_NEAR(2 * once - t.residual(c.row, c.item), wanted, 1e-9 * std::abs(wanted));
    }

    Column t("pumparound");
    const Int draw = t.section.pumparounds()[1].draw;
    // A factor of 0 removes b, so what remains can be compared exactly.
    t.section.dutyFactor() = 0;
    EXPECT_EQ(t.residual(IRLDX_T, draw), -t.x(IXLDX_Q, draw));
}

/// Component 1 never condenses and component 3 never boils.
TEST(Rows, SettleAComponentWhoseOnlyPhaseHasVanished) {
    Column t("both ends narrowed");
    constexpr Int stage = 3;
    for (const auto& [vapourShare, fractions, c] : {std::tuple{0.0, IXVEQ_Y, 1}, {1.0, IXLEQ_X, 3}}) {
        t.x(IXTRAY_VF, stage) = vapourShare;
        const Real before = t.residual(IRLEQ_X, stage, c);
        t.x(fractions, stage, c) += 0.5;
        // The fraction's coefficient is the sum of the liquid from above and the vapour from
        // below. Flows of 2 and 3 turn the step of 0.5 into a change of 2.5.
        EXPECT_NEAR(t.residual(IRLEQ_X, stage, c) - before,
                    0.5 * (t.x(IXLIQ_M, stage - 1) + t.x(IXVAP_M, stage + 1)), 1e-12);
    }
    // Both rows hold their variable at a constant: 10 for component 1 and 0 for component 3.
    EXPECT_EQ(t.residual(IRLIQ_FC, stage, 1), 10 - t.x(IXLIQ_FC, stage, 1));
    EXPECT_EQ(t.residual(IRLIQ_FC, stage, 3), t.x(IXLIQ_FC, stage, 3));
}

TEST(Rows, SettleAComponentOfAVanishedPhaseOnAFreeWaterStage) {
    Column t("narrow key components");
    constexpr Int heavy = 5;
    t.x(IXTRAY_T, 1) = 600;
    // A share above 1 means that no liquid is left; the share of -0.1 further down means the same
    // for the vapour.
    t.x(IXTRAY_VF, 1) = 1.2;
    t.x(IXTRAY_Z, 1, heavy) = 0;
    EXPECT_EQ(t.residual(IRLIQ_X, 1, heavy), -t.x(IXLIQ_X, 1, heavy));

    t.section.thermo()[Thermo::FirstInLiquid] = 2;
    t.x(IXTRAY_T, 1) = 300;
    t.x(IXTRAY_VF, 1) = -0.1;
    t.x(IXTRAY_Z, 1) = 0;
    EXPECT_EQ(t.residual(IRLIQ_X, 1), t.x(IXVAP_Y, 1));
}

TEST(Rows, MeasureHowFarASuperheatedStageIsFromCondensing) {
    Column t("steam");
    t.x(IXTRAY_T, 1) = 600;
    t.x(IXTRAY_VF, 1) = 1.2;
    // The vapour share of 1.2 exceeds 1 by 0.2. The row vanishes when the sum variable exceeds the
    // sum of the liquid fractions by the same amount.
    t.x(IXLIQ_SUM, 1) = 0.2;
    for (Int c = 1; c <= t.section.components(); ++c) t.x(IXLIQ_SUM, 1) += t.x(IXLIQ_X, 1, c);
    EXPECT_NEAR(t.residual(IRLIQ_SUM, 1), 0, 1e-12);
    // Water's partial pressure becomes a quarter of its vapour pressure, and 0.25 - 1 = -0.75 is
    // the value that IXWAT_WF must then have.
    t.x(IXWAT_VP, 1) = 4 * t.x(IXVAP_Y, 1) * t.x(IXTRAY_P, 1);
    t.x(IXWAT_WF, 1) = -0.75;
    EXPECT_NEAR(t.residual(IRWAT_WF, 1), 0, 1e-12);
}

TEST(Rows, MoveWaterTowardsSaturationByItsMurphreeEfficiency) {
    Column t("Murphree on a stage with free water");
    constexpr Int stage = 2;
    const Real entering = t.x(IXVAP_Y, stage + 1), saturated = t.x(IXWAT_VP, stage) / t.x(IXTRAY_P, stage);
    // With 0.2 entering, 0.6 at saturation and an efficiency of 0.5, the vapour leaves with 0.4.
    t.x(IXVAP_Y, stage) = entering + t.x(IXEFF, 1) * (saturated - entering);
    t.x(IXWAT_WF, stage) = 0;
    EXPECT_NEAR(t.residual(IRWAT_WF, stage), 0, 1e-12);
}

TEST(Rows, CountTheLagOfAThermalStageFromItsLiquidToItsVapour) {
    Column t("thermal vapour");
    // The lag is vapour minus liquid, 405 - 400 = 5. With the opposite sign the row would be off
    // by 10.
    t.x(IXDTVL, 3) = 5;
    t.x(IXVAP_T, 3) = 405;
    t.x(IXLIQ_T, 3) = 400;
    EXPECT_EQ(t.residual(IRDTVL, 3), 0);
}

TEST(Rows, GiveFeedVapourOnARatedTrayThePressureThatTheOptionNames) {
    Column t("rated trays");
    constexpr Int stage = 5, tray = 3;
    for (const Int option : {1, 2}) {
        // Option 1 takes the vapour pressure of the tray's own stage 5, option 2 that of stage 6
        // below it.
        t.section.ratedSections()[1].pressureOption = option;
        EXPECT_EQ(t.residual(IRTPVAP_P, tray),
                  t.x(IXTPVAP_P, tray) - t.x(IXVAP_P, option == 2 ? stage + 1 : stage));
    }
}

TEST(Rows, LeaveTheHostsOptionsAsTheyWereButForTheWaterMethodOfTheLastStage) {
    Column t("rated trays with draws");
    const List<Int> thermo = t.section.thermo();
    thermo[Thermo::Viscosity] = thermo[Thermo::SurfaceTension] = 0;
    thermo[Thermo::WaterMethod] = t.section.word(configuration::DryStageMethods) = 1;
    // A copy, whereas thermo refers to the block's own words. It is taken while the water method
    // is 1, the value expected after the run.
    const std::vector<Int> before(thermo.data(), thermo.data() + thermo.length());
    // Starting from another value shows that the evaluation really writes the water method.
    thermo[Thermo::WaterMethod] = 2;
    ASSERT_TRUE(t.host.residuals());
    EXPECT_EQ(std::vector<Int>(thermo.data(), thermo.data() + thermo.length()), before);
    EXPECT_EQ(t.section.word(configuration::WaterDissolvesFlags), logical(false));
}

}  // namespace
}  // namespace tower::test
