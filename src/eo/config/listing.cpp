// Diagnostic listings of a section's records and sizes.
#include <span>
#include <string_view>

#include "eo/config/steps.h"

namespace tower {
namespace {

// The word is a position in the record seen as a row of integers, counted from 1.
struct ListedWord {
    std::string_view label;
    Int word;
};

// These numbers follow the layout of FeedRecord by hand. If a field is added or moved there, the
// labels here must be adapted, since nothing checks them. Words that aren't named are not printed.
// The same holds for the tables below and their records.
constexpr ListedWord feedWords[] = {
    {"  tray #        = ", 1},  {"  type          = ", 2},  {"  flash code    = ", 3},  {"  X strt idx    = ", 4},
    {"  PA/SS idx     = ", 9},  {"  Water phase   = ", 11}, {"  Steam only    = ", 12}, {"  Feed index    = ", 13},
    {"  Draw location = ", 15}, {"  Stage conventn= ", 16}, {"  Vapor tray    = ", 17}, {"  Liquid tray   = ", 18},
    {"  Raw stage conv= ", 19},
};
constexpr ListedWord vapourDrawWords[] = {
    {"  tray #        = ", 1}, {"  type          = ", 2}, {"  X strt idx    = ", 3}, {"  Mix code      = ", 9}};
constexpr ListedWord liquidDrawWords[] = {
    {"  tray #        = ", 1}, {"  type          = ", 2}, {"  X strt idx    = ", 3},
    {"  PA/SS idx     = ", 4}, {"  Out phase     = ", 5}, {"  Out heat/cool = ", 6},
    {"  Out water idx = ", 7}, {"  Out X strt idx= ", 8}, {"  Mix code      = ", 9},
};
// The mix code is word 4 here, but word 9 in the vapour and liquid draws, so these tables can't be
// shared.
constexpr ListedWord waterDrawWords[] = {
    {"  tray #        = ", 1}, {"  type          = ", 2}, {"  X strt idx    = ", 3}, {"  Mix code      = ", 4}};
constexpr ListedWord pumparoundWords[] = {
    {"  Draw location   = ", 1},  {"  Draw drw idx    = ", 2}, {"  Draw phase      = ", 3},
    {"  Return location = ", 4},  {"  Return fd idx   = ", 5}, {"  Return phase    = ", 6},
    {"  Heat/Cool dir   = ", 7},  {"  Specification   = ", 8}, {"  Index           = ", 11},
    {"  Water phase     = ", 12},
};
constexpr ListedWord stripperWords[] = {
    {"  Draw location   = ", 1},  {"  Draw drw idx    = ", 2},  {"  Return location = ", 4},
    {"  Return fd idx   = ", 5},  {"  Number of trays = ", 7},  {"  Index           = ", 10},
    {"  Eff code        = ", 11}, {"  Steam spec      = ", 14}, {"  Specification   = ", 15},
    {"  Feed index      = ", 17},
};

// Prints the records of any type by position, so one function serves all the tables above. It
// works only for records that consist of integer words; a real value in between would be printed
// as meaningless integers.
template <class Record>
void list(Int unit, Items<Record> records, std::string_view count, std::string_view each,
          std::span<const ListedWord> words) {
    // The heading gives count(), while the loop runs only over the stored records.
    writeList(unit, {count, records.count()});
    for (Int i = 1; i <= records.stored(); ++i) {
        writeList(unit, {});
        writeList(unit, {each, i});
        // Views the record in place as a list of its words, without a copy. The length comes from
        // the type, so every word number in the table must lie within it.
        const List<const Int> record(reinterpret_cast<const Int*>(&records[i]), wordsOf<Record>);
        for (const auto& [label, word] : words) writeList(unit, {label, record[word]});
    }
    writeList(unit, {});
}

}  // namespace

// Doesn't test the diagnostic level, so the caller must. EQXCFGEX() calls it before and after the
// expansion, and the two listings show which records were appended and which starts were set.
void listRecords(const ColumnSection& section, Int unit) {
    list(unit, section.feeds(), "Number of feeds = ", " Feed # ", feedWords);
    list(unit, section.vapourDraws(), "Number of vapor draws = ", " Vdraw # ", vapourDrawWords);
    list(unit, section.liquidDraws(), "Number of liquid draws = ", " Ldraw # ", liquidDrawWords);
    list(unit, section.waterDraws(), "Number of water draws = ", " Wdraw # ", waterDrawWords);
    list(unit, section.pumparounds(), "Number of pumparounds       = ", " Pumparound #", pumparoundWords);
    writeList(unit, {});
    list(unit, section.strippers(), "Number of sidestrippers = ", " Sidestripper #", stripperWords);
}

// Prints the counts as they are passed, so they must be complete before the call. As with
// listRecords(), the caller decides whether to list.
void listSizes(std::string_view title, const Counts& counts, Int unit) {
    writeList(unit, {});
    writeList(unit, {title});
    writeList(unit, {"   Number of variables = ", counts.variables});
    writeList(unit, {"   Number of equations = ", counts.equations});
    writeList(unit, {"   Number of nonzeroes = ", counts.nonzeros});
}

}  // namespace tower
