// The results of a solved column must close the balances of the whole block, whatever becomes of its water, and
// tell honestly what could not be found.
#include <gtest/gtest.h>

#include <algorithm>

#include "devhost/host/answers.h"
#include "tests/sequential/results/solved_by_hand.h"

using namespace tower;
using devhost::HandMade;
using devhost::SolvedByHand;
using devhost::TowerInput;
namespace streams = devhost::streams;

namespace {

void withoutWaterProduct(TowerInput& t) {
    t.products.erase(t.products.begin() + 1);
}
void subcool(TowerInput& t) {
    t.condenser = Condenser::Subcooled;
    t.condenserTemperature = 310;
}

}  // namespace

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
             t.products.push_back({.id = "OFFGAS", .stage = 1, .phase = devhost::StreamPhase::Vapour});
         }},
        {"no pumparound duty", {.pumparoundDuty = 0}, [](TowerInput&) {}},
    };
    for (const auto& c : cases) {
        TowerInput input = describe(c.made);
        c.change(input);
        SolvedByHand column(input, c.made);
        column.results();
        const auto balance = devhost::balance(column);
        EXPECT_LT(balance.components, 1e-12) << c.name;
        EXPECT_LT(balance.enthalpy, 1e-12) << c.name;
    }
}
