// A refinery crude tower, run as a host runs it: the library is loaded while the program runs, the tower is
// described in words, checked and calculated, and what it answers is printed. The last two lines tell how well the
// whole block closes, computed from nothing but its streams and duties; the exit status is 0 only when it
// converged and both are below 1e-6.
//
//     crude_tower [variant]
#include "devhost/tower/crude_tower.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>
#include <string>

#include "devhost/host/host.h"
#include "devhost/host/messages.h"
#include "devhost/host/streams.h"
#include "devhost/tower/results.h"
#include "devhost/tower/tower.h"

using namespace devhost;

namespace {

constexpr double zeroCelsius = 273.15, bar = 1e5, megawatt = 1e6, hour = 3600;

/// The temperature at which so much of the stream's volume has boiled off, component by component.
double boiledOff(const streams::Material& stream, double share) {
    double total = 0, boiled = 0;
    for (int c = 0; c < model().size(); ++c)
        total += stream.flows[static_cast<std::size_t>(c)] * model().liquidVolume(c);
    std::vector<int> order;
    for (int c = 0; c < model().size(); ++c) order.push_back(c);
    std::sort(order.begin(), order.end(),
              [](int a, int b) { return model()[a].boilingPoint < model()[b].boilingPoint; });
    for (const int c : order) {
        boiled += stream.flows[static_cast<std::size_t>(c)] * model().liquidVolume(c);
        if (boiled >= share * total) return model()[c].boilingPoint;
    }
    return 0;
}

void printStages(const Tower& tower) {
    std::printf("\nstage      T, C    P, bar   liquid, kmol/h   vapour, kmol/h\n");
    const auto T = tower.reals(tower::StageTemperature), P = tower.reals(tower::StagePressure);
    const auto L = tower.reals(tower::StageLiquid), V = tower.reals(tower::StageVapour);
    Int stage = 0;
    const auto section = [&](const std::string& name, Int stages) {
        std::printf("%s\n", name.c_str());
        for (Int i = 1; i <= stages; ++i) {
            ++stage;
            std::printf("%5d  %8.1f  %8.3f  %15.1f  %15.1f\n", static_cast<int>(i), T[stage] - zeroCelsius,
                        P[stage] / bar, L[stage] * hour, V[stage] * hour);
        }
    };
    section("main column", tower.input().stages);
    for (const Stripper& stripper : tower.input().strippers) section(stripper.id, stripper.stages);
    if (tower.input().furnace.type >= tower::Furnace::OwnStage) section("furnace", 1);
}

void printProducts(const Tower& tower) {
    std::printf("\nproduct    kmol/h       t/h    T, C   5 %%, C  95 %%, C\n");
    for (const Int outlet : tower.call.outletList) {
        if (!streams::isMaterial(outlet) || !streams::calculated(outlet)) continue;
        const streams::Material product = streams::read(outlet);
        std::printf("%-8s %8.1f  %8.2f  %6.1f  %7.1f  %7.1f\n", streams::id(outlet).c_str(), product.total * hour,
                    product.massFlow() * hour / 1000, product.T - zeroCelsius,
                    boiledOff(product, 0.05) - zeroCelsius, boiledOff(product, 0.95) - zeroCelsius);
    }
}

void printDuties(const Tower& tower) {
    std::printf("\nduty                 MW\n");
    for (const TowerDuty& duty : duties(tower))
        std::printf("%-16s %7.3f\n", duty.name.c_str(), duty.watts / megawatt);
}

}  // namespace

int main(int argc, char** argv) {
    try {
        const std::string variant = argc > 1 ? argv[1] : "crude";
        const Library library;
        Tower tower(crudeTower(variant));
        messages::echo(true);
        tower.run(library);

        if (!hasProducts(tower)) {
            std::printf("the library returned no products\n");
            return 1;
        }
        printStages(tower);
        printProducts(tower);
        printDuties(tower);

        const BlockBalance closure = balance(tower);
        std::printf("\ncomponent balance: %.1e\nenthalpy balance: %.1e\n", closure.components, closure.enthalpy);
        constexpr double closed = 1e-6;
        return tower.status() == 0 && closure.components < closed && closure.enthalpy < closed ? 0 : 1;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s; there are\n", error.what());
        for (const TowerVariant& variant : crudeTowerVariants())
            std::fprintf(stderr, "  %-14s %s\n", variant.name.c_str(), variant.description.c_str());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    return 1;
}
