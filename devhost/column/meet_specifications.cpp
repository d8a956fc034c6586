// Changes the solved column until it meets its design specifications, within the bounds of the manipulated
// variables.
#include <algorithm>
#include <cmath>
#include <limits>

#include "devhost/column/solver.h"

namespace devhost {

/// Changes the column until it meets its specifications. A specified quantity may pass a maximum before it reaches
/// its target: the share of a middle component in a product rises with the product's flow and then falls again. So
/// if the search from the column as specified fails, it starts again with much smaller and much larger manipulated
/// variables.
ColumnOutcome Solver::meetSpecifications() {
    const State specified = state();
    for (const double factor : {1.0, 0.5, 2.5}) {
        if (factor == 1 || scaleVaries(factor)) {
            const ColumnOutcome outcome = leadToTargets();
            if (outcome == ColumnOutcome::Converged || outcome == ColumnOutcome::OutOfTime) return outcome;
        }
        startAgain(specified.unknowns);
        goBack(specified);
        equations_.balanceComponents();
    }
    return ColumnOutcome::Infeasible;
}

/// Solves the column with the manipulated variables, except temperatures, multiplied by `factor`, within their
/// bounds. Returns false if that fails.
bool Solver::scaleVaries(double factor) {
    newton_.countAnew();
    const auto lead = [&](double t) {
        for (std::size_t k = 0; k < atBound_.size(); ++k) {
            const DesignSpecification& spec = problem_.specifications[k];
            const Condition& given = problem_.conditions[index(spec.varied)];
            if (given.of[0].what == Measure::Temperature || given.of[0].what == Measure::StreamTemperature)
                continue;
            const double end = std::min(std::max(factor * given.value, spec.lower), spec.upper);
            condition(k).value = given.value + t * (end - given.value);
        }
    };
    return follow(lead, toTheEnd, 1, 0.1) == ColumnOutcome::Converged;
}

/// Searches from the current state. A manipulated variable that would leave its bounds stays at the bound, and its
/// specification isn't met.
ColumnOutcome Solver::leadToTargets() {
    ColumnOutcome outcome = ColumnOutcome::Infeasible;
    for (bool newlyHeld = true; newlyHeld;) {  // every round but the last holds more variables
        equations_.evaluate();
        std::vector<double> from;
        for (std::size_t k = 0; k < atBound_.size(); ++k) from.push_back(equations_.value(wanted(k)));
        const auto lead = [&](double t) {
            for (std::size_t k = 0; k < atBound_.size(); ++k) {
                condition(k) = wanted(k);
                condition(k).value = from[k] + t * (condition(k).value - from[k]);
            }
        };
        const auto stop = [&] { return newlyHeld = holdVariesAtBounds(); };
        lead(1);
        const bool near = boundsAreNear();
        newlyHeld = near && outOfReach(from);
        if (newlyHeld) continue;
        const State here = state();
        outcome = follow(lead, stop, 1, 1);
        if (newlyHeld || !canTryAgain(outcome)) continue;
        goBack(here);
        newlyHeld = !near && outOfReach(from);
        if (!newlyHeld) outcome = follow(lead, stop, 0.2, 0.01);
    }
    return outcome;
}

/// Tries each manipulated variable at the bound towards which it moves. If its specification doesn't cross the
/// target on the way, the target can't be met: the variable stays at the bound, and the result is true. Otherwise
/// the column doesn't change.
bool Solver::outOfReach(const std::vector<double>& present) {
    const State here = state();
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
        goBack(here);
    }
    return false;
}

/// Finds the bound towards which each manipulated variable moves, from the slopes at the current state. Returns
/// whether one of them comes near its bound.
bool Solver::boundsAreNear() {
    std::ranges::fill(towards_, std::numeric_limits<double>::infinity());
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

/// Holds every manipulated variable that has passed a bound at the bound. Returns whether any variable has newly
/// reached a bound.
bool Solver::holdVariesAtBounds() {
    bool newlyHeld = false;
    equations_.evaluate();
    for (std::size_t k = 0; k < atBound_.size(); ++k) {
        const DesignSpecification& spec = problem_.specifications[k];
        const double value = equations_.value(problem_.conditions[index(spec.varied)]);
        const double slack = 1e-8 * std::abs(value);
        if (atBound_[k] || (value >= spec.lower - slack && value <= spec.upper + slack)) continue;
        atBound_[k] = newlyHeld = true;
        bound_[k] = value < spec.lower ? spec.lower : spec.upper;
    }
    return newlyHeld;
}

/// Returns the condition for specification k: its target, or its manipulated variable at the bound.
Condition Solver::wanted(std::size_t k) const {
    const DesignSpecification& spec = problem_.specifications[k];
    if (!atBound_[k]) return spec.target;
    Condition held = problem_.conditions[index(spec.varied)];
    held.value = bound_[k];
    return held;
}

}  // namespace devhost
