// The pages of the report. Lines count when their space is requested, not when they are printed.
#include <algorithm>
#include <cstdarg>
#include <cstdio>

#include "devhost/host/calls.h"
#include "devhost/host/output_units.h"
#include "devhost/report/parts.h"
#include "devhost/report/report.h"
#include "host/report/outw.h"
#include "host/text/output_units.h"

decltype(HDB_FLES) HDB_FLES{};
decltype(OUTW_RPT) OUTW_RPT{};
decltype(HDB_APDYN) HDB_APDYN{};
decltype(CU_NCRRPT) CU_NCRRPT{};
decltype(CU_SBOBJP) CU_SBOBJP{};

using tower::PageWord;

namespace devhost::report {

namespace {
constexpr Int reportUnit = 7, usualPage = 60;
Int page = 0;

// Starts a page if there is none yet, or if the current one has lines and a new page is requested
// or the space is too small. With 60 lines per page and 55 used, 5 more still fit, but 6 start a
// page. A page without lines is kept, so a group longer than a page doesn't leave an empty one
// behind. The heading itself isn't counted.
void makeRoom(Int lines, bool newPage) {
    Int& used = OUTW_RPT[PageWord::LinesUsed];
    if (page == 0 || (used > 0 && (newPage || used + lines > OUTW_RPT[PageWord::LinesPerPage]))) {
        std::string heading = pageMark + std::to_string(++page) + ' ';
        heading.resize(79, '-');
        printLine(heading);
        used = 0;
    }
    used += std::max<Int>(lines, 0);
}
}  // namespace

const std::vector<std::string>& lines() {
    return unitLines(reportUnit);
}

void clear() {
    clearUnit(reportUnit);
    clearSummary();
    clearCurves();
    page = 0;
    OUTW_RPT[PageWord::LinesUsed] = 0;
}

void reset() {
    clear();
    layOutRunOptions();
    resetSummary();
    // Comes after resetSummary(), which places the units record that a choice of units fills.
    useUnits(UnitSet::Refinery);
    // Only the lower half of this word is the unit's number.
    HDB_FLES[tower::FileUnit::Report] = reportUnit + (Int{1} << 32);
    OUTW_RPT[PageWord::LinesPerPage] = usualPage;
    for (auto& word : HDB_APDYN.words) word = 0;
    for (auto& word : CU_NCRRPT.words) word = 0;
    for (auto& word : CU_SBOBJP.words) word = 0;
}

void printLine(const std::string& line) {
    REC_WRITE(reportUnit, line.data(), line.size());
}

// Requests the space for the whole group at once, so that no page heading falls between its lines.
void printGroup(const std::vector<std::string>& group) {
    makeRoom(std::ssize(group), false);
    for (const std::string& line : group) printLine(line);
}

// Text beyond 199 characters is cut off.
std::string formatted(const char* format, ...) {
    char text[200];
    va_list values;
    va_start(values, format);
    std::vsnprintf(text, sizeof text, format, values);
    va_end(values);
    return text;
}

}  // namespace devhost::report

using namespace devhost::report;

void OUTW_RPTHDR(const Int& lines, const Int& newPage, const Int&, const Int&) {
    devhost::calls::record("OUTW_RPTHDR", lines, newPage);
    makeRoom(lines, newPage != 0);
}
