#include "devhost/column/equations.h"

#include <Eigen/LU>
#include <algorithm>
#include <cmath>
#include <numeric>

#include "devhost/thermo/flash.h"

namespace devhost {

namespace {

constexpr double typicalLatentHeat = 3e7;  // J/kmol, only to scale

std::size_t index(int i) {
    return static_cast<std::size_t>(i);
}

/// A property of one temperature as an expression of it.
template <class Property>
Expression ofTemperature(const Expression& T, Property property) {
    const Dual<> p = property(Dual<>::variable(T.value));
    return T.chain(p.value, p.slope[0]);
}

Expression sum(const std::vector<Expression>& terms) {
    Expression total;
    for (const Expression& e : terms) total += e;
    return total;
}

}  // namespace

std::string ColumnEquations::contradiction(const ColumnProblem& p) {
    const int stages = static_cast<int>(p.stages.size());
    const auto onColumn = [&](int stage) { return stage >= 0 && stage < stages; };
    if (std::accumulate(p.sections.begin(), p.sections.end(), 0) != stages || stages == 0)
        return "The sections don't add up to the stages.";
    if (std::any_of(p.sections.begin(), p.sections.end(), [](int n) { return n < 1; }))
        return "A section has no stage.";
    for (const ColumnStage& s : p.stages) {
        if (!(s.pressure > 0) || !std::isfinite(s.pressure)) return "A stage has no pressure.";
        if (!s.efficiency.empty() && static_cast<int>(s.efficiency.size()) != p.model.size())
            return "A stage needs one efficiency per component.";
    }
    double fed = 0;
    for (const ColumnFeed& f : p.feeds) {
        if (!onColumn(f.stage)) return "A feed has no stage.";
        if (static_cast<int>(f.flows.size()) != p.model.size()) return "A feed needs one flow per component.";
        for (const double flow : f.flows) {
            if (!(flow >= 0) || !std::isfinite(flow)) return "A feed has a negative flow.";
            fed += flow;
        }
        if (!std::isfinite(f.enthalpy)) return "A feed has no enthalpy.";
    }
    if (!(fed > 0)) return "Nothing is fed to the column.";
    for (const ColumnStream& s : p.streams)
        if (!onColumn(s.from) || (s.to >= 0 && !onColumn(s.to))) return "A stream leaves or enters no stage.";
    for (const DesignSpecification& s : p.specifications)
        if (s.varied < 0 || s.varied >= static_cast<int>(p.conditions.size()))
            return "A design specification varies nothing.";
    return "";
}

ColumnEquations::ColumnEquations(const ColumnProblem& problem)
    : conditions(problem.conditions), problem_(problem) {
    const int n = stages();
    top_.assign(index(n), 0);
    bottom_.assign(index(n), 0);
    for (int k = 0; k < static_cast<int>(problem.sections.size()); ++k) {
        top_[index(problem.firstStage(k))] = 1;
        bottom_[index(problem.lastStage(k))] = 1;
    }
    for (int i = 0; i < n; ++i) {
        stageStart_.push_back(size_);
        size_ += components() + 2 + (stageAt(i).freeWater ? 1 : 0);
        // The vapour of a bottom stage has no vapour below to start from: its efficiency has no meaning.
        const bool murphree = stageAt(i).murphree && !stageAt(i).efficiency.empty() && !isBottom(i);
        murphreeStart_.push_back(murphree ? size_ : -1);
        if (murphree) size_ += components() + 1;
    }
    streamsInto_.resize(index(n));
    for (std::size_t j = 0; j < problem.streams.size(); ++j) {
        const ColumnStream& s = problem.streams[j];
        share_.push_back(s.rest ? -1 : size_++);
        streamDuty_.push_back(s.duty ? -1 : size_++);
        if (s.to >= 0) streamsInto_[index(s.to)].push_back(static_cast<int>(j));
    }
    for (const ColumnStage& s : problem.stages) stageDuty_.push_back(s.duty ? -1 : size_++);
    feedFactor_ = size_;
    size_ += static_cast<int>(problem.freeFeeds.size());

    componentRow_.assign(index(size_), 0);
    for (int i = 0; i < n; ++i)
        for (int c = 0; c < components(); ++c) {
            componentRow_[index(liquid(i, c))] = 1;
            if (vapour(i, c) >= 0) componentRow_[index(vapour(i, c))] = 1;
        }

    flowScale_ = 0;
    for (const ColumnFeed& f : problem.feeds) flowScale_ += std::accumulate(f.flows.begin(), f.flows.end(), 0.0);
    if (!(flowScale_ > 0)) flowScale_ = 1;
    dutyScale_ = flowScale_ * typicalLatentHeat;

    feedVapour_.assign(index(n), std::vector<double>(index(components()), 0.0));
    for (const ColumnFeed& f : problem.feeds) {
        const double flow = std::accumulate(f.flows.begin(), f.flows.end(), 0.0);
        if (murphreeStart_[index(f.stage)] < 0 || !(flow > 0)) continue;
        const FlashResult state = flashPH(problem.model, f.flows, stageAt(f.stage).pressure, f.enthalpy / flow);
        for (int c = 0; c < components(); ++c)
            feedVapour_[index(f.stage)][index(c)] += flow * state.vapourFraction * state.y[index(c)] / flowScale_;
    }

    unknowns.assign(index(size_), 0);
    for (std::size_t f = 0; f < problem.freeFeeds.size(); ++f) unknowns[index(feedFactor_) + f] = 1;
    wet.assign(index(n), false);
    artificialDuty.assign(index(n), 0);
    leaving_.resize(index(n));
    rows_.resize(index(size_));
}

int ColumnEquations::freeQuantities() const {
    const auto given = [](int number) { return number >= 0; };
    return static_cast<int>(std::count_if(share_.begin(), share_.end(), given) +
                            std::count_if(streamDuty_.begin(), streamDuty_.end(), given) +
                            std::count_if(stageDuty_.begin(), stageDuty_.end(), given)) +
           static_cast<int>(problem_.freeFeeds.size());
}

/// Component flows of what leaves the stage; they need temperature and ratios only.
void ColumnEquations::splitFlows(int i) {
    Leaving& out = leaving(i);
    const ColumnStage& stage = stageAt(i);
    const int water = problem_.model.water();
    const Expression S = variable(ratio(i)), T = variable(temperature(i));
    out = Leaving{};
    for (int c = 0; c < components(); ++c) {
        const Expression all = variable(liquid(i, c));
        out.dissolved.push_back(all);
        out.liquid.push_back(all);
        if (c == water && stage.freeWater) {
            const Expression free = variable(freeWater(i)) * all;
            out.dissolved.back() -= free;
            if (stage.decanted > 0) {
                const double leaves = isBottom(i) ? 1 : stage.decanted;
                out.liquid.back() -= free;
                out.decantedWater = leaves * free;
                out.refluxWater = (1 - leaves) * free;
            }
        }
        Expression K = ofTemperature(T, [&](auto t) { return problem_.model.kValue(c, t, stage.pressure); });
        if (!stage.efficiency.empty() && !stage.murphree) K = stage.efficiency[index(c)] * K;
        out.equilibrium.push_back(K * out.dissolved.back());
        out.vapour.push_back(vapour(i, c) >= 0 ? variable(vapour(i, c)) : S * out.equilibrium.back());
    }
    for (std::size_t j = 0; j < problem_.streams.size(); ++j)
        if (problem_.streams[j].from == i && !problem_.streams[j].rest)
            (problem_.streams[j].phase == Phase::Liquid ? out.liquidRest : out.vapourRest) -=
                variable(share(static_cast<int>(j)));
}

Expression ColumnEquations::leavingTemperature(int i) const {
    const ColumnStage& stage = stageAt(i);
    if (stage.subcooledTo) return *stage.subcooledTo;
    return variable(temperature(i)) - stage.subcooledBy.value_or(0.0);
}

Expression ColumnEquations::liquidHeatAt(const std::vector<Expression>& flows, const Expression& T) const {
    Expression heat;
    for (int c = 0; c < components(); ++c)
        heat += flows[index(c)] *
                ofTemperature(T, [&](auto t) { return problem_.model.liquidEnthalpy(c, t) / typicalLatentHeat; });
    return heat;
}

void ColumnEquations::heatFlows(int i) {
    Leaving& out = leaving(i);
    const Expression T = variable(temperature(i));
    out.liquidTotal = sum(out.dissolved);
    out.vapourTotal = sum(out.vapour);
    std::vector<Expression> standing = out.liquid;
    if (stageAt(i).freeWater) {
        const int water = problem_.model.water();
        standing[index(water)] += out.decantedWater + out.refluxWater;
        const Expression perMole = ofTemperature(leavingTemperature(i), [&](auto t) {
            return problem_.model.liquidEnthalpy(water, t) / typicalLatentHeat;
        });
        out.decantedHeat = out.decantedWater * perMole;
        out.refluxWaterHeat = out.refluxWater * perMole;
    }
    out.stageHeat = liquidHeatAt(standing, T);
    const bool subcooled = stageAt(i).subcooledTo || stageAt(i).subcooledBy;
    out.liquidHeat =
        subcooled || stageAt(i).freeWater ? liquidHeatAt(out.liquid, leavingTemperature(i)) : out.stageHeat;
    for (int c = 0; c < components(); ++c)
        out.vapourHeat += out.vapour[index(c)] * ofTemperature(T, [&](auto t) {
                              return problem_.model.vapourEnthalpy(c, t) / typicalLatentHeat;
                          });
}

Expression ColumnEquations::shareOf(int j) {
    return streamAt(j).rest ? restOf(streamAt(j).from, streamAt(j).phase) : variable(share(j));
}

Expression ColumnEquations::dutyOf(int j) const {
    return streamDuty(j) >= 0 ? variable(streamDuty(j)) : Expression(*streamAt(j).duty / dutyScale_);
}

/// Enthalpy with which the stream leaves its stage.
Expression ColumnEquations::heatOf(int j) {
    const Leaving& out = leaving(streamAt(j).from);
    return shareOf(j) * (streamAt(j).phase == Phase::Liquid ? out.liquidHeat : out.vapourHeat);
}

/// Enthalpy of the stream at a temperature behind its heater, at the pressure of the stage it comes from. A liquid
/// that stays liquid is exact; where the heater evaporates or condenses, the slopes leave out how the phases shift
/// with the composition, which only costs an iteration or two.
Expression ColumnEquations::heatAfterHeater(int j, const Expression& T) {
    const ColumnStream& stream = streamAt(j);
    const std::vector<Expression>& flows =
        stream.phase == Phase::Liquid ? leaving(stream.from).liquid : leaving(stream.from).vapour;
    std::vector<double> z;
    for (const Expression& f : flows) z.push_back(f.value);
    const double P = stageAt(stream.from).pressure;
    const FlashResult state = flashTP(problem_.model, z, T.value, P);
    if (state.vapourFraction <= 0) return shareOf(j) * liquidHeatAt(flows, T);
    constexpr double step = 0.01;
    const double rise = (flashTP(problem_.model, z, T.value + step, P).enthalpy - state.enthalpy) / step;
    const double total = std::accumulate(z.begin(), z.end(), 0.0);
    Expression heat;
    for (int c = 0; c < components(); ++c) {
        const double inVapour =
            z[index(c)] > 0 ? state.vapourFraction * state.y[index(c)] * total / z[index(c)] : 0;
        heat.add(flows[index(c)],
                 (problem_.model.liquidEnthalpy(c, T.value) + inVapour * problem_.model.latentHeat(c, T.value)) /
                     typicalLatentHeat);
    }
    heat += T.chain(0, rise * total / typicalLatentHeat);
    return shareOf(j) * heat;
}

double ColumnEquations::temperatureAfterHeater(int j) {
    const ColumnStream& stream = streamAt(j);
    const Leaving& out = leaving(stream.from);
    std::vector<double> z;
    for (const Expression& f : stream.phase == Phase::Liquid ? out.liquid : out.vapour) z.push_back(f.value);
    const double flow = shareOf(j).value * std::accumulate(z.begin(), z.end(), 0.0);
    const double T = stream.phase == Phase::Liquid ? leavingTemperature(stream.from).value
                                                   : unknowns[index(temperature(stream.from))];
    if (!(flow > 0) || dutyOf(j).value == 0) return T;
    const double h = (heatOf(j).value + dutyOf(j).value) / flow * typicalLatentHeat;
    return flashPH(problem_.model, z, stageAt(stream.from).pressure, h).T;
}

/// All vapour that reaches a stage: from below, by streams and with the feeds.
Expression ColumnEquations::enteringVapour(int i, int c) {
    Expression entering = leaving(i + 1).vapourRest * leaving(i + 1).vapour[index(c)];
    for (const int j : streamsInto_[index(i)])
        if (streamAt(j).phase == Phase::Vapour)
            entering += shareOf(j) * leaving(streamAt(j).from).vapour[index(c)];
    return entering + feedVapour_[index(i)][index(c)];
}

/// Feeds, liquid from above, vapour from below and streams equal what leaves, component by component.
void ColumnEquations::componentRows() {
    for (int i = 0; i < stages(); ++i)
        for (int c = 0; c < components(); ++c) {
            Expression& row = rows_[index(liquid(i, c))];
            const Leaving& out = leaving(i);
            row = Expression();
            row -= variable(liquid(i, c));
            row -= out.vapour[index(c)];
            if (!isTop(i)) row += leaving(i - 1).liquidRest * leaving(i - 1).liquid[index(c)];
            if (!isTop(i) && c == problem_.model.water()) row += leaving(i - 1).refluxWater;
            if (!isBottom(i)) row += leaving(i + 1).vapourRest * leaving(i + 1).vapour[index(c)];
            for (const int j : streamsInto_[index(i)]) {
                const Leaving& from = leaving(streamAt(j).from);
                row += shareOf(j) * (streamAt(j).phase == Phase::Liquid ? from.liquid : from.vapour)[index(c)];
            }
            if (vapour(i, c) >= 0) {
                // Part of the way from the entering vapour, in proportion to the amount, to equilibrium.
                const double efficiency = stageAt(i).efficiency[index(c)];
                Expression& gain = rows_[index(vapour(i, c))];
                gain = efficiency * (variable(ratio(i)) * out.equilibrium[index(c)]) - out.vapour[index(c)];
                gain += (1 - efficiency) * (variable(vapourGain(i)) * enteringVapour(i, c));
            }
        }
    for (const ColumnFeed& f : problem_.feeds) {
        const auto free = std::find(problem_.freeFeeds.begin(), problem_.freeFeeds.end(), f.source);
        const Expression factor = f.source >= 0 && free != problem_.freeFeeds.end()
                                      ? variable(feedFactor(static_cast<int>(free - problem_.freeFeeds.begin())))
                                      : Expression(1.0);
        for (int c = 0; c < components(); ++c)
            rows_[index(liquid(f.stage, c))].add(factor, f.flows[index(c)] / flowScale_);
    }
}

double ColumnEquations::weight(int c, Basis basis) const {
    switch (basis) {
        case Basis::Mass:
            return problem_.model[c].molarMass;
        case Basis::LiquidVolume:
            return problem_.model.liquidVolume(c);
        case Basis::Mole:
            break;
    }
    return 1;
}

/// Scaled: flows by the total feed, duties by the duty scale, temperatures in K.
Expression ColumnEquations::measure(const Measure& m) {
    const auto weighed = [&](const std::vector<Expression>& flows) {
        Expression total;
        if (m.components.empty())
            for (int c = 0; c < components(); ++c) total.add(flows[index(c)], weight(c, m.basis));
        for (const int c : m.components) total.add(flows[index(c)], weight(c, m.basis));
        return total;
    };
    switch (m.what) {
        case Measure::StreamFlow: {
            const Leaving& from = leaving(streamAt(m.which).from);
            return shareOf(m.which) *
                   weighed(streamAt(m.which).phase == Phase::Liquid ? from.liquid : from.vapour);
        }
        case Measure::RunningOn:
            return leaving(m.which).liquidRest * weighed(leaving(m.which).liquid);
        case Measure::RisingOn:
            return leaving(m.which).vapourRest * weighed(leaving(m.which).vapour);
        case Measure::LiquidLeaving:
            return weighed(leaving(m.which).dissolved);
        case Measure::VapourLeaving:
            return weighed(leaving(m.which).vapour);
        case Measure::FeedFlow: {
            Expression total;
            const auto free = std::find(problem_.freeFeeds.begin(), problem_.freeFeeds.end(), m.which);
            std::vector<Expression> flows(index(components()));
            for (const ColumnFeed& f : problem_.feeds)
                if (f.source == m.which)
                    for (int c = 0; c < components(); ++c) flows[index(c)] += f.flows[index(c)] / flowScale_;
            total = weighed(flows);
            return free == problem_.freeFeeds.end()
                       ? total
                       : total * variable(feedFactor(static_cast<int>(free - problem_.freeFeeds.begin())));
        }
        case Measure::Temperature:
            return variable(temperature(m.which));
        case Measure::StageDuty:
            return stageDuty(m.which) >= 0 ? variable(stageDuty(m.which))
                                           : Expression(*stageAt(m.which).duty / dutyScale_);
        case Measure::StreamDuty:
            return dutyOf(m.which);
        case Measure::StreamTemperature:
            return temperatureAfterHeater(m.which);
        case Measure::StreamHeating: {
            const int from = streamAt(m.which).from;
            return temperatureAfterHeater(m.which) - (streamAt(m.which).phase == Phase::Liquid
                                                          ? leavingTemperature(from).value
                                                          : unknowns[index(temperature(from))]);
        }
    }
    return 0.0;
}

namespace {

bool isTemperature(const Measure& m) {
    return m.what == Measure::Temperature || m.what == Measure::StreamTemperature ||
           m.what == Measure::StreamHeating;
}
bool isDuty(const Measure& m) {
    return m.what == Measure::StageDuty || m.what == Measure::StreamDuty;
}

}  // namespace

Expression ColumnEquations::residual(const Condition& condition) {
    const Measure& first = condition.of.front();
    if (first.what == Measure::StreamTemperature || first.what == Measure::StreamHeating) {
        const int j = first.which, from = streamAt(j).from;
        Expression T = condition.value;
        if (first.what == Measure::StreamHeating)
            T += streamAt(j).phase == Phase::Liquid ? leavingTemperature(from) : variable(temperature(from));
        return heatOf(j) + dutyOf(j) - heatAfterHeater(j, T);
    }
    Expression of, per;
    double weightOf = 0;
    for (const Measure& m : condition.of) {
        of += measure(m);
        weightOf = std::max(weightOf, m.basis == Basis::Mole ? 1 : weight(components() / 2, m.basis));
    }
    for (const Measure& m : condition.per) per += measure(m);
    if (isTemperature(first)) {
        if (condition.per.empty()) return 0.01 * (of - condition.value);
        return 0.01 * (of - condition.value * per);
    }
    if (condition.per.empty()) {
        const double scale = isDuty(first) ? dutyScale_ : flowScale_;
        return (of - condition.value / scale).chain((of.value - condition.value / scale) / weightOf, 1 / weightOf);
    }
    // A small share or ratio shall be met as well as a large one.
    const double size = std::clamp(std::abs(condition.value), 1e-6, 1e6) * weightOf;
    return (of - condition.value * per).chain((of.value - condition.value * per.value) / size, 1 / size);
}

void ColumnEquations::otherRows() {
    for (int i = 0; i < stages(); ++i) {
        const Leaving& out = leaving(i);
        // The vapour in equilibrium with the liquid is a whole vapour.
        if (vapour(i, 0) < 0) {
            rows_[index(ratio(i))] = log(sum(out.equilibrium)) - log(out.liquidTotal);
        } else {
            rows_[index(ratio(i))] = log(out.vapourTotal) - log(variable(ratio(i)) * out.liquidTotal);
            Expression entering;
            for (int c = 0; c < components(); ++c) entering += enteringVapour(i, c);
            rows_[index(vapourGain(i))] = log(out.vapourTotal) - log(variable(vapourGain(i)) * entering);
        }

        if (stageAt(i).freeWater) {
            const Expression dissolved = out.dissolved[index(problem_.model.water())];
            rows_[index(freeWater(i))] =
                wet[index(i)] ? waterActivity * dissolved / out.liquidTotal - 1.0 : variable(freeWater(i));
        }

        Expression& heat = rows_[index(temperature(i))];
        heat = Expression(artificialDuty[index(i)]) - out.stageHeat - out.vapourHeat;
        heat += stageDuty(i) >= 0 ? variable(stageDuty(i)) : Expression(*stageAt(i).duty / dutyScale_);
        if (!isTop(i))
            heat += leaving(i - 1).liquidRest * leaving(i - 1).liquidHeat + leaving(i - 1).refluxWaterHeat;
        if (!isBottom(i)) heat += leaving(i + 1).vapourRest * leaving(i + 1).vapourHeat;
        for (const int j : streamsInto_[index(i)]) heat += heatOf(j) + dutyOf(j);
    }
    for (const ColumnFeed& f : problem_.feeds) {
        const auto free = std::find(problem_.freeFeeds.begin(), problem_.freeFeeds.end(), f.source);
        const bool varied = f.source >= 0 && free != problem_.freeFeeds.end();
        rows_[index(temperature(f.stage))].add(
            varied ? variable(feedFactor(static_cast<int>(free - problem_.freeFeeds.begin()))) : Expression(1.0),
            f.enthalpy / dutyScale_);
    }

    std::size_t next = 0;
    const auto place = [&](int row) {
        if (row >= 0 && next < conditions.size()) rows_[index(row)] = residual(conditions[next++]);
    };
    for (const int row : share_) place(row);
    for (const int row : streamDuty_) place(row);
    for (const int row : stageDuty_) place(row);
    for (std::size_t f = 0; f < problem_.freeFeeds.size(); ++f) place(feedFactor(static_cast<int>(f)));
}

const std::vector<Expression>& ColumnEquations::evaluate() {
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    for (int i = 0; i < stages(); ++i) heatFlows(i);
    componentRows();
    otherRows();
    return rows_;
}

bool ColumnEquations::balanceComponents() {
    const int water = problem_.model.water();
    std::vector<int> mayHoldWater;
    for (int i = 0; i < stages(); ++i)
        if (stageAt(i).freeWater) mayHoldWater.push_back(i);
    for (const int i : mayHoldWater) unknowns[index(freeWater(i))] = 0;
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    componentRows();
    // Components don't meet in these balances: each has its own small matrix.
    for (int c = 0; c < components(); ++c)
        if (!balanceComponent(c)) return false;
    return mayHoldWater.empty() || separateWater(mayHoldWater, water);
}

/// The component's balances as a matrix of its flows, where these are now. `place` tells which flow has which row.
ColumnEquations::Balance ColumnEquations::balanceOf(int c) const {
    Balance balance;
    for (int i = 0; i < stages(); ++i) {
        balance.flows.push_back(liquid(i, c));
        if (vapour(i, c) >= 0) balance.flows.push_back(vapour(i, c));
    }
    const int n = static_cast<int>(balance.flows.size());
    std::vector<int> place(index(size_), -1);
    for (int k = 0; k < n; ++k) place[index(balance.flows[index(k)])] = k;
    balance.matrix = Eigen::MatrixXd::Zero(n, n);
    balance.missing = Eigen::VectorXd(n);
    for (int k = 0; k < n; ++k) {
        const Expression& row = rows_[index(balance.flows[index(k)])];
        balance.missing[k] = -row.value;
        for (const auto& [number, slope] : row.slopes)
            if (place[index(number)] >= 0) balance.matrix(k, place[index(number)]) += slope;
    }
    return balance;
}

bool ColumnEquations::balanceComponent(int c) {
    const Balance balance = balanceOf(c);
    const Eigen::VectorXd step = balance.matrix.partialPivLu().solve(balance.missing);
    if (!step.allFinite()) return false;
    for (std::size_t k = 0; k < balance.flows.size(); ++k) {
        double& flow = unknowns[index(balance.flows[k])];
        flow = std::max(flow + step[static_cast<Eigen::Index>(k)], 1e-250);
    }
    return true;
}

/// Where there is more water than the hydrocarbon liquid dissolves, the rest is free. What it dissolves, and with
/// it the water in the vapour, is then given by the hydrocarbons, so that the balances stay linear: which stages
/// are wet is found by trying.
bool ColumnEquations::separateWater(const std::vector<int>& mayHoldWater, int water) {
    for (int i = 0; i < stages(); ++i) splitFlows(i);
    componentRows();
    const Balance dry = balanceOf(water);
    const Eigen::Index n = dry.missing.size();
    Eigen::VectorXd flows(n);
    for (Eigen::Index k = 0; k < n; ++k) flows[k] = unknowns[index(dry.flows[static_cast<std::size_t>(k)])];
    const Eigen::VectorXd missing = dry.missing + dry.matrix * flows;

    struct Stage {
        int number;
        Eigen::Index flow;
        double soluble;
        Eigen::VectorXd free = {};  // what a mole of free instead of dissolved water changes in the balances
    };
    std::vector<Stage> candidates;
    for (const int i : mayHoldWater) {
        double hydrocarbon = 0;
        for (int c = 0; c < components(); ++c)
            if (c != water) hydrocarbon += unknowns[index(liquid(i, c))];
        const auto flow = std::find(dry.flows.begin(), dry.flows.end(), liquid(i, water)) - dry.flows.begin();
        Stage stage{i, flow, hydrocarbon / (waterActivity - 1), Eigen::VectorXd::Zero(n)};
        for (Eigen::Index k = 0; k < n; ++k)
            for (const auto& [number, slope] : rows_[index(dry.flows[static_cast<std::size_t>(k)])].slopes)
                if (number == freeWater(i)) stage.free[k] += slope / flows[flow];
        candidates.push_back(std::move(stage));
    }

    for (std::size_t round = 0; round <= 4 * candidates.size(); ++round) {
        Eigen::MatrixXd matrix = dry.matrix;
        Eigen::VectorXd right = missing;
        for (const Stage& s : candidates) {
            if (!wet[index(s.number)]) continue;
            matrix.col(s.flow) += s.free;
            right += s.soluble * s.free;
        }
        const Eigen::VectorXd found = matrix.partialPivLu().solve(right);
        if (!found.allFinite()) return false;
        bool changed = false;
        for (const Stage& s : candidates) {
            const bool tooMuch = found[s.flow] > s.soluble * (1 + 1e-12);
            changed = changed || tooMuch != wet[index(s.number)];
            wet[index(s.number)] = tooMuch;
        }
        if (changed) continue;
        for (Eigen::Index k = 0; k < n; ++k)
            unknowns[index(dry.flows[static_cast<std::size_t>(k)])] = std::max(found[k], 1e-250);
        for (const Stage& s : candidates)
            unknowns[index(freeWater(s.number))] = wet[index(s.number)] ? 1 - s.soluble / found[s.flow] : 0;
        return true;
    }
    return false;
}

double ColumnEquations::value(const Measure& m) {
    const double scaled = measure(m).value;
    return isTemperature(m) ? scaled : scaled * (isDuty(m) ? dutyScale_ : flowScale_);
}

double ColumnEquations::value(const Condition& condition) {
    double of = 0, per = 0;
    for (const Measure& m : condition.of) of += value(m);
    for (const Measure& m : condition.per) per += value(m);
    if (condition.per.empty()) return of;
    return per != 0 ? of / per : 0;
}

double ColumnEquations::change(const Condition& condition, const Eigen::VectorXd& step) {
    const auto along = [&](const std::vector<Measure>& measures) {
        double total = 0;
        for (const Measure& m : measures)
            for (const auto& [number, slope] : measure(m).slopes)
                total += slope * step[number] * (isTemperature(m) ? 1 : isDuty(m) ? dutyScale_ : flowScale_);
        return total;
    };
    if (condition.per.empty()) return along(condition.of);
    double per = 0;
    for (const Measure& m : condition.per) per += value(m);
    return per != 0 ? (along(condition.of) - value(condition) * along(condition.per)) / per : 0;
}

ColumnSolution ColumnEquations::solution() {
    ColumnSolution s;
    evaluate();
    const int water = problem_.model.water();
    std::vector<double> surplus(index(components()), 0.0), fed(index(components()), 0.0);
    double heat = 0, heatSize = 0;
    for (int i = 0; i < stages(); ++i) {
        const Leaving& out = leaving(i);
        s.temperature.push_back(unknowns[index(temperature(i))]);
        s.liquidTemperature.push_back(leavingTemperature(i).value);
        s.liquid.push_back(out.liquidTotal.value * flowScale_);
        s.vapour.push_back(out.vapourTotal.value * flowScale_);
        s.duty.push_back(value(Measure{Measure::StageDuty, i}));
        const double free =
            stageAt(i).freeWater ? unknowns[index(freeWater(i))] * unknowns[index(liquid(i, water))] : 0;
        s.freeWater.push_back(free * flowScale_);
        s.decantedWater.push_back(out.decantedWater.value * flowScale_);
        s.subcoolingDuty.push_back(dutyScale_ * (out.liquidHeat.value + out.decantedHeat.value +
                                                 out.refluxWaterHeat.value - out.stageHeat.value));
        s.x.emplace_back();
        s.y.emplace_back();
        // A stage without vapour still tells with what composition it would start to boil.
        const double boiling = sum(out.equilibrium).value;
        for (int c = 0; c < components(); ++c) {
            s.x.back().push_back(out.dissolved[index(c)].value / out.liquidTotal.value);
            s.y.back().push_back(out.vapourTotal.value > 0 ? out.vapour[index(c)].value / out.vapourTotal.value
                                                           : out.equilibrium[index(c)].value / boiling);
        }
        heat += s.duty.back() / dutyScale_ - out.decantedHeat.value;
        if (water >= 0) surplus[index(water)] -= out.decantedWater.value;
        if (isTop(i)) {
            heat -= out.vapourRest.value * out.vapourHeat.value;
            for (int c = 0; c < components(); ++c)
                surplus[index(c)] -= out.vapourRest.value * out.vapour[index(c)].value;
        }
        if (isBottom(i)) {
            heat -= out.liquidRest.value * out.liquidHeat.value;
            for (int c = 0; c < components(); ++c)
                surplus[index(c)] -= out.liquidRest.value * out.liquid[index(c)].value;
        }
        heat += s.subcoolingDuty.back() / dutyScale_;
    }
    for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j) {
        const ColumnStream& stream = streamAt(j);
        s.streamFlow.push_back(value(Measure{Measure::StreamFlow, j}));
        s.streamDuty.push_back(value(Measure{Measure::StreamDuty, j}));
        heat += dutyOf(j).value;
        const double share = shareOf(j).value;
        const std::vector<Expression>& flows =
            stream.phase == Phase::Liquid ? leaving(stream.from).liquid : leaving(stream.from).vapour;
        // A share drawn leaves the column here; a rest that comes back was counted as a product above.
        const double leaves = (stream.to < 0 && !stream.rest ? 1 : 0) - (stream.to >= 0 && stream.rest ? 1 : 0);
        heat -= leaves * heatOf(j).value + (stream.to < 0 ? dutyOf(j).value : 0);
        for (int c = 0; c < components(); ++c) surplus[index(c)] -= leaves * share * flows[index(c)].value;
    }
    for (std::size_t f = 0; f < problem_.freeFeeds.size(); ++f)
        s.feedFactor.push_back(unknowns[index(feedFactor(static_cast<int>(f)))]);
    for (const ColumnFeed& f : problem_.feeds) {
        const auto free = std::find(problem_.freeFeeds.begin(), problem_.freeFeeds.end(), f.source);
        const double factor = f.source >= 0 && free != problem_.freeFeeds.end()
                                  ? s.feedFactor[static_cast<std::size_t>(free - problem_.freeFeeds.begin())]
                                  : 1;
        heat += factor * f.enthalpy / dutyScale_;
        heatSize += std::abs(factor * f.enthalpy / dutyScale_);
        for (int c = 0; c < components(); ++c) fed[index(c)] += factor * f.flows[index(c)] / flowScale_;
    }
    for (int c = 0; c < components(); ++c)
        if (fed[index(c)] > 0)
            s.componentImbalance =
                std::max(s.componentImbalance, std::abs(surplus[index(c)] + fed[index(c)]) / fed[index(c)]);
    s.enthalpyImbalance = std::abs(heat) / std::max(heatSize, 1e-3);
    return s;
}

}  // namespace devhost
