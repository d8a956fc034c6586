// The host's tables of sized and rated sections, stage by stage, and its drawing of a tray.
#include <string>
#include <vector>

#include "devhost/host/calls.h"
#include "devhost/host/text.h"
#include "devhost/report/report.h"
#include "host/hdb.h"
#include "host/hydraulics/szr_report.h"
#include "host/pool_records.h"

using namespace devhost;
using report::formatted;

namespace {

// One printed column. The heading and unit are right-aligned in 11 characters, and a column
// without a label, such as a ratio, gets a blank unit.
struct Column {
    const char* heading;
    const Real* values;          // from stage 1
    const Int* label = nullptr;  // four words
};

// Labels follow each other in one list and are numbered from 1, so label 3 starts at word 8.
const Int* slot(const Int* labels, Int number) {
    return labels + 4 * (number - 1);
}

// Collects all lines first, so that the table goes to the report as one group. The unit line
// starts with as many blanks as "    STAGE" has characters, 9, which is also the width of the
// stage numbers. This keeps the three kinds of lines aligned.
void printProfile(const std::string& title, Int first, Int last, const std::vector<Column>& columns) {
    std::string headings = "    STAGE", units(headings.size(), ' ');
    for (const Column& column : columns) {
        headings += formatted("%11s", column.heading);
        units += formatted("%11s", column.label ? unpackTrimmed(column.label, 4).c_str() : "");
    }
    std::vector<std::string> lines{"", "    " + title, headings, units};
    // Both ends are included. The lists start at stage 1 even if the section doesn't, so a section
    // from stage 5 reads its first value at index 4.
    for (Int stage = first; stage <= last; ++stage) {
        lines.push_back(formatted("%9d", static_cast<int>(stage)));
        for (const Column& column : columns)
            lines.back() += formatted("%11s", report::shortText(column.values[stage - 1]).c_str());
    }
    report::printGroup(lines);
}

}  // namespace

void HDB_BLKID(const Int& block, Int& location) {
    const Int record = HDB_LOCATI(block);
    // The word read here is an offset from the start of the record, so the record's own place has
    // to be added.
    location = record + HDB_PLEX[record + tower::BlockRecord::IdOffset - 1];
}

void CU_TRAYDR(const Int& unit, const Int& passes) {
    calls::record("CU_TRAYDR", unit, passes);
    constexpr const char* trays[] = {"|DC|    A    |DC|", "|DC|  A  |DC|  B  |DC|", "|DC| A |DC| B |DC| C |DC|",
                                     "|DC| A |DC| C |DC| D |DC| B |DC|"};
    // Other numbers of passes print nothing, but the call is still recorded.
    if (passes >= 1 && passes <= 4) report::printLine(formatted("    PANELS: %s", trays[passes - 1]));
}

void CU_PCKPRF(const Int&, const Int&, const Int&, const Int& first, const Int& last, const Real* capacity,
               const Real* drop, const Real* height, const Real* dropPerHeight, const Real* holdup,
               const Real* velocity, const Int* labels, const Int&, const Real*) {
    // Label 1 belongs to the second column, because the capacity is a ratio and has no unit.
    printProfile("PACKING PROFILE", first, last,
                 {{"CAPACITY", capacity},
                  {"DP", drop, slot(labels, 1)},
                  {"HETP", height, slot(labels, 2)},
                  {"DP/HEIGHT", dropPerHeight, slot(labels, 3)},
                  {"HOLDUP", holdup, slot(labels, 4)},
                  {"LIQUID VEL", velocity, slot(labels, 5)}});
}

void CU_TSZPRF(const Int&, const Int&, const Int&, const Int&, const Int& first, const Int& last,
               const Real* diameter, const Real* activeArea, const Real* downcomerArea, const Real* area,
               const Int* labels) {
    // The three areas share label 2. The diameter uses label 1, which is the start of the list.
    const Int* const ofArea = slot(labels, 2);
    printProfile("SIZING PROFILE", first, last,
                 {{"DIAMETER", diameter, labels},
                  {"AREA", area, ofArea},
                  {"ACTIVE", activeArea, ofArea},
                  {"DOWNCOMER", downcomerArea, ofArea}});
}

void CU_TRTPRF(const Int&, const Int&, const Int& passes, const Int& first, const Int& last, const Int&,
               const Real* a1, const Real* a2, const Real* a3, const Real* a4, const Real* a5, const Real* a6,
               const Real* b1, const Real* b2, const Real* b3, const Real* b4, const Real* b5, const Real* b6,
               const Real* c1, const Real* c2, const Real* c3, const Real* c4, const Real* c5, const Real* c6,
               const Real* d1, const Real* d2, const Real* d3, const Real* d4, const Real* d5, const Real* d6,
               const Int* labels) {
    // The panels' lists arrive as separate arguments. The table makes them selectable by panel,
    // then by quantity.
    const Real* const panels[4][6] = {
        {a1, a2, a3, a4, a5, a6}, {b1, b2, b3, b4, b5, b6}, {c1, c2, c3, c4, c5, c6}, {d1, d2, d3, d4, d5, d6}};
    // Only the panels that the tray has are printed, one table each, so the lists of the others
    // aren't read.
    for (Int panel = 0; panel < passes && panel < 4; ++panel) {
        const auto& of = panels[panel];
        // The sum is an integer, as %c expects: panel 2 gives C.
        printProfile(formatted("RATING PROFILE, PANEL %c", static_cast<int>('A' + panel)), first, last,
                     {{"FLOOD", of[0]},
                      {"DC VEL", of[1], slot(labels, 1)},
                      {"/DESIGN", of[2]},
                      {"DC BACKUP", of[3], slot(labels, 2)},
                      {"/SPACING", of[4]},
                      {"DP", of[5], slot(labels, 3)}});
    }
}
