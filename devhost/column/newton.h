// Newton's method for the equations of a column, with damped steps from the current state.
#pragma once

#include <Eigen/Core>
#include <chrono>

#include "devhost/column/equations.h"

namespace devhost {

class Newton {
  public:
    Newton(const ColumnProblem& problem, ColumnEquations& equations) : problem_(problem), e_(equations) {}

    /// Iterates until the largest error is below the tolerance. The problem's limits apply to all runs together:
    /// to their time, and to their iterations since the last countAnew().
    ColumnOutcome run(double tolerance);

    /// Calculates Newton's step from the current state. Returns false if the Jacobian is singular.
    bool direction(Eigen::VectorXd& step);

    /// Resets the iteration count, so that another start has the full iteration limit, or restores an earlier
    /// count.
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
