// The properties that a property set can name, for the report, the column solver and the equation-oriented engine
// alike: those of a stream as it flows, and those that the laboratory finds of its oil (oil.h).
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "devhost/thermo/model.h"

namespace devhost {

struct PropertyName {
    std::string_view name;
    /// The share distilled in percent for a point of a curve; for MOLEFRAC the component's number, from 1.
    double qualifier = 0;
};

/// Liquid and vapour hold amounts by component of the model, in any one unit; a phase that isn't there is empty.
struct StreamState {
    double T = 0, P = 0, flow = 0;
    std::vector<double> liquid = {}, vapour = {};
};

/// In SI units, with its slopes.
struct StreamProperty {
    double value = 0;
    double toTemperature = 0, toPressure = 0, toFlow = 0;
    std::vector<double> toAmounts = {};  // by component; of a stream that has one phase
};

/// TEMP, MOLEFLOW, MW, RHO, MU and MOLEFRAC. All others are the oil's and depend on the composition alone.
HOST_SYMBOL bool isFlowingProperty(std::string_view name);

/// Nothing for an unknown name, or for an oil property of a stream without oil.
HOST_SYMBOL std::optional<StreamProperty> streamProperty(const PropertyModel&, PropertyName, const StreamState&);

}  // namespace devhost
