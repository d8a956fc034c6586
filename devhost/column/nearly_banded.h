// The matrix of one component's balances: three diagonals, and an entry off them for each stream between stages.
//
// No stage passes on more than it holds, so each diagonal entry outweighs the rest of its column and Gauss's
// elimination needs no exchange of rows. It then fills only the rows and columns of the streams: the work grows as
// the stages do. Flows come out positive, and traces as exact as the bulk.
#pragma once

#include <Eigen/Core>
#include <vector>

namespace devhost {

using Rows = Eigen::Matrix<double, Eigen::Dynamic, Eigen::Dynamic, Eigen::RowMajor>;

struct MatrixEntry {
    int row, column;  // entries in one place add up
    double value;
};

class NearlyBanded {
  public:
    NearlyBanded(int size, std::vector<MatrixEntry> entries);

    /// Turns right-hand sides, the columns of a matrix or a vector, into solutions. Those of a singular matrix are
    /// not finite.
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
