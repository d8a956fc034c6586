// The steps that fix variables and declare which variables each equation contains, in the order in which the build
// driver calls them.
#pragma once

#include "eo/build/model_texts.h"
#include "eo/index/index.h"
#include "eo/model.h"

namespace tower {

/// The stages of a section with a given duty. The values exist only in the Newton solve: for the main column
/// positive when heating, for a stripper with the sign of its heater's or cooler's variable.
struct GivenDuties {
    List<Int> stages;
    List<Real> values;
    Int count = 0;
};

/// Flags the section's variables as solved or fixed and, in the Newton solve, stores the values at which fixed
/// variables are held. `bottomsAdjustment` is added to the number of specifications that the section needs: a
/// given bottoms flow counts in the stripper, instead of the stripper's draw in the main column. The caller sets
/// `model.fixed()`. Messages are issued only if `speaks` is set.
void EQXSPEC(const Model& model, const ColumnSection& section, const SectionIndex& index,
             const GivenDuties& duties, Int bottomsAdjustment, const ModelTexts& texts, bool speaks = true);

/// Declares the section's nonzeros, after those of earlier sections and with the section's numbers. The host
/// compares them with the size record. The caller changes them to the model's numbers.
void EQXSTRC(const Model& model, const ColumnSection& section, const SectionIndex& index);

/// Names and declares the equations that connect the sections. Each frees one of its two variables.
void EQXCXN(const Model& model, const ModelTexts& texts);

/// Adds the variables and equations of the design specifications, fixes each one's target and frees its
/// manipulated variable.
void EQXDSPC(const Model& model, const ModelTexts& texts);

/// Lists the built model if `level` is at least 10: variables and equations, and the nonzeros row by row.
void EQXPRVAR(const Model& model, const ModelTexts& texts, Int level);
void EQXPRJAC(const Model& model, const ModelTexts& texts, Int level);

}  // namespace tower
