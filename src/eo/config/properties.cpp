/*
 * Turns a property set or a specification type into the argument record for the host's property
 * routines, and derives the physical type of a difference or ratio. A query comes either from the
 * host's pool, located through the reference, or from the specification type's host property, with
 * a blank set id.
 */
#include "eo/config/properties.h"

#include <algorithm>
#include <string>

#include "block/design_specs.h"
#include "host/engine/model_names.h"
#include "host/physical_types.h"
#include "host/pool.h"
#include "host/streams/property_set.h"

namespace tower {

PropertyQuery DSPCPSET(const Int* reference) {
    const Int set = HDB_LOCATI(*reference);
    PropertyQuery query{};
    std::copy_n(&poolInt(set + PropertySetWord::Id), 2, query.set);
    std::copy_n(propertySetInts(set, PropertySetWord::Names).data(), 2, query.name);
    // Vapour is tested first, so a set marked for both phases gets 1.
    query.phase = poolInt(set + PropertySetWord::ForVapour) != 0   ? 1
                  : poolInt(set + PropertySetWord::ForLiquid) != 0 ? 2
                                                                   : 0;
    query.firstQualifier = propertySetReals(set, PropertySetWord::FirstQualifiers)[1];
    query.secondQualifier = propertySetReals(set, PropertySetWord::SecondQualifiers)[1];
    query.physicalType = propertySetInts(set, PropertySetWord::Types)[1];
    return query;
}

Int phaseOfPropertySet(const Int* reference) {
    const Int phase = propertySetInts(HDB_LOCATI(*reference), PropertySetWord::Phases)[1];
    return phase == 2 ? 0 : phase;
}

PropertyQuery DSPCPPRP(Int code) {
    PropertyQuery query{};
    packText("", query.set, 2);
    const std::string name = padded(designSpecType(code).model.hostProperty, 8);
    // Padding to 8 characters fills both words of the name.
    SCV_STR2I4(name.data(), query.name, 2, name.size());
    query.firstQualifier = query.secondQualifier = missingReal();
    query.phase = 2;
    return query;
}

CombinedType DSPCDTYP(Int first, Int second) {
    if (first != second) return {PhysicalType::None, true};
    // Temperature scales can have an offset, which cancels in a difference: 30 C less 20 C is 10
    // K, not 283 K.
    if (first == PhysicalType::Temperature) return {PhysicalType::TemperatureDifference, false};
    return {first == PhysicalType::Pressure ? PhysicalType::PressureDrop : first, false};
}

CombinedType DSPCRTYP(Int first, Int second) {
    return {first == second ? PhysicalType::Dimensionless : PhysicalType::None, first != second};
}

}  // namespace tower
