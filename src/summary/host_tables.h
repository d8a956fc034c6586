// Tables with one property, which the host writes for the block. Their index sets must be declared first.
#pragma once

#include <string>

#include "summary/profiles.h"
#include "summary/writer.h"

namespace tower::summary {

/// Tables with the same name, over the same set (of stages, for example) and the same stripper.
struct HostTables {
    /// Writes values that are already in report units. Flows and duties are multiplied by the report factor.
    void converted(Int property, Int type, const Profile& values) const;
    /// Converts values from internal units and writes them, without the report factor.
    void internal(Int property, Int type, const Profile& values) const;
    void integers(Int property, const Int* values) const;
    /// Writes values without units.
    void byComponent(Int property, const Profile& values, Int componentSet, Int components) const;

    Int block;
    std::string name;
    Int set, members;
    Int stripperSet;
};

}  // namespace tower::summary
