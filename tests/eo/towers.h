// The towers for tests of the equation-oriented model: a small one with each option in turn, and the variants of
// the example.
//
//     for (const ModelCase& c : modelCases()) {
//         SCOPED_TRACE(c.name);
//         ModelledTower t(c);              // solved by the column solver
//         ASSERT_TRUE(t.host.initialise());  // the host's requests, see devhost/tower/equation_run.h
//         const Model model(t.block);      // the library's own view
//     }
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <functional>
#include <ostream>
#include <stdexcept>
#include <string>
#include <vector>

#include "block/words/sizing.h"
#include "devhost/host/answers.h"
#include "devhost/host/messages.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/equation_run.h"
#include "eo/model.h"

namespace tower::test {

using devhost::TowerInput;

/// Eight stages, three hydrocarbons, total condenser and reboiler; distillate and reflux ratio are given.
inline TowerInput plainColumn() {
    using namespace devhost;
    TowerInput t;
    t.components = {lightEnd("NC5"), petroleumFraction("PC385", 385, 0.735),
                    petroleumFraction("PC465", 465, 0.798)};
    t.feeds = {
        {.id = "FEED", .total = 1, .fractions = {0.3, 0.3, 0.4}, .temperature = 400, .pressure = 3e5, .stage = 5}};
    t.products = {{.id = "TOP", .stage = 1}, {.id = "BOTTOM", .stage = 8}};
    t.stages = 8;
    t.reboiler = true;
    t.pressures = {{1, 2e5}, {8, 2.2e5}};
    t.distillate = {.mole = 0.3};
    t.refluxRatio = {.mole = 2};
    t.tolerance = 1e-10;
    return t;
}

/// The plain column with a varied feed. The column solver finds a flow of 1.02 kmol/s.
inline TowerInput columnWithVariedFeed() {
    TowerInput t = plainColumn();
    t.specifications = {{.type = "MOLE-FLOW",
                         .value = 0.72,
                         .streams = {"BOTTOM"},
                         .vary = {.type = "FEED-FLOW", .feed = "FEED"}}};
    return t;
}

/// The same size, but like a crude tower: a furnace heats the feed to stage 6, steam strips the bottom, and the
/// condenser decants the water.
inline TowerInput steamColumn() {
    using namespace devhost;
    TowerInput t = plainColumn();
    t.components.insert(t.components.begin(), water());
    t.components.push_back(petroleumFraction("PC645", 645, 0.895));
    t.feeds = {{.id = "FEED",
                .total = 1,
                .fractions = {0, 0.2, 0.25, 0.25, 0.3},
                .temperature = 420,
                .pressure = 6e5,
                .stage = 6,
                .place = FeedPlace::Furnace},
               {.id = "STEAM", .total = 0.1, .temperature = 530, .pressure = 4e5, .stage = 8}};
    t.products.push_back({.id = "WATER", .stage = 1, .phase = StreamPhase::FreeWater});
    t.freeWater = true;
    t.reboiler = false;
    t.refluxRatio = {};
    t.distillate = {.mole = 0.4};
    t.furnace = {.type = Furnace::Heater, .temperature = 475};
    return t;
}

/// Adds a stripper of three stages, fed from stage 3. It has steam if the column has free water, otherwise a
/// reboiler.
inline devhost::Stripper& addStripper(TowerInput& t) {
    devhost::Stripper stripper{.id = "STRIP",
                               .product = "SIDE",
                               .stages = 3,
                               .drawStage = 3,
                               .returnStage = 2,
                               .bottoms = {.mole = 0.08}};
    if (t.freeWater) {
        t.feeds.push_back({.id = "SIDESTM", .total = 0.02, .temperature = 530, .pressure = 4e5});
        stripper.steam = "SIDESTM";
    } else {
        stripper.reboilerDuty = 5e5;
    }
    return t.strippers.emplace_back(stripper);
}

/// Adds a pumparound from stage 4 to stage 3, by flow and duty.
inline devhost::Pumparound& addPumparound(TowerInput& t) {
    return t.pumparounds.emplace_back(
        devhost::Pumparound{.id = "PA", .drawStage = 4, .returnStage = 3, .flow = {.mole = 0.2}, .duty = -1e6});
}

struct ModelCase {
    std::string name;
    std::function<TowerInput()> base;
    std::function<void(TowerInput&)> change = [](TowerInput&) {};
    /// Sets devhost's answers, since each new flowsheet resets them.
    std::function<void(devhost::Answers&)> answer = [](devhost::Answers&) {};

    TowerInput input() const {
        TowerInput changed = base();
        change(changed);
        return changed;
    }
    friend void PrintTo(const ModelCase& c, std::ostream* out) { *out << c.name; }
};

const std::vector<ModelCase>& modelCases();

inline const ModelCase& modelCase(const std::string& name) {
    for (const ModelCase& c : modelCases())
        if (c.name == name) return c;
    throw std::invalid_argument("there is no case " + name);
}

/// Returns the name of a case as the name of a test, which has only letters, digits and underscores.
inline std::string testName(const testing::TestParamInfo<ModelCase>& tested) {
    std::string name = tested.param.name;
    std::ranges::replace_if(
        name, [](unsigned char c) { return !std::isalnum(c); }, '_');
    return name;
}

/// A tower after its sequential run or, with OnlyChecked, after its input check, without the messages. Only the
/// model uses the thermal efficiencies.
struct ModelledTower {
    enum Start { Solved, OnlyChecked };
    explicit ModelledTower(const ModelCase& c, Start start = Solved);
    explicit ModelledTower(const std::string& name) : ModelledTower(modelCase(name)) {}
    explicit ModelledTower(const TowerInput& input, Start start = Solved)
        : ModelledTower(ModelCase{"", [&] { return input; }}, start) {}

    devhost::Library library;
    devhost::Tower tower;
    devhost::EquationRun host{tower, library};
    const ColumnBlock block = tower.view();
};

}  // namespace tower::test
