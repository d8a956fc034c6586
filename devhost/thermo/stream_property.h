// The properties of a stream by name, for the report, the column solver and the equation-oriented engine:
// properties of the flowing stream, and laboratory properties of its oil (oil.h).
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "devhost/thermo/model.h"

namespace devhost {

struct PropertyName {
    std::string_view name;
    /// The distilled percentage for a point of a curve; the component's number, from 1, for MOLEFRAC.
    double qualifier = 0;
};

/// Liquid and vapour are the amounts by component of the model, both in the same unit. An absent phase is empty or
/// has only zeros.
struct StreamState {
    double T = 0, P = 0, flow = 0;
    std::vector<double> liquid = {}, vapour = {};
};

/// A property in SI units, with its slopes.
struct StreamProperty {
    double value = 0;
    double toTemperature = 0, toPressure = 0, toFlow = 0;
    std::vector<double> toAmounts = {};  // by component; empty for a flowing property if neither phase is empty
};

/// Whether the property is one of TEMP, MOLEFLOW, MW, RHO, MU and MOLEFRAC. All others are properties of the oil
/// and depend on the composition alone.
HOST_SYMBOL bool isFlowingProperty(std::string_view name);

/// Returns std::nullopt for an unknown name, or for an oil property of a stream without oil.
HOST_SYMBOL std::optional<StreamProperty> streamProperty(const PropertyModel&, PropertyName, const StreamState&);

}  // namespace devhost
