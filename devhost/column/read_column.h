// The block's arrays as a column problem (problem.h).
//
// Where the set-up steps leave a meaning to the host, it is decided and told here:
//   RDV            vapour share of the distillate; with a given top temperature only an estimate
//   R, L1          what runs down from the top stage, as a ratio to the distillate or as a flow
//   D              the top stage's products and what strippers draw from it, but no overflash
//   B              what leaves the block from the bottom stage
//   Q1             the top stage's duty with the subcooling; it is handed back without
//   stage flows    liquid that runs on below a stage, or the product of a bottom stage: draws don't count
//   feed ratio     kg of the feed per standard m3 of the bottoms product of the section that it enters
//   water option   free water that runs back with the reflux, per unit that is decanted
//   a side product without a flow, or of the whole phase, takes all that would run on
// Basis codes are those of Basis; a negative one marks a flow that is varied and reads as its positive.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "devhost/column/problem.h"
#include "devhost/column/solver_arrays.h"

namespace devhost {

/// The stages of the arrays count from 1, those of the problem from 0.
inline int fromZero(Int i) {
    return static_cast<int>(i) - 1;
}

struct ColumnReading {
    ColumnProblem problem;

    // Numbers of streams in the problem. Connection i is stream i - 1; the products follow.
    int distillate = -1;                                // the liquid one; -1 on a column of one stage
    int overflash = -1;                                 // where it runs to the furnace
    std::map<Int, int> liquidProducts, vapourProducts;  // side products by stage

    bool beyondUs = false;  // a design specification asks for a property that this solver doesn't know

    /// All that counts as distillate, the vapour first.
    std::vector<Measure> wholeDistillate(Basis = Basis::Mole) const;
    /// Number of the condition on a single quantity, -1 without one.
    int conditionOn(Measure::What what, int which) const;
};

ColumnReading readColumn(const SolverArrays&);

/// Adds the design specifications and what each of them varies (read_specifications.cpp).
void readSpecifications(const SolverArrays&, ColumnReading&);

Basis basisOf(Int code);

}  // namespace devhost
