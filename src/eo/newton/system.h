// The model as the in-block Newton solve hands it to the host's solver: square. In front of the model's equations
// stands one row for each fixed variable, which holds it at its value.
//
// start.h prepares the solve, listings.h tells how it goes, entry/newton.cpp runs it.
#pragma once

#include <vector>

#include "eo/model.h"
#include "host/cu.h"
#include "host/engine/nmx_solver.h"

namespace tower {

/// Whether as many variables are fixed as the model lacks equations.
bool isSquare(const Model& model);

class NewtonSystem {
  public:
    /// Of a built and square model, whose residuals and derivatives move behind the fixed rows.
    explicit NewtonSystem(Model& built);

    /// Evaluates what the solver has asked for.
    void answer(Int request);
    /// Calls the solver, which replaces the request by its next one.
    void advance(Int& request);
    /// The solver isn't told of a failed property call, and may take the rows of an earlier point for new ones.
    bool stale() const { return residualsFailed_ || lastFailed_; }

    const Model& model;
    const Int size, fixedRows, nonzeros;
    const Real tolerance = CU_NTCOL3[Ntcol3::ColumnTolerance];
    /// The solver keeps these two.
    Int iteration = 0;
    Real error = 0;

    // By row or nonzero of the square system.
    const List<Real> residuals, values;
    Int row(Int nonzero) const { return rows_[place(nonzero)]; }
    Int column(Int nonzero) const { return columns_[place(nonzero)]; }
    Real rowScale(Int row) const { return rowScales_[place(row)]; }

  private:
    static std::size_t place(Int number) { return static_cast<std::size_t>(number - 1); }
    void addNonzero(Int row, Int column);
    void evaluate(void (*routine)(const Model&));
    void evaluateFixedRows();

    const Int method_;
    std::vector<Int> rows_, columns_;
    std::vector<Real> rowScales_, work_, updateWork_, factors_;
    bool residualsFailed_ = false, lastFailed_ = false;
    /// What the solver may keep in its other arguments from call to call.
    struct {
        Int a3 = 0, a4 = 0, a5 = 0, zero = 0, a21 = 0, a38 = 0, a39 = 0, a41 = 0, a42 = 0, a43 = 0;
        Real a34 = 0;
    } kept_;
};

}  // namespace tower
