// The design specifications in the model, and the variables that they measure and free.
#include "block/words/specifications.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

#include "block/products.h"
#include "block/varies.h"
#include "eo/config/configure.h"
#include "eo/config/properties.h"
#include "eo/config/varies.h"
#include "host/cu.h"
#include "host/pool.h"
#include "tests/common.h"
#include "tests/eo/towers.h"

namespace {

using namespace tower;
using namespace tower::test;

/// Returns a variable's number in the whole model.
Int numberOf(const Model& model, Int section, VariableArray array, Int item = 1) {
    // Adds the number within the section to the count of variables before it. The index gives 0
    // for an absent item, which would come out here as the bare offset and not as 0, so callers
    // must name items that exist.
    return model.offset(section).variables + SectionIndex(model.section(section))(array, item);
}

// Each tower has a specification whose measured and freed variables are known by array and item.
// The numbers are compared in the whole model, so the stripper's row also checks the offset of
// section 1.
TEST(ConfiguredSpecifications, FindWhatTheyMeasureAndFree) {
    struct Variable {
        VariableArray array;
        Int item = 1, section = 0;
    };
    // `base` holds one variable or none; it is empty where the measurement is not relative to
    // another stream, and the loop over it then checks nothing.
    const struct {
        const char* tower;
        Variable stream, vary;
        std::vector<Variable> base = {};
    } rows[] = {
        {"purity", {IXLIQ_M, 1}, {IXD_M}},
        {"recovery", {IXLD_M, 1}, {IXD_M}, {{IXFD_M, 1}}},
        {"flow ratio", {IXLIQ_M, 3}, {IXRFL_RR_M}, {{IXVAP_M, 4}}},
        {"condenser duty", {IXCOOL, 1}, {IXRFL_RR_M}},
        {"overflash specification", {IXFOFL_M}, {IXVAP_T, 6}},
        {"specification in a stripper", {IXLD_M, 1, 1}, {IXLD_M, 1, 1}},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.tower);
        ModelledTower t(row.tower);
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        const ModelSpec spec = model.specification(1);
        const auto number = [&](const Variable& v) { return numberOf(model, v.section, v.array, v.item); };
        EXPECT_EQ(spec.stream(), number(row.stream));
        EXPECT_EQ(spec.vary(), number(row.vary));
        for (const Variable& base : row.base) EXPECT_EQ(spec.baseStream(), number(base));
        // Specifications are numbered last, so the variable and the equation of the specification
        // have the highest numbers, which equal the host's counts.
        EXPECT_EQ(spec.variable(), t.host.variables());
        EXPECT_EQ(spec.equation(), t.host.equations());
        EXPECT_EQ(spec.onCooler(), row.stream.array == IXCOOL);
    }
}

// The flows that leave at the ends of the column are looked up as draws and not as stage flows:
// the vapour of stage 1 is vapour draw 1, and the liquid of stage 8 is liquid draw 2. A gravity
// over TOP and BOTTOM is measured in BOTTOM, hence draw 2 again.
TEST(ConfiguredSpecifications, MeasureEndFlowsAsProductsAndGravityInTheLastProduct) {
    const devhost::Vary vary{.type = "MOLE-D"};
    const struct {
        const char* name;
        devhost::DesignSpec spec;
        VariableArray array;
        Int draw;
    } rows[] = {
        {"vapour of the top stage",
         {.type = "MOLE-FLOW", .value = 0.1, .stage = 1, .phase = devhost::StreamPhase::Vapour, .vary = vary},
         IXVD_M,
         1},
        {"liquid of the last stage", {.type = "MOLE-FLOW", .value = 0.7, .stage = 8, .vary = vary}, IXLD_M, 2},
        {"last of two products",
         {.type = "SGSTD", .value = 0.77, .streams = {"TOP", "BOTTOM"}, .vary = vary},
         IXLD_M,
         2},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        TowerInput input = modelCase("partial condenser").input();
        // Replaces the case's own specifications, so that number 1 is the one from the row.
        input.specifications = {row.spec};
        ModelledTower t(input, ModelledTower::OnlyChecked);
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        EXPECT_EQ(model.specification(1).stream(), numberOf(model, 0, row.array, row.draw));
    }
}

// Total liquid is read as liquid and reported, with message 1 for the measured phase and 2 for the
// base phase. Total vapour is read as vapour without a message. The stream and its base stay on
// stages 3 and 4, so only the array changes.
TEST(ConfiguredSpecifications, APhaseThatTheModelDoesNotKnowIsTheLiquid) {
    const struct {
        const char* name;
        IntList list;
        Int phase, message;
        VariableArray stream, base;
    } rows[] = {{"total liquid", SpecPhase, Phase::TotalLiquid, 1, IXLIQ_M, IXVAP_M},
                {"total vapour", SpecPhase, Phase::TotalVapour, 0, IXVAP_M, IXVAP_M},
                {"total liquid of the base", SpecBasePhase, Phase::TotalLiquid, 2, IXLIQ_M, IXLIQ_M}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        ModelledTower t("flow ratio");
        // The word is overwritten before configure(), which is what reads it.
        t.tower.ints(row.list)[1] = row.phase;
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        EXPECT_EQ(model.specification(1).stream(), numberOf(model, 0, row.stream, 3));
        EXPECT_EQ(model.specification(1).baseStream(), numberOf(model, 0, row.base, 4));
        const auto& told = devhost::messages::all();
        // Only the last message is looked at; 0 stands for none.
        EXPECT_EQ(told.empty() ? 0 : told.back().number, row.message);
    }
}

// Only one of the two property sets in a row is for all phases, so the message number shows which
// was reported: 1 for the set of the specification, 2 for that of its base.
TEST(ConfiguredSpecifications, APropertySetForAllPhasesIsTheLiquidsAndTheEngineerIsTold) {
    using enum devhost::PropertySet::Phase;
    const struct {
        devhost::PropertySet::Phase own, base;
        std::vector<Int> messages;
    } rows[] = {{Total, Liquid, {1}}, {Vapour, Total, {2}}};
    for (const auto& row : rows) {
        TowerInput input = plainColumn();
        input.specifications = {{.type = "PROP-DIFF",
                                 .value = -5,
                                 .stage = 3,
                                 .baseStage = 4,
                                 .property = {{{{"MW", row.own}}}},
                                 .baseProperty = {{{{"MW", row.base}}}},
                                 .vary = {.type = "MOLE-D"}}};
        ModelledTower t(input, ModelledTower::OnlyChecked);
        ASSERT_TRUE(t.host.configure());
        EXPECT_EQ(messageNumbers("DSPCCFG1"), row.messages);
    }
}

TEST(ConfiguredSpecifications, OneThatTheModelCannotMeasureTakesNoNumbers) {
    // Turns a keyword into its code, which is its position in the table counted from 1. An unknown
    // keyword would give one more than the table's length, so the keywords in the rows must be
    // spelt as in the table.
    const auto code = [](std::string_view keyword) {
        return std::ranges::find(designSpecTypes, keyword, &DesignSpecType::keyword) - designSpecTypes.begin() + 1;
    };
    // Vary code 16 is the molar reflux ratio, which this column can free. In the rows with 16 it
    // is therefore the measurement that fails, and in the last row only the vary.
    const struct {
        const char* name;
        const char* type;
        Int stage, vary;
    } rows[] = {{"duty of a stage without a heater", "DUTY", 3, 16},
                {"duty outside the tower", "DUTY", -2, 16},
                {"ratio of duties", "DUTY-RATIO", 1, 16},
                {"overflash without a furnace", "MOLE-OVFL", 4, 16},
                {"unsupported manipulated variable", "DUTY", 1, 34}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name);
        TowerInput input = plainColumn();
        // The first specification is rewritten below and dropped; the second stays valid and shows
        // how the numbering closes up.
        input.specifications = {
            {.type = "DUTY", .value = -2.6e7, .stage = 1, .vary = {.type = "MOLE-RR"}},
            {.type = "MASS-FLOW", .value = 23, .streams = {"TOP"}, .vary = {.type = "MOLE-D"}}};
        ModelledTower t(input);
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        // Taken from the valid configuration as the reference for where the specifications'
        // numbers begin.
        const Counts sections = model.size().own;
        // The type, vary and stage are written straight into the block, after a first
        // configuration that succeeds. EQXCFG and then DSPCCFG are run again to take up the new
        // words.
        t.tower.ints(SpecType)[1] = code(row.type);
        t.tower.ints(SpecVaryCode)[1] = row.vary;
        t.block.iworkAt(CU_NTCM11[Ntcm11::SpecStage])[1] = row.stage;
        EQXCFG({model, false});
        DSPCCFG({model, false});

        // The dropped specification keeps its place as number 1 but has no slots and -1 for each
        // number. The kept one therefore takes the first number behind the sections, not the
        // second.
        const ModelSpec dropped = model.specification(1), kept = model.specification(2);
        EXPECT_EQ((std::array{dropped.slots(), dropped.variable(), dropped.equation(), dropped.vary()}),
                  (std::array<Int, 4>{0, -1, -1, -1}));
        EXPECT_EQ(model.activeSpecifications(), 1);
        EXPECT_EQ(kept.variable(), sections.variables + 1);
        EXPECT_EQ(model.size().specifications, (Counts{1, 1, 5}));
    }
}

// The heaters on stages 3 and 6 are items 1 and 2. The specification still names stage 3, while
// the separate vary names 6, so finding heater 2 proves that the vary's own stage counts.
TEST(ConfiguredSpecifications, ASeparateVaryBringsItsOwnStage) {
    TowerInput input = plainColumn();
    input.heaters = {{3, -1e6}, {6, 2e6}};
    input.specifications = {{.type = "DUTY", .value = -2.3e7, .stage = 1, .vary = {.type = "DUTY", .stage = 3}}};
    ModelledTower t(input, ModelledTower::OnlyChecked);
    t.tower.integer(Varies) = t.tower.ints(VaryId)[1] = 1;
    // Moves the code into the separate vary and leaves the specification's own code missing, so
    // that the vary is described in one place only.
    t.tower.ints(VaryCode)[1] = std::exchange(t.tower.ints(SpecVaryCode)[1], missingInt());
    t.tower.ints(VaryStage)[1] = 6;
    ASSERT_TRUE(t.host.configure());
    const Model model(t.block);
    EXPECT_EQ(model.specification(1).vary(), numberOf(model, 0, IXHEAT, 2));
}

/// Returns the name of the variable that each code frees, without the block's name, or "".
std::vector<std::string> freed(const TowerInput& input, std::initializer_list<Int> codes, Int stage) {
    // The numbers from DSPCVIDX are handed to the host without an offset, which works because the
    // column is the main section. A code that finds nothing gives 0 and must not be looked up.
    ModelledTower t(input, ModelledTower::OnlyChecked);
    // The function returns a value, so a fatal assertion cannot be used here.
    EXPECT_TRUE(t.host.ask({Request::Configure, Request::Build}));
    const ColumnSection column = Model(t.block).main();
    const SectionIndex index(column);
    std::vector<std::string> names;
    for (const Int code : codes) {
        const Int variable = DSPCVIDX(column, index, code, stage, 1);
        names.push_back(variable == 0 ? "" : t.host.variableName(variable).substr(std::strlen("TOWER.")));
    }
    return names;
}

// Several cases are merged into one column so that most codes have something to free. Codes asked
// on the wrong stage must yield "": stage 3 has a liquid draw but no vapour draw, and stage 7 the
// reverse.
TEST(ConfiguredSpecifications, EachVaryFreesTheVariableOfItsName) {
    using Names = std::vector<std::string>;
    TowerInput t = plainColumn();
    for (const char* name : {"side products", "pumparound", "stage duties"}) modelCase(name).change(t);
    t.runbacks = {{.stage = 2, .flow = {.mass = 40}, .dutyStage = 2}};
    EXPECT_EQ(freed(t, {1, 2, 3, 4, 31}, 3),
              (Names{"LDRW_3_MOLES", "LDRW_3_MASS", "LDRW_3_STDVOL", "", "TR_3_HEATER"}));
    EXPECT_EQ(freed(t, {4, 5, 6, 1, 19, 31}, 7),
              (Names{"VDRW_7_MOLES", "VDRW_7_MASS", "VDRW_7_STDVOL", "", "", ""}));
    // These codes concern the ends of the column, so the stage is 0. The bottom product appears as
    // the liquid draw of stage 8.
    EXPECT_EQ(freed(t, {7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18}, 0),
              (Names{"DIST_MOLES", "DIST_MASS", "DIST_STDVOL", "REFL_MOLES", "REFL_MASS", "REFL_STDVOL",
                     "LDRW_8_MOLES", "LDRW_8_MASS", "LDRW_8_STDVOL", "RR_MOLES", "RR_MASS", "RR_STDVOL"}));
    // Here the stage matters only to some codes: 19 finds the runback of stage 2, while the
    // pumparound, condenser and reboiler varies find their own places.
    EXPECT_EQ(freed(t, {19, 22, 23, 24, 25, 26, 27, 30, 32, 33}, 2),
              (Names{"TR_2_L_MASS", "LPADR_4_3_MOLES", "LPADR_4_3_MASS", "LPADR_4_3_STDVOL", "PA_4_3_COOLER",
                     "LPAOUT_4_3_TEMP", "PA_4_3_DELTA_TEMP", "TR_1_V_TEMP", "TR_1_COOLER", "TR_8_HEATER"}));

    t.heatProducts = {{.id = "QREB", .stage = 8}};
    EXPECT_EQ(freed(t, {33}, 0), (Names{"TR_8_COOLER"})) << "the last heater is no longer the reboiler";

    t = steamColumn();
    // With a furnace, code 29 frees the vapour temperature of stage 6; once the furnace is a stage
    // of its own, the same code frees the furnace's temperature.
    EXPECT_EQ(freed(t, {28, 29, 33}, 0), (Names{"FURNACE_DUTY", "TR_6_V_TEMP", ""}));
    modelCase("furnace stage").change(t);
    EXPECT_EQ(freed(t, {29}, 0), (Names{"FURNACE_6_TEMP"}));
}

TEST(ConfiguredSpecifications, AVaryOfWhatTheSectionLacksHasNoVariable) {
    ModelledTower t("steam stripper");
    ASSERT_TRUE(t.host.configure());
    const ColumnSection stripper = Model(t.block).section(1);
    const SectionIndex index(stripper);
    std::vector<std::string_view> found;
    // Runs through a whole range of codes and collects those that find a variable, so a vary that
    // wrongly finds one in the stripper fails the test as much as one that is lost.
    for (Int code = 0; code <= 37; ++code)
        if (DSPCVIDX(stripper, index, code, 2, missingInt()) != 0) found.push_back(varyType(code).keyword);
    EXPECT_EQ(found, (std::vector<std::string_view>{"MOLE-D", "MASS-D", "STDVOL-D", "MOLE-B", "MASS-B", "STDVOL-B",
                                                    "T1"}));
}

/// Differences are converted without their unit's offset.
TEST(ConfiguredSpecifications, ADifferenceOfPressuresIsADrop) {
    // Two equal types give the type of their difference: pressure has a separate one, density
    // stays as it is. Types that do not match give None.
    EXPECT_EQ(DSPCDTYP(PhysicalType::Pressure, PhysicalType::Pressure).type, PhysicalType::PressureDrop);
    EXPECT_EQ(DSPCDTYP(PhysicalType::Density, PhysicalType::Density).type, PhysicalType::Density);
    EXPECT_EQ(DSPCDTYP(PhysicalType::Density, PhysicalType::Pressure).type, PhysicalType::None);
}

TEST(ConfiguredSpecifications, AGapAsksForItsCurve) {
    ModelledTower t("example cut-points");
    ASSERT_TRUE(t.host.configure());
    const Model model(t.block);
    // One gap with three slots and one other specification with a single slot make 4.
    EXPECT_EQ(model.size().specifications.variables, 4);
    for (Int k = 1; k <= 2; ++k) {
        // The name is held in two words of four characters, so it comes back padded with blanks to
        // eight.
        EXPECT_EQ(unpackText(DSPCPPRP(model.specification(k).code()).name, 2), "D86T    ");
        EXPECT_EQ(model.specification(k).slots(), model.specification(k).type().kind == SpecKind::Gap ? 3 : 1);
    }
}

}  // namespace
