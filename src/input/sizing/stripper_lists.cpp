// Lists the packed sections and the tray sections of the strippers, with one list for each kind.
//
// The input has tables with a row for each section number and an entry for each stripper. The entries with values
// are copied into lists without gaps, which checks, sizing and reports read.
#include "block/words/sizing.h"
#include "input/check.h"

namespace tower {
namespace {

struct SectionTable {
    IntWord rows;
    IntList row;  // ids of the rows; the tables of the attributes follow, first the starting stage
    // The lists: the section's stripper, its id, then the attributes. Attributes after the bar are in the lists
    // from `apart` on.
    IntList stripper;
    RealList apart;
    std::string_view attributes;  // in order: i an integer, r a real, p a pair of integers
};
constexpr SectionTable tables[] = {
    {StripperPackingSizings, StripperPackingSizingRow, StripperPackingSizingNumber, StripperPackingSizingParameter,
     "iiiiii rrrrrrrrrr i rrrrr ii r|rrri"},
    {StripperPackingRatings, StripperPackingRatingRow, StripperPackingRatingNumber, StripperPackingRatingParameter,
     "iiiiii rrrrrrr i rrrrrr ii r|rrri"},
    {StripperTraySizings, StripperTraySizingRow, StripperTraySizingNumber, {}, "iiii rrrrrr i rrr i r i rrr i"},
    {StripperTrayRatings,
     StripperTrayRatingRow,
     StripperTrayRatingNumber,
     {},
     "iiii rrrrrrrrrrrrrrrrrrrr i p rrrr p i r i r p rrr p r i rr"},
};

/// Copies one attribute of one section.
void copyAttribute(const BlockInput& tower, char sort, Int table, Int from, Int list, Int to) {
    if (sort == 'r') {
        tower.reals(static_cast<RealList>(list))[to] = tower.reals(static_cast<RealList>(table))[from];
        return;
    }
    const auto entered = tower.ints(static_cast<IntList>(table)), listed = tower.ints(static_cast<IntList>(list));
    if (sort == 'i')
        listed[to] = entered[from];
    else
        copy(entered.from(2 * from - 1), listed.from(2 * to - 1), 2);
}

void copyAttributes(const BlockInput& tower, const SectionTable& table, Int from, Int to) {
    Int entered = table.row + 1, listed = table.stripper + 2;
    for (const char sort : table.attributes) {
        if (sort == ' ') continue;
        if (sort == '|')
            listed = table.apart;
        else
            copyAttribute(tower, sort, entered++, from, listed++, to);
    }
}

}  // namespace

void ZSARFL(InputCheck& check) {
    const BlockInput& tower = check.tower;
    for (const SectionTable& table : tables) {
        const auto start = static_cast<IntList>(table.row + 1), id = static_cast<IntList>(table.stripper + 1);
        Int sections = 0, entry = 0;
        for (Int row = 1; row <= tower.count(table.rows); ++row)
            for (Int stripper = 1; stripper <= check.strippers; ++stripper) {
                if (!given(tower.ints(start)[++entry])) continue;
                ++sections;
                tower.ints(table.stripper)[sections] = stripper;
                tower.ints(id)[sections] = tower.ints(table.row)[row];
                copyAttributes(tower, table, entry, sections);
            }
    }
}

}  // namespace tower
