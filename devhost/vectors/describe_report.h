// Writes the report options of a data sheet into the words and records that the library reads.
#pragma once

#include <vector>

#include "block/column_block.h"
#include "devhost/tower/description.h"

namespace devhost {

/// Writes label, profile entries, property sections, heating curves and the choice of key components. `numbers` is
/// the first free word for lists of numbers.
void describeReport(const TowerInput&, const tower::BlockInput& block, Int numbers);
/// Returns the option record for the block's call.
std::vector<Int> reportOptions(const ReportSheet&);
/// Writes id and description into the block's record in the pool.
void labelRecord(Int block, const std::vector<Int>& id, const ReportSheet&);

}  // namespace devhost
