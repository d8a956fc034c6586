// The residuals of the equation-oriented model, and the functions that the transfer uses for start values.
// README.md explains the rows.
#pragma once

#include "eo/index/index.h"
#include "eo/model.h"

namespace tower {

/// Calculates the residuals at the model's variables: sections, connections, design specifications. Ends after a
/// section that sets `model.error`; the other rows keep their values.
void EQXRES(const Model& model);

template <class Number>
struct TrayRating {
    Number pressureDrop, dryPressureDrop, liquidHead;
};

/// Returns the host's rating of a tray with the loads in `x`, the section's variables. Trays are numbered through
/// all rated sections of the column section.
TrayRating<Real> EQXTRT(const ColumnSection& section, const SectionIndex& index, Int tray, Int ratedSection,
                        List<Real> x);

/// Returns the residual for one side of a specification that compares two properties: the variable of that side
/// minus the property at the model's variables. Side 1 is the specification's stream, side 2 its base stream.
Real propertyResidual(const Model& model, const ModelSpec& spec, Int side);

}  // namespace tower
