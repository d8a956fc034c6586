// What the codes of a packing tell the report: which correlations it was calculated by, and which of its data
// there are to show. Types below 100 are random packings; the structured ones come in families of a hundred
// (names.cpp).
#pragma once

#include <string_view>

#include "host/types.h"

namespace tower::hydraulics {

/// Those that the report tells apart.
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

    /// Its data are shown whatever the block's option says.
    bool hasPublishedData() const;
    /// It is known by material, size and vendor.
    bool inCatalogue() const { return type < 100 || type > 700 || size > 600; }
    /// Its pressure drop follows from the shape of its channels.
    bool describedByChannels() const;
    bool madeOfSheets() const { return type >= 501 && type <= 599; }
    /// The thickness of those, m; missing where none is usual.
    Real usualSheet() const;
    /// The room that its specifications ask for, without the lines about channels.
    Int specificationLines() const;
};

}  // namespace tower::hydraulics
