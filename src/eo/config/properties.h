// The properties that design specifications request from the host.
#pragma once

#include "host/types.h"

namespace tower {

/// The arguments that the host's property-set routines share.
struct PropertyQuery {
    Int options[5] = {1, 0, 0, 0, 0};
    Int set[2];  // id of the property set; blank for an oil property
    Int name[2];
    Real firstQualifier, secondQualifier;
    Int phase;  // 1 vapour, 2 liquid, 0 neither
    Int units = 5;
    Int physicalType = 0;  // only for a property set
};

/// Returns the query for a property set, from the eight words that refer to it.
PropertyQuery DSPCPSET(const Int* reference);
/// Returns the phase that a property set applies to, in a specification's codes: 1 vapour, 0 liquid. Other codes
/// are returned unchanged.
Int phaseOfPropertySet(const Int* reference);
/// Returns the query for a specification type with a host property. A gap uses the property of its distillation
/// curve.
PropertyQuery DSPCPPRP(Int code);

/// The physical type of a difference and of a ratio of two quantities; 0 when their types differ.
struct CombinedType {
    Int type;
    bool inconsistent;
};
CombinedType DSPCDTYP(Int first, Int second);
CombinedType DSPCRTYP(Int first, Int second);

}  // namespace tower
