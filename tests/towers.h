// Valid towers in addition to the crude unit, for tests that change one thing in them.
#pragma once

#include <string>

#include "devhost/tower/description.h"
#include "tests/common.h"

namespace towers {

using namespace devhost;

/// A column with only condenser and reboiler. 0.037 of its 0.1 kmol/s are propane and lighter.
inline TowerInput depropaniser(int stages = 24) {
    TowerInput t;
    t.components = {lightEnd("C2"), lightEnd("C3"), lightEnd("IC4"), lightEnd("NC4"), lightEnd("NC5")};
    t.feeds = {{.id = "FEED",
                .total = 0.1,
                .fractions = {0.02, 0.35, 0.18, 0.30, 0.15},
                .temperature = 330,
                .pressure = 18 * bar,
                .stage = stages / 2}};
    t.products = {{.id = "PROPANE", .stage = 1}, {.id = "BUTANES", .stage = stages}};
    t.stages = stages;
    t.reboiler = true;
    t.pressures = {{1, 16 * bar}, {stages, 16.5 * bar}};
    t.refluxRatio = {.mole = 3};
    t.distillate = {.mole = 0.037};
    return t;
}

/// Adds petroleum fractions to the first feed, in equal amounts and with boiling points at equal distances.
inline void addFractions(TowerInput& t, int count, double lightest, double heaviest) {
    t.feeds[0].fractions.resize(t.components.size());
    for (int i = 0; i < count; ++i) {
        const double boiling = lightest + (heaviest - lightest) * i / (count - 1);
        t.components.push_back(petroleumFraction("PC" + std::to_string(i), boiling, 0.5 + boiling / 1700));
        t.feeds[0].fractions.push_back(1.0 / count);
    }
}

/// Returns a naphtha splitter of any size.
inline TowerInput longTower(int stages, int components) {
    TowerInput t;
    t.feeds = {{.id = "FEED", .total = 1, .temperature = 400, .pressure = 3 * bar, .stage = stages / 2}};
    addFractions(t, components, 320, 470);
    t.products = {{.id = "LIGHT", .stage = 1}, {.id = "HEAVY", .stage = stages}};
    t.stages = stages;
    t.reboiler = true;
    t.pressures = {{1, 2 * bar}, {stages, 2.5 * bar}};
    t.refluxRatio = {.mole = 2};
    t.distillate = {.mole = 0.43};
    return t;
}

/// A tower without condenser and reboiler. Three pumparounds condense the gas oils. The overflash determines the
/// furnace's duty.
inline TowerInput vacuumTower() {
    TowerInput t;
    t.components = {water()};
    t.feeds = {{.id = "RESIDUE",
                .total = 0.2,
                .temperature = 600,
                .pressure = 2 * bar,
                .stage = 10,
                .place = FeedPlace::Furnace},
               {.id = "STEAM", .total = 0.06, .temperature = 620, .pressure = 4 * bar, .stage = 12}};
    addFractions(t, 10, 560, 920);
    t.products = {{.id = "OVERHEAD", .stage = 1, .phase = StreamPhase::Vapour},
                  {.id = "LVGO", .stage = 2, .flow = {.mole = 0.03}},
                  {.id = "MVGO", .stage = 5, .flow = {.mole = 0.04}},
                  {.id = "HVGO", .stage = 8, .flow = {.mole = 0.04}},
                  {.id = "VACRES", .stage = 12}};
    t.stages = 12;
    t.condenser = tower::Condenser::None;
    t.pressures = {{1, 0.05 * bar}, {12, 0.09 * bar}};
    t.furnace = {.type = tower::Furnace::Heater, .overflash = {.mole = 0.008}, .pressure = 0.1 * bar};
    t.pumparounds = {
        {.id = "TOPPA", .drawStage = 2, .returnStage = 1, .flow = {.mole = 0.10}, .duty = -6 * megawatt},
        {.id = "MIDPA", .drawStage = 5, .returnStage = 4, .flow = {.mole = 0.12}, .duty = -7 * megawatt},
        {.id = "LOWPA", .drawStage = 8, .returnStage = 7, .flow = {.mole = 0.10}, .duty = -6 * megawatt}};
    return t;
}

}  // namespace towers
