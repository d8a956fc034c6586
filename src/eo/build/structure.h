// What makes numbered variables and equations a model that can be solved: which variables are fixed, and which
// variables each equation holds. The build driver calls these in the order in which they stand here.
#pragma once

#include "eo/build/model_texts.h"
#include "eo/index/index.h"
#include "eo/model.h"

namespace tower {

/// The stages of a section whose duty is given. The values are there only in the Newton solve: for the main column
/// positive when heating, for a stripper with the sign of its heater's or cooler's variable.
struct GivenDuties {
    List<Int> stages;
    List<Real> values;
    Int count = 0;
};

/// Flags the section's variables as solved or fixed and, in the Newton solve, notes the values that the fixed ones
/// are held at. `bottomsAdjustment` is added to the number of specifications that the section needs: a stripper's
/// given bottoms flow counts there instead of its draw in the main column. Leaves the fixed marks to the caller.
void EQXSPEC(const Model& model, const ColumnSection& section, const SectionIndex& index,
             const GivenDuties& duties, Int bottomsAdjustment, const ModelTexts& texts);

/// Registers the section's nonzeros behind those of the sections before it, by the section's own numbers, and has
/// the host compare them with the size record. The caller shifts them to the model's numbers.
void EQXSTRC(const Model& model, const ColumnSection& section, const SectionIndex& index);

/// Names and registers the equations that connect the sections. Each frees one of its two variables.
void EQXCXN(const Model& model, const ModelTexts& texts);

/// Adds the variables and equations of the design specifications, fixes each one's target and frees its vary.
void EQXDSPC(const Model& model, const ModelTexts& texts);

/// Listings of the built model, written from `level` 10 on: variables and equations, and the nonzeros row by row.
void EQXPRVAR(const Model& model, const ModelTexts& texts, Int level);
void EQXPRJAC(const Model& model, const ModelTexts& texts, Int level);

}  // namespace tower
