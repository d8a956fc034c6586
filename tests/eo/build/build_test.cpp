// The general part of the build: limits, scales, and the messages if the host can't use the model.
#include "eo/build/build.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <regex>
#include <string>
#include <vector>

#include "block/words/strippers.h"
#include "devhost/engine/settings.h"
#include "devhost/host/output_units.h"
#include "devhost/host/pool.h"
#include "eo/build/scales.h"
#include "host/cu.h"
#include "host/engine/model_options.h"
#include "host/physical_types.h"
#include "tests/common.h"
#include "tests/eo/towers.h"

namespace tower::test {
namespace {

using namespace devhost;

/// A model that was built once, so that the host's blocks for it exist. Tests then build it again by hand.
struct Rebuilt : ModelledTower {
    // The tray rating must be changed before the model is configured, since the first build
    // already depends on it. A failure throws, because a constructor can't end a test with an
    // ASSERT. Messages of this first build are cleared, so that tests see those of their own
    // build.
    explicit Rebuilt(const std::string& name, Int flooding = 0) : ModelledTower(name) {
        if (flooding != 0) {
            tower.ints(TrayRatingFlooding)[1] = flooding;
            tower.ints(TrayRatingPressureUpdate)[1] = missingInt();
        }
        if (!host.configure() || !host.build()) throw std::runtime_error("no model");
        model.errorUnit = engine::errorUnit;
        messages::clear();
    }

    /// Builds the model for the in-block Newton solve, with the number of each Scale as its typical size. So the
    /// scales of variables and rows show which Scale they have; those that the build doesn't set remain
    /// Scale::None.
    void buildForNewton() {
        // One vector serves both views: variables take the first n numbers and rows the next n, so
        // there may not be more rows than variables. The model keeps pointers into it, so it
        // mustn't be resized while they are in use.
        const Int n = host.variables();
        scales.assign(2 * n, 0.0);
        model.variableScales = {scales.data(), n};
        model.equationScales = {scales.data() + n, n};
        // Scale c gets the size c, so a result of 3 means Scale{3}, while an untouched entry stays
        // 0. This and the switch below must be set before the build reads them.
        for (Int c = 1; c <= 7; ++c) newtonScale(block, Scale{c}) = static_cast<Real>(c);
        CU_NTCM23[Ntcm23::NewtonSolve] = True;
        EQXBLD(model);
    }

    Model model{block};
    std::vector<Real> scales;
};

TEST(ModelBuild, OnlyTheNewtonSolveGetsScalesAndBounds) {
    Rebuilt t("thermal vapour");
    const Int fraction = t.host.variable("TOWER.STRIP_TR_2_L_PC385");
    // The first build had no Newton solve, so even a fraction is unbounded.
    EXPECT_EQ(t.host.lowerBounds()[fraction], -1e20);

    t.buildForNewton();
    EXPECT_EQ(t.host.lowerBounds()[fraction], 0);
    EXPECT_EQ(t.host.upperBounds()[fraction], 1);
    // A neighbouring variable that isn't a fraction keeps its open upper limit, which shows that
    // the bounds go to selected variables.
    EXPECT_EQ(t.host.upperBounds()[fraction - 3], 1e20);

    using enum Scale;
    // A variable and the row of the same name can have different scales. The row named after
    // TR_3_V_TEMP is a heat balance, for instance, so the variable is scaled as a temperature and
    // the row as an enthalpy.
    const struct {
        std::string name;
        Scale variable, row;
    } cases[] = {
        {"TR_3_V_MASS", MassFlow, MassFlow},
        {"TR_3_V_STDVOL", VapourVolume, VapourVolume},
        {"TR_3_L_STDVOL", LiquidVolume, LiquidVolume},
        {"TR_3_V_TEMP", Temperature, Enthalpy},  // the stage's heat balance
        {"TR_3_L_TEMP", Temperature, Enthalpy},
        {"TR_8_L_TEMP", Temperature, Temperature},  // without a thermal efficiency
        {"TR_1_V_TEMP", Temperature, Temperature},  // with free water
        {"TR_1_W_VAPOR_PRES", Pressure, None},
        {"TR_3_L_MVOL", None, None},
        {"PARET_3_4_TEMP", Temperature, Enthalpy},
        {"RR_MOLES", None, None},
        {"FRAC_OVERFLASH_MOLES", None, MoleFlow},
        {"STRIP_TR_2_V_EQ_ENTH", Enthalpy, Enthalpy},
        {"STRIP_VDRW_1_VOLUME", VapourVolume, VapourVolume},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(t.model.variableScales[t.host.variable("TOWER." + c.name)], static_cast<Real>(c.variable))
            << c.name;
        EXPECT_EQ(t.model.equationScales[t.host.equation("TOWER." + c.name + "_EQN")], static_cast<Real>(c.row))
            << c.name;
    }
}

/// The end of a name shows the kind of quantity, except for ratios. A row has the scale of the variable in its
/// name, unless it is in `rowsApart`.
TEST(ModelBuild, TypesAndScalesAgreeWithTheNames) {
    namespace Type = PhysicalType;
    using enum Scale;
    // The first match counts, so special names come before general ones: RR_MOLES is a ratio and
    // not a flow, and DELTA_TEMP must be met before TEMP. The last pattern matches anything and
    // stands for component fractions. It has to stay last, and the search below relies on it to
    // find an entry for each name.
    const struct {
        std::regex name;
        Int type;
        Scale scale;
    } kinds[] = {
        {std::regex("(RR|DVD|FRAC_OVERFLASH)_.*|.*_(SUM|FUG|FRACTION|EFF|MW|PARAM|AERATION)"), Type::Dimensionless,
         None},
        {std::regex(".*_MASS"), Type::MassFlow, MassFlow},
        {std::regex(".*_MOLES"), Type::MoleFlow, MoleFlow},
        {std::regex("(VDRW.*|.*_V)_(VOLUME|STDVOL)"), Type::VolumeFlow, VapourVolume},
        {std::regex(".*_(VOLUME|STDVOL)"), Type::VolumeFlow, LiquidVolume},
        {std::regex(".*_(DELTA_TEMP|TEMP_DIFF|SUBCOOLING)"), Type::TemperatureDifference, Temperature},
        {std::regex(".*_TEMP"), Type::Temperature, Temperature},
        {std::regex(".*_PRES"), Type::Pressure, Pressure},
        {std::regex(".*_(DP|PDROP)"), Type::PressureDrop, Pressure},
        {std::regex(".*_ENTH"), Type::MolarEnthalpy, Enthalpy},
        {std::regex(".*_(HEATER|COOLER|DUTY)"), Type::Duty, Enthalpy},
        {std::regex(".*_MVOL"), Type::MolarVolume, None},
        {std::regex(".*_DEN"), Type::Density, None},
        {std::regex(".*_VISC"), Type::Viscosity, None},
        {std::regex(".*_TEN"), Type::SurfaceTension, None},
        {std::regex(".*_HEAD"), Type::Length, None},
        {std::regex(".*"), Type::ComponentFraction, None},
    };
    // Order matters here as well: a name ending in REDUCED_V_VOLUME also fits the second pattern,
    // but must get no scale.
    const std::pair<std::regex, Scale> rowsApart[] = {
        {std::regex("SZRAT.*_(PDROP|REDUCED_V_VOLUME)|.*_VAPOR_PRES"), None},
        {std::regex("SZRAT.*_V_VOLUME"), LiquidVolume},
        {std::regex("(PARET_[0-9_]+|FURNACE_6|TR_[2-8]_V)_TEMP"), Enthalpy},  // heat balances
        {std::regex("FRAC_OVERFLASH_MASS"), MassFlow},
        {std::regex("FRAC_OVERFLASH_STDVOL"), LiquidVolume},
        {std::regex("FRAC_OVERFLASH_MOLES"), MoleFlow},
    };
    for (const auto& [tower, flooding] :
         {std::pair<std::string, Int>{"rated trays with draws", Flooding::User}, {"furnace stage", 0}}) {
        Rebuilt t(tower, flooding);
        t.buildForNewton();
        std::map<std::string, Int> rows;
        for (Int r = 1; r <= t.host.equations(); ++r) rows[t.host.equationName(r)] = r;
        for (Int v = 1; v <= t.host.variables(); ++v) {
            // The size of the literal includes its closing zero, so 1 is taken off to skip just
            // the six letters of the prefix.
            const std::string name = t.host.variableName(v).substr(std::size("TOWER.") - 1);
            const auto kind =
                std::ranges::find_if(kinds, [&](const auto& k) { return std::regex_match(name, k.name); });
            EXPECT_EQ(t.host.physicalTypes()[v], kind->type) << name;
            EXPECT_EQ(t.model.variableScales[v], static_cast<Real>(kind->scale)) << name;
            // Looking up an unknown name in the map adds it with 0. Rows count from 1, so 0 means
            // that no row has this variable's name, and there is nothing more to compare.
            const Int row = rows["TOWER." + name + "_EQN"];
            if (row == 0) continue;
            const auto apart =
                std::ranges::find_if(rowsApart, [&](const auto& r) { return std::regex_match(name, r.first); });
            EXPECT_EQ(t.model.equationScales[row],
                      static_cast<Real>(apart == std::end(rowsApart) ? kind->scale : apart->second))
                << name;
        }
    }
}

TEST(ModelBuild, AFailureIsToldAndCountedAndLeavesThePoolAsItWas) {
    // In the last case an error is already counted before the build. It leads to message 2 twice,
    // but the count stays at 1.
    const struct {
        const char* name;
        void (*change)(Rebuilt&);
        std::vector<Int> messages;
        Int errors;
    } cases[] = {
        {"none", [](Rebuilt&) {}, {}, 0},
        {"grouping", [](Rebuilt&) { answers().groupingFails = true; }, {3}, 1},
        {"a duty too few", [](Rebuilt& t) { t.tower.reals(StripperDuty)[1] = missingReal(); }, {4}, 1},
        {"earlier", [](Rebuilt& t) { t.model.error = 1; }, {2, 2}, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Rebuilt t("reboiled stripper");
        // The change comes after a complete first build, so it's the second build that meets the
        // failure.
        c.change(t);
        // Measured just before the build, so that words which a failed build doesn't give back
        // show up as a difference.
        const Int held = pool::heldWords();
        EQXBLD(t.model);
        EXPECT_EQ(messageNumbers("EQXBLD"), c.messages);
        EXPECT_EQ(t.model.error, c.errors);
        EXPECT_EQ(pool::heldWords(), held);
    }
}

TEST(ModelBuild, ASectionMayCountItsStagesFromTheBottom) {
    Rebuilt t("pumparound");
    // The indices are looked up under the old names and remain valid, because the second build
    // changes the names but not the order of the variables.
    const Int condenser = t.host.variable("TOWER.TR_1_COOLER"), duty = t.host.variable("TOWER.PA_4_3_COOLER");
    // With 8 stages, stage s becomes 9 - s: stage 1 turns into 8, and the pumparound's 4 and 3
    // into 5 and 6.
    t.model.main().word(configuration::NumberingFlags) = 1;
    EQXBLD(t.model);
    EXPECT_EQ(t.host.variableName(condenser), "TOWER.TR_8_COOLER");
    EXPECT_EQ(t.host.variableName(duty), "TOWER.PA_5_6_COOLER");
}

TEST(ModelBuild, TheModelIsListedFromLevelSeven) {
    Rebuilt t("plain");
    for (const Int level : {6, 7}) {
        // Cleared in each round, so that lines from an earlier build can't pass for a listing of
        // this one.
        clearUnits();
        t.model.main().options()[ModelOption::DiagnosticLevel] = level;
        EQXBLD(t.model);
        EXPECT_EQ(unitLines(engine::errorUnit).empty(), level == 6);
    }
}

}  // namespace
}  // namespace tower::test
