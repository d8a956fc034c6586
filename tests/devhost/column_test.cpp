// The column solver on a crude tower. Whatever is specified, the balances close, the stages without efficiencies
// are in equilibrium, and the solver reports convergence only if the tower is solved.
#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <numeric>

#include "devhost/column/solve.h"
#include "devhost/thermo/flash.h"

using namespace devhost;

namespace {

// Solves variations of one crude tower and checks the solutions independently of the solver's own
// verdict. Each test takes the problem from crudeTower(), edits it and passes it to solve(). The
// balance check rebuilds the products from the solution and compares them with the feeds; the
// equilibrium check flashes each stage again. The edits address streams and conditions by
// position, so crudeTower() must keep the order of the enumerations, and an edit that adds a
// stream or condition appends it. Stages count from 0, through the main column and then the
// strippers.
constexpr int condenser = 0, bottom = 24, flashZone = 21, firstDraw = 9, secondDraw = 16, secondBottom = 32;
constexpr double feedFlow = 0.8;  // kmol/s

// Numbers of the streams and of the conditions that belong to them.
enum Stream { Distillate, FirstDraw, SecondDraw, FirstReturn, SecondReturn, TopPumparound, MiddlePumparound };
// Positions in ColumnProblem::conditions. The variants replace a condition by its position, and a
// design specification names the condition that it varies in the same way.
enum Given { NoVapour, DistillateFlow, FirstFlow, SecondFlow, TopPumparoundFlow, MiddlePumparoundFlow };

// Flashes the feed at its own temperature and pressure, not at those of the stage. The flash gives
// the enthalpy per mole, so it is multiplied by the total flow; the balance check sums these heat
// flows directly. The model must be set before the first call.
void addFeed(ColumnProblem& p, int stage, const std::vector<double>& flows, double T, double P) {
    const double total = std::accumulate(flows.begin(), flows.end(), 0.0);
    p.feeds.push_back(
        {stage, flows, flashTP(p.model, flows, T, P).enthalpy * total, static_cast<int>(p.feeds.size())});
}

/// 25 stages with condenser and water decant, two side strippers with steam, two pumparounds.
ColumnProblem crudeTower() {
    ColumnProblem p;
    // Water must stay first: the steam feeds and the decanted water use component 0.
    std::vector<Component> components = {water(), lightEnd("C1"), lightEnd("C3"), lightEnd("NC4"),
                                         lightEnd("NC5")};
    const double boiling[] = {350, 390, 430, 470, 510, 550, 600, 660, 740, 850};
    const double gravity[] = {.70, .735, .765, .79, .815, .835, .86, .885, .93, 1.0};
    for (int i = 0; i < 10; ++i)
        components.push_back(petroleumFraction("CUT" + std::to_string(i), boiling[i], gravity[i]));
    p.model = PropertyModel(components);
    // One fraction for each of the 15 components. They add up to 1, so the scaled flows add up to
    // feedFlow.
    std::vector<double> crude = {0, .001, .01, .03, .05, .10, .12, .11, .10, .10, .10, .10, .09, .07, .019};
    for (double& flow : crude) flow *= feedFlow;

    // The main column has stages 0 to 24, the first stripper 25 to 28 and the second 29 to 32,
    // which makes 33.
    p.sections = {25, 4, 4};
    p.stages.resize(33);
    for (int i = 0; i <= bottom; ++i) p.stages[i].pressure = i == 0 ? 1.4e5 : 1.6e5 + 700 * i;
    // A stripper's top has the pressure of its draw stage, for example 1.663e5 Pa at stage 25.
    // That is above the 1.656e5 Pa of stage 8, to which its vapour returns.
    for (int i = 0; i < 4; ++i) {
        p.stages[25 + i].pressure = p.stages[firstDraw].pressure + 500 * i;
        p.stages[29 + i].pressure = p.stages[secondDraw].pressure + 500 * i;
    }
    p.stages[condenser].duty.reset();
    p.stages[condenser].freeWater = true;

    addFeed(p, flashZone, crude, 640, 1.8e5);
    std::vector<double> steam(components.size(), 0.0);
    // The second stripper's steam must be the last feed, since the variant with a reboiler removes
    // it with pop_back().
    for (const auto& [stage, flow] :
         {std::pair{bottom, 0.06}, std::pair{28, 0.006}, std::pair{secondBottom, 0.008}}) {
        steam[0] = flow;
        addFeed(p, stage, steam, 480, 4e5);
    }
    // In the order of Stream. The distillate names no stage to go to and so counts as a product.
    // Each stripper's vapour returns to the stage above its draw.
    p.streams = {{condenser, Phase::Liquid},
                 {firstDraw, Phase::Liquid, 25},
                 {secondDraw, Phase::Liquid, 29},
                 {25, Phase::Vapour, firstDraw - 1, true},
                 {29, Phase::Vapour, secondDraw - 1, true},
                 {6, Phase::Liquid, 3, false, -1e7},
                 {15, Phase::Liquid, 12, false, -1e7}};
    // There must be as many conditions as free quantities, or solve() reports WrongCount. Here
    // these are the condenser's duty, which was reset above, and the flows of the five streams not
    // marked `true`: six in all. A variant that frees another quantity therefore adds a condition.
    p.conditions = {
        {{{Measure::RisingOn, condenser}}, 0},         {{{Measure::StreamFlow, Distillate}}, 0.28},
        {{{Measure::StreamFlow, FirstDraw}}, 0.10},    {{{Measure::StreamFlow, SecondDraw}}, 0.10},
        {{{Measure::StreamFlow, TopPumparound}}, 0.4}, {{{Measure::StreamFlow, MiddlePumparound}}, 0.4}};
    return p;
}

struct Product {
    double flow, heat;
    std::vector<double> x;
};

/// Returns the column's products, from the solution alone.
std::vector<Product> products(const ColumnProblem& p, const ColumnSolution& s) {
    std::vector<Product> all;
    // The stage flows still include what the streams draw. The loop below subtracts the draws from
    // these copies, so that only what really leaves a section's top or bottom remains. A stream
    // that goes to another stage is subtracted but isn't a product.
    std::vector<double> liquid = s.liquid, vapour = s.vapour;
    const auto add = [&](Phase phase, std::size_t i, double flow) {
        const bool isLiquid = phase == Phase::Liquid;
        all.push_back({flow,
                       flow * (isLiquid ? liquidEnthalpy(p.model, s.x[i], s.liquidTemperature[i])
                                        : vapourEnthalpy(p.model, s.y[i], s.temperature[i])),
                       isLiquid ? s.x[i] : s.y[i]});
    };
    for (std::size_t j = 0; j < p.streams.size(); ++j) {
        const std::size_t from = p.streams[j].from;
        (p.streams[j].phase == Phase::Liquid ? liquid : vapour)[from] -= s.streamFlow[j];
        if (p.streams[j].to < 0) add(p.streams[j].phase, from, s.streamFlow[j]);
    }
    for (int k = 0; k < static_cast<int>(p.sections.size()); ++k) {
        const std::size_t top = p.firstStage(k), last = p.lastStage(k);
        add(Phase::Vapour, top, vapour[top]);
        add(Phase::Liquid, last, liquid[last]);
    }
    // The decanted water isn't part of the condenser's liquid flow, so it is added as a product of
    // pure water.
    std::vector<double> onlyWater(p.model.size(), 0.0);
    onlyWater[0] = 1;
    all.push_back({s.decantedWater[0],
                   s.decantedWater[0] * liquidEnthalpy(p.model, onlyWater, s.liquidTemperature[0]), onlyWater});
    return all;
}

void expectBalanced(const ColumnProblem& p, const ColumnSolution& s) {
    std::vector<double> component(p.model.size(), 0.0), fed = component;
    double heat = 0, feedHeat = 0;
    for (const ColumnFeed& f : p.feeds) {
        feedHeat += f.enthalpy;
        for (std::size_t c = 0; c < fed.size(); ++c) fed[c] += f.flows[c];
    }
    for (const Product& product : products(p, s)) {
        heat += product.heat;
        for (std::size_t c = 0; c < fed.size(); ++c) component[c] += product.flow * product.x[c];
    }
    // The tolerance is relative, so each component must be fed: one with zero feed would have to
    // match exactly. The crude contains all components but water, and the steam brings that.
    for (std::size_t c = 0; c < fed.size(); ++c)
        EXPECT_NEAR(component[c], fed[c], 1e-8 * fed[c]) << "component " << c;
    // Heat added is positive, so the condenser's duty is negative. Subcooling and the pumparounds'
    // coolers are counted apart from the stage duties.
    const double duties = std::accumulate(s.duty.begin(), s.duty.end(), 0.0) + s.subcoolingDuty[0] +
                          std::accumulate(s.streamDuty.begin(), s.streamDuty.end(), 0.0);
    EXPECT_NEAR(heat, feedHeat + duties, 1e-8 * std::abs(feedHeat));
}

/// Expects that a flash of a stage's liquid and vapour together gives the phases of the solution.
void expectEquilibrium(const ColumnProblem& p, const ColumnSolution& s) {
    // Starts below the condenser, whose free water a flash with FreeWater::No can't reproduce.
    for (std::size_t i = 1; i < p.stages.size(); ++i) {
        if (!p.stages[i].efficiency.empty()) continue;
        std::vector<double> together(s.x[i].size());
        // Puts the phases back together as amounts. A stage with 0.3 of liquid and 0.1 of vapour
        // must flash to a vapour fraction of 0.25.
        for (std::size_t c = 0; c < together.size(); ++c)
            together[c] = s.liquid[i] * s.x[i][c] + s.vapour[i] * s.y[i][c];
        const FlashResult state =
            flashTP(p.model, together, s.temperature[i], p.stages[i].pressure, FreeWater::No);
        EXPECT_NEAR(state.vapourFraction, s.vapour[i] / (s.vapour[i] + s.liquid[i]), 1e-6) << "stage " << i;
    }
}

}  // namespace

TEST(Column, CrudeTowerSeparatesByBoilingPoint) {
    const ColumnProblem tower = crudeTower();
    const ColumnSolution s = solve(tower);
    ASSERT_TRUE(s.converged()) << s.reason;
    for (int i = 1; i <= flashZone; ++i) EXPECT_GT(s.temperature[index(i)], s.temperature[index(i - 1)]);
    const auto boilingPoint = [&](int stage) {
        double mean = 0;
        // Leaves out water without rescaling the other fractions, so water in a liquid lowers this
        // mean.
        for (int c = 1; c < tower.model.size(); ++c)
            mean += s.x[index(stage)][index(c)] * tower.model[c].boilingPoint;
        return mean;
    };
    EXPECT_LT(boilingPoint(condenser) + 50, boilingPoint(28));
    EXPECT_LT(boilingPoint(28) + 20, boilingPoint(secondBottom));
    EXPECT_LT(boilingPoint(secondBottom) + 50, boilingPoint(bottom));
    EXPECT_GT(s.decantedWater[condenser], 0.07);  // nearly all the steam
}

struct Variant {
    const char* name;
    std::function<void(ColumnProblem&)> change;
    std::function<void(const ColumnSolution&)> meets = nullptr;
};

// GoogleTest finds this function by its name and prints the variant's name in place of the
// object's bytes.
void PrintTo(const Variant& variant, std::ostream* out) {
    *out << variant.name;
}

class ColumnVariants : public testing::TestWithParam<Variant> {};

TEST_P(ColumnVariants, ClosesItsBalances) {
    ColumnProblem tower = crudeTower();
    GetParam().change(tower);
    const ColumnSolution first = solve(tower);
    ASSERT_TRUE(first.converged()) << first.reason;
    expectBalanced(tower, first);
    expectEquilibrium(tower, first);
    if (GetParam().meets) GetParam().meets(first);

    tower.start = {first.temperature, first.liquid, first.vapour, first.streamFlow};
    // The stored profiles belong to the values that the design specifications found, so the
    // conditions must start from these too. With DesignSpecification, the distillate flow starts
    // from variedValue[0] and no longer from 0.28.
    for (std::size_t k = 0; k < tower.specifications.size(); ++k)
        tower.conditions[index(tower.specifications[k].varied)].value = first.variedValue[k];
    const ColumnSolution again = solve(tower);
    ASSERT_TRUE(again.converged()) << again.reason;
    // Fails if the solver ignores the start, since it would then need as many iterations as
    // before.
    EXPECT_LT(again.iterations, first.iterations);
    for (std::size_t i = 0; i < tower.stages.size(); ++i)
        EXPECT_NEAR(again.temperature[i], first.temperature[i], 1e-5);
}

const Measure vapourOverhead{Measure::RisingOn, condenser}, liquidOverhead{Measure::StreamFlow, Distillate};

const Variant variants[] = {
    {"AsItIs", [](ColumnProblem&) {}},
    {"SubcooledReflux", [](ColumnProblem& p) { p.stages[condenser].subcooledBy = 15; },
     [](const ColumnSolution& s) { EXPECT_LT(s.subcoolingDuty[0], 0); }},
    {"HalfOfTheWaterRunsBack", [](ColumnProblem& p) { p.stages[condenser].decanted = 0.5; },
     [](const ColumnSolution& s) { EXPECT_NEAR(s.decantedWater[0], 0.5 * s.freeWater[0], 1e-12); }},
    {"PartialCondenser",
     [](ColumnProblem& p) {
         // The third member is a divisor: vapour / (vapour + liquid) = 0.1. The next condition
         // sets that sum to 0.28, so the vapour must be 0.028.
         p.conditions[NoVapour] = {{vapourOverhead}, 0.1, {vapourOverhead, liquidOverhead}};
         p.conditions[DistillateFlow] = {{vapourOverhead, liquidOverhead}, 0.28};
     },
     [](const ColumnSolution& s) { EXPECT_NEAR(s.vapour[0], 0.028, 1e-9); }},
    {"CondenserTemperature",
     [](ColumnProblem& p) {
         p.conditions[NoVapour] = {{{Measure::Temperature, condenser}}, 325};
         // At a given temperature the vapour is no longer held at 0, so the flow given is that of
         // both overhead products together.
         p.conditions[DistillateFlow] = {{vapourOverhead, liquidOverhead}, 0.28};
     }},
    {"RefluxRatio",
     [](ColumnProblem& p) {
         p.conditions[DistillateFlow] = {{{Measure::RunningOn, condenser}}, 2, {vapourOverhead, liquidOverhead}};
     }},
    {"CondenserDuty",
     [](ColumnProblem& p) {
         p.conditions[DistillateFlow] = {{{Measure::StageDuty, condenser}}, -7.9e7};
     }},
    {"ReboiledStripper",
     [](ColumnProblem& p) {
         p.feeds.pop_back();
         p.stages[secondBottom].duty = 1.5e6;
     }},
    {"StripperBottomsGivenInMass",
     [](ColumnProblem& p) {
         // Gives what leaves the stripper's last stage in place of its draw, so the draw's flow
         // has to be found.
         p.conditions[FirstFlow] = {{{Measure::RunningOn, 28, Basis::Mass}}, 12};
     }},
    {"PumparoundByReturnTemperature",
     [](ColumnProblem& p) {
         p.streams[TopPumparound].duty.reset();
         p.conditions.push_back({{{Measure::StreamTemperature, TopPumparound}}, 380});
     }},
    {"PumparoundFlowFromDutyAndCooling",
     [](ColumnProblem& p) {
         // The duty stays at -1e7, so cooling by 60 K determines how much must circulate.
         p.conditions[TopPumparoundFlow] = {{{Measure::StreamHeating, TopPumparound}}, -60};
     }},
    {"FurnaceWithOverflash",
     [](ColumnProblem& p) {
         // Feed and overflash enter the furnace. Its vapour enters the column above its liquid.
         const int furnace = 33;
         p.sections.push_back(1);
         p.stages.push_back(p.stages[flashZone]);
         // The furnace's duty and the flow of the overflash are two more unknowns, which the two
         // conditions at the end fix.
         p.stages.back().duty.reset();
         // A copy, because the next line erases the feed that holds these flows.
         const std::vector<double> crude = p.feeds[0].flows;
         p.feeds.erase(p.feeds.begin());
         addFeed(p, furnace, crude, 500, 1e6);
         p.streams.push_back({furnace, Phase::Vapour, flashZone - 1, true});
         p.streams.push_back({furnace, Phase::Liquid, flashZone, true});
         p.streams.push_back({flashZone - 1, Phase::Liquid, furnace});
         // No liquid may run past the furnace from stage 20 to the flash zone. All of it is drawn
         // as stream 9, the last one added above, whose flow the next condition sets to 0.03.
         p.conditions.push_back({{{Measure::RunningOn, flashZone - 1}}, 0});
         p.conditions.push_back({{{Measure::StreamFlow, 9}}, 0.03});
     }},
    {"MurphreeEfficiency",
     [](ColumnProblem& p) {
         // The bottom stage and the strippers keep no efficiency, so the equilibrium check still
         // has stages to test. The 15 is the number of components.
         for (std::size_t i = 1; i < bottom; ++i) {
             p.stages[i].efficiency.assign(15, 0.6);
             p.stages[i].murphree = true;
         }
     }},
    {"DesignSpecification",
     [](ColumnProblem& p) {
         // Varies the distillate flow between 0.1 and 0.5 until the first draw stage is at 465 K.
         p.specifications.push_back({{{{Measure::Temperature, firstDraw}}, 465}, DistillateFlow, 0.1, 0.5});
         p.specifications.push_back({{{{Measure::StageDuty, condenser}}, -7e7}, TopPumparoundFlow, 0.01, 0.3});
     },
     [](const ColumnSolution& s) {
         EXPECT_NEAR(s.temperature[firstDraw], 465, 1e-6);
         // The pumparound's flow hardly affects the condenser, so it ends at a bound and is reported.
         EXPECT_FALSE(s.atBound[0]);
         EXPECT_TRUE(s.atBound[1]);
         EXPECT_TRUE(std::abs(s.variedValue[1] - 0.01) < 1e-9 || std::abs(s.variedValue[1] - 0.3) < 1e-9);
     }},
};
INSTANTIATE_TEST_SUITE_P(Crude, ColumnVariants, testing::ValuesIn(variants),
                         [](const auto& tested) { return std::string(tested.param.name); });

// The last solution has no vapour in the distillate, and the next one needs some.
TEST(Column, APartialCondenserFollowsATotalOne) {
    const ColumnProblem total = crudeTower();
    const ColumnSolution last = solve(total);
    const std::vector<Measure> distillate = {vapourOverhead, liquidOverhead};
    const std::pair<Condition, double> splitsAndEfficiencies[] = {{{{vapourOverhead}, 0.1, distillate}, 1},
                                                                  {{{liquidOverhead}, 0}, 1},
                                                                  {{{{Measure::Temperature, condenser}}, 325}, 1},
                                                                  {{{vapourOverhead}, 0.03}, 0.7}};
    for (const auto& [split, efficiency] : splitsAndEfficiencies) {
        SCOPED_TRACE(split.value);
        ColumnProblem partial = total;
        partial.stages[condenser].efficiency.assign(total.model.size(), efficiency);
        partial.stages[condenser].murphree = efficiency < 1;
        partial.conditions[NoVapour] = split;
        partial.conditions[DistillateFlow] = {distillate, 0.28};
        // Solved without a start, as the reference for the solve that begins with the total
        // condenser's profiles.
        const ColumnSolution fresh = solve(partial);
        partial.start = {last.temperature, last.liquid, last.vapour, last.streamFlow};
        const ColumnSolution next = solve(partial);
        ASSERT_TRUE(fresh.converged() && next.converged()) << fresh.reason << next.reason;
        EXPECT_GT(next.vapour[condenser], 0.001);
        EXPECT_NEAR(next.vapour[condenser], fresh.vapour[condenser], 1e-8);
    }
}

TEST(Column, SaysWhyThereIsNoSolution) {
    struct Case {
        const char* name;
        std::function<void(ColumnProblem&)> change;
        // Any one of these is accepted, since a case can fail in more than one way.
        std::vector<ColumnOutcome> outcomes;
    };
    const Case cases[] = {
        {"more drawn than fed",
         [](ColumnProblem& p) { p.conditions[DistillateFlow].value = 1.2; },
         {ColumnOutcome::DriedUp, ColumnOutcome::Diverging}},
        {"two iterations", [](ColumnProblem& p) { p.iterationLimit = 2; }, {ColumnOutcome::IterationLimit}},
        // These feeds contain enough for all products, so no stage dries up.
        {"two iterations for a distillate by mass",
         [](ColumnProblem& p) {
             p.conditions[DistillateFlow] = {{{Measure::StreamFlow, Distillate, Basis::Mass}}, 24};
             p.iterationLimit = 2;
         },
         {ColumnOutcome::IterationLimit}},
        {"two iterations for a feed that follows its products",
         [](ColumnProblem& p) {
             // The crude's flow becomes an unknown, so the bottom's flow is given as one more
             // condition. Without this, 0.9 of distillate would exceed the 0.874 fed in all.
             p.freeFeeds = {0};
             p.conditions[DistillateFlow].value = 0.9;
             p.conditions.push_back({{{Measure::RunningOn, bottom}}, 0.4});
             p.iterationLimit = 2;
         },
         {ColumnOutcome::IterationLimit}},
        {"no time", [](ColumnProblem& p) { p.timeLimit = 0; }, {ColumnOutcome::OutOfTime}},
        {"a condition short", [](ColumnProblem& p) { p.conditions.pop_back(); }, {ColumnOutcome::WrongCount}},
        {"one flow given twice",
         [](ColumnProblem& p) { p.conditions[FirstFlow] = p.conditions[DistillateFlow]; },
         {ColumnOutcome::Singular, ColumnOutcome::Diverging, ColumnOutcome::IterationLimit}},
        {"no feed", [](ColumnProblem& p) { p.feeds.clear(); }, {ColumnOutcome::NothingToDo}},
        {"a specified flow that its variable doesn't change",
         [](ColumnProblem& p) {
             // The distillate is already fixed at 0.28 by its own condition, so no pumparound flow
             // can bring it to 0.3.
             p.specifications = {{{{{Measure::StreamFlow, Distillate}}, 0.3}, MiddlePumparoundFlow}};
         },
         {ColumnOutcome::Infeasible}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        ColumnProblem tower = crudeTower();
        c.change(tower);
        const ColumnSolution s = solve(tower);
        EXPECT_NE(std::find(c.outcomes.begin(), c.outcomes.end(), s.outcome), c.outcomes.end())
            << static_cast<int>(s.outcome) << " " << s.reason;
        EXPECT_FALSE(s.reason.empty());
    }
}
