/*
 * Keeps the lines that REC_WRITE receives in a map by unit number, until they are cleared.
 */
#include "devhost/host/units.h"

#include <map>

#include "host/units.h"

namespace devhost {

namespace {
std::map<Int, std::vector<std::string>> linesOfUnits;
}

const std::vector<std::string>& unitLines(Int unit) {
    // A unit without lines gets an empty entry here.
    return linesOfUnits[unit];
}

void clearUnit(Int unit) {
    linesOfUnits[unit].clear();
}

void clearUnits() {
    linesOfUnits.clear();
}

}  // namespace devhost

void REC_WRITE(const Int& unit, const char* text, std::size_t length) {
    devhost::linesOfUnits[unit].emplace_back(text, length);
}
