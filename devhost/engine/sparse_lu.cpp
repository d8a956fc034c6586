/*
 * Converts a matrix from 1-based triplets to Eigen's form and keeps its factors for later
 * solutions. A successful factor() must come before nonzeros() and solve().
 */
#include "devhost/engine/sparse_lu.h"

#include <Eigen/SparseLU>

namespace devhost {

struct SparseLU::Factors : Eigen::SparseLU<Eigen::SparseMatrix<Real>> {};

SparseLU::SparseLU() : factors_(std::make_unique<Factors>()) {}
// Defined here because unique_ptr can delete Factors only where the type is complete.
SparseLU::~SparseLU() = default;

bool SparseLU::factor(Int size, std::span<const Int> rows, std::span<const Int> columns,
                      std::span<const Real> values) {
    std::vector<Eigen::Triplet<Real>> entries;
    for (std::size_t k = 0; k < values.size(); ++k)
        if (values[k] != 0)
            entries.emplace_back(static_cast<int>(rows[k] - 1), static_cast<int>(columns[k] - 1), values[k]);
    // A regular matrix needs at least one nonzero per row, so 2 entries for size 3 already mean
    // singular.
    if (std::ssize(entries) < size) return false;
    Eigen::SparseMatrix<Real> matrix(size, size);
    // For a repeated entry the first nonzero value is kept, where Eigen would otherwise add them.
    matrix.setFromTriplets(entries.begin(), entries.end(), [](Real first, Real) { return first; });
    factors_->compute(matrix);
    return factors_->info() == Eigen::Success;
}

Int SparseLU::nonzeros() const {
    return factors_->nnzL() + factors_->nnzU();
}

std::vector<Real> SparseLU::solve(std::span<const Real> rightSide) const {
    const Eigen::VectorXd solution =
        factors_->solve(Eigen::Map<const Eigen::VectorXd>(rightSide.data(), std::ssize(rightSide)));
    return {solution.data(), solution.data() + solution.size()};
}

}  // namespace devhost
