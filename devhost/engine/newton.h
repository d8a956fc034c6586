// The host's solver for sparse nonlinear systems, for NMX_NSOLVE and the host's simultaneous solve.
//
// The method is Newton's, with a new Jacobian for each step. The scale of a variable is its size, or its typical
// size if that is larger; the scale of a row is its largest term. The solve has converged when all scaled
// residuals are within the tolerance. A step is limited by the bounds, and halved until the residuals decrease, or
// the next step with the same factors does (natural monotonicity test).
#pragma once

#include <limits>
#include <span>
#include <vector>

#include "devhost/engine/sparse_lu.h"

namespace devhost {

/// A square system. The caller owns the arrays, and calculates residuals or derivatives when the solver requests
/// them.
struct SparseSystem {
    std::span<Real> x;
    std::span<const Real> lowerBounds, upperBounds, typicalSizes, residuals;
    std::span<const Int> rows, columns;  // from 1
    std::span<const Real> values;
    Real tolerance = 0;
    Int iterationLimit = 0;
    Int factorWords = std::numeric_limits<Int>::max();
};

class NewtonSolver {
  public:
    /// Returns a SolverRequest (host/engine/nmx_solver.h). After a failure, x is the last accepted point.
    Int advance(const SparseSystem&);

    Int iteration() const { return iteration_; }
    /// Returns the largest scaled residual at the last accepted point.
    Real error() const { return error_; }

  private:
    Int takeJacobian(const SparseSystem&);
    Int judgeTrial(const SparseSystem&);
    Int tryStep(const SparseSystem&);
    std::vector<Real> scale(const SparseSystem&);
    std::vector<Real> scaledResiduals(std::span<const Real>) const;

    enum class Awaits { Nothing, Start, Jacobian, Trial } awaits_ = Awaits::Nothing;
    Int iteration_ = 0;
    Real error_ = 0, damping_ = 1;
    std::vector<Real> point_, residuals_, step_, rowScales_, columnScales_;
    SparseLU factors_;
};

}  // namespace devhost
