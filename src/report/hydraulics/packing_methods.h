// The correlations and the data that the report shows for a packing, derived from its codes. Types below 100 are
// random packings; structured packings have a range of a hundred codes for each family (names.cpp).
#pragma once

#include <string_view>

#include "host/types.h"

namespace tower::hydraulics {

/// The vendors that the report treats differently.
namespace Vendor {
enum : Int { Mtl = 3, Sulzer = 8, Raschig = 9, Montz = 15 };
}

struct MethodNames {
    std::string_view capacity, pressureDrop, holdup;
    bool operator==(const MethodNames&) const = default;
};

struct Packing {
    Int type, vendor, size, dropMethod;  // all but the type may be missing
    bool sized;

    MethodNames methodNames() const;

    /// Whether its data are shown regardless of the block's option.
    bool hasPublishedData() const;
    /// Whether material, size and vendor identify the packing.
    bool inCatalogue() const { return type < 100 || type > 700 || size > 600; }
    /// Whether the pressure drop is calculated from the shape of the packing's channels.
    bool describedByChannels() const;
    bool madeOfSheets() const { return type >= 501 && type <= 599; }
    /// Returns the default thickness of the sheets, m; missing if there is none.
    Real usualSheet() const;
    /// Returns the number of lines to reserve for the specifications, without the lines about channels.
    Int specificationLines() const;
};

}  // namespace tower::hydraulics
