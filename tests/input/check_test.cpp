// The input check of the crude tower. A valid tower gets no message, each mistake gets the correct one, and input
// with a fault that bypasses the block isn't completed.
#include "block/products.h"
#include "block/words/model.h"
#include "block/words/report.h"
#include "block/words/strippers.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/text.h"
#include "host/pool.h"
#include "host/streams/xst.h"
#include "tests/input/verdicts.h"
#include "tests/towers.h"

namespace {

using namespace tower;
using namespace verdicts;
using devhost::StreamPhase;

TEST(InputCheck, LeavesGoodTowersAlone) {
    for (const devhost::TowerVariant& variant : devhost::crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        EXPECT_EQ(check(variant.change).size(), 0u);
    }
}

// In the crude tower the first inlet is the crude, the first stripper gives kerosene, the second diesel.
const std::vector<Verdict> verdictsOfTheCheck = {
    // feeds
    {"feed without a stage", [](TowerInput& t) { t.feeds[1].stage = 0; }, {{"ZUDL14", 2}}},
    {"steam that no stripper takes",
     [](TowerInput& t) { t.strippers[0].steam.clear(); },
     {{"ZUDL14", 2}, {"ZUDL14", 35}}},
    {"heat for a stripper needs no stage",
     [](TowerInput& t) {
         t.heatFeeds = {{.id = "QHOT", .duty = megawatt}};
         t.strippers[0].heatFeed = "QHOT";
     },
     {}},
    {"heat that nothing takes",
     [](TowerInput& t) { t.heatFeeds = {{.id = "QHOT", .duty = megawatt}}; },
     {{"ZUDL14", 2}}},

    // products
    {"vapour from a total condenser",
     [](TowerInput& t) { t.products[0].phase = StreamPhase::Vapour; },
     {{"ZUDL14", 7}, {"ZUDL14", 15}}},
    {"water without the free-water option", [](TowerInput& t) { t.freeWater = false; }, {{"ZUDL14", 8}}},
    {"nothing but liquid from a condenser that gives both",
     [](TowerInput& t) { t.condenser = Condenser::PartialBoth; },
     {{"ZUDL14", 17}}},
    {"flow of the residue", [](TowerInput& t) { t.products[2].flow.mole = 0.1; }, {{"ZUDL14", 13}}},
    {"flow of the decanted water on a side stage",
     [](TowerInput& t) {
         t.products[1].stage = 5;
         t.products[1].flow.mole = 0.01;
     },
     {{"ZUDL14", 12}}},
    {"side product without a flow",
     [](TowerInput& t) { t.products.push_back({.id = "GASOIL", .stage = 20}); },
     {{"ZUDL14", 14}}},
    {"product that leaves nowhere",
     [](TowerInput& t) { t.products.push_back({.id = "GASOIL"}); },
     {{"ZUDL14", 95}}},
    {"heat that leaves nowhere", [](TowerInput& t) { t.heatProducts = {{"QLOST"}}; }, {{"ZUDL14", 6}}},
    {"water from a side stage without the free-water option",
     [](TowerInput& t) {
         t.freeWater = false;
         t.products[1].stage = 5;
     },
     {{"ZUDL14", 90}}},
    {"shown stage below the column",
     [](Tower& t) {
         t.ints(ProductStage)[2] = missingInt();
         t.ints(PseudoStage)[2] = 29;
     },
     {{"ZUDL14", 5}}},

    // column specifications
    {"one specification", [](TowerInput& t) { t.distillate = {}; }, {{"ZUDL14", 18}}},
    {"three specifications", [](TowerInput& t) { t.refluxRatio.mole = 2; }, {{"ZUDL14", 19}}},
    {"heat at the top stands in for the condenser's duty",
     [](TowerInput& t) {
         t.distillate = {};
         t.heatFeeds = {{.id = "QTOP", .duty = -megawatt, .stage = 1}};
     },
     {}},
    {"heat at the bottom stands in for the reboiler's duty",
     [](TowerInput& t) {
         t.reboiler = true;
         t.heatFeeds = {{.id = "QBOTTOM", .duty = megawatt, .stage = 28}};
     },
     {}},
    {"reflux without a reboiler",
     [](TowerInput& t) {
         t.distillate = {};
         t.reflux.mole = 1;
     },
     {{"ZUDL14", 21}}},
    {"both products",
     [](TowerInput& t) {
         t.reboiler = true;
         t.bottoms.mole = 0.1;
     },
     {{"ZUDL14", 25}}},
    {"temperature of a total condenser",
     [](TowerInput& t) { t.condenserTemperature = 310; },
     {{"ZUDL14", 1}, {"ZUDL14", 26}}},
    {"duty of a condenser that isn't there",
     [](TowerInput& t) {
         t.condenser = Condenser::None;
         t.condenserDuty = -megawatt;
         t.distillate = {};
         t.products[0].phase = StreamPhase::Vapour;
     },
     {{"ZUDL14", 88}}},
    {"subcooling beside a decant",
     [](TowerInput& t) {
         t.condenser = Condenser::Subcooled;
         t.degreesSubcooled = 10;
     },
     {{"ZUDL14", 30}}},

    // strippers
    {"stripper without a flow", [](TowerInput& t) { t.strippers[1].bottoms = {}; }, {{"ZUDL14", 83}}},
    {"stripper's draw and product", [](TowerInput& t) { t.strippers[1].draw.mole = 0.2; }, {{"ZUDL14", 84}}},
    {"steam and a reboiler", [](TowerInput& t) { t.strippers[1].reboilerDuty = megawatt; }, {{"ZUDL14", 36}}},
    {"a reboiler's duty and a heat stream",
     [](TowerInput& t) {
         t.feeds.pop_back();
         t.strippers[1].steam.clear();
         t.heatFeeds = {{.id = "QHOT", .duty = megawatt}};
         t.strippers[1].heatFeed = "QHOT";
         t.strippers[1].reboilerDuty = megawatt;
     },
     {{"ZUDL14", 38}}},
    {"a stripper that nothing describes", [](Tower& t) { t.integer(StripperEntries) = 1; }, {{"ZUDL14", 85}}},
    {"bottoms return that says nothing more",
     [](TowerInput& t) { t.strippers[1].bottomsReturn = {.stage = 20}; },
     {{"ZUDL14", 33}, {"ZUDL14", 34}}},
    {"stripper stages that don't add up", [](Tower& t) { t.integer(StripperStageTotal) = 9; }, {{"ZUDL14", 39}}},
    {"total that leaves out a stripper without stages",
     [](Tower& t) {
         t.integer(StripperStageTotal) = t.ints(StripperStages)[1];
         t.ints(StripperStages)[2] = missingInt();
     },
     {{"ZUDL14", 2}, {"ZUDL14", 95}, {"ZUDL14", 39}}},

    // furnace
    {"furnace that nothing enters",
     [](TowerInput& t) { t.feeds[0].place = devhost::FeedPlace::OnStage; },
     {{"ZUDL14", 40}}},
    {"furnace by temperature and duty", [](TowerInput& t) { t.furnace.duty = megawatt; }, {{"ZUDL14", 42}}},
    {"furnace stage without a pressure",
     [](TowerInput& t) { t.furnace.type = Furnace::OwnStage; },
     {{"ZUDL14", 43}}},
    {"furnace stage that nothing describes",
     [](TowerInput& t) { t.furnace = {.type = Furnace::OwnStage}; },
     {{"ZUDL14", 52}, {"ZUDL14", 53}}},
    {"the same beside a column without strippers",
     [](TowerInput& t) {
         t.furnace = {.type = Furnace::OwnStage};
         t.strippers.clear();
         t.feeds.resize(2);
     },
     {{"ZUDL14", 52}, {"ZUDL14", 52}, {"ZUDL14", 53}}},

    // pumparounds and runbacks
    {"pumparound from the top stage", [](TowerInput& t) { t.pumparounds[0].drawStage = 1; }, {{"ZUDL14", 46}}},
    {"pumparound from the bottom with three specifications",
     [](TowerInput& t) {
         t.pumparounds[0].drawStage = 28;
         t.pumparounds[0].temperature = 400;
     },
     {{"ZUDL14", 51}}},
    {"pumparound from the bottom with two temperatures",
     [](TowerInput& t) {
         t.pumparounds[0].drawStage = 28;
         t.pumparounds[0].temperature = 400;
         t.pumparounds[0].temperatureChange = -50;
     },
     {{"ZUDL14", 50}}},
    {"a pumparound that nothing describes", [](Tower& t) { t.integer(PumparoundEntries) = 1; }, {{"ZUDL14", 86}}},
    {"pumparound with three specifications",
     [](TowerInput& t) { t.pumparounds[0].temperature = 400; },
     {{"ZUDL14", 49}}},
    {"pumparound of all liquid with a return temperature",
     [](TowerInput& t) {
         t.pumparounds[0] = {.id = "TOPPA", .drawStage = 10, .returnStage = 11, .wholeLiquid = true};
         t.pumparounds[0].temperature = 400;
     },
     {}},
    {"pumparound of all liquid with a duty and a return temperature",
     [](TowerInput& t) {
         t.pumparounds[0] = {.id = "TOPPA", .drawStage = 10, .returnStage = 11, .wholeLiquid = true};
         t.pumparounds[0].duty = -1e6;
         t.pumparounds[0].temperature = 400;
     },
     {{"ZUDL14", 49}}},
    {"pumparound with two temperatures",
     [](TowerInput& t) {
         t.pumparounds[0].temperature = 400;
         t.pumparounds[0].temperatureChange = -50;
     },
     {{"ZUDL14", 48}}},
    {"pumparound that says nothing",
     [](TowerInput& t) { t.pumparounds[0] = {.id = "TOPPA", .drawStage = 10, .returnStage = 8}; },
     {{"ZUDL14", 59}}},
    {"runback without a flow",
     [](TowerInput& t) { t.runbacks = {{.stage = 17, .pumparound = 2}}; },
     {{"ZUDL14", 58}}},
    {"runback for a pumparound with a flow of its own",
     [](TowerInput& t) { t.runbacks = {{.stage = 17, .flow = {.mole = 0.4}, .pumparound = 2}}; },
     {{"ZUDL14", 56}}},
    {"runback that frees nothing",
     [](TowerInput& t) { t.runbacks = {{.stage = 17, .flow = {.mole = 0.4}}}; },
     {{"ZUDL14", 57}}},
    {"two runbacks for one pumparound",
     [](TowerInput& t) {
         t.pumparounds[1].flow = {};
         t.runbacks = {{.stage = 17, .flow = {.mole = 0.4}, .pumparound = 2},
                       {.stage = 18, .flow = {.mole = 0.4}, .pumparound = 2}};
     },
     {{"ZUDL14", 60}}},

    // pressures, manipulated variables, options
    {"no pressure", [](TowerInput& t) { t.pressures.clear(); }, {{"ZUDL14", 62}}},
    {"pressure below the stripper",
     [](Tower& t) {
         t.integer(StripperPressureEntries) = 1;
         t.ints(StripperPressureStage)[1] = 5;
         t.reals(StripperGivenPressure)[2] = 2e5;
     },
     {{"ZUDL14", 65}}},
    {"pressure of the stripper's last stage",
     [](Tower& t) {
         t.integer(StripperPressureEntries) = 1;
         t.ints(StripperPressureStage)[1] = 4;
         t.reals(StripperGivenPressure)[2] = 2e5;
     },
     {}},
    {"vary of a reflux ratio that is not given",
     [](TowerInput& t) {
         t.specifications = {{.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "MOLE-RR"}}};
     },
     {{"ZUDL14", 79}}},
    {"vary of a pumparound that the tower doesn't have",
     [](TowerInput& t) {
         t.specifications = {
             {.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "PA-DUTY", .pumparound = 3}}};
     },
     {{"ZUDL14", 81}}},
    {"vary of a pumparound without its number",
     [](TowerInput& t) {
         t.specifications = {{.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "PA-DUTY"}}};
     },
     {{"ZUDL14", 80}}},
    {"vary of a heater that isn't there",
     [](TowerInput& t) {
         t.specifications = {{.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "DUTY", .stage = 20}}};
     },
     {{"ZUDL14", 81}}},
    {"vary of a feed without its name",
     [](TowerInput& t) {
         t.specifications = {{.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "MOLE-FEED"}}};
     },
     {{"ZUDL14", 84}}},
    {"vary of the flow of a heat stream",
     [](TowerInput& t) {
         t.specifications = {
             {.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "MOLE-FEED", .feed = "QHOT"}}};
         t.heatFeeds = {{.id = "QHOT", .duty = megawatt, .stage = 20}};
     },
     {{"ZUDL14", 85}}},
    {"vary of a reboiler that isn't there",
     [](TowerInput& t) {
         t.specifications = {{.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "Q-REB"}}};
     },
     {{"ZUDL14", 81}}},
    {"vary of a side product without its stage",
     [](TowerInput& t) {
         t.specifications = {{.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "MOLE-LPROD"}}};
     },
     {{"ZUDL14", 77}, {"ZUDL14", 81}}},
    {"vary of a liquid product where only vapour is drawn",
     [](TowerInput& t) {
         t.products.push_back(
             {.id = "GAS", .stage = 10, .phase = devhost::StreamPhase::Vapour, .flow = {.mole = 0.01}});
         t.specifications = {
             {.type = "TEMP", .value = 400, .stage = 5, .vary = {.type = "MOLE-LPROD", .stage = 10}}};
     },
     {{"ZUDL14", 81}}},
    {"vary of a stripper's product",
     [](TowerInput& t) {
         t.specifications = {
             {.type = "TEMP", .value = 500, .stage = 17, .vary = {.type = "MOLE-B", .stripper = 2}}};
     },
     {}},
    {"profile of listed stages without a list",
     [](Tower& t) {
         t.integer(ProfileEntries) = 1;
         t.ints(ProfileStages)[1] = 1;
     },
     {{"ZUDL14", 82}}},
};

TEST(InputCheck, TellsWhatIsWrong) {
    expect(verdictsOfTheCheck);
}

Int labelled(std::string_view text) {
    constexpr Int words = 3;
    const devhost::pool::Block block = devhost::pool::allocate(words);
    devhost::packText(text, HDB_PLEX + block.location - 1, words);
    return block.handle;
}

// A stripper is named by its label or, without a label, by its number. Asterisks replace a number that is too
// wide.
TEST(InputCheck, NamesWhatItSpeaksOf) {
    EXPECT_EQ(text([](TowerInput& t) { t.strippers[1].draw.mole = 0.2; }),
              "BASIS-FLOW AND BASIS-DRAW MAY NOT BE SPECIFIED TOGETHER IN STRIPPER- 2");
    EXPECT_EQ(text([](Tower& t) {
                  t.reals(StripperDrawMoleFlow)[2] = 0.2;
                  t.ints(StripperLabel)[2] = labelled("DIESEL-STRIP");
              }),
              "BASIS-FLOW AND BASIS-DRAW MAY NOT BE SPECIFIED TOGETHER IN DIESEL-STRIP");
    EXPECT_EQ(text([](TowerInput& t) { t.runbacks = {{.stage = 12345, .pumparound = 2}}; }),
              "FLOW RATE IS NOT SPECIFIED IN RUNBACK FOR STAGE=\"****\".");
    EXPECT_EQ(text([](TowerInput& t) { t.feeds[1].stage = 0; }),
              "\"STAGE\" FOR STREAM \"MAINSTM \" IS NOT\nSPECIFIED IN THE \"FEEDS\" SENTENCE .");
}

TEST(InputCheck, FindsNothingLeftToComplete) {
    for (const devhost::TowerVariant& variant : devhost::crudeTowerVariants()) {
        SCOPED_TRACE(variant.name);
        Tower tower(devhost::crudeTower(variant.name));
        tower.check(library());
        const std::vector<Int> first = tower.words();
        tower.check(library());
        EXPECT_TRUE(tower.words() == first);
    }
}

TEST(InputCheck, AsksTheHostOnlyWhenItsPairOfWordsHasChanged) {
    Tower tower(devhost::defaultCrudeTower());
    tower.check(library());
    EXPECT_EQ(devhost::calls::count("VCK_CHKNZC"), 0);
    ++HDB_GLOBAL[Global::PairWord2];
    tower.check(library());
    EXPECT_EQ(devhost::calls::count("VCK_CHKNZC"), 1);
}

TEST(InputCheck, CompletesOnlyWhatIsRight) {
    Tower tower(devhost::defaultCrudeTower());
    tower.check(library(), false);
    tower.integer(InputChanged) = 0;
    tower.integer(MaxOutsideLoops) = missingInt();
    tower.ints(SectionStages)[1] = 27;
    const Real distillate = std::exchange(tower.real(DistillateMoleFlow), missingReal());
    tower.check(library(), true);
    EXPECT_EQ(tower.integer(InputChanged), 0);
    EXPECT_FALSE(given(tower.integer(MaxOutsideLoops)));
    EXPECT_EQ(tower.ints(SectionStages)[1], 27);

    tower.real(DistillateMoleFlow) = distillate;
    tower.check(library(), true);
    EXPECT_EQ(tower.integer(InputChanged), 1);
    EXPECT_EQ(tower.integer(MaxOutsideLoops), 25);
    EXPECT_EQ(tower.ints(SectionStages)[1], 28);
}

TEST(InputCheck, SuitsTheSolversOptionsToDampingAndSecondLiquid) {
    const struct {
        Int damping, secondLiquid;
        std::vector<Real> dampingDefaults;
        std::vector<Int> loops;
    } rows[] = {{0, 0, {0, 0.01}, {25, 200}},
                {2, 1, {0.5, 0.01}, {70, 500}},
                {3, 0, {0.5, 1e-4}, {25, 200}},
                {5, 0, {missingReal(), missingReal()}, {25, 200}}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.damping);
        Tower t(devhost::defaultCrudeTower());
        t.integer(DampingOption) = row.damping;
        t.integer(StripperSecondLiquidRanges) = row.secondLiquid;
        t.check(library());
        EXPECT_EQ((std::vector{t.real(DampingFactor), t.real(DampingTolerance)}), row.dampingDefaults);
        EXPECT_EQ((std::vector{t.integer(MaxOutsideLoops), t.integer(MaxInsideLoops)}), row.loops);
    }
}

// The runback fixes the liquid of its stage, so the pumparound's flow must be free.
TEST(InputCheck, FreesThePumparoundBehindARunback) {
    devhost::TowerInput input = devhost::defaultCrudeTower();
    input.runbacks = {{.stage = 17, .flow = {.mole = 0.4}, .pumparound = 2},
                      {.stage = 18, .flow = {.mole = 0.4}, .pumparound = 7}};
    Tower tower(input);
    tower.check(library());
    EXPECT_TRUE(given(tower.reals(PumparoundMoleFlow)[1]));
    EXPECT_FALSE(given(tower.reals(PumparoundMoleFlow)[2]));
}

// The equation-oriented run reads its options from a record that belongs to the block, wherever they were entered.
TEST(InputCheck, KeepsOldOptionsForTheEquationOrientedRun) {
    Tower tower(devhost::defaultCrudeTower());
    devhost::answers().equationRun = true;
    tower.ints(FeedConvention)[2] = 5;  // on its stage, as vapour
    tower.integer(ObsoleteOption1) = 5;
    tower.integer(ObsoleteOption2) = 6;
    tower.integer(ObsoleteOption3) = 7;
    tower.integer(ObsoleteThermal2) = 9;
    tower.check(library());
    const Int options = HDB_LOCATI(poolInt(HDB_LOCATI(tower.call.block) + 40));
    EXPECT_EQ(std::vector<Int>(&poolInt(options + 3), &poolInt(options + 9)),
              (std::vector<Int>{7, missingInt(), 6, 5, missingInt(), 9}));
    EXPECT_EQ(tower.ints(FeedPhaseMark)[1], 0);
    EXPECT_EQ(tower.ints(FeedPhaseMark)[2], 1);

    const Int blocks = devhost::pool::heldBlocks();
    tower.integer(ObsoleteOption3) = 8;
    tower.check(library());
    EXPECT_EQ(poolInt(options + 3), 8);
    EXPECT_EQ(devhost::pool::heldBlocks(), blocks);
    EXPECT_EQ(devhost::messages::all().size(), 4u);  // both sentences are reported at each check
}

// The host treats free water differently from other streams. This includes a pseudo stream that shows the free
// water in a stripper.
TEST(InputCheck, TellsTheHostWhichOutletsAreFreeWater) {
    devhost::TowerInput input = devhost::defaultCrudeTower();
    input.products.push_back({.id = "SHOWN"});
    Tower tower(input);
    tower.integer(StripperStreamItems) = 1;
    tower.ints(StripperStreamOutlet)[1] = tower.outlet("SHOWN");
    tower.ints(StripperStreamMode)[1] = StripperStream::BottomLiquid;
    tower.ints(StripperStreamStage)[1] = 4;
    tower.ints(StripperStreamPhase)[1] = Phase::FreeWater;
    tower.check(library());

    std::vector<std::string> water;
    for (const char* id : {"NAPHTHA", "SOURWAT", "RESIDUE", "SHOWN", "KEROSENE", "DIESEL"})
        if (poolInt(StreamPlace(tower.stream(id)).descriptor + 29) == -1) water.push_back(id);
    EXPECT_EQ(water, (std::vector<std::string>{"SOURWAT", "SHOWN"}));
}

/// Returns the groups of outlets that the check passed to the host: a code, then the reference and phase of each
/// stream.
std::vector<std::vector<Real>> groups() {
    std::vector<std::vector<Real>> found;
    for (const auto& call : devhost::calls::all())
        if (call.name == "QSU_PEQST1") found.push_back(call.arguments);
    return found;
}

TEST(InputCheck, GroupsTheTwoDistillatesUnlessOneIsColder) {
    for (const bool subcooled : {false, true}) {
        TowerInput input = towers::depropaniser();
        input.condenser = Condenser::PartialBoth;
        input.products.insert(input.products.begin(), {.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
        if (subcooled) input.degreesSubcooled = 5;
        Tower tower(input);
        tower.check(library(), false);
        std::vector<Real> expected = {7, static_cast<Real>(tower.stream("GAS")), 1};
        if (!subcooled) expected.insert(expected.end(), {static_cast<Real>(tower.stream("PROPANE")), 0});
        EXPECT_EQ(groups().at(0), expected);
    }
}

TEST(InputCheck, GroupsWhatLeavesAStageTogether) {
    devhost::TowerInput input = devhost::defaultCrudeTower();
    input.products.push_back({.id = "OIL", .stage = 20, .flow = {.mole = 0.01}});
    input.products.push_back({.id = "VAPOUR", .stage = 20, .phase = StreamPhase::Vapour, .flow = {.mole = 0.01}});
    input.pseudoStreams = {{.id = "COOLED", .what = devhost::PseudoStream::PumparoundReturn, .pumparound = 1}};
    Tower tower(input);
    tower.check(library(), false);
    const auto reference = [&](const char* id) { return static_cast<Real>(tower.stream(id)); };
    // Water is decanted, so the check passes no group for the liquids of the top stage, NAPHTHA and SOURWAT.
    EXPECT_EQ(groups(), (std::vector<std::vector<Real>>{{7, reference("RESIDUE"), 0},
                                                        {7, reference("OIL"), 0, reference("VAPOUR"), 1},
                                                        {7, reference("KEROSENE"), 0},
                                                        {7, reference("DIESEL"), 0},
                                                        {1, reference("COOLED"), 0}}));
}

}  // namespace
