// The build with input that doesn't fit the model, and with design specifications: the variables that it fixes and
// frees, their names, and the messages to the engineer.
#include "block/words/specifications.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "block/words/strippers.h"
#include "devhost/engine/settings.h"
#include "devhost/host/host.h"
#include "devhost/host/output_units.h"
#include "devhost/thermo/oil.h"
#include "entry/equations.h"
#include "eo/residuals/row_groups.h"
#include "host/cu.h"
#include "host/ku.h"
#include "host/physical_types.h"
#include "host/pool.h"
#include "tests/eo/build/built_model.h"

namespace tower::test {
namespace {

using devhost::Tower;
using Texts = std::vector<std::string>;

/// Builds the model without the block entry, whose set-up of the column would refuse or undo the tests' changes.
bool build(ModelledTower& t) {
    // The block entry normally precedes the build, and these tests go round it, so both requests
    // are raised here before prepareModel looks at them.
    KU_STEXTR[Request::Configure] = KU_STEXTR[Request::Build] = True;
    EquationFrame frame(t.block);
    return prepareModel(frame);
}

// Looks up a name below the prefix TOWER. The host answers 0 for a name it doesn't know, and the
// exception keeps that 0 from being used as an index into the lists.
Int variable(const ModelledTower& t, const std::string& name) {
    const Int number = t.host.variable("TOWER." + name);
    if (number == 0) throw std::invalid_argument("the model has no " + name);
    return number;
}

// The host's list holds 1 for a fixed variable. An unknown name throws in variable(), so an
// expectation that a variable is free can't pass just because the variable doesn't exist.
bool isFixed(const ModelledTower& t, const std::string& name) {
    return t.host.fixed()[variable(t, name)] == 1;
}

// Each case spoils a tower that is otherwise in order, builds it and compares the first objection
// as a whole: the routine and message number, then the lines of the text, joined by bars.
TEST(ModelSpecifications, EngineerIsToldWhatDoesNotFit) {
    const struct {
        const char* tower;
        void (*edit)(Tower&);
        // Decides two expectations: the result of the build, and the number of objections, which
        // is one if the model is built and two if it is refused.
        bool builds;
        std::string told;
    } cases[] = {
        {"plain", [](Tower& t) { t.real(BottomsMoleFlow) = 0.7; }, false,
         "EQXSPEC 1|THE MODEL SPECIFICATIONS WERE NOT CORRECTLY|GENERATED IN THE MAIN SHELL.|"
         "YOU MUST SPECIFY  -1 MORE VARIABLES."},
        {"no standard volumes",
         [](Tower& t) {
             // The standard volume flow takes the place of the mole flow but doesn't count as a
             // specification in this tower, so the model ends up one short.
             t.real(DistillateMoleFlow) = missingReal();
             t.real(DistillateVolumeFlow) = 0.03;
         },
         false,
         "EQXSPEC 1|THE MODEL SPECIFICATIONS WERE NOT CORRECTLY|GENERATED IN THE MAIN SHELL.|"
         "YOU MUST SPECIFY   1 MORE VARIABLES."},
        {"stripper with a liquid return", [](Tower& t) { t.reals(StripperReturnDuty)[1] = missingReal(); }, false,
         "EQXSPEC 1|THE MODEL SPECIFICATIONS WERE NOT CORRECTLY|GENERATED IN STRIPPER NUMBER   1.|"
         "YOU MUST SPECIFY   1 MORE VARIABLES."},
        {"runback by a duty", [](Tower& t) { t.ints(RunbackDutyStage)[1] = 1; }, false,
         "EQXSPEC 7|PROBLEM WITH RUNBACK FOR STAGE   3|VARY VARIABLE IS ALREADY CALC|YOUR MODEL MAY BE "
         "NON-SQUARE"},
        {"runback by a duty",
         [](Tower& t) {
             // The bottoms flow replaces the distillate flow, so the number of given flows stays
             // the same. The first objection is then about the runback that was moved to stage 8,
             // not about the count.
             t.ints(RunbackStage)[1] = 8;
             t.real(DistillateMoleFlow) = missingReal();
             t.real(BottomsMoleFlow) = 0.7;
         },
         false,
         "EQXSPEC 8|PROBLEM WITH RUNBACK FOR STAGE   8|RUNBACK FLOW IS ALREADY CONST|YOUR MODEL MAY BE "
         "NON-SQUARE"},

        // A design specification that can't work is omitted or has no effect. The model stays square.
        {"purity", [](Tower& t) { t.ints(SpecType)[1] = missingInt(); }, true,
         "EQXDSPC 1|UNSUPPORTED DESIGN-SPEC NUMBER   1|SPEC TYPE (MISSING     ) IS NOT SUPPORTED|"
         "THIS SPEC WILL NOT BE CREATED."},
        {"flow ratio", [](Tower& t) { t.ints(SpecType)[1] = 5; }, true,
         "EQXDSPC 1|UNSUPPORTED DESIGN-SPEC NUMBER   1|SPEC TYPE (DUTY_RATIO  ) IS NOT SUPPORTED|"
         "THIS SPEC WILL NOT BE CREATED."},
        {"purity", [](Tower& t) { t.ints(SpecVaryCode)[1] = 35; }, true,
         "EQXDSPC 2|UNSUPPORTED DESIGN-SPEC NUMBER   1|VARY TYPE (FEED-FLOW   ) IS NOT SUPPORTED|"
         "THIS SPEC WILL NOT BE CREATED."},
        {"purity", [](Tower& t) { t.ints(SpecVaryCode)[1] = 28; }, true,
         "EQXDSPC 3|UNSUPPORTED DESIGN-SPEC NUMBER   1|VARY TYPE (FURN-DUTY   ) COULD NOT BE|FOUND."},
        {"purity", [](Tower& t) { t.ints(SpecVaryCode)[1] = 13; }, true,
         "EQXDSPC 5|PROBLEM WITH DESIGN-SPEC NUMBER   1|VARY VARIABLE IS ALREADY CALCULATED.|"
         "THE SPEC VARIABLE WILL NOT BE SET TO CONSTANT."},
    };
    for (const auto& c : cases) {
        // The expected message identifies the case in a failure report, because several cases use
        // the same tower name.
        SCOPED_TRACE(c.told);
        ModelledTower t(c.tower);
        // The change has to come after the tower is set up and before the build, so that the build
        // is the first to meet the unfit word.
        c.edit(t.tower);
        EXPECT_EQ(build(t), c.builds);
        const Texts all = objections();
        // This has to be a fatal assertion, since the next line reads the first objection and the
        // list could be empty.
        ASSERT_EQ(all.size(), c.builds ? 1u : 2u) << testing::PrintToString(all);  // the host's refusal follows
        EXPECT_EQ(all[0], c.told);
    }
}

// Drops over rated trays are results of the model and must be free, while the drops outside the
// trays stay given. One pressure has to be fixed to anchor the profile: that of stage 1 with 0 in
// PressureKept, that of stage 8 with 2.
TEST(ModelSpecifications, RatedTraysFreeTheirDropsAndLeaveOnePressure) {
    for (const bool bottomKept : {false, true}) {
        ModelledTower t("rated trays");
        t.tower.integer(PressureKept) = bottomKept ? 2 : 0;
        ASSERT_TRUE(build(t));
        EXPECT_EQ(isFixed(t, "TR_1_PRES"), !bottomKept);
        EXPECT_EQ(isFixed(t, "TR_8_PRES"), bottomKept);
        EXPECT_TRUE(isFixed(t, "TR_1_3_DP") && isFixed(t, "TR_7_8_DP"));
        // These are the first and the last drop within the rated trays, so a range that is one
        // stage too short at either end would show here.
        EXPECT_FALSE(isFixed(t, "TR_3_4_DP") || isFixed(t, "TR_6_7_DP"));
    }
}

/// A fixed variable is held at its start value, so a solution wouldn't show that the wrong one is fixed.
TEST(ModelSpecifications, WhatIsGivenOfTheFurnaceIsFixed) {
    // Pairs each input word with the one variable that has to be fixed when that word is given.
    const std::pair<RealWord, std::string> choices[] = {{FurnaceDuty, "FURNACE_DUTY"},
                                                        {FurnaceTemperature, "TR_6_V_TEMP"},
                                                        {OverflashVolumeShare, "FRAC_OVERFLASH_STDVOL"},
                                                        {OverflashMassShare, "FRAC_OVERFLASH_MASS"},
                                                        {OverflashMoleShare, "FRAC_OVERFLASH_MOLES"}};
    for (const auto& [word, chosen] : choices) {
        ModelledTower t("steam");
        // The order matters. In the second case the word is the furnace temperature itself, and
        // clearing it after the next line would leave nothing given.
        t.tower.real(FurnaceTemperature) = missingReal();
        // The value only has to be present. The model is built but not solved, so 0.5 can stand
        // for a duty, a temperature or a share alike.
        t.tower.real(word) = 0.5;
        ASSERT_TRUE(build(t));
        // Looks at all five variables for each choice: the chosen one must be fixed and the other
        // four free.
        for (const auto& choice : choices) EXPECT_EQ(isFixed(t, choice.second), choice.second == chosen) << chosen;
    }
}

// A design specification exchanges one fixed variable for another, which keeps the model square:
// its target becomes fixed and the variable that it varies becomes free, here DIST_MOLES among
// others.
TEST(ModelSpecifications, TargetIsFixedInPlaceOfItsVary) {
    ModelledTower t("example cut-points");
    // With 50.9 the variable is still called D86T_50, so the number in the name is cut off and not
    // rounded, which would give 51.
    t.tower.reals(SpecFactor)[1] = 50.9;
    ASSERT_TRUE(build(t));
    EXPECT_TRUE(isFixed(t, "DSPEC_1_D86T_50") && isFixed(t, "DSPEC_2_D86_GAP"));
    // The gap is the target of the second specification. The two temperatures that it is made of,
    // at 5 and 95, have to stay free for the model to calculate them.
    EXPECT_FALSE(isFixed(t, "DIST_MOLES") || isFixed(t, "DSPEC_2_D86T_5") || isFixed(t, "DSPEC_2_D86T_95"));
    // A temperature difference needs a type of its own, because converting it to other units must
    // not add the offset between the zero points of the scales.
    EXPECT_EQ(t.host.physicalTypes()[variable(t, "DSPEC_2_D86_GAP")], PhysicalType::TemperatureDifference);
    EXPECT_EQ(t.host.physicalTypes()[variable(t, "DSPEC_2_D86T_95")], PhysicalType::Temperature);
    // The highest equation number must carry the name of the last specification's last row, so a
    // count or a name that is off by one fails here.
    EXPECT_EQ(t.host.equationName(t.host.equations()), "TOWER.DSPEC_2_D86T_95_EQN");
}

/// Returns the handle of a new host record for one property of the liquid.
Int propertySet(std::string_view id, std::string_view property, Int physicalType) {
    // Allocates a record in the host's pool and fills it from its first word on. The location
    // serves only the copy; callers get the handle, which is what an outer record stores for an
    // inner one.
    const auto record = [](std::initializer_list<Int> words) {
        Int handle, location;
        HDB_ALLOCI(std::ssize(words), handle, location);
        std::ranges::copy(words, &poolInt(location));
        return handle;
    };
    // A single record with a missing value serves both qualifier fields of the property set below,
    // which name its handle twice.
    Int qualifier, location;
    HDB_ALLOCI(1, qualifier, location);
    poolReal(location) = missingReal();
    // Each text takes two integer words. The set's name goes straight into the main record,
    // whereas the property's name gets a record of its own.
    const auto set = packed<2>(id), name = packed<2>(property);
    return record({0,
                   0,
                   set[0],
                   set[1],
                   0,
                   record({name[0], name[1]}),
                   record({physicalType}),
                   0,
                   0,
                   0,
                   0,
                   0,
                   0,
                   0,
                   0,
                   0,
                   record({2}),
                   qualifier,
                   qualifier,
                   0,
                   0,
                   1});
}

// Two temperatures give a difference with the type of a temperature difference. A temperature and
// a pressure have no common type, so the difference gets none and the engineer a message, but the
// model is built all the same.
TEST(ModelSpecifications, DifferenceTakesItsTypeFromItsTwoProperties) {
    for (const Int baseType : {PhysicalType::Temperature, PhysicalType::Pressure}) {
        const bool consistent = baseType == PhysicalType::Temperature;
        ModelledTower t("flow ratio");
        t.tower.ints(SpecType)[1] = 7;
        t.block.iworkAt(CU_NTCM11[Ntcm11::SpecBase])[1] = -4;  // compares with stage 4
        const List<Int> references = t.block.iworkAt(CU_NTCM11[Ntcm11::PropertyRecords]);
        // Entry 1 holds the property of the specification itself and entry 9 that of its base. The
        // variable names below, with PS1 and BASE_PROP_PS2, tell the two apart.
        references[1] = propertySet("PS1", "PRPT-API", PhysicalType::Temperature);
        references[9] = propertySet("PS2", consistent ? "FLPT-API" : "REIDVP", baseType);
        ASSERT_TRUE(build(t)) << testing::PrintToString(objections());

        // The three variables must lie side by side: the comparison, then the property, then the
        // base property. The next test relies on this order when it writes to the variable's
        // number plus 1 and plus 2.
        const Int difference = variable(t, "DSPEC_1_PROP_DIFF");
        EXPECT_EQ(variable(t, "DSPEC_1_PROP_PS1"), difference + 1);
        EXPECT_EQ(variable(t, "DSPEC_1_BASE_PROP_PS2"), difference + 2);
        EXPECT_EQ(t.host.physicalTypes()[difference],
                  consistent ? PhysicalType::TemperatureDifference : PhysicalType::None);
        ASSERT_EQ(objections().size(), consistent ? 0u : 1u);
        // The first operand guards the second: with consistent types there is no objection, and
        // objections()[0] isn't evaluated.
        EXPECT_TRUE(consistent ||
                    objections()[0].starts_with("EQXDSPC 4|DESIGN-SPEC NUMBER   1 SPEC TYPE (PROP_DIFF   )"));
    }
}

// Checks the residuals without a solution. All variables are set to a point that satisfies the
// three equations by construction, and each row must then be zero.
TEST(ModelSpecifications, ComparePropertiesOfTheirTwoStreams) {
    constexpr Int difference = 7, ratio = 8;
    for (const Int code : {difference, ratio}) {
        ModelledTower t("flow ratio");
        t.tower.ints(SpecType)[1] = code;
        t.block.iworkAt(CU_NTCM11[Ntcm11::SpecBase])[1] = -4;
        const List<Int> references = t.block.iworkAt(CU_NTCM11[Ntcm11::PropertyRecords]);
        references[1] = propertySet("PS1", "PRPT-API", PhysicalType::Temperature);
        references[9] = propertySet("PS2", "FLPT-API", PhysicalType::Temperature);
        ASSERT_TRUE(build(t));

        const Model model(t.block);
        const ModelSpec spec = model.specification(1);
        const List<Real> x = model.x(), rows = model.residuals().from(spec.equation());
        // The fill comes first and gives both streams the same content. The 0.9 then changes one
        // amount of the specification's own stream, so that using the wrong stream gives another
        // property value and a residual that isn't zero.
        x.fill(t.host.variables(), 0.3);
        x[spec.stream() + 5] = 0.9;
        // Calculates the property apart from the model's equations, from the three components that
        // start five places after the stream's number.
        const auto property = [&](const char* name, Int stream) {
            const Real* z = &x[stream + 5];
            return devhost::oilProperty(devhost::model(), name, 0, {z, z + 3})->value;
        };
        const Real first = x[spec.variable() + 1] = property("PRPT-API", spec.stream());
        const Real second = x[spec.variable() + 2] = property("FLPT-API", spec.baseStream());
        x[spec.variable()] = code == ratio ? first / second : first - second;
        // The rows start at 1, so a row that EQXPSP leaves unwritten fails the test instead of
        // passing as zero.
        rows.fill(3, 1);
        EQXPSP({x, model.residuals()}, model);
        for (const Int row : {1, 2, 3}) EXPECT_NEAR(rows[row], 0, 1e-9) << code << ", row " << row;
    }
}

TEST(ModelSpecifications, ListingsShowConnectionsVariablesAndRows) {
    ModelledTower t("specification in a stripper");
    // The listings depend on this level and are written during the build, so it has to be set
    // before.
    t.tower.ints(configuration::DiagnosticLevels)[1] = 10;
    ASSERT_TRUE(build(t));
    const Texts& lines = devhost::unitLines(devhost::engine::errorUnit);
    // Counts lines, not occurrences: a line that holds the text twice counts once.
    const auto containing = [&](std::string_view text) {
        return std::ranges::count_if(lines, [&](const std::string& line) { return line.find(text) != line.npos; });
    };
    EXPECT_EQ(containing("   Stripper: STRIP"), 1);
    EXPECT_EQ(containing("   Number of elements in this block =   8"), 2);
    EXPECT_EQ(containing(" Design Spec Variable Indices"), 1);
    // There must be exactly one such line for each equation of the model.
    EXPECT_EQ(containing("     Equation "), t.host.equations());
    // The spaces fill the name to 40 characters after the colon: 23 and 17 here, 25 and 15 in the
    // next line. A change of the column width breaks both expectations.
    EXPECT_EQ(containing(":TOWER.STRIP_CB2_CXN_(8)" + std::string(17, ' ') + "      2 Variables"), 1);
    EXPECT_EQ(containing(":TOWER.DSPEC_1_STDVOL_FLOW" + std::string(15, ' ') + "       1      12"), 1);
}

}  // namespace
}  // namespace tower::test
