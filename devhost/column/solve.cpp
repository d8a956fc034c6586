// Solves the column as specified from its start profile, with up to three methods, and returns the solution.
//
// Newton's method alone nearly always succeeds. If it fails, the hard conditions are applied last. If that fails
// too, the start-up of the column is simulated until the steady state.
#include "devhost/column/solve.h"

#include <algorithm>

#include "devhost/column/solver.h"
#include "devhost/column/start.h"

namespace devhost {

namespace {

/// Finds the stage where the liquid or the vapour is about to vanish. A failed column often has one. Only flows
/// below `least`, a share of the feed, count.
void findDryStage(ColumnSolution& s, double feed, double least) {
    for (std::size_t i = 0; i < s.liquid.size(); ++i)
        for (const Phase phase : {Phase::Liquid, Phase::Vapour}) {
            if (phase == Phase::Vapour && i == 0) continue;  // a total condenser has no vapour
            const double flow = (phase == Phase::Liquid ? s.liquid : s.vapour)[i] / feed;
            if (!(flow < least)) continue;
            least = flow;
            s.outcome = ColumnOutcome::DriedUp;
            s.stage = static_cast<int>(i);
            s.phase = phase;
        }
}

std::string reasonOf(const ColumnSolution& s) {
    switch (s.outcome) {
        case ColumnOutcome::IterationLimit:
            return "The iteration limit is reached.";
        case ColumnOutcome::DriedUp:
            return std::string(s.phase == Phase::Liquid ? "Liquid" : "Vapour") + " disappears from stage " +
                   std::to_string(s.stage + 1) + ".";
        case ColumnOutcome::Diverging:
            return "The iteration moves away from a solution.";
        case ColumnOutcome::Singular:
            return "The conditions don't determine the column.";
        case ColumnOutcome::Infeasible:
            return "The design specifications can't be met.";
        case ColumnOutcome::OutOfTime:
            return "The time limit is reached.";
        case ColumnOutcome::Converged:
        case ColumnOutcome::WrongCount:
        case ColumnOutcome::NothingToDo:
            break;
    }
    return "";
}

}  // namespace

ColumnSolution Solver::solve() {
    startProfile(problem_, equations_);
    const std::vector<double> start = equations_.unknowns;
    ColumnOutcome outcome = newton_.run(problem_.tolerance);
    const bool determined = outcome != ColumnOutcome::Singular;
    if (canTryAgain(outcome)) {
        startAgain(start);
        outcome = hardConditionsLast();
    }
    if (canTryAgain(outcome)) {
        startAgain(start);
        outcome = simulateStartUp();
        // A large holdup can separate a condition from the quantity that it must fix. The conditions themselves
        // aren't wrong.
        if (outcome == ColumnOutcome::Singular && determined) outcome = ColumnOutcome::Diverging;
    }
    if (outcome == ColumnOutcome::Converged) outcome = followPressures();
    if (outcome == ColumnOutcome::Converged && !problem_.specifications.empty()) {
        outcome = meetSpecifications();
        if (outcome == ColumnOutcome::Converged) outcome = followPressures();
        // The new pressures may have moved a manipulated variable past its bound.
        while (outcome == ColumnOutcome::Converged && holdVariesAtBounds()) {
            outcome = leadToTargets();
            if (outcome == ColumnOutcome::Converged) outcome = followPressures();
        }
    }
    return answer(outcome);
}

void Solver::startAgain(const std::vector<double>& start) {
    equations_.unknowns = start;
    equations_.wet.assign(equations_.wet.size(), false);
    equations_.conditions = problem_.conditions;
    atBound_.assign(atBound_.size(), false);
}

/// Solves the column with easier conditions first. Some conditions hardly determine the flows in the column until
/// it is nearly solved: a condenser duty (it may fit two distillate flows, or none), and the flow to the next
/// stage if a heater or a pumparound must provide it. So the column is first solved without the heater, and with
/// estimated flows of the pumparound and of the distillate or reflux. Then the conditions change gradually to the
/// given ones.
ColumnOutcome Solver::hardConditionsLast() {
    equations_.balanceComponents();
    equations_.evaluate();
    std::vector<std::size_t> hard;
    std::vector<Condition> easy = easyConditions();
    for (std::size_t k = 0; k < problem_.conditions.size(); ++k) {
        const Condition& c = problem_.conditions[k];
        if (c.of.size() != 1 || !c.per.empty()) continue;
        const Measure& m = c.of[0];
        Condition& now = equations_.conditions[k];
        if (m.what == Measure::StageDuty && m.which == 0) {
            now = distillateIsGiven() ? Condition{{{Measure::RunningOn, 0}}} : distillate();
            now.value = equations_.value(now);
        } else if ((m.what == Measure::RunningOn || m.what == Measure::RisingOn) && m.which > 0 &&
                   m.which < problem_.lastStage(0) && !easy.empty()) {
            now = easy.back();
            easy.pop_back();
        } else {
            continue;
        }
        hard.push_back(k);
    }
    if (hard.empty()) return ColumnOutcome::Diverging;
    const ColumnOutcome outcome = newton_.run(roughly);
    if (outcome != ColumnOutcome::Converged) return outcome;
    std::vector<double> from;
    for (const std::size_t k : hard) from.push_back(equations_.value(problem_.conditions[k]));
    return follow(
        [&](double t) {
            for (std::size_t h = 0; h < hard.size(); ++h) {
                Condition& condition = equations_.conditions[hard[h]] = problem_.conditions[hard[h]];
                condition.value = from[h] + t * (condition.value - from[h]);
            }
        },
        toTheEnd);
}

/// Returns a condition with a simple value for each free quantity inside the column that has none.
std::vector<Condition> Solver::easyConditions() const {
    const auto isGiven = [&](Measure::What what, int which) {
        return std::ranges::any_of(problem_.conditions, [&](const Condition& c) {
            return std::ranges::any_of(c.of, [&](const Measure& m) { return m.what == what && m.which == which; });
        });
    };
    std::vector<Condition> all;
    for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j) {
        const ColumnStream& stream = problem_.streams[index(j)];
        // A stripper's draw follows easily from its product.
        const bool circulates = stream.from > 0 && stream.to >= 0 && stream.to <= problem_.lastStage(0);
        if (equations_.share(j) >= 0 && circulates && !isGiven(Measure::StreamFlow, j))
            all.push_back({{{Measure::StreamFlow, j}}, 0.2 * equations_.flowScale()});
    }
    for (int i = 1; i < equations_.stages(); ++i)
        if (equations_.stageDuty(i) >= 0 && i != problem_.lastStage(0) && !isGiven(Measure::StageDuty, i) &&
            !isGiven(Measure::Temperature, i))
            all.push_back({{{Measure::StageDuty, i}}, 0});
    return all;
}

Condition Solver::distillate() const {
    Condition all{{{Measure::RisingOn, 0}}};
    for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j)
        if (problem_.streams[index(j)].from == 0 && problem_.streams[index(j)].to < 0)
            all.of.push_back({Measure::StreamFlow, j});
    return all;
}

bool Solver::distillateIsGiven() const {
    const int streams = static_cast<int>(distillate().of.size());
    return std::ranges::any_of(problem_.conditions, [&](const Condition& c) {
        const Measure& m = c.of[0];
        const bool bottoms = m.what == Measure::RunningOn && m.which == problem_.lastStage(0);
        const bool whole = m.what == Measure::RisingOn && m.which == 0 && static_cast<int>(c.of.size()) >= streams;
        const bool liquid = m.what == Measure::StreamFlow && problem_.streams[index(m.which)].from == 0 &&
                            problem_.streams[index(m.which)].to < 0;
        return c.per.empty() && c.value > 0 && (bottoms || whole || liquid);
    });
}

/// Simulates the start-up of the column (pseudo-transient continuation). The liquid holdup keeps each time step
/// near the state before, so that composition fronts move gradually to their places. The steps grow until the
/// holdup is negligible.
ColumnOutcome Solver::simulateStartUp() {
    constexpr double first = 0.01, most = 0.5, negligible = 1e-7;
    constexpr int quickly = 2;  // Newton steps
    if (!startFilled(problem_, equations_)) return ColumnOutcome::Singular;
    newton_.countAnew();
    for (double holdup = first; holdup > negligible;) {
        const State before = state();
        const int steps = newton_.iterations();
        equations_.holdLiquid(holdup);
        const ColumnOutcome outcome = newton_.run(std::min(10 * holdup, 0.1));
        equations_.holdLiquid(0);
        if (outcome == ColumnOutcome::Converged) {
            holdup /= newton_.iterations() - steps <= quickly ? 4 : 2;
            continue;
        }
        holdup *= 4;
        if (!canTryAgain(outcome) || holdup > most) return outcome;
        goBack(before);
    }
    return newton_.run(problem_.tolerance);
}

/// Finds a stage whose draws together take more than its flow. The flow to the next stage is then negative,
/// although all balances may be met.
void Solver::findOverdrawnStage(ColumnSolution& s) {
    constexpr double rounding = 1e-7;  // of the feed
    for (int i = 0; i < equations_.stages(); ++i)
        for (const Phase phase : {Phase::Liquid, Phase::Vapour}) {
            const Measure remaining{phase == Phase::Liquid ? Measure::RunningOn : Measure::RisingOn, i};
            if (equations_.value(remaining) >= -rounding * equations_.flowScale()) continue;
            s.outcome = ColumnOutcome::DriedUp;
            s.stage = i;
            s.phase = phase;
            return;
        }
}

/// Whether the products with a given flow take more than all feeds. Then another product dries up, although much
/// may still flow when the solver ends.
bool Solver::productsExceedFeeds() {
    const auto isProduct = [&](const Measure& m) {
        if (m.what == Measure::StreamFlow) return problem_.streams[index(m.which)].to < 0;
        if (m.what == Measure::RisingOn) return m.which == 0;
        if (m.what != Measure::RunningOn) return false;
        int section = 0;
        while (problem_.lastStage(section) < m.which) ++section;
        return m.which == problem_.lastStage(section) &&
               std::ranges::none_of(problem_.streams, [&](const ColumnStream& s) {
                   return s.from == m.which && s.phase == Phase::Liquid && s.rest;
               });
    };
    double moles = 0;
    for (const Condition& c : problem_.conditions) {
        if (!c.per.empty() || !std::ranges::all_of(c.of, isProduct)) continue;
        Condition inMoles = c;
        for (Measure& m : inMoles.of) m.basis = Basis::Mole;
        if (const double now = equations_.value(c); now > 0) moles += c.value * equations_.value(inMoles) / now;
    }
    return problem_.freeFeeds.empty() && moles > equations_.flowScale();
}

ColumnSolution Solver::answer(ColumnOutcome outcome) {
    ColumnSolution ended = equations_.solution();
    ended.outcome = outcome;
    if (outcome == ColumnOutcome::Diverging || outcome == ColumnOutcome::IterationLimit)
        findDryStage(ended, equations_.flowScale(), productsExceedFeeds() ? 1 : 1e-4);
    if (ended.outcome == ColumnOutcome::Converged || ended.outcome == ColumnOutcome::IterationLimit)
        findOverdrawnStage(ended);
    // Stages were still filling or emptying in an interrupted start-up, but products must add up to the feeds.
    ColumnSolution s = !ended.converged() && equations_.balanceComponents() ? equations_.solution() : ended;
    s.outcome = ended.outcome;
    s.stage = ended.stage;
    s.phase = ended.phase;
    s.iterations = newton_.iterations();
    s.atBound = atBound_;
    s.pressuresSettled = pressuresSettled_;
    for (const DesignSpecification& spec : problem_.specifications) {
        s.specificationValue.push_back(equations_.value(spec.target));
        s.variedValue.push_back(equations_.value(problem_.conditions[index(spec.varied)]));
    }
    if (!s.converged()) s.reason = reasonOf(s);
    return s;
}

ColumnSolution solve(const ColumnProblem& problem) {
    ColumnSolution failed;
    failed.reason = ColumnEquations::contradiction(problem);
    if (!failed.reason.empty()) return failed;
    const int free = ColumnEquations(problem).freeQuantities(),
              given = static_cast<int>(problem.conditions.size());
    if (free != given) {
        failed.outcome = ColumnOutcome::WrongCount;
        failed.reason = std::to_string(given) + " conditions for " + std::to_string(free) + " free quantities.";
        return failed;
    }
    return Solver(problem).solve();
}

}  // namespace devhost
