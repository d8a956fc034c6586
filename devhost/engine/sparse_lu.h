// The LU factors of a square sparse matrix. Eigen does the work, and stays behind this header because it is slow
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

    /// Rows and columns count from 1; of an entry that stands twice one is taken. False for a singular matrix.
    bool factor(Int size, std::span<const Int> rows, std::span<const Int> columns, std::span<const Real> values);
    /// Of both factors.
    Int nonzeros() const;
    std::vector<Real> solve(std::span<const Real> rightSide) const;

  private:
    struct Factors;
    std::unique_ptr<Factors> factors_;
};

}  // namespace devhost
