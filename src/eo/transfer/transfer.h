// The road between the two forms of a tower's solution: the stage profiles of a sequential run and the variable
// vector of the equation-oriented model.
//
//   there   sequential_data.h gathers what a section starts from, start.h fills its variables
//   back    copy_back.h writes profiles, draws, duties and connections, limits.h holds them to the host's limits
//
// The start is meant to solve the model: what the profiles don't hold (enthalpies, fugacity coefficients, flashes,
// hydraulics) is asked of the same host routines that the rows ask.
#pragma once

#include <vector>

#include "eo/model.h"

namespace tower {

/// A thermal efficiency that the in-block Newton solve is to reach.
struct ThermalTarget {
    Int variable;  // its number in the whole model
    Real value;
};

/// Fills the variable vector of a configured model from the sequential solution. Answers the thermal efficiencies
/// of all sections, in the order of their variables.
std::vector<ThermalTarget> initialiseVariables(const Model& model);

struct CopiedBack {
    /// 0, or the block status for a solution outside the host's limits.
    Int code = 0;
    /// Some section has rated trays, whose results the host has yet to work out.
    bool ratesTrays = false;
};

/// Makes the variable vector the block's solution, ready for the results steps.
CopiedBack copySolutionBack(const Model& model);

}  // namespace tower
