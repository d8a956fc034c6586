// Heating and cooling curves, compared with their column.
#include "devhost/report/curves.h"

#include <numeric>

#include "block/products.h"
#include "block/words/results.h"
#include "block/words/strippers.h"
#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/messages.h"
#include "devhost/host/output_units.h"
#include "devhost/host/strict.h"
#include "devhost/tower/crude_tower.h"
#include "host/ku.h"
#include "host/report/heat_curves.h"
#include "tests/report/printed.h"
#include "tests/towers.h"

namespace printed {
namespace {

constexpr Exchanger Reboiler = Exchanger::Reboiler, StripperReboiler = Exchanger::StripperReboiler;
using report::Curve;

// Takes the tower by value, so the caller's input stays as it was and can be used again with other
// curves.
TowerInput asking(TowerInput t, std::vector<HeatingCurve> curves) {
    t.report.curves = std::move(curves);
    return t;
}

// Clears the recorded curves, calls and messages, then makes the curves of a solved tower. Making
// them must leave the tower's status as it was, also where a curve fails. The reference returned
// is to the shared record, which the next call clears: copy the curves to compare two runs.
const std::vector<Curve>& curvesOf(Tower& tower) {
    report::clear();
    calls::clear();
    messages::clear();
    const Int status = tower.status();
    tower.heatingCurves(library());
    EXPECT_EQ(tower.status(), status);
    EXPECT_EQ(HDB_ERRTWO[ErrorWord::Keyword], 0);
    EXPECT_EQ(strict::complaints(), Lines{});
    return report::curves();
}

/// Expects that the curve starts with one phase of a stage, and ends at the outlet temperature that the library
/// has passed to the host.
void expectInlet(Tower& tower, const Curve& curve, Int stage, bool vapour) {
    // Stages are numbered through all sections, so a stage of a stripper comes after those of the
    // main column. The table is read by stage and component, both from 1, while the curve's flows
    // start at 0.
    const Table<Real> fractions(tower.reals(vapour ? VapourFraction : LiquidFraction), tower.view().totalStages);
    const Real flow = tower.reals(vapour ? StageVapour : StageLiquid)[stage];
    // The tolerance is relative to the whole flow, so that a component with little or no flow can
    // be compared too.
    for (Int c = 1; c <= std::ssize(curve.flows); ++c)
        EXPECT_NEAR(curve.flows[c - 1], flow * fractions(stage, c), 1e-6 * flow) << c;
    EXPECT_NEAR(curve.inlet.T, tower.reals(StageTemperature)[stage], 0.01);
    EXPECT_EQ(curve.inlet.P, tower.reals(StagePressure)[stage]);
    // The flag serves as the expected fraction: 1 for a vapour, 0 for a liquid.
    EXPECT_NEAR(curve.inlet.vapourFraction, vapour, 1e-4);
    EXPECT_NEAR(curve.points.back().T, curve.outlet.T, 0.01);
}

// The inlet is the vapour that rises from stage 2, whatever leaves the condenser: liquid alone,
// liquid and vapour, or a product taken as total vapour. The outlet is at the temperature of stage
// 1.
TEST(HeatCurves, ACondenserTakesTheVapourOfStageTwo) {
    TowerInput partial = towers::depropaniser();
    partial.condenser = tower::Condenser::PartialBoth;
    partial.vapourFraction = {.mole = 0.3};
    partial.products.push_back({.id = "GAS", .stage = 1, .phase = StreamPhase::Vapour});
    TowerInput inTotal = partial;
    // The phase is a code of the library, hence the cast.
    inTotal.products.back().phase = static_cast<StreamPhase>(Phase::TotalVapour);
    for (const TowerInput& t : {towers::depropaniser(), partial, inTotal, defaultCrudeTower()}) {
        Reported tower(asking(t, {{Exchanger::Condenser}}));
        const Curve curve = curvesOf(tower).at(0);
        expectInlet(tower, curve, 2, true);
        EXPECT_NEAR(curve.outlet.T, tower.reals(StageTemperature)[1], 0.01);
        // With free water the host is told to look for a water phase as well, code 12 instead of
        // 2.
        EXPECT_EQ(curve.phaseCode, t.freeWater ? 12 : 2);
    }
}

TEST(HeatCurves, OfASubcooledCondenserRunOnToTheColdLiquid) {
    Reported tower(asking(smallCrudeTower(), {{Exchanger::Condenser}}));
    // The curves are read from the record directly, since calling curvesOf would make them anew.
    reportOf(tower);  // also makes the curves; the column lacks a component of the flowsheet
    const Curve curve = report::curves().at(0);
    expectInlet(tower, curve, 2, true);
    EXPECT_EQ(curve.outlet.T, 320);
    // The curve runs past condensation to the colder liquid, so its duty is the sum of both parts.
    // The condenser duty alone would leave out the subcooling.
    EXPECT_EQ(curve.duty, tower.reals(CondenserDuty)[1] + tower.reals(SubcoolingDuty)[1]);
}

TEST(HeatCurves, AReboilerTakesTheLiquidThatComesDown) {
    TowerInput t = asking(towers::depropaniser(), {{Reboiler}});
    // The pumparound draws from the bottom stage 24. The inlet must still be the liquid that
    // leaves stage 23.
    t.pumparounds = {{.id = "PA", .drawStage = 24, .returnStage = 20, .flow = {.mole = 0.02}, .duty = -5e4}};
    Reported column(t);
    // The phase given for the bottoms product changes after the tower is solved. The inlet of the
    // reboiler may not depend on it.
    for (const Int bottoms : {Phase::Liquid, Phase::FirstLiquid, Phase::TotalLiquid}) {
        SCOPED_TRACE(bottoms);
        column.ints(ProductPhase)[column.outlet("BUTANES")] = bottoms;
        expectInlet(column, curvesOf(column).at(0), 23, false);
    }

    // The second stripper is section 3, as the main column is section 1. Its stages follow the 28
    // of the main column and the 4 of the first stripper, so 28 + 4 + 3 = 35 is its third stage,
    // from which the reboiler's liquid comes.
    Reported crude(asking(crudeTower("reboiler"), {{StripperReboiler, 2}}));
    crude.reals(ReboilerDuty)[3] = missingReal();  // the curve must use the entered duty
    crude.ints(PumparoundDrawStage)[1] = 4;        // stage 4 of the main column, not of the stripper
    const Curve curve = curvesOf(crude).at(0);
    expectInlet(crude, curve, 28 + 4 + 3, false);
    EXPECT_EQ(curve.section, 3);
    // This is the duty entered, since the calculated one was set to missing above.
    EXPECT_EQ(curve.duty, 2e6);
}

TEST(HeatCurves, APumparoundChangesItsEnthalpyByItsDuty) {
    // Asks for the curves in the reverse order of the pumparounds. The loop therefore finds the
    // expected values by the number that a curve carries.
    TowerInput t = asking(defaultCrudeTower(), {{Exchanger::Pumparound, 2}, {Exchanger::Pumparound, 1}});
    // Pumparound 1 gets a temperature instead of a duty, so its duty is a result of the tower and
    // must be read from there.
    t.pumparounds[0].duty.reset();
    t.pumparounds[0].temperature = 400;
    Reported tower(t);
    for (const Curve& curve : curvesOf(tower)) {
        const Real duty = tower.reals(ConnectionDutyResult)[curve.pumparound];
        EXPECT_LT(duty, -1e7);
        EXPECT_EQ(curve.duty, duty);
        // The duties are negative, and the minus sign makes the tolerance positive.
        EXPECT_NEAR(curve.outlet.enthalpy - curve.inlet.enthalpy, duty, -1e-5 * duty);
        EXPECT_EQ(curve.phaseCode, curve.pumparound == 1 ? 1 : 2);
        EXPECT_EQ(curve.onePhase, curve.pumparound == 1 ? 2 : 1) << "a liquid";
    }
    EXPECT_EQ(report::curves().size(), 2u);
    EXPECT_EQ(calls::last("VLQ_FLASH").arguments[1], 2) << "the inlet boils";
    // Belongs to the curve of pumparound 1, which is asked for last, as do the arguments of the
    // last flash.
    EXPECT_EQ(calls::last("HTC_HCVINT").arguments, (std::vector<Real>{19, 2, 2, 0}));
}

TEST(HeatCurves, ASideReboilerBoilsAlsoWhereItsTemperatureIsGiven) {
    TowerInput t = asking(towers::depropaniser(), {{Exchanger::Pumparound, 1}});
    // Liquid drawn from stage 18 returns 4 K hotter. Leaving a stage, it is at its boiling point,
    // so the heating evaporates part of it and the curve needs two phases.
    t.pumparounds = {
        {.id = "HOT", .drawStage = 18, .returnStage = 17, .flow = {.mole = 0.02}, .temperatureChange = 4}};
    Reported tower(t);
    const Curve curve = curvesOf(tower).at(0);
    EXPECT_EQ(curve.phaseCode, 2) << "a host that is told of one phase doesn't look for a second";
    EXPECT_GT(curve.outlet.vapourFraction, 0.1);
    EXPECT_NEAR(curve.outlet.enthalpy - curve.inlet.enthalpy, curve.duty, 1e-4 * curve.duty);
}

// Fills the words of the second curve with distinct numbers and follows them into the arguments of
// the host. Both curves are of the same reboiler, so values taken from the first one would show.
TEST(HeatCurves, HandTheHostTheirOwnInput) {
    Reported tower(asking(crudeTower("reboiler"), {{StripperReboiler, 2}, {StripperReboiler, 2}}));
    // Each item of the second curve has its number as value. Two lists use the words of other items.
    const HeatCurve second{tower.view(), curveSentences[3], 2};
    // Items 3 and 8 are real words and the others integers. The two lists of values are left out
    // here, as they refer to words and hold no plain numbers.
    for (Int item = 1; item <= 19; ++item) {
        if (item == 3 || item == 8)
            second.real(item) = static_cast<Real>(item);
        else if (item != HeatCurve::RealValues && item != HeatCurve::IntValues)
            second.integer(item) = item;
    }
    // Makes a list of one value. The word after the count gets the position of the item's word,
    // and the + 1 moves it from the first curve to the second. In the items below, the lists then
    // appear as a count of 1 followed by 8, and a count of 1 followed by 19.
    const auto borrow = [&](Int list, Int item) {
        second.count(list) = 1;
        (&second.count(list))[1] = tower.call.ints[StripperCurve + item - 1] + 1;
    };
    borrow(HeatCurve::RealValues, 8);
    borrow(HeatCurve::IntValues, 19);
    // There are six option words for each stage, so 6 * 35 + 1 is the first word of stage 36, the
    // one after the stage whose liquid feeds the reboiler.
    Int* const options = &tower.ints(StageOptions)[6 * (28 + 4 + 3) + 1];
    *options = 77;

    const Curve curve = curvesOf(tower).at(1);
    EXPECT_EQ(curve.items,
              (std::vector<Real>{1, 2, 3, 4, 1, 8, 1, 19, 7, 8, 16, 9, 10, 19, 14, 17, 18, 11, 12, 13, 15}));
    // Compares pointers: the host gets the tower's own option words. The 77 written there comes
    // back as the last argument of the flash.
    EXPECT_EQ(curve.propertyOptions, options);
    EXPECT_EQ(curve.onePhase, 1);
    EXPECT_EQ(curve.iterationLimit, tower.integer(FlashIterations));
    EXPECT_EQ(curve.tolerance, tower.real(FlashTolerance));
    // The curve passes the tower's iteration limit unchanged, but a tenth of its tolerance.
    EXPECT_EQ(calls::last("VLQ_FLASH").arguments,
              (std::vector<Real>{1, 2, curve.inlet.P, -curve.duty, 1, static_cast<Real>(curve.iterationLimit),
                                 0.1 * curve.tolerance, 77}));
    EXPECT_EQ(calls::last("HTC_HCVINT").arguments, (std::vector<Real>{20, 2, 0, 2}));
}

TEST(HeatCurves, WithWaterOnTheStagesLeaveTheDecantOutAndFlashAllWithWater) {
    Reported tower(asking(defaultCrudeTower(), {{Exchanger::Condenser}, {Exchanger::Pumparound, 1}}));
    const auto total = [](const Curve& curve) {
        return std::accumulate(curve.flows.begin(), curve.flows.end(), 0.0);
    };
    // Summed at once, because the next call of curvesOf clears the curve.
    const Real withDecant = total(curvesOf(tower).at(0));
    // With this flag set, the condenser curve's flow is the liquid of stage 1 without the decanted
    // water, at least 1 % less than before. The pumparound's curve then takes water into account,
    // code 12.
    tower.integer(StageWaterReported) = 1;
    const std::vector<Curve> curves = curvesOf(tower);
    EXPECT_NEAR(total(curves.at(0)), tower.reals(StageLiquid)[1], 1e-9);
    EXPECT_LT(total(curves.at(0)), 0.99 * withDecant);
    EXPECT_EQ(curves.at(1).phaseCode, 12);
}

// Two exchangers with two flashes each make 4 calls for three curves, since the second condenser
// curve uses the results of the first.
TEST(HeatCurves, OfOneExchangerShareItsFlashesUnlessThoseFailed) {
    Reported tower(asking(towers::depropaniser(), {{Exchanger::Condenser}, {Exchanger::Condenser}, {Reboiler}}));
    const std::vector<Curve> good = curvesOf(tower);
    ASSERT_EQ(good.size(), 3u);
    EXPECT_EQ(calls::count("VLQ_FLASH"), 4);
    // The outlet is flashed before the inlet. With no good flash first the outlet fails, with one
    // the inlet. The next condenser curve then repeats both flashes: 1 + 2 + 2 = 5 calls, or 2 + 2
    // + 2 = 6.
    for (const bool atInlet : {false, true}) {
        answers().goodFlashes = atInlet;
        answers().failingFlashes = 1;
        const std::vector<Curve> curves = curvesOf(tower);
        EXPECT_EQ(calls::count("VLQ_FLASH"), 5 + atInlet);
        // The failed curve is left out and the others keep their numbers, so the first one
        // recorded has number 2.
        ASSERT_EQ(curves.size(), 2u);
        EXPECT_EQ(curves[0].number, 2);
        EXPECT_EQ(curves[0].inlet.T, good[1].inlet.T);
        EXPECT_TRUE(
            holds(words(messages::all().at(0).lines), atInlet ? "INLET STREAM FLASH" : "OUTLET STREAM FLASH"));
    }
}

TEST(HeatCurves, DontTakeTheStreamThatAnotherOneHasSpoilt) {
    constexpr auto pumparound = Exchanger::Pumparound;
    Reported tower(asking(defaultCrudeTower(), {{pumparound, 1}, {pumparound, 2}, {pumparound, 1}}));
    // The two flashes of the first curve succeed, and the first one of pumparound 2 fails. The
    // third curve returns to pumparound 1 and must have its flows, with nothing left over from the
    // curve that failed.
    answers().goodFlashes = 2;
    answers().failingFlashes = 1;
    const std::vector<Curve> curves = curvesOf(tower);
    ASSERT_EQ(curves.size(), 2u);
    EXPECT_EQ(curves[1].flows, curves[0].flows);
}

// A reboiler curve without a stripper number gives message 1 and is still made. A stripper or
// pumparound that the tower doesn't have, or a pumparound curve without a number, gives a message
// and no curve.
TEST(HeatCurves, ReportAMissingExchanger) {
    const struct {
        HeatingCurve curve;
        std::vector<Int> messages;
        std::size_t curves;
    } cases[] = {{{StripperReboiler}, {1}, 1},
                 {{StripperReboiler, 2}, {2}, 0},
                 {{StripperReboiler, -1}, {2}, 0},
                 {{Exchanger::Pumparound}, {3}, 0},
                 {{Exchanger::Pumparound, 2}, {3}, 0}};
    for (const auto& c : cases) {
        Reported tower(asking(smallCrudeTower(), {c.curve}));
        EXPECT_EQ(curvesOf(tower).size(), c.curves);
        EXPECT_EQ(messageNumbers(), c.messages);
    }
    // These are the messages of the last case. They outlive its tower, as just the next curvesOf
    // clears them.
    EXPECT_EQ(messages::all().at(0).lines, (Lines{"STREAM NUMBER NOT SPECIFIED FOR PA-HCURVE CURVE",
                                                  "NUMBER \"        1\".  THIS CURVE WILL NOT BE GENERATED"}));
}

TEST(HeatCurves, NameTheStripperWithoutAReboiler) {
    TowerInput t = asking(twoStrippers(), {{StripperReboiler, 2}});
    // With a single stage the stripper has no reboiler, so there is a message instead of a curve.
    t.strippers[1].stages = 1;
    Reported tower(t);
    // With IDs the message names the stripper SECOND, without them by its number 2.
    for (const auto& [idsGiven, name] : {std::pair{1, "SECOND"}, {0, "2"}}) {
        tower.integer(StrippersHaveIds) = idsGiven;
        EXPECT_TRUE(curvesOf(tower).empty());
        EXPECT_EQ(messages::all().at(0).lines.at(1),
                  std::string("REB-HCURVE \"        1\" FOR STRIPPER \"") + name + '"');
    }
}

TEST(HeatCurves, NeedAFlowAndASolvedColumn) {
    Reported tower(asking(smallCrudeTower(), {{Exchanger::Pumparound, 1}}));
    // At this level the history gets lines at the start and end of the calculation. The unit is
    // cleared first, so that it holds the lines of this run alone.
    simulationLevel() = 4;
    clearUnits();
    curvesOf(tower);
    EXPECT_EQ(unitLines(HDB_GLOBAL[Global::HistoryUnit]),
              (Lines{"", "      BEGIN HCURVE CALCULATIONS FOR BLOCK TOWER   ", "",
                     "      BEGIN PA-HCURVE        1", "      END HCURVE CALCULATIONS FOR BLOCK TOWER   "}));

    // With this status the curves are skipped before the host is called at all, and the current
    // pumparound curve is left at 0.
    tower.view().status(StatusWord::Status) = -3;
    EXPECT_TRUE(curvesOf(tower).empty());
    EXPECT_EQ(calls::names(), Lines{});
    EXPECT_EQ(HTC_PASTHC[CurrentCurve::OfPumparound], 0);

    // Negative codes for which the curve is made all the same.
    for (const Int status : {-8, -9, -23, -24, -9995, -9996, -9997, -9998}) {
        tower.view().status(StatusWord::Status) = status;
        EXPECT_EQ(curvesOf(tower).size(), 1u) << status;
    }
    // A flow equal to the tolerance counts as none: no curve, no flash and no message. The status
    // is still the last one of the loop, for which a curve was made, so the flow is the reason.
    tower.reals(ConnectionFlow)[1] = zeroTolerance();
    EXPECT_TRUE(curvesOf(tower).empty());
    EXPECT_EQ(calls::count("VLQ_FLASH"), 0);
    EXPECT_TRUE(messages::all().empty());
}

}  // namespace
}  // namespace printed
