// Laboratory properties of a refinery product: points of its distillation curves, and other properties.
//
// All temperatures follow from a boiling curve, by volume or by mass. Each component boils gradually, about half
// of it in a range of 25 K around its boiling point, so the curve is smooth in the composition. The other curves,
// the flash point and the pour point are simple functions of it. Density, molar mass and vapour pressure are means
// over the components. All have realistic values and trends but no accuracy. Water is left out, since laboratories
// dry their samples.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "devhost/thermo/model.h"

namespace devhost {

/// A property in SI units, with its slopes with respect to the amounts of all components of the model.
struct OilProperty {
    double value = 0;
    std::vector<double> slopes;
};

/// Returns the property of that name ("TBPT", "D86T", "FLPT-API" ...; oil.cpp lists them) for these amounts in
/// moles. `percent` is the distilled percentage, for the points of a curve. Returns std::nullopt for an unknown
/// name or a sample without oil.
HOST_SYMBOL std::optional<OilProperty> oilProperty(const PropertyModel&, std::string_view name, double percent,
                                                   const std::vector<double>& amounts);

}  // namespace devhost
