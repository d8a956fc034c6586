// The square system that the in-block Newton solve passes to the host's solver. The first rows hold the fixed
// variables at their values, one row each; the model's equations follow.
//
// start.h prepares the solve, listings.h reports its progress, entry/newton.cpp runs it.
#pragma once

#include <vector>

#include "eo/model.h"
#include "host/cu.h"
#include "host/engine/nmx_solver.h"

namespace tower {

/// Whether the fixed variables and the equations add up to the number of variables.
bool isSquare(const Model& model);

class NewtonSystem {
  public:
    /// The model must be built and square. Its residuals and derivatives move to the places after the fixed rows.
    explicit NewtonSystem(Model& built);

    /// Evaluates the residuals or derivatives that the solver requests.
    void answer(Int request);
    /// Calls the solver, which replaces the request by its next one.
    void advance(Int& request);
    /// Whether the rows may belong to an earlier point: the solver doesn't notice a failed property call.
    bool stale() const { return residualsFailed_ || lastFailed_; }

    const Model& model;
    const Int size, fixedRows, nonzeros;
    const Real tolerance = CU_NTCOL3[Ntcol3::ColumnTolerance];
    /// The solver sets these two.
    Int iteration = 0;
    Real error = 0;

    // By row or nonzero of the square system.
    const List<Real> residuals, values;
    Int row(Int nonzero) const { return rows_[place(nonzero)]; }
    Int column(Int nonzero) const { return columns_[place(nonzero)]; }
    Real rowScale(Int row) const { return rowScales_[place(row)]; }

  private:
    static std::size_t place(Int number) { return number - 1; }
    void addNonzero(Int row, Int column);
    void evaluate(void (*routine)(const Model&));
    void evaluateFixedRows();

    const Int method_;
    std::vector<Int> rows_, columns_;
    std::vector<Real> rowScales_, work_, updateWork_, factors_;
    bool residualsFailed_ = false, lastFailed_ = false;
    /// The solver's other arguments. It may store values there from one call to the next.
    struct {
        Int a3 = 0, a4 = 0, a5 = 0, zero = 0, a21 = 0, a38 = 0, a39 = 0, a41 = 0, a42 = 0, a43 = 0;
        Real a34 = 0;
    } kept_;
};

}  // namespace tower
