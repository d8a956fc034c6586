/*
 * Reduces the long argument list of the host's CU_SUMTID to four kinds of table. Plain tables of
 * reals go through profile, where scale, units index and conversion depend on the kind; integers
 * and component tables call the host directly. Arguments that a table has no use for get zero
 * placeholders.
 */
#include "summary/host_tables.h"

#include "host/pool.h"
#include "host/report/summary_writers.h"

namespace tower::summary {
namespace {

// Values for the arguments that a kind of table doesn't use.
constexpr Real noReal = 0;
constexpr Int none = 0;

void profile(const HostTables& tables, Int property, Int type, const Profile& values, Real scale, Int index,
             bool convert) {
    CU_SUMTID(packed<2>(tables.name).data(), property, Property::Reals, type, tables.set, tables.block, scale,
              values.from(1), index, tables.members, none, none, &noReal, none, none, tables.stripperSet, convert,
              none, &none);
}

}  // namespace

void HostTables::converted(Int property, Int type, const Profile& values) const {
    // The values are already converted, so only the report factor is applied here; scaled(1) is
    // that factor itself.
    profile(*this, property, type, values, isExtensive(type) ? scaled(1) : 1, unitsIndex(type), false);
}

void HostTables::internal(Int property, Int type, const Profile& values) const {
    // The host also needs an index for values without units.
    const bool hasUnits = type != PhysicalType::None;
    // Molar enthalpy only supplies an index here: without units, conversion is switched off.
    profile(*this, property, type, values, 1, unitsIndex(hasUnits ? type : PhysicalType::MolarEnthalpy), hasUnits);
}

void HostTables::integers(Int property, const Int* values) const {
    CU_SUMTID(packed<2>(name).data(), property, Property::Integers, none, set, block, 1, &noReal, none, members,
              none, none, &noReal, none, none, stripperSet, none, none, values);
}

void HostTables::byComponent(Int property, const Profile& values, Int componentSet, Int components) const {
    constexpr Int noUnits = -1;
    CU_SUMTID(packed<2>(name).data(), property, Property::Reals, none, set, block, 1, &noReal, noUnits, components,
              componentSet, members, values.from(1), members, components, stripperSet, none, none, &none);
}

}  // namespace tower::summary
