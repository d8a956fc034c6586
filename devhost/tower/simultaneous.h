// The host's simultaneous solve of a tower's equation-oriented model, as in a flowsheet simulator: it keeps the
// fixed variables constant, and requests residuals and Jacobians from the block until the solver has converged.
//
//     model.initialise();
//     model.x()[model.variable("TOWER.RR_MOLES")] *= 1.05;
//     if (solveModel(model).converged) model.copyBack();
#pragma once

#include <vector>

#include "devhost/tower/equation_run.h"

namespace devhost {

struct ModelSolution {
    bool converged = false;
    /// The largest scaled residual at the start and after each Newton step.
    std::vector<Real> errors;
    Int steps() const { return std::ssize(errors) - 1; }
};

/// Solves an initialised model.
HOST_SYMBOL ModelSolution solveModel(EquationRun&, Real tolerance = 1e-11);

/// Changes every free variable by up to this share of its value, each by a different share.
HOST_SYMBOL void disturb(const EquationRun&, Real share);

/// The outlets of a tower, to compare two of its solutions.
class HOST_SYMBOL Outlets {
  public:
    explicit Outlets(const Tower&);
    /// Returns the largest relative difference. Component flows are relative to the feed, and duties to the
    /// largest heat stream. 1 means that a stream is missing.
    Real differenceTo(const Outlets&) const;

  private:
    struct Quantity {
        Real value, scale;
    };
    std::vector<Quantity> quantities_;
    bool complete_ = true;
};

}  // namespace devhost
