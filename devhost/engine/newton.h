// The host's solver for sparse nonlinear systems. It stands behind NMX_NSOLVE and drives the host's own
// equation-oriented runs.
//
// It is Newton's method with a new Jacobian for every step. A variable counts in units of its own size, or of its
// typical size if that is larger; a row in units of its largest term. The solve has converged when no row, so
// measured, exceeds the tolerance. A step is cut off at the bounds, and halved until it leads nearer to the
// solution: until the step that the same factors would take from there is shorter, or the residuals are smaller.
#pragma once

#include <limits>
#include <span>
#include <vector>

#include "devhost/engine/sparse_lu.h"

namespace devhost {

/// Square. The caller owns the arrays, and fills residuals or values as the solver asks for them.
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
    /// Answers a SolverRequest (host/engine/nmx_solver.h). After a failure x is the best point that was reached.
    Int advance(const SparseSystem&);

    Int iteration() const { return iteration_; }
    /// The largest scaled residual at the last point that was accepted.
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
