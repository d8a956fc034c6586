// Adjusts the pressures of a solved column to its trays and packings: rates them, sets the pressures, and solves
// the column again until the pressures no longer change.
#include <algorithm>

#include "devhost/column/solver.h"

namespace devhost {

namespace {

Eigen::VectorXd asVector(const std::vector<double>& values) {
    return Eigen::VectorXd::Map(values.data(), std::ssize(values));
}

}  // namespace

/// Changes the pressures until they settle. A higher pressure makes the vapour denser and the pressure drop
/// smaller, so under vacuum full changes would oscillate. The last two rounds determine the share of the change to
/// make (Aitken's method).
ColumnOutcome Solver::followPressures() {
    if (!problem_.pressuresOf) return ColumnOutcome::Converged;
    constexpr int rounds = 40;
    constexpr double settled = 1e-11;  // of the pressure; a tray's drop may be a ten-thousandth of the pressure
    const int steps = newton_.iterations();
    ColumnOutcome outcome = ColumnOutcome::Converged;
    Eigen::VectorXd last;
    double share = 1;
    pressuresSettled_ = false;
    for (int round = 0; round < rounds && outcome == ColumnOutcome::Converged; ++round) {
        const ColumnSolution column = equations_.solution();
        const Eigen::VectorXd now = asVector(column.pressure), rated = asVector(problem_.pressuresOf(column));
        if (rated.size() == 0 || !(rated.array() > 0).all()) break;
        const Eigen::VectorXd change = rated - now;
        pressuresSettled_ = (change.array().abs() < settled * now.array()).all();
        if (pressuresSettled_) break;
        if (round > 0)
            share = std::clamp(share * last.dot(last - change) / (last - change).squaredNorm(), 0.1, 1.0);
        last = change;
        outcome = movePressures(share * change);
    }
    newton_.countAnew(steps);
    return outcome;
}

/// Changes the pressures and solves the column, with the full iteration limit. Design specifications that are met
/// remain met.
ColumnOutcome Solver::movePressures(const Eigen::VectorXd& change) {
    const std::vector<ColumnStage> before = problem_.stages;
    const auto lead = [&](double t) {
        for (int i = 0; i < equations_.stages(); ++i)
            problem_.stages[index(i)].pressure = before[index(i)].pressure + t * change[i];
        equations_.flashFeedsOfMurphreeStages();
    };
    newton_.countAnew();
    return follow(lead, toTheEnd);
}

}  // namespace devhost
