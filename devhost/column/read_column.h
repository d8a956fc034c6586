// Turns the block's arrays into a column problem (problem.h).
//
// The set-up steps leave the meaning of some values to the host. In devhost, these values mean:
//   RDV            vapour share of the distillate; ignored if the top temperature is given
//   R, L1          liquid from the top stage to the next, as a ratio to the distillate or as a flow
//   D              the top stage's products and its draws for strippers, without the overflash
//   B              the product of the bottom stage
//   Q1             the top stage's duty with the subcooling; the result excludes the subcooling
//   stage flows    liquid or vapour to the next stage, or the product at that end of the section, without draws
//   feed ratio     kg of the feed per standard m3 of the bottoms product of the section that it enters
//   water reflux   free water that returns with the reflux, per unit of decanted water
//   a side product without a flow, or of the whole phase, takes all except a given flow to the next stage
// The basis codes are the values of Basis. A negative code has the same meaning, and marks a varied flow.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "devhost/column/problem.h"
#include "devhost/column/solver_arrays.h"

namespace devhost {

/// Converts the number of a stage, feed, component or connection, which counts from 1 in the arrays and from 0 in
/// the problem.
inline int fromZero(Int i) {
    return static_cast<int>(i) - 1;
}

struct ColumnReading {
    ColumnProblem problem;

    // Numbers of streams in the problem. Connection i is stream i - 1; the products follow.
    int distillate = -1;                                // the liquid distillate; -1 for a column of one stage
    int overflash = -1;                                 // the overflash, if it runs to the furnace
    std::map<Int, int> liquidProducts, vapourProducts;  // side products by stage

    bool unsupportedMeasure = false;  // a design specification uses a quantity that this solver can't measure

    /// Returns all flows that belong to the distillate, the vapour first.
    std::vector<Measure> wholeDistillate(Basis = Basis::Mole) const;
    /// Returns the number of the condition for a single quantity, or -1.
    int conditionOn(Measure::What what, int which) const;
};

ColumnReading readColumn(const SolverArrays&);

/// Adds the design specifications and their manipulated variables (read_specifications.cpp).
void readSpecifications(const SolverArrays&, ColumnReading&);

Basis basisOf(Int code);

}  // namespace devhost
