// A depropaniser: a minimal example, to copy for your own tower:
//
//     cp examples/depropaniser.cpp examples/mine.cpp
//     scripts/run mine
//     scripts/run mine --report
//
// devhost/tower/description.h is the data sheet with all other input of a tower.
#include "devhost/tower/print.h"

using namespace devhost;

int main(int argc, char** argv) {
    constexpr double bar = 1e5;

    TowerInput t;
    t.components = {lightEnd("C2"), lightEnd("C3"), lightEnd("IC4"), lightEnd("NC4"), lightEnd("NC5")};
    t.feeds = {{.id = "FEED",
                .total = 0.1,                                 // kmol/s
                .fractions = {0.02, 0.35, 0.18, 0.30, 0.15},  // mole fractions, in the order of the components
                .temperature = 330,                           // K
                .pressure = 18 * bar,
                .stage = 12}};
    t.products = {{.id = "PROPANE", .stage = 1}, {.id = "BUTANES", .stage = 24}};

    t.stages = 24;  // the condenser is stage 1, the reboiler stage 24
    t.condenser = tower::Condenser::Total;
    t.reboiler = true;
    t.pressures = {{1, 16 * bar}, {24, 16.5 * bar}};

    // Two quantities fix the column. The specification changes the distillate flow until the propane contains 1 %
    // of isobutane.
    t.refluxRatio = {.mole = 3};
    t.distillate = {.mole = 0.037};
    t.specifications = {{.type = "MOLE-FRAC",
                         .value = 0.01,
                         .streams = {"PROPANE"},
                         .components = {"IC4"},
                         .vary = {.type = "MOLE-D"}}};
    return runAndPrint(t, {argc, argv});
}
