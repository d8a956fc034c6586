// The results of a solved column must close the balances of the whole block, however its water leaves, and show
// which values are missing.
#include "block/words/results.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>

#include "block/outlet_kinds.h"
#include "block/products.h"
#include "block/words/model.h"
#include "block/words/sizing_results.h"
#include "block/words/strippers.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/host.h"
#include "devhost/thermo/flash.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/equation_run.h"
#include "host/hydraulics/szr.h"
#include "sequential/results/section_summary.h"
#include "tests/common.h"
#include "tests/sequential/results/solved_by_hand.h"
#include "tests/towers.h"

using namespace tower;
using devhost::defaultCrudeTower;
using devhost::HandMade;
using devhost::SolvedByHand;
using devhost::total;
using devhost::TowerInput;
namespace streams = devhost::streams;

namespace {

// This relies on describe() listing the water product second, after the naphtha.
void withoutWaterProduct(TowerInput& t) {
    t.products.erase(t.products.begin() + 1);
}
void subcool(TowerInput& t) {
    t.condenser = Condenser::Subcooled;
    t.condenserTemperature = 310;
}

}  // namespace

// Each case pairs a solution made by hand with a change to the input, and the two must describe
// the same column. Since no solver has to converge, the balances can be held to 1e-12, and a
// larger error comes from the calculation of the results.
TEST(Results, CloseTheBalancesOfTheBlock) {
    const struct {
        const char* name;
        HandMade made;
        void (*change)(TowerInput&);
    } cases[] = {
        {"dry", {.waterToProduct = 0}, [](TowerInput&) {}},
        {"water has its own product", {}, [](TowerInput&) {}},
        {"water leaves with the distillate", {}, withoutWaterProduct},
        {"part of the water runs back", {.waterToReflux = 0.02}, [](TowerInput&) {}},
        {"subcooled", {.waterToProduct = 0}, subcool},
        {"subcooled beside its water", {.waterToReflux = 0.02}, subcool},
        {"more water separates while it cools", {.waterToReflux = 0.02, .dissolved = 0.004}, subcool},
        {"vapour distillate",
         {.vapour = {0.01, 0.05, 0}},
         [](TowerInput& t) {
             // The hand-made solution has vapour leaving the condenser, so the input needs a
             // product to carry it.
             t.products.push_back({.id = "OFFGAS", .stage = 1, .phase = devhost::StreamPhase::Vapour});
         }},
        {"free water drawn from the feed stage",
         {.water2 = 0.03},
         [](TowerInput& t) {
             // The range from 2 to 2 admits free water on that stage alone, and the product on the
             // next line draws it.
             t.freeWaterStages = {{2, 2}};
             t.products.push_back({.id = "WATER2", .stage = 2, .phase = devhost::StreamPhase::FreeWater});
         }},
        {"free water drawn from the top stage",
         {.waterToProduct = 0, .water1 = 0.05},
         [](TowerInput& t) {
             // No product is added for the water of stage 1. It has to leave through the products
             // that the input already has.
             t.freeWaterStages = {{1, 2}};
         }},
        {"the same, subcooled",
         {.waterToProduct = 0, .water1 = 0.05},
         [](TowerInput& t) {
             t.freeWaterStages = {{1, 2}};
             subcool(t);
         }},
        {"a gas that passes over the top",
         {},
         [](TowerInput& t) {
             // The gas enters above the top stage, so it takes no part in the flows on the stages,
             // and the hand-made solution needs no change. It leaves only if there is a vapour
             // product, which is added below.
             t.feeds.push_back({.id = "GAS",
                                .total = 0.1,
                                .fractions = {0, 1, 0},
                                .temperature = 400,
                                .pressure = 1.6e5,
                                .stage = 1,
                                .place = devhost::FeedPlace::VapourAbove});
             t.products.push_back({.id = "OFFGAS", .stage = 1, .phase = devhost::StreamPhase::Vapour});
         }},
        {"no pumparound duty", {.pumparoundDuty = 0}, [](TowerInput&) {}},
    };
    for (const auto& c : cases) {
        TowerInput input = describe(c.made);
        // The input must be changed before the column is built from it.
        c.change(input);
        SolvedByHand column(input, c.made);
        column.results();
        const auto balance = devhost::balance(column.host);
        EXPECT_LT(balance.components, 1e-12) << c.name;
        EXPECT_LT(balance.enthalpy, 1e-12) << c.name;
    }
}

TEST(Results, DecantedWaterFindsItsProduct) {
    const HandMade made{.waterToProduct = 0.05};
    // Component 0 is the water.
    const auto flowOfWater = [&](const SolvedByHand& column, const char* id) {
        return streams::read(column.host.stream(id)).flows[0];
    };
    {
        // The column lives only in this block, so it is gone before the next one is built. They
        // share the host's common blocks.
        SolvedByHand column(describe(made), made);
        column.results();
        EXPECT_DOUBLE_EQ(flowOfWater(column, "WATER"), 0.05);
        // The naphtha keeps the 0.001 of water that is dissolved in it. Only the decanted 0.05
        // goes to the water's own product.
        EXPECT_DOUBLE_EQ(flowOfWater(column, "NAPHTHA"), 0.001);
    }
    {
        TowerInput input = describe(made);
        withoutWaterProduct(input);
        SolvedByHand column(input, made);
        column.results();
        // Without a water product the decanted 0.05 joins the dissolved 0.001.
        EXPECT_DOUBLE_EQ(flowOfWater(column, "NAPHTHA"), 0.051);
        EXPECT_TRUE(devhost::messages::all().empty());
    }
    {
        // The condenser gives only vapour and water, and no product takes the water: a warning, but no failure.
        TowerInput input = describe(made);
        withoutWaterProduct(input);
        // Erasing the second product leaves the naphtha at index 0. As a vapour product it can't
        // take the decanted water.
        input.products[0].phase = devhost::StreamPhase::Vapour;
        SolvedByHand column(input, made);
        column.results();
        ASSERT_EQ(messageNumbers(), std::vector<Int>{1});
        EXPECT_EQ(devhost::messages::all()[0].lines.size(), 5u);
    }
}

// The amount of decanted water in the block counts, not the solver's flag. Both runs have the same
// 0.02 running back with the reflux, so the duty of subcooling must not depend on the flag.
TEST(Results, KeepTheDecantEvenIfTheSolverReportsNoWater) {
    const HandMade made{.waterToProduct = 0, .waterToReflux = 0.02};
    TowerInput input = describe(made);
    subcool(input);
    const auto subcooling = [&](bool present) {
        SolvedByHand column(input, made);
        // The flag is set after the column is built and before the results are calculated, so that
        // the results see this value.
        CU_NTCM13[Ntcm13::FreeWaterPresent] = logical(present);
        column.results();
        EXPECT_EQ(column.block.real(DecantToReflux), 0.02);
        return column.block.reals(SubcoolingDuty)[1];
    };
    EXPECT_NEAR(subcooling(false), subcooling(true), 1e-6);
}

/// If decanted water were flashed with its distillate, it would partly dissolve in it and change its temperature.
TEST(Results, FlashProductsBeforeTheWaterJoins) {
    const HandMade made;
    // The lambda calculates the same naphtha twice, once with a separate water product and once
    // with the water joining it.
    const auto naphtha = [&](bool takesWater) {
        TowerInput input = describe(made);
        if (takesWater) withoutWaterProduct(input);
        SolvedByHand column(input, made);
        column.block.reals(StagePressure)[1] = 0.8e5;  // the distillate boils
        // The distillate is declared the product with solids, because only the flash for solids
        // notices that it boils at the lowered pressure.
        NTCL_NTCM16[Ntcm16::SolidsProduct] = column.host.outlet("NAPHTHA");
        column.results();
        return streams::read(column.host.stream("NAPHTHA"));
    };
    const auto alone = naphtha(false), withWater = naphtha(true);
    // This shows that the flash has really cooled the distillate. Otherwise the equal temperatures
    // below would prove little.
    EXPECT_LT(alone.T, 329);
    // The comparison is exact: the water must join after the flash and must not touch the
    // temperature, although it adds to the total.
    EXPECT_EQ(withWater.T, alone.T);
    EXPECT_NEAR(withWater.total, alone.total + made.waterToProduct, 1e-12);
}

/// The vapour of a feed above the top stage, and the liquid of one below the bottom, don't enter any stage.
TEST(Results, AProductThatAFeedJoinsIsSaturated) {
    const struct {
        const char* product;
        int feedStage;
        double feedTemperature, pressure, vapourFraction;
    } cases[] = {{"OFFGAS", 1, 480, 1.5e5, 1}, {"BOTTOMS", 4, 320, 1.7e5, 0}};
    // The gas product must be at its dew point, vapour fraction 1, and the bottoms at their bubble
    // point, vapour fraction 0. Stage 4 lies one below the last stage of the hand-made column, so
    // the liquid of that feed falls straight into the bottoms.
    for (const auto& c : cases) {
        const HandMade made;
        TowerInput input = describe(made);
        input.feeds.push_back({.id = "PASSING",
                               .total = 0.1,
                               .fractions = {0, 0.6, 0.4},
                               .temperature = c.feedTemperature,
                               .pressure = 1.8e5,
                               .stage = c.feedStage,
                               .place = devhost::FeedPlace::VapourAbove});
        input.products.push_back({.id = "OFFGAS", .stage = 1, .phase = devhost::StreamPhase::Vapour});
        SolvedByHand column(input, made);
        column.results();
        const auto product = streams::read(column.host.stream(c.product));
        // The expected temperature comes from a flash of the product's own flows, which include
        // the share of the passing feed.
        EXPECT_NEAR(product.T, flashPV(devhost::model(), product.flows, c.pressure, c.vapourFraction).T, 1e-6)
            << c.product;
    }
}

/// The bubble temperature of a return is that of the drawn liquid, even if the return boils.
TEST(Results, BubbleTemperatureIsThatOfTheDraw) {
    const auto bubble = [](double duty) {
        const HandMade made{.pumparoundDuty = duty};
        SolvedByHand column(describe(made), made);
        column.results();
        // Both duties must make the return boil. If it stayed liquid, the equal bubble
        // temperatures would not show that the draw is used.
        EXPECT_GT(column.block.reals(ConnectionReturnVapour)[1], 0.1);
        return column.block.reals(ConnectionBubbleTemperature)[1];
    };
    // Three times the duty gives a hotter return with more vapour, but the drawn liquid is the
    // same.
    EXPECT_NEAR(bubble(1e6), bubble(3e6), 1e-6);
}

TEST(Results, ReturnThatWasNotFoundHasNoDensity) {
    const HandMade made;
    TowerInput input = describe(made);
    // An ordinary product is added first so that the outlet exists. The lines below then turn it
    // into a pseudo stream by removing its stage and entering what it shows.
    input.products.push_back({.id = "SHOWN", .stage = 2});
    SolvedByHand column(input, made);
    const Int outlet = column.host.outlet("SHOWN");
    column.block.ints(ProductStage)[outlet] = missingInt();
    // Each outlet has two words: the kind at 2 * outlet - 1 and the number at 2 * outlet. Outlet
    // 3, for example, uses words 5 and 6. Here they mean the return of pumparound 1.
    column.block.outletKinds()[2 * outlet - 1] = Outlet::Pumparound;
    column.block.outletKinds()[2 * outlet] = 1;
    HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
    // After a failed flash the return is tried once more without estimates, so two failures are
    // needed to leave it unknown.
    devhost::answers().failingFlashes = 2;
    column.results();
    const auto shown = streams::read(column.host.stream("SHOWN"));
    EXPECT_EQ(shown.density, missingReal());
    EXPECT_EQ(shown.entropy, missingReal());
}

/// A return may be cold, boiling or wet. Its phases must together have the properties of the whole stream's flash.
TEST(Results, ShownReturnHasTheEntropyAndDensityOfAllItsPhases) {
    // The duties run from the default through a moderate 3e6 to 2e7, and the last case has much
    // more water in the drawn liquid.
    for (const HandMade& made : {HandMade{}, HandMade{.pumparoundDuty = 3e6}, HandMade{.pumparoundDuty = 2e7},
                                 HandMade{.side = {0.15, 0.1, 0.2}, .pumparoundDuty = 1e5}}) {
        SCOPED_TRACE(made.pumparoundDuty);
        TowerInput input = describe(made);
        input.pseudoStreams = {{.id = "SHOWN", .what = devhost::PseudoStream::PumparoundReturn, .pumparound = 1}};
        SolvedByHand column(input, made);
        HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
        column.results();
        const auto shown = streams::read(column.host.stream("SHOWN"));
        // The reference flashes the whole stream at its pressure and molar enthalpy, without
        // regard to how the results put the phases together.
        const auto whole = devhost::flashPH(devhost::model(), shown.flows, shown.P, shown.enthalpy / shown.total);
        EXPECT_NEAR(shown.T, whole.T, 1e-6);
        const Real molarMass = shown.massFlow() / shown.total;
        EXPECT_NEAR(shown.vapourFraction, whole.vapourFraction, 1e-6);
        // The stream's entropy is per mass and that of the flash per mole, so the molar mass
        // converts one to the other. The density below is compared with the molar volume in the
        // same way.
        EXPECT_NEAR(shown.entropy * molarMass / whole.entropy, 1, 1e-6);
        EXPECT_NEAR(shown.density * whole.volume / molarMass, 1, 1e-6);
    }
}

TEST(Results, TellWhenThePhasesOfAShownReturnAreNotFound) {
    const HandMade made{.pumparoundDuty = 3e6};
    TowerInput input = describe(made);
    input.pseudoStreams = {{.id = "SHOWN", .what = devhost::PseudoStream::PumparoundReturn, .pumparound = 1}};
    SolvedByHand column(input, made);
    HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
    // The order of the flashes matters here. The first two succeed, so the failure hits the third,
    // which looks for the phases of the shown stream. An additional flash before it would shift
    // the failure to another place.
    devhost::answers().goodFlashes = 2;  // for the return and its bubble point
    devhost::answers().failingFlashes = 1;
    column.results();
    ASSERT_EQ(devhost::messages::all().size(), 1u);
    EXPECT_NE(devhost::messages::all()[0].lines.at(0).find("CONNECTING STREAM"), std::string::npos);
    // The stream keeps its flow although its phases are unknown.
    EXPECT_NEAR(streams::read(column.host.stream("SHOWN")).total, made.pumparound, 1e-12);
}

TEST(Results, PseudoStreamsTakeTheAmountThatIsGivenForThem) {
    const HandMade made{.waterToReflux = 0.02};
    // The lambda shows the reflux of stage 1, water included, and limits it to the given moles or
    // mass. A missing value means no limit.
    const auto reflux = [&](Real moles, Real mass) {
        TowerInput input = describe(made);
        input.pseudoStreams = {{.id = "SHOWN", .stage = 1}};
        SolvedByHand column(input, made);
        // The amounts are written into the block after the column is built and before the results
        // read them.
        column.block.reals(PseudoMoleFlow)[column.host.outlet("SHOWN")] = moles;
        column.block.reals(PseudoMassFlow)[column.host.outlet("SHOWN")] = mass;
        column.results();
        return streams::read(column.host.stream("SHOWN"));
    };
    // The second call gives both amounts, and the moles must win: the total is 0.1, whatever the 5
    // by mass would give. The third call gives only the mass.
    const auto whole = reflux(missingReal(), missingReal()), byMoles = reflux(0.1, 5),
               byMass = reflux(missingReal(), 5);
    EXPECT_NEAR(byMoles.total, 0.1, 1e-12);
    EXPECT_NEAR(byMass.massFlow(), 5, 1e-9);
    for (const auto& part : {byMoles, byMass}) {
        EXPECT_NEAR(total(part.flows), part.total, 1e-12);
        // A part has the composition and the state of the whole stream, so the enthalpy per mole
        // must stay the same.
        EXPECT_NEAR(part.enthalpy / part.total / (whole.enthalpy / whole.total), 1, 1e-12);
    }
}

TEST(Results, TellOfAFailedFlashBesideSolids) {
    const HandMade made;
    SolvedByHand column(describe(made), made);
    // The bottoms now take the flash for solids. Together with the side product on a stage with an
    // efficiency, this gives two different places where a failed flash is reported.
    NTCL_NTCM16[Ntcm16::SolidsProduct] = column.host.outlet("BOTTOMS");
    column.block.iworkAt(CU_NTCM23[Ntcm23::StageFlag])[2] = 1;  // the side product's stage has an efficiency
    devhost::answers().failingFlashes = 2;
    column.results();
    // The order of the messages is part of the check: 4 comes before 3.
    EXPECT_EQ(messageNumbers(), (std::vector<Int>{4, 3}));
    // The failed flashes may cost temperatures or phases but no material.
    EXPECT_LT(devhost::balance(column.host).components, 1e-12);
}

TEST(Results, RatiosLackOnlyAtEndsWithoutHeat) {
    const devhost::Library library;
    devhost::Tower tower(devhost::crudeTower("reboiler"));
    // Both lists are views of the tower's own storage. The ones written below are therefore what
    // the run finds, and the later checks read what the run has left there.
    const auto reflux = tower.reals(RefluxRatioUsed), boilup = tower.reals(BoilupRatioUsed);
    reflux[2] = boilup[2] = 1;  // results of an earlier run, with a condenser and a reboiler
    tower.run(library);
    const Int reboiled = 3, bottom = tower.view().sections().last(reboiled);
    // The boilup ratio of the reboiled stripper, section 3, is the vapour that leaves its bottom
    // stage divided by the liquid that leaves it.
    EXPECT_NEAR(boilup[reboiled], tower.reals(StageVapour)[bottom] / tower.reals(StageLiquid)[bottom], 1e-12);
    // The 1 from before must have been replaced by the missing value. If the results just skipped
    // this section, the old number would still look valid.
    EXPECT_FALSE(given(boilup[2])) << "stripped with steam";
    EXPECT_FALSE(given(reflux[2])) << "a stripper has no condenser";
}

/// The return of a pumparound: given values apply, otherwise the heater's duty determines it.
TEST(Results, PumparoundsReturnAsTheirHeaterLeavesThem) {
    const HandMade made;
    const auto returned = [&](void (*change)(TowerInput&), Int failures = 0) {
        TowerInput input = describe(made);
        change(input);
        SolvedByHand column(input, made);
        // The failures are ordered last, so that building the column can't use them up and they
        // meet the flashes of results().
        devhost::answers().failingFlashes = failures;
        column.results();
        return column.block.reals(ConnectionReturnTemperature)[1];
    };
    // The temperature of the liquid on the stage of the draw. A change of -25 therefore means a
    // return at 365.
    constexpr Real drawn = 390;
    const Real cooled = returned([](TowerInput&) {});
    EXPECT_LT(cooled, drawn - 10);
    // A given temperature is passed on exactly, without a flash that could alter its last digits.
    EXPECT_EQ(returned([](TowerInput& t) {
                  t.pumparounds[0].duty = {};
                  t.pumparounds[0].temperature = 350;
              }),
              350);
    EXPECT_EQ(returned([](TowerInput& t) {
                  t.pumparounds[0].duty = {};
                  t.pumparounds[0].temperatureChange = -25;
              }),
              drawn - 25);

    // One failure is covered by the second try, which finds the same temperature, and no message
    // appears.
    EXPECT_NEAR(returned([](TowerInput&) {}, 1), cooled, 1e-6) << "a second try without estimates";
    EXPECT_TRUE(devhost::messages::all().empty());
    // With two failures the second try fails as well. The temperature then is missing, and one
    // message tells of it.
    EXPECT_FALSE(given(returned([](TowerInput&) {}, 2)));
    EXPECT_EQ(devhost::messages::all().size(), 1);
}

/// A return of known temperature is flashed only if it may boil, and keeps that temperature even if the flash
/// fails.
TEST(Results, KnownReturnIsFlashedOnlyWhenHeated) {
    // The draw has 390. A return at 350 is colder and stays liquid, while one at 400 has been
    // heated and may boil.
    for (const double duty : {-2e6, 3e6}) {
        const HandMade made{.pumparoundDuty = duty};
        TowerInput input = describe(made);
        input.pumparounds[0].duty = {};
        input.pumparounds[0].temperature = duty > 0 ? 400 : 350;
        SolvedByHand column(input, made);
        devhost::answers().failingFlashes = 2;
        column.results();
        // The counter shows whether a flash took place. The cold return leaves both failures
        // unused, and the heated one uses them up in its two tries.
        EXPECT_EQ(devhost::answers().failingFlashes, duty > 0 ? 0 : 2);
        EXPECT_TRUE(devhost::messages::all().empty());
        EXPECT_EQ(column.block.reals(ConnectionReturnTemperature)[1], input.pumparounds[0].temperature);
    }
}

TEST(Results, SideReboilerLoadsItsTrayAlikeByDutyAndByTemperature) {
    TowerInput input = towers::depropaniser(12);
    input.pumparounds = {{.id = "SIDEREB", .drawStage = 9, .returnStage = 9, .flow = {.mole = 0.1}, .duty = 8e5}};
    input.trays = {{.from = 9, .to = 9, .diameter = 1.5}};
    // The lambda refers to the input, so the second call solves the tower with the changes made in
    // between.
    const auto solve = [&] {
        devhost::Tower tower(input);
        tower.run(library());
        EXPECT_TRUE(solved(tower));
        // The values are copied out because the tower ends with the lambda.
        return std::array{tower.reals(ConnectionReturnTemperature)[1], tower.reals(ConnectionReturnVapour)[1],
                          tower.reals(TrayRatingApproach)[1]};
    };
    const auto [temperature, vapour, flood] = solve();
    // A return with little vapour would hardly load the tray, and the comparison would say little
    // about the flooding.
    ASSERT_GT(vapour, 0.3);
    input.pumparounds[0].duty = {};
    // The temperature that the first run found for the given duty now replaces the duty. Both runs
    // then describe the same reboiler and must load the tray alike.
    input.pumparounds[0].temperature = temperature;
    const auto [kept, vapourAgain, floodAgain] = solve();
    EXPECT_EQ(kept, temperature);
    EXPECT_NEAR(vapourAgain, vapour, 1e-6);
    EXPECT_NEAR(floodAgain / flood, 1, 1e-6);
}

/// The host requests the results again, with entropies, after other blocks have used the solver's work arrays.
TEST(Results, ComeAgainFromTheStoredSolution) {
    const HandMade made{.waterToReflux = 0.02, .water2 = 0.03};
    TowerInput input = describe(made);
    subcool(input);
    input.freeWaterStages = {{2, 2}};
    input.products.push_back({.id = "WATER2", .stage = 2, .phase = devhost::StreamPhase::FreeWater});
    SolvedByHand column(input, made);
    HDB_GLOBAL[Global::CalculationMode] = Calculation::Full;
    column.results();
    // The first results are copied before anything is spoiled. The second loop below must use the
    // same order of names, because its pointer advances in step with them.
    std::vector<streams::Material> first;
    for (const char* id : {"NAPHTHA", "WATER", "WATER2", "SIDE", "BOTTOMS"})
        first.push_back(streams::read(column.host.stream(id)));

    // These arrays get absurd values, and the common blocks below get zeros. Results that still
    // relied on one of them would differ visibly from the first ones.
    for (const RealWork array : {LiquidDraw, VapourDraw, LiquidEnthalpy, VapourEnthalpy, StageHeat, FeedEnthalpy})
        column.block.rwork(array).fill(3, 1e9);
    column.block.arrivals()(1, 3) = 7;
    std::ranges::fill(CU_NTCM12.words, 0);
    std::ranges::fill(CU_NTCM13.words, 0);
    std::ranges::fill(CU_NTCM14.words, 0);
    // In this mode the results have to restore what they need from the stored solution before they
    // calculate the streams.
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    column.results();
    const auto* before = first.data();
    for (const char* id : {"NAPHTHA", "WATER", "WATER2", "SIDE", "BOTTOMS"}) {
        const auto again = streams::read(column.host.stream(id));
        EXPECT_DOUBLE_EQ(again.total, before->total) << id;
        EXPECT_DOUBLE_EQ(again.enthalpy, before->enthalpy) << id;
        EXPECT_DOUBLE_EQ(again.T, before->T) << id;
        // The first run had no entropies, so there is nothing to compare them with. The density
        // limit shows that the streams are still liquid.
        EXPECT_TRUE(given(again.entropy) && again.density > 100) << id;
        ++before;
    }
}

/// The distillate boils at the pressure of its stage. Only the flash for solids finds its vapour.
TEST(Results, ComeAgainWithTheFlashForSolids) {
    const HandMade made;
    SolvedByHand column(describe(made), made);
    column.block.reals(StagePressure)[1] = 0.8e5;
    NTCL_NTCM16[Ntcm16::SolidsProduct] = column.host.outlet("NAPHTHA");
    HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
    column.results();
    const auto first = streams::read(column.host.stream("NAPHTHA"));
    // Without a clear share of vapour, a second run that left out the flash for solids could go
    // unnoticed.
    ASSERT_GT(first.vapourFraction, 0.1);
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    column.results();
    const auto again = streams::read(column.host.stream("NAPHTHA"));
    EXPECT_NEAR(again.T, first.T, 1e-6);
    EXPECT_NEAR(again.vapourFraction, first.vapourFraction, 1e-6);
    EXPECT_NEAR(again.density / first.density, 1, 1e-6);
}

/// The only stage is top and bottom. Its liquid product includes the decanted water.
TEST(Results, ComeAgainFromASingleStage) {
    // The hand-made input serves only as a frame here. The solver itself solves this tower, and
    // everything that needs more than one stage is replaced or removed.
    TowerInput input = describe(HandMade{});
    input.feeds = {
        {.id = "FEED", .total = 1, .fractions = {0.1, 0.4, 0.5}, .temperature = 380, .pressure = 3e5, .stage = 1}};
    input.stages = 1;
    input.condenser = Condenser::PartialBoth;
    input.reboiler = false;
    input.pressures = {{1, 1.5e5}};
    // With the reflux ratio cleared, the amount of the liquid product is the specification that
    // remains for the stage.
    input.distillate = {.mole = 0.3};
    input.refluxRatio = {};
    input.products = {{.id = "LIQUID", .stage = 1},
                      {.id = "GAS", .stage = 1, .phase = devhost::StreamPhase::Vapour}};
    input.pumparounds = {};
    devhost::Tower tower(input);
    HDB_GLOBAL[Global::CalculationMode] = Calculation::FullWithEntropy;
    tower.run(library());
    ASSERT_TRUE(solved(tower));
    // There must be decanted water, or the test wouldn't show whether the repeated results include
    // it in the product.
    ASSERT_GT(tower.real(DecantToProduct), 1e-3);
    const auto first = streams::read(tower.stream("LIQUID"));
    HDB_GLOBAL[Global::CalculationMode] = Calculation::ResultsOnly;
    // The same tower is calculated again from its stored solution, without being set up anew.
    tower.calculate(library());
    EXPECT_TRUE(solved(tower));
    const auto again = streams::read(tower.stream("LIQUID"));
    EXPECT_NEAR(again.total, first.total, 1e-9);
    // Component 0 is the water, so this shows that the decanted part is neither lost nor added
    // twice.
    EXPECT_NEAR(again.flows[0], first.flows[0], 1e-9);
    EXPECT_NEAR(again.enthalpy / first.enthalpy, 1, 1e-9);
    EXPECT_NEAR(again.entropy / first.entropy, 1, 1e-9);
    EXPECT_NEAR(again.density / first.density, 1, 1e-9);
}

/// Pseudo streams take nothing from the column, so the balances don't check them.
TEST(Results, ShowInnerStreams) {
    const HandMade made{.waterToReflux = 0.02};
    // The expected flows follow from balances. The liquid below the draws of stage 2 is 5 times
    // the side product. With the side product itself it is 6 times, and the pumparound comes on
    // top. The vapour of the reboiler is the liquid that reaches it less the bottoms.
    const Real distillate = total(made.distillate), side = total(made.side);
    const struct {
        const char* what;
        Outlet shown;
        Int stage, phase;
        Real flow;
    } cases[] = {
        {"reflux with its water", {Outlet::Stage, 0}, 1, Phase::Liquid, made.reflux * distillate + 0.02},
        {"all liquid of the condenser", {Outlet::Stage, 0}, 1, Phase::TotalLiquid, 2.5 * distillate + 0.05 + 0.02},
        {"liquid below the draws", {Outlet::Stage, 0}, 2, Phase::Liquid, 5 * side},
        {"vapour of the reboiler", {Outlet::Stage, 0}, 3, Phase::Vapour, 5 * side - total(made.bottoms)},
        {"all liquid with the draws", {Outlet::Stage, 0}, 2, Phase::TotalLiquid, 6 * side + made.pumparound},
        {"all vapour of the reboiler", {Outlet::Stage, 0}, 3, Phase::TotalVapour, 5 * side - total(made.bottoms)},
        {"pumparound", {Outlet::Pumparound, 1}, 0, 0, made.pumparound},
    };
    for (const auto& c : cases) {
        TowerInput input = describe(made);
        // The product is added on stage 2 to create an outlet, and then turned into a pseudo
        // stream that shows the place of the case.
        input.products.push_back({.id = "SHOWN", .stage = 2});
        SolvedByHand column(input, made);
        const Int outlet = column.host.outlet("SHOWN");
        column.block.ints(ProductStage)[outlet] = missingInt();
        column.block.ints(PseudoStage)[outlet] = c.stage;
        column.block.ints(PseudoPhase)[outlet] = c.phase;
        column.block.outletKinds()[2 * outlet - 1] = c.shown.kind;
        column.block.outletKinds()[2 * outlet] = c.shown.number;
        column.results();
        const auto shown = streams::read(column.host.stream("SHOWN"));
        EXPECT_NEAR(shown.total, c.flow, 1e-12) << c.what;
        if (c.shown.kind != Outlet::Pumparound) continue;
        // The pumparound is drawn like the side product, and shown after its heater.
        const auto drawn = streams::read(column.host.stream("SIDE"));
        // The draw has the enthalpy per mole of the side product. Multiplied by the pumparound's
        // flow and increased by the heater's duty, this gives the enthalpy of the return.
        EXPECT_NEAR(shown.enthalpy, drawn.enthalpy * made.pumparound / drawn.total + made.pumparoundDuty, 1e-3);
    }
}

/// A return can be shown upstream or downstream of its exchanger.
TEST(Results, ShowReturnsWhereTheModelShowsThem) {
    TowerInput input = defaultCrudeTower();
    // Part of the second stripper's bottoms returns to stage 20 through a cooler. This makes the
    // state before the cooler differ from the one after it.
    input.strippers[1].bottomsReturn = {.stage = 20, .flow = {.mole = 0.01}, .duty = -3e5};
    input.pseudoStreams = {{.id = "PADRAW", .what = devhost::PseudoStream::PumparoundDraw, .pumparound = 1},
                           {.id = "PARETURN", .what = devhost::PseudoStream::PumparoundReturn, .pumparound = 1},
                           {.id = "BOTTOMS", .what = devhost::PseudoStream::StripperBottoms, .stripper = 2}};
    // The missing value stands for an input that doesn't choose. The test doesn't say which side
    // belongs to which number, but the stream and the equation model must agree on it.
    for (const Int state : {missingInt(), Int{1}, Int{2}}) {
        SCOPED_TRACE(state);
        devhost::Tower tower(input);
        tower.view().stripperGrid(StripperStreamState)(2, 1) = state;
        tower.run(library());
        ASSERT_TRUE(solved(tower));
        devhost::EquationRun model(tower, library());
        ASSERT_TRUE(model.initialise());
        for (const auto& shown : input.pseudoStreams) {
            const Int port =
                tower.ints(OutletPorts)[(tower.outlet(shown.id) - 1) * tower.integer(OutletPortWords) + 1];
            EXPECT_NEAR(streams::read(tower.stream(shown.id)).T, model.x()[port + 1], 1e-3)
                << model.variableName(port + 1);
        }
    }
}

TEST(Results, RecordThePhasesOfAShownPumparound) {
    // This duty makes the return boil, so its recorded vapour fraction isn't trivially zero.
    const HandMade made{.pumparoundDuty = 3e6};
    TowerInput input = describe(made);
    input.pseudoStreams = {{.id = "DRAW", .what = devhost::PseudoStream::PumparoundDraw, .pumparound = 1},
                           {.id = "RETURN", .what = devhost::PseudoStream::PumparoundReturn, .pumparound = 1}};
    SolvedByHand column(input, made);
    column.results();
    for (const char* id : {"DRAW", "RETURN"}) {
        const Int reference = column.host.stream(id);
        // The devhost records the calls to the host. The first argument identifies the stream,
        // which tells the calls for the draw and the return apart.
        const auto record = std::ranges::find_if(devhost::calls::all(), [&](const devhost::calls::Call& call) {
            return call.name == "QSU_PEQPT4" && call.arguments[0] == static_cast<Real>(reference);
        });
        // The iterator is used below, so the test has to stop if there was no such call.
        ASSERT_NE(record, devhost::calls::all().end()) << id;
        EXPECT_DOUBLE_EQ(record->arguments[1], streams::read(reference).T) << id;
        EXPECT_DOUBLE_EQ(record->arguments[3], streams::read(reference).vapourFraction) << id;
    }
}

/// These places don't exist. The streams must be empty, and nothing outside the column may be read.
TEST(Results, ShowNothingFromBeyondTheColumn) {
    const HandMade made;
    for (const Outlet shown : {Outlet{Outlet::Stage, 0}, Outlet{Outlet::Pumparound, 1000000000}}) {
        TowerInput input = describe(made);
        input.products.push_back({.id = "SHOWN", .stage = 2});
        SolvedByHand column(input, made);
        const Int outlet = column.host.outlet("SHOWN");
        column.block.ints(ProductStage)[outlet] = missingInt();
        // The impossible stage matters for the first case and the impossible pumparound number for
        // the second. Both numbers are far beyond the lists, so using one as an index would read
        // foreign memory.
        column.block.ints(PseudoStage)[outlet] = 1000000000;
        column.block.ints(PseudoPhase)[outlet] = Phase::Liquid;
        column.block.outletKinds()[2 * outlet - 1] = shown.kind;
        column.block.outletKinds()[2 * outlet] = shown.number;
        column.results();
        // The stream must remain without results. An empty stream that counts as calculated would
        // also be wrong.
        EXPECT_FALSE(streams::calculated(column.host.stream("SHOWN")));
    }
}

TEST(Results, HeatOutletsCarryTheDutiesAway) {
    const HandMade made;
    TowerInput input = describe(made);
    subcool(input);
    input.heatFeeds = {{.id = "HOTOIL", .duty = 3e6, .stage = 3}};
    // The first two outlets belong to stages. The third has none, as it is tied to the pumparound
    // below.
    input.heatProducts = {{.id = "COOLING", .stage = 1}, {.id = "OILBACK", .stage = 3}, {.id = "PAHEAT"}};
    input.pumparounds[0].heatProduct = "PAHEAT";
    SolvedByHand column(input, made);
    column.results();
    const auto duty = [&](const char* id) { return streams::duty(column.host.stream(id)); };
    const auto result = [&](RealList list) { return column.block.reals(list)[1]; };
    // A duty is negative if it takes heat from the column, while the outlet carries the same heat
    // as a positive amount. The condenser's outlet includes the subcooling.
    EXPECT_DOUBLE_EQ(duty("COOLING"), -result(CondenserDuty) - result(SubcoolingDuty));
    EXPECT_LT(result(SubcoolingDuty), 0);
    // The oil brings 3e6, the reboiler takes its duty from that, and the rest leaves with the
    // outlet.
    EXPECT_DOUBLE_EQ(duty("OILBACK"), 3e6 - result(ReboilerDuty));
    EXPECT_DOUBLE_EQ(duty("PAHEAT"), -made.pumparoundDuty);
}

/// A pumparound with only a flow runs through the heater or cooler of its return stage, but not through the
/// furnace. If both have a heat outlet, the duty must leave only once.
TEST(Results, APumparoundOfUnknownDutyHasItsStagesCooler) {
    constexpr int furnace = 24, cooled = 8;
    const struct {
        const char* name;
        int returnStage;
        Real fed;      // through the heat inlet of the stage
        Real duty;     // of the pumparound
        Real leaving;  // through the pumparound's heat outlet
    } cases[] = {
        {"cooled", cooled, 0, -20 * megawatt, 20 * megawatt},
        {"cooled beside a heat inlet", cooled, 5 * megawatt, -20 * megawatt, 25 * megawatt},
        {"beside the furnace", furnace, 0, 0, 0},
    };
    // The pairs say who has a heat outlet: the pumparound, both, or the stage. If both have one,
    // they share the heat between them.
    for (const auto& c : cases)
        for (const auto& [ofPumparound, ofStage] : {std::pair{true, false}, {true, true}, {false, true}}) {
            SCOPED_TRACE(std::string(c.name) + ", heat outlet of" + (ofPumparound ? " pumparound" : "") +
                         (ofStage ? " stage" : ""));
            TowerInput input = defaultCrudeTower();
            input.pumparounds[0].duty = {};
            input.pumparounds[0].returnStage = c.returnStage;
            // The heater is set so that heater and heat inlet together give -20 MW. With 5 MW fed,
            // it has to remove 25 MW, and this is what leaves through the pumparound's outlet.
            input.heaters = {{cooled, -20 * megawatt - c.fed}};
            input.heatFeeds = {{.id = "QIN", .duty = c.fed, .stage = cooled}};
            // The assignment names the outlet in the pumparound and gives the same name to the new
            // heat product, so the two can't differ.
            if (ofPumparound) input.heatProducts.push_back({input.pumparounds[0].heatProduct = "QPA"});
            if (ofStage) input.heatProducts.push_back({"QSTAGE", c.returnStage});
            input.pseudoStreams = {
                {.id = "DRAW", .what = devhost::PseudoStream::PumparoundDraw, .pumparound = 1},
                {.id = "RETURN", .what = devhost::PseudoStream::PumparoundReturn, .pumparound = 1}};
            devhost::Tower tower(input);
            tower.run(library());
            expectSolved(tower);
            const auto heat = [&](const char* id) { return streams::duty(tower.stream(id)); };
            const auto enthalpy = [&](const char* id) { return streams::read(tower.stream(id)).enthalpy; };
            EXPECT_NEAR(tower.reals(ConnectionDutyResult)[1], c.duty, 1);
            // The difference between the shown streams must agree with the stored duty. For the
            // pumparound beside the furnace both are zero.
            EXPECT_NEAR(enthalpy("RETURN") - enthalpy("DRAW"), c.duty, 1);
            const Real leaving = ofPumparound ? heat("QPA") : 0;
            EXPECT_NEAR(leaving, ofPumparound ? c.leaving : 0, 1);
            if (!ofStage) continue;
            // What leaves through both outlets together is the heat fed in less the duty of the
            // stage. If the pumparound's outlet has already taken its share, the stage's outlet
            // may carry only the rest.
            EXPECT_NEAR(leaving + heat("QSTAGE"), c.fed - tower.reals(StageDuty)[c.returnStage], 1);
        }
}

TEST(Results, SummariesAgreeWithTheStreams) {
    const HandMade made;
    SolvedByHand column(describe(made), made);
    column.results();
    // Index 1 is the main column.
    const auto summary = [&](SummaryBasis basis, SummaryRow row) {
        return column.block.reals(summaryList(basis, row))[1];
    };
    EXPECT_NEAR(summary(SummaryBasis::Mole, SummaryRow::RefluxRatio), made.reflux, 1e-12);
    // The ratio is the same by mass as by moles, because reflux and distillate have the same
    // composition here.
    EXPECT_NEAR(summary(SummaryBasis::Mass, SummaryRow::RefluxRatio), made.reflux, 1e-12);
    EXPECT_NEAR(summary(SummaryBasis::Mass, SummaryRow::Distillate),
                streams::read(column.host.stream("NAPHTHA")).massFlow(), 1e-9);
    EXPECT_NEAR(summary(SummaryBasis::Mass, SummaryRow::Bottoms),
                streams::read(column.host.stream("BOTTOMS")).massFlow(), 1e-9);
}

/// The furnace heats the stage that the crude enters. Its calculated duty must match the flow that the solver has
/// found.
TEST(Results, FollowAVariedFeed) {
    TowerInput input = devhost::defaultCrudeTower();
    // The specification asks for 571 on stage 18, and the solver meets it by changing the flow of
    // the crude between the two limits.
    input.specifications = {{.type = "TEMP",
                             .value = 571,
                             .stage = 18,
                             .vary = {.type = "MOLE-FEED", .feed = "CRUDE", .lower = 0.2, .upper = 2}}};
    const devhost::Library library;
    devhost::Tower tower(input);
    // The flow must be read before the run, which writes the found flow into the same stream.
    const Real given = streams::read(tower.stream("CRUDE")).total;
    tower.run(library);
    EXPECT_TRUE(solved(tower));
    // The solver must really have moved the feed. With an unchanged flow, a furnace duty based on
    // the old flow would close the balance as well.
    EXPECT_GT(std::abs(streams::read(tower.stream("CRUDE")).total - given), 1e-4 * given);
    const auto balance = devhost::balance(tower);
    // This solution comes from iterations and not by hand, so the limits are wider than the 1e-12
    // of the hand-made columns.
    EXPECT_LT(balance.components, 1e-8);
    EXPECT_LT(balance.enthalpy, 1e-8);
}
