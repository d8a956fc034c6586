#include "devhost/column/start.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "devhost/thermo/flash.h"

namespace devhost {

namespace {

std::size_t index(int i) {
    return static_cast<std::size_t>(i);
}

/// The value of the condition that names just this quantity, or a default.
double conditionOn(const ColumnProblem& p, Measure::What what, int which, double otherwise) {
    for (const Condition& c : p.conditions)
        if (c.of.size() == 1 && c.per.empty() && c.of[0].what == what && c.of[0].which == which &&
            c.of[0].components.empty())
            return c.of[0].basis == Basis::Mole ? c.value : c.value / (c.of[0].basis == Basis::Mass ? 150 : 0.18);
    return otherwise;
}

struct Feeds {
    std::vector<double> z;  // all feeds together
    double flow = 0, enthalpy = 0;
    double vapour = 0;  // flow that enters as vapour
};

Feeds mix(const ColumnProblem& p) {
    Feeds all;
    all.z.assign(index(p.model.size()), 0);
    for (const ColumnFeed& f : p.feeds) {
        const double flow = std::accumulate(f.flows.begin(), f.flows.end(), 0.0);
        if (!(flow > 0)) continue;
        for (std::size_t c = 0; c < all.z.size(); ++c) all.z[c] += f.flows[c];
        all.flow += flow;
        all.enthalpy += f.enthalpy;
        all.vapour +=
            flow * flashPH(p.model, f.flows, p.stages[index(f.stage)].pressure, f.enthalpy / flow).vapourFraction;
    }
    return all;
}

/// The most volatile part of a mixture, or what is left without it.
std::vector<double> cut(const PropertyModel& model, const std::vector<double>& z, double amount, bool lightest) {
    std::vector<int> order(z.size());
    std::iota(order.begin(), order.end(), 0);
    std::sort(order.begin(), order.end(),
              [&](int a, int b) { return model[a].boilingPoint < model[b].boilingPoint; });
    if (!lightest) std::reverse(order.begin(), order.end());
    std::vector<double> part(z.size(), 0);
    for (const int c : order) {
        part[index(c)] = std::min(z[index(c)], amount);
        amount -= part[index(c)];
    }
    return part;
}

}  // namespace

void startProfile(const ColumnProblem& p, ColumnEquations& e) {
    const Feeds feeds = mix(p);
    const int sections = static_cast<int>(p.sections.size());
    const int last = p.lastStage(0);
    const auto draws = [&](int stage, Phase phase) {
        double drawn = 0;
        for (int j = 0; j < static_cast<int>(p.streams.size()); ++j) {
            const ColumnStream& s = p.streams[index(j)];
            if (s.from == stage && s.phase == phase && !s.rest)
                drawn += conditionOn(p, Measure::StreamFlow, j, 0.1 * feeds.flow);
        }
        return drawn;
    };

    // What leaves at the top: given, or what the feeds bring as vapour less the side draws.
    double side = 0;
    for (int j = 0; j < static_cast<int>(p.streams.size()); ++j)
        if (p.streams[index(j)].from > 0 && p.streams[index(j)].to < 0 && !p.streams[index(j)].rest)
            side += conditionOn(p, Measure::StreamFlow, j, 0.1 * feeds.flow);
    for (int k = 1; k < sections; ++k)
        for (int j = 0; j < static_cast<int>(p.streams.size()); ++j) {
            const ColumnStream& s = p.streams[index(j)];
            if (s.from <= last && s.to == p.firstStage(k) && s.phase == Phase::Liquid)
                side += conditionOn(p, Measure::StreamFlow, j, 0.1 * feeds.flow);
        }
    double distillate = -1, ratio = 2;
    for (const Condition& c : p.conditions) {
        const bool ofTop = std::all_of(c.of.begin(), c.of.end(), [&](const Measure& m) {
            return (m.what == Measure::RisingOn && m.which == 0) ||
                   (m.what == Measure::StreamFlow && p.streams[index(m.which)].from == 0 &&
                    p.streams[index(m.which)].to < 0);
        });
        if (ofTop && c.per.empty() && c.value > 0) {
            const Basis basis = c.of[0].basis;
            distillate = basis == Basis::Mole ? c.value : c.value / (basis == Basis::Mass ? 80 : 0.12);
        }
        if (c.of[0].what == Measure::RunningOn && c.of[0].which == 0 && !c.per.empty()) ratio = c.value;
    }
    const double bottoms = conditionOn(p, Measure::RunningOn, last, -1);
    if (distillate < 0 && bottoms > 0) distillate = feeds.flow - side - bottoms;
    if (distillate < 0) distillate = std::max(feeds.vapour - side, 0.3 * feeds.vapour);
    distillate = std::clamp(distillate, 0.02 * feeds.flow, 0.98 * feeds.flow);
    const double reflux = conditionOn(p, Measure::RunningOn, 0, ratio * distillate);

    // Temperatures: main column between top product and bottoms, side sections as the stage that feeds them.
    std::vector<double> T(p.stages.size(), 0);
    const double top = dewPoint(p.model, cut(p.model, feeds.z, distillate, true), p.stages[0].pressure).T;
    const double hot = flashPH(p.model, feeds.z, p.stages[index(last)].pressure, feeds.enthalpy / feeds.flow).T;
    const bool reboiled = !p.stages[index(last)].duty || *p.stages[index(last)].duty > 0;
    const double bottom =
        reboiled ? bubblePoint(
                       p.model,
                       cut(p.model, feeds.z, std::max(feeds.flow - distillate - side, 0.02 * feeds.flow), false),
                       p.stages[index(last)].pressure)
                       .T
                 : hot;
    for (int i = 0; i <= last; ++i)
        T[index(i)] = top + (std::max(bottom, top + 5) - top) * (last > 0 ? static_cast<double>(i) / last : 0);
    for (int k = 1; k < sections; ++k) {
        double inside = hot;
        for (const ColumnStream& s : p.streams)
            if (s.to == p.firstStage(k) && s.from <= last) inside = T[index(s.from)];
        for (int i = p.firstStage(k); i <= p.lastStage(k); ++i) T[index(i)] = inside;
    }

    // Vapour up and liquid down at a constant overflow: feeds join, draws and the distillate leave.
    std::vector<double> V(p.stages.size(), 0), L(p.stages.size(), 0);
    const double overhead = distillate + reflux;
    const double least = 0.05 * feeds.flow;
    for (int k = 0; k < sections; ++k) {
        double liquid = k == 0 ? reflux : 0;
        for (int i = p.firstStage(k); i <= p.lastStage(k); ++i) {
            for (const ColumnFeed& f : p.feeds)
                if (f.stage == i) {
                    const double flow = std::accumulate(f.flows.begin(), f.flows.end(), 0.0);
                    if (flow > 0)
                        liquid +=
                            flow * (1 - flashPH(p.model, f.flows, p.stages[index(i)].pressure, f.enthalpy / flow)
                                            .vapourFraction);
                }
            for (int j = 0; j < static_cast<int>(p.streams.size()); ++j)
                if (p.streams[index(j)].to == i && p.streams[index(j)].phase == Phase::Liquid)
                    liquid += conditionOn(p, Measure::StreamFlow, j, 0.1 * feeds.flow);
            const double drawn = i == 0 ? 0 : draws(i, Phase::Liquid);
            L[index(i)] = std::max(liquid, least + 1.2 * drawn);
            liquid = L[index(i)] - drawn;
        }
        for (int i = p.firstStage(k); i <= p.lastStage(k); ++i)
            V[index(i)] = k == 0 ? (i == 0 ? distillate : std::max(overhead, feeds.vapour)) : 0.3 * L[index(i)];
    }
    if (reboiled) {
        // Below the feeds the vapour is what the reboiler makes.
        int lowest = 0;
        for (const ColumnFeed& f : p.feeds) lowest = std::max(lowest, f.stage <= last ? f.stage : 0);
        for (int i = lowest; i <= last; ++i) V[index(i)] = std::max(overhead - feeds.vapour, 0.3 * feeds.flow);
    } else {
        int lowest = 0;
        double most = 0;
        for (const ColumnFeed& f : p.feeds) {
            const double flow = std::accumulate(f.flows.begin(), f.flows.end(), 0.0);
            if (f.stage <= last && flow > most) most = flow, lowest = f.stage;
        }
        for (int i = lowest + 1; i <= last; ++i) V[index(i)] = 0.2 * L[index(i)];
    }

    // A top stage whose condition says "no vapour" starts without any.
    for (const Condition& c : p.conditions)
        if (c.value == 0 && c.of.size() == 1 && c.of[0].what == Measure::RisingOn) V[index(c.of[0].which)] = 0;

    const auto better = [](const std::vector<double>& given, std::size_t i, double otherwise) {
        return i < given.size() && std::isfinite(given[i]) ? given[i] : otherwise;
    };
    for (std::size_t i = 0; i < p.stages.size(); ++i) {
        const int stage = static_cast<int>(i);
        T[i] = better(p.start.temperature, i, T[i]);
        L[i] = std::max(better(p.start.liquid, i, L[i]), 1e-6 * feeds.flow);
        V[i] = better(p.start.vapour, i, V[i]);
        e.unknowns[index(e.temperature(stage))] = std::clamp(T[i], 150.0, 1100.0);
        e.unknowns[index(e.ratio(stage))] = V[i] / L[i];
        if (e.vapourGain(stage) >= 0) e.unknowns[index(e.vapourGain(stage))] = 1;
    }

    for (int j = 0; j < static_cast<int>(p.streams.size()); ++j) {
        const ColumnStream& s = p.streams[index(j)];
        const double all = (s.phase == Phase::Liquid ? L : V)[index(s.from)];
        if (e.share(j) >= 0) {
            double flow = conditionOn(p, Measure::StreamFlow, j, 0.1 * feeds.flow);
            if (s.from == 0 && s.to < 0 && s.phase == Phase::Liquid)
                flow = V[0] > 0 ? std::min(flow, 0.5 * distillate) : distillate;
            const double most = index(j) < p.start.streamFlow.size() ? 1 : 0.9;
            flow = better(p.start.streamFlow, index(j), flow);
            e.unknowns[index(e.share(j))] = all > 0 ? std::clamp(flow / all, 0.0, most) : 0;
        }
        if (e.streamDuty(j) >= 0)
            e.unknowns[index(e.streamDuty(j))] = conditionOn(p, Measure::StreamDuty, j, 0) / e.dutyScale();
    }
    for (int i = 0; i < e.stages(); ++i)
        if (e.stageDuty(i) >= 0)
            e.unknowns[index(e.stageDuty(i))] = conditionOn(p, Measure::StageDuty, i, 0) / e.dutyScale();

    // A few rounds at this overflow: every stage to the temperature at which its liquid boils.
    const auto complete = [&](const std::vector<double>& given) {
        return given.size() == p.stages.size() &&
               std::all_of(given.begin(), given.end(), [](double v) { return std::isfinite(v); });
    };
    const bool solved = complete(p.start.temperature) && complete(p.start.liquid) && complete(p.start.vapour);
    for (int round = 0; !solved && round < 2 && e.balanceComponents(); ++round)
        for (int i = 0; i < e.stages(); ++i) {
            std::vector<double> x;
            for (int c = 0; c < e.components(); ++c) x.push_back(e.unknowns[index(e.liquid(i, c))]);
            double& now = e.unknowns[index(e.temperature(i))];
            now = std::clamp(bubblePoint(p.model, x, p.stages[index(i)].pressure,
                                         e.freeWater(i) >= 0 ? FreeWater::Yes : FreeWater::No)
                                 .T,
                             now - 50, now + 50);
        }
}

}  // namespace devhost
