/*
 * Keeps the lines written through REC_WRITE in memory, in one list per unit number, and echoes
 * those of chosen units to standard output.
 */
#include "devhost/units.h"

#include <iostream>
#include <map>
#include <set>

#include "host/units.h"

namespace devhost {

namespace {
std::map<Int, std::vector<std::string>> linesOfUnits;
std::set<Int> echoed;
}  // namespace

const std::vector<std::string>& unitLines(Int unit) {
    return linesOfUnits[unit];
}

void clearUnits() {
    // References that unitLines() returned end here, while the choices of echoUnit() stay.
    linesOfUnits.clear();
}

void echoUnit(Int unit, bool toStdout) {
    if (toStdout) {
        echoed.insert(unit);
    } else {
        echoed.erase(unit);
    }
}

}  // namespace devhost

void REC_WRITE(const Int& unit, const char* text, std::size_t length) {
    const std::string& line = devhost::linesOfUnits[unit].emplace_back(text, length);
    if (devhost::echoed.contains(unit)) std::cout << line << '\n';
}
