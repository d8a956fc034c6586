/*
 * Derives from a packing's integer codes what the report shows for it: the names of its
 * correlations, a default sheet thickness and the number of lines to reserve. Packing::methodNames
 * goes from special cases to general ones and returns at the first match, so the order of its
 * tests is part of the rules; generalMethods names what is left. The results depend on the packing
 * and on constant tables, and the packing is not changed.
 */
#include "report/hydraulics/packing_methods.h"

#include "host/hdb.h"
#include "report/hydraulics/names.h"

namespace tower::hydraulics {
namespace {

enum DropMethod : Int { Fair = 9, Stichlmair = 13 };

/// Pressure-drop methods that also calculate the capacity, with their holdup methods.
constexpr struct {
    Int method;
    std::string_view holdup;
} wholeMethods[] = {{11, "VENDOR"}, {Stichlmair, "STICHL"}, {14, "USER"},  {16, "STICHL"}, {17, "STICHL"},
                    {18, "STICHL"}, {19, "STICHL"},         {21, "MONTZ"}, {22, "VENDOR"}};

struct Sheet {
    Int from, to;
    Real thickness;
};
constexpr Sheet sheetsBySize[] = {{611, 612, 0.0002}, {613, 618, 0.0001}, {619, 619, 0.00015}};
constexpr Sheet sheetsByType[] = {{500, 502, 0.0002}, {503, 508, 0.0001}, {513, 513, 0.00015}};

constexpr bool within(Int code, Int from, Int to) {
    return code >= from && code <= to;
}

bool calculatedByVendor(const Packing& p) {
    return p.vendor == Vendor::Raschig || p.type == 802 || within(p.type, 903, 905);
}

/// Returns the methods for a random packing, a grid, or a structured packing of a type up to 500.
MethodNames generalMethods(const Packing& p) {
    constexpr Int imtp = 9, usersOwn = 99;
    const bool listed = p.type < usersOwn;
    const std::string_view general = p.dropMethod == Stichlmair ? "STICHL" : "ECKERT";
    // With the vendor missing, type 5 gives ECKERT; type 250 gives VENDOR and type 400 gives FAIR.
    // An entered method replaces this default below.
    const std::string_view usualDrop = listed && !given(p.vendor) ? "ECKERT" : p.type <= 300 ? "VENDOR" : "FAIR";
    return {listed && p.type != imtp && p.vendor != Vendor::Mtl ? general : "VENDOR",
            given(p.dropMethod) ? PCKMTH(p.dropMethod) : usualDrop, "STICHL"};
}

}  // namespace

MethodNames Packing::methodNames() const {
    // A method in the table decides all three names before vendor or type is looked at. Stichlmair
    // does so only if `sized` is set; otherwise the packing goes on to the tests below.
    for (const auto& whole : wholeMethods)
        if (dropMethod == whole.method && (sized || dropMethod != Stichlmair))
            return {PCKMTH(dropMethod), PCKMTH(dropMethod), whole.holdup};
    if (calculatedByVendor(*this)) return {"VENDOR", "VENDOR", "VENDOR"};
    if (within(type, 501, 600) || within(type, 901, 902) || within(type, 906, 907))
        return {"SULZER", given(dropMethod) ? PCKMTH(dropMethod) : "SULZER", "STICHL"};
    if (within(type, 601, 700)) return {"NORTON", "NORTON", "STICHL"};
    // Must stay below the narrower tests: type 901 is also above 700, but has already returned as
    // SULZER.
    if (type > 700 || within(type, 19, 22)) return {"KOCH", "KOCH", "STICHL"};
    return generalMethods(*this);
}

bool Packing::hasPublishedData() const {
    constexpr Int nutterRing = 28, iRing = 29, kerapak = 512;
    return type == iRing || type == kerapak || (type == nutterRing && size == 228);
}

bool Packing::describedByChannels() const {
    return type > 300 && dropMethod == Fair;
}

Real Packing::usualSheet() const {
    // Both tables need the same number of rows, because the conditional can only yield an array if
    // the two array types are equal.
    for (const Sheet& sheet : sized ? sheetsBySize : sheetsByType)
        if (within(sized ? size : type, sheet.from, sheet.to)) return sheet.thickness;
    return missingReal();
}

Int Packing::specificationLines() const {
    const bool longer = type <= 200 || madeOfSheets() || (within(type, 701, 999) && type % 100 != 0);
    // Type 750 takes 15 lines, but type 800 takes 11 because it is a multiple of 100. Type 802 is
    // longer and calculated by the vendor: 15 - 4 = 11.
    return (longer ? 15 : 11) - (calculatedByVendor(*this) ? 4 : 0);
}

}  // namespace tower::hydraulics
