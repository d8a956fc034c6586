#include "devhost/column/start.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "devhost/thermo/flash.h"

namespace devhost {

namespace {

double sum(const std::vector<double>& flows) {
    return std::accumulate(flows.begin(), flows.end(), 0.0);
}

/// Returns the most volatile part of a mixture, or the least volatile one.
std::vector<double> cut(const PropertyModel& model, const std::vector<double>& z, double amount, bool lightest) {
    std::vector<int> order(z.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::sort(order, [&](int a, int b) { return model[a].boilingPoint < model[b].boilingPoint; });
    if (!lightest) std::ranges::reverse(order);
    std::vector<double> part(z.size(), 0);
    for (const int c : order) {
        part[index(c)] = std::min(z[index(c)], amount);
        amount -= part[index(c)];
    }
    return part;
}

/// Typical values for a product whose composition is unknown.
struct Typical {
    double molarMass, molarVolume;  // kg/kmol, m3/kmol
};
constexpr Typical typicalDistillate{80, 0.12};

/// Estimated oil that leaves with the steam of a column without condenser, as a share of the side products. Too
/// much is harmless. With too little, the top starts near the dew point of water, and the solver doesn't recover.
constexpr double carriedOver = 0.25;

class Start {
  public:
    Start(const ColumnProblem& problem, ColumnEquations& equations)
        : p_(problem), e_(equations), last_(problem.lastStage(0)), T_(problem.stages.size()), L_(T_), V_(T_) {}

    void find() {
        mixFeeds();
        findSideProducts();
        heatFeeds();
        findProducts();
        setTemperatures();
        setLiquid();
        setVapour();
        if (!hasCondenser()) condenseByPumparounds();
        useGiven();
        write();
        if (!solvedBefore()) boil();
    }

    void fillStages();

  private:
    void mixFeeds();
    void findSideProducts();
    void heatFeeds();
    void findProducts();
    void setTemperatures();
    void setLiquid();
    void setVapour();
    void condenseByPumparounds();
    void useGiven();
    void write();
    void boil();
    std::vector<double> liquidOn(int stage) const;
    double boilingPoint(int stage) const;

    /// Returns the value of the condition for just this quantity, converted to moles with typical values.
    double conditionOn(Measure::What what, int which, double otherwise) const {
        for (const Condition& c : p_.conditions)
            if (c.of.size() == 1 && c.per.empty() && c.of[0].what == what && c.of[0].which == which &&
                c.of[0].components.empty())
                return inMoles(c, product_);
        return otherwise;
    }
    static double inMoles(const Condition& c, const Typical& typical) {
        switch (c.of[0].basis) {
            case Basis::Mass:
                return c.value / typical.molarMass;
            case Basis::LiquidVolume:
                return c.value / typical.molarVolume;
            case Basis::Mole:
                break;
        }
        return c.value;
    }
    double streamFlow(int j) const { return conditionOn(Measure::StreamFlow, j, 0.1 * flow_); }
    bool hasCondenser() const {
        return p_.stages[0].duty.value_or(conditionOn(Measure::StageDuty, 0, -1)) < 0 || last_ == 0;
    }
    int streams() const { return static_cast<int>(p_.streams.size()); }
    double liquidOf(const ColumnFeed& f) const {
        const double flow = sum(f.flows);
        if (!(flow > 0)) return 0;
        return flow *
               (1 -
                flashPH(p_.model, f.flows, p_.stages[index(f.stage)].pressure, f.enthalpy / flow).vapourFraction);
    }
    bool solvedBefore() const {
        const auto complete = [&](const std::vector<double>& given) {
            return given.size() == T_.size() &&
                   std::ranges::all_of(given, [](double v) { return std::isfinite(v); });
        };
        return complete(p_.start.temperature) && complete(p_.start.liquid) && complete(p_.start.vapour);
    }
    static double better(const std::vector<double>& given, std::size_t i, double otherwise) {
        return i < given.size() && std::isfinite(given[i]) ? given[i] : otherwise;
    }

    const ColumnProblem& p_;
    ColumnEquations& e_;
    const int last_;                 // bottom stage of the main column
    std::vector<double> T_, L_, V_;  // by stage
    std::vector<double> z_;          // flows of all feeds together, by component
    double flow_ = 0, enthalpy_ = 0;
    double gas_ = 0;  // steam, and other components that remain vapour at 330 K
    Typical product_{150, 0.18};
    double vapour_ = 0;  // vapour from the feeds, after a furnace if there is one
    double hot_ = 0;     // temperature of the feeds, after a furnace if there is one
    double distillate_ = 0, side_ = 0, reflux_ = 0;
};

void Start::mixFeeds() {
    z_.assign(index(p_.model.size()), 0);
    for (const ColumnFeed& f : p_.feeds) {
        for (std::size_t c = 0; c < z_.size(); ++c) z_[c] += f.flows[c];
        flow_ += sum(f.flows);
        enthalpy_ += f.enthalpy;
        vapour_ += sum(f.flows) - liquidOf(f);
    }
    hot_ = flashPH(p_.model, z_, p_.stages[index(last_)].pressure, enthalpy_ / flow_).T;

    constexpr double cooled = 330;  // K
    double oil = 0, mass = 0, volume = 0;
    for (int c = 0; c < p_.model.size(); ++c) {
        const double flow = z_[index(c)];
        if (c == p_.model.water() || p_.model.kValue(c, cooled, p_.stages[0].pressure) > 1) {
            gas_ += flow;
            continue;
        }
        oil += flow;
        mass += flow * p_.model[c].molarMass;
        volume += flow * p_.model.liquidVolume(c);
    }
    if (oil > 0) product_ = {mass / oil, volume / oil};
}

/// Heats the feeds in a furnace: with a duty, to a temperature, or until enough evaporates.
void Start::heatFeeds() {
    const double P = p_.stages[index(last_)].pressure;
    const double enough = hasCondenser() ? 0.7 : std::min((gas_ + (1.05 + carriedOver) * side_) / flow_, 0.95);
    double heat = 0, furnace = 0;
    bool free = false;
    for (int i = 1; i < static_cast<int>(p_.stages.size()); ++i) {
        if (i == last_) continue;
        const std::optional<double>& duty = p_.stages[index(i)].duty;
        free = free || !duty;
        heat += std::max(duty.value_or(conditionOn(Measure::StageDuty, i, 0)), 0.0);
        furnace = std::max(furnace, conditionOn(Measure::Temperature, i, 0));
    }
    FlashResult heated;
    if (furnace > 0)
        heated = flashTP(p_.model, z_, furnace, P);
    else if (free)
        heated = flashPV(p_.model, z_, P, enough);
    else if (heat > 0)
        heated = flashPH(p_.model, z_, P, (enthalpy_ + heat) / flow_);
    if (!heated.converged || heated.T < hot_) return;
    hot_ = heated.T;
    vapour_ = heated.vapourFraction * flow_;
}

void Start::findSideProducts() {
    for (int j = 0; j < streams(); ++j) {
        const ColumnStream& s = p_.streams[index(j)];
        const bool product = s.to < 0 && !s.rest && s.from > 0;
        bool feedsStripper = false;
        for (int k = 1; k < static_cast<int>(p_.sections.size()); ++k)
            feedsStripper =
                feedsStripper || (s.from <= last_ && s.to == p_.firstStage(k) && s.phase == Phase::Liquid);
        if (product || feedsStripper) side_ += streamFlow(j);
    }
}

/// Estimates the distillate and the reflux. If neither the distillate nor the bottoms flow is given, the
/// distillate is the vapour from the feeds less the side products.
void Start::findProducts() {
    double ratio = 2;
    distillate_ = -1;
    for (const Condition& c : p_.conditions) {
        const Measure& m = c.of[0];
        const bool ofTop = (m.what == Measure::RisingOn && m.which == 0) ||
                           (m.what == Measure::StreamFlow && p_.streams[index(m.which)].from == 0 &&
                            p_.streams[index(m.which)].to < 0);
        if (ofTop && c.per.empty() && c.value > 0) distillate_ = inMoles(c, typicalDistillate);
        if (c.of[0].what == Measure::RunningOn && c.of[0].which == 0 && !c.per.empty()) ratio = c.value;
    }
    const double bottoms = conditionOn(Measure::RunningOn, last_, -1);
    if (distillate_ < 0 && bottoms > 0) distillate_ = flow_ - side_ - bottoms;
    // With steam alone the top would be at the dew point of water, but steam always carries some oil.
    if (distillate_ < 0 && !hasCondenser() && side_ > 0)
        distillate_ = std::max(vapour_ - side_, gas_ + carriedOver * side_);
    if (distillate_ < 0) distillate_ = std::max(vapour_ - side_, 0.3 * vapour_);
    distillate_ = std::clamp(distillate_, 0.02 * flow_, 0.98 * flow_);
    reflux_ = conditionOn(Measure::RunningOn, 0, ratio * distillate_);
}

/// Sets the temperatures: in the main column between the top product's dew point and the temperature of the
/// bottom, in other sections equal to the temperature of the main column's stage that feeds them, or of the heated
/// feeds.
void Start::setTemperatures() {
    const double top = dewPoint(p_.model, cut(p_.model, z_, distillate_, true), p_.stages[0].pressure).T;
    const std::optional<double>& duty = p_.stages[index(last_)].duty;
    double bottom = hot_;
    if (!duty || *duty > 0) {
        const double amount = std::max(flow_ - distillate_ - side_, 0.02 * flow_);
        bottom = bubblePoint(p_.model, cut(p_.model, z_, amount, false), p_.stages[index(last_)].pressure).T;
    }
    for (int i = 0; i <= last_; ++i)
        T_[index(i)] = top + (std::max(bottom, top + 5) - top) * (last_ > 0 ? static_cast<double>(i) / last_ : 0);
    for (int k = 1; k < static_cast<int>(p_.sections.size()); ++k) {
        double inside = hot_;
        for (const ColumnStream& s : p_.streams)
            if (s.to == p_.firstStage(k) && s.from <= last_) inside = T_[index(s.from)];
        for (int i = p_.firstStage(k); i <= p_.lastStage(k); ++i) T_[index(i)] = inside;
    }
}

/// Adds up the liquid from the reflux down: feeds and streams enter, draws leave.
void Start::setLiquid() {
    for (int k = 0; k < static_cast<int>(p_.sections.size()); ++k) {
        double liquid = k == 0 ? reflux_ : 0;
        for (int i = p_.firstStage(k); i <= p_.lastStage(k); ++i) {
            for (const ColumnFeed& f : p_.feeds)
                if (f.stage == i) liquid += liquidOf(f);
            double drawn = 0;
            for (int j = 0; j < streams(); ++j) {
                const ColumnStream& s = p_.streams[index(j)];
                if (s.phase != Phase::Liquid) continue;
                if (s.to == i) liquid += streamFlow(j);
                if (s.from == i && i > 0 && !s.rest) drawn += streamFlow(j);
            }
            L_[index(i)] = std::max(liquid, 0.05 * flow_ + 1.2 * drawn);
            liquid = L_[index(i)] - drawn;
        }
    }
}

/// Sets the vapour flow. It is constant above the feeds; below them it comes from the reboiler or the steam.
void Start::setVapour() {
    const double overhead = distillate_ + reflux_;
    int lowest = 0, main = 0;
    double most = 0;
    for (const ColumnFeed& f : p_.feeds) {
        if (f.stage > last_) continue;
        lowest = std::max(lowest, f.stage);
        if (sum(f.flows) <= most) continue;
        most = sum(f.flows);
        main = f.stage;
    }
    const std::optional<double>& duty = p_.stages[index(last_)].duty;
    const bool reboiled = !duty || *duty > 0;
    for (int i = 0; i < static_cast<int>(T_.size()); ++i) {
        double& vapour = V_[index(i)];
        if (i == 0)
            vapour = distillate_;
        else if (i > last_)
            vapour = 0.3 * L_[index(i)];
        else if (reboiled && i >= lowest)
            vapour = std::max(overhead - vapour_, 0.3 * flow_);
        else if (!reboiled && i > main)
            vapour = 0.2 * L_[index(i)];
        else
            vapour = std::max(overhead, vapour_);
    }
    // Treat a stripper of one stage like a furnace, where the feeds split into vapour and liquid.
    for (int k = 1; k < static_cast<int>(p_.sections.size()); ++k) {
        if (p_.sections[index(k)] != 1) continue;
        V_[index(p_.firstStage(k))] = vapour_;
        L_[index(p_.firstStage(k))] = std::max(flow_ - vapour_, 0.05 * flow_);
    }
    if (p_.condensesAll()) V_[0] = 0;
}

/// Lets the vapour flow decrease towards the top of a column without a condenser: each side product condenses near
/// its draw, and little liquid runs down in addition to the pumparounds. This ends at the main feed. A small feed
/// above it changes little: if the vapour flow stopped decreasing there, the solver could find a second solution,
/// with the top below the freezing point of oil.
void Start::condenseByPumparounds() {
    if (!(side_ > 0)) return;
    double rising = distillate_, circulating = 0;  // vapour that leaves above the stage; liquid in pumparounds
    // The parts of a feed, which have the same source, may enter different stages.
    const auto main = std::ranges::max_element(p_.feeds, {}, [](const ColumnFeed& f) { return sum(f.flows); });
    const auto isFed = [&](int stage) {
        return std::ranges::any_of(
                   p_.feeds, [&](const ColumnFeed& f) { return f.stage == stage && f.source == main->source; }) ||
               std::ranges::any_of(p_.streams, [&](const ColumnStream& s) {
                   return s.to == stage && s.from > last_ && s.phase == Phase::Liquid;
               });
    };
    int i = 0;
    for (; i < last_ && !isFed(i); ++i) {
        double drawn = 0;
        for (int j = 0; j < streams(); ++j) {
            const ColumnStream& s = p_.streams[index(j)];
            if (s.phase != Phase::Liquid || s.rest || s.from == 0) continue;
            const bool pumparound = s.to >= 0 && s.to <= last_;
            if (s.to == i) circulating += streamFlow(j);
            if (s.from != i) continue;
            drawn += streamFlow(j);
            if (pumparound)
                circulating -= streamFlow(j);
            else
                rising += streamFlow(j);
        }
        const double reflux = std::max(conditionOn(Measure::RunningOn, i, 0.25 * side_), 0.01 * side_);
        L_[index(i)] = reflux + std::max(circulating, 0.0) + drawn;
        V_[index(i + 1)] = rising + reflux;
    }
    // Only the feed's liquid from the furnace runs to the bottom.
    for (const int fed = i; i <= last_; ++i) {
        L_[index(i)] = std::max(flow_ - distillate_ - side_, 0.05 * flow_);
        if (i > fed) V_[index(i)] = gas_ + 0.1 * L_[index(i)];
    }
}

void Start::useGiven() {
    for (std::size_t i = 0; i < T_.size(); ++i) {
        T_[i] = better(p_.start.temperature, i, T_[i]);
        L_[i] = std::max(better(p_.start.liquid, i, L_[i]), 1e-6 * flow_);
        // A partial condenser can follow a total one, whose vapour flow of 0 says nothing about the new one.
        if (const double vapour = better(p_.start.vapour, i, V_[i]); vapour > 0) V_[i] = vapour;
    }
}

void Start::write() {
    const auto set = [&](int number, double value) {
        if (number >= 0) e_.unknowns[index(number)] = value;
    };
    for (int i = 0; i < e_.stages(); ++i) {
        set(e_.temperature(i), std::clamp(T_[index(i)], 150.0, 1100.0));
        set(e_.ratio(i), V_[index(i)] / L_[index(i)]);
        set(e_.vapourGain(i), 1);
        set(e_.stageDuty(i), conditionOn(Measure::StageDuty, i, 0) / e_.dutyScale());
    }
    for (int j = 0; j < streams(); ++j) {
        const ColumnStream& s = p_.streams[index(j)];
        const double all = (s.phase == Phase::Liquid ? L_ : V_)[index(s.from)];
        double flow = streamFlow(j);
        if (s.from == 0 && s.to < 0 && s.phase == Phase::Liquid)
            flow = V_[0] > 0 ? std::min(flow, 0.5 * distillate_) : distillate_;
        flow = better(p_.start.streamFlow, index(j), flow);
        const double most = index(j) < p_.start.streamFlow.size() ? 1 : 0.9;
        set(e_.share(j), all > 0 ? std::clamp(flow / all, 0.0, most) : 0);
        set(e_.streamDuty(j), conditionOn(Measure::StreamDuty, j, 0) / e_.dutyScale());
    }
}

/// Moves the temperature of every stage towards the boiling point of its liquid, in two rounds with constant flow
/// ratios. Full steps would overshoot in a long column, and Newton's method would need twice as many iterations.
void Start::boil() {
    constexpr double damping = 0.7;
    for (int round = 0; round < 2 && e_.balanceComponents(); ++round)
        for (int i = 0; i < e_.stages(); ++i) {
            double& T = e_.unknowns[index(e_.temperature(i))];
            T += damping * std::clamp(boilingPoint(i) - T, -50.0, 50.0);
        }
}

/// Keeps the compositions from the balances, but replaces the amounts by estimates.
void Start::fillStages() {
    for (int i = 0; i < e_.stages(); ++i) {
        e_.unknowns[index(e_.temperature(i))] = boilingPoint(i);
        const double factor = L_[index(i)] / flow_ / sum(liquidOn(i));
        for (int c = 0; c < e_.components(); ++c) e_.unknowns[index(e_.liquid(i, c))] *= factor;
    }
}

std::vector<double> Start::liquidOn(int stage) const {
    const auto first = e_.unknowns.begin() + e_.liquid(stage, 0);
    return {first, first + e_.components()};
}

double Start::boilingPoint(int stage) const {
    const FreeWater water = e_.freeWater(stage) >= 0 ? FreeWater::Yes : FreeWater::No;
    return bubblePoint(p_.model, liquidOn(stage), p_.stages[index(stage)].pressure, water).T;
}

}  // namespace

void startProfile(const ColumnProblem& problem, ColumnEquations& equations) {
    Start(problem, equations).find();
}

bool startFilled(const ColumnProblem& problem, ColumnEquations& equations) {
    Start start(problem, equations);
    start.find();
    if (!equations.balanceComponents()) return false;
    start.fillStages();
    return true;
}

}  // namespace devhost
