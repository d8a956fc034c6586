// Selects the fixed variables of a section, and the values at which the Newton solve holds them.
//
// At first, all variables are flagged as solved. Rules then fix the given ones, so that the whole model has as
// many solved variables as equations; a later rule may undo an earlier one. flags.cpp has the rules for feeds,
// pressures, efficiencies, the furnace and a subcooled condenser, operating_flags.cpp the rules for the other
// rates, temperatures and duties that the engineer chooses.
#pragma once

#include "eo/build/structure.h"
#include "host/messages.h"

namespace tower {

/// The flags of a section's variables, by their numbers in it. Number 0, for a missing variable, is ignored.
class SectionFlags {
  public:
    SectionFlags(const Model& built, const ColumnSection& described, const SectionIndex& index,
                 const ModelTexts& texts, bool speaks);

    const Model& model;
    const BlockInput& tower;
    const ColumnSection& section;
    const SectionIndex& ix;

    /// Fixes a variable at a value, or at its start value. Returns false if it doesn't exist.
    bool fix(Int variable, Real value) const;
    bool fixAtStart(Int variable) const;
    void release(Int variable) const;
    bool isFixed(Int variable) const { return variable != 0 && flags_[variable] == Fixed; }

    /// Holds a variable without a given value at its start value, in the Newton solve.
    void defaultToStart(Int variable) const;

    void tell(const Messages& messages, Int number, std::initializer_list<Field> fields, Int variant = 0) const {
        if (speaks_) messages.issue(number, fields, variant);
    }

  private:
    List<char> flags_;
    List<Real> start_, held_;  // only in the Newton solve
    bool speaks_;
};

/// Fixes the operating specifications, warns if they are too few or too many, and applies the runbacks.
void fixOperation(const SectionFlags& flags, const GivenDuties& duties, Int bottomsAdjustment);

}  // namespace tower
