// Newton's method on the equations of a column: one damped iteration after the other from the state they are in.
#pragma once

#include <Eigen/Core>
#include <chrono>

#include "devhost/column/equations.h"

namespace devhost {

class Newton {
  public:
    Newton(const ColumnProblem& problem, ColumnEquations& equations) : problem_(problem), e_(equations) {}

    /// Go on until the largest error is below the tolerance. Iterations count over all runs, as do the problem's
    /// limits.
    ColumnOutcome run(double tolerance);

    /// Newton's step from the present state. False when the equations don't determine one.
    bool direction(Eigen::VectorXd& step);

    /// Another start gets the whole iteration limit.
    void countAnew(int from = 0) { iterations_ = from; }
    int iterations() const { return iterations_; }

  private:
    using Clock = std::chrono::steady_clock;

    double largestError();
    void move(const Eigen::VectorXd& step, double length);

    const ColumnProblem& problem_;
    ColumnEquations& e_;
    Clock::time_point started_ = Clock::now();
    int iterations_ = 0;
    double norm_ = 0;
};

}  // namespace devhost
