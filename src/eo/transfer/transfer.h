// Converts between the two forms of a tower's solution: the stage profiles of a sequential run and the variable
// vector of the equation-oriented model.
//
//   start       sequential_data.h collects the data of a section, start.h fills its variables
//   copy-back   copy_back.h writes profiles, draws, duties and connections, limits.h checks them
//
// The start values should solve the model. Quantities that the profiles don't contain (enthalpies, fugacity
// coefficients, flashes, hydraulics) therefore come from the host, mostly from the routines that the rows call.
#pragma once

#include <vector>

#include "eo/model.h"

namespace tower {

/// A thermal efficiency that the in-block Newton solve must reach.
struct ThermalTarget {
    Int variable;  // its number in the whole model
    Real value;
};

/// Fills the variable vector of a configured model from the sequential solution. Returns the thermal efficiencies
/// of all sections, in the order of their variables.
std::vector<ThermalTarget> initialiseVariables(const Model& model);

struct CopiedBack {
    /// 0, or the block status after an error, such as a value outside the host's limits.
    Int code = 0;
    /// Whether a section has rated trays, whose results the host must still calculate.
    bool ratesTrays = false;
};

/// Makes the variable vector the block's solution, ready for the results steps.
CopiedBack copySolutionBack(const Model& model);

}  // namespace tower
