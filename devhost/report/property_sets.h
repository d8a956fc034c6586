// Property sets as records in the pool (PropertySetWord in host/streams/property_set.h). In the list Kinds, the
// tens digit is the phase, and the last digit is 1 for a property by component.
#pragma once

#include <string_view>
#include <vector>

#include "devhost/tower/report_sheet.h"
#include "host/types.h"

namespace devhost::report {

/// Returns the handle of the set's record. Throws std::invalid_argument for an unknown property or component.
HOST_SYMBOL Int makePropertySet(const PropertySet&);

/// One value of a set.
struct SetValue {
    std::string_view name;
    PropertySet::Phase phase;
    Int component;   // its number in the flowsheet, from 1; 0 for a property of the whole phase
    Int type;        // physical
    Int code;        // for the summary
    Real qualifier;  // see PropertyName in devhost/thermo/stream_property.h
};
HOST_SYMBOL std::vector<SetValue> valuesOf(Int set);

}  // namespace devhost::report
