// One data sheet is one tower, whoever solves it: the host's column solver, the host's equation-oriented solver from
// a disturbed start, or the Newton solve inside the block.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <ostream>
#include <string>
#include <vector>

#include "block/words/results.h"
#include "devhost/column/host_solver.h"
#include "devhost/host/calls.h"
#include "devhost/host/streams.h"
#include "devhost/tower/results.h"
#include "devhost/tower/simultaneous.h"
#include "tests/common.h"
#include "tests/eo/towers.h"
#include "tests/whole_tower/data_sheets.h"
#include "towermod/towermod.h"

namespace tower::test {
namespace {

using namespace devhost;
using whole_tower::DataSheet;
using T = TowerInput;

constexpr Real same = 1e-5;
const auto plain = plainColumn, steam = steamColumn;

/// Input that is legal, but that the model may easily read in another way than the sequential run.
const std::vector<DataSheet> unusualInput = {
    {"AsItIs", plain, [](T&) {}},
};

/// Where it is the host's column solver that has to mean by the input what the model means.
const std::vector<DataSheet> askedOfTheSolver = {
    {"AsItIs", steam, [](T&) {}},
};

/// Data sheets of which the model makes another tower, as the README tells.
const std::map<std::string, const char*> exceptions = {};

std::string said() {
    std::string text;
    for (const auto& message : messages::all())
        for (const std::string& line : message.lines) text += "\n" + line;
    return text;
}

/// What a calculated tower shows. It outlasts the host, which starts anew with the next tower.
class Solution {
  public:
    explicit Solution(Tower& tower) : outlets_(tower), balance_(balance(tower)) {
        const Int stages = tower.view().totalStages;
        for (Int stage = 1; stage <= stages; ++stage) {
            states_["temperature " + std::to_string(stage)] = tower.reals(StageTemperature)[stage];
            states_["pressure " + std::to_string(stage)] = tower.reals(StagePressure)[stage];
        }
        for (const TowerDuty& duty : duties(tower)) {
            duties_[duty.name] += duty.watts;
            largestDuty_ = std::max(largestDuty_, std::abs(duty.watts));
        }
    }

    void expectClosed() const {
        EXPECT_LT(balance_.components, same);
        EXPECT_LT(balance_.enthalpy, same);
    }

    void expectLike(Solution other) {
        expectClosed();
        EXPECT_LT(outlets_.differenceTo(other.outlets_), same);
        for (const auto& [name, value] : other.states_) EXPECT_NEAR(states_[name], value, same * value) << name;
        for (const auto& [name, duty] : duties_) other.duties_.try_emplace(name, 0);
        for (const auto& [name, duty] : other.duties_)
            EXPECT_NEAR(duties_[name], duty, same * other.largestDuty_) << name;
    }

  private:
    Outlets outlets_;
    BlockBalance balance_;
    std::map<std::string, Real> states_, duties_;
    Real largestDuty_ = 1;
};

/// A host ties a stream to the variable on its port.
void expectHeatInletsOnTheirPorts(Tower& tower, const EquationRun& model) {
    for (const HeatFeed& heat : tower.input().heatFeeds) {
        Int port = tower.inlet(heat.id), first = 0, last = 0;
        TOWRUTL_SIN_VLOC(&tower.call.block, &port, &first, &last);
        if (heat.stage != 0) {
            EXPECT_NE(first, 0) << heat.id;
        }
        if (first == 0) continue;
        EXPECT_NEAR(model.x()[first], heat.duty, same * std::abs(heat.duty)) << heat.id;
        EXPECT_EQ(model.fixed()[first], 1) << heat.id;
    }
}

class ThreeRoads : public testing::TestWithParam<DataSheet> {};

TEST_P(ThreeRoads, LeadToOneTower) {
    if (const auto exception = exceptions.find(GetParam().name); exception != exceptions.end())
        GTEST_SKIP() << exception->second;
    T input = GetParam().input();
    Tower tower(input);
    tower.run(library());
    ASSERT_EQ(tower.status(), 0) << whyNotSolved() << said();
    const Solution sequential(tower);
    sequential.expectClosed();

    [&] {
        SCOPED_TRACE("by the host's equation-oriented solver");
        EquationRun model(tower, library());
        ASSERT_TRUE(model.initialise() && model.status() == 0) << said();
        disturb(model, 0.002);
        ASSERT_TRUE(solveModel(model).converged) << said();
        expectHeatInletsOnTheirPorts(tower, model);
        ASSERT_TRUE(model.copyBack() && model.status() == 0) << said();
        Solution(tower).expectLike(sequential);
    }();

    SCOPED_TRACE("by the Newton solve");
    const int tray = input.stages - 1;
    input.thermalEfficiencies = {{tray, tray, 0.9999999}};
    Tower thermal(input);
    thermal.run(library());
    ASSERT_EQ(thermal.status(), 0) << said();
    ASSERT_GT(calls::count("NMX_NSOLVE"), 0);
    Solution(thermal).expectLike(sequential);
}

const auto byName = [](const auto& tested) { return std::string(tested.param.name); };
INSTANTIATE_TEST_SUITE_P(UnusualInput, ThreeRoads, testing::ValuesIn(unusualInput), byName);
INSTANTIATE_TEST_SUITE_P(AskedOfTheSolver, ThreeRoads, testing::ValuesIn(askedOfTheSolver), byName);
INSTANTIATE_TEST_SUITE_P(DataSheets, ThreeRoads, testing::ValuesIn(whole_tower::dataSheets()), byName);

}  // namespace
}  // namespace tower::test
