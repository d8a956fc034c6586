/*
 * Solves a sparse nonlinear system by handing control back to the caller whenever it needs
 * numbers. Each call of advance reads what the previous request asked for, then returns the next
 * request or an outcome. The usual path is residuals, Jacobian, then trial residuals until a step
 * is accepted, which leads to the next Jacobian. The factors, row scales and residuals of the last
 * accepted point stay in the solver between calls, because trials are judged against them.
 * NMX_NSOLVE keeps one such solver alive between its calls, and a Begin request must come first to
 * create it.
 */
#include "devhost/engine/newton.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numeric>

#include "devhost/host/answers.h"
#include "devhost/host/calls.h"
#include "devhost/host/strict.h"
#include "host/engine/nmx_solver.h"

namespace devhost {

using namespace tower::SolverRequest;

namespace {

/// Returns the Euclidean norm, which isn't finite if an entry isn't.
Real length(const std::vector<Real>& vector) {
    return std::sqrt(std::inner_product(vector.begin(), vector.end(), vector.begin(), 0.0));
}

// The vector must not be empty, because ranges::max has no result for an empty range.
Real largest(const std::vector<Real>& vector) {
    return std::abs(std::ranges::max(vector, {}, [](Real value) { return std::abs(value); }));
}

}  // namespace

// The first call reads nothing from the system and only asks for residuals at the starting point.
// From then on awaits_ tells what the caller has just calculated.
Int NewtonSolver::advance(const SparseSystem& system) {
    switch (awaits_) {
        case Awaits::Nothing:
            awaits_ = Awaits::Start;
            return Residuals;
        case Awaits::Start:
            residuals_.assign(system.residuals.begin(), system.residuals.end());
            awaits_ = Awaits::Jacobian;
            return std::isfinite(length(residuals_)) ? Jacobian : NotConverged;
        case Awaits::Jacobian:
            return takeJacobian(system);
        default:
            return judgeTrial(system);
    }
}

/// Sets the scales for this point, and returns the scaled derivatives.
std::vector<Real> NewtonSolver::scale(const SparseSystem& system) {
    // With x = 50 and a typical size of 1, the column's scale is 50, and a derivative of 0.2
    // becomes 10. If the row's other term is -4, the row's scale is 10 and its terms end as 1 and
    // -0.4.
    columnScales_.clear();
    for (std::size_t j = 0; j < system.x.size(); ++j)
        columnScales_.push_back(std::max(std::abs(system.x[j]), system.typicalSizes[j]));
    // The smallest positive normal number, not 0, so that a row of zeros can still be divided by
    // its scale.
    rowScales_.assign(system.x.size(), std::numeric_limits<Real>::min());
    std::vector<Real> values(system.values.begin(), system.values.end());
    const auto rowScale = [&](std::size_t k) -> Real& { return rowScales_.begin()[system.rows[k] - 1]; };
    for (std::size_t k = 0; k < values.size(); ++k) {
        values[k] *= columnScales_.begin()[system.columns[k] - 1];
        rowScale(k) = std::max(rowScale(k), std::abs(values[k]));
    }
    for (std::size_t k = 0; k < values.size(); ++k) values[k] /= rowScale(k);
    return values;
}

// Uses the row scales of the latest Jacobian, so scale() must have run before. Trial residuals
// thus stay comparable with those of the point where the step began.
std::vector<Real> NewtonSolver::scaledResiduals(std::span<const Real> residuals) const {
    std::vector<Real> scaled(residuals.size());
    std::ranges::transform(residuals, rowScales_, scaled.begin(), std::divides{});
    return scaled;
}

Int NewtonSolver::takeJacobian(const SparseSystem& system) {
    // The order matters: scale() sets the row scales that scaledResiduals() then reads.
    const std::vector<Real> values = scale(system), residuals = scaledResiduals(residuals_);
    if (!std::isfinite(length(values))) return BadPivot;
    error_ = largest(residuals);
    // Tested before the iteration limit, so a point that converges with the last permitted step
    // still counts as converged.
    if (error_ <= system.tolerance) return Converged;
    if (iteration_ >= system.iterationLimit) return IterationLimit;

    if (!factors_.factor(std::ssize(system.x), system.rows, system.columns, values)) return Singular;
    if (factors_.nonzeros() > system.factorWords) return NoSpace;
    step_ = factors_.solve(residuals);
    if (!std::isfinite(length(step_))) return Singular;
    // Kept because each trial starts from this point, and judgeTrial restores it if no step is
    // accepted.
    point_.assign(system.x.begin(), system.x.end());
    damping_ = 1;
    return tryStep(system);
}

// The step is in scaled variables. From 50, with a scaled step of 0.4 and a column scale of 50,
// the full step tries 30 and the halved one 40; a lower bound of 35 turns the first into 35.
Int NewtonSolver::tryStep(const SparseSystem& system) {
    for (std::size_t j = 0; j < point_.size(); ++j)
        system.x[j] = std::clamp(point_[j] - damping_ * step_[j] * columnScales_[j], system.lowerBounds[j],
                                 system.upperBounds[j]);
    awaits_ = Awaits::Trial;
    return Residuals;
}

Int NewtonSolver::judgeTrial(const SparseSystem& system) {
    constexpr Real shortestStep = 1e-4;
    const std::vector<Real> residuals = scaledResiduals(system.residuals);
    // A full step must bring one of the two norms below 75% of its old value, a half step below
    // 87.5%. A norm that is NaN compares as false, so it can't accept a step.
    const Real share = 1 - damping_ / 4;
    if (length(residuals) < share * length(scaledResiduals(residuals_)) ||
        length(factors_.solve(residuals)) < share * length(step_)) {
        ++iteration_;
        residuals_.assign(system.residuals.begin(), system.residuals.end());
        error_ = largest(residuals);
        awaits_ = Awaits::Jacobian;
        return error_ <= system.tolerance ? Converged : Jacobian;
    }
    // The trials use 1, 1/2 and so on down to 1/8192, about 1.2e-4. After these 14 trials, the
    // next half is below shortestStep and the solve gives up.
    damping_ /= 2;
    if (damping_ >= shortestStep) return tryStep(system);
    std::ranges::copy(point_, system.x.begin());
    return NoProgress;
}

}  // namespace devhost

/// Checks the given scales of the rows, but doesn't use them: the solver calculates better ones from the Jacobian.
void NMX_NSOLVE(const Int& size, const Int& nonzeros, Int&, Int&, Int&, Real* x, Real* upperBounds,
                Real* lowerBounds, Real* stepLimits, Real* variableWork, Real* residuals, Int* rows, Int* columns,
                Real* values, Int&, Int&, Int&, Int&, Int&, Int&, Int&, Real* rowScales, Real* columnScales,
                Real* updateWork, Real* work, Real*, Real* factors, Real*, const Real& tolerance, const Real&,
                const Real& looseTolerance, const Real&, Real& error, Real&, const Real&, const Int& factorWords,
                const Int& iterationLimit, Int&, Int&, Int& iteration, Int&, Int& a42, Int& a43, const Int&,
                const Int&, const Int&, const Int&, const Int& method, const Int&, const Int&, const Int&,
                const Int&, const Int&, const Int&, Int& request) {
    using namespace devhost;
    static std::unique_ptr<NewtonSolver> solver;
    if (request == Begin) {
        calls::record("NMX_NSOLVE", size, nonzeros, factorWords, *upperBounds, *lowerBounds, *stepLimits,
                      *variableWork, tolerance, looseTolerance, iterationLimit, a42, a43, method);
        const auto positive = [](Real scale) { return scale > 0 && tower::given(scale); };
        strict::require(std::all_of(rowScales, rowScales + size, positive) &&
                            std::all_of(columnScales, columnScales + size, positive),
                        "NMX_NSOLVE: a scale is missing or not positive");
        strict::require(NMX_SPOPT2[tower::SparseOption::WordsPerReal] > 0, "NMX_NSOLVE: its options are not set");
        std::fill_n(variableWork, size, 0.0);
        std::fill_n(work, 7 * size, 0.0);
        std::fill_n(factors, factorWords, 0.0);
        if (method == tower::SolverMethod::QuasiNewton) std::fill_n(updateWork, nonzeros + 2 * size, 0.0);
        solver = std::make_unique<NewtonSolver>();
    }
    // A script replaces the solver's answers one call at a time; iteration and error keep the
    // caller's values. An entry can also make the next OPX_THERMO call fail, through
    // failingProperties.
    if (auto& script = answers().newtonScript; !script.empty()) {
        request = script.front().request;
        answers().failingProperties = script.front().propertyFails ? 1 : 0;
        script.pop_front();
        return;
    }
    const auto n = static_cast<std::size_t>(size), nz = static_cast<std::size_t>(nonzeros);
    // The fields are filled by position: the lower bounds come before the upper ones, the reverse
    // of this routine's arguments. The caller's column scales serve as typical sizes.
    request = solver->advance({{x, n},
                               {lowerBounds, n},
                               {upperBounds, n},
                               {columnScales, n},
                               {residuals, n},
                               {rows, nz},
                               {columns, nz},
                               {values, nz},
                               tolerance,
                               iterationLimit,
                               factorWords});
    iteration = solver->iteration();
    error = solver->error();
}
