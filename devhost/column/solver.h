// Solves one column. solve.cpp finds the column as specified, meet_specifications.cpp changes it to meet its
// design specifications, and follow_pressures.cpp adjusts its pressures to its trays.
#pragma once

#include <algorithm>
#include <vector>

#include "devhost/column/newton.h"

namespace devhost {

class Solver {
  public:
    explicit Solver(const ColumnProblem& problem)
        : problem_(problem),
          equations_(problem_),
          newton_(problem_, equations_),
          atBound_(problem.specifications.size(), false),
          bound_(problem.specifications.size(), 0),
          towards_(problem.specifications.size()) {}

    ColumnSolution solve();

  private:
    struct State {
        std::vector<double> unknowns;
        std::vector<bool> wet;
    };
    State state() const { return {equations_.unknowns, equations_.wet}; }
    void goBack(const State& state) {
        equations_.unknowns = state.unknowns;
        equations_.wet = state.wet;
    }

    static bool canTryAgain(ColumnOutcome outcome) {
        return outcome == ColumnOutcome::Diverging || outcome == ColumnOutcome::Singular;
    }
    void startAgain(const std::vector<double>& start);

    /// Follows the solution while `lead(t)` changes the equations from t = 0, which is solved, to t = 1
    /// (continuation). `stride` is the first step of t. If Newton's method diverges or the equations are singular,
    /// the step is shortened, but not below `shortest`; other failures end the search. `stop` is called for every
    /// solved state, and may end the search there.
    template <class Lead, class Stop>
    ColumnOutcome follow(Lead lead, Stop stop, double stride = 1, double shortest = 0.002) {
        double done = 0;
        while (done < 1) {
            const State before = state();
            const double next = std::min(1.0, done + stride);
            lead(next);
            const ColumnOutcome outcome = newton_.run(next < 1 ? roughly : problem_.tolerance);
            if (outcome == ColumnOutcome::Converged) {
                if (stop()) return outcome;
                done = next;
                stride *= 2;
                continue;
            }
            if (!canTryAgain(outcome)) return outcome;
            goBack(before);
            stride *= 0.25;
            if (stride < shortest) return outcome;
        }
        return ColumnOutcome::Converged;
    }
    static constexpr auto toTheEnd = [] { return false; };
    static constexpr double roughly = 1e-4;  // tolerance of an intermediate state

    // solve.cpp
    ColumnOutcome hardConditionsLast();
    std::vector<Condition> easyConditions() const;
    Condition distillate() const;
    bool distillateIsGiven() const;
    ColumnOutcome simulateStartUp();
    void findOverdrawnStage(ColumnSolution&);
    bool productsExceedFeeds();
    ColumnSolution answer(ColumnOutcome outcome);

    // follow_pressures.cpp
    ColumnOutcome followPressures();
    ColumnOutcome movePressures(const Eigen::VectorXd& change);

    // meet_specifications.cpp
    ColumnOutcome meetSpecifications();
    bool scaleVaries(double factor);
    ColumnOutcome leadToTargets();
    bool outOfReach(const std::vector<double>& present);
    bool boundsAreNear();
    bool holdVariesAtBounds();
    Condition& condition(std::size_t k) { return equations_.conditions[index(problem_.specifications[k].varied)]; }
    Condition wanted(std::size_t k) const;

    ColumnProblem problem_;  // a copy: its pressures may change
    ColumnEquations equations_;
    Newton newton_;
    bool pressuresSettled_ = true;
    // For each design specification:
    std::vector<bool> atBound_;    // its variable is held at a bound, so the specification isn't met
    std::vector<double> bound_;    // the value of this bound
    std::vector<double> towards_;  // the bound towards which the variable moves; infinite if none is known
};

}  // namespace devhost
