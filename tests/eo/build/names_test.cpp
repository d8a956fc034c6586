// The names of a built model's variables and equations, and the variables of the ports.
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "block/products.h"
#include "block/words/strippers.h"
#include "devhost/host/streams.h"
#include "host/physical_types.h"
#include "host/pool.h"
#include "tests/common.h"
#include "tests/eo/towers.h"

namespace tower::test {
namespace {

using namespace devhost;
using enum PseudoStream::What;

// AfterStreams names a variable after the stream or device it belongs to, ByStages after stage
// numbers. In the plain column the feed's pressure drop is FEED_5_DP by stages and FEED_PDROP
// after streams.
enum Form { ByStages, AfterStreams };

// A tower whose model is built on construction, so that a test can look up names and ports at
// once. A test may then change words of the tower or the host's answers and call build() again.
struct BuiltTower : ModelledTower {
    // The form has to be set before build(), because the names come out of the build.
    BuiltTower(const auto& which, Form form) : ModelledTower(which) {
        answers().namesAfterStreams = form == AfterStreams;
        build();
    }
    // Configures anew before building, so that a test may change what the model contains between
    // two calls. It throws because a fatal gtest assertion cannot be used in a constructor, which
    // also calls this.
    void build() {
        if (!host.configure() || !host.ask({Request::BuildAfterReset})) throw std::runtime_error("no model");
    }

    // std::size counts the terminating null, so 7 - 1 = 6 characters are cut and "TOWER.TR_1_PRES"
    // becomes "TR_1_PRES". The tower must still have the id TOWER; after a change of id the full
    // name has to be looked up instead.
    std::string name(Int variable) const { return host.variableName(variable).substr(std::size("TOWER.") - 1); }

    /// Returns a stream's first and last variable, or zeros.
    std::pair<Int, Int> port(const std::string& id) {
        // The zeros stand if the library routine writes nothing, and then the stream counts as
        // having no port.
        Int first = 0, last = 0;
        const auto& inlets = tower.call.inletList;
        // Inlets and outlets are numbered separately and have a library routine each, so the list
        // that holds the stream decides both the number and the routine.
        const bool inlet = std::ranges::count(inlets, tower.stream(id)) > 0;
        Int number = inlet ? tower.inlet(id) : tower.outlet(id);
        (inlet ? library.TOWRUTL_SIN_VLOC : library.TOWRUTL_SOUT_VLOC)(&tower.call.block, &number, &first, &last);
        // A first variable outside 1 to variables() means that the stream has no port, and both
        // numbers become 0. Only the first is checked.
        return first >= 1 && first <= host.variables() ? std::pair{first, last} : std::pair<Int, Int>{};
    }
    // Gives an empty string for a stream without variables, so that name() is not called with
    // variable 0.
    std::string firstOn(const std::string& id) { return port(id).first == 0 ? "" : name(port(id).first); }

    // The names are in the order of the variable numbers, so two equal results mean the same
    // numbering as well as the same names.
    std::vector<std::string> names() const {
        std::vector<std::string> all;
        for (Int v = 1; v <= host.variables(); ++v) all.push_back(name(v));
        return all;
    }
};

// "FEED_5_MOLES" gives "MOLES". Without an underscore rfind returns npos, npos + 1 wraps to 0, and
// the whole name is returned.
std::string lastPiece(const std::string& name) {
    return name.substr(name.rfind('_') + 1);
}

// Goes through the model cases and checks names, connections and ports on one built tower for
// each.
TEST(ModelNames, EveryNumberHasANameOfItsOwnAndEveryPortItsStream) {
    for (const ModelCase& c : modelCases()) {
        SCOPED_TRACE(c.name);
        BuiltTower t(c, AfterStreams);
        // One set takes the names of variables and equations, so an equation that shares its name
        // with a variable fails too.
        std::set<std::string> names;
        for (Int v = 1; v <= t.host.variables(); ++v) {
            const std::string name = t.host.variableName(v);
            ASSERT_TRUE(name.starts_with("TOWER.")) << "variable " << v << ": " << name;
            ASSERT_TRUE(names.insert(name).second) << name;
            ASSERT_TRUE(t.host.physicalTypes()[v] >= PhysicalType::MassFlow && t.host.physicalTypes()[v] < 100)
                << name;
        }
        // Equations are numbered from 1 like the variables, and their names go into the same set.
        for (Int r = 1; r <= t.host.equations(); ++r) {
            const std::string name = t.host.equationName(r);
            ASSERT_TRUE(name.starts_with("TOWER.")) << "equation " << r << ": " << name;
            ASSERT_TRUE(names.insert(name).second) << name;
        }

        const Model model(t.block);
        // A connection joins the same quantity on two sides, so only the last piece has to agree:
        // a source ending in _MOLES may not lead to a target ending in _TEMP.
        for (Int k = 1; k <= model.size().connections; ++k) {
            const ConnectionPair& pair = model.pairs()[k];
            ASSERT_EQ(lastPiece(t.name(pair.source)), lastPiece(t.name(pair.target)));
        }

        for (const auto& streams : {t.tower.call.inletList, t.tower.call.outletList})
            for (const Int stream : streams) {
                // port() finds a stream by its id and not by its number, so the number from the
                // list is turned into an id first.
                const std::string id = streams::id(stream);
                const auto [first, last] = t.port(id);
                // This must stop the test, because name(0) below would ask for a variable that
                // does not exist.
                ASSERT_NE(first, 0) << id;
                if (!streams::isMaterial(stream)) {
                    EXPECT_TRUE(t.name(first).ends_with(id + "_HEAT")) << t.name(first);
                    // A heat stream has a single variable, so its range starts and ends at the
                    // same number.
                    EXPECT_EQ(last, first);
                    continue;
                }
                EXPECT_TRUE(t.name(first).ends_with(id + "_MOLES")) << t.name(first);
                // Both ends belong to the range, hence the + 1. With 3 components a material port
                // has 5 + 3 = 8 variables, so first = 11 would give last = 18.
                EXPECT_EQ(last - first + 1, 5 + model.main().components()) << id;
            }
    }
}

// Pins the spelling of the names. A changed name breaks the input of an engineer who typed the old
// one, so an entry here should not be adjusted lightly.
TEST(ModelNames, AreThoseThatTheEngineerTypes) {
    using namespace PhysicalType;
    // Marks a name to be looked up among the equations. It must differ from the physical types
    // used in the table, None included.
    constexpr Int equation = -1;
    // A name without the prefix "TOWER.". An entry that gives no type, such as {"FEED_5_DP_EQN"},
    // is an equation.
    struct Expected {
        std::string name;
        Int type = equation;  // None: such a variable must not exist
    };
    // Each entry holds the name of a model case, the form of the names and what must be found. A
    // case stands twice where both forms are tested, since one build gives names of one form only.
    const std::tuple<std::string, Form, std::vector<Expected>> cases[] = {
        {"plain",
         ByStages,
         {{"FEED_5_MOLES", MoleFlow},
          {"FEED_5_DP", PressureDrop},
          {"FEED_5_F_TEMP", Temperature},
          {"FEED_5_F_VAPOR_FRACTION", Dimensionless},
          {"FEED_5_V_NC5_FUG", Dimensionless},
          {"FEED_5_L_PC385", ComponentFraction},
          {"REFL_SUBCOOLING", TemperatureDifference},
          {"RR_STDVOL", Dimensionless},
          {"LDRW_8_VOLUME", VolumeFlow},
          {"TR_1_8_DP", PressureDrop},
          {"TR_1_PRES", Pressure},
          {"TR_1_COOLER", Duty},
          {"TR_8_HEATER", Duty},
          {"DIST_MASS", MassFlow},
          {"DVD_MOLES", Dimensionless},
          {"TR_4_V_ENTH", MolarEnthalpy},
          {"TR_4_L_MVOL", MolarVolume},
          {"FEED_5_F_MOLAR_ENTHALPY_EQN"},
          {"FEED_5_F_EQUILIBRIUM_EQN"},
          {"FEED_5_DP_EQN"},
          {"TR_8_PRES_EQN"},
          {"RR_MOLES_EQN"},
          {"TR_4_EQUILIBRIUM_EQN"},
          {"TR_4_V_MOLES_EQN"},
          {"TR_4_L_NC5_FUG_EQN"}}},
        {"plain", AfterStreams, {{"FEED_PDROP", PressureDrop}, {"TR_1_8_PDROP", PressureDrop}, {"TOP_TEMP_EQN"}}},
        {"feed vapour past the top", ByStages, {{"VDRW_1_MOLES", MoleFlow}, {"VDRW_MIX_1_MOLES_EQN"}}},
        {"pumparound",
         ByStages,
         {{"PARET_3_4_TEMP", Temperature},
          {"LPADR_4_3_MASS", MassFlow},
          {"LPAOUT_4_3_PRES", Pressure},
          {"PA_4_3_COOLER", Duty},
          {"PA_4_3_DELTA_TEMP_EQN"},
          {"PARET_3_4_PRES_EQN"}}},
        {"pumparound",
         AfterStreams,
         {{"PA_RET_TEMP", Temperature},
          {"PA_DRW_MASS", MassFlow},
          {"PA_OUT_PRES", Pressure},
          {"PA_COOLER", Duty},
          {"PA_DELTA_TEMP", TemperatureDifference}}},
        {"steam",
         AfterStreams,
         {{"WATER_MOLES", MoleFlow},
          {"WDRW_1_MOLES_EQN"},
          {"FURNACE_DUTY", Duty},
          {"FURNACE_IN_H2O", ComponentFraction},
          {"OVERFLASH_MASS", MassFlow},
          {"FRAC_OVERFLASH_MOLES", Dimensionless},
          {"TR_1_TOT_TEMP", Temperature},
          {"TR_1_TOT_V_MOLES", MoleFlow},
          {"TR_1_W_H2O", ComponentFraction},
          {"TR_1_W_FRACTION", Dimensionless},
          {"TR_1_W_VAPOR_PRES", Pressure},
          {"TR_1_HC_VAPOR_FRACTION_EQN"},
          {"TR_2_V_TEMP", Temperature}}},
        {"furnace stage", ByStages, {{"FURNACE_6_TEMP", Temperature}, {"FURNACE_6_DP_EQN"}}},
        {"furnace stage", AfterStreams, {{"FURNACE_OUT_V_MOLES", MoleFlow}, {"FURNACE_OUT_PDROP_EQN"}}},
        {"stripper with a further feed",
         ByStages,
         {{"SSDRW_3_2_MOLES", MoleFlow},
          {"SSDRW_4_2_MOLES", MoleFlow},
          {"SSRET_2_3_MOLES", MoleFlow},
          {"STRIP_FEED_1_MOLES", MoleFlow},
          {"STRIP_FEED_1_4_MOLES", MoleFlow},
          {"STRIP_TR_3_HEATER", Duty}}},
        {"stripper with a further feed",
         AfterStreams,
         {{"STRIP_DRW_MOLES", MoleFlow}, {"STRIP_DRW_4_MOLES", MoleFlow}}},
        {"stripper with a liquid return",
         ByStages,
         {{"SSLRET_4_3_TEMP", Temperature},
          {"STRIP_LR_DRW_MASS", MassFlow},
          {"STRIP_LR_OUT_TEMP", Temperature},
          {"STRIP_LR_COOLER", Duty},
          {"STRIP_LR_DELTA_TEMP_EQN"}}},
        {"stripper with a liquid return",
         AfterStreams,
         {{"STRIP_LRET_TEMP", Temperature}, {"STRIP_RET_PDROP", PressureDrop}}},
        {"rated trays with draws",
         ByStages,
         {{"SZRAT_TR_2_8_AERATION", Dimensionless},
          {"SZRAT_TR_8_V_MOLES", MoleFlow},
          {"SZRAT_TR_4_L_MOLES", MoleFlow},
          {"SZRAT_TR_3_V_MOLES", None},
          {"SZRAT_TR_3_L_MOLES", None},
          {"TR_4_V_MOLES", MoleFlow},
          {"SZRAT_TR_3_V_DEN", Density},
          {"SZRAT_TR_3_L_TEN", SurfaceTension},
          {"SZRAT_TR_3_L_VISC", Viscosity},
          {"SZRAT_TR_3_LIQ_HEAD", Length},
          {"SZRAT_TR_3_DRY_PDROP", PressureDrop},
          {"SZRAT_TR_7_CXN_EQN"}}},
        {"vaporization", ByStages, {{"TR_2_4_VAPOR_EFF", Dimensionless}, {"TR_5_7_VAPOR_EFF", Dimensionless}}},
        {"interpolated efficiencies",
         ByStages,
         {{"TR_2_VAPOR_EFF", Dimensionless}, {"TR_6_VAPOR_EFF", Dimensionless}}},
        {"Murphree", ByStages, {{"TR_2_7_MURPH_EFF", Dimensionless}, {"TR_5_VFD_NC5", ComponentFraction}}},
        {"Murphree by component", ByStages, {{"TR_3_5_NC5_MURPH_EFF", Dimensionless}}},
        {"thermal liquid",
         ByStages,
         {{"TR_2_7_LIQ_THERM_EFF", Dimensionless},
          {"STRIP_TR_1_3_LIQ_THERM_EFF", Dimensionless},
          {"TR_2_L_EQ_ENTH", MolarEnthalpy},
          {"TR_2_V_EQ_ENTH", None},
          {"TR_2_V_L_TEMP_DIFF", TemperatureDifference},
          {"TR_2_L_EQ_MOLES_EQN"},
          {"TR_2_L_MOLES_EQN"}}},
    };
    for (const auto& [name, form, expected] : cases) {
        SCOPED_TRACE(name);
        BuiltTower t(name, form);
        for (const Expected& e : expected) {
            // The lookup gives 0 for an unknown name. That becomes None below, so index 0 of the
            // types is not read, and one comparison covers a missing variable, a wrong type and a
            // variable that must be absent, such as SZRAT_TR_3_V_MOLES.
            const Int variable = t.host.variable("TOWER." + e.name);
            if (e.type == equation)
                EXPECT_NE(t.host.equation("TOWER." + e.name), 0) << e.name;
            else
                EXPECT_EQ(variable == 0 ? None : t.host.physicalTypes()[variable], e.type) << e.name;
        }
    }
}

// Compares starting values, so the model is initialised and not just built. If the two phases were
// swapped, the names would still be valid and only the molar volumes would show it.
TEST(ModelNames, WhatIsCalledVapourIsTheLighterPhase) {
    for (const char* name : {"heated pumparound", "furnace stage"}) {
        ModelledTower t(name);
        ASSERT_TRUE(t.host.initialise());
        for (Int v = 1; v <= t.host.variables(); ++v) {
            std::string other = t.host.variableName(v);
            if (!other.ends_with("_V_MVOL")) continue;
            // std::size("_MVOL") is 6 with the terminating null, which leads to the character
            // before the suffix: TOWER.TR_4_V_MVOL has 17 characters, and index 11 is the V. The
            // name becomes TOWER.TR_4_L_MVOL, the liquid of the same place.
            other[other.size() - std::size("_MVOL")] = 'L';
            // The factor 10 leaves no doubt about which phase is which; a plain comparison could
            // pass for two nearly equal volumes.
            EXPECT_GT(t.host.x()[v], 10 * t.host.x()[t.host.variable(other)]) << other;
        }
    }
}

// A specification stores the number of the variable it frees. The test turns the number back into
// a name, so a shift in the numbering shows as a wrong name.
TEST(ModelNames, AVaryFreesTheVariableOfItsName) {
    // Pairs of a model case and the variable that its first specification must free. The last one
    // lies in a stripper and so carries the stripper's id.
    const std::pair<std::string, std::string> cases[] = {{"purity", "DIST_MOLES"},
                                                         {"flow ratio", "RR_MOLES"},
                                                         {"stage temperature", "TR_6_V_TEMP"},
                                                         {"specification in a stripper", "STRIP_LDRW_3_MOLES"}};
    for (const auto& [name, variable] : cases) {
        BuiltTower t(name, ByStages);
        EXPECT_EQ(t.name(Model(t.block).specification(1).vary()), variable) << name;
    }
}

TEST(ModelNames, ComponentsAreSpelledInCapitalsWithoutBlanks) {
    TowerInput input = plainColumn();
    // The id becomes N-C7_CUT: letters turn into capitals, the underscore into a hyphen and the
    // blank into an underscore.
    input.components[1].id = "n_c7 cut";
    BuiltTower t(input, ByStages);
    EXPECT_NE(t.host.variable("TOWER.TR_2_V_N-C7_CUT_FUG"), 0);
}

// Uses ids of eight characters for component and stripper, and later for the block itself, to
// reach the longest names.
TEST(ModelNames, LongOnesReachTheHostWhole) {
    TowerInput input = plainColumn();
    input.components[1].id = "NAPHTHA1";
    addStripper(input).id = "KEROSENE";
    BuiltTower t(input, ByStages);
    // The answer is set after construction, so it takes effect with the next build, which puts
    // "BLK." behind the block's id.
    answers().blockInNames = true;
    t.build();
    EXPECT_NE(t.host.equation("TOWER.BLK.KEROSENE_TR_2_V_NAPHTHA1_FUG_EQN"), 0);

    // The longest prefix loses its last character, '_'.
    packText("CRUDETWR", t.tower.call.id.data(), 2);
    // CRUDETWR.BLK.KEROSENE_ has 8 + 1 + 3 + 1 + 8 + 1 = 22 characters and is cut to 21, so the
    // name runs on as KEROSENETR_2. With the shorter id TOWER the prefix has 19 and keeps its
    // underscore.
    t.build();
    EXPECT_NE(t.host.equation("CRUDETWR.BLK.KEROSENETR_2_V_NAPHTHA1_FUG_EQN"), 0);
}

// The id is still in the input, but the word that announces it is cleared. The stripper is then
// called SS1, and its draw is named by stages, as SSDRW_3_2, although the form is AfterStreams.
TEST(ModelNames, StrippersWithoutIdsGoByTheirNumbers) {
    BuiltTower t("reboiled stripper", AfterStreams);
    t.tower.integer(StrippersHaveIds) = 0;
    answers().blockInNames = true;
    t.build();
    EXPECT_NE(t.host.variable("TOWER.BLK.SS1_TR_3_HEATER"), 0);
    EXPECT_NE(t.host.variable("TOWER.BLK.SSDRW_3_2_MOLES"), 0);
}

// Setting the words that announce ids must change nothing when the ids themselves are blank.
// Otherwise names would begin with an empty prefix, or the two blanks would be taken for the same
// id.
TEST(ModelNames, ABlankIdIsNone) {
    TowerInput input = plainColumn();
    addPumparound(input).id = addStripper(input).id = "";
    BuiltTower t(input, AfterStreams);
    // Taken before the words are set, as the reference for the second build.
    const auto withoutIds = t.names();
    t.tower.integer(PumparoundsHaveIds) = t.tower.integer(StrippersHaveIds) = 1;
    t.build();
    EXPECT_TRUE(t.names() == withoutIds);
    EXPECT_NE(t.host.variable("TOWER.PA_4_3_COOLER"), 0);
    EXPECT_TRUE(messages::all().empty()) << "two blanks are no clash";
}

// After streams, the names of both devices start with their ids, so the same id needs a letter in
// front. P or S plus KEROSENE would have nine characters, and the last one is dropped: PKEROSEN
// and SKEROSEN.
TEST(ModelNames, APumparoundAndAStripperOfOneIdAreToldApart) {
    TowerInput input = plainColumn();
    addPumparound(input).id = addStripper(input).id = "KEROSENE";
    {
        // The inner scope ends this tower before the next one is built from the same input.
        BuiltTower t(input, AfterStreams);
        for (const char* name : {"PKEROSEN_DRW_MOLES", "SKEROSEN_DRW_MOLES", "SKEROSEN_TR_1_V_TEMP"})
            EXPECT_NE(t.host.variable(std::string("TOWER.") + name), 0) << name;
        ASSERT_EQ(messages::all().size(), 1u);
        EXPECT_EQ(messages::all()[0].lines.at(1), "PUMPAROUND NAMES WILL BE PREFIXED WITH A \"P\".");
    }
    // By stages a pumparound is named by its stage numbers, as in PA_4_3_COOLER, so there is no
    // clash: the stripper keeps its full id and no message is given.
    BuiltTower t(input, ByStages);
    EXPECT_NE(t.host.variable("TOWER.KEROSENE_TR_1_V_TEMP"), 0);
    EXPECT_TRUE(messages::all().empty());
}

TEST(ModelPorts, HeatStreamsLeadToTheirDuties) {
    TowerInput input = plainColumn();
    // QSIDE gets no stage, because the stripper below takes it as its heat feed. QTRAY goes to
    // stage 6 directly.
    input.heatFeeds = {{.id = "QSIDE", .duty = 5e5}, {.id = "QTRAY", .duty = 1e6, .stage = 6}};
    input.heatProducts = {{.id = "QPA"}, {.id = "QREB", .stage = 8}, {.id = "QCOND", .stage = 1}};
    addPumparound(input).heatProduct = "QPA";
    Stripper& stripper = addStripper(input);
    // The reboiler's own duty is removed, so that the heat stream provides it.
    stripper.reboilerDuty = {};
    stripper.heatFeed = "QSIDE";
    // By stages a heat stream has no variable of its own name: its port is the duty of the stage,
    // pumparound or reboiler it serves.
    const std::pair<std::string, std::string> duties[] = {{"QSIDE", "STRIP_TR_3_HEATER"},
                                                          {"QTRAY", "TR_6_HEATER"},
                                                          {"QPA", "PA_4_3_COOLER"},
                                                          {"QCOND", "TR_1_COOLER"}};
    {
        BuiltTower t(input, ByStages);
        for (const auto& [stream, duty] : duties) EXPECT_EQ(t.firstOn(stream), duty);
        // Only the stage is checked here, not which variable of stage 8 the stream leads to.
        EXPECT_TRUE(t.firstOn("QREB").starts_with("TR_8_"));
    }
    BuiltTower t(input, AfterStreams);
    // After streams the duty takes the stream's name. QSIDE serves the stripper and therefore gets
    // the stripper's id in front, while the others belong to the main column.
    EXPECT_EQ(t.firstOn("QSIDE"), "STRIP_QSIDE_HEAT");
    for (const std::string stream : {"QTRAY", "QPA", "QREB", "QCOND"})
        EXPECT_EQ(t.firstOn(stream), stream + "_HEAT");
}

// The pumparound first takes its duty from the heat inlet and then gets a duty of its own. The
// inlet loses its port, yet the variable keeps the name COLD_HEAT.
TEST(ModelPorts, AHeatInletThatGivesNoDutyLosesItsVariableButStillNamesIt) {
    TowerInput input = plainColumn();
    input.heatFeeds = {{.id = "COLD", .duty = -4e5}};
    addPumparound(input).heatFeed = "COLD";
    // Without a duty of its own the pumparound depends on the heat feed in the first build.
    input.pumparounds[0].duty = {};
    BuiltTower t(input, AfterStreams);
    const auto names = t.names();
    ASSERT_EQ(t.firstOn("COLD"), "COLD_HEAT");
    t.tower.reals(PumparoundDuty)[1] = -1e6;
    t.build();
    EXPECT_EQ(t.firstOn("COLD"), "");
    // Compares the whole list, so no other variable may be renamed or renumbered by the change
    // either.
    EXPECT_TRUE(t.names() == names);
}

TEST(ModelPorts, AProductThatIsNoLongerDrawnLosesItsVariables) {
    BuiltTower t("side products", AfterStreams);
    ASSERT_EQ(t.firstOn("LIQUID"), "LIQUID_MOLES");
    // A missing stage means that the product is drawn nowhere. The stream stays in the outlet
    // list, so port() can still be asked for it and must give zeros. VAPOUR must keep its port.
    t.tower.ints(ProductStage)[t.tower.outlet("LIQUID")] = missingInt();
    t.build();
    EXPECT_EQ(t.firstOn("LIQUID"), "");
    EXPECT_EQ(t.firstOn("VAPOUR"), "VAPOUR_MOLES");
}

TEST(ModelPorts, TheHydrocarbonLiquidIsALiquidProductLikeAnother) {
    // The first of a pair is the ordinary liquid phase and the second its hydrocarbon counterpart,
    // once for a part of the liquid and once for all of it.
    for (const auto& [liquid, hydrocarbon] :
         {std::pair{Phase::Liquid, Phase::FirstLiquid}, {Phase::TotalLiquid, Phase::TotalFirstLiquid}}) {
        // Builds a steam column with two products of the given phase and returns copies, which
        // outlive the tower. Equal results mean equal names and equal port ranges.
        const auto built = [](Int phase) {
            TowerInput input = steamColumn();
            input.products[0].phase = static_cast<StreamPhase>(phase);
            input.products.push_back({"OIL", 5, static_cast<StreamPhase>(phase), {.mole = 0.05}});
            BuiltTower t(input, AfterStreams);
            return std::tuple{t.names(), t.port("TOP"), t.port("OIL")};
        };
        EXPECT_TRUE(built(hydrocarbon) == built(liquid)) << hydrocarbon;
    }
}

TEST(ModelPorts, BothHeatStreamsOfALiquidReturnLeadToItsExchanger) {
    TowerInput input = modelCase("stripper with a liquid return").input();
    // The streams are first given ordinary stages, so that the input places them somewhere; the
    // words below then move them to the exchanger.
    input.heatFeeds = {{.id = "QIN", .duty = -1e5, .stage = 6}};
    input.heatProducts = {{.id = "QOUT", .stage = 1}};
    BuiltTower t(input, AfterStreams);
    const Int in = t.tower.inlet("QIN"), out = t.tower.outlet("QOUT");
    // Both stages are cleared, or the streams would still belong to stages 6 and 1 as well.
    t.tower.ints(FeedStage)[in] = t.tower.ints(ProductStage)[out] = missingInt();
    t.tower.ints(StripperReturnHeatInlet)[1] = in;
    t.tower.ints(StripperReturnHeatOutlet)[1] = out;
    // The exchanger's own duty is removed, so that the heat streams provide it.
    t.tower.reals(StripperReturnDuty)[1] = missingReal();
    t.build();
    EXPECT_EQ(t.firstOn("QIN"), "STRIP_QIN_HEAT");
    // There is one duty variable for both streams, and it is named after the inlet, not after
    // QOUT.
    EXPECT_EQ(t.firstOn("QOUT"), "STRIP_QIN_HEAT");
    // The next variable is the temperature difference of the liquid return, which shows that the
    // duty lies among the exchanger's variables.
    EXPECT_EQ(t.name(t.port("QIN").first + 1), "STRIP_LR_DELTA_TEMP");
}

// With one stage, the feed from the column and the steam enter the same stage. They must keep
// separate variables, and the steam's port may not lead to those of the feed.
TEST(ModelPorts, OnlyTheSteamOwnsTheInletOfAStripperOfOneStage) {
    TowerInput input = steamColumn();
    addStripper(input).stages = 1;
    input.pseudoStreams = {{.id = "SFEED", .what = PseudoStream::StripperFeed, .stripper = 1}};
    BuiltTower t(input, AfterStreams);
    EXPECT_EQ(t.firstOn("SIDESTM"), "STRIP_SIDESTM_MOLES");
    EXPECT_EQ(t.firstOn("SFEED"), "STRIP_FEED_1_MOLES");
    EXPECT_EQ(t.port("SIDESTM").first, t.host.variable("TOWER.STRIP_SIDESTM_MOLES"));
}

// Without steam the stripper's feed has variables but no inlet stream, and the column's FEED must
// still lead to its own.
TEST(ModelPorts, AReboiledStripperOfOneStageTakesNoInlet) {
    BuiltTower t("stripper of one stage", AfterStreams);
    EXPECT_EQ(t.firstOn("FEED"), "FEED_MOLES");
    EXPECT_NE(t.host.variable("TOWER.STRIP_FEED_1_MOLES"), 0);
}

// A column with a pumparound, a stripper with bottoms return, and eight pseudo-streams which show
// stage phases or the flows between column, stripper and pumparound. The bottoms return is needed
// for SRET to have something to show.
TowerInput withPseudoStreams() {
    TowerInput input = plainColumn();
    addPumparound(input);
    addStripper(input).bottomsReturn = {.stage = 4, .flow = {.mole = 0.03}, .duty = -1e5};
    input.pseudoStreams = {{.id = "L6", .stage = 6},
                           {.id = "V7", .stage = 7, .phase = StreamPhase::Vapour},
                           {.id = "SL2", .stage = 2, .stripper = 1},
                           {.id = "SFEED", .what = PseudoStream::StripperFeed, .stripper = 1},
                           {.id = "SVAP", .what = StripperVapour, .stripper = 1},
                           {.id = "SRET", .what = StripperBottoms, .stripper = 1},
                           {.id = "PADRAW", .what = PseudoStream::PumparoundDraw, .pumparound = 1},
                           {.id = "PARET", .what = PumparoundReturn, .pumparound = 1}};
    return input;
}

// The first and the last variable are checked, so the range must start at the flow and end at the
// last component, PC465. Both PARET and SRET lead to the flow behind the exchanger, whereas PADRAW
// leads to the flow before it.
TEST(ModelPorts, PseudoStreamsLeadToWhatTheyShow) {
    BuiltTower t(withPseudoStreams(), ByStages);
    const std::pair<std::string, std::string> shown[] = {
        {"L6", "TR_6_L"},         {"V7", "TR_7_V"},         {"SL2", "STRIP_TR_2_L"}, {"SFEED", "STRIP_FEED_1"},
        {"SVAP", "STRIP_VDRW_1"}, {"SRET", "STRIP_LR_OUT"}, {"PADRAW", "LPADR_4_3"}, {"PARET", "LPAOUT_4_3"}};
    for (const auto& [stream, base] : shown) {
        ASSERT_EQ(t.firstOn(stream), base + "_MOLES");
        EXPECT_EQ(t.name(t.port(stream).second), base + "_PC465");
    }
}

TEST(ModelPorts, AllOfAPhaseCannotBeShownAndTheEngineerIsTold) {
    // Stage and phase of a stripper's stream with the message expected for them. The last entry
    // has no stage and must give the same message as a given stage.
    const struct {
        Int phase, stage, message;
    } ofStripper[] = {
        {Phase::TotalLiquid, 2, 4}, {Phase::TotalVapour, 2, 5}, {Phase::TotalVapour, missingInt(), 5}};
    for (const auto& [phase, stage, message] : ofStripper) {
        // The tower is not a BuiltTower, because the words have to be changed before the first
        // build.
        ModelledTower t(withPseudoStreams());
        t.tower.ints(PseudoPhase)[t.tower.outlet("L6")] = Phase::TotalLiquid;
        t.tower.ints(PseudoPhase)[t.tower.outlet("V7")] = Phase::TotalVapour;
        t.tower.ints(StripperStreamPhase)[1] = phase;
        t.tower.ints(StripperStreamStage)[1] = stage;
        // The build must succeed: a pseudo-stream that cannot be shown costs a message, not the
        // model.
        ASSERT_TRUE(t.host.configure() && t.host.build());
        // Messages 2 and 3 come from L6 and V7, and the third from the stripper's stream.
        // Comparing vectors also checks their order and that there are no others.
        EXPECT_EQ(messageNumbers("EQXBLD1"), (std::vector<Int>{2, 3, message}));
    }
}

}  // namespace
}  // namespace tower::test
