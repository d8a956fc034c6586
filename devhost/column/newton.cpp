#include "devhost/column/newton.h"

#include <Eigen/LU>
#include <algorithm>
#include <cmath>

namespace devhost {

ColumnOutcome Newton::run(double tolerance) {
    if (!e_.balanceComponents()) return ColumnOutcome::Singular;
    double error = largestError();
    // The way to a distant solution may lead over worse states at first; later on every step has to be better.
    int stuck = 0, detours = 6;
    constexpr double worstOnDetour = 4;
    bool first = true;
    for (;;) {
        if (error < tolerance) return ColumnOutcome::Converged;
        if (iterations_ >= problem_.iterationLimit) return ColumnOutcome::IterationLimit;
        if (std::chrono::duration<double>(Clock::now() - started_).count() > problem_.timeLimit)
            return ColumnOutcome::OutOfTime;
        ++iterations_;
        Eigen::VectorXd step;
        // Conditions that contradict or repeat each other do so from the start; later the way led into nowhere.
        if (!direction(step)) return first ? ColumnOutcome::Singular : ColumnOutcome::Diverging;
        first = false;
        const std::vector<double> before = e_.unknowns;
        const double norm = norm_;
        const double allowance = detours-- > 0 ? worstOnDetour : 0;
        double length = 1, next = 0;
        bool better = false;
        for (int cut = 0; cut < 12 && !better; ++cut, length *= 0.5) {
            e_.unknowns = before;
            move(step, length);
            if (!e_.balanceComponents()) continue;
            next = largestError();
            better = std::isfinite(norm_) && norm_ < std::max(norm * (1 - 1e-4 * length), allowance);
        }
        error = next;
        stuck = better && length > 0.02 ? 0 : stuck + 1;
        if (!std::isfinite(error)) return ColumnOutcome::Diverging;
        if (stuck > 3) return ColumnOutcome::Diverging;
    }
}

namespace {

using Rows = Eigen::Matrix<double, Eigen::Dynamic, Eigen::Dynamic, Eigen::RowMajor>;

/// The component flows follow the other unknowns so that their balances stay closed: a flow's row tells how much
/// it changes with each of those, and in the last column what it lacks by itself. `column` numbers the others, -1
/// for a flow.
Rows howFlowsFollow(const ColumnEquations& equations, const std::vector<Expression>& rows,
                    const std::vector<int>& column, Eigen::Index others) {
    Rows follow = Rows::Zero(equations.size(), others + 1);
    for (int c = 0; c < equations.components(); ++c) {
        const ColumnEquations::Balance balance = equations.balanceOf(c);
        Eigen::MatrixXd right = Eigen::MatrixXd::Zero(balance.missing.size(), others + 1);
        right.col(others) = balance.missing;
        for (std::size_t k = 0; k < balance.flows.size(); ++k)
            for (const auto& [number, slope] : rows[index(balance.flows[k])].slopes)
                if (column[index(number)] >= 0)
                    right(static_cast<Eigen::Index>(k), column[index(number)]) -= slope;
        const Rows solved = balance.matrix.partialPivLu().solve(right);
        for (std::size_t k = 0; k < balance.flows.size(); ++k)
            follow.row(balance.flows[k]) = solved.row(static_cast<Eigen::Index>(k));
    }
    return follow;
}

}  // namespace

bool Newton::direction(Eigen::VectorXd& step) {
    const std::vector<Expression>& rows = e_.evaluate();
    std::vector<int> column(index(e_.size()), -1), others;
    for (int r = 0; r < e_.size(); ++r) {
        if (e_.isComponentRow(r)) continue;
        column[index(r)] = static_cast<int>(others.size());
        others.push_back(r);
    }
    const Eigen::Index n = static_cast<Eigen::Index>(others.size());
    const Rows follow = howFlowsFollow(e_, rows, column, n);

    Eigen::VectorXd right(n);
    Rows matrix = Rows::Zero(n, n);
    for (Eigen::Index r = 0; r < n; ++r) {
        const Expression& row = rows[index(others[static_cast<std::size_t>(r)])];
        right[r] = -row.value;
        for (const auto& [number, slope] : row.slopes) {
            if (column[index(number)] >= 0) {
                matrix(r, column[index(number)]) += slope;
            } else {
                matrix.row(r) += slope * follow.row(number).head(n);
                right[r] -= slope * follow(number, n);
            }
        }
    }
    const Eigen::VectorXd found = matrix.partialPivLu().solve(right);
    step = follow.leftCols(n) * found + follow.col(n);
    for (Eigen::Index r = 0; r < n; ++r) step[others[static_cast<std::size_t>(r)]] = found[r];
    // The unknowns are scaled: a step of this size only divides by what rounding left of a zero.
    return step.allFinite() && found.cwiseAbs().maxCoeff() < 1e9;
}

double Newton::largestError() {
    const std::vector<Expression>& rows = e_.evaluate();
    double largest = 0;
    norm_ = 0;
    for (int r = 0; r < e_.size(); ++r) {
        if (e_.isComponentRow(r)) continue;
        const double value = std::abs(rows[index(r)].value);
        norm_ += value * value;
        largest = std::max(largest, value);
    }
    norm_ = std::sqrt(norm_);
    return std::isfinite(norm_) ? largest : norm_;
}

/// Part of the step, no unknown further than it can be trusted.
void Newton::move(const Eigen::VectorXd& step, double length) {
    constexpr double furthest = 60;  // K
    double hottest = 0;
    for (int i = 0; i < e_.stages(); ++i) hottest = std::max(hottest, std::abs(step[e_.temperature(i)]));
    if (length * hottest > furthest) length = furthest / hottest;
    const auto go = [&](int number) -> double& {
        e_.unknowns[index(number)] += length * step[number];
        return e_.unknowns[index(number)];
    };
    const auto within = [&](int number, double low, double high) {
        const double old = e_.unknowns[index(number)];
        double& now = go(number);
        if (now < low) now = low + 0.2 * (old - low);
        if (now > high) now = high - 0.2 * (high - old);
    };
    for (int i = 0; i < e_.stages(); ++i) {
        within(e_.temperature(i), 120, 1300);
        const double old = e_.unknowns[index(e_.ratio(i))];
        if (old > 0) {
            const double change = std::clamp(length * step[e_.ratio(i)] / old, -0.8, 4.0);
            e_.unknowns[index(e_.ratio(i))] = old * (1 + change);
        } else {
            go(e_.ratio(i)) = std::max(0.0, e_.unknowns[index(e_.ratio(i))]);
        }
        if (e_.vapourGain(i) >= 0) within(e_.vapourGain(i), 0, 1e6);
        if (e_.stageDuty(i) >= 0) go(e_.stageDuty(i));
    }
    for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j) {
        if (e_.share(j) >= 0) within(e_.share(j), 0, 1);
        if (e_.streamDuty(j) >= 0) go(e_.streamDuty(j));
    }
    for (int f = 0; f < static_cast<int>(problem_.freeFeeds.size()); ++f) within(e_.feedFactor(f), 0, 1e6);
}

}  // namespace devhost
