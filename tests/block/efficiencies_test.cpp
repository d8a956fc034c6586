// Efficiencies are given for stages, ranges and components. Every stage must get the correct one.
#include "block/efficiencies.h"

#include <gtest/gtest.h>

#include "block/words/efficiencies.h"
#include "host/ku.h"
#include "tests/block/small_block.h"

namespace tower {
namespace {

struct Result {
    std::vector<Real> values;
    std::vector<Int> flags;
    Int vaporization, murphree;
};

Result componentEfficiencies(SmallBlock& block, Int components) {
    const ColumnBlock tower = block.view(components);
    // The 7s are neither True nor False, so COMPEFF() must set both results itself. Values are
    // stored stage by stage, with all components of a stage together.
    Result r{std::vector<Real>(components * tower.totalStages), std::vector<Int>(tower.totalStages), 7, 7};
    COMPEFF(tower, {{{r.values.data(), components * tower.totalStages}, components},
                    {r.flags.data(), tower.totalStages},
                    r.vaporization,
                    r.murphree});
    return r;
}

TEST(Efficiencies, SingleStagesAreInterpolatedAndRangesOverrideThem) {
    SmallBlock block({9, 3, 2}, 2);
    block.put(ComponentList, {1});
    block.integer(StageEfficiencyEntries) = 2;
    // The stages are out of order on purpose. Between 0.6 on stage 3 and 1.0 on stage 7 each stage
    // adds 0.1; stages 1 and 2 take the value of stage 3.
    block.put(StageEfficiencyStage, {7, 3});
    block.put(StageEfficiency, {1.0, 0.6});
    block.integer(SectionEfficiencyEntries) = 2;
    // The first range is cut at stage 9, the column's last, and must not run into the strippers.
    block.put(SectionEfficiencyFrom, {8, 5});
    block.put(SectionEfficiencyTo, {99, 4});  // the second range ends before its start
    block.put(SectionEfficiency, {0.5, 0.1});
    // Both strippers share the list of stages; the second has no stage 3.
    block.integer(StripperStageEfficiencyEntries) = 2;
    block.put(StripperStageEfficiencyStage, {1, 3});
    // Pairs for stages 1 and 3, one value per stripper. The first stripper gets 0.4 and 0.8, with
    // 0.6 interpolated on stage 2. The second has a missing value and a stage beyond its end, so
    // it keeps 1.
    block.put(StripperStageEfficiency, {0.4, missingReal(), 0.8, 0.3});

    const Result r = componentEfficiencies(block, 1);
    const std::vector<Real> expected = {0.6, 0.6, 0.6, 0.7, 0.8, 0.9, 1, 0.5, 0.5, 0.4, 0.6, 0.8, 1, 1};
    for (std::size_t i = 0; i < expected.size(); ++i)
        EXPECT_NEAR(r.values[i], expected[i], 1e-12) << "stage " << i + 1;
    // A flag tells that a stage's efficiency differs from 1. Stage 7 was given a value, but that
    // value is 1, so its flag stays 0.
    EXPECT_EQ(r.flags, (std::vector<Int>{1, 1, 1, 1, 1, 1, 0, 1, 1, 1, 1, 1, 0, 0}));
    EXPECT_EQ(r.vaporization, True);
    EXPECT_EQ(r.murphree, False);
}

TEST(Efficiencies, ComponentsAreFoundByTheirHostNumber) {
    SmallBlock block({3, 2}, 1);
    HDB_NCOMP[ComponentCount::Components] = 5;
    block.integer(EfficiencyKind) = 1;
    // The column's components 1 and 2 are the host's 2 and 5.
    block.put(ComponentList, {2, 5});
    block.integer(ComponentEfficiencyEntries) = 2;
    block.put(ComponentEfficiencyComponent, {3, 5});  // component 3 is not in the column
    // Three stages for each entry. The values for component 3 must be ignored; component 5 has 0.7
    // on stage 2 alone, which then holds for the whole column.
    block.put(ComponentEfficiency, {0.1, 0.1, 0.1, missingReal(), 0.7, missingReal()});
    block.integer(StripperSectionComponentEfficiencyEntries) = 1;
    // These lists have one place per host component. Component 2 reads the second place, 0.9 for
    // stage 2 of the stripper; component 5 reads the fifth, which is missing and leaves 1.
    block.put(StripperSectionComponentEfficiencyFrom, {1, 2, 1, 1, 1});
    block.put(StripperSectionComponentEfficiencyTo, {2, 2, 2, 2, 2});
    block.put(StripperSectionComponentEfficiency, {0.1, 0.9, 0.1, 0.1, missingReal()});

    const Result r = componentEfficiencies(block, 2);
    EXPECT_EQ(r.values, (std::vector<Real>{1, 0.7, 1, 0.7, 1, 0.7, 1, 1, 0.9, 1}));
    EXPECT_EQ(r.murphree, True);

    // The same numbers with the other kind must no longer count as Murphree efficiencies.
    block.integer(EfficiencyKind) = 2;
    EXPECT_EQ(componentEfficiencies(block, 2).murphree, False);
}

TEST(Efficiencies, OnlyAnEfficiencyOfOneHasNoEffect) {
    // 1.2 guards against a test for values below 1 instead of values different from 1.
    for (const auto& [efficiency, counts] : {std::pair{1.0, False}, {1.2, True}}) {
        SmallBlock block({3});
        block.put(ComponentList, {1});
        block.integer(StageEfficiencyEntries) = 1;
        block.put(StageEfficiencyStage, {2});
        block.put(StageEfficiency, {efficiency});
        EXPECT_EQ(componentEfficiencies(block, 1).vaporization, counts) << efficiency;
    }
}

TEST(Efficiencies, AThermalTypeAsksForTheNewtonSolve) {
    struct Case {
        const char* what;
        Int type, allowed, equationMode;
        Int newton, inEquationMode;
    };
    // The type asks for the Newton solve if that is allowed; in equation mode the other flag is
    // set instead.
    const Case cases[] = {
        {"sequential", 1, 1, False, True, False},
        {"not allowed", 1, 0, False, False, False},
        {"equation mode", 1, 1, True, False, True},
        {"no type", 0, 1, False, False, False},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        SmallBlock block({3});
        KU_STEXTR[Request::EquationMode] = c.equationMode;
        block.integer(ThermalEfficiencyType) = c.type;
        block.integer(NewtonAllowed) = c.allowed;
        block.integer(ThermalStageEntries) = 1;
        block.put(ThermalStage, {2});
        // Even a thermal efficiency of 1 must lead to the request, since the type decides.
        block.put(ThermalStageEfficiency, {1.0});
        // Values left from before, which STGEFF() finds in its stage lists.
        block.put(StageThermalType, {9, 9, 9});
        block.put(StageThermalEfficiency, {9, 9, 9});
        std::vector<Int> flags = {1, 0, 0};  // stage 1 has a component efficiency
        STGEFF(block.view(), {flags.data(), 3});
        // The flag of stage 1 must survive, and the thermal entry on stage 2 must not set one.
        EXPECT_EQ(flags, (std::vector<Int>{1, 0, 0}));
        EXPECT_EQ(CU_NTCM23[Ntcm23::NewtonSolve], c.newton);
        EXPECT_EQ(CU_NTCM23[Ntcm23::ThermalInEquationMode], c.inEquationMode);
    }
}

}  // namespace
}  // namespace tower
