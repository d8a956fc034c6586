// From the start profile to the honest end: the column as specified first, then its design specifications.
//
// Newton's method alone gets there nearly always. Where it doesn't, artificial heaters hold the column at its
// start profile and are turned down to nothing while the solution follows.
#include <algorithm>
#include <cmath>

#include "devhost/column/newton.h"
#include "devhost/column/start.h"

namespace devhost {

namespace {

std::size_t index(int i) {
    return static_cast<std::size_t>(i);
}

/// One solve from start profile to answer.
class Solver {
  public:
    explicit Solver(const ColumnProblem& problem)
        : problem_(problem),
          equations_(problem),
          newton_(problem, equations_),
          atBound_(problem.specifications.size(), false),
          bound_(problem.specifications.size(), 0),
          towards_(problem.specifications.size(), 0) {}

    ColumnSolution solve() {
        startProfile(problem_, equations_);
        const std::vector<double> start = equations_.unknowns;
        ColumnOutcome outcome = newton_.run(problem_.tolerance);
        const bool singular = outcome == ColumnOutcome::Singular;
        if (canTryAgain(outcome)) {
            startAgain(start);
            outcome = hardConditionsLast();
        }
        if (canTryAgain(outcome)) {
            startAgain(start);
            outcome = coolDown();
            if (singular && canTryAgain(outcome)) outcome = ColumnOutcome::Singular;
        }
        if (outcome == ColumnOutcome::Converged && !problem_.specifications.empty())
            outcome = meetSpecifications();
        return answer(outcome);
    }

  private:
    static bool canTryAgain(ColumnOutcome outcome) {
        return outcome == ColumnOutcome::Diverging || outcome == ColumnOutcome::Singular;
    }

    void startAgain(const std::vector<double>& start) {
        equations_.unknowns = start;
        equations_.wet.assign(equations_.wet.size(), false);
        equations_.conditions = problem_.conditions;
        std::fill(equations_.artificialDuty.begin(), equations_.artificialDuty.end(), 0.0);
        std::fill(atBound_.begin(), atBound_.end(), false);
    }

    /// Follow the solution while `set(t)` leads the equations from t = 0, which is solved, to t = 1: in one step
    /// if Newton's method can, otherwise in smaller ones. `stop` looks at every solved state on the way and may
    /// end it there.
    template <class Set, class Stop>
    ColumnOutcome follow(Set set, Stop stop, double stride = 1, double shortest = 0.002) {
        double done = 0;
        while (done < 1) {
            const std::vector<double> before = equations_.unknowns;
            const std::vector<bool> wet = equations_.wet;
            const double next = std::min(1.0, done + stride);
            set(next);
            const ColumnOutcome outcome = newton_.run(next < 1 ? 1e-4 : problem_.tolerance);
            if (outcome == ColumnOutcome::Converged) {
                if (stop()) return outcome;
                done = next;
                stride *= 2;
                continue;
            }
            if (!canTryAgain(outcome)) return outcome;
            equations_.unknowns = before;
            equations_.wet = wet;
            stride *= 0.25;
            if (stride < shortest) return outcome;
        }
        return ColumnOutcome::Converged;
    }

    /// Some conditions say little about the flows in the column until it is nearly solved: a condenser duty (there
    /// may be two distillates for one duty, or none), and the liquid that runs on below a stage when a heater or a
    /// pumparound must provide it. So solve with the distillate, without the heater, with some pumparound first,
    /// and go from there.
    ColumnOutcome hardConditionsLast() {
        equations_.balanceComponents();
        equations_.evaluate();
        std::vector<std::size_t> hard;
        std::vector<Condition> easy = followers();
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
        const ColumnOutcome outcome = newton_.run(1e-4);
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
            [] { return false; });
    }

    /// What is free inside the column without a condition of its own, each held at a simple value.
    std::vector<Condition> followers() {
        const auto isGiven = [&](Measure::What what, int which) {
            return std::any_of(problem_.conditions.begin(), problem_.conditions.end(), [&](const Condition& c) {
                return std::any_of(c.of.begin(), c.of.end(),
                                   [&](const Measure& m) { return m.what == what && m.which == which; });
            });
        };
        std::vector<Condition> all;
        double feed = 0;
        for (const ColumnFeed& f : problem_.feeds)
            for (const double flow : f.flows) feed += flow;
        for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j) {
            const ColumnStream& stream = problem_.streams[index(j)];
            // What a stripper draws follows from its product without trouble.
            const bool circulates = stream.from > 0 && stream.to >= 0 && stream.to <= problem_.lastStage(0);
            if (equations_.share(j) >= 0 && circulates && !isGiven(Measure::StreamFlow, j))
                all.push_back({{{Measure::StreamFlow, j}}, 0.2 * feed});
        }
        for (int i = 1; i < equations_.stages(); ++i)
            if (equations_.stageDuty(i) >= 0 && i != problem_.lastStage(0) && !isGiven(Measure::StageDuty, i) &&
                !isGiven(Measure::Temperature, i))
                all.push_back({{{Measure::StageDuty, i}}, 0});
        return all;
    }

    Condition distillate() const {
        Condition all{{{Measure::RisingOn, 0}}};
        for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j)
            if (problem_.streams[index(j)].from == 0 && problem_.streams[index(j)].to < 0)
                all.of.push_back({Measure::StreamFlow, j});
        return all;
    }
    bool distillateIsGiven() const {
        const int streams = static_cast<int>(distillate().of.size());
        return std::any_of(problem_.conditions.begin(), problem_.conditions.end(), [&](const Condition& c) {
            const Measure& m = c.of[0];
            const bool bottoms = m.what == Measure::RunningOn && m.which == problem_.lastStage(0);
            const bool whole =
                m.what == Measure::RisingOn && m.which == 0 && static_cast<int>(c.of.size()) == streams;
            const bool liquid = m.what == Measure::StreamFlow && problem_.streams[index(m.which)].from == 0 &&
                                problem_.streams[index(m.which)].to < 0;
            return c.per.empty() && c.value > 0 && (bottoms || whole || liquid);
        });
    }

    /// Heaters on every stage hold the start profile, and the conditions ask for what it has; then the heaters are
    /// turned down to nothing and the conditions to what the column shall have.
    ColumnOutcome coolDown() {
        if (!equations_.balanceComponents()) return ColumnOutcome::Singular;
        std::vector<double>& heaters = equations_.artificialDuty;
        const std::vector<Expression>& rows = equations_.evaluate();
        for (int i = 0; i < equations_.stages(); ++i)
            if (equations_.stageDuty(i) < 0) heaters[index(i)] -= rows[index(equations_.temperature(i))].value;
        const std::vector<double> full = heaters;
        std::vector<double> found;
        for (const Condition& c : problem_.conditions) found.push_back(c.value == 0 ? 0 : equations_.value(c));
        const auto lead = [&](double t) {
            for (std::size_t i = 0; i < heaters.size(); ++i) heaters[i] = (1 - t) * full[i];
            for (std::size_t k = 0; k < found.size(); ++k)
                equations_.conditions[k].value = found[k] + t * (problem_.conditions[k].value - found[k]);
        };
        lead(0);
        const ColumnOutcome held = newton_.run(1e-4);
        return held == ColumnOutcome::Converged ? follow(lead, [] { return false; }) : held;
    }

    /// From the column as specified to the column that meets its design specifications. A vary that would leave
    /// its bounds stays at the bound and gives up its specification.
    ColumnOutcome meetSpecifications() {
        const std::vector<double> base = equations_.unknowns;
        ColumnOutcome outcome = ColumnOutcome::Infeasible;
        for (bool pinned = true; pinned;) {  // every round holds one more vary or is the last
            equations_.evaluate();
            std::vector<double> from;
            for (std::size_t k = 0; k < atBound_.size(); ++k) from.push_back(equations_.value(wanted(k)));
            const auto lead = [&](double t) {
                for (std::size_t k = 0; k < atBound_.size(); ++k) {
                    condition(k) = wanted(k);
                    condition(k).value = from[k] + t * (condition(k).value - from[k]);
                }
            };
            const auto stop = [&] { return pinned = pinVaries(); };
            lead(1);
            const bool near = boundsAreNear();
            pinned = near && outOfReach(from);
            if (pinned) continue;
            const std::vector<double> here = equations_.unknowns;
            const std::vector<bool> wet = equations_.wet;
            outcome = follow(lead, stop, 1, 1);
            if (pinned || !canTryAgain(outcome)) continue;
            equations_.unknowns = here;
            equations_.wet = wet;
            pinned = !near && outOfReach(from);
            if (!pinned) outcome = follow(lead, stop, 0.2, 0.01);
        }
        if (outcome == ColumnOutcome::Converged || outcome == ColumnOutcome::OutOfTime) return outcome;
        startAgain(base);
        equations_.balanceComponents();
        return ColumnOutcome::Infeasible;
    }

    /// Put each vary at the bound to which it is going. A specification that isn't crossed on the way there can't
    /// be met: its vary stays at the bound. Otherwise leaves the column as it was.
    bool outOfReach(const std::vector<double>& present) {
        const std::vector<double> here = equations_.unknowns;
        const std::vector<bool> wet = equations_.wet;
        for (std::size_t k = 0; k < atBound_.size(); ++k) {
            const DesignSpecification& spec = problem_.specifications[k];
            if (atBound_[k] || !std::isfinite(towards_[k])) continue;
            for (std::size_t other = 0; other < atBound_.size(); ++other) {
                condition(other) = wanted(other);
                condition(other).value = present[other];
            }
            condition(k) = problem_.conditions[index(spec.varied)];
            condition(k).value = towards_[k];
            if (newton_.run(1e-6) == ColumnOutcome::Converged &&
                (equations_.value(spec.target) - spec.target.value) * (present[k] - spec.target.value) > 0) {
                atBound_[k] = true;
                bound_[k] = towards_[k];
                return true;
            }
            equations_.unknowns = here;
            equations_.wet = wet;
        }
        return false;
    }

    /// Where each vary is going, by the slopes at the present state, and whether one comes near its bound.
    bool boundsAreNear() {
        Eigen::VectorXd step;
        if (!newton_.direction(step)) return false;
        bool near = false;
        for (std::size_t k = 0; k < atBound_.size(); ++k) {
            const DesignSpecification& spec = problem_.specifications[k];
            const Condition& varied = problem_.conditions[index(spec.varied)];
            const double value = equations_.value(varied), change = equations_.change(varied, step);
            towards_[k] = change < 0 ? spec.lower : spec.upper;
            near = near || (!atBound_[k] && std::abs(change) > 0.5 * std::abs(towards_[k] - value));
        }
        return near;
    }

    /// Hold every vary that has passed a bound at the bound. True when there is a new one.
    bool pinVaries() {
        bool pinned = false;
        equations_.evaluate();
        for (std::size_t k = 0; k < atBound_.size(); ++k) {
            const DesignSpecification& spec = problem_.specifications[k];
            const double value = equations_.value(problem_.conditions[index(spec.varied)]);
            const double slack = 1e-8 * std::abs(value);
            if (atBound_[k] || (value >= spec.lower - slack && value <= spec.upper + slack)) continue;
            atBound_[k] = pinned = true;
            bound_[k] = value < spec.lower ? spec.lower : spec.upper;
        }
        return pinned;
    }

    Condition& condition(std::size_t k) { return equations_.conditions[index(problem_.specifications[k].varied)]; }

    /// What specification k asks for: its target, or its vary at the bound.
    Condition wanted(std::size_t k) const {
        const DesignSpecification& spec = problem_.specifications[k];
        if (!atBound_[k]) return spec.target;
        Condition held = problem_.conditions[index(spec.varied)];
        held.value = bound_[k];
        return held;
    }

    ColumnSolution answer(ColumnOutcome outcome) {
        std::fill(equations_.artificialDuty.begin(), equations_.artificialDuty.end(), 0.0);
        ColumnSolution s = equations_.solution();
        s.outcome = outcome;
        s.iterations = newton_.iterations();
        s.atBound = atBound_;
        for (const DesignSpecification& spec : problem_.specifications) {
            s.specificationValue.push_back(equations_.value(spec.target));
            s.variedValue.push_back(equations_.value(problem_.conditions[index(spec.varied)]));
        }
        if (outcome == ColumnOutcome::Diverging) findDryStage(s);
        switch (s.outcome) {
            case ColumnOutcome::Converged:
                break;
            case ColumnOutcome::IterationLimit:
                s.reason = "The iteration limit is reached.";
                break;
            case ColumnOutcome::DriedUp:
                s.reason = std::string(s.phase == Phase::Liquid ? "Liquid" : "Vapour") +
                           " disappears from stage " + std::to_string(s.stage + 1) + ".";
                break;
            case ColumnOutcome::Diverging:
                s.reason = "The iteration moves away from a solution.";
                break;
            case ColumnOutcome::Singular:
                s.reason = "The conditions don't determine the column.";
                break;
            case ColumnOutcome::Infeasible:
                s.reason = "The design specifications can't be met.";
                break;
            case ColumnOutcome::OutOfTime:
                s.reason = "The time is up.";
                break;
            case ColumnOutcome::WrongCount:
            case ColumnOutcome::NothingToDo:
                break;
        }
        return s;
    }

    /// A failed column often has one stage where the liquid or the vapour is about to vanish.
    void findDryStage(ColumnSolution& s) const {
        double feed = 0, least = 1e-4;
        for (const ColumnFeed& f : problem_.feeds)
            for (const double flow : f.flows) feed += flow;
        for (int i = 0; i < equations_.stages(); ++i) {
            const bool mayBeEmpty = i == 0;  // a total condenser has no vapour
            for (const Phase phase : {Phase::Liquid, Phase::Vapour}) {
                if (phase == Phase::Vapour && mayBeEmpty) continue;
                const double flow = (phase == Phase::Liquid ? s.liquid : s.vapour)[index(i)] / feed;
                if (!(flow < least)) continue;
                least = flow;
                s.outcome = ColumnOutcome::DriedUp;
                s.stage = i;
                s.phase = phase;
            }
        }
    }

    const ColumnProblem& problem_;
    ColumnEquations equations_;
    Newton newton_;
    std::vector<bool> atBound_;
    std::vector<double> bound_;    // where a vary is held
    std::vector<double> towards_;  // the bound that lies where a vary is going
};

}  // namespace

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
