// The summary stream. devhost stores its items in the order in which they are written.
#include <utility>

#include "devhost/host/pool.h"
#include "devhost/host/text.h"
#include "devhost/report/parts.h"
#include "devhost/report/report.h"
#include "devhost/summary/result_object.h"
#include "host/report/outw.h"

decltype(HDB_SUMGLB) HDB_SUMGLB{};

using tower::SummaryWord;

namespace devhost::report {

namespace {

constexpr Int physicalTypes = 100;
// HDB_SUMOUT and OUTW_SUMBHD append here in call order. Only clearSummary empties it; resetSummary
// leaves the items in place.
std::vector<Item> items;

// Puts the code before the content unless it is 0, so code 4 with the number 12 gives 4:12. The
// last std::get throws for a table header or an end of record, so summaryLines must handle those
// first.
std::string shown(const Item& item) {
    const std::string code = item.code == 0 ? "" : std::to_string(item.code) + ':';
    if (const Int* number = std::get_if<Int>(&item.content)) return code + std::to_string(*number);
    if (const Real* number = std::get_if<Real>(&item.content)) return code + shortText(*number);
    const std::string& text = std::get<std::string>(item.content);
    return text.find(' ') == std::string::npos ? code + text : code + '"' + text + '"';
}

}  // namespace

void clearSummary() {
    items.clear();
}

void resetSummary() {
    summary::resultObjects() = {};
    for (auto& word : HDB_SUMGLB.words) word = 0;
    HDB_SUMGLB[SummaryWord::UnitsRecord] = pool::allocate(physicalTypes).handle;
    // Numbering starts at 1 because declareTable takes the set number 0 to mean no set.
    HDB_SUMGLB[SummaryWord::NextSet] = HDB_SUMGLB[SummaryWord::NextTable] = 1;
}

void writeUnitsRecord() {
    const Int record = HDB_LOCATI(HDB_SUMGLB[SummaryWord::UnitsRecord]);
    // The index of type 1 goes to record - 1 and that of type 100 to record + 98. The record's
    // handle comes from resetSummary, which must have run before.
    for (Int type = 1; type <= physicalTypes; ++type) HDB_PLEX[record + type - 2] = unitsIndex(type);
}

const std::vector<Item>& summaryItems() {
    return items;
}

std::vector<std::string> summaryLines() {
    std::vector<std::string> result;
    std::string line;
    const auto finish = [&] { result.push_back(std::exchange(line, {})); };
    for (const Item& item : items) {
        if (const auto* header = std::get_if<TableHeader>(&item.content)) {
            // A header within a record splits it: the items before it get a line of their own.
            if (!line.empty()) finish();
            result.push_back(trimmed(formatted("= %s %s", header->name.c_str(), header->routine.c_str())));
        } else if (std::holds_alternative<EndOfRecord>(item.content)) {
            finish();
        } else {
            if (!line.empty()) line += ' ';
            line += shown(item);
        }
    }
    if (!line.empty()) finish();
    return result;
}

}  // namespace devhost::report

using namespace devhost::report;

void HDB_SUMOUT(const Int& code, const Int& n, const Int* data, const Real& real) {
    // The code is tested first, so an end of record ignores n, data and real.
    if (code == tower::missingInt()) {
        items.push_back({code, EndOfRecord{}});
    } else if (n > 0) {
        std::string text = devhost::unpackTrimmed(data, (n + 3) / 4);
        // Restores the blanks that unpacking trimmed, so that a single blank stays one character
        // and the scanner can recognize it.
        text.resize(n, ' ');
        items.push_back({code, std::move(text)});
    } else if (n == 0) {
        items.push_back({code, *data});
    } else {
        items.push_back({code, real});
    }
}

// The header gets the number in CurrentTable, so its table must be declared first. With flag 1 the
// name has two words and the routine the next two; otherwise the name has three.
void OUTW_SUMBHD(const Int& block, const Int* name, const Int& flag) {
    using devhost::unpackTrimmed;
    items.push_back(
        {0, TableHeader{block, HDB_SUMGLB[SummaryWord::CurrentTable], unpackTrimmed(name, flag == 1 ? 2 : 3),
                        flag == 1 ? unpackTrimmed(name + 2, 2) : ""}});
}
