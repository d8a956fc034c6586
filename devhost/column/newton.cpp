#include "devhost/column/newton.h"

#include <Eigen/LU>
#include <algorithm>
#include <cmath>

namespace devhost {

ColumnOutcome Newton::run(double tolerance) {
    if (!e_.balanceComponents()) return ColumnOutcome::Singular;
    double error = largestError();
    // Far from the solution the errors may grow at first. Later, a step is shortened until it reduces them. Four
    // steps in a row that don't, or are tiny, end the iteration.
    int stuck = 0, detours = 6;
    constexpr double worstOnDetour = 4;
    constexpr double empty = 1e-7;  // of the feed: a stage with less doesn't recover
    bool first = true;
    for (;;) {
        if (error < tolerance) return ColumnOutcome::Converged;
        if (iterations_ >= problem_.iterationLimit) return ColumnOutcome::IterationLimit;
        if (std::chrono::duration<double>(Clock::now() - started_).count() > problem_.timeLimit)
            return ColumnOutcome::OutOfTime;
        ++iterations_;
        Eigen::VectorXd step;
        // If conditions contradict or repeat each other, the first step fails. A later failure means divergence.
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
        for (int i = 0; i < e_.stages(); ++i)
            if (e_.throughput(i) < empty) return ColumnOutcome::Diverging;
    }
}

namespace {

/// Calculates the flows of one component from the other unknowns, through the component's balances. `column` has
/// the column of each other unknown in the dense matrix, and -1 for a flow.
class Follower {
  public:
    Follower(const ColumnEquations& equations, const std::vector<Expression>& rows, const std::vector<int>& column,
             int component)
        : balance_(equations.balanceOf(component)), factors_(balance_.size(), balance_.matrix) {
        for (int k = 0; k < balance_.size(); ++k)
            for (const auto& [number, slope] : rows[index(balance_.flows[index(k)])].slopes)
                if (column[index(number)] >= 0) byOthers_.push_back({k, column[index(number)], slope});
    }

    const std::vector<int>& flows() const { return balance_.flows; }

    /// Fills a row for each flow: the flow's slopes with respect to the other unknowns and, in the last column,
    /// its change if they stay constant.
    void slopes(Rows& follow, Eigen::Index others) const {
        follow.setZero(balance_.size(), others + 1);
        follow.col(others) = balance_.rightSide;
        for (const MatrixEntry& e : byOthers_) follow(e.row, e.column) -= e.value;
        factors_.solve(follow);
    }

    /// Writes the steps of the flows that belong to this step of the other unknowns.
    void follow(const Eigen::VectorXd& others, Eigen::VectorXd& step) const {
        Eigen::VectorXd change = balance_.rightSide;
        for (const MatrixEntry& e : byOthers_) change[e.row] -= e.value * others[e.column];
        factors_.solve(change);
        step(balance_.flows) = change;
    }

  private:
    ColumnEquations::Balance balance_;
    NearlyBanded factors_;
    std::vector<MatrixEntry> byOthers_;  // slopes of the balances
};

}  // namespace

/// Eliminates the component flows, which leaves about two unknowns per stage in a dense matrix (Schur complement).
bool Newton::direction(Eigen::VectorXd& step) {
    const std::vector<Expression>& rows = e_.evaluate();
    std::vector<int> column(index(e_.size()), -1), others;
    for (int r = 0; r < e_.size(); ++r) {
        if (e_.isComponentRow(r)) continue;
        column[index(r)] = static_cast<int>(others.size());
        others.push_back(r);
    }
    const int n = static_cast<int>(others.size());

    Rows matrix = Rows::Zero(n, n + 1);                        // the last column has the residuals
    std::vector<std::vector<Slope>> byFlow(index(e_.size()));  // the rows that contain a flow
    for (int r = 0; r < n; ++r) {
        const Expression& row = rows[index(others[index(r)])];
        matrix(r, n) = row.value;
        for (const auto& [number, slope] : row.slopes) {
            std::vector<Slope>& uses = byFlow[index(number)];
            if (column[index(number)] >= 0)
                matrix(r, column[index(number)]) += slope;
            else if (!uses.empty() && uses.back().number == r)
                uses.back().value += slope;
            else
                uses.push_back({r, slope});
        }
    }
    std::vector<Follower> followers;
    Rows follow;
    for (int c = 0; c < e_.components(); ++c) {
        const Follower& follower = followers.emplace_back(e_, rows, column, c);
        follower.slopes(follow, n);
        for (const int flow : follower.flows())
            for (const auto& [r, slope] : byFlow[index(flow)])
                matrix.row(r) += slope * follow.row(e_.placeOf(flow));
    }

    const Eigen::VectorXd found = -matrix.leftCols(n).partialPivLu().solve(matrix.col(n));
    step.resize(e_.size());
    step(others) = found;
    for (const Follower& follower : followers) follower.follow(found, step);
    // Flows and duties are scaled, so a step of this size can only come from a division by a rounding error.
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
    // With hardly any flow, every temperature nearly closes the enthalpy balance. So the flow counts, too.
    constexpr double little = 0.01;
    for (int i = 0; i < e_.stages(); ++i)
        largest = std::max(largest, std::abs(rows[index(e_.temperature(i))].value) * little / e_.throughput(i));
    norm_ = std::sqrt(norm_);
    return std::isfinite(norm_) ? largest : norm_;
}

/// Takes a part of the step. The changes of all unknowns except duties are limited.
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
        } else if (i > 0 || !problem_.condensesAll()) {
            double& ratio = go(e_.ratio(i));
            ratio = std::max(0.0, ratio);
        }
        if (e_.vapourGain(i) >= 0) within(e_.vapourGain(i), 0, 1e6);
        if (e_.stageDuty(i) >= 0) go(e_.stageDuty(i));
    }
    for (int j = 0; j < static_cast<int>(problem_.streams.size()); ++j) {
        if (e_.share(j) >= 0) within(e_.share(j), 0, 1);
        if (e_.streamDuty(j) >= 0) go(e_.streamDuty(j));
        for (int c = 0; c < e_.components() && e_.boiled(j, 0) >= 0; ++c) {
            double& share = go(e_.boiled(j, c));
            share = std::clamp(share, 0.0, 1.0);
        }
    }
    for (int f = 0; f < static_cast<int>(problem_.freeFeeds.size()); ++f) within(e_.feedFactor(f), 0, 1e6);
}

}  // namespace devhost
