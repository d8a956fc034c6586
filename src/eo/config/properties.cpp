#include "eo/config/properties.h"

#include <algorithm>
#include <string>

#include "block/design_specs.h"
#include "host/model_names.h"
#include "host/physical_types.h"
#include "host/pool.h"

namespace tower {
namespace {

/// Words of the host's record of a property set, from its location on. Most hold the handle of another record.
enum PropertySetWord : Int {
    SetName = 2,
    PropertyName = 5,
    PropertyType = 6,
    PhaseOfStream = 16,
    FirstQualifier = 17,
    SecondQualifier = 18,
    ForVapour = 20,
    ForLiquid = 21,
};

}  // namespace

PropertyQuery DSPCPSET(const Int* reference) {
    const Int set = HDB_LOCATI(*reference);
    PropertyQuery query{};
    std::copy_n(&poolInt(set + SetName), 2, query.set);
    std::copy_n(&poolInt(HDB_LOCATI(poolInt(set + PropertyName))), 2, query.name);
    query.phase = poolInt(set + ForVapour) != 0 ? 1 : poolInt(set + ForLiquid) != 0 ? 2 : 0;
    query.firstQualifier = poolReal(HDB_LOCATR(poolInt(set + FirstQualifier)));
    query.secondQualifier = poolReal(HDB_LOCATR(poolInt(set + SecondQualifier)));
    query.physicalType = poolInt(HDB_LOCATI(poolInt(set + PropertyType)));
    return query;
}

Int phaseOfPropertySet(const Int* reference) {
    const Int phase = poolInt(HDB_LOCATI(poolInt(HDB_LOCATI(*reference) + PhaseOfStream)));
    return phase == 2 ? 0 : phase;
}

PropertyQuery DSPCPPRP(Int code) {
    PropertyQuery query{};
    packText("", query.set, 2);
    std::string name(designSpecType(code).model.hostProperty);
    name.resize(8, ' ');
    SCV_STR2I4(name.data(), query.name, 2, name.size());
    query.firstQualifier = query.secondQualifier = missingReal();
    query.phase = 2;
    return query;
}

CombinedType DSPCDTYP(Int first, Int second) {
    if (first != second) return {PhysicalType::None, true};
    if (first == PhysicalType::Temperature) return {PhysicalType::TemperatureDifference, false};
    return {first == PhysicalType::Pressure ? PhysicalType::PressureDrop : first, false};
}

CombinedType DSPCRTYP(Int first, Int second) {
    return {first == second ? PhysicalType::Dimensionless : PhysicalType::None, first != second};
}

}  // namespace tower
