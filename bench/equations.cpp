// Times a residual request and a Jacobian request through the block entry, for the example tower and for larger
// ones. Run it with scripts/bench.
//
// Finite differences would need one residual request for each column group and one more. The Jacobian should take
// less than a fifth of that time, and less than ten times as long for eight times the stages.
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <stdexcept>
#include <string>

#include "devhost/host/calls.h"
#include "devhost/tower/crude_tower.h"
#include "devhost/tower/equation_run.h"

namespace {

using namespace devhost;
using Clock = std::chrono::steady_clock;

/// Splits the petroleum fractions in turn into two similar halves, until there are enough components.
TowerInput finer(TowerInput t, std::size_t components) {
    const std::size_t firstCut = 5, cuts = t.components.size() - firstCut;
    std::vector<double>& crude = t.feeds[0].fractions;
    for (std::size_t n = 0; t.components.size() < components; ++n) {
        const std::size_t c = firstCut + n % cuts, round = n / cuts + 1;
        const Component cut = t.components[c];
        const double shift = (round % 2 == 0 ? -4.0 : 4.0) * static_cast<double>(round);
        t.components.push_back(
            petroleumFraction("CUT" + std::to_string(n), cut.boilingPoint + shift, cut.gravity));
        crude.push_back(crude[c] /= 2);
    }
    return t;
}

/// Returns the time of the fastest of a few requests, in nanoseconds: other load of the machine only adds time.
template <class Request>
double fastest(Request request) {
    auto best = Clock::duration::max();
    for (int i = 0; i < 4; ++i) {
        calls::clear();
        const auto start = Clock::now();
        request();
        best = std::min(best, Clock::now() - start);
    }
    return std::chrono::duration<double, std::nano>(best).count();
}

struct Timing {
    double jacobian, overDifferences;
};

Timing measure(const std::string& name, const TowerInput& input) {
    const Library library;
    Tower tower(input);
    tower.run(library);
    EquationRun model(tower, library);
    const auto succeeds = [&](bool answered) {
        if (!answered || tower.status() != 0) throw std::runtime_error("the tower '" + name + "' fails");
    };
    model.initialise();
    // The times apply to the solution. Calculations with NaN could take a different time.
    const auto start = model.scaledResiduals();
    succeeds(!start.empty() && start[0].scaled < 1e-6);

    // Alternate the requests, so that both have the same load of the machine.
    double residuals = HUGE_VAL, jacobian = HUGE_VAL;
    for (const auto until = Clock::now() + std::chrono::seconds(1); Clock::now() < until;) {
        residuals = std::min(residuals, fastest([&] { succeeds(model.residuals()); }));
        jacobian = std::min(jacobian, fastest([&] { succeeds(model.jacobian()); }));
    }
    const auto nonzeros = static_cast<double>(model.nonzeros()), groups = static_cast<double>(model.groups());
    const double ratio = jacobian / ((groups + 1) * residuals);
    std::printf("%-18s %9.0f %7.0f %10.2f %10.2f %13.3f\n", name.c_str(), nonzeros, groups, residuals / nonzeros,
                jacobian / nonzeros, ratio);
    return {jacobian, ratio};
}

}  // namespace

int main() try {
    std::printf("%-18s %9s %7s %21s %13s\n", "", "", "", "ns per nonzero", "jacobian /");
    std::printf("%-18s %9s %7s %10s %10s %13s\n", "tower", "nonzeros", "groups", "residuals", "jacobian",
                "differences");
    const TowerInput example = defaultCrudeTower();
    const Timing first = measure("example", example);
    Timing tallest = first;
    double worst = first.overDifferences;
    for (const int times : {2, 4, 8}) {
        tallest = measure(std::to_string(times) + " x stages", taller(example, times));
        worst = std::max(worst, tallest.overDifferences);
    }
    for (const std::size_t components : {15u, 40u}) {
        const Timing wide = measure(std::to_string(components) + " components", finer(example, components));
        worst = std::max(worst, wide.overDifferences);
    }
    std::printf("jacobian / finite differences: %.3f\n", worst);
    std::printf("growth for 8 times the stages: %.2f\n", tallest.jacobian / first.jacobian);
} catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
}
