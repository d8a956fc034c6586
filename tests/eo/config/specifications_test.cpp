// Which design specifications the model carries, and which variables they measure and free.
#include "block/words/specifications.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <utility>

#include "block/products.h"
#include "block/varies.h"
#include "eo/config/configure.h"
#include "eo/config/properties.h"
#include "eo/config/varies.h"
#include "host/cu.h"
#include "host/pool.h"
#include "tests/eo/towers.h"

namespace {

using namespace tower;
using namespace tower::test;

/// A variable's number in the whole model.
Int numberOf(const Model& model, Int section, VariableArray array, Int item = 1) {
    return model.offset(section).variables + SectionIndex(model.section(section))(array, item);
}

TEST(ModelSpecifications, FindWhatTheyMeasureAndFree) {
    struct Variable {
        VariableArray array;
        Int item = 1, section = 0;
    };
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
        EXPECT_EQ(spec.variable(), t.host.variables());
        EXPECT_EQ(spec.equation(), t.host.equations());
        EXPECT_EQ(spec.onCooler(), row.stream.array == IXCOOL);
    }
}

TEST(ModelSpecifications, APhaseThatTheModelDoesNotKnowIsTheLiquid) {
    const struct {
        IntList list;
        Int phase, message;
        VariableArray stream, base;
    } rows[] = {{SpecPhase, Phase::TotalLiquid, 1, IXLIQ_M, IXVAP_M},
                {SpecPhase, Phase::TotalVapour, 0, IXVAP_M, IXVAP_M},
                {SpecBasePhase, Phase::TotalLiquid, 2, IXLIQ_M, IXLIQ_M}};
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        ModelledTower t("flow ratio");
        t.tower.ints(row.list)[1] = row.phase;
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        EXPECT_EQ(model.specification(1).stream(), numberOf(model, 0, row.stream, 3));
        EXPECT_EQ(model.specification(1).baseStream(), numberOf(model, 0, row.base, 4));
        const auto& told = devhost::messages::all();
        EXPECT_EQ(told.empty() ? 0 : told.back().number, row.message);
    }
}

TEST(ModelSpecifications, OneThatTheModelCannotMeasureTakesNoNumbers) {
    const auto code = [](std::string_view keyword) {
        return std::ranges::find(designSpecTypes, keyword, &DesignSpecType::keyword) - designSpecTypes.begin() + 1;
    };
    const struct {
        const char* type;
        Int stage, vary;
    } rows[] = {{"DUTY", 3, 16}, {"DUTY", -2, 16}, {"DUTY-RATIO", 1, 16}, {"MOLE-OVFL", 4, 16}, {"DUTY", 1, 34}};
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        TowerInput input = plainColumn();
        input.specifications = {
            {.type = "DUTY", .value = -2.6e7, .stage = 1, .vary = {.type = "MOLE-RR"}},
            {.type = "MASS-FLOW", .value = 23, .streams = {"TOP"}, .vary = {.type = "MOLE-D"}}};
        ModelledTower t(input);
        ASSERT_TRUE(t.host.configure());
        const Model model(t.block);
        const Counts sections = model.size().own;
        t.tower.ints(SpecType)[1] = code(row.type);
        t.tower.ints(SpecVaryCode)[1] = row.vary;
        t.block.iworkAt(CU_NTCM11[Ntcm11::SpecStage])[1] = row.stage;
        EQXCFG({model, false});
        DSPCCFG({model, false});

        const ModelSpec dropped = model.specification(1), kept = model.specification(2);
        EXPECT_EQ((std::array{dropped.slots(), dropped.variable(), dropped.equation(), dropped.vary()}),
                  (std::array<Int, 4>{0, -1, -1, -1}));
        EXPECT_EQ(model.activeSpecifications(), 1);
        EXPECT_EQ(kept.variable(), sections.variables + 1);
        EXPECT_EQ(model.size().specifications, (Counts{1, 1, 5}));
    }
}

TEST(ModelSpecifications, ASeparateVaryBringsItsOwnStage) {
    TowerInput input = plainColumn();
    input.heaters = {{3, -1e6}, {6, 2e6}};
    input.specifications = {{.type = "DUTY", .value = -2.3e7, .stage = 1, .vary = {.type = "DUTY", .stage = 3}}};
    ModelledTower t(input, ModelledTower::OnlyChecked);
    t.tower.integer(Varies) = t.tower.ints(VaryId)[1] = 1;
    t.tower.ints(VaryCode)[1] = std::exchange(t.tower.ints(SpecVaryCode)[1], missingInt());
    t.tower.ints(VaryStage)[1] = 6;
    ASSERT_TRUE(t.host.configure());
    const Model model(t.block);
    EXPECT_EQ(model.specification(1).vary(), numberOf(model, 0, IXHEAT, 2));
}

TEST(ModelSpecifications, AVaryOfWhatTheSectionLacksHasNoVariable) {
    ModelledTower t("steam stripper");
    ASSERT_TRUE(t.host.configure());
    const ColumnSection stripper = Model(t.block).section(1);
    const SectionIndex index(stripper);
    std::vector<std::string_view> found;
    for (Int code = 0; code <= 37; ++code)
        if (DSPCVIDX(stripper, index, code, 2, missingInt()) != 0) found.push_back(varyType(code).keyword);
    EXPECT_EQ(found, (std::vector<std::string_view>{"MOLE-D", "MASS-D", "STDVOL-D", "MOLE-B", "MASS-B", "STDVOL-B",
                                                    "T1"}));
}

TEST(ModelSpecifications, AGapAsksForItsCurve) {
    ModelledTower t("example cut-points");
    ASSERT_TRUE(t.host.configure());
    const Model model(t.block);
    EXPECT_EQ(model.size().specifications.variables, 4);
    for (Int k = 1; k <= 2; ++k) {
        EXPECT_EQ(unpackText(DSPCPPRP(model.specification(k).code()).name, 2), "D86T    ");
        EXPECT_EQ(model.specification(k).slots(), model.specification(k).type().kind == SpecKind::Gap ? 3 : 1);
    }
}

}  // namespace
