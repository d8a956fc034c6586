// Tables of one property that the host writes for the block, once their index sets are declared.
#pragma once

#include <string>

#include "summary/profiles.h"
#include "summary/writer.h"

namespace tower::summary {

/// Tables of one name over one set, of stages for example, and over a stripper.
struct HostTables {
    /// Values in report units; flows and duties are shown times the report factor.
    void converted(Int property, Int type, const Profile& values) const;
    /// Values in internal units, which are never scaled.
    void internal(Int property, Int type, const Profile& values) const;
    void integers(Int property, const Int* values) const;
    /// Without units.
    void byComponent(Int property, const Profile& values, Int componentSet, Int components) const;

    Int block;
    std::string name;
    Int set, members;
    Int stripperSet;
};

}  // namespace tower::summary
