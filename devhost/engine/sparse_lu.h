// The LU factors of a square sparse matrix, calculated by Eigen. This header doesn't include Eigen, which is slow
// to compile.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "host/types.h"

namespace devhost {

class SparseLU {
  public:
    SparseLU();
    ~SparseLU();

    /// Factorises the matrix. Rows and columns count from 1. If an entry is given twice, only one of the values
    /// counts. Returns false for a singular matrix.
    bool factor(Int size, std::span<const Int> rows, std::span<const Int> columns, std::span<const Real> values);
    /// Returns the number of nonzeros in both factors.
    Int nonzeros() const;
    std::vector<Real> solve(std::span<const Real> rightSide) const;

  private:
    struct Factors;
    std::unique_ptr<Factors> factors_;
};

}  // namespace devhost
