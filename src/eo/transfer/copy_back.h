// A section's solution where the results steps look for it: in the arrays that the column solver would have left.
#pragma once

#include <vector>

#include "eo/transfer/profiles.h"

namespace tower::transfer {

/// Counted from the section's first stage, like its profiles.
struct SectionSolution {
    SectionSolution(const Model& model, const ColumnSection& section);

    const Model& model;
    const ColumnSection section;
    const Profiles profiles;

    /// The vapour or the liquid that leaves the stages.
    struct Flows {
        List<Real> total, totalCopy;  // the block keeps them twice
        List<Real> drawn;             // by side products and connections, not at the section's end
        List<Real> goingOn;           // the share that is not drawn

        void set(Int stage, Real flow) const { total[stage] = totalCopy[stage] = flow; }
    };
    const Flows vapour, liquid;
    const List<Real> temperature, freeWater, feedHeat, duty;
};

/// Copies a section back and holds it to the host's limits. Answers the numbers, in the whole model, of its
/// variables that count heat removed.
std::vector<Int> EQX2SQ1(const Model& model, const ColumnSection& section);

}  // namespace tower::transfer
