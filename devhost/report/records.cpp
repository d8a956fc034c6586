// Pool records for the report: names, lists, and the options of the run.
#include <algorithm>
#include <stdexcept>

#include "devhost/host/pool.h"
#include "devhost/host/text.h"
#include "devhost/report/parts.h"
#include "devhost/report/report.h"
#include "host/pool_records.h"

namespace devhost::report {

using namespace tower;

// An empty list still asks the pool for one word, and then nothing is copied into it. The pool
// answers with handle 0 when it has no space, so that is tested before the location is used.
Int numbersRecord(const std::vector<Int>& words) {
    const pool::Block record = pool::allocate(std::max<Int>(std::ssize(words), 1));
    if (record.handle == 0) throw std::runtime_error("the host's pool has no space for this tower");
    std::ranges::copy(words, &poolInt(record.location));
    return record.handle;
}

Int textRecord(const std::string& text, Int words) {
    std::vector<Int> packedText(words);
    devhost::packText(text, packedText.data(), words);
    return numbersRecord(packedText);
}

void layOutRunOptions() {
    constexpr Int usualOptions = 1;  // every block has option set 1 and Henry set 1
    const Int global = HDB_LOCATI(GlobalRecord::handle);
    devhost::packText("IDEAL", &poolInt(pool::allocate(2, usualOptions).location), 2);

    // The packed name takes words 1 and 2, so the two zeros there only keep its place, and the
    // option set stays in word 3. Packing more than two words here would overwrite it.
    std::vector<Int> henrySets = {1, 0, 0, usualOptions};
    devhost::packText("NONE", &henrySets[1], 2);
    poolInt(global + GlobalRecord::HenrySets) = numbersRecord(henrySets);

    std::vector<Int> options(4, 0);
    options[RunReportRecord::PropertyTables] = 1;
    poolInt(global + GlobalRecord::ReportOptions) = numbersRecord(options);
}

}  // namespace devhost::report
