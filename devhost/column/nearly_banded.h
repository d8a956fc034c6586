// The matrix of one component's balances: three diagonals, and an entry off them for each stream between stages. A
// stage with a Murphree efficiency has a second row, for its vapour.
//
// Usually a stage can't lose more than it contains, so without these second rows the matrix is diagonally dominant
// by columns. The pivots of the second rows are at least 1 in magnitude. So Gaussian elimination needs no
// pivoting. It fills only the rows and columns of the streams, so the work is proportional to the number of
// stages. All flows are then positive, and traces are as accurate as main components. Flows can become negative if
// the draws of a stage together take more than its flow, or with a Murphree efficiency above 1.
#pragma once

#include <Eigen/Core>
#include <vector>

namespace devhost {

using Rows = Eigen::Matrix<double, Eigen::Dynamic, Eigen::Dynamic, Eigen::RowMajor>;

struct MatrixEntry {
    int row, column;  // entries at the same position add up
    double value;
};

class NearlyBanded {
  public:
    NearlyBanded(int size, std::vector<MatrixEntry> entries);

    /// Replaces right-hand sides (a vector, or the columns of a matrix) by their solutions, which aren't finite
    /// for a singular matrix.
    template <class Sides>
    void solve(Sides& sides) const {
        for (const MatrixEntry& e : lower_) sides.row(e.row) -= e.value * sides.row(e.column);
        for (auto e = upper_.rbegin(); e != upper_.rend(); ++e) {
            if (e->row == e->column)
                sides.row(e->row) /= e->value;
            else
                sides.row(e->row) -= e->value * sides.row(e->column);
        }
    }

  private:
    std::vector<MatrixEntry> lower_, upper_;  // the factors, row by row; a row of `upper_` starts with its pivot
};

}  // namespace devhost
