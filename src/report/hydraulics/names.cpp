/*
 * Turns the codes of the input into names by their position in constant tables. Most functions are
 * a single lookup, with nameOf returning a blank name outside the table. Packing types and sizes
 * have codes with wide gaps, so PCKTYP and PCKSIZ first translate a code into a position in a
 * joined list. An entry inserted before the end of a table shifts all later codes, and blank
 * entries hold places for the same reason. The returned views refer to string literals and stay
 * valid.
 */
#include "report/hydraulics/names.h"

#include "block/words/sizing.h"
#include "report/hydraulics/lines.h"

namespace tower::hydraulics {
namespace {

using Name = std::string_view;

// clang-format off
constexpr Name trayTypes[] = {"BUBBLE CAPS", "SIEVE", "BALLAST", "FLEXI", "FLOAT VALVE"};
constexpr Name floodingMethods[] = {
    "FAIR", "TREYBAL", "WARD", "GLITSCH", "USER", "B960", "B960-1", "GLITSCH6", "KISTER", "FAIR72", "SDO72",
};
constexpr Name valveTypes[] = {
    "V-1", "V-4", "A-14", "A-16", "T-14", "T-16", "A-18", "T-18", "K-8", "BDP", "BDH", "S", "AO", "TO",
};
constexpr Name valveMaterials[] = {
    "CARBON STEEL", "STAINLESS STEEL", "NICKEL", "MONEL", "TITANIUM", "HASTELLOY", "ALUMINUM", "COPPER", "LEAD",
};
constexpr Name downcomerEdges[] = {"SHARP", "RADIUS", "MISSING"};

constexpr Name randomPackings[] = {
    "BERL-SADDLE", "CMR", "COIL-PACK", "DIXON", "HELI-PACK", "HELIX", "HYPAK", "I-BALL", "IMTP", "INTALOX-SADDLE",
    "SUPER-INTALOX", "LESCHIG-RING", "MCMAHON", "MESH-RING", "PALL-RING", "RASCHIG-RING", "SIGMA", "SNOWFLAKE",
    "FLEXIRING", "HcKp", "FLEXIMAX", "FLEXISADDLE", "RALU-RING", "RALU-FLOW", "SUPER-RING", "TORUS-SADDLE",
    "SUP-TORUS-SADDLE", "NUTTER RING", "I-RING", "BETA-RING", "TELLERETTE", "FLEXISADDLE LPD", "VSP", "TRI-PACKS",
    "JAEGERRING", "INTALOX-A", "SUPER-RING-PLUS", "NEXRING",
};
constexpr Name structuredPackings[] = {
    // 901
    "BXPLUS", "MELLAPAKPLUS", "SHEET-PACK", "WIRE-PACK", "GRID-PACK", "MELLACARBON", "MELLAGRID", "MONTZPAC",
    "SULZER AYPLUSDC", "SULZER CYPLUS",
    // 801
    "RALU-PAK", "SUPER-PAK", "CROSSFLGRD", "RASCHIGPAK",
    // 701
    "FLEXIPAC", "FLEXERAMIC", "FLEXIGRID", "GEMPAK", "FLEXIPACHC",
    // 601
    "ISP-1T", "ISP-2T", "ISP-3T", "ISP-4T", "ISP-5T", "IWG", "ISP",
    // 501
    "MELLAPAK-125X", "MELLAPAK-125Y", "MELLAPAK-250X", "MELLAPAK", "MELLAPAK-350X", "MELLAPAK-350Y",
    "MELLAPAK-500X", "MELLAPAK-500Y", "BX", "BX-83", "CY", "KERAPAK", "MELLAPAK-170Y", "MELLAPAK-170X",
    "MELLAPAK-2Y", "MELLAPAK-2X", "MELLAPAK-750Y",
    // 401; from the fifth on also 301
    "GEMPAK-1A", "GEMPAK-2A", "GEMPAK-3A", "GEMPAK-4A", "SULZER-BX", "FLEXIPAC-1", "FLEXIPAC-2", "FLEXIPAC-3",
    "FLEXIPAC-4", "MELLAPAK-250Y",
    // 100, 200, 300
    "GRID", "GOODLOE", "DURAPACK",
};
/// The positions in structuredPackings of the codes 301, 401 ... 901, and of code 100.
constexpr Int firstOfHundred[] = {48, 44, 27, 20, 15, 11, 1};
// Codes 100, 200 and 300 take the positions 54, 55 and 56.
constexpr Int firstGrid = 54;

// The first list of sizes, from entry 0, and its second part after a long gap.
constexpr Name sizes[] = {
    // 0
    "1.5-MM", "2-MM", "2.5-MM", "3-MM", "4-MM", "5-MM", "6-MM", "10-MM", "12-MM", "15-MM", "16-MM", "19-MM",
    "20-MM", "25-MM", "30-MM", "35-MM", "38-MM", "40-MM", "50-MM", "75-MM", "90-MM", "100-MM", "45-MM", "60-MM",
    "8-MM", "26-MM", "80-MM", "125-MM", "NO.15", "NO.25", "NO.40", "NO.50", "NO.70", "",
    // 34
    "NO-0A", "NO-0P", "NO-0", "NO-0.5A", "NO-0.5P", "NO-0.5", "NO-1A", "NO-1P", "NO-1X", "NO-1", "NO-1.5P",
    "NO-2A", "NO-2P", "NO-2X", "NO-2", "NO-3A", "NO-3P", "NO-3", "NO-4P", "NO-4", "NO-5P", "NO-5", "NO-7",
    "NO-0.3", "NO-0.7", "NO-1.5", "NO-0.6", "NO-1.75", "NO-2.5", "NO-2K", "NO-3K", "NO-2R", "NO-3R", "NO-0.1",
    "NO-1.2", "",
    // 70
    "1X", "1Y", "1.4Y", "1.6Y", "2X", "2Y", "2.5Y", "3X", "3Y", "4Y", "125X", "125Y", "250X", "250Y", "350X",
    "350Y", "500X", "500Y", "170Y", "1.4X", "1.6X", "2.5X", "4X", "750Y", "BX", "CY", "250YC", "170X", "", "",
    // 100
    "750X", "", "202Y", "252Y", "452Y", "752Y", "250Y-HC", "", "352Y", "", "P40Y", "P64Y", "P64X", "P90X", "", "",
    "602Y", "40AF", "", "", "40Y", "64X", "64Y", "90X", "B1-250MN", "B1-350MN", "A3-500M",
};
// Entries 127 to 177 are in neither table. firstList looks them up in `sizes`, past its end, and
// so returns a blank name for them.
constexpr Int firstLateSize = 178;
constexpr Name lateSizes[] = {
    // 178
    "1A", "1.5A", "2A", "2AT", "3A", "4A", "", "", "", "", "", "",
    // 190
    "0.25-IN", "0.375-IN", "0.5-IN", "0.6-IN", "0.625-IN", "0.75-IN", "0.875-IN", "1-IN", "1.25-IN", "1.375-IN",
    "1.5-IN", "1.6-IN", "2-IN", "3-IN", "3.5-IN", "4-IN", "", "", "", "", "", "", "", "", "", "",
    // 216
    "NO-15", "", "", "NO-25", "", "", "NO-40", "", "NO-50", "NO-70",
};
// The second list consists of the grades, the vendors and the styles.
constexpr Name grades[] = {
    "200", "300", "400", "700", "28", "48", "88", "25", "50", "250", "1T", "2T", "3T", "4T", "5T", "1YHC", "2YHC",
    "", "", "700Y",
};
// Used twice: by vendor code, and as the middle part of the second list of sizes. A new vendor
// would move the styles behind it, so the start of the size range for codes 500 to 599 would have
// to change too.
constexpr Name vendors[] = {
    "TEC", "PERRY", "MTL", "NORTON", "TSAI", "GENERIC", "KOCH", "SULZER", "RASCHIG", "CEILCOTE", "QVF", "KOCHKNIG",
    "VFF", "JAEGER", "MONTZ",
};
constexpr Name styles[] = {"STYLE-2", "STYLE-3"};
// clang-format on

Name firstList(Int entry) {
    // Entries count from 0 but nameOf counts from 1, hence the added 1. Entry 178 becomes the
    // first of `lateSizes`.
    return entry < firstLateSize ? nameOf(sizes, entry + 1) : nameOf(lateSizes, entry - firstLateSize + 1);
}

// The 20 grades are entries 0 to 19, the 15 vendors 20 to 34, and the styles start at 35. The
// limits follow the lengths of the tables, but `entry0` in sizeRanges doesn't.
Name secondList(Int entry) {
    constexpr Int firstVendor = std::ssize(grades), firstStyle = firstVendor + std::ssize(vendors);
    if (entry < firstVendor) return nameOf(grades, entry + 1);
    return entry < firstStyle ? nameOf(vendors, entry - firstVendor + 1) : nameOf(styles, entry - firstStyle + 1);
}

// Each range of size codes is a window on one of the two lists, and `entry0` may lie outside the
// range. Code 114 is entry 114 - 101 = 13, 25-MM; code 501 is entry 501 - 466 = 35, STYLE-2; code
// 851 is entry 851 - 673 = 178, 1A. The ranges don't overlap, so their order doesn't matter.
constexpr struct {
    Int from, to;
    Name (*list)(Int entry);
    Int entry0;  // the code that entry 0 of the list would have
} sizeRanges[] = {
    {101, 199, firstList, 101},  {200, 299, firstList, 167},  {400, 499, secondList, 401},
    {500, 599, secondList, 466}, {600, 699, firstList, 531},  {700, 799, secondList, 691},
    {800, 899, firstList, 673},  {900, 1999, firstList, 917}, {2000, 2999, firstList, 1895},
};

/// Codes 8 and 9, steel and polypropylene, are shown as metal and plastic.
constexpr Name materials[] = {
    "PLASTIC", "METAL", "CERAMIC", "CARBON", "METAL-32", "METAL-16", "STANDARD", "METAL", "PLASTIC", "GLASS",
};
constexpr Name methods[] = {
    "TSAI", "PRAHL",  "NORTON", "VENDOR", "VENDOR",  "VENDOR", "VENDOR",  "VENDOR", "FAIR",     "ECKERT", "SULZER",
    "KOCH", "STICHL", "USER",   "VENDOR", "GPDC-85", "SLE",    "ROBBINS", "WALLIS", "BILLET99", "MONTZ",  "SULZER",
};

}  // namespace

Name TRYTYP(Int trayType) {
    return nameOf(trayTypes, trayType);
}

Name FLDMTH(Int trayType, Int method) {
    // A position in floodingMethods, counted from 1; it must follow if that table is reordered.
    constexpr Int ofValves = 8;
    const bool fixed = trayType == TrayType::Ballast || trayType == TrayType::FloatValve;
    return nameOf(floodingMethods, fixed ? ofValves : method);
}

Name VLVTYP(Int valveType) {
    return nameOf(valveTypes, valveType);
}

Name VLVMAT(Int material) {
    return nameOf(valveMaterials, material);
}

Name DCEDGE(Int edge) {
    return nameOf(downcomerEdges, edge);
}

// Codes below 99 are random packings, and 99 is the user's own. A code past the end of its hundred
// runs on into the next group of the table: 805 gives position 15, which belongs to 701.
Name PCKTYP(Int type) {
    if (type < 99) return nameOf(randomPackings, type);
    if (type == 99) return "USER";
    // For 200 this is 54 - 1 + 2 + 0 = 55. The remainder moves codes between the hundreds away
    // from their own position, so 101 also gives 55.
    if (type <= 300) return nameOf(structuredPackings, firstGrid - 1 + type / 100 + type % 100);
    // Groups start at 01, so 301 is subtracted first: 503 leaves 202, which is group 2 and offset
    // 2, and so position 27 + 2 = 29.
    const Int hundred = (type - 301) / 100;
    // Codes from 1001 on would read past the end of firstOfHundred.
    if (hundred >= std::ssize(firstOfHundred)) return "";
    return nameOf(structuredPackings, firstOfHundred[hundred] + (type - 301) % 100);
}

// The special cases come first, because no range contains them: a missing size, 9999, and the
// codes 300 to 399, which share one name. Other codes outside the ranges, such as 50 or 3000, give
// a blank name.
Name PCKSIZ(Int size) {
    if (!given(size)) return "MISSING";
    if (size == 9999) return "STANDARD";
    if (size >= 300 && size <= 399) return "II";
    for (const auto& range : sizeRanges)
        if (size >= range.from && size <= range.to) return range.list(size - range.entry0);
    return "";
}

// A missing material gets the same name as code 7.
Name PCKMAT(Int material) {
    return given(material) ? nameOf(materials, material) : "STANDARD";
}

// A missing vendor gets the same name as code 6.
Name PCKVND(Int vendor) {
    return given(vendor) ? nameOf(vendors, vendor) : "GENERIC";
}

// Several codes share a name, for example 4 to 8, so the name doesn't identify the method.
Name PCKMTH(Int method) {
    return nameOf(methods, method);
}

}  // namespace tower::hydraulics
