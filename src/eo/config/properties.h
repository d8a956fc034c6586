// What a design specification on a stream's property asks the host for.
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
    Int physicalType = 0;  // of a property set only
};

/// From the eight words of a property set's reference.
PropertyQuery DSPCPSET(const Int* reference);
/// The phase of a stage that the set is meant for, as a specification gives it: 1 vapour, 0 liquid. Any other
/// code is the set's own.
Int phaseOfPropertySet(const Int* reference);
/// For a type of specification with a host property; a gap asks for the curve that it lies on.
PropertyQuery DSPCPPRP(Int code);

/// The physical type of a difference and of a ratio of two quantities; 0 when their types differ.
struct CombinedType {
    Int type;
    bool inconsistent;
};
CombinedType DSPCDTYP(Int first, Int second);
CombinedType DSPCRTYP(Int first, Int second);

}  // namespace tower
