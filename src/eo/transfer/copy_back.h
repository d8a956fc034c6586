// A section's solution in the arrays of the column solver's results, where the results steps expect it.
#pragma once

#include <vector>

#include "eo/transfer/profiles.h"

namespace tower::transfer {

/// Stages are counted from the section's first stage, as in its profiles.
struct SectionSolution {
    SectionSolution(const Model& model, const ColumnSection& section);

    const Model& model;
    const ColumnSection section;
    const Profiles profiles;

    /// The vapour or the liquid that leaves the stages.
    struct Flows {
        List<Real> total, totalCopy;  // the block keeps them twice
        List<Real> drawn;             // by side products and connections, without top vapour and bottoms
        List<Real> goingOn;           // the share that is not drawn

        void set(Int stage, Real flow) const { total[stage] = totalCopy[stage] = flow; }
    };
    const Flows vapour, liquid;
    const List<Real> temperature, freeWater, feedHeat, duty;
};

/// Copies a section back and checks it against the host's limits. Returns the section's variables for heat
/// removed, by their numbers in the whole model.
std::vector<Int> EQX2SQ1(const Model& model, const ColumnSection& section);

}  // namespace tower::transfer
