/*
 * Keeps the lines that the library writes, by unit number, and prints those of echoed units as
 * they arrive. REC_WRITE adds to the unit it is given, HDB_WRTTRM to terminalUnit, and unitLines()
 * reads both. Clearing lines doesn't end an echo.
 */
#include "devhost/host/output_units.h"

#include <iostream>
#include <map>
#include <set>

#include "devhost/host/text.h"
#include "host/engine/nmx_solver.h"
#include "host/text/output_units.h"

namespace devhost {

namespace {
std::map<Int, std::vector<std::string>> linesOfUnits;
std::set<Int> echoedUnits;
}  // namespace

const std::vector<std::string>& unitLines(Int unit) {
    // An unused unit gets an empty list here, so the reference is valid.
    return linesOfUnits[unit];
}

void echoUnit(Int unit) {
    echoedUnits.insert(unit);
}

void clearUnit(Int unit) {
    linesOfUnits[unit].clear();
}

void clearUnits() {
    // Unlike clearUnit(), this ends the references that unitLines() returned.
    linesOfUnits.clear();
}

}  // namespace devhost

void REC_WRITE(const Int& unit, const char* text, std::size_t length) {
    const std::string& line = devhost::linesOfUnits[unit].emplace_back(text, length);
    if (devhost::echoedUnits.contains(unit)) std::cout << devhost::trimmed(line) << '\n';
}

char HDB_MAXWRT[1600];

void HDB_WRTTRM(const Int& lines) {
    constexpr std::size_t length = tower::terminalLineLength;
    for (std::size_t line = 0; line < static_cast<std::size_t>(lines); ++line)
        devhost::linesOfUnits[devhost::terminalUnit].push_back(
            devhost::trimmed({HDB_MAXWRT + line * length, length}));
}
