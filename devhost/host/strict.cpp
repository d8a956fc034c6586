/*
 * Keeps the complaints and the count of open brackets in variables shared by the whole program;
 * both last until reset clears them.
 */
#include "devhost/host/strict.h"

#include "devhost/host/calls.h"
#include "host/hdb.h"

namespace devhost::strict {

namespace {
std::vector<std::string> noted;
Int brackets = 0;
}  // namespace

const std::vector<std::string>& complaints() {
    return noted;
}
Int openBrackets() {
    return brackets;
}
void require(bool holds, const char* otherwise) {
    if (!holds) noted.emplace_back(otherwise);
}
void reset() {
    noted.clear();
    brackets = 0;
}

}  // namespace devhost::strict

using namespace devhost;

void HDB_PPENT() {
    calls::record("HDB_PPENT");
    ++strict::brackets;
}

void HDB_PPEXT() {
    calls::record("HDB_PPEXT");
    // The count is lowered before the check, so an unmatched exit leaves it at -1.
    strict::require(--strict::brackets >= 0, "HDB_PPEXT without an open bracket");
}
