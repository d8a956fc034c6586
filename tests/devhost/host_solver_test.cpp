// Many kinds of specifications reach the column solver through the library's arrays, and the resulting streams and
// duties close the balances of the whole block.
#include "devhost/column/host_solver.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "block/words/results.h"
#include "block/words/specifications.h"
#include "block/words/strippers.h"
#include "devhost/host/answers.h"
#include "devhost/host/host.h"
#include "devhost/host/streams.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/results.h"
#include "devhost/tower/tower.h"
#include "host/cu.h"
#include "host/ku.h"
#include "tests/common.h"
#include "tests/eo/towers.h"

namespace devhost {
namespace {

using namespace tower;

// The status that the case VaryAtItsBound expects from Tower::status() when the varied quantity
// stops at its limit before the specification is met.
constexpr Int varyAtBound = -8;

double moles(const Tower& tower, const std::string& stream) {
    return streams::read(tower.stream(stream)).total;
}

// One case of the suite below. change edits the default crude tower before a Tower is built from
// it, and granted looks at the solved tower after its status and balances have passed. A case that
// leaves granted out still has to converge and close its balances.
struct Wish {
    const char* name;
    std::function<void(TowerInput&)> change;
    std::function<void(const Tower&)> granted = [](const Tower&) {};
    // Compared with the tower's status by an ASSERT. A case with a value other than 0 therefore
    // expects that outcome, and its balances and granted are still checked.
    Int status = 0;
};

// GoogleTest finds this by argument-dependent lookup when it prints a parameter, so it has to stay
// in the namespace of Wish. Without it a failure would show the bytes of the struct instead of the
// name.
void PrintTo(const Wish& wish, std::ostream* out) {
    *out << wish.name;
}

/// Makes a column with condenser and reboiler only. Its feed is flashed on its stage.
void splitter(TowerInput& t) {
    // The feed's fractions follow this order, so the splitter is dry unless a case gives the first
    // component, water, a fraction.
    t.components = {water(), lightEnd("C3"), lightEnd("IC4"), lightEnd("NC4"), lightEnd("NC5")};
    t.feeds = {{.id = "FEED",
                .total = 0.1,
                .fractions = {0, 0.3, 0.2, 0.3, 0.2},
                .temperature = 330,
                .pressure = 1.7e6,
                .stage = 10}};
    t.products = {{.id = "TOP", .stage = 1}, {.id = "BOTTOM", .stage = 20}};
    t.stages = 20;
    t.pressures = {{1, 1.6e6}, {20, 1.65e6}};
    t.reboiler = true;
    // The cases add their own pair of specifications, such as a reflux ratio and a distillate
    // flow. A distillate flow left over from the crude tower would be one too many.
    t.distillate = {};
    t.furnace = {};
    t.strippers.clear();
    t.pumparounds.clear();
}

// The input passed in is overwritten, so nothing of the default crude tower remains. The condenser
// duty then takes the place of the reflux ratio, which is cleared for that reason.
void subcooledByDuty(TowerInput& t) {
    t = test::plainColumn();
    t.condenser = Condenser::Subcooled;
    t.degreesSubcooled = 10;
    t.refluxRatio = {};
    t.condenserDuty = -25 * megawatt;
}

// Entries that begin with splitter or plainColumn work on a small column. The others change one
// thing in the default crude tower and so rely on its strippers, pumparounds, furnace and feeds.
const Wish wishes[] = {
    {"RefluxRatioAndDistillate",
     [](TowerInput& t) {
         splitter(t);
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.03;
     },
     [](const Tower& t) {
         EXPECT_NEAR(moles(t, "TOP"), 0.03, 1e-9);
         // The liquid of stage 1 includes the distillate: a reflux of 3 * 0.03 = 0.09 and the
         // product of 0.03 make 0.12.
         EXPECT_NEAR(t.reals(StageLiquid)[1], 0.12, 1e-9);
     }},
    {"RefluxAndBottomsInMass",
     [](TowerInput& t) {
         splitter(t);
         t.reflux.mole = 0.1;
         t.bottoms.mass = 4;
     },
     [](const Tower& t) { EXPECT_NEAR(streams::read(t.stream("BOTTOM")).massFlow(), 4, 1e-7); }},
    {"BottomsAndCondenserDuty",
     [](TowerInput& t) {
         splitter(t);
         // With a feed of 0.1 this leaves 0.03 for the distillate, the same split as in the first
         // case, but here the condenser duty settles the reflux.
         t.bottoms.mole = 0.07;
         t.condenserDuty = -2 * megawatt;
     }},
    {"CondenserDutyWithItsSubcooling", subcooledByDuty,
     [](const Tower& t) {
         // The specified -25 MW covers condensing and subcooling together. The results report them
         // apart: -23.47 and -1.53 add up to -25.
         EXPECT_NEAR(t.reals(CondenserDuty)[1] / megawatt, -23.47, 0.005);
         EXPECT_NEAR(t.reals(SubcoolingDuty)[1] / megawatt, -1.53, 0.005);
     }},
    {"VariedCondenserDutyWithItsSubcooling",
     [](TowerInput& t) {
         subcooledByDuty(t);
         t.specifications = {{.type = "MOLE-FLOW", .value = 0.7, .stage = 2, .vary = {.type = "Q-COND"}}};
     },
     [](const Tower& t) {
         // The varied duty is the total of both parts as well. The tolerance of 1 is small beside
         // duties of many megawatts.
         EXPECT_NEAR(t.reals(VaryValue)[1], t.reals(CondenserDuty)[1] + t.reals(SubcoolingDuty)[1], 1);
     }},
    {"BothDuties",
     [](TowerInput& t) {
         // The distillate flow has to go because the condenser duty replaces it as a
         // specification.
         t.distillate = {};
         t.condenserDuty = -60 * megawatt;  // the missing reboiler has the duty 0
     }},
    {"VapourDistillate",
     [](TowerInput& t) {
         splitter(t);
         t.condenser = Condenser::PartialVapour;
         // The product's phase must follow the condenser: a partial condenser with vapour
         // distillate has no liquid product for TOP to take.
         t.products[0].phase = StreamPhase::Vapour;
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.03;
     },
     [](const Tower& t) { EXPECT_EQ(streams::read(t.stream("TOP")).vapourFraction, 1); }},
    {"DistillateOfBothPhases",
     [](TowerInput& t) {
         splitter(t);
         t.condenser = Condenser::PartialBoth;
         t.vapourFraction.mole = 0.25;
         t.products.push_back({.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.04;
     },
     [](const Tower& t) { EXPECT_NEAR(moles(t, "GAS"), 0.01, 1e-9); }},
    {"CondenserTemperature",
     [](TowerInput& t) {
         splitter(t);
         t.condenser = Condenser::PartialBoth;
         t.vapourFraction.mole = 0.5;
         // AnswersWithTheCodeOfTheFailure uses the same specifications with 300 in place of 335
         // and expects the solver to fail.
         t.condenserTemperature = 335;
         t.products.push_back({.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.04;
     },
     [](const Tower& t) { EXPECT_NEAR(t.reals(StageTemperature)[1], 335, 1e-6); }},
    {"SideProductsOfBothPhases",
     [](TowerInput& t) {
         splitter(t);
         // The liquid is drawn above the feed stage 10 and the vapour below it. The bottoms are
         // left with 0.1 - 0.03 - 0.01 - 0.01 = 0.05.
         t.products.push_back({.id = "SIDELIQ", .stage = 5, .flow = {.mole = 0.01}});
         t.products.push_back(
             {.id = "SIDEVAP", .stage = 15, .phase = StreamPhase::Vapour, .flow = {.mole = 0.01}});
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.03;
     },
     [](const Tower& t) { EXPECT_NEAR(moles(t, "SIDEVAP"), 0.01, 1e-9); }},
    {"StageHeaterAndMurphreeEfficiency",
     [](TowerInput& t) {
         splitter(t);
         // A negative duty takes heat away, as it does for the condenser.
         t.heaters = {{5, -0.2 * megawatt}};
         // The range leaves out stages 1 and 20, the condenser and the reboiler.
         t.efficiencies = {{2, 19, 0.7}};
         t.murphree = true;
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.03;
     }},
    {"VaporizationEfficiency",
     [](TowerInput& t) {
         t.efficiencies = {{3, 20, 0.85}};
     }},
    {"StripperGivenByItsDraw",
     [](TowerInput& t) {
         // Draw and bottoms are alternatives. With the bottoms cleared, their flow becomes a
         // result of the stripping.
         t.strippers[0].bottoms = {};
         t.strippers[0].draw.mass = 25;
     }},
    {"StripperDrawsFromTheDistillate",
     [](TowerInput& t) {
         t = test::plainColumn();
         Stripper& stripper = test::addStripper(t);
         // Stage 1 also supplies the distillate, so the draw and the product share one liquid. The
         // checks settle how it is divided: TOP keeps 0.2, and the reflux ratio in use is 2.
         stripper.drawStage = 1;
         stripper.bottoms = {};
         stripper.draw = {.mole = 0.1};
     },
     [](const Tower& t) {
         EXPECT_NEAR(moles(t, "TOP"), 0.2, 1e-9);
         EXPECT_NEAR(t.reals(RefluxRatioUsed)[1], 2, 1e-8);
     }},
    {"StripperBottomsReturned",
     [](TowerInput& t) {
         t.strippers[1].bottomsReturn =
             BottomsReturn{.stage = 20, .flow = {.mole = 0.01}, .temperatureChange = -40};
     },
     [](const Tower& t) { EXPECT_NEAR(moles(t, "DIESEL"), *t.input().strippers[1].bottoms.mole, 1e-9); }},
    {"PumparoundByTemperature",
     [](TowerInput& t) {
         t.pumparounds[0].duty = {};
         t.pumparounds[0].temperature = 400;
     },
     [](const Tower& t) { EXPECT_LT(t.reals(ConnectionDutyResult)[1], -5 * megawatt); }},
    {"PumparoundFlowFromDutyAndChange",
     [](TowerInput& t) {
         // The duty from the default tower stays. Together with the temperature change it
         // determines the flow.
         t.pumparounds[0].flow = {};
         t.pumparounds[0].temperatureChange = -70;
     },
     [](const Tower& t) { EXPECT_NEAR(t.reals(ConnectionTemperatureChange)[1], -70, 1e-6); }},
    {"RunbackFreesPumparound",
     [](TowerInput& t) {
         // Fixing the liquid that runs down from stage 17 adds one specification, so one has to be
         // given up. Flow and duty are both cleared, but the temperature change of -70 ties them
         // together, which leaves one unknown.
         t.pumparounds[1].flow = {};
         t.pumparounds[1].duty = {};
         t.pumparounds[1].temperatureChange = -70;
         // Pumparounds are numbered from 1 here, so 2 means pumparounds[1], whose flow and duty
         // were cleared above.
         t.runbacks = {{.stage = 17, .flow = {.mole = 0.52}, .pumparound = 2}};
     }},
    {"RunbackFreesHeat",
     [](TowerInput& t) { t.runbacks = {{.stage = 17, .flow = {.mole = 0.6}, .dutyStage = 20}}; }},
    {"FurnaceDuty", [](TowerInput& t) { t.furnace = {.type = Furnace::Heater, .duty = 80 * megawatt}; }},
    {"FurnaceOverflash",
     [](TowerInput& t) { t.furnace = {.type = Furnace::Heater, .overflash = {.volume = 0.006}}; }},
    {"FurnaceStageByTemperature",
     [](TowerInput& t) { t.furnace = {.type = Furnace::OwnStage, .temperature = 630, .pressure = 2.1e5}; },
     [](const Tower& t) { EXPECT_NEAR(t.reals(StageTemperature)[37], 630, 1e-6); }},
    {"FurnaceWithBypass",
     [](TowerInput& t) {
         t.furnace = {.type = Furnace::OwnStageWithBypass, .overflash = {.volume = 0.006}, .pressure = 2.1e5};
     }},
    {"WaterOnStages",
     [](TowerInput& t) {
         splitter(t);
         // Water takes 0.05, and the other fractions shrink so that the sum remains 1.
         t.feeds[0].fractions = {0.05, 0.28, 0.19, 0.29, 0.19};
         // Stages 1 to 15 may hold a separate water phase, although DECANT removes water from
         // stage 1 alone. The check on stage 5 shows that the water also forms further down.
         t.freeWaterStages = {{1, 15}};
         t.products.push_back({.id = "DECANT", .stage = 1, .phase = StreamPhase::FreeWater});
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.03;
     },
     [](const Tower& t) { EXPECT_GT(t.reals(StageFreeWater)[5], 0); }},
    {"WaterDrawnFromStage",
     [](TowerInput& t) {
         splitter(t);
         t.feeds[0].fractions = {0.05, 0.28, 0.19, 0.29, 0.19};
         t.products.push_back({.id = "DECANT", .stage = 1, .phase = StreamPhase::FreeWater});
         // freeWaterStages is not set in this case. The water product on stage 8 has to be enough
         // for water to separate there.
         t.products.push_back({.id = "DRAW", .stage = 8, .phase = StreamPhase::FreeWater});
         t.refluxRatio.mole = 3;
         t.distillate.mole = 0.03;
     },
     [](const Tower& t) { EXPECT_GT(moles(t, "DRAW"), 1e-4); }},
    {"FractionByDistillate",
     [](TowerInput& t) {
         // A specification gives a target and the quantity to vary until it is met. Here the
         // distillate flow moves until PC465 makes up 3 % of the mass of NAPHTHA.
         t.specifications = {{.type = "MASS-FRAC",
                              .value = 0.03,
                              .streams = {"NAPHTHA"},
                              .components = {"PC465"},
                              .vary = {.type = "MOLE-D"}}};
     }},
    {"TemperatureByPumparoundDuty",
     [](TowerInput& t) {
         t.specifications = {
             {.type = "TEMP", .value = 440, .stage = 8, .vary = {.type = "PA-DUTY", .pumparound = 1}}};
     },
     [](const Tower& t) { EXPECT_NEAR(t.reals(StageTemperature)[8], 440, 1e-6); }},
    {"RecoveryByStripperBottoms",
     [](TowerInput& t) {
         t.specifications = {{.type = "MOLE-RECOV",
                              .value = 0.95,
                              .streams = {"KEROSENE"},
                              .components = {"PC465"},
                              .vary = {.type = "MOLE-B", .stripper = 1}}};
     }},
    {"DensityBySteam",
     [](TowerInput& t) {
         // Strippers count from 1 in vary, so this is strippers[1], the one that makes DIESEL. The
         // search for its bottoms flow has to stay between 0.02 and 0.3.
         t.specifications = {{.type = "SGSTD",
                              .value = 0.855,
                              .streams = {"DIESEL"},
                              .vary = {.type = "MOLE-B", .stripper = 2, .lower = 0.02, .upper = 0.3}}};
     }},
    {"TemperatureBySteam",
     [](TowerInput& t) {
         t.specifications = {
             {.type = "TEMP", .value = 612, .stage = 28, .vary = {.type = "FEED-FLOW", .feed = "MAINSTM"}}};
     },
     [](const Tower& t) {
         EXPECT_NEAR(t.reals(StageTemperature)[28], 612, 1e-6);
         // The value found for the steam is a mass flow, and the host's stream must carry it after
         // the run, not the flow it started with.
         EXPECT_NEAR(streams::read(t.stream("MAINSTM")).massFlow(), t.reals(VaryValue)[1], 1e-6);
     }},
    {"AsManyIterationsAsItTakes", [](TowerInput& t) { t.iterations = 1'000'000'000; }},
    {"VaryAtItsBound",
     [](TowerInput& t) {
         // The distillate may go no higher than 0.38, which is not enough for 500 on stage 2. The
         // run is expected to stop at that limit with a status of its own and with closed
         // balances.
         t.specifications = {
             {.type = "TEMP", .value = 500, .stage = 2, .vary = {.type = "MOLE-D", .lower = 0.2, .upper = 0.38}}};
     },
     [](const Tower& t) { EXPECT_NEAR(t.reals(VaryValue)[1], 0.38, 1e-9); }, varyAtBound},
};

class HostSolver : public testing::TestWithParam<Wish> {};

// The input has to be changed before the Tower is built from it. A wrong status ends the test at
// once, because balances and results of a column in another state would only add misleading
// failures.
TEST_P(HostSolver, GrantsWhatIsSpecified) {
    TowerInput input = defaultCrudeTower();
    GetParam().change(input);
    Tower tower(input);
    tower.run(library());
    ASSERT_EQ(tower.status(), GetParam().status) << "code " << calculationError() << messageText();
    const BlockBalance closure = balance(tower);
    EXPECT_LT(closure.components, 1e-8);
    EXPECT_LT(closure.enthalpy, 1e-8);
    GetParam().granted(tower);
}

// The names become part of the test names, so they must be unique and consist of letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(Towers, HostSolver, testing::ValuesIn(wishes),
                         [](const auto& tested) { return std::string(tested.param.name); });

TEST(HostSolverOutcome, StartsFromTheStoredSolution) {
    Tower tower(defaultCrudeTower());
    tower.run(library());
    // The count lives in a global array that the next run overwrites, so it is copied before the
    // tower runs again.
    const Int first = CU_NTCOL1[Ntcol1::Iterations];
    const double temperature = tower.reals(StageTemperature)[12];
    tower.run(library());
    EXPECT_TRUE(solved(tower));
    EXPECT_LT(CU_NTCOL1[Ntcol1::Iterations], first);
    EXPECT_NEAR(tower.reals(StageTemperature)[12], temperature, 1e-5);
}

/// Steam in a given ratio to the stripped product. The host's stream gets this flow.
TEST(HostSolverOutcome, SteamFollowsItsRatio) {
    // The ratio counts steam per barrel of liquid product, with the barrel in cubic metres. One
    // cubic metre of product therefore asks for 3 / 0.159, about 18.87 kg of steam.
    constexpr double barrel = 0.15898728370666504, kilogramsPerBarrel = 3;
    for (const auto& [steam, bottoms] : {std::pair{"KEROSTM", "KEROSENE"}, {"MAINSTM", "RESIDUE"}}) {
        SCOPED_TRACE(bottoms);
        Tower tower(defaultCrudeTower());
        // Both names are plain character pointers. The conversion to std::string makes this
        // compare the text and not the addresses.
        if (bottoms == std::string("RESIDUE")) {
            // The main column's ratio has to name its steam by inlet number, while a stripper's
            // ratio is found by the number of the stripper.
            tower.integer(FeedRatioFeed) = tower.inlet(steam);
            tower.real(FeedRatio) = kilogramsPerBarrel;
        } else {
            tower.reals(StripperFeedRatio)[1] = kilogramsPerBarrel;
        }
        tower.run(library());
        ASSERT_TRUE(solved(tower));
        const streams::Material product = streams::read(tower.stream(bottoms));
        double volume = 0;
        // The product's volume is the sum of its components' liquid volumes, without any change of
        // volume on mixing.
        for (int c = 0; c < model().size(); ++c) volume += product.flows[c] * model().liquidVolume(c);
        EXPECT_NEAR(streams::read(tower.stream(steam)).massFlow(), kilogramsPerBarrel * volume / barrel, 1e-6);
        EXPECT_LT(balance(tower).components, 1e-8);
    }
}

/// The error codes that the column solver returns if it fails.
TEST(HostSolverOutcome, AnswersWithTheCodeOfTheFailure) {
    const struct {
        const char* name;
        std::function<void(TowerInput&)> change;
        std::vector<Int> codes;
    } failures[] = {
        {"more product than feed", [](TowerInput& t) { t.distillate.mole = 2; }, {-4, -6}},
        {"one iteration", [](TowerInput& t) { t.iterations = 1; }, {-3}},
        {"a condenser temperature below the bubble point",
         [](TowerInput& t) {
             splitter(t);
             t.condenser = Condenser::PartialBoth;
             t.vapourFraction.mole = 0.5;
             t.condenserTemperature = 300;
             t.products.push_back({.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
             t.refluxRatio.mole = 3;
             t.distillate.mole = 0.04;
         },
         {-9}},
        {"a specification out of reach",
         [](TowerInput& t) {
             // No bounds are given for the distillate, in contrast to VaryAtItsBound, and the
             // answer is an error code of the solver instead of that status.
             t.specifications = {{.type = "TEMP", .value = 900, .stage = 5, .vary = {.type = "MOLE-D"}}};
         },
         {-11}},
        {"a recovery in the product that a part of the feed joins without touching a stage",
         [](TowerInput& t) {
             splitter(t);
             t.refluxRatio.mole = 3;
             t.distillate.mole = 0.04;
             t.feeds.push_back(t.feeds[0]);
             t.feeds[1].id = "LOW";
             // The column has 20 stages, so stage 21 lies just below the last one. With the vapour
             // sent above, the liquid part goes straight into BOTTOM.
             t.feeds[1].stage = 21;
             t.feeds[1].place = FeedPlace::VapourAbove;
             t.specifications = {{.type = "MOLE-RECOV",
                                  .value = 0.9,
                                  .streams = {"BOTTOM"},
                                  .components = {"NC5"},
                                  .vary = {.type = "MOLE-D"}}};
         },
         {-14}},
    };
    for (const auto& failure : failures) {
        SCOPED_TRACE(failure.name);
        TowerInput input = defaultCrudeTower();
        failure.change(input);
        Tower tower(input);
        // run() is replaced by its two steps here, and check() has to succeed before calculate()
        // makes sense.
        ASSERT_TRUE(tower.check(library()));  // without the input reader, which would refuse the first case
        tower.calculate(library());
        const Int code = calculationError();
        EXPECT_NE(std::find(failure.codes.begin(), failure.codes.end(), code), failure.codes.end())
            << code << ": " << whyNotSolved();
        EXPECT_NE(tower.status(), 0);
    }
}

TEST(HostSolverOutcome, WarnsOfMoreWaterThanALiquidDissolves) {
    TowerInput input = defaultCrudeTower();
    Tower decanting(input);
    decanting.run(library());
    EXPECT_EQ(messageNumbers("UDL09M"), std::vector<Int>{});

    input.freeWater = false;
    // This removes SOURWAT by its position, so it depends on the order of the products in the
    // default tower.
    input.products.erase(input.products.begin() + 1);
    *input.distillate.mole += moles(decanting, "SOURWAT");
    Tower withoutDecant(input);
    withoutDecant.run(library());
    ASSERT_TRUE(solved(withoutDecant));
    ASSERT_EQ(messageNumbers("UDL09M"), std::vector<Int>{1});
    EXPECT_EQ(messages::all().back().lines.at(0), "STAGE 1 HOLDS MORE WATER THAN ITS LIQUID DISSOLVES.");

    input.iterations = 1;
    Tower unsolved(input);
    unsolved.run(library());
    ASSERT_FALSE(solved(unsolved));
    // The run before this one did warn, so the empty list also shows that no warning is carried
    // over from it.
    EXPECT_EQ(messageNumbers("UDL09M"), std::vector<Int>{}) << "the state where the solver stopped means nothing";

    TowerInput coldStrippers = defaultCrudeTower();
    for (Stripper& s : coldStrippers.strippers) s.drawStage = s.returnStage = 2;
    // Feeds with stage 0 are picked out, made colder and tripled. The comma puts both assignments
    // under the if.
    for (Feed& steam : coldStrippers.feeds)
        if (steam.stage == 0) steam.temperature = 400, steam.total *= 3;
    Tower stripping(coldStrippers);
    stripping.run(library());
    ASSERT_EQ(messageNumbers("UDL09M"), std::vector<Int>{1});
    // The message has the same number as for the main column, but its text adds the section, and
    // the stage is counted within that section.
    EXPECT_EQ(messages::all().back().lines.at(0),
              "STAGE 4 OF SECTION 2 HOLDS MORE WATER THAN ITS LIQUID DISSOLVES.");
}

/// The driver's tests need this to set the solver's outcome.
TEST(HostSolverOutcome, AnswersWhatATestWants) {
    Tower tower(defaultCrudeTower());
    // This has to be set before run(). It replaces the reported code without stopping the
    // calculation, as the naphtha flow below shows.
    answers().solverCode = -12;
    tower.run(library());
    EXPECT_EQ(calculationError(), -12);
    EXPECT_GT(moles(tower, "NAPHTHA"), 0);  // the column is solved nevertheless
}

}  // namespace
}  // namespace devhost
