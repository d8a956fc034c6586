/*
 * Prepares a specification's two values for display, both with the same type, units and factor so
 * that they stay comparable. Property specifications take type and units from their property set,
 * except ratios, which use the report type of the specification like all other kinds.
 */
#include "block/spec_target.h"

#include "block/design_specs.h"
#include "block/words/specifications.h"
#include "host/pool.h"
#include "host/streams/property_set.h"

namespace tower {
namespace {

/// Returns the values for a property specification, with the physical type and the units of the property set.
SpecTarget propertyTarget(Int set, bool difference, Real specified, Real calculated) {
    const Int record = HDB_LOCATI(set);
    const Int ownType = propertySetInts(record, PropertySetWord::Types)[1];
    const Int* const units = propertySetInts(record, PropertySetWord::Units).data();
    // A temperature difference must not be converted with the offset between scales: 10 K is a
    // difference of 10 degrees Celsius, not -263.15.
    const Int type =
        difference && ownType == PhysicalType::Temperature ? Int{PhysicalType::TemperatureDifference} : ownType;
    SpecTarget target{inReportUnits(type, units, specified), inReportUnits(type, units, calculated)};
    // Here the factor is applied after the conversion, to the converted numbers.
    if (isExtensive(type) || type == PhysicalType::EnthalpyFlow || type == PhysicalType::Power)
        for (Real* value : {&target.specified.value, &target.calculated.value}) *value = scaled(*value);
    return target;
}

}  // namespace

SpecTarget specTarget(const BlockInput& tower, Int j) {
    const DesignSpecType type = designSpecType(tower.ints(SpecType)[j]);
    // These are copies, so the scaling below doesn't change the block's lists.
    Real specified = tower.reals(SpecValue)[j], calculated = tower.reals(SpecResult)[j];
    if (type.kind == SpecKind::Property && type.comparison != SpecComparison::Ratio)
        return propertyTarget(tower.ints(SpecPropertySet)[j], type.comparison == SpecComparison::Difference,
                              specified, calculated);
    if (isExtensive(type.reportType))
        for (Real* value : {&specified, &calculated}) *value = scaled(*value);
    const Converted reached = inReportUnits(type.reportType, calculated);
    return {inReportUnits(type.reportType, specified), reached};
}

}  // namespace tower
