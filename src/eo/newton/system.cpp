/*
 * Builds a square sparse system from the model and runs it through a solver that hands control
 * back whenever it needs an evaluation. The constructor fixes the pattern, scales and work arrays;
 * after that, the caller alternates between advance, which yields a request, and answer, which
 * fills the residuals or derivatives for it. Row numbers, scales and failure flags persist between
 * these calls.
 */
#include "eo/newton/system.h"

#include <algorithm>
#include <cmath>

#include "block/words/newton.h"
#include "eo/derivatives/jacobian.h"
#include "eo/residuals/residuals.h"
#include "host/text/records.h"

namespace tower {
namespace {

/// Returns the number of words for the LU factors. The engineer can increase it with the storage factor.
std::size_t factorWords(const BlockInput& tower, Int n, Int nonzeros) {
    // At least 1, as it is a divisor below.
    const Int perInteger = std::max<Int>(HDB_HDB[MachineWord::WordsPerInteger], 1);
    // Integer divisions round down. With n = 100, 800 nonzeros and one word per integer: 4 * (9 *
    // (200 + 100 + 562) + 90) = 31392.
    const Int usual = 4 * (9 * (nonzeros / 4 + n + (n + 5 * n / 8 + nonzeros / 2) / perInteger) + 90);
    const Real factor = tower.given(StorageFactor) ? tower.real(StorageFactor) : 1;
    constexpr Real beyondAnyMemory = 1e15;
    // Clamped while still a Real, so that a negative or huge storage factor can't break the
    // conversion to an unsigned size.
    return static_cast<std::size_t>(std::clamp(static_cast<Real>(usual) * factor, 0.0, beyondAnyMemory));
}

void resetSparseOptions() {
    using enum SparseOption;
    // The fill stops before Switch10, which therefore needs its own assignment below.
    std::fill(&NMX_SPOPT2[First], &NMX_SPOPT2[Switch10], missingInt());
    NMX_SPOPT2[Switch7] = NMX_SPOPT2[Switch10] = 0;
    NMX_SPOPT2[WordsPerInteger] = HDB_HDB[MachineWord::WordsPerInteger];
    NMX_SPOPT2[WordsPerReal] = HDB_GLOBAL[Global::WordsPerReal];
}

}  // namespace

// With 10 variables and 7 equations, exactly 3 variables must be marked with 1.
bool isSquare(const Model& model) {
    const Counts size = model.total();
    return std::count(model.fixed().data(), model.fixed().data() + size.variables, 1) ==
           size.variables - size.equations;
}

NewtonSystem::NewtonSystem(Model& built)
    : model(built),
      size(model.total().variables),
      fixedRows(size - model.total().equations),
      nonzeros(fixedRows + model.total().nonzeros),
      residuals(model.residuals()),
      values(model.jacobian()),
      method_(model.tower.integer(NewtonMethod) - 2),
      work_(7 * size),
      factors_(factorWords(model.tower, size, nonzeros)) {
    built.fixedRows = fixedRows;
    // Row i gets its single nonzero as number i, which evaluateFixedRows and the fill in answer
    // rely on. If variables 2 and 5 are fixed, the entries are (1, 2) and (2, 5), and the model's
    // row 1 becomes row 3.
    for (Int j = 1; j <= size; ++j) {
        if (model.fixed()[j] != 1) continue;
        addNonzero(std::ssize(rows_) + 1, j);
        rowScales_.push_back(model.variableScales[j]);
    }
    for (Int k = 1; k <= nonzeros - fixedRows; ++k) addNonzero(fixedRows + model.rows()[k], model.columns()[k]);
    // Appended after the scales of the fixed rows, so that rowScales_ is in row order.
    for (Int i = 1; i <= size - fixedRows; ++i) rowScales_.push_back(model.equationScales[i]);

    if (method_ == SolverMethod::QuasiNewton) updateWork_.resize(nonzeros + 2 * size);
    kept_.a38 = kept_.a39 = model.tower.integer(MaxOutsideLoops);
    kept_.a42 = model.tower.integer(NewtonOption2);
    kept_.a43 = model.tower.integer(NewtonOption1);
    resetSparseOptions();
}

void NewtonSystem::addNonzero(Int row, Int column) {
    rows_.push_back(row);
    columns_.push_back(column);
}

// The error is cleared before the call, so an old one isn't counted, and afterwards, so that the
// failure survives only in lastFailed_.
void NewtonSystem::evaluate(void (*routine)(const Model&)) {
    model.error = 0;
    routine(model);
    lastFailed_ = model.error != 0;
    model.error = 0;
}

void NewtonSystem::evaluateFixedRows() {
    constexpr Int debugUnit = 36;
    for (Int i = 1; i <= fixedRows; ++i) {
        const Int j = column(i);
        rowScales_[place(i)] = model.variableScales[j];  // the solver may have changed the scales
        const Real held = model.heldValues()[j];
        const bool known = given(std::abs(held));
        // The row is x - held, with derivative 1: 350 against 340 leaves 10. Without a known held
        // value, the residual 0 accepts the current x, and the debug unit gets a message.
        residuals[i] = known ? model.x()[j] - held : 0;
        if (known) continue;
        writeList(debugUnit, {"Incorrect residue evaluation occurs!!!"});
        writeList(debugUnit, {"X index:", j});
    }
}

void NewtonSystem::answer(Int request) {
    using namespace SolverRequest;
    if (request < Residuals) return;
    if (request < Jacobian) {
        evaluate(EQXRES);
        // Kept separately, because a later successful Jacobian overwrites lastFailed_ while the
        // residuals are still those of the failed call.
        residualsFailed_ = lastFailed_;
    } else if (request == Jacobian || method_ != SolverMethod::QuasiNewton) {
        // Quasi-Newton gets new derivatives only for the exact Jacobian request; for higher
        // requests the old values stay.
        evaluate(EQXJAC);
        values.fill(fixedRows, 1.0);
    }
    if (request <= LastWithRows) evaluateFixedRows();
}

void NewtonSystem::advance(Int& request) {
    auto& k = kept_;
    Real* const variableWork = model.tower.rwork(work::NewtonWork).data();
    // The solver works on members and block storage, which keep their contents until the next
    // call. The same work_ and factors_ arrays are each passed for two arguments.
    NMX_NSOLVE(size, nonzeros, k.a3, k.a4, k.a5, model.x().data(), model.upperBounds().data(),
               model.lowerBounds().data(), model.stepLimits().data(), variableWork, residuals.data(), rows_.data(),
               columns_.data(), values.data(), k.zero, k.zero, k.zero, k.zero, k.zero, k.zero, k.a21,
               rowScales_.data(), model.variableScales.data(), updateWork_.data(), work_.data(), work_.data(),
               factors_.data(), factors_.data(), tolerance, 1.0e15, std::max(0.01, tolerance), 0.1, error, k.a34,
               missingReal(), std::ssize(factors_), model.tower.integer(MaxOutsideLoops), k.a38, k.a39, iteration,
               k.a41, k.a42, k.a43, 0, 1, 0, 2, method_, 3, 3, 1, missingInt(), HDB_GLOBAL[Global::HistoryUnit],
               missingInt(), request);
}

}  // namespace tower
