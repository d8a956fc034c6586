/*
 * Answers the engine's questions about units of measure from one constant table. A name is turned
 * into an index from 1, and the index leads to the unit's SI name and its size. The default units
 * in OPX_UNITSDEF are stored as such indexes, so reordering the table changes the meaning of any
 * stored index. Unknown units give index 0 or a status of 1, and also raise the caller's error
 * count, which is never cleared here.
 */
#include "devhost/engine/units.h"

#include <algorithm>
#include <iterator>

#include "host/engine/opx_units.h"

namespace devhost {
namespace {

// These are sizes in s, kg, J and m3. The pound also serves for LBMOL, as a pound-mole is
// 0.45359237 kmol: 1 LBMOL/H is 0.45359237 / 3600, or about 0.000126 KMOL/S.
constexpr double hour = 3600, pound = 0.45359237, btu = 1055.05585262, cubicFoot = 0.028316846592;

constexpr UnitOfMeasure si(std::string_view name) {
    return {name, name};
}

// clang-format off
constexpr UnitOfMeasure unitsOfMeasure[] = {
    si("K"), si("PA"), si("KG"), si("M"), si("S"), si("SPGR"), si("J/KMOL"), si("J/KG"), si("J"), si("W"),
    si("J/KMOL K"), si("J/KG K"), si("M2"), si("M/S"), si("M3/KMOL"), si("J/M3**0.5"), si("RPS"), si("M3"),
    si("M3/S"), si("KJ/S M2 K"), si("KMOL"), si("KMOL/S"), si("KG/S"), si("M KGF/KGM"), si("N M"), si("KG/M3"),
    si("N S/M2"), si("W/M K"), si("N/M"),
    {"PSIA", "PA", 6894.757293168},
    {"API", "SPGR"},
    {"KG/H", "KG/S", 1 / hour},
    {"LBMOL/H", "KMOL/S", pound / hour},
    {"MM BTU/H", "W", 1e6 * btu / hour},
    {"BTU/LBMOL", "J/KMOL", btu / pound},
    {"FT3/LBMOL", "M3/KMOL", cubicFoot / pound},
};
// clang-format on

/// Returns the index of a unit, 0 for an unknown name.
Int indexOf(std::string_view name) {
    // Names can arrive padded with blanks. For a name of blanks only, the search returns npos,
    // adding 1 wraps to 0, and the empty name matches no entry.
    name = name.substr(0, name.find_last_not_of(' ') + 1);
    const auto found = std::ranges::find(unitsOfMeasure, name, &UnitOfMeasure::name);
    return found == std::end(unitsOfMeasure) ? 0 : found - std::begin(unitsOfMeasure) + 1;
}

}  // namespace

const UnitOfMeasure* unitOfMeasure(Int index) {
    return index >= 1 && index <= std::ssize(unitsOfMeasure) ? &unitsOfMeasure[index - 1] : nullptr;
}

}  // namespace devhost

using namespace devhost;

tower::DataBlock<tower::DefaultUnit, Int, 32> OPX_UNITSDEF = {};

void OPX_EUCINDEX(const char* unit, Int& index, Int& errors, std::size_t unitLength) {
    index = indexOf({unit, unitLength});
    if (index == 0) ++errors;
}

void OPX_EUCDEF(const char* unit, char* held, Int& index, Int& errors, std::size_t unitLength,
                std::size_t heldLength) {
    OPX_EUCINDEX(unit, index, errors, unitLength);
    // The text is blanked before the return, so an unknown unit leaves blanks and no old name.
    std::fill_n(held, heldLength, ' ');
    if (index == 0) return;
    const std::string_view kind = unitOfMeasure(index)->si;
    // Words of 0 have no unit and are skipped. The first default of the same kind wins.
    const auto chosen = std::ranges::find_if(
        OPX_UNITSDEF.words, [&](Int word) { return unitOfMeasure(word) && unitOfMeasure(word)->si == kind; });
    // Without a default of this kind, the SI unit is used: PSIA then gives PA and its index 2.
    index = chosen == std::end(OPX_UNITSDEF.words) ? indexOf(kind) : *chosen;
    unitOfMeasure(index)->name.copy(held, heldLength);
}

void OPX_EUCCONV(const Int* units, const Int* flags, const Int& count, Real& factor, Int& status, const Int&,
                 const Int&, Int& errors) {
    factor = 1;
    status = 0;
    for (Int k = 0; k < count; ++k) {
        const UnitOfMeasure* unit = unitOfMeasure(units[k]);
        // Flag 0 divides by the unit's size, any other flag multiplies: KG/H gives a factor of
        // 3600 with flag 0 and 1/3600 with flag 1. An unknown unit leaves the factor unchanged.
        if (unit) factor *= flags[k] == 0 ? 1 / unit->size : unit->size;
        if (!unit) status = 1;
    }
    // The count rises by 1 at most, however many of the units are unknown.
    errors += status;
}
