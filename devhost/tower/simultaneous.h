// The host solves a tower's equation-oriented model as a flowsheet simulator would: it keeps the fixed variables
// where they stand, and asks the block for residuals and Jacobians until its solver is content.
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

/// Of an initialised model.
HOST_SYMBOL ModelSolution solveModel(EquationRun&, Real tolerance = 1e-11);

/// Moves every variable that isn't fixed by up to this share of its value, each in another way.
HOST_SYMBOL void disturb(const EquationRun&, Real share);

/// What leaves a tower, to compare two of its solutions.
class HOST_SYMBOL Outlets {
  public:
    explicit Outlets(const Tower&);
    /// The largest: component flows relative to the feed, temperatures relative, duties relative to the largest
    /// heat stream. 1 where a stream is missing.
    Real differenceTo(const Outlets&) const;

  private:
    struct Quantity {
        Real value, scale;
    };
    std::vector<Quantity> quantities_;
    bool complete_ = true;
};

}  // namespace devhost
