// The residuals of the equation-oriented model, and what the transfer of a start needs of its rows. README.md
// tells how the rows are written.
#pragma once

#include "eo/index/index.h"
#include "eo/model.h"

namespace tower {

/// The residuals at the model's variables: sections, connections, design specifications. Ends after the section in
/// which the host's error word turns nonzero; the other rows keep what they held.
void EQXRES(const Model& model);

template <class Number>
struct TrayRating {
    Number pressureDrop, dryPressureDrop, liquidHead;
};

/// The host's rating of a tray under the loads in `x`, the section's own variables. Trays count through all rated
/// sections of the column section.
TrayRating<Real> EQXTRT(const ColumnSection& section, const SectionIndex& index, Int tray, Int ratedSection,
                        List<Real> x);

/// For a specification that compares two properties: the variable of `side` less that property at the model's
/// variables. Side 1 is its stream, side 2 its base stream.
Real propertyResidual(const Model& model, const ModelSpec& spec, Int side);

}  // namespace tower
