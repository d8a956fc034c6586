// The names that the host gets for results, and whether the model has variables of these names.
#include <gtest/gtest.h>

#include <set>
#include <sstream>
#include <string>

#include "block/words/efficiencies.h"
#include "host/engine/model_names.h"
#include "host/pool.h"
#include "tests/eo/towers.h"

namespace tower::test {
namespace {

using namespace devhost;
using T = TowerInput;

// Asks the library for the name of the model variable behind a host reference, and checks it in
// two ways. The first test builds the equation model and looks up each name among its variables,
// which catches names that differ from the model's own. The second compares names, signs and
// utility marks with a written list, including references that must get no name. Both go through
// nameOf, which turns a readable reference into the packed words of the library's interface.
struct Named {
    std::string name;
    Real sign = 1;
    Int ofUtility = 0;
};

/// `reference` holds the two keywords and the ids, with blanks between them.
Named nameOf(Tower& tower, Int form, const std::string& reference, std::string blockId = "TOWER") {
    static const Library library;
    std::istringstream words(reference);
    // Five words of twelve letters each: form, variable and three ids. Longer keywords appear cut
    // to twelve letters in the tests, such as "STR-HYDRAULI".
    std::array<Int, 3> packedWords[5];
    for (auto& word : packedWords) {
        // Declared inside the loop, so that a reference with fewer than five words leaves the
        // remaining ones blank.
        std::string text;
        words >> text;
        word = packed<3>(text);
    }
    auto& [resultForm, variable, id1, id2, id3] = packedWords;
    // The fill of question marks keeps a call that writes nothing from looking like an empty name.
    Named named{std::string(65, '?')};
    Int unused = 0;
    // The lengths of the two texts follow at the end of the arguments, since the texts are passed
    // as bare pointers.
    library.TOWR_TOWERMOD_SETEON(&form, &tower.call.block, resultForm.data(), variable.data(), &unused, id1.data(),
                                 id2.data(), id3.data(), &unused, &unused, named.name.data(), blockId.data(),
                                 &named.sign, &unused, &named.ofUtility, named.name.size(), blockId.size());
    named.name = usedText(named.name);
    return named;
}

/// A tower with two strippers, so that the strippers' tables have a stride.
T wellEquipped() {
    T t = steamColumn();
    t.furnace = {.type = Furnace::OwnStage, .overflash = {.mole = 0.2}, .pressure = 2.3e5};
    t.pressures = {{1, 2e5}, {2, 2.1e5}, {8, 2.2e5}};
    t.products.push_back({.id = "GAS", .stage = 4, .phase = StreamPhase::Vapour, .flow = {.mole = 0.01}});
    t.products.push_back(
        {.id = "OIL", .stage = 2, .phase = StreamPhase::HydrocarbonLiquid, .flow = {.mole = 0.01}});
    // Stage 7 is the one that the HEATERS, RUNBACK and PROFILE references ask for, so they must
    // change together with it.
    t.heaters = {{7, 1e5}};
    addPumparound(t);
    addStripper(t).furtherFeeds = {{4, {.mole = 0.01}}};
    t.strippers.push_back({.id = "LOW",
                           .product = "HEAVY",
                           .stages = 2,
                           .drawStage = 5,
                           .returnStage = 4,
                           .bottoms = {.mole = 0.02},
                           .reboilerDuty = 1e5,
                           .bottomsReturn = {{.stage = 7, .flow = {.mole = 0.01}, .duty = -1e4}}});
    // Reached by index, because adding the second stripper may have moved the first one in memory.
    // The stripper now has two further feeds, from stages 4 and 5, which tests that the stage
    // selects between them.
    t.strippers[0].furtherFeeds.push_back({5, {.mole = 0.005}});
    // The sections of the two strippers are listed in the reverse order of the strippers, so a
    // section's position in this list can't be taken for its stripper's number.
    t.trays = {{.from = 2, .to = 4, .diameter = 5, .spacing = 0.6, .updatesPressure = true},
               {.stripper = 2, .from = 1, .to = 1, .diameter = 1, .spacing = 0.6, .updatesPressure = true},
               {.stripper = 1, .from = 1, .to = 2, .diameter = 1.5, .spacing = 0.6, .updatesPressure = true}};
    return t;
}

/// References to one object: keywords that share a form and ids.
struct References {
    std::string form, keywords, ids = {};
};

/// Returns the references that get no name, or a name that isn't in the model.
std::set<std::string> unknownToModel(const T& input, Int form, const std::vector<References>& all) {
    // The tower must be run before the model is configured and built, and the names are asked for
    // after that. An empty result means success. Otherwise each entry tells the reference and, if
    // there was one, the unknown name, so that a failed comparison prints the culprits.
    Tower tower(input);
    const Library library;
    // The model's names must follow the same style as the requested form: form 1 puts "BLK" after
    // the block's id, as in "TOWER.BLK.TR_5_V_TEMP", and forms 2 and 3 don't. The choice must be
    // made before the run.
    answers().namesAfterStreams = answers().blockInNames = form == 1;
    tower.run(library);
    EquationRun model(tower, library);
    // An EXPECT, because gtest's ASSERT macros can't be used in a function that returns a value.
    EXPECT_TRUE(model.configure() && model.build());
    std::set<std::string> variables, unknown;
    for (Int j = 1; j <= model.variables(); ++j) variables.insert(model.variableName(j));
    for (const References& references : all) {
        std::istringstream keywords(references.keywords);
        for (std::string keyword; keywords >> keyword;) {
            const std::string reference = references.form + " " + keyword;
            const std::string name = nameOf(tower, form, reference + " " + references.ids).name;
            // Only the first 40 characters of a variable's name are certain to be stored.
            if (!variables.contains(name.substr(0, 40)))
                unknown.insert(reference + (name.empty() ? "" : " " + name));
        }
    }
    return unknown;
}

TEST(ResultNames, AreThoseOfTheModelsVariables) {
    using Set = std::set<std::string>;
    // The blank at the start lets the flows be appended to other keywords. Where they stand alone,
    // reading word by word skips it.
    const std::string flows = " MASS-FLOW MOLE-FLOW STDVOL-FLOW", drops = "DP DPDRY LIQ-HEAD",
                      hydraulics = "L-MASSFLOW V-MASSFLOW RHOL RHOV MUL SIGMA";
    const std::vector<References> inEveryForm = {
        {"RESULTS", "COND-DUTY REFLUX-RATIO"},
        {"PROFILE", "TEMP PRES LRATE VRATE DUTY", "7"},
        {"COMPS", "X X1 Y", "1 H2O"},
        {"FURNACE-RES", "DUTY TEMP PRES LRATE VRATE"},
        {"FURNACE-COMP", "X Y", "NC5"},
        {"PA-RESULTS", "TEMP PRES DUTY" + flows, "PA"},
        {"STR-PROFILE", "TEMP PRES LRATE VRATE", "LOW 2"},
        {"PRODUCTS", flows, "TOP"},
        {"PRODUCTS", flows, "GAS"},
        {"PRODUCTS", flows, "OIL"},
        {"PRODUCTS", flows, "WATER"},
        {"COL-SPECS",
         "T1 MASS-DV:D MOLE-DV:D STDVOL-DV:D MASS-D MOLE-D STDVOL-D MASS-L1 MOLE-L1 STDVOL-L1 MASS-RR MOLE-RR "
         "STDVOL-RR Q-COND DP-STAGE MASS-B MOLE-B STDVOL-B"},
        {"FURNACE", "DUTY TEMP PRES MASS-OVFL MOLE-OVFL STDVOL-OVFL"},
        {"RUNBACK", "Q-STAGE" + flows, "7"},
        {"HEATERS", "DUTY", "7"},
        {"PUMPAROUND", "TEMP DELT DUTY" + flows, "PA"},
        {"STRIP", "MASS-DRAW MOLE-DRAW STDVOL-DRAW Q-REB MOLE-LFLOW LR-TEMP LR-DELT LR-DUTY DP-STAGE" + flows,
         "LOW"},
        {"STR-FEEDS", flows, "STRIP 4"},
        {"STR-FEEDS", flows, "STRIP 5"},
    };
    for (const Int form : {1, 2, 3}) EXPECT_EQ(unknownToModel(wellEquipped(), form, inEveryForm), Set{}) << form;
    // These two keywords are kept apart from the common list because form 1 has no name for them;
    // the next test expects an empty name for MASS-LFLOW there.
    EXPECT_EQ(unknownToModel(wellEquipped(), 2, {{"STRIP", "MASS-LFLOW STDVOL-LFLOW", "LOW"}}), Set{});
    // Tray hydraulics are asked for in form 1 alone, as form 2 gives "HYDRAULIC RHOL" no name.
    EXPECT_EQ(unknownToModel(wellEquipped(), 1,
                             {{"HYDRAULIC", hydraulics, "3"},
                              {"STR-HYDRAULI", hydraulics, "STRIP 2"},
                              {"TRATE-PROF", drops, "3"},
                              {"STR-TR-DP", drops, "STRIP 2 1"},
                              {"TRAY-RATE1", "AER-PARAM-M", "1"},
                              {"STR-TRAY-RA1", "AER-PARAM-M", "LOW 1"},
                              {"STR-TRAY-RA1", "AER-PARAM-M", "STRIP 2"}}),
              Set{});
    // Strippers without ids are referred to by number: "1 2" is stage 2 of stripper 1, and "1 2 1"
    // has one more number after the stage.
    T withoutIds = wellEquipped();
    for (Stripper& stripper : withoutIds.strippers) stripper.id = "";
    EXPECT_EQ(unknownToModel(withoutIds, 1,
                             {{"STR-HYDRAULI", hydraulics, "1 2"},
                              {"STR-TR-DP", drops, "1 2 1"},
                              {"STR-TRAY-RA1", "AER-PARAM-M", "2 1"}}),
              Set{});

    // Runs through both kinds of efficiency. The references by number use form 1 with Murphree
    // efficiencies and form 2 without them.
    for (const bool murphree : {false, true}) {
        T t = plainColumn();
        addStripper(t).id = addPumparound(t).id = "";
        t.murphree = murphree;
        const std::vector<References> byNumbers = {{"RESULTS", "REB-DUTY"},
                                                   {"COL-SPECS", "Q-REB"},
                                                   {"PUMPAROUND", "TEMP DUTY MOLE-FLOW", "1"},
                                                   {"STRIP", "MOLE-DRAW MOLE-FLOW Q-REB", "1"},
                                                   {"STAGE-EFF", "EFF", "3"},
                                                   {"STR-STAGE-EF", "EFF", "1 2"}};
        // Each entry gives the first stage, the last stage, the value and the stripper, with 0 as
        // the last stage for a single one. So these are stage 3 of the column and stage 2 of
        // stripper 1, which match the references "3" and "1 2".
        t.efficiencies = {{3, 0, 0.9}, {2, 0, 0.9, 1}};
        EXPECT_EQ(unknownToModel(t, murphree ? 1 : 2, byNumbers), Set{});
        t.efficiencies = {{3, 0, 0.9, 0, "NC5"}, {2, 0, 0.9, 1, "NC5"}};
        EXPECT_EQ(unknownToModel(t, 2, {{"COMP-EFF", "EFF", "3 NC5"}, {"STR-COMP-EFF", "EFF", "1 2 NC5"}}), Set{});

        // Another stripper has efficiencies for ranges of stages.
        addStripper(t).id = "";
        // Both strippers come from the same helper, so the second one gets a product name of its
        // own.
        t.strippers[1].product = "SECOND";
        // Stages 1 to 2 of stripper 2 also include a stage 2. The reference "1 2" must still lead
        // to stripper 1.
        t.efficiencies = {{2, 0, 0.9, 1}, {1, 2, 0.9, 2}};
        EXPECT_EQ(unknownToModel(t, 2, {{"STR-STAGE-EF", "EFF", "1 2"}}), Set{});
        t.efficiencies = {{2, 0, 0.9, 1, "NC5"}, {1, 2, 0.9, 2, "NC5"}};
        EXPECT_EQ(unknownToModel(t, 2, {{"STR-COMP-EFF", "EFF", "1 2 NC5"}}), Set{});
    }
}

TEST(ResultNames, AreSpeltAsTheHostExpects) {
    T input = wellEquipped();
    std::swap(input.feeds[0], input.feeds[1]);  // the furnace's feed isn't the first
    // Eight letters fill both words of an id, so nothing may be cut from it or blanks left in the
    // name.
    input.strippers[0].id = "KEROSTRP";
    // The ranges cover stages 3 to 4 of the column, stage 1 of the first stripper and stage 2 of
    // LOW. A stage with the type Vapour has its temperature named after the liquid, others after
    // the vapour: hence LOW_TR_1_V_TEMP but LOW_TR_2_L_TEMP.
    input.thermalEfficiencies = {{3, 4, 0.7}, {1, 1, 0.7, 1}, {2, 2, 0.7, 2}};
    // The tower isn't run here. The names are worked out from the block's data alone.
    Tower tower(input);
    tower.integer(ThermalEfficiencyType) = 0;  // now only the ranges have the type Vapour
    // The sign is -1 for the coolers of the condenser and the pumparound, but stays 1 for
    // LOW_LR_COOLER. A reference that lacks a stage may still get a name: "PROFILE LRATE" leaves a
    // gap between two underscores, and "STR-FEEDS" without a stage takes the feed from stage 4,
    // the first in the list.
    const struct {
        Int form;
        const char *reference, *name;
        Real sign = 1;
    } cases[] = {
        {1, "PROFILE TEMP 5", "TOWER.BLK.TR_5_V_TEMP"},
        {2, "PROFILE PRES 4", "TOWER.TR_4_L_PRES"},
        {2, "PROFILE LRATE", "TOWER.TR__L_MOLES"},
        {2, "STR-PROFILE TEMP LOW 1", "TOWER.LOW_TR_1_V_TEMP"},
        {2, "STR-PROFILE TEMP LOW 2", "TOWER.LOW_TR_2_L_TEMP"},
        {1, "STR-PROFILE L1RATE LOW 2", "TOWER.BLK.LOW_TR_2_W_MOLES"},
        {3, "STR-PROFILE L1RATE LOW 2", "TOWER.LOW_TR_2_L_MOLES"},
        {2, "RESULTS COND-DUTY", "TOWER.TR_1_COOLER", -1},
        {2, "COL-SPECS Q-COND", "TOWER.TR_1_COOLER", -1},
        {1, "PA-RESULTS DUTY PA", "TOWER.BLK.PA_COOLER", -1},
        {2, "PUMPAROUND DUTY PA", "TOWER.PA_4_3_COOLER", -1},
        {2, "STRIPPER LR-DUTY LOW", "TOWER.LOW_LR_COOLER"},
        {2, "STR-FEEDS MOLE-FLOW KEROSTRP 5", "TOWER.SSDRW_5_2_MOLES"},
        {2, "STR-FEEDS MOLE-FLOW KEROSTRP", "TOWER.SSDRW_4_2_MOLES"},
        {2, "FURNACE-RES PRES", "TOWER.FURNACE_6_PRES"},
        {3, "FURNACE-RES PRES", "TOWER.FURNACE_6_V_PRES"},
        {3, "FURNACE PRES", "TOWER.FURNACE_6_PRES"},
        {1, "HYDRAULIC MUV 3", "TOWER.BLK.SZRAT_TR_3_MUV"},
        {2, "STR-COMP-EFF EFF KEROSTRP 3 LONGNAME", "TOWER.KEROSTRP_TR_3_LONGNAME_VAPOR_E"},
        // References without a name.
        {0, "PROFILE TEMP 5", ""},
        {1, "PROFILES TEMP 5", ""},
        {1, "PROFILE DELT 5", ""},
        {1, "RESULTS BOILUP-RATIO", ""},
        {1, "STRIP MASS-LFLOW LOW", ""},
        {2, "HYDRAULIC RHOL 3", ""},
        {1, "PUMPAROUND DUTY NONE", ""},
        {2, "STRIP Q-REB NONE", ""},
        {2, "PRODUCTS MASS-FLOW NONE", ""},
        {1, "TRAY-RATE1 AER-PARAM-M 9", ""},
        {1, "STR-TRAY-RA1 AER-PARAM-M LOW 2", ""},
    };
    for (const auto& c : cases) {
        const Named named = nameOf(tower, c.form, c.reference);
        EXPECT_EQ(named.name, c.name) << c.reference;
        EXPECT_EQ(named.sign, c.sign) << c.reference;
        EXPECT_EQ(named.ofUtility, 0) << c.reference;
    }
    // Stage 5 lies outside the ranges and follows the block's general type, so the same reference
    // changes from V to L.
    tower.integer(ThermalEfficiencyType) = ThermalCode::Vapour;
    EXPECT_EQ(nameOf(tower, 2, "PROFILE TEMP 5").name, "TOWER.TR_5_L_TEMP");
    // A block id is cut to eight letters, and it also ends at the first blank, as the next case
    // shows.
    EXPECT_EQ(nameOf(tower, 2, "HEATERS DUTY 7", "ATMOSPHERE").name, "ATMOSPHE.TR_7_HEATER");
    EXPECT_EQ(nameOf(tower, 2, "HEATERS DUTY 7", "B1 OLD").name, "B1.TR_7_HEATER");

    // A utility's usage is a variable outside the tower's own equations, marked by -1 where the
    // references above give 0.
    const Named utility = nameOf(tower, 1, "PA-UTL PA-EL-USAGE PA");
    EXPECT_EQ(utility.name, "TOWER.UTILITY_5_PA");
    EXPECT_EQ(utility.ofUtility, -1);
}

}  // namespace
}  // namespace tower::test
