// The column solver of the small host: how it works, and where to look when a tower doesn't converge.
//
// UNKNOWNS. Each stage has the flow of every component in its liquid, the ratio S of vapour to liquid, and the
// temperature. A component's vapour flow follows: K S times its liquid flow. Stages that may hold free water add
// the share of their water that is free; stages with Murphree efficiencies add their vapour flows, and for a
// heated return the share of each component that has boiled. Whatever the problem leaves free (duties, shares that
// streams draw, feed flows) is one unknown each.
//
// EQUATIONS (equations.cpp). Each stage has a balance for every component, an enthalpy balance, and the rule that
// its vapour's mole fractions add up to 1. Each free quantity brings one condition: a flow, ratio, duty or
// temperature and the value that it must have (measures.cpp). An equation is written once; its slopes come with it
// (expression.h).
//
// METHOD. With temperatures, ratios and shares given, the component balances are linear. They are solved exactly
// after every step, so component flows are never negative (balances.cpp, nearly_banded.h). Newton's method moves
// the other unknowns (newton.cpp).
//
// DAMPING. A step changes no temperature by more than 60 K, no ratio S by more than a factor of five, and no share
// beyond 0 or 1. It is halved until the errors shrink; only the first six steps may make them worse.
//
// SOLVED is a column whose errors are small also beside what flows on each stage, and whose ratios are right as
// ratios. A part of the column in which nothing flows meets any purity and closes every balance: it is dried up.
// So is a stage whose draws together take more than its liquid or its vapour.
//
// START (start.cpp). From an earlier solution, from estimates, or from the feeds: the products are cut out of them
// by boiling point, the temperatures lie between the dew point of the top product and the bottom, and the flows
// follow from the reflux or, without a condenser, from the side products. Should Newton's method fail from there,
// solve.cpp has two more ways. It solves with easier conditions first and leads them in small steps to where they
// belong. Or it starts the column up: every stage holds some liquid, and each step in time is solved like the
// column itself, with less and less of that holdup. This way has an iteration limit of its own. Design
// specifications come last, when the column without them is solved; if they can't be reached from there, then from
// half and from two and a half times what they vary (meet_specifications.cpp).
//
// PRESSURES are given. Where they shall follow the trays, the solved column is rated and solved again at the
// pressures found, until they stay: before the design specifications and after (follow_pressures.cpp).
//
// LONG COLUMNS with sharp cuts need the start-up. Most of their stages lie in pinches, where nothing changes, with
// steep fronts between them. The equations hardly tell where a front stands, so Newton's method asks for steps of
// thousands of degrees. A step costs about as the stages do; only its dense matrix grows faster, and takes a fifth
// of the time at 160 stages with 60 components.
//
// WHEN A TOWER DOESN'T CONVERGE, start with the outcome and its reason, which the examples print.
//   WrongCount      too much or too little is specified: Reader::ask() in read_column.cpp makes the conditions
//   Singular        two conditions say the same, or one says nothing about what it shall fix
//   DriedUp         more is drawn from the named stage than reaches it: lower the draws and pumparounds near it
//   Diverging       give a distillate flow and a reflux ratio, leave out the design specifications, and add the
//                   rest one by one; if even that fails, look at the start profile
//   IterationLimit  watch largestError() in newton.cpp: where it falls slowly, damping holds the steps back
//   Infeasible      the column itself is solved, but a design specification's target is out of reach
#pragma once

#include "devhost/column/problem.h"

namespace devhost {

HOST_SYMBOL ColumnSolution solve(const ColumnProblem&);

}  // namespace devhost
