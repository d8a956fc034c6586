// What a refinery measures of a product: points of its distillation curves and the properties that follow from
// them.
//
// There is one boiling curve. Each component boils over some 25 K around its boiling point, so that the curve is
// smooth in the composition; the laboratory's other curves, the flash point and the rest are simple formulas on
// it, right in size and trend and no more. Water is left out, as the laboratory dries its samples.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "devhost/thermo/model.h"

namespace devhost {

/// In SI units, with its slope to the amount of each of the model's components.
struct OilProperty {
    double value = 0;
    std::vector<double> slopes;
};

/// The property of that name ("TBPT", "D86T", "FLPT-API" ...; oil.cpp lists them) for these amounts in moles.
/// `percent` is the share distilled, for the points of a curve. Nothing for an unknown name or a sample without
/// oil.
HOST_SYMBOL std::optional<OilProperty> oilProperty(const PropertyModel&, std::string_view name, double percent,
                                                   const std::vector<double>& amounts);

}  // namespace devhost
