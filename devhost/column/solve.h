// The column solver of devhost: how it works, and where to look if a tower doesn't converge.
//
// UNKNOWNS. Each stage has the flow of every component in its liquid, the ratio S of vapour to liquid, and the
// temperature. A component's vapour flow is K S times its liquid flow. Stages that may have free water add the
// free share of their water. Stages with Murphree efficiencies add their vapour flows, the ratio of leaving to
// entering vapour and, for a heated return, the share of each component that has boiled. Each free quantity of the
// problem (duties, shares that streams draw, feed flows) is one more unknown.
//
// EQUATIONS (equations.cpp). Each stage has a balance for every component, an enthalpy balance, and the condition
// that its vapour's mole fractions add up to 1. Each free quantity has one condition: a flow, ratio, duty or
// temperature and its required value (measures.cpp). An equation is written once, and its slopes follow from it
// (expression.h).
//
// METHOD. For given temperatures, ratios and shares, the component balances are linear. They are solved exactly
// after every step, so component flows are never negative (balances.cpp, nearly_banded.h). Newton's method finds
// the other unknowns (newton.cpp).
//
// DAMPING. A step changes no temperature by more than 60 K and no ratio S by more than a factor of five, and keeps
// shares between 0 and 1. It is halved until the errors decrease, though they may grow in the first six steps.
// Four steps in a row that don't reduce them, or are tiny, end the iteration.
//
// SOLVED is a column whose errors are small compared with the total feed and, in enthalpy balances, also with the
// flows on the stage. Ratios must be accurate even if both flows are small. A part of the column without flow
// would meet any purity and any balance, so it counts as dried up. So does a stage whose draws together take more
// than its liquid or its vapour.
//
// START (start.cpp). The start profile is an earlier solution, or consists of estimates. The rest follows from the
// feeds: they are split into products by boiling point, the temperatures are between the top product's dew point
// and the temperature of the bottom, and the flows follow from the reflux or, without a condenser, from the side
// products. If Newton's method fails from there, solve.cpp has two more methods. One solves the column with easier
// conditions, and changes these to the given ones, in small steps if necessary. The other simulates the start-up:
// every stage holds some liquid, and each time step is solved like the column itself, with less and less holdup.
// It has a separate iteration limit. Design specifications come last, when the column without them is solved. If
// they can't be reached from there, the search starts again from half and from two and a half times the varied
// flows, ratios and duties (meet_specifications.cpp).
//
// PRESSURES are given. If they depend on the trays, the solved column is rated and solved again at the new
// pressures until these no longer change, before the design specifications and after them (follow_pressures.cpp).
//
// LONG COLUMNS with sharp cuts need the start-up. Most of their stages are in pinches, where nothing changes, with
// steep fronts between them. The equations hardly determine the position of a front, so Newton's steps would be
// thousands of degrees. With N stages, the work of a step is proportional to N for the equations, to N^2 for the
// elimination of the component flows, and to N^3 for the dense matrix, which takes a fifth of the time at 160
// stages with 60 components.
//
// IF A TOWER DOESN'T CONVERGE, start with the reason that the examples print. solve.cpp shows its outcome.
//   WrongCount      too much or too little is specified: Reader::addCondition() in read_column.cpp creates the
//                   conditions
//   Singular        two conditions are equivalent, or one doesn't affect the quantity that it must fix
//   DriedUp         more is drawn from the named stage than reaches it: reduce the draws and pumparounds near it
//   Diverging       give a distillate flow and a reflux ratio, leave out the design specifications, and add the
//                   rest one by one; if even that fails, check the start profile
//   IterationLimit  watch largestError() in newton.cpp: if it falls slowly, damping limits the steps
//   Infeasible      the column itself is solved, but a design specification's target is out of reach
#pragma once

#include "devhost/column/problem.h"

namespace devhost {

HOST_SYMBOL ColumnSolution solve(const ColumnProblem&);

}  // namespace devhost
