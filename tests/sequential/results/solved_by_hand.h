// A column of three stages with a solution made by hand: chosen products, and inner flows that balance them.
//
//     1  condenser: distillate, free water, perhaps vapour; a pumparound returns here
//     2  the feed; a side product and the pumparound are drawn
//     3  reboiler: bottoms
//
// The phases need no equilibrium: for any profile, the library must find duties and streams that close the
// balances.
#pragma once

#include <numeric>

#include "block/words/results.h"
#include "devhost/host/streams.h"
#include "devhost/tower/results.h"
#include "entry/steps.h"
#include "tests/sequential/prepared_tower.h"

namespace devhost {

using Flows = std::vector<double>;  // water, pentane, naphtha

inline double total(const Flows& f) {
    return std::accumulate(f.begin(), f.end(), 0.0);
}
inline Flows operator+(Flows a, const Flows& b) {
    for (std::size_t c = 0; c < a.size(); ++c) a[c] += b[c];
    return a;
}
inline Flows operator*(double factor, Flows a) {
    for (double& flow : a) flow *= factor;
    return a;
}

struct HandMade {
    Flows distillate = {0.001, 0.4, 0.1}, side = {0.0, 0.1, 0.2}, bottoms = {0.0, 0.05, 0.5}, vapour = {0, 0, 0};
    double waterToProduct = 0.05, waterToReflux = 0;
    double dissolved = 0;  // water that separates only after the distillate is subcooled
    double water1 = 0;     // free water that is drawn from the top stage, without a decant
    double water2 = 0;     // free water that is drawn from stage 2
    double reflux = 1.5;   // returning hydrocarbon liquid, relative to the distillate
    double pumparound = 0.2, pumparoundDuty = -2e6;

    Flows water(double flow) const { return {flow, 0, 0}; }
    Flows feed() const { return distillate + side + bottoms + vapour + water(waterToProduct + water1 + water2); }
};

inline TowerInput describe(const HandMade& made) {
    TowerInput t;
    t.components = {water(), lightEnd("NC5"), petroleumFraction("PC425", 425, 0.770)};
    const Flows feed = made.feed();
    t.feeds = {{.id = "FEED",
                .total = total(feed),
                .fractions = (1 / total(feed)) * feed,
                .temperature = 380,
                .pressure = 3e5,
                .stage = 2}};
    t.stages = 3;
    t.condenser = tower::Condenser::Total;
    t.reboiler = true;
    t.pressures = {{1, 1.5e5}, {3, 1.7e5}};
    t.freeWater = true;
    t.distillate = {.mole = total(made.distillate)};
    t.refluxRatio = {.mole = made.reflux};
    t.products = {{.id = "NAPHTHA", .stage = 1},
                  {.id = "WATER", .stage = 1, .phase = StreamPhase::FreeWater},
                  {.id = "SIDE", .stage = 2, .flow = {.mole = total(made.side)}},
                  {.id = "BOTTOMS", .stage = 3}};
    t.pumparounds = {{.id = "PA",
                      .drawStage = 2,
                      .returnStage = 1,
                      .flow = {.mole = made.pumparound},
                      .duty = made.pumparoundDuty}};
    return t;
}

class SolvedByHand : public tower::PreparedTower {
  public:
    SolvedByHand(const TowerInput& input, const HandMade& made) : PreparedTower(input) {
        if (tower::UDL14A(block) != 0 || tower::UDL14C(block) != 0 || tower::UDL14D(block) != 0)
            throw std::logic_error("the column can't be set up");
        solve(made);
    }

    void results() {
        tower::BlockRun run{block, 0};
        tower::writeResults(run);
    }

  private:
    void solve(const HandMade& made) {
        using namespace tower;
        // Apart from free water, all liquid from stage 2 has the composition of the side product.
        const Flows drawn2 = (1 + made.pumparound / total(made.side)) * made.side, down2 = 5.0 * made.side;
        const Flows returned = (made.pumparound / total(made.side)) * made.side;
        const Flows liquid1 = (1 + made.reflux) * made.distillate;
        const Flows water1 = made.water(made.waterToProduct + made.waterToReflux + made.water1);
        const Flows standing1 = liquid1 + made.water(made.water1);
        setStage(1, 330, standing1, standing1 + made.water(made.dissolved), made.vapour);
        const Flows liquid2 = drawn2 + down2 + made.water(made.water2);
        setStage(2, 390, liquid2, liquid2, made.vapour + liquid1 + water1 + (-1.0) * returned);
        setStage(3, 430, made.bottoms, made.bottoms, down2 + (-1.0) * made.bottoms);

        const auto drawn = block.rwork(LiquidDraw), onwards = block.rwork(LiquidGoingOn);
        drawn[1] = total(made.distillate);
        drawn[2] = total(drawn2);
        drawn[3] = 0;
        block.rwork(VapourDraw).fill(3, 0);
        for (Int stage = 1; stage <= 3; ++stage)
            onwards[stage] = 1 - drawn[stage] / block.reals(StageLiquid)[stage];
        block.rwork(VapourGoingOn).fill(3, 1);
        for (std::size_t c = 0; c < 3; ++c)
            block.reals(TopLiquidFraction)[static_cast<Int>(c) + 1] = made.distillate[c] / total(made.distillate);
        block.reals(ConnectionFlow)[1] = made.pumparound;
        block.reals(ConnectionDutyResult)[1] = made.pumparoundDuty;

        block.reals(HydrocarbonShare)[1] = 1 - made.water1 / total(standing1);
        if (made.water1 > 0) block.ints(WaterDrawItem)[1] = 1;
        block.reals(HydrocarbonShare)[2] = 1 - made.water2 / total(liquid2);

        CU_NTCM12[Ntcm12::WaterToProduct] = made.waterToProduct;
        CU_NTCM12[Ntcm12::WaterToReflux] = made.waterToReflux;
        CU_NTCM12[Ntcm12::WaterDissolved] = made.dissolved;
        CU_NTCM12[Ntcm12::WaterExtra] = 0;
        CU_NTCM13[Ntcm13::FreeWaterPresent] = logical(made.waterToProduct > 0);
        // The profile isn't in equilibrium, so the feed stage needs a heater. Marks its duty as varied.
        block.iwork(DutyFlag)[2] = -1;
    }

    /// The stage's liquid may have another composition than the leaving flow.
    void setStage(Int stage, double temperature, const Flows& leaving, const Flows& standing,
                  const Flows& vapour) {
        using namespace tower;
        for (const RealList list : {StageTemperature, StageLiquidTemperature, StageVapourTemperature})
            block.reals(list)[stage] = temperature;
        block.reals(StageLiquid)[stage] = total(leaving);
        block.reals(StageVapour)[stage] = total(vapour);
        for (std::size_t c = 0; c < 3; ++c) {
            const Int component = static_cast<Int>(c) + 1;
            block.composition(LiquidFraction)(stage, component) = standing[c] / total(standing);
            block.composition(VapourFraction)(stage, component) =
                total(vapour) > 0 ? vapour[c] / total(vapour) : 1.0 / 3;
        }
    }
};

}  // namespace devhost
