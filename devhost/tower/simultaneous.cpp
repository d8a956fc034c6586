#include "devhost/tower/simultaneous.h"

#include <algorithm>
#include <cmath>

#include "devhost/engine/newton.h"
#include "devhost/host/streams.h"
#include "host/engine/nmx_solver.h"

namespace devhost {

namespace {

/// The model as a system of the variables that aren't fixed.
class FreeSystem {
  public:
    explicit FreeSystem(EquationRun& model) : model_(model) {
        std::vector<Int> place(1);
        for (Int j = 1; j <= model.variables(); ++j) {
            const bool free = model.fixed()[j] != 1;
            place.push_back(free ? std::ssize(variables_) + 1 : 0);
            if (!free) continue;
            variables_.push_back(j);
            x_.push_back(model.x()[j]);
            lower_.push_back(model.lowerBounds()[j]);
            upper_.push_back(model.upperBounds()[j]);
        }
        for (Int k = 1; k <= model.nonzeros(); ++k) {
            const Int column = place.begin()[model.columns()[k]];
            if (column == 0) continue;
            nonzeros_.push_back(k);
            rows_.push_back(model.rows()[k]);
            columns_.push_back(column);
        }
        typical_.assign(x_.size(), 1);
        values_.resize(nonzeros_.size());
    }

    bool square() const { return std::ssize(x_) == model_.equations(); }

    SparseSystem view(Real tolerance) {
        constexpr Int iterationLimit = 30;
        return {x_,    lower_,   upper_,  typical_,  {model_.r().data(), x_.size()},
                rows_, columns_, values_, tolerance, iterationLimit};
    }

    void handOver() const {
        const auto x = model_.x();
        for (std::size_t j = 0; j < x_.size(); ++j) x[variables_[j]] = x_[j];
    }

    /// Calculates the residuals or derivatives that the solver requests. If the block can't calculate residuals,
    /// they are set to NaN, so that the solver takes a shorter step.
    bool answer(Int request) {
        if (request < tower::SolverRequest::Jacobian) {
            if (!model_.residuals()) return false;
            if (model_.status() != 0) model_.r().fill(model_.equations(), std::nan(""));
            return true;
        }
        if (!model_.jacobian() || model_.status() != 0) return false;
        std::ranges::transform(nonzeros_, values_.begin(), [all = model_.values()](Int k) { return all[k]; });
        return true;
    }

  private:
    EquationRun& model_;
    std::vector<Int> variables_, nonzeros_, rows_, columns_;
    std::vector<Real> x_, lower_, upper_, typical_, values_;
};

}  // namespace

ModelSolution solveModel(EquationRun& model, Real tolerance) {
    using namespace tower::SolverRequest;
    FreeSystem system(model);
    ModelSolution solution;
    if (!system.square()) return solution;
    NewtonSolver solver;
    for (Int request = Begin; request >= Begin;) {
        if (request != Begin && !system.answer(request)) break;
        const bool scalesKnown = request == Jacobian || !solution.errors.empty();
        request = solver.advance(system.view(tolerance));
        system.handOver();
        if (scalesKnown && solver.iteration() > solution.steps()) solution.errors.push_back(solver.error());
        solution.converged = request == Converged;
    }
    return solution;
}

void disturb(const EquationRun& model, Real share) {
    for (Int j = 1; j <= model.variables(); ++j)
        if (model.fixed()[j] != 1) model.x()[j] *= 1 + share * std::sin(static_cast<Real>(j));
}

Outlets::Outlets(const Tower& tower) {
    Real feed = 0, heat = 1;
    for (const Feed& given : tower.input().feeds) feed += given.total;
    for (const Int outlet : tower.call.outletList) {
        complete_ = complete_ && streams::calculated(outlet);
        if (!streams::isMaterial(outlet)) heat = std::max(heat, std::abs(streams::duty(outlet)));
    }
    if (!complete_) return;
    for (const Int outlet : tower.call.outletList) {
        if (!streams::isMaterial(outlet)) {
            quantities_.push_back({streams::duty(outlet), heat});
            continue;
        }
        const streams::Material stream = streams::read(outlet);
        for (const Real flow : stream.flows) quantities_.push_back({flow, feed});
        constexpr Real trickle = 1e-8;  // a stream with less has no meaningful temperature
        quantities_.push_back(stream.total > trickle * feed ? Quantity{stream.T, stream.T} : Quantity{0, 1});
    }
}

Real Outlets::differenceTo(const Outlets& other) const {
    if (!complete_ || !other.complete_ || quantities_.size() != other.quantities_.size()) return 1;
    Real largest = 0;
    for (std::size_t i = 0; i < quantities_.size(); ++i) {
        const Real difference = std::abs(quantities_[i].value - other.quantities_[i].value) / quantities_[i].scale;
        largest = std::max(largest, std::isnan(difference) ? 1 : difference);
    }
    return largest;
}

}  // namespace devhost
