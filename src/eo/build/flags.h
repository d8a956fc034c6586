// Which variables of a section are fixed, and at what values the Newton solve holds them.
//
// All start as solved. Rules then fix what the input gives, until as many are solved as the section has equations;
// a later rule may undo an earlier one. flags.cpp has the rules for what every section is given (feeds, pressures,
// efficiencies), operating_flags.cpp those for the engineer's choice of rates, temperatures and duties.
#pragma once

#include "eo/build/structure.h"

namespace tower {

/// Variables go by the section's numbers. Number 0 stands for one that doesn't exist: nothing happens to it.
class SectionFlags {
  public:
    SectionFlags(const Model& built, const ColumnSection& described, const SectionIndex& index,
                 const ModelTexts& texts);

    const Model& model;
    const BlockInput& tower;
    const ColumnSection& section;
    const SectionIndex& ix;

    /// These answer whether there was a variable to fix.
    bool fix(Int variable, Real value) const;
    bool fixAtStart(Int variable) const;
    void release(Int variable) const;
    bool isFixed(Int variable) const { return variable != 0 && flags_[variable] == Fixed; }

    /// In the Newton solve, a variable that has no value to be held at takes its start value.
    void defaultToStart(Int variable) const;

  private:
    List<char> flags_;
    List<Real> start_, held_;  // only in the Newton solve
};

/// Fixes the operating specifications, warns when they are too few or too many, and applies the runbacks.
void fixOperation(const SectionFlags& flags, const GivenDuties& duties, Int bottomsAdjustment);

}  // namespace tower
