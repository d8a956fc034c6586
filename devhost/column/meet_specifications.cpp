// From the column as specified to the column that meets its design specifications, as far as the bounds of what
// they vary allow.
#include <algorithm>
#include <cmath>

#include "devhost/column/solver.h"

namespace devhost {

/// A target may lie behind a hump: the share of a middle component in a product rises with the product's flow and
/// then falls again. So where the way from the column as specified leads nowhere, others are tried with much less
/// and with much more of what is varied.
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

/// Solves the column with so many times the varied flows and duties, within their bounds. False when it can't.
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

/// A vary that would leave its bounds stays at the bound and gives up its specification.
ColumnOutcome Solver::leadToTargets() {
    ColumnOutcome outcome = ColumnOutcome::Infeasible;
    for (bool newlyHeld = true; newlyHeld;) {  // every round holds one more vary or is the last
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

/// Put each vary at the bound to which it is going. A specification that isn't crossed on the way there can't
/// be met: its vary stays at the bound. Otherwise leaves the column as it was.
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

/// Where each vary is going, by the slopes at the present state, and whether one comes near its bound.
bool Solver::boundsAreNear() {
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

/// What specification k asks for: its target, or its vary at the bound.
Condition Solver::wanted(std::size_t k) const {
    const DesignSpecification& spec = problem_.specifications[k];
    if (!atBound_[k]) return spec.target;
    Condition held = problem_.conditions[index(spec.varied)];
    held.value = bound_[k];
    return held;
}

}  // namespace devhost
