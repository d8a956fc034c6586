/*
 * Prints report lines and values on the host's report unit, and divides long tables by the lines
 * that the host counts as used on the page.
 */
#include "report/page.h"

#include <algorithm>
#include <cstdint>

namespace tower {

Int reportUnit() {
    return static_cast<std::int32_t>(HDB_FLES[FileUnit::Report]);
}

void print(Layout layout, std::span<const Field> fields) {
    write(reportUnit(), layout, fields);
}

void print(Layout layout, std::initializer_list<Field> fields) {
    print(layout, std::span(fields.begin(), fields.size()));
}

void printValue(Layout layout, Int type, Real value, NumberForm form) {
    const Converted converted = inReportUnits(type, value, form);
    if (type == PhysicalType::None)
        print(layout, {converted.shown()});
    else
        print(layout, {converted.unit(), converted.shown()});
}

Int linesPerPage() {
    return OUTW_RPT[PageWord::LinesPerPage];
}

Int linesUsed() {
    return OUTW_RPT[PageWord::LinesUsed];
}

void needLines(Int lines, Int newPage) {
    OUTW_RPTHDR(lines, newPage, 3, HDB_RPTGLB[ReportInt::PageTitle]);
}

void inPieces(Int rows, const PageCut& cut, const std::function<void(Int, Int)>& printPiece) {
    constexpr Int worthFilling = 10;
    Int first = 1;
    do {
        Int count = rows - first + 1;
        Int room = linesLeft();
        // With 50 rows, 30 lines left, fits 5 and keptFree 4, 30 is less than 55, so the first
        // piece has rows 1 to 26 and the next starts at 27. The minimum of 1 row keeps the loop
        // advancing. The test stands at the end so that a table without rows still prints its
        // heading.
        if (room < count + cut.fits) {
            if (room < worthFilling) room = linesPerPage() - cut.pageHead;
            count = std::min(count, std::max<Int>(room - cut.keptFree, 1));
        }
        needLines(count + cut.asked);
        printPiece(first, first + count - 1);
        first += count;
    } while (first <= rows);
}

}  // namespace tower
